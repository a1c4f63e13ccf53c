/*
 * Keeps each request under its own number in open_, which holds the waiter only weakly. However a
 * request ends, Answer erases that number, so a second ending finds nothing to erase and does
 * nothing. The overlay and the watch timer come with the first open request and go with the last
 * answer, which then runs at most one of the two callbacks.
 */
#include "game/startup/async_requests.h"

#include <string>
#include <utility>

#include "host/call.h"
#include "host/console.h"
#include "host/platform.h"

void AsyncRequests::Send(const Request& req, int attempt) {
  if (open_.empty()) {
    GlobleFunc.AddWindowLoding();
    watch_ = host::timers.Every(0, [self = shared_from_this()] { self->FindLost(); });
  }
  const int number = ++last_;
  const auto waiter =
      std::make_shared<host::Waiter>([self = shared_from_this(), number, req, attempt](host::RequestEnd end) {
        self->End(number, req, attempt, end);
      });
  open_[number] = waiter;
  host::Log("open requests: " + std::to_string(open_.size()));
  const host::WaiterScope scope(waiter);
  // As long as somebody holds the callback, it may still come.
  host::Guarded("counted request", req, [self = shared_from_this(), number, waiter] { self->Answer(number); });
}

// It ended without its callback.
void AsyncRequests::End(int number, const Request& req, int attempt, host::RequestEnd end) {
  constexpr int kAttempts = 3;
  const bool isLost = end == host::RequestEnd::kTimedOut;
  if (!open_.contains(number)) return;
  if (isLost && attempt < kAttempts) {
    // The repeat is opened before this number is answered, so open_ can't run empty in between and
    // end the whole batch early.
    Send(req, attempt + 1);
  } else if (isLost) {
    hasLost_ = true;
  }
  Answer(number);
}

void AsyncRequests::Answer(int number) {
  if (open_.erase(number) == 0) return;
  host::Log("open requests: " + std::to_string(open_.size()));
  if (!open_.empty()) return;
  host::timers.Cancel(watch_);
  GlobleFunc.RemoveWindowLoding();
  const Done finish = std::exchange(onFinish_, {}), lost = std::exchange(onLost_, {});
  if (const Done& end = hasLost_ && lost ? lost : finish) end();
}

void AsyncRequests::Drop() {
  onFinish_ = onLost_ = [] {};
  for (const auto& [number, waiter] : std::map(open_)) Answer(number);
}

void AsyncRequests::FindLost() {
  // Answer erases from open_, so the loop walks a copy.
  for (const auto& [number, waiter] : std::map(open_)) {
    if (waiter.expired()) Answer(number);
  }
}
