// Upcoming fights: those of heroes start on their own at set times, sieges are started by the player.
#pragma once

#include <cstdint>
#include <functional>

#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/window_1222_top_pvp_battle.h"
#include "host/ref.h"

class CountdownLabels;
class Node;

// Shows in "time_label" when a fight of heroes starts, or for a siege the button that starts it. `number`: which fight
// it is, from 1. At the start the activity is refreshed, and then `repaint` runs.
void ShowWaitingFight(const Ref<Node>& state, CountdownLabels& countdowns, const TopPvpBattleParam& param, int number,
                      FightInterval interval, std::function<void()> repaint);
void StartTopPvpFight(const TopPvpBattleParam& param, int team, std::int64_t opponent);
void WatchTopPvpFight(std::int64_t reportId);  // says so when there is no report
