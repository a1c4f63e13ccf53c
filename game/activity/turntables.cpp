/*
 * Combines the slots of a wheel with the player's choices to tell what each slot gives, whether
 * the wheel can start and what the odds are. An ordinary wheel keeps its choices directly in the
 * activity's turntable record, the holiday wheels keep theirs by type, and both kinds hand rows
 * and choices to the same helpers. Further rewards are listed by ListScoreRewards. The update
 * functions swap the whole record, so don't keep references into the old one across them.
 */
#include "game/activity/turntables.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/page_red.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

using Choices = std::map<std::int64_t, int>;  // by slot

const Choices& GetHolidayChoices(std::int64_t actId, int type) {
  // Static because a reference is returned; it serves the types that the record doesn't mention.
  static const Choices kNone;
  const auto& wheels = GetDetails(actId, &ActivityRecord::holidayTurntable).details;
  const auto wheel = wheels.find(type);
  return wheel == wheels.end() ? kNone : wheel->second.optionalSelect;
}

// In the order of the table.
ConfigRows GetHolidaySlots(std::int64_t actId, int type) {
  ConfigRows rows = TD.getTable("ct_holiday_turntable").rowsInt("activity_id", actId);
  std::erase_if(rows, [type](const auto& row) { return row->intValue("type") != type; });
  return rows;
}

bool IsOptional(const ConfigRow& slot) { return slot.intValue("is_optional") == 1; }

std::optional<RewardEntry> GetChoice(const Ref<ConfigRow>& slot, int choice) {
  // Ends here for an id without a row as well as for a slot without options, before anything is
  // parsed.
  if (!slot || slot->strValue("optional_reward").empty()) return {};
  const auto& rewards = slot->Parsed("optional_reward", SplitItemRewards);
  // With three options, 0 to 2 pass, while -1 and 3 give nothing. This keeps a stored choice that
  // doesn't fit the table from reading past the end.
  if (choice < 0 || choice >= std::ssize(rewards)) return {};
  const ItemCount& reward = rewards[choice];
  return RewardEntry{.rewardId = reward.id.value_or(0), .rewardCount = reward.count.value_or(0), .skin = "reward"};
}

std::optional<RewardEntry> GetChosen(const Choices& choices, const char* table, std::int64_t slotId) {
  const auto choice = choices.find(slotId);
  return choice == choices.end() ? std::nullopt : GetChoice(TD.getTable(table).row(slotId), choice->second);
}

bool IsChosen(const ConfigRows& slots, const Choices& choices) {
  // Slots with a fixed reward pass by themselves, so a wheel without optional slots, or without
  // any slots, counts as chosen. Only the presence of a choice is looked at, not its position.
  return std::ranges::all_of(slots, [&](const auto& slot) {
    return !IsOptional(*slot) || choices.contains(slot->intValue("id"));
  });
}

// What a slot gives, or would give with its first choice.
RewardEntry GetReward(const Ref<ConfigRow>& slot, const Choices& choices) {
  if (!IsOptional(*slot)) return {.rewardId = slot->intValue("item_id"), .rewardCount = slot->intValue("item_num")};
  const auto choice = choices.find(slot->intValue("id"));
  auto reward = choice == choices.end() ? std::nullopt : GetChoice(slot, choice->second);
  // Reached both without a choice and with one that is out of range. If there is no first option
  // either, the entry stays at its defaults.
  if (!reward) reward = GetChoice(slot, 0);
  return reward.value_or(RewardEntry{});
}

std::vector<std::string> ListOdds(const ConfigRows& slots, const Choices& choices) {
  double total = 0;
  // The sum must be complete before the first line is written, hence the two loops. Weights of 1,
  // 1 and 2 give 25.00%, 25.00% and 50.00%.
  for (const auto& slot : slots) total += slot->doubleValue("show_weight");
  std::vector<std::string> lines;
  for (const auto& slot : slots) {
    const RewardEntry reward = GetReward(slot, choices);
    // Without any weight the division would give no number, so each line shows 0.00%.
    const double percent = total > 0 ? slot->doubleValue("show_weight") / total * 100 : 0;
    // Doubled braces come out as single ones, so the text holds the color mark {C=#419305} in
    // front of the percentage.
    lines.push_back(fmt::format("{} x{}  :    {{C=#419305}}{:.2f}%", Local::GetItemName(reward.rewardId),
                                reward.rewardCount.value_or(0), percent));
  }
  return lines;
}

const RegisterActivityRed kWheelRed(ActivityType::turnTable, [](const ActivityRecord& activity) {
  // Without the record there are no choices to judge, so the point stays off. After that, a free
  // spin or a slot still to be chosen is enough to light it.
  return activity.turntable && (activity.turntable->freeTimes > 0 || !IsTurntableStart(activity.activityId));
});
const RegisterActivityRed kHolidayRed(ActivityType::festivalTurnTable, [](const ActivityRecord& activity) {
  return GetFestivalTurnTableRed(activity.activityId);
});

}  // namespace

void UpdateActivityTurnTable(std::int64_t actId, const Ref<TurntableRecord>& turntable) {
  // An answer for an activity that isn't held is dropped.
  if (const Ref<ActivityRecord> activity = GetActivityByActId(actId)) activity->turntable = turntable;
}

void UpdateActivityHolidayTurnTable(std::int64_t actId, const Ref<HolidayTurntableRecord>& holidayTurntable) {
  if (const Ref<ActivityRecord> activity = GetActivityByActId(actId)) activity->holidayTurntable = holidayTurntable;
}

// ---- Slots ----

ConfigRows GetTurnTableCfg(std::int64_t actId) { return GetActivityCommonCfg("ct_activity_turntable", actId); }

ConfigRows GetHolidayTurnTableCfg(std::int64_t actId, int type) {
  // Sorted for the wheel only; GetHolidayTurntableRewardRule keeps the table's order, so its lines
  // needn't match these positions.
  return SortRows(GetHolidaySlots(actId, type), "order");
}

std::optional<RewardEntry> GetTurnTableIndexData(std::int64_t actId, std::int64_t cfgId) {
  return GetChosen(GetDetails(actId, &ActivityRecord::turntable).optionalSelect, "ct_activity_turntable", cfgId);
}

std::optional<RewardEntry> GetHolidayTurnTableIndexData(std::int64_t actId, std::int64_t cfgId, int type) {
  return GetChosen(GetHolidayChoices(actId, type), "ct_holiday_turntable", cfgId);
}

ConfigRows GetTurntableReward(std::int64_t cfgId) {
  ConfigRows items;
  const Ref<ConfigRow> slot = TD.getTable("ct_activity_turntable").row(cfgId);
  if (!slot || slot->strValue("optional_reward").empty()) return items;
  for (const ItemCount& reward : slot->Parsed("optional_reward", SplitItemRewards)) {
    // An unknown item keeps its place in the list, because leaving it out would shift the
    // positions that later choices refer to.
    items.push_back(TD.getTable("ct_item").row(reward.id.value_or(0)));
  }
  return items;
}

bool IsTurntableStart(std::int64_t actId) {
  return IsChosen(TD.getTable("ct_activity_turntable").rowsInt("activity_id", actId),
                  GetDetails(actId, &ActivityRecord::turntable).optionalSelect);
}

bool IsHolidayTurntableStart(std::int64_t actId, int type) {
  return IsChosen(GetHolidaySlots(actId, type), GetHolidayChoices(actId, type));
}

// ---- Further rewards, and the odds ----

std::vector<ActivityRewardRow> GetTurntableRewardCfg(std::int64_t actId) {
  const TurntableRecord& wheel = GetDetails(actId, &ActivityRecord::turntable);
  return ListScoreRewards(TD.getTable("ct_activity_turntable_task").rowsInt("activity_id", actId), "draw_times",
                          wheel.totalTimes, wheel.claimed);
}

std::vector<ActivityRewardRow> GetHolidayTurntableRewardCfg(std::int64_t actId) {
  const HolidayTurntableRecord& wheels = GetDetails(actId, &ActivityRecord::holidayTurntable);
  // Score and claims belong to the record as a whole, not to a type, so all wheels of the activity
  // share this list.
  return ListScoreRewards(
      TD.getTable("ct_holiday_turntable_task").rowsInt("activity_id", actId), "score", wheels.score, wheels.claimed);
}

std::vector<std::string> GetTurntableRewardRule(std::int64_t actId) {
  return ListOdds(TD.getTable("ct_activity_turntable").rowsInt("activity_id", actId),
                  GetDetails(actId, &ActivityRecord::turntable).optionalSelect);
}

std::vector<std::string> GetHolidayTurntableRewardRule(std::int64_t actId, int type) {
  return ListOdds(GetHolidaySlots(actId, type), GetHolidayChoices(actId, type));
}

bool GetFestivalTurnTableRed(std::int64_t actId) {
  // Callers other than the red rule may pass an activity that isn't held; it has no red point.
  return GetActivityByActId(actId) && HasClaimable(GetHolidayTurntableRewardCfg(actId));
}
