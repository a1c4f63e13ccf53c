/*
 * Shows the cost, distance and duration of a march and sends it once the player confirms. Opening
 * the window copies the parameter and keeps the stage and the cost, and StartMarch later judges by
 * these kept values together with the player's current action points. Confirming ends in one of
 * three ways: the march is requested, the window for buying marches opens, or a warning appears.
 * The window closes itself only after the reply to the march.
 */
#include "game/corps_battle/windows/window_756_corps_battle_march.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle/windows/war_views.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

class WindowCorpsBattleMarch : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_start_marching_corps_battle.ani");
    root->At("title/title_label")->setString(tr("loc_corps_war_move_start"));
    const char* captions[] = {"loc_corps_war_act_cost", "loc_corps_war_move_distance", "loc_corps_war_move_time"};
    // Labels are numbered from 1, so captions[0], the cost, goes to desc_label1; number_label1 to
    // number_label3 follow the same order.
    for (int i = 0; i < 3; ++i) root->At("desc_label" + ToText(i + 1))->setString(tr(captions[i]));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_corps_war_button_move"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") StartMarch();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<CorpsBattleMarchParam>(param);
    // Without a target nothing is filled in, and StartMarch makes the same test, so confirming
    // does nothing either.
    if (param_.targetPointId <= 0) return;
    ShowPoint(1, gCorpsBattleData.stayPointId, GetWarPlaceName(gCorpsBattleData.stayPointId));
    ShowPoint(2, param_.targetPointId, GetWarPointName(param_.targetPointId));
    stage_ = gCorpsBattleData.stage;
    const auto cfg = GetCorpsBattleStageCfg();
    // A stage without a config row costs 0, which is shown as free and lets a player without
    // action points pass the test in StartMarch.
    cost_ = cfg ? cfg->intValue("cost_act") : 0;
    root->At("number_label1")
        ->setString(
            cost_ > 0 ? "{T=rich/btn_consume_12_march_token.png} x" + ToText(cost_) : tr("loc_corps_war_act_no_cost"));
    root->At("number_label2")->setString(ToText(param_.marchPoints.value_or(0)));
    root->At("number_label3")->setString(timeutils::FormatTimePeriod2(param_.marchDuration));
  }

 private:
  // place: 1 for where the troop is, 2 for where it goes
  void ShowPoint(int place, int pointId, const std::string& name) {
    const std::string number = ToText(place);
    // The icon changes only if the table has the point, and the state only if the war data has it;
    // the name is set in either case.
    const auto row = TD.getTable("ct_corps_war_point").row(pointId);
    if (row) root->At("building_icon" + number)->setSkin(row->strValue("model"));
    root->At("name_label" + number)->setString(name);
    if (GetPointData(pointId)) root->At("state_icon" + number)->setSkin(GetWarPointColor(pointId));
  }

  void StartMarch() {
    if (param_.targetPointId <= 0) return;
    const CorpsBattlePlayerRecord& player = gCorpsBattleData.player;
    // An absent actValue counts as 0. With a cost of 2, a player holding 1 is turned away, except
    // in the crazy stage, where the points held don't matter.
    if (player.actValue.value_or(0) >= cost_ || stage_ == CorpsBattleStage::Stage_Battle_Crazy) {
      // The target is captured because the window may be showing another point by the time the
      // reply comes; a late answer for the old point must not close it.
      return RequestStartMarch(param_.targetPointId, WhileShown(this, [target = param_.targetPointId](auto& window) {
                                 if (window.param_.targetPointId == target) window.GoBack();
                               }));
    }
    const auto cfg = TD.getTable("ct_corps_war_stage").row(stage_);
    // Buying is offered while purchases are below the stage's limit: with a limit of 3, having
    // bought 2 opens the window and having bought 3 gives the warning. A missing row makes the
    // limit 0, which also ends in the warning.
    if (player.actBought < (cfg ? cfg->intValue("buy_limited") : 0)) return OpenBuyMarchWindow();
    WarnKey("loc_corps_war_error_tips_12");
  }

  CorpsBattleMarchParam param_;
  int stage_ = 1;
  std::int64_t cost_ = 0;
};

const RegisterWindow<WindowCorpsBattleMarch> kMarch(CorpsBattleMarchParam::kWindow);

}  // namespace
