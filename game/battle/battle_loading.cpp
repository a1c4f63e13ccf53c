/*
 * Queues the steps that lead from a start request to the battle scene, and builds the live worlds.
 * LoadBattle pushes commands at 5 and 10 for the level's files, at 15 for a request still to be
 * sent, at 20 for the battle data and at 25 for the world. They share one BattleLoading, through
 * which the reply of step 15 reaches the later ones. Steps that wait are ended by an event, so
 * each path through them has to post it or stop the loading.
 */
#include "game/battle/battle_loading.h"

#include <algorithm>
#include <utility>

#include "game/battle/data_battle.h"
#include "game/battle/game_battle_live.h"
#include "game/common/cache.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/guide/scenes.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "host/bytes.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/files.h"
#include "host/net/network.h"
#include "host/place.h"
#include "host/platform.h"
#include "host/resources.h"
#include "host/scene.h"
#include "host/script_handler.h"

namespace {

constexpr int kDownloaded = EVENT_TYPE::e_event_resouce_download_success;

// Ends a step that waits for a download: at once when there is nothing to fetch.
void DownloadIf(bool isStale) {
  if (isStale) {
    ResourceManager.downloadResourceFiles();
  } else {
    // Posted by hand, since no download will do it and the step would wait forever.
    PostEvent(kDownloaded);
  }
}

// The step that sends the start request. Anything but a readable reply stops the loading.
void AskForStart(const Ref<BattleLoading>& loading) {
  gBattleData.battleMode = loading->battleMode;
  gBattleData.battleType = loading->battleType;
  // Held weakly, so that a pending request doesn't keep the scene alive. Comparing it with the
  // current scene keeps a late reply from touching another loading.
  const std::weak_ptr<LoadingScene> scene = SceneManager.GetLoadingScene().weak();
  const auto isCurrent = [scene] {
    const Ref<LoadingScene> asking = scene;
    return asking && asking == SceneManager.GetLoadingScene();
  };
  // Set up before the request is sent. It stops the loading only if no reply was stored and the
  // same scene is still loading.
  const host::WaiterScope waiter(std::make_shared<host::Waiter>([=] {
    if (isCurrent() && !loading->reply) host::StopLoading("loc_loading_failed");
  }));
  loading->fetch([=](const Ref<BattleStartReply>& reply) {
    // An empty reply leaves loading->reply unset, which is what the waiter's callback tests.
    if (!isCurrent() || !reply) return;
    if (reply->battleJson.battleBinPath.empty()) return host::StopLoading("loc_loading_failed");
    // Stored before the event goes out: the event ends this step, and the next ones read the
    // reply.
    loading->reply = reply;
    PostEvent(EVENT_TYPE::e_event_enemy_data_requested);
  });
}

void Load(const Ref<BattleLoading>& loading) {
  const std::string folder = ResourceManager.getDownloadPath("replays/");
  // The same folder and path as in FetchBattleFile, so this is the file that the step before
  // fetched. It is set before load, which receives the reply.
  loading->reply->bin_filepath = host::DownloadedFile(folder, loading->reply->battleJson.battleBinPath);
  gBattleData.isNewBattle = false;
  const auto world = loading->load(loading->levelName, loading->reply);
  // The world has been handed over by now, but by reference, so what is set here still reaches it.
  world->finish = loading->finish;
  world->showResult = loading->showResult;
  world->back = loading->back;
}

// The steps that all live worlds share: the old scene's data go, the world is made and handed over.
template <class Create> Ref<GameBattle> LoadLiveWorld(Create create) {
  // Goes out before create(), so that it can't release anything of the new world.
  PostEvent(EVENT_TYPE::e_event_enemy_city_data_release);
  const Ref<GameBattle> world = create();
  HandOverWorld(world);
  event_fetch_enemy_data_done done;
  done.m_nMode = 1;
  PostEvent(done.Make());
  return world;
}

}  // namespace

std::string GetBattleBinMD5() {
  const std::string file = host::FindGameFile("battle.bd");
  return file.empty() ? "" : host::Md5(host::ReadFile(file));
}

int GetBattleVersion() { return GameScriptHandler.getBattleVersion().value_or(0); }

// A given nation wins, then the enemy's, then 0, which GetPvpLevelName turns into 1. The reply
// must not be empty even when a nation is given, because the fallback is evaluated in any case.
BattleLoading MakeCityBattle(int pvpType, const Ref<BattleStartReply>& reply, std::optional<int> nation) {
  BattleLoading loading{.battleMode = BattleMode::PVP, .battleType = pvpType, .reply = reply};
  loading.levelName = GetPvpLevelName(nation.value_or(reply->enemyPlayer ? reply->enemyPlayer->nation : 0));
  loading.load = [pvpType](const std::string& level, const Ref<BattleStartReply>& start) {
    return LoadPvpBattleData(pvpType, level, start);
  };
  return loading;
}

bool LoadBattle(BattleLoading given) {
  // Tested before anything is queued, so a refused start leaves no commands behind.
  if (SceneManager.IsSwitching() || !host::IsAskedHere()) return false;
  const auto loading = MakeRef<BattleLoading>(std::move(given));
  // These steps run before the fetch at 15, so the level's name must be known without the reply.
  PushLevelFiles(5, [loading] { return loading->levelName; });
  if (loading->fetch) {
    SceneManager.PushLoadingCommand(15, "Fetching Enemy Data", EVENT_TYPE::e_event_enemy_data_requested, [loading] {
      AskForStart(loading);
    });
  } else {
    // With the reply at hand, mode and type are set at once; otherwise AskForStart sets them when
    // its step runs.
    gBattleData.battleMode = loading->battleMode;
    gBattleData.battleType = loading->battleType;
  }
  SceneManager.PushLoadingCommand(20, "Check Battle Config Cache", kDownloaded, [loading] {
    const BattleJsonRecord& battle = loading->reply->battleJson;
    FetchBattleFile(DataLibrary.getCDNServer(), battle.battleBinPath, battle.battleBinMd5);
  });
  // LeaveMapLater() is called here, while the old scene still stands; the function it returns runs
  // only after Load has succeeded.
  SceneManager.PushLoadingCommand(25, "Load Battle Data", -1, [loading, leaveMap = LeaveMapLater()] {
    Load(loading);
    leaveMap();
  });
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE);
  return true;
}

std::string GetPvpLevelName(int nation) { return "zhucheng_pvp_" + std::to_string(std::max(nation, 1)); }

Ref<GameBattle> LoadPveBattleData(int pveType, const std::string& levelName, const Ref<BattleStartReply>& reply) {
  // Set before the world is created; 0 means that the reply brings no new value.
  if (reply->newGuideValue > 0) DataPlayer.SetGuideValueForTrigger(reply->newGuideValue);
  return LoadLiveWorld([&] {
    gBattleData.isNewBattle = false;
    return GameBattlePVE::createGame(pveType, levelName, reply);
  });
}

Ref<GameBattle> LoadPvpBattleData(int pvpType, const std::string& levelName, const Ref<BattleStartReply>& reply) {
  return LoadLiveWorld([&] { return GameBattlePVP::createGame(pvpType, levelName, reply); });
}

Ref<GameBattle> LoadArenaBattleData(const std::string& levelName, const Ref<BattleStartReply>& reply) {
  return LoadLiveWorld([&] { return GameBattleArena::createGame(levelName, reply); });
}

void PushLevelFiles(int order, std::function<std::string()> levelName) {
  SceneManager.PushLoadingCommand(order, "Check Level Version", kDownloaded, [levelName] {
    // Drops what is still queued, so that this step fetches only its own file.
    ResourceManager.cleanDownloadQueue();
    DownloadIf(ResourceManager.updateOptionalAsset(levelName() + ".ld"));
  });
  SceneManager.PushLoadingCommand(order + 5, "Check Level Misc Files Version", kDownloaded, [levelName] {
    bool isStale = false;
    for (const std::string& file : DataLibrary.getMiscLevelFile(levelName())) {
      if (ResourceManager.updateOptionalAsset(file)) isStale = true;  // no early exit: asking also queues it
    }
    DownloadIf(isStale);
  });
}

std::string FetchBattleFile(const std::string& address, const std::string& path, const std::string& md5) {
  const std::string folder = ResourceManager.getDownloadPath("replays/");
  const std::string file = host::DownloadedFile(folder, path);
  ResourceManager.cleanDownloadQueue();
  DownloadIf(ResourceManager.updateUrlCachedFile(address + "/" + path, md5, folder));
  return file;
}

// Needs a loading scene, so it has to run from a loading command.
void HandOverWorld(const Ref<GameBattle>& world) {
  addref(world);  // until the host releases the world
  event_create_battle_scene command;
  command.game_battle = world;
  SceneManager.GetLoadingScene()->SetSaveParam(command.Make());
}

std::function<void()> LeaveMapLater() {
  // The map is checked when the function is made, not when it runs: by then the scene has changed.
  return [isOnMap = IsOnSLGMap()] {
    if (isOnMap) RequestSLGLeaveMap();
  };
}
