/*
 * Keeps the player's air command record in one global and updates it from the server's answers.
 * Full answers replace the record, while building or claiming a part changes just its task.
 * Callers get their callback after the record has been updated, so they can read the new state
 * from the global.
 */
#include "game/air_command/data_air_command.h"

#include <algorithm>
#include <utility>

#include "game/air_command/air_command_messages.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/stringutils.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/net/network.h"

AirCommandRecord gAirCommandData;

namespace {

// Counts built and claimed parts alike. The cap keeps the result within a chapter's five parts,
// since it also serves as a part number for the table.
std::int64_t CountBuilt(const AirCommandRecord& record) {
  const auto built = std::ranges::count_if(record.tasks, [](const AirCommandTask& task) {
    return task.state > AirCommandTask::kNotBuilt;
  });
  return std::min<std::int64_t>(built, kAirParts);
}

// The pointer leads into the held vector, so it mustn't be kept past a Store, which may replace
// the tasks.
AirCommandTask* FindTask(std::int64_t taskId) {
  const auto found = std::ranges::find(gAirCommandData.tasks, taskId, &AirCommandTask::taskId);
  return found == gAirCommandData.tasks.end() ? nullptr : &*found;
}

void Store(const AirCommandReply& reply) {
  if (reply.airCmd) gAirCommandData = *reply.airCmd;
  gAirCommandData.chapterId = BoundLevel(gAirCommandData.chapterId);
  PostEvent(EVENT_TYPE::e_event_type_air_command_update);
}

}  // namespace

void ClearAirCommandData() { gAirCommandData = {.chapterId = 1}; }

std::string GetAirCommandBuildingAnimFileName(const AirCommandRecord& airCommandData) {
  const int chapterId = airCommandData.chapterId;
  if (chapterId == 0) return "bu_airport_department_lv0.ani";

  auto& chapters = TD.getTable("ct_air_command");
  const auto firstPart = chapters.row(chapterId, 1);
  if (!firstPart) return "bu_airport_department_lv0.ani";
  const auto& cost = firstPart->Parsed("item_cost", SplitItemRewards);
  // A chapter paid for in oil has one look from its first row, however many parts are done.
  if (!cost.empty() && cost.front().id == Air_Command_Oil_ItemId) return firstPart->strValue("main_air_command");

  const std::int64_t built = CountBuilt(airCommandData);
  if (built > 0) return chapters.row(chapterId, built)->strValue("main_air_command");
  // With no part built yet, no row of the chapter gives the look, so chapters 4 and 6 have fixed
  // files and the others share the first one.
  switch (chapterId) {
    case 4: return "bu_airport_department_lv7.ani";
    case 6: return "bu_airport_department_lv13.ani";
    default: return "bu_airport_department_lv0.ani";
  }
}

bool IsRepairAirCommand() {
  // Chapter 0, not loaded, gives false; chapter 1 needs all five parts, and any later chapter
  // implies them.
  return gAirCommandData.chapterId > 1 || (gAirCommandData.chapterId == 1 && CountBuilt(gAirCommandData) == kAirParts);
}

// ---- Requests ----

void RequestAirCommandInfo(std::function<void()> callback) {
  SendRequest(AirCommandInfoRequest{}, [callback = std::move(callback)](const AirCommandReply& reply) {
    Store(reply);
    if (callback) callback();
  });
}

void RequestBuildAirPart(std::int64_t taskId, std::function<void()> callback) {
  SendRequest(AirPartBuildRequest{taskId}, [callback = std::move(callback)](const AirPartBuildReply& reply) {
    // Looked up when the answer arrives, as the record may have been replaced since the request.
    // The callback runs even if nothing was found, so the caller has to check the part's state.
    AirCommandTask* held = reply.task ? FindTask(reply.task->taskId) : nullptr;
    if (held) *held = *reply.task;
    PostEvent(EVENT_TYPE::e_event_type_air_command_update);
    if (callback) callback();
  });
}

void RequestDrawAirPartReward(std::int64_t taskId, AirAwardCallback callback) {
  SendRequest(AirPartRewardRequest{taskId}, [taskId, callback = std::move(callback)](const AirPartRewardReply& reply) {
    // Marks the part locally and posts no update event, so the caller has to repaint.
    if (AirCommandTask* held = FindTask(taskId)) held->state = AirCommandTask::kClaimed;
    const Ref<Award> award = reply.award;
    HandleRewardData(award);
    if (callback) callback(award);
  });
}

void RequestAirQuickReward(AirAwardCallback callback) {
  SendRequest(AirQuickRewardRequest{}, [callback = std::move(callback)](const AirCommandReply& reply) {
    // The update event goes out here, before rewards and costs are booked; the callback comes
    // after all of them.
    Store(reply);
    HandleRewardData(reply.award);
    Pay(Price().Add(reply.costItems));
    if (callback) callback(reply.award);
  });
}
