// Draws what the radar finds: its tasks, and the special units of the map.
#pragma once

#include "host/ref.h"

class Node;
struct RadarTaskRecord;
struct RadarUnitDetails;

// A player to help is drawn with his head, and with his name unless hideName is set. Nothing is drawn without a task.
void RadarUpdateTaskIcon(const Ref<Node>& icon, const Ref<RadarTaskRecord>& task, bool hideName = false);
void RadarGetUnitDetailsIcon(const RadarUnitDetails& unit, const Ref<Node>& icon);
