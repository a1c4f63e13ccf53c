#include "host/console.h"

namespace host {

std::deque<std::string> consoleLines;
std::function<void(const std::string&)> onConsole;

void Console(std::string line) {
  if (onConsole) onConsole(line);
  Log(std::move(line));
}

void Log(std::string line) { Remember(consoleLines, std::move(line)); }

}  // namespace host
