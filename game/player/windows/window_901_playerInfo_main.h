// Window 901, the card of another player.
#pragma once

#include "host/ref.h"

struct OtherPlayerInfoRecord;

struct PlayerCardParam {
  static constexpr int kWindow = 901;
  Ref<OtherPlayerInfoRecord> playerData;
};
