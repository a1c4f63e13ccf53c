// The HUD of most battles: how much of the city is destroyed, and the way out. It ends the battle as the world decides;
// what follows is up to the feature that started it.

#include "game/battle/data_battle.h"
#include "game/battle/game_battle.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/guide/scenes.h"
#include "host/enums.h"

namespace {

class WindowBattleHud : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_battlefield.ani");
    SetButtonText(ButtonAt(root, "chetui"), tr("loc_commander_battle_quit"));
    ShowDestroyedShare(0);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "chetui") AskToQuit();
    });
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_game_init: FollowBattle(); break;
      case EVENT_TYPE::e_event_trigger_action_show_battle_ui: root->setVisible(true); break;
      case EVENT_TYPE::e_event_trigger_action_hide_battle_ui: root->setVisible(false); break;
    }
    return true;
  }

  bool AnswersBackKey() const override { return true; }
  void GoBack() override { AskToQuit(); }  // the back key leads out of the battle, not out of its HUD

 private:
  void FollowBattle() {
    game_ = RefCast<GameBattle>(GetCurGame());
    if (!game_) return;
    game_->GetWorld()->attachListenerBattle(
        WhileOpen([this](const std::string& event, const BattleContext& context) { OnBattleEvent(event, context); }));
  }

  void OnBattleEvent(const std::string& event, const BattleContext& context) {
    // The battle tells a victory by one of two names, or by both.
    const bool isWon = event == "on_win_battle" || event == "on_battle_win";
    const bool isLost = event == "on_lose_battle" || event == "on_retreat_done";
    if (context.hasVar("destroy_rate")) ShowDestroyedShare(context.getVarFloat("destroy_rate"));
    if (isWon) End(static_cast<int>(context.getVarIntDef("star", kAllStars)));
    if (isLost) End(0);
  }

  void ShowDestroyedShare(double share) {
    destroyed_ = share;
    root->At("destroy_label")->setString(ToText(PercentDown(share)) + "%");
  }

  void End(int stars) { game_->End({.starNum = stars, .buildDestoryRate = destroyed_}); }

  void AskToQuit() {
    if (game_) game_->AskToQuit(WhileOpen([this] { End(0); }));
  }

  Ref<GameBattle> game_;
  double destroyed_ = 0;
};

const RegisterWindow<WindowBattleHud> kBattleHud(WINDOW_TYPE::WINDOW_BATTLE_HUD);

}  // namespace
