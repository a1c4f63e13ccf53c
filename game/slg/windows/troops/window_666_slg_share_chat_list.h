// In window 666 the player chooses the chat in which to share a place on the map.
#pragma once

#include "host/ref.h"

struct SLGUnitData;

struct SLGShareChatListParam {
  static constexpr int kWindow = 666;
  Ref<SLGUnitData> unit;
};
