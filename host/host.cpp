#include "host/host.h"

#include <functional>
#include <utility>

#include "host/battle.h"
#include "host/call.h"
#include "host/city.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/console.h"
#include "host/data/models.h"
#include "host/handles.h"
#include "host/net/local_server.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/resources.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/script_handler.h"
#include "host/ui/debug_layer.h"
#include "host/ui/layout.h"
#include "host/ui/text.h"

namespace host {

namespace {

Layer layer;
bool loading = false, inGame = false, relogin = false, newRolePending = false;

void ShowGame() {
  loading = false;
  inGame = true;
  if (std::exchange(newRolePending, false)) {
    Tell("select nation", GameScriptHandler.callbackOnInitSelectNation);
    timers.Once(0, [] { WindowManager.GetCurrentWindowManager().OpenWindow(41); });
  } else {
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY);
  }
}

// What a touch meets in a window: its nodes from the uppermost down, each behind what it carries.
enum class Met { kNothing, kListener, kButton };

struct Finger {
  Touch touch;
  Ref<Node> button;              // that it has found, wherever it stands; empty: the one at the point
  std::vector<Ref<Node>> heard;  // the nodes whose listeners took the touch
};

Met Offer(const Ref<Node>& node, Finger& finger) {
  if (!node->isVisible()) return Met::kNothing;
  const auto children = node->getChildren();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (const Met met = Offer(*child, finger); met != Met::kNothing) return met;
  }
  if (finger.button && node == finger.button) return Met::kButton;
  if (!finger.button && node->IsButton() && node->isEnabled() && node->IsPlaced() &&
      RectUtils::containsPoint(node->GetWorldBoundingBox(), finger.touch.startLocation)) {
    finger.button = node;
    return Met::kButton;
  }
  const TouchListener* listener = node->GetTouchListener();
  if (!listener || !Ask("touch", listener->began, false, finger.touch)) return Met::kNothing;
  finger.heard.push_back(node);
  return listener->swallow ? Met::kListener : Met::kNothing;
}

struct TouchResult {
  int window = 0;  // that took the touch
  bool reachedButton = false;
  bool heard = true;  // the button has a handler
};

// Offers a touch to the windows from the top down.
TouchResult Walk(Finger finger) {
  const CallScope call;
  TouchResult result;
  if (IsBusy() || SceneManager.IsPictureShown()) {
    result.window = kBusyOverlay;
    return result;
  }
  Ref<WindowBase> taker;
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    if (!window->IsOpen()) continue;
    const int id = window->GetWindowId();
    if (const Met met = Offer(window, finger); met != Met::kNothing) {
      result = {id, met == Met::kButton, true};
      break;
    }
    const auto takes =
        Guarded("touch in window " + std::to_string(id), [&] { return window->OnTouchBegan(finger.touch); });
    if (takes.value_or(false)) {
      result.window = id;
      taker = window;
      break;
    }
  }
  for (const auto& node : finger.heard) {
    if (const TouchListener* listener = node->GetTouchListener()) Tell("touch end", listener->ended, finger.touch);
  }
  if (taker) Guarded("touch end", [&] { taker->OnTouchEnded(finger.touch); });
  if (result.reachedButton) result.heard = finger.button->SendButtonEvent(YXButtonEventClick);
  return result;
}

}  // namespace

int frameRate = 60;

void Reset() {
  frameRate = 60;
  loading = inGame = relogin = newRolePending = false;
  WindowManager.Abandon();
  ResetNetwork();
  ResetHttp();
  EventManager = {};
  timers = {};
  animations = {};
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
  layer = booted;
  EventManager.Listen(EVENT_TYPE::e_event_login_load_done, [](const Event&) {
    if (loading) ShowGame();
  });
  EventManager.Listen(EVENT_TYPE::e_event_reload_game, [](const Event&) { Relogin(); });
  ConnectCity();
  Guarded("main", layer.main);
  Tell("request notice", GameScriptHandler.callbackOnRequestNotice);
  Tell("open notice", GameScriptHandler.callbackOnOpenNotice);
}

void StartGame() {
  DataLocal.initLocalMap();
  Guarded("start-up list", layer.at_startup);
  Tell("game init", GameScriptHandler.callbackOnGameInit);
  Tell("reload tables", GameScriptHandler.callbackOnGameReloadTable);
}

void Login(bool newRole) {
  // One load at a time: its counters are the layer's.
  if (loading) return;
  loading = true;
  inGame = false;
  newRolePending = newRole;
  Tell("clear data", GameScriptHandler.callbackOnClearData);
  LoadPlayerData();
  if (server.onLogin) server.onLogin(server);
  timers.Once(0, [] { Tell("game loading", GameScriptHandler.callbackOnGameLoading); });
}

void Relogin() { relogin = true; }

bool IsLoading() { return loading; }
bool IsInGame() { return inGame && !SceneManager.IsSwitching(); }

void Step() { Step(1.0 / frameRate); }

void Step(double delta) {
  clocks.Step(delta);
  if (relogin && !loading) {
    relogin = false;
    // A role that has yet to choose its nation is asked again.
    const auto scene = SceneManager.GetCurScene();
    const bool choosing = scene && scene->GetSceneType() == SCENE_TYPE::SCENE_SELECT_NATION;
    SceneManager.ShowFirstScene();
    EndSession();
    Login(choosing);
  }
  SceneManager.Step();
  StepHttp();
  StepNetwork();
  StepCity();
  EventManager.DeliverQueued();
  timers.Step(clocks.frameTime);
  animations.Step(clocks.frameTime);
  if (const auto battle = GetBattle()) battle->Step(delta);
  WindowManager.GetCurrentWindowManager().Update(delta);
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

// ---- The player acts ----

Ref<WindowBase> WindowOf(const Ref<Node>& node) {
  for (Ref<Node> above = node; above; above = above->getParent()) {
    if (auto window = RefCast<WindowBase>(above)) return window;
  }
  return {};
}

int TouchPoint(const Point& point) { return Walk({{point, point}, {}, {}}).window; }

std::string Tap(const Ref<Node>& button) {
  if (!button) return "there is no such button";
  const std::string name = button->buttonType().empty() ? button->getName() : button->buttonType();
  if (!button->IsButton()) return "\"" + name + "\" is no button";
  if (!button->IsShown()) return "the button \"" + name + "\" isn't shown";
  if (!button->isEnabled()) return "the button \"" + name + "\" is switched off";
  if (IsBusy()) return "the busy overlay lies over \"" + name + "\"";
  if (SceneManager.IsPictureShown()) return "the loading picture lies over \"" + name + "\"";
  const Rect box = button->GetWorldBoundingBox();
  const Point middle{box.x + box.width / 2, box.y + box.height / 2};
  TouchResult result;
  if (button->IsStopped()) return "the window of \"" + name + "\" is closed";
  if (WindowOf(button)) {
    result = Walk({{middle, middle}, button, {}});
    if (!result.reachedButton) {
      return "window " + std::to_string(result.window) + " lies above \"" + name + "\" and took the tap";
    }
  } else {
    const CallScope call;
    result.heard = button->SendButtonEvent(YXButtonEventClick);
  }
  return result.heard ? "" : "nobody hears the button \"" + name + "\"";
}

Ref<Node> FindButton(const Ref<Node>& below, std::string_view type, std::string_view id) {
  if (!below->isVisible()) return {};
  if (below->buttonType() == type && (id.empty() || below->buttonID() == id)) return below;
  const auto& children = below->getChildren();
  // A layer that listens to touches covers what lies below it.
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (!(*child)->GetTouchListener()) continue;
    if (auto button = FindButton(*child, type, id)) return button;
  }
  for (const auto& child : children) {
    if (auto button = FindButton(child, type, id)) return button;
  }
  return {};
}

std::string TapButton(std::string_view type, std::string_view id) {
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    if (const auto button = FindButton(window, type, id)) return Tap(button);
  }
  return "no open window has a button \"" + std::string(type) + (id.empty() ? "" : " " + std::string(id)) + "\"";
}

}  // namespace host
