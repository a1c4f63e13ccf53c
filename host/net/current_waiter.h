// For whoever puts a waiter of his own in place of the current one: that one still has to hear of a refusal.
#pragma once

#include <memory>

namespace host {

class Waiter;
std::shared_ptr<Waiter> GetCurrentWaiter();

}  // namespace host
