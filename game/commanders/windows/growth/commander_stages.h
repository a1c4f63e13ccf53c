// The stages of a commander, which his shards pay for. The first one, 0, recruits him.
#pragma once

#include <cstdint>

#include "game/items/items.h"

class WindowBase;

// The item that brings a commander to a stage, and how many of it there are.
struct CommanderShards {
  std::int64_t itemId = 0, required = 0, owned = 0;
  bool IsEnough() const { return itemId != 0 && owned >= required; }
};
CommanderShards GetShards(std::int64_t heroId, int stage);

class CommanderStages {
 public:
  explicit CommanderStages(WindowBase& window) : window_(window) {}

  void ShowRecruit(std::int64_t heroId);  // among the details of somebody whom the player doesn't own
  void Recruit(std::int64_t heroId);
  void ShowStageUp(std::int64_t heroId, int heroStage);
  void StageUp(std::int64_t heroId);
  void ShowShardTip(std::int64_t heroId);

 private:
  void ShowShards(const CommanderShards& shards, const char* skin);

  WindowBase& window_;
  bool recruitable = false;  // when last shown
  ItemCost recruitItem;      // what he costs, or his next stage
};
