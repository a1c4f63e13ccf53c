/*
 * Reads the tables of the events that are played: signing in, tasks, battle passes, draws and
 * boards. The list getters select rows by activity, group or type, and many leave the sorting to
 * GetActivityCommonCfg or SortRows. The battle pass levels and goods are kept in gActivityCfg and
 * returned by reference. The rewards for signing in go through ReadReward, which tells a filled
 * column from an empty one, so that the next column can be tried.
 */
#include "game/activity/config/config_events.h"

#include <algorithm>

#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"

namespace {

using Texts = std::vector<std::string>;

// The one reward of a column, "ID,count". An empty column or a single number gives none.
std::optional<RewardEntry> ReadReward(const Ref<ConfigRow>& row, std::string_view column) {
  const Texts parts = split(row->strValue(column), ",");
  if (parts.size() < 2) return {};
  // An unreadable ID becomes 0, but an unreadable count leaves the entry without a count.
  return RewardEntry{.rewardId = ToWholeNumber(parts[0]).value_or(0), .rewardCount = ToWholeNumber(parts[1])};
}

// "model,star,level,stage".
Ref<HeroRecord> ReadHero(const Texts& parts) {
  // Missing or unreadable parts count as 0, so that short texts work: "1001,3,20" gives model 1001
  // with star 3, level 20 and stage 0.
  const auto number = [&](std::size_t i) { return i < parts.size() ? ToWholeNumber(parts[i]).value_or(0) : 0; };
  // The fields stand in the order of the struct, not of the text: the star is part 1 and the level
  // part 2.
  return MakeRef(HeroRecord{
      .modelId = number(0),
      .level = static_cast<int>(number(2)),
      .star = static_cast<int>(number(1)),
      .stage = static_cast<int>(number(3))});
}

}  // namespace

// ---- Signing in ----

Texts GetCommonActivityCFg(std::int64_t id) {
  const Ref<ConfigRow> row = TD.getTable("ct_activity_config").row(id);
  // An unknown ID gives an empty list, so callers must check the size before they read a part.
  return row ? split(row->strValue("para"), ",") : Texts();
}

double GetCommonActivityNumber(std::int64_t id) {
  const Texts texts = GetCommonActivityCFg(id);
  // Only the first part counts: "12,5" gives 12. A missing row or an unreadable text gives 0, and
  // a minimum level read that way holds nobody back.
  return texts.empty() ? 0 : ToNumber(texts.front()).value_or(0);
}

Ref<ConfigRow> GetSevenDayLoginCfg(std::int64_t id) { return TD.getTable("ct_activity_login").row(id); }

ConfigRows GetSevenDayLoginCfgAll(std::int64_t activityId, std::int64_t stage) {
  ConfigRows rows = GetActivityCommonCfg("ct_activity_login", activityId, "days");
  // Works on a copy of the list, so the table keeps all its rows. Removing rows doesn't disturb
  // the order by days.
  std::erase_if(rows, [stage](const auto& row) { return row->intValue("stage") != stage; });
  return rows;
}

std::optional<LoginDayReward> GetSevenDayLoginReward(const Ref<ConfigRow>& row) {
  // A day has one reward, and the first filled column wins: the resource, then the item, then the
  // hero. If both res_reward and item_reward are filled, the item is not reported.
  if (const auto resource = ReadReward(row, "res_reward")) return LoginDayReward{LoginDayReward::kResource, *resource};
  if (const auto item = ReadReward(row, "item_reward")) return LoginDayReward{LoginDayReward::kItem, *item};
  const Texts hero = split(row->strValue("hero_reward"), ",");
  // A hero needs at least model and star; with fewer parts the day has no reward at all.
  if (hero.size() < 2) return {};
  return LoginDayReward{.rewardState = LoginDayReward::kHero, .hero = ReadHero(hero)};
}

SignDayReward GetDailySignReward(const Ref<ConfigRow>& row, std::int64_t shardItemId) {
  auto reward = ReadReward(row, "res_reward");
  if (!reward) reward = ReadReward(row, "item_reward");
  // The last resort needs no test, so reward always has a value when it is read below. It stands
  // for shards of the hero: the caller names the item, the row gives only the count.
  if (!reward) reward = RewardEntry{.rewardId = shardItemId, .rewardCount = row->intValue("hero_piece_reward")};
  return {row->intValue("id"), *reward};
}

std::vector<SignDayReward> GetDailySignAllRewardCfg(std::int64_t shardItemId) {
  std::vector<SignDayReward> days;
  // Sorted by ID, so the position in the result follows the IDs, whatever the order in the table.
  for (const auto& row : GetActivityCommonCfg2("ct_activity_register", "id")) {
    days.push_back(GetDailySignReward(row, shardItemId));
  }
  return days;
}

ConfigRows GetDailySignAccRewardCfg() { return GetActivityCommonCfg2("ct_activity_register_days", "day"); }

ConfigRows GetAccLoginfg(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_accumulated_login", activityId, "days");
}

// ---- Tasks and levels ----

SevenTaskMap GetSevenTaskCfg(std::int64_t activityId) {
  SevenTaskMap tasks;
  for (const auto& row : TD.getTable("ct_activity_seven_days").rowsInt("activity_id", activityId)) {
    // The keys are day, tab and place in the tab: a row with 2, 1 and 3 lands in tasks[2][1][3].
    // Of two rows with the same three numbers the later one remains.
    tasks[row->intValue("begin_day")][row->intValue("tab_order")][row->intValue("task_order")] = row;
  }
  return tasks;
}

ConfigRows GetSevenTaskProgressCfg(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_seven_days_score", activityId, "id");
}

Ref<ConfigRow> GetBattlePassLevelCfg(std::int64_t activityId, std::int64_t level) {
  // Level numbers repeat from pass to pass, so the rows of the level are searched for the one that
  // belongs to this activity.
  const ConfigRows& rows = TD.getTable("ct_activity_battle_pass_level").rowsInt("level", level);
  const auto found = std::ranges::find(rows, activityId, [](const auto& row) { return row->intValue("activity_id"); });
  return found == rows.end() ? Ref<ConfigRow>() : *found;
}

const ConfigRows& GetBattlePassLevelCfgList(std::int64_t activityId) {
  const auto [kept, isNew] = gActivityCfg.battlePassLevelCfgs.try_emplace(activityId);
  // Not sorted: the list keeps the order of the table. GetBattlePassLevelRed2 depends on it,
  // because the row of the box ends its search.
  if (isNew) kept->second = TD.getTable("ct_activity_battle_pass_level").rowsInt("activity_id", activityId);
  return kept->second;
}

const ConfigRows& GetBattlePassGoodsCfgList(std::int64_t activityId) {
  const auto [kept, isNew] = gActivityCfg.battlePassGoodsCfgs.try_emplace(activityId);
  // Filled on the first request for an activity and kept even if empty. The reference holds until
  // ClearActivityCfg.
  if (isNew) kept->second = TD.getTable("ct_activity_battle_pass_shop").rowsInt("activity_id", activityId);
  return kept->second;
}

Ref<ConfigRow> GetBattlePassTaskCfg(std::int64_t taskId) {
  return TD.getTable("ct_activity_battle_pass_task").row(taskId);
}

ConfigRows GetCityUpfg(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_main_city_level", activityId, "id");
}

ConfigRows GetRecruitCfg(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_recruit_deadline", activityId, "id");
}

ConfigRows GetActivityCollect(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_collect_item", activityId);
}

ConfigRows GetActivityCheque(std::int64_t activityId) {
  // The rows come sorted by "order" and are then sorted by group_id. Whether "order" still holds
  // within a group depends on SortRows leaving equal rows in place.
  return SortRows(GetActivityCommonCfg("ct_activity_inifite_cheque", activityId), "group_id");
}

Ref<ConfigRow> GetCapitalScoreCfg(std::int64_t taskId) { return TD.getTable("ct_slg_kvk_2_score").row(taskId); }

ConfigRows GetActivityNorthCfg() {
  // Selected by the type of monster and not by activity, so the list is the same for whichever
  // event asks.
  return SortRows(TD.getTable("ct_slg_monster_assemble").rowsInt("type", SLGBossType::kNorthern), "level");
}

PowerChallengeCfg GetPowerChanllenge(std::int64_t activityId) {
  PowerChallengeCfg challenges;
  for (const auto& row : GetActivityCommonCfg("ct_activity_power_challenge", activityId)) {
    const std::int64_t type = row->intValue("type");
    // Rows of a type other than 1 or 2 are left out. Both lists keep the order in which the rows
    // were sorted.
    if (type == 1) challenges.first.push_back(row);
    if (type == 2) challenges.second.push_back(row);
  }
  return challenges;
}

DailyOptionalHeroCfg GetDailyOptionalHero(std::int64_t activityId) {
  DailyOptionalHeroCfg heroes;
  for (const auto& row : TD.getTable("ct_activity_daily_sp_buy_unlock").rowsInt("activity_id", activityId)) {
    // The unlock day itself counts: with unlock_day 3 a hero is locked on day 2 and unlocked on
    // day 3. The result depends on zoneDay, so a kept copy would go out of date.
    const bool isUnlocked = gPlayerData.zoneDay >= row->intValue("unlock_day");
    (isUnlocked ? heroes.unlocked : heroes.locked).push_back(row);
  }
  // The two lists are sorted by different columns, so they can only be sorted after the split.
  return {SortRows(std::move(heroes.unlocked), "unlock_order"), SortRows(std::move(heroes.locked), "lock_order")};
}

// ---- Draws and boards ----

ConfigRows GetActivitySuperlotteryCollect(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_superlottery_task", activityId);
}

Ref<ConfigRow> GetSuperlotteryCfgById(std::int64_t id) { return TD.getTable("ct_activity_superlottery").row(id); }

ConfigRows GetActivityWishing(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_wishing_pool", activityId);
}

ConfigRows GetActivityWishingOdds(std::int64_t activityId) {
  // Comes in the order of the table, unlike the wishing pool itself, which is sorted.
  return TD.getTable("ct_activity_wishing_pool_odds").rowsInt("activity_id", activityId);
}

ConfigRows GetActivityItemById(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_rich", activityId, "slot_id");
}

ConfigRows GetActDesentCfgById(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_desent", activityId);
}

Ref<ConfigRow> GetDesentCfgById(std::int64_t id) { return TD.getTable("ct_activity_desent").row(id); }

ConfigRows GetActCrazywheelTask(std::int64_t group) {
  // Takes the number of a group, not of an activity. The overload for texts ends up here too, so
  // both give the tasks in the order of draw_num.
  return SortRows(TD.getTable("ct_activity_crazywheel_task").rowsInt("group", group), "draw_num");
}

ConfigRows GetActCrazywheelCfgs(std::int64_t group) {
  return SortRows(TD.getTable("ct_activity_crazywheel").rowsInt("group", group), "order");
}

ConfigRows GetActCrazywheelTask(const std::string& group) {
  const auto number = ToWholeNumber(group);
  // An unreadable group gives an empty list and doesn't fall back to group 0, which would look up
  // rows nobody asked for.
  return number ? GetActCrazywheelTask(*number) : ConfigRows();
}

ConfigRows GetActCrazywheelCfgs(const std::string& group) {
  const auto number = ToWholeNumber(group);
  // The same rule as for the tasks, so a wheel with an unreadable group has neither tasks nor
  // prizes.
  return number ? GetActCrazywheelCfgs(*number) : ConfigRows();
}
