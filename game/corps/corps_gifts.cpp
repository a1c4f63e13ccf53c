// The gifts that members hand out to their alliance, and the activities that it shares.
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/enums.h"
#include "game/corps/windows/services/window_742_corps_gift_detail.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// Whether a time in ms is still to come, counted in whole seconds. 0 means that there is none.
bool IsAhead(std::int64_t time) { return time / 1000 > 0 && ServerSeconds() < time / 1000; }

// A gift can be claimed while it hasn't expired, has claims left and the player isn't among its
// claimers. Each log is one claim: with item_para2 at 5, the fifth log closes the gift. Without an
// item row the limit is unknown and the answer is no. Whether the gift was handed out is for the
// caller to check.
bool CanClaim(const AllianceGiftRecord& gift) {
  if (!IsAhead(gift.expireTime)) return false;
  const Ref<ConfigRow> item = TD.getTable("ct_item").row(gift.itemId);
  const bool isLeft = item && std::ssize(gift.logs) < item->intValue("item_para2");
  return isLeft && std::ranges::none_of(gift.logs, [](const std::string& log) {
           return ReadGiftClaim(log).playerId == DataPlayer.GetPlayerID();
         });
}

// 0 when the table has no such activity.
int GetActivityType(std::int64_t id) {
  const Ref<ConfigRow> row = TD.getTable("ct_corps_activity").row(id);
  return row ? row->int32Value("type") : 0;
}

// Holds the player's ID too, so that accounts on one device keep separate times: activity 12 and
// player 345 give "Corps_Activityb_12_345".
std::string OpenTimeKey(std::int64_t id) {
  return "Corps_Activityb_" + ToText(id) + "_" + ToText(DataPlayer.GetPlayerID().value_or(0));
}

}  // namespace

// ---- Gifts ----

void RequestCorpsGiftData(std::function<void()> callback) {
  const auto onReply = WhileMember([callback](CorpsGiftListReply* reply) {
    // Without a reply the old list stays, and the callback still runs.
    if (reply) SetCorpsGiftList(std::move(reply->gifts));
    if (callback) callback();
  });
  SendRequestQuietly(CorpsGiftListRequest{}, onReply);
}

void RequestSendCorpsGift(std::int64_t giftId, std::function<void()> callback) {
  SendRequestQuietly(CorpsGiftSendRequest{giftId}, IfRead(callback));
}

void RequestReceiveCorpsGift(std::int64_t giftId, std::function<void(bool, const Ref<Award>&)> callback) {
  // The reply is handled in two parts. This one changes the alliance's data and opens the window,
  // so it is bound to membership; the award is handled outside it, below.
  const auto showClaim = WhileMember([giftId](const CorpsGiftClaimReply* reply) {
    if (!reply) return;
    // Comes first, so that the listeners and the detail window find the gift as the server now
    // describes it, and no longer among the claimable ones.
    ReceiveOneCorpsGiftData(reply->gift);
    if (reply->isSuccess) {
      ++gCorpsData.todayHasReceiveGiftNum;
      PostEvent(EVENT_TYPE::e_event_type_corps_gift_receive_success);
    } else {
      PostEvent(EVENT_TYPE::e_event_type_corps_update_red_point);  // there is one less to claim
    }
    OpenWindow(CorpsGiftDetailParam{giftId});  // a late claimer sees who was faster
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_air_command_fix_success);
  });
  SendRequestQuietly(CorpsGiftClaimRequest{giftId}, [showClaim, callback](const CorpsGiftClaimReply* reply) {
    showClaim(reply);
    // A player who has left the alliance in the meantime keeps what he got.
    const Ref<Award> award = reply ? reply->award : Ref<Award>();
    // Without a reply the award is null, and the callback gets false with it.
    HandleRewardData(award);
    if (callback) callback(reply && reply->isSuccess, award);
  });
}

// Replaces the whole state of the gifts. giftList takes all of them, while giftCache and
// canReceiveGiftIdList take only those handed out; the other functions rely on this split.
void SetCorpsGiftList(std::vector<Ref<AllianceGiftRecord>> gifts) {
  gCorpsData.giftList = std::move(gifts);
  gCorpsData.giftCache.clear();
  gCorpsData.canReceiveGiftIdList.clear();
  for (const auto& gift : gCorpsData.giftList) {
    if (!gift->isSend) continue;
    gCorpsData.giftCache[gift->giftId] = gift;
    if (CanClaim(*gift)) gCorpsData.canReceiveGiftIdList.push_back(gift->giftId);
  }
  PostEvent(EVENT_TYPE::e_event_type_corps_update_red_point);
}

// Takes in a gift that has just been handed out. If the player is the sender, the item leaves his
// own stock.
void AddNewCorpsGiftData(const Ref<AllianceGiftRecord>& gift) {
  if (!gift || !gift->isSend) return;
  if (gift->senderId == DataPlayer.GetPlayerID()) DeleteOneCorpsItem(gift->corpsItemId);
  auto& list = gCorpsData.giftList;
  // The cache knows only gifts that were handed out, so an unsent entry doesn't count as held. A
  // repeated message adds no second entry.
  if (!GetCorpsGiftDataByGiftId(gift->giftId)) {
    list.push_back(gift);
    gCorpsData.giftCache[gift->giftId] = gift;
  }
  auto& claimable = gCorpsData.canReceiveGiftIdList;
  if (!Holds(claimable, gift->giftId)) claimable.push_back(gift->giftId);
  // The entry from before the handing out is found by sender and item. The gift added above can't
  // match, as it has isSend set.
  const auto unsent = std::ranges::find_if(list, [&](const auto& held) {
    return !held->isSend && held->senderId == gift->senderId && held->corpsItemId == gift->corpsItemId;
  });
  if (unsent != list.end()) list.erase(unsent);
}

// Stores the newer record of a gift, in the list and the cache alike, and takes its ID off the
// claimable ones. The last step also applies to a gift without isSend, which isn't stored.
void ReceiveOneCorpsGiftData(const Ref<AllianceGiftRecord>& gift) {
  if (!gift) return;
  if (gift->isSend) {
    auto& list = gCorpsData.giftList;
    const auto held =
        std::ranges::find_if(list, [&](const auto& entry) { return entry->isSend && entry->giftId == gift->giftId; });
    if (held == list.end()) {
      list.push_back(gift);
    } else {
      *held = gift;
    }
    gCorpsData.giftCache[gift->giftId] = gift;
  }
  auto& claimable = gCorpsData.canReceiveGiftIdList;
  const auto id = std::ranges::find(claimable, gift->giftId);
  if (id != claimable.end()) claimable.erase(id);
}

// Finds only gifts that were handed out.
Ref<AllianceGiftRecord> GetCorpsGiftDataByGiftId(std::int64_t giftId) {
  return FindRecord(gCorpsData.giftCache, giftId);
}

// With a limit of 10, 3 claims leave 7; should the count exceed the limit, the result is 0, not
// negative.
int GetCorpsGiftClaimsLeft() {
  return std::max(GetCorpsLimit(CORPS_CONST_KEY::receive_gift_num_everyday) - gCorpsData.todayHasReceiveGiftNum, 0);
}

// The smaller of the two bounds: 7 claims left and 2 open gifts give 2, and without claims left it
// is 0 however many gifts are open.
int GetCanReceiveCorpsGiftNum() {
  return std::min(GetCorpsGiftClaimsLeft(), static_cast<int>(gCorpsData.canReceiveGiftIdList.size()));
}

// Counts what the player can still give as well as what he can claim: 3 unexpired items and 2
// claimable gifts make 5.
int GetCorpsGiftRedPointNum() {
  const auto held =
      std::ranges::count_if(gPlayerData.corpsItems, [](const auto& item) { return IsAhead(item->expireTime); });
  return static_cast<int>(held) + GetCanReceiveCorpsGiftNum();
}

// "ID,name,?,diamonds", where the name may hold commas.
GiftClaim ReadGiftClaim(const std::string& log) {
  std::vector<std::string> fields = split(log, ",");
  // Looks at fields when it is called, so number(3) below finds the diamonds after the name has
  // been joined. A missing or unreadable field gives 0.
  const auto number = [&](std::size_t index) {
    return index < fields.size() ? ToWholeNumber(fields[index]).value_or(0) : 0;
  };
  // Surplus fields can only come from commas in the name, so they are joined to it until 4 remain:
  // "7,a,b,0,50" becomes "7", "a,b", "0", "50", that is player 7 with 50 diamonds.
  while (fields.size() > 4) {
    fields[1] += "," + fields[2];
    fields.erase(fields.begin() + 2);
  }
  return {.playerId = number(0), .name = fields.size() > 1 ? fields[1] : "", .diamonds = number(3)};
}

// ---- Activities ----

void RequestCorpsActivity(int type, std::function<void()> callback) {
  const auto onReply = WhileMember([type, callback](const CorpsActivityReply* reply) {
    if (reply) {
      // activityList holds the latest reply, whatever its type; markedActivities keeps one list
      // for each type, so a request for another type doesn't wipe it.
      gCorpsData.activityList = reply->activities;
      gCorpsData.markedActivities[type] = reply->activities;
      PostEvent(EVENT_TYPE::e_event_type_corps_activity_update);
    }
    if (callback) callback();
  });
  SendRequest(CorpsActivityRequest{type}, onReply);
}

std::vector<Ref<AllianceActivityRecord>> GetCorpsActivityByType(int type) {
  std::vector<Ref<AllianceActivityRecord>> found;
  std::ranges::copy_if(gCorpsData.activityList, std::back_inserter(found), [type](const auto& activity) {
    return GetActivityType(activity->id) == type;
  });
  return found;
}

// Gives 1 or 0, not a number of activities. The list kept for the type is searched too, since
// activityList may by now hold the reply for another one.
int GetCorpsActivityRedPointNum(int type) {
  const auto isNew = [type](const auto& activity) {
    return GetActivityType(activity->id) == type && GetCorpsActivityIsShowNew(*activity);
  };
  return std::ranges::any_of(GetCorpsActivityByType(type), isNew) ||
         std::ranges::any_of(gCorpsData.markedActivities[type], isNew);
}

// New means: it has started, it started today, and the player hasn't opened it today. With a start
// at 10:00, it is new at 12:00, no longer after a look at 12:05, and not on the next day either.
// Start times are in ms, whereas isSameDay gets seconds.
bool GetCorpsActivityIsShowNew(const AllianceActivityRecord& activity) {
  if (!activity.openTiming || ServerMilliseconds() < activity.openTiming->startTime) return false;
  return timeutils::isSameDay(activity.openTiming->startTime / 1000, ServerSeconds()) &&
         !timeutils::isSameDay(GetCorpsActivityOpenTime(activity.id), ServerSeconds());
}

std::int64_t GetCorpsActivityOpenTime(std::int64_t id) { return PreferencesStore.getIntegerForKey(OpenTimeKey(id)); }

void SetCorpsActivityOpenTime(std::int64_t id) {
  // In seconds, as GetCorpsActivityIsShowNew compares it; saved before the event, so that
  // listeners already read the new time.
  PreferencesStore.setIntegerForKey(OpenTimeKey(id), ServerSeconds());
  PostEvent(EVENT_TYPE::e_event_type_corps_activity_red_point_update);
}
