// Alliance rallies: members attack a plant on the world map together.
#pragma once

#include <functional>
#include <string_view>

struct GVEData {
  int todayRewardRemain = 0;  // how many more rallies reward the player today
};
extern GVEData gGVEData;

void ClearGVEData();
void CorpsRallyPushHandler(int type, int msgId, std::string_view data, int state);

void RequestRallyList(std::function<void()> callback = {});
int GetCorpsRallyRedPointNum();  // rallies that the player hasn't seen; 0 while they are locked
