// Window 1015 lists who has held a title.
#pragma once

#include <vector>

#include "host/ref.h"

struct TitleHolderRecord;

struct CapitalJobRecordParam {
  static constexpr int kWindow = 1015;
  std::vector<Ref<TitleHolderRecord>> positionHistory;
};
