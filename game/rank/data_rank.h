// The leaderboards and the rewards of their milestones.
//
// A leaderboard is a row of ct_rank. The server sends it whole, and it is kept until its window closes. The rewards
// waiting to be claimed come by push, and stay.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <string_view>
#include <utility>
#include <vector>

#include "game/player/player_records.h"

struct HeroEquipRecord;
struct HeroRecord;

// A row of a leaderboard; fields that aren't ranked there are empty.
struct RankRow : PlayerCardRecord {
  int rank = 0;  // 0: not ranked
  std::int64_t score = 0;
  Ref<HeroRecord> hero;
  Ref<HeroEquipRecord> heroEquip;
};

struct RankReply {
  std::vector<Ref<RankRow>> rank;
  Ref<RankRow> self;
};

// A milestone, and who reached it first.
struct RankAchiever : PlayerCardRecord {
  std::int64_t time = 0;  // seconds
};
struct RankRewardTarget {
  std::int64_t orderId = 0;  // row of ct_rank_reward
  bool claimed = false;
  std::vector<RankAchiever> role;
};

// ---- The store ----

using RankRows = std::vector<Ref<RankRow>>;

struct RankData {
  std::map<std::pair<int, int>, RankRows> rows;  // by range and kind: two leaderboards may share a list
  // The player's own place, by leaderboard. The lists of one hero or one kind of equipment use the same entry.
  std::map<std::int64_t, Ref<RankRow>> selfRankData;
  // How often the windows of each kind of list were closed: an answer that arrives after that is ignored.
  enum Kind { kPlayers, kHeroes, kEquipment };
  std::array<int, 3> closings{};
};
extern RankData gRankData;
extern std::map<std::int64_t, std::map<std::int64_t, RankRows>> gRankDataByHero;   // by leaderboard and hero model
extern std::map<std::int64_t, std::map<std::int64_t, RankRows>> gRankDataByEquip;  // by leaderboard and equipment

struct RankRewardEntry {
  enum State { kClaimed = 0, kNotReached = 1, kClaimable = 2 };
  int rewardState = kNotReached;
  RankRewardTarget data;
};
extern std::map<std::int64_t, std::map<std::int64_t, RankRewardEntry>> gRankRewardData;  // by leaderboard and order

extern int gRankRedNum;                                                     // rewards that wait, over all leaderboards
extern std::map<std::int64_t, std::vector<std::int64_t>> gRankRedListById;  // their orders, by leaderboard

void ClearRankData();     // what the windows show
void ClearRankRedData();  // the red points
// When the window of one hero or one kind of equipment closes: its lists, and all own places with them.
void DropRankDataByHero();
void DropRankDataByEquip();
bool HasRankRed(std::int64_t rankId);

void UpdateRewardRedNum(bool claimed);
void UpdateRewardState(std::int64_t rankId, std::int64_t orderId, bool claimed);  // orderId 0: all that wait

void RankPushHandler(int type, int msgId, std::string_view data, int state);

// ---- Requests ----

void RequestRankData(std::int64_t rankId, std::function<void()> callback = {});
void RequestRankDataByHero(std::int64_t rankId, std::int64_t heroModelId, std::function<void()> callback = {});
void RequestRankDataByEquip(std::int64_t rankCfgId, std::int64_t equipCfgId, std::function<void()> callback = {});
void RequestRankReward(std::int64_t rankId, std::function<void()> callback = {});
void RequestReciveReward(std::int64_t rankId, std::int64_t orderId, std::function<void()> callback = {});  // 0: all

// ---- Windows: each opens when its data has come ----

void OpenRank(std::int64_t rankId);         // a row of ct_rank
inline constexpr int kRankOfAlliances = 7;  // by power
void OpenRankByHero(std::int64_t rankId, std::int64_t heroModelId, int rankType);
void OpenRankByEquip(std::int64_t rankId, std::int64_t equipCfgId, int rankType);
void OpenRankReward(std::int64_t rankId, int rankType);
