// The leaderboards of the sample world, as others speak of them.
#pragma once

#include "host/ref.h"

struct PlayerCardRecord;

Ref<PlayerCardRecord> FindSampleTrialBest(int trial);  // one of ExpeditionType; empty: nobody yet
