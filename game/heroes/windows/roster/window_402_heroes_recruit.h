// Window 402 recruits heroes.
#pragma once

struct HeroesRecruitParam {
  static constexpr int kWindow = 402;
  int selectPoolId = 1;  // the pool that it shows first
};
