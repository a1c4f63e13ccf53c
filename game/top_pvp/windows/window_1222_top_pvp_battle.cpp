/*
 * Lists the player's opponents of the mass election, a row for each with its player card, the
 * state of the fight and the line-up. OnOpenWindow copies the opponents and entrants out of the
 * arena record, and the rows and clicks then reach those copies by index. A click leads on to
 * StartTopPvpFight or WatchTopPvpFight. Waiting rows share one set of countdowns, which the update
 * callback drives, and a red point event draws the rows again.
 */
#include "game/top_pvp/windows/window_1222_top_pvp_battle.h"

#include <algorithm>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/panels/army_cards.h"
#include "game/tips/hero_tips.h"
#include "game/top_pvp/windows/fights.h"
#include "game/top_pvp/windows/top_pvp_views.h"

namespace {

class WindowTopPvpBattle : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_chiefcommander_battle_selection_list.ani", Size{533, 336});
    root->At("title/title_label")->setString(tr("loc_toparena_button_1"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(opponents_); },
         .file = "popup_chiefcommander_battle_selection_list_res.ani",
         .heights = {60},
         .show = [this](int index, const Ref<Node>& row) { ShowOpponent(index, row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               const TopPvpMassOpponent& opponent = opponents_[index];
               // A fight that has its result can't be started again from here. Fights of this
               // window are started with team number 1.
               if (button->buttonType() == "zhandou" && !opponent.IsFought()) {
                 StartTopPvpFight(param_, 1, opponent.pid);
               }
               if (button->buttonType() == "huifang") {
                 // An opponent without a form has no report, so 0 is passed in its place.
                 WatchTopPvpFight(opponent.form ? opponent.form->reportId : 0);
               }
             }});
    root->OnClick(GoBackOn("guanbi"));
    callbackOnUpdate = [this](double) { countdowns_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The result is dereferenced at once, so the window has to be opened with a TopPvpBattleParam.
    param_ = *ReadParam<TopPvpBattleParam>(param);
    opponents_.clear();
    if (const auto topArena = GetTopArena(param_.actId)) {
      for (const auto& [key, opponent] : topArena->massOpponent) opponents_.push_back(opponent);
      mass_ = topArena->mass;
    }
    // The position after sorting also numbers the fight, since ShowOpponent passes index + 1 to
    // ShowWaitingFight. Opponents with an equal index keep the order in which massOpponent gave
    // them.
    std::ranges::stable_sort(opponents_, {}, &TopPvpMassOpponent::index);
    list_->refresh(true);
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_activity_red_point_update) list_->refresh();
    return true;
  }

 private:
  void ShowOpponent(int index, const Ref<Node>& row) {
    const TopPvpMassOpponent& opponent = opponents_[index];
    const auto entrant = mass_.find(opponent.pid);
    // An opponent who is not among the entrants gets a blank card.
    ShowEntrant(row, entrant == mass_.end() ? PlayerCardRecord() : entrant->second.player);
    const Ref<Node> state = GroupAt(row, {ButtonAt(row, "zhandou"), ButtonAt(row, "huifang")});
    SetButtonText(ButtonAt(row, "zhandou"), tr("loc_toparena_info_title6"));
    state->At("win_label")->setString(tr("loc_toparena_info_title7"));
    state->At("fail_label")->setString(tr("loc_toparena_info_title8"));
    if (opponent.IsFought()) {
      // Reading form and win without a check relies on IsFought being true only when both are set.
      state->setSkin(*opponent.form->win ? "win" : "fail");
    } else {
      ShowWaitingFight(
          state, countdowns_, param_, index + 1, FightInterval::kMassElection, WhileOpen([this] { list_->refresh(); }));
    }
    const std::vector<BattleHeroRecord> heroes = opponent.form ? opponent.form->hero : std::vector<BattleHeroRecord>();
    const bool isOpen = param_.stateNum == TopPvpClock::kBattle;  // before, nobody may see the line-ups
    // The line-up shows if the battle phase has come and there are heroes. In that phase an
    // opponent with no heroes gets the "none" text; before it the row is "empty" with the tips
    // text, even if heroes are known.
    row->setSkin(isOpen && !heroes.empty() ? "ordinary" : "empty");
    row->At("empty_label")->setString(tr(isOpen ? "loc_toparena_lineup_none" : "loc_toparena_lineup_tips"));
    ShowArmyStrip(
        row->At("slider"),
        {.cards = MakeArmyCards(heroes, {}, 0, {}), .width = 44, .tapHero = ShowHeroTip, .showsAwakening = false});
  }

  static void ShowHeroTip(const BattleHeroRecord& hero, const Ref<Node>& head) {
    ShowHeroTips(head, hero.modelId, MakeHeroRecord(hero));
  }

  TopPvpBattleParam param_;
  std::vector<TopPvpMassOpponent> opponents_;  // as they were when the window opened
  std::map<std::int64_t, TopPvpEntrant> mass_;
  CountdownLabels countdowns_;
  Ref<GUIScrollSlider> list_;
};

// Ties the class to window number 1222; nothing else in the file refers to this object.
const RegisterWindow<WindowTopPvpBattle> kBattle(kTopPvpOpponentsWindow);

}  // namespace
