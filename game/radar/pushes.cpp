/*
 * Merges the tasks of a radar push into gRadarData; those it doesn't name stay.
 */
#include "game/common/push_rows.h"
#include "game/radar/data_radar.h"
#include "game/radar/radar_messages.h"

void RadarTaskPushHandler(int type, int, std::string_view data) {
  ReadPush(type, data, {On<RadarTaskPush>([](const RadarTaskPush& push) { ArdarUpdateTaskData(push.task); })});
}
