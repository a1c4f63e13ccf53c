// How a window makes itself known, in its own .cpp:
//
//   const RegisterWindow<WindowMail> kRegistered(210);
#pragma once

#include <functional>

#include "host/ui/window.h"

namespace window_factory {
void Register(int id, std::function<Ref<WindowBase>()> create);
Ref<WindowBase> Create(int id);  // empty when no class serves the ID
bool Has(int id);
}  // namespace window_factory

template <class Window> struct RegisterWindow {
  template <class... Ids> explicit RegisterWindow(Ids... ids) {
    (window_factory::Register(ids, [] { return Ref<WindowBase>(MakeRef<Window>()); }), ...);
  }
};
