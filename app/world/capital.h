// The capital war in the sample world: its titles, the king's gifts, and what it asks of the player.
#pragma once

#include <cstdint>
#include <vector>

#include "game/capital/windows/window_1010_capital_war_reward.h"
#include "host/ref.h"

class LocalServer;
struct Award;
struct CapitalWarRecord;

void DescribeSampleTitles(CapitalWarRecord& war);  // as they are now, with the gifts that are left

std::vector<CapitalScoreTaskRecord> GetSampleScoreTasks();
Ref<Award> ClaimSampleScoreTask(LocalServer& server, std::int64_t taskId);
