// What the map does in each frame. Heavy work is split up, so that it never stalls the game.
#include <cmath>

#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/time_since.h"
#include "game/common/timeutils.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/call.h"
#include "host/clock.h"
#include "host/ui/node.h"

namespace {

constexpr std::int64_t kTimerPeriod = 500;  // ms

template <class Map> std::vector<std::int64_t> GetIds(const Map& entries) {
  std::vector<std::int64_t> ids;
  ids.reserve(entries.size());
  for (const auto& [id, entry] : entries) ids.push_back(id);
  return ids;
}

// How much longer a march is on its way; empty for one that stays somewhere.
std::string GetTimeLeft(const SLGMarchData& march) {
  const bool isOnItsWay = march.state == SLGTroopState::marching || march.state == SLGTroopState::backing;
  if (!isOnItsWay || !march.walking) return "";
  const std::int64_t left = std::max<std::int64_t>(0, march.walking->timing.EndSecond() - ServerSeconds());
  return "{T=rich/btn_consume_11_time.png} " + timeutils::FormatTimePeriod(left).text;
}

}  // namespace

void WindowSLGUnionMap::OnUpdate(double delta) {
  if (quitSLG) return;
  WatchFrameRate();
  constexpr double kViewPeriod = 0.8;  // seconds
  if (curAreaTime >= kViewPeriod) {
    UpdateChangeView();
    curAreaTime = 0;
  } else {
    curAreaTime += delta;
  }
  if (!loadQueue.empty()) OnMapFrameUpdate();
  ShowPendingUnits();
  UpdateSelectedMarch();
  const std::int64_t now = ServerMilliseconds();
  if (MillisecondsSince(lastUpdateTime) < kTimerPeriod) return;
  UpdateMapTimers(now);
  lastUpdateTime = now;
}

// A sample lasts from its first frame to the first one of a later second.
void WindowSLGUnionMap::WatchFrameRate() {
  const std::int64_t now = ServerSeconds();
  if (deltaTime == 0) {
    deltaTime = now;
    return;
  }
  ++deltaCount;
  const std::int64_t passed = SecondsSince(deltaTime);
  if (passed <= 0) return;
  const double fps = static_cast<double>(deltaCount) / static_cast<double>(passed);
  deltaTime = 0;
  deltaCount = 0;
  fpsCount = fps < maxFps ? fpsCount + 1 : 0;
  constexpr double kSample = 0.5;  // seconds that each slow sample counts for
  if (fpsCount * kSample <= maxLimitTime) return;
  fpsCount = 0;
  UpdateEasyMode(true, true);
}

void WindowSLGUnionMap::ShowPendingUnits() {
  constexpr std::int64_t kBudget = 1000;  // µs, but at least one unit
  const std::int64_t start = preUnitMap.empty() ? 0 : host::clocks.ProcessorTime();
  while (!preUnitMap.empty()) {
    const Ref<SLGUnitData> unit = preUnitMap.begin()->second;
    // A unit that fails leaves the queue, too; otherwise those after it would never be shown.
    host::Guarded("a unit of the map", [&] { UpdateOneUnit2(unit); });
    const auto pending = preUnitMap.find(unit->id);
    if (pending != preUnitMap.end()) DeletePreObject(Ref<SLGUnitData>(pending->second));
    if (host::clocks.ProcessorTime() - start >= kBudget) return;
  }
}

void WindowSLGUnionMap::UpdateSelectedMarch() {
  const auto selected = selectMarchId ? marchMap.find({*selectMarchId}) : marchMap.end();
  if (selected == marchMap.end() || !selected->second.anim) return ClearSelectMarch();
  const Ref<SLGMarchData> march = selected->second.march;
  const Ref<Node> anim = selected->second.anim;
  marchSelectUI->setPosition(anim->getPosition());
  marchSelectBottomUI->setPosition(anim->getPosition());
  marchSelectTime->setString(march ? GetTimeLeft(*march) : "");
  if (!isFollow) return;
  constexpr double kHalfTile = 0.5, kNear = 1e-3;
  const Point tile = ScreenToTilePosFloat(anim->convertToWorldSpace({}));
  const Point middle = ScreenToTilePosFloat(GetScreenCenter());  // the lower corner of the tile that was sent
  const bool isThere =
      std::abs(middle.x - kHalfTile - tile.x) < kNear && std::abs(middle.y - kHalfTile - tile.y) < kNear;
  if (!isThere) SendCamera(tile.x, tile.y);  // each order counts as a new view
}

void WindowSLGUnionMap::UpdateMapTimers(std::int64_t serverTime) {
  using Refresh = void (WindowSLGUnionMap::*)(std::int64_t unitId);
  constexpr std::pair<Overlay, Refresh> kOverlays[] = {
      {Overlay::unitTimeStateMap, &WindowSLGUnionMap::UpdateKVKBuildingTime},
      {Overlay::unitMapCapitalBuildingProtectTime, &WindowSLGUnionMap::UpdateCapitalBuildingProtectTimeText},
      {Overlay::unitMapCapitalBuildingAbandonTime, &WindowSLGUnionMap::UpdateCapitalBuildingAbandonTimeText},
      {Overlay::unitMapCapitalBuildingOccupiedTime, &WindowSLGUnionMap::UpdateCapitalBuildingOccupiedTimeProgress}};
  // A refresh may remove the object that it refreshes.
  for (const auto& [kind, refresh] : kOverlays) {
    for (const std::int64_t unitId : GetIds(GetOverlays(kind))) (this->*refresh)(unitId);
  }

  const double now = static_cast<double>(serverTime / 1000);
  const auto getTimeLeft = [now](const MapCountdown& countdown) { return ToWholeSeconds(countdown.endTime - now); };
  std::erase_if(bossTimeTxt, [&](const auto& entry) {
    const MapCountdown& countdown = entry.second;
    if (!countdown.timeLabel || countdown.endTime <= now) return true;
    std::vector<TextArg> args(countdown.param.begin(), countdown.param.end());
    args.emplace_back(timeutils::FormatTimePeriod2(getTimeLeft(countdown)));
    countdown.timeLabel->setString(tr(countdown.strKey, args));
    return false;
  });
  for (const std::int64_t unitId : GetIds(cityCoverTimerText)) {
    const MapCountdown& countdown = cityCoverTimerText.at(unitId);
    const std::int64_t left = getTimeLeft(countdown);
    if (countdown.timeLabel && left > 0) {
      countdown.timeLabel->setString(tr(countdown.strKey) + timeutils::FormatTimePeriod2(left));
    } else {
      ClearCoverTimer(unitId);
      cityCoverTimerText.erase(unitId);
    }
  }
}
