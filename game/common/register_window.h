// How a window makes itself known, in its own .cpp:
//
//   const RegisterWindow<WindowMail> kRegistered(210);
#pragma once

#include "host/ui/window.h"

namespace window_factory {
using Maker = WindowBase* (*)();  // whoever calls it owns the window
void Register(int id, Maker make);
Ref<WindowBase> Create(int id);  // empty when no class serves the ID
bool Has(int id);
}  // namespace window_factory

template <class Window> struct RegisterWindow {
  template <class... Ids> explicit RegisterWindow(Ids... ids) {
    (window_factory::Register(ids, []() -> WindowBase* { return new Window(); }), ...);
  }
};
