/*
 * Picks the skin for a mark's symbol and builds the line of arrows for a march: an outer node that
 * holds position and rotation, and a child that holds the picture.
 */
#include "game/common/map_marks.h"

#include <cmath>

#include "game/common/points.h"
#include "host/ui/node.h"

std::string GetFlagSymbolSkin(int flag) {
  switch (flag) {
    case 2: return "boots";
    case 3: return "shield";
    case 4: return "triangle";
    case 5:
    case 6: return "square";
    case 7: return "circle";
    default: return "point";
  }
}

Ref<Node> MakeMarchLine(const Point& from, const Point& to, std::uint32_t color, double opacity,
                        const Ref<Node>& used) {
  constexpr double kScale = 0.15, kPictureOfAUnit = 6.6, kPictureHeight = 22;
  const double length = std::floor(GetTwoPointDistance(from, to));
  const Ref<Node> line = used ? used : Node::create();
  // A used line must come from this function: its first child is taken to be the arrows.
  const Ref<Node> arrows = used ? line->getChildren().front() : Node::create();
  line->setPosition(from);
  // Equal points have no slope (NaN), so they get 0. ConvertAngle counts counter-clockwise, hence
  // the minus.
  line->setRotation(from == to ? 0 : -ConvertAngle(GetAngleByPos(from, to), from, to));
  arrows->changeTextureName("slg_march_line_arrow_white.png");
  // The width is given before scaling: a length of 100 makes 660, which kScale shrinks to 99.
  arrows->setTextureRect({0, 0, length * kPictureOfAUnit, kPictureHeight});
  arrows->setScale(kScale);
  // Half the length along the rotated line, so that the arrows lie between the two points and not
  // around the first.
  arrows->setPosition(std::floor(length / 2), 0);
  arrows->setColor(color);
  arrows->setOpacity(static_cast<int>(std::lround(opacity * 255)));
  if (!used) line->addChild(arrows);
  return line;
}
