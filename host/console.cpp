/*
 * Passes a console line to the listener first, then logs it: appended to a file if one is set, and
 * kept in memory.
 */
#include "host/console.h"

#include <cstdlib>
#include <fstream>

namespace host {

std::deque<std::string> consoleLines;
std::function<void(const std::string&)> onConsole;

void Console(std::string line) {
  if (onConsole) onConsole(line);
  Log(std::move(line));
}

void Log(std::string line) {
  // Looked up once, at the first line logged; later changes to the variable have no effect.
  static const char* const file = std::getenv("GAME_LOG");
  if (file) std::ofstream(file, std::ios::app) << line << "\n";
  Remember(consoleLines, std::move(line));
}

}  // namespace host
