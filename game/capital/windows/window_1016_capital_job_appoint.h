// Window 1016 lets the king choose who gets a title.
#pragma once

#include <vector>

#include "game/corps/alliance_records.h"
#include "host/ref.h"

struct CapitalJobAppointParam {
  static constexpr int kWindow = 1016;
  int jobIndex = 1;
  std::vector<Ref<AllianceMemberRecord>> memberList;
};
