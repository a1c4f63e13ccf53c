/*
 * Turns a report's creation time, in milliseconds, into a localised text of its age by the
 * server's clock.
 */
#include "game/battle/battle_reports.h"

#include <algorithm>

#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"

std::string GetReportAge(std::int64_t createdAt) {
  const std::int64_t seconds = std::max<std::int64_t>(ServerSeconds() - createdAt / 1000, 0);
  const auto age = timeutils::FormatTimePeriod(seconds);
  const bool hasDays = age.day > 0, hasHours = hasDays || age.hour > 0;
  std::string text;
  if (hasDays) text += ToText(age.day) + tr("loc_day_long");
  if (hasHours) text += ToText(age.hour) + tr("loc_hour_long");
  // Under an hour the minutes are at least 1: 20 seconds read as 1 minute, while exactly 2 hours
  // keep their 0.
  text += ToText(hasHours ? age.min : std::max<std::int64_t>(age.min, 1)) + tr("loc_minute_long");
  return tr("loc_report_time", {text});
}
