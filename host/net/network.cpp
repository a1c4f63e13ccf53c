#include "host/net/network.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "host/call.h"
#include "host/clock.h"
#include "host/console.h"
#include "host/net/current_waiter.h"
#include "host/net/local_server.h"
#include "host/net/messages.h"
#include "host/platform.h"

LocalServer server;

namespace host {

std::function<std::string(const std::string& bytes)> changeOnTheWay;

namespace {

struct Outstanding {
  std::int64_t arrival;
  ServerRequest request;
  ReplyCallback callback;
  bool overlay;
  std::shared_ptr<Waiter> waiter;  // for a refusal
  double sentAt;
  LocalServer::Trouble trouble;
  bool heard = false;
};

constexpr int kNobodyAnswers = 404;  // the code of an empty reply that doesn't come from a handler

std::vector<Outstanding> outstanding;
std::int64_t lastArrival = 0;

std::int64_t NextArrival() { return ++lastArrival; }  // numbers requests and pushes in that order

LocalServer::Answer GetAnswer(Outstanding& request) {
  using Answer = LocalServer::Answer;
  using Trouble = LocalServer::Trouble;
  const double number = request.trouble.number;
  if (server.IsHeld(request.request)) return {};
  switch (request.trouble.kind) {
    case Trouble::kNone: return server.Handle(request.request);
    case Trouble::kRefuse: return {Answer::kRefused, static_cast<int>(number), {}};
    case Trouble::kDelay: return clocks.frameTime < request.sentAt + number ? Answer() : server.Handle(request.request);
    case Trouble::kLose: break;
    case Trouble::kGarble: {
      std::mt19937 random(static_cast<std::uint32_t>(number));
      const std::string bytes = server.Handle(request.request).bytes;
      return {Answer::kReply, 0, number == 0 ? bytes + "\xff" : Damage(bytes, random)};
    }
    case Trouble::kAlter: {
      Answer answer = server.Handle(request.request);
      std::mt19937 random(static_cast<std::uint32_t>(number));
      answer.bytes = AlterNumbers(answer.bytes, random);
      return answer;
    }
    case Trouble::kEmpty: server.Handle(request.request); return {Answer::kReply, 0, {}};
  }
  // The server does what it was asked to, once; only its answer is lost.
  if (!std::exchange(request.heard, true)) server.Handle(request.request);
  return {};
}

// What went wrong with a request, for the console; empty when nothing did.
std::string TellTrouble(const Outstanding& request, const LocalServer::Answer& answer) {
  using Trouble = LocalServer::Trouble;
  const auto tell = [&](const char* what) { return what + GetRequestName(request.request.message); };
  if (answer.kind == LocalServer::Answer::kRefused) return tell(answer.code == kTimedOut ? "no answer: " : "refused: ");
  switch (request.trouble.kind) {
    case Trouble::kGarble: return tell(kGarbled);
    case Trouble::kAlter: return tell("answered with another number: ");
    case Trouble::kEmpty: return tell("answered with nothing: ");
    case Trouble::kDelay: return tell("answered late: ");
    default: return {};
  }
}

void Deliver(Outstanding request) {
  const CallScope call;
  LocalServer::Answer answer = GetAnswer(request);
  if (answer.kind == LocalServer::Answer::kNone) {
    if (clocks.frameTime - request.sentAt < kRequestTimeout) {
      outstanding.push_back(std::move(request));
      return;
    }
    answer = {LocalServer::Answer::kRefused, kTimedOut, {}};
  }
  if (std::string trouble = TellTrouble(request, answer); !trouble.empty()) Console(std::move(trouble));
  const int type = request.request.Number() + 10'000;
  if (answer.kind == LocalServer::Answer::kReply) {
    if (changeOnTheWay) answer.bytes = changeOnTheWay(answer.bytes);
    if (request.callback) {
      Guarded("reply to " + request.request.message,
              [&] { request.callback(type, static_cast<int>(request.arrival), answer.bytes); });
    }
    return;
  }
  request.callback = nullptr;
  Tell("response error", GameScriptHandler.callbackOnResponseError, type, answer.code);
  const WaiterScope refused(request.waiter);
  CompleteCurrentWaiter();
}

}  // namespace

int CountRequestOverlays() {
  return static_cast<int>(
      std::count_if(outstanding.begin(), outstanding.end(), [](const auto& r) { return r.overlay; }));
}

std::string Damage(std::string bytes, std::mt19937& random) {
  const auto below = [&](std::size_t limit) { return limit == 0 ? 0 : random() % limit; };
  for (std::size_t edits = 1 + below(4); edits > 0 && !bytes.empty(); --edits) {
    const std::size_t from = below(bytes.size());
    const std::size_t length = 1 + below(bytes.size() - from);
    switch (below(8)) {
      case 0: bytes.resize(from); break;
      case 1: bytes.insert(below(bytes.size()), bytes.substr(from, length)); break;
      case 2: bytes.erase(from, length); break;
      case 3: bytes[from] = static_cast<char>(random()); break;
      default: bytes[from] = static_cast<char>(bytes[from] ^ 1 << below(8)); break;
    }
  }
  return bytes;
}

bool IsBusy() { return GlobleFunc.windowLoadings > 0 || CountRequestOverlays() > 0; }

bool HasOutstanding() { return !outstanding.empty() || !server.pushes.empty(); }

bool IsKeptWaiting() {
  using Trouble = LocalServer::Trouble;
  return !outstanding.empty() && server.pushes.empty() && std::ranges::all_of(outstanding, [](const Outstanding& each) {
    return each.trouble.kind == Trouble::kDelay || each.trouble.kind == Trouble::kLose;
  });
}

std::vector<std::string> GetUnansweredRequests() {
  std::vector<std::string> unanswered;
  for (const auto& [name, message] : GetRequestMessages()) {
    // No handler runs for unreadable bytes.
    if (server.Handle({message, "\xff"}).code == kNobodyAnswers) unanswered.push_back(name);
  }
  return unanswered;
}

void StepNetwork() {
  server.DoPlanned();
  // What arrives now was sent before this frame.
  auto requests = std::exchange(outstanding, {});
  auto pushes = std::exchange(server.pushes, {});
  auto request = requests.begin();
  auto push = pushes.begin();
  while (request != requests.end() || push != pushes.end()) {
    if (push == pushes.end() || (request != requests.end() && request->arrival < push->arrival)) {
      Deliver(std::move(*request++));
    } else {
      const int type = ServerRequest{push->message, {}}.Number();
      if (changeOnTheWay) push->bytes = changeOnTheWay(push->bytes);
      Tell("push " + push->message, GameScriptHandler.callbackOnResp, type, static_cast<int>(push->arrival),
           push->bytes, push->state);
      ++push;
    }
  }
}

void EndSession() {
  for (const Outstanding& request : std::exchange(outstanding, {})) server.Handle(request.request);
  server.pushes.clear();
  GlobleFunc.windowLoadings = 0;
}

void ResetNetwork() {
  outstanding.clear();
  changeOnTheWay = nullptr;
  server = {};
}

}  // namespace host

void HostScriptHandler::sendRequest(const ServerRequest& request, ReplyCallback callback, bool withOverlay) {
  host::Remember(server.requests, request);
  LocalServer::Trouble trouble;
  if (!server.troubles.empty()) {
    trouble = server.troubles.front();
    server.troubles.pop_front();
  }
  host::outstanding.push_back({host::NextArrival(), request, std::move(callback), withOverlay, host::GetCurrentWaiter(),
                               host::clocks.frameTime, trouble});
}

void LocalServer::After(double seconds, std::function<void()> work) {
  planned_.emplace(host::clocks.serverTime + static_cast<std::int64_t>(seconds * 1000), std::move(work));
}

void LocalServer::DoPlanned() {
  while (!planned_.empty() && planned_.begin()->first <= host::clocks.serverTime) {
    planned_.extract(planned_.begin()).mapped()();
  }
}

void LocalServer::PushBytes(const std::string& message, std::string bytes, int state) {
  pushes.push_back({message, std::move(bytes), state, host::NextArrival()});
}

int LocalServer::CountSent(std::string_view message) const {
  return static_cast<int>(
      std::count_if(requests.begin(), requests.end(), [message](const auto& r) { return r.message == message; }));
}

LocalServer::Answer LocalServer::Handle(const ServerRequest& request) {
  const auto found = rules_.find(request.message);
  if (found == rules_.end()) return {Answer::kReply, host::kNobodyAnswers, {}};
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
  rules_.insert(std::move(running));
  return answered ? answer : Answer{Answer::kRefused, 500, {}};
}
