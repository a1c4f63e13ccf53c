/*
 * Turns a march record into what is seen on the map: the animation file for its kind, detail level
 * and relation, the dressed node, and the name, line colour and hero card that go with it.
 * GetMarchLook names the file; once object.anim exists, DressMarch starts it and lists in
 * object.bodies the nodes that turn with the direction. The units of a formation come from the
 * stage's cache and go back to it. PlayMarchUnits finds them later by the names that PutUnit gave
 * them.
 */
#include "game/slg/windows/map/march_look.h"

#include <algorithm>
#include <cmath>

#include "game/battle/battle_units.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/stringutils.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "game/player/cosmetics.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/enums.h"
#include "game/slg/map_names.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// The result must be 1, 2 or 3, for own, corps and other, because callers use it minus 1 as an
// index. A march without a player is a stranger.
int GetRelation(const SLGMarchData& march) {
  return march.player ? GetTargetState(GetSLGPlayerById(march.senderId)) : SLGRelation::stranger;
}

Ref<ConfigRow> GetMarchSkin(const SLGMarchData& march) {
  // The default skin, a march without a player and a player whose record isn't held all give null,
  // and so the usual troops.
  const auto sender = march.player ? GetSLGPlayerById(march.senderId) : Ref<PlayerSimpleRecord>();
  const std::int64_t skin = sender ? sender->curSkins.Get(SKIN_TYPE::MARCH).cfgId : kDefaultSkin;
  return skin == kDefaultSkin ? Ref<ConfigRow>() : GetMarchSkinById(skin);
}
bool IsHaveMarchSkin(const SLGMarchData& march) {
  const auto skin = GetMarchSkin(march);
  return skin && !skin->strValue("res").empty();
}

// The columns of the detail levels, by relation.
constexpr const char *kTroopColumns[] = {"troop_self", "troop_corps", "troop_other"},
                     *kCartColumns[] = {"gather_self", "gather_corps", "gather_other"};

MarchLook GetCartLook(const SLGMarchData& march, const Ref<ConfigRow>& level, int relation) {
  const std::string view = level ? level->strValue(kCartColumns[relation - 1]) : "default";
  if (view != "default") return {view, view};
  if (march.state != SLGTroopState::backing) return {view, "slg_map_collect_car0.ani"};
  const auto row = GetSLGResourceCfgById(march.tramcar->cfgId);
  switch (row ? row->intValue("resource") : 0) {  // what it has loaded
    case 1: return {view, "slg_map_collect_car1.ani"};
    case 2: return {view, "slg_map_collect_car2.ani"};
    case 3: return {view, "slg_map_collect_car4.ani"};
    case 4: return {view, "slg_map_collect_car3.ani"};
    default: return {view, "slg_map_collect_car0.ani"};
  }
}

// ---- Troops ----

std::string GetSlot(int number) { return "hero_" + ToText(number); }

// A reused formation still has its old units: those of the same file stay.
void PutUnit(MapStage& stage, MarchObject& object, int number, const std::string& file) {
  const Ref<Node> slot = object.anim->At(GetSlot(number));
  Ref<Node> unit = slot->getChildByTag(number);
  if (!unit || unit->getFile() != file) {
    stage.RemoveAnim(unit);
    unit = stage.GetAnimByName(file);
    // Named each time: a unit parked from slot 3 may come back in slot 1, and PlayMarchUnits looks
    // for it by the slot's number.
    unit->setName("heroAnim" + ToText(number));
    slot->removeAllChildren();  // also what the layout shows there
    slot->addChild(unit, 10, number);
  }
  unit->playLoop("move");
  object.bodies.push_back(unit->At("body"));
  object.bodies.back()->setSkin("");  // until it turns
}

void ClearSlots(MapStage& stage, const Ref<Node>& formation, int first = 1) {
  // Stops at the first missing slot, so slots must be numbered without a gap. A node with no slots
  // is left alone.
  for (int number = first;; ++number) {
    const Ref<Node> slot = formation->getChildByName(GetSlot(number));
    if (!slot) return;
    stage.RemoveAnim(slot->getChildByTag(number));
  }
}

void ShowTroop(MapStage& stage, MarchObject& object, const SLGMarchData& march) {
  const bool isTransport = march.monster && RadarIsUnitDetails(march.monster->cfgId) == RadarUnitDetails::kTransport;
  const bool hasSkin = !isTransport && IsHaveMarchSkin(march);
  const std::string file =
      hasSkin ? GetMarchSkin(march)->strValue("res") : DataSLGCreateUnit::GetSLGCurMarchSkin(march);
  // A transport, a skinned march and easy mode 2 get one unit, others one for each hero. With 2
  // heroes ClearSlots then empties the slots from 3 on, with none from 1 on.
  const int count = isTransport || hasSkin || IsSetEasyMode2(march) ? 1 : static_cast<int>(march.hero.size());
  object.anim->setSkin("");  // a march of an invasion turns as a whole
  if (count > 0) object.anim->playLoop("position" + ToText(count));
  for (int number = 1; number <= count; ++number) PutUnit(stage, object, number, file);
  ClearSlots(stage, object.anim, count + 1);
}

}  // namespace

bool IsAirplaneInvasion(const SLGMarchData& march) {
  constexpr int kAirplane = 5;
  const auto row = march.player ? Ref<ConfigRow>() : GetSLGMarchNpcCfg(march);
  return row && row->intValue("type") == kAirplane;
}

bool IsSimplified(const SLGMarchData& march) { return IsSetEasyMode(march) && !IsHaveMarchSkin(march); }

// ---- Which file shows a march ----

MarchLook GetMarchLook(const SLGMarchData& march, const Ref<ConfigRow>& level) {
  const int relation = GetRelation(march);
  if (march.tramcar) return GetCartLook(march, level, relation);
  if (level && level->strValue(kTroopColumns[relation - 1]) == "hide") return {"hide", ""};
  if (IsAirplaneInvasion(march)) {
    const auto files = split(GetSLGMarchNpcCfg(march)->strValue("model"), ",");  // in the air, on the ground
    // The first file is for the way, the second for the battle. If the list has no such entry, the
    // choice goes on as for other marches.
    const std::size_t index = march.state == SLGTroopState::battling ? 1 : 0;
    if (index < files.size()) return {"default", files[index]};
  }
  if (!IsSimplified(march)) return {"default", kFormation};
  return {"default", relation == SLGRelation::stranger ? "slg_map_simplify_unh_2.ani" : "slg_map_simplify_unh_1.ani"};
}

bool ShowsMarchesAlike(const ConfigRow& level, const ConfigRow& other) {
  // GetMarchLook reads a level only through these six columns, so when they agree, a change
  // between the two levels alters no march's look. A column that it newly reads must be compared
  // here too.
  const auto isSame = [&](const char* column) { return level.strValue(column) == other.strValue(column); };
  return std::ranges::all_of(kTroopColumns, isSame) && std::ranges::all_of(kCartColumns, isSame);
}

// ---- Dressing ----

void DressMarch(MapStage& stage, MarchObject& object, const SLGMarchData& march, const Ref<SLGMarchData>& oldMarch) {
  const Ref<Node> anim = object.anim;
  if (march.tramcar) {
    anim->playLoop("move");
    object.bodies = {anim};
  } else if (march.player) {
    if (IsSimplified(march)) {
      object.bodies = {anim->At("body")};
    } else {
      ShowTroop(stage, object, march);
    }
  } else {
    object.bodies = {anim};
    // A formation that was used for troops may still hold its units.
    ClearSlots(stage, anim);
    if (!IsAirplaneInvasion(march)) return;
    if (march.state != SLGTroopState::battling) return anim->playLoop("move");
    // The landing is played only if the record before was still marching; a battle first seen
    // under way starts with the attack loop.
    if (!oldMarch || oldMarch->state != SLGTroopState::marching) return anim->playLoop("attack");
    // Set before the animation starts, so that its end can't be missed. The handler belongs to the
    // node and holds a plain pointer, as a counted one would keep the node alive.
    anim->OnAnimationEnd("kaisan", [troops = anim.get()] { troops->playLoop("attack"); });
    anim->playAnimation("kaisan");  // they leave the airplane
  }
}

void PlayMarchUnits(const Ref<Node>& marchAnim, const std::string& animation) {
  for (int number = 1;; ++number) {
    const Ref<Node> slot = marchAnim->getChildByName(GetSlot(number));
    if (!slot) return;
    const Ref<Node> unit = slot->getChildByName("heroAnim" + ToText(number));
    if (unit && unit->getCurrentAnimation() != animation) unit->playLoop(animation);
  }
}

std::string GetSkinNameByAngle(double angle, int skinCount) {
  if (angle == 0) return "F0";
  if (skinCount < 1) return "F1";
  const double place = angle / (360.0 / skinCount);
  // The place counts steps of 360 / skinCount, and the nearest skin wins, the higher one at a tie.
  // With 8 skins, 100 degrees is place 2.22 and gives F2, while 112.5 is 2.5 and gives F3. Below
  // one step both bounds are 1, so 10 degrees gives F1.
  const double lower = std::max(std::floor(place), 1.0), upper = std::min(std::ceil(place), double(skinCount));
  return "F" + std::to_string(static_cast<int>(place - lower < upper - place ? lower : upper));
}

// ---- Its name, its line and its hero ----

Ref<Node> MakeMarchTip(MapStage& stage, const SLGMarchData& march) {
  const auto sender = march.player ? GetSLGPlayerById(march.senderId) : Ref<PlayerSimpleRecord>();
  if (march.player && !sender) return {};
  const Ref<Node> tip =
      march.player ? stage.GetAnimByName(kMarchTip) : stage.GetAnimByName("slg_all_building_name_grade.ani", true);
  // UpdateMarchBattle hides the tip during a fight, and a parked one may come back still hidden.
  tip->setVisible(true);
  tip->setPosition(0, 0);
  if (march.player) {
    constexpr const char* kSkins[] = {"player", "ally", "enemy"};
    tip->At("name_label")->setString(GetNameAddServerID(sender->serverId, sender->name));
    tip->setSkin(kSkins[GetTargetState(sender) - 1]);
  } else {
    const auto row = GetSLGMarchNpcCfg(march);
    tip->At("lv_label")->setString(row ? ToText(row->intValue("level")) : "");
    tip->setSkin("npc_airplane");
  }
  stage.GetMap()->addChild(tip, kMarchTipZOrder);
  return tip;
}

std::uint32_t GetMarchLineColor(const SLGMarchData& march) {
  constexpr std::uint32_t kColors[] = {kOwnMarchLine, 0x8fedfb, 0xcf371e};
  return kColors[GetRelation(march) - 1];
}

// The card's own skin is the caller's choice.
void UpdateHeroHead(const Ref<Node>& cardAnim, const BattleHeroRecord& heroData) {
  // An unknown hero leaves the card untouched. ShowsNoHero must make the same test, as it decides
  // whether a used head is reset beforehand.
  if (!GetHeroCfgById(heroData.modelId)) {
    logger.debug("a march has an unknown hero: %s", ToText(heroData.modelId).c_str());
    return;
  }
  ShowSquareHead(cardAnim, heroData.modelId, heroData.star, heroData.awaken);
  if (const auto troops = cardAnim->Find("troops_number_label")) troops->setVisible(false);
}
