// The hero arena: five heroes against those of other players of the group.
#pragma once

#include <functional>
#include <string_view>

struct HeroArenaData {
  int challengeFree = 0;          // free challenges left
  bool isHasScoreReward = false;  // one can be claimed
  int notReadDefendReport = 0;
};
extern HeroArenaData gHeroArenaData;

void ClearHeroArenaData();
void HeroArenaPushHandler(int type, int msgId, std::string_view data, int state);

// The callback runs when the arena's window is open.
void RequestOpenHeroArenaWindow(std::function<void()> callback = {});
