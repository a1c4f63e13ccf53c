// The leaderboards' messages (game/rank/data_rank.h).
#pragma once

#include "game/rank/data_rank.h"

// The name is enough for the Ref below; code that uses the award includes its header, as
// data_rank.cpp does.
struct Award;

// Each request names its message and, as Reply, the record that its answer handler in
// data_rank.cpp receives.
struct RankRequest {
  static constexpr auto kMessage = "Protocol4101";
  using Reply = RankReply;
  std::int64_t rankCfgId = 0;
};
struct HeroRankRequest {
  static constexpr auto kMessage = "Protocol4102";
  using Reply = RankReply;
  std::int64_t heroModelId = 0, rankCfgId = 0;
};
struct EquipRankRequest {
  static constexpr auto kMessage = "Protocol4105";
  using Reply = RankReply;
  std::int64_t cfgId = 0, rankCfgId = 0;
};

struct RankClaimReply {
  Ref<Award> award;
};
struct RankClaimRequest {
  static constexpr auto kMessage = "Protocol4103";
  using Reply = RankClaimReply;
  std::int64_t rankCfgId = 0, orderId = 0;
};

struct RankTargetsReply {
  std::vector<RankRewardTarget> target;
};
struct RankTargetsRequest {
  static constexpr auto kMessage = "Protocol4104";
  using Reply = RankTargetsReply;
  std::int64_t rankCfgId = 0;
};

// One more reward waits: its order is added to those already known.
struct RankRewardPush {
  static constexpr auto kMessage = "Protocol24100";
  std::int64_t rankCfgId = 0, orderId = 0;
};
struct RankUnclaimedEntry {
  std::int64_t rankCfgId = 0;
  std::vector<std::int64_t> unclaimedOrderId;
};
// Replaces all that is known, unlike the push of a single reward.
struct RankUnclaimedPush {
  static constexpr auto kMessage = "Protocol24101";
  std::vector<RankUnclaimedEntry> entry;  // all that wait; an empty list travels like none
};
