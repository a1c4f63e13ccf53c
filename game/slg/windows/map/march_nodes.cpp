// The anims, names and lines of marches, as they come and go. The radar's airplanes fly like marches, without a record.
#include <algorithm>
#include <functional>

#include "game/common/map_marks.h"
#include "game/common/player_text.h"
#include "game/common/points.h"
#include "game/common/server_timing.h"
#include "game/radar/data_radar.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/marches.h"
#include "host/config_table.h"

namespace {

// Used within two parents, so it doesn't decide whether lines or anims are on top. That follows
// from lineNode and marchNode themselves, which Open adds at 21,999 and 22,000.
constexpr int kAnimZOrder = 22'000;
constexpr double kLineOpacity = 0.7;

// ---- The radar's airplanes ----

struct Flight {
  Point from, to;
  double seconds = 0;  // one way
};

// Flies there, stays for a moment, and flies back.
void Fly(const Ref<Node>& node, const Flight& flight, bool isAirplane, const std::function<void()>& land = {}) {
  constexpr double kStay = 2;  // seconds
  // Runs at the start of either half of the flight. A zero in either coordinate counts as not
  // placed yet, so a new node starts at from, while one that already stands somewhere moves on
  // from there. Only an airplane turns, and equal points give no direction to turn to.
  const auto begin = [isAirplane](Node& flying, const Point& from, const Point& to) {
    if (const Point& place = flying.getPosition(); place.x == 0 || place.y == 0) flying.setPosition(from);
    if (isAirplane && !(from == to)) {
      flying.setSkin(GetSkinNameByAngle(ConvertAngle360(from, to), flying.CountSkins()));
    }
  };
  node->stopAllActions();
  begin(*node, flight.from, flight.to);
  // The callbacks hold the bare pointer, so a pending move doesn't keep its own node alive.
  node->moveTo(flight.to, flight.seconds, [=, node = node.get()] {
    // The tween changes nothing. It only lets kStay seconds pass before the way back.
    node->tween(
        kStay, [](double) {},
        [=] {
          begin(*node, flight.to, flight.from);
          node->moveTo(flight.from, flight.seconds, [=] {
            if (land) land();
          });
        });
  });
}

}  // namespace

// A selected march needs no name on the map, because the panel shows it. If the panel is hidden,
// the selection doesn't count and the name is wanted again.
bool MapMarches::IsMarchTipWanted(const MarchKey& key) const {
  const MarchObject* object = Find(key);
  const bool isSelected = key.role == MarchRole::March && selectMarchId == key.id && marchSelectUI->isVisible();
  return object && object->march && !isSelected && stage.IsOn("troop_line") && !IsSimplified(*object->march);
}

// ---- Anims ----

bool MapMarches::ShowsMarchesAsOn(int level) {
  // The answer is kept for each pair of levels, so the rows are compared once. An anim made on
  // level 3 and seen on level 4 asks for {3, 4}. A new pair starts as false and stays so if either
  // row is missing, which leaves the decision to the comparison of viewParam in KeepsItsLook.
  const auto [known, isNew] = levelsOfMarches.try_emplace({level, stage.GetLevel()});
  const Ref<ConfigRow> row = isNew ? TD.getTable("ct_slg_hv_setting").row(level) : Ref<ConfigRow>();
  if (row && stage.GetLevelRow()) known->second = ShowsMarchesAlike(*row, *stage.GetLevelRow());
  return known->second;
}

// The tests run from cheap to dear: the same level, then levels known to be alike, and only then
// the look itself. While isUpdateEasyMode is set, no anim passes, so each one asked for is made
// anew.
bool MapMarches::KeepsItsLook(MarchObject& object, const SLGMarchData& march) {
  if (!object.anim || isUpdateEasyMode) return false;
  const bool isSame = object.mapViewIdx == stage.GetLevel() || ShowsMarchesAsOn(object.mapViewIdx) ||
                      GetMarchLook(march, stage.GetLevelRow()).viewParam == object.viewParam;
  if (!isSame) return false;
  // With the new level noted, the next call on this level is settled by the first test.
  object.mapViewIdx = stage.GetLevel();
  return true;
}

// Gives the node that UpdateMarchMove moves, either the present one if its look still fits or a
// new one. The result is empty if there is no record, the stage is leaving or the march is hidden
// at this level.
Ref<Node> MapMarches::CreateOrUpdateMarchAnim(const MarchKey& key, const Ref<SLGMarchData>& oldMarch) {
  const MarchObject* held = Find(key);
  // A reference of its own, since RemoveMarch below may erase the entry that held points to.
  const Ref<SLGMarchData> march = held ? held->march : Ref<SLGMarchData>();
  if (!march || stage.IsLeaving()) return {};
  const MarchKey airplane{key.id, MarchRole::Invade};
  // An invasion on its way is shown by an airplane under the Invade key, while its record stays
  // under the March key. For march 7, {7, March} has the record and {7, Invade} the anim. Once it
  // fights, the anim belongs to the march's own key.
  const bool isFlying = IsAirplaneInvasion(*march) && march->state != SLGTroopState::battling;
  MarchKey shown = key;
  if (isFlying && !marchMap[key].anim) shown = airplane;
  if (const auto found = marchMap.find(shown); found != marchMap.end() && KeepsItsLook(found->second, *march)) {
    return found->second.anim;
  }

  const MarchLook look = GetMarchLook(*march, stage.GetLevelRow());
  if (look.viewParam == "hide") {
    // An airplane that flies on is removed when its anim's flight ends. Without an anim it has to be removed now.
    const auto found = marchMap.find(shown);
    if (found != marchMap.end() && found->second.isDie) {
      RemoveMarch(shown, true);
    } else {
      RemoveMarchAnim(shown);
    }
    // Without an anim, UpdateMarchMove stops before it touches the name or the line.
    return {};
  }
  if (const auto found = marchMap.find(shown); found != marchMap.end() && found->second.anim) RemoveMarchAnim(shown);

  // Looked up only now, because RemoveMarchAnim may have erased an entry that held nothing but its
  // anim.
  MarchObject& object = marchMap[isFlying ? airplane : key];
  object.anim = stage.GetAnimByName(look.file, look.file != kFormation);  // all of a formation is set up here
  object.mapViewIdx = stage.GetLevel();
  object.viewParam = look.viewParam;
  // Zero means not placed yet. WalkOn then puts the anim at the start of its leg, and
  // UpdateMarchMove puts one that has arrived or fights at its halt.
  object.anim->setPosition(0, 0);
  marchNode->addChild(object.anim, kAnimZOrder);
  DressMarch(stage, object, *march, oldMarch);
  object.anim->setScale(MapStage::GetScale(object.viewParam == "default"));
  return object.anim;
}

void MapMarches::RemoveMarchAnim(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end()) return;
  if (const Ref<Node> anim = std::exchange(found->second.anim, {})) {
    // The mark is a child of the anim and would otherwise go back to the stage with it.
    if (const Ref<Node> mark = anim->getChildByName(kBattleResultMark)) anim->removeChild(mark);
    stage.RemoveAnim(anim);
  }
  found->second.bodies.clear();
  // UpdateMarchAnims compares this with the record. Once emptied, it can't pass for a march that
  // is already under way.
  found->second.moving = {};
  // This may erase the entry, so found must not be used afterwards.
  ForgetEmpty(key);
}

void MapMarches::UpdateMarchAnim(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end() || !found->second.anim || !found->second.march) return;
  PlayMarchUnits(found->second.anim, found->second.march->result == "loser" ? "fail" : "move");
}

// ---- Names ----

Ref<Node> MapMarches::CreateOrUpdateMarchMapTip(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end() || !found->second.march) return {};
  if (IsMarchTipWanted(key)) return CreateMarchMapTip(key);
  // The hidden name is still returned, so it goes on moving with its march and is in the right
  // place when it is shown again.
  if (found->second.tip) found->second.tip->setVisible(false);
  return found->second.tip;
}

Ref<Node> MapMarches::CreateMarchMapTip(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end() || !found->second.march) return {};
  // Made at most once, and without asking whether it is wanted: UpdateOneMarch needs it for a
  // march that turns back.
  if (!found->second.tip) found->second.tip = MakeMarchTip(stage, *found->second.march);
  return found->second.tip;
}

void MapMarches::RemoveMarchMapTip(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end()) return;
  stage.RemoveAnim(std::exchange(found->second.tip, {}));
  ForgetEmpty(key);
}

// ---- Lines: each stays until its march turns back or disappears ----

void MapMarches::CreateMarchLine(const MarchKey& key, const std::vector<MarchRouteSegment>& route) {
  const auto found = marchMap.find(key);
  // A line that exists is kept. It covers the whole route and not just the rest, so it needn't
  // change as the march moves on.
  if (gSLGData.isHideMarchLine || found == marchMap.end() || !found->second.march || !found->second.line.empty()) {
    return;
  }
  const std::uint32_t color = GetMarchLineColor(*found->second.march);
  for (const MarchRouteSegment& segment : route) {
    Ref<Node> used;
    // Parked nodes are used up first. With two parked and a route of three legs, the third call
    // gets an empty reference.
    if (!parkedLines.empty()) {
      used = std::move(parkedLines.back());
      parkedLines.pop_back();
    }
    found->second.line.push_back(MakeMarchLine(segment.startPos, segment.endPos, color, kLineOpacity, used));
    lineNode->addChild(found->second.line.back(), kAnimZOrder);
  }
}

void MapMarches::ClearMarchLine(const MarchKey& key) {
  const auto found = marchMap.find(key);
  if (found == marchMap.end()) return;
  // The nodes leave the map but stay in parkedLines for the next route.
  for (const Ref<Node>& line : std::exchange(found->second.line, {})) {
    line->removeFromParent();
    parkedLines.push_back(line);
  }
  ForgetEmpty(key);
}

void MapMarches::UpdateMarchLines() {
  const bool isShown = stage.IsOn("troop_line");
  // All lines hang under lineNode, so one switch is enough for them. Names don't, and are switched
  // one by one.
  lineNode->setVisible(isShown);
  for (const auto& [key, object] : marchMap) {
    if (object.tip) object.tip->setVisible(isShown);
  }
}

// ---- The radar's airplanes ----

void MapMarches::virtualMarchLine(const RadarTaskRecord& task) {
  constexpr double kStay = 2;  // seconds at the goal, which are part of the task's duration
  const SLGMapDesc* desc = GetCurrentSLGMapDesc();
  if (stage.IsLeaving() || task.isCompleted || !(task.isBind || task.friend_) || !task.marchTiming ||
      task.marchTiming->startTime == 0 || !task.point || !desc || !desc->coord) {
    return;
  }
  const MarchKey key{task.taskId, MarchRole::Radar};
  // The stay is taken off and the rest halved. A duration of 62 gives 30 seconds there, 2 at the
  // goal and 30 back. One shorter than the stay gives 0, never a negative time.
  const Flight flight{stage.TileToMapPos(*desc->coord).position, stage.TileToMapPos(*task.point).position,
                      std::max(0.0, (static_cast<double>(task.marchTiming->duration) - kStay) / 2)};
  MarchObject& object = marchMap[key];
  if (!gSLGData.isHideMarchLine && object.line.empty()) {
    object.line = {MakeMarchLine(flight.from, flight.to, kOwnMarchLine, kLineOpacity)};
    lineNode->addChild(object.line.front(), kAnimZOrder);
  }
  // The line may show early, but the airplane waits until at most one second before the start.
  // With a start at 10,000 ms, a call at second 8 returns and one at second 9 goes on. An airplane
  // already in the air isn't started twice.
  if (object.anim || task.marchTiming->startTime / 1000 - ServerSeconds() > 1) {
    return ForgetEmpty(key);
  }

  object.anim = Node::createNodeFromFile("slg_npc_supply_airplane1.ani");
  object.anim->setScale(MapStage::GetScale(false));
  object.tip = Node::createNodeFromFile(kMarchTip);
  object.tip->setSkin("player");
  object.tip->At("name_label")->setString(GetOwnName());
  marchNode->addChild(object.anim, kAnimZOrder);
  stage.GetMap()->addChild(object.tip, kMarchTipZOrder);
  // Held apart from object, whose entry is erased when the airplane lands.
  const Ref<Node> airplane = object.anim, tip = object.tip;
  // The landing removes airplane, name, line and entry together, so the name's own flight needs no
  // callback.
  Fly(airplane, flight, true, [this, key] { RemoveMarch(key, true); });
  Fly(tip, flight, false);
}
