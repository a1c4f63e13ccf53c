// Window 460, the hub of all fights.
#pragma once

struct ArenaHubParam {
  static constexpr int kWindow = 460;
  int jumpIndex = -1;  // the card to scroll to and to mark, from 1
};
