// The servers to which the sample player can move, and a player who wants to come here. The first move is free.
#include <map>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/player/player_records.h"
#include "game/player/transfer_messages.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/console.h"
#include "host/platform.h"

namespace {

constexpr std::int64_t kVoteSeconds = 600, kApplicant = 60'021, kBest = 60'009;  // of each server

// One set of state for all the requests below. Setting up kTransfer empties it, which brings back
// the free move and forgets applications and votes.
struct Moves {
  std::map<std::int64_t, TransferAuditRecord> applications;  // by server
  bool isFree = true;
  std::string vote, defaultVote;  // the player's vote on the one who wants to come here, and on those who follow
};
Moves moves;

// Nobody votes against it: an application is approved once its time is over.
Ref<TransferAuditRecord> FindApplication(std::int64_t serverId) {
  const auto found = moves.applications.find(serverId);
  if (found == moves.applications.end()) return {};
  // EndTime() counts seconds and serverTime milliseconds, hence the factor. An application made at
  // 1,000,000 ms with 600 seconds to run is approved from 1,600,000 ms on.
  const bool isApproved = found->second.cd.EndTime() * 1000 <= static_cast<double>(host::clocks.serverTime);
  // Three answers are possible: no record without an application, the stored one while the vote
  // runs, and a blank one once it is approved.
  return MakeRef<TransferAuditRecord>(isApproved ? TransferAuditRecord() : found->second);
}

TransferListReply ListServers() {
  // The type at index 0 belongs to server 1, so servers 1 and 2 are "direct", 3 and 4 "audit" and
  // 5 "reject". A longer list makes more servers.
  constexpr const char* kTypes[] = {"direct", "direct", "audit", "audit", "reject"};
  TransferListReply reply{.free = moves.isFree};
  for (std::int64_t id = 1; id <= std::ssize(kTypes); ++id) {
    const auto zone = MakeRef(TransferZoneRecord{.id = id, .type = kTypes[id - 1]});
    zone->audit = FindApplication(id);
    zone->top1 = MakeRef<PlayerCardRecord>(DescribeSampleCard(kBest + id));
    reply.zone.push_back(zone);
  }
  return reply;
}

const SampleWorldPart kTransfer([] {
  moves = {};
  server.On<TransferListRequest>([](const TransferListRequest&) { return ListServers(); });
  server.On<TransferApplyRequest>([](const TransferApplyRequest& request) {
    // Applying again to the same server replaces the old application, and its time starts anew.
    moves.applications[request.serverId] = {
        .chatId = 500 + request.serverId,
        .cd = {host::clocks.serverTime, kVoteSeconds},
        .acceptCount = 1,
        .voteMax = 10};
    return TransferApplyReply{FindApplication(request.serverId)};
  });
  server.On<TransferRequest>([](const TransferRequest& request) {
    // An application to this server selects row 2 of the price table, otherwise row 1 applies.
    const auto price = TD.getTable("ct_transfer_server").row(moves.applications.contains(request.serverId) ? 2 : 1);
    // The exchange uses up the free move and returns what it was before. If it was still free, the
    // || stops there and no items are taken.
    const bool isPaid =
        std::exchange(moves.isFree, false) || TakeSampleItems(SplitItemRewards(price->strValue("consume")));
    // Refusing comes before the server changes and the alliance is left, so a player who can't pay
    // stays as he was.
    if (!isPaid) throw LocalServer::Refused();
    DataLibrary.zoneId = static_cast<int>(request.serverId);
    LeaveSampleAlliance();
    host::Console("you live on server " + ToText(request.serverId) + " now");
  });
  server.On<TransferIntoRequest>([](const TransferIntoRequest&) {
    const auto applicant = MakeRef<TransferApplicantRecord>();
    applicant->chatId = 601;
    // The time starts at each request, so this applicant's vote doesn't run out while the player
    // looks at the list.
    applicant->appliedCd = {host::clocks.serverTime, kVoteSeconds};
    applicant->player = DescribeSampleCard(kApplicant);
    applicant->acceptCount = moves.vote == "accept" ? 1 : 0;
    applicant->voteMax = 10;
    TransferApplicationRecord application;
    application.base = applicant;
    application.vote = moves.vote;
    return TransferIntoReply{.migrateIn = std::vector{application}, .defaultVote = moves.defaultVote};
  });
  server.On<TransferVoteRequest>([](const TransferVoteRequest& request) {
    // There is just one applicant, so a vote on another player's id is dropped.
    if (request.playerId == kApplicant) moves.vote = request.vote;
  });
  server.On<TransferDefVoteRequest>([](const TransferDefVoteRequest& request) { moves.defaultVote = request.vote; });
});

}  // namespace
