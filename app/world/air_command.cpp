// The aircraft of the sample player.
#include <algorithm>

#include "app/world.h"
#include "app/world/items.h"
#include "game/air_command/air_command_messages.h"
#include "game/common/stringutils.h"
#include "game/items/award.h"
#include "host/config_table.h"
#include "host/data/world_map.h"

namespace {

// Holds the current chapter only; replies get copies of it.
AirCommandRecord hangar;

void EnterChapter(int chapter) {
  hangar = {.chapterId = chapter};
  // Chapter 2, part 3 has the task id 23, which GetPart takes apart again. Parts must stay below
  // 10 for that.
  for (int part = 1; part <= kAirParts; ++part) hangar.tasks.push_back({.taskId = chapter * 10 + part});
}

Ref<ConfigRow> GetPart(std::int64_t taskId) { return TD.getTable("ct_air_command").row(taskId / 10, taskId % 10); }

bool Build(AirCommandTask& task) {
  const auto row = GetPart(task.taskId);
  // The state is checked first, so that a part already built does not cost its items again.
  if (task.state != AirCommandTask::kNotBuilt || !TakeSampleItems(SplitItemRewards(row->strValue("item_cost"))))
    return false;
  task.state = AirCommandTask::kBuilt;
  return true;
}

void Claim(AirCommandTask& task, Award& award) {
  constexpr int kItem = 2;
  if (task.state != AirCommandTask::kBuilt) return;
  // The part counts as claimed even if its reward is not made of items, since GoOn waits for all
  // parts.
  task.state = AirCommandTask::kClaimed;
  const auto row = GetPart(task.taskId);
  if (row->intValue("reward_type") != kItem) return;
  AddSampleRewards(SplitItemRewards(row->strValue("reward")), award);
}

// The next chapter begins when the last reward was claimed.
void GoOn() {
  if (!std::ranges::all_of(hangar.tasks, [](const auto& task) { return task.state == AirCommandTask::kClaimed; }))
    return;
  // The last chapter stays in place with its parts claimed; an earlier one is replaced by the
  // fresh tasks of the next.
  if (hangar.chapterId == kLastAirChapter) {
    hangar.isPass = true;
  } else {
    EnterChapter(hangar.chapterId + 1);
  }
}

// The pointer is good until EnterChapter replaces the tasks. Parts of other chapters are not
// found.
AirCommandTask* Find(std::int64_t taskId) {
  const auto found = std::ranges::find(hangar.tasks, taskId, &AirCommandTask::taskId);
  return found == hangar.tasks.end() ? nullptr : &*found;
}

const SampleWorldPart kAirCommand([] {
  DataWorldMap.airCommandPointIsUnlock = true;
  EnterChapter(1);
  if (!isSamplePlayerNew) {
    hangar.tasks[0].state = AirCommandTask::kClaimed;
    hangar.tasks[1].state = AirCommandTask::kBuilt;
  }
  server.On<AirCommandInfoRequest>([](const AirCommandInfoRequest&) { return AirCommandReply{.airCmd = hangar}; });
  server.On<AirPartBuildRequest>([](const AirPartBuildRequest& request) {
    AirCommandTask* task = Find(request.taskId);
    if (!task || !Build(*task)) throw LocalServer::Refused();
    return AirPartBuildReply{*task};
  });
  server.On<AirPartRewardRequest>([](const AirPartRewardRequest& request) {
    Award award;
    // An unknown part brings an empty award here, while building one is refused.
    if (AirCommandTask* task = Find(request.taskId)) Claim(*task, award);
    GoOn();
    return AirPartRewardReply{GiveSampleAward(std::move(award))};
  });
  server.On<AirQuickRewardRequest>([](const AirQuickRewardRequest&) {
    AirCommandReply reply;
    Award award;
    for (AirCommandTask& task : hangar.tasks) {
      if (Build(task)) {
        const ItemCount cost = SplitItemRewards(GetPart(task.taskId)->strValue("item_cost")).front();
        if (cost.id) reply.costItems[*cost.id] += cost.count.value_or(0);
      }
      Claim(task, award);
    }
    reply.award = GiveSampleAward(std::move(award));
    // Only after the loop, since the next chapter replaces the list it runs over. The hangar is
    // copied after that, so the reply shows the new chapter.
    GoOn();
    reply.airCmd = hangar;
    return reply;
  });
});

}  // namespace
