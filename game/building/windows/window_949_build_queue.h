// Window 949, the panel with the building queues.
#pragma once

#include "host/ref.h"

class Node;

struct BuildQueueParam {
  static constexpr int kWindow = 949;
  Ref<Node> btnItem;  // the button beside which it opens
};
