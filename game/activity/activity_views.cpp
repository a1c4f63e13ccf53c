// How the windows of the activities open, and on which conditions.
#include "game/activity/activity_pages.h"
#include "game/activity/activity_requests.h"
#include "game/activity/config/config_events.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/recharge_offers.h"
#include "game/activity/windows/window_931_first_pay_activity.h"
#include "game/activity/windows/window_987_vip_contact.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/windows/window_218_input_code.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// These are row IDs, not levels: the level that is needed stands in the row and is read with
// GetCommonActivityNumber.
enum Setting { kSuperGiftLevel = 9, kFirstPayLevel = 58 };  // rows of ct_activity_config

// Calling an empty std::function throws, so callers of the pop-ups may pass one only because of
// this check.
void Call(const std::function<void()>& function) {
  if (function) function();
}

void OpenHub(int window, const ActivityPageParam& param) {
  OpenWindow(window, param);
  OpenWindow(ResourceBarParam{.frontWindowId = window});
}

std::int64_t GetKind(const ActivityTab& tab) { return tab.data->intValue("module_id"); }

}  // namespace

// ---- Pop-ups that the login offers ----

Ref<ConfigRow> GetFirstPayCfg(bool isOpen) {
  // The flag allows one showing without isOpen. Once OpenFirstPayWindow has cleared it, this gives
  // a row only to callers that pass true.
  if (!gActivityData.firstRechargeIsOpen && !isOpen) return {};
  const auto& activities = gActivityData.activities.OfKind(ActivityType::firstpay);
  return activities.empty() ? Ref<ConfigRow>() : GetActivityCfgById(activities.front()->activityId);
}

void OpenFirstPayWindow(bool isOpen, const std::function<void()>& yieldBack) {
  if (DataPlayer.IsInGuideStatus()) return;
  // The minimum level holds only for the pop-up that opens by itself; the guide blocks both ways.
  if (!isOpen && DataPlayer.GetPlayerLevel() < GetCommonActivityNumber(kFirstPayLevel)) return;
  const Ref<ConfigRow> activity = GetFirstPayCfg(isOpen);
  if (!activity || !GetFirstActivityIsOpen(activity)) return;
  // Cleared only after all conditions have passed, so an attempt that fails, for instance because
  // of a low level, leaves the offer for a later call.
  gActivityData.firstRechargeIsOpen = false;
  OpenWindow(FirstPayWindowParam{.actId = activity->intValue("activity_id")});
  // Reached only when the window was opened. The early returns don't call yieldBack, so a caller
  // can't rely on it as a sign that this function is done.
  Call(yieldBack);
}

void OpenOffLineWindow(bool isOpen, const std::function<void()>& yieldBack) {
  if (DataPlayer.IsInGuideStatus()) return;
  const Ref<ActivityRecord> activity = GetActivityByModuleId(ActivityType::offline);
  if (!activity) return;
  // The window opens from the callback of the request, not directly. The lambda holds its own
  // reference to the activity.
  const auto show = [activity] { RequestActivityById(activity->activityId, [] { OpenWindow(kOffLineWindow); }); };
  // With isOpen neither the flag nor the day of the last showing matters, and the flag stays as it
  // is.
  if (isOpen) return show();
  if (!gActivityData.firstOffLineIsOpen) return;
  // Cleared before the check of the day: if the window was already shown today, later calls
  // without isOpen stop at the flag.
  gActivityData.firstOffLineIsOpen = false;
  // The window notes when it was shown: once a day is enough.
  const std::int64_t last = PreferencesStore.getIntegerForKey("offlineOpenFaceTime");
  // A stored 0 counts as never shown. Otherwise a difference of 0 days blocks the window and a
  // difference of 1 lets it through.
  if (last != 0 && timeutils::diffDayNum(last, ServerSeconds()) <= 0) return;
  show();
  // Stands outside the callback of the request, so it doesn't wait for the window to open.
  Call(yieldBack);
}

void OpenSuperGiftWindow(bool isOpen, const std::function<void()>& yieldBack) {
  // Unlike with the first payment, the minimum level also holds when isOpen is true.
  if (DataPlayer.IsInGuideStatus() || DataPlayer.GetPlayerLevel() < GetCommonActivityNumber(kSuperGiftLevel)) return;
  // isOpen replaces the flag but not the gifts: with none to show nothing opens, and the flag is
  // kept for later.
  if ((!gActivityData.firstSuperGiftIsOpen && !isOpen) || GetFaceSuperGifts().empty()) return;
  gActivityData.firstSuperGiftIsOpen = false;
  OpenWindow(kSuperGiftWindow);
  Call(yieldBack);
}

void OpenConditionGiftWindow(bool isOpen, const std::function<void()>& yieldBack) {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::conditionGift) || DataPlayer.IsInGuideStatus()) return;
  if ((!gActivityData.firstConditionGiftIsOpen && !isOpen) || gActivityData.facConditionGift.empty()) return;
  gActivityData.firstConditionGiftIsOpen = false;
  OpenWindow(kConditionGiftWindow);
  Call(yieldBack);
}

// The first parameter is ignored, so passing true doesn't bring the window back once it has been
// shown.
void OpenVipDisplayView(bool, const std::function<void()>& yieldBack) {
  constexpr int kFirstLevel = 4;
  if (DataPlayer.IsInGuideStatus()) return;
  // The player's ID is part of the key, so that several players on one device each have their own
  // mark.
  const std::string key = "Vip_Is_First_Open_Face" + ToText(DataPlayer.GetPlayerID().value_or(0));
  if (PreferencesStore.getBoolForKey(key) || gPlayerData.vipLv < kFirstLevel) return;
  PreferencesStore.setBoolForKey(key, true);  // tried once only, even when there is no contact to show
  const Ref<ActivityRecord> activity = GetActivityByModuleId(ActivityType::vipContect);
  if (!activity) return;
  const std::int64_t actId = activity->activityId;
  RequestActivityById(actId, [actId, key] {
    // The callback may run after this function has returned, so it holds copies of the ID and the
    // key. Clearing the mark lets a later call try again.
    if (!OpenWindow(VipContactParam{actId})) PreferencesStore.setBoolForKey(key, false);  // he has left
  });
  Call(yieldBack);
}

// ---- The hubs ----

void OpenWelfareMainView(std::optional<int> activityType, std::optional<std::int64_t> activityId) {
  const auto open = [=] { OpenHub(kWelfareWindow, {.activityType = activityType, .activityId = activityId}); };
  // The page of the first days shows the server's current state.
  for (const ActivityTab& tab : GetActivityByFuncId(FUNC_UNLOCK_TYPE::welfare)) {
    // If the hub has such a tab, opening is left to the callback of the request. The return keeps
    // the hub from being opened a second time below.
    if (GetKind(tab) == ActivityType::sevenSign) return RequestActivityById(tab.activityId, open);
  }
  open();
}

void OpenActivityMainView(std::optional<int> activityType, std::optional<std::int64_t> activityId) {
  OpenHub(kActivityHubWindow, {.activityType = activityType, .activityId = activityId});
}

void OpenActivityMainView2(std::optional<int> activityType, std::optional<std::int64_t> activityId) {
  OpenHub(kSecondHubWindow, {.activityType = activityType, .activityId = activityId});
}

void OpenActivityMainView3(int functionId, std::optional<int> activityType, std::optional<std::int64_t> activityId) {
  // Shares its window with OpenActivityMainView2, but also passes the function, and the resource
  // bar gets no front window.
  OpenWindow(kSecondHubWindow,
             ActivityPageParam{.activityType = activityType, .activityId = activityId, .functionId = functionId});
  OpenWindow(ResourceBarParam{});
}

void OpenPayShopView(std::optional<int> activityType) {
  OpenWindow(kPayShopWindow, ActivityPageParam{.activityType = activityType});
  // The audit version is tested first and wins over the coins. Otherwise a maxTokenCoin of 1 gives
  // "mall" and 0 gives "mall2".
  const char* skin = DataLibrary.GetIsAuditVersion() ? "diamond" : gPlayerData.maxTokenCoin > 0 ? "mall" : "mall2";
  OpenWindow(ResourceBarParam{.skinName = skin, .frontWindowId = kPayShopWindow});
}

void OpenRiceNoddlesExchangeView() {
  for (const ActivityTab& tab : GetActivityByFuncId(FUNC_UNLOCK_TYPE::welfare)) {
    if (GetKind(tab) != ActivityType::riceNoddles) continue;
    // The ID is copied because the callback outlives the loop and its tab: it runs when the player
    // submits an order number.
    const auto exchange = [actId = tab.activityId](const std::string& orderId) {
      RequestActivityExchange({.actId = actId, .orderId = orderId});
    };
    OpenWindow(CodeInputParam{
        .title = tr("loc_rice_noodle_order_info"),
        .content = tr("loc_rice_noodle_tips"),
        .placeHolder = tr("loc_rice_noodle_type_in_tips"),
        .btnName = tr("loc_rice_noodle_submit"),
        .callback = exchange});
    // Only the first matching tab gets an input window; without such a tab nothing opens.
    return;
  }
}
