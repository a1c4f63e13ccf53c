#include "host/ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <string>

#include "host/config_table.h"
#include "host/type_name.h"

std::string host::NameOf(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  return name ? name.get() : type.name();
}

void ThrowEmptyRef(const std::type_info& type) {
  const std::string text = "nothing there: an empty reference to " + host::NameOf(type);
  if (type == typeid(ConfigRow)) throw MissingRowError(text + "; not found last: " + TD.missed);
  throw EmptyRefError(text);
}

host::Held::~Held() = default;
