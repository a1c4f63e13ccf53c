// The configuration of activities, recharges and events: read-only rows and lists of them.
//
// An activity is a row of ct_activity, a kind of activities one of ct_activity_module. Anything else that a kind needs
// is in separate tables, whose rows name their activity in `activity_id`: see config_recharge.h for what is sold,
// config_events.h for what is played, config_ranks.h for the rewards of rankings. Lists are sorted by one column, and
// created anew with each call, except those kept in gActivityCfg, which all callers share.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct RewardEntry;

using ConfigRows = std::vector<Ref<ConfigRow>>;

// Lists that are asked for all the time, kept from their first use until the next login.
struct ActivityCfg {
  std::map<int, ConfigRows> vipLevelCfg;                                        // by VIP level
  std::map<std::int64_t, ConfigRows> battlePassLevelCfgs, battlePassGoodsCfgs;  // by activity
};
extern ActivityCfg gActivityCfg;

void ClearActivityCfg();

// ---- Activities and their kinds ----

// The row of an activity: its module_id is its kind (ActivityType), its type the HUD entry that lists it.
Ref<ConfigRow> GetActivityCfgById(std::int64_t activityId);
Ref<ConfigRow> GetActivityModuleCfg(std::int64_t module);  // the row of a kind: its page and the place of its tab

// ---- Tables of events ----

ConfigRows GetActivityCommonCfg(std::string_view table, std::int64_t activityId, std::string_view sortColumn = "order");
ConfigRows GetActivityCommonCfg2(std::string_view table, std::string_view sortColumn = "order");

// The range in a column such as "4,10", inclusive. A single number stands for both ends; an unreadable text gives an
// empty range.
struct Bounds {
  std::int64_t first = 1, last = 0;
};
const Bounds& GetBounds(const ConfigRow& row, std::string_view column);
bool IsWithinBounds(const ConfigRow& row, std::string_view column, std::int64_t value);
// The first row whose column "rank" holds the rank, or nothing.
Ref<ConfigRow> FindRankRow(const ConfigRows& rows, std::int64_t rank);

// ---- Rewards ----

// Of a row with one resource in res_reward and items in item_reward. The resource comes first; without a count it is
// left out.
std::vector<RewardEntry> GetRewardListByCfg(const Ref<ConfigRow>& row);
// Of a text such as "101,5|102,10". Without a count an entry has none.
std::vector<RewardEntry> GetRewardListByCfg2(const std::string& text);
// The same, except that an empty text gives an entry without ID and count.
std::vector<RewardEntry> GetCommonRewardByCfg(const std::string& text);

// ---- VIP ----

// The bonuses of a VIP level, by their order; kept.
const ConfigRows& GetVipBuffByLevel(int vipLevel);
Ref<ConfigRow> GetVipByLevel(int vipLevel);

// How often a day the player may attack in a kind of instance (INSTANCE_CONST_KEY), including his VIP bonus. A closed
// instance stays closed.
std::int64_t GetInstanceMaxCount(std::int64_t instanceType);

// ---- Given by the game's interfaces; nothing here calls them yet ----

ConfigRows GetActivityAllCfg();  // all activities, by their order
