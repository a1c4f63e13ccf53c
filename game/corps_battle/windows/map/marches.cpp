/*
 * Shows each player's march as a vehicle gliding over the map's picture, with a line for each leg
 * still ahead. UpdatePlayerMarch picks a handler by the march's state; for a walking one, GetLegs
 * turns the record into timed legs, DrawLines draws them, and Walk runs through them, each
 * finished move starting the next. The handlers read the record from
 * gCorpsBattleData.playerMarchMap, so a march must be stored there before it can be shown. The
 * picture has to be set and the shared positions filled before anything is placed. Start times and
 * leg ends are in milliseconds, while cd, durations and EndTime() are in seconds.
 */
#include "game/corps_battle/windows/map/marches.h"

#include <algorithm>
#include <cmath>

#include "game/common/layout_parts.h"
#include "game/common/map_marks.h"
#include "game/common/player_text.h"
#include "game/common/points.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/player/config_models.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

bool IsOwn(std::int64_t playerId) { return DataPlayer.GetPlayerID() == playerId; }

Ref<CorpsBattleMarchRecord> FindMarch(std::int64_t playerId) {
  return FindRecord(gCorpsBattleData.playerMarchMap, playerId);
}

// The first point of an ordinary march has no cd, because a leg's time is kept at the point it
// leads to. A cancelled march keeps it at the point the leg leaves, so a positive first cd marks
// it; GetLegs depends on this difference.
bool IsCancelled(const CorpsBattleMarchRecord& march) { return !march.point.empty() && march.point.front().cd > 0; }

bool IsHeadquarters(int pointId) {
  return pointId == gCorpsBattleData.selfHQId || pointId == gCorpsBattleData.enemyHQId;
}

// The vehicle is drawn from 16 sides.
std::string GetSkin(const Point& from, const Point& to) {
  // Without a direction there is no angle to compute, so a fixed side is used.
  if (from == to) return "F2";
  // Each side covers 22.5 degrees, and adding 0.5 before the floor rounds to the nearest. An angle
  // of 350 gives floor(16.06) = 16, which the modulo wraps to slot 0.
  const int slot = static_cast<int>(std::floor(ConvertAngle(GetAngleByPos(from, to), from, to) / 22.5 + 0.5)) % 16;
  // Skins count the other way round from the angle, starting at F2: slot 0 gives F2, slot 5 gives
  // F13. Adding 16 keeps the value from going negative for slots above 2.
  return "F" + std::to_string((2 - slot + 16) % 16);
}

// Looks at the enemy's half.
std::string GetDefaultSkin() { return gCorpsBattleData.leftSide ? "F2" : "F10"; }

void ShowPanel(const Ref<Node>& vehicle, const std::string& skin, const std::string& name) {
  const Ref<Node> panel = vehicle->At("march_time");
  panel->setVisible(true);
  // UpdateMarchLine comes here again and again, so a running loop is left alone instead of being
  // restarted each time.
  if (panel->getCurrentAnimation() != "attack") panel->playLoop("attack");
  panel->setSkin(skin);
  panel->At("player_name")->setString(name);
}

}  // namespace

// ---- All marches ----

void CorpsBattleMarches::OnOpenWindow() {
  constexpr int kUpdateFrame = 60;
  curFrameNum_ = 0;
  // At least 1, because OnUpdate uses it as a modulus and zero would divide by zero.
  updateFrame_ = std::max(static_cast<int>(GetCorpsConstValue(kUpdateFrame).value_or(1)), 1);
  // Clearing the map only drops the references held here; the nodes must first be taken off the
  // picture or they would stay on it.
  for (const auto& [player, vehicle] : vehicles_) vehicle->removeFromParent();
  vehicles_.clear();
  UpdatePlayerMarch(gCorpsBattleData.playerMarchMap);
  UpdateGarrisonPoint();
}

// Only the keys and states of the given map are used; the handlers fetch the record itself by
// player. Other states leave the vehicle as it is.
void CorpsBattleMarches::UpdatePlayerMarch(const std::map<std::int64_t, Ref<CorpsBattleMarchRecord>>& marches) {
  if (!gCorpsBattleData.isCombatant) return;
  for (const auto& [player, march] : marches) {
    switch (march->state) {
      case TRBAvaMarchState::march_walking: PlayerMarch(player); break;
      case TRBAvaMarchState::march_staying: PlayerStay(player); break;
      case TRBAvaMarchState::march_battling: PlayerAttack(player); break;
      default: break;
    }
  }
}

// Other players' vehicles are hidden but stay in vehicles_, where MakeVehicle finds them for the
// next march. The player's own vehicle is put back only if his garrison point is the headquarters.
void CorpsBattleMarches::DeletePlayerMarch(const std::vector<std::int64_t>& playerIds) {
  for (const std::int64_t player : playerIds) {
    const Ref<Node> vehicle = GetVehicle(player);
    if (!vehicle) continue;
    if (!IsOwn(player)) {
      vehicle->stopAllActions();
      vehicle->setVisible(false);
      ClearMarchLine(player);
    } else if (gCorpsBattleData.garrisonPointId == gCorpsBattleData.selfHQId) {
      PlaceAtHome(vehicle, gCorpsBattleData.selfHQId, GetOwnName());
      ClearMarchLine(player);
    }
  }
}

// A march record takes precedence over the garrison point, so this does nothing while the player
// has one, nor before the preparation stage.
void CorpsBattleMarches::UpdateGarrisonPoint() {
  const std::int64_t player = DataPlayer.GetPlayerID().value_or(0);
  if (gCorpsBattleData.stage < CorpsBattleStage::Stage_Battle_PrePare || !gCorpsBattleData.isCombatant ||
      gCorpsBattleData.garrisonPointId <= 0 || FindMarch(player)) {
    return;
  }
  PlaceAtHome(MakeVehicle(player, DataPlayer.GetNationType()), gCorpsBattleData.garrisonPointId, GetOwnName());
  ClearMarchLine(player);
}

void CorpsBattleMarches::OnUpdate() {
  // With updateFrame_ at 30, the panels are refreshed on one frame in 30. UpdateMarchLine may
  // erase from lines_ but doesn't touch vehicles_, so the loop's iterators stay valid.
  if (curFrameNum_ == 0 && gCorpsBattleData.isCombatant) {
    for (const auto& [player, vehicle] : vehicles_) UpdateMarchLine(player);
  }
  curFrameNum_ = (curFrameNum_ + 1) % updateFrame_;
}

void CorpsBattleMarches::ClearLines() {
  for (const auto& [player, lines] : lines_) {
    for (const Ref<Node>& line : lines) line->removeFromParent();
  }
  lines_.clear();
}

// ---- One march ----

Ref<Node> CorpsBattleMarches::GetOwnVehicle() const { return GetVehicle(DataPlayer.GetPlayerID().value_or(0)); }

Ref<Node> CorpsBattleMarches::GetVehicle(std::int64_t playerId) const { return FindRecord(vehicles_, playerId); }

// The map slot is taken by reference and filled on first use, so the nation matters only when the
// vehicle is created.
Ref<Node> CorpsBattleMarches::MakeVehicle(std::int64_t playerId, int nation) {
  Ref<Node>& vehicle = vehicles_[playerId];
  if (!vehicle) {
    vehicle = Node::createNodeFromFile("march_vehicle_corps_battle.ani");
    vehicle->setSkin(GetNationName(nation));
    vehicle->At("march_time")->setVisible(false);
    picture_->At("car")->addChild(vehicle);
  }
  return vehicle;
}

void CorpsBattleMarches::PlaceAtHome(const Ref<Node>& vehicle, int pointId, const std::string& name) {
  // A move still running would carry the vehicle away from the place set below.
  vehicle->stopAllActions();
  vehicle->setVisible(true);
  vehicle->setPosition(FindRecord(positions_, pointId));
  vehicle->setSkin(GetDefaultSkin());
  ShowPanel(vehicle, "name", name);
}

// Returns the legs not yet finished, the current one cut to its remainder. With cd 0, 10, 20 the
// legs last 10 and 20 seconds; 15 seconds after the start the first is dropped, and the second
// begins a quarter of the way along with 15 seconds left.
std::vector<CorpsBattleMarches::MarchLeg> CorpsBattleMarches::GetLegs(const CorpsBattleMarchRecord& march) const {
  struct Timed {
    double from = 0, duration = 0;  // ms
  };
  const auto now = static_cast<double>(ServerMilliseconds());
  const bool isCancelled = IsCancelled(march);
  // Entry i is the leg from point i to point i + 1, its start counted from the beginning of the
  // march.
  std::vector<Timed> times;
  double length = 0;
  for (std::size_t i = 1; i < march.point.size(); ++i) {
    times.push_back({length, march.point[isCancelled ? i - 1 : i].cd * 1000});
    length += times.back().duration;
  }
  // A cancelled march is counted from its end.
  const double begin =
      isCancelled ? march.timing.EndTime() * 1000 - length : static_cast<double>(march.timing.startTime);

  std::vector<MarchLeg> legs;
  for (std::size_t i = 0; i < times.size(); ++i) {
    const double from = begin + times[i].from, to = from + times[i].duration;
    if (now >= to) continue;
    const auto first = positions_.find(march.point[i].id), second = positions_.find(march.point[i + 1].id);
    // A leg with an end that has no known position can't be drawn and is left out.
    if (first == positions_.end() || second == positions_.end()) continue;
    MarchLeg leg{first->second, second->second, times[i].duration / 1000, to};
    // An ordinary march shown before its start also comes here: the share is clamped to 0 and the
    // wait is added to the time. Starting in 1 second with a leg of 10, it takes 11 and still
    // arrives on time.
    if (legs.empty() && (now >= from || !isCancelled)) {  // it is under way
      const double share = std::clamp((now - from) / times[i].duration, 0.0, 1.0);
      leg.startPos = {leg.startPos.x + (leg.endPos.x - leg.startPos.x) * share,
                      leg.startPos.y + (leg.endPos.y - leg.startPos.y) * share};
      leg.marchTime = (to - now) / 1000;
    }
    legs.push_back(leg);
  }
  return legs;
}

void CorpsBattleMarches::PlayerMarch(std::int64_t playerId) {
  constexpr double kTooEarly = 2000;
  const auto march = FindMarch(playerId);
  if (!march || march->point.empty()) return;
  // During preparation the marches of other legions are not shown.
  if (gCorpsBattleData.stage == CorpsBattleStage::Stage_Battle_PrePare && march->player.alliId != gCorpsData.corpsId)
    return;
  const auto now = static_cast<double>(ServerMilliseconds());
  if (now < static_cast<double>(march->timing.startTime) - kTooEarly) return;
  if (now >= march->timing.EndTime() * 1000) {
    // A march that has run out counts as arrived, even if its state still says walking. A
    // cancelled one is left as it is.
    if (!IsCancelled(*march)) PlayerStay(playerId);
    return;
  }
  const auto legs = GetLegs(*march);
  if (legs.empty()) return;
  // The vehicle must exist before Walk, which gives up without one.
  MakeVehicle(playerId, march->player.nation)->setVisible(true);
  DrawLines(playerId, *march, legs);
  Walk(playerId, legs, 0);
}

void CorpsBattleMarches::Walk(std::int64_t playerId, const std::vector<MarchLeg>& legs, std::size_t leg) {
  const Ref<Node> vehicle = GetVehicle(playerId);
  if (!vehicle) return;
  if (leg == legs.size()) return ClearMarchLine(playerId);
  // After the device has slept, he may be well on his way here, or further on.
  constexpr double kPunctual = 1;  // seconds
  const auto& [start, end, seconds, endTime] = legs[leg];
  // If a leg of 20 seconds has only 5 left, the vehicle is set 75% along and covers the rest in 5.
  // Delays of up to a second are ignored. Being late implies a leg longer than a second, so the
  // division by its length can't meet zero.
  const double left = std::max(0.0, (endTime - static_cast<double>(ServerMilliseconds())) / 1000);
  const bool isLate = left < seconds - kPunctual;
  const double share = isLate ? 1 - left / seconds : 0;
  vehicle->stopAllActions();
  vehicle->setPosition(start.x + (end.x - start.x) * share, start.y + (end.y - start.y) * share);
  vehicle->setSkin(GetSkin(start, end));
  UpdateMarchLine(playerId);
  // The legs are captured by value because the caller's vector is gone by the time the move ends.
  vehicle->moveTo(end, isLate ? left : seconds, [=, this] { Walk(playerId, legs, leg + 1); });
}

void CorpsBattleMarches::PlayerStay(std::int64_t playerId) {
  const auto march = FindMarch(playerId);
  if (!march || march->point.empty()) return;
  // Only the player's own vehicle is shown standing at a point.
  if (!IsOwn(playerId)) {
    if (const Ref<Node> vehicle = GetVehicle(playerId)) {
      vehicle->stopAllActions();
      vehicle->setVisible(false);
    }
    return;
  }
  const Ref<Node> vehicle = MakeVehicle(playerId, march->player.nation);
  const int last = march->point.back().id;
  if (march->point.size() > 1 && !IsHeadquarters(last)) {
    vehicle->stopAllActions();
    vehicle->setVisible(true);
    const Point place = FindRecord(positions_, last);
    vehicle->setPosition(place);
    // Keeps the vehicle facing the way it came in, from the last point but one; the size check
    // above guarantees that there is one.
    vehicle->setSkin(GetSkin(FindRecord(positions_, march->point[march->point.size() - 2].id), place));
  } else {
    PlaceAtHome(vehicle, last, march->player.name);
  }
  ClearMarchLine(playerId);
}

// The lines are not removed here; the next UpdateMarchLine does so, since the state is no longer
// walking.
void CorpsBattleMarches::PlayerAttack(std::int64_t playerId) {
  const Ref<Node> vehicle = GetVehicle(playerId);
  if (!vehicle) return;
  vehicle->stopAllActions();
  vehicle->setVisible(false);
}

void CorpsBattleMarches::DrawLines(std::int64_t playerId, const CorpsBattleMarchRecord& march,
                                   const std::vector<MarchLeg>& legs) {
  constexpr std::uint32_t kOwn = 0xcdff61, kAlliance = 0x8fedfb, kOther = 0xffa090;
  // Without this, a repeated refresh of the same march would pile up lines.
  ClearMarchLine(playerId);
  const std::uint32_t color = IsOwn(playerId) ? kOwn : march.player.alliId == gCorpsData.corpsId ? kAlliance : kOther;
  for (const MarchLeg& leg : legs) {
    const Ref<Node> line = MakeMarchLine(leg.startPos, leg.endPos, color);
    picture_->At("line")->addChild(line);
    lines_[playerId].push_back(line);
  }
}

void CorpsBattleMarches::ClearMarchLine(std::int64_t playerId) {
  const auto lines = lines_.find(playerId);
  if (lines == lines_.end()) return;
  for (const Ref<Node>& line : lines->second) line->removeFromParent();
  lines_.erase(lines);
}

void CorpsBattleMarches::UpdateMarchLine(std::int64_t playerId) {
  constexpr double kFullWidth = 90;
  const Ref<Node> vehicle = GetVehicle(playerId);
  const auto march = FindMarch(playerId);
  if (!vehicle || !march) return ClearMarchLine(playerId);
  const bool isWalking = march->state == TRBAvaMarchState::march_walking;
  if (!isWalking) ClearMarchLine(playerId);
  // Anyone's panel is shown while walking, but while staying only the player's own.
  const bool isShown = isWalking || (IsOwn(playerId) && march->state == TRBAvaMarchState::march_staying);
  vehicle->At("march_time")->setVisible(isShown);
  if (!isShown) return;

  std::string skin = "other";
  if (IsOwn(playerId)) {
    const bool isGoingHome = !march->point.empty() && march->point.back().id == gCorpsBattleData.selfHQId;
    // A cancelled march on its way back keeps the "own" skin even if it ends at headquarters;
    // other marches of his that end there take the skin that PlaceAtHome uses.
    const bool isWalkingBack = isWalking && IsCancelled(*march) && march->point.size() > 1;
    skin = isGoingHome && !isWalkingBack ? "name" : "own";
  }
  ShowPanel(vehicle, skin, march->player.name);
  // Rounded up, so 0.2 seconds still reads as 1, and held at 0 once the time is over.
  const double left = std::max(std::ceil(march->timing.EndTime() - ExactServerSeconds()), 0.0);
  const Ref<Node> panel = vehicle->At("march_time");
  panel->At("march_time")->setString(timeutils::FormatTimePeriod2(ToWholeSeconds(left)));
  ShowBar(panel->At("exp_progress_bar_bg"), kFullWidth, GetShare(left, static_cast<double>(march->timing.duration), 1));
}
