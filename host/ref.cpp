/*
 * Raises the errors of empty references and gives their types readable names.
 */
#include "host/ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <string>

#include "host/config_table.h"
#include "host/type_name.h"

std::string host::NameOf(const std::type_info& type) {
  int status = 0;
  // The demangled name is allocated with malloc, hence std::free; it is null on failure, and the
  // raw name serves instead.
  std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  return name ? name.get() : type.name();
}

void ThrowEmptyRef(const std::type_info& type) {
  if (type == typeid(ConfigRow)) throw MissingRowError("the tables lack a row, probably " + TD.missed);
  throw EmptyRefError("nothing there: an empty reference to " + host::NameOf(type));
}

host::Held::~Held() = default;
