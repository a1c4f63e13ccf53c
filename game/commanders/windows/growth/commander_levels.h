// The next level of a commander whom the player owns: what it brings, and the experience items that lead there.
#pragma once

#include <cstdint>
#include <functional>
#include <utility>

#include "host/ref.h"

class Node;
class WindowBase;
struct CommanderRecord;

class CommanderLevels {
 public:
  // The function shows the window anew.
  CommanderLevels(WindowBase& window, std::function<void()> updateUI)
      : window_(window), updateUI_(std::move(updateUI)) {}

  void ShowLevelUp(const CommanderRecord& commander);
  void ShowExpItemTip(int number);
  // To the next level, or automatically as far as the items reach.
  void UpgradeHero(const CommanderRecord& commander, bool isAuto);

  // Attribute 1 or 2 of any commander at a level; withNextLevel: also what the next level makes of it.
  static void UpdateHeroAttribute(const Ref<Node>& line, std::int64_t heroId, int level, bool withNextLevel, int index);

 private:
  void AddCommanderUpgradeEffect(std::int64_t heroId, int oldLevel);

  WindowBase& window_;
  std::function<void()> updateUI_;
};
