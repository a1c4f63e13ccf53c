// What the scrum war pays for each rank.
#include "game/activity/config/config_activity_model.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/panels/outcome_rewards.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// The fixed texts are set once in InitUI, while the ranks are read anew at each opening. The
// layout has its own row for each rank, so rows are shown or hidden rather than created.
class WindowCorpsBattle4Rerward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_reward_corps_scuffle.ani");
    root->At("title/title_label")->setString(tr("loc_achievement_reward"));
    root->At("rank_title_label")->setString(tr("loc_corps_scrum_ranking"));
    root->At("reward_title_label")->setString(tr("loc_activity_reward_show_title_ss"));
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    constexpr int kRanks = 4;
    WindowBase::OnOpenWindow(param);
    const auto ranks = gCorpsBattle4Data.GetRankData();
    for (int i = 0; i < kRanks; ++i) {
      const Ref<Node> row = root->At("rank" + ToText(i + 1));
      // With three ranks, i = 3 hides the node rank4. Ranks beyond the fourth have no row and are
      // not shown.
      row->setVisible(i < std::ssize(ranks));
      // Reads back the flag just set, which keeps ranks[i] below within bounds.
      if (!row->isVisible()) continue;
      const ConfigRow& rank = *ranks[i];
      row->At("rank_label")->setString(ToText(i + 1));
      row->At("number_label1")->setString(GlobleFunc.FormatThousand(rank.doubleValue("corps_score")));
      row->At("number_label2")->setString(GlobleFunc.FormatThousand(rank.doubleValue("corps_goods")));
      // Items come first and the contribution last. An empty item text is not parsed, and a
      // contribution of 0 adds no entry, so the list may stay empty.
      std::vector<RewardEntry> rewards;
      if (const std::string& text = rank.strValue("member_reward"); !text.empty()) rewards = GetRewardListByCfg2(text);
      if (rank.intValue("single_contribution") > 0) rewards.push_back(GetContributionReward(rank));
      ShowOutcomeRewards(row, rewards);
    }
  }

  // The event that closes floating windows takes this one back too.
  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_close_floating_window) GoBack();
    return true;
  }
};

const RegisterWindow<WindowCorpsBattle4Rerward> kReward(1204);

}  // namespace
