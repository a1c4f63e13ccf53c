#include "game/icons/reward_box.h"

#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/heroes/hero_icons.h"
#include "game/player/award.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "host/config_table.h"
#include "host/data.h"
#include "host/platform.h"

namespace {

constexpr int kChoiceBox = 11, kRandomBox = 12;
constexpr int kHero = 4;  // in drop_type and reward_type

std::int64_t Now() { return GameNetRequest.getServerTime() / 1000; }

// The code in a column; what isn't a number is no condition.
int GetCondition(const ConfigRow& row, const char* column) {
  return static_cast<int>(ToWholeNumber(row.strValue(column)).value_or(0));
}

// Whether what a condition watches has reached its parameter; nothing for a code without a condition.
std::optional<bool> HasReached(int condition, const std::string& param) {
  const double wanted = ToNumber(param).value_or(0);
  switch (condition) {
    case 1: return gPlayerData.zoneDay >= wanted;
    case 2: return timeutils::diffDayNum(gPlayerData.createTime / 1000, Now()) + 1 >= wanted;
    case 4: return DataPlayer.GetPlayerLevel() >= wanted;
    case 5: return DataBuilding.GetPlayerHQLevel() >= wanted;
    case 8: return gShopData.pvpTier >= wanted;
    case 99: return Now() >= timeutils::ToUnixTimeStamp(param + " 0:00:00");
    default: return {};
  }
}

RewardBoxEntry MakeEntry(const ConfigRow& row, const char* typeColumn, const char* countColumn) {
  const std::int64_t id = row.intValue("drop_prop_id");
  RewardBoxEntry entry;
  if (row.intValue(typeColumn) == kHero) {
    entry.hero = MakeRef<HeroIconParam>(
        HeroIconParam{.heroModelId = id, .star = static_cast<int>(row.intValue("star")), .level = 1});
  } else {
    entry.reward = MakeRef<RewardEntry>(RewardEntry{.rewardId = id, .rewardCount = row.intValue(countColumn)});
  }
  return entry;
}

// The rows of a bag that are offered now.
std::vector<Ref<ConfigRow>> GetOffered(const char* table, std::int64_t bagId) {
  std::vector<Ref<ConfigRow>> offered;
  for (const auto& row : TD.getTable(table).rowsInt("drop_bag_id", bagId)) {
    if (FilterRewardBox(row)) offered.push_back(row);
  }
  return offered;
}

}  // namespace

bool FilterRewardBox(const Ref<ConfigRow>& row) {
  constexpr int kPvpTier = 8;  // closes nothing
  if (!FilterRewardBox2(GetCondition(*row, "open_condition"), row->strValue("open_param"))) return false;
  const int condition = GetCondition(*row, "disappear_condition");
  return condition == kPvpTier || !HasReached(condition, row->strValue("disappear_param")).value_or(false);
}

bool FilterRewardBox2(int openCondition, const std::string& openParam) {
  return HasReached(openCondition, openParam).value_or(true);
}

std::vector<RewardBoxEntry> GetRewardBoxCfg(int itemEffect, std::int64_t bagId) {
  std::vector<RewardBoxEntry> entries;
  if (itemEffect == kRandomBox) {
    for (const auto& row : GetOffered("ct_dropbag", bagId)) entries.push_back(MakeEntry(*row, "drop_type", "num_min"));
  } else if (itemEffect == kChoiceBox) {
    for (const auto& row : GetOffered("ct_reward_bag", bagId)) {
      entries.push_back(MakeEntry(*row, "reward_type", "number"));
      entries.back().maxNum = row->intValue("reward_num");
    }
  }
  return entries;
}

std::vector<DropBagEntry> GetRewardBoxCfg2(std::int64_t dropBagId) {
  std::vector<DropBagEntry> entries;
  for (const auto& row : GetOffered("ct_dropbag", dropBagId)) {
    const std::int64_t id = row->intValue("drop_prop_id");
    if (row->intValue("drop_type") == kHero) {
      entries.push_back({.rewardType = "hero", .heroModelId = id, .star = static_cast<int>(row->intValue("star"))});
    } else {
      entries.push_back({.rewardType = "item", .itemId = id, .itemNum = row->intValue("num_min")});
    }
  }
  return entries;
}
