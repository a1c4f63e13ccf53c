#include "host/scene.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <utility>

#include "host/battle.h"
#include "host/call.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/console.h"
#include "host/data.h"
#include "host/platform.h"
#include "host/script_handler.h"

HostSceneManager SceneManager;

namespace {

constexpr std::int64_t kFirstObjectId = 100'000;
constexpr int kArenaHud = 470;

int GameTypeOf(int sceneType) {
  switch (sceneType) {
    case SCENE_TYPE::SCENE_MAIN_CITY:
    case SCENE_TYPE::SCENE_VISIT_CITY: return ENUM_GAME_DEF::GAME_CITY;
    case SCENE_TYPE::SCENE_CITY_LAYOUT: return ENUM_GAME_DEF::GAME_CITY_LAYOUT;
    case SCENE_TYPE::SCENE_WORLD_MAP: return ENUM_GAME_DEF::GAME_WORLD_MAP;
    case SCENE_TYPE::SCENE_BATTLE:
    case SCENE_TYPE::SCENE_REPLAY: return ENUM_GAME_DEF::GAME_BATTLE;
    default: return ENUM_GAME_DEF::GAME_OTHER;
  }
}

// The event with which a scene announces itself; 0 for those that don't.
int SwitchEventOf(int sceneType) {
  switch (sceneType) {
    case SCENE_TYPE::SCENE_MAIN_CITY: return EVENT_TYPE::e_event_maincity_scene_switch_head;
    case SCENE_TYPE::SCENE_WORLD_MAP: return EVENT_TYPE::e_event_worldmap_scene_switch_head;
    case SCENE_TYPE::SCENE_CORPS_BATTLE: return EVENT_TYPE::e_event_corps_battle_scene_switch_head;
    case SCENE_TYPE::SCENE_SLG_UNION:
    case SCENE_TYPE::SCENE_SLG_KVK:
    case SCENE_TYPE::SCENE_SLG_CAPITAL: return EVENT_TYPE::e_event_slg_scene_switch_head;
    default: return 0;
  }
}

// The battle that a command carries; empty when it carries none.
Ref<ScriptGameBattle> BattleOf(const Event& event) {
  const auto* command = event.As<event_create_battle_scene>();
  return command ? command->game_battle : Ref<ScriptGameBattle>();
}

const TRBBuilding* FindBuilding(std::int64_t id) {
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (building.id == id) return &building;
  }
  return nullptr;
}

}  // namespace

// ---- Objects and games ----

bool SceneObject::isBusy() const {
  // Training and research have times of their own.
  const TRBBuilding* building = FindBuilding(buildingId_);
  return building && (building->state == BUILDING_STATE::kBuildingState_Build_Busy ||
                      building->completeTime.value_or(0) > host::clocks.serverTime);
}

Ref<SceneObject> SceneGame::GetBuildingByGid(int, std::int64_t buildingId) {
  if (!FindBuilding(buildingId)) return {};
  Ref<SceneObject>& object = objects_[buildingId];
  if (!object) object = MakeRef<SceneObject>(kFirstObjectId + buildingId, buildingId);
  return object;
}

Ref<SceneObject> SceneGame::GetObjectByObjID(std::int64_t objId) { return GetBuildingByGid(1, objId - kFirstObjectId); }

Ref<SceneObject> SceneGame::GetNearLevelObjectBuilding(std::int64_t modelId, int level) {
  const TRBBuilding* nearest = nullptr;
  const auto distance = [level](const TRBBuilding& building) { return std::abs(building.level.value_or(0) - level); };
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (building.modelId != modelId || !building.id) continue;
    if (!nearest || distance(building) < distance(*nearest)) nearest = &building;
  }
  return nearest ? GetBuildingByGid(1, *nearest->id) : Ref<SceneObject>();
}

Ref<ScriptScene> ScriptScene::create() {
  auto scene = MakeRef<ScriptScene>();
  SceneManager.scriptScenes.push_back(scene.weak());
  return scene;
}

Scene::Scene(int type, Event command, Ref<SceneGame> game)
    : type_(type), command_(std::move(command)), game_(game ? game : MakeRef<SceneGame>(GameTypeOf(type))) {}

// ---- The manager ----

void HostSceneManager::ShowFirstScene() {
  // The login scene: no game runs in it, and nothing of the layer beyond the login window's notices.
  WindowManager.CloseAll();
  if (const auto battle = host::GetBattle()) battle->Release();
  scene_ = nullptr;
  // A change that was under way, or hung, ends with the session.
  DropLoading();
  pushed_.clear();
  WindowManager.OpenWindow(2);
}

void HostSceneManager::DropLoading() {
  host::DropRegistration(host::RegistrationOf(command_.tableAddress));
  command_ = {};
  commands_.clear();
  label_.clear();
  StopWaiting();
  const Ref<LoadingScene> dropped = std::exchange(loading_, nullptr);
  if (!dropped) return;
  if (const auto battle = BattleOf(dropped->saved)) battle->Release();
}

void HostSceneManager::StopLoading(const std::string& why) {
  host::Console("loading stopped: " + why);
  GlobleFunc.ShowWarningMessageOnMessageLayer(GameScriptHandler.translate(why));
  if (!loading_) return;
  DropLoading();
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_loading_window_close);
}

void HostSceneManager::StopWaiting() { EventManager.StopListening(std::exchange(waiting_, 0)); }

void HostSceneManager::LoadScene(int) {}

void HostSceneManager::ShowScene(int type) { Replace(type, {}, false); }

void HostSceneManager::ReplaceScene(int type, const Event& command) { Replace(type, command, true); }

void HostSceneManager::ReplaceSceneNotLoading(int type, const Event& command, bool) { Replace(type, command, false); }

void HostSceneManager::Replace(int type, const Event& command, bool picture) {
  DropLoading();
  loading_ = MakeRef<LoadingScene>();
  commands_ = std::exchange(pushed_, {});
  picture_ = picture;
  next_ = type;
  command_ = command;
}

void HostSceneManager::PushLoadingCommand(int order, const std::string& label, int awaitedEvent,
                                          std::function<void()> function) {
  pushed_.push_back({order, label, awaitedEvent, std::move(function)});
}

void HostSceneManager::Step() {
  if (!loading_ || waiting_) return;
  const Ref<LoadingScene> loading = loading_;
  while (!commands_.empty()) {
    const auto first = std::min_element(commands_.begin(), commands_.end(),
                                        [](const auto& a, const auto& b) { return a.order < b.order; });
    const LoadingCommand command = *first;
    commands_.erase(first);
    if (picture_) label_ = command.label;
    if (command.awaitedEvent != -1) {
      // Waiting starts before the call: functions post the awaited event themselves.
      waiting_ = EventManager.Listen(command.awaitedEvent, [this](const Event&) { StopWaiting(); });
    }
    if (!host::Guarded("loading command " + command.label, command.function)) {
      if (loading_ == loading) StopLoading("loc_loading_failed");
      return;
    }
    // The command may have stopped the loading, or begun another one.
    if (waiting_ || loading_ != loading) return;
  }
  Switch();
}

void HostSceneManager::Switch() {
  const host::CallScope call;
  const int type = next_;
  const Event passed = command_;
  const bool runsBattle = type == SCENE_TYPE::SCENE_BATTLE || type == SCENE_TYPE::SCENE_REPLAY;
  const auto saved = BattleOf(loading_->saved), battle = saved ? saved : BattleOf(passed);
  const auto post = [](const Event& event) {
    host::Guarded("scene event", [&] { EventManager.PushEvent_Immiditly(event); });
  };
  if (picture_) post(EVENT_TYPE::e_event_loading_window_close);
  loading_ = nullptr;
  label_.clear();
  command_ = {};

  WindowManager.CloseAll();
  if (const auto before = host::GetBattle()) before->Release();
  host::KeepUntilReturn(scene_.shared());
  scene_ = MakeRef<Scene>(type, passed, runsBattle ? battle : Ref<SceneGame>());
  if (battle && runsBattle) battle->Begin();
  for (const auto& weak : std::vector(scriptScenes)) {
    const Ref<ScriptScene> script = weak;
    if (!script || host::Ask("scene type", script->callbackGetSceneType, 0) != type) continue;
    host::Tell("scene resources", script->callbackLoadCustomResource);
  }
  if (const auto windows = defaultWindows.find(type); windows != defaultWindows.end()) {
    WindowManager.OpenDefaultWindows(windows->second);
  }
  if (type == SCENE_TYPE::SCENE_MAIN_CITY) host::Tell("city init", GameScriptHandler.callbackOnGameCityInit);
  if (battle && type == SCENE_TYPE::SCENE_BATTLE) {
    const bool isArena = host::Ask("is arena battle", GameScriptHandler.callbackIsArenaBattle, false);
    WindowManager.OpenDefaultWindows({isArena ? kArenaHud : WINDOW_TYPE::WINDOW_BATTLE_HUD});
    post(EVENT_TYPE::e_event_game_init);
    post(EVENT_TYPE::e_event_scene_enter);
    post(EVENT_TYPE::e_event_trigger_event_enter_battle);
  }
  if (const int announced = SwitchEventOf(type)) post(announced);
  if (passed.GetEvent() != 0 && !passed.HasCommand()) post(passed);
}

namespace host {

void StopLoading(const std::string& why) { SceneManager.StopLoading(why); }

void ResetScenes() {
  SceneManager = {};
  SceneManager.defaultWindows = {{SCENE_TYPE::SCENE_MAIN_CITY, {33, 200, 204, 205, 215, 321, 898, 900}},
                                 {SCENE_TYPE::SCENE_WORLD_MAP, {200, 204, 205, 215, 321, 898, 900}}};
}

}  // namespace host
