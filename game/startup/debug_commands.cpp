/*
 * Sends the developers' commands to the server and takes over what the replies bring. Each GM
 * request has a callback that puts the records of the reply into the game's data, when there are
 * any, and calls `done` even if the reply is null. The server's time and the city's level have no
 * request of their own: they become a text that SendGmText sends to the world chat.
 */
#include "game/startup/debug_commands.h"

#include <utility>

#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "host/data/center.h"
#include "host/net/network.h"

namespace {

// A template because the same four lists stand either in the reply itself or in its `resp`. An
// absent optional leaves the held list alone; the function tasks are handed over each time, even
// when there are none.
template <class TaskLists> void TakeTasks(TaskLists& lists) {
  if (lists.chapterTasks) UpdatePlayerChapterTask(std::move(*lists.chapterTasks));
  if (lists.dailyTasks) UpdatePlayerDailyTask(std::move(*lists.dailyTasks));
  if (lists.weeklyTasks) UpdatePlayerWeeklyTask(std::move(*lists.weeklyTasks));
  UpdateAllFunctTask(lists.funcTasks);
}

}  // namespace

void GmAddItem(std::int64_t itemId, std::int64_t count, const std::function<void()>& done) {
  SendRequest(GmAddItemRequest{itemId, count}, [done](GmAddItemReply* reply) {
    // After a grant the bag is never empty: such a reply brings none, and the held one stays.
    const bool hasBag = reply && !(reply->items.empty() && reply->corpsItems.empty());
    if (hasBag) UpdatePlayerItems(std::move(reply->items), std::move(reply->corpsItems));
    PostEvent(EVENT_TYPE::e_event_type_items_updated);
    if (done) done();
  });
}

void GmResetRecruit(const std::function<void()>& done) {
  SendRequest(GmResetRecruitRequest{}, [done](GmResetRecruitReply* reply) {
    // An empty list isn't taken over, so the held recruit data stays.
    if (reply && !reply->recruitInfo.empty()) UpdatePlayerHeroesRecruitInfo(std::move(reply->recruitInfo));
    if (done) done();
  });
}

void GmFinishTasks(int taskType, const std::function<void()>& done) {
  SendRequest(GmFinishTasksRequest{taskType}, [done](GmFinishTasksReply* reply) {
    if (reply && reply->resp) {
      TakeTasks(*reply->resp);
    } else if (reply) {
      TakeTasks(*reply);
    }
    if (done) done();
    PostEvent(EVENT_TYPE::e_event_type_task_updated);
  });
}

void GmLevelUp(int levels, const std::function<void()>& done) {
  // With 50 levels this sends 50 requests without waiting, and `done` may run 50 times. With 0 or
  // less nothing is sent and `done` doesn't run.
  for (int i = 0; i < levels; ++i) {
    SendRequest(GmLevelUpRequest{}, [done](const GmLevelUpReply* reply) {
      if (reply && reply->player) {
        GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(*reply->player));
        PostEvent(EVENT_TYPE::e_event_ctype_refresh_maincity_ui);
      }
      if (done) done();
    });
  }
}

void SendGmText(const std::string& command) {
  RequestSendChatMsg(ChatType::world, command, 0, [] { gChatData.lastSendTime = ServerMilliseconds(); });
}

void GmSetServerTime(const std::string& timeText) { SendGmText("gm date " + timeText); }
void GmSetCityLevel(int level) { SendGmText("gm mainUpLv " + ToText(level)); }
