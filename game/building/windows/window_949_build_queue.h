// Window 949, the panel with the building queues.
#pragma once

#include "host/ref.h"

class Node;

struct BuildQueueParam {
  Ref<Node> btnItem;  // the button beside which it opens
};
