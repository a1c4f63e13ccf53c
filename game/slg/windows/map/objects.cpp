// Units as objects: the file that shows each kind at a detail level, and how it is dressed.
#include <algorithm>

#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/units.h"

namespace {

// A detail level's special values for a kind; any other value names the file to show instead.
constexpr std::string_view kWhole = "default", kHidden = "hide";

// ---- The columns of the detail levels ----

int GetSide(std::int64_t alliId) { return alliId <= 0 ? 0 : IsOwnAlliance(alliId) ? 1 : 2; }

// The relation to the owner, from 1 to 3, picks the column: relation 2 gives "castle_corps" for a
// city and "castle_corps_shadow" for its shadow. Strangers' shadows share "castle_other" with
// their cities.
std::string GetCityColumn(const SLGUnitData& unit, const ConfigRow*) {
  constexpr const char* kCities[] = {"castle_self", "castle_corps", "castle_other"};
  constexpr const char* kShadows[] = {"castle_self_shadow", "castle_corps_shadow", "castle_other"};
  const int relation = GetTargetState(GetSLGPlayerById(GetSLGUnitOwnerId(unit)));
  return (unit.type == SLGObjectType::city ? kCities : kShadows)[relation - 1];
}

// cfg is not checked, here or in the next functions: their kinds all take their file from the row,
// and FindLook gives up without one before it asks for a column.
std::string GetResourceColumn(const SLGUnitData&, const ConfigRow* cfg) {
  switch (cfg->intValue("resource")) {
    case 1: return "res_gold";
    case 2: return "res_wood";
    case 3: return "res_oil";
    case 4: return "res_steel";
    case 11: return "res_diamond";
    default: return "";
  }
}

std::string GetBossColumn(const SLGUnitData&, const ConfigRow* cfg) { return "boss_type_" + cfg->strValue("type"); }

std::string GetBuildingColumn(const SLGUnitData&, const ConfigRow* cfg) { return cfg->strValue("hv_name"); }

// Needs unit.kvkFlag. Row 602 held by another alliance gives "lighthouse_lv2_other"; any other row
// without an owner, or with an alliance ID of 0, gives "lighthouse_lv1_broken".
std::string GetLighthouseColumn(const SLGUnitData& unit, const ConfigRow* cfg) {
  constexpr int kGreat = 602;
  constexpr const char* kSides[] = {"_broken", "_self", "_other"};
  const auto& owner = unit.kvkFlag->owner;
  return std::string("lighthouse_lv") + (cfg->intValue("id") == kGreat ? "2" : "1") +
         kSides[GetSide(owner ? owner->alliId : 0)];
}

// ---- The kinds ----

enum class Dress { kNone, kCity, kSquad, kField, kBox, kGiant, kFront };
// With kFile the level's value is the file. With kFileOfSide it is the beginning of a name that
// ends in the side's number. With kOwnFile it names nothing: the unit's full file stays, yet the
// unit still counts as not whole.
enum class Afar { kFile, kFileOfSide, kOwnFile };  // how the level's value names the file

// A null column makes FindLook skip the detail level altogether. Any other value lets it look
// there, and findColumn, where there is one, decides the column in place of it.
struct UnitKind {
  std::string_view type;
  std::string_view file;         // that shows all of it; without ".ani" the column of its row that names the file
  const char* column = nullptr;  // of the detail level; "": all of it shows at each level
  std::string (*findColumn)(const SLGUnitData& unit, const ConfigRow* cfg) = nullptr;  // where there are several
  Dress dress = Dress::kNone;
  const char* level = nullptr;  // the column of its row whose number stands beside the thumbnail
  Afar afar = Afar::kFile;
  double scale = 1;
};

// FindLook takes the first entry whose type matches the unit's look type. A type that isn't listed
// gets no file, and so no object.
constexpr UnitKind kKinds[] = {
    {SLGObjectType::city, "slg_map_city.ani", "", GetCityColumn, Dress::kCity},
    {SLGObjectType::shadowCity, "slg_map_city.ani", "", GetCityColumn, Dress::kCity},
    {SLGObjectType::monster, "slg_map_npc.ani", "monster", nullptr, Dress::kSquad, "level"},
    {SLGObjectType::rebelsBoss, "slg_map_npc.ani", "monster", nullptr, Dress::kSquad, "level"},
    {SLGObjectType::resource, "model", "", GetResourceColumn, Dress::kField, "level"},
    {SLGObjectType::box, "ani", "", nullptr, Dress::kBox},
    {SLGObjectType::assembleMonster, "model", "", GetBossColumn, Dress::kGiant, "level"},
    {SLGObjectType::placementBoss, "model", "", GetBossColumn, Dress::kGiant, "level", Afar::kFile, 2},
    {SLGObjectType::front, "res_slg", nullptr, nullptr, Dress::kFront},
    {SLGObjectType::alliFront, "res_slg", "", GetBuildingColumn, Dress::kFront},
    {SLGObjectType::kvkAlliBase, "res_slg"},
    {SLGObjectType::kvkFlag, "res_slg", "", GetLighthouseColumn},
    {SLGObjectType::kvkDoor, "res_slg", "door", nullptr, Dress::kNone, nullptr, Afar::kOwnFile},
    {SLGObjectType::kvkFront, "res_slg", "smallcastle", nullptr, Dress::kNone, nullptr, Afar::kOwnFile},
    {SLGObjectType::kvkThrone, "res_slg", "bigcastle", nullptr, Dress::kNone, nullptr, Afar::kOwnFile},
    {SLGObjectType::capitalBuilding, "res_slg", "", GetBuildingColumn, Dress::kNone, "building_level",
     Afar::kFileOfSide},
    {SLGObjectType::capitalCenter, "res_slg", "", GetBuildingColumn, Dress::kNone, "building_level", Afar::kFileOfSide},
};

// A unit's current look.
struct UnitLook {
  // Points into kKinds, which lives as long as the program. It is null in the empty look, so the
  // dressing functions may only be called once a file has been found.
  const UnitKind* kind = nullptr;
  Ref<ConfigRow> cfg;
  std::string file;       // empty: nothing shows it
  std::string viewParam;  // see MapObject
};

UnitLook FindLook(const SLGUnitData& unit, const Ref<ConfigRow>& level) {
  const auto kind = std::ranges::find(kKinds, DataSLGCreateUnit::GetLookType(unit), &UnitKind::type);
  if (kind == std::end(kKinds)) return {};
  UnitLook look{kind, DataSLGCreateUnit::GetUnitCfg(unit), std::string(kind->file), ""};
  if (!kind->file.ends_with(".ani")) {
    // Kinds whose file stands in a row can't be shown without that row. Those with a fixed ".ani"
    // go on without one.
    if (!look.cfg) return {};
    look.file = look.cfg->strValue(kind->file);
  }
  if (!kind->column) return look;
  const std::string column = kind->findColumn ? kind->findColumn(unit, look.cfg.get()) : kind->column;
  // Without a row for the level the value is empty too, and the unit is shown whole.
  look.viewParam = level ? level->strValue(column) : "";
  if (look.viewParam.empty()) look.viewParam = kWhole;  // the levels don't know it
  // Has to come before the files are named, or "default" and "hide" would be taken for file names.
  if (look.viewParam == kWhole || look.viewParam == kHidden) return look;
  if (kind->afar == Afar::kFile) look.file = look.viewParam;
  if (kind->afar == Afar::kFileOfSide) {
    const auto& occupier = GetSLGKVKBuildingData(unit)->occupier;
    // The side is 0 for nobody, 1 for the player's alliance and 2 for another: a value of "tower"
    // becomes "tower2.ani" when another alliance occupies it.
    look.file = look.viewParam + ToText(GetSide(occupier ? occupier->alliId : 0)) + ".ani";
  }
  return look;
}

// ---- Dressing ----

std::vector<Point> ReadFormation(const std::string& text) {
  std::vector<Point> places;
  for (const std::string& entry : split(text, "|")) {
    const auto parts = split(entry, ",");
    // "0,0|30,-10" gives two places. An entry without exactly two parts is skipped, and a part
    // that isn't a number counts as 0.
    if (parts.size() == 2) places.push_back({ToNumber(parts[0]).value_or(0), ToNumber(parts[1]).value_or(0)});
  }
  return places;
}

void ShowSquad(MapStage& stage, const Ref<Node>& body, const ConfigRow& monster) {
  constexpr int kMost = 10;  // that are used again
  // Tags run from 1 without gaps, as given out below, so the first missing one ends the search. Of
  // 14 old soldiers, ten go back to the stage and the other four are dropped with
  // removeAllChildren. This comes before the new ones are fetched, so that they can be the old
  // ones.
  for (int tag = 1; tag <= kMost; ++tag) {
    const Ref<Node> soldier = body->getChildByTag(tag);
    if (!soldier) break;
    stage.RemoveAnim(soldier);
  }
  body->removeAllChildren();
  int tag = 0;
  for (const Point& place : monster.Parsed("formation", ReadFormation)) {
    const Ref<Node> soldier = stage.GetAnimByName(monster.strValue("model"), true);
    soldier->setPosition(place);
    soldier->playAnimation("idle");
    soldier->setSkin("F10");
    body->addChild(soldier, 0, ++tag);
  }
}

void DressWhole(MapStage& stage, const Ref<Node>& node, const SLGUnitData& unit, const UnitLook& look) {
  switch (look.kind->dress) {
    case Dress::kNone: break;
    case Dress::kCity: DataSLGCreateUnit::UpdateCitySkin(node, unit); break;
    case Dress::kSquad:
      // Without its row the squad has no model or formation, and the body stays as it is.
      if (look.cfg) ShowSquad(stage, node->At("npc_body"), *look.cfg);
      break;
    case Dress::kField: node->playAnimation("idle"); break;
    case Dress::kBox:
      if (unit.radarUnit) node->playAnimation("idle");
      break;
    case Dress::kGiant:
      node->playAnimation("idle");
      node->setSkin("F20");
      break;
    case Dress::kFront: node->setSkin("ui_build_yuandi"); break;
  }
}

void DressThumbnail(const Ref<Node>& node, const SLGUnitData& unit, const UnitLook& look) {
  if (look.kind->dress == Dress::kFront) node->setSkin("ui_build_yuandi");
  const Ref<Node> label = node->Find("lv_label");
  // Not every thumbnail has a level label, and those without one are done here.
  if (!label) return;
  const auto tell = [&label](std::int64_t level) { label->setString(tr("loc_hero_level", {level})); };
  if (look.kind->dress == Dress::kCity) {
    const auto owner = GetSLGPlayerById(GetSLGUnitOwnerId(unit));
    // An unknown owner empties the label, because the node may have been used for another city.
    // UpdateOwnersLook comes through here again for a city that is shown as a thumbnail.
    owner ? tell(owner->baseLevel) : label->setString("");
  } else if (look.kind->level && look.cfg) {
    tell(look.cfg->intValue(look.kind->level));
  }
}

// ---- What a battle leaves ----

void RemoveExplosion(const Ref<Node>& node) {
  if (const Ref<Node> explosion = node->getChildByName("bombEff")) node->removeChild(explosion);
}

// Undoes what a fight has done to the object; RefreshObject calls it whenever the unit isn't
// fighting, so it must do no harm to one that never fought.
void ShowPeace(const MapObject& object) {
  if (object.unit->type == SLGObjectType::monster) {
    const Ref<Node> squad = object.node->Find("npc_body");
    // A monster's thumbnail has no squad, so there is nothing to calm.
    if (!squad) return;
    for (const Ref<Node>& soldier : squad->getChildren()) {
      soldier->setSkin("F10");
      soldier->playAnimation("idle");
      RemoveExplosion(soldier);
    }
  } else if (object.unit->type == SLGObjectType::assembleMonster) {
    if (const Ref<Node> place = object.node->Find("boom")) RemoveExplosion(place);
    // Only an attack is interrupted. Otherwise each refresh would start the idle loop from its
    // beginning.
    if (object.node->getCurrentAnimation() == "attack") object.node->playLoop("idle");
  }
}

// ---- Objects that stay ----

// From afar, the file itself may show who owns it.
bool IsUpToDate(const MapObject& object, const UnitLook& look) {
  if (look.file.empty()) return true;  // nothing else shows it
  // A whole object is settled by viewParam alone. For a thumbnail the file is compared too: when a
  // building passes from the player's alliance to another, its value stays the same while the file
  // changes from "tower1.ani" to "tower2.ani".
  return object.viewParam == look.viewParam && (object.IsWhole() || object.node->getFile() == look.file);
}

constexpr std::string_view kScaled[] = {
    SLGObjectType::city,          SLGObjectType::shadowCity,      SLGObjectType::monster,
    SLGObjectType::resource,      SLGObjectType::radarUnit,       SLGObjectType::assembleMonster,
    SLGObjectType::placementBoss, SLGObjectType::capitalBuilding, SLGObjectType::capitalCenter};

// Whether it keeps its size on the screen at every zoom.
bool KeepsSize(const MapObject& object) { return !object.IsWhole() && Holds(kScaled, object.objType); }

}  // namespace

// Finds the look first, then does the least it needs: an object that still fits is only refreshed,
// a hidden one is taken away, and anything else is built anew. isForceUpdate rebuilds even an
// object that fits.
void MapUnits::CreateOrUpdateOneObject(const Ref<SLGUnitData>& unit, bool isForceUpdate) {
  if (stage.IsLeaving()) return;
  const UnitLook look = FindLook(*unit, stage.GetLevelRow());
  const auto held = unitMap.find(unit->id);
  if (held != unitMap.end() && !isForceUpdate && IsUpToDate(held->second, look)) {
    held->second.mapViewIdx = stage.GetLevel();
    return RefreshObject(held->second);
  }
  if (look.viewParam == kHidden) {
    // Has to come before the unit is noted as hidden, because RemoveUnitByUnitId also erases its
    // entry in hiddenUnits.
    if (held != unitMap.end()) RemoveUnitByUnitId(unit->id);
    hiddenUnits[unit->id] = stage.GetLevel();
    return;
  }
  // Leaves before anything is removed, so with isForceUpdate an object that is already there
  // stays.
  if (look.file.empty()) return logger.info(*unit);

  RemoveUnitObjByUnitId(unit->id);  // first, so that its node can be reused
  const Ref<Node> node = stage.GetAnimByName(look.file, true);
  // The old entry was erased above, so held may no longer be used from here on.
  MapObject& object = unitMap[unit->id];
  object = {.node = node,
            .objType = unit->type,
            .mapViewIdx = stage.GetLevel(),
            .viewParam = look.viewParam,
            .initScale = look.kind->scale,
            .claim = UpdateOneObjTilePos(unit),
            .unit = unit};
  // An empty viewParam belongs to a kind without a column, which is shown whole at each level.
  if (look.viewParam.empty() || object.IsWhole()) {
    DressWhole(stage, node, *unit, look);
  } else {
    DressThumbnail(node, *unit, look);
  }
  // Comes after the object has been filled in, because KeepsSize reads its type and viewParam.
  node->setScale(KeepsSize(object) ? MapStage::GetScale(false) : object.initScale);
  node->setVisible(true);
  node->setPosition(UnitToMapPos(*unit));
  stage.GetMap()->addChild(node, 10'000 + stage.CheckTileYValid(unit->point.y, 0));
  RefreshObject(object);
}

void MapUnits::RefreshObject(const MapObject& object) {
  // While a unit fights, its attack and explosions have to go on, so a refresh must not calm it.
  if (!IsSLGUnitBattling(*object.unit)) ShowPeace(object);
  UpdateKVKBuildingSkin(object);
  overlays.ShowAll(object);
}

// At an unchanged level the answer is yes without a look being searched. Otherwise the look is
// compared: if the new level shows the same thumbnail, only the level is noted. On false the
// object is left untouched, for the caller to replace.
bool MapUnits::KeepsItsLook(MapObject& object) const {
  if (object.mapViewIdx != stage.GetLevel() && !IsUpToDate(object, FindLook(*object.unit, stage.GetLevelRow())))
    return false;
  object.mapViewIdx = stage.GetLevel();
  return true;
}

// A beginner's castle stands there until the owner is known.
void MapUnits::UpdateOwnersLook(const MapObject& object) {
  const SLGUnitData& unit = *object.unit;
  if (unit.type != SLGObjectType::city && unit.type != SLGObjectType::shadowCity) return;
  // A whole city changes its castle; a thumbnail has none and only has its level written again.
  if (object.IsWhole()) {
    DataSLGCreateUnit::ShowCityLook(object.node->At("body"), GetSLGPlayerById(GetSLGUnitOwnerId(unit)));
  } else {
    DressThumbnail(object.node, unit, FindLook(unit, stage.GetLevelRow()));
  }
}

// ---- Lighthouses ----

void MapUnits::UpdateKVKBuildingSkin(const MapObject& object) {
  // Only the whole lighthouse has these skins; a thumbnail tells its state by its file.
  if (!object.unit->kvkFlag || !object.IsWhole()) return;
  const SLGBuilding& building = *object.unit->kvkFlag;
  const bool isOwned = building.owner && building.owner->owned;
  const char* skin = isOwned && building.owner->currHp >= building.owner->maxHp ? "skin4" : "skin1";
  // Work on the building outweighs its health. An owned one with 500 of 500 points has "skin4",
  // but "skin3" while somebody destroys it and "skin2" during other work. Without an owner, an
  // occupier whose alliance ID is 0 changes nothing and "skin1" stays. occupier is only read after
  // IsWorkedOn, which has to vouch for it.
  if (building.IsWorkedOn() && (isOwned || building.occupier->alliId > 0))
    skin = building.occupier->destroy ? "skin3" : "skin2";
  object.node->setSkin(skin);
}

// ---- The player's own looks ----

void MapUnits::UpdateSelfCastleSkin() {
  if (!gSLGData.selfUnitId) return;
  for (const auto& unitId : {gSLGData.selfUnitId, gSLGData.selfShadowUnitId}) {
    const Ref<SLGUnitData> unit = unitId ? GetSLGUnitById(*unitId) : Ref<SLGUnitData>();
    // The unit's record is needed for the skin, so an object whose record has gone is treated as
    // not found.
    const auto object = unit ? unitMap.find(*unitId) : unitMap.end();
    // A thumbnail has no skin; the city gets its own when it shows again.
    if (object != unitMap.end() && object->second.IsWhole()) {
      DataSLGCreateUnit::UpdateCitySkin(object->second.node, *unit);
    }
  }
}

// ---- The zoom ----

void MapUnits::UpdateObjectScale() {
  const double zoom = MapStage::GetZoom();
  if (std::exchange(scaledZoom, zoom) == zoom) return;  // new objects already have the right size
  // At a zoom of 0.5 a thumbnail that keeps its size is scaled by 2, which cancels the zoom. The
  // others go back to initScale and shrink with the map.
  for (const auto& [unitId, object] : unitMap) object.node->setScale(KeepsSize(object) ? 1 / zoom : object.initScale);
}
