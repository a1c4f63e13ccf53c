// What hangs over the contested buildings on the map of several servers: lighthouses, gates and thrones. A plate shows
// their state and owner, and a bubble how long it will be until that changes.
#include <algorithm>
#include <cmath>

#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/corps/data_corps.h"
#include "game/player/player_icons.h"
#include "game/slg/windows/map/overlays.h"
#include "host/ui/widgets.h"

namespace {

bool IsGateOpen(const SLGUnitData& unit) { return ServerMilliseconds() >= GetSLGKVKOpenTime(unit); }

// ---- The plate ----

enum PlateText { kClosed = 1, kFree = 2, kDamaged = 3, kRepaired = 4, kDestroyed = 5, kHeld = 6 };

struct PlateLook {
  const char* animation;
  int text = 0;  // of loc_kvk_building_status_; 0: none
  bool isColored = true;
};

// Empty when the records contradict each other for a moment; the plate then stays as it is.
std::optional<PlateLook> FindPlateLook(const SLGUnitData& unit, const SLGBuilding& building) {
  constexpr PlateLook kNameAlone{"state2"};
  if (!IsGateOpen(unit)) return PlateLook{"state1", kClosed, false};
  const auto& owner = building.owner;
  const auto& occupier = building.occupier;
  const bool isTaken = occupier && occupier->alliId > 0, isOwned = owner && owner->owned;
  if (building.IsWorkedOn()) {
    if (!isOwned && !isTaken) return {};
    return PlateLook{"state3", occupier->destroy ? kDestroyed : kRepaired};
  }
  if (isTaken) return isOwned ? std::optional(kNameAlone) : std::nullopt;
  if (!owner) return PlateLook{"state1", kFree, false};
  if (isOwned && owner->currHp >= owner->maxHp) return PlateLook{"state3", kHeld};
  return IsOwnAlliance(owner->alliId) ? PlateLook{"state3", kDamaged} : kNameAlone;
}

std::string GetStateText(int text) { return text != 0 ? tr("loc_kvk_building_status_" + ToText(text)) : ""; }

const char* GetCorpsNameColorSkin(const SLGBuilding& building) {
  if (building.owner && IsOwnAlliance(building.owner->alliId)) return "green";
  return building.occupier && IsOwnAlliance(building.occupier->alliId) ? "red" : "white";
}

// ---- The bubble ----

// The ring replaces the layout's own mask, which can't show a fraction.
Ref<RadialFill> FindRing(const Ref<Node>& bubble) {
  constexpr const char* kName = "icon_mask";
  constexpr double kScale = 0.65;
  const Ref<Node> mask = bubble->At("mask"), parent = mask->getParent();
  if (const auto ring = RefCast<RadialFill>(parent->getChildByName(kName))) return ring;
  const Ref<RadialFill> ring = RadialFill::create("white_common_round_ui.png");
  ring->setName(kName);
  ring->setColor(0x000000);
  ring->setOpacity(mask->getOpacity());
  ring->setScaleX(-kScale);  // it runs the other way
  ring->setScaleY(kScale);
  ring->setPosition(mask->getPosition());
  parent->addChild(ring);
  return ring;
}

struct Progress {
  double seconds = 0;  // left
  double share = 0;    // still to do
};

Progress GetRepair(const SLGOwner& owner, const SLGOccupier& occupier, double now) {
  const double total = RoundDown((owner.maxHp - owner.currHp) / occupier.speed);
  const double passed = (now - static_cast<double>(occupier.refreshedAt)) / 1000;
  return {std::floor(total - passed), 1 - GetShare(owner.currHp + passed * occupier.speed, owner.maxHp)};
}

// Destruction goes by whole seconds.
Progress GetDestruction(const SLGOwner& owner, const SLGOccupier& occupier, double now) {
  const double passed = std::floor((now - static_cast<double>(occupier.refreshedAt)) / 1000);
  const double health = owner.currHp - passed * occupier.speed;
  return {RoundDown(health / occupier.speed), GetShare(health, owner.maxHp)};
}

}  // namespace

void MapOverlays::ShowKVKBuildingText(const MapObject& object) {
  const SLGBuilding& building = *GetSLGKVKBuildingData(*object.unit);
  const bool isNew = !FindOverlay(Overlay::unitMapName, object.unit->id);
  const Ref<Node> plate = ShowOverlay(Overlay::unitMapName, object);
  if (!plate) return;
  auto look = FindPlateLook(*object.unit, building);
  if (!look && isNew) look = PlateLook{"state1"};  // a reused plate still shows another building's state
  if (!look) return;
  if (plate->getCurrentAnimation() != look->animation) plate->playAnimation(look->animation);
  const Ref<Node> label = plate->At("state_label");
  if (isNew) plainStateColor = label->getTextColor();
  // One text has a colour of its own. The others keep the layout's, or that of the skin.
  if (label->getString() == GetStateText(kHeld)) label->setTextColor(plainStateColor);
  plate->setSkin(look->isColored ? GetCorpsNameColorSkin(building) : "white");
  if (look->text == kHeld) label->setTextColor(0xffffffff);
  label->setString(GetStateText(look->text));
  const Ref<Node> badge = plate->At("badge_anim"), name = plate->At("corps_name");
  const std::int64_t owner = IsGateOpen(*object.unit) && building.owner ? building.owner->alliId : 0;
  badge->setVisible(owner > 0);
  name->setString("");
  if (owner > 0) UpdateAllianceIconAndName(badge, name, GetSLGUnionById(owner));
}

// Everybody sees when a gate opens. Work on a building is seen by the alliance that does it and the one affected by it.
void MapOverlays::UpdateKVKFlagTimeState(const MapObject& object) {
  const SLGUnitData& unit = *object.unit;
  if (!IsKvkBuilding(unit)) return;
  const SLGBuilding& building = *GetSLGKVKBuildingData(unit);
  const bool isOpen = IsGateOpen(unit);
  const bool isConcerned = (building.owner && IsOwnAlliance(building.owner->alliId)) ||
                           (building.occupier && IsOwnAlliance(building.occupier->alliId));
  const Ref<Node> bubble =
      ShowOverlay(Overlay::unitTimeStateMap, object, !isOpen || (building.IsWorkedOn() && isConcerned));
  if (!bubble) return;
  bubble->At("mask")->setVisible(false);
  bubble->setSkin(!isOpen ? "white" : building.occupier->destroy ? "red" : "green");
  UpdateKVKBuildingTime(unit.id);
}

// The bubble keeps showing what it was created for, until its building is redrawn.
void MapOverlays::UpdateKVKBuildingTime(std::int64_t unitId) {
  const auto object = unitMap.find(unitId);
  const Ref<Node> bubble = FindOverlay(Overlay::unitTimeStateMap, unitId);
  if (!bubble || object == unitMap.end()) return;
  const SLGUnitData& unit = *object->second.unit;
  const Ref<SLGBuilding> building = GetSLGKVKBuildingData(unit);
  if (!building) return;  // a damaged record
  const auto now = static_cast<double>(ServerMilliseconds());
  const Ref<RadialFill> ring = FindRing(bubble);
  const bool isClosed = bubble->getSkin() == "white";
  Progress progress;
  if (isClosed) {
    progress.seconds = std::floor((static_cast<double>(GetSLGKVKOpenTime(unit)) - now) / 1000);
  } else if (building->IsWorkedOn()) {
    const SLGOwner owner = building->owner.value_or(SLGOwner());
    progress = building->occupier->destroy ? GetDestruction(owner, *building->occupier, now)
                                           : GetRepair(owner, *building->occupier, now);
  }
  ring->setVisible(!isClosed);
  ring->setPercentage(PercentDown(progress.share));
  const std::int64_t left = ToWholeSeconds(std::max(0.0, progress.seconds));
  bubble->At("time_label")->setString(timeutils::FormatTimePeriod6(left).text);
}
