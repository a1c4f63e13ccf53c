// The capital war in the sample world: its titles, the king's gifts, and what it requires of the player.
#pragma once

#include <cstdint>
#include <vector>

#include "game/capital/windows/window_1010_capital_war_reward.h"
#include "host/ref.h"

struct Award;
struct CapitalWarRecord;
struct TitleHolderRecord;

void DescribeSampleTitles(CapitalWarRecord& war);  // as they are now, with the gifts that are left
// The alliance has won the capital: it has a new king, with gifts to give and titles to fill.
void CrownSampleKing(std::int64_t allianceId);
Ref<TitleHolderRecord> GetSampleKing();

std::vector<CapitalScoreTaskRecord> GetSampleScoreTasks();
void NoteSampleCapitalBattle();  // the player's troops were in one
Ref<Award> ClaimSampleScoreTask(std::int64_t taskId);
void EndSampleScoreTasks();  // claims what is left; the next war begins with new ones
