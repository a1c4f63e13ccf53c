// The requests of the login load itself. All its other requests belong to their features.
#pragma once

#include <string>

#include "host/net/records.h"

// The server notes which application a player of an overseas build has.
struct PackageNameRequest {
  static constexpr auto kMessage = "Protocol1170";
  using Reply = EmptyReply;
  std::string bundle_id;
};
