// The requests of the expedition (game/expedition/data_expedition.h).
#pragma once

#include <optional>

#include "game/battle/battle_loading.h"
#include "game/expedition/data_expedition.h"
#include "host/net/deed.h"

// The optional members let a reader tell a value that the reply lacks from a zero or an empty
// line-up.
struct ExpeditionReply {
  std::vector<Ref<ExpeditionPassRecord>> level;
  std::optional<int> dayOfWeek, nextDayOfStart;
  std::optional<ExpeditionFormRecord> form;
};
struct ExpeditionRequest {
  static constexpr auto kMessage = "Protocol4501";
  using Reply = ExpeditionReply;
};

// Since the version fields come from a base, the description in records.cpp has to name that base
// beside the two members here.
struct ExpeditionStartRequest : BattleVersionFields {
  static constexpr auto kMessage = "Protocol4502";
  using Reply = BattleStartReply;
  std::int64_t cfgId = 0;  // the level
  ExpeditionFormRecord form;
};

struct ExpeditionFinishRecord {
  int battleStar = 0;
  double buildDestoryRate = 0;
};
struct ExpeditionFinishReply {
  Ref<BattleResultReply> resp;
};
struct ExpeditionFinishRequest {
  static constexpr auto kMessage = "Protocol4503";
  using Reply = ExpeditionFinishReply;
  ExpeditionFinishRecord req;
};

// Answers both a sweep and a claim of star rewards. The award is a Ref and may be empty, so check
// it before use.
struct ExpeditionAwardReply {
  Ref<Award> award;
};
struct ExpeditionSweepRequest {
  static constexpr auto kMessage = "Protocol4504";
  using Reply = ExpeditionAwardReply;
  int type = 0;
  // No Once(): the player may sweep again before the answer.
};
struct ExpeditionStarRewardRequest {
  static constexpr auto kMessage = "Protocol4505";
  using Reply = ExpeditionAwardReply;
  int type = 0;
  std::int64_t star = 0;

  // Trial and stars are both part of the deed, so claiming 6 stars in trial 1 and 6 stars in trial
  // 2 count as two different ones. A claim with star 0 differs in turn from one with star 6.
  host::Deed Once() const { return host::Deed("expedition stars", type, star); }
};

struct ExpeditionRecordReply {
  std::vector<ExpeditionClearRecord> record;
};
struct ExpeditionRecordRequest {
  static constexpr auto kMessage = "Protocol4510";
  using Reply = ExpeditionRecordReply;
  std::int64_t cfgId = 0;
};
