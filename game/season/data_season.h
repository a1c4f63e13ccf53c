// The season of attacks on other players' cities: stars with their rewards, tiers, and what others did to the player's
// own city. Its state is in gBattleData.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

#include "host/ref.h"

struct PvpBattleRecord;

struct PvpSeasonRecord {
  int seasonId = 0;  // 0 counts as 1
  int active = 0;    // the player's stars
  int attacked = 0;  // attacks made today
  std::vector<std::int64_t> claimed;
  std::int64_t protectEndTime = 0;     // ms; 0: no shield
  std::int64_t protectReduceTime = 0;  // ms that an attack takes away from it

  int GetSeason() const { return seasonId == 0 ? 1 : seasonId; }
};

int GetCurrentSeason();  // the latest that the server has named

// The attacks left today: those granted by the player's military rank and VIP level, minus those already made.
double GetPvpRemainTimes(const PvpSeasonRecord& season);
bool IsShowPVPRedPoint();  // attacks or rewards are left

inline constexpr int kPvpTiers = 26;         // the military ranks, from 1
inline constexpr int kPvpRewardClaimed = 1;  // a state in pvpRewardState of gBattleData

// ---- Windows ----

inline constexpr int kPvpSeasonWindow = 600, kPvpRankRewardWindow = 601;  // these take nothing
void OpenPvpUI(std::function<void()> callback = {});                      // runs when the season's window is open
// Opens the battle log at the attacks that the player made, or at those that he suffered.
inline constexpr int kPvpAttacks = 1, kPvpDefences = 2;
void OpenPvpBattleReportUI(int selectTabIndex);
void OpenPvpAttactedListUI(const std::function<void()>& yieldBack = {});  // not while the host guides the player
void ShowAttacksAfterLogin();                                             // once, if the login has brought any
void OpenPvpTierChangeUI();                                               // once, after a change of tier

// ---- Requests ----

void RequestPvpSeasonInfo(std::function<void()> callback = {});
// Leads through the formation window. fightBackId: the report of the attack to answer; 0: a new match.
void RequestPvpBeginMatch(std::int64_t fightBackId, std::function<void()> callback = {});
void RequestPvpReward(std::int64_t cfgId, std::function<void()> callback = {});
void RequestPvpBattleReportList(std::function<void(const std::vector<Ref<PvpBattleRecord>>&)> callback);
void RequestPvpRemoveShield(std::function<void()> callback = {});

// Takes the pushes 11560 and 21561, and ignores all others.
void SeasonPushHandler(int type, std::string_view data);

// ---- Given by the game's interfaces; nothing here calls them yet ----

// A rehearsal against the player's own city. It leads through the formation window.
void RequestPidBattleStartFight(std::function<void()> callback = {});
