#include "game/common/warnings.h"

#include "host/platform.h"

void Warn(const std::string& text) {
  if (!text.empty()) GlobleFunc.ShowWarningMessageOnMessageLayer(text);
}

void WarnKey(const std::string& key, const std::vector<TextArg>& args) { Warn(tr(key, args)); }
