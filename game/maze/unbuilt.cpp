#include "game/common/unbuilt.h"

#include "game/maze/data_maze.h"
#include "game/maze/data_ore.h"

[[gnu::weak]] void OpenMazeView(std::function<void()> callback) { NotBuilt("OpenMazeView", callback); }

[[gnu::weak]] void OrePushHandler(int type, int msgId, std::string_view data, int state) { NotBuilt("OrePushHandler"); }
[[gnu::weak]] void RequestOreMainData(std::function<void()> callback) { NotBuilt("RequestOreMainData", callback); }
[[gnu::weak]] void OpenOreMainWindow(std::function<void()> callback, int oreType, int seniorPage) {
  NotBuilt("OpenOreMainWindow", callback);
}
