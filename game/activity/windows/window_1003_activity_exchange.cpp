// The player types a gift code and trades it for a reward.
#include "game/common/controls/edit_box.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/items/items.h"
#include "host/ui/window.h"

namespace {

// The edit box is made once in InitUI and emptied at each opening, so a code typed earlier doesn't
// come back.
class WindowActivityExchange : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_redeem_code.ani");
    root->At("title/title_label")->setString(tr("loc_giftcard_button"));
    root->At("desc_label")->setString(tr("loc_giftcard_info"));
    SetButtonText(ButtonAt(root, "confirm"), tr("loc_giftcard_button"));
    // This label lends the edit box its style and is itself hidden, or its own text would show
    // beneath the typed code.
    const Ref<Node> style = root->At("info_label");
    style->setVisible(false);
    box_ = CreateEditBox(*this, root->At("input_bg"), style, {.maxLength = 20});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "confirm") Exchange();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    box_->setText("");
  }

 private:
  void Exchange() {
    // An empty box sends no request and repeats the window's instructions as a warning. Otherwise
    // the window stays open until the request runs its callback.
    if (box_->getText().empty()) return WarnKey("loc_giftcard_info");
    RequestExchangeReward(box_->getText(), WhileOpen([this] { GoBack(); }));
  }

  Ref<EditBox> box_;
};

const RegisterWindow<WindowActivityExchange> kActivityExchange(1003);

}  // namespace
