// Notes for the crash reporter.
#pragma once

#include <string>

#include "game/common/localization.h"

// Sets one of its user values. Only phones have a crash reporter; elsewhere nothing happens.
void SendKeyToCrashReporter(const std::string& key, const TextArg& value);
