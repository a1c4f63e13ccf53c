/*
 * Builds two scrolling lists for a window: a grid of items, six to a row, and a column of sources
 * with a button that leads there. Neither keeps data of its own; number, content and taps go
 * through callbacks into what the window holds. A window that changes its data therefore has to
 * refresh the slider to show it.
 */
#include "game/items/windows/supply_lists.h"

#include <utility>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/icons/item_icon.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

void ShowItem(const SupplyItemView& item, const Ref<Node>& cell) {
  // Suggesting 3 of 8 held gives "3/8". With nothing suggested, the amount is left as
  // UpdateItemIcon has drawn it.
  const bool isSuggested = item.costItemNum > 0;
  UpdateItemIcon(cell, {.row = item.row, .count = item.hasItemNum}, false, isSuggested ? "effects" : "reward");
  if (isSuggested) cell->At("amount")->setString(ToText(item.costItemNum) + "/" + ToText(item.hasItemNum));
}

void ShowSource(const SourceJumpEntry& source, const Ref<Node>& row) {
  const auto cfg = GetJumpCfg(source.gotoType);
  row->At("name_label")->setString(cfg ? tr(cfg->strValue("name")) : "");
  row->At("recommend")->setVisible(source.recommendType == 1);
  row->At("recommend/recommend_label")->setString(tr("loc_recommend"));
  SetButtonText(ButtonAt(row, "qianwang"), tr("loc_task_button_goto"));
}

// The jump is started first, then this window closes, and the event comes last for the windows
// that led here.
void GoTo(WindowBase& window, std::int64_t jumpId) {
  JumpToManager(jumpId);
  window.GoBack();
  PostEvent(EVENT_TYPE::e_event_type_resource_not_enough_close);
}

}  // namespace

Ref<GUIScrollSlider> CreateSupplyList(const Ref<Node>& area, SupplyListParam param) {
  return CreateList(
      area,
      {.count = std::move(param.count),
       .file = "package_prop_line_insufficient_resource.ani",
       .heights = {55},
       .columns = 6,
       .cell = "item",
       .show = [item = std::move(param.item)](int index, const Ref<Node>& cell) { ShowItem(item(index), cell); },
       .click = std::move(param.click)});
}

Ref<GUIScrollSlider> CreateSourceList(WindowBase& window, const Ref<Node>& area,
                                      const std::vector<SourceJumpEntry>& sources) {
  // The callbacks keep references to `window` and `sources`, so both must outlive the slider.
  return CreateList(
      area, {.count = [&sources] { return Count(sources); },
             .file = "path_jump_common_confirm_window.ani",
             .heights = {52},
             .show = [&sources](int index, const Ref<Node>& row) { ShowSource(sources[index], row); },
             .click = [&window, &sources](int index, const Ref<Node>&) { GoTo(window, sources[index].gotoType); }});
}
