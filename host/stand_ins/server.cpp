// The way to the server: here it is in the same process, and tests choose what goes wrong on the way.
//
// Yours passes on what comes in the order in which it comes, or an answer overtakes a push that was sent before it.
// What the sample server pushes while it handles a request comes after the answer. No window tells of a refusal: say
// what its code means before you pass it on.
//
// A short break in the connection costs nothing if all that was sent meanwhile still arrives, in its order and once: a
// push that comes again gives again. When something is lost, as with the server's session, call host::Relogin, also
// during a login and on any thread. It closes all windows and asks for everything; without it, a player who doesn't see
// what he has bought buys it again. An answer that takes longer than kRequestTimeout, by clocks.frameTime, is lost,
// too: only a login asks again by itself.
#include <algorithm>
#include <random>
#include <string>
#include <utility>
#include <vector>

#include "host/clock.h"
#include "host/console.h"
#include "host/net/connection.h"
#include "host/net/local_city.h"
#include "host/net/local_server.h"
#include "host/net/messages.h"
#include "host/net/network.h"

namespace host {

namespace {

struct Request {
  std::int64_t number;
  ServerRequest sent;
  double sentAt;
  LocalServer::Trouble trouble;
  bool heard = false;
};

std::vector<Request> unanswered;

LocalServer::Answer GetAnswer(Request& request) {
  using Answer = LocalServer::Answer;
  using Trouble = LocalServer::Trouble;
  const double number = request.trouble.number;
  if (server.IsHeld(request.sent)) return {};
  switch (request.trouble.kind) {
    case Trouble::kNone: return server.Handle(request.sent);
    case Trouble::kRefuse: return {Answer::kRefused, static_cast<int>(number), {}};
    case Trouble::kDelay: return clocks.frameTime < request.sentAt + number ? Answer() : server.Handle(request.sent);
    case Trouble::kLose: break;
    case Trouble::kGarble: {
      std::mt19937 random(static_cast<std::uint32_t>(number));
      const std::string bytes = server.Handle(request.sent).bytes;
      return {Answer::kReply, 0, number == 0 ? bytes + "\xff" : Damage(bytes, random)};
    }
    case Trouble::kAlter: {
      Answer answer = server.Handle(request.sent);
      std::mt19937 random(static_cast<std::uint32_t>(number));
      answer.bytes = AlterNumbers(answer.bytes, random);
      return answer;
    }
    case Trouble::kEmpty: server.Handle(request.sent); return {Answer::kReply, 0, {}};
  }
  // The server does what it was asked to, once; only its answer is lost.
  if (!std::exchange(request.heard, true)) server.Handle(request.sent);
  return {};
}

// What went wrong with an answer, for the console; empty when nothing did.
std::string TellTrouble(const Request& request) {
  using Trouble = LocalServer::Trouble;
  const auto tell = [&](const char* what) { return what + GetRequestName(request.sent.message); };
  switch (request.trouble.kind) {
    case Trouble::kGarble: return tell(kGarbled);
    case Trouble::kAlter: return tell("answered with another number: ");
    case Trouble::kEmpty: return tell("answered with nothing: ");
    case Trouble::kDelay: return tell("answered late: ");
    default: return {};
  }
}

void Deliver(Request request) {
  LocalServer::Answer answer = GetAnswer(request);
  switch (answer.kind) {
    case LocalServer::Answer::kNone:
      // Later nobody waits for it any more.
      if (clocks.frameTime - request.sentAt < kRequestTimeout) unanswered.push_back(std::move(request));
      break;
    case LocalServer::Answer::kRefused: TakeRefusal(request.number, answer.code); break;
    case LocalServer::Answer::kReply:
      if (std::string trouble = TellTrouble(request); !trouble.empty()) Console(std::move(trouble));
      TakeReply(request.number, std::move(answer.bytes));
  }
}

}  // namespace

void SendToServer(std::int64_t number, const ServerRequest& request) {
  Remember(server.requests, request);
  LocalServer::Trouble trouble;
  if (!server.troubles.empty()) {
    trouble = server.troubles.front();
    server.troubles.pop_front();
  }
  unanswered.push_back({number, request, clocks.frameTime, trouble});
}

void FetchFromServer() {
  // What arrives now was sent before this frame.
  auto requests = std::exchange(unanswered, {});
  auto pushes = std::exchange(server.pushes, {});
  auto request = requests.begin();
  auto push = pushes.begin();
  while (request != requests.end() || push != pushes.end()) {
    if (push == pushes.end() || (request != requests.end() && request->number < push->arrival)) {
      Deliver(std::move(*request++));
    } else {
      TakePush(push->message, std::move(push->bytes), push->state);
      ++push;
    }
  }
  // What it does by itself comes after the answers, and is told at once: before the player orders anything else.
  server.DoPlanned();
  local_city::Step();
  for (auto& sent : std::exchange(server.pushes, {})) TakePush(sent.message, std::move(sent.bytes), sent.state);
}

void LeaveServer() {
  for (const Request& request : std::exchange(unanswered, {})) {
    if (!request.heard) server.Handle(request.sent);
  }
  server.pushes.clear();
}

void ResetServer() {
  unanswered.clear();
  server = {};
}

bool HasPushes() { return !server.pushes.empty(); }

bool IsKeptWaiting() {
  using Trouble = LocalServer::Trouble;
  return !unanswered.empty() && !HasPushes() && std::ranges::all_of(unanswered, [](const Request& request) {
    return request.trouble.kind == Trouble::kDelay || request.trouble.kind == Trouble::kLose;
  });
}

}  // namespace host
