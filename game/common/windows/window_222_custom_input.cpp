/*
 * Takes a text while showing its width against the limit. The hint is a label of its own, not the
 * box's placeholder: it disappears when editing begins and returns when editing ends with an empty
 * box. The counter follows each change. The window closes by the close and cancel buttons or by an
 * event, while a confirmed text goes to the opener with the window still open.
 */
#include "game/common/windows/window_222_custom_input.h"

#include "game/common/controls/edit_box.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"

namespace {

class WindowCustomInput : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_common_restrictions_inputbox.ani", Size{366, 248});
    box_ = CreateEditBox(
        *this, root->At("board_node"), root->At("number_label"),
        {.maxLength = 100,
         .began = [this] { root->At("desc_label")->setVisible(false); },
         .changed = [this] { ShowLength(); },
         .ended = [this] { root->At("desc_label")->setVisible(GetWidth() == 0); }});
    root->OnClick([this](const Ref<Node>& button) { OnClick(button->buttonType()); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TextInputParam>(param);
    box_->setText("");
    // Replaces the 100 with which InitUI created the box.
    box_->setMaxLength(param_.maxLength);
    const Ref<Node> hint = root->At("desc_label");
    hint->setString(param_.defaultText);
    hint->setVisible(true);
    root->playAnimation("Push");
    root->setSkin(param_.skin);
    root->At("title/title_label")->setString(param_.title);
    root->At("confirm_btn/btn_label")->setString(param_.confirmText.empty() ? tr("loc_confirm") : param_.confirmText);
    root->At("cancel_btn/btn_label")->setString(param_.cancelText.empty() ? tr("loc_cancel") : param_.cancelText);
    // Needs the new param_ and the emptied box: with the default limit it shows "0/100".
    ShowLength();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_close_input_window) GoBack();
    return WindowBase::OnDoEvent(event);
  }

 private:
  int GetWidth() const { return GetStringCharCount(box_->getText()).width; }

  // Width against characters, so the first number can pass the second: 60 characters that count
  // double show as "120/100".
  void ShowLength() { root->At("number_label")->setString(ToText(GetWidth()) + "/" + ToText(param_.maxLength)); }

  void OnClick(const std::string& type) {
    // The callbacks may close or reopen the window, so they are taken from a copy.
    const TextInputParam param = param_;
    if (type == "guanbi") GoBack();
    if (type == "quxiao") CloseAfter(param.cancelCallback);
    if (type == "confirm" && param.confirmCallback) param.confirmCallback(box_->getText());
  }

  TextInputParam param_;
  Ref<EditBox> box_;
};

const RegisterWindow<WindowCustomInput> kCustomInput(TextInputParam::kWindow);

}  // namespace
