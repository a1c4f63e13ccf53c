// The platform's store from the player's side: he pays there, or closes its page.
#pragma once

#include <string>
#include <vector>

namespace host {

struct Store {
  bool isClosedUnpaid = false;                // the player closes the page, the next time that it opens
  std::vector<std::string> subscribedOrders;  // the paid orders that renew themselves
};
extern Store store;

}  // namespace host
