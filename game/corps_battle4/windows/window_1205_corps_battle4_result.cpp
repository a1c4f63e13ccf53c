// How a fight of the scrum war ended.
#include "game/battle/battle_outcome.h"
#include "game/battle/way_back.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/panels/war_result.h"

namespace {

// The result must be in gCorpsBattle4Data before this window opens, since it is read once in
// OnOpenWindow and not requested here.
class WindowCorpsCard4BattleResult : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_battle_settle_accounts_scuffle.ani");
    SetNeedMask(true);
    // The back key is refused, so that the player leaves by the button, which calls LeaveBattle.
    SetAcceptBackKey(false);
    root->setSkin("destroy");
    root->OnClick([](const Ref<Node>& button) {
      if (button->buttonType() == "fanhui") LeaveBattle();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Dereferenced without a check: whoever opens the window has to pass a BattleOutcome.
    ShowWarResult(root, *ReadParam<BattleOutcome>(param), gCorpsBattle4Data.battleResultData, true);
    root->At("completeness_label")->setString(ToText(gCorpsBattle4Data.battleResultDataScore));
  }
};

const RegisterWindow<WindowCorpsCard4BattleResult> kResult(1205);

}  // namespace
