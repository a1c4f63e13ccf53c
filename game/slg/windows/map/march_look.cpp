// What marches look like on the map: their anims at each detail level, the names over them, and the lines of their
// routes. The radar's airplanes fly like marches, without a record.
#include <algorithm>
#include <cmath>

#include "game/battle/battle_units.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/map_marks.h"
#include "game/common/player_text.h"
#include "game/common/points.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "game/player/cosmetics.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/enums.h"
#include "game/slg/map_names.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

constexpr int kAnimZOrder = 22'000, kTipZOrder = 30'000;
constexpr char kFormation[] = "slg_march_hero_position.ani", kPlayerTip[] = "slg_march_name_single.ani",
               kNpcTip[] = "slg_all_building_name_grade.ani";
constexpr std::uint32_t kLineColors[] = {0xcdff61, 0x8fedfb, 0xcf371e};  // own, the alliance's, others'
constexpr double kLineOpacity = 0.7;

int GetRelation(const SLGMarchData& march) {  // 1 own, 2 the alliance's, 3 anybody else's
  return march.player ? GetTargetState(GetSLGPlayerById(march.senderId)) : 3;
}

Ref<ConfigRow> GetMarchSkin(const SLGMarchData& march) {
  const auto sender = march.player ? GetSLGPlayerById(march.senderId) : Ref<PlayerSimpleRecord>();
  const std::int64_t skin = sender ? sender->curSkins.Get(SKIN_TYPE::MARCH).cfgId : kDefaultSkin;
  return skin == kDefaultSkin ? Ref<ConfigRow>() : GetMarchSkinById(skin);
}
bool IsHaveMarchSkin(const SLGMarchData& march) {
  const auto skin = GetMarchSkin(march);
  return skin && !skin->strValue("res").empty();
}
bool IsSimplified(const SLGMarchData& march) { return IsSetEasyMode(march) && !IsHaveMarchSkin(march); }

// ---- Which file shows a march ----

// The columns of the detail levels, by relation.
constexpr const char *kTroopColumns[] = {"troop_self", "troop_corps", "troop_other"},
                     *kCartColumns[] = {"gather_self", "gather_corps", "gather_other"};

struct MarchLook {
  std::string viewParam, file;
};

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

MarchLook GetLook(const SLGMarchData& march, const Ref<ConfigRow>& level) {
  const int relation = GetRelation(march);
  if (march.tramcar) return GetCartLook(march, level, relation);
  if (level && level->strValue(kTroopColumns[relation - 1]) == "hide") return {"hide", ""};
  if (IsAirplaneInvasion(march)) {
    const auto files = split(GetSLGMarchNpcCfg(march)->strValue("model"), ",");  // in the air, on the ground
    const std::size_t index = march.state == SLGTroopState::battling ? 1 : 0;
    if (index < files.size()) return {"default", files[index]};
  }
  if (!IsSimplified(march)) return {"default", kFormation};
  return {"default", relation == 3 ? "slg_map_simplify_unh_2.ani" : "slg_map_simplify_unh_1.ani"};
}

// ---- Dressing ----

std::string GetSlot(int number) { return "hero_" + ToText(number); }

// A reused formation still has its old units: those of the same file stay.
void PutUnit(WindowSLGUnionMap& window, MarchObject& object, int number, const std::string& file) {
  const Ref<Node> slot = object.anim->At(GetSlot(number));
  Ref<Node> unit = slot->getChildByTag(number);
  if (!unit || unit->getFile() != file) {
    window.RemoveAnim(unit);
    unit = window.GetAnimByName(file);
    unit->setName("heroAnim" + ToText(number));
    slot->removeAllChildren();  // also what the layout shows there
    slot->addChild(unit, 10, number);
  }
  unit->playLoop("move");
  object.bodies.push_back(unit->At("body"));
  object.bodies.back()->setSkin("");  // until it turns
}

void ClearSlots(WindowSLGUnionMap& window, const Ref<Node>& formation, int first = 1) {
  for (int number = first;; ++number) {
    const Ref<Node> slot = formation->getChildByName(GetSlot(number));
    if (!slot) return;
    window.RemoveAnim(slot->getChildByTag(number));
  }
}

void ShowTroop(WindowSLGUnionMap& window, MarchObject& object, const SLGMarchData& march) {
  constexpr int kTransport = 2;
  const bool isTransport = march.monster && RadarIsUnitDetails(march.monster->cfgId) == kTransport;
  const bool hasSkin = !isTransport && IsHaveMarchSkin(march);
  const std::string file =
      hasSkin ? GetMarchSkin(march)->strValue("res") : DataSLGCreateUnit::GetSLGCurMarchSkin(march);
  const int count = isTransport || hasSkin || IsSetEasyMode2(march) ? 1 : static_cast<int>(march.hero.size());
  object.anim->setSkin("");  // a march of an invasion turns as a whole
  if (count > 0) object.anim->playLoop("position" + ToText(count));
  for (int number = 1; number <= count; ++number) PutUnit(window, object, number, file);
  ClearSlots(window, object.anim, count + 1);
}

void Dress(WindowSLGUnionMap& window, MarchObject& object, const SLGMarchData& march,
           const Ref<SLGMarchData>& oldMarch) {
  const Ref<Node> anim = object.anim;
  if (march.tramcar) {
    anim->playLoop("move");
    object.bodies = {anim};
  } else if (march.player) {
    if (IsSimplified(march)) {
      object.bodies = {anim->At("body")};
    } else {
      ShowTroop(window, object, march);
    }
  } else {
    object.bodies = {anim};
    ClearSlots(window, anim);
    if (!IsAirplaneInvasion(march)) return;
    if (march.state != SLGTroopState::battling) return anim->playLoop("move");
    if (!oldMarch || oldMarch->state != SLGTroopState::marching) return anim->playLoop("attack");
    anim->callbackAnimEnd = [troops = anim.get()](const Ref<Node>& node, const std::string& name) {
      if (node.get() == troops && name == "kaisan") troops->playLoop("attack");
    };
    anim->playAnimation("kaisan");  // they leave the airplane
  }
}

// ---- Names ----

Ref<Node> MakeTip(WindowSLGUnionMap& window, const SLGMarchData& march) {
  const auto sender = march.player ? GetSLGPlayerById(march.senderId) : Ref<PlayerSimpleRecord>();
  if (march.player && !sender) return {};
  const Ref<Node> tip = march.player ? window.GetAnimByName(kPlayerTip) : window.GetAnimByName(kNpcTip, true);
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
  window.map->addChild(tip, kTipZOrder);
  return tip;
}

// Removes entries that no longer belong to anything.
void ForgetEmpty(WindowSLGUnionMap& window, const MarchKey& key) {
  const auto found = window.marchMap.find(key);
  if (found == window.marchMap.end()) return;
  const MarchObject& object = found->second;
  if (!object.march && !object.anim && !object.tip && object.line.empty()) window.marchMap.erase(found);
}

Ref<SLGMarchData> GetRecord(const WindowSLGUnionMap& window, const MarchKey& key) {
  const auto found = window.marchMap.find(key);
  return found == window.marchMap.end() ? Ref<SLGMarchData>() : found->second.march;
}

// ---- The radar's airplanes ----

struct Flight {
  MarchKey key;
  Point from, to;
  double seconds = 0;  // one way
};

// Flies there, stays for a moment, and flies back.
void Fly(WindowSLGUnionMap& window, const Ref<Node>& node, const Flight& flight, bool isAirplane) {
  constexpr double kStay = 2;  // seconds
  const auto begin = [isAirplane](Node& flying, const Point& from, const Point& to) {
    if (const Point& place = flying.getPosition(); place.x == 0 || place.y == 0) flying.setPosition(from);
    if (isAirplane && !(from == to)) {
      flying.setSkin(GetSkinNameByAngle(ConvertAngle360(from, to), flying.CountSkins()));
    }
  };
  node->stopAllActions();
  begin(*node, flight.from, flight.to);
  node->moveTo(flight.to, flight.seconds, [=, &window, node = node.get()] {
    node->tween(
        kStay, [](double) {},
        [=, &window] {
          begin(*node, flight.to, flight.from);
          node->moveTo(flight.from, flight.seconds, [=, &window] {
            if (isAirplane) window.RemoveMarch(flight.key, true);
          });
        });
  });
}

}  // namespace

bool IsAirplaneInvasion(const SLGMarchData& march) {
  constexpr int kAirplane = 5;
  const auto row = march.player ? Ref<ConfigRow>() : GetSLGMarchNpcCfg(march);
  return row && row->intValue("type") == kAirplane;
}

bool IsOnAtLevel(const WindowSLGUnionMap& window, const char* column) {
  return window.mapViewCfg && window.mapViewCfg->intValue(column) == 1;
}

bool IsMarchTipWanted(const WindowSLGUnionMap& window, const MarchKey& key) {
  const Ref<SLGMarchData> march = GetRecord(window, key);
  const bool isSelected =
      key.role == MarchRole::March && window.selectMarchId == key.id && window.marchSelectUI->isVisible();
  return march && !isSelected && IsOnAtLevel(window, "troop_line") && !IsSimplified(*march);
}

// ---- Anims ----

bool WindowSLGUnionMap::ShowsMarchesAsOn(int level) {
  const auto [known, isNew] = levelsOfMarches.try_emplace({level, mapViewIdx});
  const Ref<ConfigRow> row = isNew ? TD.getTable("ct_slg_hv_setting").row(level) : Ref<ConfigRow>();
  const auto isSame = [&](const char* column) { return row->strValue(column) == mapViewCfg->strValue(column); };
  if (row && mapViewCfg) {
    known->second = std::ranges::all_of(kTroopColumns, isSame) && std::ranges::all_of(kCartColumns, isSame);
  }
  return known->second;
}

bool WindowSLGUnionMap::KeepsItsLook(MarchObject& object, const SLGMarchData& march) {
  if (!object.anim || isUpdateEasyMode) return false;
  const bool isSame = object.mapViewIdx == mapViewIdx || ShowsMarchesAsOn(object.mapViewIdx) ||
                      GetLook(march, mapViewCfg).viewParam == object.viewParam;
  if (!isSame) return false;
  object.mapViewIdx = mapViewIdx;
  return true;
}

Ref<Node> WindowSLGUnionMap::CreateOrUpdateMarchAnim(const MarchKey& key, const Ref<SLGMarchData>& oldMarch) {
  const Ref<SLGMarchData> march = GetRecord(*this, key);
  if (!march || isInQuitSLG) return {};
  const MarchKey airplane{key.id, MarchRole::Invade};
  const bool isFlying = IsAirplaneInvasion(*march) && march->state != SLGTroopState::battling;
  MarchKey shown = key;
  if (isFlying && !marchMap[key].anim) shown = airplane;
  if (const auto found = marchMap.find(shown); found != marchMap.end() && KeepsItsLook(found->second, *march)) {
    return found->second.anim;
  }

  const MarchLook look = GetLook(*march, mapViewCfg);
  if (look.viewParam == "hide") {
    // An airplane that flies on is removed when its anim's flight ends. Without an anim it has to be removed now.
    const auto found = marchMap.find(shown);
    if (found != marchMap.end() && found->second.isDie) {
      RemoveMarch(shown, true);
    } else {
      RemoveMarchAnim(shown);
    }
    return {};
  }
  if (const auto found = marchMap.find(shown); found != marchMap.end() && found->second.anim) RemoveMarchAnim(shown);

  MarchObject& object = marchMap[isFlying ? airplane : key];
  object.anim = GetAnimByName(look.file, look.file != kFormation);  // all of a formation is set up here
  object.mapViewIdx = mapViewIdx;
  object.viewParam = look.viewParam;
  object.anim->setPosition(0, 0);
  marchNode->addChild(object.anim, kAnimZOrder);
  Dress(*this, object, *march, oldMarch);
  ScaleMarch(object);
  return object.anim;
}

void WindowSLGUnionMap::RemoveMarchAnim(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end()) return;
  if (const Ref<Node> anim = std::exchange(found->second.anim, {})) {
    if (const Ref<Node> mark = anim->getChildByName(kBattleResultMark)) anim->removeChild(mark);
    RemoveAnim(anim);
  }
  found->second.bodies.clear();
  found->second.moving = {};
  ForgetEmpty(*this, key);
}

void PlayMarchUnits(const Ref<Node>& marchAnim, const std::string& animation) {
  for (int number = 1;; ++number) {
    const Ref<Node> slot = marchAnim->getChildByName(GetSlot(number));
    if (!slot) return;
    const Ref<Node> unit = slot->getChildByName("heroAnim" + ToText(number));
    if (unit && unit->getCurrentAnimation() != animation) unit->playLoop(animation);
  }
}

void WindowSLGUnionMap::UpdateMarchAnim(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end() || !found->second.anim || !found->second.march) return;
  PlayMarchUnits(found->second.anim, found->second.march->result == "loser" ? "fail" : "move");
}

// ---- Names ----

Ref<Node> WindowSLGUnionMap::CreateOrUpdateMarchMapTip(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end() || !found->second.march) return {};
  if (IsMarchTipWanted(*this, key)) return CreateMarchMapTip(key);
  if (found->second.tip) found->second.tip->setVisible(false);
  return found->second.tip;
}

Ref<Node> WindowSLGUnionMap::CreateMarchMapTip(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end() || !found->second.march) return {};
  if (!found->second.tip) found->second.tip = MakeTip(*this, *found->second.march);
  return found->second.tip;
}

void WindowSLGUnionMap::RemoveMarchMapTip(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end()) return;
  RemoveAnim(std::exchange(found->second.tip, {}));
  ForgetEmpty(*this, key);
}

// ---- Lines: each stays until its march turns back or disappears ----

void WindowSLGUnionMap::CreateMarchLine(const MarchKey& key, const std::vector<MarchRouteSegment>& route) {
  const auto found = marchMap.find(key);
  if (gSLGData.isHideMarchLine || found == marchMap.end() || !found->second.march || !found->second.line.empty()) {
    return;
  }
  const std::uint32_t color = kLineColors[GetRelation(*found->second.march) - 1];
  for (const MarchRouteSegment& segment : route) {
    Ref<Node> used;
    if (!parkedLines.empty()) {
      used = std::move(parkedLines.back());
      parkedLines.pop_back();
    }
    found->second.line.push_back(MakeMarchLine(segment.startPos, segment.endPos, color, kLineOpacity, used));
    lineNode->addChild(found->second.line.back(), kAnimZOrder);
  }
}

void WindowSLGUnionMap::ClearMarchLine(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end()) return;
  for (const Ref<Node>& line : std::exchange(found->second.line, {})) {
    line->removeFromParent();
    parkedLines.push_back(line);
  }
  ForgetEmpty(*this, key);
}

void WindowSLGUnionMap::UpdateMarchLines() {
  const bool isShown = IsOnAtLevel(*this, "troop_line");
  lineNode->setVisible(isShown);
  for (const auto& [key, object] : marchMap) {
    if (object.tip) object.tip->setVisible(isShown);
  }
}

// ---- The radar's airplanes ----

void WindowSLGUnionMap::virtualMarchLine(const RadarTaskRecord& task) {
  constexpr double kStay = 2;  // seconds at the goal, which are part of the task's duration
  const SLGMapDesc* desc = GetCurrentSLGMapDesc();
  if (isInQuitSLG || task.isCompleted || !(task.isBind || task.friend_) || !task.marchTiming ||
      task.marchTiming->startTime == 0 || !task.point || !desc || !desc->coord) {
    return;
  }
  const MarchKey key{task.taskId, MarchRole::Radar};
  const Flight flight{key, TileToMapPos(*desc->coord).position, TileToMapPos(*task.point).position,
                      std::max(0.0, (static_cast<double>(task.marchTiming->duration) - kStay) / 2)};
  MarchObject& object = marchMap[key];
  if (!gSLGData.isHideMarchLine && object.line.empty()) {
    object.line = {MakeMarchLine(flight.from, flight.to, kLineColors[0], kLineOpacity)};
    lineNode->addChild(object.line.front(), kAnimZOrder);
  }
  if (object.anim || task.marchTiming->startTime / 1000 - ServerSeconds() > 1) {
    return ForgetEmpty(*this, key);
  }

  object.viewParam = "default";
  object.mapViewIdx = mapViewIdx;
  object.anim = Node::createNodeFromFile("slg_npc_supply_airplane1.ani");
  object.tip = Node::createNodeFromFile(kPlayerTip);
  object.tip->setSkin("player");
  object.tip->At("name_label")->setString(GetOwnName());
  marchNode->addChild(object.anim, kAnimZOrder);
  map->addChild(object.tip, kTipZOrder);
  const Ref<Node> airplane = object.anim, tip = object.tip;
  Fly(*this, airplane, flight, true);
  Fly(*this, tip, flight, false);
}

// ---- Heroes ----

// The card's own skin is the caller's choice.
void WindowSLGUnionMap::UpdateHeroHead(const Ref<Node>& cardAnim, const BattleHeroRecord& heroData) {
  if (!GetHeroCfgById(heroData.modelId)) {
    logger.debug("a march has an unknown hero: %s", ToText(heroData.modelId).c_str());
    return;
  }
  ShowSquareHead(cardAnim, heroData.modelId, heroData.star, heroData.awaken);
  if (const auto troops = cardAnim->Find("troops_number_label")) troops->setVisible(false);
}
