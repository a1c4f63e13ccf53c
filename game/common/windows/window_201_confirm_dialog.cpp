// The confirm dialog: the layer's one yes/no question. Window 221 is the same with its text in a scroll area, for texts
// that may be long.
#include "game/common/windows/window_201_confirm_dialog.h"

#include <utility>

#include "game/common/controls/scroll_text.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"

namespace {

class WindowConfirmDialog : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(11);
    AlignCenter();
    SetNeedMask(true);
    SetCloseableMask(true);
    SetClickBoundBoxSizeCenter({366, 248});
    LoadLayout(LayoutFile());
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const ConfirmDialogParam before = std::exchange(param_, *ReadParam<ConfirmDialogParam>(param));
    SetCloseableMask(!param_.hasOnlyButtons);
    SetAcceptBackKey(!param_.hasOnlyButtons);
    ShowButton(ButtonAt(root, "guanbi"), !param_.hasOnlyButtons);
    root->At("title")->setVisible(true);  // the cross may lie in it
    const std::vector<std::string>& buttons = param_.buttons;
    const std::vector<std::string>& skins = param_.buttonSkins;
    if (buttons.size() >= 1) root->At("confirm_btn/btn_label")->setString(buttons[0]);
    if (buttons.size() >= 2) root->At("cancel_btn/btn_label")->setString(buttons[1]);
    // A button without a skin looks as in the layout, even when an answer has opened the next question in this window.
    root->At("confirm_btn")->setSkin(skins.size() >= 1 ? skins[0] : "");
    root->At("cancel_btn")->setSkin(buttons.size() >= 2 && skins.size() >= 2 ? skins[1] : "");
    root->setSkin("button" + std::to_string(buttons.size()));
    root->At("title/title_label")->setString(param_.title);
    ShowContent(param_.content);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "confirm") {
        Answer(param_.onOK);
      } else if (button->buttonType() == "quxiao" || button->buttonType() == "guanbi") {
        GoBack();
      }
    });
    if (before.onLost) before.onLost();
  }

  bool OnDoEvent(const Event& event) override {
    const auto onEvent = param_.onEvent;
    return onEvent ? onEvent(*this, event) : true;
  }

  void GoBack() override { Answer(param_.onCancel); }

  void OnClose() override {
    if (const auto lost = std::exchange(param_.onLost, {})) lost();
  }

 protected:
  virtual std::string LayoutFile() const { return "confirm_window_common.ani"; }
  virtual void ShowContent(const std::string& content) { root->At("replace_label")->setString(content); }

 private:
  // What the answer does may close the dialog, or ask the next question in it.
  void Answer(const std::function<void()>& chosen) {
    const std::function<void()> answer = chosen;
    param_.onOK = param_.onCancel = param_.onLost = {};
    CloseAfter(answer);
  }

  ConfirmDialogParam param_;
};

class WindowConfirmDialog2 : public WindowConfirmDialog {
 protected:
  std::string LayoutFile() const override { return "confirm_window_common2.ani"; }

  void ShowContent(const std::string& content) override {
    ShowScrollText(root->At("slider"), "confirm_window_common2_word.ani", "word_label", content);
  }
};

// Tells that the diamonds don't suffice. It is opened without a parameter.
class WindowDiamondsShort : public WindowConfirmDialog {
 public:
  void OnOpenWindow(const WindowParam&) override {
    WindowConfirmDialog::OnOpenWindow(WindowParam(ConfirmDialogParam{
        .title = tr("loc_title_tips"), .content = tr("loc_diamond_not_enough"), .buttons = {tr("loc_confirm")}}));
  }
};

const RegisterWindow<WindowConfirmDialog> kConfirmDialog(ConfirmDialogParam::kWindow, kLastingConfirmWindow);
const RegisterWindow<WindowConfirmDialog2> kConfirmDialog2(kScrollingConfirmWindow);
const RegisterWindow<WindowDiamondsShort> kDiamondsShort(934);

}  // namespace

bool CloseWithQuestion(WindowBase& window, const Event& event) {
  if (event.GetEvent() == EVENT_TYPE::e_event_type_close_confirm_dialog) window.GoBack();
  return true;
}

void AskToConfirm(const std::string& question, std::function<void()> onOK, std::function<void()> onCancel) {
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_title_tips"),
      .content = question,
      .buttons = {tr("loc_confirm"), tr("loc_cancel")},
      .onOK = std::move(onOK),
      .onCancel = std::move(onCancel)});
}
