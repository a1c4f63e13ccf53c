#include "game/startup/async_requests.h"

#include <string>
#include <utility>

#include "host/call.h"
#include "host/console.h"
#include "host/platform.h"

void AsyncRequests::doAsyncRequest(const std::function<void(Done)>& req) {
  if (open_.empty()) {
    GlobleFunc.AddWindowLoding();
    watch_ = host::timers.Every(0, [self = shared_from_this()] { self->FindLost(); });
  }
  const int number = ++last_;
  const auto waiter = std::make_shared<host::Waiter>([self = shared_from_this(), number] { self->Answer(number); });
  open_[number] = waiter;
  host::Console("open requests: " + std::to_string(open_.size()));
  const host::WaiterScope scope(waiter);
  host::Guarded("counted request", req, [waiter] { waiter->Complete(); });
}

void AsyncRequests::Answer(int number) {
  if (open_.erase(number) == 0) return;
  host::Console("open requests: " + std::to_string(open_.size()));
  if (!open_.empty()) return;
  host::timers.Cancel(watch_);
  GlobleFunc.RemoveWindowLoding();
  if (const Done finish = std::exchange(onFinish_, {})) finish();
}

void AsyncRequests::FindLost() {
  for (const auto& [number, waiter] : std::map(open_)) {
    if (waiter.expired()) Answer(number);
  }
}
