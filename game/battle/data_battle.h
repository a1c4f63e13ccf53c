// Battles: which one runs, how others start theirs, and what the player may attack: other cities in the season, the
// warlord's island, the instances.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

// Forgotten at every login.
struct BattleSeasonData {
  bool pvpSeasonResult = false;  // a new season began, which the player hasn't seen yet
  std::int64_t pvpFromSeasonId = 0, pvpToSeasonId = 0;
  bool pvpIsTier = false;  // so did a new tier
  int pvpFromTier = 0, pvpToTier = 0;
};

struct BattleData : BattleSeasonData {
  // The battle that was started last.
  int battleMode = 1;        // of BattleMode
  int battleType = -1;       // of BattlePveType or BattlePvpType
  bool isNewBattle = false;  // a new player's first battle
};
extern BattleData gBattleData;

void ClearPvpSeasonData();
void BattlePushHandler(int type, int msgId, std::string_view data, int state);

// ---- Battles against the computer ----

// Which level to fight; what is absent isn't sent.
struct PveStartParam {
  std::optional<int> pveType;  // of BattlePveType; 1 when absent
  std::optional<std::int64_t> areaId, passId, rallyId;
};

// Saves the guide's step and, with a param, changes to the battle. The callback runs at once, before it is loaded.
void RequestPveStartBattle(const std::optional<PveStartParam>& param, std::function<void()> callback = {});

// ---- The season, the warlord's island, the instances ----

// The callback runs when the season's window is open.
void OpenPvpUI(std::function<void()> callback = {});

void RequestWarlordData(std::function<void()> callback = {});
void OpenWarLordUI();
bool CheckIconShowByWarLord();  // attacks on the island are left today

void OpenInstanceList(std::optional<std::int64_t> cfgId = {});

// ---- Reports ----

// Reports the comment that somebody left on a battle. pvpType: of BattlePvpType.
void RequestReportBattleLeaveMessage(int pvpType, std::int64_t reportId);
