#include "host/console.h"

#include <utility>

namespace host {

std::deque<std::string> consoleLines;
std::function<void(const std::string&)> onConsole;

void Console(std::string line) {
  constexpr std::size_t kKept = 5000;
  if (onConsole) onConsole(line);
  consoleLines.push_back(std::move(line));
  if (consoleLines.size() > kKept) consoleLines.pop_front();
}

}  // namespace host
