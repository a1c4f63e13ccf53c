// For code that replaces the current waiter with its own: the previous one still has to be told of a refusal.
#pragma once

#include <memory>

namespace host {

class Waiter;
std::shared_ptr<Waiter> GetCurrentWaiter();

}  // namespace host
