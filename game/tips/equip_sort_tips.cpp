/*
 * Names the choices of a filter by equipment type, offers them in a pull-down menu and tests
 * equipment rows against the one chosen.
 */
#include "game/tips/equip_sort_tips.h"

#include <utility>

#include "game/common/controls/pull_down.h"
#include "game/common/localization.h"
#include "host/config_table.h"

namespace {

constexpr int kAll = 1, kSorts = 4;

}  // namespace

std::string GetEquipSortName(int sortIdx) {
  return tr(sortIdx == kAll ? "loc_hero_equipment_type" : "loc_hero_equipment_type_" + ToText(sortIdx - 1));
}

bool PassesEquipSort(const ConfigRow& equipCfg, int sortIdx) {
  // Choice n stands for type n - 1, so type 2 passes only choices 1 and 3.
  return sortIdx == kAll || equipCfg.intValue("type") + 1 == sortIdx;
}

void ShowEquipSortTips(const Ref<Node>& place, std::function<void(int sortIdx)> choose) {
  PullDownParam menu{.file = "btn_sort_pulldown_ui_prop_equip.ani", .choose = std::move(choose)};
  for (int sort = 1; sort <= kSorts; ++sort) menu.names.push_back(GetEquipSortName(sort));
  ShowPullDown(place, menu);
}
