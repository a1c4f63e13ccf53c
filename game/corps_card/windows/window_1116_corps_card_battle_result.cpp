// How a fight of the table war ended.
#include "game/battle/battle_outcome.h"
#include "game/battle/way_back.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/corps_card/data_corps_card.h"
#include "game/panels/war_result.h"

namespace {

class WindowCorpsCardBattleResult : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_battle_settle_accounts.ani");
    SetNeedMask(true);
    // The back key is turned off, so the fanhui button, which calls LeaveBattle, is the way out
    // that this window offers.
    SetAcceptBackKey(false);
    root->setSkin("rockover");
    root->OnClick([](const Ref<Node>& button) {
      if (button->buttonType() == "fanhui") LeaveBattle();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The window must be opened with a BattleOutcome, since the result panel and the destruction
    // rate both read it.
    const auto outcome = ReadParam<BattleOutcome>(param);
    // With no stored result a fresh record is used, so the code below can dereference it and the
    // window shows that record's initial score.
    const auto result = gCorpsCard.battleResultData ? gCorpsCard.battleResultData : MakeRef<CorpsCardFinishResult>();
    ShowWarResult(root, *outcome, *result, false);
    root->At("completeness_label")
        ->setString(tr("loc_battle_destruction_rate") + "{S=18}" + ToText(PercentUp(outcome->buildDestoryRate)) + "%");
    root->At("rewards_label")->setString(tr("loc_gve_rewards"));
    root->At("cup_label")->setString(ToText(result->score));
  }
};

const RegisterWindow<WindowCorpsCardBattleResult> kResult(1116);

}  // namespace
