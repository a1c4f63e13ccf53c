// Runs the tasks that have to finish before the player may go on, one after the other. Event 1000 tells the host that
// none is left.
#pragma once

#include <cstddef>
#include <functional>
#include <vector>

class GameLoading {
 public:
  // Calls onFinish exactly once, when its work is done.
  using Task = std::function<void(const std::function<void()>& onFinish)>;

  void addTask(Task worker);
  // Runs the next task. While one is running, that one goes on and the next follows it. False when none is left.
  bool execute();
  void onTaskFinish();
  // The session has ended: the running task and those behind it count as done, and event 1000 isn't posted.
  void Stop();

  std::size_t cursor = 1;        // the task that runs or comes next, from 1
  std::vector<Task> tasks;       // the finished ones too
  std::function<void()> onStop;  // by which the running task drops its work

 private:
  bool isRunning_ = false;
};

extern GameLoading gGameLoading;
