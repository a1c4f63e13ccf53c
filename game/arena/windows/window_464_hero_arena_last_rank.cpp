/*
 * Shows two finished rankings, one of players and one of servers, on two tabs over a single list.
 * Both come complete in the window's parameter, so nothing is requested here and changing tabs
 * needs no waiting. Choose sets the tab and refreshes the list, which then asks CountEntries and
 * ShowRow for the ranking of that tab.
 */
#include "game/arena/windows/window_464_hero_arena_last_rank.h"

#include "game/arena/windows/arena_views.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/panels/rank_rows.h"

namespace {

enum Tab { kPlayers = 1, kServers = 2 };

class WindowHeroArenaLastRank : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_reward_show_last_time_arena.ani", Size{462, 326});
    root->At("title/title_label")->setString(tr("loc_commander_battle_his_top10"));
    root->At("empty_label")->setString(tr("loc_commander_battle_nobody"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return CountEntries(); },
         .file = "popup_reward_show_last_time_res_arena.ani",
         .heights = {45},
         .show = [this](int index, const Ref<Node>& row) { ShowRow(index, row); }});
    // The tag of a tab button is its Tab value. A click on the current tab sets the tabs again
    // without refreshing the list.
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "tab") button->getTag() == curTabIndex_ ? ShowTabs() : Choose(button->getTag());
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The window has to be opened with a HeroArenaLastRankParam. The rankings are stored before
    // Choose, which counts them.
    ranks_ = *ReadParam<HeroArenaLastRankParam>(param);
    Choose(kPlayers);
  }

 private:
  int CountEntries() const { return curTabIndex_ == kPlayers ? Count(ranks_.playerRank) : Count(ranks_.serverRank); }

  // The method hides the free function of the same name, hence the "::" in the call. The texts
  // stand in the order of the Tab values.
  void ShowTabs() {
    ::ShowTabs(root, "tab", {tr("loc_commander_battle_person_ranking"), tr("loc_commander_battle_server_ranking")},
               curTabIndex_);
  }

  void Choose(int tab) {
    curTabIndex_ = tab;
    ShowTabs();
    root->setSkin(CountEntries() == 0 ? "empty" : "ordinary");
    list_->refresh(true);
  }

  void ShowRow(int index, const Ref<Node>& row) {
    // Stays 0 in the label when an entry comes without its player.
    std::int64_t server = 0;
    if (curTabIndex_ == kPlayers) {
      const HeroArenaEntry& entry = *ranks_.playerRank[index];
      row->playLoop("person");
      ShowArenaPlayer(row, entry, false);
      if (entry.player) server = entry.player->serverId;
    } else {
      const HeroArenaZone& zone = ranks_.serverRank[index];
      row->playLoop("zone");
      row->At("integral_label")->setString(ToText(zone.score));
      server = zone.serverId;
    }
    // The place is the position in the list as it was handed over: index 0 is rank 1. Nothing is
    // sorted here.
    row->setSkin(GetRankSkin(index + 1));
    row->At("rank_label")->setString(ToText(index + 1));
    row->At("server_label")->setString(tr("loc_commander_battle_server1", {server}));
  }

  HeroArenaLastRankParam ranks_;
  int curTabIndex_ = kPlayers;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroArenaLastRank> kLastRank(HeroArenaLastRankParam::kWindow);

}  // namespace
