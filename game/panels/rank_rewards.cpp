/*
 * Shows the rewards for places in a ranking in a modal pop-up. Install builds the layout, the list
 * and the tap handlers; Show then replaces rewards_ and redraws both the player's part and the
 * tiers. The handlers read rewards_ at the moment of a tap. ShowRewards leaves a reward's number
 * as the tag on its icon, and ShowTip uses that tag to find the reward again, so both must be
 * given the same list.
 */
#include "game/panels/rank_rewards.h"

#include <utility>

#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/icons/item_icon.h"
#include "game/panels/rank_rows.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

// The last reward comes first. When there are more than six, the last six show. An icon's tag is its reward's number.
void ShowRewards(const Ref<Node>& area, const char* type, const std::vector<RewardEntry>& rewards) {
  constexpr int kSlots = 6;
  for (int slot = 1; slot <= kSlots; ++slot) {
    // With eight rewards, slot 1 shows number 8 and slot 6 number 3. With two, slots 3 to 6 come
    // to 0 or less and are hidden.
    const int number = Count(rewards) + 1 - slot;
    const Ref<Node> button = ButtonAt(area, type, slot), icon = GetButtonFace(button);
    ShowButton(button, number > 0);
    if (number < 1) continue;
    // A copy, so the skin for drawing doesn't alter the caller's list.
    RewardEntry reward = rewards[number - 1];
    reward.skin = "reward";
    UpdateRewardIcon(icon, reward);
    icon->setTag(number);
  }
}

void ShowTip(const Ref<Node>& button, const std::vector<RewardEntry>& rewards) {
  const Ref<Node> icon = GetButtonFace(button);
  const int number = icon->getTag();
  // A hidden slot isn't tagged anew and may carry a number from an earlier, longer list, hence the
  // check against the present one.
  if (number >= 1 && number <= Count(rewards)) ShowRewardItemView(icon, rewards[number - 1]);
}

void ShowTier(const RankTier& tier, const Ref<Node>& row) {
  row->setSkin(GetRankSkin(tier.first));
  row->At("rank_label")->setString(tier.places);
  NumberButtons(row, "item");
  ShowRewards(row, "item", tier.rewards);
}

}  // namespace

RankTier DescribeRankTier(const Ref<ConfigRow>& row) {
  const std::string& rank = row->strValue("rank");
  const auto places = split(rank, ",");
  // "4,10" becomes "4~10" with 4 as the first place, while a single "1" stays as it is. Text that
  // isn't a number gives 0, which GetRankSkin maps to "other".
  return {.places = places.size() > 1 ? places[0] + "~" + places[1] : rank,
          .first = places.empty() ? 0 : ToWholeNumber(places[0]).value_or(0),
          .rewards = GetRewardListByCfg(row)};
}

void RankRewardPopup::Install(WindowBase& window, double rowHeight) {
  window.InitModal("ranking_list_popup_common1_reward_show.ani");
  root_ = window.root;
  root_->At("title/title_label")->setString(tr("loc_rank_reward"));
  root_->At("tips_label")->setString("");
  ShowTabs(root_, "tab", {tr("loc_rank_server"), tr("loc_rank_world")}, 0);
  // The pop-up shows a single list, so both tab buttons are hidden.
  for (const int tab : {1, 2}) ShowButton(ButtonAt(root_, "tab", tab), false);
  list_ = CreateList(
      root_->At("slider"),
      {.count = [this] { return Count(rewards_.tiers); },
       .file = "ranking_list_popup_common1_reward_show_res.ani",
       .heights = {rowHeight},
       .show = [this](int index, const Ref<Node>& row) { ShowTier(rewards_.tiers[index], row); },
       .click =
           [this](int index, const Ref<Node>& button) {
             if (button->buttonType() == "item") ShowTip(button, rewards_.tiers[index].rewards);
           }});
  // The handler refers to this object and the window, so both must live as long as it can be
  // called.
  root_->OnClick([this, &window](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") window.GoBack();
    if (button->buttonType() == "daoju") ShowTip(button, rewards_.ownRewards);
  });
}

void RankRewardPopup::Show(RankRewards rewards) {
  rewards_ = std::move(rewards);
  // Must come before ShowOwn, which draws whatever is in ownRewards; a player without a place is
  // shown none, even if the caller passed some.
  if (rewards_.ownRank < 1) rewards_.ownRewards.clear();
  ShowOwn();
  list_->refresh(true);
}

void RankRewardPopup::ShowOwn() {
  const bool isRanked = rewards_.ownRank >= 1;
  const std::string rank = isRanked ? ToText(rewards_.ownRank) : tr("loc_commander_battle_no_rank");
  root_->At("rank_label")->setString(tr("loc_commander_battle_my_rank", {rank}));
  root_->At("reward_label")
      ->setString(tr(isRanked ? "loc_commander_battle_reward_preview" : "loc_activity_loop_no_rank_reward"));
  // The group's skin follows the number of rewards, so three select "prop_3".
  GroupAt(root_, "daoju")->setSkin("prop_" + ToText(Count(rewards_.ownRewards)));
  ShowRewards(root_, "daoju", rewards_.ownRewards);
}
