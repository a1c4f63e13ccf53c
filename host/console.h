// The console: plain lines, kept so that they can be read back.
#pragma once

#include <deque>
#include <functional>
#include <string>

namespace host {

void Console(std::string line);

extern std::deque<std::string> consoleLines;                    // the latest ones
extern std::function<void(const std::string& line)> onConsole;  // the program prints them here when asked to

}  // namespace host
