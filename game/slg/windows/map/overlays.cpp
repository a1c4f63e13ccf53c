// The kinds of overlays, how each comes and goes, and the alliance's marks.
#include "game/slg/windows/map/overlays.h"

#include <algorithm>

#include "game/chat/data_chat.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/timeutils.h"
#include "game/corps/data_corps.h"
#include "game/slg/enums.h"
#include "host/scene.h"

namespace {

// What isn't a unit, and the file that shows it.
struct ObjectFile {
  std::string_view objType, file;
};
constexpr ObjectFile kFiles[] = {
    {SLGObjectType::objText, "slg_all_building_name_grade.ani"},
    {SLGObjectType::kvkBuildingText, "slg_map_kvk_building_corps_name.ani"},
    {SLGObjectType::kvkTimeState, "slg_map_kvk_building_bubble_state.ani"},
    {SLGObjectType::kvkUnitFlag, "slg_map_unit_flag_symbol.ani"},
    {SLGObjectType::capitalBuildingText, "slg_capital_war_building_word_grade.ani"},
    {SLGObjectType::capitalBuildingSecondText, "slg_capital_war_building_word_name.ani"},
    {SLGObjectType::capitalBuildingProtectTimeText, "slg_capital_war_building_word_shield.ani"},
    {SLGObjectType::capitalBuildingNPC, "slg_capital_war_building_npc_head.ani"},
    {SLGObjectType::capitalBuildingDeclareWarIcon, "slg_capital_war_building_declarewar_btn.ani"},
    {SLGObjectType::capitalBuildingGarrsionNum, "slg_capital_war_building_word_garrison.ani"},
    {SLGObjectType::capitalBuildingAbandonTime, "slg_capital_war_building_time_discard.ani"},
    {SLGObjectType::capitalBuildingOccupiedTime, "slg_capital_war_building_word_corps.ani"},
    {SLGObjectType::capitalBuildingDeclareWarWord, "slg_capital_war_building_bubble_word.ani"},
    {SLGObjectType::capitalBuildingShieldEff, "slg_map_building_shield_eff.ani"},
    {SLGObjectType::radarUnitMark, "slg_rader_resource_state_bubble.ani"},
    {SLGObjectType::assembleTip, "slg_map_city_assembly_point_bubble_symbol.ani"},
    {SLGObjectType::cityCover, "slg_map_building_shield_eff.ani"},
    {SLGObjectType::cityCoverTimer, "slg_capital_war_building_word_shield.ani"},
    {SLGObjectType::scalePlayerHead, "slg_hv_thumbnail_icon_city_head.ani"},
    {SLGObjectType::rebelsBossLabel, "slg_npc_boss1_hpbar.ani"},
};
constexpr std::string_view kResourceBubble = "slg_map_resource_state_bubble.ani";

// What happens to an overlay when its unit is shown as a thumbnail, or not at all.
enum class Afar { kGoes, kStays, kOnlyThere };

// ShowOverlay reads a row by the number of its kind, so a new kind needs its row at the same place
// here as in the enum. A row that leaves fields out takes the defaults: order 12000, gone from
// afar, leaving with its unit.
struct OverlayKind {
  Overlay kind;
  std::string_view objType;  // empty: ShowOverlay chooses
  int zOrder = 12000;        // the unit's tile y is added
  Afar afar = Afar::kGoes;
  bool leavesWithUnit = true;
  double up = 0;  // from the object
};
constexpr OverlayKind kOverlays[] = {
    {Overlay::unitMapName, ""},
    {Overlay::resourceSign, "", 20000},
    {.kind = Overlay::unitTimeStateMap, .objType = SLGObjectType::kvkTimeState, .up = 40},
    {Overlay::unitMapSecondName, SLGObjectType::capitalBuildingSecondText},
    {Overlay::unitMapCapitalBuildingProtectTime, SLGObjectType::capitalBuildingProtectTimeText},
    {Overlay::unitMapCapitalBuildingNPC, SLGObjectType::capitalBuildingNPC, 30001},
    {Overlay::unitMapCapitalBuildingDeclareWarIcon, SLGObjectType::capitalBuildingDeclareWarIcon},
    {Overlay::unitMapCapitalBuildingGarrsionNum, SLGObjectType::capitalBuildingGarrsionNum},
    {Overlay::unitMapCapitalBuildingAbandonTime, SLGObjectType::capitalBuildingAbandonTime},
    {Overlay::unitMapCapitalBuildingOccupiedTime, SLGObjectType::capitalBuildingOccupiedTime},
    {Overlay::unitMapCapitalBuildingDeclareWarWord, SLGObjectType::capitalBuildingDeclareWarWord},
    {Overlay::unitMapCapitalBuildingShieldEff, SLGObjectType::capitalBuildingShieldEff},
    {Overlay::unitMapCityCover, SLGObjectType::cityCover, 14000},
    {Overlay::unitMapCityCoverTimer, SLGObjectType::cityCoverTimer, 14000},
    {Overlay::radarUnitMark, SLGObjectType::radarUnitMark, 15000, Afar::kStays},
    {Overlay::selfPlayerHead, SLGObjectType::scalePlayerHead, 16000, Afar::kOnlyThere, false},
    {Overlay::unitFlag, SLGObjectType::kvkUnitFlag, 30000, Afar::kStays, false},
};

// Compares each row's kind with its index, then the number of rows with kCount. With two rows
// swapped the loop fails; with the last row left out, index ends at 16 while kCount is 17. Either
// way the build stops, where ShowOverlay would otherwise take another kind's settings or read past
// the table.
constexpr bool IsInOrder() {
  std::size_t index = 0;
  for (const OverlayKind& overlay : kOverlays) {
    if (overlay.kind != static_cast<Overlay>(index++)) return false;
  }
  return index == static_cast<std::size_t>(Overlay::kCount);
}
static_assert(IsInOrder(), "a row for each kind, in their order");

// The first match wins, so a rebels' boss gets its own label even if a later test would match too.
// ShowOverlay asks just when it creates a plate: a unit that changes its sort keeps the old file
// until its plate has been removed.
std::string_view GetPlateType(const SLGUnitData& unit) {
  if (unit.rebelsBoss) return SLGObjectType::rebelsBossLabel;
  if (IsCapitalBuilding(unit)) return SLGObjectType::capitalBuildingText;
  if (IsKvkBuilding(unit)) return SLGObjectType::kvkBuildingText;
  return SLGObjectType::objText;
}

// Whether its text is being translated. The answer will be written on this node, so no other mark may use it.
bool IsWaiting(const Ref<Node>& flag) { return flag->At("translate_anim")->getSkin() == "circle"; }

template <class Map> std::vector<std::int64_t> GetIds(const Map& entries) {
  std::vector<std::int64_t> ids;
  ids.reserve(entries.size());
  for (const auto& [id, entry] : entries) ids.push_back(id);
  return ids;
}

}  // namespace

// ---- What hangs over objects ----

Ref<Node> MapOverlays::PopPoolObject(std::string_view objType) {
  const auto found = std::ranges::find(kFiles, objType, &ObjectFile::objType);
  if (found == std::end(kFiles)) return {};
  const Ref<Node> node = stage.GetAnimByName(found->file);
  node->setVisible(true);
  return node;
}

void MapOverlays::ShowAll(const MapObject& object) {
  const SLGUnitData& unit = *object.unit;
  AddOneObjectText(object);
  UpdateUnitResourceState(object);
  // A mark may have come before its object.
  if (const Ref<Node> flag = FindOverlay(Overlay::unitFlag, unit.id))
    flag->setScale(MapStage::GetScale(object.IsWhole()));
  // The branches exclude one another: a unit gets a city's shield and head just if it has city
  // data and is a building of neither sort.
  if (IsKvkBuilding(unit)) {
    UpdateKVKFlagTimeState(object);
  } else if (IsCapitalBuilding(unit)) {
    UpdateOccupiedCapitalBuildingName(object);
    UpdateCapitalBuildingProtectTime(object);
    UpdateCapitalBuildingNPC(object);
    UpdateCapitalBuildingDeclareWarIcon(object);
    UpdateCapitalBuildingGarrsionNum(object);
    UpdateCapitalBuildingAbandonTime(object);
    UpdateCapitalBuildingOccupiedTime(object);
    UpdateCapitalBuildingDeclareWarWord(object);
    UpdateCapitalBuildingShieldEff(object);
  } else if (unit.city) {
    UpdateCityCover(object);
    UpdateScalePlayerHead(object);
  }
}

std::vector<Ref<Node>> MapOverlays::GetLabels(std::int64_t unitId) const {
  std::vector<Ref<Node>> labels;
  for (const auto& nodes : overlays) {
    const auto label = nodes.find(unitId);
    if (label != nodes.end()) labels.push_back(label->second);
  }
  return labels;
}

Ref<Node> MapOverlays::FindOverlay(Overlay kind, std::int64_t unitId) const {
  return FindRecord(GetOverlays(kind), unitId);
}

Ref<Node> MapOverlays::ShowOverlay(Overlay kind, const MapObject& object, bool isWanted) {
  const OverlayKind& overlay = kOverlays[static_cast<std::size_t>(kind)];
  const SLGUnitData& unit = *object.unit;
  if (!isWanted || (overlay.afar == Afar::kGoes && !object.IsWhole())) {
    RemoveOverlay(kind, unit.id);
    return {};
  }
  Ref<Node> node = FindOverlay(kind, unit.id);
  // An overlay of kStays whose object is a thumbnail is neither created nor touched here, so an
  // existing one stays as it is. One of kOnlyThere is hidden while the object is whole, but kept
  // for the next time it is a thumbnail. Otherwise the view fits, and the code below goes on.
  if (object.IsWhole() == (overlay.afar == Afar::kOnlyThere)) {  // not the view that it is drawn in
    if (node && overlay.afar == Afar::kOnlyThere) node->setVisible(false);
    return {};
  }

  const bool isNew = !node;
  // Units further along y are drawn over those before them: a plate at y = 350 gets 12000 + 350 =
  // 12350, one at y = 351 gets 12351. The resource sign has a flat 20000. The order is worked out
  // at each call, so a unit whose tile has changed gets its new one.
  const int zOrder = overlay.zOrder + (kind == Overlay::resourceSign ? 0 : unit.point.y);
  if (isNew) {
    node = BeginAnew(kind == Overlay::resourceSign  ? stage.GetAnimByName(kResourceBubble)
                     : kind == Overlay::unitMapName ? PopPoolObject(GetPlateType(unit))
                                                    : PopPoolObject(overlay.objType));
    GetOverlays(kind)[unit.id] = node;
    stage.GetMap()->addChild(node, zOrder);
  } else if (node->getLocalZOrder() != zOrder) {
    node->setLocalZOrder(zOrder);
  }
  node->setVisible(true);
  const Point& place = object.node->getPosition();
  // A resource sign is placed once, when it is created, and later calls leave its position alone.
  // The others follow their object each time; the countdown on several servers' maps hangs 40
  // above it, the rest right at its position.
  if (isNew || kind != Overlay::resourceSign) node->setPosition(place.x, place.y + overlay.up);
  return node;
}

void MapOverlays::RemoveOverlay(Overlay kind, std::int64_t unitId) {
  // The countdown goes first, and even if no overlay is found, because it holds a label that
  // UpdateMapTimers writes to. Left behind, it would go on writing to a node that has been given
  // back to the stage.
  if (kind == Overlay::unitMapName) bossTimeTxt.erase(unitId);
  if (kind == Overlay::unitMapCityCoverTimer) cityCoverTimerText.erase(unitId);
  auto& nodes = GetOverlays(kind);
  const auto found = nodes.find(unitId);
  if (found == nodes.end()) return;
  if (kind == Overlay::unitFlag && IsWaiting(found->second)) {
    found->second->removeFromParent();
  } else {
    stage.RemoveAnim(found->second);
  }
  nodes.erase(found);
}

void MapOverlays::RemoveOverlays(std::int64_t unitId) {
  for (const OverlayKind& overlay : kOverlays) {
    // Marks and the head of the player's own city are passed over, so their nodes can outlive the
    // object. ScaleOverlays allows for that and skips nodes without an object.
    if (overlay.leavesWithUnit) RemoveOverlay(overlay.kind, unitId);
  }
}

void MapOverlays::ClearCoverTimer(std::int64_t unitId) {
  RemoveOverlay(Overlay::unitMapCityCover, unitId);
  RemoveOverlay(Overlay::unitMapCityCoverTimer, unitId);
}

// ---- The alliance's marks ----

// An existing mark keeps its symbol and its text.
void MapOverlays::AddOneObjectFalg(const Ref<SLGFlag>& flagData) {
  // Looked up by the unit's id, so new data about the same unit doesn't put a second mark on the
  // map. An existing mark is just made visible and gets a new click handler, which holds the new
  // data.
  Ref<Node> flag = FindOverlay(Overlay::unitFlag, flagData->objId);
  if (!flag) {
    flag = PopPoolObject(SLGObjectType::kvkUnitFlag);
    if (SceneManager.GetCurScene()->GetSceneType() == SCENE_TYPE::SCENE_SLG_CAPITAL) flag->setSkin("capital");
    // A translation that has come before is kept in content2 and wins over msg. The handler below
    // writes it there, so a mark that is removed and created again from the same data shows the
    // translated text at once.
    const bool isTranslated = !flagData->content2.empty();
    flag->At("symbol")->setSkin(GetFlagSymbolSkin(flagData->flag));
    flag->At("symbol_label")->setString(isTranslated ? flagData->content2 : flagData->msg);
    IsShowTranslateBtn(flag->At("translate_anim"), isTranslated);
    flag->setPosition(stage.TileToMapPos(flagData->point).position);
    stage.GetMap()->addChild(flag, kOverlays[static_cast<std::size_t>(Overlay::unitFlag)].zOrder +
                                       stage.CheckTileYValid(flagData->point.y, 0));
    GetOverlays(Overlay::unitFlag)[flagData->objId] = flag;
    // The mark may belong to a unit that has no object on the map. ScaleOverlays skips such a
    // mark, which then keeps the 1 set here; otherwise the next call gives it the scale that suits
    // its object's view.
    flag->setScale(1);
    UpdateBuildingFlagScale();
  }
  flag->setVisible(true);
  // The handler is held by the mark itself, so it takes a plain pointer: a counted reference would
  // keep the mark alive through its own handler. flagData is a counted reference, since the answer
  // is written to it later.
  flag->OnClick([flag = flag.get(), flagData](const Ref<Node>& button) {
    if (button->buttonType() != "fanyi") return;
    TranslateParam param;
    param.slgMarkMsg = TranslateMapMark{gCorpsData.corpsId, flagData->objId};
    OverSeasTranslateStr(param, flag->At("translate_anim"), flag->At("symbol_label"),
                         [flagData](const PlayerText& text, const PlayerText&) { flagData->content2 = text; });
  });
}

void MapOverlays::UpdateUnitFlag() {
  // Additions run before removals, so a unit in both lists ends without a mark. The lists are just
  // read here, not emptied.
  for (const auto& [unitId, flag] : gSLGData.addUnitFlag) AddOneObjectFalg(flag);
  for (const std::int64_t unitId : gSLGData.removeUnitFlag) RemoveOverlay(Overlay::unitFlag, unitId);
}

// ---- Sizes ----

void MapOverlays::ScaleOverlays(const MapById<Ref<Node>>& nodes) const {
  for (const auto& [unitId, node] : nodes) {
    const auto object = unitMap.find(unitId);
    if (object != unitMap.end()) node->setScale(MapStage::GetScale(object->second.IsWhole()));
  }
}

void MapOverlays::UpdateScale() {
  UpdateBuildingFlagScale();
  UpdateAssembleScale();
  UpdateSelfPlayerScale();
}

void MapOverlays::UpdateBuildingFlagScale() { ScaleOverlays(GetOverlays(Overlay::unitFlag)); }

void MapOverlays::UpdateAssembleScale() {
  if (unitMapAssembleTip) unitMapAssembleTip->setScale(MapStage::GetScale(false));
}

void MapOverlays::UpdateSelfPlayerScale() { ScaleOverlays(GetOverlays(Overlay::selfPlayerHead)); }

// ---- Countdowns ----

void MapOverlays::UpdateMapTimers(std::int64_t serverTime) {
  using Refresh = void (MapOverlays::*)(std::int64_t unitId);
  constexpr std::pair<Overlay, Refresh> kTimed[] = {
      {Overlay::unitTimeStateMap, &MapOverlays::UpdateKVKBuildingTime},
      {Overlay::unitMapCapitalBuildingProtectTime, &MapOverlays::UpdateCapitalBuildingProtectTimeText},
      {Overlay::unitMapCapitalBuildingAbandonTime, &MapOverlays::UpdateCapitalBuildingAbandonTimeText},
      {Overlay::unitMapCapitalBuildingOccupiedTime, &MapOverlays::UpdateCapitalBuildingOccupiedTimeProgress}};
  // A refresh may remove the object that it refreshes.
  for (const auto& [kind, refresh] : kTimed) {
    // The ids are copied afresh for each kind, so a unit whose overlay of the next kind was
    // removed by an earlier refresh isn't visited for it.
    for (const std::int64_t unitId : GetIds(GetOverlays(kind))) (this->*refresh)(unitId);
  }

  // serverTime is in milliseconds, and the integer division drops the part of a second: 125900
  // becomes 125. With endTime at 130 the label shows 5 seconds left until the server's clock
  // reaches 126000.
  const double now = static_cast<double>(serverTime / 1000);
  const auto getTimeLeft = [now](const MapCountdown& countdown) { return ToWholeSeconds(countdown.endTime - now); };
  // A boss's countdown that has run out is dropped before its text is written, so the label keeps
  // its last text and the plate stays. While it runs, the time is the last argument, after those
  // in param.
  std::erase_if(bossTimeTxt, [&](const auto& entry) {
    const MapCountdown& countdown = entry.second;
    if (countdown.endTime <= now) return true;
    std::vector<TextArg> args(countdown.param.begin(), countdown.param.end());
    args.emplace_back(timeutils::FormatTimePeriod2(getTimeLeft(countdown)));
    countdown.timeLabel->setString(tr(countdown.strKey, args));
    return false;
  });
  // ClearCoverTimer erases from the very map that is being read, hence the copied ids. When no
  // time is left the shield goes together with its timer, without waiting for news of the unit.
  for (const std::int64_t unitId : GetIds(cityCoverTimerText)) {
    const MapCountdown& countdown = cityCoverTimerText.at(unitId);
    const std::int64_t left = getTimeLeft(countdown);
    if (left > 0) {
      countdown.timeLabel->setString(tr(countdown.strKey) + timeutils::FormatTimePeriod2(left));
    } else {
      ClearCoverTimer(unitId);
      cityCoverTimerText.erase(unitId);
    }
  }
}
