/*
 * Places a board beside a point on the map and decides which touches belong to it. InitTip has to
 * run first, as it loads the layout that the other methods look into. The touch area is empty
 * until the board has opened; then it is measured, either at the end of the animation or directly
 * after a redraw. OnTouchBegan compares touches with that area and closes the tip for those
 * outside it.
 */
#include "game/slg/windows/tips/map_tip.h"

#include <algorithm>

#include "game/common/controls/scroll_text.h"
#include "game/common/localization.h"
#include "game/tips/tip_placement.h"

namespace {

// When the board is larger than the screen, the upper bound wins.
double Hold(double value, double low, double high) { return std::min(std::max(value, low), high); }

// The place along one side of the screen, whose middle is 0.
double HoldAlong(double value, double anchor, double screen, double board, double reach) {
  // The anchor tells which edge of the board the value stands for. On a screen of 1000 with a
  // board of 300, a left edge may lie between -500 and 200, a right edge between -200 and 500.
  if (anchor == 0) return Hold(value, -screen / 2, screen / 2 - board);
  if (anchor == 1) return Hold(value, -screen / 2 + board, screen / 2);
  return Hold(value, -screen / 2 + reach / 2, screen / 2 - reach / 2);
}

}  // namespace

void MapTip::InitTip(const std::string& file, double touchShare) {
  SetCloseableMask(true);
  AlignCenter();
  // Empties the touch area, so the board takes no touches while it is still opening.
  SetClickBoundBox({});
  LoadLayout(file);
  touchShare_ = touchShare;
  root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
    // Animations of child nodes report here as well; only the end of the root's own means that the
    // board is open.
    if (node == root) UpdateClickBoundBox();
  };
}

void MapTip::UpdateClickBoundBox() {
  const Ref<Node> board = root->At("board_node");
  // Measured in world coordinates, the same as those of the touches. With a share of 0.5, a board
  // of 400 by 300 takes touches on the 200 by 150 at its lower left.
  const Point corner = board->convertToWorldSpace({0, 0});
  const Size& size = board->getContentSize();
  SetClickBoundBox({corner.x, corner.y, size.width * touchShare_, size.height * touchShare_});
}

void MapTip::Play(const std::string& animation, bool isReturn) {
  if (!isReturn) return root->playAnimation(animation);
  root->playAnimation(animation, -1, true);
  UpdateClickBoundBox();  // a pose doesn't report an end
}

bool MapTip::OnTouchBegan(const Touch& touch) {
  if (RectUtils::containsPoint(ClickBoundBox, touch.startLocation)) return true;
  // Closing comes first, so OnTouchedOutside finds the tip already closed.
  GoBack();
  OnTouchedOutside();
  return false;
}

void MapTip::PlaceBoard(const Point& worldPos, bool isHeldOnScreen) {
  constexpr double kGap = 35, kRoom = 60;
  const Ref<Node> board = root->At("board_node");
  const Size screen = GetScreenSize(), size = board->getContentSize();
  // The board needs its full height plus some room above or below the point. With a height of 300
  // that makes 360: on a screen of 720, a point at 500 is too high and the board hangs below it,
  // and a point at 300 is too low and the board stands above it.
  const double reachX = size.width / 2, reachY = size.height + kRoom;
  const bool isHigh = worldPos.y + reachY > screen.height, isLow = worldPos.y - reachY < 0;
  Point place = board->getParent()->convertToNodeSpace(worldPos), anchor{0.5, 0.5};
  place.x += kGap;
  // Neither above nor below has enough room, so the board goes to the right of the point, centred
  // on its height.
  if (isHigh && isLow) {
    anchor.x = 0;
  } else if (isHigh) {
    place.y -= kGap;
    anchor.y = 1;
  } else if (isLow) {
    place.y += kGap;
    anchor.y = 0;
  }
  if (worldPos.x + reachX > screen.width) {
    // Near a side edge the whole anchor is replaced, so the board turns towards the middle of the
    // screen and the choice between above and below no longer counts.
    anchor = {1, 0.5};
  } else if (worldPos.x - reachX < 0) {
    anchor = {0, 0.5};
  }
  if (isHeldOnScreen) {
    // These bounds take the parent's origin to be the middle of the screen. They are applied last,
    // when anchor and gaps are settled.
    place.x = HoldAlong(place.x, anchor.x, screen.width, size.width, reachX);
    place.y = HoldAlong(place.y, anchor.y, screen.height, size.height, reachY);
  }
  MoveWithBoard(board, [&] {
    board->setAnchorPoint(anchor);
    board->setPosition(place);
  });
}

void MapTip::ShowBuildingText(const Ref<Node>& area, const std::string& file, std::int64_t cfgId) {
  constexpr double kMargin = 20, kTop = 4;
  area->removeAllChildren();  // also what the layout shows there
  ShowScrollText(area, file, "npc_info_label", tr("loc_slg_building_desc_" + ToText(cfgId)), kMargin, kTop);
}
