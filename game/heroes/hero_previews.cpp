// What resetting, taking apart or raising a hero would give or take, and which skills he shows.
#include <algorithm>

#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/data/building.h"

namespace {

// Turns as much of the amount as possible into items of one kind, and leaves the rest.
void FillItems(HeroItems& items, std::int64_t itemId, std::int64_t& amount) {
  const auto item = GetItemById(itemId);
  const std::int64_t size = item ? item->intValue("item_para1") : 0;
  // An unknown item or a size of 0 leaves the amount alone, which also keeps the division below
  // from failing. Returning early for small amounts avoids entries with a count of 0. With a size
  // of 100, an amount of 250 adds 2 items and leaves 50.
  if (size <= 0 || amount < size) return;
  items[itemId] += amount / size;
  amount %= size;
}

// Adds the cost of each level from 2 up to the current one to the experience gathered since. A
// hero at level 3 gets back the rows of levels 2 and 3 plus his own exp.
void RefundLevels(const HeroRecord& hero, std::int64_t quality, HeroItems& items) {
  std::int64_t exp = hero.exp;
  for (const auto& row : TD.getTable("ct_hero_level").rowsInt("id", quality)) {
    const std::int64_t level = row->intValue("level");
    if (level >= 2 && level <= hero.level) exp += row->intValue("exp");
  }
  // The calls share one amount, so each kind of book takes what the one behind it in the list
  // left. With sizes of 1,000 and then 100, 1,250 becomes 1 and 2 books, and the last 50 is
  // dropped.
  std::for_each(kExpBooks.rbegin(), kExpBooks.rend(), [&](std::int64_t item) { FillItems(items, item, exp); });
}

// Sums the pairs by ID, so an ID that occurs twice, or in several rows, ends up as one entry. The
// cast lets one function serve maps with different key types.
template <class Map> void AddPairs(Map& sums, const ConfigRow& row, const char* column) {
  for (const ItemCount& pair : row.Parsed(column, SplitItemRewards)) {
    if (pair.id && pair.count.value_or(0) > 0) sums[static_cast<typename Map::key_type>(*pair.id)] += *pair.count;
  }
}

// The resources are the summed costs of stages 1 to the current one, but the items come from the
// current stage's row alone; lower rows add none.
void RefundStages(const HeroRecord& hero, std::int64_t quality, HeroRefund& refund) {
  const ConfigTable& stages = TD.getTable("ct_hero_stage");
  for (const auto& row : stages.rowsInt("id", quality)) {
    const std::int64_t stage = row->intValue("stage");
    if (stage >= 1 && stage <= hero.stage) AddPairs(refund.resources, *row, "cost_res");
  }
  const auto row = hero.stage > 0 ? stages.row(quality, hero.stage) : nullptr;
  if (row) AddPairs(refund.items, *row, "reset_item");
}

int GetLevel(const Ref<ConfigRow>& row, const char* column) { return row ? row->int32Value(column) : 0; }

const std::vector<std::int64_t> kStageItems{140410001, 140420001, 140430001, 140440001, 140450001};

// Only the first few of the items are in use.
std::vector<std::int64_t> TakeStageItems(std::vector<std::int64_t> items) {
  constexpr int kMost = 23;  // row of ct_hero_config
  const double count = ToNumber(GetHeroCommonCfg(kMost)).value_or(1);
  // Bounding the count by the size keeps resize from adding IDs of 0, and a negative count gives
  // an empty list. Fractions are cut off, so 2.7 keeps the first 2 items.
  items.resize(static_cast<std::size_t>(std::clamp(count, 0.0, static_cast<double>(items.size()))));
  return items;
}

// What the exclusive weapon adds to the first skill. Without a record, the weapon has its highest level.
int GetWeaponSkillLevels(std::int64_t modelId, const Ref<HeroRecord>& heroData, int star) {
  if (!IsHeroWeapon(modelId, star)) return 0;
  const auto levels = GetHeroWeaponCfg(modelId);
  // The number of rows stands for the highest level, which requires levels that run from 1 without
  // gaps: 30 rows mean level 30.
  const auto row = levels.find(heroData ? heroData->weaponLvl : static_cast<int>(levels.size()));
  return row == levels.end() ? 0 : GetLevel(row->second, "skill1_max_lv");
}

}  // namespace

HeroRefund GetResetHeroReward(std::int64_t heroId) {
  const auto hero = GetHeroDataByHeroId(heroId);
  return hero ? GetResetHeroReward(*hero) : HeroRefund();
}

HeroRefund GetResetHeroReward(const HeroRecord& hero) {
  HeroRefund refund;
  const auto model = GetHeroCfgById(hero.modelId);
  if (!model) return refund;
  const std::int64_t quality = model->intValue("quality");
  RefundLevels(hero, quality, refund.items);
  RefundStages(hero, quality, refund);
  // FillItems lowers the amount in place, so refund.resources keeps the part too small for an
  // item, possibly 0. With items worth 1,000 and 100, 2,530 becomes 2 and 5 items, and 30 stays.
  for (auto& [code, amount] : refund.resources) {
    const auto& items = GetResourceItems(code);
    for (auto item = items.rbegin(); item != items.rend(); ++item) FillItems(refund.items, *item, amount);
  }
  return refund;
}

HeroDecomposeValue GetHeroDecomposeRewards(std::int64_t heroId, bool useDiamond) {
  const auto hero = GetHeroDataByHeroId(heroId);
  const auto row = hero ? TD.getTable("ct_hero_decompose").row(hero->star) : nullptr;
  if (!row) return {};
  HeroDecomposeValue value;
  const ItemCount cost = row->Parsed(useDiamond ? "cost_diamond" : "cost_res", SplitItemRewards).front();
  if (!useDiamond) value.costType = static_cast<int>(cost.id.value_or(value.costType));
  value.costNum = cost.count.value_or(0);
  AddPairs(value.items, *row, "reward");
  // Diamonds multiply the reward after equal items are summed: 3 of an item with diamond_times 2
  // become 6.
  for (auto& [item, count] : value.items) count *= useDiamond ? row->intValue("diamond_times") : 1;
  return value;
}

// Counts the unlocked heroes with exactly the card's star, leaving out the hero to be raised. Card
// type "self" also demands his model.
int GetStarUpMaterialCardNum(const Ref<HeroRecord>& hero, const MaterialCard& card) {
  return static_cast<int>(std::ranges::count_if(gHeroData.heroes, [&](const auto& other) {
    return !other->isLock && other->star == card.cardStar && other->heroId != hero->heroId &&
           (card.cardType != "self" || other->modelId == hero->modelId);
  }));
}

std::string DescribeStageHindrance(const HeroRecord& hero) {
  if (hero.symbiosis) return tr("loc_error_hero_in_symbiosis_tips");
  const double least = GetBattelCfgNumberById(BattleCfg::kStageHeadquarters);
  return DataBuilding.GetPlayerHQLevel() < least ? tr("loc_task_button_unlock_2", {least}) : "";
}

// The first reason that applies is the one returned. The last check looks the hero up by ID again,
// so a record that isn't among the player's heroes counts as not raised.
std::string DescribeResetHindrance(const HeroRecord& hero) {
  if (hero.symbiosis) return tr("loc_error_hero_in_symbiosis_tips");
  if (hero.isLock) return tr("loc_hero_reset_tips1");
  return GetHeroIsNurturance(hero.heroId) ? "" : tr("loc_hero_reset_tips2");
}

bool GetHeroIsNurturance(std::int64_t heroId) {
  const auto hero = GetHeroDataByHeroId(heroId);
  return hero && (hero->level > 1 || hero->stage > 0 || hero->star > hero->initStar);
}

double GetHeroResetPrice(int star) {
  constexpr int kPrices = 3;  // by star, from 0; free beyond the end of the list
  const auto prices = GetHeroCommonCfg2(kPrices);
  return star >= 0 && star < std::ssize(prices) ? ToNumber(prices[star]).value_or(0) : 0;
}

// Adds the first cost of each stage to climb: from stage 2, 3 stages read rows 3, 4 and 5. Missing
// rows add nothing, and an unknown model gives 0.
double GetHeroStagePrice(const HeroRecord& hero, int stages) {
  const auto model = GetHeroCfgById(hero.modelId);
  std::int64_t gold = 0;
  for (int stage = hero.stage + 1; model && stage <= hero.stage + stages; ++stage) {
    const auto row = TD.getTable("ct_hero_stage").row(model->intValue("quality"), stage);
    if (row) gold += row->Parsed("cost_res", SplitItemRewards).front().count.value_or(0);
  }
  return static_cast<double>(gold);
}

// ---- Items that serve as material ----

std::optional<std::int64_t> GetHeroStarItem(int star) {
  constexpr int kFirstStar = 4, kLastStar = 20;
  constexpr std::int64_t kFirstItem = 140340401;
  if (star < kFirstStar || star > std::min(kLastStar, GetHeroMaxStar())) return {};
  // The IDs are 100 apart: star 4 gives 140340401 and star 6 gives 140340601.
  return kFirstItem + (star - kFirstStar) * 100;
}

std::vector<std::int64_t> GetHeroStageItemTotal() { return TakeStageItems(kStageItems); }

// Filters by stage before cutting to the configured count, since cutting first could drop the
// items that fit. Both ends of an item's range belong to it: 10 to 19 covers stages 10 and 19.
std::vector<std::int64_t> GetHeroStageItem(int stage) {
  std::vector<std::int64_t> items = kStageItems;
  std::erase_if(items, [stage](std::int64_t id) {
    const auto item = GetItemById(id);
    return !item || stage < item->intValue("item_para1") || stage > item->intValue("item_para3");
  });
  return TakeStageItems(std::move(items));
}

// ---- Skills ----

std::vector<HeroSkillEntry> GetHeroShowSkills(const Ref<ConfigRow>& heroConfig, const HeroGrowth& growth,
                                              const Ref<HeroRecord>& heroData) {
  const int level = growth.level, star = growth.star, stage = growth.stage;
  const std::int64_t quality = heroConfig->intValue("quality"), modelId = heroConfig->intValue("hero_id");
  const std::int64_t firstSkill = heroConfig->intValue("skill1_id");
  std::vector<HeroSkillEntry> skills;
  const auto add = [&](int index, std::int64_t id, int skillLevel, int unlockLevel, int unlockStar) {
    if (id <= 0) return;
    // The first skill opens by hero level and the others by star, so the calls below pass a filler
    // for the condition that isn't tested.
    const bool isUnlock = index == 1 ? level >= unlockLevel : star >= unlockStar;
    skills.push_back({index, id, std::max(1, skillLevel), isUnlock, unlockLevel, unlockStar});
  };
  // Level and star come from growth, which lets a caller preview values other than the hero's own,
  // while the weapon's level comes from heroData. A row level of 3 with a bonus of 2 shows 5.
  add(1, firstSkill,
      GetLevel(TD.getTable("ct_hero_level").row(quality, level), "skill1_level") +
          GetWeaponSkillLevels(modelId, heroData, star),
      GetLevel(heroConfig, "skill1_unlock_level"), 0);
  add(2, heroConfig->intValue("skill2_id"), GetLevel(TD.getTable("ct_hero_stage").row(quality, stage), "skill2_level"),
      1, GetLevel(heroConfig, "skill2_unlock_star"));
  add(3, heroConfig->intValue("skill3_id"), GetLevel(TD.getTable("ct_hero_star").row(quality, star), "skill3_level"), 1,
      GetLevel(heroConfig, "skill3_unlock_star"));
  // The awakened form is an extra entry with the same index and ID as the first skill, told apart
  // by isAwakeSkill. Without a record it shows as unlocked.
  if (firstSkill > 0 && heroConfig->intValue("is_awake") == 1 && heroConfig->intValue("awake_skill") == 1) {
    skills.push_back({.skillIdx = 1,
                      .skillId = firstSkill,
                      .isUnlock = !heroData || FindRecord(heroData->awakes, kAwakeSkill) >= 1,
                      .isAwakeSkill = true});
  }
  return skills;
}
