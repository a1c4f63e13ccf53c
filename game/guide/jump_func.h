// Jumps: the way in which buttons take the player to a feature.
//
// A jump is a row of ct_jump. It names the gates that have to be open, the scene, the window with its parameter, and
// the button at which the arrow points. When the scene has to change first, the jump waits in gJumpData and goes on
// when that change has ended.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "host/ref.h"

class ConfigRow;
class GUIScrollSlider;
class Node;

struct JumpData {
  std::int64_t jumpId = -1;  // the jump that waits; -1: none
  bool loadsPlayer = false;  // a change of scene loads the player's data anew
};
extern JumpData gJumpData;

void ClearJumpData();

// Starts a jump, or continues the waiting one. At a closed gate the player is told why, and the jump ends.
void JumpToManager(std::optional<std::int64_t> jumpId = {});
Ref<ConfigRow> GetJumpCfg(std::int64_t jumpId);

// The two stages of the jump that waits.
void JumpToScene();
void JumpToView();

// ---- Where something can be got ----

// The table that tells it.
namespace SourceCfgType {
inline constexpr int hero = 1;  // ct_hero
inline constexpr int item = 2;  // ct_item
inline constexpr int prop = 3;  // ct_prop, the resources
}  // namespace SourceCfgType

struct SourceJumpEntry {
  std::int64_t gotoType = 0;  // a jump
  int recommendType = 0;      // 1: recommended
};

// The sources that the player's level has reached, in the order of the config.
std::vector<SourceJumpEntry> JumpRebuildCfg(const Ref<ConfigRow>& row);
std::vector<SourceJumpEntry> GetJumpRebuildByType(int cfgType, std::int64_t id);
// Shows them. False when there are none: nothing opens, and the caller has to say what is missing.
bool OpenSourceJumpView(int cfgType, std::int64_t id);

// ---- Ways to get stronger ----

// Fills a node with a list of them, for the end of a lost battle.
Ref<GUIScrollSlider> StrongJump(const Ref<Node>& sliderParent);
