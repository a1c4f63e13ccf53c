// What the server sends unasked: pushes for the player's data, and refused requests.
#pragma once

#include <string>
#include <string_view>

// The handlers ignore numbers that aren't theirs; the first and the last one also ignore every push with a state other
// than 0.
void PlayerPushHandler(int type, int msgId, std::string_view data, int state);
void IAPPushHandler(int type, int msgId, std::string_view data);                   // a purchase was delivered
void AddictionPushHandler(int type, int msgId, std::string_view data, int state);  // the player plays too long

// `msgType` is the number of the refused request, plus 10000. The open windows hear of it by an event.
void PlayerResponseErrorHandler(int msgType, int errorCode, const std::string& errorMsg = "");
