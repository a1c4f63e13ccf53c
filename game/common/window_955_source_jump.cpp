/*
 * Shows a scrolling list of jumps for one config type and ID, and carries out the one that the
 * player picks. InitUI builds the layout and the slider; OnOpenWindow then fills entries_, which
 * the slider's callbacks read. A row's index travels in the tag of its button and so leads the
 * click back to its entry.
 */
#include "game/common/window_955_source_jump.h"

#include "game/common/jump_func.h"
#include "game/common/localization.h"
#include "game/startup/window_factory.h"
#include "host/config_table.h"
#include "host/scroll_slider.h"

namespace {

class WindowSourceJump : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(1);
    AlignCenter();
    SetCloseableMask(true);
    SetClickBoundBoxSizeCenter({366, 248});
    root = Node::createNodeFromFile("source_jump_ui.ani");
    addChild(root);
    root->At("title/title_label")->setString(tr("loc_title_tips"));
    CreateList();
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      if (event != YXButtonEventClick) return;
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "goto") GoTo(button->getTag());
    };
  }

  int OnGetWindowType() const override { return 955; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto source = ReadParam<SourceJumpParam>(param);
    entries_ = GetJumpRebuildByType(source->cfgType, source->id);
    // The callbacks look into entries_ when they are called, so the new entries must be in place
    // before the refresh.
    list_->refresh(true);
  }

 private:
  void CreateList() {
    const Ref<Node> area = root->At("slider");
    list_ = GUIScrollSlider::create();
    list_->setAnchorPoint({0, 0});
    list_->setContentSize(area->getContentSize());
    list_->callbackItemsCountForSlider = [this] { return static_cast<int>(entries_.size()); };
    list_->callbackItemHeightForPrototype = [](int) { return 40; };
    list_->callbackCreateItemForPrototype = [](int) { return createNodeFromFile("source_jump_item.ani"); };
    list_->callbackSliderUpdate = [this](const Ref<GUIScrollSlider>&, int index, const Ref<Node>& item) {
      const SourceJumpEntry& entry = entries_[index];
      const auto cfg = GetJumpCfg(entry.gotoType);
      // A jump without a config row gets a blank name but keeps its row, so that row numbers and
      // entries_ still match.
      item->At("name_label")->setString(cfg ? tr(cfg->strValue("name")) : "");
      item->At("recommend")->setVisible(entry.recommendType == 1);
      item->At("recommend/recommend_label")->setString(tr("loc_recommend"));
      item->At("goto_btn")->setTag(index);
      item->At("goto_btn/btn_label")->setString(tr("loc_task_button_goto"));
    };
    area->addChild(list_);
  }

  void GoTo(int index) {
    // The index is a node's tag, hence the check: with 3 entries, 0 to 2 pass.
    if (index < 0 || index >= static_cast<int>(entries_.size())) return;
    // Copied before GoBack, so that the jump needs nothing from a window that is closing.
    const std::int64_t jumpId = entries_[index].gotoType;
    GoBack();
    JumpToManager(jumpId);
  }

  Ref<GUIScrollSlider> list_;
  std::vector<SourceJumpEntry> entries_;
};

const RegisterWindow<WindowSourceJump> kSourceJump(955);

}  // namespace
