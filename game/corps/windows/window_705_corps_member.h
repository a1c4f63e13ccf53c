// Window 705 lists the members of any alliance, as they were when it was asked for them.
#pragma once

#include <vector>

#include "host/ref.h"

struct AllianceMemberRecord;
struct AllianceRecord;

struct AllianceMemberListParam {
  static constexpr int kWindow = 705;
  std::vector<Ref<AllianceMemberRecord>> memberList;
  Ref<AllianceRecord> alliance;
};
