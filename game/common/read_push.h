// Runs the function on the decoded push. Bytes that don't decode change nothing.
//
//   case 11101: return ReadPush<CorpsLoginPush>(data, OnLogin);
#pragma once

#include <string_view>

#include "host/net/codec.h"

template <class Push, class Function> void ReadPush(std::string_view data, Function function) {
  if (auto push = MessageCodec::Decode<Push>(data)) function(*push);
}
