// The battle reports of the shared maps, by kind, and their list in the mail window.
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/mail/data_mail.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_report.h"
#include "game/slg/slg_requests.h"
#include "host/platform.h"

namespace {

using ReportStore = std::map<std::int64_t, Ref<SLGReportRecord>>;

// Keeps the battle reports in one map per kind, keyed by report id, and builds from them one list
// for the mail window, latest first. Battles give one entry each and carry their read mark in the
// record, while all reports on gathering share a single entry whose read state is an id saved in
// PreferencesStore. SendMsgReportRead tells the server, and its callback lets UpdateSLGReportRed
// set the mark and post the events. The red dots are counted from the same list, so they agree
// with its entries.
void Merge(ReportStore& store, const std::vector<Ref<SLGReportRecord>>& reports) {
  for (const auto& report : reports) store[report->reportId] = report;
}

// With isDelete the given reports are ignored and the stored ones that have been read are dropped;
// unread ones stay.
void UpdateBattles(ReportStore& store, const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  if (!isDelete) return Merge(store, reports);
  std::erase_if(store, [](const auto& entry) { return entry.second->read; });
}

std::vector<Ref<SLGReportRecord>> LatestFirst(const ReportStore& store) {
  std::vector<Ref<SLGReportRecord>> reports;
  for (const auto& [id, report] : store) reports.push_back(report);
  // The store runs by id, so reports of the same time stay in ascending order of id.
  std::ranges::stable_sort(reports, std::greater(), &SLGReportRecord::time);
  return reports;
}

// The latest report of gathered resources that the player has seen.
constexpr auto kLastSeenResources = "resourceReportLastId";
std::int64_t GetLastSeenResources() { return PreferencesStore.getIntegerForKey(kLastSeenResources, -1); }

// ---- The list ----

struct Kind {
  const char *pageType, *name;
  int reportType;
};
// These are constexpr so that their reportType can serve as case labels in UpdateSLGReportRed. The
// same number is sent to the server as the type, so it can't be changed on one side alone.
constexpr Kind kMonster{"monster", "monsterReport", 0}, kAssembleMonster{"gve", "AssembleReport", 1},
    kResource{"resource", "resourceReport", 2}, kPvp{"pvp", "", 3}, kInvade{"invade", "invadeReport", 4};

// The entry shares the record but copies its read mark, so an entry built earlier doesn't change
// when the report is marked; the list has to be built again.
void AddBattles(std::vector<Ref<SLGReportEntry>>& entries, const Kind& kind, const ReportStore& store) {
  for (const auto& [id, record] : store) {
    const SLGMailWinState result = GetSLGMailPvpWinState(record->report);
    SLGReportEntry entry{
        .pageType = kind.pageType,
        .name = kind.name,
        .reportType = kind.reportType,
        .reportId = record->reportId,
        .time = record->time,
        .mapId = record->mapId,
        .isRead = record->read,
        .showRed = !record->read,
        .serverData = record,
        .report = record->report,
        .winState = result.winState};
    // Only these entries name the enemy, although the win state is worked out for each kind of
    // battle.
    if (kind.reportType == kPvp.reportType) {
      entry.enemyPlayer = result.enemy.player;
      entry.enemyAlli = result.enemy.alliance;
    }
    entries.push_back(MakeRef<SLGReportEntry>(std::move(entry)));
  }
}

void AddResources(std::vector<Ref<SLGReportEntry>>& entries) {
  auto reports = GetSLGResourceReport();
  if (reports.empty()) return;
  const SLGReportRecord& latest = *reports.front();
  // Only the latest report counts: with 7 saved and 9 the latest, the whole entry is unread again.
  const bool isRead = latest.reportId == GetLastSeenResources();
  // One unclaimed report is enough to keep the red dot, even after the entry has been read.
  const bool isWaiting = !std::ranges::all_of(reports, [](const auto& report) { return report->claimed; });
  // reportId is left out, which is why GetReportId looks into resourceReports. The vector is moved
  // in the last initializer, after the other values have been taken.
  entries.push_back(MakeRef(SLGReportEntry{
      .pageType = kResource.pageType,
      .name = kResource.name,
      .reportType = kResource.reportType,
      .time = latest.time,
      .isRead = isRead,
      .showRed = !isRead || isWaiting,
      .resourceReports = std::move(reports)}));
}

// The latest report on gathering stands for all of them.
std::int64_t GetReportId(const SLGReportEntry& entry) {
  return entry.resourceReports.empty() ? entry.reportId : entry.resourceReports.front()->reportId;
}

void MarkRead(const ReportStore& store, std::int64_t reportId) {
  // The report may have been deleted between the request and its answer, so an unknown id is
  // passed over.
  if (const auto report = FindRecord(store, reportId)) report->read = true;
}

}  // namespace

void UpdateSLGMonsterReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  UpdateBattles(gSLGData.monsterReport, reports, isDelete);
}

void UpdateSLGResourceReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  if (!isDelete) return Merge(gSLGData.resourceReport, reports);
  const std::int64_t lastSeen = GetLastSeenResources();
  bool isSeen = false;
  // Runs latest first, so everything from the last seen report on is older. With 9, 7 and 5 in
  // that order and 7 saved, 9 stays while 7 and 5 go if claimed. If the saved id isn't found,
  // nothing is erased.
  for (const auto& report : GetSLGResourceReport()) {
    isSeen = isSeen || report->reportId == lastSeen;
    // The loop walks a sorted copy, so erasing from the store doesn't disturb it.
    if (isSeen && report->claimed) gSLGData.resourceReport.erase(report->reportId);
  }
}

void UpdateSLGAssembleMonsterReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  UpdateBattles(gSLGData.assembleMonsterReport, reports, isDelete);
}

void UpdateSLGPvpReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  UpdateBattles(gSLGData.pvpReport, reports, isDelete);
}

void UpdateSLGInvadeReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  UpdateBattles(gSLGData.invadeReport, reports, isDelete);
}

void UpdateSLGPvpReportDetailUrlPrefix(const std::string& prefix) { gSLGData.pvpReportDetailUrlPrefix = prefix; }

std::vector<Ref<SLGReportRecord>> GetSLGMonsterReport() { return LatestFirst(gSLGData.monsterReport); }
std::vector<Ref<SLGReportRecord>> GetSLGResourceReport() { return LatestFirst(gSLGData.resourceReport); }
std::vector<Ref<SLGReportRecord>> GetSLGAssembleMonsterReport() { return LatestFirst(gSLGData.assembleMonsterReport); }
std::vector<Ref<SLGReportRecord>> GetSLGInvadeReport() { return LatestFirst(gSLGData.invadeReport); }

std::vector<Ref<SLGReportEntry>> GetSLGAllReport() {
  std::vector<Ref<SLGReportEntry>> entries;
  AddBattles(entries, kMonster, gSLGData.monsterReport);
  AddResources(entries);
  AddBattles(entries, kAssembleMonster, gSLGData.assembleMonsterReport);
  AddBattles(entries, kPvp, gSLGData.pvpReport);
  AddBattles(entries, kInvade, gSLGData.invadeReport);
  // Mixes the kinds by time; entries of the same time keep the order in which the kinds were added
  // above.
  std::ranges::stable_sort(entries, std::greater(), &SLGReportEntry::time);
  return entries;
}

int GetSLGMailRedDotNum() {
  return static_cast<int>(std::ranges::count_if(GetSLGAllReport(), [](const auto& entry) { return entry->showRed; }));
}

// ---- Reading ----

void SendMsgReportRead(const Ref<SLGReportEntry>& entry) {
  // The callback holds its own reference to the entry, which keeps it alive until the answer
  // comes.
  RequestSLGReportIsRead({.mapId = entry->mapId, .type = entry->reportType, .reportId = GetReportId(*entry)}, [entry] {
    UpdateSLGReportRed(*entry);
  });
}

void UpdateSLGReportRed(const SLGReportEntry& entry) {
  const std::int64_t reportId = GetReportId(entry);
  switch (entry.reportType) {
    case kMonster.reportType: MarkRead(gSLGData.monsterReport, reportId); break;
    case kAssembleMonster.reportType: MarkRead(gSLGData.assembleMonsterReport, reportId); break;
    // No record is marked for gathering. The saved id is what AddResources compares with the
    // latest report, and what UpdateSLGResourceReport starts deleting from.
    case kResource.reportType: PreferencesStore.setIntegerForKey(kLastSeenResources, reportId); break;
    case kPvp.reportType: MarkRead(gSLGData.pvpReport, reportId); break;
    case kInvade.reportType: MarkRead(gSLGData.invadeReport, reportId); break;
  }
  PostEvent(EVENT_TYPE::e_event_mail_data_modify);
  PostEvent(EVENT_TYPE::e_event_type_mail_update);
}
