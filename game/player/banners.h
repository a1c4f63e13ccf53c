// The banners of the main city's strip: running activities and unlocked functions.
#pragma once

#include <vector>

#include "host/ref.h"

class ConfigRow;
struct ActivityRecord;

struct BannerEntry {
  Ref<ConfigRow> bannerCfg;     // of ct_remind_banner
  Ref<ActivityRecord> actData;  // empty for a function
};

std::vector<BannerEntry> GetBannerData();
