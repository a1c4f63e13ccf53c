// Window 1229 asks how many coins to stake.
#pragma once

#include "game/top_pvp/data_top_pvp.h"

struct TopPvpCheerNumParam {
  static constexpr int kWindow = 1229;
  PlayerCardRecord player;
  TopPvpMatchAddress address;
};
