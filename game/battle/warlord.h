// The warlord's island, which is attacked a few times a day, the instances, and the tactical drill.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "host/net/codec.h"

// What the drill's windows read.
struct BattleStanceReply {
  UnknownFields unknown;
};

// Parameters of the windows 912 and 913.
struct InstanceListParam {
  static constexpr int kWindow = 912;
  std::int64_t cfgId = 0;  // 0: none is chosen
};
struct WarLordParam {
  static constexpr int kWindow = 913;
  int WarLordType = 0;  // the tab
};

void OpenInstanceList(std::optional<std::int64_t> cfgId = {});

void RequestWarlordData(std::function<void()> callback = {});
void OpenWarLordUI();
bool CheckWarLordIsPass(std::int64_t passId);
bool CheckIconShowByWarLord();  // attacks on the island are left today

// ---- Given by the game's interfaces; nothing here calls them yet ----

void RequestBattleStance(std::function<void(const BattleStanceReply&)> callback);
void RequestBattleStanceReward(std::int64_t id, std::function<void()> callback = {});
