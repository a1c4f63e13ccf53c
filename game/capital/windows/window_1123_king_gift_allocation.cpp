/*
 * Lets the king tick the players who are to get a gift's packages and sends the choice in one
 * request. The opening parameter is copied into `gift_`, whose count then falls and rises with the
 * ticks, while `chosen_` holds the ticked players until Give sends them. The list's callbacks read
 * both, so each tick ends by refreshing the rows and the number left. A successful request closes
 * the window and renews the gifts.
 */
#include "game/capital/windows/window_1123_king_gift_allocation.h"

#include <set>

#include "game/capital/windows/window_1013_capital_dispense_reward.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/player/player_records.h"
#include "game/tips/item_tips.h"
#include "host/ui/node.h"

namespace {

class WindowKingGiftAllocation : public WindowBase {
 public:
  void InitUI() override {
    InitModal("event_building_fortrees_popup_gift.ani");
    static constexpr std::pair<const char*, const char*> kTexts[] = {
        {"title/title_label", "loc_rank_reward"},
        {"player_head_label", "loc_activity_slg_king_war_sheet3_tips_3"},
        {"score_head_label", "loc_activity_slg_king_war_sheet3_tips_4"},
        {"give_head_label", "loc_activity_slg_king_war_sheet3_tips_5"}};
    for (const auto& [path, key] : kTexts) root->At(path)->setString(tr(key));
    SetButtonText(ButtonAt(root, "fenpei"), tr("loc_activity_slg_king_war_sheet3_tips_2"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(gift_.itemList); },
         .file = "event_building_fortrees_popup_gift_res_btn.ani",
         .heights = {26},
         .show = [this](int index, const Ref<Node>& row) { ShowCandidate(index, row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "tick") Tick(index);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "fenpei") Give();
      if (type == "item") ShowRewardItemView(GetButtonFace(button), GetReward());
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    gift_ = *ReadParam<KingGiftParam>(param);
    // Rows and ticks read the player without a check, so candidates without one must go before the
    // list is refreshed. The ranks are numbered after this and have no gaps.
    std::erase_if(gift_.itemList, [](const KingWarCandidate& candidate) { return !candidate.player; });
    chosen_.clear();
    const auto slots = FindButtons(root, "item");
    // One gift is handed out, so the first item slot is shown and the others are hidden.
    for (const Ref<Node>& slot : slots) ShowButton(slot, slot == slots.front());
    const Ref<Node> first = slots.empty() ? ButtonAt(root, "item") : slots.front();
    root->At("gift_label")->setString(UpdateRewardIcon(GetButtonFace(first), GetReward()));
    list_->refresh(true);
    ShowCount();
  }

  // The event goes out after the closing, whether the player closed the window or the request
  // succeeded.
  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  // With no reward id the package stands for itself: an absent `rewardId` and a `pkgId` of 7 give
  // reward 7.
  RewardEntry GetReward() const { return {.rewardId = gift_.rewardId.value_or(gift_.pkgId), .skin = "reward"}; }

  void ShowCount() {
    root->At("number_label")->setString(tr("loc_activity_slg_king_war_sheet3_tips_7", {gift_.count}));
  }

  void ShowCandidate(int index, const Ref<Node>& row) const {
    const KingWarCandidate& candidate = gift_.itemList[index];
    row->setSkin(candidate.assigned ? "receive" : "ordinary");
    row->At("rank_label")->setString(ToText(index + 1));
    row->At("name_label")->setString(candidate.player->name);
    row->At("integral_label")->setString(ToText(candidate.score));
    row->At("receive_label")->setString(tr("loc_activity_slg_king_war_sheet3_tips_6"));
    // The tick is looked up by player, not by row, so it survives a row being filled anew.
    const bool isChosen = chosen_.contains(candidate.player->playerId);
    SetButtonLook(ButtonAt(row, "tick"), isChosen ? "activation" : "not_activation");
  }

  // Moves one package between the count and the chosen, whose sum stays the same. With a count of
  // 2, ticking A and B leaves 0, ticking C only warns, and unticking A brings the count back to 1.
  void Tick(int index) {
    const std::int64_t playerId = gift_.itemList[index].player->playerId;
    if (chosen_.erase(playerId) > 0) {
      ++gift_.count;
    } else if (gift_.count > 0) {
      chosen_.insert(playerId);
      --gift_.count;
    } else {
      WarnKey("loc_activity_slg_king_war_1_tips_3");
    }
    list_->refresh();
    ShowCount();
  }

  void Give() {
    if (chosen_.empty()) return;
    RequestAllocationKingWarItem(
        {.actId = gift_.actId, .pkgId = gift_.pkgId, .playerId = {chosen_.begin(), chosen_.end()}},
        [actId = gift_.actId, close = WhileOpen([this] { GoBack(); })] {
          // The closing is tied to the open window, but the message and the renewal aren't, so
          // `actId` is copied instead of being read from the window.
          WarnKey("loc_activity_slg_king_war_1_tips_4");
          close();
          RenewCapitalGifts(actId);
        });
  }

  KingGiftParam gift_;             // its count: packages for which nobody is chosen yet
  std::set<std::int64_t> chosen_;  // players
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowKingGiftAllocation> kKingGiftAllocation(KingGiftParam::kWindow);

}  // namespace
