// Damaged pushes: a network may cut, repeat or garble what the server sends, and a newer server may send what this
// version doesn't expect. No handler may fail because of that.
//
//   SendMutations(MailPush{.mails = {...}});
//
// Fill the record with what the handler really reads, in a world in which an undamaged push has its full effect. The
// mutations are the same in every run; one that ends a handler with an exception is reported with its number.
#pragma once

#include <gtest/gtest.h>

#include <random>
#include <string>
#include <string_view>

#include "game/startup/modules.h"
#include "host/call.h"
#include "host/host.h"
#include "host/net/codec.h"
#include "host/net/messages.h"

namespace push_mutations {

inline void Send(int message, const std::string& bytes, int count) {
  std::mt19937 random(static_cast<unsigned>(message));
  for (int i = 0; i < count; ++i) {
    DispatchPush(message, 1, host::Damage(bytes, random), 0);
    host::Step();
    for (const auto& failure : host::failures) {
      ADD_FAILURE() << "mutation " << i << " of push " << message << ", " << failure.where << ": " << failure.what;
    }
    host::failures.clear();
  }
}

}  // namespace push_mutations

template <class Push> void SendMutations(const Push& push, int count = 300) {
  constexpr std::string_view kPrefix = "Protocol";
  push_mutations::Send(
      std::stoi(std::string(Push::kMessage).substr(kPrefix.size())), MessageCodec::Encode(push), count);
}
