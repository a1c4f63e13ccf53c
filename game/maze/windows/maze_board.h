// The board of the maze in window 1090: 10 columns and 6 rows of cells, which the player moves with his finger.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "game/maze/data_maze.h"
#include "host/ui/window.h"

class MazeBoard {
 public:
  // The tap on a cell: on its slab, or on what lies there once it is open. May capture the window.
  using TapCell = std::function<void(const Ref<Node>& button, const Ref<ConfigRow>& cell, bool isSlab)>;

  // Loads the board's layout into the node, and lays an invisible layer over the window that takes the touches.
  void Install(WindowBase& window, const Ref<Node>& node, TapCell tap);
  void Open();    // in its place, and with the present layer's cells
  void Forget();  // the next paint looks for the cells anew
  void Paint();
  void PlayChanges();  // shows the changes that the server has sent; they are kept until the board is drawn

  // What the server says about the boss; empty while he is covered.
  const Ref<MazeCellRecord>& GetBoss() const { return boss_; }

 private:
  struct Cell {
    Ref<ConfigRow> row;  // of the layer's table
    Ref<Node> node;
    Ref<Node> slabButton, obstacleButton;  // their parents are the slab, and what lies under it

    Ref<Node> GetSlab() const { return slabButton->getParent(); }
    Ref<Node> GetObstacle() const { return obstacleButton->getParent(); }
  };

  void Bind();
  void PaintCell(const Cell& cell);
  void PaintContent(const Cell& cell, const MazeCellState& state);
  void PaintExit(const Cell& cell) const;
  void Reveal(const Cell& cell) const;
  void Change(const Cell& cell, const MazeUpdateCellEntry& change) const;
  void Drag(const Touch& touch);

  Ref<Node> node_;
  Point home_;                                                  // where the layout has the board
  std::optional<std::pair<std::int64_t, std::int64_t>> bound_;  // the layer and the layout of the cells
  std::vector<Cell> cells_;
  Ref<MazeCellRecord> boss_;
  std::optional<double> heldX_, heldY_;  // where the finger was when it last moved the board
  bool isDragged_ = false;
};
