/*
 * Lists the jump targets found for a source's type and id, and follows the one that the player
 * picks. Opening the window fills entries_, which the list's callbacks then read by index, so a
 * change to the vector needs a refresh of the list.
 */
#include "game/guide/windows/window_955_source_jump.h"

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/guide/jump_func.h"
#include "host/config_table.h"

namespace {

class WindowSourceJump : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("source_jump_ui.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_title_tips"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(entries_); },
         .file = "source_jump_item.ani",
         .show = [this](int index, const Ref<Node>& row) { ShowEntry(index, row); },
         .click = [this](int index, const Ref<Node>&) { GoTo(index); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto source = ReadParam<SourceJumpParam>(param);
    entries_ = GetJumpRebuildByType(source->cfgType, source->id);
    list_->refresh(true);
  }

 private:
  void ShowEntry(int index, const Ref<Node>& row) {
    const SourceJumpEntry& entry = entries_[index];
    const auto cfg = GetJumpCfg(entry.gotoType);
    // A target without a config row still keeps its place in the list, with an empty name, so that
    // the row indexes go on matching entries_.
    row->At("name_label")->setString(cfg ? tr(cfg->strValue("name")) : "");
    row->At("recommend")->setVisible(entry.recommendType == 1);
    row->At("recommend/recommend_label")->setString(tr("loc_recommend"));
    SetButtonText(ButtonAt(row, "goto"), tr("loc_task_button_goto"));
  }

  void GoTo(int index) {
    // Copied before GoBack, which closes this window: from then on the jump must not depend on
    // entries_.
    const std::int64_t jumpId = entries_[index].gotoType;
    GoBack();
    JumpToManager(jumpId);
  }

  Ref<GUIScrollSlider> list_;
  std::vector<SourceJumpEntry> entries_;
};

const RegisterWindow<WindowSourceJump> kSourceJump(SourceJumpParam::kWindow);

}  // namespace
