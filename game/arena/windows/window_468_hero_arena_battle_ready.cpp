// The last step before a fight in the hero arena: the attackers are lined up against the defence of the chosen rival.
#include "game/arena/data_hero_arena.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/panels/hero_board.h"
#include "host/ui/node.h"

namespace {

class WindowHeroArenaBattleReady : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_fight_preparation_arraying_arena.ani");
    SetButtonText(ButtonAt(root, "back"), tr("loc_commander_battle_prepare"));
    SetButtonText(ButtonAt(root, "kaishi"), tr("loc_commander_battle_start"));
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      board_.OnButton(button, event);
      if (event == YXButtonEventClick) OnClicked(button->buttonType());
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    ShowBoard();
  }

  // The device's back key asks as well: the challenge is spent, and the line-up isn't saved yet.
  void GoBack() override {
    AskToConfirm(tr("loc_commander_battle_quit_warning1"), WhileOpen([this] { Leave(); }));
  }

 private:
  // It closes when the line-up is saved. If the server refuses, the player isn't kept here.
  void Leave() {
    const bool isRefused = isUnsaved_;
    SaveFormation(WhileOpen([this] { WindowBase::GoBack(); }));
    if (isRefused && IsOpen()) WindowBase::GoBack();
  }

  void ShowBoard() {
    const HeroArenaRival& rival = gHeroArenaData.rivalData;
    HeroBoardParam board{.formation = gEmbattleData.attackList};
    for (const auto& [slot, hero] : rival.heroes) {
      if (hero.modelId != 0) board.rivals[slot] = MakeHeroRecord(hero);
    }
    if (rival.player && rival.player->player) board.rivalFight = rival.player->player->power;
    board_.Open(*this, std::move(board));
  }

  void OnClicked(const std::string& type) {
    if (type == "back") GoBack();
    if (type == "xinxi") OpenWindow(RuleTextParam{.content = tr("loc_commander_battle_hero_setting_rules")});
    if (type == "kaishi") Start();
  }

  void Start() {
    if (board_.GetFormation().empty()) {
      return WarnKey("loc_commander_battle_empty_atk_tips");
    }
    SaveFormation(WhileOpen([] { RequestHeroArenaStartFight(gHeroArenaData.rivalData.rivalConfigId); }));
  }

  void SaveFormation(std::function<void()> callback) {
    if (!board_.IsChanged()) return callback();
    isUnsaved_ = true;
    const auto onSaved = [](auto& window) {
      window.isUnsaved_ = false;
      if (!window.board_.IsChanged()) window.ShowBoard();  // it was opened again in the meantime
    };
    RequestSaveFormation(
        board_.GetFormation(), true, [callback = std::move(callback), show = WhileShown(this, onSaved)] {
          show();
          callback();
        });
  }

  HeroBoard board_;
  bool isUnsaved_ = false;  // a line-up was sent that the server hasn't taken yet
};

const RegisterWindow<WindowHeroArenaBattleReady> kBattleReady(kHeroArenaReadyWindow);

}  // namespace
