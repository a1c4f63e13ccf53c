// The line that tells the player why something can't be done.
#pragma once

#include <string>

#include "game/common/localization.h"

void Warn(const std::string& text);                                            // an empty one shows nothing
void WarnKey(std::string_view key, std::initializer_list<TextArg> args = {});  // translated
