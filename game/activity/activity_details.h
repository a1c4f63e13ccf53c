// The details of an activity by its ID and kind, for the functions that read and mark them:
//
//   GetDetails(actId, &ActivityRecord::growth).recharge
#pragma once

#include <cstdint>

#include "game/activity/data_activity.h"

// Empty before the details have come.
template <class Record, class Kind> Ref<Record> FindDetails(std::int64_t actId, Ref<Record> Kind::* kind) {
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  return activity ? (*activity).*kind : Ref<Record>();
}

// For reading: before they have come, nothing was reached or claimed.
template <class Record, class Kind> const Record& GetDetails(std::int64_t actId, Ref<Record> Kind::* kind) {
  static const Record kNone;
  const Ref<Record> details = FindDetails(actId, kind);
  return details ? *details : kNone;
}
