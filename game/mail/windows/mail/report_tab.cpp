// The tab of the reports from the shared maps: battles, and what was gathered.
#include <utility>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/controls/request_lock.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/corps/alliance_records.h"
#include "game/items/award.h"
#include "game/mail/windows/mail/battle_report.h"
#include "game/mail/windows/mail/gathered.h"
#include "game/mail/windows/mail/mail_window.h"
#include "game/slg/slg_report.h"
#include "game/slg/slg_requests.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// A page type that isn't named here, an empty one included, ends at "slg_aaslt". GetReportTitle
// treats the same group as invasions, so a new type needs a branch in both.
std::string GetEnvelopeLook(const std::string& pageType) {
  if (pageType == "monster") return "slg_npc";
  if (pageType == "resource") return "slg_collect";
  if (pageType == "gve") return "slg_boss";
  return pageType == "pvp" ? "slg_attack" : "slg_aaslt";
}

// The page type is tested before the outcome, so winState has no effect on a gathering report. An
// outcome without a case gives an empty text, which the caller still writes and so empties the
// label.
std::string GetResultText(const SLGReportEntry& entry) {
  if (entry.pageType == "resource") return tr("loc_slg_resource_report_1");
  switch (entry.winState) {
    case SLGWinState::attackWon: return tr("loc_mail_report_attack_win");
    case SLGWinState::defenceLost: return tr("loc_mail_report_defence_lose_1");
    case SLGWinState::defenceWon: return tr("loc_mail_report_defence_win_1");
    case SLGWinState::attackLost: return tr("loc_mail_report_attack_lose");
    default: return "";
  }
}

// The first thing of the latest haul: "Gold x1,000".
std::string GetHaulText(const SLGReportEntry& entry) {
  if (entry.resourceReports.empty()) return "";
  const std::vector<RewardEntry> rewards = convertRewardData(entry.resourceReports.front()->award);
  if (rewards.empty()) return "";
  constexpr std::int64_t kLastResource = 100;
  const RewardEntry& first = rewards.front();
  std::string name = Local::GetItemName(first.rewardId);
  // IDs up to and including 100 take their name from ct_prop, replacing the one from GetItemName:
  // 100 is looked up there, 101 is not. Without a row the name is empty and the text begins with
  // the "x".
  if (first.rewardId <= kLastResource) {
    const Ref<ConfigRow> row = TD.getTable("ct_prop").row(first.rewardId);
    name = row ? tr(row->strValue("prop_name")) : "";
  }
  return name + "x" + GlobleFunc.FormatThousand(static_cast<double>(first.rewardCount.value_or(0)));
}

// Attack and defence share the keys, so only won or lost matters. A win over a player with an
// alliance uses "loc_mail_report_desc_attack_win" with two names; without one it is
// "loc_mail_report_desc_attack_win_1" with the player's name alone.
std::string GetPvpTitle(const SLGReportEntry& entry) {
  if (entry.winState == SLGWinState::none) return "";
  const bool isWon = entry.winState == SLGWinState::attackWon || entry.winState == SLGWinState::defenceWon;
  const std::string key = isWon ? "loc_mail_report_desc_attack_win" : "loc_mail_report_desc_attack_lose";
  const std::string name = entry.enemyPlayer ? entry.enemyPlayer->name : "";
  // An alliance record whose ID is 0 or less counts as no alliance.
  if (entry.enemyAlli && entry.enemyAlli->alliId > 0) return tr(key, {entry.enemyAlli->name, name});
  return tr(key + "_1", {name});
}

std::string GetReportTitle(const SLGReportEntry& entry) {
  if (entry.pageType == "monster") return tr("loc_slg_monster_report_1");
  if (entry.pageType == "resource") return tr("loc_mail_report_desc_gather", {GetHaulText(entry)});
  if (entry.pageType == "gve") return tr("loc_slg_monster_assemble_report_1");
  return entry.pageType == "pvp" ? GetPvpTitle(entry) : tr("loc_mail_title_invasion_report");
}

// WindowMail drives the tab: Enter sets the selection, ReadList takes the reports, and then
// GetCount, ShowRow and ShowSelected work on that list. Positions count from 1 throughout, so
// position 1 is reportList[0].
class ReportTab final : public MailTab {
 public:
  explicit ReportTab(WindowMail& window) : MailTab(window), battle_(window) {}

  // The mail type is ignored, because this tab lists one kind of entry whatever the number. The
  // position counts from 1 and isn't checked here against the number of reports.
  void Enter(int /*mailType*/, int position) override { curSelectMailIndex = position; }
  void ReadList() override { reportList = GetSLGAllReport(); }
  int GetCount() const override { return Count(reportList); }
  void ShowRow(int position, const Ref<Node>& row) override {
    RefreshMailStateSLG(row, position, *reportList.at(position - 1));
  }
  void OnRowClick(int position, const Ref<Node>& button) override;
  void ShowSelected() override;
  void OnClick(const Ref<Node>& button) override;
  // While reports are being deleted the selection is ignored; otherwise the next entry there would be marked as read.
  bool IsWaiting() const override { return deletion_.IsBusy(); }

 private:
  void RefreshMailStateSLG(const Ref<Node>& cell, int position, const SLGReportEntry& entry) const;

  std::vector<Ref<SLGReportEntry>> reportList;
  // Handed to the delete request in OnClick and asked by IsWaiting, which keeps WindowMail from
  // repainting on mail events in the meantime.
  RequestLock deletion_;
  BattleReport battle_;
  // Empty until the first gathering report has been shown, so it has to be tested before use.
  Ref<GUIScrollSlider> resRportSlider;  // of what was gathered
};

void ReportTab::RefreshMailStateSLG(const Ref<Node>& cell, int position, const SLGReportEntry& entry) const {
  // Set back first and overridden at the end for the selected row; otherwise a row that was
  // selected before would keep "slg_select".
  cell->setSkin("slg_ordinary");
  cell->At("title_label")->setString(CutMailTitle(GetReportTitle(entry)));
  cell->At("state_label")->setString(GetResultText(entry));
  cell->At("time_label")->setString(timeutils::FormatUTCDate(entry.time / 1000));
  ShowButton(ButtonAt(cell, "jiangli"), false);
  cell->At("reddot")->setVisible(entry.showRed);
  const bool isSelected = position == curSelectMailIndex;
  const Ref<Node> envelope = cell->At("envelope");
  envelope->playLoop(GetEnvelopeLook(entry.pageType));
  // Being selected outranks being read. The list is drawn before ShowSelected marks the entry, so
  // "read" first appears when the selection has moved on and the row is drawn again.
  envelope->setSkin(isSelected ? "select" : entry.isRead ? "read" : "unread");
  if (isSelected) cell->setSkin("slg_select");
}

// Other buttons in the row and a click on the selected entry change nothing. Otherwise
// UpdateMailList redraws the rows, so that the old one loses its mark, and comes back to
// ShowSelected for the details.
void ReportTab::OnRowClick(int position, const Ref<Node>& button) {
  if (button->buttonType() != "youjian" || position == curSelectMailIndex) return;
  curSelectMailIndex = position;
  window.UpdateMailList();
}

// Needs a selection from 1 to the length of reportList; at() throws beyond that. UpdateMailList
// checks the upper end before it calls this.
void ReportTab::ShowSelected() {
  const Ref<SLGReportEntry> entry = reportList.at(curSelectMailIndex - 1);
  if (entry->pageType == "resource") {
    // Battles and gathered goods have separate views, so each branch hides the other's before it
    // fills its own.
    battle_.Hide();
    resRportSlider = RefreshSLGResMailInfo(window.root, entry);
  } else {
    if (resRportSlider) resRportSlider->setVisible(false);
    battle_.RefreshSLGMailInfo(entry, curSelectMailIndex);
  }
  window.root->At("time_label")
      ->setString(timeutils::FormatDateAndTime(timeutils::TimeStampToUTCDate(entry->time / 1000)));
  // exchange sets the flag and returns the old one, so an entry that was already read leaves here
  // and the server is told just for an unread one.
  if (std::exchange(entry->isRead, true)) return;
  SendMsgReportRead(entry);
}

void ReportTab::OnClick(const Ref<Node>& button) {
  if (button->buttonType() == "shouqu") WarnKey("loc_mail_no_rewards");
  if (button->buttonType() != "shanchu" || reportList.empty()) return;
  RequestSLGMonsterReport(true, deletion_.Hold(window.WhileOpen([this] {
    // The old position may lie beyond the list that remains. It has to be reset before UpdateUI,
    // which reads the list again and shows the selected entry.
    curSelectMailIndex = 1;
    window.UpdateUI();
  })));
}

}  // namespace

// ReportTab is local to its source file, so other code gets one through this function and sees it
// as a MailTab. The tab works on the given window, which has to outlive it.
std::unique_ptr<MailTab> CreateReportTab(WindowMail& window) { return std::make_unique<ReportTab>(window); }
