// Timers and actions. Timers run in the frame's own time, in the order in which they fall due; actions go on while the
// device sleeps. Neither runs inside the call that started it.
#pragma once

#include <boost/unordered/unordered_flat_map.hpp>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "host/ui/geometry.h"

class Node;

namespace host {

using TimerId = std::int64_t;

class Timers {
 public:
  // Global timers: they outlive windows.
  TimerId Once(double seconds, std::function<void()> function);
  TimerId Every(double seconds, std::function<void()> function);  // 0: every frame
  void Cancel(TimerId id);

  // Timers of a node or window: removed with it, and paused while its window is closed. A key names one timer of the
  // owner; a new one under the same key replaces it.
  void OnceFor(const std::shared_ptr<::Node>& owner, double seconds, const std::string& key,
               std::function<void()> function);
  void CancelFor(const ::Node* owner, const std::string& key);

  void Step(double now);           // runs what is due
  void Wake(const ::Node* owner);  // is back in the scene: its timers that fell due meanwhile run with the next step

 private:
  struct Timer {
    double due;
    double interval = -1;  // below 0: once
    std::weak_ptr<::Node> owner;
    const ::Node* ownerKey = nullptr;
    std::string key;
    std::function<void()> function;
  };
  using Entry = boost::unordered_flat_map<TimerId, Timer>::iterator;

  TimerId Add(Timer timer);
  void Enqueue(double due, TimerId id);
  void Erase(Entry entry);
  void Sweep();

  boost::unordered_flat_map<TimerId, Timer> timers_;
  // A heap by the time at which they fall due. Those that have ended stay in it until then.
  std::vector<std::pair<double, TimerId>> queue_;
  std::unordered_map<const ::Node*, std::vector<TimerId>> waiting_;  // due, but their owners aren't in the scene
  boost::unordered_flat_map<std::pair<const ::Node*, std::string>, TimerId> byKey_;
  TimerId lastId_ = 0;
  std::size_t sweepAt_ = 1000;  // with more timers than this, those whose owners have gone are removed
};

// What moves nodes from frame to frame; see Node::moveTo and Node::tween.
class Actions {
 public:
  void Move(::Node& node, const Point& to, double seconds, std::function<void()> done);
  void Tween(::Node& node, double seconds, std::function<void(double share)> step, std::function<void()> done);
  void Step(double delta);

 private:
  struct Action {
    std::weak_ptr<::Node> node;
    int stops = 0;   // how often the node's actions had been stopped when this one began
    int move = 0;    // the number of the move; 0 for a tween
    Point from, to;  // of a move
    double seconds = 0, passed = 0;
    std::function<void(double share)> step;
    std::function<void()> done;
  };

  void Add(::Node& node, Action action);

  std::vector<Action> actions_;
};

extern int frameRate;  // frames a second

extern Timers timers;      // run after the frame's events
extern Actions actions;    // run after the timers
extern Timers animations;  // ends and marks of animations; run after the actions

}  // namespace host
