/*
 * Shows one ranking at a time behind a list of tabs on the left, on top of a base window that runs
 * the fetching and the row painting. Opening copies the parameter, picks the first tab and hands
 * the ranking that came with it to Begin. From then on the chosen tab decides, through
 * GetRankType, whether rows are players or alliances, and with that the score text, the row's form
 * and the rewards window. The tab index has to change before the list is repainted, because
 * ShowTab and GetRankType read it.
 */
#include "game/activity/windows/window_1121_boss_rank2.h"

#include "game/activity/windows/activity_rank_window.h"
#include "game/activity/windows/window_1103_boss_rank_reward.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/alliance_records.h"

namespace {

constexpr int kPlayers = 1, kAlliances = 2;

class WindowBossRank2 : public ActivityRankWindow {
 public:
  void InitUI() override {
    ActivityRankWindow::InitUI();
    tabs_ = CreateList(
        root->At("slider_tag"),
        {.count = [this] { return Count(param_.paramData); },
         .file = "tag_big_btn_common1.ani",
         .heights = {45},
         .show = [this](int index, const Ref<Node>& tab) { ShowTab(index, tab); },
         .click = [this](int index, const Ref<Node>&) { ChooseTab(index); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<BossRank2Param>(param);
    // leftIndex counts from 1 and paramData from 0, so 1 becomes 0. This stands before Begin
    // because GetRankType needs both members.
    tab_ = param_.leftIndex - 1;
    Begin(param_.actId, tab_, param_.topTabIndex, param_.isOpenSecond, {param_.rank, param_.ownRank});
    tabs_->refresh(true);
  }

 private:
  // ---- Players or alliances ----

  // Empty when it isn't known what is ranked.
  std::optional<int> GetRankType() const override {
    // The signed size lets a negative index compare properly: leftIndex 0 gives -1, and the answer
    // is empty instead of a read outside the vector.
    if (tab_ < 0 || tab_ >= std::ssize(param_.paramData)) return {};
    return param_.paramData[tab_].rankType;
  }

  void ShowTab(int index, const Ref<Node>& tab) const {
    const int type = param_.paramData[index].rankType;
    tab->setSkin(index == tab_ ? "select" : "ordinary");
    SetButtonText(tab, type == kPlayers ? tr("loc_rank_person") : type == kAlliances ? tr("loc_rank_corp") : "");
  }

  void ChooseTab(int index) {
    if (index == tab_) return;
    tab_ = index;
    tabs_->refresh();
    SelectLeftTab(index);
  }

  void OpenRewards() override {
    // An unknown type opens the players' rewards.
    OpenWindow(BossRankReward2Param{param_.actId, GetRankType().value_or(kPlayers), GetRange(), GetFetched().self});
  }

  // ---- Rows ----

  std::string DescribeScore(std::int64_t score, bool isAlliance) const {
    // An alliance's score is often the bare number where a player's gets a phrase; in the capital
    // war a player has no score text at all.
    switch (GetActivityKind()) {
      case ActivityType::eventArtillery:
        return isAlliance ? ToText(score) : tr("loc_activity_boss_rank_score", {score});
      case ActivityType::northBattlefield:
        return tr(isAlliance ? "loc_activity_slg_upgrade_monster_rank_2" : "loc_activity_slg_upgrade_monster_rank_1",
                  {score});
      case ActivityType::kingWar: return ToText(score);
      case ActivityType::capitalWar: return isAlliance ? ToText(score) : "";
      default: return "";
    }
  }

  void ShowPlace(const Place& place, const Ref<Node>& row) const override { ShowOwn(place.data, row); }

  void ShowOwn(const Ref<RankRow>& data, const Ref<Node>& row) const override {
    // An empty type isn't equal to kAlliances, so such rows are painted as players.
    const bool isAlliance = GetRankType() == kAlliances;
    Texts texts;
    if (data) {
      texts.name = data->player ? data->player->name : "";
      texts.score = DescribeScore(data->score, isAlliance);
      // Members read as count and capacity, such as 12/50, and stay blank for an alliance without
      // a name.
      if (isAlliance && data->alliance && !data->alliance->name.empty()) {
        texts.members = ToText(data->alliance->allyCount) + "/" + ToText(data->alliance->allyCapacity);
      }
    }
    PaintRow(row, isAlliance ? "corps" : "player_integral", data, texts);
  }

  BossRank2Param param_;
  int tab_ = 0;  // of paramData
  Ref<GUIScrollSlider> tabs_;
};

const RegisterWindow<WindowBossRank2> kBossRank2(BossRank2Param::kWindow);

}  // namespace
