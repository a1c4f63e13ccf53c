// Timers. They run in the frame's own time, in the order in which they fall due, and never inside the call that
// started them.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>

class Node;

namespace host {

using TimerId = std::int64_t;

class Timers {
 public:
  // Global timers: they outlive windows.
  TimerId Once(double seconds, std::function<void()> function);
  TimerId Every(double seconds, std::function<void()> function);  // 0: every frame
  void Cancel(TimerId id);

  // Timers of a node or window: gone with it, and standing still while its window is closed. A key names one timer of
  // the owner; a new one under the same key replaces it.
  void OnceFor(const std::shared_ptr<::Node>& owner, double seconds, const std::string& key,
               std::function<void()> function);
  void CancelFor(const ::Node* owner, const std::string& key);

  void Step(double now);  // runs what is due

 private:
  struct Timer {
    double due;
    double interval = -1;  // below 0: once
    std::weak_ptr<::Node> owner;
    const ::Node* ownerKey = nullptr;
    std::string key;
    std::function<void()> function;
  };
  using Entry = std::map<TimerId, Timer>::iterator;

  TimerId Add(Timer timer);
  Entry Erase(Entry entry);

  std::map<TimerId, Timer> timers_;  // in the order in which they were started
  std::map<std::pair<const ::Node*, std::string>, TimerId> byKey_;
  TimerId lastId_ = 0;
};

extern Timers timers;      // run after the frame's events
extern Timers animations;  // ends and marks of animations, behind the timers

}  // namespace host
