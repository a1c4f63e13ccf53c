#include "game/heroes/hero_skins.h"

#include "game/player/config_models.h"
#include "host/config_table.h"

// ---- Skins ----

Ref<ConfigRow> GetHeroSkinCfgById(std::int64_t skinId) { return TD.getTable("ct_hero_skin").row(skinId); }

const std::vector<Ref<ConfigRow>>& GetHeroSkinCfgsById(std::int64_t modelId) {
  if (modelId == 0) {
    if (gHeroData.heroSkinCfgs.empty()) gHeroData.heroSkinCfgs = TD.getTable("ct_hero_skin").m_rows;
    return gHeroData.heroSkinCfgs;
  }
  const auto [cached, isNew] = gHeroData.heroModelSkinCfgs.try_emplace(modelId);
  if (isNew) cached->second = SortRows(TD.getTable("ct_hero_skin").rowsInt("hero_id", modelId), "order");
  return cached->second;
}

const std::vector<Ref<ConfigRow>>& GetSkinLevelCfg(std::int64_t skinId) {
  const auto [cached, isNew] = gHeroData.heroLevelSkinCfgs.try_emplace(skinId);
  if (isNew) cached->second = SortRows(TD.getTable("ct_hero_skin_level").rowsInt("id", skinId), "level");
  return cached->second;
}

bool IsHeroHaveSKin(std::int64_t modelId) { return modelId != 0 && GetHeroSkinCfgsById(modelId).size() > 1; }

std::int64_t GetHeroCurSkinId(const Ref<HeroRecord>& heroData) {
  return heroData ? GetHeroCurSkinId(heroData->skinId, heroData->modelId) : 0;
}

std::int64_t GetHeroCurSkinId(std::int64_t skinId, std::int64_t modelId) {
  if (skinId != 0 || modelId == 0) return skinId;
  const auto& skins = GetHeroSkinCfgsById(modelId);
  return skins.empty() ? 0 : skins.front()->intValue("id");
}

// ---- Exclusive weapons ----

std::map<int, Ref<ConfigRow>> GetHeroWeaponCfg(std::int64_t modelId) {
  std::map<int, Ref<ConfigRow>> levels;
  for (const auto& row : TD.getTable("ct_hero_exclusive_weapon").rowsInt("hero_id", modelId)) {
    levels[row->intValue("level")] = row;
  }
  return levels;
}

int GetHeroWeaponUpSkill(std::int64_t skillId, std::int64_t modelId, int weaponLvl) {
  if (modelId == 0 || weaponLvl <= 0) return 0;
  const auto hero = TD.getTable("ct_hero").row(modelId);
  if (!hero || hero->intValue("skill1_id") != skillId) return 0;
  const auto levels = GetHeroWeaponCfg(modelId);
  const auto level = levels.find(weaponLvl);
  return level == levels.end() ? 0 : level->second->intValue("skill1_max_lv");
}
