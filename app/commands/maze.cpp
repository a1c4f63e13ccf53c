/*
 * Draws the alliance's maze as text and lets a player open slabs and use what lies under them.
 * RunMaze asks for fresh data before anything else, because the drawing, the checks and the
 * actions rely on the shared gDataMaze and on the cell states. The layer's board is keyed by
 * column and row; Draw turns one cell into a character, and PrintMaze joins them into rows and
 * adds the open monsters. While the maze rests, DescribeRest gives the reason, which replaces the
 * drawing and bars actions.
 */
#include <algorithm>

#include "app/command.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/maze/data_maze.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

int KindOf(const Ref<ConfigRow>& cell) { return cell->int32Value("npc_id"); }

char Draw(const Ref<ConfigRow>& cell) {
  const MazeCellState state = GetMazeCellStateById(cell);
  constexpr std::string_view kPictures = " <>mMBo.##sdp";  // by MazeCellType
  // The slab is checked first, so that a covered cell doesn't show its kind; then a cleared cell
  // is a dot. Otherwise npc_id picks the character, 5 giving B, and an id past the last one
  // throws.
  if (state.anim == "slabstone") return GetMazeCellUnlockSkin(cell->intValue("id")) == "green" ? '+' : '#';
  return state.isClear ? '.' : kPictures.at(KindOf(cell));
}

// How strong the monsters are that lie open.
std::string PrintMonsters() {
  std::string text;
  for (const auto& [place, cell] : GetMazeMapCfgById(gDataMaze.mapId)) {
    const MazeCellState state = GetMazeCellStateById(cell);
    const int kind = KindOf(cell);
    // The monster kinds are taken as consecutive numbers, with the boss as the last.
    const bool isMonster = kind >= MazeCellType::monster1 && kind <= MazeCellType::monster3;
    if (!isMonster || state.anim != "open_obstacle" || state.isClear) continue;
    text += std::string(1, Draw(cell)) + " at " + ToText(place.first) + " " + ToText(place.second) + ": " +
            ToText(state.progressCurNum) + " of " + ToText(state.progressMaxNum) + " left\n";
  }
  return text;
}

bool IsBossBeaten() {
  return std::ranges::any_of(GetMazeMapCfgById(gDataMaze.mapId), [](const auto& held) {
    // A boss cell without data counts as not beaten, as there are no hit points to read; without a
    // boss on the layer the answer is false too.
    const auto state = GetMazeCellDataById(held.second->intValue("id"));
    return KindOf(held.second) == MazeCellType::monster3 && state && state->cellRemainHp <= 0;
  });
}

// Why the maze can't be played now; empty when it can be.
std::string DescribeRest() {
  const MazePhase phase = IsMazePass();
  const auto tell = [](const char* key, std::int64_t seconds) {
    return tr(key, {timeutils::FormatTimePeriod2(seconds)});
  };
  // endTime is a moment, so the server's clock is taken off; passTime is already a length of time.
  if (phase.state == MazePhase::kSettling) return tell("loc_maze_settlement", phase.endTime - ServerSeconds());
  return phase.state == MazePhase::kCleared ? tell("loc_maze_complete", gDataMaze.passTime) : "";
}

std::string PrintMaze() {
  if (gDataMaze.levelId == 0) return "The maze isn't open to you.\n";
  if (const std::string rest = DescribeRest(); !rest.empty()) return rest + "\n";
  const MazeMemberRecord& member = gDataMaze.mineData;
  std::string text = "layer " + ToText(gDataMaze.levelId) + ", " + ToText(member.moveValue) + " moves, " +
                     ToText(member.attackValue) + " attacks\n";
  const auto& board = GetMazeMapCfgById(gDataMaze.mapId);
  for (int row = 0; row < 6; ++row) {
    text += "  ";
    for (int column = 0; column < 10; ++column) {
      const auto cell = board.find({column, row});
      // A place missing from the board is drawn as a blank, so that the columns stay aligned with
      // the numbers that the player types.
      text += cell == board.end() ? ' ' : Draw(cell->second);
    }
    text += "\n";
  }
  return text + PrintMonsters();
}

std::string RunMaze(const CommandLine& line) {
  RequireFunction(FUNC_UNLOCK_TYPE::maze);
  RequireAlliance();
  RequestMazeData();  // as when the player enters it
  LetGameAnswer();
  if (line.words.size() < 2) return PrintMaze();
  const std::string& action = line.words[1];
  if (action != "open" && action != "use") {
    throw Refusal("\"" + action + "\" isn't something you can do in the maze; see: help maze");
  }
  if (const std::string rest = DescribeRest(); !rest.empty()) throw Refusal(rest);
  const int column = line.Whole(2, "which column, from 0?"), row = line.Whole(3, "and at which row?");
  const auto& board = GetMazeMapCfgById(gDataMaze.mapId);
  const auto cell = board.find({column, row});
  if (cell == board.end()) throw Refusal("there is no such cell; see: maze");
  const std::int64_t id = cell->second->intValue("id");
  if (action == "open") {
    // The same skin makes Draw show a slab as +.
    if (GetMazeCellUnlockSkin(id) != "green") throw Refusal("this slab can't be opened yet");
    return DoAndList([id] { RequestOpenCell(id); }, PrintMaze, "it is already open, or you have no move left");
  }
  if (GetMazeCellStateById(cell->second).anim != "open_obstacle") throw Refusal("open its slab first");
  // Energy is 1 unless given. The exit needs the boss beaten first and takes no energy, so the
  // optional is emptied for it.
  std::optional<int> energy = line.words.size() > 4 ? line.Whole(4, "with how much energy?") : 1;
  if (KindOf(cell->second) == MazeCellType::exit) {
    if (!IsBossBeaten()) throw Refusal(tr("loc_maze_kill_boss_tips"));
    energy.reset();
  }
  // The exit leads to a layer that has to be asked for.
  return DoAndList([=] { RequestOperateCell(id, energy, [] { RequestMazeData(); }); }, PrintMaze,
                   "there is nothing to use, or you have no attack or move left");
}

const RegisterCommand kMaze({
    .usage = "maze [open X Y|use X Y [ENERGY]]",
    .purpose =
        "the alliance's treasure maze; < entrance, > exit, # slab, + one that you can open, m and M monsters,\n"
        "B their boss, o rock, s shovel, d detector, p map of the layer; use fights, digs or takes what lies there.\n"
        "The last three show through their slabs, and all do once the detector is found: open the slab first.\n"
        "X is the column and Y the row, both from 0",
    .run = RunMaze,
    .any =
        [](Dice& dice) {
          // Open stands twice in the list to come up twice as often as use; the rolls are for 10
          // columns and 6 rows.
          return std::string("maze ") + dice.Pick({"open ", "open ", "use "}) + std::to_string(dice.Roll(10)) + " " +
                 std::to_string(dice.Roll(6));
        },
    .often = 4,
});

}  // namespace
