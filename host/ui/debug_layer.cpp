/*
 * Shows a menu of nested groups as a list whose content comes from the script handler. groups_ is
 * the stack of opened groups, and its last element decides what the list asks for. Opening a group
 * or going back changes the stack and then refreshes the list, which fetches entries_ anew and has
 * ShowRow fill the rows from them.
 */
#include "host/ui/debug_layer.h"

#include <vector>

#include "host/call.h"
#include "host/enums.h"
#include "host/script_handler.h"
#include "host/ui/scroll_slider.h"

namespace host {

bool showsFrameStatistics = true;

namespace {

constexpr int kTopGroup = -1;
constexpr double kRowHeight = 40;

class DebugLayer : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(20);
    SetNeedMask(true);
    LoadLayout("debug_layer.ani");
    list_ = GUIScrollSlider::create();
    list_->setContentSize(GetScreenSize());
    // Besides counting, this loads entries_, which ShowRow and the taps index, so it has to run
    // before them.
    list_->callbackItemsCountForSlider = [this] {
      entries_ = Ask("debug groups", GameScriptHandler.callbackDebugGroups, {}, groups_.back());
      return static_cast<int>(entries_.size());
    };
    list_->callbackItemHeightForPrototype = [](int) { return kRowHeight; };
    list_->callbackCreateItemForPrototype = [](int) { return createNodeFromFile("debug_row.ani"); };
    list_->callbackSliderUpdate = [this](const Ref<GUIScrollSlider>&, int index, const Ref<Node>& row) {
      ShowRow(index, row);
    };
    root->At("list")->addChild(list_);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") return GoBack();
      // A row without a handler from the layer.
      for (Ref<Node> node = button; node; node = node->getParent()) {
        // Climbs from the tapped node to the row, the list's direct child, whose tag is the
        // entry's index from ShowRow.
        if (node->getParent() == list_) return OpenGroup(entries_.at(node->getTag()));
      }
    });
  }

  void OnOpenWindow(const WindowParam&) override {
    setVisible(true);  // its own switch hides the interface, and only that switch brings it back
    list_->refresh(true);
  }

  bool OnDoEvent(const Event& event) override {
    // Calls the base directly, to close from any depth instead of going up one group.
    if (event.GetEvent() == EVENT_TYPE::e_event_debug_close) WindowBase::GoBack();
    return true;
  }

  void GoBack() override {
    // The top group is never popped, so groups_.back() stays valid.
    if (groups_.size() == 1) return WindowBase::GoBack();
    groups_.pop_back();
    list_->refresh(true);
  }

 private:
  void OpenGroup(const DebugMenuEntry& entry) {
    if (entry.itemType != 0) return;
    // Copied first, because entry refers into entries_, which the refresh replaces.
    const int group = entry.data;
    Tell("debug menu click", GameScriptHandler.callbackDebugMenuClick, group);
    groups_.push_back(group);
    list_->refresh(true);
  }

  void ShowRow(int index, const Ref<Node>& row) {
    row->setTag(index);
    Tell("debug menu row", GameScriptHandler.callbackDebugMenuUpdate, list_, row, groups_.back(), index);
    const DebugMenuEntry& entry = entries_.at(index);
    if (entry.itemType == 0) row->At("button1/button/label")->setString(entry.dataStr);
    // Read after the handler has had the row, as it may have switched the animation. Visibility is
    // set both ways, so a reused row keeps nothing from its previous entry.
    const bool info = row->getCurrentAnimation() == "Info";
    row->At("title")->setVisible(info);
    row->At("info")->setVisible(info);
    row->At("button2")->setVisible(info);
    row->At("button1/button/info")->setVisible(row->getCurrentAnimation() == "ButtonWithInfo");
  }

  Ref<GUIScrollSlider> list_;
  std::vector<int> groups_{kTopGroup};  // the way to the current one
  std::vector<DebugMenuEntry> entries_;
};

}  // namespace

Ref<WindowBase> CreateDebugLayer() { return MakeRef<DebugLayer>(); }

}  // namespace host
