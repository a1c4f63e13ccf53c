/*
 * Collects the banners to show now from the rows that are switched on, then sorts them. An
 * activity's row needs an activity that is found by its module ID; a function's row needs the
 * unlocked function and a fitting weekday.
 */
#include "game/player/banners.h"

#include <algorithm>

#include "game/activity/data_activity.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"

namespace {

// 1 Monday to 7 Sunday, where the player lives.
int GetWeekday() {
  // The code takes wday as 1 on Sunday: 1 becomes 7, 2 becomes 1 and 7 becomes 6.
  const int fromSunday = timeutils::TimeStampToDate(ServerSeconds()).wday;
  return fromSunday == 1 ? 7 : fromSunday - 1;
}

// `days` holds the first and the last weekday; without them every day counts.
bool IsShownToday(const std::vector<double>& days) {
  const int today = GetWeekday();
  // A single number is both ends, so {3} means Wednesday alone.
  return days.empty() || (today >= days.front() && today <= days.back());
}

}  // namespace

std::vector<BannerEntry> GetBannerData() {
  constexpr int kActivity = 1, kFunction = 2;
  std::vector<BannerEntry> banners;
  for (const auto& row : TD.getTable("ct_remind_banner").rowsInt("is_show", 1)) {
    const std::int64_t target = row->intValue("target_id");
    switch (row->intValue("type")) {
      case kActivity:
        if (const auto activity = GetActivityByModuleId(static_cast<int>(target))) banners.push_back({row, activity});
        break;
      case kFunction:
        if (IsFuncUnlock(target) && IsShownToday(row->Parsed("show_days", SplitNumberArray))) {
          banners.push_back({row, {}});
        }
        break;
      default: break;
    }
  }
  // Stable, so banners of the same order stay as the rows came.
  std::stable_sort(banners.begin(), banners.end(), [](const BannerEntry& a, const BannerEntry& b) {
    return a.bannerCfg->intValue("order") < b.bannerCfg->intValue("order");
  });
  return banners;
}
