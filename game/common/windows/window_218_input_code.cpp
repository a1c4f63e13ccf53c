/*
 * Asks for a short text and hands it to the opener's callback while closing. InitUI creates the
 * edit box once, and each opening empties it and sets the hint and labels from param_. Submit is
 * the one way to the callback; the close button skips it.
 */
#include "game/common/windows/window_218_input_code.h"

#include "game/common/controls/edit_box.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"

namespace {

class WindowInputCode : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_redeem_code2.ani", Size{290, 200});
    const Ref<Node> style = root->At("input_label");
    // This label only lends its style to the edit box, so its own text is removed.
    style->setString("");
    box_ = CreateEditBox(*this, root->At("input_bg"), style, {.maxLength = 20});
    box_->setTextColor(0x684c2bff);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "confirm") Submit();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<CodeInputParam>(param);
    box_->setText("");
    box_->setPlaceHolder(param_.placeHolder);
    root->playAnimation("Animation");
    root->At("title/title_label")->setString(param_.title.empty() ? tr("loc_intro") : param_.title);
    root->At("confirm_btn/btn_label")->setString(param_.btnName.empty() ? tr("loc_confirm") : param_.btnName);
    ShowScrollText(root->At("slider"), "confirm_window_redeem_code2_word.ani", "desc_label", param_.content);
  }

 private:
  void Submit() {
    const std::string text = box_->getText();
    // With nothing entered the tap has no effect and the window stays open.
    if (GetStringCharCount(text).width == 0) return;
    // The callback is copied, as it may open this window again and replace param_; the text is a
    // reference and has to be used before Submit returns.
    CloseAfter([&text, callback = param_.callback] {
      if (callback) callback(text);
    });
  }

  CodeInputParam param_;
  Ref<EditBox> box_;
};

const RegisterWindow<WindowInputCode> kInputCode(CodeInputParam::kWindow);

}  // namespace
