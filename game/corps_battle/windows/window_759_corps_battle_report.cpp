// The record of the legion war: the player's fights, and the log.
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps_battle/windows/war_views.h"
#include "game/panels/war_reports.h"
#include "host/data/player.h"

namespace {

// The values do double duty: they number the tag_anim nodes and are cast to CorpsBattleInfoKind in
// the request, so they can't be renumbered on their own.
enum Tab { kFights = 1, kLog = 2 };

// Both tabs draw straight from gCorpsBattleData. Ask switches the tab, shows what is stored and
// requests fresh records; the reply then draws again.
class WindowCorpsBattleReport : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_battle_report_corps_battle.ani", Size{520, 326});
    root->At("title/title_label")->setString(tr("loc_corps_war_record"));
    root->At("empty_label")->setString(tr("loc_battle_log_no_log"));
    for (const int tab : {kFights, kLog}) {
      const Ref<Node> button = root->At("tag_anim" + ToText(tab));
      SetButtonText(button, tr(tab == kFights ? "loc_corps_war_my_battle" : "loc_corps_war_battle_record"));
      button->OnClick([this, tab](const Ref<Node>&) {
        // Tapping the tab that is already open sends no new request.
        if (tab != tab_) Ask(tab);
      });
    }
    fights_ = CreateList(
        root->At("slider1"),
        {.count = [] { return Count(gCorpsBattleData.report); },
         .file = "popup_battle_report_corps_battle_btn_report.ani",
         .heights = {103},
         .show = [](int index, const Ref<Node>& row) { ShowFight(index, row); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    Ask(kFights);
  }

 private:
  void Ask(int tab) {
    // Must be set before Show, which picks the skin and the list by it.
    tab_ = tab;
    Show();
    // The reply draws whichever tab is open when it arrives. If the player goes from the fights to
    // the log before the first answer, that answer merely redraws the log.
    RequestCorpsBattleIntelligence(static_cast<CorpsBattleInfoKind>(tab), WhileOpen([this] { Show(); }));
  }

  void Show() {
    for (const int tab : {kFights, kLog})
      root->At("tag_anim" + ToText(tab))->setSkin(tab == tab_ ? "select" : "ordinary");
    // Emptiness is judged for the open tab alone, so a full log doesn't hide the empty notice of
    // the fights.
    const bool isEmpty = tab_ == kFights ? gCorpsBattleData.report.empty() : gCorpsBattleData.logs.empty();
    root->setSkin(isEmpty ? "empty" : tab_ == kFights ? "report" : "log");
    // Only the open tab's list is filled; the other one is brought up to date when Ask switches to
    // it.
    if (tab_ == kFights) return fights_->refresh(true);
    ShowWarLog(root->At("slider2"), "popup_battle_report_corps_battle_res_log.ani",
               GroupWarLog(gCorpsBattleData.logs, true), false, {16, 16, 4});
  }

  static void ShowFight(int index, const Ref<Node>& row) {
    // The index is valid because the list takes its count from this same vector; a changed report
    // needs a refresh before rows are drawn by it.
    const BattleReportRecord& report = gCorpsBattleData.report[index];
    const int point = static_cast<int>(report.pointId);
    row->At("title_label")
        ->setString(
            GetWarPlaceName(point) + GetWarPlacePosition(point) + "   " + GetLocalDateAndTime(report.createdAt));
    // With either side's player absent there is no fight to draw, so the row keeps just its title
    // with place and time.
    if (!report.attacker.player || !report.defender.player) return HideFight(row);
    row->At("leave_word_anim")->setVisible(false);
    ShowFightRow(row, report, {.viewerId = DataPlayer.GetPlayerID().value_or(0)});
  }

  int tab_ = kFights;
  Ref<GUIScrollSlider> fights_;
};

const RegisterWindow<WindowCorpsBattleReport> kReport(759);

}  // namespace
