// The requests and pushes of the hero arena (game/arena/data_hero_arena.h).
#pragma once

#include "game/arena/data_hero_arena.h"
#include "game/battle/battle_loading.h"
#include "host/net/deed.h"
#include "host/net/records.h"

// StoreArena moves group and player into gHeroArenaData and adds the other two to selfInfo.
struct HeroArenaReply {
  HeroArenaGroup group;
  HeroArenaSelf player;
  bool hasLast = false;
  int selfRank = 0;
};
struct HeroArenaRequest {
  static constexpr auto kMessage = "Protocol4001";
  using Reply = HeroArenaReply;
  bool tips = false;  // for the announcement of a new group
};

struct HeroArenaRivalsReply {
  std::vector<Ref<HeroArenaEntry>> opponent;
};
struct HeroArenaRivalsRequest {
  static constexpr auto kMessage = "Protocol4002";
  using Reply = HeroArenaRivalsReply;
};

struct HeroArenaLastRankRequest {
  static constexpr auto kMessage = "Protocol4003";
  using Reply = HeroArenaLastRankReply;
};

struct HeroArenaBuyRequest {
  static constexpr auto kMessage = "Protocol4005";
  using Reply = EmptyReply;
  int count = 0;

  // The deed leaves out the count, so buying 1 and buying 5 give the same one. That suits
  // OpenBuyChallengeWindow, which asks about a purchase under way with a default request.
  host::Deed Once() const { return host::Deed("arena tickets"); }
};

// Answers both a claimed score reward and a finished fight. The award may be empty, and both
// handlers check for it.
struct HeroArenaAwardReply {
  Ref<Award> award;
};
struct HeroArenaScoreRewardRequest {
  static constexpr auto kMessage = "Protocol4006";
  using Reply = HeroArenaAwardReply;
  std::int64_t rewardId = 0;

  // With the row in the deed, claims of rows 1 and 2 differ, while two claims of row 1 are the
  // same.
  host::Deed Once() const { return host::Deed("arena score reward", rewardId); }
};

// The power goes to the rival's entry, the heroes to gHeroArenaData.rivalData.
struct HeroArenaDefender {
  std::int64_t power = 0;
  HeroArenaLineUp heroes;
};
struct HeroArenaChallengeReply {
  HeroArenaDefender defender;
};
struct HeroArenaChallengeRequest {
  static constexpr auto kMessage = "Protocol4008";
  using Reply = HeroArenaChallengeReply;
  int id = 0;

  // The rival's id isn't part of it, so challenges to two different rivals are the same deed.
  host::Deed Once() const { return host::Deed("arena challenge"); }
};

struct HeroArenaStartReply : BattleStartReply {
  // Goes back to the server in HeroArenaFinishRequest when the fight is over.
  std::int64_t battleId = 0;
};
struct HeroArenaStartRequest : BattleVersionFields {
  static constexpr auto kMessage = "Protocol4009";
  using Reply = HeroArenaStartReply;
  int id = 0;

  host::Deed Once() const { return host::Deed("arena fight"); }
};

struct HeroArenaFinishRequest {
  static constexpr auto kMessage = "Protocol4010";
  using Reply = HeroArenaAwardReply;
  std::int64_t battleId = 0;
  int star = 0;  // 3: won
};

struct HeroArenaReportsReply {
  std::vector<Ref<HeroArenaReportRecord>> report;
};
struct HeroArenaReportsRequest {
  static constexpr auto kMessage = "Protocol4011";
  using Reply = HeroArenaReportsReply;
};

// Its fields correspond to the three grounds for a red point in IsShowHeroArenaRedPoint.
struct HeroArenaStatePush {
  static constexpr auto kMessage = "Protocol24000";
  int challenge = 0;
  bool reward = false;
  int report = 0;
};
// Has no fields, so it can only signal the new group; the group's data must come another way, such
// as by HeroArenaRequest with tips set.
struct HeroArenaNewGroupPush {
  static constexpr auto kMessage = "Protocol24001";
};
