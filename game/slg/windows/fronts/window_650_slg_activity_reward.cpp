/*
 * Lists the rewards for taking part in the resource war, which depend on how many people do, and
 * lets the player claim them. Opening the window copies the head count and the claimed ids out of
 * the activity's record; UpdateUI then reads the reward rows and refreshes the list. A click on a
 * row's button asks the server for that reward, and the answer adds its id to the claimed set and
 * draws the list again. What a row shows thus rests on the copies taken at opening, plus what has
 * been claimed since.
 */
#include "game/slg/windows/fronts/window_650_slg_activity_reward.h"

#include <set>

#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/panels/reward_strip.h"
#include "game/task/task_text.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowSLGActivityReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_reward_corps_imperialism.ani");
    root->At("title/title_label")->setString(tr("loc_activity_slg_res_war_join_reward"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rewardList); },
         .file = "popup_reward_corps_imperialism_res.ani",
         .heights = {55},
         .show = [this](int index, const Ref<Node>& row) { ShowReward(rewardList[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "lingqu") {
                 Claim(rewardList[index]);
               }
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<ResourceWarParam>(param);
    if (!opened->actData) return GoBack();
    actId = opened->actId;
    appointsNum = opened->actData->memberCount;
    claimed = {opened->actData->claimed.begin(), opened->actData->claimed.end()};
    UpdateUI();
  }

 private:
  // The rows are replaced before the refresh, because the list's callbacks read rewardList by
  // index.
  void UpdateUI() {
    rewardList = GetActivityCommonCfg("ct_activity_res_war_reward", actId, "id");
    list_->refresh();
  }

  // Reaching the goal exactly is enough: with a goal of 20, 19 people leave the reward locked and
  // 20 open it.
  bool IsReached(const Ref<ConfigRow>& reward) const { return appointsNum >= GetTaskMaxProgressById(reward); }
  bool IsClaimed(const Ref<ConfigRow>& reward) const { return claimed.contains(reward->intValue("id")); }

  void ShowReward(const Ref<ConfigRow>& reward, const Ref<Node>& row) {
    row->At("desc_label")->setString(GetTaskDescById(reward, appointsNum));
    const Ref<Node> button = ButtonAt(row, "lingqu"), face = GetButtonFace(button);
    // A claimed reward and one that is still out of reach both get the grey button; only the
    // caption tells them apart.
    const bool isClaimable = !IsClaimed(reward) && IsReached(reward);
    SetButtonText(button, tr(IsClaimed(reward) ? "loc_growth_fund_state_already_get" : "loc_guild_gift_get"));
    face->setSkin(isClaimable ? "green0_effect" : "grey0");
    isClaimable ? face->playAnimation("effect") : face->playAnimation("Push", 0, true);
    ShowRewardStrip(row->At("slider"), {.rewards = GetRewardListByCfg2(reward->strValue("reward"))});
  }

  void Claim(const Ref<ConfigRow>& reward) {
    // The grey button isn't disabled, so a click on it has to be turned away here.
    if (IsClaimed(reward) || !IsReached(reward)) return;
    const std::int64_t id = reward->intValue("id");
    // The id is taken by value, so the callback doesn't depend on the row. It joins the set only
    // when the reply comes, and the activity's record itself isn't changed.
    RequestActivitySSTaskReward({{actId, id}}, WhileOpen([this, id](const ActivityAwardReply&) {
                                  claimed.insert(id);
                                  UpdateUI();
                                }));
  }

  std::int64_t actId = 0, appointsNum = 0;  // those who take part
  std::set<std::int64_t> claimed;           // also what was claimed here
  ConfigRows rewardList;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSLGActivityReward> kReward(kResourceWarRewardWindow);

}  // namespace
