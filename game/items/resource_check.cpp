#include "game/items/resource_check.h"

#include <algorithm>

#include "game/common/localization.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/player/resources.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

namespace {

// What diamonds pay for the missing part of a resource; 0 when nothing is missing.
std::int64_t GetShortfallPrice(const ResourceCheckParam& cost) {
  const double lacking = cost.costResNum - GetPlayerResource(cost.costResType);
  const bool isSold = cost.costResType >= RESOURCE_CODE::GOLD && cost.costResType <= RESOURCE_CODE::IRON;
  return isSold && lacking > 0 ? CalcResourceCostDiamond(cost.costResType, lacking, cost.costResNum) : 0;
}

ResourceCheckResult Check(const std::vector<ResourceCheckParam>& costs) {
  event_message_box_resource_not_enough missing;
  std::optional<double>* const fields[] = {&missing.costGold, &missing.costWood, &missing.costOil, &missing.costIron};
  ResourceCheckResult result;
  for (const ResourceCheckParam& cost : costs) {
    const std::int64_t price = GetShortfallPrice(cost);
    if (price <= 0) continue;
    result.enough = false;
    result.diamonds += price;
    *fields[cost.costResType - 1] = cost.costResNum;
  }
  // Opens a window of its own when a storage is too small.
  const auto& fitsStorage = GameScriptHandler.checkResourceMaxLimit;
  if (fitsStorage && !fitsStorage(missing.costGold, missing.costWood, missing.costOil, missing.costIron)) {
    result.overCap = true;
    return result;
  }
  if (result.enough) return result;
  missing.eventId = costs.front().eventId;
  missing.useItemEventId = costs.front().useItemEventId;
  OpenWindow(209, missing);
  return result;
}

}  // namespace

ResourceCheckResult CheckResourceEnough(const ResourceCheckParam& param) { return Check({param}); }

std::optional<std::int64_t> CoverResourceCosts(const std::vector<ResourceCheckParam>& costs, bool useDiamond) {
  const auto lacksDiamonds = [](const ResourceCheckParam& cost) {
    return cost.costResType == RESOURCE_CODE::DIAMOND && GetPlayerResource(cost.costResType) < cost.costResNum;
  };
  if (std::ranges::any_of(costs, lacksDiamonds)) {
    DataPlayer.askPlayerWhetherBuyDiamond();
    return {};
  }
  if (!useDiamond) return Check(costs).enough ? std::optional<std::int64_t>(0) : std::nullopt;
  std::int64_t diamonds = 0;
  for (const ResourceCheckParam& cost : costs) diamonds += GetShortfallPrice(cost);
  return diamonds;
}

std::optional<std::int64_t> CoverResourceCost(const ResourceCheckParam& param, bool useDiamond) {
  return CoverResourceCosts({param}, useDiamond);
}

void AskBeforeOverflow(int resType, double gain, std::function<void()> use) {
  const double overflow = GetPlayerResource(resType) + gain - GetPlayerMaxResource(resType);
  if (overflow <= 0) return use();
  AskToConfirm(tr("loc_res_limited", {overflow}), std::move(use));
}
