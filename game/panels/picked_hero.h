// The panel beside the list in which a hero is picked for a camp: his card, his skills with their tips, and five
// attributes.
#pragma once

#include <functional>
#include <vector>

#include "game/heroes/hero_stats.h"
#include "host/ref.h"

class Node;
struct HeroRecord;

class PickedHeroPanel {
 public:
  // In the window's layout. Without a hero the card is grey. showCard draws it as in the list.
  void Show(const Ref<Node>& root, const Ref<HeroRecord>& hero,
            const std::function<void(const HeroRecord& hero, const Ref<Node>& card)>& showCard);
  void ShowSkillTip(int number) const;  // from 1; at the skill's icon

 private:
  Ref<Node> skillAnim_;
  Ref<HeroRecord> hero_;
  std::vector<HeroSkillEntry> skills_;
};
