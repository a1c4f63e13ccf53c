/*
 * Weak definitions of the shop's functions: an ordinary definition with the same signature takes
 * precedence when linked, otherwise the call passes its name to NotBuilt.
 */
#include "game/common/unbuilt.h"

#include "game/shop/data_shop.h"

[[gnu::weak]] void ShopPushHandler(int, int, std::string_view) { NotBuilt("ShopPushHandler"); }
// The callback goes along to NotBuilt instead of being dropped here.
[[gnu::weak]] void RequestShopList(std::function<void()> callback) { NotBuilt("RequestShopList", callback); }
[[gnu::weak]] void RequestSingleShopData(int, std::function<void()> callback) {
  NotBuilt("RequestSingleShopData", callback);
}
[[gnu::weak]] void OpenShopList(std::optional<int>) { NotBuilt("OpenShopList"); }
[[gnu::weak]] void OpenSingleShopByType(int) { NotBuilt("OpenSingleShopByType"); }
[[gnu::weak]] void RequestFuncAdvertismentInfo(std::function<void()> callback) {
  NotBuilt("RequestFuncAdvertismentInfo", callback);
}
