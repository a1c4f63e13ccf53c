#include "game/battle/battle_units.h"

#include "game/heroes/data_hero.h"

Ref<HeroRecord> MakeHeroRecord(const BattleHeroRecord& hero) {
  constexpr int kAwakeningSkill = 4;
  const auto record = MakeRef<HeroRecord>(HeroRecord{.heroId = hero.heroId,
                                                     .modelId = hero.modelId,
                                                     .level = hero.level,
                                                     .star = hero.star,
                                                     .stage = hero.stage,
                                                     .skinId = hero.skinId,
                                                     .weaponLvl = hero.weaponLvl});
  if (hero.awaken) record->awakes[kAwakeningSkill] = 1;
  return record;
}
