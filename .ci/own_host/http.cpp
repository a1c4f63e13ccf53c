// The web answers on a thread of its own, so its answers wait for the next frame.
#include <map>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "host/call.h"
#include "host/platform.h"

namespace {

std::map<int, std::function<void(const HttpResponse&)>> asked;  // only the frames' thread may touch the callbacks
// Never destroyed, because a thread may still answer while the program ends.
auto& mutex = *new std::mutex();
auto& come = *new std::vector<std::pair<int, HttpResponse>>();  // behind the lock

}  // namespace

void host::HttpGet(const std::string&, const std::vector<std::string>&, double,
                   std::function<void(const HttpResponse&)> callback) {
  static int last = 0;
  asked[++last] = std::move(callback);
  std::thread([number = last] {
    const std::lock_guard lock(mutex);
    come.emplace_back(number, HttpResponse());  // there is none
  }).detach();
}

void host::StepHttp() {
  std::unique_lock lock(mutex);
  const auto answers = std::exchange(come, {});
  lock.unlock();
  for (const auto& [number, response] : answers) {
    if (const auto callback = asked.extract(number)) Tell("web answer", callback.mapped(), response);
  }
}

bool host::IsHttpBusy() { return !asked.empty(); }
void host::ResetHttp() { asked.clear(); }
