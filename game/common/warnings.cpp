/*
 * Sends warnings to the host's message layer; WarnKey translates first, then shares Warn's check
 * for empty texts.
 */
#include "game/common/warnings.h"

#include "host/platform.h"

void Warn(const std::string& text) {
  if (!text.empty()) GlobleFunc.ShowWarningMessageOnMessageLayer(text);
}

void WarnKey(std::string_view key, std::initializer_list<TextArg> args) { Warn(tr(key, args)); }
