// What the developers' menu asks of the server: GM messages, and text commands that travel as messages of the world
// chat. Whether a player may use them is for the server to say.
//
// Each request is handled on its own: a burst goes out at once, and `done` runs for every reply.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/heroes/recruit.h"
#include "game/items/items.h"
#include "game/task/data_task.h"
#include "host/net/records.h"

struct GmAddItemReply {
  std::vector<Ref<ItemRecord>> items;  // the whole bag
  std::vector<Ref<CorpsItemRecord>> corpsItems;
};
struct GmAddItemRequest {
  static constexpr auto kMessage = "Protocol9954";
  using Reply = GmAddItemReply;
  std::int64_t itemId = 0, addCount = 0;
};

struct GmResetRecruitReply {
  std::vector<Ref<RecruitPoolRecord>> recruitInfo;
};
struct GmResetRecruitRequest {
  static constexpr auto kMessage = "Protocol9955";
  using Reply = GmResetRecruitReply;
};

namespace GM_TASK_TYPE {
inline constexpr int daily = 0;
inline constexpr int weekly = 1;
inline constexpr int chapter = 2;
inline constexpr int function = 6;
}  // namespace GM_TASK_TYPE

struct GmFinishTasksReply {
  std::optional<ChapterTaskRecord> chapterTasks;
  std::optional<DailyWeeklyTaskRecord> dailyTasks, weeklyTasks;
  std::vector<Ref<FuncTaskRecord>> funcTasks;
  std::optional<TaskListReply> resp;  // when present, the lists stand in here
};
struct GmFinishTasksRequest {
  static constexpr auto kMessage = "Protocol9956";
  using Reply = GmFinishTasksReply;
  int taskType = 0;  // of GM_TASK_TYPE
};

struct GmLevelUpReply {
  std::optional<TRBGamePlayer> player;
};
struct GmLevelUpRequest {
  static constexpr auto kMessage = "Protocol9958";
  using Reply = GmLevelUpReply;
};

void GmAddItem(std::int64_t itemId, std::int64_t count, const std::function<void()>& done = {});
void GmResetRecruit(const std::function<void()>& done = {});
void GmFinishTasks(int taskType, const std::function<void()>& done = {});
void GmLevelUp(int levels, const std::function<void()>& done = {});  // one request a level

void SendGmText(const std::string& command);        // "gm ..."
void GmSetServerTime(const std::string& timeText);  // ISO 8601, in UTC
void GmSetCityLevel(int level);
