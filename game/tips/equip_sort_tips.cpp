#include "game/tips/equip_sort_tips.h"

#include <utility>

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/utils.h"
#include "game/common/windows/window_202_floating_window.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

constexpr int kAll = 1, kSorts = 4;

}  // namespace

std::string GetEquipSortName(int sortIdx) {
  return tr(sortIdx == kAll ? "loc_hero_equipment_type" : "loc_hero_equipment_type_" + ToText(sortIdx - 1));
}

bool PassesEquipSort(const ConfigRow& equipCfg, int sortIdx) {
  return sortIdx == kAll || equipCfg.intValue("type") + 1 == sortIdx;
}

void ShowEquipSortTips(const Ref<Node>& place, std::function<void(int sortIdx)> choose) {
  const Ref<Node> pullDown = Node::createNodeFromFile("btn_sort_pulldown_ui_prop_equip.ani");
  for (int sort = 1; sort <= kSorts; ++sort) {
    pullDown->At("sort_btn" + ToText(sort) + "/sort_label")->setString(GetEquipSortName(sort));
  }
  pullDown->OnClick([choose = std::move(choose)](const Ref<Node>& button) {
    if (button->buttonType() != "sort") return;
    choose(GetButtonNumber(*button));
    EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_close_floating_window);
  });
  OpenWindow(202, FloatingWindowParam{.node = pullDown, .position = place->convertToWorldSpace({0, 0})});
}
