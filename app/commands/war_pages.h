// The wars that run as activities. Their pages have no content: these stand in for what such a page tells and offers.
#pragma once

#include <string>

struct ActivityRecord;

std::string DescribeWarPage(const ActivityRecord& activity);  // empty for other activities
void SignUpForWar(const ActivityRecord& activity);
// Into the map of a war, by its scene. False when the scene is no such map.
bool EnterWarFromPage(int sceneType);
