/*
 * Applies what the server pushes about the shared maps. SLGPushHandler matches a push with its
 * record type, and the Take overload for that type writes the content into the shared map data.
 * Where a Take posts events, the data that an event tells of are stored before it, because the
 * events carry only their type and listeners have to read the rest from the shared state.
 */
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/common/record_list.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_pushes.h"

namespace {

void Take(const SLGBattleEvent& push) {
  UpdateSLGBattleEvent(push);
  PostEvent(EVENT_TYPE::e_event_type_slg_battle_events);
}

void Take(const SLGUnitsPush& push) {
  UpdateSLGAlliance(push.alliance);
  // Must come before the removals below, which compare each unit's new position with the removed
  // ones.
  UpdatePartSLGUnit(push.unit, true);
  UpdateSLGPlayer(push.player);
  // A unit that this push has moved elsewhere stays.
  for (const std::int64_t unitId : push.removed) {
    const Ref<SLGUnitData> unit = GetSLGUnitById(unitId);
    // If unit 7 has just moved from (3,3) to (5,5) and only (3,3) is listed as removed, it stays.
    // The position is sought in the whole list, not by index.
    if (unit && Holds(push.removedPos, unit->point)) {
      gSLGData.removedUnitIds.push_back(unitId);
    }
  }
  PostEvent(EVENT_TYPE::e_event_type_slg_update_remove_units);
  // The list is filled only for the event above. A listener that reads it later finds it empty.
  gSLGData.removedUnitIds.clear();
  PostEvent(EVENT_TYPE::e_event_type_slg_delete_unit_pos_cache);
  PostEvent(EVENT_TYPE::e_event_type_slg_update_part_units);
  if (!push.player.empty()) PostEvent(EVENT_TYPE::e_event_type_slg_player_update);
}

void Take(const SLGMarchesPush& push) {
  UpdateSLGPlayer(push.player);
  UpdateSLGAlliance(push.alliance);
  // Removals go first, so a march that is in both lists is taken out before its new data are
  // stored.
  if (!push.removed.empty()) UpdateSLGMarchRemoved(push.removed, true);
  UpdateSLGMarch(push.march);
  PostEvent(EVENT_TYPE::e_event_type_slg_remove_march);
  if (!push.march.empty()) PostEvent(EVENT_TYPE::e_event_type_slg_update_march);
  if (!push.player.empty()) PostEvent(EVENT_TYPE::e_event_type_slg_player_update);
}

void Take(const SLGTroopsPush& push) {
  for (const Ref<SLGTroopData>& troop : push.troop) UpdateOneSLGTroop(troop, true);
  // Rebuilt once after the loop, when all the troops of the push are in place.
  UpdateSLGTroopHeroIdMap();
  PostEvent(EVENT_TYPE::e_event_type_slg_update_hud_team_state);
  UpdateSLGMarch(push.march, true);
  // Here the removals are optional and follow the updates, the other way round than for the
  // marches of others above.
  if (push.removed) UpdateSLGMarchRemoved(*push.removed);
  PostEvent(EVENT_TYPE::e_event_type_slg_own_marches_update);
}

void Take(const SLGMilitaryPush& push) {
  UpdateSLGMilitary(push);
  UpdateSLGMilitaryRemoved(push.removed);
  // Comes after both updates, so that the warnings take the removals into account too.
  UpdateSLGWarningTips();
  PostEvent(EVENT_TYPE::e_event_type_slg_remove_march);
  PostEvent(EVENT_TYPE::e_event_type_slg_update_military);
}

void Take(const SLGReportsPush& push) {
  UpdateSLGMonsterReport(push.monsterReport);
  UpdateSLGResourceReport(push.resourceReport);
  UpdateSLGAssembleMonsterReport(push.assembleMonsterReport);
  UpdateSLGPvpReport(push.pvpReport);
  UpdateSLGInvadeReport(push.invasionReport);
  // A push without energy leaves the stored value alone, though the energy event is still posted
  // below.
  if (push.energy) gSLGData.energyData = push.energy;
  PostEvent(EVENT_TYPE::e_event_type_mail_update);
  PostEvent(EVENT_TYPE::e_event_mail_data_modify);
  PostEvent(EVENT_TYPE::e_event_type_slg_update_energy);
}

// Handles one outcome at most, in this order: with a finished monster battle in the push, a
// defeated city in it would be passed over.
void Take(const SLGOutcomePush& push) {
  if (push.monsterBattleEnd) {
    UpdateSLGBattleResult(*push.monsterBattleEnd);
    PostEvent(EVENT_TYPE::e_event_type_slg_battle_result);
  } else if (push.cityDefeated) {
    OpenCityFlyWindow(push.cityDefeated->name);
  } else if (push.capitalFreeMigrate) {
    gSLGData.mapCapitalFreeMigrateCfgId = push.capitalFreeMigrate->cfgId;
  }
}

void Take(const SLGTerritoryPush& push) {
  UpdatePartCapitalAlliInfo(push.capitalAlliInfo);
  UpdateCapitalAlliFirstCfgId(push.capitalAlliCfgId);
  UpdateSLGKVKAlliChunkInfo(push.mapId, push.chunkOccupierId);
}

void Take(const SLGMembersPush& push) { UpdateSLGKVKMemberPos(push.memberPoint); }
void Take(const SLGFlagsPush& push) { UpdateSLGKVKFlag(push.updated, push.removed); }

void Take(const SLGMapPush& push) {
  RequestAllActivity();
  // FollowToSLGMap takes no argument, so the new map has to be noted before the call.
  gSLGData.movedTo = push.mapId;
  FollowToSLGMap();
}

void Take(const SLGScoresPush& push) {
  // Scores replace the old ones and aren't added: 30 and then 50 leave 50. Groups that the push
  // doesn't name keep theirs.
  for (const auto& [group, score] : push.selfScore) gSLGData.kvkTaskSelfScoreMap[group] = score;
  for (const auto& [group, score] : push.alliScore) gSLGData.kvkTaskAlliScoreMap[group] = score;
  UpdateSLGKVKTaskData();
}

void Take(const SLGUnitDetailsPush& push) { ArdarUpdateUnitDetails(push.unitDetails); }

}  // namespace

void SLGPushHandler(int type, int, std::string_view data, int state) {
  // A push with a state other than 0 is dropped before its data are read.
  if (state != 0) return;
  // The record type in each On selects the Take overload. A new kind of push needs both an
  // overload above and an entry here.
  ReadPush(
      type, data,
      {
          On<SLGBattleEvent>(Take),
          On<SLGUnitsPush>(Take),
          On<SLGMarchesPush>(Take),
          On<SLGTroopsPush>(Take),
          On<SLGMilitaryPush>(Take),
          On<SLGReportsPush>(Take),
          On<SLGOutcomePush>(Take),
          On<SLGTerritoryPush>(Take),
          On<SLGMembersPush>(Take),
          On<SLGFlagsPush>(Take),
          On<SLGMapPush>(Take),
          On<SLGScoresPush>(Take),
          On<SLGUnitDetailsPush>(Take),
      });
}
