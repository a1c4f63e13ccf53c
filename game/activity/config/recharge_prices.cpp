// What goods cost: the store's own price, else the one of the configuration in the currency of the build.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "game/activity/config/config_recharge.h"
#include "game/common/record_list.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/platform.h"

// The prices are filled in when one is looked up, not when they are requested.
RechargeLocalPrices gRechargeLocalPrices;

namespace {

// The goods' ID in this device's store; empty when the store doesn't sell them.
std::string GetRechargeProductIdByRechargeId(std::int64_t rechargeId) {
  // From the platform to the column with its store's product; both Windows names share one. Other
  // platforms have no product.
  static const std::map<std::string, const char*> kColumns = {
      {"ios", "ios_product_id"}, {"android", "and_product_id"}, {"win", "pc_product_id"}, {"win32", "pc_product_id"}};
  const auto column = kColumns.find(PlatformHelper.getPlatform());
  if (column == kColumns.end()) return {};
  // The column goods_type is matched against the publisher of this build. The first match decides,
  // even when its product is empty.
  for (const auto& row : TD.getTable("ct_recharge_goods_product").rowsInt("goods_id", rechargeId)) {
    if (row->strValue("goods_type") == ClientVersion.getPublisherName()) return row->strValue(column->second);
  }
  return {};
}

std::vector<std::string> BuildRechargeLocalPriceProductIds() {
  std::vector<std::string> products;
  for (const auto& row : TD.getTable("ct_recharge_goods").m_rows) {
    const std::string product = GetRechargeProductIdByRechargeId(row->intValue("id"));
    // Goods may share a product, which is then asked for only once.
    if (!product.empty() && std::ranges::count(products, product) == 0) products.push_back(product);
  }
  return products;
}

std::string ReadText(const nlohmann::json& object, const char* field) {
  const auto found = object.find(field);
  // A price that is sent as a number instead of a text counts as missing.
  return found != object.end() && found->is_string() ? found->get<std::string>() : "";
}

// An unreadable answer leaves no prices, because the old ones may be out of date.
void UpdateRechargeLocalPriceCache() {
  const std::string text = DataLibrary.GetGamePayInfo();
  // An answer that was already read isn't parsed again for each price shown. While there is no
  // answer, the prices read before stay.
  if (text.empty() || text == gRechargeLocalPrices.lastPayInfoText) return;
  // Remembered before parsing, so that an unreadable answer is also tried only once.
  gRechargeLocalPrices.lastPayInfoText = text;
  gRechargeLocalPrices.productPriceMap.clear();
  // With exceptions turned off, a broken text gives a discarded value, which is no object and ends
  // at the next check.
  const auto answer = nlohmann::json::parse(text, nullptr, false);
  if (!answer.is_object() || !answer.contains("products")) return;
  for (const auto& product : answer["products"]) {
    if (!product.is_object()) continue;
    const std::string id = ReadText(product, "productId"), price = ReadText(product, "price");
    if (!id.empty() && !price.empty()) gRechargeLocalPrices.productPriceMap[id] = price;
  }
}

std::string GetRechargeLocalPriceByProductId(const std::string& productId) {
  if (productId.empty()) return {};
  // The request passes no callback, so each look-up checks for a new answer first.
  UpdateRechargeLocalPriceCache();
  return FindRecord(gRechargeLocalPrices.productPriceMap, productId);
}

// Some channels sell in the currency of their country.
struct Currency {
  const char *unit, *column;
};
std::optional<Currency> GetChannelCurrency() {
  const std::string publisher = ClientVersion.getPublisherName(), channel = ClientVersion.getChannelName();
  if (publisher != "vantor" && publisher != "vantor_overseas") return {};
  // A missing version counts as 0, and the channel's currency is then not used.
  if (ClientVersion.getPublishVersion().value_or(0) <= 0) return {};
  if (channel == "lumora" || channel == "kbqtgb") return Currency{"RUB ", "price_ru"};
  if (channel == "dirune") return Currency{"VND ", "price_vn"};
  return {};
}

}  // namespace

Ref<ConfigRow> GetRechargeCfg(std::int64_t rechargeId) { return TD.getTable("ct_recharge_goods").row(rechargeId); }

ConfigRows GetRechargeGoodsScore() { return SortRows(TD.getTable("ct_recharge_goods").rowsInt("is_show", 1), "score"); }

// Tries the store's answer first, then the column of the channel's currency, then the general
// price. A product that is unknown or has no answer yet gives an empty text and falls through to
// the next source.
std::string GetRechargeCfgPriceTxt(std::int64_t rechargeId) {
  const Ref<ConfigRow> row = GetRechargeCfg(rechargeId);
  if (!row) return {};
  const bool isOverSeas = ClientVersion.getIsOverSeas();
  if (isOverSeas) {
    const std::string local = GetRechargeLocalPriceByProductId(GetRechargeProductIdByRechargeId(rechargeId));
    if (!local.empty()) return local;
  }
  if (const auto currency = GetChannelCurrency()) {
    // Up to 14 significant digits without trailing zeros: 4.5 shows as 4.5, and 5.0 as 5.
    return fmt::format("{}{:.14g}", currency->unit, row->doubleValue(currency->column));
  }
  const double price = row->doubleValue("price");
  if (isOverSeas && ClientVersion.getChannelName() != "fxnplor") return fmt::format("$ {:.14g}", price);
  // Rounded down first, because the format alone would round to the nearest: 6.8 shows as 6, not
  // 7.
  return fmt::format("￥ {:.0f}", std::floor(price));
}

void RequestRechargeLocalPriceAll(bool force) {
  // Forcing only skips the check for an earlier request; a build that isn't overseas never asks.
  if (!ClientVersion.getIsOverSeas() || (!force && gRechargeLocalPrices.hasRequestedAll)) return;
  const std::vector<std::string> products = BuildRechargeLocalPriceProductIds();
  if (products.empty()) return;
  // Set only when there is something to ask for, so a call that finds no products doesn't use up
  // the one request.
  gRechargeLocalPrices.hasRequestedAll = true;
  if (DataLibrary.GameSDK_GetPayInfo) DataLibrary.GameSDK_GetPayInfo(products);
}
