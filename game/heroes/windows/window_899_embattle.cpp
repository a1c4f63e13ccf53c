/*
 * Draws the line-up before a fight: who attacks from the finished hero camps, and how full the
 * assembly areas are. On the tab of the arena's defence a HeroBoard edits the defending formation
 * as well. Opening copies the parameter first, because everything later depends on it; Show then
 * rebuilds camps_ and barracks_ and draws the slots from them. Taps turn a button's number into an
 * index of these lists, so they refer to what was last drawn. Events from outside and a finished
 * recovery run Show again, and the start button hands over to the caller's function.
 */
#include "game/heroes/windows/window_899_embattle.h"

#include "game/building/data_building.h"
#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"
#include "game/elite_army/windows/window_516_assembly_area_train_list.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/windows/camp_formation.h"
#include "game/heroes/windows/window_430_hero_garrison_list.h"
#include "game/icons/hero_icons.h"
#include "game/panels/hero_board.h"
#include "game/player/data_player.h"
#include "host/data/building.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

constexpr int kArenaDefence = 4;  // the tab

class WindowEmbattle : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_embattle.ani");
    SetButtonText(ButtonAt(root, "kaishi"), tr("loc_embattle_start"));
    SetButtonText(ButtonAt(root, "buchong"), tr("loc_train_all_title"));
    SetButtonText(ButtonAt(root, "xunlian"), tr("loc_goto_training"));
    // The board gets every kind of button event, not just clicks, and gets it before the window
    // does. The window's own buttons react to clicks alone.
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      if (IsArenaDefence()) board_.OnButton(button, event);
      if (event == YXButtonEventClick) OnButton(*button);
    };
    callbackOnUpdate = [this](double) { healing_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<EmbattleWindowParam>(param);
    root->setSkin(IsArenaDefence() ? "hero_arena" : "city");
    root->At("title/title_label")
        ->setString(tr(IsArenaDefence() ? "loc_commander_battle_def_setting" : "loc_embattle_title"));
    // Must come before PointAtFreeCamp, which reads the camps_ that Show fills and points at slots
    // that Show has made visible.
    Show();
    if (IsArenaDefence()) {
      for (const char* ofRival : {"head_anim", "check_btn"}) root->At("hero_board")->At(ofRival)->setVisible(false);
      // Returning here also keeps the guide from pointing at a camp while the defenders are being
      // edited.
      return board_.Open(*this, {.root = root->At("hero_board"), .formation = gEmbattleData.defendList});
    }
    if (GetIsInUnforcedGuide()) PointAtFreeCamp();
  }

  // The arena's defenders have no save button.
  void GoBack() override {
    // Leaving is therefore what saves. An untouched board sends no request, and on the other tabs
    // the board is not asked.
    if (IsArenaDefence() && board_.IsChanged()) RequestSaveFormation(board_.GetFormation(), false);
    WindowBase::GoBack();
  }

  // The payload is not read: whichever of these events arrives, the window is redrawn from the
  // global data. Any other event leaves it as it is.
  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_ctype_garrison_herodata_to_player:
      case EVENT_TYPE::e_event_type_update_hero_all_data:
      case EVENT_TYPE::e_event_type_player_garrison_update:
      case EVENT_TYPE::e_event_type_hero_wound_refresh:
      case EVENT_TYPE::e_event_type_corps_battle_red_point_refresh:
      case EVENT_TYPE::e_event_type_ore_red_point_refresh:
      case EVENT_TYPE::e_event_type_corps_card_update_hero:
      case EVENT_TYPE::e_event_type_attack_barracks_formation_update:
      case EVENT_TYPE::e_event_soldier_message_back:
      case EVENT_TYPE::e_event_trigger_event_close_supply_army_ui: Show(); break;
    }
    return true;
  }

 private:
  bool IsArenaDefence() const { return param_.curSelectTab == kArenaDefence; }
  int Kind() const { return param_.emBattleType.value_or(HERO_FORMATION::CAMPS); }

  void Show() {
    // Comes before ShowCamps, since ShowCamp looks up wounds by hero and would otherwise still
    // find those that are over.
    UpdateWoundHeroList(gHeroData.woundHeroes);  // clears away who has healed
    ShowButton(ButtonAt(root, "kaishi"), static_cast<bool>(param_.callback));
    ShowCamps();
    ShowBarracks();
  }

  // Slots are filled without gaps, so a slot's number is not the camp's place in campDataList.
  // With three camps of which the second is unfinished, camps_ holds the first and the third, and
  // slot 2 shows the third. Slots left over are hidden.
  void ShowCamps() {
    camps_.clear();
    for (const CampBuildingRecord& camp : gPlayerData.campDataList) {
      if (camp.state == BUILDING_STATE::kBuildingState_Normal) camps_.push_back(camp.buildId);
    }
    // Maps a camp's building id to the id of its hero; zero or less counts as a free camp.
    auto attackers = GetCampFormation({.emBattleType = Kind()}, kAttackTab);
    for (int i = 0; i < kLineUpCamps; ++i) {
      const Ref<Node> slot = root->At("camp" + ToText(i + 1));
      slot->setVisible(i < Count(camps_));
      if (slot->isVisible()) ShowCamp(slot, GetHeroDataByHeroId(attackers[camps_[i]]));
    }
  }

  // Focuses the first drawn camp without a hero and stops there. When all of them are taken
  // nothing is focused, but the jump flag is cleared all the same.
  void PointAtFreeCamp() {
    SetJumpTaskType93(false);
    auto attackers = GetCampFormation({.emBattleType = Kind()}, kAttackTab);
    for (int i = 0; i < std::min(kLineUpCamps, Count(camps_)); ++i) {
      if (attackers[camps_[i]] <= 0) return FocusOneButton(root->At("camp" + ToText(i + 1)));
    }
  }

  // A null hero means an empty camp: the head is hidden and the name gives way to a text saying
  // so.
  void ShowCamp(const Ref<Node>& slot, const Ref<HeroRecord>& hero) {
    const Ref<Node> head = slot->At("head");
    head->setVisible(static_cast<bool>(hero));
    slot->At("name_label")->setString(hero ? Local::GetCommanderName(hero->modelId) : tr("loc_embattle_empty"));
    // Stays null when the caller does not want wounds shown, so the slot looks ordinary even if
    // its hero is recovering.
    const auto wound =
        hero && param_.showWoundState ? GetWoundHeroDataByHeroId(hero->heroId) : Ref<WoundedHeroRecord>();
    slot->setSkin(wound ? "healing" : "ordinary");
    // Called for healthy slots too, with end time 0. A wound that started at 1000 and lasts 300
    // ends at 1300; Show then runs again, drops the wound and gives the slot its ordinary skin.
    healing_.Set(slot, {.endTime = wound ? wound->startAt + wound->duration : 0, .ended = [this] { Show(); }});
    if (hero) ShowHeroHeadIcon(head, DescribeHero(*hero));
  }

  void ShowBarracks() {
    barracks_ = GetBuildingsOfModel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy);
    for (int i = 0; i < kLineUpBarracks; ++i) {
      const Ref<Node> slot = root->At("army" + ToText(i + 1));
      slot->setVisible(i < Count(barracks_));
      if (!slot->isVisible()) continue;
      const TRBBuilding& building = barracks_[i];
      // Soldiers present over the room for them, such as 120/300. The room depends on the building
      // and on the kind of army it holds.
      slot->At("number_label")
          ->setString(ToText(GetArmyNumByAttackBarracksId(building.id.value_or(0))) + "/" +
                      ToText(GetBarrackRoom(building, building.armyModelId.value_or(0))));
    }
  }

  void OnButton(const Node& button) {
    const std::string& type = button.buttonType();
    // Buttons are numbered from 1, the lists from 0: camp button 2 opens camps_[1]. The range
    // checks below reject a number that has no entry.
    const int index = GetButtonNumber(button) - 1;
    if (type == "guanbi") GoBack();
    if (type == "camp" && index >= 0 && index < Count(camps_)) {
      // The kind goes along so that the hero is picked for the same formation that this window
      // displays.
      OpenWindow(HeroGarrisonListParam{.buildId = camps_[index], .emBattleType = Kind()});
    }
    if (type == "army" && index >= 0 && index < Count(barracks_)) {
      const TRBBuilding& area = barracks_[index];
      OpenWindow(kSoldierCountWindow,
                 AssemblyAreaParam{.buildId = area.id.value_or(0),
                                   .buildGroupID = area.modelId.value_or(0),
                                   .buildLevel = area.level.value_or(1),
                                   .isSupplementArmy = true});
    }
    if (type == "buchong" || type == "xunlian") OpenSupply(type == "xunlian");
    if (type == "kaishi" && param_.callback) {
      Show();  // somebody may have healed meanwhile
      // A copy, because the function may close this window, and param_ with it, while it is still
      // running.
      const auto fight = param_.callback;
      fight();
    }
  }

  // Fills all assembly areas at once, or leads to one of those that lack soldiers.
  void OpenSupply(bool isOneByOne) {
    constexpr int kArmySupplyWindow = 513;
    enum State { kEmpty = 1, kTraining = 2, kShort = 3 };
    std::vector<TRBBuilding> lacking;
    bool isTraining = false;
    for (int i = 0; i < Count(barracks_); ++i) {
      // Asked by position and not by id, so barracks_ must keep the order in which DataBuilding
      // counts the assembly areas.
      const int state = DataBuilding.GetAttackBarracksState(i);
      if (state == kEmpty || state == kShort) lacking.push_back(barracks_[i]);
      isTraining |= state == kTraining;
    }
    // The two ways have their own tests for having nothing to do: one by one looks at the areas
    // found above, all at once at the supply count. If one area trains and the others are full,
    // lacking is empty and the warning speaks of training; with none in training it says they are
    // full.
    if (isOneByOne ? lacking.empty() : DataBuilding.GetBuildingArmySupplyCount().empty()) {
      WarnKey(isTraining ? "loc_troops_training" : "loc_assembly_area_tips_full");
    } else if (isOneByOne) {
      OpenWindow(AssemblyAreaTrainListParam{lacking});
    } else {
      OpenWindow(kArmySupplyWindow);
    }
  }

  EmbattleWindowParam param_;
  HeroBoard board_;                  // of the arena's defenders
  std::vector<std::int64_t> camps_;  // the finished ones
  std::vector<TRBBuilding> barracks_;
  CountdownLabels healing_;  // the camps whose attackers recover
};

const RegisterWindow<WindowEmbattle> kEmbattle(EmbattleWindowParam::kWindow);

}  // namespace
