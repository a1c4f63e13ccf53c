/*
 * Checks prices against the player's holdings and books them. Cover looks first for things that
 * have to be fetched from a source, then for diamonds, then for the four basic resources, and
 * stops at the first obstacle with a window or a warning. If it succeeds, it returns a Payment
 * holding the final price, which Book later hands to Pay once the request has gone through. Pay
 * can also be called directly, and checks nothing beforehand.
 */
#include "game/items/price.h"

#include <algorithm>
#include <utility>

#include "game/common/enums.h"
#include "game/common/logger.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/guide/jump_func.h"
#include "game/items/resource_check.h"
#include "game/player/data_player.h"
#include "game/player/resources.h"
#include "host/data/player.h"

namespace {

using namespace RESOURCE_CODE;

// What isn't asked for is never missing: a balance can be negative, as after a refund.
bool IsShort(double held, double price) { return price > 0 && held < price; }
bool IsShortOf(int code, double price) { return IsShort(GetPlayerResource(code), price); }

// The first missing thing that can only be had from its sources: items, munition and contributions to the alliance.
std::optional<std::pair<int, std::int64_t>> FindMissingThing(const Price& price) {
  // Items come before munition and contribution, so with several things missing the player is led
  // to the first missing item.
  const auto item = std::ranges::find_if(price.items, [](const ItemCost& cost) {
    return IsShort(static_cast<double>(GetItemNum(cost.itemId)), static_cast<double>(cost.itemNum));
  });
  if (item != price.items.end()) return {{SourceCfgType::item, item->itemId}};
  if (IsShort(gPlayerData.munitionNum, price.munition)) return {{SourceCfgType::prop, ResourceType::Munition}};
  if (IsShort(gPlayerData.contributionNum, price.contribution)) return {{SourceCfgType::prop, CONTRIBUTION}};
  return {};
}

// Taking 5 from 3 leaves 0.
void Sink(double& held, double amount) { held = std::max(0.0, held - amount); }

}  // namespace

Price& Price::Add(std::int64_t code, double amount) {
  switch (code) {
    case GOLD: gold += amount; break;
    case WOOD: wood += amount; break;
    case OIL: oil += amount; break;
    case IRON: iron += amount; break;
    case DIAMOND:
    // Both codes for diamonds land in one sum: Add(5, 30).Add(11, 20) makes 50.
    case LISTED_DIAMOND: diamonds += amount; break;
    case CONTRIBUTION: contribution += amount; break;
    case ResourceType::Munition: munition += amount; break;
    // Any other code is taken for an item's ID, and its amount loses its fraction: 2.9 becomes 2.
    default: items.push_back({code, static_cast<std::int64_t>(amount)});
  }
  return *this;
}

Price& Price::Add(const std::vector<ItemCount>& cost) {
  for (const auto& [id, count] : cost) {
    if (id) Add(*id, static_cast<double>(count.value_or(0)));
  }
  return *this;
}

Price& Price::Add(const std::map<std::int64_t, std::int64_t>& counts) {
  // The keys here are item IDs throughout; a small one is not read as a resource code, as it would
  // be above.
  for (const auto& [item, count] : counts) items.push_back({item, count});
  return *this;
}

bool CanPay(const Price& price) {
  // Must test the same things as Cover, or a button would look payable and then be refused.
  return !FindMissingThing(price) && !IsShortOf(DIAMOND, price.diamonds) && !IsShortOf(GOLD, price.gold) &&
         !IsShortOf(WOOD, price.wood) && !IsShortOf(OIL, price.oil) && !IsShortOf(IRON, price.iron);
}

std::optional<Payment> Cover(const Price& price, bool useDiamond) {
  if (const auto missing = FindMissingThing(price)) {
    if (!OpenSourceJumpView(missing->first, missing->second)) Warn(price.noSourceText);
    return {};
  }
  if (IsShortOf(DIAMOND, price.diamonds)) {
    DataPlayer.askPlayerWhetherBuyDiamond();
    return {};
  }
  const bool isExceeded = AgreedShortfall::IsExceededBy(price);
  // The resource check is skipped only if the player has agreed to diamonds and the shortfall
  // hasn't outgrown what he agreed to.
  if ((!useDiamond || isExceeded) && !CheckResourcesEnough(price).enough) return {};
  if (isExceeded) return {};  // he can pay it, but the button tells him the price first
  Price paid = price;
  // Works on a copy of the price: 50 diamonds and a shortfall worth 20 more are booked as 70.
  paid.diamonds += static_cast<double>(GetShortfallPrice(price));
  return Payment(std::move(paid));
}

void Pay(const Price& price) {
  const std::pair<int, double> resources[] = {
      {GOLD, price.gold}, {WOOD, price.wood}, {OIL, price.oil}, {IRON, price.iron}, {DIAMOND, price.diamonds}};
  for (const auto& [code, amount] : resources) {
    // Amounts of 0 or below are skipped, so a negative price can't credit anything.
    if (amount > 0) ReducePlayerResource(code, amount);
  }
  Sink(gPlayerData.munitionNum, price.munition);
  Sink(gPlayerData.contributionNum, price.contribution);
  for (const auto& [item, count] : price.items) {
    // The stock is checked because ModifyItemNum throws when asked to take an item that isn't
    // held.
    if (count > 0 && GetItemNum(item) > 0) ModifyItemNum(item, -count);  // a push may have taken it already
  }
}

void Payment::Book() const {
  // The shared price is emptied before Pay posts any event, so a listener that calls Book on
  // another copy finds nothing left to book.
  const auto due = std::exchange(*due_, std::nullopt);
  if (!due) logger.error("a payment was booked twice");
  Pay(*due);
}

std::int64_t SumPrices(const std::vector<std::int64_t>& prices, std::int64_t bought, std::int64_t count) {
  if (prices.empty()) return 0;
  std::int64_t sum = 0;
  // Prices {10, 20, 30} with 1 bought and 4 wanted: the loop adds 20 and 30, and the 2 left over
  // cost 30 each, 110 in all. If bought is already past the table, the loop is skipped and the
  // last price applies throughout.
  for (auto i = std::max<std::int64_t>(bought, 0); i < std::ssize(prices) && count > 0; ++i, --count) sum += prices[i];
  return sum + count * prices.back();
}
