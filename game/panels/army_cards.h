// The units of one side of a fight as a strip of cards: its heroes, its elite army, its soldiers.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/battle/battle_reports.h"

class Node;

// The parts of a report's row that hold the heroes' buttons: the left side's and the right side's.
std::vector<Ref<Node>> FindSides(const Ref<Node>& row);

// The picture of a troop type in a nation.
void ShowArmyIcon(const Ref<Node>& icon, std::int64_t modelId, int nation);

struct ArmyCard {
  enum Kind { kHero, kElite, kTroop } kind = kHero;
  BattleHeroRecord hero;
  std::int64_t modelId = 0;  // of an elite army or a troop type
  int nation = 0;
  double count = 0;
};
std::vector<ArmyCard> MakeArmyCards(const BattleSideRecord& side, const std::vector<BattleTroopRecord>& troops = {});
std::vector<ArmyCard> MakeArmyCards(const std::vector<BattleHeroRecord>& heroes, const BattleEliteRecord& elite,
                                    int nation, const std::vector<BattleTroopRecord>& troops);
void ShowArmyCard(const Ref<Node>& node, const ArmyCard& card);  // of one of the "card_hero_army_item_common" layouts

struct ArmyStripParam {
  std::vector<ArmyCard> cards;
  std::string file = "card_hero_army_item_common_scale7.ani";
  double width = 48;                                                                 // of a hero's card
  double troopWidth = 0;                                                             // of the others; 0: the same
  std::function<void(const BattleHeroRecord& hero, const Ref<Node>& head)> tapHero;  // absent: heroes can't be tapped
  bool showsAwakening = true;                                                        // on the heroes' cards
};
void ShowArmyStrip(const Ref<Node>& area, ArmyStripParam param);
