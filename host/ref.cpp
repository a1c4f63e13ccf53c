#include "host/ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <string>

#include "host/config_table.h"

void ThrowEmptyRef(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> readable(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  const std::string text =
      std::string("nothing there: an empty reference to ") + (readable ? readable.get() : type.name());
  if (type == typeid(ConfigRow)) throw MissingRowError(text);
  throw EmptyRefError(text);
}

host::Held::~Held() = default;
