/*
 * Shows the result of composing elite components: the items spent in one row and the items gained
 * in another. Both rows come from the window parameter and are built by ShowItems on opening, so
 * the window keeps no state of its own. Either of its two buttons just closes it.
 */
#include "game/elite_army/windows/window_524_elite_army_compose.h"

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/elite_component_icons.h"

namespace {

// The extent of a cell along the scroll direction. The centring below relies on it as well.
constexpr double kCell = 45;

class WindowEliteArmyCompose : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_elite_assembly_area_module_synthesis.ani", Size{290, 200});
    root->At("title/title_label")->setString(tr("loc_elite_comp_synthesis_result"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_confirm"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi" || button->buttonType() == "queren") GoBack();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto result = ReadParam<EliteComposeResultParam>(param);
    ShowItems(root->At("slider1"), result->costItems);
    ShowItems(root->At("slider2"), result->gainedItems);
  }

 private:
  // Few items stand in the middle.
  static void ShowItems(const Ref<Node>& area, const std::map<std::int64_t, std::int64_t>& items) {
    // The list needs access by index, which a map doesn't offer. The callbacks hold copies of this
    // vector, so they don't depend on the parameter's maps staying alive.
    const std::vector<std::pair<std::int64_t, std::int64_t>> entries(items.begin(), items.end());
    const auto list = ShowList(
        area,
        {.count = [entries] { return Count(entries); },
         .file = "btn_elite_assembly_area_module_scaling9.ani",
         .heights = {kCell},
         .show =
             [entries](int index, const Ref<Node>& cell) {
               const auto& [itemId, count] = entries[index];
               ShowEliteComponentItemIcon(cell, {.itemId = itemId});
               cell->At("number_label")->setString("{C=#FFFFFF}" + ToText(count));
             },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    // In an area 250 wide, three items leave 250 - 135 = 115 free, so the list moves right by 57.5
    // and doesn't scroll. Six items need 270, so it starts at 0 and scrolls.
    const double free = area->getContentSize().width - Count(entries) * kCell;
    list->setScrollEnabled(free < 0);
    list->setPositionX(free > 0 ? free / 2 : 0);
  }
};

const RegisterWindow<WindowEliteArmyCompose> kEliteCompose(EliteComposeResultParam::kWindow);

}  // namespace
