/*
 * Shows the banner pages of the HUD with a row of dots, turns them after a spell of quiet and lets
 * the finger turn them. UpdateBanner loads the pages and creates both lists on its first call;
 * until then OnUpdate turns nothing. bannerSelectIndex is the page that counts for taps, dots and
 * turns, while the scroll position is brought in line with it by jumpToRow. Dragging goes through
 * HoldToPage and ends in ChoosePage, and both restart the wait for the next automatic turn.
 */
#include "game/hud/windows/hud/banner.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity.h"
#include "game/arena/windows/window_460_arena.h"
#include "game/common/controls/list.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/node.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

namespace {

// Also the height of a row in the list, so a distance divided by it is a number of pages.
constexpr double kPage = 60;  // units

// ---- What a page leads to ----

void OpenActivityPage(const ActivityRecord& activity) {
  // An activity without a configuration row, or with a type not listed below, opens nothing.
  const auto row = GetActivityCfgById(activity.activityId);
  if (!row) return;
  const int kind = row->int32Value("module_id");
  switch (row->intValue("type")) {
    case FUNC_UNLOCK_TYPE::payRoom: OpenPayShopView(kind); break;
    case FUNC_UNLOCK_TYPE::welfare: OpenWelfareMainView(kind); break;
    case FUNC_UNLOCK_TYPE::activity: OpenActivityMainView(kind); break;
    case FUNC_UNLOCK_TYPE::activityMain2: OpenActivityMainView2(kind); break;
  }
}

void OpenPage(const BannerEntry& page) {
  constexpr int kLegionWar = 1, kMaze = 5;
  // A page tied to an activity leads there, and its target_id is then ignored.
  if (page.actData) return OpenActivityPage(*page.actData);
  switch (page.bannerCfg->intValue("target_id")) {
    case FUNC_UNLOCK_TYPE::CorpsBattle: OpenWindow(ArenaHubParam{kLegionWar}); break;
    case FUNC_UNLOCK_TYPE::maze: OpenWindow(ArenaHubParam{kMaze}); break;
  }
}

}  // namespace

void HudBanner::MakeLists() {
  bannerAutoTime = GetBattelCfgNumberById(283);
  activityBanner = CreateList(
      PartAt(hud_.root, "banner"),
      {.count = [this] { return Count(bannerData); },
       .file = "ui_hud_notice_pic_btn.ani",
       .heights = {kPage},
       .show =
           [this](int index, const Ref<Node>& row) {
             const ConfigRow& banner = *bannerData[index].bannerCfg;
             row->At("pic")->changeTextureName(banner.strValue("pic"));
             row->At("name_label")->setString(tr(banner.strValue("banner_key")));
           },
       .click = [this](int, const Ref<Node>&) {  // what shows, whichever row was hit
         // The check matters when the pages have become fewer, or none, since the index was set.
         if (bannerSelectIndex < Count(bannerData)) OpenPage(bannerData[bannerSelectIndex]);
       }});
  activityBanner->setBounceEnabled(false);
  // A page that has just turned automatically counts as being in its place: the finger moves that one.
  activityBanner->callbackSliderBegan = [this](const auto& list) {
    // Cancels the delayed jump of an automatic turn and makes it at once. Otherwise it could fire
    // in mid-drag and pull the page from under the finger.
    hud_.unschedule("bannerSelectIndex");
    list->jumpToRow(bannerSelectIndex);
  };
  activityBanner->callbackSliderMoved = [this](const auto&) { HoldToPage(); };
  activityBanner->callbackSliderEnded = [this](const auto&) { ChoosePage(); };
  activityBanner->callbackSliderCanScroll = [this] { return bannerIsCanScroll; };

  activityBannerPoint = CreateList(
      PartAt(hud_.root, "banner_point"),
      {.count = [this] { return Count(bannerData); },
       .file = "ui_hud_notice_pic_dot.ani",
       .heights = {9},
       .show = [this](int index,
                      const Ref<Node>& row) { row->setSkin(index == bannerSelectIndex ? "select" : "ordinary"); }});
  activityBannerPoint->setScrollEnabled(false);
}

void HudBanner::UpdateBanner() {
  // Loaded before the lists are made or refreshed, as their row counts and contents come from it.
  bannerData = GetBannerData();
  if (!activityBanner) MakeLists();
  NodeFlipXAdaptation(PartAt(hud_.root, "banner"));
  activityBanner->setVisible(IsFuncOpen(FUNC_UNLOCK_TYPE::activity));
  activityBanner->refresh();
  UpdateBannerPoint();
}

void HudBanner::UpdateBannerPoint() {
  NodeFlipXAdaptation(PartAt(hud_.root, "banner_point"));
  activityBannerPoint->setVisible(IsFuncOpen(FUNC_UNLOCK_TYPE::activity));
  // Redraws the dots, since their skins depend on bannerSelectIndex. Call it after each change of
  // that index.
  activityBannerPoint->refresh();
}

// ---- The finger ----

// No further than one page from the current one.
void HudBanner::HoldToPage() {
  bannerAutoTimeEnd = ServerSeconds();
  const double moved = activityBanner->getMainNode()->getPosition().y;
  // The position is taken as the distance from the current page: 85 is put back to 60, and -85 to
  // -60.
  if (std::abs(moved) > kPage) {
    activityBanner->getMainNode()->setPosition(
        activityBanner->getPointFromSingleValue(std::clamp(moved, -kPage, kPage)));
  }
}

// It has left the page between two places. A short nudge keeps the page.
void HudBanner::ChoosePage() {
  constexpr double kNudge = 10;
  const double moved = activityBanner->getMainNode()->getPosition().y, distance = std::abs(moved);
  // A distance of 8 gives 0 pages, 45 gives 0 + 1, and a full 60 gives 1 + 0, as its remainder is
  // zero.
  const int pages = static_cast<int>(distance / kPage) + (std::fmod(distance, kPage) > kNudge ? 1 : 0);
  // Without pages this is 0 and not -1, since clamp needs an upper bound no lower than the lower
  // one.
  const int last = std::max(Count(bannerData) - 1, 0);
  bannerAutoTimeEnd = ServerSeconds();
  bannerSelectIndex = std::clamp(bannerSelectIndex + (moved < 0 ? -pages : pages), 0, last);
  // The automatic turns go on from where the finger left off: backward from the last page, forward
  // from the first. In between they keep their way.
  if (bannerSelectIndex == last) {
    isTop = true;
  } else if (bannerSelectIndex == 0) {
    isTop = false;
  }
  // Needed even when the page stays the same, to put it back in place after a nudge.
  activityBanner->jumpToRow(bannerSelectIndex);
  UpdateBannerPoint();
}

// ---- By itself ----

// Forward to the last page, and back to the first. At either end one turn only nudges the page and changes the way.
void HudBanner::OnUpdate(std::int64_t now) {
  constexpr double kSnap = 2;  // seconds
  // The first frame only starts the wait, so the first page gets its full time.
  if (!bannerAutoTimeEnd) bannerAutoTimeEnd = now;
  if (SecondsSince(*bannerAutoTimeEnd) <= bannerAutoTime || !activityBanner) return;
  const int last = Count(bannerData) - 1;
  // Kept from before the change below, so that the nudge at an end still goes the old way. Four
  // pages run 0, 1, 2, 3, 3, 2, 1, 0, 0, 1; a single page never leaves 0.
  const bool isBack = isTop;
  if (isBack ? bannerSelectIndex <= 0 : bannerSelectIndex >= last) {
    isTop = !isBack;
  } else {
    bannerSelectIndex += isBack ? -1 : 1;
  }
  activityBanner->scrollTo({0, isBack ? -kPage : kPage}, true);
  // Puts the list exactly on the chosen row after the animated scroll, which at an end means back
  // onto the same page. The key is the one by which a touch cancels it.
  hud_.scheduleOnce([this] { activityBanner->jumpToRow(bannerSelectIndex); }, kSnap, "bannerSelectIndex");
  UpdateBannerPoint();
  bannerAutoTimeEnd = now;
}
