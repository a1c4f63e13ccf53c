/*
 * Sets up the sample world and answers logins from it. Parts register through SampleWorldPart;
 * SetUpSampleWorld runs the fixed beginnings in their order and then these parts. Login fields and
 * pushes that were handed in after the lists were cleared are used at each login: first one
 * message made of all the fields, then the pushes.
 */
#include "app/world.h"

#include <stdexcept>
#include <utility>
#include <vector>

#include "app/world/activities.h"
#include "app/world/calendar.h"
#include "app/world/city.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/people.h"
#include "host/call.h"
#include "host/files.h"

namespace {

std::vector<std::function<void()>>& Parts() {
  // Static inside the function, so the list exists when the first part registers, even from a
  // global constructor in another file.
  static std::vector<std::function<void()>> parts;
  return parts;
}

std::vector<std::function<std::string()>> loginFields;
std::vector<std::function<void()>> logins;

}  // namespace

SampleWorldPart::SampleWorldPart(std::function<void()> setUp) { Parts().push_back(std::move(setUp)); }

void AddToLoginPush(std::function<std::string()> fields) { loginFields.push_back(std::move(fields)); }

void AtSampleLogin(std::function<void()> push) { logins.push_back(std::move(push)); }

bool isSamplePlayerNew = false;

void SetUpSampleWorld(bool isPlayerNew) {
  if (host::FindDataFiles("ct_", ".csv").empty()) {
    throw std::runtime_error("there are no tables in the data folder \"" + host::DataFolder().string() +
                             "\": start the game in the folder that holds it, or name it in GAME_DATA");
  }
  isSamplePlayerNew = isPlayerNew;
  // Cleared before the parts run, or a second set-up would keep the old entries. The registered
  // parts stay.
  loginFields.clear();
  logins.clear();
  // A part that needs a row which these tables lack ends alone.
  const auto run = [](const std::function<void()>& part) { host::Guarded("the sample world", part); };
  for (const auto begin : {BeginSampleCalendar, BeginSamplePlayer, BeginSampleActivities, BeginSampleCity,
                           BeginSampleCorps, BeginSampleHeroes}) {
    run(begin);
  }
  for (const auto& part : Parts()) run(part);
  // Copies "run", as the handler outlives this call.
  server.onLogin = [run] {
    std::string login;
    for (const auto& fields : loginFields) run([&] { login += fields(); });
    server.PushBytes("Protocol11101", std::move(login));
    for (const auto& push : logins) run(push);
  };
}
