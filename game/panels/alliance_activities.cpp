/*
 * Lists the alliance's activities of one type under two foldable bars, for those that have begun
 * and those still to come. Install makes the list and must come before Show. Show has Prepare sort
 * the activities into rows_, from which the list draws its lines. The owner has to keep calling
 * Update, which runs the countdowns and, once the data is outdated, asks the server again.
 */
#include "game/panels/alliance_activities.h"

#include <algorithm>

#include "game/activity/event_records.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/corps/corps_services.h"
#include "game/panels/reward_strip.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// These numbers also index folded_, and Prepare lists the bars in this order.
constexpr int kOpen = 1, kNotOpen = 2;  // bars
constexpr int kInLine = 2;

Ref<ConfigRow> GetRow(const AllianceActivityRecord& activity) {
  return TD.getTable("ct_corps_activity").row(activity.id);
}

// The server's time is in milliseconds, while the countdowns work in seconds. There is no null
// check, so openTiming must be set; Prepare admits no activity without it to rows_.
std::int64_t GetStart(const AllianceActivityRecord& activity) { return activity.openTiming->startTime / 1000; }

std::vector<RewardEntry> ListRewards(const ConfigRow& row) {
  std::vector<RewardEntry> rewards;
  for (const std::int64_t id : SplitIds(row.strValue("rewards"))) rewards.push_back({.rewardId = id, .skin = "reward"});
  return rewards;
}

}  // namespace

void AllianceActivities::Install(const Ref<Node>& area, AllianceActivitiesParam param) {
  param_ = std::move(param);
  // A row without activities is a bar, and one with activities is a line of cells. Both use the
  // same layout file, but differ in height and animation.
  list_ = CreateList(
      area,
      {.count = [this] { return Count(rows_); },
       .files = {"popup_corps_activity_initiate_list_res_btn.ani", "popup_corps_activity_initiate_list_res_btn.ani"},
       .heights = {28, 85},
       .kind = [this](int index) { return rows_[index].activities.empty() ? 0 : 1; },
       .show =
           [this](int index, const Ref<Node>& node) {
             const Row row = rows_[index];
             const bool isBar = row.activities.empty();
             isBar ? node->playAnimation("title") : node->playLoop("res");
             if (isBar) ShowBar(row.bar, node);
             // This runs for bars too and hides both of their cells. In a line with a single
             // activity it hides the second cell.
             for (int i = 0; i < kInLine; ++i) {
               const bool isTaken = i < Count(row.activities);
               const Ref<Node> cell = node->At("res_anim" + ToText(i + 1));
               cell->setVisible(isTaken);
               if (isTaken) ShowCell(row.bar, row.activities[i], cell);
             }
           },
       .click = [this](int index, const Ref<Node>& button) { Tap(Row(rows_[index]), button); }});
}

void AllianceActivities::Show(bool isKeepPosition) {
  // The old countdowns must go before the refresh, as drawing the cells sets new ones. Hide also
  // resets isOutdated_, so Prepare has to follow it.
  Hide();
  Prepare();
  list_->refresh(!isKeepPosition);
  // Runs the new countdowns at once, without waiting for the owner's next Update.
  countdowns_.Update();
}

void AllianceActivities::Hide() {
  countdowns_.Clear();
  isOutdated_ = false;
}

// The server may be late or refuse, so keep asking until the activities are shown again.
void AllianceActivities::Update() {
  constexpr std::int64_t kPause = 5;
  countdowns_.Update();
  // A request goes out if the data is outdated, none is under way and the pause has passed: after
  // asking at second 100, the next attempt comes at 105 at the earliest.
  if (!isOutdated_ || lock_.IsBusy() || SecondsSince(askedAt_) < kPause) return;
  // The time is noted before the request, so a refused one waits out the pause as well.
  askedAt_ = ServerSeconds();
  RequestCorpsActivity(param_.type, lock_.Hold());
}

void AllianceActivities::CountDown(const Ref<Node>& label, const std::string& key, std::int64_t endTime) {
  countdowns_.Set(label, {.endTime = endTime,
                          .text = [key](std::int64_t left) { return tr(key, {timeutils::FormatTimePeriod2(left)}); },
                          .ended = [this] { isOutdated_ = true; },
                          .showsZero = true});
}

void AllianceActivities::Prepare() {
  const std::int64_t now = ServerMilliseconds();
  const auto all = GetCorpsActivityByType(param_.type);
  // The time of arrival moves only when the list differs from the one last shown, so folding a bar
  // doesn't make old data count as new.
  if (all != shown_) cameAt_ = now;
  shown_ = all;
  // An activity that has begun since then has no state yet.
  isOutdated_ = std::ranges::any_of(all, [&](const auto& activity) {
    // With data that came at 1000, an activity starting at 5000 makes it outdated from 5000 on.
    // One that started at 500 had already begun when the data came.
    return activity->openTiming && activity->openTiming->startTime > cameAt_ && activity->openTiming->startTime <= now;
  });
  rows_.clear();
  for (const int bar : {kOpen, kNotOpen}) {
    // The bar is added before the fold test, so a folded one still has its title to tap.
    rows_.push_back({bar, {}});
    if (folded_[bar]) continue;
    auto activities = all;
    std::erase_if(activities, [&](const auto& activity) {
      // An activity that starts exactly now counts as open. One without timing appears under
      // neither bar.
      return !activity->openTiming || (activity->openTiming->startTime <= now) != (bar == kOpen);
    });
    if (bar == kNotOpen && param_.isComingSorted) {
      // The filter above must come first, since the sort reads openTiming without a check.
      std::ranges::stable_sort(activities, {}, [](const auto& activity) { return activity->openTiming->startTime; });
    }
    for (int i = 0; i < Count(activities); ++i) {
      // A new line starts at every second activity, so five give lines of 2, 2 and 1. No line is
      // added without an activity, which matters because an empty one would be taken for a bar.
      if (i % kInLine == 0) rows_.push_back({bar, {}});
      rows_.back().activities.push_back(activities[i]);
    }
  }
}

void AllianceActivities::ShowBar(int bar, const Ref<Node>& node) {
  const Ref<Node> title = node->At("title_anim");
  title->playLoop("Push");
  title->setSkin(folded_[bar] ? "skin1" : "skin2");
  title->At("name_label")->setString(tr(bar == kOpen ? "loc_invasion_button_type_1" : "loc_kvk_building_status_1"));
  node->At("title_btn")->setTag(bar);
}

void AllianceActivities::ShowCell(int bar, const Ref<AllianceActivityRecord>& activity, const Ref<Node>& cell) {
  const bool isOpen = bar == kOpen;
  if (isOpen) {
    // The owner draws the state of open activities. Those to come show a countdown to their start,
    // whose end marks the data as outdated.
    param_.showState(*activity, cell);
  } else {
    cell->setSkin("skin3");
    CountDown(cell->At("unlocked_label"), "loc_maze_unlock_countdown", GetStart(*activity));
  }
  cell->At("new")->setVisible(isOpen && GetCorpsActivityIsShowNew(*activity));
  cell->At("reddot")->setVisible(false);
  const auto row = GetRow(*activity);
  if (!row) return;
  cell->At("pic")->changeTextureName(row->strValue("pic"));
  cell->At("name_label1")->setString(tr(row->strValue("name")));
  ShowRewardStrip(cell->At("slider_reward"), {.rewards = ListRewards(*row), .width = 36, .isKeepPosition = true});
}

void AllianceActivities::Tap(const Row& row, const Ref<Node>& button) {
  if (button->buttonType() == "title") {
    // Show rebuilds rows_ during this call. Install passes in a copy of the row, so the row
    // outlasts that.
    folded_[row.bar] = !folded_[row.bar];
    return Show(true);
  }
  // Button numbers start at 1, like the cell names, while the activities are indexed from 0. The
  // range check below also turns away the second cell of a half-filled line.
  const int cell = GetButtonNumber(*button) - 1;
  if (button->buttonType() != "res" || cell < 0 || cell >= Count(row.activities)) return;
  const auto activity = row.activities[cell];
  if (row.bar == kNotOpen) {
    // The start may already have passed while the new data is awaited, so the time left is kept
    // from going below 0.
    const std::int64_t left = std::max<std::int64_t>(0, GetStart(*activity) - ServerSeconds());
    WarnKey("loc_maze_unlock_countdown", {timeutils::FormatTimePeriod2(left)});
  } else if (const auto config = GetRow(*activity)) {
    param_.open(*activity, *config);
  }
}
