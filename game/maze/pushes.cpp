/*
 * Takes the server's maze and ore pushes into the game's data, then posts events that tell windows
 * to redraw. The two handlers at the end pass type and data to ReadPush, together with the
 * functions for the records they expect.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/maze/data_maze.h"
#include "game/maze/data_ore.h"
#include "game/maze/maze_messages.h"
#include "game/maze/ore_messages.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// ---- The maze ----

void Take(const MazeCellsPush& push) {
  for (const auto& cell : push.cells) UpdateMazeCell(cell, push.player);
  for (const int kind : push.itemId) UpdateMazeItem(kind);
  // Posted last, because the maze window repaints from gDataMaze when it gets this event.
  PostEvent(EVENT_TYPE::e_event_type_maze_push_update);
}

void GoToNextLayer() {
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_goto_next);
  PostEvent(EVENT_TYPE::e_event_type_maze_reset_ui);
}

// ---- The mine war ----

void Take(const OrePointPush& push) {
  // A window that opens later requests all points again.
  const bool isShown = WindowManager.GetCurrentWindowManager().IsWindowShow(OreMainParam::kWindow);
  if (isShown && push.point) UpdateOrePointList(push.point, true);
}

void Take(const OreNewsPush& push) {
  // Each list is optional: one that is not in the push keeps its old contents.
  if (push.taskId) gOreData.reciveTaskIdList = *push.taskId;
  if (push.reportId) gOreData.reportIdList = *push.reportId;
}

}  // namespace

void MazePushHandler(int type, int, std::string_view data, int) {
  ReadPush(type, data, {On<MazeCellsPush>(Take), On<MazeNextLayerPush>(GoToNextLayer)});
}

void OrePushHandler(int type, int, std::string_view data, int) {
  ReadPush(type, data, {On<OrePointPush>(Take), On<OreNewsPush>(Take), On<OreNewsPush>([] {
                          PostEvent(EVENT_TYPE::e_event_type_ore_red_point_refresh);
                        })});
}
