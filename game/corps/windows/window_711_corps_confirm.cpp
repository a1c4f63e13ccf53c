/*
 * Asks the player to agree to a step and then hands the opener's callback to CloseAfter;
 * cancelling just closes. One window serves three layouts: a dismissal needs a typed word, a new
 * leader has a button with a price, and the rest have a plain confirm button. The window can be
 * opened again for another purpose, so ShowLayout undoes what the last one left behind.
 */
#include "game/corps/windows/window_711_corps_confirm.h"

#include <utility>

#include "game/common/controls/edit_box.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/icons/cost_text.h"
#include "game/player/resources.h"
#include "host/ui/node.h"

namespace {

class Window_Corps_Confirm : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_corps.ani", Size{370, 250});
    SetButtonText(ButtonAt(root, "quxiao"), tr("loc_cancel"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi" || type == "quxiao") GoBack();
      if (type == "confirm") Confirm();
      // The button with the price from ShowCost. Taking the callback out of param_ keeps a second
      // click from running it again.
      if (type == "shiyong") CloseAfter(std::exchange(param_.callback, {}));
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<AllianceConfirmParam>(param);
    unschedule("closeable");
    SetCloseableMask(true);
    root->At("title/title_label")->setString(param_.titleText);
    root->At(IsDismissal() ? "dismiss_label" : "desc_label")->setString(param_.confirmText);
    ShowLayout();
  }

 private:
  bool IsDismissal() const { return param_.confirmType == CORPS_CONFIRM_TYPE::dismissCorps; }

  void ShowLayout() {
    const bool isReplacement = param_.confirmType == CORPS_CONFIRM_TYPE::replaceLeader;
    root->setSkin(IsDismissal() ? "disband_crops" : isReplacement ? "replace_leader" : "promotion_demote_kick");
    const Ref<Node> confirm = ButtonAt(root, "confirm");
    SetButtonText(confirm, tr(IsDismissal() ? "loc_guild_dismiss" : "loc_confirm"));
    // An earlier dismissal may have left the button grey.
    SetButtonLook(confirm, "active");
    // Without this an old box would stay visible in the other layouts, or lie under a new one.
    if (box_) box_->removeFromParent();
    box_.reset();
    if (IsDismissal()) ShowBox();
    if (isReplacement) ShowCost();
  }

  // ---- The word that the player types ----

  void ShowBox() {
    const Ref<Node> prompt = root->At("input_label");
    prompt->setVisible(false);
    box_ = CreateEditBox(*this, root->At("input_bg"), prompt,
                         {.keyboard = kPlainKeyboard, .changed = [this] { UpdateDismissBtnStatus(); }});
    box_->setTextColor(root->At("dismiss_label")->getTextColor());
    box_->setPlaceholderFontColor(0xffffffff);
    // Greys the button at the start, before any typing has called the handler.
    UpdateDismissBtnStatus();
  }

  // The word is the button's own text in the player's language, and it has to match exactly.
  bool IsWordTyped() const { return box_->getText() == tr("loc_guild_dismiss"); }
  void UpdateDismissBtnStatus() { SetButtonLook(ButtonAt(root, "confirm"), IsWordTyped() ? "active" : "grey"); }

  void Confirm() {
    // Grey is only a look and clicks still arrive, so the word is tested again. The warning leaves
    // the window open for another try.
    if (IsDismissal() && !IsWordTyped()) {
      return WarnKey("loc_guild_dismiss_tips");
    }
    CloseAfter(std::exchange(param_.callback, {}));
  }

  // ---- The price of a new leader ----

  void ShowCost() {
    const double cost = GetCorpsConstValue(CORPS_CONST_KEY::leader_replace_cost_diamond).value_or(0);
    // Too few diamonds only colour the price: at a price of 200, 199 shows red and 200 white. The
    // button still works, and Cover decides in ReplaceAbsentLeader.
    const bool isEnough = GetPlayerResource(RESOURCE_CODE::DIAMOND) >= cost;
    SetButtonText(ButtonAt(root, "shiyong"),
                  tr("loc_guild_manage_change") + "{N}{T=" + GetResourcesIconPathByIdx(RESOURCE_CODE::DIAMOND) + "}" +
                      (isEnough ? "{C=#FFFFFF}" : "{C=#FF6D5A}") + ToText(cost));
  }

  AllianceConfirmParam param_;
  Ref<EditBox> box_;  // only while an alliance is to be dissolved
};

const RegisterWindow<Window_Corps_Confirm> kConfirm(AllianceConfirmParam::kWindow);

}  // namespace
