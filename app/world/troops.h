// The sample player's troops on the shared maps. A wounded hero leads the first one.
#pragma once

#include <cstdint>
#include <vector>

#include "game/slg/slg_requests.h"
#include "host/ref.h"

struct SampleFighter;

std::vector<Ref<SLGTroopData>> ListSampleTroops();

SLGMarchReply SendSampleTroop(const SLGMarchRequest& request);  // or only tells how long it would take

// What a troop set out with.
struct SampleErrand {
  int attacks = 1, energy = 0;
  double load = 0;                      // that its soldiers can carry
  std::optional<SLGMarchRequest> next;  // when it is home again
};
SampleErrand GetSampleErrand(std::int64_t marchId);

void FollowSampleMarch(const SLGMarchData& march);  // the troop does what its march does
void WelcomeSampleTroop(std::int64_t marchId);      // it is home again
// A fight has cost a share of its soldiers; a troop that loses all of them has wounded heroes, too. Returns what the
// report needs.
SampleFighter HurtSampleTroop(const SLGMarchData& march, double share);
