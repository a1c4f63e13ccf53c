#include <memory>

#include "app/command.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/items/price.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "host/config_table.h"

namespace {

std::vector<ItemCount> GetPrice(const ConfigRow& goods, std::int64_t count = 1) {
  return {{goods.intValue("cost"), goods.intValue("sell_price") * count}};
}

std::string PrintGoods(int shopId) {
  std::string text = tr("loc_shop_name_" + std::to_string(shopId)) + "\n";
  for (const ShopGoodsRecord& goods : gShopData.shopCache.at(shopId)->goodsList) {
    const auto items = SplitItemRewards(goods.cfg->strValue("goods"));
    const std::int64_t limit = goods.cfg->intValue("limit");
    text += "  " + ToText(goods.goodsId) + "  ";
    if (!items.empty()) text += ToText(items[0].count.value_or(1)) + " " + Local::GetItemName(items[0].id.value_or(0));
    text += ", " + DescribeCost(GetPrice(*goods.cfg));
    if (limit > 0) text += ", " + ToText(GetGoodsBuyCount(shopId, goods.goodsId)) + " of " + ToText(limit) + " bought";
    text += "\n";
  }
  return text;
}

std::string RunShop(const CommandLine& line) {
  RequestShopList(InitGoodsList);
  LetGameAnswer();
  if (line.words.size() < 2) {
    std::string text;
    for (const auto& [shopId, shop] : gShopData.shopCache) {
      text += ToText(shopId) + "  " + tr("loc_shop_name_" + std::to_string(shopId)) + "\n";
    }
    return text;
  }
  const int shopId = line.Whole(1, "which shop? See: shop");
  if (!gShopData.shopCache.contains(shopId)) throw Refusal("there is no such shop; see: shop");
  if (line.words.size() > 2) {
    const int goodsId = line.Whole(2, "which goods? See: shop " + ToText(shopId));
    const auto goods = TD.getTable("ct_shop_goods").row(goodsId);
    if (!goods || goods->intValue("shop_id") != shopId) {
      throw Refusal("this shop doesn't sell it; see: shop " + ToText(shopId));
    }
    const int count = line.words.size() > 3 ? line.LastWhole(3, "how many?") : 1;
    if (count < 1) throw Refusal("buy at least one");
    const std::int64_t limit = goods->intValue("limit"), left = limit - GetGoodsBuyCount(shopId, goodsId);
    if (limit > 0 && count > left) throw Refusal(left > 0 ? "it has only " + ToText(left) + " left" : "it is sold out");
    const std::vector<ItemCount> cost = GetPrice(*goods, count);
    RequireToPay(cost);
    const auto isBought = std::make_shared<bool>(false);  // the answer may arrive long after this has returned
    const Payment payment(Price().Add(cost));
    RequestShopBuy(shopId, goodsId, count, false, [=] {
      payment.Book();
      *isBought = true;
    });
    LetGameAnswer();
    if (!*isBought) throw Refusal("you haven't got it");
  }
  InitGoodsList();
  return PrintGoods(shopId);
}

const RegisterCommand kShop({
    .usage = "shop [SHOP [GOODS [COUNT]]]",
    .purpose = "the shops, what one of them sells, and buying it",
    .run = RunShop,
    .any =
        [](Dice& dice) {
          const int shop = 1 + dice.Roll(10);
          return "shop " + std::to_string(shop) + " " + std::to_string(100 * shop + 1 + dice.Roll(4)) +
                 dice.Pick({"", " 2", " 0"});
        },
});

}  // namespace
