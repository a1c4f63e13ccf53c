// The HUD of the defence war: the city falls, and the stars with it.
#include <string>

#include "game/battle/data_battle.h"
#include "game/battle/defence_war.h"
#include "game/battle/game_battle.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/warnings.h"
#include "game/guide/scenes.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/player/services.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/platform.h"

namespace {

// Shows how much of the city is destroyed, takes away stars accordingly, and decides when the
// battle ends. The window opens before it has a battle: game_ stays empty until e_event_game_init
// leads to FollowBattle, which attaches the listener and sets the speed. From then on the team
// status events drive the percentage, the stars and the end, while the buttons handle quitting and
// speed.
class WindowBattleDefHud : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_battlefield_defensebattle.ani");
    root->playAnimation("enter");
    root->At("number_label")->setString("");  // of the wave
    root->At("time_label")->setString("");    // to the next one
    root->At("desc_label")->setString(tr("loc_defense_hud_text_1"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_defense_hud_quit_button"));
    ShowDestroyedShare(0);
    root->OnClick([this](const Ref<Node>& button) {
      // Clicks before the battle is there or during a retreat do nothing. The check also protects
      // Quit and ChangeSpeed, which use game_ without asking.
      if (!game_ || game_->GetWorld()->isRetreating()) return;
      if (button->buttonType() == "queren") Quit();
      if (button->buttonType() == "jiasu") ChangeSpeed();
    });
  }

  void OnOpenWindow(const WindowParam&) override {
    if (!gBattleData.isNewBattle) OpenAgeWarningView();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_game_init && !gBattleData.isNewBattle) FollowBattle();
    return true;
  }

  bool AnswersBackKey() const override { return true; }
  void GoBack() override {  // the back key is the quit button
    if (game_ && !game_->GetWorld()->isRetreating()) Quit();
  }

 private:
  void FollowBattle() {
    game_ = RefCast<GameBattle>(GetCurGame());
    if (!game_) return;
    waves_ = static_cast<std::int64_t>(GetDefenseCfgs().size());
    if (game_->initConfig) pveType_ = game_->initConfig->pveType;
    // WhileOpen ties the listener to this window, since the lambda holds a plain this.
    game_->GetWorld()->attachListenerBattle(
        WhileOpen([this](const std::string& event, const BattleContext& context) { OnBattleEvent(event, context); }));
    // The events of single squads, heroes and buildings aren't used here, so their listeners get a
    // function that does nothing.
    const auto ignore = [](BattleEntity, const std::string&, const BattleContext&) {};
    game_->squadEventListener = game_->heroEventListener = game_->buildEventListener = ignore;
    ShowDestroyedShare(0);
    ShowButton(ButtonAt(root, "jiasu"), IsFuncOpen(FUNC_UNLOCK_TYPE::welfare));
    ApplySpeed(static_cast<int>(PreferencesStore.getIntegerForKey(SpeedKey(), 1)));
    stars_ = kAllStars;
    for (int star = 1; star <= kAllStars; ++star) root->At("star" + ToText(star))->playLoop("idle");
    // Keeps the latest frame in the crash reports; TellFrame does this on phones only.
    callbackOnUpdate = [this](double) { TellFrame("last_battle_frame", ""); };
  }

  void OnBattleEvent(const std::string& event, const BattleContext& context) {
    const auto share = [&](const char* name) { return context.hasVar(name) ? context.getVarFloat(name) : 0.0; };
    if (event == "on_win_battle") {
      if (pveType_ != BattlePveType::BossBattle && pveType_ != BattlePveType::InstanceBoss) {
        destroyed_ = share("destroy_rate");
      }
    } else if (event == "on_lose_battle") {
      // Stored before End, which reports destroyed_ with the stars. During a retreat End isn't
      // called again here.
      destroyed_ = share("destroy_rate");
      if (!game_->GetWorld()->isRetreating()) End(0);
    } else if (event == "on_update_team_status_done") {
      ShowDestroyedShare(share("destroy_rate"));
      ShowStars();
      // The last wave may come in several parts, so its number alone isn't enough: the event must
      // also mark the last part.
      const bool isLastWave = context.getVarIntDef("current_wave", 0) >= waves_ &&
                              context.hasVar("is_wave_child_last") && context.getVarBool("is_wave_child_last");
      // Asked first, so a city that is wholly destroyed means 0 stars even if the last enemies
      // fall in the same update.
      if (destroyed_ == 1) {
        End(0);
      } else if (isLastWave && share("enemy_destroy_rate") == 1) {
        End(stars_);
      }
    }
  }

  // ---- The city and its stars ----

  int GetPercent() const { return static_cast<int>(PercentDown(destroyed_)); }

  void ShowDestroyedShare(double share) {
    destroyed_ = share;
    root->At("progress_label")->setString(ToText(GetPercent()) + "%");
  }

  void ShowStars() {
    const int percent = GetPercent();
    // Up to 33 percent all three stars stay, from 34 two, from 67 one, and at 100 none.
    const int stars = percent >= 100 ? 0 : percent >= 67 ? 1 : percent >= 34 ? 2 : kAllStars;
    if (stars == stars_) return;
    // Takes away each star above the new number, even when a single update skips a step: from
    // three stars to one at 70 percent, stars 2 and 3 disappear.
    for (int star = stars + 1; star <= kAllStars; ++star) {
      const Ref<Node> node = root->At("star" + ToText(star));
      node->playAnimation("disappear");
      node->At("star_label")->setString(tr("loc_battle_star_" + ToText(star)));
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_battle_get_star);
    }
    stars_ = stars;
  }

  void End(int stars) { game_->End({.starNum = stars, .buildDestoryRate = destroyed_}); }

  // Leaves directly once the battle is over. Before that the first press only turns the button
  // into a question, and the second ends the battle with 0 stars. The question isn't taken back
  // while the window lives.
  void Quit() {
    if (game_->IsOver()) return game_->Leave();
    if (!isQuitAsked_) {
      isQuitAsked_ = true;
      const Ref<Node> button = ButtonAt(root, "queren");
      SetButtonText(button, tr("loc_confirm_question"));
      SetButtonLook(button, "confirm");
      return;
    }
    TellFrame("last_trigger_data", "Trigger Start Retreat:cur_frame:");
    End(0);
  }

  void TellFrame(const char* name, const char* before) const {
    if (PlatformHelper.IsPhone()) CrashReporter.setUserValue(name, before + ToText(game_->GetWorld()->elapsed()));
  }

  // ---- The speed ----

  static std::string SpeedKey() {
    // The speed is remembered for each player; without a player id the bare key is used.
    const auto player = DataPlayer.GetPlayerID();
    return "Pve_Battle_Speed" + (player ? ToText(*player) : "");
  }

  // Sets the number, the button and the battle together, so that they agree. It needs game_, so
  // call it only after FollowBattle has found the battle.
  void ApplySpeed(int speed) {
    speed_ = speed;
    const Ref<Node> button = ButtonAt(root, "jiasu");
    SetButtonLook(button, speed > 1 ? "light" : "ordinary");
    SetButtonText(button, "X" + ToText(speed));
    game_->PlaySpeed(speed);
  }

  void ChangeSpeed() {
    constexpr std::int64_t kLevelForTwo = 284;  // row of ct_battle_config
    constexpr int kFast = ENUM_BUFFER_TYPE::BUFFER_TYPE_BATTLE_SPEED;
    const double level = GetBattelCfgNumberById(kLevelForTwo);
    // The VIP function allows speed 3, otherwise a sufficient player level allows 2. The button
    // goes round: 1, 2, 3, 1 with the highest at 3, and 1, 2, 1 with it at 2. At 1 there is only
    // the warning with the level needed.
    const int highest = GetVipFuncIsopen(kFast).isOpen ? 3 : DataPlayer.GetPlayerLevel() >= level ? 2 : 1;
    if (highest == 1) {
      return WarnKey("loc_function_unlock_player_level", {level});
    }
    int speed = speed_ + 1;
    if (speed > highest) {
      speed = 1;
      if (highest == 2) GetVipFuncIsopen(kFast, true);  // tells what would bring more
    }
    PreferencesStore.setIntegerForKey(SpeedKey(), speed);
    ApplySpeed(speed);
  }

  Ref<GameBattle> game_;
  std::int64_t waves_ = 0;
  int pveType_ = 1, stars_ = kAllStars, speed_ = 1;
  // A share from 0 to 1, where 1 is the whole city; GetPercent turns it into the number shown.
  double destroyed_ = 0;
  bool isQuitAsked_ = false;
};

// Made at program start, which ties the number 455 to this class.
const RegisterWindow<WindowBattleDefHud> kBattleDefHud(455);

}  // namespace
