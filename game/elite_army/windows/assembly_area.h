// What the windows of an assembly area share: its soldiers, the price of more, and the way to it.
#pragma once

#include <cstdint>

#include "host/ref.h"

class Node;
struct AssemblyAreaParam;
struct WindowParam;

// The area that a window is opened for. The city's menu may name it by a command in place of a record.
AssemblyAreaParam ReadAssemblyArea(const WindowParam& param);

// ---- A troop type, as far as it is researched ----

double GetSoldierSize(std::int64_t army);  // in people
double GetTrainSeconds(std::int64_t army, double count);
double GetTrainGold(std::int64_t army, double count);
void ShowTrainGold(const Ref<Node>& label, double gold);         // red when the player has less
void ShowSoldierIcon(const Ref<Node>& icon, std::int64_t army);  // with its level, without a number

// How many soldiers the area has at home and outside.
void ShowSoldierTips(const Ref<Node>& parent, std::int64_t buildId);

// Leads to the area's menu in the city, where the player trains. Closes no window.
void GoToTraining(std::int64_t buildId);
