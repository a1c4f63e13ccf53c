#include "game/startup/login_offers.h"

#include <functional>
#include <iterator>

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/capital/data_capital.h"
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
    {664, IsShowCapitalBuildingOpenRemind},
    {665, IsShowCapitalFreeMoveCity},
    {931, [](const std::function<void()>& yieldBack) { OpenFirstPayWindow(false, yieldBack); }},
    {944, [](const std::function<void()>& yieldBack) { OpenSuperGiftWindow(false, yieldBack); }},
    {945, [](const std::function<void()>& yieldBack) { OpenConditionGiftWindow(false, yieldBack); }},
    {979, [](const std::function<void()>& yieldBack) { OpenOffLineWindow(false, yieldBack); }},
    {953, [](const std::function<void()>& yieldBack) { OpenPayRebateWindow(false, yieldBack); }},
    {987, [](const std::function<void()>& yieldBack) { OpenVipDisplayView(false, yieldBack); }},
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
