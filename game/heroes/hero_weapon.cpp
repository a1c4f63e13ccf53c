/*
 * Answers which models have an exclusive weapon, what it gives at each level, when its red point
 * shows, and upgrades it. Most answers come from one config row per model and weapon level, found
 * by GetLevelRow, and level 0 stands for no weapon yet. An upgrade runs from GetNextCost through
 * ChooseItems to the request. Items and the hero's record change only in BookUpgrade, once the
 * server has answered with the new level.
 */
#include "game/heroes/hero_weapon.h"

#include <cmath>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/guide/jump_func.h"
#include "game/heroes/hero_attributes.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/windows/detail/window_476_hero_weapon_up.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// Serves both as the result for an unknown model and as the exclusive_star value of a model
// without a weapon.
constexpr int kNoWeapon = -1;

// Empty at level 0 and above the highest.
Ref<ConfigRow> GetLevelRow(std::int64_t modelId, int weaponLvl) {
  if (weaponLvl <= 0) return {};
  ConfigTable& table = TD.getTable("ct_hero_exclusive_weapon");
  // The lookup below goes by these two columns, so their index has to be in place first.
  table.addSubIndex("hero_id", "level");
  return table.row(modelId, weaponLvl);
}

// Entries are separated by "|", and only the text before the first comma of each is used:
// "101,1|102,1" gives 101 and 102. An entry that doesn't start with a whole number is skipped.
std::vector<std::int64_t> SplitSkills(const std::string& text) {
  std::vector<std::int64_t> skills;
  for (const std::string& skill : split(text, "|")) {
    if (const auto id = ToWholeNumber(split(skill, ",")[0])) skills.push_back(*id);
  }
  return skills;
}

// The fragments for the next level.
struct WeaponCost {
  std::int64_t ownItem = 0, universalItem = 0;
  std::int64_t own = 0, universal = 0;  // held
  std::int64_t need = 0;
};

// Nothing at the highest level.
std::optional<WeaponCost> GetNextCost(std::int64_t modelId, int weaponLvl) {
  // The price stands in the row of the level to be reached: a hero at level 0 reads row 1, which
  // is the cost of unlocking.
  const auto model = GetHeroCfgById(modelId), next = GetLevelRow(modelId, weaponLvl + 1);
  if (!model || !next) return {};
  WeaponCost cost{.ownItem = model->intValue("exclusive_shard1"), .universalItem = model->intValue("exclusive_shard2")};
  cost.own = GetItemNum(cost.ownItem);
  cost.universal = GetItemNum(cost.universalItem);
  cost.need = next->intValue("upgrade_num");
  return cost;
}

using Items = std::map<std::int64_t, std::int64_t>;

struct ChosenItems {
  Items items;
  std::int64_t missing = 0;  // the item of which there are too few; 0: it can be paid
};

// With upType 1 only own fragments pay. Any other value uses universal ones, filled up by own
// ones: for a need of 10 with 4 own, it takes 4 own and 6 universal, and 5 universal held would
// make that item the missing one. With 10 or more own fragments, all 10 are universal.
ChosenItems ChooseItems(const WeaponCost& cost, int upType) {
  enum UpType { kOwn = 1, kUniversal = 2 };
  if (upType == kOwn) return {{{cost.ownItem, cost.need}}, cost.own < cost.need ? cost.ownItem : 0};
  // Own fragments are only listed when there are some, but too few.
  const std::int64_t own = cost.own < cost.need ? cost.own : 0;
  ChosenItems payment{
      {{cost.universalItem, cost.need - own}}, cost.universal < cost.need - own ? cost.universalItem : 0};
  if (own > 0) payment.items[cost.ownItem] = own;
  return payment;
}

// Runs on the server's answer. The hero is looked up again by ID, and if he is gone the items are
// still paid and the event is still posted. The event comes last, so its receivers find items and
// level already changed.
void BookUpgrade(std::int64_t heroId, int weaponLvl, const Items& items) {
  Pay(Price().Add(items));
  if (const auto hero = GetHeroDataByHeroId(heroId)) {
    hero->weaponLvl = weaponLvl;
    UpdateOneHeroData(hero);
    // Level 1 means that the weapon has just been unlocked, which gets its own window; later
    // levels don't open it.
    if (weaponLvl == 1) OpenWindow(HeroWeaponUpParam{hero});
  }
  RedrawCampDefender(heroId);
  PostEvent(EVENT_TYPE::e_event_type_update_hero_weapon_up);
}

// One key per player and model, so accounts on the same device don't share flags. Changing the
// format would lose the flags already stored.
std::string GetKey(const char* prefix, std::int64_t modelId) {
  return prefix + ToText(DataPlayer.GetPlayerID().value_or(0)) + "_" + ToText(modelId);
}

}  // namespace

// ---- Who has one ----

bool IsHeroWeapon(std::int64_t modelId, std::optional<int> star) {
  // The IsHeroWeapon2 check has to stay in front: a model without a weapon has an unlock level of
  // -1, which any number of stars would reach.
  return star && IsHeroWeapon2(modelId) && *star >= GetHeroWeaponUnlockLevel(modelId);
}

bool IsHeroWeapon2(std::int64_t modelId) {
  return IsFuncOpen(FUNC_UNLOCK_TYPE::heroWeapon) && GetHeroWeaponUnlockLevel(modelId) != kNoWeapon;
}

int GetHeroWeaponUnlockLevel(std::int64_t modelId) {
  const auto model = GetHeroCfgById(modelId);
  return model ? model->int32Value("exclusive_star") : kNoWeapon;
}

// The map orders the rows by level, whatever their order in the table. GetHeroWeaponUnlockSkill
// relies on that.
std::map<int, Ref<ConfigRow>> GetHeroWeaponCfg(std::int64_t modelId) {
  std::map<int, Ref<ConfigRow>> levels;
  for (const auto& row : TD.getTable("ct_hero_exclusive_weapon").rowsInt("hero_id", modelId)) {
    levels[row->int32Value("level")] = row;
  }
  return levels;
}

// ---- What it gives at a level ----

double GetHeroWeaponAddAttr(std::int64_t modelId, int weaponLvl, std::int64_t attrId) {
  const auto level = GetLevelRow(modelId, weaponLvl);
  return level ? GetListedAttr(*level, attrId) : 0;
}

double GetHeroWeaponSkillAdd(double baseValue, std::int64_t modelId, int weaponLvl, const std::string& addType,
                             bool isRounding) {
  const auto level = GetLevelRow(modelId, weaponLvl);
  if (!level) return 0;
  double share = 0;
  for (const std::int64_t skill : GetHeroWeaponSkills(*level)) {
    // Weapon skills are always read at level 1; a higher weapon level counts through the skills
    // listed in its row.
    const auto row = TD.getTable("ct_hero_skill_level").row(skill, 1);
    if (row) share += row->doubleValue(addType == "atk" ? "atk_addition" : "hp_addition") / 100;
  }
  // The shares are added first and cut once: 5% and 2% of 1010 give 70.7 and so 70. As elsewhere,
  // isRounding leaves the fraction to the caller.
  return isRounding ? baseValue * share : std::floor(baseValue * share);
}

const std::vector<std::int64_t>& GetHeroWeaponSkills(const ConfigRow& level) {
  return level.Parsed("skill", SplitSkills);
}

// Only the model's first skill gets a cap from the weapon; any other skill, and a hero without a
// weapon, gives 0.
int GetHeroWeaponUpSkill(std::int64_t skillId, std::int64_t modelId, int weaponLvl) {
  const auto model = GetHeroCfgById(modelId), level = GetLevelRow(modelId, weaponLvl);
  return model && level && model->intValue("skill1_id") == skillId ? level->int32Value("skill1_max_lv") : 0;
}

int GetHeroWeaponUnlockSkill(std::int64_t skillId, std::int64_t modelId) {
  // Goes from the lowest level up, so the first row listing the skill is where it unlocks. 0 means
  // that no level has it.
  for (const auto& [level, row] : GetHeroWeaponCfg(modelId)) {
    const auto& skills = GetHeroWeaponSkills(*row);
    if (Holds(skills, skillId)) return level;
  }
  return 0;
}

std::string GetHeroWeaponRes(int weaponLvl, std::int64_t modelId, const std::string& column,
                             const std::string& fallback) {
  const auto level = GetLevelRow(modelId, weaponLvl);
  return level ? level->strValue(column) : fallback;
}

// ---- Red points ----

std::string GetHeroAwakeFirstUnlockKey(std::int64_t modelId) { return GetKey("Hero_awake_unlock_first", modelId); }
std::string GetHeroWeaponFirstUnlockKey(std::int64_t modelId) { return GetKey("Hero_weapon_unlock_first", modelId); }

int GetHeroAwakeFirstUnlockState(std::int64_t modelId) {
  return static_cast<int>(PreferencesStore.getIntegerForKey(GetHeroAwakeFirstUnlockKey(modelId)));
}

int GetHeroWeaponFirstUnlockState(std::int64_t modelId) {
  return static_cast<int>(PreferencesStore.getIntegerForKey(GetHeroWeaponFirstUnlockKey(modelId)));
}

void UpdatetHeroAwakeFirstUnlockState(std::int64_t modelId, int star) {
  const auto model = GetHeroCfgById(modelId);
  // Only the exact number of stars sets the flag, so it is set on reaching that star and not again
  // on later ones.
  if (!model || model->intValue("awake_star") != star) return;
  PreferencesStore.setIntegerForKey(GetHeroAwakeFirstUnlockKey(modelId), 1);
}

void UpdatetHeroWeaponFirstUnlockState(std::int64_t modelId, int star) {
  if (GetHeroWeaponUnlockLevel(modelId) != star) return;
  PreferencesStore.setIntegerForKey(GetHeroWeaponFirstUnlockKey(modelId), 1);
}

bool IsShowHeroWeaponRed(std::int64_t modelId) {
  if (!IsHeroWeapon2(modelId)) return false;
  // A weapon newly unlocked by stars shows the point even if the fragments don't suffice.
  if (GetHeroWeaponFirstUnlockState(modelId) == 1) return true;
  const auto hero = GetHeroDataByHeroId(modelId);  // who grows by fragments has his model's ID
  if (!hero || hero->star < GetHeroWeaponUnlockLevel(modelId)) return false;
  // Take a need of 10 with 8 own and 5 universal fragments. At weapon level 0 only the 8 count and
  // there is no red point; from level 1 on, 13 are enough. At the highest level there is no next
  // cost and no point.
  const auto cost = GetNextCost(modelId, hero->weaponLvl);
  if (!cost) return false;
  // Universal fragments raise a weapon, but can't unlock it.
  return cost->own + (hero->weaponLvl > 0 ? cost->universal : 0) >= cost->need;
}

// ---- The request ----

void RequestHeroWeaponUp(const Ref<HeroRecord>& heroData, int upType) {
  const auto cost = GetNextCost(heroData->modelId, heroData->weaponLvl);
  if (!cost) return;
  const auto [items, missing] = ChooseItems(*cost, upType);
  // With too few fragments nothing is sent; the player is shown where to get the missing item.
  if (missing != 0) {
    OpenSourceJumpView(SourceCfgType::item, missing);
    return;
  }
  // The same items are sent and later booked, so the payment matches the request even if the stock
  // has changed meanwhile. A reply without a weapon level books nothing.
  SendRequest(HeroWeaponUpRequest{heroData->heroId, items},
              [heroId = heroData->heroId, items = items](const HeroWeaponUpReply& reply) {
                if (reply.weaponLvl) BookUpgrade(heroId, *reply.weaponLvl, items);
              });
}
