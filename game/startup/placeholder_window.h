// Stands in for windows whose content isn't ours: it shows its ID and name, and keeps the parameter that it was opened
// with. When it closes, it runs the callback in the parameter for which the caller waits.
#pragma once

#include <functional>
#include <typeinfo>

#include "host/ui/window.h"

Ref<WindowBase> MakePlaceholderWindow(int id);

// Tells which callback of a parameter record callers wait for:
//
//   const PlaceholderCallback<OffLineParam> kWaited(&OffLineParam::callBack);
namespace placeholder_window {
void Register(const std::type_info& type, std::function<std::function<void()>(void*)> callback);
}

template <class Param> struct PlaceholderCallback {
  explicit PlaceholderCallback(std::function<void()> Param::*member) {
    placeholder_window::Register(typeid(Param), [member](void* param) { return static_cast<Param*>(param)->*member; });
  }
};
