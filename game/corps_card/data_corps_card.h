// The table war: two alliances clear each other's board of points.
#pragma once

#include <string_view>

struct CorpsCardData {
  int clearNum = 0;  // how often the other board was cleared, as announced last
};
extern CorpsCardData gCorpsCard;

void ClearCorpsCardData();
void CorpsCardPushHandler(int type, int msgId, std::string_view data, int state);
