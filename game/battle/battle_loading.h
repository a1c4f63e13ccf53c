// The only way into a battle: the feature's start request is answered, and a chain of loading commands fetches what is
// out of date, builds the world and changes to the battle scene.
//
//   SendRequest(OreStartRequest{...}, [=](const OreStartReply& reply) {
//     BattleLoading loading{.battleMode = BattleMode::PVP, .battleType = BattlePvpType::Ore};
//     loading.levelName = GetPvpLevelName(reply.enemyPlayer ? reply.enemyPlayer->nation : 0);
//     loading.reply = MakeRef<BattleStartReply>(reply);
//     loading.load = [](const std::string& level, const Ref<BattleStartReply>& start) {
//       return LoadPvpBattleData(BattlePvpType::Ore, level, start);
//     };
//     loading.finish = ...;      // the feature's finish request
//     loading.showResult = ...;  // its result window
//     loading.back = {.event = EVENT_TYPE::e_event_type_ore_main_window};
//     if (LoadBattle(loading) && callback) callback();
//   });
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "game/battle/battle_outcome.h"
#include "game/battle/way_back.h"
#include "host/ref.h"

class GameBattle;
struct PlayerSimpleRecord;

// ---- The start request and its reply ----

std::string GetBattleBinMD5();  // of the local battle data; empty without any
int GetBattleVersion();         // of the battle engine

// Every start request includes them, and its records.cpp battle_loading_description.h. They are filled in when the
// record is created.
struct BattleVersionFields {
  std::string battleBinMd5 = GetBattleBinMD5();
  int battleClientVer = GetBattleVersion();
};

struct BattleJsonRecord {
  std::optional<std::string> text, gzip;  // the world's configuration; `gzip` is used when both are there
  std::int64_t recordId = 0;
  std::string battleBinPath, battleBinMd5;  // the battle data to use: its path below the CDN, and its checksum
};

// The answer to every feature's start request. The features' own replies derive from it.
struct BattleStartReply {
  BattleJsonRecord battleJson;
  Ref<PlayerSimpleRecord> enemyPlayer;
  int newGuideValue = 0;
  std::string bin_filepath;  // where the battle data lie; not from the server
};

// ---- Loading ----

struct BattleLoading {
  int battleMode = 0;  // of BattleMode
  int battleType = 0;  // of BattlePveType or BattlePvpType
  std::string levelName;

  // The answered start. A feature whose request is part of the loading provides `fetch` instead, which sends the
  // request and passes on the reply. Without a reply the loading stops.
  Ref<BattleStartReply> reply;
  std::function<void(std::function<void(const Ref<BattleStartReply>&)> answered)> fetch;

  // Builds the world and hands it over: one of the three functions below.
  std::function<Ref<GameBattle>(const std::string& levelName, const Ref<BattleStartReply>& reply)> load;
  std::function<void(const BattleOutcome& outcome, std::function<void()> answered)> finish;
  std::function<void(const BattleOutcome& outcome)> showResult;
  WayBack back;
};

// False when a scene is already loading: then the first start counts, and the caller does nothing more. The same
// applies when the player has left before the server's answer arrived.
bool LoadBattle(BattleLoading loading);

std::string GetPvpLevelName(int nation);  // the city of a nation; an unknown one counts as 1

// A fight against a player's city; `finish` and `showResult` are the feature's. The nation is that of the reply's enemy
// unless it is given.
BattleLoading MakeCityBattle(int pvpType, const Ref<BattleStartReply>& reply, std::optional<int> nation = {});

Ref<GameBattle> LoadPveBattleData(int pveType, const std::string& levelName, const Ref<BattleStartReply>& reply);
Ref<GameBattle> LoadPvpBattleData(int pvpType, const std::string& levelName, const Ref<BattleStartReply>& reply);
Ref<GameBattle> LoadArenaBattleData(const std::string& levelName, const Ref<BattleStartReply>& reply);

// ---- For chains of other kinds: replays and visits ----

// Pushes two loading commands: the level's file at `order`, and its further files at `order` + 5.
void PushLevelFiles(int order, std::function<std::string()> levelName);
// Fetches a file of battle data into the folder of the replays, unless it is already there, and returns its local path.
// In both cases e_event_resouce_download_success tells when it is ready.
std::string FetchBattleFile(const std::string& address, const std::string& path, const std::string& md5);
void HandOverWorld(const Ref<GameBattle>& world);  // keeps it alive, and passes it to the scene that is being loaded
// For the last command. A player who comes from a shared map leaves that map, but only when nothing can stop the
// loading any more. Ask for it before the scene changes.
std::function<void()> LeaveMapLater();
