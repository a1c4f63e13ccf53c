#include "game/common/crash_report.h"

#include "host/platform.h"

// Hands over only the text held in the TextArg.
void SendKeyToCrashReporter(const std::string& key, const TextArg& value) {
  if (PlatformHelper.IsPhone()) CrashReporter.setUserValue(key, value.text);
}
