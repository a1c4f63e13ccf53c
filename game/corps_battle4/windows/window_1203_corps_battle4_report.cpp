// The record of the scrum war: the player's alliance, his fights, and the log.
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/icons/player_head.h"
#include "game/panels/war_reports.h"
#include "game/player/player_icons.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// The numbers serve three uses: they complete the node names tag_anim1 to tag_anim3, and less one
// they index the captions and give the ScrumWarReportKind to request. The loops over the tabs run
// from kOverview to kLog, so these must stay the first and the last, without gaps.
enum Tab { kOverview = 1, kBattles = 2, kLog = 3 };

// An id without a row gives an empty text, so callers can join the result to other text without a
// check.
std::string GetPointName(std::int64_t pointId) {
  const auto point = gCorpsBattle4Data.GetMapPointCfgById(static_cast<int>(pointId));
  return point ? tr(point->strValue("point_name")) : "";
}

// The window keeps no copy of what it shows: each tab draws straight from gCorpsBattle4Data, and
// only the chosen tab and the two lists are its own. A change of tab draws twice, at once from the
// store and again when the answer to the request is in.
class WindowCorpsBatt4leReport : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_battle_report_corps_scuffle.ani", Size{520, 326});
    root->At("title/title_label")->setString(tr("loc_corps_war_record"));
    root->At("empty_label")->setString(tr("loc_battle_log_no_log"));
    const char* tabs[] = {"loc_corps_war_corps_info", "loc_corps_war_my_battle", "loc_corps_war_battle_record"};
    for (int tab = kOverview; tab <= kLog; ++tab) {
      const Ref<Node> button = root->At("tag_anim" + ToText(tab));
      SetButtonText(button, tr(tabs[tab - 1]));
      button->OnClick([this, tab](const Ref<Node>&) { ChooseTab(tab); });
    }
    const char* heads[] = {"loc_corps_war_info_member_id", "loc_corps_scrum_member_position",
                           "loc_corps_war_info_member_atk", "loc_corps_war_info_member_def"};
    for (int i = 0; i < 4; ++i) root->At("head_label" + ToText(i + 1))->setString(tr(heads[i]));
    // Both lists are built once and read the store through callbacks whenever these are called.
    // New data therefore needs no new list, only the refresh in UpdateUI.
    members_ = CreateList(
        root->At("slider1"),
        {.count = [] { return Count(gCorpsBattle4Data.view.players); },
         .file = "popup_battle_report_corps_battle_res_overview.ani",
         .heights = {45},
         .show = [](int index, const Ref<Node>& row) { ShowMember(index, row); }});
    battles_ = CreateList(
        root->At("slider2"),
        {.count = [] { return Count(gCorpsBattle4Data.report); },
         .file = "popup_battle_report_corps_battle_btn_report.ani",
         .heights = {103},
         .show = [](int index, const Ref<Node>& row) { ShowReport(gCorpsBattle4Data.report[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               // The list passes on the row's index, which is also the report's index in the
               // store, since rows are neither sorted nor filtered.
               BattleReportRecord& report = gCorpsBattle4Data.report[index];
               // A report need not carry a message, so it is tested before it is dereferenced.
               if (button->buttonType() == "du" && report.leaveMsg) {
                 ShowLeaveMessage(battles_->GetItem(index)->At("leave_word_anim"), *report.leaveMsg,
                                  BattlePvpType::CorpsWar, report.reportId);
               }
             }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Each opening starts on the overview, whatever tab was shown last. Nothing is requested here,
    // so the overview shows what the store holds at this moment.
    tab_ = kOverview;
    UpdateUI();
  }

 private:
  void ChooseTab(int tab) {
    // A tap on the selected tab sends no second request. For the overview just after opening, this
    // means that the player has to visit another tab before its data is asked for again.
    if (tab == tab_) return;
    tab_ = tab;
    UpdateUI();  // what is known, until the answer comes
    // kOverview, 1, asks for kind 0 and kLog, 3, for kind 2. The callback doesn't name the tab it
    // was sent for: UpdateUI draws whatever tab_ is by then, so a late answer can't switch the
    // player back.
    RequestReportLog(static_cast<ScrumWarReportKind>(tab - 1), WhileOpen([this] { UpdateUI(); }));
  }

  void UpdateUI() {
    for (int tab = kOverview; tab <= kLog; ++tab) {
      root->At("tag_anim" + ToText(tab))->setSkin(tab == tab_ ? "select" : "ordinary");
    }
    if (tab_ == kOverview) {
      root->setSkin("overview");
      ShowTotals();
      members_->refresh(true);
    } else if (tab_ == kBattles) {
      // With no reports the root takes the skin "empty" instead. The list is refreshed in either
      // case, so that it also follows a count that fell to 0.
      root->setSkin(gCorpsBattle4Data.report.empty() ? "empty" : "report");
      battles_->refresh(true);
    } else {
      root->setSkin(gCorpsBattle4Data.logs.empty() ? "empty" : "log");
      ShowWarLog(root->At("slider3"), "popup_battle_report_corps_battle_res_log.ani",
                 GroupWarLog(gCorpsBattle4Data.logs, true), false, {16, 16, 4});
    }
  }

  void ShowTotals() {
    const ScrumWarOverviewRecord& view = gCorpsBattle4Data.view;
    UpdateAllianceIconAndName(root->At("corps_anim"), root->At("corps_name_label"), gCorpsData.corpsInfo, true);
    // The order is that of the layout: entry i fills total_label and total_number i + 1, so the
    // score, entry 3, lands in total_label4. The loop below counts to 5 and has to change with
    // this table.
    const std::pair<const char*, std::int64_t> totals[] = {
        {"loc_corps_war_info_member", view.memberNum},
        {"loc_corps_war_info_point", view.points},
        {"loc_corps_war_info_atk", view.totalAttackNum},
        {"loc_corps_war_info_score", view.score},
        {"loc_corps_war_info_def", view.totalDefenceNum}};
    for (int i = 0; i < 5; ++i) {
      root->At("total_label" + ToText(i + 1))->setString(tr(totals[i].first));
      root->At("total_number" + ToText(i + 1))->setString(ToText(totals[i].second));
    }
  }

  // Static, like ShowReport, because a row needs only the store and its own node; the list's
  // callback can then do without the window.
  static void ShowMember(int index, const Ref<Node>& row) {
    const ScrumWarMemberRecord& member = gCorpsBattle4Data.view.players[index];
    row->At("number_label")->setString(ToText(index + 1));
    UpdatePlayerHead(row->At("player_head_anim"), member.playerInfo);
    row->At("name_label")->setString(member.playerInfo.name);
    row->At("fight_label")->setString(tr("loc_player_ce", {member.playerInfo.power}));
    // Point 0 stands for a member without a building and gets a text of its own. Another id that
    // has no row leaves the label blank.
    row->At("point_label")->setString(member.pointId == 0 ? tr("loc_guild_none") : GetPointName(member.pointId));
    row->At("attack_label")->setString(ToText(member.attackNum));
    row->At("defence_label")->setString(ToText(member.defenceNum));
  }

  static void ShowReport(const BattleReportRecord& report, const Ref<Node>& row) {
    const auto point = gCorpsBattle4Data.GetMapPointCfgById(static_cast<int>(report.pointId));
    // A show_pos of "12,7" gives "12" for x and "7" for y. Without a comma y stays blank, while x
    // relies on split returning at least one part even for an empty text.
    const auto place = split(point ? point->strValue("show_pos") : "", ",");
    row->At("title_label")
        ->setString(GetPointName(report.pointId) + "{C=#83FF31}(x:" + place[0] + ", y:" +
                    (place.size() > 1 ? place[1] : "") + ")   {C=#ffffff}" + GetLocalDateAndTime(report.createdAt));
    // Both players are dereferenced below, so a report that lacks one ends here. Its title is
    // already set, which leaves the row with its place and time but no fight.
    if (!report.attacker.player || !report.defender.player) return HideFight(row);
    const std::int64_t own = DataPlayer.GetPlayerID().value_or(0);
    // Whoever isn't the attacker is treated as the defender, so the enemy is then the attacker. A
    // missing player id counts as 0.
    const bool isAttacker = report.attacker.player->playerId == own;
    const PlayerSimpleRecord& enemy = isAttacker ? *report.defender.player : *report.attacker.player;
    ShowFightRow(row, report,
                 {.viewerId = own,
                  .enemyAllianceName = tr("loc_corps_war_enemy_corps", {enemy.serverId}),
                  .namesNobody = false});
    // The last argument is true when the player was on the defending side.
    ShowLeaveMessageButton(row->At("leave_word_anim"), report.leaveMsg, !isAttacker);
  }

  int tab_ = kOverview;
  // Set in InitUI, which has to run before UpdateUI because that refreshes them without a check.
  Ref<GUIScrollSlider> members_, battles_;
};

// Constructing this object at program start ties the class to window number 1203.
const RegisterWindow<WindowCorpsBatt4leReport> kReport(1203);

}  // namespace
