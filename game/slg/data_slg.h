// The shared strategy maps: the alliance's map, the one of several servers, and the capital's. The player is on exactly
// one of them; `gSLGData` is what the client knows of it.
//
// Entering a map brings a snapshot of all that is the player's own there; views and pushes keep it current.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/slg/enums.h"
#include "game/slg/slg_records.h"
#include "host/ref.h"

struct AutoJoinState;
struct SLGBattleSide;

struct SLGMapDesc {
  std::string type;                   // "union", "kvk" (several servers) or "capital"
  TilePoint coord;                    // of the player's city
  TilePoint basePoint;                // of the alliance's base
  std::vector<TilePoint> firstPoint;  // where the guide leads
  int migrateCount = 0;               // how often the city was moved
};

// An order to the map's camera, followed by e_event_type_slg_move_camera_to_tile. The map clears it.
struct JumpTileParam {
  double tileX = 0, tileY = 0;
  double moveTime = 0;          // seconds
  std::optional<double> scale;  // the zoom to end at
};

struct SLGData {
  std::int64_t mapId = 0;
  std::map<std::int64_t, SLGMapDesc> mapDesc;  // by map ID
  std::optional<JumpTileParam> jumpTileParam;
  std::int64_t mapCapitalFreeMigrateCfgId = 0;  // the building beside which a city may move for nothing; 0: none
  std::optional<std::int64_t> kvkActivityId;    // the running activity of several servers' alliances, for its ranking
  bool slgFightHpPop = true, slgFightAtkPop = true;  // the power tip shows what the bonuses are made of
};
extern SLGData gSLGData;

void ClearSLGData();
void SLGPushHandler(int type, int msgId, std::string_view data, int state);

// The description of the map that the player is on; null before the first entry.
const SLGMapDesc* GetCurrentSLGMapDesc();

// ---- Ways onto the map ----

// Fetches the snapshot. The login load asks once, with isFirst.
void RequestIntoSLGMap(bool isFirst, std::function<void()> callback = {});
// Goes to the map's scene. The callback runs when it is up; lockedCallback when the function is still locked.
void EnterSLGMap(std::function<void()> callback = {}, std::function<void()> lockedCallback = {});

// ---- Windows ----

// The search panel in place of the HUD, or back.
void OpenSLGSearchView(bool open, int searchType = 0);
// The rallies, and the settings by which troops join them on their own. With isMsg the state is fetched first.
void OpenMilitaryView(bool isMsg, const Ref<AutoJoinState>& resp = {});
void OpenAutoMilitaryView(bool isMsg, const Ref<AutoJoinState>& resp = {});

// ---- Troops ----

bool HeroIsInSLGTroop(std::int64_t heroId);  // in one of the player's own

// ---- What a troop's strength is made of ----

struct SLGTeamViewRow {
  // 1 title; 2 sum; 10 power; 3 load; 20 and 21 the bonuses on hit points and attack, 30 what they are made of
  int viewType = 0;
  std::string name;
  double value = 0;  // a bonus is a fraction
};

struct SLGTeamView {
  std::vector<SLGTeamViewRow> rows;
  double total = 0;
};

SLGTeamView GetSLGTeamHeroFightViewData(int teamIndex);
SLGTeamView GetSLGTeamHeroGatherViewData(int teamIndex);
SLGTeamView GetSLGMailHeroAndElitePowerData(const SLGBattleSide& side);  // of one side in a report
