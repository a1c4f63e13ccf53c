/*
 * Ties the game to its host. InitGame starts the modules, sets the platform's hooks, resets the
 * state that is kept here and fills GameScriptHandler with callbacks, through which the host then
 * drives the game. OnGameInit sets up the language, the heartbeat preferences and the creation of
 * windows, OnGameReloadTable reads tables and texts anew, and the loading callback goes on to the
 * login data. A window that closes only raises hasClosedWindow; the end of the frame takes it out
 * of the tables.
 */
#include "game/startup/gameinit.h"

#include <string>
#include <utility>
#include <vector>

#include "game/battle/data_battle.h"
#include "game/battle/game_battle_tutorial_defend.h"
#include "game/common/cache.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/guide/guide.h"
#include "game/guide/guide_messages.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/pushes.h"
#include "game/startup/bootstrap.h"
#include "game/startup/login_load.h"
#include "game/startup/login_offers.h"
#include "game/startup/modules.h"
#include "game/startup/window_factory.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/console.h"
#include "host/data/enemy_city.h"
#include "host/data/models.h"
#include "host/data/world_map.h"
#include "host/files.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/scheduler.h"

namespace {

std::int64_t flushTipSerial = 0;  // the newest tip that was seen
bool hasClosedWindow = false;     // in this frame

// Gives nothing when the parameter is missing, so a caller needn't check the length of the list.
std::optional<std::int64_t> ReadNumber(const std::vector<std::string>& params, std::size_t index) {
  return index < params.size() ? ToWholeNumber(params[index]) : std::nullopt;
}

// Shows the tip that the host's heartbeat has left, once for each serial.
void PollFlushTip() {
  const std::int64_t serial = PreferencesStore.getIntegerForKey("heartbeat_ping_flush_tip_serial");
  if (serial <= flushTipSerial) return;
  // Marked as seen before the two checks below: a tip that comes while tips are switched off, or
  // without a text, isn't made up for later. If serial 5 is passed over like this, the next that
  // can show is 6.
  flushTipSerial = serial;
  if (!PreferencesStore.getBoolForKey("heartbeat_ping_show_flush_tip")) return;
  const std::string message = PreferencesStore.getStringForKey("heartbeat_ping_flush_tip_message");
  if (!message.empty()) GlobleFunc.ShowNormalMessageOnMessageLayer(message);
}

// After a restart the host has its own language again.
void UseChosenLanguage() {
  DataLocal.SetLanguage(GetLanguageCode());
  DataLocal.initLocalMap();
  UpdateTextSettings();
}

void OnGameInit() {
  logger.info("language %s", GetLanguageCode().c_str());
  if (DataLocal.getLanguageCode() == GetLanguageCode()) {
    UpdateTextSettings();  // the host has read the texts already
  } else {
    UseChosenLanguage();
  }
  UpdateIsFlipX();
  PreferencesStore.setBoolForKey("heartbeat_ping_track_enabled", true);
  PreferencesStore.setIntegerForKey("heartbeat_ping_flush_timeout_sec", 120);
  PreferencesStore.setIntegerForKey("heartbeat_ping_flush_min_interval_sec", 5);
  PreferencesStore.setBoolForKey("heartbeat_ping_show_flush_tip", false);
  // Tips left from an earlier run count as seen: with 7 stored here, 8 is the first that can show.
  // This has to come before the polling starts.
  flushTipSerial = PreferencesStore.getIntegerForKey("heartbeat_ping_flush_tip_serial");
  host::timers.Every(0.2, PollFlushTip);
  SceneManager.GetWindowFactory().callbackOnCreateWindow = CreateWindowById;
  YXAnimManager.setAutoRemoveTexture(true);
  YXAnimManager.setAutoRemoveSharedAnimData(true);
}

void OnGameReloadTable() {
  const std::string version = GetClientVersionText();
  host::Log("client version " + version);
  if (PlatformHelper.IsPhone()) {
    CrashReporter.setVersion(version);
    CrashReporter.setUserValue("client_version", version);
  }
  // Only logged; the tables below are loaded either way.
  const bool hasBattleData = std::filesystem::exists(host::WritablePath() / "ct_battle_config.bd");
  host::Log(std::string("ct_battle_config.bd ") + (hasBattleData ? "exists" : "doesn't exist"));
  LoadSchemas();
  LoadGameLibrary();
  PreferencesStore.setBoolForKey("debug_http_exception_detail", false);

  // The downloaded language table replaces the one that was read at the start.
  const std::string language = GetLanguageCode();
  TD.unloadTable("ct_local_title");
  TD.unloadTable("ct_local_en");  // its texts stand in for missing ones
  TD.unloadTable("ct_local_" + language);
  TD.loadTable("ct_local_" + language);
  // Called once the table has been replaced, so that the language map is set up from the new
  // texts.
  UseChosenLanguage();

  TD.unloadTable("ct_battle_config");
  TD.loadTable("ct_battle_config");
  // Dropped here and read again with the list below, while ct_battle_config is reloaded on the
  // spot.
  TD.unloadTable("ct_sound");
  for (const char* table : {
           "ct_windows",
           "ct_preload_animations",
           "ct_sound",
           "ct_info",
           "ct_map_entity",
           "ct_player_level",
           "ct_prop",
           "ct_tips",
           "ct_formation_data",
           "ct_animation_data",
           "ct_mail",
           "ct_achievement",
           "ct_new_army",
           "ct_new_buff",
           "ct_new_buildings",
           "ct_new_skill",
           "ct_new_weapon",
           "ct_new_army_country",
           "ct_country_model",
           "ct_player_name",
           "ct_shop",
           "ct_hero",
           "ct_hero_level",
           "ct_hero_star",
           "ct_hero_stage",
           "ct_hero_friendship",
           "ct_rank",
           "ct_worldmap_area",
           "ct_worldmap_point",
           "ct_corps",
           "ct_trans",
           "ct_producter_list",
           "ct_defense",
           "ct_defence_tournament",
           "ct_superweapon",
           "ct_function_unlock",
           "ct_instance_warlord",
           "ct_shop_goods",
           "ct_push",
       }) {
    // Only ct_animation_data gets "animation" as its second argument. The string_view makes this a
    // comparison of texts, where == on two char pointers would compare addresses.
    TD.loadTable(table, std::string_view(table) == "ct_animation_data" ? "animation" : "");
  }
}

void OnFirstBattle() {
  DataEnemyCity.setLoadDemoBattleData();
  gBattleData.isNewBattle = true;
  // Not a kind with its own HUD, whatever was fought before on this device.
  gBattleData.battleMode = BattleMode::PVE;
  gBattleData.battleType = BattlePveType::NewHand;
  const auto battle = GameBattleTutorialDefend::createGame();
  addref(battle);  // until the host releases the battle
  event_create_battle_scene command;
  command.game_battle = battle;
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE, command.Make());
}

void OnPVEBattle() {
  // Asks for the level that is selected on the world map. Unlike OnFirstBattle, this function
  // doesn't change the scene itself.
  const WorldMapLevel level = DataWorldMap.getSelectLevel();
  RequestPveStartBattle(PveStartParam{.pveType = level.type, .areaId = level.areaId, .passId = level.ownerId});
}

// A window may be closed by a function of its own, which goes on until it returns.
void ReleaseClosedWindows() {
  // The flag is lowered before the work, so a window that closes during it raises the flag again
  // and is dealt with at the end of the next frame. In a frame without a close nothing is
  // searched.
  if (!std::exchange(hasClosedWindow, false)) return;
  HoldingTable closed;  // what their end releases can't change the tables that are searched
  for (HoldingTable* windows : {&CachedWindows, &InitLayers}) {
    std::erase_if(*windows, [&](const auto& window) {
      // The cast isn't checked, so both tables may hold nothing but WindowBase objects. An open
      // window stays; a closed one is put into `closed` before it is erased, which keeps it alive
      // until this function returns.
      if (std::static_pointer_cast<const WindowBase>(window)->IsOpen()) return false;
      closed.insert(window);
      return true;
    });
  }
  // Runs once a frame, however many windows have closed, and before `closed` lets go of them.
  GoOnWithLoginOffers();
}

void InstallCallbacks() {
  auto& handler = GameScriptHandler;
  handler.callbackOnResp = DispatchPush;
  handler.callbackOnTriggerAction = [](int action, int, const std::vector<std::string>& params) {
    constexpr int kGuideBuildingList = 64, kLogged = 65;
    // The page comes first and the building second. A parameter that is missing empties the value,
    // so that none is left from an earlier trigger.
    if (action == kGuideBuildingList) {
      gTriggerNextPageIdx = ReadNumber(params, 0);
      gTriggerBuildingId = ReadNumber(params, 1);
    } else if (action == kLogged) {
      logger.info("trigger action %d", action);
    }
    // False for each action, the two above included.
    return false;
  };
  handler.callbackPushTutorialState = [](int p1, int p2, int p3, int p4) {
    // The state is sent only while the first number is below kGuideFinished; from there on the
    // server hears nothing more from here.
    if (p1 < kGuideFinished) SendRequestQuietly(TutorialStateRequest{{p1, p2, p3, p4}});
  };
  handler.callbackGetUserHeroes = [] { return gPlayerData.heroes; };

  handler.callbackOnGameInit = OnGameInit;
  handler.callbackIsReloadTextureAfterHotFix = [] { return true; };
  handler.callbackOnInitSelectNation = [] {
    SceneManager.LoadScene(SCENE_TYPE::SCENE_SELECT_NATION);
    SceneManager.ShowScene(SCENE_TYPE::SCENE_SELECT_NATION);
  };
  handler.callbackOnFirstBattle = OnFirstBattle;
  handler.callbackOnPVEBattle = OnPVEBattle;
  handler.callbackOnGameReloadTable = OnGameReloadTable;
  handler.callbackOnGameLoading = [] {
    logger.info("game loading");
    CorpsPushTime();  // a host may have learnt the server's time since the clear
    BuildConfigIndices();
    LoadLoginData();
  };
  handler.callbackOnClearData = [] {
    // Modules are cleared in the order of GetModules; one without a clear function is passed over.
    for (const Module& module : GetModules()) {
      if (module.clear) module.clear();
    }
  };

  handler.callbackOnClearUnforceGuide = ClearUnforcedGuideData;
  handler.callbackOnResponseError = [](int type, int code) { PlayerResponseErrorHandler(type, code); };
  handler.callbackOnMakePurchaseResult = [](bool success, const std::string& message) {
    logger.debug("purchase: %s, %s", success ? "success" : "failure", message.c_str());
    // After a success the server's push takes the overlay down.
    if (!success) GlobleFunc.RemoveWindowLoding();
  };
  handler.callbackOnWindowClosed = [](int id) {
    hasClosedWindow = true;
    gPlayerData.closeWindowId = id;
    PostEvent(EVENT_TYPE::e_event_type_close_resource_bar_window);
  };
  handler.callbackOnFrameEnd = [] {
    ReleaseClosedWindows();
    TurnUpright();
  };
  handler.callbackOnTopWindow = [](int id) {
    gPlayerData.updateMaxZorderWindowId = id;
    PostEvent(EVENT_TYPE::e_event_type_update_max_zorder_window);
  };
}

}  // namespace

bool apiNotLessThan(int ver) { return DataLibrary.getAPIVersion() >= ver; }

void InitGame() {
  for (const Module& module : GetModules()) {
    if (module.start) module.start();
  }
  // Pause and resume become events, so that listeners needn't know of the platform.
  PlatformHelper.onPause = [] { PostEvent(EVENT_TYPE::e_event_type_runtime_pause); };
  PlatformHelper.onResume = [] { PostEvent(EVENT_TYPE::e_event_type_runtime_resume); };
  PlatformHelper.onMemoryWarning = [] { YXAnimManager.removeUnusedTextures(); };
  logger.threshold = Logger::kInfo;
  Profiler.setWritablePath(host::WritablePath().string());
  logger.info("profiler ready");
  // What an earlier start of the game has left goes before the callbacks are installed, since they
  // work with it. flushTipSerial gets its real starting value in OnGameInit.
  CachedWindows.clear();
  flushTipSerial = 0;
  gTriggerNextPageIdx.reset();
  gTriggerBuildingId.reset();
  // InstallDebugMenu fills other members of the same handler, so neither call overwrites what the
  // other has set.
  InstallCallbacks();
  InstallDebugMenu();
  InstallCityCallbacks();
  InstallGuideFocus();
  InstallFuncAnnouncer();
}
