// The alliance's red points and notices.
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/gve/data_gve.h"
#include "host/data/player.h"
#include "host/net/network.h"

// ---- Red points ----

void RequestCorpsRedPointInfo(std::function<void()> callback) {
  // The handler takes a pointer, so WhileMember passes it null once the alliance has changed.
  // Nothing is stored then, but the callback still runs, and RequestCorpsInfo relies on that to
  // deliver its own result.
  const auto onReply = WhileMember([callback](CorpsRedPointReply* reply) {
    if (reply) {
      // An empty list leaves the held counts as they are, while the gift IDs below are replaced
      // even by an empty list.
      if (!reply->redPoints.empty()) SetCorpsRedPointInfo(std::move(reply->redPoints));
      gCorpsData.canReceiveGiftIdList = std::move(reply->alliGiftIds);
      gCorpsData.todayHasReceiveGiftNum = reply->alncGiftClaim;
      PostEvent(EVENT_TYPE::e_event_type_corps_update_red_point);
    }
    if (callback) callback();
  });
  SendRequest(CorpsRedPointRequest{}, onReply);
}

void SetCorpsRedPointInfo(std::vector<AllianceRedPointRecord> redPoints) {
  gCorpsData.redPointInfo = std::move(redPoints);
  // Without this, a type that the new list lacks would keep its old count.
  gCorpsData.redPointCache.clear();
  // The list keeps the counts as they came and the cache holds the bounded ones. If a type came
  // twice, its last entry would count.
  for (const auto& [type, count] : gCorpsData.redPointInfo) gCorpsData.redPointCache[type] = BoundLevel(count);
}

void UpdateCorpsOneRedPoint(const AllianceRedPointRecord& redPoint) {
  const auto held = std::ranges::find(gCorpsData.redPointInfo, redPoint.type, &AllianceRedPointRecord::type);
  if (held == gCorpsData.redPointInfo.end()) return;
  *held = redPoint;
  // GetCorpsRedPointByType reads only the cache, so both copies have to change together.
  gCorpsData.redPointCache[redPoint.type] = BoundLevel(redPoint.count);
  PostEvent(EVENT_TYPE::e_event_type_corps_update_red_point);
}

int GetCorpsRedPointByType(int type) { return FindRecord(gCorpsData.redPointCache, type); }

int GetCorpsRedPointNum() {
  // Three counts come straight from the cache, the rest from the functions of rallies, gifts and
  // activities. With help 2, donate 1, apply 3, one rally and nothing else, the button shows 7.
  return GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::help) + GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::donate) +
         GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::apply) + GetCorpsRallyRedPointNum() + GetCorpsGiftRedPointNum() +
         GetCorpsActivityRedPointNum(kActivitiesOfHub);
}

// ---- Notices ----

void RequestCorpsNoticeList(bool isRead, std::function<void()> callback) {
  const auto onReply = WhileMember([isRead, callback](CorpsNoticeListReply* reply) {
    if (reply) {
      // Translations that the player has asked for stay.
      for (const auto& notice : reply->announce) {
        const auto old =
            std::ranges::find_if(gCorpsData.noticeList, [&](const auto& held) { return held->id == notice->id; });
        // This has to happen before the list is replaced, because the translation exists only in
        // the old record.
        if (old != gCorpsData.noticeList.end() && (*old)->content2) notice->content2 = (*old)->content2;
      }
      gCorpsData.noticeList = std::move(reply->announce);
      gCorpsData.unTopNoticeId = reply->lastUnTop;
      gCorpsData.readNoticeId = reply->read;
      PostEvent(EVENT_TYPE::e_event_type_update_corps_notice);
      const std::optional<std::int64_t> newest = GetLastCorpsNoticeId();
      // With 57 as the newest and 50 as read, this sends 57; if 57 was read already, nothing is
      // sent. The stored mark changes only when that second request is answered, and the callback
      // below doesn't wait for it.
      if (isRead && newest && *newest > gCorpsData.readNoticeId) RequestCorpsOperation({.read = newest});
    }
    if (callback) callback();
  });
  SendRequest(CorpsNoticeListRequest{}, onReply);
}

void RequestCorpsOperation(const CorpsOperationRequest& request, std::function<void()> callback) {
  // This handler takes a reference, so after a change of alliance it isn't called at all, and
  // neither is the callback. The two fields are copied because the request belongs to the caller.
  const auto onReply = WhileMember([untop = request.untop, read = request.read, callback](const EmptyReply&) {
    if (untop) gCorpsData.unTopNoticeId = *untop;
    if (read) {
      gCorpsData.readNoticeId = *read;
      PostEvent(EVENT_TYPE::e_event_type_update_corps_notice);
    }
    if (callback) callback();
  });
  SendRequest(request, onReply);
}

int GetUnReadCorpsNoticeNum() {
  return static_cast<int>(std::ranges::count_if(gCorpsData.noticeList, [](const auto& notice) {
    // With 50 as read, and notices 49, 51 and 52 of which the player wrote 52, the result is 1.
    return notice->id > gCorpsData.readNoticeId && notice->sender.playerId != DataPlayer.GetPlayerID();
  }));
}

Ref<AllianceNoticeRecord> GetTopCorpsNoticeData() {
  const auto& list = gCorpsData.noticeList;
  // Searches from the back, so the newest candidate wins. With notices 10, 12 and 15 and 12
  // closed, it finds 15; once 15 is closed, the result is an empty Ref.
  const auto top = std::find_if(list.rbegin(), list.rend(), [](const auto& notice) {
    return notice->id > gCorpsData.unTopNoticeId;
  });
  return top == list.rend() ? Ref<AllianceNoticeRecord>() : *top;
}

std::optional<std::int64_t> GetLastCorpsNoticeId() {
  if (gCorpsData.noticeList.empty()) return {};
  // Relies on the newest notice being last, which is why AddOneNewCorpsNotice appends.
  return gCorpsData.noticeList.back()->id;
}

void AddOneNewCorpsNotice(const Ref<AllianceNoticeRecord>& notice) {
  DeleteOneCorpsNotice(notice->id);  // a requested list may have brought it already
  gCorpsData.noticeList.push_back(notice);
}

void DeleteOneCorpsNotice(std::int64_t noticeId) {
  auto& list = gCorpsData.noticeList;
  const auto held = std::ranges::find_if(list, [=](const auto& notice) { return notice->id == noticeId; });
  // Erasing the end iterator is undefined, so an unknown ID has to be caught here.
  if (held != list.end()) list.erase(held);
}
