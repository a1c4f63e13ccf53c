// For developers who tune battles: exact health beside each bar, and for heroes where their attack comes from, what
// they hit with, how fast, and which states hold them. The preference "game_show_hero_hp_text" turns it on for the
// entities that connect from then on.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "host/battle.h"

class HeroDebugOverlay {
 public:
  struct Entity;  // the texts beside one bar

  // `health` is the part of the bar that shows the health.
  Ref<Entity> Attach(BattleEntity entity, bool isHero, const Ref<Node>& bar, const Ref<Node>& health,
                     const BattleContext& context);
  void ShowHealth(const Ref<Entity>& entity, const BattleContext& context);
  void ShowStatus(const Ref<Entity>& entity, const std::string& event, const BattleContext& context);
  void NoteDamage(const Ref<Entity>& damaged, const Ref<BattleWorld>& world, const BattleContext& context);
  void Update(const Ref<BattleWorld>& world);  // every frame

 private:
  std::map<std::pair<std::int64_t, std::int64_t>, Ref<Entity>> byPlace_;  // heroes by team and building
  std::vector<Ref<Entity>> heroes_;
  std::int64_t updatedAt_ = 0;  // the speeds, ms
};
