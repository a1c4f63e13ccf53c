// Payments: the server creates an order, and the platform's store takes the payment. What was bought arrives as a push.
#include "game/activity/activity_messages.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/windows/window_9007_pay_dialog.h"
#include "game/activity/windows/window_975_activity_token_pay.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/while_here.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/net/network.h"
#include "host/place.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/ui/window.h"

namespace {

void PayInStore(const std::string& orderJson, bool isSubscribe) {
  DataShop.SetBuyItemGoBackground(true);
  DataLibrary.DoGameSDKPay(orderJson, [] { DataShop.SetBuyItemGoBackground(false); }, isSubscribe);
}

bool IsSubscription(const MoneyPayParam& param) {
  constexpr int kSubscribedCard = 3;
  return PlatformHelper.getPlatform() == "ios" && param.rechargeType == RECHARGE_TYPE::RECHARGE_MONTH_CARD &&
         param.goodsId == kSubscribedCard;
}

constexpr double kPause = 0.1;  // seconds until the next attempt to open a window

// At the login and on the way to another scene it would soon be closed, and an open one would lose its question.
bool CanOpen(int window) {
  return SceneManager.GetCurScene() && !SceneManager.IsSwitching() &&
         !WindowManager.GetCurrentWindowManager().IsWindowShow(window);
}

// Repeated until the player has seen it, because another question or the next scene may replace it. `credited` is the
// count of purchases before this one: once it has changed, nobody waits for this one any more.
void OfferRechargePage(const std::string& rechargeUrl, int credited) {
  if (gActivityData.paySuccess != credited) return;
  const auto offerAgain = [rechargeUrl, credited] {
    host::timers.Once(kPause, WhileSamePlayer([rechargeUrl, credited] { OfferRechargePage(rechargeUrl, credited); }));
  };
  if (!CanOpen(ConfirmDialogParam::kWindow)) return offerAgain();
  const auto open = [rechargeUrl] {
    DataLibrary.GameLogAction("click_guanwang_btn", "click_guanwang_btn");
    PlatformHelper.openURL(rechargeUrl);
  };
  const auto closeWhenCredited = [credited](WindowBase& window, const Event&) {
    if (gActivityData.paySuccess != credited) window.GoBack();
    return true;
  };
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_purchase_issue_title"),
      .content = tr("loc_purchase_issue_content"),
      .buttons = {tr("loc_purchase_issue_button")},
      .buttonSkins = {"blue_kc1"},
      .onOK = open,
      .onLost = offerAgain,
      .onEvent = closeWhenCredited});
}

// On iOS, the store must not be shown beside another way to pay, so the page is only offered once the purchase seems to
// have failed.
void OpenPayFailWindowIos(const std::string& rechargeUrl) {
  constexpr std::int64_t kWait = 294;  // row of ct_battle_config, in seconds
  host::timers.Once(GetBattelCfgNumberById(kWait), WhileSamePlayer([rechargeUrl, credited = gActivityData.paySuccess] {
                      OfferRechargePage(rechargeUrl, credited);
                    }));
}

// The purchase only goes on from this window, so it opens wherever the player is by now, and again if its scene ends
// before he has chosen.
void OpenPayFailWindowAndroid(const StorePayReply& reply, bool isSubscribe) {
  const auto openLater = [reply, isSubscribe] {
    host::timers.Once(kPause, WhileSamePlayer([reply, isSubscribe] { OpenPayFailWindowAndroid(reply, isSubscribe); }));
  };
  if (!CanOpen(PayDialogParam::kWindow)) return openLater();
  OpenAnywhere(PayDialogParam{
      .resp = MakeRef<StorePayReply>(reply), .isSubscribe = isSubscribe, .callBack = PayInStore, .onLost = openLater});
}

}  // namespace

void RequestMoneyPay(const MoneyPayParam& param, std::optional<std::int64_t> rechargeId) {
  const auto pay = [param](bool useToken) {
    MoneyPayParam request = param;
    request.useToken = useToken;
    if (ClientVersion.getPublishVersion() == 0) {
      RequestDebugPay(request);
    } else {
      RequestSDKPay(request);
    }
  };
  if (!rechargeId || gPlayerData.tokenCoin <= 0) return pay(false);
  OpenWindow(TokenPayParam{.rechargeId = *rechargeId, .callbackFun = pay});
}

void RequestDebugPay(const MoneyPayParam& param) { SendRequest(DebugPayRequest{param}); }

void RequestSDKPay(const MoneyPayParam& param) {
  SendRequestQuietly(StorePayRequest{param}, [param](const StorePayReply* reply) {
    // The server itself takes token coins.
    if (!reply || param.useToken || reply->orderJson.empty()) return;
    const bool isSubscribe = IsSubscription(param);
    if (reply->rechargeUrl.empty()) return PayInStore(reply->orderJson, isSubscribe);
    if (PlatformHelper.getPlatform() != "ios") return OpenPayFailWindowAndroid(*reply, isSubscribe);
    PayInStore(reply->orderJson, isSubscribe);
    OpenPayFailWindowIos(reply->rechargeUrl);
  });
}

void RequestSDKPelmGoogleWelfare(const MoneyPayParam& param, std::function<void()> callback) {
  SendRequest(StorePayRequest{param}, callback);
}
