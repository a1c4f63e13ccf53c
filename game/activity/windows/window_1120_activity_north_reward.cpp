/*
 * Shows one activity record in two tabs: tasks with their rewards, and the levels of the players.
 * Opening takes the record and shows the tasks. A claim is sent to the server, the activity is
 * then reloaded, and an event makes the window take the record afresh and redraw the open tab. The
 * record is replaced but never null, so the lists read it without a check.
 */
#include "game/activity/windows/window_1120_activity_north_reward.h"

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/event_tasks.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/icons/item_icon.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

// The values match the numbers of the "tag" buttons, which a click passes straight to ShowTab.
enum Tab { kRewards = 1, kLevels = 2 };

class WindowActivityNorthReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("north_battlefield_activity_popup.ani");
    // Follows InitPopup, so that these settings are the last to apply.
    SetCloseableMask(false);  // only its button closes it
    SetNeedMask(true);
    root->At("title/title_label")->setString(tr("loc_activity_slg_upgrade_monster_button_1"));
    root->At("name_label")->setString(tr("loc_playername_initial"));
    root->At("lv_label")->setString(tr("loc_task_content_type_task_3"));
    root->At("total_label")->setString(tr("loc_task_content_type_task_4"));
    // Stands until the tab with the levels is first shown and adds them up.
    root->At("number_label")->setString("0");
    SetButtonText(ButtonAt(root, "lingqu"), tr("loc_claim_all"));
    tasks_ = CreateList(
        root->At("slider_reward"),
        {.count = [this] { return Count(rows_); },
         .file = "north_battlefield_activity_popup_reward_res.ani",
         .heights = {110},
         .show = [this](int index, const Ref<Node>& row) { ShowTask(rows_[index], row); },
         .click = [this](int index, const Ref<Node>& button) { OnTask(rows_[index], button); }});
    tasks_->setBounceEnabled(false);
    // The count is read through record_ at the time of the call, so the list follows when Take
    // puts another record in its place.
    levels_ = CreateList(
        root->At("slider_stat"),
        {.count = [this] { return Count(record_->levelRecord); },
         .file = "north_battlefield_activity_popup_stat_res.ani",
         .heights = {21},
         .show = [this](int i, const Ref<Node>& row) { ShowLevel(i, row); }});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "lingqu") Claim({.actId = activityId_, .allClaim = true});
      // A click on the open tab is ignored, which spares its list a needless refresh.
      if (type == "tag" && GetButtonNumber(*button) != tab_) ShowTab(GetButtonNumber(*button));
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const Ref<ActivityRecord> activity = ReadParam<NorthRewardParam>(param)->actData;
    if (!activity) return GoBack();
    // Only the id is kept; later updates look the activity up again by it.
    activityId_ = activity->activityId;
    Take(*activity);
    ShowTab(kRewards);
  }

  // Reacts to the event that Claim posts after the reload. If the activity can no longer be found,
  // the window keeps showing the record it has.
  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() != EVENT_TYPE::e_event_type_update_north_reward) return true;
    if (const Ref<ActivityRecord> activity = GetActivityByActId(activityId_)) {
      // The record must be taken first, as ShowTab draws from it.
      Take(*activity);
      ShowTab(tab_);
    }
    return true;
  }

 private:
  void Take(const ActivityRecord& activity) {
    // An activity without this record gets an empty one, which keeps the promise that record_ can
    // be read at any time.
    record_ = activity.mapBoss2 ? activity.mapBoss2 : MakeRef<MapBoss2Record>();
  }

  // Refreshes the list of the chosen tab alone; the other one catches up when it is opened. The
  // tab is remembered so that an update can redraw the same one.
  void ShowTab(int tab) {
    tab_ = tab;
    ShowTabs(root, "tag", {tr("loc_task_content_type_task_1"), tr("loc_task_content_type_task_2")}, tab);
    root->setSkin(tab == kRewards ? "reward" : "stat");
    if (tab == kRewards) {
      ShowTasks();
    } else {
      ShowLevels();
    }
  }

  // ---- Tasks and their rewards ----

  ClaimState GetState(const ConfigRow& task) const {
    // Both thresholds have to be met: with conditions of 10 and 50, a level of 12 and a total of
    // 45 don't reach the task.
    const bool isReached =
        record_->lvl >= task.intValue("condition_1") && record_->totalLvl >= task.intValue("condition_2");
    return GetReachedState(isReached, Holds(record_->claimed, task.intValue("id")));
  }

  void ShowTasks() {
    // Loaded before the states are checked and the list refreshed, since both work on rows_.
    rows_ = GetSLGNorthBattleTask(activityId_);
    const bool isAnyClaimable =
        std::ranges::any_of(rows_, [this](const auto& task) { return GetState(*task) == ClaimState::Claimable; });
    // One claimable task is enough for the green look.
    SetButtonLook(ButtonAt(root, "lingqu"), isAnyClaimable ? "green_kc1" : "grey_kc1");
    tasks_->refresh();
  }

  // Mark, number and colour follow one comparison: 7 of 10 shows "7/10" in brown with the mark
  // "wrong". The number isn't capped, so 12 of 10 shows "12/10" in green.
  static void ShowCondition(const Ref<Node>& line, const std::string& text, std::int64_t reached, std::int64_t needed) {
    constexpr std::uint32_t kGreen = 0x38b43bff, kBrown = 0x603f28ff;
    const bool isMet = reached >= needed;
    line->At("desc_label")->setString(text);
    line->At("mark_anim")->setSkin(isMet ? "right" : "wrong");
    line->At("number_label")->setString(ToText(reached) + "/" + ToText(needed));
    line->At("number_label")->setTextColor(isMet ? kGreen : kBrown);
  }

  void ShowTask(const Ref<ConfigRow>& task, const Ref<Node>& row) const {
    constexpr int kSlots = 5;
    const std::int64_t level = task->intValue("condition_1"), total = task->intValue("condition_2");
    ShowCondition(row->At("condition1"), tr("loc_task_content_type_76", {level}), record_->lvl, level);
    ShowCondition(row->At("condition2"), tr("loc_task_content_type_77", {total}), record_->totalLvl, total);

    const ClaimState state = GetState(*task);
    const auto rewards = GetRewardListByCfg(task);
    // All five slots are visited so that unused ones are hidden: two rewards fill slots 1 and 2
    // and hide 3 to 5. Rewards beyond the fifth aren't drawn.
    for (int i = 0; i < kSlots; ++i) {
      const Ref<Node> slot = ButtonAt(row, "item", i + 1);
      ShowButton(slot, i < Count(rewards));
      if (i >= Count(rewards)) continue;
      // A copy, because the skin depends on this task's state and shouldn't be written into the
      // list.
      RewardEntry reward = rewards[i];
      reward.skin = state == ClaimState::Claimed ? "reward_complete" : "reward";
      UpdateRewardIcon(GetButtonFace(slot), reward);
    }

    // Keeps the button's skin and the key of its text together for one state.
    struct Look {
      const char *skin, *label;
    };
    // Ordered by the values of ClaimState, which are taken to start at 1: state 2 reads entry 1,
    // "undone". A new state needs an entry here, or the index runs past the table.
    static constexpr Look kLooks[] = {
        {"collect", "loc_growth_fund_dimond_back"},
        {"undone", "loc_power_challenge_not_completed"},
        {"receive", "loc_growth_fund_state_already_get"}};
    const Look& look = kLooks[static_cast<int>(state) - 1];
    const Ref<Node> claim = ButtonAt(row, "queren");
    SetButtonLook(claim, look.skin);
    SetButtonText(claim, tr(look.label));
  }

  // The state is worked out again at the click, so a task that is unfinished or already claimed
  // sends no request.
  void OnTask(const Ref<ConfigRow>& task, const Ref<Node>& button) {
    if (button->buttonType() == "queren" && GetState(*task) == ClaimState::Claimable) {
      Claim({.actId = activityId_, .id = task->intValue("id")});
    } else if (button->buttonType() == "item") {
      const auto rewards = GetRewardListByCfg(task);
      const int place = GetButtonNumber(*button);
      // Button numbers start at 1 and are checked before use: number 3 opens the third reward, at
      // index 2.
      if (place >= 1 && place <= Count(rewards)) ShowRewardItemView(button, rewards[place - 1]);
    }
  }

  // Claims are shown once the activity's details have been reloaded.
  static void Claim(const ActivityTaskRewardRequest& request) {
    // The callbacks capture the activity's id and not the window, so a reply that arrives after
    // closing doesn't touch it. An open window learns of the result through the event.
    RequestGetReward(request, [actId = request.actId](const ActivityAwardReply&) {
      // Posting the event straight from the first reply would redraw the window from details that
      // don't yet contain the claim.
      RequestActivityById(actId, [] { PostEvent(EVENT_TYPE::e_event_type_update_north_reward); });
    });
  }

  // ---- The players' levels ----

  void ShowLevels() {
    // Sorts the record's own list, as ShowLevel reads it by row index. Levels of 3, 8 and 5 become
    // 8, 5 and 3, with a total of 16; players of equal level keep their order.
    std::ranges::stable_sort(record_->levelRecord, std::ranges::greater(), &MapBossLevel::level);
    std::int64_t total = 0;
    // Added up from the entries listed here, while the tasks go by the record's totalLvl.
    for (const MapBossLevel& entry : record_->levelRecord) total += entry.level;
    root->At("number_label")->setString(ToText(total));
    levels_->refresh();
  }

  void ShowLevel(int index, const Ref<Node>& row) const {
    const MapBossLevel& entry = record_->levelRecord[index];
    // An entry without a player keeps its row and its share of the total, with an empty name.
    row->At("name_label")->setString(entry.player ? entry.player->name : "");
    row->At("lv_label")->setString(ToText(entry.level));
  }

  int tab_ = kRewards;
  std::int64_t activityId_ = 0;
  // Starts as an empty record because the list's count callback dereferences it, even before Take
  // has run.
  Ref<MapBoss2Record> record_ = MakeRef<MapBoss2Record>();
  ConfigRows rows_;  // the tasks
  Ref<GUIScrollSlider> tasks_, levels_;
};

const RegisterWindow<WindowActivityNorthReward> kNorthReward(NorthRewardParam::kWindow);

}  // namespace
