// What window 1220 shows. The player may look at another zone. Everything drawn, including the red points, then comes
// from that zone's record; his teams and rights only come from his own.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "game/top_pvp/data_top_pvp.h"

struct ShownTournament {
  enum Tab { kHall = 1, kCourse = 2 };
  // The steps that the course shows: 1 and 2 are the mass election's, 3 to 5 the groups', 6 to 8 the finals.
  enum Step { kEntrants = 1, kRanking = 2, kGroupQuarter = 3, kGroupFinal = 5, kQuarter = 6, kFinal = 8 };

  std::int64_t actId = 0;
  bool isHero = true;
  Ref<TopArenaRecord> own = MakeRef<TopArenaRecord>(), record = own;  // the player's, and that of the zone
  std::int64_t zone = 0;                                              // whose matches the course shows
  TopPvpClock clock;
  int tab = kHall, step = kEntrants;
  std::string view;  // the part of the layout; the next one may still be on its way

  bool IsInHall() const { return view == "hall"; }
  bool IsOver() const { return record->stage == "FINISHED"; }
  bool IsFinals() const { return step >= kQuarter; }
  int GetOwnStage() const { return std::max(GetTopPvpStageNumber(own->selfHighStage), 1); }
};
