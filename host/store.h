// The platform's store from the player's side: he pays there, or closes its page.
#pragma once

#include <string>
#include <vector>

namespace host {

struct Store {
  bool isClosedUnpaid = false;                // by the player, the next time that its page opens
  std::vector<std::string> subscribedOrders;  // those of the paid ones that renew themselves
};
extern Store store;

}  // namespace host
