/*
 * Turns printf-style arguments into one string, puts the level's letter in front and hands it to
 * the host's log, or to its console from kError up; error then throws the same text.
 */
#include "game/common/logger.h"

#include <cstdarg>
#include <cstdio>

#include "host/console.h"

Logger logger;

namespace {

std::string Format(const char* format, va_list args) {
  va_list again;
  // Measuring the length uses up args, so the second pass, which writes the text, needs a copy
  // made before it.
  va_copy(again, args);
  std::string text(std::vsnprintf(nullptr, 0, format, args), '\0');
  std::vsnprintf(text.data(), text.size() + 1, format, again);
  va_end(again);
  return text;
}

}  // namespace

// The level is an index into "DIE", so the letters must stay in the order of the enum: kInfo,
// which is 1, gives "[I] ".
void Logger::Write(Level level, const std::string& message) const {
  if (level < threshold) return;
  (level < kError ? host::Log : host::Console)(std::string("[") + "DIE"[level] + "] " + message);
}

void Logger::debug(const char* format, ...) const {
  // Write would drop the message anyway; asking first saves the formatting.
  if (threshold > kDebug) return;
  va_list args;
  va_start(args, format);
  Write(kDebug, Format(format, args));
  va_end(args);
}

void Logger::info(const char* format, ...) const {
  va_list args;
  va_start(args, format);
  Write(kInfo, Format(format, args));
  va_end(args);
}

void Logger::error(const char* format, ...) const {
  va_list args;
  va_start(args, format);
  const std::string message = Format(format, args);
  // Has to come before the throw, which leaves the function.
  va_end(args);
  Write(kError, message);
  throw LoggedError(message);
}
