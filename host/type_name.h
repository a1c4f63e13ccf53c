// What a type is called in the code, for messages about errors.
#pragma once

#include <string>
#include <typeinfo>

namespace host {

std::string NameOf(const std::type_info& type);

}  // namespace host
