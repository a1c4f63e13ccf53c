// What the map writes over its ordinary objects: plates with names and levels, the radar's marks, the shields of
// cities, and the one rally point of the alliance.
#include <fmt/format.h>

#include <cmath>

#include "game/chat/data_chat.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/corps/data_corps.h"
#include "game/icons/radar_icons.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/enums.h"
#include "game/slg/map_names.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/map/overlays.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// relation has to be 1, 2 or 3: it is lowered by one and indexes the array without a check, so
// relation 2 takes the second color.
std::uint32_t GetColor(int relation) {
  constexpr std::uint32_t kColors[] = {0x70ed24ff, 0x89cfefff, 0xff8080ff};
  return kColors[relation - 1];
}

// The number comes from the given column of cfg, and without a row the label is emptied, so that a
// plate used before doesn't go on showing an old level. ShowBox passes another column because the
// radar's tasks keep their level under a different name.
void ShowLevel(const Ref<Node>& plate, const char* skin, const Ref<ConfigRow>& cfg, const char* column = "level") {
  plate->setSkin(skin);
  plate->At("lv_label")->setString(cfg ? ToText(cfg->intValue(column)) : "");
}

// ---- Bosses: their countdowns update themselves ----

// A boss of an event belongs to a player or to an alliance.
MapCountdown ShowPlacementBoss(const Ref<Node>& plate, const SLGUnitData& unit, const Ref<ConfigRow>& cfg) {
  // AddOneObjectText only comes here when placementBoss is set. Without a config row kind is 0; if
  // that matches none of the kinds below, the owner stays empty, the color is that of the player's
  // own side, and the skin is left as it was.
  const SLGMonster& boss = *unit.placementBoss;
  std::string owner;
  int relation = SLGRelation::own;
  const std::int64_t kind = cfg ? cfg->intValue("type") : 0;
  if (kind == SLGBossType::kOfAlliance) {
    const auto alliance = GetSLGUnionById(boss.alliId);
    if (alliance) owner = alliance->name;
    relation = IsOwnAlliance(boss.alliId) ? SLGRelation::own : SLGRelation::stranger;
    plate->setSkin("boss_name");
  } else if (kind == SLGBossType::kOfPlayer || kind == SLGBossType::kNorthern) {
    const auto player = GetSLGPlayerById(boss.pid);
    if (player) owner = player->name;
    relation = GetTargetState(player);
    if (kind == SLGBossType::kOfPlayer) {
      plate->setSkin("boss_name");
    } else {
      ShowLevel(plate, "boss_lv", cfg);
    }
  }
  const Ref<Node> label = plate->At("name_label");
  label->setTextColor(GetColor(relation));
  // An endless boss has nothing to count down, so its label gets the bare owner's name here. The
  // countdown is returned all the same, with the owner as the argument of its text.
  if (boss.IsEndless()) label->setString(owner);
  return {label, "loc_activity_slg_boss_belong", {owner}, boss.EndTime()};
}

MapCountdown ShowRebelsBoss(const Ref<Node>& plate, const SLGUnitData& unit, const Ref<ConfigRow>& cfg) {
  constexpr double kBarWidth = 150, kBarHeight = 12;
  const SLGMonster& boss = *unit.rebelsBoss;
  plate->At("name_label")->setString(cfg ? tr(cfg->strValue("name")) : "");
  // One share feeds both the text and the bar: 0.25 gives "25.00%" and a bar 37.5 wide out of 150.
  const double health = GetShare(boss.curHp, boss.maxHp);
  plate->At("number_label")->setString(fmt::format("{:.2f}%", health * 100));
  plate->At("progress_bar")->setContentSize({kBarWidth * health, kBarHeight});
  const Ref<Node> label = plate->At("time_label");
  if (boss.IsEndless()) label->setString("");
  return {label, "loc_slg_disappear_countdown", {}, std::floor(boss.EndTime())};
}

// ---- All kinds ----

// A player who has chosen none gets the default one, because the plate may have been another player's.
void UpdateNameBoardSkin(const Ref<Node>& plate, const PlayerSimpleRecord& player) {
  const auto skin = TD.getTable("ct_skin_name_board").row(player.curSkins.Get(SKIN_TYPE::NAME_BOARD).cfgId);
  if (skin && !skin->strValue("res").empty()) plate->At("name_frame_anim")->changeFile(skin->strValue("res"));
}

// owner must not be empty. AddOneObjectText sees to that by asking for a city's plate only once
// the owner's record is there. For a shadow city, the same name with its server ID is wrapped in a
// translated text.
void ShowCity(const Ref<Node>& plate, const SLGUnitData& unit, const Ref<PlayerSimpleRecord>& owner) {
  const std::string name = GetNameAddServerID(owner->serverId, owner->name);
  const Ref<Node> label = plate->At("name_label");
  plate->setSkin("city");
  label->setString(unit.shadowCity ? tr("loc_slg_base_shadow", {name}) : name);
  label->setTextColor(GetColor(GetTargetState(owner)));
  plate->At("lv_label")->setString(ToText(owner->baseLevel));
  UpdateNameBoardSkin(plate, *owner);
}

// This is also the last resort for looks that are neither box nor resource, so unit.monster may be
// empty. Such a unit still gets the "npc" skin with its level, but its name label is not touched.
void ShowMonster(const Ref<Node>& plate, const SLGUnitData& unit, const Ref<ConfigRow>& cfg) {
  if (unit.monster && RadarIsUnitDetails(unit.monster->cfgId)) {
    plate->setSkin("npc_name");  // a special one has no level
  } else {
    ShowLevel(plate, "npc", cfg);
  }
  if (unit.monster) plate->At("npc_name_label1")->setString(cfg ? tr(cfg->strValue("name")) : "");
}

void ShowBox(const Ref<Node>& plate, const SLGUnitData& unit, const Ref<ConfigRow>& cfg) {
  // A box of the radar is dressed like a resource, and its level is read from the row of the
  // radar's task, not from cfg. An ordinary box shows a name and no level.
  if (unit.radarUnit) return ShowLevel(plate, "resource", RadarGetTaskCfg(unit.radarUnit->cfgId), "radar_lv");
  plate->setSkin("box_name1");
  plate->At("box_name_label1")->setString(cfg ? tr(cfg->strValue("name")) : "");
}

// The radar task whose mark is over a unit; empty without a mark.
Ref<RadarTaskRecord> GetMarkedTask(const SLGUnitData& unit) {
  // For a city the answer depends on its owner's player ID, whoever that is. A unit of the radar
  // is marked only if it belongs to this player.
  if (unit.city) return ArdarIsHelp(unit.city->pid);
  const bool isOwn = unit.radarUnit && unit.radarUnit->pid == DataPlayer.GetPlayerID();
  return isOwn ? ArdarGetTaskDataByTaskId(unit.radarUnit->taskId) : Ref<RadarTaskRecord>();
}

}  // namespace

void MapOverlays::UpdateRadarMark(const MapObject& object) {
  const SLGUnitData& unit = *object.unit;
  if (!unit.city && !unit.radarUnit) return;
  const Ref<RadarTaskRecord> task = GetMarkedTask(unit);
  // Has to be read before ShowOverlay, which may create the mark; afterwards a new mark could not
  // be told from an old one.
  const bool isThere = static_cast<bool>(FindOverlay(Overlay::radarUnitMark, unit.id));
  // A unit that the radar has put on the map keeps its mark until it disappears.
  const Ref<Node> mark = ShowOverlay(Overlay::radarUnitMark, object, task || (isThere && unit.radarUnit));
  // The icon is set once, when the mark appears. A mark that is new can only have come from a
  // task, so task is not empty here; one that is merely kept may have lost its task and keeps its
  // icon.
  if (mark && !isThere) RadarUpdateTaskIcon(mark, task);
}

void MapOverlays::AddOneObjectText(const MapObject& object) {
  const SLGUnitData& unit = *object.unit;
  // The special buildings leave first and write their own texts, so they get neither a radar mark
  // nor an ordinary plate.
  if (IsKvkBuilding(unit)) return ShowKVKBuildingText(object);
  if (IsCapitalBuilding(unit)) return ShowCapitalBuildingText(object);
  if (unit.front || unit.alliFront || unit.kvkAlliBase) return;  // these have no plate
  UpdateRadarMark(object);

  // A city waits for the record of its owner.
  const bool isCity = unit.city || unit.shadowCity;
  const auto owner = isCity ? GetSLGPlayerById(GetSLGUnitOwnerId(unit)) : Ref<PlayerSimpleRecord>();
  // While the owner's record is missing, the condition is false and the city gets no plate; a
  // later call with the record brings it. Other units don't have to wait.
  const Ref<Node> plate = ShowOverlay(Overlay::unitMapName, object, !isCity || owner);
  if (!plate) return;
  if (isCity) return ShowCity(plate, unit, owner);
  const Ref<ConfigRow> cfg = DataSLGCreateUnit::GetUnitCfg(unit);
  // Bosses are taken out before the look type is asked for, because their plates need a countdown.
  // It is kept by unit ID, so a second call for the same boss replaces the entry and doesn't add
  // one.
  if (unit.placementBoss || unit.rebelsBoss) {
    bossTimeTxt[unit.id] = unit.placementBoss ? ShowPlacementBoss(plate, unit, cfg) : ShowRebelsBoss(plate, unit, cfg);
    return;
  }
  const std::string_view look = DataSLGCreateUnit::GetLookType(unit);
  if (look == SLGObjectType::box) return ShowBox(plate, unit, cfg);
  if (look == SLGObjectType::resource) return ShowLevel(plate, "resource", cfg);
  ShowMonster(plate, unit, cfg);
}

// ---- Shields ----

// Everybody sees that a city is protected; its owner also sees for how long.
void MapOverlays::UpdateCityCover(const MapObject& object) {
  constexpr const char* kText = "loc_kvk_2_protect_time";
  if (!object.unit->city) return;
  const SLGCity& city = *object.unit->city;
  const std::int64_t unitId = object.unit->id, now = ServerSeconds();
  const std::int64_t end = city.protecting ? city.protecting->EndSecond() : 0;
  // Without protection, end is 0 and the first part of the condition already fails. The last
  // second still counts: with end at 1000 the shield shows at 1000 and is gone at 1001.
  const Ref<Node> shield = ShowOverlay(Overlay::unitMapCityCover, object, city.protecting && now <= end);
  if (!shield) return ClearCoverTimer(unitId);
  shield->setSkin("city");
  // Reading protecting is fine here, because a shield only comes back when it is set.
  const bool isCounted = city.pid == DataPlayer.GetPlayerID() && !city.protecting->IsEndless();
  const Ref<Node> timer = ShowOverlay(Overlay::unitMapCityCoverTimer, object, isCounted);
  if (!timer) return;
  timer->setSkin("city");
  const Ref<Node> label = timer->At("time_label");
  // The label is written at once, so that it doesn't stay blank until the countdown's next update:
  // with end 1000 and now 940 it shows 60 seconds. The entry below keeps the end itself, not the
  // rest, so it doesn't age.
  label->setString(tr(kText) + timeutils::FormatTimePeriod2(end - now));
  cityCoverTimerText[unitId] = {label, kText, {}, static_cast<double>(end)};
}

// ---- The rally point ----

void MapOverlays::UpdateAssembleTip() {
  const Ref<SLGFlag> rally = IsHasCorps() ? gSLGData.rallyPoint : Ref<SLGFlag>();
  // The tip is only hidden, not given back, when there is no corps or no rally point. The next
  // rally point finds the same node and just moves it.
  if (!rally) {
    if (unitMapAssembleTip) unitMapAssembleTip->setVisible(false);
    return;
  }
  if (!unitMapAssembleTip) {
    unitMapAssembleTip = PopPoolObject(SLGObjectType::assembleTip);
    stage.GetMap()->addChild(unitMapAssembleTip, 15'000 + stage.CheckTileYValid(rally->point.y, 0));
  }
  const Ref<Node> tip = unitMapAssembleTip;
  tip->setVisible(true);
  auto [position, block] = stage.TileToMapPos(rally->point);
  position.y -= block.height / 20;  // half a tile
  tip->setPosition(position);
  UpdateAssembleScale();

  // Its text is always the same, so this player only needs one translation.
  const std::string key = "SLG_Assemble_Tip" + ToText(gPlayerData.playerInfo.playerId);
  const PlayerText translation = PreferencesStore.getStringForKey(key);
  tip->At("symbol_label")->setString(translation.empty() ? tr("loc_corps_rally_point") : std::string(translation));
  IsShowTranslateBtn(tip->At("translate_anim"), !translation.empty());
  // The handler belongs to the tip, so it holds a plain pointer: a counted reference to the tip in
  // its own handler would keep it alive for good. The finished translation is stored under key,
  // where the next call of this method finds it.
  tip->OnClick([key, tip = tip.get()](const Ref<Node>& button) {
    if (button->buttonType() != "fanyi") return;
    TranslateParam param;
    param.slgMarkMsg = TranslateMapMark{gCorpsData.corpsId, kRallyPoint};
    OverSeasTranslateStr(
        param, tip->At("translate_anim"), tip->At("symbol_label"),
        [key](const PlayerText& text, const PlayerText&) { PreferencesStore.setStringForKey(key, text); });
  });
}

// ---- The player's own city from afar ----

void MapOverlays::UpdateScalePlayerHead(const MapObject& object) {
  const auto owner = object.unit->city ? GetSLGPlayerById(object.unit->city->pid) : Ref<PlayerSimpleRecord>();
  // What follows reads owner without another check, so this line relies on GetTargetState not
  // answering "own" for an empty record, as units without a city have.
  if (GetTargetState(owner) != SLGRelation::own) return;
  const Ref<Node> head = ShowOverlay(Overlay::selfPlayerHead, object);
  if (!head) return;
  UpdatePlayerHeadIcon(head->At("player_head"), owner->headIcon.cfgId, "", owner->nation);
  UpdateSelfPlayerScale();
}

// ---- The player's own name board ----

void MapOverlays::UpdateSelfNameBoardSkin() {
  if (!gSLGData.selfUnitId) return;
  const Ref<PlayerSimpleRecord> own = GetSLGPlayerById(gPlayerData.playerInfo.playerId);
  for (const auto& unitId : {gSLGData.selfUnitId, gSLGData.selfShadowUnitId}) {
    // Only plates that are on the map now are changed. One that shows later is dressed by
    // ShowCity, which reads the skin afresh.
    const Ref<Node> plate = unitId ? FindOverlay(Overlay::unitMapName, *unitId) : Ref<Node>();
    if (plate && own) UpdateNameBoardSkin(plate, *own);
  }
}

// ---- Who gathers at a resource point ----

void MapOverlays::UpdateUnitResourceState(const MapObject& object) {
  if (!object.unit->resource) return;
  const auto& occupier = object.unit->resource->occupier;
  // The bubble exists only while somebody gathers, which is why occupier may be read below once a
  // bubble has come back.
  const Ref<Node> bubble = ShowOverlay(Overlay::resourceSign, object, occupier.has_value());
  if (!bubble) return;
  constexpr const char* kSkins[] = {"green", "blue", "red"};
  // Relations count from 1 as in GetColor: relation 2 picks "blue".
  bubble->setSkin(kSkins[GetTargetState(GetSLGPlayerById(occupier->pid)) - 1]);
}
