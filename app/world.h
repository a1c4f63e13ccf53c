// The sample world: what the server in this process knows and answers. Each feature has its part in its own file in
// app/world/:
//
//   const SampleWorldPart kMail([] { server.On<OptMailRequest>(...); });
//
// What a part knows is a variable of its file, which it sets anew here, so that each game begins with the same world.
// Its config rows and English texts stand in data/<feature>/. The parts may be set up in any order. What others build
// on, such as the city, begins before them: SetUpSampleWorld calls it by name.
//
// What most parts need stands in these headers of app/world/:
//
//   people.h       who somebody is: his name, power, alliance
//   items.h        what the player pays and gets
//   mail.h         news and rewards that come by mail
//   tasks.h        what he does, for his tasks
//   calendar.h     new days, weeks and seasons
//   battles.h      the battles that he fights
//   corps.h        the alliances; wars.h: what their wars have in common
//   maps.h         the shared maps; marches.h: the troops there
//   activities.h   the events
#pragma once

#include <functional>
#include <string>
#include <utility>

#include "host/net/local_server.h"

void SetUpSampleWorld(bool isPlayerNew = false);  // throws when its tables aren't there
extern bool isSamplePlayerNew;                    // each part then gives him what a new player has
// Turns the sample player into a new one, who is led by the tutorial's windows once he has chosen a nation.
void BeginAsNewPlayer();

struct SampleWorldPart {
  explicit SampleWorldPart(std::function<void()> setUp);
};

// Fields of the login push 11101: each feature adds the fields that it reads to this one message.
//
//   InLoginPush<CorpsLoginPush>([] { return CorpsLoginPush{...}; });
void AddToLoginPush(std::function<std::string()> fields);
template <class Push> void InLoginPush(std::function<Push()> fields) {
  AddToLoginPush([fields = std::move(fields)] { return MessageCodec::Encode(fields()); });
}

// Runs at each login, after the login push: sends the pushes of a part.
void AtSampleLogin(std::function<void()> push);
