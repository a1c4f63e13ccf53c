#include "game/common/register_window.h"

#include <map>
#include <stdexcept>
#include <string>

namespace {

using Creators = std::map<int, std::function<Ref<WindowBase>()>>;

Creators& All() {
  static Creators creators;
  return creators;
}

}  // namespace

void window_factory::Register(int id, std::function<Ref<WindowBase>()> create) {
  if (!All().emplace(id, std::move(create)).second) {
    throw std::logic_error("two classes for the window " + std::to_string(id));
  }
}

Ref<WindowBase> window_factory::Create(int id) {
  const auto found = All().find(id);
  return found == All().end() ? Ref<WindowBase>() : found->second();
}

bool window_factory::Has(int id) { return All().contains(id); }
