// The capital war's requests (game/capital/data_capital.h).
#pragma once

#include "game/capital/data_capital.h"
#include "game/common/player_text.h"
#include "host/net/deed.h"
#include "host/net/records.h"

// RequestCapitallDeclareWar fills this struct by position, {unitId, word}, so the order of the
// fields is part of its use.
struct CapitalDeclareWarRequest {
  static constexpr auto kMessage = "Protocol6121";
  using Reply = EmptyReply;
  std::int64_t unitId = 0;
  PlayerText word;
};
struct CapitalCancelWarRequest {
  static constexpr auto kMessage = "Protocol6122";
  using Reply = EmptyReply;
  std::int64_t unitId = 0;
};
struct CapitalGiveUpRequest {
  static constexpr auto kMessage = "Protocol6134";
  using Reply = EmptyReply;
  std::int64_t unitId = 0;
};

struct CapitalJobRequest {
  static constexpr auto kMessage = "Protocol6130";
  using Reply = CapitalJobReply;
};
struct CapitalJobManageRequest {
  static constexpr auto kMessage = "Protocol6131";
  using Reply = CapitalJobReply;
  // operate is the number of a CapitalJobOperation, 0 to appoint and 1 to dismiss.
  // RequestCapitalJobManage fills the fields by position, and as both of these are int, swapping
  // them would still compile.
  int operate = 0, order = 0;
  std::int64_t playerId = 0;

  // Built from order alone: appointing and dismissing for one title give the same deed, whoever
  // the player is.
  host::Deed Once() const { return host::Deed("capital title", order); }
};
struct CapitalJobHistoryReply {
  std::vector<Ref<TitleHolderRecord>> positionHistory;
};
struct CapitalJobHistoryRequest {
  static constexpr auto kMessage = "Protocol6132";
  using Reply = CapitalJobHistoryReply;
  int order = 0;
};
struct CapitalNoticeRequest {
  static constexpr auto kMessage = "Protocol6133";
  using Reply = EmptyReply;
  PlayerText notice;
};
