// Moving the role to another server. Some servers accept everybody, others let their players vote on applications, and
// each application has its own chat.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/common/server_timing.h"
#include "game/player/player_records.h"
#include "host/ref.h"

// The player's application to a server.
struct TransferAuditRecord {
  std::int64_t chatId = 0;  // 0: approved
  ServerTiming cd;          // the time to vote
  int acceptCount = 0, voteMax = 0;
};

// A server to move to.
struct TransferZoneRecord {
  std::int64_t id = 0;
  std::string type;                // "direct", "audit" (after an approval) or "reject" (closed)
  Ref<TransferAuditRecord> audit;  // empty until the player applies
  Ref<PlayerCardRecord> top1;      // its leading player
  std::int64_t endTime = 0;        // of the vote, in seconds; set here
};

// A player who wants to move here.
struct TransferApplicantRecord {
  std::int64_t chatId = 0;
  ServerTiming appliedCd;  // the time to vote
  PlayerCardRecord player;
  int acceptCount = 0, voteMax = 0;
};

// How the server sends it: bare, or as `base` with the player's vote.
struct TransferApplicationRecord : TransferApplicantRecord {
  Ref<TransferApplicantRecord> base;
  std::string vote;
};

struct TransferApprovalEntry {
  TransferApplicantRecord base;
  std::int64_t endTime = 0;  // seconds
  std::string vote;          // the player's: "accept" or "reject"
};

// What the button of a server does.
namespace TRANSFER_STATE {
inline constexpr int NONE = 0;
inline constexpr int FREE = 1;
inline constexpr int PAID = 2;
inline constexpr int APPLIED = 3;  // the vote is running
inline constexpr int APPLY = 4;
}  // namespace TRANSFER_STATE

struct TransferZoneLists {
  std::vector<Ref<TransferZoneRecord>> direct, audit, reject;
};
TransferZoneLists GetTransferZoneList();
int GetTransferZoneState(const TransferZoneRecord& zone);
void UpdateTransferZoneList(std::int64_t zoneId, const Ref<TransferAuditRecord>& audit);

// The running applications, the latest end first: the player's own, and those of others to this server.
std::vector<Ref<TransferZoneRecord>> GetTransferZoneApply();
std::vector<Ref<TransferApprovalEntry>> GetTransferZoneApprove();
// Keeps an application to this server. The player's own one is ignored.
void AddTransferZoneApprove(const TransferApplicationRecord& record);

// ---- Requests ----

void RequestTransferServerList(std::function<void()> callback = {});
void RequestTransferServerInto(std::function<void()> callback = {});  // the applications to this server
void RequestTransferServer(std::int64_t serverId);                    // moves, and reloads the game
void RequestTransferServerApply(std::int64_t serverId, std::function<void()> callback = {});
// Votes change nothing here: the caller stores them in the callback.
void RequestTransferServerVote(std::int64_t playerId, const std::string& vote, std::function<void()> callback = {});
void RequestTransferServerDefVote(const std::string& vote, std::function<void()> callback = {});
