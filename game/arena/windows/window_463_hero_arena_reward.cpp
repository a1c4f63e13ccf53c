// The rewards for places in the hero arena's rankings: players by day and by week, servers by week.
#include <algorithm>
#include <string>
#include <vector>

#include "game/arena/data_hero_arena.h"
#include "game/arena/windows/window_464_hero_arena_last_rank.h"
#include "game/common/controls/list.h"
#include "game/common/controls/request_lock.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/panels/rank_rows.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// The layouts have places for this many icons. ShowRewards leaves out further rewards, and ShowOwn
// limits the number in its skin to it.
constexpr int kMostRewards = 6;

// The values are also the numbers in the node names "page_anim1" and "page_anim2", so they can't
// be changed alone.
enum Page { kPlayers = 1, kServers = 2 };
// These number the nodes "tag_anim1" and "tag_anim2", and for players they are the rank_type
// looked up in the table as well.
enum Tab { kDaily = 1, kWeekly = 2 };

// One row of the reward table. Both ends of the range belong to it, and a single place has first
// equal to last.
struct PlaceRewards {
  std::int64_t first = 0, last = 0;
  std::vector<RewardEntry> rewards;  // the last item first, then the last resource
};

// Adds to what is already in the list, so the order of the calls counts. A text that lists A, B, C
// appends C, B, A. Entries without an id are skipped, and an empty text adds nothing.
void AppendBackwards(std::vector<RewardEntry>& rewards, const std::string& text) {
  if (text.empty()) return;
  const std::vector<ItemCount> listed = SplitItemRewards(text);
  for (auto reward = listed.rbegin(); reward != listed.rend(); ++reward) {
    if (reward->id) rewards.push_back({.rewardId = *reward->id, .rewardCount = reward->count, .skin = "reward"});
  }
}

// A rank of "4,10" gives first 4 and last 10. A lone "1" is front and back at once and gives 1 for
// both. A part that is no whole number becomes 0. Items are appended before resources and so get
// the first icons.
PlaceRewards ReadRow(const ConfigRow& row) {
  PlaceRewards place;
  const auto range = split(row.strValue("rank"), ",");
  place.first = ToWholeNumber(range.front()).value_or(0);
  place.last = ToWholeNumber(range.back()).value_or(0);
  AppendBackwards(place.rewards, row.strValue("item_reward"));
  AppendBackwards(place.rewards, row.strValue("res_reward"));
  return place;
}

// Into the places "item1" to "item6". Each explains itself.
void ShowRewards(const Ref<Node>& area, const std::vector<RewardEntry>& rewards) {
  for (int i = 1; i <= kMostRewards; ++i) {
    const Ref<Node> icon = area->At("item" + ToText(i));
    // Unused places are hidden explicitly, because the same area is filled again when another page
    // or tab is chosen. With two rewards, "item3" to "item6" disappear.
    icon->setVisible(i <= Count(rewards));
    if (i > Count(rewards)) continue;
    const RewardEntry& reward = rewards[i - 1];
    UpdateRewardIcon(icon, reward);
    // The handler has its own copy of the reward, since Choose clears the lists that it came from.
    // The icon is held weakly, so that its own handler doesn't keep it alive.
    icon->OnClick([icon = icon.weak(), reward](const Ref<Node>&) { ShowRewardItemView(icon, reward); });
  }
}

std::string Thousands(std::int64_t number) { return GlobleFunc.FormatThousand(static_cast<double>(number)); }

class WindowHeroArenaReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_reward_show_arena.ani", Size{462, 326});
    root->At("title/title_label")->setString(tr("loc_commander_battle_reward"));
    root->At("last_btn/btn_label")->setString(tr("loc_commander_battle_his_ranking"));
    root->At("page_anim1/btn_label")->setString(tr("loc_commander_battle_person_ranking"));
    root->At("page_anim2/btn_label")->setString(tr("loc_commander_battle_server_ranking"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rankList_); },
         .file = "popup_reward_show_res_arena.ani",
         .show = [this](int index, const Ref<Node>& row) { ShowPlace(rankList_[index], row); }});
    root->OnClick(GoBackOn("guanbi"));
    root->At("last_btn")->OnClick([this](const Ref<Node>&) { OpenLastRank(); });
    for (const int i : {1, 2}) {
      root->At("page_anim" + ToText(i))->OnClick([this, i](const Ref<Node>&) {
        // A click on the page already shown just sets the buttons again and leaves the list alone.
        // Another page starts with its first tab, which for servers is the one that remains
        // visible.
        i == curPageIndex_ ? ShowButtons() : Choose(i, kDaily);
      });
      root->At("tag_anim" + ToText(i))->OnClick([this, i](const Ref<Node>&) {
        i == curTabIndex_ ? ShowButtons() : Choose(curPageIndex_, i);
      });
    }
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    Choose(kPlayers, kDaily);
  }

 private:
  // Clicks are ignored while a request is under way. Hold ties the lock to the answer, and
  // WhileOpen keeps a late answer from opening window 464 after this one has been closed.
  void OpenLastRank() {
    if (asking_.IsBusy()) return;
    RequestHeroArenaLastRank(asking_.Hold(WhileOpen([](const HeroArenaLastRankReply& last) {
      OpenWindow(HeroArenaLastRankParam{.serverRank = last.server, .playerRank = last.player});
    })));
  }

  // The one place where page and tab change. They are set first because ShowButtons and ShowOwn
  // read them, and rankList_ is filled before ShowOwn looks for the player's place in it. The list
  // is refreshed last, when its rows are complete.
  void Choose(int page, int tab) {
    curPageIndex_ = page;
    curTabIndex_ = tab;
    // Players have kind 1 by day and 2 by week. Servers have 3 whatever the tab is, even though
    // theirs stays at kDaily.
    const int kind = page == kServers ? 3 : tab;  // in the order of rank_type
    rankList_.clear();
    for (const auto& row : TD.getTable("ct_wrestle_rank_reward").rowsInt("rank_type", kind)) {
      rankList_.push_back(ReadRow(*row));
    }
    ShowButtons();
    ShowOwn();
    // In the order of kind, which counts from 1: servers with kind 3 get tips[2]. A further kind
    // would need an entry here too.
    const char* tips[] = {"loc_commander_battle_person_daily_tips", "loc_commander_battle_person_weekly_tips",
                          "loc_commander_battle_server_weekly_tips"};
    root->At("tips_label")->setString(tr(tips[kind - 1]));
    root->At("last_btn")->setVisible(gHeroArenaData.selfInfo.hasLast);
    list_->refresh(true);
  }

  // Servers are only rewarded by week, as the one remaining tab says.
  void ShowButtons() {
    const bool isServers = curPageIndex_ == kServers;
    for (int i = 1; i <= 2; ++i) {
      root->At("page_anim" + ToText(i))->setSkin(i == curPageIndex_ ? "select" : "ordinary");
      root->At("tag_anim" + ToText(i))->setSkin(i == curTabIndex_ ? "select" : "ordinary");
    }
    root->At("page_anim2")->setVisible(gHeroArenaData.groupInfo.groupType != "server");
    // On the servers' page the first tab stays selected but bears the weekly text, and the second
    // one is hidden. So curTabIndex_ alone doesn't tell whether the rewards shown are daily or
    // weekly.
    root->At("tag_anim1/btn_label")
        ->setString(tr(isServers ? "loc_commander_battle_weekly_reward" : "loc_commander_battle_daily_reward"));
    root->At("tag_anim2/btn_label")->setString(tr("loc_commander_battle_weekly_reward"));
    root->At("tag_anim2")->setVisible(!isServers);
  }

  // Finds the rewards for the current rank in the list that Choose has just read, so it must run
  // after that. The rank comes from the server or the player, depending on the page.
  void ShowOwn() {
    const HeroArenaSelf& self = gHeroArenaData.selfInfo;
    const bool isServers = curPageIndex_ == kServers;
    const int rank = isServers ? self.serverRank : self.selfRank;
    rankReward_.clear();
    for (const PlaceRewards& place : rankList_) {
      // A rank of 0 or less means unranked and matches nothing. Rank 7 takes the rewards of the
      // range 4 to 10. If ranges overlapped, the last one that matches would count.
      if (rank > 0 && place.first <= rank && rank <= place.last) rankReward_ = place.rewards;
    }
    const Ref<Node> box = root->At("own_anim");
    box->At("rank_label")
        ->setString(tr(isServers ? "loc_commander_battle_my_server_rank" : "loc_commander_battle_my_rank",
                       {rank > 0 ? ToText(rank) : tr("loc_commander_battle_no_rank")}));
    const bool hasRewards = !rankReward_.empty();
    box->At("reward_label")->setString(hasRewards ? tr("loc_commander_battle_reward_preview") : "");
    // The skin is named after the number of icons: three rewards give "prop_3", eight give
    // "prop_6". With none the skin is left as it is, and ShowRewards hides the icons.
    if (hasRewards) box->setSkin("prop_" + ToText(std::min(Count(rankReward_), kMostRewards)));
    ShowRewards(box, rankReward_);
  }

  // The skin follows the first place of the range. A range from 1 to 1 is written with one number,
  // 4 to 10 with both ends.
  static void ShowPlace(const PlaceRewards& place, const Ref<Node>& row) {
    row->setSkin(GetRankSkin(place.first));
    row->At("rank_label")
        ->setString(place.first == place.last
                        ? tr("loc_commander_battle_rank_200", {Thousands(place.first)})
                        : tr("loc_commander_battle_rank_over_200", {Thousands(place.first), Thousands(place.last)}));
    ShowRewards(row, place.rewards);
  }

  int curPageIndex_ = kPlayers, curTabIndex_ = kDaily;
  std::vector<PlaceRewards> rankList_;
  std::vector<RewardEntry> rankReward_;  // of the player's own place; empty: none
  Ref<GUIScrollSlider> list_;
  RequestLock asking_;
};

const RegisterWindow<WindowHeroArenaReward> kReward(463);

}  // namespace
