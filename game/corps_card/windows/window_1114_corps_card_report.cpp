// The record of the table war: who fought how often, each member's fights, and the log.
#include <algorithm>
#include <set>
#include <tuple>

#include "game/battle/replays.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps_card/data_corps_card.h"
#include "game/panels/war_reports.h"
#include "game/tips/hero_tips.h"

namespace {

// The values are also the numbers on the tab buttons, which the click handler compares with tab_.
enum Tab { kMembers = 1, kLog = 2 };

// A member, or one of the fights below him.
struct Row {
  // Set on a fight's row as well, where ShowRow needs the member as the viewer; an empty report
  // marks the member's own row.
  Ref<CorpsCardMemberStat> member;
  Ref<BattleReportRecord> report;
};

// Replies fill view_, reports_ and logs_. UpdateUI flattens the first two into rows_, where the
// list's callbacks find their row by index, so changed data shows only once UpdateUI has run
// again.
class WindowCorpsCardReport : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("corps_rockover_battle_report_popup.ani");
    SetNeedMask(true);
    root->At("head_label1")->setString(tr("loc_corps_table_battle_member"));
    root->At("head_label2")->setString(tr("loc_corps_table_attack_times"));
    root->At("head_label3")->setString(tr("loc_corps_table_get_score"));
    root->At("title/title_label")->setString("");
    // The kind is an index into files: 0 is a member's row, 1 a fight's.
    members_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rows_); },
         .files = {"corps_rockover_battle_report_popup_member.ani", "munition_sfactory_popup_battle_log_army_res.ani"},
         .kind = [this](int index) { return At(index).report ? 1 : 0; },
         .show = [this](int index, const Ref<Node>& row) { ShowRow(At(index), row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               // A copy, because Fold may rebuild rows_ through UpdateUI while this row is still
               // in use.
               const Row row = At(index);
               if (button->buttonType() == "jiantou") Fold(*row.member);
               if (button->buttonType() == "huifang" && row.report) {
                 RequestBattleReplayByID(
                     row.report->reportId, {.returnEvent = EVENT_TYPE::e_event_type_corps_card_window});
               }
             }});
    root->OnClick([this](const Ref<Node>& button) {
      const int tab = GetButtonNumber(*button);
      if (button->buttonType() == "guanbi") GoBack();
      // Passes over other buttons, the tab already chosen and numbers outside the two tabs.
      if (button->buttonType() != "tag" || tab == tab_ || tab < kMembers || tab > kLog) return;
      tab_ = tab;
      Ask();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    tab_ = kMembers;
    view_.clear();
    reports_.clear();
    open_.clear();
    logs_.clear();
    ShowPage();
    Ask();
  }

 private:
  const Row& At(int index) const { return rows_[index]; }

  void Ask() {
    // Captured with the request, so a reply is filed by what was asked for even if the player has
    // changed tabs since. UpdateUI then draws the tab that is current, and the page's skin changes
    // only there.
    const bool isLog = tab_ == kLog;
    RequestReportData(isLog ? CorpsCardReportKind::kLog : CorpsCardReportKind::kMembers, 0,
                      WhileOpen([this, isLog](const CorpsCardReports& reply) {
                        if (isLog) {
                          logs_ = reply.log;
                        } else {
                          TakeMembers(reply.view);
                        }
                        UpdateUI();
                      }));
  }

  // Replaces the list and folds all members again.
  void TakeMembers(const std::vector<CorpsCardMemberStat>& members) {
    open_.clear();
    view_.clear();
    for (const CorpsCardMemberStat& member : members) {
      // Entries without playerInfo are dropped here, which lets the sort, Fold and ShowRow
      // dereference it unchecked.
      if (member.playerInfo) view_.push_back(MakeRef<CorpsCardMemberStat>(member));
    }
    // Descending by attacks, then by plundered score, then by power: 5 attacks with 10 points
    // stand ahead of 4 attacks with 90. Full ties keep the order of the reply.
    std::ranges::stable_sort(view_, std::greater(), [](const auto& member) {
      return std::tuple(member->attackNum, member->plunderScore, member->playerInfo->power);
    });
  }

  void Fold(const CorpsCardMemberStat& member) {
    const std::int64_t id = member.playerInfo->playerId;
    // An erased id was unfolded, so the member is folded and the list redrawn at once. Otherwise
    // he is marked as open and his fights are asked for, and the redraw waits for the reply.
    if (open_.erase(id) > 0) return UpdateUI();
    open_.insert(id);
    RequestReportData(CorpsCardReportKind::kBattles, id, WhileOpen([this, id](const CorpsCardReports& reply) {
                        // Folding keeps the old fights, so without this a member unfolded again
                        // would list them twice.
                        reports_[id].clear();
                        for (const auto& report : reply.report)
                          reports_[id].push_back(MakeRef<BattleReportRecord>(report));
                        UpdateUI();
                      }));
  }

  void ShowPage() {
    ShowTabs(root, "tag", {tr("loc_corps_war_corps_info"), tr("loc_corps_war_battle_record")}, tab_);
    root->setSkin(tab_ == kMembers ? "report" : "log");
  }

  void UpdateUI() {
    ShowPage();
    root->At("title/title_label")->setString(tr("loc_corps_war_record"));
    const bool isEmpty = tab_ == kMembers ? view_.empty() : logs_.empty();
    root->At("empty_label")->setString(isEmpty ? tr("loc_battle_log_no_log") : "");
    // The log is drawn into a slider of its own and needs neither rows_ nor members_.
    if (tab_ == kLog) {
      return ShowWarLog(
          root->At("slider_log"), "reichtreasure_popup_battle_report_res_log.ani", GroupWarLog(logs_, false), true);
    }
    // Each member is followed by his fights if he is unfolded. Two members, the first open with
    // two fights, give four rows: member, fight, fight, member.
    rows_.clear();
    for (const auto& member : view_) {
      rows_.push_back({.member = member});
      const std::int64_t id = member->playerInfo->playerId;
      if (!open_.contains(id)) continue;
      // While a member's reply is still awaited this finds an empty list, so he appears unfolded
      // without fights.
      for (const auto& report : reports_[id]) rows_.push_back({member, report});
    }
    members_->refresh();
  }

  void ShowRow(const Row& shown, const Ref<Node>& row) {
    const PlayerSimpleRecord& player = *shown.member->playerInfo;
    if (!shown.report) {
      row->setSkin(open_.contains(player.playerId) ? "off" : "open");
      row->At("name_label")->setString(player.name);
      row->At("number_label")->setString(ToText(shown.member->attackNum));
      row->At("integral_label")->setString(ToText(shown.member->plunderScore));
      return;
    }
    const BattleReportRecord& report = *shown.report;
    row->At("title_label")
        ->setString(tr("loc_corps_table_position", {report.pointId}) + "   {C=#ffffff}" +
                    GetLocalDateAndTime(report.createdAt));
    SetButtonText(ButtonAt(row, "huifang"), tr("loc_replay"));
    row->At("destroy_label")->setString(tr("loc_corps_war_des_para", {report.destroy}));
    // The viewer is the member whose row was unfolded, not the player looking at the record.
    ShowFightRow(row, report,
                 {.viewerId = player.playerId,
                  .tapHero = [](const BattleHeroRecord& hero, const Ref<Node>& head, bool isAttacker) {
                    ShowHeroTips(head, hero.modelId, MakeHeroRecord(hero), {},
                                 {.isShowEquip = true, .equips = hero.equips, .isRight = !isAttacker});
                  }});
  }

  int tab_ = kMembers;
  std::vector<Ref<CorpsCardMemberStat>> view_;
  std::map<std::int64_t, std::vector<Ref<BattleReportRecord>>> reports_;  // by member
  std::set<std::int64_t> open_;                                           // unfolded members
  std::vector<LogEntryRecord> logs_;
  std::vector<Row> rows_;
  Ref<GUIScrollSlider> members_;
};

const RegisterWindow<WindowCorpsCardReport> kReport(1114);

}  // namespace
