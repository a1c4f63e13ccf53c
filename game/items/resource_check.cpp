#include "game/items/resource_check.h"

#include "game/common/localization.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/player/resources.h"
#include "host/commands.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

ResourceCheckResult CheckResourceEnough(const ResourceCheckParam& param) {
  event_message_box_resource_not_enough costs;
  std::optional<double>* const fields[] = {&costs.costGold, &costs.costWood, &costs.costOil, &costs.costIron};
  ResourceCheckResult result;
  const double held = GetPlayerResource(param.costResType);
  if (param.costResType >= 1 && param.costResType <= 4 && held < param.costResNum) {
    result.enough = false;
    *fields[param.costResType - 1] = param.costResNum;
    result.diamonds = CalcResourceCostDiamond(param.costResType, param.costResNum - held, param.costResNum);
  }
  // Opens a window of its own when a storage is too small.
  const auto& fitsStorage = GameScriptHandler.checkResourceMaxLimit;
  if (fitsStorage && !fitsStorage(costs.costGold, costs.costWood, costs.costOil, costs.costIron)) {
    result.overCap = true;
    return result;
  }
  if (result.enough) return result;
  costs.eventId = param.eventId;
  costs.useItemEventId = param.useItemEventId;
  OpenWindow(209, costs);
  return result;
}

std::optional<std::int64_t> CoverResourceCost(const ResourceCheckParam& param, bool useDiamond) {
  if (!useDiamond) return CheckResourceEnough(param).enough ? std::optional<std::int64_t>(0) : std::nullopt;
  const double lacking = param.costResNum - GetPlayerResource(param.costResType);
  const bool isSold = param.costResType >= RESOURCE_CODE::GOLD && param.costResType <= RESOURCE_CODE::IRON;
  return isSold && lacking > 0 ? CalcResourceCostDiamond(param.costResType, lacking, param.costResNum) : 0;
}

void AskBeforeOverflow(int resType, double gain, std::function<void()> use) {
  const double overflow = GetPlayerResource(resType) + gain - GetPlayerMaxResource(resType);
  if (overflow <= 0) return use();
  OpenWindow(201, ConfirmDialogParam{.title = tr("loc_title_tips"),
                                     .content = tr("loc_res_limited", {overflow}),
                                     .buttons = {tr("loc_confirm"), tr("loc_cancel")},
                                     .onOK = std::move(use)});
}
