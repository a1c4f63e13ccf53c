// The last step before a fight in the expedition. In the hero trial the player lines up heroes on a board; in the
// others his city sends what the camps and barracks hold.
#include "game/battle/battle_entities.h"
#include "game/battle/battle_units.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/windows/troop_board.h"
#include "game/expedition/windows/window_485_expedition_attack.h"
#include "game/heroes/hero_stats.h"
#include "game/panels/hero_board.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

class WindowExpeditionArraying : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("expedition_fight_preparation_arraying_ui.ani");
    root->At("camera_mask")->setContentSize(GetScreenSize());
    PlaceInSafeArea(root->At("left_top"), {0, 1});
    PlaceInSafeArea(root->At("right_top"), {1, 1});
    PlaceInSafeArea(root->At("left_bottom"), {0, 0});
    PlaceInSafeArea(root->At("right_bottom"), {1, 0});
    SetButtonText(ButtonAt(root, "back"), tr("loc_commander_battle_prepare"));
    for (const char* type : {"kaishi", "zhandou"}) {
      SetButtonText(ButtonAt(root, type), tr("loc_commander_battle_start"));
    }
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      if (!level_.chapterCfg) {
        if (button->buttonType() == "back" && event == YXButtonEventClick) GoBack();
        return;
      }
      if (IsHeroTrial()) heroes_.OnButton(button, event);
      if (event == YXButtonEventClick) OnClicked(button);
    };
    callbackOnUpdate = [this](double) {
      if (!troops_.Tick()) return;
      UpdateUI();
      PostEvent(EVENT_TYPE::e_event_type_embattle_red_point_refresh);
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    level_ = *ReadParam<ExpeditionLevelParam>(param);
    root->playAnimation(IsHeroTrial() ? "idle" : "arraying" + ToText(level_.expeditionType));
    if (!level_.chapterCfg) return;
    if (IsHeroTrial()) return OpenHeroBoard();
    troops_.Open(root, level_);
    troops_.Update();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_expedition_hero_formaiton_refresh:
      case EVENT_TYPE::e_event_type_expedition_elite_formaiton_refresh:
      case EVENT_TYPE::e_event_type_expedition_army_formaiton_refresh:
      case EVENT_TYPE::e_event_update_buildOrUpgrade_state:
      case EVENT_TYPE::e_event_gm_upgrate_success:
      case EVENT_TYPE::e_event_gm_level_up_success:
      case EVENT_TYPE::e_event_gm_auto_build_success:
      case EVENT_TYPE::e_event_soldier_message_back:
      case EVENT_TYPE::e_event_building_update_progress_pipe:
      case EVENT_TYPE::e_event_game_city_unselect_building:
      case EVENT_TYPE::e_event_type_elite_army_upgrade_success: UpdateUI(); break;
    }
    return true;
  }

 private:
  bool IsHeroTrial() const { return level_.expeditionType == ExpeditionType::hero; }

  // The level's text names the heroes of the other side. Whatever slots it gives them, they stand side by side.
  void OpenHeroBoard() {
    HeroBoardParam board{.formation = gExpeditionData.formData.hero,
                         .most = level_.chapterCfg->int32Value("hero_limit"),
                         .isRivalFightOnBoard = true};
    for (const LevelHeroRecord& hero : GetBattleGarrisonHeroDatas(level_.chapterCfg->strValue("hero"))) {
      const int slot = static_cast<int>(board.rivals.size()) + 1;
      if (slot > HeroBoard::kSlots) break;
      board.rivals[slot] = MakeHeroRecord(BattleHeroRecord{
          .modelId = hero.heroDataId,
          .level = hero.heroLv,
          .star = hero.heroStar,
          .stage = hero.heroStage,
          .awaken = hero.isAwake});
      board.rivalFight += GetEnemyHeroFightValue(
          GetHeroCfgById(hero.heroDataId),
          {static_cast<double>(hero.heroHP), static_cast<double>(hero.heroAttack), hero.heroLv});
    }
    PartAt(root, "limit_label")->setString(DescribeHeroLimit(board.most));
    heroes_.Open(*this, std::move(board));
    gExpeditionData.ownHeroAttackFight = heroes_.GetFight();
  }

  void UpdateUI() {
    if (!level_.chapterCfg) return;
    if (!IsHeroTrial()) return troops_.Update();
    heroes_.Update();
    gExpeditionData.ownHeroAttackFight = heroes_.GetFight();
  }

  void OnClicked(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "back") return GoBack();
    if (type == "xinxi") {
      const char* text = IsHeroTrial() ? "loc_expedition_hero_rules" : "loc_expedition_army_rules";
      OpenWindow(RuleTextParam{.content = tr(text)});
    } else if (type == "kaishi") {
      StartHeroTrial();
    } else if (type == "zhandou") {
      RequestExpeditionStartBattle(level_.chapterCfg->intValue("id"));
    } else if (!IsHeroTrial()) {
      troops_.OnButton(*button);
    }
  }

  void StartHeroTrial() {
    if (heroes_.GetFormation().empty()) {
      return WarnKey("loc_commander_battle_empty_atk_tips");
    }
    gExpeditionData.formData.hero = heroes_.GetFormation();
    gExpeditionData.ownHeroAttackFight = heroes_.GetFight();
    RequestExpeditionStartBattle(level_.chapterCfg->intValue("id"));
  }

  ExpeditionLevelParam level_;
  HeroBoard heroes_;
  TroopBoard troops_;
};

const RegisterWindow<WindowExpeditionArraying> kExpeditionArraying(kExpeditionArrayingWindow);

}  // namespace
