/*
 * Copies a fought hero into a new HeroRecord without his equipment and statistics; a set awaken
 * becomes 1 under kAwakeSkill in awakes.
 */
#include "game/battle/battle_units.h"

#include "game/heroes/data_hero.h"

Ref<HeroRecord> MakeHeroRecord(const BattleHeroRecord& hero) {
  const auto record = MakeRef(HeroRecord{
      .heroId = hero.heroId,
      .modelId = hero.modelId,
      .level = hero.level,
      .star = hero.star,
      .stage = hero.stage,
      .skinId = hero.skinId,
      .weaponLvl = hero.weaponLvl});
  if (hero.awaken) record->awakes[kAwakeSkill] = 1;
  return record;
}
