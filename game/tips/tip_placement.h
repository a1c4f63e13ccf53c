// How tips open: a node that is built from the tip's layout is placed beside the node that was tapped, held on the
// screen, and handed to a floating window.
//
//   const auto tip = Node::createNodeFromFile("tips_army_change.ani");
//   ...
//   OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos, .background = tip->At("tips_bg"),
//                 .edges = {{TipEdge::Left}, {TipEdge::Top}}, .levels = 2});
//
// The anchor point of the tip's background says on which side of the position the tip lies: x 1 left of it, 0 right of
// it; y 0 above it, 1 below it, 0.5 beside it. When code gives the background another anchor point or size, its lower
// left corner moves, and OpenTip moves all other parts of the tip by as much as that corner has moved since the file
// was loaded. PlaceOnTip gives a part another place on the background.
//
// In all parameters of tips `parent` comes first, and the tip doesn't open without it; where it stands (`offsetPos`,
// `bgAnchorPoint`) comes last.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

// A rule that holds a tip on the screen. Each tip has its own; edges without a rule may be crossed.
enum class TipEdge {
  Left,           // a tip left of the position moves right, until it is inside
  LeftSafe,       // the same, clear of the screen's unsafe sides
  JumpRight,      // the tip moves to the other side of the position instead
  Right,          // a tip right of the position moves left
  Top,            // a tip above the position moves down
  TopCentred,     // the same for one beside it
  Bottom,         // a tip below the position moves up
  BottomCentred,  // the same for one beside it
  BottomSafe,     // the same, clear of the unsafe sides
  PointLeft,      // the position itself isn't left of the screen
  PointBottom,    // nor below it
};

enum class TipWhen {
  Anchored,  // only when the tip lies on that side
  Always,
};

struct TipEdgeRule {
  TipEdge edge;
  TipWhen when = TipWhen::Anchored;
  double margin = 0;  // kept free at the screen's edge
};

struct TipPlacement {
  Ref<Node> parent;
  Point offsetPos;                // in the parent
  std::optional<Point> worldPos;  // in place of both
  Ref<Node> background;           // its size and anchor point count; the tip's own when empty
  std::optional<Size> size;       // in place of the background's
  // The background's anchor point when the tip opens over another one. The edge rules still go by its usual one.
  std::optional<Point> anchorOverTip;
  std::vector<TipEdgeRule> edges;  // applied in this order, each once
  int levels = 1;                  // how many tips may lie over each other, 1 to 3: windows 202, 206, 932
  std::optional<int> windowId;     // in place of the choice by levels
  bool isKeepOpen = false;         // a touch on the background doesn't close the tip
  bool isTouchEndClose = false;    // a touch outside closes the tip when it ends, and nothing below gets it
  std::function<void()> onUpdate;  // every frame (not in window 202)
};

// Opens the tip and returns the window's ID; 0 without a parent or place.
int OpenTip(const Ref<Node>& tip, const TipPlacement& placement);

// Puts a part at a place on the background, counted from its lower left corner; without x or y the file's holds. For
// tips that aren't open yet.
void PlaceOnTip(const Ref<Node>& part, const Ref<Node>& background, std::optional<double> x, std::optional<double> y);

// All that stands beside a board goes along with its lower left corner when `change` gives the board another place,
// anchor point or size. For tips that are open, and for windows that are placed like tips.
void MoveWithBoard(const Ref<Node>& board, const std::function<void()>& change);

// The edges' rules on their own.
Point HoldTipOnScreen(const Point& position, const Size& size, const Point& anchor,
                      const std::vector<TipEdgeRule>& edges);
