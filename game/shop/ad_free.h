// The purchase after which the player sees no more adverts and has their benefits all the same. Once it is paid,
// gShopData.adFree is set.
#pragma once

#include <string>

std::string GetAdFreePriceTxt();
void BuyAdFree();
