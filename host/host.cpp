#include "host/host.h"

#include <functional>
#include <utility>

#include "host/call.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/console.h"
#include "host/data.h"
#include "host/handles.h"
#include "host/layout.h"
#include "host/local_server.h"
#include "host/network.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/script_handler.h"
#include "host/text.h"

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

// The buttons below a node whose place is known and holds the point, the uppermost last.
Ref<Node> ButtonAt(const Ref<Node>& node, const Point& point) {
  if (!node->isVisible()) return {};
  const auto& children = node->getChildren();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (const auto button = ButtonAt(*child, point)) return button;
  }
  const bool placed = node->IsButton() && node->isEnabled() && node->IsPlaced();
  return placed && RectUtils::containsPoint(node->GetWorldBoundingBox(), point) ? node : Ref<Node>();
}

// Calls the touch listeners below a node, the uppermost first. True when one swallowed the touch.
bool TellListeners(const Ref<Node>& node, const Touch& touch, std::vector<Ref<Node>>& taken) {
  if (!node->isVisible()) return false;
  const auto children = node->getChildren();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (TellListeners(*child, touch, taken)) return true;
  }
  const TouchListener* listener = node->GetTouchListener();
  if (!listener || !Ask("touch", listener->began, false, touch)) return false;
  taken.push_back(node);
  return listener->swallow;
}

// Offers a touch to the windows from the top down. `owner` is the window whose button the finger has found, if any.
struct TouchResult {
  int window = 0;          // that took the touch
  bool reachedOwner = false;
};

TouchResult Walk(const Touch& touch, const Ref<WindowBase>& owner) {
  const CallScope call;
  std::vector<Ref<Node>> listeners;
  TouchResult result;
  Ref<WindowBase> taker;
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    if (!window->IsOpen()) continue;
    const int id = window->GetWindowId();
    if (TellListeners(window, touch, listeners)) {
      result.window = id;
      break;
    }
    if (window == owner) {
      result = {id, true};
      break;
    }
    if (!owner) {
      if (const auto button = ButtonAt(window, touch.startLocation)) {
        result.window = id;
        button->SendButtonEvent(YXButtonEventClick);
        break;
      }
    }
    const auto takes = Guarded("touch in window " + std::to_string(id), [&] { return window->OnTouchBegan(touch); });
    if (takes.value_or(false)) {
      result.window = id;
      taker = window;
      break;
    }
  }
  for (const auto& node : listeners) {
    if (const TouchListener* listener = node->GetTouchListener()) Tell("touch end", listener->ended, touch);
  }
  if (taker) Guarded("touch end", [&] { taker->OnTouchEnded(touch); });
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
  ResetPlatform();
  clocks = {};
  screen = {};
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
    Login(choosing);
  }
  SceneManager.Step();
  StepHttp();
  StepNetwork();
  EventManager.DeliverQueued();
  timers.Step(clocks.frameTime);
  animations.Step(clocks.frameTime);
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

int TouchPoint(const Point& point) { return Walk({point, point}, {}).window; }

std::string Tap(const Ref<Node>& button) {
  if (!button) return "there is no such button";
  const std::string name = button->buttonType().empty() ? button->getName() : button->buttonType();
  if (!button->IsButton()) return "\"" + name + "\" is no button";
  if (!button->IsShown()) return "the button \"" + name + "\" isn't shown";
  if (!button->isEnabled()) return "the button \"" + name + "\" is switched off";
  const Rect box = button->GetWorldBoundingBox();
  const Point middle{box.x + box.width / 2, box.y + box.height / 2};
  if (const auto window = WindowOf(button)) {
    if (!window->IsOpen()) return "the window of \"" + name + "\" is closed";
    const TouchResult result = Walk({middle, middle}, window);
    if (!result.reachedOwner) return "window " + std::to_string(result.window) + " lies above \"" + name + "\" and took the tap";
  }
  const CallScope call;
  if (!button->SendButtonEvent(YXButtonEventClick)) return "nobody hears the button \"" + name + "\"";
  return "";
}

Ref<Node> FindButton(const Ref<Node>& below, std::string_view type, std::string_view id) {
  if (!below->isVisible()) return {};
  if (below->buttonType() == type && (id.empty() || below->buttonID() == id)) return below;
  for (const auto& child : below->getChildren()) {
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
