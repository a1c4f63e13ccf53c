/*
 * Keeps a table from window IDs to the functions that make the windows, filled by RegisterWindow
 * objects and read by Create and Has.
 */
#include "game/common/register_window.h"

#include <map>
#include <stdexcept>
#include <string>

namespace {

// RegisterWindow objects may be constructed before the globals of this .cpp. A static inside a
// function is made on first use, so the table exists in time.
std::map<int, window_factory::Maker>& All() {
  static std::map<int, window_factory::Maker> makers;
  return makers;
}

}  // namespace

void window_factory::Register(int id, Maker make) {
  // emplace leaves an existing entry alone and reports it, so a second class for an ID is noticed
  // instead of replacing the first.
  if (!All().emplace(id, make).second) throw std::logic_error("two classes for the window " + std::to_string(id));
}

Ref<WindowBase> window_factory::Create(int id) {
  const auto found = All().find(id);
  // The maker returns a bare pointer that the caller owns; the shared_ptr takes it over at once.
  return found == All().end() ? Ref<WindowBase>() : std::shared_ptr<WindowBase>(found->second());
}

bool window_factory::Has(int id) { return All().contains(id); }
