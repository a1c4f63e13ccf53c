// The shared maps: what the player's troops report from there.
#include <algorithm>
#include <string_view>

#include "app/command.h"
#include "game/common/localization.h"
#include "game/corps/alliance_records.h"
#include "game/items/award.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"

namespace {

// ---- Reports ----

std::string DescribeReport(const SLGReportEntry& entry) {
  constexpr std::string_view kResults[] = {"", ", attack won", ", defence lost", ", defence won", ", attack lost"};
  std::string text = entry.pageType;
  if (!entry.resourceReports.empty()) {
    const auto waiting = std::ranges::count(entry.resourceReports, false, &SLGReportRecord::claimed);
    text += ", " + ToText(entry.resourceReports.size()) + " loads, " + ToText(waiting) + " to fetch";
  }
  text += kResults[entry.winState];
  if (entry.enemyPlayer) text += " against " + entry.enemyPlayer->name;
  if (entry.enemyAlli) text += " of " + entry.enemyAlli->name;
  return text + (entry.isRead ? "" : " (new)");
}

std::string ListReports() {
  std::string text;
  int number = 0;
  for (const auto& entry : GetSLGAllReport()) text += ToText(++number) + " " + DescribeReport(*entry) + "\n";
  return text.empty() ? "Your troops have nothing to report.\n" : text;
}

Ref<SLGReportEntry> FindReport(const CommandLine& line) {
  const auto entries = GetSLGAllReport();
  const int number = line.Whole(2, "which report?");
  if (number < 1 || number > std::ssize(entries)) throw Refusal("there is no report " + ToText(number));
  return entries[number - 1];
}

void FetchResources(const SLGReportEntry& entry) {
  if (entry.resourceReports.empty()) throw Refusal("it tells of nothing to fetch");
  for (const auto& report : entry.resourceReports) {
    if (report->claimed) continue;
    RequestSLGReportReward(report->reportId, false, [report](const Ref<Award>& award) {
      report->claimed = true;
      HandleRewardData(award);
      if (award) ShowReward(award);
    });
  }
}

std::string RunReports(const CommandLine& line) {
  const std::string what = line.words.size() < 2 ? "" : line.words[1];
  if (what.empty() || what == "clear") {
    RequestSLGMonsterReport(what == "clear");
  } else if (what == "read") {
    SendMsgReportRead(FindReport(line));
  } else if (what == "fetch") {
    FetchResources(*FindReport(line));
  } else if (what == "remove") {
    const auto entry = FindReport(line);
    if (!entry->serverData) throw Refusal("what was gathered goes with \"reports clear\"");
    RequestReportRemoveOne(entry->reportType, entry->reportId);
  } else {
    throw Refusal("read, fetch, remove or clear?");
  }
  LetGameAnswer();
  return ListReports();
}

const RegisterCommand kReports({
    .usage = "reports [WHAT] [NUMBER]",
    .purpose =
        "what your troops report from the shared maps; read, fetch or remove one, clear those that you have read",
    .run = RunReports,
    .any = [](Dice& dice) -> std::string {
      const int count = static_cast<int>(GetSLGAllReport().size());
      if (count == 0 || dice.OneIn(4)) return dice.Pick({"reports", "reports clear"});
      return dice.Pick({"reports read ", "reports fetch ", "reports remove "}) + ToText(1 + dice.Roll(count));
    },
});

}  // namespace
