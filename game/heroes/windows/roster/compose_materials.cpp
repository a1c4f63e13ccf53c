/*
 * Chooses material for composing by quality, so that the picks don't mix two qualities.
 */
#include "game/heroes/windows/roster/compose_materials.h"

#include "game/common/controls/list.h"
#include "game/common/record_list.h"
#include "game/common/warnings.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/enums.h"

int GetComposeQuality(std::int64_t heroId) {
  const auto hero = GetHeroDataByHeroId(heroId);
  const auto model = hero ? GetHeroCfgById(hero->modelId) : Ref<ConfigRow>();
  return model ? model->int32Value("quality") : 0;
}

bool AutoAddComposeHeroes(const ComposeHeroes& materials, HeroIds& picks) {
  const auto refuse = [](const char* key) {
    WarnKey(key);
    return false;
  };
  if (materials.heroes.empty()) return refuse("loc_hero_no_material_tips");
  if (Count(picks) >= Compose_Material_MAX) return refuse("loc_hero_compose_full_tips");
  // Quality 1 also wins when neither quality has enough. If five were needed, 3 of quality 1 and 5
  // of quality 2 would give 2, but 3 and 4 would give 1.
  const bool isLower = materials.quality1 >= Compose_Material_MAX ||
                       (materials.quality2 < Compose_Material_MAX && materials.quality1 > 0);
  const int quality = isLower ? 1 : 2;
  // The first pick stands for the rest, as they share one quality. Picks of the other quality make
  // room.
  if (!picks.empty() && GetComposeQuality(picks.front()) != quality) picks.clear();
  for (const auto& hero : materials.heroes) {
    if (Count(picks) >= Compose_Material_MAX) break;
    const bool isPicked = Holds(picks, hero->heroId);
    if (!isPicked && GetComposeQuality(hero->heroId) == quality) picks.push_back(hero->heroId);
  }
  return true;
}
