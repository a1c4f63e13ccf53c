/*
 * Keeps who holds the capital's titles, who has got its gifts, and how many battles count towards
 * its tasks. Titles are filled at first use by GetTitles, so readers go through it or through
 * GetSampleKing. Requests that change titles, the notice or gifts first check that the player is
 * king. A new king clears titles and gifts but not the history, and EndSampleScoreTasks pays what
 * is still open before the count starts again.
 */
#include "app/world/capital.h"

#include <algorithm>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/activity/config/config_activity_model.h"
#include "game/capital/capital_messages.h"
#include "game/common/record_list.h"
#include "game/corps/data_corps.h"
#include "game/slg/slg_requests.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

CapitalJobReply titles;
std::map<int, std::vector<Ref<TitleHolderRecord>>> history;  // by title, the latest first
std::map<std::int64_t, std::vector<std::int64_t>> given;     // by package: the players who have got it
std::vector<std::int64_t> claimedTasks;
int battles = 0;  // in the capital and its strongholds, by the player's troops

// The present title and its history share one record. A dismissal removes only the former, so the
// history keeps everyone who was appointed.
void Appoint(int title, std::int64_t playerId) {
  const auto holder = MakeRef(TitleHolderRecord{DescribeSampleCard(playerId), host::clocks.serverTime});
  titles.positions[title] = holder;
  history[title].insert(history[title].begin(), holder);
}

// At first the player's alliance holds the capital. He joins it at his first login.
const CapitalJobReply& GetTitles() {
  // An empty history means that nobody has been appointed yet. The titles themselves would be a
  // poor sign, since dismissals can empty them.
  if (history.empty()) {
    CrownSampleKing(kIronWolves);
    Appoint(2, 50'102);
  }
  return titles;
}

// He may have lost the capital since he opened the window.
void CheckKing() {
  if (GetSampleKing()->player->playerId != server.player.id) throw LocalServer::Refused();
}

bool HasGift(std::int64_t pkgId, std::int64_t playerId) { return Holds(given[pkgId], playerId); }

KingWarItemReply ListCandidates(std::int64_t pkgId) {
  KingWarItemReply reply;
  const SampleAlliance* own = FindSampleAlliance(sampleCorps.own);
  if (!own) return reply;
  for (const auto& member : own->members) {
    reply.item.push_back({.player = MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(member->memberId)),
                          .score = member->power / 100,
                          .assigned = HasGift(pkgId, member->memberId)});
  }
  // The sort is stable, so members with equal scores keep the alliance's order. A power of 12,345
  // gives a score of 123.
  std::ranges::stable_sort(reply.item, std::ranges::greater(), &KingWarCandidate::score);
  return reply;
}

// A gift that the player gives to himself comes at once; the others get theirs by mail.
KingWarAllocationReply GiveGift(const KingWarAllocationRequest& request) {
  CheckKing();
  const auto gift = TD.getTable("ct_slg_kvk_2_final_reward").row(request.pkgId);
  KingWarAllocationReply reply;
  for (const std::int64_t playerId : request.playerId) {
    // Checked anew for each player, in the order of the request: with a reward_num of 2 and three
    // new players, the third goes without. Noting each gift at once also stops an id that is
    // listed twice. An unknown package gives nothing.
    if (!gift || HasGift(request.pkgId, playerId) || std::ssize(given[request.pkgId]) >= gift->intValue("reward_num")) {
      continue;
    }
    given[request.pkgId].push_back(playerId);
    if (playerId == server.player.id) {
      reply.award = GiveSampleRewards(GetCommonRewardByCfg(gift->strValue("task_reward")));
    }
  }
  return reply;
}

const SampleWorldPart kCapital([] {
  titles = {.notice = "Keep the peace"};
  history.clear();
  given.clear();
  claimedTasks.clear();
  battles = 0;
  server.On<CapitalJobRequest>([](const CapitalJobRequest&) { return GetTitles(); });
  server.On<CapitalJobManageRequest>([](const CapitalJobManageRequest& request) {
    CheckKing();
    if (request.operate == static_cast<int>(CapitalJobOperation::kDismiss)) {
      titles.positions.erase(request.order);
    } else {
      Appoint(request.order, request.playerId);
    }
    return GetTitles();
  });
  server.On<CapitalJobHistoryRequest>([](const CapitalJobHistoryRequest& request) {
    // Has to come first: the lookup below creates an entry for an unknown title, and the history
    // would then no longer be empty, so the first king would never be crowned.
    GetTitles();
    return CapitalJobHistoryReply{history[request.order]};
  });
  server.On<CapitalNoticeRequest>([](const CapitalNoticeRequest& request) {
    CheckKing();
    titles.notice = request.notice;
  });
  server.On<KingWarItemRequest>([](const KingWarItemRequest& request) { return ListCandidates(request.pkgId); });
  server.On<KingWarAllocationRequest>(GiveGift);
});

}  // namespace

void DescribeSampleTitles(CapitalWarRecord& war) {
  war.positions = GetTitles().positions;
  war.package.clear();
  for (const auto& row : TD.getTable("ct_slg_kvk_2_final_reward").m_rows) {
    const std::int64_t id = row->intValue("id");
    war.package.push_back(
        {.pkgId = id, .cap = row->int32Value("reward_num"), .assigned = static_cast<int>(std::ssize(given[id]))});
  }
}

// The player himself, if he is in that alliance; otherwise its leader.
void CrownSampleKing(std::int64_t allianceId) {
  const SampleAlliance* alliance = FindSampleAlliance(allianceId);
  // An unknown alliance leaves the present king, titles and gifts as they are.
  if (!alliance) return;
  titles.positions.clear();
  given.clear();
  const bool isOwn = allianceId == GetSampleAllianceId();
  Appoint(kKingTitle, isOwn ? server.player.id.value_or(0) : alliance->record->ownerId);
}

Ref<TitleHolderRecord> GetSampleKing() { return GetTitles().positions.at(kKingTitle); }

void NoteSampleCapitalBattle() {
  // Battles outside the capital war don't count towards the tasks.
  if (IsSampleActivityHeld(SampleActivity::kCapitalWar)) ++battles;
}

std::vector<CapitalScoreTaskRecord> GetSampleScoreTasks() {
  std::vector<CapitalScoreTaskRecord> tasks;
  for (const auto& row : TD.getTable("ct_slg_kvk_2_score").m_rows) {
    const std::int64_t id = row->intValue("id"), asked = row->intValue("para2");
    const bool isClaimed = Holds(claimedTasks, id);
    tasks.push_back(
        {.taskId = id,
         .progress = std::min<std::int64_t>(battles, asked),
         .state = isClaimed         ? TaskRecord::kClaimed
                  : battles < asked ? TaskRecord::kUnfinished
                                    : TaskRecord::kClaimable});
  }
  return tasks;
}

Ref<Award> ClaimSampleScoreTask(std::int64_t taskId) {
  const auto tasks = GetSampleScoreTasks();
  const auto task = std::ranges::find(tasks, taskId, &CapitalScoreTaskRecord::taskId);
  // Unknown, unfinished and claimed tasks bring nothing, so this may be called for any id and more
  // than once.
  if (task == tasks.end() || task->state != TaskRecord::kClaimable) return {};
  claimedTasks.push_back(taskId);
  const auto row = TD.getTable("ct_slg_kvk_2_score").row(taskId);
  return GiveSampleRewards(GetCommonRewardByCfg(row->strValue("task_reward")));
}

void EndSampleScoreTasks() {
  // Pays the finished tasks that the player hasn't claimed. It has to precede the reset, because
  // their state is worked out from the number of battles. The loop runs over a copy, which the
  // claims don't disturb.
  for (const CapitalScoreTaskRecord& task : GetSampleScoreTasks()) ClaimSampleScoreTask(task.taskId);
  claimedTasks.clear();
  battles = 0;
}
