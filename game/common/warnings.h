// The line that tells the player why something doesn't go.
#pragma once

#include <string>
#include <vector>

#include "game/common/localization.h"

void Warn(const std::string& text);                                           // an empty one shows nothing
void WarnKey(const std::string& key, const std::vector<TextArg>& args = {});  // translated
