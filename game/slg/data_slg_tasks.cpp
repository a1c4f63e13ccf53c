// The tasks that an alliance does on the map of several servers: one at a time in each group.
#include <algorithm>
#include <tuple>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"

namespace {

using TaskGroups = std::map<std::int64_t, ConfigTable::Rows>;  // in their order

// Picks the one task to show from each group of the config table, judged by the scores and claimed
// ids in gSLGData. UpdateSLGKVKTask stores those first and then calls UpdateSLGKVKTaskData, which
// rebuilds and sorts the list and posts the event. The red point reads that finished list, so it
// is only as fresh as the last rebuild.
TaskGroups GroupTasks(const ConfigTable& table) {
  TaskGroups groups;
  for (const auto& row : SortRows(table.m_rows, "order")) groups[row->intValue("group")].push_back(row);
  return groups;
}

SLGKVKTaskEntry MakeEntry(std::int64_t group, const ConfigTable::Rows& rows) {
  // The first unclaimed task in order is the group's current one; later tasks stay hidden until it
  // is claimed.
  const auto open = std::ranges::find_if(rows, [](const Ref<ConfigRow>& row) {
    return !gSLGData.kvkTaskClaimedMap.contains(row->intValue("id"));
  });
  // The last task stands for a finished group. back() has a row to return, since GroupTasks
  // creates a group only when adding one.
  if (open == rows.end()) return {group, rows.back(), SLGKVKTaskEntry::kAllClaimed};
  // A target of 0 requires nothing.
  const bool isDone = GetSLGKVKTaskSelfScoreByType(group) >= (*open)->intValue("para2") &&
                      GetSLGKVKTaskAlliScoreByType(group) >= (*open)->intValue("para3");
  // Both targets must be met: scores of 50 and 300 against targets of 40 and 500 leave the task
  // running.
  return {group, *open, isDone ? SLGKVKTaskEntry::kClaimable : SLGKVKTaskEntry::kRunning};
}

}  // namespace

void UpdateSLGKVKTask(const SLGTaskState& task) {
  gSLGData.kvkTaskSelfScoreMap = task.selfScore;
  gSLGData.kvkTaskAlliScoreMap = task.alliScore;
  gSLGData.kvkTaskClaimedMap = {task.claimed.begin(), task.claimed.end()};
  UpdateSLGKVKTaskData();
}

void UpdateSLGKVKTaskData() {
  std::vector<SLGKVKTaskEntry> entries;
  for (const auto& [group, rows] : TD.getTable("ct_slg_kvk_task").Derived(GroupTasks)) {
    entries.push_back(MakeEntry(group, rows));
  }
  // The values of the states decide which come first; groupOrder settles ties.
  std::ranges::sort(entries, {}, [](const SLGKVKTaskEntry& entry) {
    return std::tuple(entry.taskState, entry.groupOrder);
  });
  gSLGData.kvkTaskData = std::move(entries);
  PostEvent(EVENT_TYPE::e_event_type_slg_update_task);
}

std::int64_t GetSLGKVKTaskSelfScoreByType(std::int64_t group) {
  return FindRecord(gSLGData.kvkTaskSelfScoreMap, group);
}

std::int64_t GetSLGKVKTaskAlliScoreByType(std::int64_t group) {
  return FindRecord(gSLGData.kvkTaskAlliScoreMap, group);
}

std::string GetSLGKVKTaskDesc(const ConfigRow& task, bool isAlli) {
  constexpr int kCollect = 91;  // of a resource, which the text names first
  std::vector<TextArg> args;
  if (task.intValue("task_type") == kCollect) {
    const auto prop = TD.getTable("ct_prop").row(task.intValue("para1"));
    // An unknown prop still adds an empty text, so that the target remains the second argument.
    args.push_back(prop ? tr(prop->strValue("prop_name")) : std::string());
  }
  args.push_back(task.strValue(isAlli ? "para3" : "para2"));
  // For an alliance's task of type 91 the key is loc_task_content_type_91_corps.
  return tr("loc_task_content_type_" + task.strValue("task_type") + (isAlli ? "_corps" : "_person"), args);
}

bool IsShowSLGKVKTaskRedPoint() {
  return std::ranges::any_of(gSLGData.kvkTaskData, [](const SLGKVKTaskEntry& entry) {
    return entry.taskState == SLGKVKTaskEntry::kClaimable;
  });
}
