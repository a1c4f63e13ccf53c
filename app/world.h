// The sample world: what the server in this process knows and answers. Each feature brings its part, in a file of its own
// in app/world/:
//
//   const SampleWorldPart kMail([](LocalServer& server) { server.On<OptMailRequest>(...); });
//
// Its config rows and English texts stand in data/<feature>/.
#pragma once

#include <functional>

#include "host/local_server.h"

void SetUpSampleWorld(LocalServer& server);

struct SampleWorldPart {
  explicit SampleWorldPart(std::function<void(LocalServer&)> setUp);
};

// Runs at each login, in the order of the file names: the pushes of a part.
void AtSampleLogin(std::function<void(LocalServer&)> push);
