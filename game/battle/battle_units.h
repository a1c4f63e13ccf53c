// Units as they fought, marched or defend: in reports, line-ups of others and marches.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "host/ref.h"

struct HeroEquipRecord;
struct HeroRecord;

struct HeroStatRecord {
  double damage = 0, hurt = 0, cure = 0;  // dealt, taken, healed
};

// Unlike a HeroRecord it contains whole pieces of equipment, because the player may not own them.
struct BattleHeroRecord {
  std::int64_t heroId = 0, modelId = 0, skinId = 0;
  int level = 0, star = 0, stage = 0, weaponLvl = 0;
  bool awaken = false;
  std::vector<Ref<HeroEquipRecord>> equips;
  std::optional<HeroStatRecord> stat;
};
// The same hero for tips and painters.
Ref<HeroRecord> MakeHeroRecord(const BattleHeroRecord& hero);

struct BattleEliteRecord {
  std::int64_t modelId = 0;
  int level = 0;
  std::int64_t fightCount = 0, lostCount = 0;
};

// A group of soldiers, or an elite army on its card.
struct BattleTroopRecord {
  std::int64_t ctArmyId = 0;  // its model group
  int nation = 0, techLevel = 0;
  double count = 0, maxCount = 0;  // left, and sent
};
