/*
 * Walks a cursor through the login tasks: execute starts the one at the cursor, and its finish
 * callback moves the cursor on and starts the next, until none is left.
 */
#include "game/startup/game_loading.h"

#include <utility>

#include "host/event.h"

GameLoading gGameLoading;

void GameLoading::addTask(Task worker) { tasks.push_back(std::move(worker)); }

bool GameLoading::execute() {
  if (isRunning_) return true;
  if (cursor > tasks.size()) return false;
  isRunning_ = true;
  const Task task = tasks[cursor - 1];  // it may add others
  task([] { gGameLoading.onTaskFinish(); });
  return true;
}

void GameLoading::Stop() {
  // onStop is emptied before it is called, so it can't run twice.
  if (const auto stop = std::exchange(onStop, nullptr)) stop();
  isRunning_ = false;
  cursor = tasks.size() + 1;
}

void GameLoading::onTaskFinish() {
  isRunning_ = false;
  ++cursor;
  if (!execute()) EventManager.PushEvent(EVENT_TYPE::e_event_login_load_done);
}
