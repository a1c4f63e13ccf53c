#include "host/ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <string>

void ThrowEmptyRef(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> readable(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                       std::free);
  throw EmptyRefError(std::string("nothing there: an empty reference to ") + (readable ? readable.get() : type.name()));
}

host::Held::~Held() = default;
