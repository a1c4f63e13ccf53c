// The leaderboard of one hero: who owns the strongest. Open it with OpenRankByHero.
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/panels/model_rank.h"
#include "game/panels/rank_rows.h"
#include "game/rank/data_rank.h"
#include "game/rank/windows/window_298_hero_rank.h"
#include "game/tips/simple_tips.h"
#include "host/data/player.h"

namespace {

// ShowRankedPlayer fills the parts that these leaderboards share, and only the score line with its
// own wording is added here.
void RefreshRankData(const Ref<Node>& node, const RankRow& row, bool isOwn) {
  ShowRankedPlayer(node, row, isOwn);
  node->At("fight_label")->setString(tr("loc_player_ce", {row.score}));
}

// Ignores buttons of other types, rows without a player and the player's own row, so the bubble
// only ever shows somebody else.
void ShowOwner(const RankRow& row, const Ref<Node>& button) {
  if (button->buttonType() != "tips" || !row.player || row.player->playerId == DataPlayer.GetPlayerID()) return;
  ShowPlayerBubble(
      {.parent = button->getParent(), .playerInfo = row.player, .alliance = row.alliance, .offsetPos = {-70, 0}});
}

class WindowPlayerRankByHero : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_fighting_capacity_ranking_list.ani");
    rank_.Install(*this, {.lists = &gRankDataByHero,
                          .fetch = RequestRankDataByHero,
                          .file = "popup_fighting_capacity_ranking_list_res.ani",
                          .show = RefreshRankData,
                          .click = ShowOwner});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "tab") rank_.SelectTab(GetButtonNumber(*button));
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<HeroRankParam>(param);
    const std::string hero = Local::GetCommanderName(opened->heroModelId);
    root->At("title/title_label")->setString(tr("loc_rank_hero_ce_title", {hero}));
    root->At("fight_label")->setString(tr("loc_rank_hero_ce", {hero}));
    // The hero's model ID goes along with the leaderboard's, because rankId alone does not say
    // whose owners are wanted.
    rank_.Open(opened->rankId, opened->heroModelId, opened->rankType);
  }

  void OnClose() override {
    // gRankDataByHero is not a member and outlives the window, so closing has to drop the rows
    // explicitly.
    DropRankDataByHero();
    WindowBase::OnClose();
  }

 private:
  ModelRank rank_;
};

// Registers the class under its number during static initialisation. Callers open the window by
// that number and its parameter, so the class can stay in the unnamed namespace.
const RegisterWindow<WindowPlayerRankByHero> kPlayerRankByHero(HeroRankParam::kWindow);

}  // namespace
