// Window 666 chooses the chat in which the player tells of a place on the map.
#pragma once

#include "host/ref.h"

struct SLGUnitData;

struct SLGShareChatListParam {
  static constexpr int kWindow = 666;
  Ref<SLGUnitData> unit;
};
