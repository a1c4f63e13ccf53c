/*
 * Works out where a tip stands, shifts its parts to fit a changed background and hands it to a
 * floating window. OpenTip runs the whole path: the wanted position goes through HoldTipOnScreen,
 * a window is picked by what is already showing, then the parts follow the background's corner.
 * That shift is found by loading the layout file again and comparing, so nothing has to be
 * remembered while a tip is built. MoveWithBoard measures the shift around a change instead, and
 * so also suits boards whose parts have been moved before.
 */
#include "game/tips/tip_placement.h"

#include "game/common/windows/window_202_floating_window.h"
#include "host/script_handler.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

constexpr int kTipWindows[] = {FloatingWindowParam::kWindow, kSecondFloatingWindow, kThirdFloatingWindow};

// Whether a tip with that anchor point lies on the side that the rule is about.
bool LiesThere(TipEdge edge, const Point& anchor) {
  // The comparison is exact: an anchor point of 0.9, 0.9 meets none of the side rules, while the
  // two point rules hold for any.
  switch (edge) {
    case TipEdge::Left:
    case TipEdge::LeftSafe:
    case TipEdge::JumpRight: return anchor.x == 1;
    case TipEdge::Right: return anchor.x == 0;
    case TipEdge::Top: return anchor.y == 0;
    case TipEdge::TopCentred:
    case TipEdge::BottomCentred: return anchor.y == 0.5;
    case TipEdge::Bottom:
    case TipEdge::BottomSafe: return anchor.y == 1;
    case TipEdge::PointLeft:
    case TipEdge::PointBottom: return true;
  }
  return true;
}

void KeepAbove(double& value, double least) {
  if (value < least) value = least;
}
void KeepBelow(double& value, double most) {
  if (value > most) value = most;
}

// Climbs past windows that are showing, but not beyond the last allowed level, whose window is
// then used again: levels 2 with 202 and 206 showing gives 206. levels mustn't exceed the array's
// three entries.
int GetTipWindowId(int levels) {
  const auto& windows = WindowManager.GetCurrentWindowManager();
  int level = 0;
  while (level + 1 < levels && windows.IsWindowShow(kTipWindows[level])) ++level;
  return kTipWindows[level];
}

Point GetCorner(const Ref<Node>& board) {
  const Rect box = board->getBoundingBox();
  return {box.x, box.y};
}

// The node with a file of its own in which the board is drawn.
Ref<Node> GetTip(const Ref<Node>& board) {
  Ref<Node> tip = board->getParent();
  while (tip && tip->getFile().empty()) tip = tip->getParent();
  return tip;
}

// The board's corner as the file draws it in the tip's present look.
Point GetDrawnCorner(const Ref<Node>& board) {
  const Ref<Node> tip = GetTip(board);
  if (!tip) return GetCorner(board);
  // A fresh copy still has the corner as drawn, once it has the same skin and animation, which can
  // place parts differently. Without a tip the present corner was returned above, which makes the
  // shift zero.
  const Ref<Node> drawn = Node::createNodeFromFile(tip->getFile());
  if (!tip->getSkin().empty()) drawn->setSkin(tip->getSkin());
  if (!tip->getCurrentAnimation().empty()) drawn->playAnimation(tip->getCurrentAnimation());
  std::string path = board->getName();
  for (Ref<Node> node = board->getParent(); node != tip; node = node->getParent()) path = node->getName() + "/" + path;
  return GetCorner(drawn->At(path));
}

// Moves what stands beside the board, or beside a group that holds it.
void MoveParts(const Ref<Node>& board, const Point& from) {
  const Point corner = GetCorner(board);
  const Ref<Node> tip = GetTip(board);
  // On each level up to the tip the siblings move, but not the node that leads to the board, or
  // the board would move too. A corner that went from x 10 to x -40 shifts them by -50.
  for (Ref<Node> node = board; node != tip && node->getParent(); node = node->getParent()) {
    for (const auto& part : node->getParent()->getChildren()) {
      const Point& place = part->getPosition();
      if (part != node) part->setPosition(place.x + corner.x - from.x, place.y + corner.y - from.y);
    }
  }
}

}  // namespace

Point HoldTipOnScreen(const Point& position, const Size& size, const Point& anchor,
                      const std::vector<TipEdgeRule>& edges) {
  const Size screen = host::screen.size;
  const Rect safe = GameScriptHandler.getSafeRect();
  const double unsafe = screen.width - safe.width, unsafeHeight = screen.height - safe.height;  // both sides together
  Point held = position;
  // A rule sees what the earlier ones left, so where two conflict the later one wins.
  for (const auto& [edge, when, margin] : edges) {
    if (when == TipWhen::Anchored && !LiesThere(edge, anchor)) continue;
    switch (edge) {
      // With anchor x 1 the position is the tip's right edge: 300 wide with margin 10, x 200
      // becomes 310 and the left edge stands at 10.
      case TipEdge::Left: KeepAbove(held.x, size.width + margin); break;
      case TipEdge::LeftSafe: KeepAbove(held.x, size.width + unsafe + margin); break;
      case TipEdge::JumpRight:
        // One width more turns the right edge into the left one: 300 wide at x 200 goes to 500 and
        // spans 200 to 500.
        if (held.x < size.width + unsafe + margin) held.x += size.width;
        break;
      case TipEdge::Right: KeepBelow(held.x, screen.width - margin - size.width); break;
      case TipEdge::Top: KeepBelow(held.y, screen.height - margin - size.height); break;
      case TipEdge::TopCentred: KeepBelow(held.y, screen.height - margin - size.height / 2); break;
      case TipEdge::Bottom: KeepAbove(held.y, size.height + margin); break;
      case TipEdge::BottomCentred: KeepAbove(held.y, size.height / 2 + margin); break;
      case TipEdge::BottomSafe: KeepAbove(held.y, size.height + unsafeHeight + margin); break;
      case TipEdge::PointLeft: KeepAbove(held.x, margin); break;
      case TipEdge::PointBottom: KeepAbove(held.y, margin); break;
    }
  }
  return held;
}

void PlaceOnTip(const Ref<Node>& part, const Ref<Node>& background, std::optional<double> x, std::optional<double> y) {
  // OpenTip moves it from the drawn corner to the present one.
  const Point corner = part->getParent() == background ? Point() : GetDrawnCorner(background);
  if (x) part->setPositionX(corner.x + *x);
  if (y) part->setPositionY(corner.y + *y);
}

void MoveWithBoard(const Ref<Node>& board, const std::function<void()>& change) {
  // Has to be read before the change, as MoveParts compares it with the corner afterwards.
  const Point before = GetCorner(board);
  change();
  MoveParts(board, before);
}

int OpenTip(const Ref<Node>& tip, const TipPlacement& placement) {
  if (!placement.parent && !placement.worldPos) return 0;
  const Ref<Node> background = placement.background ? placement.background : tip;
  const Point position =
      placement.worldPos ? *placement.worldPos : placement.parent->convertToWorldSpace(placement.offsetPos);
  FloatingWindowParam param;
  param.node = tip;
  param.position = HoldTipOnScreen(
      position, placement.size.value_or(background->getContentSize()), background->getAnchorPoint(), placement.edges);
  if (placement.isKeepOpen) param.tipsBg = background;
  param.isTouchEndClose = placement.isTouchEndClose;
  param.onUpdate = placement.onUpdate;
  const int id = placement.windowId.value_or(GetTipWindowId(placement.levels));
  // Comes after HoldTipOnScreen, which reads the usual anchor point, and before MoveParts, which
  // measures the corner that this line moves.
  if (placement.anchorOverTip && id != kTipWindows[0]) background->setAnchorPoint(*placement.anchorOverTip);
  // The shift counts from the file's corner, so a tip node goes through here once; a second pass
  // would shift its parts again.
  if (background != tip) MoveParts(background, GetDrawnCorner(background));
  OpenWindow(id, WindowParam(param));
  return id;
}
