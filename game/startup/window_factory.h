// The window factory: which class serves which window ID.
//
// A window registers itself in its .cpp:
//
//   const RegisterWindow<WindowMail> kRegistered(210);
#pragma once

#include <functional>

#include "host/window.h"

// Makes the window for an ID; empty for IDs that the game doesn't know. Windows that aren't there yet are stood in for.
Ref<WindowBase> CreateWindowById(int id);

// The short name of a window, such as "mail"; null for IDs that the game doesn't know.
const char* GetWindowName(int id);

namespace window_factory {
void Register(int id, std::function<Ref<WindowBase>()> create);
}

template <class Window> struct RegisterWindow {
  template <class... Ids> explicit RegisterWindow(Ids... ids) {
    (window_factory::Register(ids, [] { return Ref<WindowBase>(MakeRef<Window>()); }), ...);
  }
};
