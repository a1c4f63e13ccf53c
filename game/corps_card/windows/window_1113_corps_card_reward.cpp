// What the table war pays for each outcome.
#include "game/activity/config/config_activity_model.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps_card/data_corps_card.h"
#include "game/panels/outcome_rewards.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// Must match both kNames and the layout's rows, weekly_res1 to weekly_res4.
constexpr int kOutcomes = 4;

// Puts the contribution ahead of the entries from member_reward. A contribution of 0 or an empty
// text adds nothing, so the list can be empty.
std::vector<RewardEntry> GetRewards(const ConfigRow& outcome) {
  std::vector<RewardEntry> rewards;
  if (outcome.intValue("single_contribution") > 0) rewards.push_back(GetContributionReward(outcome));
  if (const std::string& text = outcome.strValue("member_reward"); !text.empty()) {
    for (const RewardEntry& reward : GetRewardListByCfg2(text)) rewards.push_back(reward);
  }
  return rewards;
}

class WindowCorpsCardReward : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("corps_rockover_battle_reward_preview_popup.ani");
    root->At("title/title_label")->setString(tr("loc_corps_war_reward_preview"));
    root->At("result_label")->setString(tr("loc_corps_war_reward_single_result"));
    root->At("reward_label")->setString(tr("loc_corps_war_reward_single_reward"));
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    static constexpr const char* kNames[] = {"win", "tie", "lose", "match_fail"};
    WindowBase::OnOpenWindow(param);
    const auto outcomes = GetCorpsCardRewardCfg();
    for (int i = 0; i < kOutcomes; ++i) {
      const Ref<Node> row = root->At("weekly_res" + ToText(i + 1));
      // Outcomes and names are matched by position alone, so the first configured row is shown as
      // the win and the fourth as match_fail. With three rows configured, 3 < 3 is false and the
      // last row is hidden.
      row->setVisible(i < std::ssize(outcomes));
      // The visibility just set is also the bounds check for outcomes[i].
      if (row->isVisible()) ShowOutcome(row, tr(std::string("loc_corps_war_result_") + kNames[i]), *outcomes[i]);
    }
  }

 private:
  void ShowOutcome(const Ref<Node>& row, const std::string& name, const ConfigRow& outcome) {
    row->At("name_label")->setString(name);
    row->At("number_label1")->setString(GlobleFunc.FormatThousand(outcome.doubleValue("corps_goods")));
    row->At("number_label2")->setString(GlobleFunc.FormatThousand(outcome.doubleValue("corps_score")));
    // The two numbers above are columns of their own; only what GetRewards collects is drawn as
    // reward entries.
    ShowOutcomeRewards(row, GetRewards(outcome), true);
  }
};

const RegisterWindow<WindowCorpsCardReward> kReward(1113);

}  // namespace
