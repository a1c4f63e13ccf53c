/*
 * Previews what a reset leaves of a hero and what it gives back, and carries it out. Show fills
 * the card, the refund list and the price; the button then runs ResetHero, which arranges the
 * payment and asks for confirmation first if the hero is tied to a building. SendReset makes the
 * request, and its answer books the payment, shows the returned goods and closes the window.
 */
#include "game/heroes/windows/growth/window_420_hero_reset.h"

#include <vector>

#include "game/building/data_building.h"
#include "game/building/garrison_heroes.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/heroes/hero_growth.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/tips/item_tips.h"
#include "host/net/records.h"

namespace {

class WindowHeroReset : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_reset_preview.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_hero_reset_title"));
    root->At("tips_label")->setString(tr("loc_hero_reset_tips"));
    root->At("preview_label")->setString(tr("loc_hero_reset_preview"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rewards_); },
         .file = "package_prop_line_reset_preview.ani",
         .heights = {48},
         .columns = 4,
         .cell = "item",
         .show =
             [this](int index, const Ref<Node>& cell) {
               UpdateRewardIcon(cell, rewards_[index]);
               cell->setSkin("reward");
             },
         .click = [this](int index, const Ref<Node>& cell) { ShowRewardItemView(cell, rewards_[index]); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") ResetHero();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    heroData_ = GetHeroDataByHeroId(ReadParam<HeroResetParam>(param)->heroId);
    if (!heroData_) return GoBack();
    Show();
  }

 private:
  void Show() {
    ShowCard();
    // The refund has to be collected before the refresh, since the list's callbacks read rewards_.
    UpdateResetRewardData();
    list_->refresh(true);
    price_ = GetHeroResetPrice(heroData_->star);
    // CanPay reads price_, which is therefore set first. At a price of 100, a player with 100
    // diamonds gets the cost text and one with 99 the text for too few. This is only the label;
    // whether the reset can be paid for is settled by Cover on the click.
    SetButtonText(ButtonAt(root, "queren"),
                  price_ <= 0 ? tr("loc_hero_reset_free")
                  : CanPay()  ? tr("loc_hero_reset_cost", {price_})
                              : tr("loc_hero_reset_cost_not_enough", {price_}));
  }

  bool CanPay() const { return GetPlayerResource(RESOURCE_CODE::DIAMOND) >= price_; }

  // The hero as the reset leaves him.
  void ShowCard() {
    ShowPlainCard(
        root->At("card_anim"), {.heroModelId = heroData_->modelId, .star = heroData_->star, .level = 1, .stage = 0});
  }

  void UpdateResetRewardData() {
    const HeroRefund refund = GetResetHeroReward(heroData_->heroId);
    rewards_.clear();
    const auto add = [this](const auto& rewards) {
      for (const auto& [id, count] : rewards) {
        // Entries with a count of 0 get no cell; items come before resources.
        if (count > 0) rewards_.push_back({.rewardId = id, .rewardCount = count});
      }
    };
    add(refund.items);
    add(refund.resources);
  }

  void ResetHero() {
    if (!GetHeroDataByHeroId(heroData_->heroId)) return GoBack();  // he has left meanwhile
    const auto payment = Cover({.diamonds = price_});
    if (!payment) return;
    // A bid of 0 or less means no building, so there is nothing to confirm.
    if (heroData_->bid <= 0) return SendReset(*payment);
    const auto building = GetBuildingById(heroData_->bid);
    // The payment is copied into the handler, as the local one is gone by the time the player
    // answers.
    AskToConfirm(tr("loc_building_garrison_cost_tips",
                    {building.level.value_or(0), GetBuildingGroupName(building.modelId.value_or(0))}),
                 WhileOpen([this, payment = *payment] { SendReset(payment); }));
  }

  void SendReset(const Payment& payment) {
    // The handler holds the payment by value and touches the window only through close, so booking
    // and the reward popup don't depend on the window being open.
    RequestHeroReset(heroData_->heroId, [payment, close = WhileOpen([this] { GoBack(); })](const Ref<Award>& award) {
      payment.Book();
      if (award && award->HasGoods()) {
        OpenWindow(RewardPopupParam{.rewardUiType = REWARD_UI_TYPES::reward_ui_reset_return, .rewardData = award});
      }
      close();
    });
  }

  Ref<HeroRecord> heroData_;
  std::vector<RewardEntry> rewards_;
  double price_ = 0;  // diamonds
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroReset> kHeroReset(HeroResetParam::kWindow);

}  // namespace
