/*
 * Provides weak fallbacks, used only where no strong definition is linked in.
 */
#include "game/common/unbuilt.h"

#include "game/maze/data_maze.h"

[[gnu::weak]] void OpenMazeView(std::function<void()> callback) { NotBuilt("OpenMazeView", callback); }
[[gnu::weak]] bool IsShowMazeRedPoint() { return false; }
