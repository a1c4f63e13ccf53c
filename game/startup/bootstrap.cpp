/*
 * Sets the host up and lets go of it again. While SceneManager.instance is null, main prepares the
 * engine, the sound and the crash reports; the first scene is shown on every call. Exit empties
 * the three holding tables, which frees what only they kept alive. PrintAllObjects walks the
 * windows' trees and then the tables, with one set of addresses for both, so that nothing already
 * printed is repeated.
 */
#include "game/startup/bootstrap.h"

#include <set>

#include "game/common/cache.h"
#include "game/common/localization.h"
#include "game/startup/gameinit.h"
#include "game/startup/notice.h"
#include "host/console.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/script_handler.h"

std::string GetClientVersionText() {
  // A missing part counts as 0, so without both the text is "0.0".
  return ToText(ClientVersion.getMajorVersion().value_or(0)) + "." +
         ToText(ClientVersion.getMinorVersion().value_or(0));
}

namespace bootstrap {

namespace {

void StartCrashReporter() {
  const std::string version = GetClientVersionText();
  CrashReporter.setVersion(version);
  CrashReporter.setChannel(ClientVersion.getChannelName());
  CrashReporter.start(ClientVersion.getCrashReporterId());
  CrashReporter.setUserValue("client_version", version);
}

}  // namespace

void main() {
  if (!SceneManager.instance) {
    host::frameRate = 60;
    PlatformHelper.setAudioCategory("ambient");  // the device's mute switch silences the game
    InstallNoticeCallbacks();
    if (PlatformHelper.IsPhone()) StartCrashReporter();
    SceneManager.instance = &SceneManager.Instance();
  }
  SceneManager.instance->ShowFirstScene();
}

void at_startup() {
  // A callback that is already set is taken as the sign that the game was initialised.
  if (!GameScriptHandler.callbackOnGameInit) InitGame();
}

void Exit() {
  InitLayers.clear();
  CachedWindows.clear();
  globalCache.clear();
}

}  // namespace bootstrap

namespace {

void PrintNode(const Ref<Node>& node, std::set<const void*>& printed) {
  // The set's size after the insert is also the node's number: 1 for the first, 2 for the next.
  if (!printed.insert(node.get()).second) return;
  const Node& object = *node;
  host::Console("# " + std::to_string(printed.size()) + " " + typeid(object).name() + " " + object.getName());
  for (const auto& child : object.getChildren()) PrintNode(child, printed);
}

}  // namespace

void PrintAllObjects() {
  std::set<const void*> printed;
  for (const auto& window : WindowManager.GetCurrentWindowManager().InOpeningOrder()) PrintNode(window, printed);
  for (const HoldingTable* table : {&globalCache, &InitLayers, &CachedWindows}) {
    // The tables hold untyped pointers, so neither type nor name can be printed here.
    for (const auto& object : *table) {
      if (printed.insert(object.get()).second) host::Console("# " + std::to_string(printed.size()) + " held object");
    }
  }
}
