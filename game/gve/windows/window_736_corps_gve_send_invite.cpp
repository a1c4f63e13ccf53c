/*
 * Lets the player type an invitation and hands the text to the callback given at opening.
 * OnOpenWindow stores that callback and empties the box, the box's events keep the hint and the
 * counter up to date, and Send checks the length before closing. An empty box stands for the
 * default words throughout.
 */
#include "game/gve/windows/window_736_corps_gve_send_invite.h"

#include "game/common/controls/edit_box.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "host/platform.h"
#include "host/ui/node.h"

namespace {

constexpr int InviteMaxLength = 100;

int GetWidth(const std::string& text) { return GetStringCharCount(text).width; }

class Window_Corps_GVE_Send_Invite : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_common_restrictions_inputbox.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_h3o_make_team"));
    root->At("cancel_btn/btn_label")->setString(tr("loc_cancel"));
    root->At("confirm_btn/btn_label")->setString(tr("loc_confirm"));
    root->At("desc_label")->setString(tr("loc_h3o_team_words_default"));
    // The hint makes room as soon as typing begins and returns only if the box is left empty.
    box_ = CreateEditBox(
        *this, root->At("board_node"), root->At("number_label"),
        {.maxLength = InviteMaxLength,
         .began = [this] { root->At("desc_label")->setVisible(false); },
         .changed = [this] { ShowCount(); },
         .ended = [this] { root->At("desc_label")->setVisible(GetWidth(box_->getString()) == 0); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi" || button->buttonType() == "quxiao") GoBack();
      if (button->buttonType() == "confirm") Send();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<RallyInviteTextParam>(param);
    box_->setString("");
    root->At("desc_label")->setVisible(true);
    ShowCount();
    root->playAnimation("Push");
  }

 private:
  // The counter and Send both use this, so an empty box is counted with the length of the default
  // words that would be sent.
  std::string GetText() const {
    const std::string typed = box_->getString();
    return GetWidth(typed) == 0 ? tr("loc_h3o_team_words_default") : typed;
  }

  void ShowCount() { root->At("number_label")->setString(ToText(GetWidth(GetText())) + "/" + ToText(InviteMaxLength)); }

  void Send() {
    const std::string text = GetText();
    // A width of exactly 100 is accepted and 101 is refused, leaving the window open.
    if (GetWidth(text) > InviteMaxLength) {
      return GlobleFunc.ShowWarningMessageOnMessageLayer(tr("loc_h3o_team_words_too_long"), true);
    }
    // Callback and text are captured by value, so they do not depend on the window's fields while
    // it closes.
    CloseAfter([callback = param_.callback, text] {
      if (callback) callback(text);
    });
  }

  RallyInviteTextParam param_;
  Ref<EditBox> box_;
};

const RegisterWindow<Window_Corps_GVE_Send_Invite> kInvite(RallyInviteTextParam::kWindow);

}  // namespace
