// The leaderboards and their rewards.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "game/player/player_records.h"

struct HeroEquipRecord;
struct HeroRecord;

// A row of a leaderboard; what isn't ranked there is empty.
struct RankRow : PlayerCardRecord {
  int rank = 0;  // 0: not ranked
  std::int64_t score = 0, token = 0;
  Ref<HeroRecord> hero;
  Ref<HeroEquipRecord> heroEquip;
};

struct RankReply {
  std::vector<Ref<RankRow>> rank;
  Ref<RankRow> self;
};

void RankPushHandler(int type, int msgId, std::string_view data, int state);
