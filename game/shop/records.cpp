// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/items/award.h"
#include "game/shop/shop_messages.h"
#include "game/shop/windows/window_212_shop_list.h"
#include "game/shop/windows/window_216_buy_special_item.h"
#include "game/shop/windows/window_224_advertisment.h"
#include "host/net/describe_record.h"

// The second list names a record's bases and the third its own fields. AdvertInfoPush has
// AdvertInfoReply as its base and no fields of its own, so adInfo is described once, with the
// reply. A request without content still gets its line, with both lists empty. ShopRecord's
// goodsList isn't named here, as it doesn't travel: ListShopGoods fills it on the device when a
// shop is first listed.
DESCRIBE_RECORD(ShopRecord, (), (shopId, remainTime, buyInfo, adCount, adClaimed))
DESCRIBE_RECORD(ShopListReply, (), (shops, pvpTier, adFree))
DESCRIBE_RECORD(ShopListRequest, (), ())
DESCRIBE_RECORD(SingleShopReply, (), (shopInfo))
DESCRIBE_RECORD(SingleShopRequest, (), (shopId))
DESCRIBE_RECORD(ShopAwardReply, (), (award))
DESCRIBE_RECORD(ShopBuyRequest, (), (shopId, goodsId, buyCount, useDiamondForRes))
DESCRIBE_RECORD(ShopClaimAllRequest, (), (shopId))
DESCRIBE_RECORD(AdvertRewardRequest, (), (shopId, taskId))
DESCRIBE_RECORD(ShopRedPointPush, (), (shopId))
DESCRIBE_RECORD(ShopListParam, (), (ShopType))
DESCRIBE_RECORD(BuySpecialItemParam, (), (title, itemId, hasBuyNum, maxBuyNum, buyCostRes))
DESCRIBE_RECORD(AdvertWindowParam, (),
                (advertismentId, lastAdvertismentCount, maxAdvertismentCount, advertismentSpeedTime,
                 advertismentWindowId))

// ---- Adverts ----

DESCRIBE_RECORD(AdvertCounts, (), (watched, claimed))
DESCRIBE_RECORD(AdvertInfoRecord, (), (funcInfo))
DESCRIBE_RECORD(AdvertInfoReply, (), (adInfo))
DESCRIBE_RECORD(AdvertInfoRequest, (), ())
DESCRIBE_RECORD(AdvertWatchedRequest, (), (type))
DESCRIBE_RECORD(AdvertInfoPush, (AdvertInfoReply), ())
