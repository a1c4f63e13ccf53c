// Time, scenes and logins, and what the game's console says.
#include <algorithm>

#include "app/command.h"
#include "app/screen.h"
#include "host/console.h"
#include "host/host.h"
#include "host/scene.h"

namespace {

std::string Wait(const CommandLine& line) {
  const double seconds = line.Number(1, "how long? Give seconds");
  if (seconds < 0 || seconds > 1e6) throw Refusal("wait from 0 to 1000000 seconds");
  host::Run(seconds);
  return {};
}

std::string ChangeScene(const CommandLine& line) {
  if (line.words.size() < 2) {
    std::string text;
    for (const auto& [type, name] : GetScenes()) text += std::to_string(type) + " " + name + "\n";
    return text;
  }
  const auto id = ReadWhole(line.words[1]);
  for (const auto& [type, name] : GetScenes()) {
    if (id != type && line.rest != name) continue;
    SceneManager.ReplaceScene(type);
    if (!host::Settle()) throw Refusal("the scene doesn't come");
    return {};
  }
  throw Refusal("there is no scene \"" + line.rest + "\"; see: scene");
}

std::string Login(const CommandLine&) {
  host::Relogin();
  if (!host::Settle()) throw Refusal("the login doesn't end");
  return {};
}

std::string Log(const CommandLine& line) {
  const int wanted = line.words.size() > 1 ? line.Whole(1, "how much? Give a number of lines") : 20;
  if (wanted < 1) throw Refusal("log from 1 line on");
  const auto& lines = host::consoleLines;
  std::string text;
  for (std::size_t i = lines.size() - std::min<std::size_t>(wanted, lines.size()); i < lines.size(); ++i) {
    text += lines[i] + "\n";
  }
  return text;
}

const RegisterCommand kWait({.usage = "wait SECONDS", .purpose = "let time pass", .run = Wait});
const RegisterCommand kScene({.usage = "scene [SCENE]",
                              .purpose = "change the scene, or list them",
                              .run = ChangeScene});
const RegisterCommand kLogin({.usage = "login", .purpose = "log in again", .run = Login});
const RegisterCommand kLog({.usage = "log [N]", .purpose = "the latest lines of the game's console", .run = Log});

}  // namespace
