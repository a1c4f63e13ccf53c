// A tap on the map: what lies there, and what the player can do with it.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/radar/windows/window_1023_radar_map_tip.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_requests.h"
#include "game/slg/unit_kinds.h"
#include "game/slg/windows/map/slg_map.h"
#include "game/slg/windows/window_629_slg_union_select_tip.h"
#include "host/data/player.h"

namespace {

Point ToScreen(const WindowSLGUnionMap& window, const TilePoint& tile) {
  return window.stage.GetMap()->convertToWorldSpace(window.stage.TileToMapPos(tile).position);
}

// ---- What lies there ----

SLGClickCandidate Describe(std::string_view objectType, std::string_view viewType, std::int64_t cfgId) {
  return {.objectType = std::string(objectType), .data = {.viewType = std::string(viewType), .cfgId = cfgId}};
}

// A shadow city comes through here as well and is described as a city. Whoever is neither the
// player nor an ally gets the enemy's tip. The union is looked up through the owner, so a city
// whose owner isn't known has neither.
SLGClickCandidate DescribeCity(const SLGCity& city) {
  const auto owner = GetSLGPlayerById(city.pid);
  const int relation = GetTargetState(owner);
  SLGClickCandidate candidate = Describe(
      SLGObjectType::city,
      relation == SLGRelation::own    ? SLGMapTipType::player
      : relation == SLGRelation::ally ? SLGMapTipType::ally
                                      : SLGMapTipType::enemy,
      0);
  candidate.data.playerData = owner;
  if (owner) candidate.data.unionData = GetSLGUnionById(owner->alliId);
  candidate.data.defense = city.defense;
  return candidate;
}

// The goal of one of the player's radar tasks.
std::optional<SLGClickCandidate> DescribeRadarUnit(const SLGRadarUnit& unit) {
  // A resource or a monster needs both the right sort of task and its own data, and is described
  // by the data's cfgId. A box is described by the task's cfgId and has no object type. Anything
  // else gives nothing, and SceneClick then treats the tile as empty unless a march is there.
  const auto is = [&unit](int type) { return RadarIsTaskType(unit.cfgId, type); };
  if (is(RadarTaskType::resource) && unit.resource) {
    return Describe(SLGObjectType::resource, SLGMapTipType::resource, unit.resource->cfgId);
  }
  if (is(RadarTaskType::monster) && unit.monster) {
    return Describe(SLGObjectType::monster, SLGMapTipType::npc, unit.monster->cfgId);
  }
  if (is(RadarTaskType::box) || is(RadarTaskType::otherBox)) return Describe("", SLGMapTipType::radar, unit.cfgId);
  return {};
}

std::optional<SLGClickCandidate> DescribeUnit(const SLGUnitData& unit) {
  // A city, shadow city or radar unit is described from its own data. If that is absent, the unit
  // goes on to the general lookup, where a cfgId of 0 means that there is nothing to show. A rally
  // boss is tested before a monster, so that it gets the tip for rallies.
  if (unit.type == SLGObjectType::city && unit.city) return DescribeCity(*unit.city);
  if (unit.type == SLGObjectType::shadowCity && unit.shadowCity) return DescribeCity(*unit.shadowCity);
  if (unit.type == SLGObjectType::radarUnit && unit.radarUnit) return DescribeRadarUnit(*unit.radarUnit);
  const std::int64_t cfgId = GetSLGUnitKind(unit).cfgId;
  if (cfgId == 0) return {};
  if (GetRallyBoss(unit)) return Describe(unit.type, SLGMapTipType::assembleNpc, cfgId);
  return Describe(unit.type, unit.monster ? SLGMapTipType::npc : unit.type, cfgId);  // most have a tip of their own
}

// ---- What the tap does ----

void AskForRallyPoint(const TilePoint& tile) {
  OpenWindow(kScrollingConfirmWindow,
             WindowParam(ConfirmDialogParam{
                 .title = tr("loc_title_tips"),
                 .content = tr("loc_corps_set_assemble_desc", {tile.x, tile.y}),
                 .buttons = {tr("loc_confirm"), tr("loc_cancel")},
                 .onOK = [tile] { RequestSetRallyPoint(tile); }}));
}

}  // namespace

std::optional<SLGClickCandidate> DescribeSLGUnit(const Ref<SLGUnitData>& unit, const Point& worldPos) {
  auto candidate = DescribeUnit(*unit);
  if (!candidate) return {};
  // tilePos is the unit's own tile, which may differ from the tapped one. worldPos is the place
  // that the caller gives; from SceneClick it is that of the tapped tile.
  candidate->data.tilePos = unit->point;
  candidate->data.worldPos = worldPos;
  candidate->data.unit = unit;
  return candidate;
}

void OpenSLGClickCandidate(const SLGClickCandidate& candidate, const Point& worldPos) {
  // Without a march the tip for units opens. A march that isn't a player's gets the invaders' tip,
  // while a player's march is selected on the map itself, so nothing happens if that window has
  // gone.
  if (!candidate.march) {
    OpenSLGMapTip(candidate.data);
  } else if (!candidate.march->player) {
    OpenSLGMapInvadeTip(candidate.march, worldPos);
  } else if (const auto map = GetSLGUnionMap()) {
    map->UpdateMarchSelect(candidate.marchId);
  }
}

// Ends what the last tap started.
void WindowSLGUnionMap::CleanUp() {
  PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
  marches.ShowSelectedTip();
  if (guildAnim) guildAnim->removeFromParent();
  guildAnim = nullptr;
  marches.ClearSelectMarch();
}

// Marks an empty tile, to which the city can move, or where the alliance can gather.
void WindowSLGUnionMap::MarkTile(const TilePoint& tile) {
  selectTilePos->setPosition(stage.TileToMapPos(tile).position);
  selectTilePos->setVisible(true);
  selectTilePos->playAnimation("Animation");
  const bool isLeader =
      gCorpsData.selfTitle == CORPS_JOB_TYPE::leader || gCorpsData.selfTitle == CORPS_JOB_TYPE::assistant;
  selectTilePos->setSkin(IsHasCorps() && isLeader ? "skin2" : "skin1");
  selectTilePos->At("coordinate_label")->setString(tr("loc_slg_map_coordinate", {tile.x, tile.y}));
  // Each tap replaces the handler, so the rally question names the latest tile. The button for
  // moving the city passes no tile along: PrepareMoveCity reads it from
  // gSLGData.prepareMoveCityPos, which is set below.
  selectTilePos->OnClick([marker = selectTilePos.get(), tile](const Ref<Node>& button) {
    marker->setVisible(false);
    if (button->buttonType() == "qiancheng") PostEvent(EVENT_TYPE::e_event_type_slg_prepare_move_city);
    if (button->buttonType() == "jijie") AskForRallyPoint(tile);
  });
  gSLGData.prepareMoveCityPos = tile;
  HideMoveCityAnim();
  HideMoveBossAnim();
  PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
}

void WindowSLGUnionMap::SceneClick(const Point& posClick) { SceneClick(stage.ScreenToTilePos(posClick)); }

void WindowSLGUnionMap::SceneClick(const TilePoint& tile) {
  CleanUp();
  floorScenePos = tile;
  const auto [x, y] = tile;
  // This must come before the division by kChunk, which rounds towards zero: x = -1 could fall
  // into chunk 0 and pass as ground. What the last tap started has been ended by then, even for a
  // tap beyond the edge.
  if (x < 0 || x >= stage.GetTileNum() || y < 0 || y >= stage.GetTileNum()) return;
  const Ref<TiledLayer> ground = stage.GetMap()->getLayer("layer2");
  if (!ground || !ground->HasTile(x / kChunk, y / kChunk)) return;
  const SLGTileHolder* holder = spawnPoolObjTile.At(x, y);
  if (holder && holder->decoration) return;  // it blocks the tile
  if (stage.GetLevelRow() && stage.GetLevelRow()->intValue("map_click") == 0) return ZoomToSLGTile(tile);

  const Ref<SLGUnitData> unit = holder ? holder->unit : nullptr;
  // Another player's radar goal ends here with a small tip, even if a march is on the same tile.
  // If the player's id isn't set it counts as different, so his own goals would end here too.
  if (unit && unit->radarUnit && unit->radarUnit->pid != DataPlayer.GetPlayerID()) {
    constexpr double kBelow = 40;
    const Point place = ToScreen(*this, unit->point);
    OpenWindow(RadarMapTipParam{{place.x, place.y - kBelow}});
    return;
  }
  const Point worldPos = ToScreen(*this, tile);
  std::vector<SLGClickCandidate> tipsList;
  // Marches are gathered before the unit, so they lead the list. No entry marks the tile, one
  // opens at once, and more let the player choose: a march over a city gives two.
  for (const Ref<SLGMarchData>& march : marches.FindAt(stage.TileToMapPos(tile).position)) {
    tipsList.push_back(
        {.objectType = std::string(SLGObjectType::march),
         .marchId = march->id,
         .march = march,
         .playerData = march->player ? GetSLGPlayerById(march->senderId) : nullptr});
  }
  if (auto candidate = unit ? DescribeSLGUnit(unit, worldPos) : std::nullopt) tipsList.push_back(std::move(*candidate));
  if (tipsList.empty()) return MarkTile(tile);
  if (tipsList.size() == 1) return OpenSLGClickCandidate(tipsList[0], worldPos);
  OpenWindow(SLGSelectTipParam{std::move(tipsList), worldPos});
}
