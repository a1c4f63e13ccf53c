// What carries the game's messages to its server and back.
#pragma once

#include <cstdint>
#include <string>

#include "host/script_handler.h"

namespace host {

// ---- What a host brings: host/stand_ins/server.cpp ----

void SendToServer(std::int64_t number, const ServerRequest& request);  // the answer is told by this number
// Once a frame: passes on all that has come, in the order in which it came.
void FetchFromServer();
// The session ends, if there is one. The server still gets what was sent; what comes from it isn't for the next player.
void LeaveServer();
void ResetServer();  // the game starts afresh in the same process: nothing is left of what was sent or is on its way
// For tests, the program and the other stand-ins, which wait until all has come. Where it isn't known, both are false.
bool HasPushes();      // some are on their way
bool IsKeptWaiting();  // nothing is but answers that the server delays or has lost

// ---- What it calls ----

std::int64_t NextNumber();  // of a message: requests and pushes are counted together, as they are sent

// What isn't answered within kRequestTimeout counts as lost, and the login asks again. An answer that still comes is
// dropped.
void TakeReply(std::int64_t number, std::string bytes);
void TakeRefusal(std::int64_t number, int code);
void TakePush(const std::string& message, std::string bytes, int state = 0);

}  // namespace host
