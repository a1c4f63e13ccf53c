// The radar: it finds tasks on the shared maps, and counts the special units that stand there.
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

struct PlayerSimpleRecord;
struct RadarInfoReply;

// A kind of special unit on the current map.
struct RadarUnitDetails {
  int type = 0;            // 1 box; 2 monster transport; 3 the one giant cannon
  std::int64_t cfgId = 0;  // row of ct_slg_box or ct_slg_monster
  int curCount = 0;
  ServerTiming timing;             // until the next ones come, or until the cannon goes
  std::optional<TilePoint> point;  // of the cannon
  int deleteType = 0;              // why the cannon has gone: 1 or 2
};

// A task that the radar has found.
struct RadarTaskRecord {
  std::int64_t taskId = 0, configId = 0;  // row of ct_radar_task
  bool isCompleted = false, isDoing = false, isBind = false;
  Ref<PlayerSimpleRecord> friend_;
  std::optional<TilePoint> point;
  std::optional<ServerTiming> lifeTiming, marchTiming;
};

struct RadarData {
  TilePoint selfPoint;                                       // the player's city
  std::map<std::string, Ref<RadarUnitDetails>> unitDetails;  // by type, "_" and cfgId
  Ref<RadarUnitDetails> unitDetailsBubble;                   // shown by the HUD
};
extern RadarData gRadarData;

void ArdarClearData();
void RadarTaskPushHandler(int type, int msgId, std::string_view data, int state);

void RequestRadarInfo(std::function<void(const RadarInfoReply* reply)> callback = {});
// Opens the radar; enters the map first when the player isn't on it.
void RadarOpenMainView();
void ArdarUpdateUnitDetails(const std::vector<Ref<RadarUnitDetails>>& details);
// What kind of special monster it is on the current map; nothing for an ordinary one.
std::optional<int> RadarIsUnitDetails(std::int64_t monsterCfgId);
// The most units of a kind that the current map holds; 0 when nothing is known of it.
int RadarGetUnitDetailsMax(const RadarUnitDetails& unit);
