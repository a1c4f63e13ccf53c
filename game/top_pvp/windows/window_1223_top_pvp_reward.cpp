// What each final rank of a tournament earns.
#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/tips/item_tips.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/window_1220_top_pvp_main.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// OnOpenWindow fetches the config rows of the ranks, and ShowRank turns each into a line of reward
// icons. An icon carries the number of its reward in its tag, and a click reads that tag back to
// find the reward to show. Drawing and clicking both go through GetRewards, so the number means
// the same reward in both.
class WindowTopPvpReward : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_reward_show_chiefcommander_battle.ani");
    root->At("title/title_label")->setString(tr("loc_rank_reward"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(ranks_); },
         .file = "popup_reward_show_chiefcommander_battle_res.ani",
         .heights = {46},
         .show = [this](int index, const Ref<Node>& row) { ShowRank(*ranks_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               const auto rewards = GetRewards(*ranks_[index]);
               const Ref<Node> icon = GetButtonFace(button);
               const int reward = icon->getTag();
               // Tags count from 1. A tag of 0 or less belongs to an icon without a reward, and
               // the upper bound keeps the index below inside the list.
               if (button->buttonType() != "item" || reward < 1 || reward > Count(rewards)) return;
               ShowRewardItemView(icon, rewards[reward - 1]);
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Takes the parameter type of the main tournament window, of which just actId is used here.
    ranks_ = GetTopPvpReward(ReadParam<TopPvpMainParam>(param)->actId);
    list_->refresh(true);
  }

  // The event is posted after the base class has done its own step back.
  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  static std::vector<RewardEntry> GetRewards(const ConfigRow& rank) {
    std::vector<RewardEntry> rewards;
    // An empty reward column gives an empty list without being parsed, and ShowRank then hides all
    // the icons.
    if (!rank.strValue("reward").empty()) rewards = GetRewardListByCfg2(rank.strValue("reward"));
    for (RewardEntry& reward : rewards) reward.skin = "reward";
    return rewards;
  }

  // The last reward stands first.
  static void ShowRank(const ConfigRow& rank, const Ref<Node>& row) {
    constexpr int kIcons = 6;
    // The rank column holds one rank or a band: "4_8" reads as "4~8", while a plain "1" has the
    // same front and back and shows as "1".
    const auto band = split(rank.strValue("rank"), "_");
    const std::string &low = band.front(), &high = band.back();
    // The lower end alone picks the skin, compared as text, so a band "4_8" and those below it
    // take "fourth".
    row->setSkin(low == "1" ? "first" : low == "2" ? "second" : low == "3" ? "third" : "fourth");
    row->At("name_label")->setString(tr(rank.strValue("rank_text")));
    row->At("number_label")->setString(low == high ? low : low + "~" + high);
    const auto rewards = GetRewards(rank);
    for (int icon = 1; icon <= kIcons; ++icon) {
      // Counts backwards: with two rewards, icon 1 gets reward 2, icon 2 gets reward 1, and icons
      // 3 to 6 get 0 or less and are hidden. At most the last six rewards show.
      const int reward = Count(rewards) + 1 - icon;
      const Ref<Node> button = ButtonAt(row, "item", icon), node = GetButtonFace(button);
      ShowButton(button, reward >= 1);
      // Set on hidden icons too, so that no number from an earlier drawing of the row stays behind
      // for the click handler.
      node->setTag(reward);
      if (reward >= 1) UpdateRewardIcon(node, rewards[reward - 1]);
    }
  }

  std::vector<Ref<ConfigRow>> ranks_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowTopPvpReward> kReward(kTopPvpRewardWindow);

}  // namespace
