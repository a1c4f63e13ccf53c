/*
 * Works out from the player's records, item counts and config tables whether a hero, a page or the
 * HUD has something to offer. IsShowHeroRedPoint joins the checks on one hero, and the HUD check
 * runs it over the owned heroes before it turns to the books; composing and symbiosis have
 * separate checks that don't count there. The list of compose materials also feeds its own red
 * point. Read marks go into gHeroData, but the checks here don't consult them.
 */
#include "game/heroes/hero_red_points.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <unordered_set>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/equip/data_equip.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_attributes.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/enums.h"
#include "host/net/network.h"

namespace {

int GetQuality(const Ref<ConfigRow>& model) { return model ? model->int32Value("quality") : 0; }

bool IsInCamp(const HeroRecord& hero) { return CheckHeroIsGarrisonInCamp(hero.heroId) != CAMP_GARRISON::NONE; }

bool IsHeld(std::int64_t itemId) { return GetItemNum(itemId) > 0; }

// Whether the model's own fragments are enough for a row; false for a missing row.
bool CanPayShards(const ConfigRow& model, const Ref<ConfigRow>& row) {
  return row && GetItemNum(model.intValue("shard_exchange_1")) >= row->intValue("self_fragment_num");
}

// Adds up what the held books are worth: 3 of 1,000 and 5 of 100 give 3,500. Books without item
// data add nothing.
double GetHeldExp() {
  double exp = 0;
  for (const std::int64_t id : kExpBooks) {
    const std::int64_t count = GetItemNum(id);
    const auto item = count > 0 ? GetItemById(id) : nullptr;
    if (item) exp += item->doubleValue("item_para1") * static_cast<double>(count);
  }
  return exp;
}

// An ID of 0 marks nothing and posts nothing. The same event announces all three kinds of marks.
void MarkRead(std::unordered_map<std::int64_t, bool>& marks, std::int64_t heroId) {
  if (heroId == 0) return;
  marks[heroId] = true;
  PostEvent(EVENT_TYPE::e_event_type_hero_redpoint_upgrade);
}

}  // namespace

// ---- On a hero ----

bool IsShowHeroUpgradeRedPoint(const Ref<HeroRecord>& heroData, bool) {
  if (!heroData || heroData->symbiosis || !IsInCamp(*heroData)) return false;
  const int quality = GetQuality(GetHeroCfgById(heroData->modelId));
  if (heroData->level >= GetHeroLimitLevel(quality)) return false;
  const auto next = TD.getTable("ct_hero_level").row(quality, heroData->level + 1);
  // The hero's exp counts from the start of his current level: if the next one costs 500 and he
  // has 200, the books have to give 300. No next row, or nothing missing, means no red point.
  const std::int64_t missing = next ? next->intValue("exp") - heroData->exp : 0;
  return missing > 0 && GetHeldExp() >= static_cast<double>(missing);
}

bool IsShowHeroStageRedPoint(const Ref<HeroRecord>& heroData, bool) {
  if (!heroData || heroData->symbiosis) return false;
  if (DataBuilding.GetPlayerHQLevel() < GetBattelCfgNumberById(BattleCfg::kStageHeadquarters) || !IsInCamp(*heroData))
    return false;
  const int quality = GetQuality(GetHeroCfgById(heroData->modelId));
  // The stage limit applies when the table has a row for the hero's star; otherwise the lack of a
  // next stage row is the bound.
  const bool isCapped = static_cast<bool>(TD.getTable("ct_hero_star").row(quality, heroData->star));
  if (isCapped && heroData->stage >= GetHeroLimitStage(quality)) return false;
  const auto next = TD.getTable("ct_hero_stage").row(quality, heroData->stage + 1);
  if (!next) return false;
  const bool isAffordable = std::ranges::all_of(next->Parsed("cost_res", SplitItemRewards), [](const ItemCount& cost) {
    return !cost.id || GetPlayerResource(static_cast<int>(*cost.id)) >= static_cast<double>(cost.count.value_or(0));
  });
  if (!isAffordable) return false;
  // One held item of a fitting kind is enough; amounts aren't compared. The items for stars 4 and
  // 5 count whatever the stage.
  if (std::ranges::any_of(GetHeroStageItem(heroData->stage), IsHeld)) return true;
  return IsHeld(GetHeroStarItem(4).value_or(0)) || IsHeld(GetHeroStarItem(5).value_or(0));
}

// Symbiosis and the camp play no part here, unlike in the two checks above.
bool IsShowHeroStarRedPoint(const Ref<HeroRecord>& heroData, bool) {
  const auto model = heroData ? GetHeroCfgById(heroData->modelId) : nullptr;
  if (!model || model->intValue("up_star") == 0 || heroData->star >= GetHeroMaxStar()) return false;
  const auto next = TD.getTable("ct_hero_star").row(GetQuality(model), heroData->star + 1);
  return next && DataBuilding.GetPlayerHQLevel() >= next->intValue("base_level") && CanPayShards(*model, next);
}

bool IsShowHeroAwakeRedPoint(const Ref<HeroRecord>& heroData) {
  if (!heroData) return false;
  // This state shows the red point before the model, the star or the fragments are looked at.
  if (GetHeroAwakeFirstUnlockState(heroData->modelId) == 1) return true;
  const auto model = GetHeroCfgById(heroData->modelId);
  if (!model || model->intValue("is_awake") != 1 || heroData->star < model->intValue("awake_star")) return false;
  const auto& nodes = GetHeroAwakeCfg(model);
  const auto canReach = [&](int type, int level) {
    const auto line = nodes.find(type);
    if (line == nodes.end()) return false;
    const auto node = line->second.find(level);
    return node != line->second.end() && CanPayShards(*model, node->second);
  };
  // The skill's node comes after the lines are complete, so one unfinished line clears areFull. A
  // line at level 2 is tested for node 3; a negative level offers no node, yet still counts as
  // unfinished.
  bool areFull = true;
  for (int line = 1; line <= kAwakeLines; ++line) {
    const int level = GetHeroAwakeLevelByType(heroData->heroId, line);
    if (level >= kAwakeLineNodes) continue;
    areFull = false;
    if (level >= 0 && canReach(line, level + 1)) return true;
  }
  return areFull && GetHeroAwakeLevelByType(heroData->heroId, kAwakeSkill) < 1 && canReach(kAwakeSkill, 1);
}

bool IsShowHeroEquipRedPoint(const Ref<HeroRecord>& heroData) {
  if (!heroData || !IsInCamp(*heroData)) return false;
  int worn = 0;
  // Entries outside the known slots or without equipment aren't counted, so they can't make a free
  // slot look taken.
  for (const auto& [slot, equipId] : heroData->equips) worn += slot >= 1 && slot <= kHeroEquipSlots && equipId > 0;
  // A piece that nobody wears is enough, whichever slot is free.
  return worn < kHeroEquipSlots &&
         std::ranges::any_of(gEquipData.equips, [](const auto& equip) { return equip->heroId <= 0; });
}

bool IsShowFriendshipRedPoint(const Ref<HeroRecord>&, std::int64_t) { return false; }
bool IsShowHeroFriendshipRedPoint(const Ref<HeroRecord>&, bool) { return false; }

bool IsShowHeroRedPoint(const Ref<HeroRecord>& heroData, bool isShowOneTimes) {
  return IsShowHeroUpgradeRedPoint(heroData, isShowOneTimes) || IsShowHeroStageRedPoint(heroData, isShowOneTimes) ||
         IsShowHeroStarRedPoint(heroData, isShowOneTimes) || IsShowHeroAwakeRedPoint(heroData) ||
         IsShowHeroEquipRedPoint(heroData) || IsShowHeroFriendshipRedPoint(heroData, true) ||
         IsShowHeroSkinRed(heroData->modelId) || IsShowHeroWeaponRed(heroData->modelId);
}

void ReadHeroUpgradeRedPointRead(std::int64_t heroId) { MarkRead(gHeroData.upgradeRedPointCache, heroId); }
void ReadHeroStageRedPointRead(std::int64_t heroId) { MarkRead(gHeroData.stageRedPointCache, heroId); }
void ReadHeroStarRedPointRead(std::int64_t heroId) { MarkRead(gHeroData.starRedPointCache, heroId); }

// ---- On pages and buttons ----

bool IsShowCollectionRedPoint() {
  return std::ranges::any_of(GetHeroCollectionList(), [](const auto& row) {
    const std::int64_t modelId = row->intValue("hero_id");
    const auto model = GetHeroCfgById(modelId);
    const auto book = GetOneCollectionDataByModelId(modelId);
    return model && IsBookClaimable(GetBookPhase(book, *model, GetHeroMaxStar()));
  });
}

// A slot asks for attention when it has no hero and its end time has passed. The time is read
// once, so the entries are compared with the same moment.
bool IsShowSymbiosisRedPoint() {
  const std::int64_t now = ServerMilliseconds();
  return std::ranges::any_of(gHeroData.symbiosisCache, [now](const auto& entry) {
    return entry.second->heroId == 0 && entry.second->endTime < now;
  });
}

bool IsShowHudHeroRedPoint() {
  return std::ranges::any_of(gHeroData.heroes, [](const auto& hero) { return IsShowHeroRedPoint(hero, true); }) ||
         IsShowCollectionRedPoint();
}

ComposeHeroes GetComposeHeroes() {
  ComposeHeroes materials;
  const auto qualityOf = [](const Ref<HeroRecord>& hero) { return GetQuality(GetHeroCfgById(hero->modelId)); };
  for (const auto& hero : gHeroData.heroes) {
    const int quality = qualityOf(hero);
    if (hero->isLock || quality < 1 || quality > 2) continue;
    if (HeroIsOnHeroArenaDefend(hero->heroId) || HeroIsInSLGTroop(hero->heroId)) continue;
    if (IsUnderWay(HeroComposeRequest{{hero->heroId}})) continue;  // given away already
    ++(quality == 1 ? materials.quality1 : materials.quality2);
    materials.heroes.push_back(hero);
  }
  // Quality comes first, so a quality 1 hero with 5 stars stands before a quality 2 hero with 1,
  // and the first quality1 entries are those of quality 1. Equal heroes keep their order.
  std::ranges::stable_sort(materials.heroes, {}, [&](const Ref<HeroRecord>& hero) {
    return std::tuple(qualityOf(hero), hero->star, hero->level, hero->modelId);
  });
  return materials;
}

// The larger group decides, since the two qualities aren't added up: with a limit of 5, groups of
// 4 and 3 show nothing.
bool IsShowComposeRedPoint() {
  const ComposeHeroes materials = GetComposeHeroes();
  return std::max(materials.quality1, materials.quality2) >= Compose_Material_MAX;
}

std::int64_t GetCanRecruitHeroModelId() {
  std::unordered_set<std::int64_t> owned;
  for (const auto& hero : gHeroData.heroes) owned.insert(hero->modelId);
  // Pairs compare by quality and then by ID, so (3, 12) beats both (3, 5) and (2, 40). Starting
  // from zeros, the result stays 0 when no model qualifies.
  std::pair<std::int64_t, std::int64_t> best;  // quality and model
  for (const auto& row : TD.getTable("ct_hero").m_rows) {
    const std::pair candidate{row->intValue("quality"), row->intValue("hero_id")};
    if (candidate <= best || owned.contains(candidate.second) || !HeroIsShow(row)) continue;
    const std::int64_t shardId = row->intValue("shard_exchange_1");
    const auto shard = GetItemById(shardId);
    // Since best changes only when the fragments suffice, a better model that can't be had yet
    // doesn't hide a lesser one that can. A need of 30.5 is rounded down to 30.
    if (shard && static_cast<double>(GetItemNum(shardId)) >= std::floor(shard->doubleValue("item_para2"))) {
      best = candidate;
    }
  }
  return best.second;
}
