#include "game/top_pvp/windows/window_1229_top_pvp_cheer_num.h"

#include <algorithm>

#include "game/common/controls/edit_box.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/icons/player_head.h"
#include "game/items/price.h"
#include "game/top_pvp/windows/cheer_coins.h"

namespace {

class WindowTopPvpCheerNum : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_chiefcommander_cheercoin.ani", Size{533, 336});
    root->At("title/title_label")->setString(tr("loc_toparena_cheer1"));
    root->At("max_anim/btn_label")->setString(tr("loc_bag_max"));
    root->At("confirm_anim/btn_label")->setString(tr("loc_toparena_cheer5"));
    root->At("desc_label")->setString(tr("loc_toparena_cheer11"));
    box_ = CreateEditBox(
        *this, root->At("number_area"), root->At("number_label"),
        {.maxLength = 12,
         .changed =
             [this] { amount_ = std::clamp<std::int64_t>(ToWholeNumber(box_->getString()).value_or(1), 0, max_); },
         .returned = [this] { ShowAmount(); }});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "jian") UpdateNum(-kCheerStep);
      if (type == "jia") UpdateNum(kCheerStep);
      if (type == "max") UpdateNum(max_);
      if (type == "queren") Confirm();
    });
  }

  int OnGetWindowType() const override { return 1229; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TopPvpCheerNumParam>(param);
    max_ = GetItemNum(kCheerCoin) / kCheerStep * kCheerStep;
    amount_ = std::min<std::int64_t>(max_, kCheerStep);
    if (param_.player.player) {
      UpdatePlayerHead(root->At("player_head_anim"), *param_.player.player);
      root->At("name_label")->setString(param_.player.player->name);
    }
    ShowAmount();
  }

 private:
  void ShowAmount() { box_->setString(ToText(amount_)); }

  void UpdateNum(std::int64_t diff) {
    amount_ =
        diff >= max_ ? max_ : std::clamp<std::int64_t>(amount_ + diff, std::min<std::int64_t>(kCheerStep, max_), max_);
    ShowAmount();
  }

  void Confirm() {
    if (amount_ <= 0 || !param_.player.player) return;
    RequestTopPvpCheer1(param_.address, param_.player.player->playerId, amount_,
                        [stake = amount_, close = WhileOpen([this] { GoBack(); })]() mutable {
                          Pay({.items = {{kCheerCoin, stake}}});
                          close();
                        });
  }

  TopPvpCheerNumParam param_;
  std::int64_t amount_ = 0, max_ = 0;
  Ref<EditBox> box_;
};

const RegisterWindow<WindowTopPvpCheerNum> kCheerNum(1229);

}  // namespace
