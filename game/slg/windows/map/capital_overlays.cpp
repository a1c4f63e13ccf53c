// What hangs over the buildings of the capital's map: who owns and guards them, and what comes next in the war.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "game/capital/data_capital.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/corps/data_corps.h"
#include "game/player/player_icons.h"
#include "game/slg/map_names.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/map/overlays.h"
#include "game/slg/windows/tips/window_663_slg_capital_declare_war_list.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

// The alliance whose name the building bears; 0: its own name.
std::int64_t GetShownAlliance(const SLGUnitData& unit) {
  // The owner of a capital centre is read last and so wins over an occupier. Negative ids count as
  // no alliance: -3 becomes 0, and the building shows its own name.
  std::int64_t alliId = 0;
  if (unit.capitalBuilding && unit.capitalBuilding->occupier) alliId = unit.capitalBuilding->occupier->alliId;
  if (unit.capitalCenter && unit.capitalCenter->owner) alliId = unit.capitalCenter->owner->alliId;
  return std::max<std::int64_t>(0, alliId);
}

// The start is in milliseconds and the end in seconds, so the start is divided first. Both ends
// belong to the span: a start of 5000 and an end of 60 hold from second 5 through second 60. A
// missing timing isn't running.
bool IsRunning(const std::optional<ServerTiming>& timing) {
  const double now = ExactServerSeconds();
  return timing && static_cast<double>(timing->startTime) / 1000 <= now && now <= timing->EndTime();
}

// An endless timing does run, but there is no time left to show for it.
bool HasCountdown(const std::optional<ServerTiming>& timing) { return IsRunning(timing) && !timing->IsEndless(); }

void ShowTimeLeft(const Ref<Node>& plate, const char* key, const std::optional<ServerTiming>& timing) {
  // Rounded down and never below zero: 59.9 seconds show as 59, and a timing that is over or
  // missing shows as 0.
  const double left = timing ? std::max(0.0, std::floor(timing->EndTime() - ExactServerSeconds())) : 0;
  plate->At("time_label")->setString(tr(key, {timeutils::FormatTimePeriod2(ToWholeSeconds(left))}));
}

}  // namespace

// The record that an overlay's object was drawn from.
Ref<SLGBuilding> MapOverlays::FindBuilding(std::int64_t unitId) const {
  // The reference is empty when the object isn't on the map. The methods that take only an id
  // check for that before they draw.
  const auto object = unitMap.find(unitId);
  return object == unitMap.end() ? Ref<SLGBuilding>() : GetSLGKVKBuildingData(*object->second.unit);
}

// ---- Names ----

void MapOverlays::ShowCapitalBuildingText(const MapObject& object) {
  const Ref<Node> plate = ShowOverlay(Overlay::unitMapName, object);
  if (!plate) return;
  const SLGBuilding& building = *GetSLGKVKBuildingData(*object.unit);
  const std::int64_t alliId = GetShownAlliance(*object.unit);
  // The skins tell apart a building without an alliance, one of the player's own alliance and one
  // of another.
  plate->setSkin(alliId == 0 ? "skin1" : IsOwnAlliance(alliId) ? "skin2" : "skin3");
  if (alliId == 0) {
    // If nothing is known of the alliance, the label keeps the text that it had.
    plate->At("name_label")->setString(GetSLGBuildingName(building.cfgId));
  } else if (const auto alliance = GetSLGUnionById(alliId)) {
    plate->At("name_label")->setString(alliance->name);
  }
  const auto row = GetSLGBuildingCfgById(building.cfgId);
  plate->At("lv_label")->setString(row ? ToText(row->intValue("building_level")) : "");
}

// The building's own name, when its plate shows an alliance's.
void MapOverlays::UpdateOccupiedCapitalBuildingName(const MapObject& object) {
  // Uses the same test as ShowCapitalBuildingText, so the building's own name stands either on the
  // first plate or on this one.
  const Ref<Node> plate = ShowOverlay(Overlay::unitMapSecondName, object, GetShownAlliance(*object.unit) != 0);
  if (plate) plate->At("name_label")->setString(GetSLGBuildingName(GetSLGKVKBuildingData(*object.unit)->cfgId));
}

// ---- Protection ----

void MapOverlays::UpdateCapitalBuildingProtectTime(const MapObject& object) {
  const auto& guard = GetSLGKVKBuildingData(*object.unit)->guard;
  // Depends on a countdown, not just on a running guard: a building with endless protection gets
  // no plate.
  const Ref<Node> plate = ShowOverlay(Overlay::unitMapCapitalBuildingProtectTime, object, HasCountdown(guard));
  if (!plate) return;
  plate->setSkin(GetShownAlliance(*object.unit) != 0 ? "skin2" : "skin1");
  UpdateCapitalBuildingProtectTimeText(object.unit->id);
}

// Changes nothing but the time, so a countdown can be refreshed without building the plate again.
// The plate and the record are looked up by id each time, and if either is gone nothing is drawn.
void MapOverlays::UpdateCapitalBuildingProtectTimeText(std::int64_t unitId) {
  const Ref<Node> plate = FindOverlay(Overlay::unitMapCapitalBuildingProtectTime, unitId);
  const Ref<SLGBuilding> building = FindBuilding(unitId);
  if (plate && building) ShowTimeLeft(plate, "loc_corps_war_point_protect_time", building->guard);
}

void MapOverlays::UpdateCapitalBuildingShieldEff(const MapObject& object) {
  if (!object.unit->capitalCenter) return;
  const SLGBuilding& building = *object.unit->capitalCenter;
  const auto row = GetSLGBuildingCfgById(building.cfgId);
  // Here a running guard is enough, so endless protection shows the shield although it has no
  // countdown.
  const bool isProtected = row && row->intValue("type") == kCapitalBuilding && IsRunning(building.guard);
  const Ref<Node> shield = ShowOverlay(Overlay::unitMapCapitalBuildingShieldEff, object, isProtected);
  if (shield) shield->setSkin("castle");
}

// ---- Who stands there ----

void MapOverlays::UpdateCapitalBuildingNPC(const MapObject& object) {
  const SLGBuilding& building = *GetSLGKVKBuildingData(*object.unit);
  const auto row = GetSLGBuildingCfgById(building.cfgId);
  const std::int64_t monsterId = row ? row->intValue("npc_id") : 0;
  // An occupier whose alliance id is 0 doesn't count, so the guards' head still shows over such a
  // building.
  const bool isTaken = building.occupier && building.occupier->alliId > 0;
  const Ref<Node> head =
      ShowOverlay(Overlay::unitMapCapitalBuildingNPC, object, monsterId > 0 && building.npcNum > 0 && !isTaken);
  // The monster is looked up only when there is a head to draw it on; without a row for it the
  // picture isn't changed.
  const auto monster = head ? GetMonsterById(monsterId) : Ref<ConfigRow>();
  if (monster) CommanderTexPool.ShowFrame(head->At("npc_head"), monster->strValue("icon"));
}

void MapOverlays::UpdateCapitalBuildingGarrsionNum(const MapObject& object) {
  const SLGBuilding& building = *GetSLGKVKBuildingData(*object.unit);
  const auto& occupier = building.occupier;
  // The occupier is read below without another check. That relies on ShowOverlay giving no plate
  // when its condition is false, and the condition includes that there is an occupier.
  const Ref<Node> plate = ShowOverlay(Overlay::unitMapCapitalBuildingGarrsionNum, object,
                                      occupier && IsOwnAlliance(occupier->alliId) && occupier->marchCount > 0);
  if (!plate) return;
  const auto row = GetSLGBuildingCfgById(building.cfgId);
  // Marches against the limit, such as "3/10". Without a config row the limit reads 0.
  plate->At("num_label")
      ->setString(ToText(occupier->marchCount) + "/" + ToText(row ? row->intValue("garrison_limited") : 0));
}

void MapOverlays::UpdateCapitalBuildingAbandonTime(const MapObject& object) {
  if (!object.unit->capitalBuilding) return;
  const auto& occupier = object.unit->capitalBuilding->occupier;
  // Only the occupying alliance sees when its building will be given up. The check for an occupier
  // comes first, because its abandon time is read from it.
  const Ref<Node> plate = ShowOverlay(Overlay::unitMapCapitalBuildingAbandonTime, object,
                                      occupier && IsOwnAlliance(occupier->alliId) && HasCountdown(occupier->abandon));
  if (plate) UpdateCapitalBuildingAbandonTimeText(object.unit->id);
}

void MapOverlays::UpdateCapitalBuildingAbandonTimeText(std::int64_t unitId) {
  const Ref<Node> plate = FindOverlay(Overlay::unitMapCapitalBuildingAbandonTime, unitId);
  const Ref<SLGBuilding> building = FindBuilding(unitId);
  // The occupier can be gone by the time the text is refreshed, so it is checked again here.
  if (!plate || !building || !building->occupier) return;
  ShowTimeLeft(plate, "loc_kvk2_discard_building_time", building->occupier->abandon);
}

// ---- Declarations of war ----

void MapOverlays::UpdateCapitalBuildingDeclareWarIcon(const MapObject& object) {
  if (!object.unit->capitalBuilding) return;
  const auto declarations = CapitalBuildingDeclareWarList(*object.unit->capitalBuilding, true);
  const Ref<Node> icon = ShowOverlay(Overlay::unitMapCapitalBuildingDeclareWarIcon, object, !declarations.empty());
  if (!icon) return;
  // The handler belongs to the icon, so it holds a plain pointer: a counted reference would make
  // the icon keep itself alive. The declarations are copied, so a click lists them as they were at
  // the last update.
  icon->OnClick([icon = icon.get(), declarations](const Ref<Node>& button) {
    constexpr Point kMiddle{30, 30};
    if (button->buttonType() != "list") return;
    // The place is worked out at the click, not when the icon is made, so the list opens where the
    // button is at that moment.
    OpenWindow(CapitalDeclareWarListParam{declarations, icon->At("list_btn")->convertToWorldSpace(kMiddle)});
  });
}

void MapOverlays::UpdateCapitalBuildingDeclareWarWord(const MapObject& object) {
  if (!object.unit->capitalBuilding) return;
  // There is nothing to show without a declaration of the player's alliance, nor when it was made
  // with an empty slogan.
  const auto own = SelfCorpsIsHasDeclareWar(*object.unit->capitalBuilding, true);
  const Ref<Node> slogan =
      ShowOverlay(Overlay::unitMapCapitalBuildingDeclareWarWord, object, own && !own->word.empty());
  if (slogan) slogan->At("word_label")->setString(own->word);
}

// ---- Who has held the capital longest ----

void MapOverlays::UpdateCapitalBuildingOccupiedTime(const MapObject& object) {
  if (!object.unit->capitalCenter) return;
  const SLGBuilding& building = *object.unit->capitalCenter;
  // Each entry goes from an alliance's id to the milliseconds it has held the capital. Zero is
  // enough, because the time of a stay that still goes on is added only when the progress is
  // drawn. While the guard runs the plate stays away.
  const bool isHeld = std::ranges::any_of(building.occupiedTime, [](const auto& entry) {
    return entry.first > 0 && entry.second >= 0;
  });
  if (ShowOverlay(Overlay::unitMapCapitalBuildingOccupiedTime, object, isHeld && !IsRunning(building.guard))) {
    UpdateCapitalBuildingOccupiedTimeProgress(object.unit->id);
  }
}

// Finds the alliance with the longest total and draws its name and its progress. The occupier's
// total also grows with the present stay: 600000 ms from before and an occupation that began
// 300000 ms ago make 900000 ms, or 900 seconds.
void MapOverlays::UpdateCapitalBuildingOccupiedTimeProgress(std::int64_t unitId) {
  constexpr double kBarWidth = 120;
  const Ref<Node> plate = FindOverlay(Overlay::unitMapCapitalBuildingOccupiedTime, unitId);
  const Ref<SLGBuilding> building = FindBuilding(unitId);
  if (!plate || !building) return;
  const auto now = static_cast<double>(ServerMilliseconds());
  std::int64_t leader = 0;
  double longest = 0;  // ms
  for (const auto& [alliId, before] : building->occupiedTime) {
    const auto& occupier = building->occupier;
    const bool isThere = occupier && occupier->alliId > 0 && occupier->alliId == alliId;
    const double total = static_cast<double>(before) + (isThere ? now - static_cast<double>(occupier->occupiedAt) : 0);
    // On a tie the alliance that comes first in the record keeps the lead. A total of 0 can't
    // lead, so a longest time of 0 after the loop means that there is no leader.
    if (alliId <= 0 || total <= longest) continue;
    leader = alliId;
    longest = total;
  }
  if (longest == 0) return;
  if (const auto alliance = GetSLGUnionById(leader)) {
    const Ref<Node> label = plate->At("name_label");
    UpdateAllianceIconAndName(plate->At("badge_corps_anim"), label, alliance, true);
    label->setTextColor(IsOwnAlliance(leader) ? 0x5bb2eaff : 0xff0000ff);
  }
  // The total is in milliseconds and the goal in seconds, hence the division. The bar and the
  // number use the same share: 0.25 fills a quarter of the bar's width and reads "25.00%". Both
  // are drawn even if the leader's name isn't known.
  const double share = GetShare(longest / 1000, GetSLGCfgNumberById(SLGCfg::kSecondsToWin), 1);
  ShowBar(plate->At("progress_bar"), kBarWidth, share);
  plate->At("number_label")->setString(fmt::format("{:.2f}%", share * 100));
}
