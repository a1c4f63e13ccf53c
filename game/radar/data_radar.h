// The radar: it finds tasks on the shared maps, and counts the special units that stand there.
//
// Windows that show the tasks repaint on e_event_type_radar_update_task. The HUD announces the special units in a
// bubble, which e_event_type_unit_details_bubble shows, changes or hides.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/common/server_timing.h"
#include "game/slg/data_slg.h"
#include "host/ref.h"

class ConfigRow;
struct PlayerSimpleRecord;
struct Point;
struct RadarInfoReply;

inline constexpr int kRadarWindow = 1021;  // takes nothing

// A kind of special unit on the current map.
struct RadarUnitDetails {
  enum Type { kBox = 1, kTransport = 2, kCannon = 3 };  // a transport of monsters; the one giant cannon
  int type = 0;
  std::int64_t cfgId = 0;  // row of ct_slg_box or ct_slg_monster
  int curCount = 0;
  ServerTiming timing;             // until the next ones come, or until the cannon goes
  std::optional<TilePoint> point;  // of the cannon
  int deleteType = 0;              // why the cannon has gone: 1 or 2
};

// What a task wants: `type` of its row in ct_radar_task.
namespace RadarTaskType {
inline constexpr int help = 1;  // a player
inline constexpr int resource = 2;
inline constexpr int box = 3;
inline constexpr int mapMonster = 4;  // any of the map's
inline constexpr int assembleMonster = 5;
inline constexpr int monster = 6;  // one that the radar has put there
inline constexpr int otherBox = 7;
}  // namespace RadarTaskType

// A task that the radar has found.
struct RadarTaskRecord {
  std::int64_t taskId = 0, configId = 0;  // row of ct_radar_task
  bool isCompleted = false, isDoing = false, isBind = false;
  Ref<PlayerSimpleRecord> friend_;  // whom to help
  std::optional<TilePoint> point;
  std::optional<ServerTiming> lifeTiming, marchTiming;
};

struct RadarRecord {
  int level = 0;                 // row of ct_radar
  std::int64_t exp = 0;          // towards the next one
  int stashNum = 0;              // tasks in store
  std::int64_t refreshTime = 0;  // of the last new tasks, in ms
  std::vector<Ref<RadarTaskRecord>> tasks;
};

struct RadarData {
  Ref<RadarRecord> radar;                                    // empty until it was asked for
  std::map<std::int64_t, Ref<RadarTaskRecord>> tasks;        // by ID
  TilePoint selfPoint;                                       // the player's city
  std::map<std::string, Ref<RadarUnitDetails>> unitDetails;  // by type, "_" and cfgId
  Ref<RadarUnitDetails> unitDetailsBubble;                   // shown by the HUD
};
extern RadarData gRadarData;

void ArdarClearData();
void RadarTaskPushHandler(int type, int msgId, std::string_view data);

// ---- The radar and its tasks ----

Ref<RadarRecord> ArdarGetData();
const std::map<std::int64_t, Ref<RadarTaskRecord>>& ArdarGetTaskData();
Ref<RadarTaskRecord> ArdarGetTaskDataByTaskId(std::int64_t taskId);
int ArdarGetTaskRedNum();                                 // rewards to claim
Ref<RadarTaskRecord> ArdarIsHelp(std::int64_t playerId);  // the open task to help that player

void ArdarUpdateData(const Ref<RadarRecord>& radar);                       // with all its tasks
void ArdarUpdateTaskData(const std::vector<Ref<RadarTaskRecord>>& tasks);  // the others stay

// ---- Special units ----

// Stores the new data, and shows the latest change in the bubble.
void ArdarUpdateUnitDetails(const std::vector<Ref<RadarUnitDetails>>& details);
void ArdarForgetUnitDetails();                                         // the player is on another map
void ArdarUpdateUnitDetailsBubble(const Ref<RadarUnitDetails>& unit);  // a count of 0 hides the bubble
std::vector<Ref<RadarUnitDetails>> ArdarGetUnitDetails();              // the higher types first
// The kind of a special monster on the current map; empty for an ordinary one.
std::optional<int> RadarIsUnitDetails(std::int64_t monsterCfgId);
// The most units of a kind that the current map holds; 0 when nothing is known of it.
int RadarGetUnitDetailsMax(const RadarUnitDetails& unit);

// ---- Requests ----

// Opens the radar; enters the map first when the player isn't on it.
void RadarOpenMainView();

void RequestRadarInfo(std::function<void(const RadarInfoReply& reply)> callback = {});
// The server puts the task's goal on the map. Ask before the player goes there.
void RequestRadarGotoTask(std::int64_t taskId, std::function<void()> callback = {});
void RequestRadarStartTask(std::int64_t taskId, std::function<void()> callback = {});
void RequestRadarTaskReward(std::int64_t taskId, std::function<void()> callback = {});  // books and shows it

// ---- Config. A row that doesn't exist is an empty Ref. ----

Ref<ConfigRow> RadarGetTaskCfg(std::int64_t configId);
Ref<ConfigRow> RadarGetTaskTypeCfg(int type);
Ref<ConfigRow> RadarGetCfg(int level);
Ref<ConfigRow> RadarGetBoxCfg(std::int64_t boxCfgId);  // those of the map as well
bool RadarIsTaskType(std::int64_t configId, int type);

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::vector<Ref<RadarUnitDetails>> ArdarGetUnitDetailsByType(int type);
void RadarGetData();  // fetches the radar, unless it is still locked

// Turns the arctangent (degrees) of a line's slope into the line's direction, from 0 to 360.
double RadarConvertAngle(double angle, const Point& start, const Point& end);
