#include "host/scheduler.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "host/call.h"
#include "host/clock.h"
#include "host/ui/node.h"

namespace host {

Timers timers;
Timers animations;

TimerId Timers::Add(Timer timer) {
  timers_.emplace(++lastId_, std::move(timer));
  return lastId_;
}

Timers::Entry Timers::Erase(Entry entry) {
  const Timer& timer = entry->second;
  const auto named = timer.key.empty() ? byKey_.end() : byKey_.find({timer.ownerKey, timer.key});
  if (named != byKey_.end() && named->second == entry->first) byKey_.erase(named);
  return timers_.erase(entry);
}

TimerId Timers::Once(double seconds, std::function<void()> function) {
  return Add({.due = clocks.frameTime + seconds, .function = std::move(function)});
}

TimerId Timers::Every(double seconds, std::function<void()> function) {
  return Add({.due = clocks.frameTime + seconds, .interval = seconds, .function = std::move(function)});
}

void Timers::Cancel(TimerId id) {
  if (const auto found = timers_.find(id); found != timers_.end()) Erase(found);
}

void Timers::OnceFor(const std::shared_ptr<::Node>& owner, double seconds, const std::string& key,
                     std::function<void()> function) {
  if (!key.empty()) CancelFor(owner.get(), key);
  const TimerId id = Add({.due = clocks.frameTime + seconds,
                          .owner = owner,
                          .ownerKey = owner.get(),
                          .key = key,
                          .function = std::move(function)});
  if (!key.empty()) byKey_[{owner.get(), key}] = id;
}

void Timers::CancelFor(const ::Node* owner, const std::string& key) {
  if (const auto found = byKey_.find({owner, key}); found != byKey_.end()) Cancel(found->second);
}

void Timers::Step(double now) {
  // What the functions start is for a later frame; what they cancel must not run any more.
  constexpr double kRounding = 1e-9;
  std::vector<std::pair<double, TimerId>> due;
  for (auto entry = timers_.begin(); entry != timers_.end();) {
    const Timer& timer = entry->second;
    if (timer.ownerKey && timer.owner.expired()) {
      entry = Erase(entry);
      continue;
    }
    if (timer.due <= now + kRounding) due.emplace_back(timer.due, entry->first);
    ++entry;
  }
  std::sort(due.begin(), due.end());
  for (const auto& [when, id] : due) {
    const auto found = timers_.find(id);
    if (found == timers_.end()) continue;
    Timer& timer = found->second;
    const auto owner = timer.owner.lock();
    if (timer.ownerKey && (!owner || owner->IsStopped())) continue;
    const auto function = timer.function;
    if (timer.interval < 0) {
      Erase(found);
    } else {
      // A long frame doesn't make up for missed turns.
      timer.due = std::max(timer.due + timer.interval, now);
    }
    Guarded("timer", function);
  }
}

}  // namespace host
