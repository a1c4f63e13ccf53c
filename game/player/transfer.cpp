/*
 * Keeps two collections in gPlayerData, the servers to move to and the applications of players who
 * want to come here, and sends the requests that fill or change them. Remaining times from the
 * server are turned into end times in seconds on arrival, and the getters compare these with the
 * server's clock, so votes drop out of the results without being deleted. The getters build new
 * vectors on each call, but these refer to the stored records, so a change to a record shows in
 * both places.
 */
#include "game/player/transfer.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/player/data_player.h"
#include "game/player/transfer_messages.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/net/network.h"

namespace {

// Works for both kinds of entries, as each has an endTime. The sort is stable, so entries that end
// in the same second keep their order.
template <class Entry> void SortByEnd(std::vector<Ref<Entry>>& entries) {
  std::stable_sort(entries.begin(), entries.end(), [](const auto& a, const auto& b) {
    return a->endTime > b->endTime;
  });
}

}  // namespace

// ---- Servers to move to ----

TransferZoneLists GetTransferZoneList() {
  TransferZoneLists lists;
  for (const auto& zone : gPlayerData.transferZone) {
    // The server the player is on is no target.
    if (zone->id == gPlayerData.zoneId) continue;
    if (zone->type == "direct") lists.direct.push_back(zone);
    if (zone->type == "audit") lists.audit.push_back(zone);
    // A zone of a type other than these three ends up in no list.
    if (zone->type == "reject") lists.reject.push_back(zone);
  }
  for (auto* list : {&lists.direct, &lists.audit, &lists.reject}) {
    std::stable_sort(list->begin(), list->end(), [](const auto& a, const auto& b) { return a->id < b->id; });
  }
  return lists;
}

// "direct" can be entered at once; "audit" runs from APPLY through APPLIED to a move. With an
// application whose chatId is 7 the result is APPLIED; once chatId is 0, it is FREE or PAID as for
// a direct server.
int GetTransferZoneState(const TransferZoneRecord& zone) {
  const int move = gPlayerData.transferZoneFree ? TRANSFER_STATE::FREE : TRANSFER_STATE::PAID;
  if (zone.type == "direct") return move;
  if (zone.type != "audit") return TRANSFER_STATE::NONE;
  if (!zone.audit) return TRANSFER_STATE::APPLY;
  return zone.audit->chatId == 0 ? move : TRANSFER_STATE::APPLIED;
}

// `audit` must not be null, because a matching zone reads its timing. An ID that isn't in the list
// changes nothing.
void UpdateTransferZoneList(std::int64_t zoneId, const Ref<TransferAuditRecord>& audit) {
  for (const auto& zone : gPlayerData.transferZone) {
    if (zone->id != zoneId) continue;
    zone->audit = audit;
    // Has to change together with the audit, since GetTransferZoneApply filters and sorts by
    // endTime alone.
    zone->endTime = audit->cd.EndSecond();
  }
}

std::vector<Ref<TransferZoneRecord>> GetTransferZoneApply() {
  std::vector<Ref<TransferZoneRecord>> running;
  for (const auto& zone : gPlayerData.transferZone) {
    // A vote that ends in this very second no longer counts as running.
    if (GetTransferZoneState(*zone) == TRANSFER_STATE::APPLIED && zone->endTime > ServerSeconds())
      running.push_back(zone);
  }
  SortByEnd(running);
  return running;
}

// ---- Players who want to move here ----

std::vector<Ref<TransferApprovalEntry>> GetTransferZoneApprove() {
  std::vector<Ref<TransferApprovalEntry>> running;
  for (const auto& [chatId, entry] : gPlayerData.migrateIn) {
    if (entry->endTime > ServerSeconds()) running.push_back(entry);
  }
  SortByEnd(running);
  return running;
}

void AddTransferZoneApprove(const TransferApplicationRecord& record) {
  // Without `base` the record itself is the application and carries no vote, so the default vote
  // is used further down.
  const bool isBare = !record.base;
  const auto& player = record.player.player;
  // The card may lack its player part, hence the test before its ID is read.
  if (isBare && player && player->playerId == DataPlayer.GetPlayerID()) return;
  const auto entry = MakeRef<TransferApprovalEntry>();
  // The cast gives both branches the same type; only the applicant's part is copied into the
  // entry.
  entry->base = isBare ? static_cast<const TransferApplicantRecord&>(record) : *record.base;
  entry->endTime = entry->base.appliedCd.EndSecond();
  entry->vote = isBare ? gPlayerData.defaultVote : record.vote;
  // Keyed by chat, so a repeated application replaces the earlier entry instead of adding a second
  // one.
  gPlayerData.migrateIn[entry->base.chatId] = entry;
  PostEvent(EVENT_TYPE::e_event_type_push_msg_migrateIn);
}

// ---- Requests ----

void RequestTransferServerList(std::function<void()> callback) {
  SendRequestQuietly(TransferListRequest{}, [callback = std::move(callback)](TransferListReply& reply) {
    for (const auto& zone : reply.zone) {
      // Done before the list is stored, so that its readers find the end times already set.
      if (zone->audit) zone->endTime = zone->audit->cd.EndSecond();
    }
    gPlayerData.transferZone = std::move(reply.zone);
    if (reply.cd) {
      // A wait that is over doesn't count; otherwise the window would request the list again and again.
      const std::int64_t end = reply.cd->EndSecond();
      // With the clock at 1000, an end of 1500 is stored as 1500, but one of 900 as 0. If the
      // reply has no `cd`, the former value stays.
      gPlayerData.transferZoneCd = end > ServerSeconds() ? end : 0;
    }
    if (reply.free) gPlayerData.transferZoneFree = true;
    if (callback) callback();
  });
}

void RequestTransferServerInto(std::function<void()> callback) {
  SendRequestQuietly(TransferIntoRequest{}, [callback = std::move(callback)](const TransferIntoReply* reply) {
    if (reply) {
      // Cleared only when a reply came, so a failed request keeps the former applications. Each
      // one added below posts its own event.
      gPlayerData.migrateIn.clear();
      for (const auto& record : reply->migrateIn) AddTransferZoneApprove(record);
    }
    if (reply) gPlayerData.defaultVote = reply->defaultVote;
    if (callback) callback();
  });
}

void RequestTransferServer(std::int64_t serverId) {
  SendRequest(TransferRequest{serverId}, [] {
    gPlayerData.zoneList.clear();  // he lives elsewhere now: the list has to be fetched again
    event_reload_game command;
    command.loadNow = true;
    EventManager.PushEvent(command.Make());
  });
}

void RequestTransferServerApply(std::int64_t serverId, std::function<void()> callback) {
  SendRequest(TransferApplyRequest{serverId}, [=](const TransferApplyReply* reply) {
    // The reply may lack the audit, which UpdateTransferZoneList would dereference. The callback
    // runs in either case.
    if (reply && reply->audit) UpdateTransferZoneList(serverId, reply->audit);
    if (callback) callback();
  });
}

void RequestTransferServerVote(std::int64_t playerId, const std::string& vote, std::function<void()> callback) {
  SendRequest(TransferVoteRequest{playerId, vote}, std::move(callback));
}

void RequestTransferServerDefVote(const std::string& vote, std::function<void()> callback) {
  SendRequest(TransferDefVoteRequest{vote}, std::move(callback));
}
