// The strip that advertises what runs today, one page at a time. The player drags it; left alone, it turns by itself to
// the last page and back.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/player/banners.h"
#include "host/ref.h"

class GUIScrollSlider;
class WindowBase;

class HudBanner {
 public:
  explicit HudBanner(WindowBase& hud) : hud_(hud) {}

  void UpdateBanner();              // what runs today; the current page keeps its number
  void OnUpdate(std::int64_t now);  // each frame: turns the page when its time is over

 private:
  void MakeLists();
  void UpdateBannerPoint();
  void HoldToPage();
  void ChoosePage();

  WindowBase& hud_;
  std::vector<BannerEntry> bannerData;
  Ref<GUIScrollSlider> activityBanner, activityBannerPoint;
  int bannerSelectIndex = 0;  // the current page
  bool isTop = false;         // the pages turn back
  bool bannerIsCanScroll = true;
  double bannerAutoTime = 0;                      // seconds until the next page
  std::optional<std::int64_t> bannerAutoTimeEnd;  // when it moved last
};
