/*
 * Compares a price's gold, wood, oil and iron with what the player holds and prices the missing
 * parts in diamonds. ListNeeds gives the checks the same four entries; CheckResourcesEnough adds
 * up their shortfalls and, unless the storage check objects, opens the window that offers to cover
 * them. While that window's answer is handled, an AgreedShortfall object sits in the file-wide
 * pointer agreed, and IsExceededBy compares the present price with it.
 */
#include "game/items/resource_check.h"

#include <algorithm>
#include <array>
#include <utility>

#include "game/common/localization.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/items/price.h"
#include "game/player/resources.h"
#include "host/commands.h"
#include "host/console.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

namespace {

struct Need {
  int code = 0;
  double amount = 0;
  std::optional<double> event_message_box_resource_not_enough::* shown = nullptr;
};

std::array<Need, 4> ListNeeds(const Price& price) {
  using Question = event_message_box_resource_not_enough;
  return {{{RESOURCE_CODE::GOLD, price.gold, &Question::costGold},
           {RESOURCE_CODE::WOOD, price.wood, &Question::costWood},
           {RESOURCE_CODE::OIL, price.oil, &Question::costOil},
           {RESOURCE_CODE::IRON, price.iron, &Question::costIron}}};
}

// What diamonds pay for the missing part of a resource; 0 when nothing is missing.
std::int64_t GetShortfallPrice(const Need& need) {
  const double lacking = need.amount - GetPlayerResource(need.code);
  // With 300 held of 500 needed, 200 are priced; the whole 500 is passed along as well.
  return lacking > 0 ? CalcResourceCostDiamond(need.code, lacking, need.amount) : 0;
}

const AgreedShortfall* agreed = nullptr;

}  // namespace

std::int64_t GetShortfallPrice(const Price& price) {
  std::int64_t diamonds = 0;
  for (const Need& need : ListNeeds(price)) diamonds += GetShortfallPrice(need);
  return diamonds;
}

Price& AddResourceCost(Price& price, std::int64_t code, double amount) {
  using namespace RESOURCE_CODE;
  return code <= DIAMOND || code == LISTED_DIAMOND ? price.Add(code, amount) : price;
}

ResourceCheckResult CheckResourcesEnough(const Price& price) {
  event_message_box_resource_not_enough missing;
  ResourceCheckResult result;
  for (const Need& need : ListNeeds(price)) {
    const std::int64_t diamonds = GetShortfallPrice(need);
    if (diamonds <= 0) continue;
    result.enough = false;
    result.diamonds += diamonds;
    // The window gets the whole cost, not just the missing part; a resource that isn't short stays
    // empty.
    missing.*need.shown = need.amount;
  }
  // This check opens a window of its own when a storage is too small.
  const auto& fitsStorage = GameScriptHandler.checkResourceMaxLimit;
  if (fitsStorage && !fitsStorage(missing.costGold, missing.costWood, missing.costOil, missing.costIron)) {
    result.overCap = true;
    return result;
  }
  if (result.enough) return result;
  if (price.resume.useDiamond == 0 || price.resume.useItem == 0) {
    host::Console("this price lacks an event in \"resume\": once the player has covered it, nothing goes on");
  }
  missing.eventId = price.resume.useDiamond;
  missing.useItemEventId = price.resume.useItem;
  OpenWindow(kResourcesShortWindow, missing);
  return result;
}

ResourceCheckResult CheckResourceEnough(const ResourceCheckParam& param) {
  Price price{.resume = {param.eventId, param.useItemEventId}};
  return CheckResourcesEnough(price.Add(param.costResType, param.costResNum));
}

// The shown record is kept by reference, so it must outlive this object. An agreement made inside
// another one restores the outer one when it ends.
AgreedShortfall::AgreedShortfall(const event_message_box_resource_not_enough& shown, std::int64_t diamonds)
    : shown_(shown), diamonds_(diamonds), before_(std::exchange(agreed, this)) {}

AgreedShortfall::~AgreedShortfall() { agreed = before_; }

bool AgreedShortfall::IsExceededBy(const Price& price) {
  // The event id ties the agreement to its button: a price with another event is never held
  // against it.
  if (!agreed || agreed->shown_.eventId != price.resume.useDiamond) return false;
  const auto hasRisen = [](const Need& need) {
    // A resource that the window didn't list can't count as risen here; its new shortfall shows in
    // the diamond total instead.
    return need.amount > (agreed->shown_.*need.shown).value_or(need.amount);
  };
  return std::ranges::any_of(ListNeeds(price), hasRisen) || GetShortfallPrice(price) > agreed->diamonds_;
}

void AskBeforeOverflow(int resType, double gain, std::function<void()> use) {
  // Holding 900 of 1000 and gaining 300 gives 200 over, so the player is asked; filling the
  // storage exactly gives 0 and goes straight on.
  const double overflow = GetPlayerResource(resType) + gain - GetPlayerMaxResource(resType);
  if (overflow <= 0) return use();
  AskToConfirm(tr("loc_res_limited", {overflow}), std::move(use));
}
