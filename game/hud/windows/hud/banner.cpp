// The strip that advertises what runs today, one page at a time, and the developers' show of all buildings and armies.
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
#include "game/hud/windows/hud/hud_window.h"
#include "game/panels/developer_checks.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

constexpr double kPage = 60;  // units
constexpr int kAnimTest = 10110;

// ---- A page that the finger has left between two places ----

// A short nudge keeps the page.
void ChoosePage(WindowHUD& hud) {
  constexpr double kNudge = 10;
  const double moved = hud.activityBanner->getMainNode()->getPosition().y, distance = std::abs(moved);
  const int pages = static_cast<int>(distance / kPage) + (std::fmod(distance, kPage) > kNudge ? 1 : 0);
  const int last = std::max(Count(hud.bannerData) - 1, 0);
  hud.bannerAutoTimeEnd = ServerSeconds();
  hud.bannerSelectIndex = std::clamp(hud.bannerSelectIndex + (moved < 0 ? -pages : pages), 0, last);
  if (hud.bannerSelectIndex == last) {
    hud.isTop = true;
  } else if (hud.bannerSelectIndex == 0) {
    hud.isTop = false;
  }
  hud.activityBanner->jumpToRow(hud.bannerSelectIndex);
  hud.UpdateBannerPoint();
}

// No further than one page from the current one.
void HoldToPage(WindowHUD& hud, const Ref<GUIScrollSlider>& list) {
  hud.bannerAutoTimeEnd = ServerSeconds();
  const double moved = list->getMainNode()->getPosition().y;
  if (std::abs(moved) > kPage) {
    list->getMainNode()->setPosition(list->getPointFromSingleValue(std::clamp(moved, -kPage, kPage)));
  }
}

// ---- What a page leads to ----

void OpenActivityPage(const ActivityRecord& activity) {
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
  if (page.actData) return OpenActivityPage(*page.actData);
  switch (page.bannerCfg->intValue("target_id")) {
    case FUNC_UNLOCK_TYPE::CorpsBattle: OpenWindow(ArenaHubParam{kLegionWar}); break;
    case FUNC_UNLOCK_TYPE::maze: OpenWindow(ArenaHubParam{kMaze}); break;
  }
}

}  // namespace

void WindowHUD::UpdateBanner() {
  bannerData = GetBannerData();
  const Ref<Node> area = PartAt(root, "banner");
  NodeFlipXAdaptation(area);
  if (!activityBanner) {
    activityBanner = CreateList(area, {.count = [this] { return Count(bannerData); },
                                       .file = "ui_hud_notice_pic_btn.ani",
                                       .heights = {kPage},
                                       .show =
                                           [this](int index, const Ref<Node>& row) {
                                             const ConfigRow& banner = *bannerData[index].bannerCfg;
                                             row->At("pic")->changeTextureName(banner.strValue("pic"));
                                             row->At("name_label")->setString(tr(banner.strValue("banner_key")));
                                           },
                                       .click = [this](int, const Ref<Node>&) {  // what shows, whichever row was hit
                                         if (bannerSelectIndex < Count(bannerData)) {
                                           OpenPage(bannerData[bannerSelectIndex]);
                                         }
                                       }});
    activityBanner->setBounceEnabled(false);
    // A page that has just turned automatically counts as being in its place: the finger moves that one.
    activityBanner->callbackSliderBegan = [this](const auto& list) {
      unschedule("bannerSelectIndex");
      list->jumpToRow(bannerSelectIndex);
    };
    activityBanner->callbackSliderMoved = [this](const auto& list) { HoldToPage(*this, list); };
    activityBanner->callbackSliderEnded = [this](const auto&) { ChoosePage(*this); };
    activityBanner->callbackSliderCanScroll = [this] { return bannerIsCanScroll; };
  }
  activityBanner->setVisible(IsFuncOpen(FUNC_UNLOCK_TYPE::activity));
  activityBanner->refresh();
}

void WindowHUD::UpdateBannerPoint() {
  const Ref<Node> area = PartAt(root, "banner_point");
  NodeFlipXAdaptation(area);
  if (!activityBannerPoint) {
    activityBannerPoint = CreateList(area, {.count = [this] { return Count(bannerData); },
                                            .file = "ui_hud_notice_pic_dot.ani",
                                            .heights = {9},
                                            .show =
                                                [this](int index, const Ref<Node>& row) {
                                                  row->setSkin(index == bannerSelectIndex ? "select" : "ordinary");
                                                }});
    activityBannerPoint->setScrollEnabled(false);
  }
  activityBannerPoint->setVisible(IsFuncOpen(FUNC_UNLOCK_TYPE::activity));
  activityBannerPoint->refresh();
}

// ---- For developers ----

void WindowHUD::BuildingAndArmyAnimTest() {
  BuildingAndArmyAnimTestClean();
  Ref<Node> stage = root->getChildByTag(kAnimTest);
  if (!stage) root->addChild(stage = Node::create(), 0, kAnimTest);
  BuildingAnimTest(stage);
}

void WindowHUD::BuildingAndArmyAnimTestClean() {
  if (const auto stage = root->getChildByTag(kAnimTest)) stage->removeAllChildren();
}
