// The calls from the host into the layer.
//
// Every way into the layer (a callback, an event to one window, a timer, a touch, a reply, a push) is one guarded
// call: an exception only ends that call and is logged, and the next window still gets its event. Inside a call
// handlers may close windows, replace scenes and remove nodes, including their own: removed objects are destroyed
// only after the outermost call has returned.
//
// All calls come from one thread, which also steps the frames. One from another thread isn't made, only logged.
#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace host {

// An exception that ended a call into the layer.
struct Failure {
  std::string where;
  std::string what;
  std::exception_ptr error;

  template <class Error> bool Is() const;
};

extern std::vector<Failure> failures;  // since the last boot; tests and the terminal client read and clear it

// Lives for as long as a call from outside. The outermost one releases the objects that were kept.
class CallScope {
 public:
  CallScope();
  ~CallScope();
  CallScope(const CallScope&) = delete;
  CallScope& operator=(const CallScope&) = delete;
};

// Keeps an object alive until the outermost call has returned.
void KeepUntilReturn(std::shared_ptr<const void> object);

void WriteFailure(std::string_view where, const char* what);  // of the exception that is being handled

void ClaimThread();                          // from now on all calls come from this thread; each frame claims its own
bool IsOnOwnThread(std::string_view where);  // if not, the next frame logs that call

template <class Error> bool Failure::Is() const {
  try {
    if (error) std::rethrow_exception(error);
  } catch (const Error&) {
    return true;
  } catch (...) {
  }
  return false;
}

// Runs a function of the layer. Returns its result, or nothing when an exception ended it.
template <class Function, class... Args> auto Guarded(std::string_view where, Function&& function, Args&&... args) {
  using Result = std::invoke_result_t<Function, Args...>;
  using Outcome = std::conditional_t<std::is_void_v<Result>, bool, std::optional<std::decay_t<Result>>>;
  if (!IsOnOwnThread(where)) return Outcome();
  const CallScope scope;
  try {
    if constexpr (std::is_void_v<Result>) {
      std::invoke(std::forward<Function>(function), std::forward<Args>(args)...);
      return true;
    } else {
      return Outcome(std::invoke(std::forward<Function>(function), std::forward<Args>(args)...));
    }
  } catch (const std::exception& error) {
    WriteFailure(where, error.what());
  } catch (...) {
    WriteFailure(where, "unknown exception");
  }
  return Outcome();
}

// Calls a callback that the layer may not have installed. Returns the fallback if it hasn't.
template <class Result, class... Params, class... Args>
Result Ask(std::string_view where, const std::function<Result(Params...)>& callback,
           std::type_identity_t<Result> fallback, Args&&... args) {
  if (!IsOnOwnThread(where) || !callback) return fallback;  // elsewhere not even a look at the callback is safe
  const auto copy = callback;                               // it may replace itself
  return Guarded(where, copy, std::forward<Args>(args)...).value_or(std::move(fallback));
}

template <class... Params, class... Args>
void Tell(std::string_view where, const std::function<void(Params...)>& callback, Args&&... args) {
  if (!IsOnOwnThread(where) || !callback) return;
  const auto copy = callback;
  Guarded(where, copy, std::forward<Args>(args)...);
}

}  // namespace host
