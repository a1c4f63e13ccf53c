/*
 * Lists the final gifts of the capital war with the number left of each, and lets the king claim
 * or hand them out. UpdateUI joins the config's rows with the packages in the war's record, both
 * on opening and whenever the reward event arrives. A press then either assigns a gift to the
 * player at once or fetches the item's data and opens the window for choosing who receives it.
 */
#include "game/capital/windows/window_1013_capital_dispense_reward.h"

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/config/config_activity_model.h"
#include "game/capital/data_capital.h"
#include "game/capital/windows/window_1123_king_gift_allocation.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/icons/item_icon.h"
#include "game/player/config_models.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// The values of the config's "type" column that OnGift can handle.
enum GiftType { kOwnGift = 1, kGiftForOthers = 2 };

class WindowActivityCapitalDispenseReward : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_common_distribute_gift.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_activity_capital_war_reward"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(gifts_); },
         .file = "popup_common_distribute_gift_btn.ani",
         .heights = {112},
         .show = [this](int index, const Ref<Node>& cell) { ShowGift(gifts_[index], cell); },
         .click = [this](int index, const Ref<Node>& button) { OnGift(gifts_[index], button); },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    actId_ = ReadParam<CapitalGiftsParam>(param)->actId;
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_capital_update_reward) UpdateUI();
    return true;
  }

 private:
  struct Gift {
    Ref<ConfigRow> cfg;  // of ct_slg_kvk_2_final_reward
    int left = 0;
  };

  // Without the war's record nothing is left, and nobody is king.
  void UpdateUI() {
    const CapitalWarRecord& war = GetDetails(actId_, &ActivityRecord::capitalWar);
    // Position 1 is the king's. This is worked out again on each update, so the buttons follow a
    // change in the record.
    isKing_ = IsCapitalKing(FindRecord(war.positions, 1));
    gifts_.clear();
    // The config decides which gifts are listed, in order of id, even those for which the record
    // has no package.
    for (const auto& row : SortRows(TD.getTable("ct_slg_kvk_2_final_reward").m_rows, "id")) {
      const auto package = std::ranges::find(war.package, row->intValue("id"), &RewardPackage::pkgId);
      // With a cap of 10 and 4 assigned, 6 are left. A gift without a package has 0 left and so
      // cannot be given.
      gifts_.push_back({row, package == war.package.end() ? 0 : package->cap - package->assigned});
    }
    list_->refresh();
  }

  bool CanGive(const Gift& gift) const { return gift.left > 0 && isKing_; }

  // Only the first reward of the row is shown and handed out; a row without rewards gives an empty
  // entry.
  static RewardEntry GetReward(const Gift& gift) {
    const auto rewards = GetCommonRewardByCfg(gift.cfg->strValue("task_reward"));
    return rewards.empty() ? RewardEntry() : rewards.front();
  }

  void ShowGift(const Gift& gift, const Ref<Node>& cell) const {
    UpdateRewardIcon(GetButtonFace(ButtonAt(cell, "item")), GetReward(gift));
    cell->At("name_label")->setString(tr(gift.cfg->strValue("reward_name")));
    // The total comes from the config's reward_num, not from the package's cap that the number
    // left is worked out from.
    cell->At("number_label")
        ->setString(tr("loc_activity_slg_king_war_sheet3_tips_1", {gift.left, gift.cfg->intValue("reward_num")}));
    const Ref<Node> button = ButtonAt(cell, "fenpei");
    // Grey is only a look: the button can still be pressed, which is why OnGift asks CanGive
    // again.
    SetButtonLook(button, CanGive(gift) ? "green0" : "grey0");
    const bool isOwn = gift.cfg->intValue("type") == kOwnGift;
    SetButtonText(button, tr(isOwn ? "loc_growth_fund_dimond_back" : "loc_activity_slg_king_war_sheet3_tips_2"));
  }

  void OnGift(const Gift& gift, const Ref<Node>& button) {
    // The details of the item are open to everyone, king or not.
    if (button->buttonType() == "item") ShowRewardItemView(GetButtonFace(button), GetReward(gift));
    if (button->buttonType() != "fenpei" || !CanGive(gift)) return;
    const std::int64_t pkgId = gift.cfg->intValue("id");
    switch (gift.cfg->intValue("type")) {
      case kOwnGift:
        RequestAllocationKingWarItem(
            {.actId = actId_, .pkgId = pkgId, .playerId = {DataPlayer.GetPlayerID().value_or(0)}},
            [actId = actId_, close = WhileOpen([this] { GoBack(); })] {
              // Closing depends on this window still being open, but the renewal does not: it uses
              // the copied actId and never touches this.
              close();
              RenewCapitalGifts(actId);
            });
        break;
      case kGiftForOthers: {
        // Filled in before the request, because gift refers into gifts_, which an update may clear
        // before the reply comes.
        KingGiftParam param{.rewardId = GetReward(gift).rewardId, .pkgId = pkgId, .count = gift.left, .actId = actId_};
        RequestGetKingWarItem({.actId = actId_, .pkgId = pkgId}, WhileOpen([param](const KingWarItemReply& reply) {
                                // What the lambda captured is const, so the items are added to a
                                // copy.
                                KingGiftParam filled = param;
                                filled.itemList = reply.item;
                                OpenWindow(filled);
                              }));
        break;
      }
      default: break;
    }
  }

  std::int64_t actId_ = 0;
  bool isKing_ = false;
  std::vector<Gift> gifts_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowActivityCapitalDispenseReward> kCapitalDispenseReward(CapitalGiftsParam::kWindow);

}  // namespace
