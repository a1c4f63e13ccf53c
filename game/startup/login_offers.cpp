#include "game/startup/login_offers.h"

#include <functional>
#include <iterator>

#include "game/activity/activity_pages.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/windows/window_931_first_pay_activity.h"
#include "game/activity/windows/window_987_vip_contact.h"
#include "game/capital/data_capital.h"
#include "game/capital/windows/window_664_capital_building_remind.h"
#include "game/common/register_window.h"
#include "game/guide/scenes.h"
#include "game/player/services.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/scene.h"
#include "host/scheduler.h"

LoginOffers gLoginOffers;

namespace {

// Each calls back when it shows its window, and does nothing when it has nothing to offer.
struct Offer {
  int window;
  void (*open)(const std::function<void()>& yieldBack);
};

constexpr Offer kOffers[] = {
    {kCapitalBuildingWindow, IsShowCapitalBuildingOpenRemind},
    {kCapitalMoveCityWindow, IsShowCapitalFreeMoveCity},
    {FirstPayWindowParam::kWindow,
     [](const std::function<void()>& yieldBack) { OpenFirstPayWindow(false, yieldBack); }},
    {kSuperGiftWindow, [](const std::function<void()>& yieldBack) { OpenSuperGiftWindow(false, yieldBack); }},
    {kConditionGiftWindow, [](const std::function<void()>& yieldBack) { OpenConditionGiftWindow(false, yieldBack); }},
    {kOffLineWindow, [](const std::function<void()>& yieldBack) { OpenOffLineWindow(false, yieldBack); }},
    {kPayRebateWindow, [](const std::function<void()>& yieldBack) { OpenPayRebateWindow(false, yieldBack); }},
    {VipContactParam::kWindow, [](const std::function<void()>& yieldBack) { OpenVipDisplayView(false, yieldBack); }},
};

void OfferNext() {
  const bool isFree = GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY && !SceneManager.IsSwitching() && IsSceneView();
  if (!isFree || DataPlayer.IsInGuideStatus()) return;
  OpenViewList();  // the login's rewards come first; one may have gone with its scene
  if (!IsSceneView()) return;
  for (bool isShown = false; !isShown && gLoginOffers.next < std::size(kOffers);) {
    const Offer& offer = kOffers[gLoginOffers.next++];
    // An empty window would only stand in the way.
    if (window_factory::Has(offer.window)) offer.open([&isShown] { isShown = true; });
  }
}

}  // namespace

void GoOnWithLoginOffers() {
  // In the next frame, because closing a window may open another one.
  host::timers.Once(0, OfferNext);
}
