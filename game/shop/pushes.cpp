/*
 * Stores the content of the shops' pushes in gShopData; the handler pairs each push type with the
 * Take overload that applies it.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/shop/data_shop.h"
#include "game/shop/shop_messages.h"

namespace {

void Take(const ShopRedPointPush& push) {
  // Only sets flags: shops that the push doesn't name keep theirs.
  for (const int shopId : push.shopId) gShopData.redPointState[shopId] = 1;
}

void Take(const AdvertInfoPush& push) {
  gShopData.funcAdvertismentInfo = push.adInfo.funcInfo;
  PostEvent(EVENT_TYPE::e_event_type_update_func_advertisment);
}

}  // namespace

void ShopPushHandler(int type, int, std::string_view data) {
  ReadPush(type, data, {On<ShopRedPointPush>(Take), On<AdvertInfoPush>(Take)});
}
