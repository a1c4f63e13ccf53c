// Windows 212 and 219 show the goods of shops: 212 all shops with their tabs, 219 a single one under the resource bar.
// Neither fetches the shops; OpenShopList and OpenSingleShopByType do.
#pragma once

inline constexpr int kShopListWindow = 212, kShopWindow = 219;

struct ShopListParam {
  int ShopType = 1;  // the shop to show
};
