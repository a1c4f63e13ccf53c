// The store: here each order counts as paid, unless the player closes the page. Nothing is ordered while
// ClientVersion.publishVersion is 0: the server then gives what is bought without payment.
//
// A store opens late: yours covers the screen from the order on, or a second tap pays again. The layer uncovers it
// after a failure, and when the server's push 19991 delivers what was paid. If that stays out, as here, yours does so
// within half a minute: the layer may then offer another way to pay.
//
// Where the store answers on another thread, host::timers.Every(0, ...), begun with the order, can look for it in each
// frame. The layer sends no receipt: yours sees to it that the server hears of each paid order, also of one that the
// store reports only after the next start.
#include <nlohmann/json.hpp>
#include <utility>

#include "host/call.h"
#include "host/net/local_server.h"
#include "host/platform.h"
#include "host/scheduler.h"
#include "host/script_handler.h"
#include "host/store.h"

void HostDataLibrary::DoGameSDKPay(const std::string& order, std::function<void()> done, bool isSubscribe) {
  constexpr double kLaterFrame = 0.001;  // seconds
  const bool isPaid = !std::exchange(host::store.isClosedUnpaid, false);
  if (isPaid) paidOrders.push_back(order);
  if (isPaid && isSubscribe) host::store.subscribedOrders.push_back(order);
  GlobleFunc.AddWindowLoding();
  host::timers.Once(kLaterFrame, [order, isPaid, done = std::move(done)] {
    if (isPaid) GlobleFunc.RemoveWindowLoding();
    host::Tell("payment", done);
    host::Tell("purchase result", GameScriptHandler.callbackOnMakePurchaseResult, isPaid,
               isPaid ? "" : "closed by the player");
    if (isPaid && server.onPay) server.onPay(order);
  });
}

void host::AskStorePrices(const std::vector<std::string>& productIds) { DataLibrary.askedProducts = productIds; }

std::string HostDataLibrary::GetGamePayInfo() const {
  auto products = nlohmann::json::array();
  for (const std::string& id : askedProducts) {
    const auto price = storePrices.find(id);
    if (price != storePrices.end()) products.push_back({{"productId", id}, {"price", price->second}});
  }
  return products.empty() ? "" : nlohmann::json{{"products", products}}.dump();
}
