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

constexpr const char* kTasks = "ct_slg_kvk_task";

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
Ref<Award> Claim(const Ref<ConfigRow>& row) {
  SLGTaskState& tasks = war.tasks;
  const std::int64_t group = row ? row->intValue("group") : 0;
  const bool isDone = row && tasks.selfScore[group] >= row->intValue("para2") &&
                      tasks.alliScore[group] >= row->intValue("para3") && ClaimOnce(tasks.claimed, row->intValue("id"));
  if (!isDone) return {};
  war.score += row->intValue("task_score");
  return GiveSampleRewards(SplitItemRewards(row->strValue("task_reward")));
}

// The event may have ended and been scheduled again.
void Watch() {
  const std::int64_t since = FindSampleActivity(SampleActivity::kWarOfServers)->startAt;
  if (since == war.since) return;
  if (GetSampleAllianceId() != 0 && IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap)) {
    MailSampleLeftovers(kEventOver, SampleActivity::kWarOfServers, [] {
      for (const auto& task : TD.getTable(kTasks).m_rows) Claim(task);
    });
    const std::int64_t rank = GetSampleRank(SampleActivity::kWarOfServers);
    if (const auto reward = TD.getTable("ct_slg_kvk_reward").row(rank))
      MailSampleWarReward(kAllianceRankMail, {ToText(SampleActivity::kWarOfServers), ToText(rank)}, *reward);
  }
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
  server.On<SLGTaskRewardRequest>([](const SLGTaskRewardRequest& request) {
    const auto award = Claim(TD.getTable(kTasks).row(request.taskId));
    if (!award) throw LocalServer::Refused();
    return SLGTaskRewardReply{award, war.tasks};
  });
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
