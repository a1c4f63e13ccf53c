/*
 * Runs delayed callbacks and moves nodes from frame to frame. A timer's record lies in a map by
 * ID, and a heap orders the IDs by due time; Step takes off what is due, looks each ID up, and
 * parks it in waiting_ if its owner is stopped, until Wake queues it again. Cancelling leaves the
 * ID in the heap or the parking list, to be skipped or swept later. Actions are a plain list that
 * Step advances and compacts in place, with the node's counters telling which still hold.
 */
#include "host/scheduler.h"

#include <algorithm>
#include <utility>

#include "host/call.h"
#include "host/clock.h"
#include "host/type_name.h"
#include "host/ui/node.h"

namespace host {

int frameRate = 60;

Timers timers;
Actions actions;
Timers animations;

// ---- Timers ----

TimerId Timers::Add(Timer timer) {
  const double due = timer.due;
  timers_.emplace(++lastId_, std::move(timer));
  Enqueue(due, lastId_);
  return lastId_;
}

void Timers::Enqueue(double due, TimerId id) {
  // std::greater puts the earliest at the front; at equal times the pair compares the IDs, so the
  // timer started first runs first.
  queue_.emplace_back(due, id);
  std::ranges::push_heap(queue_, std::greater());
}

void Timers::Erase(Entry entry) {
  const Timer& timer = entry->second;
  const auto named = timer.key.empty() ? byKey_.end() : byKey_.find({timer.ownerKey, timer.key});
  if (named != byKey_.end() && named->second == entry->first) byKey_.erase(named);
  timers_.erase(entry);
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
  // An empty key names nothing: such timers of one owner run side by side, and CancelFor can't
  // reach them.
  if (!key.empty()) CancelFor(owner.get(), key);
  const TimerId id =
      Add({.due = clocks.frameTime + seconds,
           .owner = owner,
           .ownerKey = owner.get(),
           .key = key,
           .function = std::move(function)});
  if (!key.empty()) byKey_[{owner.get(), key}] = id;
}

void Timers::CancelFor(const ::Node* owner, const std::string& key) {
  if (const auto found = byKey_.find({owner, key}); found != byKey_.end()) Cancel(found->second);
}

void Timers::Wake(const ::Node* owner) {
  const auto found = waiting_.find(owner);
  if (found == waiting_.end()) return;
  for (const TimerId id : found->second) {
    if (const auto timer = timers_.find(id); timer != timers_.end()) Enqueue(timer->second.due, id);
  }
  waiting_.erase(found);
}

void Timers::Sweep() {
  std::vector<TimerId> lost;
  for (const auto& [id, timer] : timers_) {
    if (timer.ownerKey && timer.owner.expired()) lost.push_back(id);
  }
  for (const TimerId id : lost) Cancel(id);
  std::erase_if(queue_, [this](const auto& next) { return !timers_.contains(next.second); });
  // Removing entries from the middle breaks the heap order that pop_heap in Step relies on.
  std::ranges::make_heap(queue_, std::greater());
  for (auto owner = waiting_.begin(); owner != waiting_.end();) {
    std::erase_if(owner->second, [this](TimerId id) { return !timers_.contains(id); });
    owner = owner->second.empty() ? waiting_.erase(owner) : std::next(owner);
  }
  // Doubling keeps sweeps rare: with 3000 timers left the next comes above 6000, with 400 left
  // above 1000.
  sweepAt_ = std::max<std::size_t>(1000, 2 * timers_.size());
}

void Timers::Step(double now) {
  constexpr double kRounding = 1e-9;
  if (std::max(timers_.size(), queue_.size()) > sweepAt_) Sweep();
  // Timers that the functions start are for a later frame; those that they cancel must not run any more.
  std::vector<std::pair<double, TimerId>> due;
  while (!queue_.empty() && queue_.front().first <= now + kRounding) {
    due.push_back(queue_.front());
    std::ranges::pop_heap(queue_, std::greater());
    queue_.pop_back();
  }
  for (const auto& [when, id] : due) {
    const auto found = timers_.find(id);
    if (found == timers_.end()) continue;
    Timer& timer = found->second;
    const auto owner = timer.owner.lock();
    if (timer.ownerKey && !owner) {
      Erase(found);
      continue;
    }
    if (owner && owner->IsStopped()) {
      waiting_[owner.get()].push_back(id);
      owner->NoteWaitingTimers();
      continue;
    }
    // Held locally, since the function may start or cancel timers, its own included, and so move
    // or erase the record. A one-time timer is erased first, which leaves its key free for the
    // function to use again.
    const auto function = timer.interval < 0 ? std::move(timer.function) : timer.function;
    if (timer.interval < 0) {
      Erase(found);
    } else {
      // Turns missed in a long frame aren't made up for.
      timer.due = std::max(timer.due + timer.interval, now);
      // Due at 5 with an interval of 1, it is next due at 6, or at 8.5 if this step came only
      // then. Even so it waits for the next step, as this one's batch is already taken.
      Enqueue(timer.due, id);
    }
    const CallScope scope;
    try {
      function();
    } catch (...) {  // any feature may have set it: the type of a lambda tells where
      Guarded("timer of " + NameOf(function.target_type()), [] { throw; });
    }
  }
}

// ---- Actions ----

void Actions::Add(::Node& node, Action action) {
  action.node = node.weak_from_this();
  action.stops = node.actions_;
  actions_.push_back(std::move(action));
}

void Actions::Move(::Node& node, const Point& to, double seconds, std::function<void()> done) {
  // The new number outdates the node's earlier move, which then ends without its done. Tweens keep
  // 0, so they run beside it and each other.
  Add(node, {.move = ++node.move_, .from = node.getPosition(), .to = to, .seconds = seconds, .done = std::move(done)});
}

void Actions::Tween(::Node& node, double seconds, std::function<void(double share)> step, std::function<void()> done) {
  Add(node, {.seconds = seconds, .step = std::move(step), .done = std::move(done)});
}

void Actions::Step(double delta) {
  constexpr double kRounding = 1e-9;
  // Actions that begin meanwhile are for the next frame; those that have ended are removed after the others have run.
  const std::size_t count = actions_.size();
  std::size_t kept = 0;
  const auto keep = [&](std::size_t i) {
    // Survivors close up in order: if the second of three ends, the third swaps into its place and
    // the last slot is erased.
    if (i != kept) std::swap(actions_[kept], actions_[i]);
    ++kept;
  };
  for (std::size_t i = 0; i < count; ++i) {
    const auto node = actions_[i].node.lock();
    const auto hasEnded = [&] {
      const Action& action = actions_[i];
      return action.stops != node->actions_ || (action.move != 0 && action.move != node->move_);
    };
    if (!node || hasEnded()) continue;
    if (node->IsStopped()) {
      keep(i);
      continue;
    }
    Action& action = actions_[i];
    action.passed += delta;
    // Zero seconds are over at once, which avoids dividing by zero below; the negated test also
    // ends an action whose times are NaN.
    const bool isOver = !(action.passed + kRounding < action.seconds);
    const double share = isOver ? 1 : action.passed / action.seconds;
    if (action.move != 0) {
      const Point &from = action.from, &to = action.to;
      node->setPosition(isOver ? to : Point{from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share});
    } else {
      host::Tell("tween", action.step, share);  // may start others, which moves the list
    }
    if (!isOver) {
      keep(i);
    } else if (!hasEnded()) {
      // Not reached if the step has stopped the node's actions. The function is copied because
      // running it may grow the list and move the original.
      host::Tell("action", std::function(actions_[i].done));
    }
  }
  actions_.erase(
      actions_.begin() + static_cast<std::ptrdiff_t>(kept), actions_.begin() + static_cast<std::ptrdiff_t>(count));
}

}  // namespace host
