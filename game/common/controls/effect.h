// An effect that plays once over a window and goes with the end of its animation.
#pragma once

#include <string>

#include "host/ui/node.h"

inline void PlayEffectOnce(const Ref<Node>& parent, const Ref<Node>& effect, const std::string& animation,
                           int zOrder = 0) {
  effect->callbackAnimEnd = [effect = effect.get()](const Ref<Node>& node, const std::string&) {
    if (node.get() == effect) node->removeFromParent();
  };
  parent->addChild(effect, zOrder);
  effect->playAnimation(animation);
}
