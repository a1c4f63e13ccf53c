// The defence war: waves of attackers assault a city of the player's nation, and his stars fall with it. Its data are
// in gBattleData.defWarData.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct DefenceWarRecord;

std::vector<Ref<ConfigRow>> GetDefenseCfgs();  // the waves of the current level, rows of ct_defense_wave

void RequestBattleDefStart(std::int64_t cfgId, std::function<void()> callback = {});  // calls back when it loads
void RequestBattleDefResult(int battleStar, std::function<void()> callback = {});
void RequestBattleDefReward(std::int64_t cfgId, std::function<void()> callback = {});
void RequestBattleDefData(std::function<void()> callback = {});  // calls back on every answer

void UpdateDefenceWar(const DefenceWarRecord& war);
