// Many requests at once, and one call when all have been answered.
//
// Whatever ends a request counts as its answer: its callback, a refusal, an unreadable reply, or that nothing is left
// to call back. Only after a time-out it is sent again. One busy overlay lies over all of them.
#pragma once

#include <functional>
#include <map>
#include <memory>

#include "host/net/network.h"
#include "host/scheduler.h"

class AsyncRequests : public std::enable_shared_from_this<AsyncRequests> {
 public:
  using Done = std::function<void()>;
  using Request = std::function<void(Done)>;

  // onLost runs instead of onFinish when the answer to one of them has been lost three times.
  explicit AsyncRequests(Done onFinish, Done onLost = {})
      : onFinish_(std::move(onFinish)), onLost_(std::move(onLost)) {}

  // Counts and starts a request, which gets its completion callback. Requests may start others before they complete. As
  // it may run again later, it holds what it needs by value.
  void doAsyncRequest(const Request& req) { Send(req, 1); }
  void Drop();  // nobody waits for them any more: neither onFinish nor onLost will run

 private:
  void Send(const Request& req, int attempt);
  void End(int number, const Request& req, int attempt, host::RequestEnd end);
  void Answer(int number);
  void FindLost();

  std::map<int, std::weak_ptr<host::Waiter>> open_;  // by the order of sending
  int last_ = 0;
  host::TimerId watch_ = 0;
  Done onFinish_, onLost_;  // empty once one of them was called
  bool hasLost_ = false;
};
