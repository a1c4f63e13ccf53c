// Window 757, in which the leader chooses who garrisons a point of the legion war's map.
#pragma once

#include "game/corps_battle/data_corps_battle.h"

struct CorpsBattleGarrisonParam {
  static constexpr int kWindow = 757;
  int curPointId = 0;
  std::vector<CorpsBattleGarrisonRecord> playerList;
  std::map<std::int64_t, PlayerSimpleRecord> playerSimpleMap;  // by player
};
