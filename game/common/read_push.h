// A push is read and handed on; bytes that don't read are passed over.
//
//   case 11101: return ReadPush<CorpsLoginPush>(data, OnLogin);
#pragma once

#include <string_view>

#include "host/net/codec.h"

template <class Push, class Function> void ReadPush(std::string_view data, Function function) {
  if (auto push = MessageCodec::Decode<Push>(data)) function(*push);
}
