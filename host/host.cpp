#include "host/host.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <functional>
#include <optional>
#include <utility>

#include "host/battle.h"
#include "host/call.h"
#include "host/city.h"
#include "host/clock.h"
#include "host/console.h"
#include "host/data/building.h"
#include "host/data/models.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/files.h"
#include "host/handles.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/resources.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/script_handler.h"
#include "host/ui/campaign_map.h"
#include "host/ui/debug_layer.h"
#include "host/ui/focus_layer.h"
#include "host/ui/text.h"

namespace host {

bool newRolePending = false;

namespace {

Layer layer;
bool loading = false, inGame = false;
std::atomic<bool> relogin = false;  // a connection may end on any thread
bool layerLoads = false;  // the last part of the loading; an event 1000 from before is that of another session
int session = 0;          // counts the logins

// Who was loading or choosing his nation as a new role when his session ended. Whoever else logs in after him isn't
// asked.
std::optional<std::int64_t> chooser;

void ShowGame() {
  loading = layerLoads = false;
  chooser.reset();
  inGame = true;
  if (std::exchange(newRolePending, false)) {
    Tell("select nation", GameScriptHandler.callbackOnInitSelectNation);
    constexpr int kOpeningAnimationWindow = 41;
    timers.Once(0, [] { WindowManager.GetCurrentWindowManager().OpenWindow(kOpeningAnimationWindow); });
  } else {
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY);
  }
}

}  // namespace

void Reset() {
  ClaimThread();
  frameRate = 60;
  ++session;
  loading = inGame = relogin = newRolePending = layerLoads = false;
  chooser.reset();
  WindowManager.Abandon();
  ResetNetwork();
  ResetHttp();
  EventManager = {};
  timers = {};
  actions = {};
  animations = {};
  ResetTouch();
  ResetHandles();
  GameScriptHandler = {};
  ResetScenes();
  ResetData();
  ResetCity();
  ResetPlatform();
  ResourceManager = {};
  LevelLoader = {};
  clocks = {};
  screen = {};
  showsFrameStatistics = true;
  textSettings = {};
  failures.clear();
  consoleLines.clear();
}

void Boot(const Layer& booted) {
  ClaimThread();
  layer = booted;
  EventManager.Listen(EVENT_TYPE::e_event_login_load_done, [](const Event&) {
    if (layerLoads) ShowGame();
  });
  EventManager.Listen(EVENT_TYPE::e_event_reload_game, [](const Event&) { Relogin(); });
  ConnectCity();
  ConnectCamera();
  ConnectFocus();
  ConnectCampaignMap();
  DataLocal.initLocalMap();  // the login window has texts, too
  Guarded("main", layer.main);
  Tell("request notice", GameScriptHandler.callbackOnRequestNotice);
}

void StartGame() {
  ForgetDataFiles();  // those of before a download
  Guarded("start-up list", layer.at_startup);
  Tell("game init", GameScriptHandler.callbackOnGameInit);
  Tell("reload tables", GameScriptHandler.callbackOnGameReloadTable);
  if (Ask("new textures", GameScriptHandler.callbackIsReloadTextureAfterHotFix, false)) {
    YXAnimManager.removeUnusedTextures();
  }
}

void Login(bool newRole) {
  // One load at a time: the layer has only one list of loading tasks.
  if (loading) return;
  loading = true;
  inGame = false;
  newRolePending = newRole;
  ++session;
  Tell("clear data", GameScriptHandler.callbackOnClearData);
  Tell("end of the guide", GameScriptHandler.callbackOnClearUnforceGuide);
  LoadPlayerData(InThisSession([] {
    // The server may have a nation whose answer got lost.
    if ((chooser && chooser != DataPlayer.GetPlayerID()) || DataPlayer.GetChangeNationNum() > 0) newRolePending = false;
    DataWorldMap.seenRadarLevel = DataBuilding.GetRadarLevel();
    timers.Once(0, InThisSession([] {
                  if (newRolePending) chooser = DataPlayer.GetPlayerID();
                  layerLoads = true;
                  Tell("game loading", GameScriptHandler.callbackOnGameLoading);
                }));
  }));
}

void Relogin() { relogin = true; }

int CountLogins() { return session; }

bool IsLoading() { return loading; }
bool IsInGame() { return inGame && !SceneManager.IsSwitching(); }

void Step() { Step(1.0 / frameRate); }

void Step(double seconds) {
  ClaimThread();
  seconds = std::max(0.0, seconds);  // a device's clock may have been set back
  const double delta = clocks.Step(seconds);
  // What moves has gone on in the background. What begins to move in this frame hasn't.
  if (seconds > delta) actions.Step(seconds - delta);
  if (relogin.exchange(false)) {
    // A role that hasn't chosen its nation yet is asked again.
    const auto scene = SceneManager.GetCurScene();
    if (scene && scene->GetSceneType() == SCENE_TYPE::SCENE_SELECT_NATION) {
      newRolePending = true;
      chooser = DataPlayer.GetPlayerID();
    }
    SceneManager.ShowFirstScene();
    EndSession();
    loading = layerLoads = false;  // a login that hasn't ended yet ends here
    Login(newRolePending);
  }
  SceneManager.Step();
  StepHttp();
  StepNetwork();
  StepCity();
  EventManager.DeliverQueued();
  timers.Step(clocks.frameTime);
  actions.Step(delta);
  animations.Step(clocks.frameTime);
  if (const auto scene = SceneManager.GetCurScene()) scene->GetGame()->StepCamera();
  if (const auto battle = GetBattle()) battle->Step(delta);
  WindowManager.GetCurrentWindowManager().Update(delta);
  Tell("frame end", GameScriptHandler.callbackOnFrameEnd);
  PreferencesStore.Write();
}

void Run(double seconds) {
  for (const double end = clocks.frameTime + seconds - 1e-9; clocks.frameTime < end;) {
    Step(std::min(1.0 / frameRate, end + 1e-9 - clocks.frameTime));
  }
}

bool Settle(double longest) {
  const double end = clocks.frameTime + longest;
  do {
    Step();
    if (!loading && !relogin && !SceneManager.IsSwitching() && !HasOutstanding()) return true;
  } while (clocks.frameTime < end);
  return false;
}

}  // namespace host
