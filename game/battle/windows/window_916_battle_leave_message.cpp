/*
 * Lets the player write a short message and sends it for one battle report. Opening the window
 * puts the earlier text into the box, each change of the box goes to the caller's callback if
 * there is one, and Send checks the text before requesting.
 */
#include "game/battle/windows/window_916_battle_leave_message.h"

#include "game/battle/replays.h"
#include "game/common/controls/edit_box.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "host/ui/node.h"

namespace {

class WindowBattleLeaveMessage : public WindowBase {
 public:
  void InitUI() override {
    constexpr int kMostCharacters = 60;
    InitModal("popup_battle_leave_message.ani");
    root->At("title/title_label")->setString(tr("loc_massage"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_send"));
    box_ = CreateEditBox(*this, root->At("input_bg"), root->At("input_label"),
                         {.maxLength = kMostCharacters, .changed = [this] {
                            if (param_.callback) param_.callback(box_->getText());
                          }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") Send();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<BattleLeaveMessageParam>(param);
    box_->setText(param_.leaveMessage);
  }

 private:
  void Send() {
    const std::string text = box_->getText();
    // Both an empty text and one of spaces alone give npos and end in the warning. Other text is
    // sent as typed, outer spaces included.
    if (text.find_first_not_of(' ') == std::string::npos) {
      return WarnKey("loc_battle_message_empty");
    }
    // GoBack is handed over as a callback, so Send itself doesn't close the window.
    RequestBattleLeaveMessage(param_.pvpType, param_.reportId, text, WhileOpen([this] { GoBack(); }));
  }

  BattleLeaveMessageParam param_;
  Ref<EditBox> box_;
};

const RegisterWindow<WindowBattleLeaveMessage> kLeaveMessage(BattleLeaveMessageParam::kWindow);

}  // namespace
