// The treasure maze of the sample player's alliance.
#include "app/world/maze.h"

#include <algorithm>

#include "app/world.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/people.h"
#include "app/world/tasks.h"
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/timeutils.h"
#include "game/items/award.h"
#include "game/maze/data_maze.h"
#include "game/maze/maze_messages.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Plays the server's side of a weekly alliance maze, with all progress held in one global state.
// Requests uncover cells and spend energy on what lies in them; Tell then stores the changed
// cells, logs the deed and pushes both cells and items. Energy comes back lazily: GetMember tops
// it up from the clock, so it has to run before energy is read or spent. A beaten boss opens the
// way to the next level, and after the last one the time taken becomes the result. When the week
// turns, unclaimed rewards and the final place are mailed before Begin wipes everything.
struct SampleMaze {
  std::int64_t level = 1;
  // A passTime of 0 means that the maze isn't finished yet.
  std::int64_t begunAt = 0, passTime = 0;  // seconds; passTime: how long the alliance took for the whole maze
  // Holds only cells that have been opened or show from the start; a cell that is missing here is
  // still covered. Changed cells get a new record, so one that is already in a reply stays as it
  // was.
  std::map<std::int64_t, Ref<MazeCellRecord>> cells;
  std::vector<int> items;
  // Its moveLastCd and attackCd mark the moments up to which regained energy has been counted.
  MazeMemberRecord member;
  std::vector<LogEntryRecord> logs;
  std::int64_t spent = 0;  // energy
  MazeRandomBoxRecord box;
};
SampleMaze maze;

// Each level has its own table, so the result depends on maze.level at the time of the call.
ConfigTable& Cells() { return TD.getTable("ct_maze_data" + std::to_string(maze.level)); }

// A cell without a row counts as kongdi, with which Operate does nothing.
int KindOf(std::int64_t cellId) {
  const auto row = Cells().row(cellId);
  return row ? row->int32Value("npc_id") : MazeCellType::kongdi;
}

std::int64_t StrengthOf(int kind) {
  if (kind == MazeCellType::monster3) return TD.getTable("ct_maze_map").row(maze.level)->intValue("bosshp");
  return TD.getTable("ct_maze").row(kind)->intValue("hp");
}

void EnterLevel(std::int64_t level) {
  // Comes first, because Cells() and StrengthOf() below read the new level. Energy, logs and
  // claimed rewards outlast the change.
  maze.level = level;
  maze.cells.clear();
  maze.items.clear();
  for (const auto& row : Cells().m_rows) {
    const std::int64_t id = row->intValue("id");
    const int kind = row->int32Value("npc_id");
    if (kind == MazeCellType::enter) maze.cells[id] = MakeRef(MazeCellRecord{.dataId = id});
    if (kind == MazeCellType::monster3) {  // its strength shows from the start
      // It is in the map but blocked, so Open still treats it as covered.
      maze.cells[id] = MakeRef(MazeCellRecord{.dataId = id, .cellRemainHp = StrengthOf(kind), .block = true});
    }
  }
}

// Adds what has come back since the last call; rows of ct_battle_config.
void Regain(std::int64_t& held, std::int64_t& since, int periodRow, int capRow) {
  const std::int64_t now = host::clocks.serverTime / 1000;
  const auto period = static_cast<std::int64_t>(60 * GetBattelCfgNumberById(periodRow));
  const auto cap = static_cast<std::int64_t>(GetBattelCfgNumberById(capRow));
  // Counts whole units only. With a period of 600 seconds, 1500 seconds give 2 units; since moves
  // on by 1200, and the other 300 count towards the next one.
  const std::int64_t units = period > 0 ? std::max<std::int64_t>(0, now - since) / period : 0;
  // At the cap the clock starts anew, so time spent with full energy isn't saved up.
  since = held + units < cap ? since + units * period : now;
  // Bought energy may exceed the cap and must not be cut: 75 held with a cap of 60 stays 75.
  held = std::max(held, std::min(held + units, cap));
}

// Returns the live record, not a copy. Because a full store moves its mark to now, the first unit
// spent from it takes a whole period to come back.
const MazeMemberRecord& GetMember() {
  Regain(maze.member.moveValue, maze.member.moveLastCd, BattleCfg::kMazeMoveMinutes, BattleCfg::kMazeMoves);
  Regain(maze.member.attackValue, maze.member.attackCd, BattleCfg::kMazeAttackMinutes, BattleCfg::kMazeAttacks);
  return maze.member;
}

// In the last hour of the week the results are counted.
ServerTiming GetSettlement() {
  constexpr std::int64_t kSettlement = 3600;
  // GetNextMondayTimeStamp is used as the seconds left until Monday, hence the sum.
  const std::int64_t now = host::clocks.serverTime / 1000, end = now + timeutils::GetNextMondayTimeStamp(now);
  return {(end - kSettlement) * 1000, kSettlement};
}

// Only opening and operating cells are barred. Rewards, the box and energy can still be had after
// the maze is done or while results are counted.
void RefuseUnlessInPlay() {
  if (maze.passTime > 0 || host::clocks.serverTime >= GetSettlement().startTime) throw LocalServer::Refused();
}

MazeReply Describe() {
  MazeReply reply{.id = maze.level, .mapId = maze.level, .passTime = maze.passTime, .settleTiming = GetSettlement()};
  reply.cells = maze.cells;
  reply.itemId = maze.items;
  reply.mineData = GetMember();
  reply.box = maze.box;
  return reply;
}

// Everybody is told what a member does. The log names the member, the amount, and the kind of cell.
void Tell(const std::vector<Ref<MazeCellRecord>>& cells, int kind, const std::string& logKey,
          const std::string& amount = "") {
  const std::string name = server.player.name.value_or("");
  const auto player = MakeRef<PlayerSimpleRecord>(DescribeSamplePlayer());
  LogEntryRecord log{.time = host::clocks.serverTime, .logKey = logKey, .logArgs = {name}};
  // A pickup has no amount, so its log carries two arguments instead of three.
  if (!amount.empty()) log.logArgs.push_back(amount);
  log.logArgs.push_back(std::to_string(kind));
  maze.logs.insert(maze.logs.begin(), log);
  // This is where Open and Operate get their changes stored; the new records replace the held
  // ones.
  for (const auto& cell : cells) maze.cells[cell->dataId] = cell;
  server.Push(MazeCellsPush{cells, player, maze.items});
}

MazeOperateReply Open(std::int64_t id) {
  RefuseUnlessInPlay();
  const std::int64_t cost = TD.getTable("ct_maze").row(MazeCellType::block1)->intValue("cost_hp");
  const auto held = maze.cells.find(id);
  // Covered means never opened, or shown but still blocked like the boss.
  const bool isCovered = held == maze.cells.end() || held->second->block;
  // When a condition fails nothing is spent, and the reply just carries the present energy.
  if (GetMember().moveValue >= cost && Cells().row(id) && isCovered) {
    maze.member.moveValue -= cost;
    maze.spent += cost;
    NoteSampleDeed(SampleDeed::use, 1, FUNC_UNLOCK_TYPE::maze);
    // A boss that has been weakened while covered keeps its reduced strength; other cells start
    // with their full one.
    const std::int64_t strength = held == maze.cells.end() ? StrengthOf(KindOf(id)) : held->second->cellRemainHp;
    Tell({MakeRef(MazeCellRecord{.dataId = id, .cellRemainHp = strength})}, MazeCellType::block1,
         "loc_maze_destroy_block_log", std::to_string(cost));
  }
  return {.mineData = maze.member};
}

// Each beaten monster weakens the boss, but never to nothing.
Ref<MazeCellRecord> WeakenBoss(std::int64_t loss) {
  constexpr std::int64_t kLeast = 1;
  for (const auto& [id, held] : maze.cells) {
    // A boss already at 1, or beaten and at 0, has nothing more to lose and needs no push.
    if (KindOf(id) != MazeCellType::monster3 || held->cellRemainHp <= kLeast) continue;
    const auto boss = MakeRef<MazeCellRecord>(*held);
    // With 50 left and a loss of 80 it stops at 1, so the last blow has to be struck by the
    // player.
    boss->cellRemainHp = std::max(kLeast, boss->cellRemainHp - loss);
    return boss;
  }
  return {};
}

bool IsBossBeaten() {
  return std::ranges::any_of(maze.cells, [](const auto& held) {
    return KindOf(held.first) == MazeCellType::monster3 && held.second->clear;
  });
}

void Leave() {
  if (!IsBossBeaten()) throw LocalServer::Refused();
  if (maze.level < std::ssize(TD.getTable("ct_maze_map").m_rows)) {
    EnterLevel(maze.level + 1);
  } else {
    // At least 1, since 0 would read as unfinished. The level stays at the last one, and
    // ClaimLevels then counts it as passed.
    maze.passTime = std::max<std::int64_t>(host::clocks.serverTime / 1000 - maze.begunAt, 1);
  }
  server.Push(MazeNextLayerPush{});
}

MazeOperateReply Operate(const MazeOperateCellRequest& request) {
  RefuseUnlessInPlay();
  const auto held = maze.cells.find(request.dataId);
  // Only a cell that has been opened, or shows from the start, can be worked on, and only until it
  // is cleared.
  if (held == maze.cells.end() || held->second->clear) return {.mineData = GetMember()};
  const int kind = KindOf(request.dataId);
  if (kind == MazeCellType::enter || kind == MazeCellType::kongdi) return {.mineData = GetMember()};
  if (kind == MazeCellType::exit) {
    Leave();
    return {.mineData = GetMember()};
  }
  const auto cell = MakeRef<MazeCellRecord>(*held->second);
  // Relies on the order of the enum: kinds from shovel upwards are picked up at no cost, and those
  // left below it are broken or fought.
  if (kind >= MazeCellType::shovel) {
    if (!Holds(maze.items, kind)) maze.items.push_back(kind);
    cell->clear = true;
    Tell({cell}, kind, "loc_maze_pickup_log");
    return {.mineData = GetMember()};
  }
  // Brings the energy up to date before the reference below is used to spend it.
  GetMember();
  std::int64_t& energy = kind == MazeCellType::rock ? maze.member.moveValue : maze.member.attackValue;
  // Each unit of energy takes a point of strength, as the game counts when it offers how much to spend.
  const std::int64_t most = std::min(energy, cell->cellRemainHp);
  // Asking for 5 with 3 energy against a strength of 10 spends 3. A missing, zero or negative
  // request counts as 1, but with no energy left the result is 0.
  const std::int64_t spent = std::min<std::int64_t>(most, std::max(1, request.costValue.value_or(1)));
  if (spent == 0) return {.mineData = maze.member};
  energy -= spent;
  maze.spent += spent;
  cell->cellRemainHp -= spent;
  cell->clear = cell->cellRemainHp == 0;
  if (kind != MazeCellType::rock) NoteSampleDeed(SampleDeed::fight, 1, FUNC_UNLOCK_TYPE::maze);
  std::vector cells{cell};
  // Only the blow that clears the cell weakens the boss.
  const std::int64_t loss = cell->clear ? TD.getTable("ct_maze").row(kind)->intValue("reduce_boss_hp") : 0;
  if (const auto boss = loss > 0 ? WeakenBoss(loss) : Ref<MazeCellRecord>()) cells.push_back(boss);
  Tell(cells, kind, kind == MazeCellType::rock ? "loc_maze_destroy_rock_log" : "loc_maze_atk_monster_log",
       std::to_string(spent));
  MazeOperateReply reply{.mineData = maze.member};
  // A new box starts at id 1 and takes the place of one still held.
  if (kind == MazeCellType::monster2 && cell->clear) reply.box = maze.box = MazeRandomBoxRecord{.id = 1};
  return reply;
}

// Each attempt may improve the box. After the last one it opens.
MazeBoxReply ImproveBox() {
  // No row means that there is no box in hand.
  const auto row = TD.getTable("ct_maze_drop_box").row(maze.box.id);
  if (!row) return {};
  if (std::ssize(maze.box.improveNum) < row->intValue("upgrade_times")) {
    // Only the first attempt succeeds, so a box rises from id 1 to 2 and later attempts add zeros.
    const bool isBetter = maze.box.improveNum.empty();
    if (isBetter) ++maze.box.id;
    maze.box.improveNum.push_back(isBetter ? 1 : 0);
    return {.box = maze.box};
  }
  // Read before the box is reset: id 2 gives 10'000 gold.
  const std::int64_t gold = 5'000 * maze.box.id;
  maze.box = {};
  return {{}, GiveSampleAward({.resources = {{TRBResourceType::GOLD, gold}}})};
}

// ---- The ranking and the week ----

// Lists each alliance once, with its leader. Two rivals clear the maze in some hours.
RankReply RankAlliances() {
  const std::int64_t now = host::clocks.serverTime / 1000;
  const std::int64_t since = now + timeutils::GetNextMondayTimeStamp(now) - kWeek;
  RankReply reply{.self = MakeRef<RankRow>()};
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    const auto row = MakeRef<RankRow>();
    static_cast<PlayerCardRecord&>(*row) = DescribeSampleCard(alliance.record->ownerId);
    // The same whether or not the player belongs to it.
    const std::int64_t rival = id == kIronWolves ? kSampleAlliances : id - kNorthernGuard;
    const std::int64_t passTime = (rival + 1) * 9 * kHour;
    // A score is the time in milliseconds once the maze is cleared, and the level before that.
    // Rival 0 is done after 9 hours and rival 1 after 18; the others stay at level 1 or 2.
    row->score = rival < 2 && now - since >= passTime ? passTime * 1000 : 1 + rival % 2;
    if (id == GetSampleAllianceId()) {
      row->score = maze.passTime > 0 ? maze.passTime * 1000 : maze.level;
      reply.self = row;
    }
    reply.rank.push_back(row);
  }
  // False sorts before true, so cleared mazes lead, the quickest first. The rest follow, the
  // highest level first, which is why their score is negated.
  std::ranges::sort(reply.rank, {}, [](const auto& row) {
    const bool isCleared = row->score > kHighestMazeLevel;
    return std::pair(!isCleared, isCleared ? row->score : -row->score);
  });
  for (int place = 0; place < std::ssize(reply.rank); ++place) reply.rank[place]->rank = place + 1;
  return reply;
}

void Begin() {
  const std::int64_t now = host::clocks.serverTime / 1000;
  // Replaces the whole state, including logs, claims and box; EnterLevel then has to fill in the
  // first level.
  maze = {.begunAt = now, .member = {.moveValue = 60, .attackValue = 12, .moveLastCd = now, .attackCd = now}};
  EnterLevel(1);
}

// For one level that has been passed, or with 0 for all.
MazeRewardReply ClaimLevels(std::int64_t wanted) {
  auto& claimed = maze.member.rewardIds;
  constexpr std::int64_t kTicket = 150130001;
  std::int64_t diamonds = 0, tickets = 0;
  // The current level counts only when the whole maze is done.
  const std::int64_t passed = maze.passTime > 0 ? maze.level : maze.level - 1;
  for (std::int64_t level = 1; level <= passed; ++level) {
    // Levels that weren't asked for are skipped before ClaimOnce sees them, so they can still be
    // claimed later.
    if ((wanted != 0 && wanted != level) || !ClaimOnce(claimed, level)) continue;
    // Claiming levels 1 to 3 together gives 120 diamonds and 6 tickets.
    diamonds += 20 * level;
    tickets += level;
  }
  if (diamonds == 0) return {};
  return {GiveSampleAward({.items = {{kTicket, tickets}}, .resources = {{TRBResourceType::DIAMOND, diamonds}}})};
}

void BeginWeek() {
  MailSampleLeftovers(kFunctionOver, FUNC_UNLOCK_TYPE::maze, [] {
    ClaimLevels(0);
    // Uses up the attempts until the box opens. That reply has no box, which ends the loop, as
    // does having none at all.
    while (ImproveBox().box) {
    }
  });
  // Has to be read before Begin, which would reset the result.
  const std::int64_t place = IsFuncOpen(FUNC_UNLOCK_TYPE::maze) ? RankAlliances().self->rank : 0;
  for (const auto& [range, ranking] : {std::pair(1, "loc_rank_server"), {2, "loc_rank_world"}}) {
    MailSamplePlace("loc_maze", ranking, place, TD.getTable("ct_maze_rank_reward").rowsInt("rank_range", range));
  }
  Begin();
  server.Push(MazeNextLayerPush{});
}

const SampleWorldPart kMaze([] {
  Begin();
  EachSampleWeek(BeginWeek);
  server.On<MazeRankRequest>([](const MazeRankRequest&) { return RankAlliances(); });
  server.On<MazeRequest>([](const MazeRequest&) { return Describe(); });
  server.On<MazeOpenCellRequest>([](const MazeOpenCellRequest& request) { return Open(request.dataId); });
  server.On<MazeOperateCellRequest>(Operate);
  server.On<MazeLogRequest>([](const MazeLogRequest&) {
    const MazeMemberRecord& member = GetMember();
    const auto player = MakeRef<PlayerSimpleRecord>(DescribeSamplePlayer());
    return MazeLogReply{maze.logs, {{player, member.moveValue, member.attackValue, maze.spent}}};
  });
  server.On<MazeRewardRequest>([](const MazeRewardRequest& request) { return ClaimLevels(request.id); });
  server.On<MazeEnergyRequest>([](const MazeEnergyRequest& request) {
    GetMember();
    // The count is checked first, so zero or a negative number never reaches the payment.
    if (request.count <= 0 || !TakeSampleDiamonds(kMazeEnergyPrice * request.count)) {
      return MazeEnergyReply{maze.member};
    }
    // The request numbers its modes one lower than RecoverTimeType does.
    const bool isAttack = request.mode == RecoverTimeType::maze_detonator_energy - 1;
    (isAttack ? maze.member.attackValue : maze.member.moveValue) += request.count;
    return MazeEnergyReply{maze.member};
  });
  server.On<MazeBoxRequest>([](const MazeBoxRequest&) { return ImproveBox(); });
});

}  // namespace

MazeState DescribeSampleMaze() {
  const MazeMemberRecord& member = GetMember();
  return {.state = "RUNNING",
          .moveValue = member.moveValue,
          .moveLastCd = member.moveLastCd,
          .atkValue = member.attackValue,
          .attackCd = member.attackCd};
}
