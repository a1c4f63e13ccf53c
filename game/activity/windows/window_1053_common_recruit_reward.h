// Window 1053 reveals what a recruitment of an activity has brought, and offers to recruit again.
#pragma once

#include <functional>
#include <string>

#include "host/ref.h"

struct Award;

struct RecruitRewardParam {
  static constexpr int kWindow = 1053;
  Ref<Award> rewardList;                     // its items: one, five or ten
  std::function<void()> btnBack1, btnBack2;  // recruits once more, and several times
  std::string btnLabel1, btnLabel2;          // rich text
  std::string skin1, skin2;
};
