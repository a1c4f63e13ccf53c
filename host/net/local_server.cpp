/*
 * Answers requests by the rule registered for their message, and keeps two queues: pushes waiting
 * to be fetched, and work planned for a later server time. Handle turns a rule into a reply, a
 * refusal or silence, and exceptions from handlers become refusals. DoPlanned has to be called
 * regularly for work from After to run.
 */
#include "host/net/local_server.h"

#include <algorithm>
#include <utility>

#include "host/call.h"
#include "host/clock.h"
#include "host/net/connection.h"
#include "host/net/messages.h"

LocalServer server;

namespace {

constexpr int kNobodyAnswers = 404;  // the code of an empty reply that doesn't come from a handler

}  // namespace

void LocalServer::PushBytes(const std::string& message, std::string bytes, int state) {
  pushes.push_back({message, std::move(bytes), state, host::NextNumber()});
}

// Work planned for the same millisecond runs in the order in which it was added.
void LocalServer::After(double seconds, std::function<void()> work) {
  planned_.emplace(host::clocks.serverTime + static_cast<std::int64_t>(seconds * 1000), std::move(work));
}

void LocalServer::DoPlanned() {
  while (!planned_.empty() && planned_.begin()->first <= host::clocks.serverTime) {
    // Taken out before it runs, so it runs once even if it fails, and may itself call After. What
    // it plans for now still runs in this loop.
    host::Guarded("server's plan", planned_.extract(planned_.begin()).mapped());
  }
}

int LocalServer::CountSent(std::string_view message) const {
  return static_cast<int>(
      std::count_if(requests.begin(), requests.end(), [message](const auto& r) { return r.message == message; }));
}

LocalServer::Answer LocalServer::Handle(const ServerRequest& request) {
  const auto found = rules_.find(request.message);
  if (found == rules_.end()) return {Answer::kReply, kNobodyAnswers, {}};
  const Rule& rule = found->second;
  switch (rule.kind) {
    case Rule::kRefuse: return {Answer::kRefused, rule.code, {}};
    case Rule::kLose: return {Answer::kNone, 0, {}};
    case Rule::kGarble: return {Answer::kReply, 0, "\xff\xff\xff"};
    case Rule::kAnswer: break;
  }
  Answer answer{Answer::kReply, 0, {}};
  // A handler may register another one for its message. It stays alive until it has finished, and keeps its state.
  auto running = rules_.extract(found);
  const bool answered = host::Guarded("server handler of " + request.message, [&] {
    try {
      answer.bytes = running.mapped().answer(request.bytes);
    } catch (const Refused& refused) {
      answer = {Answer::kRefused, refused.code, {}};
    }
  });
  // If the handler has registered a new rule meanwhile, insert finds the message taken and the new
  // rule stays.
  rules_.insert(std::move(running));
  return answered ? answer : Answer{Answer::kRefused, 500, {}};
}

namespace host {

std::vector<std::string> GetUnansweredRequests() {
  std::vector<std::string> unanswered;
  for (const auto& [name, message] : GetRequestMessages()) {
    // No handler runs for unreadable bytes.
    if (server.Handle({message, "\xff"}).code == kNobodyAnswers) unanswered.push_back(name);
  }
  return unanswered;
}

}  // namespace host
