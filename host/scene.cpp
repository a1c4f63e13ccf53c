/*
 * Answers questions about the buildings on show and leads from one scene to the next. A request
 * for a scene only notes what is wanted; each call of Step then runs one loading command, waits
 * for its event if it has one, and calls Switch when none is left. Until then the old scene stays
 * current. Objects keep no copy of their building but look it up by ID in the list that the
 * current scene shows. Commands for a change must be pushed before the change is requested.
 */
#include "host/scene.h"

#include <algorithm>
#include <cstdlib>
#include <initializer_list>
#include <memory>
#include <utility>

#include "host/battle.h"
#include "host/call.h"
#include "host/city.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/console.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/models.h"
#include "host/enums.h"
#include "host/files.h"
#include "host/platform.h"
#include "host/png.h"
#include "host/script_handler.h"
#include "host/ui/campaign_map.h"
#include "host/wrapping_sum.h"

HostSceneManager SceneManager;

namespace {

constexpr std::int64_t kFirstObjectId = 100'000;
constexpr int kArenaHud = 470, kReplayHud = 919;

// Visits count as a city and replays as a battle, so code that asks for the game's type treats
// each pair alike. Scenes not named here have the type GAME_OTHER.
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

// The event that announces a scene; 0 for scenes without one.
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

// The player's own buildings or, in battles, replays and visits, somebody else's.
const std::vector<TRBBuilding>& ShownBuildings() {
  const auto scene = SceneManager.GetCurScene();
  // Without a scene, as at the login, the type is 0.
  const int type = scene ? scene->GetSceneType() : 0;
  const auto& theirs = GameScriptDataCenter.enemyBuildings;
  if (type == SCENE_TYPE::SCENE_VISIT_CITY) return theirs;  // empty for an unknown city
  const bool isForeign = type == SCENE_TYPE::SCENE_BATTLE || type == SCENE_TYPE::SCENE_REPLAY;
  // A battle or replay without foreign buildings falls back to the player's own; a visit, above,
  // doesn't.
  return isForeign && !theirs.empty() ? theirs : GameScriptDataCenter.buildings;
}

// The pointer leads into the live list, so it holds only until that list changes. Callers look the
// building up anew each time and don't store it. A building without an ID is never found.
const TRBBuilding* FindBuilding(std::int64_t id) {
  const auto& buildings = ShownBuildings();
  const auto found = std::ranges::find(buildings, id, &TRBBuilding::id);
  return found == buildings.end() ? nullptr : &*found;
}

// A building that is being placed has an ID of -100000 or below; objects are numbered from 1.
std::int64_t ObjectIdOf(std::int64_t buildingId) {
  // Building 7 becomes object 100007. IDs of buildings being placed fill the numbers below:
  // -100000 becomes 99999, and -199998 becomes 1. An ID from -99999 to -1 would land among the
  // ordinary objects and not come back as itself.
  return WrappingSum(buildingId, buildingId >= 0 ? kFirstObjectId : 2 * kFirstObjectId - 1);
}
// Undoes ObjectIdOf and must change together with it: 100007 gives 7 again, and 99999 gives
// -100000.
std::int64_t BuildingIdOf(std::int64_t objId) {
  return WrappingSum(objId, objId >= kFirstObjectId ? -kFirstObjectId : 1 - 2 * kFirstObjectId);
}

}  // namespace

// ---- Objects and games ----

std::string SceneObject::GetObjectData() const {
  // As in the methods below, a building that has gone isn't an error: the answer is empty or a
  // default.
  const TRBBuilding* building = FindBuilding(buildingId_);
  return building ? MessageCodec::Encode(*building) : "";
}

std::int64_t SceneObject::GetModelID() const {
  const TRBBuilding* building = FindBuilding(buildingId_);
  return building ? building->modelId.value_or(0) : 0;
}

int SceneObject::GetObjectType() const { return host::ObjectTypeOf(GetModelID()); }
int SceneObject::GetObjectCustomType() const { return GetObjectType(); }

int SceneObject::GetState() const {
  const TRBBuilding* building = FindBuilding(buildingId_);
  return building ? building->state.value_or(0) : 0;
}

int SceneObject::GetIconState() const {
  const TRBBuilding* building = FindBuilding(buildingId_);
  // 1 means that something is timed here and ending it costs nothing at the moment.
  return building && building->completeTime.value_or(0) > 0 && host::PriceOfEnding(buildingId_) == 0 ? 1 : 0;
}

int SceneObject::GetCurArmyGroupState() const {
  constexpr int kWhole = 2;
  if (GetObjectType() != ENUM_OBJECT_TYPE::OBJECT_BUILDING_ARMYGROUP) return 0;
  const TRBBuilding* building = FindBuilding(buildingId_);
  // An army group building whose data lack the entry counts as whole; 0 is left to objects of
  // other types.
  return building ? building->GetExtra("armyGroupBuildingState").value_or(kWhole) : kWhole;
}

// Buildings without an entry of their own patrol.
int SceneObject::GetAIType() const {
  const auto found = host::city.patrolAI.find(buildingId_);
  return found == host::city.patrolAI.end() ? PATROL_AI_TYPE::PATROL_AI_TYPE_PATROL : found->second;
}

bool SceneObject::isBusy() const {
  // Training and research keep their own times.
  const TRBBuilding* building = FindBuilding(buildingId_);
  // A missing time counts as 0 and so as over. A time equal to the server's is over too.
  return building && (building->state == BUILDING_STATE::kBuildingState_Build_Busy ||
                      building->completeTime.value_or(0) > host::clocks.serverTime);
}

bool SceneObject::IsCanBeMove() const {
  // The row of level 1 stands for the whole group. Without a row the kind is 0, and the object's
  // type still rules out obstacles.
  const Ref<ConfigRow> row = DataBuilding.GetSelfBuildingDataByGroupID(GetModelID(), 1);
  const std::int64_t kind = row ? row->intValue("sub_type") : 0;
  return GetObjectType() != ENUM_OBJECT_TYPE::OBJECT_OBSTACLE && kind != ENUM_BUILDING_SUBTYPE::EBS_REMOVABLE &&
         kind != ENUM_BUILDING_SUBTYPE::EBS_SCENE;
}

bool SceneObject::IsCityLayoutObject() const {
  const auto scene = SceneManager.GetCurScene();
  return scene && scene->GetSceneType() == SCENE_TYPE::SCENE_CITY_LAYOUT;
}

bool SceneObject::IsPlayerResourcePointObject() const {
  return !DataPlayerResourcePoint.getBuildingDataById(buildingId_).empty();
}

Ref<Node> SceneObject::GetObjectShow() const {
  const TRBBuilding* building = FindBuilding(buildingId_);
  // The node is moved only when somebody asks for it, so a changed place shows after the next
  // call. Without a known place it stays where it is.
  if (origin_ || (building && building->x)) show_->setPosition(GetOrigin());
  return show_;
}

Point SceneObject::GetOrigin() const {
  // A place set on the object itself goes before the one in the building's data.
  if (origin_) return *origin_;
  const TRBBuilding* building = FindBuilding(buildingId_);
  return building ? Point{building->x.value_or(0), building->y.value_or(0)} : Point{};
}

// Where the object's icon stands, in the object's space.
Point SceneObject::GetAnimIconPoint() const {
  constexpr double kIconHeight = 60;
  return {0, kIconHeight};
}

void SceneObject::setUnSelected() {
  const auto scene = SceneManager.GetCurScene();
  // Clears the selection only if it is this object's, and posts no event, unlike
  // SelectBuildingByObjId.
  if (scene && scene->GetGame()->selected == objId_) scene->GetGame()->selected = 0;
}

SceneGame::SceneGame(int type) : type_(type) {
  if (type == ENUM_GAME_DEF::GAME_OTHER) centre_ = Point{};  // a map
}

Ref<SceneObject> SceneGame::GetBuildingByGid(int, std::int64_t buildingId) {
  // Checked first, because the look-up in objects_ adds an entry for an unknown ID.
  if (!FindBuilding(buildingId)) return {};
  // Each building gets one object, which is made on first demand and then handed out again, so
  // what is set on it lasts.
  Ref<SceneObject>& object = objects_[buildingId];
  if (!object) object = MakeRef<SceneObject>(ObjectIdOf(buildingId), buildingId);
  return object;
}

Ref<SceneObject> SceneGame::GetObjectByObjID(std::int64_t objId) { return GetBuildingByGid(1, BuildingIdOf(objId)); }

// Stored buildings are passed over, since GetObjectList leaves them out; among several of the
// type, the first in the list wins.
Ref<SceneObject> SceneGame::GetObjectByObjType(int type) {
  for (const auto& object : GetObjectList(1)) {
    if (object->GetObjectType() == type) return object;
  }
  return {};
}

std::vector<Ref<SceneObject>> SceneGame::GetObjectList(int group) {
  constexpr int kBuildings = 1;
  std::vector<Ref<SceneObject>> objects;
  // Only group 1 has objects; the others give an empty list.
  if (group != kBuildings) return objects;
  for (const TRBBuilding& building : ShownBuildings()) {
    if (building.id && !stored.contains(*building.id)) objects.push_back(GetBuildingByGid(group, *building.id));
  }
  return objects;
}

std::int64_t SceneGame::GetObjIdByBuildId(std::int64_t buildingId) const {
  // 0 can't be mistaken for an object, as their numbers start at 1.
  return FindBuilding(buildingId) ? ObjectIdOf(buildingId) : 0;
}

int SceneGame::GetPatrolNum() const {
  // Counts the shown buildings directly, so stored ones are included.
  return static_cast<int>(std::ranges::count_if(ShownBuildings(), [](const TRBBuilding& building) {
    return host::ObjectTypeOf(building.modelId.value_or(0)) == ENUM_OBJECT_TYPE::OBJECT_PATROL_CAMP;
  }));
}

bool SceneGame::IsPeaceGame() const { return type_ != ENUM_GAME_DEF::GAME_BATTLE; }

void SceneGame::SelectBuildingByObjId(std::int64_t objId) {
  // Negative numbers mean "nothing", which is kept as 0 but told to listeners as -1. Clearing an
  // empty selection posts no event, while choosing the selected object again does.
  if (objId < 0) objId = 0;
  if (objId == 0 && selected == 0) return;
  // While the menu is locked the selection can't change, but the selected object may be chosen
  // again.
  if (GameScriptHandler.lockBuildingMenu && objId != selected) return;
  // Set before the event, so that listeners already read the new selection.
  selected = objId;
  event_select_build chosen;
  chosen.m_nBuildID = objId == 0 ? -1 : objId;
  EventManager.PushEvent_Immiditly(chosen.Make());
}

Ref<SceneObject> SceneGame::GetNearLevelObjectBuilding(std::int64_t modelId, int level) {
  const TRBBuilding* nearest = nullptr;
  const auto distance = [level](const TRBBuilding& building) { return std::abs(building.level.value_or(0) - level); };
  for (const TRBBuilding& building : ShownBuildings()) {
    if (building.modelId != modelId || !building.id) continue;
    // Only a strictly smaller distance replaces the find, so the first of equals stays: for level
    // 5, a building of level 4 listed before one of level 6 is returned.
    if (!nearest || distance(building) < distance(*nearest)) nearest = &building;
  }
  return nearest ? GetBuildingByGid(1, *nearest->id) : Ref<SceneObject>();
}

// The ground and the buildings on it, as blocks.
void Scene::TakeScreenshot(const std::string& file, const Size& size) {
  if (!host::IsPlainFileName(file)) throw std::runtime_error("\"" + file + "\" isn't a picture's name");
  constexpr std::uint32_t kGround = 0x6f8f57, kBuilding = 0xd8c9a3, kObstacle = 0x808080;
  constexpr double kBlock = 36;
  const double scaleX = size.width / host::screen.size.width, scaleY = size.height / host::screen.size.height;
  host::Picture picture(static_cast<int>(size.width), static_cast<int>(size.height), kGround);
  // The limits lie far outside of any picture.
  const auto toPixel = [](double at) { return static_cast<int>(std::clamp(at, -1e6, 1e6)); };
  for (const auto& object : game_->GetObjectList(1)) {
    const Point at = object->GetOrigin();
    // The scene counts upwards and the picture downwards. On a screen 640 high at full scale, a
    // building at y = 100 gets its top row at 640 - 100 - 18 = 522.
    picture.Fill(
        toPixel((at.x - kBlock / 2) * scaleX), toPixel((host::screen.size.height - at.y - kBlock / 2) * scaleY),
        toPixel(kBlock * scaleX), toPixel(kBlock * scaleY),
        object->GetObjectType() == ENUM_OBJECT_TYPE::OBJECT_OBSTACLE ? kObstacle : kBuilding);
  }
  host::WriteFile(host::WritablePath() / file, host::EncodePng(picture));
}

Ref<ScriptScene> ScriptScene::create() {
  auto scene = MakeRef<ScriptScene>();
  // The manager holds it weakly: whoever called must keep the scene, or Switch passes it over.
  SceneManager.scriptScenes.push_back(scene.weak());
  return scene;
}

// A battle brings its own game along; without one, a new game is made to suit the scene's type.
Scene::Scene(int type, Ref<SceneGame> game) : type_(type), game_(game ? game : MakeRef<SceneGame>(GameTypeOf(type))) {}

// ---- The manager ----

void HostSceneManager::ShowFirstScene() {
  // The login scene: no game runs in it, and all that the layer shows are the login window's notices.
  WindowManager.CloseAll();
  if (const auto battle = host::GetBattle()) battle->Release();
  scene_ = nullptr;
  // A scene change that was under way, or stuck, ends with the session.
  DropLoading();
  // DropLoading leaves these alone, because Replace hands them to the next loading. Here they
  // belong to the session that ends.
  pushed_.clear();
  constexpr int kLoginWindow = 2;
  WindowManager.OpenWindow(kLoginWindow);
}

void HostSceneManager::DropLoading() {
  // The registration is found through the command, so it has to go before the command is cleared.
  host::DropRegistration(host::RegistrationOf(command_.tableAddress));
  command_ = {};
  commands_.clear();
  label_.clear();
  StopWaiting();
  // Taken out of loading_ before the battle is released, so that code reached from Release finds
  // no loading. The saved battle is released because no scene will take it over.
  const Ref<LoadingScene> dropped = std::exchange(loading_, nullptr);
  if (!dropped) return;
  if (const auto battle = BattleOf(dropped->saved)) battle->Release();
}

// The player is where he was, since the old scene stands until the switch. Where it doesn't, this leads to the city.
void HostSceneManager::StopLoading(const std::string& why) {
  host::Console("loading stopped: " + why);
  GlobleFunc.ShowWarningMessageOnMessageLayer(GameScriptHandler.translate(why));
  // The message appears even when nothing is loading; only then is there nothing to drop or close.
  if (!loading_) return;
  DropLoading();
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_loading_window_close);
}

// Step stands still while waiting_ isn't 0. Also called when nothing is awaited.
void HostSceneManager::StopWaiting() { EventManager.StopListening(std::exchange(waiting_, 0)); }

void HostSceneManager::LoadScene(int) {}
void HostSceneManager::UnloadScene(int) {}

void HostSceneManager::ShowScene(int type) { Replace(type, {}, false); }

void HostSceneManager::ReplaceScene(int type, const Event& command) { Replace(type, command, true); }

void HostSceneManager::ReplaceSceneNotLoading(int type, const Event& command, bool) { Replace(type, command, false); }

void HostSceneManager::Replace(int type, const Event& command, bool picture) {
  // A new request replaces one that is under way, with its remaining commands and its awaited
  // event.
  DropLoading();
  loading_ = MakeRef<LoadingScene>();
  // Takes over what was pushed up to now. Commands pushed later are kept for the change after this
  // one.
  commands_ = std::exchange(pushed_, {});
  picture_ = picture;
  next_ = type;
  command_ = command;
}

void HostSceneManager::PushLoadingCommand(int order, const std::string& label, int awaitedEvent,
                                          std::function<void()> function) {
  // The order of pushing matters only among equal numbers. An awaitedEvent of -1 means that there
  // is nothing to wait for.
  pushed_.push_back({order, label, awaitedEvent, std::move(function)});
}

// Each loading command has a frame of its own, and so has the switch: the picture goes on moving.
void HostSceneManager::Step() {
  if (!loading_ || waiting_) return;
  if (commands_.empty()) return Switch();
  // Held here so that the comparison below is reliable: while this reference lives, a new loading
  // can't get the same address.
  const Ref<LoadingScene> loading = loading_;
  // The smallest order runs first, and of equal ones the one pushed first: 5, 1, 5 run as 1, then
  // the two fives as pushed. The call after the last one switches.
  const auto first = std::min_element(commands_.begin(), commands_.end(), [](const auto& a, const auto& b) {
    return a.order < b.order;
  });
  // Copied and removed before it runs, since the function may request another scene and so replace
  // the whole list.
  const LoadingCommand command = *first;
  commands_.erase(first);
  if (picture_) label_ = command.label;
  if (command.awaitedEvent != -1) {
    // Start waiting before the call: the function may post the awaited event itself.
    waiting_ = EventManager.Listen(command.awaitedEvent, [this](const Event&) { StopWaiting(); });
  }
  const bool isDone = host::Guarded(host::kLoadingCommand + command.label, command.function);
  // The command may have stopped the loading, or started another one.
  if (!isDone && loading_ == loading) StopLoading("loc_loading_failed");
}

void HostSceneManager::Switch() {
  const host::CallScope call;
  // Copies, because the fields are cleared below and listeners may request the next scene, which
  // fills them anew.
  const int type = next_;
  const Event passed = command_;
  const bool runsBattle = type == SCENE_TYPE::SCENE_BATTLE || type == SCENE_TYPE::SCENE_REPLAY;
  // A battle saved during loading goes before the one that came with the request.
  const auto saved = BattleOf(loading_->saved), battle = saved ? saved : BattleOf(passed);
  const auto post = [](const Event& event) {
    host::Guarded("scene event", [&] { EventManager.PushEvent_Immiditly(event); });
  };
  if (picture_) post(EVENT_TYPE::e_event_loading_window_close);
  // Cleared before the remaining events go out: a listener that requests another scene from here
  // on starts a loading which the rest of this switch leaves alone.
  loading_ = nullptr;
  label_.clear();
  command_ = {};

  // Posted while the old scene, its windows and its battle are still there, so that listeners can
  // use them.
  if (scene_) post(EVENT_TYPE::e_event_scene_exit);
  WindowManager.CloseAll();
  if (const auto before = host::GetBattle()) before->Release();
  // ShownBuildings prefers this list in battles, so leftovers would appear in a later battle that
  // has none of its own. Visits need it, as it is what they show.
  if (!runsBattle && type != SCENE_TYPE::SCENE_VISIT_CITY) GameScriptDataCenter.enemyBuildings.clear();
  host::KeepUntilReturn(scene_.shared());
  scene_ = MakeRef<Scene>(type, runsBattle ? battle : Ref<SceneGame>());
  // Begins only now, when the new scene is already the current one.
  if (battle && runsBattle) battle->Begin();
  // Iterates over a copy, because a callback may create a script scene and so lengthen the list.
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
    // The battle's HUD isn't in defaultWindows, since it depends on this answer; a replay's is.
    const bool isArena = host::Ask("is arena battle", GameScriptHandler.callbackIsArenaBattle, false);
    WindowManager.OpenDefaultWindows({isArena ? kArenaHud : WINDOW_TYPE::WINDOW_BATTLE_HUD});
  }
  // Goes out after the windows are open, so they can hear it. In a battle, entering follows, then
  // the scene's own announcement, and last the event passed with the request.
  post(EVENT_TYPE::e_event_game_init);
  if (battle && type == SCENE_TYPE::SCENE_BATTLE) {
    post(EVENT_TYPE::e_event_scene_enter);
    post(EVENT_TYPE::e_event_trigger_event_enter_battle);
  }
  if (const int announced = SwitchEventOf(type)) post(announced);
  // An event that carries a command isn't posted; a battle in it has been taken out above.
  if (passed.GetEvent() != 0 && !passed.HasCommand()) post(passed);
}

namespace host {

void StopLoading(const std::string& why) { SceneManager.StopLoading(why); }

void ResetScenes() {
  // Clears the default windows too, so they are filled in again below.
  SceneManager = {};
  // What the scene is about comes first, so that it lies at the bottom.
  const auto withHud = [](int first, std::initializer_list<int> more = {}) {
    // The extra windows go between the common ones and the last two: withHud(620, {452}) gives
    // 620, 200, 204, 205, 215, 321, 452, 898, 900.
    std::vector<int> windows{first, 200, 204, 205, 215, 321};
    windows.insert(windows.end(), more);
    windows.insert(windows.end(), {898, 900});
    return windows;
  };
  SceneManager.defaultWindows = {
      {SCENE_TYPE::SCENE_VISIT_CITY, {WINDOW_TYPE::WINDOW_CITY_VISIT}},
      {SCENE_TYPE::SCENE_REPLAY, {kReplayHud}},
      {SCENE_TYPE::SCENE_CITY_LAYOUT, {WINDOW_TYPE::LAYER_CITY_BUILDING_MENU}},
      {SCENE_TYPE::SCENE_MAIN_CITY, withHud(WINDOW_TYPE::LAYER_CITY_BUILDING_MENU)},
      {SCENE_TYPE::SCENE_WORLD_MAP, withHud(kCampaignMap, {452})},
      {SCENE_TYPE::SCENE_SLG_UNION, withHud(620)},
      {SCENE_TYPE::SCENE_SLG_KVK, withHud(620)},
      {SCENE_TYPE::SCENE_SLG_CAPITAL, withHud(620)},
      {SCENE_TYPE::SCENE_CORPS_BATTLE, {752, 753}},
      {SCENE_TYPE::SCENE_CORPS_CARD, {1110, 1111}},
      {SCENE_TYPE::SCENE_CORPS_BATTLE4, {1200, 1201}}};
}

}  // namespace host
