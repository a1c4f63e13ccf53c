// The tables of the events: signing in, tasks, passes, draws and boards.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/activity/config/config_activity_model.h"
#include "game/items/award.h"

// ---- Signing in ----

// The settings of all activities, rows of ct_activity_config: the texts between the commas. None without a row.
std::vector<std::string> GetCommonActivityCFg(std::int64_t id);
double GetCommonActivityNumber(std::int64_t id);  // the first of them; 0 when it is no number

// The first login of seven days, in stages.
ConfigRows GetSevenDayLoginCfgAll(std::int64_t activityId, std::int64_t stage);
struct LoginDayReward {
  enum State { kResource = 1, kItem = 2, kHero = 3 };
  int rewardState = kResource;
  RewardEntry rewardData;  // a resource or an item
  Ref<HeroRecord> hero;    // his model, star, level and stage
};
std::optional<LoginDayReward> GetSevenDayLoginReward(const Ref<ConfigRow>& row);  // of a day: the first that it names

// The sign-in of a month. Days without a reward of their own give fragments of a hero: the item shardItemId.
struct SignDayReward {
  std::int64_t id = 0;  // row of ct_activity_register
  RewardEntry rewardData;
};
SignDayReward GetDailySignReward(const Ref<ConfigRow>& row, std::int64_t shardItemId);
std::vector<SignDayReward> GetDailySignAllRewardCfg(std::int64_t shardItemId);
ConfigRows GetDailySignAccRewardCfg();  // rewards for a number of signed days

ConfigRows GetAccLoginfg(std::int64_t activityId);

// ---- Tasks and levels ----

// The tasks of the first seven days: by the day on which they open, their tab, and their place in it.
using SevenTaskMap = std::map<std::int64_t, std::map<std::int64_t, std::map<std::int64_t, Ref<ConfigRow>>>>;
SevenTaskMap GetSevenTaskCfg(std::int64_t activityId);
ConfigRows GetSevenTaskProgressCfg(std::int64_t activityId);

// The levels of a battle pass, in the order of the table; kept.
const ConfigRows& GetBattlePassLevelCfgList(std::int64_t activityId);

ConfigRows GetCityUpfg(std::int64_t activityId);    // levels of the headquarters
ConfigRows GetRecruitCfg(std::int64_t activityId);  // numbers of draws
Ref<ConfigRow> GetCapitalScoreCfg(std::int64_t taskId);

// The heroes of the day: rows open as the server grows older.
struct DailyOptionalHeroCfg {
  ConfigRows unlocked, locked;
};
DailyOptionalHeroCfg GetDailyOptionalHero(std::int64_t activityId);

// ---- Draws and boards ----

ConfigRows GetActDesentCfgById(std::int64_t activityId);

// ---- Given by the game's interfaces; nothing here calls them yet ----

Ref<ConfigRow> GetSevenDayLoginCfg(std::int64_t id);  // a day of the first login

// Battle passes. The goods are in the order of the table, and kept.
Ref<ConfigRow> GetBattlePassLevelCfg(std::int64_t activityId, std::int64_t level);
const ConfigRows& GetBattlePassGoodsCfgList(std::int64_t activityId);
Ref<ConfigRow> GetBattlePassTaskCfg(std::int64_t taskId);

ConfigRows GetActivityCollect(std::int64_t activityId);
ConfigRows GetActivityCheque(std::int64_t activityId);  // by their group, and within it by their order
ConfigRows GetActivityNorthCfg();                       // the monsters of the northern battlefield, by level

struct PowerChallengeCfg {
  ConfigRows first, second;  // rows of type 1 and of type 2
};
PowerChallengeCfg GetPowerChanllenge(std::int64_t activityId);
ConfigRows GetActivitySuperlotteryCollect(std::int64_t activityId);
Ref<ConfigRow> GetSuperlotteryCfgById(std::int64_t id);
ConfigRows GetActivityWishing(std::int64_t activityId);
ConfigRows GetActivityWishingOdds(std::int64_t activityId);
ConfigRows GetActivityItemById(std::int64_t activityId);  // the places of the dice board
Ref<ConfigRow> GetDesentCfgById(std::int64_t id);

// By the group of a wheel, which an activity's parameter names as a text.
ConfigRows GetActCrazywheelTask(std::int64_t group);
ConfigRows GetActCrazywheelTask(const std::string& group);
ConfigRows GetActCrazywheelCfgs(std::int64_t group);
ConfigRows GetActCrazywheelCfgs(const std::string& group);
