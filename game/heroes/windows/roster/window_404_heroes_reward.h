// Window 404 shows what a recruitment has brought, one result after the other, and books it.
#pragma once

#include "host/ref.h"

struct Award;

struct HeroesRewardParam {
  static constexpr int kWindow = 404;
  int poolId = 0;  // that was drawn from
  Ref<Award> award;
};

// With e_event_type_commander_recruit_finish: the window has closed.
struct RecruitFinishedParam {
  int recruitType = -1;  // of RecruitType: the draw that the player wants next; -1: none
};
