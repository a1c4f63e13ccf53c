/*
 * Builds the worlds of server-described battles and turns their level's trigger events into
 * actions. While the loader reads a level, a callback completes the server's JSON with the map's
 * region; the same JSON goes back to the loader and is later read into initConfig, so the world
 * and the HUDs start from one description. Afterwards OnDoEvent passes weapon, squad, camera and
 * end triggers on, with BattleTriggerRules deciding where the kinds of battle differ. A camera
 * move and the event for its end are tied together by cameraMoveEndTriggerID.
 */
#include "game/battle/game_battle_live.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <utility>

#include "game/battle/battle_json.h"
#include "game/battle/battle_loading.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/player/config_models.h"
#include "host/bytes.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/records.h"
#include "host/ui/window.h"

using nlohmann::json;

namespace {

// The ground's second axis is z in a LogicPoint but y in a Point, so offset.z belongs to y.
Point Shifted(double x, double y, const LogicPoint& offset) { return {x + offset.x, y + offset.z}; }

// Whole numbers stay whole: a reader of integers refuses 1500.0.
json ToJson(double number) {
  // Just below 2^53, up to which a double holds every whole number exactly. So 1500.0 becomes
  // 1500, while 0.5, 1e16, infinities and NaN stay doubles and never reach the integer cast.
  constexpr double kMostExact = 9e15;
  if (number != std::floor(number) || std::abs(number) > kMostExact) return number;
  return static_cast<std::int64_t>(number);
}

// The server's description, completed with what the client knows.
json MakeConfig(const std::string& levelName, const BattleStartReply& reply, const std::string& mapBytes) {
  const BattleJsonRecord& battle = reply.battleJson;
  // The packed form wins over the text; with neither, the battle starts as an empty object.
  json config = ParseBattleJson(battle.gzip ? host::Inflate(*battle.gzip) : battle.text.value_or("{}"));
  // An empty "[]" has to become an object first, because nlohmann's operator[] with a string key
  // throws on an array.
  if (config.is_array() && config.empty()) config = json::object();
  const auto map = MessageCodec::Decode<TRBDataMap>(mapBytes).value();
  config["recordId"] = battle.recordId;
  config["levelName"] = levelName;
  config["battle_bin"] = reply.bin_filepath;
  config["mapRegion"] = {
      {"x", ToJson(map.mapOriginX)},
      {"y", ToJson(map.mapOriginY)},
      {"w", ToJson(map.mapWidth)},
      {"h", ToJson(map.mapHeight)}};
  return config;
}

Ref<GameBattle> CreateGame(const BattleTriggerRules& rules, const std::string& levelName,
                           const Ref<BattleStartReply>& reply) {
  json config;
  // The loader's callback fills `config` by reference, so it can be read only after loadGame has
  // returned. The battle's ID is sent from there, before the world is created.
  const std::string loaded = LevelLoader.loadGame(levelName, [&](const std::string&, const std::string& map) {
    config = MakeConfig(levelName, *reply, map);
    GameBattle::SendBattleIdToCrashReporter(reply->battleJson.recordId);
    return WriteBattleJson(config);
  });
  const auto world = MakeRef<GameBattleLive>(rules);
  LoadWorldConfig(*world, loaded);
  world->initConfig = ReadBattleConfig(config);
  return world;
}

}  // namespace

void LoadWorldConfig(GameBattle& world, const std::string& config) {
  world.LoadConfig(config);
  // The cast drops any fraction, so 2.9 would count as 2.
  world.GetWorld()->setUpdateMultiplier(static_cast<int>(GetBattelCfgNumberById(BattleCfg::kUpdateMultiplier)));
}

Ref<GameBattle> GameBattlePVP::createGame(int, const std::string& levelName, const Ref<BattleStartReply>& reply) {
  return CreateGame({}, levelName, reply);
}

Ref<GameBattle> GameBattlePVE::createGame(int, const std::string& levelName, const Ref<BattleStartReply>& reply) {
  return CreateGame({.focusesAreas = true}, levelName, reply);
}

Ref<GameBattle> GameBattleArena::createGame(const std::string& levelName, const Ref<BattleStartReply>& reply) {
  return CreateGame({}, levelName, reply);
}

GameBattleLive::GameBattleLive(const BattleTriggerRules& rules) : rules_(rules) {
  // The virtual call is resolved when the callback runs, not here, so a derived world's
  // OnInitCallback is reached.
  callbackOnInitialize = [this] { OnInitCallback(); };
}

void GameBattleLive::MoveCamera(std::int64_t, double x, double y, double scale, double speed) {
  constexpr double kUsualSpeed = 100, kShortestMove = 0.1;
  enum { kPosition = 1, kZoom = 2 };
  const LogicPoint centre = WorldToLogicPosition({host::screen.size.width / 2, host::screen.size.height / 2});
  const double distance = std::hypot(x - centre.x, y - centre.z);
  event_scene_camera camera;
  // Time is distance over speed. From (0, 0) to (300, 400) it is 500 / 100 = 5 at the usual speed,
  // which also replaces a speed of 0 or below; a move to the present centre still takes 0.1.
  camera.m_fTransitionTime = std::max(distance / (speed > 0 ? speed : kUsualSpeed), kShortestMove);
  camera.m_posBase = {x, y};
  // The flags tell which fields count: 1 moves only, 1 | 2 = 3 also zooms. Without a positive
  // scale the zoom field isn't set.
  camera.m_nModifyFlag = kPosition;
  if (scale > 0) {
    camera.m_nModifyFlag |= kZoom;
    camera.m_fCameraZoom = scale;
  }
  EventManager.PushEvent_Immiditly(camera.Make(), 3);
}

bool GameBattleLive::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_trigger_aciton_set_battle_can_place_army:
      if (const auto* trigger = event.As<event_trigger_aciton_set_battle_can_place_army>()) {
        allowPlaceArmy = trigger->m_canPlaceArmy;
      }
      break;
    case EVENT_TYPE::e_event_trigger_event_enter_battle: Pause(false); break;
    case EVENT_TYPE::e_event_trigger_action_delay_battle_end: isDelayResult = true; break;
    case EVENT_TYPE::e_event_use_support_weapon:
      if (const auto* trigger = event.As<event_use_support_weapon>()) {
        // Weapon IDs count from 1 and slots from 0, so ID 3 means slot 2. With a single weapon it
        // is slot 0 whatever the ID.
        const int slot = rules_.hasOneWeapon ? 0 : trigger->m_nWeaponID - 1;
        const LogicPoint& target = trigger->m_posTargetPos;
        GetWorld()->triggerWeaponSlot(slot, Shifted(target.x, target.z, GetLogicWorldOffset()));
      }
      break;
    case EVENT_TYPE::e_event_trigger_action_add_attack_unit_at_point:
      if (const auto* trigger = event.As<event_trigger_action_add_attack_unit_at_point>()) {
        const Point& place = trigger->m_placePos;
        // Army indices count from 1 as well: army 1 is squad slot 0.
        GetWorld()->triggerSquadSlot(trigger->m_armyIndex - 1, Shifted(place.x, place.y, GetLogicWorldOffset()));
      }
      break;
    case EVENT_TYPE::e_event_trigger_action_move_battle_field:
      if (const auto* trigger = event.As<event_trigger_action_move_battle_field>()) {
        MoveCamera(trigger->m_gid, trigger->m_posX, trigger->m_posY, trigger->m_Scale, trigger->m_speed);
        cameraMoveEndTriggerID = trigger->m_callTriggerIndex;
      }
      break;
    case EVENT_TYPE::e_event_scene_camera_end:
      // Resetting to -1 while reading answers each waiting trigger once. A camera that stops with
      // nobody waiting posts nothing; 0 is a valid trigger ID.
      if (const int waiting = std::exchange(cameraMoveEndTriggerID, -1); waiting >= 0) {
        event_trigger_finish_hold_state finish;
        finish.m_triggerIndex = waiting;
        PostEvent(finish.Make());
      }
      break;
    case EVENT_TYPE::e_event_trigger_action_do_battle_end:
      DataPlayer.SetDefenceBack(true);
      // Only sets a flag, so the world isn't left while this event is still being handled.
      EndByLevel();
      break;
    case EVENT_TYPE::e_event_scene_enter:
      if (rules_.showsGrid) {
        event_show_area_grid grid;
        grid.m_nGridType = ENUM_GRID_TYPE::GRID_TYPE_ARMY_DEPLOY;
        PostEvent(grid.Make());
      }
      break;
    case EVENT_TYPE::e_event_trigger_action_focus_area:
      if (const auto* trigger = event.As<event_trigger_action_focus_area>(); trigger && rules_.focusesAreas) {
        GameScriptDataCenter.TriggerLayerFocusBattleArea(trigger->m_areaId);
      }
      break;
    default: break;
  }
  // Also for the events handled above, so the windows get every one of them.
  return true;
}
