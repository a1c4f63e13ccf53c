// Window 232, the guide's ring with its arrow: lies over one node, lets touches on it through, and reports them.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "host/ui/geometry.h"
#include "host/ui/node.h"

struct GuideArrowParam {
  static constexpr int kWindow = 232;
  Ref<Node> focusNode;                     // what the ring lies over
  std::optional<std::int64_t> focusObjId;  // or an object of the scene, without a node
  int arrowDirection = 0;                  // 0 to 7, not the kinds of the host's arrow
  Point focusOffset;
  std::string arrowText;           // translated; no bubble without a text
  bool isForce = false;            // only the target can be touched
  bool isCheckFlipX = false;       // mirrored in right-to-left layout
  std::function<void()> callback;  // runs when the player touches the target
};
