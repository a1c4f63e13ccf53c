// The first stop for a player without an alliance: why to have one, what the first one brings, and the ways to get one.
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_701_corps_create.h"
#include "game/corps/windows/window_703_corps_join.h"
#include "game/items/award.h"
#include "game/panels/reward_strip.h"
#include "host/config_table.h"

namespace {

class Window_Corps_Join_Or_Create : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_join_or_create_corps.ani", Size{520, 320});
    for (const char* number : {"1", "2", "3"}) {
      root->At("intro_anim/intro_label" + std::string(number))
          ->setString(tr("loc_corps_first_ui_text" + std::string(number)));
    }
    SetButtonText(ButtonAt(root, "jiaru"), tr("loc_guild_join"));
    SetButtonText(ButtonAt(root, "chuangjian"), tr("loc_guild_creat_title"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string type = button->buttonType();
      GoBack();
      if (type == "jiaru") {
        RequestCorpsList([](const auto& list) {
          // He may have been admitted since.
          if (!IsHasCorps()) OpenWindow(kCorpsJoinWindow, AllianceListParam{.recommendList = list});
        });
      }
      if (type == "chuangjian") OpenWindow(AllianceSettingsParam{.isCreate = true});
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->playAnimation("idle");
    const bool isFirst = gCorpsData.corpsId == -1;
    root->At("reward")->setVisible(isFirst);
    if (isFirst) UpdateFirstJoinReward();
  }

 private:
  // In the panel, or beside it.
  Ref<Node> GetRewardPart(const char* name) const {
    const Ref<Node> part = root->Find(name);
    return part ? part : root->At("reward")->At(name);
  }

  void UpdateFirstJoinReward() {
    GetRewardPart("reward_label")->setString(tr("loc_first_join_corps_desc"));
    std::vector<RewardEntry> rewards;
    if (const Ref<ConfigRow> mail = TD.getTable("ct_mail").row(kFirstAllianceMail)) {
      for (const auto& [id, count] : SplitItemRewards(mail->strValue("item_reward"))) {
        if (id) rewards.push_back({.rewardId = *id, .rewardCount = count.value_or(0)});
      }
    }
    ShowRewardStrip(GetRewardPart("slider_reward"), {.rewards = std::move(rewards)});
  }
};

const RegisterWindow<Window_Corps_Join_Or_Create> kJoinOrCreate(kJoinAllianceWindow);

}  // namespace
