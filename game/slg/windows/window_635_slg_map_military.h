// Window 635 lists the rallies, and 637 sets which troops join them on their own.
#pragma once

#include "host/ref.h"

struct AutoJoinState;

inline constexpr int kMilitaryListWindow = 635, kAutoJoinWindow = 637;

struct MilitaryListParam {
  Ref<AutoJoinState> resp;
  bool isMsg = false;  // the state was fetched for this opening
};
using AutoJoinParam = MilitaryListParam;  // of kAutoJoinWindow
