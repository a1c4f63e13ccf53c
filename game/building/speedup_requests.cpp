/*
 * Sends the requests that shorten building, training and research, and passes the answers on to
 * the host. The three senders share one course: save the building's data version, send the
 * request, and on the reply update the host's data, refresh the progress display, post events
 * where needed and end with the callback and a sound. The host's data comes first so that
 * listeners and the callback find the new state. Advert speed-ups go through the building request
 * and add a reload for answers that got lost.
 */
#include "game/building/speedup_requests.h"

#include <optional>
#include <utility>

#include "game/building/building_messages.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/server_timing.h"
#include "game/common/undo.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/event.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// A reply may lack either part, and an absent part leaves the host's data as it is. The records
// are encoded again because the host takes them as bytes.
void TellHost(const std::optional<TRBGamePlayer>& player, const std::optional<TRBBuilding>& building) {
  if (player) GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(*player));
  if (building) GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(*building));
}

// The callback may be empty, as it is by default for the three item requests.
void End(const std::function<void()>& callback) {
  if (callback) callback();
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_ITEM_SPEEDUP);
}

}  // namespace

// The time stands in the row of the level being reached: an upgrade reads the row one above the
// bounded current level, and other work reads level 1, as for a new building. The result is the
// whole duration, not what remains, and 0 if there is no such row.
double GetBuildingJobSeconds(const TRBBuilding& building) {
  const bool isUpgrade = building.state == BUILDING_STATE::kBuildingState_Levelup;
  const int level = isUpgrade ? BoundLevel(building.level.value_or(0)) + 1 : 1;
  const auto row = GetEntityDataModel(building.modelId.value_or(0), DataPlayer.GetNationType(), level);
  return row ? row->doubleValue("levelup_time") : 0;
}

// Serves items and adverts alike; `optType` tells the server which of the two pays.
void RequestBuildingSpeedup(std::int64_t buildingId, int optType, std::vector<ItemRecord> items,
                            std::function<void()> callback) {
  // Saved before the request goes out, so that it is the version from before the reply's update.
  DataBuilding.saveBuildingDataVersion(buildingId);
  SendRequest(BuildingSpeedupRequest{.id = buildingId, .optType = optType, .items = std::move(items)},
              [callback = std::move(callback)](const BuildingSpeedupReply& reply) {
                TellHost(reply.playerInfo, reply.building);
                DataBuilding.updateBuildingProgressPipe();
                EventManager.PushEvent(EVENT_TYPE::e_event_gm_auto_build_success);
                PostEvent(EVENT_TYPE::e_event_gm_level_up_success);
                PostEvent(EVENT_TYPE::e_event_update_buildOrUpgrade_state);
                End(callback);
              });
}

// Sends no items, and the undo covers the ends of the request in which the callback's normal path
// isn't reached.
void RequestAdvertSpeedup(std::int64_t buildingId, std::function<void()> callback) {
  // Without a readable answer, the server may have shortened the work all the same.
  const UndoIfRefused undo([](host::RequestEnd end) {
    // A refusal leaves the work as it was and needs no reload. After another failed end the local
    // state may be out of date, so the player's data is fetched afresh.
    if (end != host::RequestEnd::kRefused) GameNetRequest.requestAllPlayerData();
  });
  RequestBuildingSpeedup(buildingId, SPEEDUP_OPT_TYPE::ADVERT, {}, undo.Unless(std::move(callback)));
}

// Sends the server's time along and, unlike the building request, leaves optType at the record's
// default.
void RequestTrainingSpeedup(std::int64_t buildingId, std::int64_t buildingModelId, std::vector<ItemRecord> items,
                            std::function<void()> callback) {
  DataBuilding.saveBuildingDataVersion(buildingId);
  SendRequest(
      TrainingSpeedupRequest{
          .id = buildingId, .modelId = buildingModelId, .requestTime = ServerSeconds(), .items = std::move(items)},
      [callback = std::move(callback)](const TrainingSpeedupReply& reply) {
        const auto& barracks = reply.armyBuildings;
        // The reply holds a list of barracks, of which the first goes to the host. An empty list
        // is passed as nullopt, since front() on it would be undefined.
        TellHost(reply.playerInfo, barracks.empty() ? std::nullopt : std::optional(barracks.front()));
        DataBuilding.updateBuildingProgressPipe();
        End(callback);
      });
}

// The server is told what is researched, not where: `buildingId` serves just to save the data
// version here.
void RequestResearchSpeedup(std::int64_t buildingId, std::int64_t researchModelId, std::vector<ItemRecord> items,
                            std::function<void()> callback) {
  DataBuilding.saveBuildingDataVersion(buildingId);
  SendRequest(ResearchSpeedupRequest{.modelId = researchModelId, .items = std::move(items)},
              [callback = std::move(callback)](const ResearchSpeedupReply& reply) {
                TellHost(reply.playerInfo, reply.buildingObject);
                // The technology has its own update call, so it can't go through TellHost. It must
                // reach the host before the events below are posted.
                if (reply.techObject) GameScriptDataCenter.UpdateTechnology(MessageCodec::Encode(*reply.techObject));
                DataBuilding.updateBuildingProgressPipe();
                PostEvent(EVENT_TYPE::e_event_resource_diamond_reduce);
                PostEvent(EVENT_TYPE::e_event_gm_upgrate_success);
                End(callback);
              });
}
