// The modules of the layer, in the order in which they start. What a module needs at its start, at each login and from
// the server's pushes is listed here and nowhere else.
#pragma once

#include <string_view>
#include <vector>

struct Module {
  const char* name;
  void (*start)();  // a fresh global table
  void (*clear)();  // before each login
  void (*push)(int msgType, int msgId, std::string_view data, int state);
};

const std::vector<Module>& GetModules();

// Hands a push to every module that takes pushes: each knows its own message numbers, and the login push is for
// several. The console tells of a number that none of them takes, once.
void DispatchPush(int msgType, int msgId, std::string_view data, int state);
