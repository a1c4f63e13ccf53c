// The requests about moving to another server (game/player/transfer.h).
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/player/transfer.h"
#include "host/net/records.h"

struct TransferListReply {
  std::vector<Ref<TransferZoneRecord>> zone;
  // If absent, the stored wait isn't touched.
  std::optional<ServerTiming> cd;  // until the next move
  bool free = false;
};
struct TransferListRequest {
  static constexpr auto kMessage = "Protocol1164";
  using Reply = TransferListReply;
};

struct TransferRequest {
  static constexpr auto kMessage = "Protocol1165";
  using Reply = EmptyReply;
  std::int64_t serverId = 0;
};

struct TransferApplyReply {
  // If null, the zone in the list stays as it was.
  Ref<TransferAuditRecord> audit;
};
struct TransferApplyRequest {
  static constexpr auto kMessage = "Protocol1166";
  using Reply = TransferApplyReply;
  std::int64_t serverId = 0;
};

struct TransferIntoReply {
  // Each may be bare or wrapped in `base`; AddTransferZoneApprove brings both to one form.
  std::vector<TransferApplicationRecord> migrateIn;
  // Also stands in as the player's vote on bare applications.
  std::string defaultVote;
};
struct TransferIntoRequest {
  static constexpr auto kMessage = "Protocol1167";
  using Reply = TransferIntoReply;
};

struct TransferVoteRequest {
  static constexpr auto kMessage = "Protocol1168";
  using Reply = EmptyReply;
  // The applicant, not the voter.
  std::int64_t playerId = 0;
  // "accept" or "reject", as in TransferApprovalEntry.
  std::string vote;
};
struct TransferDefVoteRequest {
  static constexpr auto kMessage = "Protocol1169";
  using Reply = EmptyReply;
  std::string vote;
};
