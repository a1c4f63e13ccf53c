/*
 * Lists the levels of one component slot and marks the fitted one. Opening the window stores the
 * parameter, loads the config rows of the slot, refreshes the list and then scrolls to the fitted
 * level. The row callback reads levels_ and param_, so both must be set before the refresh.
 */
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/elite_army/elite_components.h"
#include "game/elite_army/windows/window_524_elite_army_compose.h"
#include "game/icons/elite_component_icons.h"
#include "host/config_table.h"

namespace {

// The layout has this many pairs of labels, numbered from 1.
constexpr int kAttrs = 2;

class WindowEliteArmyComponentPreview : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_elite_assembly_area_module_preview.ani", Size{290, 200});
    root->At("title/title_label")->setString(tr("loc_elite_comp_preview"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(levels_); },
         .file = "popup_elite_assembly_area_module_preview_res.ani",
         .heights = {48},
         .show = [this](int i, const Ref<Node>& row) { ShowLevel(levels_[i], row); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<EliteComponentPreviewParam>(param);
    levels_ = GetComponentCfgs(param_.componentPos);
    // Comes before the jump, which needs the list to have the rows of this slot.
    list_->refresh(true);
    const auto fitted = std::ranges::find_if(levels_, [this](const auto& row) { return IsFitted(*row); });
    // The index in levels_ is also the row in the list. If no row has the fitted level, the list
    // isn't moved.
    if (fitted != levels_.end()) list_->jumpToRow(static_cast<int>(fitted - levels_.begin()));
  }

 private:
  bool IsFitted(const ConfigRow& row) const { return row.intValue("level") == param_.componentLevel; }

  void ShowLevel(const Ref<ConfigRow>& row, const Ref<Node>& item) const {
    constexpr int kDone = 100;  // the research, in percent
    item->setSkin(IsFitted(*row) ? "select" : "ordinary");
    ShowEliteComponentIcon(item->At("item_anim"), {.componentCfg = row, .level = row->int32Value("level")});
    // Each level is shown with its research complete, whatever the player's own progress is.
    const auto attrs = GetComponentAddAttr(row, kDone);
    for (int i = 0; i < kAttrs; ++i) {
      const Ref<Node> name = item->At("name_label" + ToText(i + 1)), number = item->At("number_label" + ToText(i + 1));
      // Cleared first, so that a level with a single attribute leaves the second pair blank.
      // Attributes after the second aren't shown.
      for (const auto& label : {name, number}) label->setString("");
      if (i < Count(attrs)) ShowComponentAttr(name, number, attrs[i]);
    }
  }

  EliteComponentPreviewParam param_;
  std::vector<Ref<ConfigRow>> levels_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowEliteArmyComponentPreview> kComponentPreview(EliteComponentPreviewParam::kWindow);

}  // namespace
