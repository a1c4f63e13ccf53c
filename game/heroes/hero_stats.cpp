#include "game/heroes/hero_stats.h"

#include <cmath>

#include "host/config_table.h"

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
