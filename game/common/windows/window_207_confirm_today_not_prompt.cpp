/*
 * Asks a question with a tick box and hands the state of the tick to onOK. Each opening copies the
 * parameter into param_ and clears notToday_; a tap on the box flips it and redraws it, and the
 * window stays open. The other three buttons close the window, each with a callback of its own.
 */
#include "game/common/windows/window_207_confirm_today_not_prompt.h"

#include "game/common/flip_x.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"

namespace {

class WindowConfirmTodayNotPrompt : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_prompt_again.ani", Size{366, 248});
    root->At("replace_label")->SetRightToLeft(Is_FlipX);
    root->OnClick([this](const Ref<Node>& button) { OnClick(button->buttonType()); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<DailyConfirmParam>(param);
    notToday_ = false;
    root->At("title/title_label")->setString(param_.title.empty() ? tr("loc_title_tips") : param_.title);
    root->At("replace_label")->setString(param_.content);
    root->At("tips_label")->setString(tr("loc_dont_warning_agian"));
    root->At("cancel_btn/btn_label1")->setString(tr("loc_cancel"));
    root->At("confirm_btn/btn_label1")->setString(param_.okStr.empty() ? tr("loc_confirm") : param_.okStr);
    DrawTick();
    root->playAnimation("Push");
    NodeFlipXAdaptation(root->At("replace_label"));  // its writing mirrors it; its alignment stays
  }

  bool OnDoEvent(const Event& event) override {
    // A copy, so that the handler outlives a change of param_ while it runs.
    const auto onEvent = param_.onEvent;
    return onEvent ? onEvent(*this, event) : true;
  }

 private:
  void OnClick(const std::string& type) {
    // The answer may open this window again and overwrite param_; the copy keeps the callbacks
    // intact.
    const DailyConfirmParam param = param_;
    if (type == "xuanze") {
      notToday_ = !notToday_;
      DrawTick();
    }
    if (type == "confirm") {
      // Captures by reference, so it has to run before OnClick returns.
      CloseAfter([&] {
        if (param.onOK) param.onOK(notToday_);
      });
    }
    if (type == "quxiao") CloseAfter(param.onCancel);
    if (type == "guanbi") CloseAfter(param.onQuit);
  }

  void DrawTick() {
    const Ref<Node> tick = root->At("tick_anim");
    tick->setSkin(notToday_ ? "activation" : "not_activation");
    if (notToday_) tick->playLoop("Push");
  }

  DailyConfirmParam param_;
  bool notToday_ = false;
};

const RegisterWindow<WindowConfirmTodayNotPrompt> kConfirmTodayNotPrompt(DailyConfirmParam::kWindow);

}  // namespace
