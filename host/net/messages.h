// The messages between game and server, by the records that travel in them.
#pragma once

#include <string>
#include <string_view>

namespace host {

// The record of a request, such as "ShopBuyRequest"; the message itself when no record is known for it.
std::string GetRequestName(std::string_view message);

}  // namespace host
