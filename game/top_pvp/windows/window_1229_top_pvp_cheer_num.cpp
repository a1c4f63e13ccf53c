/*
 * Asks for a number of cheer coins, by buttons or by typing, and sends it as a stake. Both ways
 * write amount_, ShowAmount copies it back into the box, and Confirm sends amount_ rather than the
 * text. The bound max_ is worked out on opening and stays fixed until the window is opened again.
 */
#include "game/top_pvp/windows/window_1229_top_pvp_cheer_num.h"

#include <algorithm>

#include "game/common/controls/edit_box.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/icons/player_head.h"
#include "game/items/price.h"
#include "game/top_pvp/data_top_pvp.h"

namespace {

class WindowTopPvpCheerNum : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_chiefcommander_cheercoin.ani", Size{533, 336});
    root->At("title/title_label")->setString(tr("loc_toparena_cheer1"));
    root->At("desc_label")->setString(tr("loc_toparena_cheer11"));
    root->At("minus_btn")->OnClick([this](const Ref<Node>&) { UpdateNum(-kCheerStep); });
    root->At("plus_btn")->OnClick([this](const Ref<Node>&) { UpdateNum(kCheerStep); });
    const Ref<Node> most = root->At("max_btn"), confirm = root->At("confirm_btn");
    SetButtonText(most, tr("loc_bag_max"));
    // A difference of max_ makes UpdateNum go straight to the maximum, whatever the amount was.
    most->OnClick([this](const Ref<Node>&) { UpdateNum(max_); });
    SetButtonText(confirm, tr("loc_toparena_cheer5"));
    confirm->OnClick([this](const Ref<Node>&) { Confirm(); });
    const Ref<Node> label = root->At("number_label");
    label->setVisible(false);
    // Typing changes amount_ but leaves the text alone, so it is not rewritten under the player's
    // fingers; the held amount appears on return. With max_ at 500, typing 900 stores 500. Text
    // that gives no number counts as 1, or as 0 when max_ is 0.
    box_ = CreateEditBox(
        *this, MakeBoxArea(label), label,
        {.maxLength = 12,
         .keyboard = kNumberKeyboard,
         .changed =
             [this] { amount_ = std::clamp<std::int64_t>(ToWholeNumber(box_->getString()).value_or(1), 0, max_); },
         .returned = [this] { ShowAmount(); }});
    box_->setHAlignment(1);
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TopPvpCheerNumParam>(param);
    // Rounded down to whole steps: if a step were 100, 250 coins would allow 200, and 99 would
    // allow 0.
    max_ = GetItemNum(kCheerCoin) / kCheerStep * kCheerStep;
    amount_ = std::min<std::int64_t>(max_, kCheerStep);
    // Without a player the head and name are left as they are, and Confirm sends nothing.
    if (param_.player.player) {
      UpdatePlayerHead(root->At("player_head_anim"), *param_.player.player);
      root->At("name_label")->setString(param_.player.player->name);
    }
    ShowAmount();
  }

 private:
  // The box takes the label's place.
  static Ref<Node> MakeBoxArea(const Ref<Node>& label) {
    const Ref<Node> area = Node::create();
    area->setName("stake_box");
    area->setContentSize({80, 20});
    area->setAnchorPoint(label->getAnchorPoint());
    area->setPosition(label->getPosition());
    label->getParent()->addChild(area);
    return area;
  }

  void ShowAmount() { box_->setString(ToText(amount_)); }

  void UpdateNum(std::int64_t diff) {
    // The buttons never go below one step unless max_ is 0. The inner min keeps the lower bound
    // from passing the upper one, which std::clamp requires. With a step of 100 and max_ 500,
    // minus at 100 stays at 100 and plus at 450 gives 500.
    amount_ =
        diff >= max_ ? max_ : std::clamp<std::int64_t>(amount_ + diff, std::min<std::int64_t>(kCheerStep, max_), max_);
    ShowAmount();
  }

  void Confirm() {
    if (amount_ <= 0 || !param_.player.player) return;
    // The stake is captured as sent, since amount_ may change before the answer comes. Pay stands
    // outside WhileOpen so that the coins are deducted whatever has become of the window; only the
    // closing depends on it.
    RequestTopPvpCheer1(param_.address, param_.player.player->playerId, amount_,
                        [stake = amount_, close = WhileOpen([this] { GoBack(); })] {
                          Pay({.items = {{kCheerCoin, stake}}});
                          close();
                        });
  }

  TopPvpCheerNumParam param_;
  std::int64_t amount_ = 0, max_ = 0;
  Ref<EditBox> box_;
};

const RegisterWindow<WindowTopPvpCheerNum> kCheerNum(TopPvpCheerNumParam::kWindow);

}  // namespace
