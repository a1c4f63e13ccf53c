// The mine war: three kinds of mines, some held by others. What the player's mine has yielded is paid when he leaves
// it; a victory over another miner brings gold at once.
#include <algorithm>

#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/tasks.h"
#include "app/world/wars.h"
#include "game/common/timeutils.h"
#include "game/items/award.h"
#include "game/maze/ore_messages.h"
#include "game/player/config_models.h"
#include "game/player/player_pushes.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Runs the server's side of a weekly contest for mines, with its state kept in one record, war. A
// request finds its mine by kind and ID. Gathering there, or winning a fight with occupation,
// makes the mine the player's own, and leaving it turns the elapsed minutes into gold and score. A
// fight takes two requests: the first checks and remembers the target, the second spends the
// challenge and settles the result. At the week's turn the own mine must be paid and the ranking
// mailed before the state is replaced.
constexpr const char* kTasks = "ct_mine_task";
constexpr int kKinds = 3, kSenior = 3, kSeniorPages = 2, kMinesAPage = 5;
enum RecordKind { kAttack, kGathering };

struct MineWar {
  std::map<std::int64_t, Ref<OrePointRecord>> mines;  // by ID, which is made of the kind, the page and the place
  // The same record as in mines: Settle and the start of a fight recognise the own mine by
  // comparing the two references.
  Ref<OrePointRecord> own;                            // empty: none
  std::int64_t gatheringSince = 0;
  OreCountRecord refreshes, challenges;  // each comes back after some minutes
  OreCountRecord gatherings;             // of the day
  FormationsReply formations;
  OreStartRequest fight;
  SampleWarTasks tasks;
  std::vector<Ref<TRBMineRecord>> records;
  std::int64_t score = 0;
  int rounds = 0;  // how often others have settled anew
};
MineWar war;

// A known ID with another kind counts as not found: 324 is found as kind 3, but not as kind 2.
Ref<OrePointRecord> FindMine(int kind, std::int64_t id) {
  const auto found = war.mines.find(id);
  return found != war.mines.end() && found->second->type == kind ? found->second : Ref<OrePointRecord>();
}

OreOccupier DescribeRival(std::int64_t number) { return {DescribeSampleCard(70'000 + number)}; }

void TellMine(const Ref<OrePointRecord>& mine) { server.Push(OrePointPush{mine}); }

// ---- What is left to do ----

struct Limit {  // as rows of ct_battle_config
  // Both are row IDs, not amounts. Gatherings leave minutes at 0 because they don't pass through
  // Regain or Spend; the turn of the day refills them.
  int most = 0, minutes = 0;
};
constexpr Limit kRefreshes{BattleCfg::kMineRefreshes, BattleCfg::kMineRefreshMinutes},
    kChallenges{BattleCfg::kMineChallenges, BattleCfg::kMineChallengeMinutes}, kGatherings{BattleCfg::kMineGatherings};

int GetMost(const Limit& limit) { return static_cast<int>(GetBattelCfgNumberById(limit.most)); }
std::int64_t GetInterval(const Limit& limit) {
  return static_cast<std::int64_t>(60'000 * GetBattelCfgNumberById(limit.minutes));
}

// Catches up step by step, since several may have come back since the last look. With 3 of 5 left,
// an interval of 10 minutes and nextTime 15 minutes ago, it adds two and ends at 5. A nextTime of
// 0 means that no clock is running because the count is full.
void Regain(OreCountRecord& left, const Limit& limit) {
  while (left.nextTime > 0 && left.nextTime <= host::clocks.serverTime) {
    ++left.remain;
    left.nextTime = left.remain < GetMost(limit) ? left.nextTime + GetInterval(limit) : 0;
  }
}

// False when none is left.
bool Spend(OreCountRecord& left, const Limit& limit) {
  Regain(left, limit);
  if (left.remain <= 0) return false;
  --left.remain;
  // A clock that already runs is left alone, otherwise spending another would put off the one that
  // is about to come back.
  if (left.nextTime == 0) left.nextTime = host::clocks.serverTime + GetInterval(limit);
  return true;
}

// ---- Mines ----

// The player's own mine stays where it is.
void Settle(int round) {
  for (int kind = 1; kind <= kKinds; ++kind) {
    for (int page = 1; page <= (kind == kSenior ? kSeniorPages : 1); ++page) {
      for (int place = 1; place <= kMinesAPage; ++place) {
        // Page and place are digits of the ID: kind 3, page 2, place 4 gives 324. Enter reads the
        // page back from the tens, so neither may exceed 9.
        const std::int64_t id = kind * 100 + page * 10 + place;
        auto& mine = war.mines[id];
        // Replacing this record would part it from war.own, and the mine would look free while the
        // player gathers there.
        if (mine && mine == war.own) continue;
        mine = MakeRef(OrePointRecord{.type = kind, .id = id});
        // In round 0 the places 2 and 4 are held; in round 1 it is 3 and 5, as (3 + 4) % 5 = 2 and
        // (5 + 4) % 5 = 4.
        const int seat = (place + (kMinesAPage - 1) * round) % kMinesAPage;  // others have moved on by one
        if (seat == 2 || seat == 4) mine->occupier = DescribeRival(id);
      }
    }
  }
}

void Report(RecordKind kind) {
  // IDs rise from 1 without gaps because records are only appended and outlive the week. The
  // reports request relies on that to send what is newer than the last one seen.
  const auto id = static_cast<std::int64_t>(war.records.size()) + 1;
  war.records.push_back(MakeRef(TRBMineRecord{id, host::clocks.serverTime, kind}));
  OreNewsPush news{.reportId = std::vector{id}};
  for (const auto& task : war.tasks) {
    if (task->state == TaskRecord::kClaimable)
      (news.taskId ? *news.taskId : news.taskId.emplace()).push_back(task->taskId);
  }
  server.Push(news);
}

// The gold of at least one minute and at most eight hours is left to pay.
std::int64_t EndGathering() {
  if (!war.own) return 0;
  const std::int64_t minutes =
      std::clamp<std::int64_t>((host::clocks.serverTime - war.gatheringSince) / 60'000, 1, 480);
  // 90 minutes in a mine of kind 2 bring 50 * 90 * 2 = 9,000; ten hours in kind 3 are cut to 480
  // minutes and bring 72,000.
  const std::int64_t gold = 50 * minutes * war.own->type;
  war.own->occupier.reset();
  // The occupier is cleared first, so the push shows the mine as free, and war.own is emptied, so
  // a second call pays nothing.
  TellMine(std::exchange(war.own, nullptr));
  war.score += gold;
  Report(kGathering);
  return gold;
}

Ref<Award> PayGold(std::int64_t gold) { return GiveSampleAward({.resources = {{TRBResourceType::GOLD, gold}}}); }

void LeaveMine() {
  if (const std::int64_t gold = EndGathering()) server.Push(AwardPush{PayGold(gold)});
}

void TakeMine(const Ref<OrePointRecord>& mine) {
  // There is room for one own mine. Without this the former one would stay occupied and its gold
  // would be lost.
  LeaveMine();
  mine->occupier = OreOccupier{DescribeSampleCard(*server.player.id)};
  war.own = mine;
  war.gatheringSince = host::clocks.serverTime;
  TellMine(mine);
}

OreEnterReply Enter(const OreEnterRequest& request) {
  // When no refresh is left, the page is still answered, with the mines as they were.
  if (request.refresh && Spend(war.refreshes, kRefreshes)) Settle(++war.rounds);
  const int page = std::max(request.page, 1);
  OreEnterReply reply{
      .refreshCount = war.refreshes,
      .currCrazePage = 1,
      .nextCrazePage = 2,
      .currCrazeEndAt = host::clocks.serverTime + kHour * kMs,
      .totalPage = request.type == kSenior ? kSeniorPages : 1,
      .pageType = 1};
  for (const auto& [id, mine] : war.mines) {
    if (mine->type == request.type && id / 10 % 10 == page) reply.point.push_back(mine);
  }
  return reply;
}

void ServeMines() {
  server.On<OreMainRequest>([](const auto&) {
    // The server's clock counts milliseconds, the calendar seconds; the reply turns both ends of
    // the week back into milliseconds.
    const std::int64_t now = host::clocks.serverTime / 1000, end = now + timeutils::GetNextMondayTimeStamp(now);
    Regain(war.refreshes, kRefreshes);
    Regain(war.challenges, kChallenges);
    return OreMainReply{
        .gather = war.own,
        .refreshCount = war.refreshes,
        .gatherCount = war.gatherings,
        .atkCount = war.challenges,
        .groupZones = {1, 2, 3},
        .startAt = (end - kWeek) * 1000,
        .endAt = end * 1000,
        .pageType = 1};
  });
  server.On<OreEnterRequest>(Enter);
  server.On<OreDoubleRequest>([](const auto&) {
    return OreDoubleInfo{1, 2, host::clocks.serverTime + kHour * kMs, {}};
  });
  server.On<OreFormationRequest>([](const auto&) { return war.formations; });
  server.On<OreSaveFormationRequest>([](const OreSaveFormationRequest& request) {
    (request.attack ? war.formations.attack : war.formations.defend) = request.heroes;
  });
  server.On<OreGatherRequest>([](const OreGatherRequest& request) {
    const auto mine = FindMine(request.type, request.id);
    // A held mine, an unknown one or a used-up day changes nothing; the reply then carries the old
    // counts instead of a refusal.
    if (mine && !mine->occupier && war.gatherings.remain > 0) {
      --war.gatherings.remain;
      TakeMine(mine);
    }
    return OreGatherReply{war.gatherings, war.challenges};
  });
  server.On<OreLeaveRequest>([](const auto&) { LeaveMine(); });
}

void ServeFights() {
  server.On<OreStartRequest>([](const OreStartRequest& request) {
    const auto mine = FindMine(request.type, request.id);
    Regain(war.challenges, kChallenges);
    // The challenge is checked here but spent when the fight is finished, so a battle that is
    // never finished costs nothing.
    if (!mine || !mine->occupier || mine == war.own || war.challenges.remain <= 0) throw LocalServer::Refused();
    war.fight = request;
    const auto battle = MakeRef<BattleStartReply>(MakeSampleBattle(GetSampleTeam(war.formations.attack)));
    battle->enemyPlayer = mine->occupier->player.player;
    return OreStartReply{battle};
  });
  OnSampleBattleEnd<OreFinishRequest>([](const OreFinishRequest& request) {
    Spend(war.challenges, kChallenges);
    CountSampleWarTask(kTasks, war.tasks, kWarAttacks, 1);
    NoteSampleDeed(SampleDeed::fight, 1, FUNC_UNLOCK_TYPE::ore);
    // Looked up again by ID, because a refresh during the fight may have put new records in place
    // of the old ones.
    const auto mine = FindMine(war.fight.type, war.fight.id);
    OreBattleResult result;
    if (request.request.starNum > 0 && mine) {
      const std::int64_t plunder = 100 * mine->type;
      // Ending the old gathering here puts its gold into the battle's own award, and the later
      // LeaveMine finds nothing to pay. Winning a mine of kind 3 after 20 minutes in kind 1 gives
      // 300 + 1,000 in one award, of which 300 count as plunder.
      result.award = PayGold(plunder + (war.fight.occupy ? EndGathering() : 0));
      CountSampleWarTask(kTasks, war.tasks, kWarPlunder, plunder);
      mine->occupier.reset();
      if (war.fight.occupy) {
        TakeMine(mine);
      } else {
        TellMine(mine);
      }
    }
    if (request.request.starNum == 0) WoundSampleAttackers();
    Report(kAttack);
    return OreFinishReply{result};
  });
}

// Who hasn't won anything has no place.
OreRankList RankMiners(bool isGlobal) {
  constexpr std::int64_t kBest = 20'000;
  OreRankList ranks{.self = {DescribeSampleCard(*server.player.id), war.score > 0 ? 1 : 0, war.score}};
  for (int number = 1; number <= 5; ++number) {
    const std::int64_t score = kBest / number;
    // A tie goes to the rival. A score of 6,000 stands behind 20,000, 10,000 and 6,666, so the
    // rank is 4 and the row is inserted at index 3.
    if (score >= war.score && war.score > 0) ++ranks.self.rank;
    ranks.rank.push_back({DescribeRival(number * (isGlobal ? 10 : 1)).player, 0, score});
  }
  if (war.score > 0) ranks.rank.insert(ranks.rank.begin() + ranks.self.rank - 1, ranks.self);
  for (int place = 0; place < std::ssize(ranks.rank); ++place) ranks.rank[place].rank = place + 1;
  return ranks;
}

void BeginWeek() {
  // What isn't named here starts anew, including the own mine, the score and the remembered fight.
  war = {.formations = war.formations, .records = war.records};
  war.refreshes.remain = GetMost(kRefreshes);
  war.challenges.remain = GetMost(kChallenges);
  war.gatherings.remain = GetMost(kGatherings);
  war.tasks = BeginSampleWarTasks(kTasks);
  Settle(0);
}

const SampleWorldPart kMineWar([] {
  // BeginWeek keeps formations and records, so those of an earlier world have to go first.
  war = {};
  BeginWeek();
  EachSampleDay([] { war.gatherings.remain = GetMost(kGatherings); });
  EachSampleWeek([] {
    // Comes before the ranking, so that the gold of the last gathering still counts towards the
    // place.
    LeaveMine();
    MailSampleLeftovers(kFunctionOver, FUNC_UNLOCK_TYPE::ore, [] { ClaimSampleWarTasks(kTasks, war.tasks, 0); });
    MailSamplePlace("loc_armoury_battle", "loc_rank_server", RankMiners(false).self.rank,
                    TD.getTable("ct_mine_rank").rowsInt("rank_type", 1));
    BeginWeek();
  });
  ServeMines();
  ServeFights();
  server.On<OreReportsRequest>([](const OreReportsRequest& request) {
    OreReportsReply reply;
    for (const auto& record : war.records) {
      if (record->recordId > request.lastReportId) reply.record.push_back(record);
    }
    return reply;
  });
  server.On<OreRankRequest>([](const OreRankRequest& request) { return RankMiners(request.global); });
  server.On<OreTasksRequest>([](const auto&) { return OreTasksReply{war.tasks}; });
  server.On<OreTaskRewardRequest>([](const OreTaskRewardRequest& request) {
    return OreTaskRewardReply{ClaimSampleWarTasks(kTasks, war.tasks, request.id)};
  });
});

}  // namespace
