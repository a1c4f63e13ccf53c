// Who lives on the map, who owns its ground, and what the alliance has marked there.
#include <algorithm>
#include <utility>

#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/player/data_player.h"
#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"

namespace {

// Stores the players, alliances, territory and marks of the shared maps in gSLGData and answers
// who owns what. Ground ends up in slgChunkMap, where a positive owner is an alliance, a negative
// one a building of the capital and 0 nobody. Off the capital's map UpdateSLGKVKAlliInfo marks the
// ground at once; on it UpdateBuildingAlliInfo rebuilds the map in layers, and single changes pass
// through SetOwner. Events are posted after the state has been stored, so that listeners find the
// new values.
const SLGMapAlliance* Find(const std::map<std::int64_t, SLGMapAlliance>& alliances, std::int64_t alliId) {
  const auto found = alliances.find(alliId);
  return found == alliances.end() ? nullptr : &found->second;
}

// Only adds or overwrites: chunks that no alliance here lists keep their owner, and of two
// alliances listing the same chunk the one with the higher id wins.
void MarkChunks(const std::map<std::int64_t, SLGMapAlliance>& alliances) {
  for (const auto& [alliId, alliance] : alliances) {
    for (const std::int64_t chunkId : alliance.chunkId) gSLGData.slgChunkMap[chunkId] = alliId;
  }
}

// The capital's building in whose zone a chunk lies; 0 without one.
std::int64_t GetBuildingOfZone(const SLGMapLayout& layout, int zone) {
  return FindRecord(layout.capitalBuildingZoneMap, zone);
}

// On the capital's map, ground that nobody holds goes back to the building in whose zone it lies.
void SetOwner(std::int64_t chunkId, std::int64_t& owner) {
  // The layout is fetched only for unowned ground on the capital's map; in other cases it stays
  // null and the owner is stored as given.
  const auto layout = gSLGData.isCapital && owner == 0 ? DataSLGCreateUnit::GetLayout() : Ref<const SLGMapLayout>();
  if (layout) {
    const auto chunk = layout->tileData.find(chunkId);
    // Owner is a reference, so the caller's map is corrected too. The minus sign keeps buildings
    // apart from alliances: building 7 is stored as -7, and a zone without a building leaves 0.
    if (chunk != layout->tileData.end()) owner = -GetBuildingOfZone(*layout, chunk->second.zone);
  }
  gSLGData.slgChunkMap[chunkId] = owner;
}

// Copies the simple part of the player's full record and adds what is kept elsewhere. The copy
// isn't put into gSLGData.player, so it is made anew whenever no stored record is found.
Ref<PlayerSimpleRecord> MakeOwnRecord() {
  auto own = MakeRef<PlayerSimpleRecord>(static_cast<const PlayerSimpleRecord&>(gPlayerData.playerInfo));
  // A negative corpsId is stored as 0.
  own->alliId = std::max<std::int64_t>(0, gCorpsData.corpsId);
  own->baseLevel = DataBuilding.GetPlayerHQLevel();
  own->serverId = gPlayerData.playerInfo.zoneId;
  return own;
}

}  // namespace

// ---- Players, alliances ----

std::int64_t GetSLGUnitOwnerId(const SLGUnitData& unit) {
  // The first part that is present decides, even if its pid is 0. A unit with none of these parts,
  // or a resource without an occupier, gives 0.
  if (unit.city) return unit.city->pid;
  if (unit.shadowCity) return unit.shadowCity->pid;
  if (unit.placementBoss) return unit.placementBoss->pid;
  if (unit.radarUnit) return unit.radarUnit->pid;
  return unit.resource && unit.resource->occupier ? unit.resource->occupier->pid : 0;
}

void UpdateSLGPlayer(const std::vector<Ref<PlayerSimpleRecord>>& players) {
  for (const Ref<PlayerSimpleRecord>& player : players) {
    // Replaces the stored reference and doesn't write into the old record, so code still holding
    // that one keeps the old data.
    if (player) gSLGData.player[player->playerId] = player;
  }
}

void UpdateSLGAlliance(const std::vector<Ref<AllianceSimpleRecord>>& alliances) {
  for (const Ref<AllianceSimpleRecord>& alliance : alliances) {
    if (alliance) gSLGData.alliance[alliance->alliId] = alliance;
  }
}

Ref<PlayerSimpleRecord> GetSLGPlayerById(std::int64_t playerId) {
  Ref<PlayerSimpleRecord> player = FindRecord(gSLGData.player, playerId);
  // Other players are returned as found, possibly null. The test for 0 keeps a missing id from
  // matching a playerInfo whose own id is still 0.
  if (playerId == 0 || playerId != gPlayerData.playerInfo.playerId) return player;
  if (!player) player = MakeOwnRecord();
  auto& skins = player->curSkins.skins;
  // The player's skins are taken from gPlayerData on each call, so a change shows without a new
  // record. If the record came from the store, this updates it there as well.
  skins[SKIN_TYPE::CASTLE] = gPlayerData.useCastleSkin;
  skins[SKIN_TYPE::NAME_BOARD] = gPlayerData.useNameBoardSkin;
  skins[SKIN_TYPE::MARCH] = gPlayerData.useMarchSkin;
  return player;
}

Ref<AllianceSimpleRecord> GetSLGUnionById(std::int64_t alliId) { return FindRecord(gSLGData.alliance, alliId); }

int GetTargetState(const Ref<PlayerSimpleRecord>& player) {
  if (!player) return SLGRelation::stranger;
  // Tested before the alliance, because the player would otherwise count as his own ally.
  if (player->playerId == DataPlayer.GetPlayerID()) return SLGRelation::own;
  return IsOwnAlliance(player->alliId) ? SLGRelation::ally : SLGRelation::stranger;
}

// ---- Territory ----

void UpdateSLGKVKAlliInfo(std::map<std::int64_t, SLGMapAlliance> kvkAlliInfo) {
  gSLGData.kvkAlliInfo = std::move(kvkAlliInfo);
  if (!gSLGData.isCapital) MarkChunks(gSLGData.kvkAlliInfo);  // there UpdateBuildingAlliInfo does it
}

void UpdateCapitalAlliInfo(std::map<std::int64_t, SLGMapAlliance> info) { gSLGData.capitalAlliInfo = std::move(info); }

void UpdatePartCapitalAlliInfo(const std::map<std::int64_t, SLGMapAlliance>& info) {
  // Listed alliances are replaced whole and the others stay. The ground doesn't follow by itself:
  // slgChunkMap takes these chunks in when UpdateBuildingAlliInfo runs.
  for (const auto& [alliId, alliance] : info) gSLGData.capitalAlliInfo[alliId] = alliance;
}

void UpdateCapitalAlliFirstCfgId(const std::map<std::int64_t, std::int64_t>& firstCfgIds) {
  for (const auto& [alliId, cfgId] : firstCfgIds) {
    const auto held = gSLGData.capitalAlliInfo.find(alliId);
    // An alliance not yet known is skipped, so no entry arises that has nothing but a firstCfgId.
    if (held != gSLGData.capitalAlliInfo.end()) held->second.firstCfgId = cfgId;
  }
}

// Points into the stored map and is null for an unknown alliance. The next UpdateSLGKVKAlliInfo
// replaces the map, so the pointer must not be kept.
const SLGMapAlliance* GetSLGKVKAlliInfoByAlliId(std::int64_t alliId) { return Find(gSLGData.kvkAlliInfo, alliId); }
const SLGMapAlliance* GetCapitalAlliInfoByAlliId(std::int64_t alliId) { return Find(gSLGData.capitalAlliInfo, alliId); }

std::int64_t GetSLGKVKOpenTime(const SLGUnitData& unit) {
  if (!unit.kvkDoor) return 0;
  constexpr int kAnyZone = 101;
  const SLGMapAlliance* own = GetSLGKVKAlliInfoByAlliId(gCorpsData.corpsId);
  const int zone = own && own->zone != 0 ? static_cast<int>(own->zone) : kAnyZone;
  const auto row = GetSLGKVKDoorCfg(unit.kvkDoor->cfgId, zone);
  return ServerTiming{unit.kvkDoor->openStartAt, row ? row->intValue("open_time") : 0}.EndMillisecond();
}

void UpdateBuildingAlliInfo() {
  if (!gSLGData.isCapital) return;
  auto changed = std::exchange(gSLGData.slgChunkMap, {});  // what has changed hands while the map was loading
  // Each layer overwrites the one before: alliances, then the layout's buildings, then the
  // capital's alliances, then the changes set aside above. A chunk in the zone of building 5 that
  // alliance 42 holds in capitalAlliInfo is first -5 and then 42.
  MarkChunks(gSLGData.kvkAlliInfo);
  if (const auto layout = DataSLGCreateUnit::GetLayout()) {
    for (const auto& [chunkId, chunk] : layout->tileData) {
      if (const std::int64_t building = GetBuildingOfZone(*layout, chunk.zone))
        gSLGData.slgChunkMap[chunkId] = -building;
    }
  }
  MarkChunks(gSLGData.capitalAlliInfo);
  // SetOwner is used again because a change to 0 may have been stored before the layout was there;
  // now it can fall back to the building.
  for (auto& [chunkId, owner] : changed) SetOwner(chunkId, owner);
}

void UpdateSLGKVKAlliChunkInfo(std::int64_t, std::map<std::int64_t, std::int64_t> chunkOccupierId) {
  // Corrects the owners in place, so this has to come before the move: listeners then get the
  // building instead of 0.
  for (auto& [chunkId, owner] : chunkOccupierId) SetOwner(chunkId, owner);
  gSLGData.updateSLGChunkMap = std::move(chunkOccupierId);
  PostEvent(EVENT_TYPE::e_event_type_slg_update_kvk_chunk);
  // The changes are kept only while the event is posted, so a listener must read them in its
  // handler.
  gSLGData.updateSLGChunkMap.clear();
}

// ---- Members, marks ----

void UpdateSLGKVKMemberPos(const std::map<std::int64_t, TilePoint>& members) {
  for (const auto& [playerId, point] : members) {
    // Positions are merged, so members not mentioned keep their last one; ForgetSLGCorps clears
    // them all.
    if (playerId != DataPlayer.GetPlayerID()) gSLGData.memberPos[playerId] = point;
  }
  PostEvent(EVENT_TYPE::e_event_type_slg_update_mini_map_member);
}

void UpdateSLGKVKFlag(const std::map<std::int64_t, Ref<SLGFlag>>& updated, const std::vector<std::int64_t>& removed) {
  gSLGData.addUnitFlag.clear();
  for (const auto& [unitId, flag] : updated) {
    if (unitId == kRallyPoint) {
      // A null flag removes the rally point here, whereas a null for any other mark is ignored.
      gSLGData.rallyPoint = flag;
    } else if (flag) {
      gSLGData.unitFlag[unitId] = gSLGData.addUnitFlag[unitId] = flag;
    }
  }
  // Removals come after the additions, so an id in both lists ends up absent from unitFlag.
  for (const std::int64_t unitId : removed) {
    if (unitId == kRallyPoint) gSLGData.rallyPoint = nullptr;
    gSLGData.unitFlag.erase(unitId);
  }
  gSLGData.removeUnitFlag = removed;
  PostEvent(EVENT_TYPE::e_event_type_slg_update_flag);
}

// ---- The war for the fronts ----

int KingWarOccupyBuildNum(const FrontScrambleRecord& war) {
  const auto isOwn = [](const ContestedFront& front) {
    return front.occupier && front.occupier->alliance && front.occupier->alliance->alliId == gCorpsData.corpsId;
  };
  return static_cast<int>(std::ranges::count_if(war.front, isOwn));
}

bool CheckKingWarMap(const std::optional<TilePoint>& point) { return point || GetCurrentSLGMapDesc(); }
