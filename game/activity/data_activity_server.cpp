/*
 * Keeps the held activities in step with the server and shows what the player receives. The list
 * request decides which activities are held, and the detail request fills one of them, works out
 * its red point and shows any reward. Pop-ups after a purchase wait in gActivityData.viewList, and
 * OpenViewList takes them from the front. Closing such a pop-up calls OpenViewList again, which
 * keeps the queue moving.
 */
#include "game/activity/data_activity_server.h"

#include <set>
#include <utility>

#include "game/activity/activity_messages.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/windows/window_1104_vip_up.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/shop/data_shop.h"
#include "game/slg/data_slg.h"
#include "game/task/data_task.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/place.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/ui/window.h"

namespace {

// ---- Activities ----

// The activity whose ranking shows on the map that several servers share.
bool IsCorpsKvk(std::int64_t activityId) {
  const Ref<ConfigRow> row = GetActivityCfgById(activityId);
  const Ref<ConfigRow> module = row ? GetActivityModuleCfg(row->intValue("module_id")) : Ref<ConfigRow>();
  return module && module->strValue("ui_type") == "corps_kvk";
}

void MergeActivities(const std::vector<Ref<ActivityRecord>>& listed) {
  auto& held = gActivityData.activities;
  const double now = ExactServerSeconds();
  std::set<std::int64_t> ids;
  // Cleared first and set again from the list, so the ID of an activity that is over or no longer
  // listed doesn't linger.
  gSLGData.kvkActivityId.reset();
  for (const auto& record : listed) {
    const std::int64_t id = record->activityId;
    // Noted before the check for the end, so a held activity that has run out stays as long as the
    // server lists it; one that isn't held is not added.
    ids.insert(id);
    // startAt is in milliseconds, duration and endTime in seconds: a start at 5,000,000 with a
    // duration of 600 ends at 5,600.
    record->endTime =
        record->duration == ActivityRecord::kEndless
            ? ActivityRecord::kEndless
            : record->startAt / 1000.0 + record->duration;
    if (record->duration != ActivityRecord::kEndless && record->endTime <= now) continue;
    if (!held.contains(id)) held[id] = record;
    if (IsCorpsKvk(id)) gSLGData.kvkActivityId = id;
  }
  // Collected first and erased afterwards, because erasing inside the loop over the map would
  // invalidate its iterator.
  std::vector<std::int64_t> dropped;
  for (const auto& [id, record] : held) {
    if (!ids.contains(id)) dropped.push_back(id);
  }
  for (const std::int64_t id : dropped) held.erase(id);
}

void UpdateDetails(const ActivityRecord& details) {
  const Ref<ActivityRecord> held = GetActivityByActId(details.activityId);
  // The activity may have been dropped while the request was under way; its details are then
  // ignored.
  if (!held) return;
  TakeDetails(details, *held);
  if (held->sevenDays) {
    SevenDaysRecord& days = *held->sevenDays;
    // Passes a copy as the incoming list, to keep it apart from days.tasks, which is handed over
    // as well.
    StoreRecords(days.tasks, days.tasksCache, &TaskRecord::taskId, std::vector(days.tasks));
  }
}

// ---- After a purchase ----

// Purchases are shown wherever the player is. False when the pop-up is dropped, because its function isn't open; then
// the next ones wait.
bool ShowPopup(const PaymentPopup& popup) {
  const auto next = [] { OpenViewList(); };
  if (popup.viewType == PaymentPopup::kVip) {
    if (!IsFuncOpen(FUNC_UNLOCK_TYPE::welfare)) return false;
    OpenAnywhere(VipUpParam{.vipLv = popup.vip, .callback = next});
  } else if (popup.award && (popup.award->HasGoods() || popup.award->exp > 0)) {
    // A token for the open reward pop-up. Only the callback keeps it alive after this function, so
    // shownAward also expires if the pop-up goes away without calling back.
    const auto shown = std::make_shared<bool>(true);
    gActivityData.shownAward = shown;
    OpenAnywhere(RewardPopupParam{.rewardData = popup.award, .callback = [next, shown] {
                                    // Must come before next(): the running callback still holds
                                    // the token, and OpenViewList would otherwise take this pop-up
                                    // for open and stop at the next reward.
                                    gActivityData.shownAward.reset();
                                    next();
                                  }});
  }
  return true;
}

}  // namespace

// ---- Activities ----

void RequestAllActivity(std::function<void()> callback) {
  SendRequest(ActivityListRequest{}, [callback](const ActivityListReply* reply) {
    if (reply) {
      MergeActivities(reply->activities);
      PostEvent(EVENT_TYPE::e_event_type_activity_list_update);
    }
    // Runs after a failed request too, with the held activities unchanged.
    if (callback) callback();
  });
}

void RequestActivityById(std::int64_t activityId, std::function<void()> callback) {
  SendRequest(ActivityDetailRequest{activityId}, [activityId, callback](const ActivityDetailReply* reply) {
    if (!reply) {
      if (callback) callback();
      return;
    }
    HandleRewardData(reply->award);
    // The details have to be in the record before SetActivityShowRed, whose rules read them.
    if (reply->activities) UpdateDetails(*reply->activities);
    SetActivityShowRed(activityId);
    UpdateActivityRewardAndOpenView(reply->award, callback);
  });
}

void RequestConditionGiftData(std::function<void()> callback) {
  SendRequest(ConditionGiftsRequest{}, [callback](const ConditionGiftsReply* reply) {
    if (reply) UpdateConditionGiftData(reply->gifts);
    if (callback) callback();
  });
}

void RequestFaceGiftData(std::function<void()> callback) {
  SendRequest(FaceGiftsRequest{}, [callback](const FaceGiftsReply* reply) {
    if (reply) UpdateFaceGiftData(*reply);
    if (callback) callback();
  });
}

// ---- Rewards ----

void UpdateActivityRewardAndOpenView(const Ref<Award>& award, const std::function<void()>& callback,
                                     const ActivityRewardOptions& options) {
  // Activity points alone are enough for a pop-up here. The event and the callback below don't
  // wait for it to be closed.
  if (award && (award->HasGoods() || award->exp > 0 || award->actExp > 0)) {
    RewardPopupParam popup{.rewardData = award, .activityId = options.activityId};
    if (!options.notSetEvent) popup.callback = [] { PostEvent(EVENT_TYPE::e_event_activity_reward_update); };
    OpenWindow(std::move(popup));
  }
  PostEvent(EVENT_TYPE::e_event_type_activity_red_point_update);
  if (callback) callback();
}

void OpenViewList() {
  auto& waiting = gActivityData.viewList;
  if (!waiting.empty() && (!SceneManager.GetCurScene() || SceneManager.IsSwitching())) {  // it would soon be closed
    constexpr double kPause = 1;
    // Looks again after a second, and goes on doing so until a scene is ready.
    host::timers.Once(kPause, [] { OpenViewList(); });
    return;
  }
  while (!waiting.empty()) {
    // Rewards show one at a time: with two waiting, the first opens, the loop stops here, and
    // closing the first brings the second. A VIP pop-up is not held back by an open reward.
    if (waiting.front().viewType == PaymentPopup::kAward && !gActivityData.shownAward.expired()) return;
    const PaymentPopup popup = std::move(waiting.front());
    // Taken off the list before it is shown, so a nested OpenViewList can't show it twice.
    waiting.erase(waiting.begin());
    if (!ShowPopup(popup)) return;
  }
}

void OpenViewList(PaymentPopup popup) {
  gActivityData.viewList.push_back(std::move(popup));
  OpenViewList();
}
