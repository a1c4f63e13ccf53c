#include "host/ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <string>

void ThrowEmptyRef(const char* typeName) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> readable(abi::__cxa_demangle(typeName, nullptr, nullptr, &status),
                                                       std::free);
  throw EmptyRefError(std::string("nothing there: an empty reference to ") + (readable ? readable.get() : typeName));
}

host::Held::~Held() = default;
