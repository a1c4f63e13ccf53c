/*
 * Filters equipment by type through one numbering that the test, the labels and the pull-down
 * share, so the number of a clicked button can go to the caller and from there into the test
 * unchanged.
 */
#include "game/equip/windows/equip_type_filter.h"

#include <utility>

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/utils.h"
#include "game/common/windows/window_202_floating_window.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/ui/window.h"

bool PassesEquipTypeFilter(const ConfigRow& equipCfg, int filter) {
  // Type 2 passes for filter 3, since 2 + 1 == 3.
  return filter == 1 || equipCfg.intValue("type") + 1 == filter;
}

std::string GetEquipTypeFilterName(int filter) {
  return tr(filter == 1 ? "loc_hero_equipment_type" : "loc_hero_equipment_type_" + ToText(filter - 1));
}

void ShowEquipTypeFilter(const Ref<Node>& align, std::function<void(int filter)> choose) {
  constexpr int kFilters = 4;
  const Ref<Node> pullDown = Node::createNodeFromFile("btn_sort_pulldown_ui_prop_equip.ani");
  for (int filter = 1; filter <= kFilters; ++filter) {
    pullDown->At("sort_btn" + ToText(filter) + "/sort_label")->setString(GetEquipTypeFilterName(filter));
  }
  // The handler runs after this function has returned, so it takes choose over instead of holding
  // a reference.
  pullDown->OnClick([choose = std::move(choose)](const Ref<Node>& button) {
    if (button->buttonType() != "sort") return;
    choose(GetButtonNumber(*button));
    EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_close_floating_window);
  });
  OpenWindow(202, FloatingWindowParam{.node = pullDown, .position = align->convertToWorldSpace({0, 0})});
}
