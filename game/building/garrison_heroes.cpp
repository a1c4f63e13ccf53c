/*
 * Ranks the heroes who may guard a building and words the bonus they bring, for display. A
 * candidate refers to the hero's record, but its quality, bonus and fight are computed when the
 * list is built, so the list must be fetched again after a hero changes. The bonus itself comes
 * from GetGarrisonAttrAdd, for the list and the texts alike.
 */
#include "game/building/garrison_heroes.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <tuple>

#include "game/building/data_building.h"
#include "game/common/descending.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/records.h"

std::vector<GarrisonCandidate> GetGarrisonCandidates(std::int64_t modelId) {
  constexpr int kLeastStar = 6, kLeastQuality = 3;
  std::vector<GarrisonCandidate> candidates;
  for (const auto& hero : gHeroData.heroes) {
    const auto row = GetHeroCfgById(hero->modelId);
    const int quality = row ? row->int32Value("quality") : 0;
    // A hero without a config row has quality 0 and drops out here too.
    if (hero->star < kLeastStar || quality < kLeastQuality) continue;
    candidates.push_back(
        {hero, quality, GetGarrisonAttrAdd(modelId, hero->star, GetHeroIsAwake(hero->heroId), quality, 1),
         GetHeroFight(hero)});
  }
  // Later keys only break ties: with equal quality, a bonus of 15 with fight 700 precedes 15 with
  // 500, and both precede 12 with 900. Full ties keep the order of gHeroData.
  std::ranges::stable_sort(candidates, {}, [](const GarrisonCandidate& candidate) {
    return std::tuple(Descending(candidate.bonus), Descending(candidate.quality), Descending(candidate.fight),
                      Descending(candidate.hero->modelId));
  });
  return candidates;
}

std::int64_t GetGarrisonOpenLevel(std::int64_t modelId) {
  const auto model = TD.getTable("ct_country_model").row(modelId);
  // A missing row and a negative level both become 0.
  return model ? std::max<std::int64_t>(model->intValue("garrison_on"), 0) : 0;
}

Ref<HeroRecord> GetGarrisonHero(const TRBBuilding& building) {
  // UpdateGarrisons stores an empty garrison record for an unguarded building, so its presence
  // proves nothing; only a positive hero ID does.
  const std::int64_t heroId = building.garrisonHero ? building.garrisonHero->heroId : 0;
  return heroId > 0 ? GetHeroDataByHeroId(heroId) : Ref<HeroRecord>();
}

std::string GetGarrisonBonusText(double percent) {
  std::array<char, 48> text;
  // snprintf never writes past the array and always ends the text; a longer number would be cut
  // off.
  std::snprintf(text.data(), text.size(), "+%.2f%%", percent);
  return text.data();
}

std::string GetGarrisonBonusText(const TRBBuilding& building, int attrIdx) {
  const auto hero = GetGarrisonHero(building);
  // Star and awakening come from the hero's own record, quality from the building's. Without a
  // hero the text is "+0.00%".
  return GetGarrisonBonusText(
      hero ? GetGarrisonAttrAdd(building.modelId.value_or(0), hero->star, GetHeroIsAwake(hero->heroId),
                                building.garrisonHero->quality, attrIdx)
           : 0);
}

std::string GetBuildingGroupName(std::int64_t modelId) {
  return GetBuildingName(GetEntityDataModel(modelId, DataPlayer.GetNationType()));
}
