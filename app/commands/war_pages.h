// The wars that run as activities. Their pages have no content: these functions stand in for what such a page tells and
// offers.
#pragma once

#include <string>

struct ActivityRecord;

std::string DescribeWarPage(const ActivityRecord& activity);  // empty for other activities
void SignUpForWar(const ActivityRecord& activity);
// Enters the map of a war, by its scene. False when the scene isn't such a map.
bool EnterWarFromPage(int sceneType);
