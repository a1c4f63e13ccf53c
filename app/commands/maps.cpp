// The shared maps: what the player's troops report from there, and what the radar finds.
#include <algorithm>
#include <string_view>

#include "app/command.h"
#include "game/common/localization.h"
#include "game/corps/alliance_records.h"
#include "game/items/award.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/config_table.h"
#include "host/host.h"
#include "host/ui/widgets.h"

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

// ---- The map ----

// By the window in which a player types the tile.
std::string GoToTile(const CommandLine& line) {
  constexpr int kPointJump = 627;
  const std::size_t comma = std::min(line.rest.find(','), line.rest.size());
  const std::string tile[] = {line.rest.substr(0, comma), line.rest.substr(std::min(comma + 1, line.rest.size()))};
  if (!ReadWhole(tile[0]) || !ReadWhole(tile[1])) throw Refusal("where to? Give a tile, such as 47,52");
  if (!GetSLGUnionMap()) throw Refusal("you are on no shared map; see: scene");
  const auto window = OpenWindow(kPointJump);
  if (!window) throw Refusal("the window doesn't open");
  for (const int axis : {0, 1}) {
    const auto area = window->root->At("input_bg" + ToText(axis + 1));
    RefCast<EditBox>(area->getChildren().front())->Type(tile[axis]);
  }
  host::Tap(host::FindButton(window, "qianwang"));
  host::Run(1);  // the camera is on its way
  LetGameAnswer();
  return {};
}

const RegisterCommand kGo({
    .usage = "go X,Y",
    .purpose = "look at another tile of the shared map",
    .run = GoToTile,
    .any = [](Dice& dice) -> std::string {
      return GetSLGUnionMap() ? "go " + ToText(dice.Roll(420)) + "," + ToText(dice.Roll(420)) : "";
    },
});

// ---- The radar ----

std::string DescribeTask(const RadarTaskRecord& task) {
  const auto row = RadarGetTaskCfg(task.configId);
  std::string text = ToText(task.taskId) + " " + (row ? tr(row->strValue("task_name")) : "?");
  if (task.friend_) text += " from " + task.friend_->name;
  if (task.point) text += " at " + ToText(task.point->x) + "," + ToText(task.point->y);
  return text + (task.isCompleted ? " (done)" : task.isDoing ? " (under way)" : "");
}

std::string PrintRadar() {
  const auto radar = ArdarGetData();
  if (!radar) throw Refusal("the radar is silent");
  std::string text = "level " + ToText(radar->level) + ", experience " + ToText(radar->exp) + ", " +
                     ToText(radar->stashNum) + " tasks in store, " + ToText(ArdarGetTaskRedNum()) + " to claim\n";
  for (const auto& [id, task] : ArdarGetTaskData()) text += "  " + DescribeTask(*task) + "\n";
  for (const auto& unit : ArdarGetUnitDetails()) {
    constexpr int kBox = 1;
    const auto row = unit->type == kBox ? RadarGetBoxCfg(unit->cfgId) : GetMonsterById(unit->cfgId);
    text += "  " + (row ? tr(row->strValue("name")) : "?") + ": " + ToText(unit->curCount) + " of " +
            ToText(RadarGetUnitDetailsMax(*unit)) + "\n";
  }
  return text;
}

std::string RunRadar(const CommandLine& line) {
  const std::string what = line.words.size() < 2 ? "" : line.words[1];
  if (what.empty()) {
    RequestRadarInfo();
    LetGameAnswer();
    return PrintRadar();
  }
  if (what == "open") {
    RadarOpenMainView();
    LetGameAnswer();
    return {};
  }
  const auto task = ArdarGetTaskDataByTaskId(line.Whole(2, "which task?"));
  if (!task) throw Refusal("the radar has no such task; see: radar");
  if (what == "start") {
    if (task->isCompleted) throw Refusal("it is done");
    RequestRadarStartTask(task->taskId);
  } else if (what == "claim") {
    if (!task->isCompleted) throw Refusal("it isn't done yet");
    RequestRadarTaskReward(task->taskId);
  } else {
    throw Refusal("open, start or claim?");
  }
  LetGameAnswer();
  return PrintRadar();
}

const RegisterCommand kRadar({
    .usage = "radar [WHAT] [TASK]",
    .purpose = "what the radar finds; open its window, start a task, or claim its reward",
    .run = RunRadar,
    .any = [](Dice& dice) -> std::string {
      std::vector<std::int64_t> ids;
      for (const auto& [id, task] : ArdarGetTaskData()) ids.push_back(id);
      if (ids.empty() || dice.OneIn(4)) return dice.Pick({"radar", "radar open"});
      return dice.Pick({"radar start ", "radar claim "}) + ToText(dice.Pick(ids));
    },
});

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
