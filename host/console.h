// The console: plain lines, kept so that they can be read back. The environment variable GAME_LOG names a file that
// gets them, too.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>

namespace host {

// Keeps what the host has said, shown or sent, so that it can be read back. The oldest entries are dropped.
template <class T> void Remember(std::deque<T>& entries, std::type_identity_t<T> entry) {
  constexpr std::size_t kKept = 5000;
  entries.push_back(std::move(entry));
  if (entries.size() > kKept) entries.pop_front();
}

void Console(std::string line);  // what a player or a developer should know
void Log(std::string line);      // the usual course of things: only kept

extern std::deque<std::string> consoleLines;                    // the latest ones
extern std::function<void(const std::string& line)> onConsole;  // hears all but the log

}  // namespace host
