// The requests that the HUD and the resource bar send themselves.
#pragma once

#include <optional>

#include "host/net/deed.h"
#include "host/net/records.h"

// Claims what the alliance's headquarters in the city hold.
struct ArmyGroupResourceReply {
  std::optional<TRBBuilding> building;
};
struct ArmyGroupResourceRequest {
  static constexpr auto kMessage = "Protocol1213";
  using Reply = ArmyGroupResourceReply;

  host::Deed Once() const { return host::Deed("headquarters output"); }
};
