// Window 402 recruits heroes.
#pragma once

struct HeroesRecruitParam {
  int selectPoolId = 1;  // the pool that it shows first
};
