// The purchase after which the player no longer sees adverts, but still gets their benefits. Once it is paid,
// gShopData.adFree is set.
#pragma once

#include <string>

std::string GetAdFreePriceTxt();
void BuyAdFree();
