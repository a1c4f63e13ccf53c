// How a fight of the wars ended: stars or defeat with their music, and what it has cost the player.
#pragma once

#include "host/ref.h"

class Node;
struct BattleLossRecord;
struct BattleOutcome;

// Plays the stars of a victory, each with its sound, or the defeat.
void PlayWarOutcome(const Ref<Node>& root, int starNum);

// Fills a window's root that has the layout "ui_battle_settle_accounts.ani", or a similar one. isEliteMoving: the card
// of a lost elite army is animated.
void ShowWarResult(const Ref<Node>& root, const BattleOutcome& outcome, const BattleLossRecord& losses,
                   bool isEliteMoving);
