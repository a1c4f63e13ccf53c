// The table war: two alliances clear each other's board of points.
#pragma once

#include <cstdint>
#include <map>
#include <string_view>

struct CorpsCardData {
  int clearNum = 0;  // how often the other board was cleared, as announced last
  std::map<std::int64_t, std::int64_t> joinHeroes;  // the line-up: hero by camp building
};
extern CorpsCardData gCorpsCard;

void ClearCorpsCardData();
void CorpsCardPushHandler(int type, int msgId, std::string_view data, int state);
