// The player's tasks, and the host's tutorial, which points at them.
#include <fmt/format.h>

#include <algorithm>

#include "app/command.h"
#include "app/world/tutorial.h"
#include "game/common/localization.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "game/startup/debug_commands.h"
#include "game/task/data_task.h"
#include "game/task/task_messages.h"
#include "game/task/task_text.h"
#include "host/call.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/window.h"

namespace {

constexpr struct {
  const char* name;
  int type;
  const char* table;
} kKinds[] = {{"chapter", SERVER_TASK_TYPE::chapter, "ct_chapter_task"},
              {"daily", SERVER_TASK_TYPE::daily, "ct_daily_weekly_task"},
              {"weekly", SERVER_TASK_TYPE::weekly, "ct_daily_weekly_task"},
              {"functions", SERVER_TASK_TYPE::func, "ct_function_task"}};

constexpr char kBoxes[] = "The day has boxes 1 to 5, the week 6 to 10, and a function the one with its own ID";

struct HeldTask {
  int type;
  std::int64_t funcId;
  Ref<ConfigRow> row;
  Ref<TaskRecord> record;
};

std::vector<HeldTask> GetTasks() {
  std::vector<HeldTask> tasks;
  const auto add = [&tasks](int kind, const std::vector<Ref<TaskRecord>>& records, std::int64_t funcId = 0) {
    for (const auto& record : records) {
      if (const auto row = TD.getTable(kKinds[kind].table).row(record->taskId)) {
        tasks.push_back({kKinds[kind].type, funcId, row, record});
      }
    }
  };
  add(0, gTaskData.chapterTask.tasks);
  add(1, gTaskData.dailyTask.tasks);
  add(2, gTaskData.weeklyTask.tasks);
  for (const FuncGroupEntry& group : GetAllFuncTaskData()) add(3, group.data->tasks, group.data->funcId);
  return tasks;
}

bool IsLocked(const HeldTask& task) {
  const bool isPeriods = task.type == SERVER_TASK_TYPE::daily || task.type == SERVER_TASK_TYPE::weekly;
  return isPeriods && !DailyOrWeeklyTaskIsUnlock(task.record->taskId);
}

std::string Describe(const HeldTask& task) {
  const std::int64_t target = GetTaskMaxProgressById(task.row);
  std::string state = IsLocked(task) ? ", locked: " + GetUnlockText(*task.row) : "";
  if (task.record->state == TaskRecord::kClaimable) state = ", done" + state;
  if (task.record->state == TaskRecord::kClaimed) state = ", claimed";
  const auto function = TD.getTable("ct_function_unlock").row(task.funcId);
  const std::string place = function ? tr(function->strValue("func_name")) + ": " : "";
  return fmt::format("  {}  {}{}: {}/{}{}\n", task.record->taskId, place, GetTaskDescById(task.row),
                     std::min(task.record->progress, target), target, state);
}

// Whether its reward is waiting.
bool IsBoxFull(int type, int id) {
  if (type == SERVER_TASK_TYPE::func) {
    const auto tasks = GetFuncTaskByFuncId(id);
    return !tasks.empty() && !gTaskData.functionTask.at(id)->boxClaimed &&
           std::ranges::count(tasks, ClaimState::Unreached, &FuncTaskEntry::state) == 0;
  }
  if (type == SERVER_TASK_TYPE::chapter) return false;
  const bool isDaily = type == SERVER_TASK_TYPE::daily;
  const auto row = TD.getTable("ct_daily_weekly_activation").row(id);
  return row && row->intValue("type") == (isDaily ? 1 : 2) &&
         row->intValue("activation") <= (isDaily ? gTaskData.dailyTask : gTaskData.weeklyTask).totalScore &&
         !(isDaily ? GetDailyTaskClaimedIsGet(id) : GetWeeklyTaskClaimedIsGet(id));
}

std::vector<int> GetFullBoxes(int type) {
  std::vector<int> boxes;
  const auto add = [&](int id) {
    if (IsBoxFull(type, id)) boxes.push_back(id);
  };
  if (type == SERVER_TASK_TYPE::func) {
    for (const FuncGroupEntry& group : GetAllFuncTaskData()) add(group.cfg->int32Value("ID"));
  } else {
    for (const auto& row : TD.getTable("ct_daily_weekly_activation").m_rows) add(row->int32Value("id"));
  }
  return boxes;
}

std::string PrintTasks() {
  std::string text;
  const auto chapter = TD.getTable("ct_chapter_list").row(gTaskData.chapterTask.chapterId);
  for (const auto& kind : kKinds) {
    text += fmt::format("{}, {} to claim", kind.name, GetTaskRedPointByIndex(kind.type));
    if (kind.type == SERVER_TASK_TYPE::chapter && chapter) text += ": " + tr(chapter->strValue("name"));
    if (kind.type == SERVER_TASK_TYPE::daily) text += fmt::format(", score {}", gTaskData.dailyTask.totalScore);
    if (kind.type == SERVER_TASK_TYPE::weekly) text += fmt::format(", score {}", gTaskData.weeklyTask.totalScore);
    text += "\n";
    for (const HeldTask& task : GetTasks()) {
      if (task.type == kind.type) text += Describe(task);
    }
    for (const int id : GetFullBoxes(kind.type)) text += fmt::format("  box {} {}: to claim\n", kind.name, id);
    if (kind.type == SERVER_TASK_TYPE::chapter && GetCanDrawChapterTask().chapterId) text += "  chapter: to claim\n";
  }
  return text;
}

int FindKind(const std::string& name) {
  for (const auto& kind : kKinds) {
    if (name == kind.name) return kind.type;
  }
  throw Refusal("\"" + name + "\" isn't one of chapter, daily, weekly and functions");
}

HeldTask FindTask(int id) {
  for (const HeldTask& task : GetTasks()) {
    if (task.record->taskId == id) return task;
  }
  throw Refusal("you have no task " + std::to_string(id));
}

void RequireUnlocked(const HeldTask& task) {
  if (IsLocked(task)) throw Refusal("it is still locked: " + GetUnlockText(*task.row));
}

void Claim(const HeldTask& task) {
  RequireUnlocked(task);
  if (task.record->state != TaskRecord::kClaimable) throw Refusal("it has no reward waiting");
  RequestTaskReward(task.type, task.record->taskId, RewardPopup::Last, task.funcId);
}

void ClaimChapter() {
  if (!GetCanDrawChapterTask().chapterId) throw Refusal("claim the chapter's tasks first");
  RequestChapterReward(RewardPopup::Last);
}

void ClaimBox(int type, int id) {
  if (!IsBoxFull(type, id)) throw Refusal(std::string("there is nothing in it for you. ") + kBoxes);
  requestReceiveTaskData({type, id});
}

void Go(const HeldTask& task) {
  RequirePeace();
  RequireUnlocked(task);
  if (task.record->state == TaskRecord::kClaimable) {
    throw Refusal("it is done: tasks claim " + std::to_string(task.record->taskId));
  }
  if (task.record->state == TaskRecord::kClaimed) throw Refusal("it is done");
  if (!TaskIsShowGoToFunction(task.row)) throw Refusal("nothing can lead you there");
  // An open window may cover what the guide points at. A guide that is under way has windows of its own.
  if (!DataPlayer.IsInGuideStatus() && !WindowManager.IsWindowShow(GuideDialogParam::kWindow)) {
    WindowManager.GetCurrentWindowManager().ResetWindow();
  }
  host::Guarded("go-to", [&] { TaskGoToFunction(task.row); });
}

std::string RunTasks(const CommandLine& line) {
  requestTaskData();  // a new day may have begun
  LetGameAnswer();
  if (line.words.size() < 2) return PrintTasks();
  const std::string& action = line.words[1];
  if (action == "chapter") {
    ClaimChapter();
  } else if (action == "finish") {
    GmFinishTasks(FindKind(line.Word(2, "finish the tasks of which kind?")));
  } else if (action == "box") {
    const int type = FindKind(line.Word(2, "a box of which kind?"));
    ClaimBox(type, line.LastWhole(3, std::string("which one? ") + kBoxes));
  } else if (action == "claim") {
    constexpr const char* kWhich = "claim which task? See: tasks";
    line.Word(2, kWhich) == "chapter" ? ClaimChapter() : Claim(FindTask(line.LastWhole(2, kWhich)));
  } else if (action == "go") {
    Go(FindTask(line.LastWhole(2, "go to which task? See: tasks")));
  } else {
    throw Refusal("\"" + action + "\" isn't something you can do with tasks; see: help tasks");
  }
  LetGameAnswer();
  return {};
}

std::string DoAnythingWithTasks(Dice& dice) {
  const auto tasks = GetTasks();
  const std::string id = tasks.empty() ? "1" : std::to_string(dice.Pick(tasks).record->taskId);
  const std::string kind = kKinds[dice.Roll(4)].name;
  switch (dice.Roll(8)) {
    case 0: return "tasks";
    case 1: return "tasks chapter";
    case 2: return "tasks finish " + kind;
    case 3: return "tasks box " + kind + " " + std::to_string(dice.Roll(30));
    case 4:
    case 5: return "tasks claim " + id;
    default: return "tasks go " + id;
  }
}

const RegisterCommand kTasks({
    .usage = "tasks [go ID|claim ID|chapter|box KIND ID|finish KIND]",
    .purpose = "your tasks; go leads to where one is done; claim, chapter and box claim rewards; finish does all\n"
               "tasks of a kind (chapter, daily, weekly, functions), as developers may",
    .run = RunTasks,
    .any = DoAnythingWithTasks,
    .often = 6,
});

// ---- What the host's tutorial asks of the tasks' windows ----

std::string RunTutorial(const CommandLine& line) {
  const std::string& step = line.Word(
      1, "which step? One of: task, row NUMBER, build, map, recruit, hide PART, show PART, unlock FUNCTION, end");
  if (step == "task") {
    PointAtTaskButton();
  } else if (step == "row") {
    PointAtTaskRow(line.Whole(2, "which row of the chapter?"));
  } else if (step == "hide" || step == "show") {
    ShowHudPart(line.Whole(2, step + " which part of the city's HUD?"), step == "show");
  } else if (step == "build" || step == "map" || step == "recruit") {
    PointAtHudButton(step);
  } else if (step == "unlock") {
    AnnounceFunction(line.Whole(2, "which function?"));
  } else if (step == "end") {
    EndTutorial();
  } else {
    throw Refusal("\"" + step + "\" isn't a step of the tutorial");
  }
  LetGameAnswer();
  return {};
}

const RegisterCommand kTutorial({
    .usage = "tutorial STEP [NUMBER]",
    .purpose =
        "what the tutorial asks of the HUD: task points at the task button, row NUMBER at a task of the chapter;\n"
        "build, map and recruit at a button that has to be tapped next; hide PART, show PART: 0 is the left side,\n"
        "2 and 3 the lower corners, 104 building, 109 the map, 111 heroes, 112 the alliance, 113 the bag, 116 events;\n"
        "unlock FUNCTION lights up the button of one that has opened, by its ID in ct_function_unlock; end",
    .run = RunTutorial,
    .any =
        [](Dice& dice) {
          const std::string part = dice.Pick({" 0", " 103", " 104", " 5"});
          switch (dice.Roll(8)) {
            case 0: return std::string("tutorial task");
            case 1: return "tutorial row " + std::to_string(dice.Roll(6));
            case 2: return "tutorial hide" + part;
            case 3: return "tutorial show" + part;
            case 4: return std::string("tutorial ") + dice.Pick({"build", "map", "recruit"});
            case 5: return "tutorial unlock " + std::to_string(dice.Roll(50));
            default: return std::string("tutorial end");
          }
        },
    .isTool = true,
});

}  // namespace
