// The milestones of a leaderboard: who reached them first, and the reward that everybody may claim from then on. Open
// it with OpenRankReward.
#include <algorithm>
#include <iterator>
#include <tuple>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/player/player_icons.h"
#include "game/rank/data_rank.h"
#include "game/rank/windows/window_296_rank_achievers.h"
#include "game/rank/windows/window_297_rank_reward.h"
#include "game/tips/item_tips.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// "11,20": an ID and a count.
RewardEntry GetMilestoneReward(const ConfigRow& milestone) {
  const std::vector<double>& numbers = milestone.Parsed("res_reward", SplitNumberArray);
  // A missing number counts as 0, so "11" alone gives ID 11 with a count of 0.
  const auto get = [&](std::size_t i) { return i < numbers.size() ? static_cast<std::int64_t>(numbers[i]) : 0; };
  return {.rewardId = get(0), .rewardCount = get(1), .skin = "reward"};
}

// The rows come from the config table, their states from gRankRewardData, so the milestones must
// have been requested before the window opens. After a claim, UpdateUI sorts and redraws from the
// store.
class WindowPlayerRankReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_reward_ranking_list.ani");
    root->At("title/title_label")->setString(tr("loc_rank_reward"));
    SetButtonText(ButtonAt(root, "yijian"), tr("loc_claim_all"));
    // The callbacks read rewardDataList_ on each call, so an index always means the milestone at
    // that place in the current order, and sorting must be followed by a refresh.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rewardDataList_); },
         .file = "popup_reward_ranking_list_res_btn.ani",
         .heights = {72},
         .show = [this](int index, const Ref<Node>& row) { ShowMilestone(*rewardDataList_[index], row); },
         .click = [this](int index, const Ref<Node>& button) { OnRowButton(*rewardDataList_[index], button); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      // Order 0 claims all. The grey look alone doesn't stop a tap, so this asks again whether
      // anything waits.
      if (button->buttonType() == "yijian" && HasRankRed(curRankId_)) RequestReward(0);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<RankRewardParam>(param);
    curRankId_ = opened->rankId;
    rewardDataList_ = TD.getTable("ct_rank_reward").rowsInt("condition", opened->rankType);
    UpdateUI(false);
  }

 private:
  // The server's entry for a milestone; null when there is none. It is the store's own entry, so claims show in it.
  const RankRewardEntry* FindEntry(const ConfigRow& milestone) const {
    // Uses find, so that looking creates no entries. The pointer is valid until the store is
    // cleared or loaded again and shouldn't be kept across requests.
    const auto entries = gRankRewardData.find(curRankId_);
    if (entries == gRankRewardData.end()) return nullptr;
    const auto entry = entries->second.find(milestone.intValue("id"));
    return entry == entries->second.end() ? nullptr : &entry->second;
  }
  int GetState(const ConfigRow& milestone) const {
    const RankRewardEntry* entry = FindEntry(milestone);
    return entry ? entry->rewardState : RankRewardEntry::kNotReached;
  }

  // The claimable ones come first, the claimed ones last. One of which the server tells nothing stands by its ID.
  void SortMilestones() {
    const auto isUnknown = [this](const auto& milestone) { return !FindEntry(*milestone); };
    const auto getId = [](const auto& milestone) { return milestone->intValue("id"); };
    std::ranges::sort(rewardDataList_, {}, [&](const auto& milestone) {
      // Compared from left to right: known before unknown, then the higher state, then the lower
      // ID. This leaves the unknown ones together at the end, which the loop below relies on.
      return std::tuple(isUnknown(milestone), Descending(GetState(*milestone)), getId(milestone));
    });
    for (auto next = std::ranges::find_if(rewardDataList_, isUnknown); next != rewardDataList_.end(); ++next) {
      // Moves each unknown milestone in front of the first one with a higher ID. With 2 claimable,
      // 4 not reached, 1 claimed and 3 unknown, the sort gives 2, 4, 1, 3 and the rotation 2, 3,
      // 4, 1. If no ID is higher, it stays where it is.
      const auto place = std::find_if(rewardDataList_.begin(), next, [&](const auto& milestone) {
        return getId(milestone) > getId(*next);
      });
      std::rotate(place, next, std::next(next));
    }
  }

  void UpdateUI(bool isKeepPosition) {
    // Must come before the refresh, which shows the rows in this order.
    SortMilestones();
    list_->refresh(!isKeepPosition);
    SetButtonLook(ButtonAt(root, "yijian"), HasRankRed(curRankId_) ? "green_xc1" : "grey_xc1");
  }

  void RequestReward(std::int64_t orderId) {
    // The store is already updated when this runs. The list keeps its position, so the player
    // isn't thrown back to the top after a claim.
    RequestReciveReward(curRankId_, orderId, WhileShown(this, [](auto& window) { window.UpdateUI(true); }));
  }

  void ShowMilestone(const ConfigRow& milestone, const Ref<Node>& row) {
    const int state = GetState(milestone);
    row->At("reward_anim")->setSkin(state == RankRewardEntry::kClaimed ? "receive" : "ordinary");
    row->At("title_label")
        ->setString(
            tr(milestone.strValue("rank_reward_content"), {GlobleFunc.FormatThousand(milestone.doubleValue("para"))}));
    row->At("first_label")->setString(tr("loc_rank_first_player"));
    ShowFirst(GetFirst(milestone), row);
    UpdateRewardIcon(GetButtonFace(ButtonAt(row, "daoju")), GetMilestoneReward(milestone));
    row->At("reward_anim/claimed_label")->setString(tr("loc_shop_item_name_month_card_reward_got"));
    const Ref<Node> claim = ButtonAt(row, "lingqu"), face = GetButtonFace(claim);
    SetButtonText(claim, tr("loc_guild_gift_get"));
    face->playLoop("effect");
    // Claimed and not reached look the same on this button; the skin of reward_anim tells them
    // apart.
    face->setSkin(state == RankRewardEntry::kClaimable ? "green0_effect" : "grey0");
  }

  RankAchiever GetFirst(const ConfigRow& milestone) const {
    const RankRewardEntry* entry = FindEntry(milestone);
    // An empty achiever stands for a missing entry as well as for an empty list, so callers only
    // have to check its player.
    return entry && !entry->data.role.empty() ? entry->data.role.front() : RankAchiever();
  }

  static void ShowFirst(const RankAchiever& first, const Ref<Node>& row) {
    // Can be null although the reward is claimable, since an alliance or a time is enough for
    // that.
    const Ref<PlayerSimpleRecord>& player = first.player;
    const Ref<Node> head = GetButtonFace(ButtonAt(row, "res"));
    if (player) {
      UpdatePlayerHeadAndFrame(head, player->headIcon.cfgId, player->headFrame.cfgId, "world_chat", player->nation);
    } else {
      UpdatePlayerHeadAndFrame(head);
    }
    row->At("lv_label")->setString(player ? tr("loc_hero_level", {player->level}) : "");
    row->At("name_label")->setString(player ? player->name : tr("loc_commander_battle_nobody"));
  }

  void OnRowButton(const ConfigRow& milestone, const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "res") {
      const RankAchiever first = GetFirst(milestone);
      // There is no bubble for an empty place or for the player himself.
      if (!first.player || first.player->playerId == DataPlayer.GetPlayerID()) return;
      ShowPlayerBubble({.parent = button->getParent(),
                        .playerInfo = first.player,
                        .alliance = first.alliance,
                        .offsetPos = {-170, -10}});
    } else if (type == "chakan") {
      // Without an entry the window still opens, with an empty list, and shows five empty places.
      const RankRewardEntry* entry = FindEntry(milestone);
      OpenWindow(RankAchieversParam{
          entry ? entry->data.role : std::vector<RankAchiever>(), button->convertToWorldSpace({0, 0})});
    } else if (type == "daoju") {
      constexpr std::int64_t kFirstItem = 100;
      RewardEntry reward = GetMilestoneReward(milestone);
      // "11,20" keeps its count of 20, as 11 is below 100; for "250,3" the count is removed and
      // the tip shows none.
      if (reward.rewardId >= kFirstItem) reward.rewardCount.reset();  // only a resource's tip tells how many
      ShowRewardItemView(GetButtonFace(button), reward);
    } else if (type == "lingqu") {
      // Asks the store for the state at the time of the tap. All other states, claimed ones
      // included, lead to the warning.
      if (GetState(milestone) == RankRewardEntry::kClaimable) return RequestReward(milestone.intValue("id"));
      WarnKey("loc_rank_no_record_tips");
    }
  }

  std::int64_t curRankId_ = 0;
  // Holds the window's own order; sorting it doesn't touch the config table.
  std::vector<Ref<ConfigRow>> rewardDataList_;  // milestones
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowPlayerRankReward> kPlayerRankReward(RankRewardParam::kWindow);

}  // namespace
