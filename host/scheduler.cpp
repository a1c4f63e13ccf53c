#include "host/scheduler.h"

#include <algorithm>
#include <utility>

#include "host/call.h"
#include "host/clock.h"
#include "host/node.h"

namespace host {

Timers timers;
Timers animations;

TimerId Timers::Add(Timer timer) {
  timer.id = ++lastId_;
  timers_.push_back(std::move(timer));
  return lastId_;
}

TimerId Timers::Once(double seconds, std::function<void()> function) {
  return Add({0, clocks.frameTime + seconds, -1, {}, nullptr, {}, std::move(function)});
}

TimerId Timers::Every(double seconds, std::function<void()> function) {
  return Add({0, clocks.frameTime + seconds, seconds, {}, nullptr, {}, std::move(function)});
}

void Timers::Cancel(TimerId id) {
  std::erase_if(timers_, [id](const Timer& timer) { return timer.id == id; });
}

void Timers::OnceFor(const std::shared_ptr<::Node>& owner, double seconds, const std::string& key,
                     std::function<void()> function) {
  if (!key.empty()) CancelFor(owner.get(), key);
  Add({0, clocks.frameTime + seconds, -1, owner, owner.get(), key, std::move(function)});
}

void Timers::CancelFor(const ::Node* owner, const std::string& key) {
  std::erase_if(timers_, [&](const Timer& timer) { return timer.ownerKey == owner && timer.key == key; });
}

void Timers::Step(double now) {
  std::erase_if(timers_, [](const Timer& timer) { return timer.ownerKey && timer.owner.expired(); });
  // What the functions start is for a later frame; what they cancel must not run any more.
  constexpr double kRounding = 1e-9;
  std::vector<std::pair<double, TimerId>> due;
  for (const Timer& timer : timers_) {
    if (timer.due <= now + kRounding) due.emplace_back(timer.due, timer.id);
  }
  std::sort(due.begin(), due.end());
  for (const auto& [when, id] : due) {
    const auto found = std::find_if(timers_.begin(), timers_.end(), [id = id](const Timer& t) { return t.id == id; });
    if (found == timers_.end()) continue;
    const auto owner = found->owner.lock();
    if (found->ownerKey && (!owner || owner->IsStopped())) continue;
    const auto function = found->function;
    if (found->interval < 0) {
      timers_.erase(found);
    } else {
      // A long frame doesn't make up for missed turns.
      found->due = std::max(found->due + found->interval, now);
    }
    Guarded("timer", function);
  }
}

}  // namespace host
