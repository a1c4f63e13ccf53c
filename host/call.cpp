#include "host/call.h"

#include <atomic>
#include <mutex>
#include <utility>

#include "host/console.h"

namespace host {

std::vector<Failure> failures;

namespace {

int depth = 0;
std::vector<std::shared_ptr<const void>> kept;

// Numbers, because the system gives the ID of a thread that has ended to the next one.
std::atomic<int> threads = 0;
thread_local const int thisThread = ++threads;
std::atomic<int> ownThread = thisThread;

std::mutex strayMutex;
std::vector<std::string> strayCalls;

}  // namespace

CallScope::CallScope() { ++depth; }

CallScope::~CallScope() {
  if (depth > 1) {
    --depth;
    return;
  }
  // Destroying one object may add others to the list.
  while (!kept.empty()) std::exchange(kept, {}).clear();
  --depth;
}

void KeepUntilReturn(std::shared_ptr<const void> object) {
  if (depth > 0) kept.push_back(std::move(object));
}

void WriteFailure(std::string_view where, const char* what) {
  constexpr std::size_t kKept = 5000;  // at least; the oldest go in blocks, because it is a vector
  if (failures.size() >= 2 * kKept) failures.erase(failures.begin(), failures.begin() + kKept);
  failures.push_back({std::string(where), what, std::current_exception()});
  Console("error in " + std::string(where) + ": " + what);
}

void ClaimThread() {
  ownThread = thisThread;
  std::unique_lock lock(strayMutex);
  const auto calls = std::exchange(strayCalls, {});
  lock.unlock();
  for (const std::string& where : calls) WriteFailure(where, "called from another thread, so nothing was done");
}

bool IsOnOwnThread(std::string_view where) {
  if (thisThread == ownThread) return true;
  const std::lock_guard lock(strayMutex);
  strayCalls.emplace_back(where);
  return false;
}

}  // namespace host
