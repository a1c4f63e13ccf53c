// The pop-up in which a hero gains levels from experience items. A tap uses one item, a held finger brings a level
// every tenth of a second. Each press is sent as one request when it ends; until then, what the player sees is ahead of
// the server.
#pragma once

#include <cstdint>
#include <functional>

#include "host/ref.h"

class Node;

// The hero's window may have closed, or show another hero, when these are called.
struct ExpItemsParam {
  Ref<Node> parent;
  std::int64_t heroId = 0;
  std::function<void(int level, std::int64_t exp)> preview;     // the hero as he will be
  std::function<void(int level, double delay)> levelPassed;     // he has risen from this level; `delay` is in seconds
  std::function<void(int oldLevel, int newLevel)> levelStored;  // after each answer of the server
};

// Gives the pop-up's node.
Ref<Node> ShowExpItems(const ExpItemsParam& param);
void RefreshExpItems(const Ref<Node>& tip);   // the bag has changed, or a request was refused
void EndExpItemsPress(const Ref<Node>& tip);  // the pop-up closes, perhaps during a press: sends what it has used

// Why a hero at his cap can't rise.
void ShowHeroLevelCapTips();
// The experience that leads from the previous level to this one; 0 above the highest.
std::int64_t GetHeroLevelExp(int quality, int level);
