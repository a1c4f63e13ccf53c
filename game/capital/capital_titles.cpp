// The capital's titles, and the capital war's requests (game/capital/data_capital.h).
#include <utility>

#include "game/activity/data_activity_server.h"
#include "game/capital/capital_messages.h"
#include "game/capital/windows/window_1013_capital_dispense_reward.h"
#include "game/capital/windows/window_1015_capital_job_record.h"
#include "game/capital/windows/window_1016_capital_job_appoint.h"
#include "game/capital/windows/window_1017_capital_job_manage.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/logger.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/ui/window.h"

namespace {

// The requests whose answers aren't stored.
template <class Request> void Send(const Request& request, std::function<void()> callback) {
  SendRequestQuietly(request, std::move(callback));
}

// Splits the text and keeps one number for each part. A part that can't be read becomes 0 instead
// of being dropped, so later numbers keep their positions: "4|x|6" gives 4, 0, 6.
// GetCapitalBuffById relies on this when it matches two lists by index.
template <class Number> std::vector<Number> ReadNumbers(const std::string& text, const char* separator) {
  std::vector<Number> numbers;
  for (const std::string& part : split(text, separator)) {
    numbers.push_back(static_cast<Number>(ToNumber(part).value_or(0)));
  }
  return numbers;
}

}  // namespace

// Replaces the whole map instead of merging, so a title that is missing from the new one becomes
// vacant. The event comes after the store has changed, so that listeners read the new holders.
void UpdateCapitalJobData(std::map<int, Ref<TitleHolderRecord>> positions) {
  gCapitalData.positions = std::move(positions);
  PostEvent(EVENT_TYPE::e_event_type_capital_update_job);
}

Ref<TitleHolderRecord> GetCapitalJobData(int jobIndex) { return FindRecord(gCapitalData.positions, jobIndex); }

// Compares only the player, not the title: the caller must pass the holder of title 1, as
// IsCapitalKing2 does. A vacant title or a record without a player gives false.
bool IsCapitalKing(const Ref<TitleHolderRecord>& leaderInfo) {
  return leaderInfo && leaderInfo->player && leaderInfo->player->playerId == DataPlayer.GetPlayerID();
}

// Answers from the stored positions, so it is false until a reply has filled them and then as
// fresh as the last reply.
bool IsCapitalKing2() { return IsCapitalKing(GetCapitalJobData(1)); }

// Reads two parallel lists from the title's row: "buff" holds entries of id, amount and kind,
// parted by "|" and inside by ",", and "operator" holds one number for each entry. An unknown
// title or an empty "buff" gives an empty list.
std::vector<CapitalBuff> GetCapitalBuffById(int jobIndex) {
  std::vector<CapitalBuff> buffs;
  const auto row = TD.getTable("ct_slg_kvk_2_position").row(jobIndex);
  if (!row || row->strValue("buff").empty()) return buffs;
  const auto operators = ReadNumbers<int>(row->strValue("operator"), "|");
  for (const std::string& entry : split(row->strValue("buff"), "|")) {
    auto parts = ReadNumbers<double>(entry, ",");
    // Pads a short entry with zeros and cuts a long one, so that the three indexes below exist.
    // "7,5" becomes 7, 5, 0.
    parts.resize(3);
    // buffs.size() is still the index of the entry being built, because the arguments are
    // evaluated before push_back adds it. With "7,5,1|8,20,2" and the operators "1", the first
    // buff gets operator 1 and the second falls back to 0, which raises.
    buffs.push_back({static_cast<std::int64_t>(parts[0]), parts[1], static_cast<int>(parts[2]),
                     buffs.size() < operators.size() ? operators[buffs.size()] : 0});
  }
  return buffs;
}

// ---- Requests ----

void RequestCapitallDeclareWar(std::int64_t unitId, const std::string& word, std::function<void()> callback) {
  Send(CapitalDeclareWarRequest{unitId, word}, std::move(callback));
}
void RequestCapitallCancelDeclareWar(std::int64_t unitId, std::function<void()> callback) {
  Send(CapitalCancelWarRequest{unitId}, std::move(callback));
}
void RequestGiveupCapitalBuilding(std::int64_t unitId, std::function<void()> callback) {
  Send(CapitalGiveUpRequest{unitId}, std::move(callback));
}

namespace {
template <class Reply> void Trace(const char* request, const Reply& reply) {
  logger.info("++++ %s ++++", request);
  logger.debug("%s", MessageCodec::Dump(reply).c_str());
}
}  // namespace

void RequestCapitalJobDetails(CapitalJobCallback callback) {
  SendRequestQuietly(CapitalJobRequest{}, [callback = std::move(callback)](const CapitalJobReply& reply) {
    Trace("RequestCapitalJobDetails", reply);
    // Stored before the callback runs, so the callback can already use GetCapitalJobData. Only the
    // positions are kept; the notice and the alliance reach nobody but the callback.
    UpdateCapitalJobData(reply.positions);
    if (callback) callback(reply);
  });
}

void RequestCapitalJobManage(CapitalJobOperation operation, int order, std::int64_t playerId,
                             CapitalJobCallback callback) {
  SendRequestQuietly(CapitalJobManageRequest{static_cast<int>(operation), order, playerId},
                     [callback = std::move(callback)](const CapitalJobReply& reply) {
                       Trace("RequestCapitalJobManage", reply);
                       UpdateCapitalJobData(reply.positions);
                       // A second event, which a plain refresh by RequestCapitalJobDetails doesn't
                       // post. It follows the one from UpdateCapitalJobData, when the store is
                       // already up to date.
                       PostEvent(EVENT_TYPE::e_event_type_capital_update_positions);
                       if (callback) callback(reply);
                     });
}

void RequestCapitalJobRecord(int order,
                             std::function<void(const std::vector<Ref<TitleHolderRecord>>& history)> callback) {
  SendRequestQuietly(
      CapitalJobHistoryRequest{order}, [callback = std::move(callback)](const CapitalJobHistoryReply& reply) {
        Trace("RequestCapitalJobRecord", reply);
        if (callback) callback(reply.positionHistory);
      });
}

void RequestCapitalDeclaration(const std::string& notice, std::function<void()> callback) {
  // Takes the reply by pointer, unlike the handlers above: without a reply only the trace is
  // skipped, and the callback still runs.
  SendRequestQuietly(CapitalNoticeRequest{notice}, [callback = std::move(callback)](const EmptyReply* reply) {
    if (reply) Trace("RequestCapitalDeclaration", *reply);
    if (callback) callback();
  });
}

void RenewCapitalGifts(std::int64_t actId) {
  RequestActivityById(actId, [] { PostEvent(EVENT_TYPE::e_event_type_capital_update_reward); });
}

// ---- Windows ----

void OpenCapitalJobView() {
  // The window opens from inside the answer and gets the whole reply, including the notice and the
  // alliance that the store doesn't keep.
  RequestCapitalJobDetails([](const CapitalJobReply& reply) { OpenWindow(CapitalJobParam{reply}); });
}

void OpenCapitalJobRecord(int order) {
  RequestCapitalJobRecord(order, [](const auto& history) { OpenWindow(CapitalJobRecordParam{history}); });
}

void OpenCapitalJobAppoint(int jobIndex, const Ref<AllianceSimpleRecord>& alliance) {
  // Does nothing for a missing alliance or one other than the player's, so the members requested
  // below are those of his own.
  if (!alliance || alliance->alliId != gCorpsData.corpsId) return;
  SendRequest(CorpsMembersRequest{alliance->alliId}, WhileMember([jobIndex](const CorpsMembersReply& reply) {
                OpenWindow(CapitalJobAppointParam{jobIndex, reply.members});
              }));
}
