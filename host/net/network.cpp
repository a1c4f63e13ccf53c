/*
 * Keeps the list of requests that the server hasn't answered yet and brings them to their end.
 * sendRequest numbers a request, enters it with the current waiter and the frame time, and sends
 * it. A reply finds its entry by that number and runs the callback; a refusal or a time-out tells
 * the script handler of an error and completes the waiter instead. StepNetwork drives this: it
 * first fetches what has arrived, then ends what is too old.
 */
#include "host/net/network.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "host/call.h"
#include "host/clock.h"
#include "host/console.h"
#include "host/net/connection.h"
#include "host/net/current_waiter.h"
#include "host/net/messages.h"
#include "host/platform.h"

namespace host {

// Rewrites the bytes of replies and pushes before they are handed on. While it is empty, they pass
// as they came.
std::function<std::string(const std::string& bytes)> changeOnTheWay;

namespace {

struct Outstanding {
  std::int64_t number;
  std::string message;
  ReplyCallback callback;
  bool overlay;
  std::shared_ptr<Waiter> waiter;  // for a refusal
  double sentAt;

  // A message with 205 in its name is answered with type 10205.
  int AnswerType() const { return ServerRequest{message, {}}.Number() + 10'000; }
};

std::vector<Outstanding> outstanding;  // the oldest one first

// Empty when nobody waits for the answer any more.
std::optional<Outstanding> TakeOutstanding(std::int64_t number) {
  const auto found = std::ranges::find(outstanding, number, &Outstanding::number);
  if (found == outstanding.end()) return {};
  // The entry leaves the list before any callback runs, so that a callback can send further
  // requests, and a second answer with this number finds nothing.
  std::optional<Outstanding> request = std::move(*found);
  outstanding.erase(found);
  return request;
}

void EndWithoutReply(std::int64_t number, int code, RequestEnd end) {
  auto request = TakeOutstanding(number);
  if (!request) return;
  const CallScope call;
  Console((end == RequestEnd::kTimedOut ? "no answer: " : "refused: ") + GetRequestName(request->message));
  // Releases what the callback holds before the error handler and the waiter run, as both may send
  // requests.
  request->callback = nullptr;
  Tell("response error", GameScriptHandler.callbackOnResponseError, request->AnswerType(), code);
  const WaiterScope ended(request->waiter);
  CompleteCurrentWaiter(end);
}

}  // namespace

int CountRequestOverlays() {
  return static_cast<int>(
      std::count_if(outstanding.begin(), outstanding.end(), [](const auto& r) { return r.overlay; }));
}

bool IsBusy() { return GlobleFunc.windowLoadings > 0 || CountRequestOverlays() > 0; }

bool HasOutstanding() { return !outstanding.empty() || HasPushes(); }

std::int64_t NextNumber() {
  // Goes on counting after ResetNetwork, so a late answer can't match a newer request.
  static std::int64_t last = 0;
  return ++last;
}

void TakeReply(std::int64_t number, std::string bytes) {
  if (!IsOnOwnThread("answer")) return;
  const auto request = TakeOutstanding(number);
  if (!request) return;
  const CallScope call;
  if (changeOnTheWay) bytes = changeOnTheWay(bytes);
  if (request->callback) {
    Guarded("reply to " + request->message,
            [&] { request->callback(request->AnswerType(), static_cast<int>(number), bytes); });
  }
}

void TakeRefusal(std::int64_t number, int code) {
  if (IsOnOwnThread("refusal")) EndWithoutReply(number, code, RequestEnd::kRefused);
}

void TakePush(const std::string& message, std::string bytes, int state) {
  if (!IsOnOwnThread("push")) return;
  if (changeOnTheWay) bytes = changeOnTheWay(bytes);
  Tell("push " + message, GameScriptHandler.callbackOnResp, ServerRequest{message, {}}.Number(),
       static_cast<int>(NextNumber()), bytes, state);
}

void StepNetwork() {
  constexpr int kNoAnswer = -1;  // as error code
  FetchFromServer();
  // The front is the oldest, so the loop can stop at the first one that is young enough: sent at
  // 12.0, a request ends at 42.0. The front is read anew each time because a handler may have
  // changed the list.
  while (!outstanding.empty() && clocks.frameTime - outstanding.front().sentAt >= kRequestTimeout) {
    EndWithoutReply(outstanding.front().number, kNoAnswer, RequestEnd::kTimedOut);
  }
}

void EndSession() {
  LeaveServer();
  // The list is already empty when the callbacks are destroyed. None of them is called, and no
  // waiter completes.
  std::exchange(outstanding, {}).clear();
  GlobleFunc.windowLoadings = 0;
}

void ResetNetwork() {
  outstanding.clear();
  changeOnTheWay = nullptr;
  WriteZeros(false);
  ResetServer();
}

}  // namespace host

void HostScriptHandler::sendRequest(const ServerRequest& request, ReplyCallback callback, bool withOverlay) {
  const std::int64_t number = host::NextNumber();
  // Entered before it is sent, so that even an immediate answer finds it.
  host::outstanding.push_back(
      {number, request.message, std::move(callback), withOverlay, host::GetCurrentWaiter(), host::clocks.frameTime});
  host::SendToServer(number, request);
}
