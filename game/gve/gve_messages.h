// The rallies' messages (game/gve/data_gve.h).
#pragma once

#include "game/gve/data_gve.h"
#include "host/net/records.h"

// An absent rewardRemain can be told from a zero, which the optional keeps apart: the first
// carries no news of the count, the second says that none is left.
struct RallyListReply {
  std::optional<int> rewardRemain;
  std::vector<Ref<RallyRecord>> rally;  // all of the alliance
};
struct RallyListRequest {
  static constexpr auto kMessage = "Protocol1851";
  using Reply = RallyListReply;
};

// Joining, kicking, starting and inviting answer with this same reply, so each of them can bring
// back the whole detail of the rally it touched.
struct RallyDetailReply {
  Ref<RallyDetail> rally;
};
struct RallyDetailRequest {
  static constexpr auto kMessage = "Protocol1852";
  using Reply = RallyDetailReply;
  std::int64_t rallyId = 0;
};
struct RallyJoinRequest {
  static constexpr auto kMessage = "Protocol1853";
  using Reply = RallyDetailReply;
  std::int64_t rallyId = 0;
};
// The empty reply brings no detail back, so the team without the player has to come from
// elsewhere, such as RallyChangedPush.
struct RallyLeaveRequest {
  static constexpr auto kMessage = "Protocol1854";
  using Reply = EmptyReply;
  std::int64_t rallyId = 0;
};
struct RallyKickRequest {
  static constexpr auto kMessage = "Protocol1855";
  using Reply = RallyDetailReply;
  std::int64_t rallyId = 0, memberId = 0;
};
struct RallyStartRequest {
  static constexpr auto kMessage = "Protocol1856";
  using Reply = RallyDetailReply;
  std::int64_t rallyId = 0;
};
struct RallyInviteRequest {
  static constexpr auto kMessage = "Protocol1857";
  using Reply = RallyDetailReply;
  std::int64_t pointId = 0;
  PlayerText chat;
};
struct RallyPointSeenRequest {
  static constexpr auto kMessage = "Protocol1858";
  using Reply = EmptyReply;
  std::int64_t pointId = 0;
};
struct RallyMapRequest {
  static constexpr auto kMessage = "Protocol1859";
  using Reply = RallyMapData;
  std::int64_t rallyId = 0;
};
struct RallyBuyAttackRequest {
  static constexpr auto kMessage = "Protocol1863";
  using Reply = EmptyReply;
  std::int64_t rallyId = 0;
};

// An absent list is skipped by the handler, while a present but empty one is passed on as the new
// list, so the two must not be mixed up.
struct RallyPointsPush {
  static constexpr auto kMessage = "Protocol21852";
  std::optional<std::vector<Ref<TRBGvePoint>>> points;
  std::optional<std::vector<std::int64_t>> rallyIds;
};
// One push may carry a changed rally, a deleted one or both. The handler reads victory only
// together with deletedRallyId.
struct RallyChangedPush {
  static constexpr auto kMessage = "Protocol21851";
  Ref<RallyDetail> rally;
  std::optional<std::int64_t> deletedRallyId;
  bool victory = false;
};
// The point and the record are independent, and rallyId says which rally they belong to.
struct RallyMapPush {
  static constexpr auto kMessage = "Protocol21853";
  std::int64_t rallyId = 0;
  std::optional<RallyMapPoint> point;
  std::optional<RallyBattleRecord> record;
};
