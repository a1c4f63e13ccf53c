// The war of the servers in the sample world: what the player's troops win on that map counts for his tasks and for his
// alliance's place. When the event ends, the reward for that place comes by mail, and everything starts over.
#include <cmath>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/maps.h"
#include "app/world/wars.h"
#include "game/activity/data_activity.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/player/func_unlock.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

struct ServerWar {
  std::int64_t since = 0;  // ms
  SLGTaskState tasks;
  std::int64_t score = 5'000;  // the alliance's
};
ServerWar war;

void Begin(std::int64_t since, std::int64_t won, std::int64_t wonByAll) {
  war = {.since = since, .tasks = {.selfScore = {{1, won}, {2, 0}}, .alliScore = {{1, wonByAll}, {2, wonByAll}}}};
}

// The row's reward, once the player and his alliance have won enough in its group.
SLGTaskRewardReply Claim(const SLGTaskRewardRequest& request) {
  SLGTaskState& tasks = war.tasks;
  const auto row = TD.getTable("ct_slg_kvk_task").row(request.taskId);
  const std::int64_t group = row ? row->intValue("group") : 0;
  const bool isDone = row && tasks.selfScore[group] >= row->intValue("para2") &&
                      tasks.alliScore[group] >= row->intValue("para3") && ClaimOnce(tasks.claimed, request.taskId);
  if (!isDone) throw LocalServer::Refused();
  war.score += row->intValue("task_score");
  return {GiveSampleRewards(SplitItemRewards(row->strValue("task_reward"))), tasks};
}

// The event may have ended and been scheduled again.
void Watch() {
  const std::int64_t since = FindSampleActivity(SampleActivity::kWarOfServers)->startAt;
  if (since == war.since) return;
  const std::int64_t rank = GetSampleRank(SampleActivity::kWarOfServers);
  const auto reward = TD.getTable("ct_slg_kvk_reward").row(rank);
  if (reward && GetSampleAllianceId() != 0 && IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap))
    MailSampleWarReward(kAllianceRankMail, {ToText(SampleActivity::kWarOfServers), ToText(rank)}, *reward);
  Begin(since, 0, 0);
  // The client gets the new tasks when it enters the map. Who is still there goes back to his alliance's.
  if (GetSLGUnionMap() && GetSampleMap().GetKind() == "kvk") VisitSampleMap(SCENE_TYPE::SCENE_SLG_UNION);
}

const SampleWorldPart kServerWar([] {
  AtSampleLogin([] {
    constexpr std::int64_t kWon = 240, kWonByAll = 1'800;  // the first war is under way, and the player has taken part
    if (war.since == 0) Begin(FindSampleActivity(SampleActivity::kWarOfServers)->startAt, kWon, kWonByAll);
  });
  war = {};
  EachSampleDay(Watch);
  server.On<SLGTaskRewardRequest>(Claim);
});

}  // namespace

std::int64_t GetSampleServerScore() { return war.score; }
const SLGTaskState& GetSampleMapTasks() { return war.tasks; }

void AddSampleMapPoints(double points) {
  if (GetSampleMap().GetKind() != "kvk") return;
  war.score += std::llround(points);
  SLGScoresPush push;
  for (auto& [group, score] : war.tasks.alliScore) {
    push.selfScore[group] = war.tasks.selfScore[group] += std::llround(points);
    push.alliScore[group] = score += std::llround(points);
  }
  server.Push(push);
}
