// Window 705 lists the members of any alliance, as of the time they were requested.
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
