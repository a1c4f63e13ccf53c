// The checks between an order and the troop list, and the shield of the player's city.
#include <cmath>
#include <utility>

#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/data_corps.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/unit_kinds.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

bool IsNobodys(const SLGUnitData& unit) {
  if (unit.box) return !unit.box->occupier || unit.box->occupier->pid <= 0;
  return unit.radarUnit || GetSLGUnitKind(unit).monster;
}

// Whether troops with that order may meet others.
bool AsksForShields(const SLGMarchOrder& order) {
  if (order.attackType == SLGAtkType::attack || order.attackType == SLGAtkType::rally) return !IsNobodys(*order.unit);
  return order.attackType == SLGAtkType::reinforce && (order.unit->front || IsWarBuilding(*order.unit));
}

// Whole seconds until a city's shield ends; empty without a shield.
std::optional<double> GetShieldLeft(const Ref<SLGUnitData>& unit) {
  if (!unit || !unit->city || !unit->city->protecting) return {};
  return std::floor(unit->city->protecting->EndTime()) - static_cast<double>(ServerSeconds());
}

Ref<SLGUnitData> GetOwnCity() { return GetSLGUnitById(gSLGData.selfUnitId.value_or(0)); }

// Off the map it is as it was there.
Ref<SLGUnitData> GetOwnCityAnywhere() {
  const auto city = GetOwnCity();
  return city ? city : gSLGData.leftCity;
}

std::int64_t GetShieldSeconds(std::int64_t itemId) {
  const auto item = GetItemById(itemId);
  return item ? item->intValue("item_para3") : 0;
}

// Off the map the server may not tell of a new shield.
void NoteShield(std::int64_t itemId) {
  const auto city = GetOwnCityAnywhere();
  const std::int64_t seconds = GetShieldSeconds(itemId);
  if (!city || !city->city || GetShieldLeft(city) >= static_cast<double>(seconds)) return;
  city->city->protecting = ServerTiming{ServerMilliseconds(), seconds};
}

std::string DescribeShieldTime(std::int64_t itemId) {
  const std::int64_t seconds = GetShieldSeconds(itemId);
  std::string text =
      seconds >= kDay ? ToText(seconds / kDay) + tr("loc_day") : ToText(seconds / kHour) + tr("loc_hour_long");
  text.erase(text.find_last_not_of(' ') + 1);  // the hours' text ends with a space, for minutes to follow
  return text;
}

}  // namespace

void OpenSLGBattleCoverTip(const SLGMarchOrder& order, std::function<void()> callback) {
  if (!order.unit) return;
  if (order.attackType == SLGAtkType::rally && !TryOpenAsMember()) return;
  const auto openTeams = [order, callback = std::move(callback)] {
    OpenWindow(order);
    if (callback) callback();
  };
  if (!AsksForShields(order)) return openTeams();
  if (GetShieldLeft(order.unit) > 0) {
    WarnKey("loc_kvk_protect_cannot_attack");
  } else if (GetShieldLeft(GetOwnCity()) > 0) {
    AskToConfirm(tr("loc_kvk_attack_lose_protect"), openTeams);
  } else {
    openTeams();
  }
}

void UserCoverItem(std::int64_t itemId, std::int64_t itemNum) {
  const auto use = [itemId] { RequestUseItem(itemId, 1, {}, false, [itemId] { NoteShield(itemId); }); };
  if (itemNum <= 0) {
    RequestBuyItemByCfg(itemId, 1);
  } else if (GetShieldLeft(GetOwnCityAnywhere()) >= 0) {  // its last second counts
    AskToConfirm(tr("loc_function_hq_protect_confirm", {DescribeShieldTime(itemId)}), use);
  } else {
    use();
  }
}
