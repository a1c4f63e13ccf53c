/*
 * Fits layouts to the host's screen size and safe area, which are read anew on each call.
 */
#include "game/common/safe_area.h"

#include "host/ui/window.h"

void PlaceInSafeArea(const Ref<Node>& node, const Point& share) {
  const Rect& safe = host::screen.safe;
  const Size& screen = host::screen.size;
  // Positions count from the middle of the screen. On a screen 1000 wide with a safe area from 50
  // to 950, a share of 0 gives x = -450 and 0.5 gives 0.
  node->setPosition(
      safe.x + safe.width * share.x - screen.width / 2, safe.y + safe.height * share.y - screen.height / 2);
}

void CoverScreen(const Ref<Node>& mask) {
  const Size& screen = host::screen.size;
  mask->At("mask_camera")->setContentSize(screen);
  // Takes the width of the screen but keeps its own height.
  const Ref<Node> board = mask->At("blueBoard");
  board->setContentSize({screen.width, board->getContentSize().height});
}
