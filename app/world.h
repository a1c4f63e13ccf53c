// The sample world: what the server in this process knows and answers. Each feature brings its part, in a file of its
// own in app/world/:
//
//   const SampleWorldPart kMail([](LocalServer& server) { server.On<OptMailRequest>(...); });
//
// Its config rows and English texts stand in data/<feature>/.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>

#include "host/net/local_server.h"

void SetUpSampleWorld(LocalServer& server, bool isPlayerNew = false);
extern bool isSamplePlayerNew;  // each part then gives him what a first start gives
// Makes the sample player a new one, whom the tutorial's windows lead once he has chosen a nation.
void BeginAsNewPlayer(LocalServer& server);

struct SampleWorldPart {
  explicit SampleWorldPart(std::function<void(LocalServer&)> setUp);
};

// Fields of the login push 11101: each feature adds those that it reads to the one message.
//
//   InLoginPush<CorpsLoginPush>([](LocalServer& server) { return CorpsLoginPush{...}; });
void AddToLoginPush(std::function<std::string(LocalServer&)> fields);
template <class Push> void InLoginPush(std::function<Push(LocalServer&)> fields) {
  AddToLoginPush([fields = std::move(fields)](LocalServer& server) { return MessageCodec::Encode(fields(server)); });
}

// Runs at each login, behind the login push, in the order of the file names: the pushes of a part.
void AtSampleLogin(std::function<void(LocalServer&)> push);
