// The sample player's tasks. The server counts what it sees in his city; the developers' menu can finish the rest.
#include "app/world/tasks.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/activity/data_activity.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/player/resources.h"
#include "game/startup/debug_commands.h"
#include "game/task/task_messages.h"
#include "game/task/task_text.h"
#include "host/city.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/center.h"
#include "host/data/world_map.h"
#include "host/enums.h"

namespace {

using Tasks = std::vector<Ref<TaskRecord>>;

TaskListReply held;           // all that the player has
std::int64_t lastLogin = 0;   // the end of the day of the last login
std::int64_t experience = 0;  // of the player, within his level

const char* TableOf(int taskType) {
  switch (taskType) {
    case SERVER_TASK_TYPE::chapter: return "ct_chapter_task";
    case SERVER_TASK_TYPE::func: return "ct_function_task";
    case SERVER_TASK_TYPE::sevenDays: return "ct_activity_seven_days";
    case SERVER_TASK_TYPE::dailyCycle: return "ct_activity_daily_cycle";
    // Daily and weekly tasks share this table; BeginPeriod tells them apart by ID.
    default: return "ct_daily_weekly_task";
  }
}

Ref<FuncTaskRecord> FindGroup(std::int64_t funcId) {
  const auto found = std::ranges::find_if(held.funcTasks, [&](const auto& group) { return group->funcId == funcId; });
  return found == held.funcTasks.end() ? Ref<FuncTaskRecord>() : *found;
}

// A function's tasks for func, and the lists of the other kinds; null when the player has none.
Tasks* FindTasks(int taskType, std::int64_t funcId = 0) {
  switch (taskType) {
    case SERVER_TASK_TYPE::chapter: return &held.chapterTasks->tasks;
    case SERVER_TASK_TYPE::daily: return &held.dailyTasks->tasks;
    case SERVER_TASK_TYPE::weekly: return &held.weeklyTasks->tasks;
    case SERVER_TASK_TYPE::func: {
      const auto group = FindGroup(funcId);
      return group ? &group->tasks : nullptr;
    }
    default: return nullptr;
  }
}

// ---- Counting ----

std::int64_t CountBuildings(std::int64_t model, int level) {
  return std::ranges::count_if(server.buildings, [=](const TRBBuilding& building) {
    // A building that is still in the building state doesn't count, whatever its level.
    const bool isBuilt = building.state != BUILDING_STATE::kBuildingState_Build;
    return building.modelId == model && isBuilt && building.level.value_or(0) >= level;
  });
}

std::int64_t CountSoldiers(std::int64_t army) {
  std::int64_t count = 0;
  for (const TRBBuilding& building : server.buildings) {
    if (building.armyModelId == army) count += building.armyCount.value_or(0);
  }
  return count;
}

std::int64_t GetResearchLevel(std::int64_t army) {
  const auto found = std::ranges::find(server.technologies, army, &TRBTechnology::modelId);
  return found == server.technologies.end() ? 0 : found->level.value_or(0);
}

std::int64_t CountHeroes(const std::function<bool(const HeroRecord&)>& fits) {
  return std::ranges::count_if(sampleHeroes.heroes, [&](const auto& hero) { return fits(*hero); });
}

std::int64_t CountConquests(std::int64_t entity) {
  // The level only knows its point; what stands there is in the point's row, and levels without a
  // row don't count.
  return std::ranges::count_if(DataWorldMap.m_pLevel_Data, [entity](const WorldMapLevel& level) {
    const auto point = TD.getTable("ct_worldmap_point").row(level.ctCloudId);
    return level.isOccupied && point && point->intValue("map_entity_id") == entity;
  });
}

// How things stand, or nothing where the task asks for a deed: those are noted.
std::optional<std::int64_t> Count(const ConfigRow& task) {
  const std::int64_t para1 = task.intValue("para1");
  switch (task.intValue("task_type")) {
    case 1: return CountBuildings(para1, 1);
    case 2: {
      // The last number of para2 is the level asked for: 3 and 5 ask for level 5. Without numbers,
      // any built level from 1 on will do.
      const auto levels = SplitNumberArray(task.strValue("para2"));
      return CountBuildings(para1, levels.empty() ? 1 : static_cast<int>(levels.back()));
    }
    case 3: return CountSoldiers(para1);
    case 6: return GetResearchLevel(para1);
    case 7: return CountConquests(para1);
    case 14: return CountHeroes([=](const HeroRecord& hero) { return hero.level >= para1; });
    case 16:
      return CountHeroes([=](const HeroRecord& hero) {
        const auto model = GetHeroCfgById(hero.modelId);
        // The hero must both have the quality and be in use: either with a bid above 0 or standing
        // at the camp.
        return model && model->intValue("quality") >= para1 && (hero.bid > 0 || StandsAtSampleCamp(hero.heroId));
      });
    case 17: return sampleCorps.own > 0 ? 1 : 0;
    case 26: return CountHeroes([=](const HeroRecord& hero) { return hero.star >= para1; });
    default: return {};
  }
}

// Returns those that have changed. One that isn't done yet may also fall back.
Tasks CountAnew(int taskType, Tasks& tasks) {
  Tasks changed;
  for (const auto& task : tasks) {
    const auto row = TD.getTable(TableOf(taskType)).row(task->taskId);
    // Claimable and claimed tasks are frozen, so losing soldiers later doesn't take a reward away.
    // For a deed, Count returns nothing and the progress stays as Advance left it.
    const auto progress = row && task->state == TaskRecord::kUnfinished ? Count(*row) : std::nullopt;
    if (!progress || *progress == task->progress) continue;
    task->progress = *progress;
    // The progress isn't capped here, unlike in Advance: 12 soldiers for a target of 10 are stored
    // as 12.
    if (*progress >= GetTaskMaxProgressById(row)) task->state = TaskRecord::kClaimable;
    changed.push_back(task);
  }
  return changed;
}

// The kinds that FindTasks can find without an ID and that always exist once the part has started.
constexpr int kKinds[] = {SERVER_TASK_TYPE::chapter, SERVER_TASK_TYPE::daily, SERVER_TASK_TYPE::weekly};

// Calls count for all lists, with the function or activity that each belongs to, and tells the player what has changed.
void CountEach(const std::function<Tasks(int kind, Tasks& tasks, std::int64_t of)>& count, bool isTold = true) {
  // The callback runs while the groups and activities are being walked through, so it may change
  // tasks but must not add or remove groups or activities. Only the changed tasks are pushed, in
  // one message per list.
  const auto visit = [&](int kind, Tasks& tasks, std::int64_t of) {
    Tasks changed = count(kind, tasks, of);
    if (isTold && !changed.empty()) server.Push(TaskPush{kind, std::move(changed), of});
  };
  for (const int kind : kKinds) visit(kind, *FindTasks(kind), 0);
  for (const auto& group : held.funcTasks) visit(SERVER_TASK_TYPE::func, group->tasks, group->funcId);
  for (const auto& [id, activity] : sampleActivities) {
    if (activity->sevenDays) visit(SERVER_TASK_TYPE::sevenDays, activity->sevenDays->tasks, id);
    if (activity->dailyCycle) visit(SERVER_TASK_TYPE::dailyCycle, activity->dailyCycle->tasks, id);
  }
}

void CountAll(bool isTold) {
  // Skipped when nothing is to be told, as when the player asks for the list and gets it in the
  // reply.
  if (isTold) TellSamplePower();  // what counts for tasks makes him stronger, too
  CountEach([](int kind, Tasks& tasks, std::int64_t) { return CountAnew(kind, tasks); }, isTold);
}

// The task type for logging in. Count must have no case for it or for any other deed, or the next
// CountAnew would overwrite what Advance has added up.
constexpr int kLogin = 22;

// Tasks that ask for a deed advance by its count.
Tasks Advance(int taskType, const Tasks& tasks, int deed, std::int64_t count, std::int64_t of) {
  Tasks changed;
  for (const auto& task : tasks) {
    const auto row = TD.getTable(TableOf(taskType)).row(task->taskId);
    if (!row || task->state != TaskRecord::kUnfinished || row->intValue("task_type") != deed) continue;
    // A para1 of 0 accepts the deed whatever it was done with; any other value must match, such as
    // one kind of resource.
    if (row->intValue("para1") != 0 && row->intValue("para1") != of) continue;
    const std::int64_t target = GetTaskMaxProgressById(row);
    // Capped at the target, so that the comparison below can test for equality: 8 of 10 plus 5
    // gives 10, and the task can be claimed.
    task->progress = std::min(task->progress + count, target);
    if (task->progress == target) task->state = TaskRecord::kClaimable;
    changed.push_back(task);
  }
  return changed;
}

// Once a day, however often he comes.
void NoteLogin() {
  const std::int64_t today = timeutils::GetSpanDayTimeStamp(host::clocks.serverTime / 1000);
  // The new day is stored in the same step as the old one is compared, so a second call on the
  // same day ends here.
  if (std::exchange(lastLogin, today) == today) return;
  for (const int kind : kKinds) Advance(kind, *FindTasks(kind), kLogin, 1, 0);
}

// Pushes the whole list, not just what has changed, because the old tasks have been replaced.
// Counting first lets the new ones start with what the player already has.
void TellNewPeriod(int kind) {
  CountAnew(kind, *FindTasks(kind));
  server.Push(TaskPush{kind, *FindTasks(kind)});
}

void Finish(int taskType, Tasks& tasks) {
  for (const auto& task : tasks) {
    // Tasks that have been claimed stay claimed, or their reward could be fetched twice.
    if (task->state != TaskRecord::kUnfinished) continue;
    task->state = TaskRecord::kClaimable;
    task->progress = GetTaskMaxProgressById(TD.getTable(TableOf(taskType)).row(task->taskId));
  }
}

// ---- Chapters and periods ----

void BeginChapter(std::int64_t chapterId) {
  if (!TD.getTable("ct_chapter_list").row(chapterId)) {
    // The finished chapter's ID and tasks stay in place; ClaimChapter refuses once isPass is set.
    held.chapterTasks->isPass = true;  // that was the last one
    return;
  }
  held.chapterTasks = ChapterTaskRecord{.chapterId = chapterId};
  for (const auto& row : TD.getTable("ct_chapter_task").rowsInt("chapter_id", chapterId)) {
    held.chapterTasks->tasks.push_back(MakeRef(TaskRecord{.taskId = row->intValue("id")}));
  }
}

// Tasks have four-digit IDs; the first digit tells whether they are daily or weekly.
void BeginPeriod(std::optional<DailyWeeklyTaskRecord>& tasks, int firstDigit, std::int64_t end) {
  // A fresh record also drops the score and the claimed boxes of the last period.
  tasks = DailyWeeklyTaskRecord();
  tasks->refreshTime = end * 1000;
  for (const auto& row : TD.getTable("ct_daily_weekly_task").m_rows) {
    // Task 5012 gives 5 and is daily; 6012 gives 6 and is weekly.
    if (row->intValue("id") / 1000 != firstDigit) continue;
    tasks->tasks.push_back(MakeRef(TaskRecord{.taskId = row->intValue("id")}));
  }
}

void BeginDay() { BeginPeriod(held.dailyTasks, 5, timeutils::GetSpanDayTimeStamp(host::clocks.serverTime / 1000)); }

void BeginWeek() {
  const std::int64_t now = host::clocks.serverTime / 1000;
  // GetNextMondayTimeStamp is used as a span and added to the present time, whereas BeginDay takes
  // the end of the day as it comes. Both are in seconds; BeginPeriod turns them into milliseconds.
  BeginPeriod(held.weeklyTasks, 6, now + timeutils::GetNextMondayTimeStamp(now));
}

void BeginFunctions() {
  for (const auto& function : GetFuncTaskList()) {
    const auto group = MakeRef(FuncTaskRecord{.funcId = function->intValue("ID")});
    for (const auto& row : GetFuncTaskById(group->funcId)) {
      group->tasks.push_back(MakeRef(TaskRecord{.taskId = row->intValue("id")}));
    }
    held.funcTasks.push_back(group);
  }
  // A player who isn't new finds the first function's tasks done but still to be claimed. This
  // needs the groups from the loop above.
  if (!isSamplePlayerNew && !held.funcTasks.empty()) Finish(SERVER_TASK_TYPE::func, held.funcTasks[0]->tasks);
}

// ---- Claims ----

// Each level takes more experience than the one before.
std::int64_t GetNeededExperience(int level) { return std::int64_t{20} * level; }

// Only the level is filled in, which makes this a partial update for the host and the replies.
TRBGamePlayer GetLevel() { return {.level = server.player.level}; }

// The host is told about a new level, as the answers to score boxes have no field for it.
void Learn(std::int64_t exp) {
  const int before = server.player.level.value_or(1);
  int level = before;
  // One reward can bring several levels. With 70 points at level 1, 20 are used up for level 2 and
  // 40 for level 3; the remaining 10 are less than the 60 needed next and stay in experience.
  for (experience += exp; experience >= GetNeededExperience(level); ++level) experience -= GetNeededExperience(level);
  if (level == before) return;
  server.player.level = level;
  // GetLevel runs when the timer fires, so the host gets the level of that moment.
  server.After(0, [] { GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(GetLevel())); });
}

Ref<Award> Grant(const ConfigRow& row, const char* column) {
  Award award{.exp = row.intValue("player_exp")};
  AddSampleRewards(SplitItemRewards(row.strValue(column)), award);
  // Reads the award rather than the column, and has to come before the award is moved from.
  Learn(award.exp);
  return GiveSampleAward(std::move(award));
}

// The SS and SSS events reward the same points.
void CountForRecruitEvents(std::int64_t points) {
  for (const auto& [id, activity] : sampleActivities) {
    if (activity->ssGift) activity->ssGift->task.value += points;
    if (activity->sssGift) activity->sssGift->task.value += points;
  }
}

TaskClaimReply ClaimTask(const TaskClaimRequest& request) {
  const Tasks* tasks = FindTasks(request.taskType, request.funcId.value_or(0));
  const auto row = TD.getTable(TableOf(request.taskType)).row(request.taskId);
  if (!tasks || !row) throw LocalServer::Refused();
  for (const auto& task : *tasks) {
    // A task that is unfinished or already claimed falls through to the refusal at the end.
    if (task->taskId != request.taskId || task->state != TaskRecord::kClaimable) continue;
    task->state = TaskRecord::kClaimed;
    // The award is evaluated before the player's level, so the reply already shows a level gained
    // by this very claim.
    TaskClaimReply reply{.award = Grant(*row, "task_reward"), .player = GetLevel()};
    // For chapter and function tasks this names the weekly record, but it is only touched if the
    // task's row has an activation column.
    auto& period = request.taskType == SERVER_TASK_TYPE::daily ? held.dailyTasks : held.weeklyTasks;
    if (row->HasColumn("activation")) {
      reply.totalScore = period->totalScore += row->intValue("activation");
      CountForRecruitEvents(row->intValue("activation"));
    }
    return reply;
  }
  throw LocalServer::Refused();
}

ChapterClaimReply ClaimChapter() {
  // Copied because BeginChapter replaces the record. After chapter 3, chapter 4 is begun while the
  // reward still comes from row 3.
  const std::int64_t chapterId = held.chapterTasks->chapterId;
  const auto isClaimed = [](const auto& task) { return task->state == TaskRecord::kClaimed; };
  if (held.chapterTasks->isPass || !std::ranges::all_of(held.chapterTasks->tasks, isClaimed)) {
    throw LocalServer::Refused();
  }
  BeginChapter(chapterId + 1);
  // The new chapter's tasks are counted before they go into the reply; nothing is pushed for them.
  CountAll(false);
  return {.award = Grant(*TD.getTable("ct_chapter_list").row(chapterId), "rewards"),
          .player = GetLevel(),
          .chapterTasks = held.chapterTasks};
}

TaskBoxReply ClaimBox(const TaskBoxRequest& request) {
  if (request.taskType == SERVER_TASK_TYPE::func) {
    const auto group = FindGroup(request.id);
    // The tasks need only be done, not claimed, for the function's box to open.
    const auto isOpen = [](const auto& task) { return task->state == TaskRecord::kUnfinished; };
    if (!group || group->boxClaimed || std::ranges::any_of(group->tasks, isOpen)) throw LocalServer::Refused();
    group->boxClaimed = true;
    return {.award = Grant(*GetFuncUnlockCfg(request.id), "task_reward")};
  }
  auto& period = request.taskType == SERVER_TASK_TYPE::daily ? held.dailyTasks : held.weeklyTasks;
  const auto box = TD.getTable("ct_daily_weekly_activation").row(request.id);
  // The score isn't used up: a total of 60 opens the boxes for 20, 40 and 60 alike, each once.
  const bool isFull = box && box->intValue("activation") <= period->totalScore;
  // ClaimOnce is only reached when the score is high enough, so asking too early doesn't mark the
  // box as claimed.
  if (!isFull || !ClaimOnce(period->claimed, request.id)) throw LocalServer::Refused();
  return {Grant(*box, "task_reward"), {request.id}};
}

GmFinishTasksReply FinishTasks(int taskType) {
  if (taskType == SERVER_TASK_TYPE::func) {
    // FindTasks would need a function's ID, so all groups are finished here instead.
    for (const auto& group : held.funcTasks) Finish(taskType, group->tasks);
  } else if (Tasks* tasks = FindTasks(taskType)) {
    Finish(taskType, *tasks);
  }
  return {.resp = held};
}

const SampleWorldPart kTasks([] {
  // The empty chapter record must exist before BeginChapter, which sets isPass in it if there is
  // no such chapter.
  held = {.chapterTasks = ChapterTaskRecord()};
  lastLogin = experience = 0;
  BeginChapter(1);
  BeginDay();
  BeginWeek();
  EachSampleDay([] {
    // The new daily tasks must be there before the login is noted, or it would count for
    // yesterday's. The login also advances weekly tasks, so both lists are sent.
    BeginDay();
    NoteLogin();  // the player is there
    for (const int kind : {SERVER_TASK_TYPE::daily, SERVER_TASK_TYPE::weekly}) TellNewPeriod(kind);
  });
  EachSampleWeek([] {
    BeginWeek();
    // The new weekly list knows nothing of today's login, and NoteLogin does nothing once it has
    // counted the day. The login is therefore entered directly, for this list only.
    Advance(SERVER_TASK_TYPE::weekly, held.weeklyTasks->tasks, kLogin, 1, 0);
    TellNewPeriod(SERVER_TASK_TYPE::weekly);
  });
  BeginFunctions();
  server.On<TaskListRequest>([](const TaskListRequest&) {
    NoteLogin();
    CountAll(false);
    return held;
  });
  server.On<TaskClaimRequest>(ClaimTask);
  server.On<ChapterClaimRequest>([](const ChapterClaimRequest&) { return ClaimChapter(); });
  server.On<TaskBoxRequest>(ClaimBox);
  server.On<GmFinishTasksRequest>([](const GmFinishTasksRequest& request) { return FinishTasks(request.taskType); });
  EventManager.Listen(EVENT_TYPE::e_event_fly_resource_item, [](const Event& event) {
    const auto* fly = event.As<event_fly_resource_item>();
    // Only resources from a building that makes them count as gathered.
    const bool isGathered = fly && std::ranges::any_of(server.buildings, [&](const TRBBuilding& building) {
                              // The resource must start at the building's own position and be what
                              // that building makes; a reward that flies from elsewhere is
                              // ignored.
                              return fly->m_StartPoint == Point{building.x.value_or(0), building.y.value_or(0)} &&
                                     fly->m_resourceType == host::GetOutputType(building.modelId.value_or(0));
                            });
    if (!isGathered) return;
    NoteSampleDeed(SampleDeed::gather, static_cast<std::int64_t>(fly->m_resourceNum), fly->m_resourceType);
  });
  // The earlier handler is captured before it is replaced and runs first, so other parts keep
  // their reaction to finished jobs. The tasks are then counted with its effects included.
  server.onJob = [before = server.onJob](const TRBBuilding& building) {
    if (before) before(building);
    CountSampleTasks();
  };
  server.onDiamonds = [](std::int64_t count) {
    NoteSampleDeed(SampleDeed::spend, count, RESOURCE_CODE::LISTED_DIAMOND);
  };
});

}  // namespace

void CountSampleTasks() { CountAll(true); }

SampleExperience GetSampleExperience() { return {experience, GetNeededExperience(server.player.level.value_or(1))}; }

void NoteSampleDeed(SampleDeed deed, std::int64_t count, std::int64_t of) {
  CountEach([&](int kind, const Tasks& tasks, std::int64_t funcId) {
    // Fights count for the function that they belong to.
    const bool isOthers = kind == SERVER_TASK_TYPE::func && deed == SampleDeed::fight && funcId != of;
    // The deed's number is compared with task_type in the tables, so the values of SampleDeed must
    // stay equal to those types.
    return isOthers ? Tasks() : Advance(kind, tasks, static_cast<int>(deed), count, of);
  });
}
