#include "app/world.h"

#include <utility>
#include <vector>

namespace {

std::vector<std::function<void(LocalServer&)>>& Parts() {
  static std::vector<std::function<void(LocalServer&)>> parts;
  return parts;
}

std::vector<std::function<void(LocalServer&)>> logins;

}  // namespace

SampleWorldPart::SampleWorldPart(std::function<void(LocalServer&)> setUp) { Parts().push_back(std::move(setUp)); }

void AtSampleLogin(std::function<void(LocalServer&)> push) { logins.push_back(std::move(push)); }

void SetUpSampleWorld(LocalServer& server) {
  logins.clear();
  for (const auto& part : Parts()) part(server);
  server.onLogin = [](LocalServer& asked) {
    for (const auto& push : logins) push(asked);
  };
}
