/*
 * Lists the player's own battles, newest first, with both teams side by side and buttons for the
 * replay and the battle data. OnOpenWindow takes over the report references, drops the null ones
 * and sorts the rest. ShowReport and the click handler then use the same index into that list, so
 * it must not be reordered without a refresh.
 */
#include "game/top_pvp/windows/window_1225_top_pvp_report.h"

#include <algorithm>

#include "game/battle/battle_reports.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/panels/army_cards.h"
#include "game/top_pvp/windows/fights.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "game/top_pvp/windows/window_1232_top_pvp_battle_data.h"
#include "host/ui/node.h"

namespace {

class WindowTopPvpReport : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_chiefcommander_battle_report.ani");
    root->At("title/title_label")->setString(tr("loc_toparena_button_4"));
    root->At("empty_label")->setString(tr("loc_expedition_record_null"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(reports_); },
         .file = "popup_chiefcommander_battle_report_res.ani",
         .heights = {100},
         .show = [this](int index, const Ref<Node>& row) { ShowReport(*reports_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               const auto& report = reports_[index];
               // Report id 0 means that there is no replay; ShowReport shows the row's empty_label
               // in that case.
               if (button->buttonType() == "share" && report->reportId != 0) {
                 WatchTopPvpFight(report->reportId);
               }
               if (button->buttonType() == "tongji") {
                 // The record itself is passed on, so this works for reports without a replay as
                 // well.
                 OpenWindow(TopPvpBattleDataParam{report});
               }
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    reports_ = ReadParam<TopPvpReportParam>(param)->report;
    // Has to come before the sort, which reads createdAt through each reference, as the rows do
    // later.
    std::erase_if(reports_, [](const auto& report) { return !report; });
    // The greater comparison puts the largest createdAt on top, and battles of the same time keep
    // the order in which they came.
    std::ranges::stable_sort(reports_, std::greater(), [](const auto& report) { return report->createdAt; });
    // Judged after the null entries are gone, so a list of nothing but nulls counts as empty.
    root->setSkin(reports_.empty() ? "empty" : "ordinary");
    list_->refresh(true);
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  // The player stands on the left.
  static void ShowReport(const BattleReportRecord& report, const Ref<Node>& row) {
    // If the attacker has no player record, the player is taken for the defender.
    const bool isAttacker = report.attacker.player && IsMe(report.attacker.player->playerId);
    // Either flag, win or defeated, counts as a victory of the attacker. The player has won if
    // that agrees with his side: flag set and attacking, or no flag set and defending. A set flag
    // while he defends gives "fail".
    row->setSkin((report.win || report.defeated) == isAttacker ? "win" : "fail");
    const BattleSideRecord* sides[] = {&report.attacker, &report.defender};
    // Swaps just the two pointers; the records stay as they are, and index 0 becomes the player's
    // side.
    if (!isAttacker) std::swap(sides[0], sides[1]);
    const auto teams = FindSides(row);
    for (int i = 0; i < 2; ++i) {
      // A side without a player record falls back to a default one, so the labels are still
      // written and keep nothing from an earlier drawing.
      const PlayerSimpleRecord player = sides[i]->player ? *sides[i]->player : PlayerSimpleRecord();
      row->At("name_label" + ToText(i + 1))->setString(player.name);
      row->At("fight_label" + ToText(i + 1))
          ->setString("{T=rich/icon_fighting_capacity_12.png}" + ToText(player.power));
      std::vector<Ref<HeroRecord>> heroes;
      for (const BattleHeroRecord& hero : sides[i]->heroes) heroes.push_back(MakeHeroRecord(hero));
      // FindSides may return fewer than two nodes; the missing ones are then looked up by name,
      // team_anim1 or team_anim2.
      const Ref<Node> team = i < Count(teams) ? teams[i] : row->At("team_anim" + ToText(i + 1));
      team->setSkin(heroes.empty() ? "empty" : "ordinary");
      ShowTeam(team, team->At("empty_label"), heroes);
    }
    row->At("win_label")->setString(tr("loc_commander_battle_atk_win"));
    row->At("fail_label")->setString(tr("loc_commander_battle_atk_lose"));
    const Ref<Node> state = GroupAt(row, {ButtonAt(row, "share"), ButtonAt(row, "tongji")});
    state->At("empty_label")->setString(tr("loc_toparena_report1"));
    // Set in both directions, so a row drawn again for another report doesn't keep the old state.
    state->At("empty_label")->setVisible(report.reportId == 0);
    SetButtonText(ButtonAt(row, "share"), tr("loc_topsiege_report_button"));
    SetButtonText(ButtonAt(row, "tongji"), tr("loc_topsiege_data_button"));
    row->At("time_label")->setString(GetReportAge(report.createdAt));
  }

  std::vector<Ref<BattleReportRecord>> reports_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowTopPvpReport> kReport(TopPvpReportParam::kWindow);

}  // namespace
