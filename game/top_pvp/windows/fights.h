// Upcoming fights: those of heroes start on their own at set times, sieges are started by the player.
#pragma once

#include <cstdint>
#include <functional>

#include "game/top_pvp/windows/window_1222_top_pvp_battle.h"
#include "host/ref.h"

class CountdownLabels;
class Node;

enum class FightInterval { kMassElection = 70, kBracket = 71 };  // rows of ct_activity_config

// Shows in "time_label" when a fight of heroes starts, or for a siege the button that starts it. `number`: which fight
// it is, from 1. At the start, in the mass election a second later, the activity is refreshed, and then `repaint` runs.
void ShowWaitingFight(const Ref<Node>& state, CountdownLabels& countdowns, const TopPvpBattleParam& param, int number,
                      FightInterval interval, std::function<void()> repaint);
void StartTopPvpFight(const TopPvpBattleParam& param, int team, std::int64_t opponent);
void WatchTopPvpFight(std::int64_t reportId);  // says so when there is no report
