// What the workshop's tabs still lack.
#include "game/common/unbuilt.h"

#include "game/equip/windows/workshop/workshop.h"
#include "game/shop/data_shop.h"

[[gnu::weak]] void ShowEquipGoods(const Ref<Node>&, const std::vector<ShopGoodsRecord>&, bool) {
  NotBuilt("ShowEquipGoods");
}
