// Where marches are. Each follows its route in straight moves, one leg at a time. To keep pace with the server, the
// remaining time is spread over the remaining way again at each leg.
#include <algorithm>
#include <cmath>
#include <memory>

#include "game/common/points.h"
#include "game/common/server_timing.h"
#include "game/slg/enums.h"
#include "game/slg/march_way.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/map/marches.h"
#include "host/clock.h"
#include "host/ui/node.h"

namespace {

bool IsOnMap(const SLGMarchData& march) {
  return march.state == SLGTroopState::marching || march.state == SLGTroopState::backing ||
         march.state == SLGTroopState::battling;
}

Point MoveTowards(const Point& from, const Point& to, double share) {
  return {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share};
}

// ---- The route ----

// A target that covers an even number of tiles has its middle between four of them.
bool HasEvenTarget(const SLGMarchData& march) {
  const auto row =
      march.monster           ? GetMonsterById(march.monster->cfgId)
      : march.assembleMonster ? GetAssembleMonsterById(march.assembleMonster->cfgId)
      : march.boss            ? GetAssembleMonsterById(march.boss->cfgId)
                              : Ref<ConfigRow>();
  const int size = row ? static_cast<int>(ReadPoint(row->strValue("size")).x) : 0;
  return size > 0 && size % 2 == 0;
}

// How far the server's time is ahead of the frames' time, in seconds. It grows while the app sleeps.
double GetClockGap() { return static_cast<double>(ServerMilliseconds()) / 1000 - host::clocks.frameTime; }

// Since its march last set out, or was first seen: where it stands is then long out of date.
bool HasSlept(const MarchObject& object) {
  constexpr double kSleep = 60;  // seconds
  return GetClockGap() - object.clockGap > kSleep;
}

struct MarchProgress {
  double passed = 0;   // how far the march has come, in the server's units
  double endTime = 0;  // ms
};

// Empty before a march begins and after its end.
std::optional<MarchProgress> GetProgress(const SLGMarchData& march) {
  constexpr std::int64_t kAhead = 2000;  // ms before its start that a march shows
  if (!march.walking) return MarchProgress();
  const auto& [walked, speed, skipped, timing] = *march.walking;
  const std::int64_t now = ServerMilliseconds(), end = timing.EndMillisecond();
  if (now + kAhead < timing.startTime || now >= end) return {};
  const double seconds = std::floor((static_cast<double>(now) - static_cast<double>(timing.startTime)) / 1000);
  return MarchProgress{std::max(0.0, walked + seconds * speed + skipped), static_cast<double>(end)};
}

struct MarchRoute {
  std::vector<MarchRouteSegment> full, remaining;
  double totalDistance = 0;  // that remains
  Point halt;                // where the march stops
};

MarchRoute CutRoute(const MapStage& stage, const SLGMarchData& march, const MarchProgress& progress) {
  constexpr double kClearance = 40;  // from the target
  const bool isBacking = march.state == SLGTroopState::backing, isMarching = march.state == SLGTroopState::marching;
  const bool isEven = HasEvenTarget(march);
  const auto getPlace = [&](const TilePoint& tile, bool isTarget) {
    const Point place = stage.TileToMapPos(tile).position;
    if (!isTarget || !isEven) return place;
    return MoveTowards(place, stage.TileToMapPos(tile.x + 1, tile.y + 1).position, 0.5);
  };

  MarchRoute route;
  double passed = progress.passed;
  const std::size_t last = march.line.size() - 1;
  for (std::size_t index = 1; index <= last; ++index) {
    const TilePoint &from = march.line[index - 1], &to = march.line[index];
    const MarchRouteSegment whole{
        .startPos = getPlace(from, index == 1 && isBacking),
        .endPos = getPlace(to, index == last),
        .tilePos = to,
        .marchEndTime = progress.endTime};
    route.full.push_back(whole);

    MarchRouteSegment left = whole;
    const double length = GetTwoPointDistance(whole.startPos, whole.endPos);
    if (!isMarching && index == 1 && length > kClearance) {
      left.startPos = MoveTowards(whole.startPos, whole.endPos, kClearance / length);
    }
    if (!isBacking && index == last) {
      left.endPos =
          length > kClearance ? MoveTowards(whole.endPos, whole.startPos, kClearance / length) : whole.startPos;
    }
    route.halt = left.endPos;

    left.curDis = GetTwoPointDistance(left.startPos, left.endPos);
    const double units = kUnitsOfATile * GetTileDistance(from, to);
    if (passed >= units) {
      passed -= units;
      continue;
    }
    if (passed != 0) {
      left.startPos = MoveTowards(left.startPos, left.endPos, passed / units);
      left.curDis *= (units - passed) / units;
      passed = 0;
    }
    route.totalDistance += left.curDis;
    route.remaining.push_back(left);
  }
  if (!route.remaining.empty()) route.halt = route.remaining.back().endPos;
  return route;
}

// ---- On the way ----

void Face(const MarchObject& object, const Point& from, const Point& to) {
  if (from == to) return;
  const double angle = ConvertAngle360(from, to);
  if (object.viewParam != "default") {  // a gatherer's sign looks to one side or to the other
    object.anim->setSkin(angle <= 180 ? "F2" : "F1");
    return;
  }
  for (const Ref<Node>& body : object.bodies) body->setSkin(GetSkinNameByAngle(angle, body->CountSkins()));
}

}  // namespace

struct MapMarches::Walk {
  MarchKey march, shown;  // the march whose way it is, and the key of its anim
  std::vector<MarchRouteSegment> legs;
};

// Sends a node along the legs that are left. The march's own anim turns with them; its name doesn't.
void MapMarches::WalkOn(const Ref<Node>& node, const std::shared_ptr<const Walk>& walk, std::size_t index,
                        double totalDistance, bool isMarch) {
  const MarchRouteSegment& leg = walk->legs[index];
  const bool isLast = index + 1 == walk->legs.size();
  if (const Point& place = node->getPosition(); place.x == 0 || place.y == 0) node->setPosition(leg.startPos);
  if (isMarch) {
    if (const auto shown = marchMap.find(walk->shown); shown != marchMap.end()) {
      Face(shown->second, leg.startPos, leg.endPos);
    }
    if (const auto march = marchMap.find(walk->march); march != marchMap.end()) {
      march->second.isOnLastLeg = isLast;
    }
  }
  const double left = (leg.marchEndTime - static_cast<double>(ServerMilliseconds())) / 1000;
  const double seconds = totalDistance > 0 ? std::max(0.0, left * leg.curDis / totalDistance) : 0;
  node->moveTo(leg.endPos, seconds, [=, this, node = node.get()] {
    if (!isLast) {
      const Ref<Node> held = std::static_pointer_cast<Node>(node->shared_from_this());
      WalkOn(held, walk, index + 1, totalDistance - walk->legs[index].curDis, isMarch);
      const MarchObject* object = isMarch ? Find(walk->march) : nullptr;
      const bool isLate = object && object->march == object->moving && HasSlept(*object);
      if (isLate) UpdateMarchMove(walk->march, {});  // it may be well on its way there, or further on
      return;
    }
    const auto march = marchMap.find(walk->march);
    if (isMarch && march != marchMap.end() && march->second.isDie) RemoveMarch(walk->march, true);
  });
}

// ---- Invasions ----

// The airplane has dropped its troops and flies on, beyond the map, as a march of its own.
void MapMarches::SendAirplaneOn(std::int64_t marchId, const Ref<SLGMarchData>& oldMarch) {
  constexpr double kTiles = 200;
  constexpr int kSeconds = 60;
  if (!oldMarch || oldMarch->state != SLGTroopState::marching || oldMarch->line.empty()) return;
  const MarchKey key{marchId, MarchRole::Invade};
  if (const auto found = marchMap.find(key); found != marchMap.end() && found->second.march) return;
  const TilePoint &first = oldMarch->line.front(), &last = oldMarch->line.back();
  if (first == last) return RemoveMarch(key, true);  // without a direction, it can't fly on
  const auto flight = MakeRef<SLGMarchData>(*oldMarch);
  if (flight->walking) {
    ServerTiming& timing = flight->walking->timing;
    timing.duration = ToWholeSeconds(static_cast<double>(timing.duration) + kSeconds);
    // The app was asleep, and the airplane would be gone by now.
    if (ServerMilliseconds() >= timing.EndMillisecond()) return RemoveMarch(key, true);
  }
  const auto toPoint = [](const TilePoint& tile) {
    return Point{static_cast<double>(tile.x), static_cast<double>(tile.y)};
  };
  const Point beyond = GetTwoPointDisPos(toPoint(first), toPoint(last), kTiles);
  flight->line.push_back({static_cast<int>(std::floor(beyond.x)), static_cast<int>(std::floor(beyond.y))});
  marchMap[key].isDie = true;
  UpdateOneMarch(key, flight);
}

// ---- What changes ----

void MapMarches::UpdateMarch() {
  const std::vector<std::pair<std::int64_t, Ref<SLGMarchData>>> batch(
      gSLGData.updateMarchMap.begin(), gSLGData.updateMarchMap.end());
  for (const auto& [id, march] : batch) {
    UpdateOneMarch({id}, march);
    if (!IsOnMap(*march)) RemoveMarch({id});
  }
}

void MapMarches::UpdateOneMarch(const MarchKey& key, const Ref<SLGMarchData>& march) {
  MarchObject& object = marchMap[key];
  const Ref<SLGMarchData> oldMarch = std::exchange(object.march, march);
  object.isAttacking = false;
  if (march->display == "none") return;
  if (march->state == SLGTroopState::marching) {
    UpdateMarchMove(key, {});
  } else if (march->state == SLGTroopState::battling) {
    UpdateMarchMove(key, oldMarch);
    if (IsAirplaneInvasion(*march)) SendAirplaneOn(key.id, oldMarch);
    UpdateMarchBattle(key);
  } else if (march->state == SLGTroopState::backing || march->state == SLGTroopState::garrisoning) {
    ClearBattleHead(key.id);
    ClearMarchLine(key);
    const Ref<Node> tip = CreateMarchMapTip(key);
    if (tip) tip->setVisible(true);
    UpdateMarchMove(key, {});
    if (tip && tip->getPosition() == Point{}) RemoveMarchMapTip(key);  // the march isn't shown: it has no position
    UpdateMarchAnim(key);
  }
  if (key.role == MarchRole::March && selectMarchId == key.id) UpdateMarchSelect(key.id);
}

void MapMarches::UpdateMarchMove(const MarchKey& key, const Ref<SLGMarchData>& oldMarch) {
  const auto found = marchMap.find(key);
  const Ref<SLGMarchData> march = found == marchMap.end() ? Ref<SLGMarchData>() : found->second.march;
  const auto progress = march ? GetProgress(*march) : std::nullopt;
  if (!progress || march->line.empty()) return;
  const Ref<Node> anim = CreateOrUpdateMarchAnim(key, oldMarch);
  if (!anim) return;
  if (march->line.size() < 2) {  // it goes nowhere; a new one must still stand somewhere
    if (anim->getPosition() == Point{}) anim->setPosition(stage.TileToMapPos(march->line.front()).position);
    return;
  }

  const MarchRoute route = CutRoute(stage, *march, *progress);
  const Ref<Node> tip = CreateOrUpdateMarchMapTip(key);
  CreateMarchLine(key, route.full);
  MarchObject& object = marchMap[key];
  const MarchKey shown = object.anim == anim ? key : MarchKey{key.id, MarchRole::Invade};
  if (object.clockGap == 0) object.clockGap = GetClockGap();  // first seen, maybe in its fight
  const bool hasSlept = HasSlept(object);
  object.moving = march;
  object.isOnLastLeg = false;
  if (march->state == SLGTroopState::battling) {
    anim->stopAllActions();
    anim->setPosition(route.halt);
    if (tip && tip->getPosition() == Point{}) tip->setPosition(route.halt);
    const MarchObject& shownObject = marchMap[shown];
    if (shownObject.viewParam == "default") Face(shownObject, route.full.back().startPos, route.full.back().endPos);
    return;
  }
  object.clockGap = GetClockGap();
  if (route.remaining.empty()) {  // it has arrived; new nodes are put there
    for (const Ref<Node>& node : {anim, tip}) {
      if (node && node->getPosition() == Point{}) node->setPosition(route.halt);
    }
    return;
  }
  if (hasSlept) {
    for (const Ref<Node>& node : {anim, tip}) {
      if (node) node->setPosition(route.remaining.front().startPos);
    }
  }
  const auto walk = std::make_shared<const Walk>(Walk{key, shown, route.remaining});
  anim->stopAllActions();
  WalkOn(anim, walk, 0, route.totalDistance, true);
  if (!tip) return;
  tip->stopAllActions();
  WalkOn(tip, walk, 0, route.totalDistance, false);
}

void MapMarches::RemoveMarch(const MarchKey& key, bool isRemoveData) {
  const bool isMarch = key.role == MarchRole::March;
  if (isMarch && selectMarchId == key.id) {  // the next frame clears selectMarchId
    marchSelectUI->setVisible(false);
    marchSelectBottomUI->setVisible(false);
  }
  if (isMarch) ClearBattleHead(key.id);
  if (marchMap.contains(key)) {
    ClearMarchLine(key);
    RemoveMarchMapTip(key);
    RemoveMarchAnim(key);
    if (isRemoveData) marchMap.erase(key);
  }
  if (isMarch) RemoveMarch({key.id, MarchRole::Invade}, isRemoveData);
}

// Every view calls this. A march that looks the same and is on its last leg would only get the same move again, unless
// the app has slept since. One that fights stands still. Only monsters explode again.
void MapMarches::UpdateMarchAnims() {
  constexpr double kDrift = 0.5;  // seconds
  const double clockGap = GetClockGap();
  std::vector<std::pair<MarchKey, Ref<SLGMarchData>>> shown;
  std::vector<MarchKey> fighting;
  for (auto& [key, object] : marchMap) {
    const bool isFighting = object.march && object.march->state == SLGTroopState::battling;
    if (!isFighting && (!object.march || !IsOnMap(*object.march))) continue;
    const bool isUnderWay = object.isOnLastLeg && std::abs(clockGap - object.clockGap) < kDrift;
    const bool isSame =
        object.moving == object.march && (isFighting || isUnderWay) && selectMarchId != key.id &&
        KeepsItsLook(object, *object.march) && (object.tip || !IsMarchTipWanted(key)) &&
        (!object.line.empty() || gSLGData.isHideMarchLine);
    if (isSame) {
      if (isFighting && !RepeatBlast(object)) fighting.push_back(key);
    } else if (object.anim || key.role == MarchRole::March) {
      // Hidden marches may be visible at this level, but an airplane that has flown on doesn't come back.
      shown.emplace_back(key, object.march);
    }
  }
  for (const MarchKey& key : fighting) UpdateMarchBattle(key);
  for (const auto& [key, march] : shown) {
    if (const auto found = marchMap.find(key); found != marchMap.end() && found->second.march == march) {
      UpdateOneMarch(key, march);
    }
  }
  isUpdateEasyMode = false;
}
