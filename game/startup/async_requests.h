// Many requests at once, and one call when all have been answered.
//
// Whatever ends a request counts as its answer: its callback, a refusal, a time-out, an unreadable reply, or that
// nothing is left to call back. One busy overlay lies over all of them.
#pragma once

#include <functional>
#include <map>
#include <memory>

#include "host/net/network.h"
#include "host/scheduler.h"

class AsyncRequests : public std::enable_shared_from_this<AsyncRequests> {
 public:
  using Done = std::function<void()>;

  explicit AsyncRequests(Done onFinish) : onFinish_(std::move(onFinish)) {}

  // Counts and starts a request, which gets its completion callback. Requests may start others before they complete.
  void doAsyncRequest(const std::function<void(Done)>& req);

 private:
  void Answer(int number);
  void FindLost();

  std::map<int, std::weak_ptr<host::Waiter>> open_;  // by the order of sending
  int last_ = 0;
  host::TimerId watch_ = 0;
  Done onFinish_;  // empty once it was called
};
