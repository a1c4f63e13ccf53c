// What the layer tells the host about the heroes and troops in a city.
#pragma once

#include <cstdint>
#include <string>

// A hero as the city and its battles need it.
struct CampHeroRecord {
  int heroBaseIndex = 0;
  std::int64_t heroId = 0, heroDataId = 0;
  int heroLv = 0, heroStar = 0, heroStage = 0, weaponLvl = 0;
  bool isAwake = false;
  double heroHP = 0, heroAttack = 0;
  double hpPercent = 1;                    // 1 for a healthy hero
  std::int64_t startAt = 0, duration = 0;  // of the healing, in seconds
  std::string skinModelName;
  std::int64_t buildId = 0;  // for the heroes of a visited city
};

struct CampEntry {
  std::int64_t buildId = 0;
  CampHeroRecord attackHeroData, defenseHeroData;  // heroId 0: nobody
};

struct EliteArmyEntry {
  std::int64_t eliteArmyId = 0;
  int level = 0;
  double count = 0;
};

struct EliteGarrisonRecord {
  EliteArmyEntry attackEliteArmyData, defenseEliteArmyData;
};

// A bubble over a building: its state and the position (from 1) of the first part that shows it.
struct BubbleState {
  int state = 0;
  int position = 1;
};
