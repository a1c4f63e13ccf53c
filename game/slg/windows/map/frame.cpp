// What the map does in each frame. Heavy work is split up, so that it never stalls the game.
#include <cmath>

#include "game/common/server_timing.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/ui/node.h"

void WindowSLGUnionMap::OnUpdate(double delta) {
  if (quitSLG) return;
  WatchFrameRate();
  constexpr double kViewPeriod = 0.8;         // seconds
  constexpr std::int64_t kTimerPeriod = 500;  // ms
  if (curAreaTime >= kViewPeriod) {
    UpdateChangeView();
    curAreaTime = 0;
  } else {
    curAreaTime += delta;
  }
  decorations.OnMapFrameUpdate();
  units.ShowPendingUnits();
  FollowSelectedMarch();
  const std::int64_t now = ServerMilliseconds();
  if (MillisecondsSince(lastUpdateTime) < kTimerPeriod) return;
  overlays.UpdateMapTimers(now);
  FollowToSLGMap();  // it may have had to wait, for the scene or for another request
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

void WindowSLGUnionMap::FollowSelectedMarch() {
  const Ref<Node> anim = marches.UpdateSelected();
  if (!anim) return;
  constexpr double kHalfTile = 0.5, kNear = 1e-3;
  const Point tile = stage.ScreenToTilePosFloat(anim->convertToWorldSpace({}));
  const Point middle = stage.ScreenToTilePosFloat(GetScreenCenter());  // the lower corner of the tile that was sent
  const bool isThere =
      std::abs(middle.x - kHalfTile - tile.x) < kNear && std::abs(middle.y - kHalfTile - tile.y) < kNear;
  if (!isThere) SendCamera(tile.x, tile.y);  // each order counts as a new view
}
