/*
 * A popup in which the player types a text that the caller receives through a callback. InitUI
 * builds the edit box once and must run before OnOpenWindow, which fills the window from a
 * TextInputParam on each opening. Edit events then update the length and block closing while he
 * types, and the buttons report back through the param's callbacks.
 */
#include "game/common/window_222_custom_input.h"

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/startup/window_factory.h"
#include "host/widgets.h"

namespace {

class WindowCustomInput : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_common_restrictions_inputbox.ani", Size{366, 248});
    const Ref<Node> board = root->At("board_node"), style = root->At("number_label");
    const Size size = board->getContentSize();
    box_ = EditBox::create(size);
    box_->setPosition(size.width / 2, size.height / 2);
    box_->setFontName(style->getFontName());
    box_->setFontSize(style->getFontSize());
    box_->setTextColor(style->getTextColor());
    // Holds only until OnOpenWindow sets the caller's own limit.
    box_->setMaxLength(100);
    board->addChild(box_);
    box_->callbackEdit = [this](EditBoxEvent event, const Ref<EditBox>&) { OnEdit(event); };
    root->OnClick([this](const Ref<Node>& button) { OnClick(button->buttonType()); });
  }

  int OnGetWindowType() const override { return 222; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The opener has to pass a TextInputParam, since the result is dereferenced unchecked. The
    // copy serves the later clicks and length updates.
    param_ = *ReadParam<TextInputParam>(param);
    box_->setText("");
    box_->setMaxLength(param_.maxLength);
    const Ref<Node> hint = root->At("desc_label");
    hint->setString(param_.defaultText);
    hint->setVisible(true);
    root->playAnimation("Push");
    root->setSkin(param_.skin);
    root->At("title/title_label")->setString(param_.title);
    root->At("confirm_btn/btn_label")->setString(param_.confirmText.empty() ? tr("loc_confirm") : param_.confirmText);
    root->At("cancel_btn/btn_label")->setString(param_.cancelText.empty() ? tr("loc_cancel") : param_.cancelText);
    ShowLength();
  }

  bool OnDoEvent(const Event& event) override {
    // Lets the caller close the window from outside, for instance once it has accepted the text.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_close_input_window) GoBack();
    return WindowBase::OnDoEvent(event);
  }

 private:
  // In display cells, not characters: two East Asian characters count as 4.
  int GetWidth() const { return GetStringCharCount(box_->getText()).width; }

  void ShowLength() { root->At("number_label")->setString(ToText(GetWidth()) + "/" + ToText(param_.maxLength)); }

  void OnEdit(EditBoxEvent event) {
    switch (event) {
      case EditBoxEvent::Began:
        // Cancels the timer of a Return just before, which would otherwise make the window
        // closeable again in the midst of typing.
        unschedule("closeable");
        root->At("desc_label")->setVisible(false);
        SetCloseableMask(false);
        break;
      case EditBoxEvent::Changed: ShowLength(); break;
      case EditBoxEvent::Return:
        ShowLength();
        // For a tenth of a second after typing ends, a tap on the mask still doesn't close the
        // window. The hint comes back only if the box is empty.
        scheduleOnce(
            [this] {
              SetCloseableMask(true);
              root->At("desc_label")->setVisible(GetWidth() == 0);
            },
            0.1, "closeable");
        break;
    }
  }

  void OnClick(const std::string& type) {
    // A callback may open this window anew and overwrite param_; the copy keeps the running
    // function alive.
    const TextInputParam param = param_;
    if (type == "guanbi") {
      GoBack();
    } else if (type == "quxiao") {
      if (param.cancelCallback) param.cancelCallback();
      GoBack();
    } else if (type == "confirm" && param.confirmCallback) {
      param.confirmCallback(box_->getText());
    }
  }

  TextInputParam param_;
  Ref<EditBox> box_;
};

// Registers the class during static initialisation; the number must match OnGetWindowType.
const RegisterWindow<WindowCustomInput> kCustomInput(222);

}  // namespace
