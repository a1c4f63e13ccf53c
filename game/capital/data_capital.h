// The capital war: alliances declare war on the buildings of the capital's map, and the winner's king gives titles.
//
// The record of the player's alliance comes whenever he enters the map, and stays as it is until he enters again.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/activity/event_records.h"
#include "game/common/player_text.h"
#include "game/corps/alliance_records.h"
#include "game/slg/slg_records.h"

class WindowBase;

// ---- Records ----

struct CapitalAllianceRecord {
  int zone = 0;                                        // where it lives on the map
  std::vector<std::int64_t> occupyCfgIds;              // the buildings that it holds, rows of ct_slg_map_building
  std::vector<std::int64_t> abandonUnitId;             // those that it has given up
  std::int64_t createdTime = 0;                        // ms
  int markTimes = 0;                                   // declarations of war today
  std::int64_t markUnitId = 0;                         // the building on which it has declared war; 0: none
  std::optional<AllianceSimpleRecord> centerAlliance;  // the one that holds the capital's centre
};

struct CapitalJobReply {
  std::map<int, Ref<TitleHolderRecord>> positions;
  PlayerText notice;  // the king's
  Ref<AllianceSimpleRecord> alliance;
};

// ---- The store ----

struct CapitalData {
  CapitalAllianceRecord capitalInfo;
  std::map<int, Ref<TitleHolderRecord>> positions;  // by title, from 1, the king; vacant ones are missing
  bool hasShowBuildingRemind = false, hasShowCapitalFreeMoveCity = false;  // reminders that were shown since the login
};
extern CapitalData gCapitalData;

void ClearCapitalData();

// ---- Declaring war ----

struct CapitalNeighbour {
  std::int64_t buildingId = 0;  // row of ct_slg_map_building
  std::optional<TilePoint> point;
  double distance = 0;  // whole tiles
};
struct DeclareWarCondition {
  int condType = 0;  // 1 a held neighbour, 2 buildings of a type, 3 the alliance's age, 4 its members, 5 today's wars
  bool isSatisfy = false;
  std::string buildingName;                           // 1, 2
  std::vector<CapitalNeighbour> buildings;            // 1
  int occupiedNum = 0, occupiedMax = 0;               // 2
  std::int64_t corpsCreateSeconds = 0;                // 3
  int needCorpsMemberNum = 0, curCorpsMemberNum = 0;  // 4
  int declareWarNum = 0, declareWarMax = 0;           // 5
};
struct DeclareWarCheck {
  bool isCanDeclareWar = true;
  std::vector<DeclareWarCondition> conditions;
};
DeclareWarCheck CapitalBuildingDeclareWar(const SLGUnitData& unit);

// Declarations currently in force; with isIgnoreStartTime, also those that have yet to begin.
bool CapitalBuildingIsHasDeclareWar(const SLGBuilding& capitalBuilding);
std::vector<DeclarationRecord> CapitalBuildingDeclareWarList(
    const SLGBuilding& capitalBuilding, bool isIgnoreStartTime = false);
std::optional<DeclarationRecord> SelfCorpsIsHasDeclareWar(
    const SLGBuilding& capitalBuilding, bool isIgnoreStartTime = false);
bool isAbandonCapitalBuilding(std::int64_t unitId);

void RequestCapitallDeclareWar(std::int64_t unitId, const std::string& word, std::function<void()> callback = {});
void RequestCapitallCancelDeclareWar(std::int64_t unitId, std::function<void()> callback = {});
void RequestGiveupCapitalBuilding(std::int64_t unitId, std::function<void()> callback = {});

// ---- Reminders: each opens its window at most once a login, and then calls back ----

void IsShowCapitalBuildingOpenRemind(const std::function<void()>& yieldBack = {});
void IsShowCapitalFreeMoveCity(const std::function<void()>& yieldBack = {});
std::string GetNoReminderTodayKey();  // of the preference that hides the first reminder for today

// ---- Titles ----

inline constexpr int kCapitalTitles = 6, kKingTitle = 1;  // numbered from 1

void UpdateCapitalJobData(std::map<int, Ref<TitleHolderRecord>> positions);
Ref<TitleHolderRecord> GetCapitalJobData(int jobIndex);  // empty while it is vacant
bool IsCapitalKing(const Ref<TitleHolderRecord>& leaderInfo);
bool IsCapitalKing2();

struct CapitalBuff {
  std::int64_t buffId = 0;
  double buffNum = 0;
  int buffNumType = 0;  // 1 percent, 2 an amount
  int operator_ = 0;    // 1 lowers, anything else raises
};
std::vector<CapitalBuff> GetCapitalBuffById(int jobIndex);

using CapitalJobCallback = std::function<void(const CapitalJobReply& reply)>;
void RequestCapitalJobDetails(CapitalJobCallback callback = {});
enum class CapitalJobOperation { kAppoint = 0, kDismiss = 1 };
void RequestCapitalJobManage(CapitalJobOperation operation, int order, std::int64_t playerId,
                             CapitalJobCallback callback = {});
void RequestCapitalJobRecord(int order,
                             std::function<void(const std::vector<Ref<TitleHolderRecord>>& history)> callback);
void RequestCapitalDeclaration(const std::string& notice, std::function<void()> callback = {});

void OpenCapitalJobView();
void OpenCapitalJobRecord(int order);
// Only members of the player's own alliance can be appointed.
void OpenCapitalJobAppoint(int jobIndex, const Ref<AllianceSimpleRecord>& alliance);
