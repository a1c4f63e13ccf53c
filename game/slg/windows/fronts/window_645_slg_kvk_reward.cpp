// What the alliances get for their rank among several servers.
#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/panels/outcome_rewards.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

class WindowSLGKVKReward : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_reward_corps_kvk.ani");
    root->At("title/title_label")->setString(tr("loc_rank_reward"));
    root->At("rank_label")->setString(tr("loc_rank_hero_ce_ranking"));
    root->At("reward_label")->setString(tr("loc_rank_reward"));
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The rank shown is the place in this list, not a value read from the row. The rows must
    // therefore come in order and without gaps: with ranks 1, 2 and 4 in the table, the third row
    // would still show 3.
    const auto ranks = GetActivityCommonCfg2("ct_slg_kvk_reward", "rank");
    ShowList(root->At("slider"),
             {.count = [ranks] { return Count(ranks); },
              .file = "popup_reward_corps_kvk_res.ani",
              .heights = {55},
              .show = [ranks](int index, const Ref<Node>& row) { ShowRank(index + 1, *ranks[index], row); }});
    root->playAnimation("Push");
  }

 private:
  static void ShowRank(int rank, const ConfigRow& cfg, const Ref<Node>& row) {
    constexpr int kSkins = 4;
    // The first three ranks have a skin of their own and the rest share the fourth: rank 2 gives
    // "skin2", rank 9 gives "skin4".
    row->setSkin("skin" + ToText(std::min(rank, kSkins)));
    row->At("rank_label")->setString(ToText(rank));
    row->At("integral_label")->setString(GlobleFunc.FormatThousand(static_cast<double>(cfg.intValue("corps_score"))));
    row->At("goods_label")->setString(GlobleFunc.FormatThousand(static_cast<double>(cfg.intValue("corps_goods"))));
    auto rewards = GetRewardListByCfg2(cfg.strValue("rank_reward"));
    // The contribution is kept in a column of its own, so it is added behind the listed rewards,
    // and left out when it is zero.
    if (cfg.intValue("single_contribution") > 0) rewards.push_back(GetContributionReward(cfg));
    ShowOutcomeRewards(row, std::move(rewards));
  }
};

const RegisterWindow<WindowSLGKVKReward> kRewards(645);

}  // namespace
