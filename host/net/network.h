// The connection to the server: requests with their overlays, replies, refusals and pushes.
//
// The login load counts answers, yet the request functions of the features call back only on success. So each request
// remembers the waiter that was current when it was sent: its reply runs with that waiter current again, chains inherit
// it, and a refusal, a time-out or an undecodable reply completes the waiter.
#pragma once

#include <algorithm>
#include <concepts>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "host/net/codec.h"
#include "host/net/deed.h"
#include "host/script_handler.h"

namespace host {

inline constexpr char kGarbled[] = "garbled: ";  // how the console tells of such an answer

// How a request came to its end. One that is held back (see deed.h) counts as refused. After kTimedOut and kUnreadable,
// the server may have done what was asked all the same.
enum class RequestEnd { kAnswered, kRefused, kTimedOut, kUnreadable };

// Waits for an answer. Completes once, however often it is asked to.
class Waiter {
 public:
  // What it calls may take the RequestEnd.
  explicit Waiter(std::function<void(RequestEnd)> onComplete) : onComplete_(std::move(onComplete)) {}
  explicit Waiter(std::function<void()> onComplete) {
    if (onComplete) onComplete_ = [call = std::move(onComplete)](RequestEnd) { call(); };
  }
  void Complete(RequestEnd end = RequestEnd::kAnswered);
  void Drop() { onComplete_ = nullptr; }  // nobody waits any more

 private:
  std::function<void(RequestEnd)> onComplete_;
};

// Makes a waiter the current one for the requests that are sent in its scope.
class WaiterScope {
 public:
  explicit WaiterScope(std::shared_ptr<Waiter> waiter);
  ~WaiterScope();
  WaiterScope(const WaiterScope&) = delete;
  WaiterScope& operator=(const WaiterScope&) = delete;

 private:
  std::shared_ptr<Waiter> before_;
};

void CompleteCurrentWaiter(RequestEnd end);  // for a request without a readable answer

// True while any busy overlay lies over the screen.
bool IsBusy();
int CountRequestOverlays();
bool HasOutstanding();  // an answer or push is on its way

constexpr double kRequestTimeout = 30;  // seconds

void StepNetwork();  // delivers what has arrived, in order
void EndSession();   // the server still gets the requests, but its answers and pushes are dropped
void ResetNetwork();

}  // namespace host

namespace network_detail {

template <class Request> std::vector<host::Deed> GetDeeds(const Request& request) {
  if constexpr (requires { request.Once(); }) {
    return host::ListDeeds(request.Once());
  } else {
    return {};
  }
}

// The part that needs no type, so that it is compiled once. The callback gets a record of the reply's table, or null.
bool Send(ServerRequest request, std::vector<host::Deed> deeds, const host::RecordTable& reply,
          std::function<void(void* reply)> callback, bool overlay);

// What a request's callback takes. Where it could take more than one of these, the first one counts.
template <class Request, class Callback, class Reply = typename Request::Reply>
using CallbackType = std::conditional_t<
    std::invocable<Callback&, Reply&>, std::function<void(Reply&)>,
    std::conditional_t<std::invocable<Callback&>, std::function<void()>, std::function<void(Reply*)>>>;

template <class Request, class... Taken>
bool Send(const Request& request, std::function<void(Taken...)> callback, bool overlay) {
  using Reply = typename Request::Reply;
  std::function<void(void*)> take;
  if (callback) {
    take = [callback = std::move(callback)](void* reply) {
      if constexpr (std::invocable<decltype(callback), Reply*>) {
        callback(static_cast<Reply*>(reply));
      } else if constexpr (sizeof...(Taken) == 0) {
        callback();
      } else if (reply) {
        callback(*static_cast<Reply*>(reply));
      }
    };
  }
  return Send({Request::kMessage, MessageCodec::Encode(request)}, GetDeeds(request), host::TableOf<Reply>(),
              std::move(take), overlay);
}

}  // namespace network_detail

// Whether such a request would be held back: one about the same deed is under way.
template <class Request> bool IsUnderWay(const Request& request) {
  const auto deeds = network_detail::GetDeeds(request);
  return std::any_of(deeds.begin(), deeds.end(), host::DeedsUnderWay::Has);
}

// Sends a request under a busy overlay. Its callback says by its parameter when it is called:
//
//   SendRequest(request, [](const MailReply& reply) { ... });  // a reply has come; MailReply& may take its parts
//   SendRequest(request, callback);                            // std::function<void()>: answered, whatever it says
//   SendRequest(request, IfRead(callback));                    // the same, but only if the answer can be read
//   SendRequest(request, [](const MailReply* reply) { ... });  // answered, with null when it can't be read
//
// None is called after a refusal. False when the request was held back: see deed.h.
template <class Request, class Callback = std::function<void()>>
bool SendRequest(const Request& request, Callback callback = {}) {
  return network_detail::Send(request, network_detail::CallbackType<Request, Callback>(std::move(callback)), true);
}

inline auto IfRead(std::function<void()> callback) {
  return [callback = std::move(callback)](const auto&) {
    if (callback) callback();
  };
}

// The same without an overlay: the player can tap again before the answer comes. So a request that pays, gives or
// changes something needs Once() here: see deed.h.
template <class Request, class Callback = std::function<void()>>
bool SendRequestQuietly(const Request& request, Callback callback = {}) {
  return network_detail::Send(request, network_detail::CallbackType<Request, Callback>(std::move(callback)), false);
}
