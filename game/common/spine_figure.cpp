/*
 * Shows one looping figure below a node and finds it again by a fixed tag, so callers needn't keep
 * it.
 */
#include "game/common/spine_figure.h"

namespace {
// Other children of such a parent must not use this tag, or they could be removed in the figure's
// place.
constexpr int kFigureTag = 1000;
}

void RemoveSpineFigure(const Ref<Node>& parent) {
  if (const auto figure = parent->getChildByTag(kFigureTag)) figure->removeFromParent();
}

Ref<SkeletonAnimation> ShowSpineFigure(const Ref<Node>& parent, const std::string& path, const std::string& animation,
                                       int zOrder) {
  // Has to come before the new figure is added: both carry the same tag.
  RemoveSpineFigure(parent);
  const auto figure = SkeletonAnimation::create(path + ".json", path + ".atlas", 0.25);
  figure->setAnimation(0, animation, true);
  parent->addChild(figure, zOrder, kFigureTag);
  return figure;
}
