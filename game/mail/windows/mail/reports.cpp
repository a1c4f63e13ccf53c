/*
 * Fills the mail window's views of the reports from the shared maps: one method paints a row of
 * the list, the other the details of the selected entry. The local helpers derive a row's
 * envelope, title and outcome from the page type and the win state. Both methods rely on
 * curSelectMailIndex, which has to be set before they run. Showing an entry also marks it as read
 * and tells the server.
 */
#include <utility>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/timeutils.h"
#include "game/corps/alliance_records.h"
#include "game/items/award.h"
#include "game/mail/windows/mail/gathered.h"
#include "game/mail/windows/mail/mail_window.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// ---- The list ----

std::string GetEnvelopeLook(const std::string& pageType) {
  // The final return also takes in unknown page types, which get "slg_aaslt".
  if (pageType == "monster") return "slg_npc";
  if (pageType == "resource") return "slg_collect";
  if (pageType == "gve") return "slg_boss";
  return pageType == "pvp" ? "slg_attack" : "slg_aaslt";
}

std::string GetResultText(const SLGReportEntry& entry) {
  // Gathering is settled before the switch, whatever its winState holds.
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
  // Only the front report and its first reward are used; further ones don't appear in the title.
  const std::vector<RewardEntry> rewards = convertRewardData(entry.resourceReports.front()->award);
  if (rewards.empty()) return "";
  constexpr std::int64_t kLastResource = 100;
  const RewardEntry& first = rewards.front();
  std::string name = Local::GetItemName(first.rewardId);
  // The limit belongs to the resources: ID 100 is named by ct_prop, ID 101 by GetItemName.
  if (first.rewardId <= kLastResource) {
    const Ref<ConfigRow> row = TD.getTable("ct_prop").row(first.rewardId);
    name = row ? tr(row->strValue("prop_name")) : "";
  }
  return name + "x" + GlobleFunc.FormatThousand(static_cast<double>(first.rewardCount.value_or(0)));
}

std::string GetPvpTitle(const SLGReportEntry& entry) {
  if (entry.winState == SLGWinState::none) return "";
  const bool isWon = entry.winState == SLGWinState::attackWon || entry.winState == SLGWinState::defenceWon;
  const std::string key = isWon ? "loc_mail_report_desc_attack_win" : "loc_mail_report_desc_attack_lose";
  const std::string name = entry.enemyPlayer ? entry.enemyPlayer->name : "";
  // The plain key takes the alliance and the player, the one with "_1" just the player. A lost
  // fight against someone without an alliance thus gives "loc_mail_report_desc_attack_lose_1".
  if (entry.enemyAlli && entry.enemyAlli->alliId > 0) return tr(key, {entry.enemyAlli->name, name});
  return tr(key + "_1", {name});
}

std::string GetReportTitle(const SLGReportEntry& entry) {
  if (entry.pageType == "monster") return tr("loc_slg_monster_report_1");
  if (entry.pageType == "resource") return tr("loc_mail_report_desc_gather", {GetHaulText(entry)});
  if (entry.pageType == "gve") return tr("loc_slg_monster_assemble_report_1");
  return entry.pageType == "pvp" ? GetPvpTitle(entry) : tr("loc_mail_title_invasion_report");
}

}  // namespace

void WindowMail::RefreshMailStateSLG(const Ref<Node>& cell, int index, const SLGReportEntry& entry) {
  cell->At("title_label")->setString(CutMailTitle(GetReportTitle(entry)));
  cell->At("state_label")->setString(GetResultText(entry));
  cell->At("time_label")->setString(timeutils::FormatUTCDate(entry.time / 1000));
  ShowButton(ButtonAt(cell, "jiangli"), false);
  cell->At("reddot")->setVisible(entry.showRed);
  const bool isSelected = index == curSelectMailIndex;
  const Ref<Node> envelope = cell->At("envelope");
  envelope->playLoop(GetEnvelopeLook(entry.pageType));
  // The selected row shows "select" even while its entry is unread; the read state decides for the
  // other rows.
  envelope->setSkin(isSelected ? "select" : entry.isRead ? "read" : "unread");
  if (isSelected) cell->setSkin("slg_select");
}

// ---- The selected one ----

void WindowMail::ShowReport(const Ref<SLGReportEntry>& entry) {
  // The two kinds of details share the window, so whichever was there before is hidden first. The
  // slider doesn't exist until a gathering report has been shown, hence the test in the other
  // branch.
  if (entry->pageType == "resource") {
    battle_.Hide();
    resRportSlider = RefreshSLGResMailInfo(root, entry);
  } else {
    if (resRportSlider) resRportSlider->setVisible(false);
    battle_.RefreshSLGMailInfo(entry, curSelectMailIndex);
  }
  root->At("time_label")->setString(timeutils::FormatDateAndTime(timeutils::TimeStampToUTCDate(entry->time / 1000)));
  // The old flag decides: showing an entry a second time returns here without another message. The
  // flag is set at once, without waiting for an answer.
  if (std::exchange(entry->isRead, true)) return;
  SendMsgReportRead(entry);
}
