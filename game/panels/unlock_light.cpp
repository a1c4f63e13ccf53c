#include "game/panels/unlock_light.h"

#include "host/ui/node.h"

void FlyUnlockLight(const Ref<Node>& root, Ref<Node>& light, const Point& goal) {
  constexpr double kFlight = 0.6;
  if (!light) {
    light = Node::createNodeFromFile("unlock_new_features_eff.ani");
    root->addChild(light);
  }
  light->setPosition(0, 0);
  light->setVisible(true);
  light->playAnimation("particle");
  // A flight ends with its node, so this doesn't keep the node alive.
  light->moveTo(root->convertToNodeSpace(goal), kFlight, [&node = *light] { node.playAnimation("disappear"); });
}
