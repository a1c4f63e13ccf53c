#include "game/heroes/hero_stats.h"

#include <cmath>

#include "game/player/cosmetics.h"
#include "host/config_table.h"

namespace {

// Of the row for the present number of stars.
double GetSkinBuff(const char* column) {
  const auto row = TD.getTable("ct_skin_buff").row(GetSkinTotalStar() + 1);
  return row ? row->doubleValue(column) : 0;
}

}  // namespace

double AtkChangeToSecondAtk(const Ref<ConfigRow>& heroConfig, double atk) {
  const double cooldown = heroConfig->doubleValue("true_cd");
  return cooldown > 0 ? std::floor(atk * heroConfig->intValue("atk_count") / cooldown) : 0;
}

const std::map<int, std::map<int, Ref<ConfigRow>>>& GetHeroAwakeCfg(const Ref<ConfigRow>& heroConfig) {
  const std::int64_t modelId = heroConfig->intValue("hero_id");
  const auto [cached, isNew] = gHeroData.awakeCfgCache.try_emplace(modelId);
  if (isNew) {
    for (const auto& row : TD.getTable("ct_hero_awake").rowsInt("hero_id", modelId)) {
      cached->second[row->intValue("type")][row->intValue("level")] = row;
    }
  }
  return cached->second;
}

// ---- What the stars of the player's frames and skins add ----

double GetCitySkinAddHpPro() { return GetSkinBuff("hero_hp"); }
double GetHeroSkinAddAtkPro() { return GetSkinBuff("hero_atk"); }
double GetSkinAddEliteHpPro() { return GetSkinBuff("elite_hp"); }
double GetSkinAddEliteAtkPro() { return GetSkinBuff("elite_atk"); }
double GetSkinAddBuildingHpPro() { return GetSkinBuff("building_hp"); }
double GetSkinAddBuildingAtkPro() { return GetSkinBuff("building_atk"); }
double GetSkinAddArmyHpPro() { return GetSkinBuff("troop_hp"); }
double GetSkinAddArmyAtkPro() { return GetSkinBuff("troop_atk"); }
