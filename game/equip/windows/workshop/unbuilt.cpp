// What the workshop's tabs still lack.
#include "game/common/unbuilt.h"

#include "game/equip/windows/workshop/workshop.h"
#include "game/shop/data_shop.h"

// A weak symbol gives way to an ordinary definition at link time. This one returns the base tab,
// whose handlers do nothing, so GetTab still has an object.
[[gnu::weak]] std::unique_ptr<WorkshopTab> CreateRemakeTab(WindowEquipMake& window, const Ref<Node>& panel) {
  NotBuilt("CreateRemakeTab");
  return std::make_unique<WorkshopTab>(window, panel);
}
[[gnu::weak]] void ShowEquipGoods(const Ref<Node>&, const std::vector<ShopGoodsRecord>&, bool) {
  NotBuilt("ShowEquipGoods");
}
