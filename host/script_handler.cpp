/*
 * Turns keys into texts with their placeholders filled in, and passes on the screen's safe area.
 */
#include "host/script_handler.h"

#include <charconv>

#include "host/platform.h"
#include "host/ui/window.h"

HostScriptHandler GameScriptHandler;

std::string HostScriptHandler::translate(const std::string& key, const std::vector<std::string>& args) {
  const std::string* found = DataLocal.Find(key);
  const std::string& text = found ? *found : key;
  if (args.empty()) return text;
  // A single pass, so that a placeholder inside an argument stays as it is.
  std::string filled;
  for (std::size_t i = 0; i < text.size(); ++i) {
    std::size_t index = 0;
    const char* end = text.data() + text.size();
    if (text[i] == '{') {
      const auto [rest, error] = std::from_chars(text.data() + i + 1, end, index);
      // With one argument, "{0}" is replaced, while "{1}", "{x}" and an unclosed "{0" stay as
      // written.
      if (error == std::errc() && rest != end && *rest == '}' && index < args.size()) {
        filled += args[index];
        // Stops on the closing brace, which the loop's own increment then passes.
        i = rest - text.data();
        continue;
      }
    }
    filled += text[i];
  }
  return filled;
}

Rect HostScriptHandler::getSafeRect() const { return host::screen.safe; }
