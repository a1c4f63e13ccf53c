// Two tournaments, sped up: a stage lasts some minutes, the fights little more than an hour, and the next season begins
// with the next day. In the tournament of heroes the teams fight by themselves, and the larger one wins; in the sieges
// the player has to fight himself. Between two others, the one who comes first in the list wins.
#include <algorithm>
#include <cmath>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/mail.h"
#include "app/world/wars.h"
#include "game/activity/activity_messages.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/top_pvp_messages.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Both ids are also activity ids: Begin creates one activity and one Tournament for each, and
// IsSiege tells the two apart by id.
constexpr std::int64_t kHeroes = 4401, kSiege = 4402;  // activities
// A stranger's id is kStrangers plus a counter from 1, so the first one is 60'001. Many figures
// below are worked out from the id by remainder, which keeps them the same at each request.
constexpr std::int64_t kZone = 9'001, kOtherZone = 9'002, kStrangers = 60'000;
const std::map<std::int64_t, int> kZoneNumbers = {{kZone, 1}, {kOtherZone, 2}};
// Seven timed stages of 600 seconds make 70 minutes. All rounds of a stage have to end within
// kStageSeconds, because EndRound works on whatever stage it finds when it runs.
constexpr int kStageSeconds = 600, kTeams = 3, kOpponents = 5;
// With two groups there are 16 seats. Two finalists come from the groups and the other six from
// the players listed after the seats.
constexpr std::size_t kGroups = 2, kSeats = 8 * kGroups, kFinalists = 8;  // the other groups' winners are simply given
constexpr int kFirstStage = 2;                                            // the client counts from the grouping
// The order carries meaning: stages are compared with < and >, three group rounds and then three
// final rounds must follow the election so that FindMatch can take the round as (stage - 1) % 3,
// and kFinished doubles as the number of timed stages.
enum Stage { kElection, kGroupQuarter, kGroupSemi, kGroupLast, kQuarter, kSemi, kLast, kFinished };
// Indexed by Stage, so both lists have to change together.
constexpr const char* kStages[] = {"MASS_ELECTION", "GROUP_QUARTER_FINAL", "GROUP_SEMI_FINAL", "GROUP_LAST_FINAL",
                                   "QUARTER_FINAL", "SEMI_FINAL",          "LAST_FINAL",       "FINISHED"};
// Indexed by Stage up to kLast; there is no entry for kFinished, so no fight may be set up in that
// stage. In the election the opponent's number decides the size of his team instead.
constexpr int kRivalHeroes[] = {1, 1, 1, 2, 2, 3, 4};  // in each of their teams, by stage

// A stake of the player's on one side of one match. The match is kept as an address and not as a
// pointer, because brackets are built anew at each look. A reward above 0 also marks the cheer as
// paid.
struct Cheer {
  TopPvpMatchAddress match;
  std::int64_t player = 0, coins = 0;
  int stage = 0;
  std::int64_t reward = 0;  // once the player has won
};
// The outcome of one fight, with the heroes as they stood then, so that a later change of the team
// doesn't alter what a finished match shows.
struct Fight {
  int stars = 0;  // 0: lost
  std::int64_t reportId = 0;
  std::map<std::int64_t, BattleHeroRecord> heroes;
};
// What a running battle was begun for. The stage is kept so that a result which arrives after the
// stage has changed can be told from a valid one.
struct Siege {
  int stage = 0, number = 0;
  std::int64_t rival = 0;
};
// A season of a tournament. Only the player's teams last longer.
struct Tournament {
  std::int64_t id = 0;
  int season = 2, stage = kElection;
  std::int64_t since = 0;                                     // ms, when the stage began; the last one is all that day
  int round = 0;                                              // how many fights of the stage are over
  std::map<std::int64_t, std::vector<std::int64_t>> players;  // by zone
  // In the election the second number of the key is the opponent, 1 to 5, and later the team, 1 to
  // 3. An entry isn't replaced once it is there.
  std::map<std::pair<int, int>, Fight> fights;                // the player's, by stage, and by opponent or team
  std::map<std::int64_t, Siege> sieges;                       // that he has begun, by battle
  std::vector<BattleReportRecord> reports;
  std::vector<Cheer> cheers;
  std::map<int, TeamRecord> form;

  bool IsSiege() const { return id == kSiege; }
};
std::map<std::int64_t, Tournament> tournaments;

// Refuses a request for an unknown tournament or zone.
Tournament& Find(std::int64_t actId, std::int64_t zone = kZone) {
  // Both lookups below this check, here and at the callers, use at(), so the check has to come
  // first.
  if (!tournaments.contains(actId) || !kZoneNumbers.contains(zone)) throw LocalServer::Refused();
  return tournaments.at(actId);
}

// Kept apart from Tournament, which is replaced with each season, so that winners of past seasons
// can still be listed. The list of the best stays empty until the season is finished.
struct Season {
  ServerTiming timing;
  std::map<int, std::vector<std::int64_t>> best;  // eight, by the zone's number
};
std::map<std::int64_t, std::map<int, Season>> seasons;  // by tournament and number

bool IsPlayer(std::int64_t id) { return id == server.player.id; }

// ---- Matches ----

// Each of a player's teams has different heroes.
std::map<std::int64_t, BattleHeroRecord> LineUp(std::int64_t player, int team, int count) {
  // The teams' heroes differ because the offsets 4 * team + slot are 5 to 8, 9 to 12 and 13 to 16
  // for up to four heroes, twelve values in a row over 13 models. The election goes up to five
  // heroes, but uses team 1 only.
  constexpr int kModels[] = {3001, 3002, 3006, 3007, 3008, 3010, 3011, 3012, 4001, 4007, 4008, 5001, 5002};
  std::map<std::int64_t, BattleHeroRecord> heroes;
  for (int slot = 1; slot <= count; ++slot) {
    // Player 60'001 leaves 6 when divided by 13, so slot 1 of his team 1 gets index 6 + 4 + 1 =
    // 11, which is model 5001.
    heroes[slot] = {.modelId = kModels[(player + 4 * team + slot) % std::ssize(kModels)], .level = 20, .star = 3};
  }
  return heroes;
}

// Until the player has chosen his first team, that of the hero arena fights for him.
std::map<std::int64_t, BattleHeroRecord> LineUpOwn(const Tournament& tournament, int team) {
  const auto form = tournament.form.find(team);
  if (form != tournament.form.end()) return DescribeSampleLineUp(form->second.hero);
  if (team == 1 && !tournament.IsSiege()) return DescribeSampleLineUp(sampleArenaFormations.attack);
  // An empty team loses in EndFight whatever it meets, unless the stars are given from outside.
  return {};
}

// One of the player's fights; null until it is over. A fight that he missed is lost at the end of the stage.
const Fight* FindFight(const Tournament& tournament, int stage, int number) {
  // Zero stars, no report and no heroes: exactly what a fight that never took place has to show.
  // It is static because callers receive its address.
  static const Fight missed;
  const auto found = tournament.fights.find({stage, number});
  if (found != tournament.fights.end()) return &found->second;
  return tournament.stage > stage ? &missed : nullptr;
}

// Works out a match from the stage and the recorded fights alone; nothing of it is stored. The
// winner is filled in only when the stage is over, and the next round of a bracket is built from
// it.
TopPvpMatch Meet(const Tournament& tournament, int stage, std::int64_t left, std::int64_t right) {
  TopPvpMatch match{.left = {left}, .right = {right}};
  const bool isOver = tournament.stage > stage, isOwn = IsPlayer(left) || IsPlayer(right);
  int wins = 0;  // of the left
  for (int team = 1; team <= kTeams; ++team) {
    const Fight* fight = isOwn ? FindFight(tournament, stage, team) : nullptr;
    std::optional<bool> isLeftWinner;
    if (fight) {
      // The stars are the player's, so they are turned round when he stands on the right: there a
      // lost fight, false == false, makes the left side the winner.
      isLeftWinner = IsPlayer(left) == (fight->stars > 0);
    } else if (isOver) {
      // The left side wins with teams 1 and 3 and loses with team 2, so it takes the match by two
      // to one. This is how the one who comes first in the list gets through.
      isLeftWinner = team != 2;
    }
    wins += isLeftWinner.value_or(false) ? 1 : 0;
    for (TopPvpMatchSide* side : {&match.left, &match.right}) {
      TopPvpTeamResult& result = side->form[team];
      // A rival's team is computed; the player's is the one that fought, or, while the fight is
      // still to come, the one he has chosen now.
      result.hero = !IsPlayer(side->pid) ? LineUp(side->pid, team, kRivalHeroes[stage])
                    : fight              ? fight->heroes
                                         : LineUpOwn(tournament, team);
      if (tournament.IsSiege()) side->form[kBeforeDefenders + team].hero = result.hero;
      // The fight isn't over yet: the heroes are shown, but no result.
      if (!isLeftWinner) continue;
      const bool isWinner = *isLeftWinner == (side == &match.left);
      result.win = isWinner;
      // In matches without the player there is no recorded fight, and the team's number stands in
      // the place of the report's.
      result.reportId = fight ? fight->reportId : team;
      result.hurt = isWinner ? 12'000 : 7'000;
      result.kill = isWinner ? 8 : 5;
      result.time = 45 + team;
      result.battleStar = isWinner ? 3 : 0;
      result.destroy = isWinner ? 100 : 40;
    }
  }
  // Two of the three teams decide. Fights that the player missed count as lost here, since
  // FindFight no longer returns null once the stage has passed.
  if (isOver) match.winner = wins >= 2 ? left : right;
  return match;
}

// Only for a match that is over: without a winner the comparison fails and the left player would
// be returned as the loser.
std::int64_t GetLoser(const TopPvpMatch& match) {
  return match.winner == match.left.pid ? match.right.pid : match.left.pid;
}

// Eight players; a bracket is known up to the current round.
TopPvpBracket MakeBracket(const Tournament& tournament, int firstStage, const std::vector<std::int64_t>& players) {
  // Neighbours in the list meet: 0 and 1, 2 and 3, and so on. The semifinals pair the winners of
  // quarter matches 0 and 1, and of 2 and 3, so the order of the list settles the whole course.
  TopPvpBracket bracket;
  for (std::size_t i = 0; i < players.size(); i += 2) {
    bracket.quarter.push_back(Meet(tournament, firstStage, players[i], players[i + 1]));
  }
  // Later rounds need the winners of this one, which Meet fills in only after the stage has
  // passed.
  if (tournament.stage <= firstStage) return bracket;
  for (const std::size_t i : {0, 2}) {
    bracket.semi.push_back(Meet(tournament, firstStage + 1, bracket.quarter[i].winner, bracket.quarter[i + 1].winner));
  }
  if (tournament.stage <= firstStage + 1) return bracket;
  const TopPvpMatch &one = bracket.semi[0], &other = bracket.semi[1];
  bracket.last = Meet(tournament, firstStage + 2, one.winner, other.winner);
  // Only the finals have a second match, between the losers of the semifinals; it settles places
  // three and four.
  if (firstStage == kQuarter) bracket.last2 = Meet(tournament, firstStage + 2, GetLoser(one), GetLoser(other));
  return bracket;
}

// Null when there is no such match, or its players aren't known yet.
const TopPvpMatch* FindMatch(const TopArenaRecord& arena, int stage, int groupNumber, int place) {
  // The group's number matters only before the finals. The result points into the arena, so the
  // arena must outlive it, and it must not be used after Show has replaced that arena's contents.
  const auto group = arena.groupStage.find(groupNumber);
  const bool isFinal = stage >= kQuarter;
  if (stage < kGroupQuarter || stage > kLast || (!isFinal && group == arena.groupStage.end())) return nullptr;
  const TopPvpBracket& bracket = isFinal ? arena.groupFinal : group->second;
  // Group stages 1 to 3 and final stages 4 to 6 both give 0, 1, 2 for quarter, semi and last. For
  // example, kSemi is 5, and (5 - 1) % 3 = 1.
  const int round = (stage - kGroupQuarter) % 3;
  if (round == 2) {
    const auto& match = place == 2 ? bracket.last2 : bracket.last;
    return match ? &*match : nullptr;
  }
  const auto& matches = round == 0 ? bracket.quarter : bracket.semi;
  // Places count from 1.
  return place >= 1 && place <= std::ssize(matches) ? &matches[place - 1] : nullptr;
}

// Looking in group 1 is enough: the player is first in his zone's list, and DescribeZone puts the
// first one seated into group 1. In the finals the group's number is ignored. Four places cover a
// quarter round; for a last round, place 2 is the match for third place.
const TopPvpMatch* FindOwnMatch(const TopArenaRecord& arena, int stage) {
  for (int place = 1; place <= 4; ++place) {
    const TopPvpMatch* match = FindMatch(arena, stage, 1, place);
    if (match && (IsPlayer(match->left.pid) || IsPlayer(match->right.pid))) return match;
  }
  return nullptr;
}

// ---- A zone as the player's client sees it ----

int CountElectionWins(const Tournament& tournament) {
  return static_cast<int>(std::ranges::count_if(tournament.fights, [](const auto& entry) {
    return entry.first.first == kElection && entry.second.stars > 0;
  }));
}

TopPvpEntrant DescribeEntrant(const Tournament& tournament, std::int64_t id, int place) {
  // For others the wins follow from the place in the list: place 3 leads to 5 - 3 = 2 wins, but
  // after one round only 1 is shown, as nobody can have won more often than he fought. The
  // player's own wins are counted from his recorded fights.
  const PlayerCardRecord card = DescribeSampleCard(id);
  const int fights = tournament.stage == kElection ? tournament.round : kOpponents,
            wins = IsPlayer(id) ? CountElectionWins(tournament) : std::min(fights, kOpponents - place % kOpponents);
  return {.player = card,
          .massStat = {.winCount = wins,
                       .killed = fights * (4 + id % 3),
                       .hurt = 6'000.0 * fights,
                       .time = fights * (50 + id % 7),
                       .battleStar = 3 * wins,
                       .destroy = 20.0 * wins},
          .hisMaxPower = static_cast<double>(card.player->power)};
}

// Builds everything the client sees of a zone from the tournament's state. It changes nothing, so
// it can be called for either zone at any time; the player's own part is added only for his zone.
TopArenaRecord DescribeZone(const Tournament& tournament, std::int64_t zone) {
  TopArenaRecord arena{
      .stage = kStages[tournament.stage],
      .selfHighStage = kStages[kElection],
      .matched = zone == kZone,
      .periodId = tournament.season,
      .gid = zone,
      .groupIndex = kZoneNumbers,
      .timing = {tournament.since, tournament.stage == kFinished ? kDay : kStageSeconds}};
  // The places in this list have fixed uses: 0 is the player in his own zone, 1 to 5 are his
  // opponents in the election, the first 16 are seated in groups, and the next six go straight to
  // the finals.
  const std::vector<std::int64_t>& players = tournament.players.at(zone);
  for (std::size_t i = 0; i < players.size(); ++i) {
    arena.mass[players[i]] = DescribeEntrant(tournament, players[i], static_cast<int>(i));
  }
  // There is one seat fewer than players: a player who hasn't won once in the election gets none.
  const std::size_t first = zone == kZone && CountElectionWins(tournament) == 0 ? 1 : 0;
  if (tournament.stage >= kGroupQuarter) {
    for (std::size_t group = 0; group < kGroups; ++group) {
      std::vector<std::int64_t> members;
      // The seats are dealt in turn: group 1 gets places 0, 2, 4 up to 14, and group 2 gets 1, 3,
      // 5 up to 15.
      for (std::size_t i = group; i < kSeats; i += kGroups) members.push_back(players[first + i]);
      arena.groupStage[static_cast<int>(group) + 1] = MakeBracket(tournament, kGroupQuarter, members);
    }
  }
  if (tournament.stage >= kQuarter) {
    std::vector<std::int64_t> finalists;
    // From kQuarter on, the groups' last matches are over, so each has a winner. The map's order
    // puts the winner of group 1 first.
    for (const auto& [number, group] : arena.groupStage) finalists.push_back(group.last->winner);
    // Two winners are there already, so six more are taken, places 16 to 21, or 17 to 22 when the
    // player has no seat. That is why FindPlayers delivers 23.
    for (std::size_t i = kSeats; finalists.size() < kFinalists; ++i) finalists.push_back(players[first + i]);
    arena.groupFinal = MakeBracket(tournament, kQuarter, finalists);
  }
  if (zone != kZone) return arena;
  arena.form = tournament.form;
  arena.selfSubGrpId = FindOwnMatch(arena, kGroupQuarter) ? 1 : 0;
  for (int stage = kGroupQuarter; stage <= kLast; ++stage) {
    // The stages go upwards, so the last one with a match of his remains. The match for third
    // place counts as kLast, too.
    if (FindOwnMatch(arena, stage)) arena.selfHighStage = kStages[stage];
  }
  for (int i = 1; i <= kOpponents; ++i) {
    const std::int64_t opponent = players[i];
    TopPvpMassForm form;
    // Opponent i of the election has i heroes, so the fights get harder from 1 to 5. EndFight
    // builds the same team again and has to use the same count.
    for (const auto& [slot, hero] : LineUp(opponent, 1, i)) form.hero.push_back(hero);
    if (const Fight* fight = FindFight(tournament, kElection, i)) {
      form.win = fight->stars > 0;
      form.reportId = fight->reportId;
    }
    arena.massOpponent[i] = {.pid = opponent, .index = i, .form = form};
  }
  return arena;
}

// The record that the activity holds. Show overwrites its contents in place, so a reference to it
// stays good, while pointers to matches inside it don't.
TopArenaRecord& Arena(const Tournament& tournament) { return *sampleActivities.at(tournament.id)->topArena; }
void Show(const Tournament& tournament) { Arena(tournament) = DescribeZone(tournament, kZone); }

// ---- The player's fights ----

// Against an opponent of the election, or a team of his match. Without stars the heroes have fought by themselves.
void EndFight(Tournament& tournament, int number, std::int64_t rival, std::optional<int> stars = {}) {
  const bool isElection = tournament.stage == kElection;
  // In the election the number means the opponent, and it is always the first team that fights.
  const int team = isElection ? 1 : number;
  Fight fight{.heroes = LineUpOwn(tournament, team)};
  auto theirs = LineUp(rival, team, isElection ? number : kRivalHeroes[tournament.stage]);
  // Without given stars the number of heroes decides, and a tie goes to the player: three heroes
  // against opponent 3 win with 3 stars, two lose with 0.
  fight.stars = stars.value_or(!fight.heroes.empty() && fight.heroes.size() >= theirs.size() ? 3 : 0);
  ReportSampleFight({0, fight.stars, *DescribeSampleCard(rival).player}, tournament.reports);
  // The new report is taken from the front of the list. Its heroes are replaced by the teams of
  // this fight, which has to happen before the fight is moved away below.
  BattleReportRecord& report = tournament.reports.front();
  for (const auto& [side, heroes] : {std::pair(&report.attacker, &fight.heroes), {&report.defender, &theirs}}) {
    side->heroes.clear();
    for (const auto& [slot, hero] : *heroes) {
      side->heroes.push_back(hero);
      side->heroes.back().stat = HeroStatRecord{300.0 * hero.level, 200.0 * hero.star, 0};
    }
  }
  fight.reportId = report.reportId;
  // An emplace doesn't overwrite, so an earlier result for the same number stays.
  tournament.fights.emplace(std::pair(tournament.stage, number), std::move(fight));
  // Comes last, so that the arena shown already contains this fight.
  Show(tournament);
}

// In the election he fights any opponent; later, any of his teams fights the same one. The first fight counts.
TopPvpStartReply StartSiege(const TopPvpStartRequest& request) {
  Tournament& tournament = Find(request.actId);
  const TopArenaRecord& arena = Arena(tournament);
  const TopPvpMatch* match = FindOwnMatch(arena, tournament.stage);
  // The number stays 0 until the target proves to be his rival in the current match or one of the
  // election's opponents; with 0 the request is refused. During the election FindOwnMatch finds
  // nothing, so only the second check can set it.
  Siege siege{tournament.stage, 0, request.targetPid};
  if (match && (match->left.pid == siege.rival || match->right.pid == siege.rival)) siege.number = request.formId;
  for (const auto& [index, opponent] : arena.massOpponent) {
    if (tournament.stage == kElection && opponent.pid == siege.rival) siege.number = static_cast<int>(index);
  }
  if (!tournament.IsSiege() || siege.number == 0) throw LocalServer::Refused();
  const auto start =
      MakeRef<BattleStartReply>(MakeSampleBattle(tournament.form[tournament.stage == kElection ? 1 : siege.number]));
  // Read after MakeSampleBattle has run. EndSiege looks the siege up by this id.
  tournament.sieges[sampleBattle] = siege;
  const PlayerCardRecord enemy = DescribeSampleCard(siege.rival);
  start->enemyPlayer = enemy.player;
  return {.battleId = sampleBattle,
          .actId = request.actId,
          .enemyPlayer = enemy.player,
          .enemyAlliance = enemy.alliance,
          .startBattle = start};
}

void EndSiege(const TopPvpResultRequest& request) {
  Tournament& tournament = Find(request.actId);
  // Taking the entry out means that a battle's result is used at most once; a battle that isn't
  // known is ignored.
  const auto siege = tournament.sieges.extract(request.battleId);
  if (!siege) return;
  const auto& [stage, number, rival] = siege.mapped();
  // A result counts only within the stage in which the battle was begun, and only if that opponent
  // or team has no result yet.
  if (stage == tournament.stage && !tournament.fights.contains({stage, number})) {
    EndFight(tournament, number, rival, request.starNum);
  }
}

// The rounds of a stage end one after the other, at the same time for everybody.
void EndRound(std::int64_t id) {
  Tournament& tournament = tournaments.at(id);
  // Raised first, because the round that has just ended is also the number of the opponent or
  // team, and both count from 1.
  ++tournament.round;
  const TopArenaRecord& arena = Arena(tournament);
  if (!tournament.IsSiege() && tournament.stage == kElection) {
    EndFight(tournament, tournament.round, arena.massOpponent.at(tournament.round).pid);
  } else if (const TopPvpMatch* match = FindOwnMatch(arena, tournament.stage); match && !tournament.IsSiege()) {
    // The rival's id is passed by value, which matters: EndFight ends with Show, and that replaces
    // the arena that the match points into.
    EndFight(tournament, tournament.round, IsPlayer(match->left.pid) ? match->right.pid : match->left.pid);
  } else {
    // Nothing was fought by itself, but the others' figures grow with the round, so the view is
    // still renewed.
    Show(tournament);
  }
}

// ---- Cheering ----

// Everybody's coins on a player in one stage.
std::int64_t CountCoins(const Tournament& tournament, int stage, std::int64_t player) {
  // Between 100 and 700 coins from others, fixed by the id: 60'001 leaves 4 when divided by 7,
  // which gives 500. The player's own cheers come on top.
  std::int64_t coins = 100 * (1 + player % 7);
  for (const Cheer& cheer : tournament.cheers) {
    if (cheer.stage == stage && cheer.player == player) coins += cheer.coins;
  }
  return coins;
}

// Players who cheered the winner get their coins back, with the promised profit.
void PayCheers(Tournament& tournament) {
  for (Cheer& cheer : tournament.cheers) {
    // Runs when a new stage has just begun, so the cheers to settle are those of the stage before.
    // One with a reward has been paid already.
    if (cheer.reward > 0 || cheer.stage != tournament.stage - 1) continue;
    const TopArenaRecord arena = DescribeZone(tournament, cheer.match.groupId);
    const TopPvpMatch* match = FindMatch(arena, cheer.stage, cheer.match.subGrpId, cheer.match.subGrpIndex);
    if (!match || match->winner != cheer.player) continue;
    // The pot is what lies on both sides of the match, the player's own coins included.
    const std::int64_t rival = GetLoser(*match), own = CountCoins(tournament, cheer.stage, cheer.player),
                       all = own + CountCoins(tournament, cheer.stage, rival);
    const std::string odds = TopPvpCheerOdds(static_cast<double>(all), static_cast<double>(own),
                                             arena.mass.at(cheer.player).hisMaxPower, arena.mass.at(rival).hisMaxPower);
    // The odds come as text. With odds of 1.5, a cheer of 200 coins brings 300; if the text isn't
    // a number, the factor is 1 and just the coins come back.
    cheer.reward = std::llround(static_cast<double>(cheer.coins) * ToNumber(odds).value_or(1));
    BringSampleAward({.items = {{kCheerCoin, cheer.reward}}});
  }
}

// ---- The course of a tournament ----

std::int64_t GetDayEnd(std::int64_t time) { return timeutils::GetSpanDayTimeStamp(time / 1000); }  // ms to seconds

// Places 1 and 2 come from the last match, 3 and 4 from the match for third place, and 5 to 8 are
// the losers of the quarterfinals in the bracket's order. Only for finished finals, as both last
// matches must exist and have winners.
std::vector<std::int64_t> RankFinalists(const TopPvpBracket& finals) {
  std::vector<std::int64_t> best;
  for (const auto& match : {finals.last, finals.last2}) {
    best.push_back(match->winner);
    best.push_back(GetLoser(*match));
  }
  for (const TopPvpMatch& match : finals.quarter) best.push_back(GetLoser(match));
  return best;
}

void Reward(const Tournament& tournament) {
  // Called at kFinished only, when the finals of both zones can be ranked.
  Season& season = seasons[tournament.id][tournament.season];
  for (const auto& [zone, number] : kZoneNumbers) {
    season.best[number] = RankFinalists(DescribeZone(tournament, zone).groupFinal);
  }
  const std::vector<std::int64_t>& best = season.best.at(kZoneNumbers.at(kZone));
  // A player who isn't among the eight gets rank 9, since the search then ends behind the list.
  const std::int64_t rank = std::ranges::find_if(best, IsPlayer) - best.begin() + 1;
  for (const auto& row : GetTopPvpReward(tournament.id)) {
    // The band is text such as "5_8", which covers ranks 5 to 8 with both ends included. A row
    // without two parts is passed over.
    const std::vector<std::string> band = split(row->strValue("rank"), "_");
    if (band.size() < 2 || rank < ToWholeNumber(band[0]) || rank > ToWholeNumber(band[1])) continue;
    MailSampleNews(kRankMail, {ToText(tournament.id), ToText(rank)}, row->strValue("reward"));
  }
}

// The push comes also when nothing changes, since it refreshes the tournament's window, too.
void TellRedPoint(std::int64_t id) { server.Push(ActivityRedPush{id, IsSampleActivityRed(id)}); }

// The stage is set before anything else, because winners of the last stage appear only once the
// tournament has moved on. Show has to precede GetTopPvpClock, which reads the arena. Each stage
// schedules its own rounds and its successor, until kFinished.
void BeginStage(std::int64_t id, int stage) {
  Tournament& tournament = tournaments.at(id);
  tournament.stage = stage;
  // The last stage is dated back to the start of the day, so that its length of kDay ends with
  // that day. GetDayEnd gives seconds, the field holds milliseconds.
  tournament.since = stage == kFinished ? (GetDayEnd(host::clocks.serverTime) - kDay) * 1000 : host::clocks.serverTime;
  tournament.round = 0;
  Show(tournament);
  PayCheers(tournament);
  if (stage == kFinished) Reward(tournament);
  TellRedPoint(id);

  // One round for each opponent in the election, one for each team in a match, none when it is
  // finished.
  const int fights = stage == kElection ? kOpponents : stage == kFinished ? 0 : kTeams;
  const TopPvpClock clock = GetTopPvpClock(Arena(tournament), !tournament.IsSiege());
  for (const std::int64_t end : {clock.teamEnd, clock.playEnd}) {
    // The red point is told anew when the time for choosing teams ends and when the fights begin.
    // Callbacks keep the id and no reference, and look the tournament up when they run.
    if (fights > 0) server.After(static_cast<double>(end - ServerSeconds()), [id] { TellRedPoint(id); });
  }
  const double seconds = GetFightSeconds(stage == kElection ? FightInterval::kMassElection : FightInterval::kBracket);
  for (int i = 1; i <= fights; ++i) {
    // The player's client asks for the result as soon as the fight's time is up.
    const double end = static_cast<double>(clock.playEnd) + i * seconds - 1;
    server.After(end - static_cast<double>(ServerSeconds()), [id] { EndRound(id); });
  }
  if (stage != kFinished) server.After(kStageSeconds, [id, stage] { BeginStage(id, stage + 1); });
}

// The player, and the first members of all alliances; in the other zone, only strangers.
std::vector<std::int64_t> FindPlayers(std::int64_t zone) {
  // 16 + 8 - 2 + 1 = 23: the seats, the finalists who don't come from the groups, and one to spare
  // in case the player gets no seat.
  constexpr std::size_t kPlayers = kSeats + kFinalists - kGroups + 1, kMembers = 4;
  std::vector<std::int64_t> players;
  // The player must be first: DescribeZone leaves out place 0 when he has no wins, and takes his
  // opponents from the places behind him.
  if (zone == kZone) players.push_back(*server.player.id);
  // Goes by place and then by alliance, so all first members come before any second one, and each
  // alliance is represented early in the list.
  for (std::size_t place = 0; zone == kZone && place < kMembers; ++place) {
    for (const auto& [id, alliance] : sampleCorps.alliances) {
      if (place >= alliance.members.size() || IsPlayer(alliance.members[place]->memberId)) continue;
      players.push_back(alliance.members[place]->memberId);
    }
  }
  // Strangers fill what is left, which in the other zone is the whole list. The resize below cuts
  // the list when the alliances gave too many.
  for (std::int64_t i = 1; players.size() < kPlayers; ++i) players.push_back(kStrangers + i);
  players.resize(kPlayers);
  return players;
}

void BeginSeason(std::int64_t id, int season) {
  const std::int64_t now = host::clocks.serverTime;
  // The season lasts until the end of the day on which the last stage begins. Begun at 23:00, it
  // reaches kFinished at 00:10, and so runs on to the following midnight. The start is in
  // milliseconds, the length in seconds.
  seasons[id][season].timing = {now, GetDayEnd(now + kFinished * kStageSeconds * 1000) - now / 1000};
  sampleActivities.at(id)->startAt = now - (kStageSeconds + 10) * 1000;  // the stages' dates count from this
  // The teams are taken over before the old tournament is replaced; fights, reports, sieges and
  // cheers start empty.
  Tournament next{.id = id, .season = season, .form = std::move(tournaments[id].form)};
  for (const auto& [zone, number] : kZoneNumbers) next.players[zone] = FindPlayers(zone);
  tournaments[id] = std::move(next);
  BeginStage(id, kElection);
}

void Begin(std::int64_t id) {
  // The activity and its arena have to exist before BeginSeason, which sets the start in the one
  // and lets Show write into the other.
  const auto activity = sampleActivities[id] = MakeRef<ActivityRecord>();
  activity->activityId = id;
  activity->duration = -1;  // it never ends
  activity->topArena = MakeRef<TopArenaRecord>();
  constexpr std::int64_t kMonth = 30 * kDay;
  // Season 1 is made up, so that there are past winners to list from the start: the first eight of
  // each zone without the player, who hasn't played yet. The real seasons therefore begin with 2.
  Season& past = seasons[id][1];
  past.timing = {host::clocks.serverTime - kMonth * 1000, kMonth};
  for (const auto& [zone, number] : kZoneNumbers) {
    past.best[number] = FindPlayers(zone);
    std::erase_if(past.best[number], IsPlayer);
    past.best[number].resize(8);
  }
  BeginSeason(id, 2);
}

// The zone is given by its number, 1 or 2, and not by its id. For a season that is still running,
// or a zone that isn't known, the reply has no players.
TopPvpWinnersReply ListWinners(std::int64_t actId, int season, int zone, std::size_t count) {
  const Season& asked = seasons[actId][season];
  TopPvpWinnersReply reply{.timing = asked.timing};
  const auto best = asked.best.find(zone);
  for (std::size_t i = 0; best != asked.best.end() && i < std::min(count, best->second.size()); ++i) {
    reply.player.push_back(DescribeSampleCard(best->second[i]));
  }
  return reply;
}

TopPvpMatchReport ReportMatch(const TopPvpMatchReportRequest& request) {
  // A copy of its own, built for the zone asked for; the match found below points into it.
  const TopArenaRecord arena = DescribeZone(Find(request.actId, request.groupId), request.groupId);
  // The client's number for a stage is 2 higher than Stage: its 3 is kGroupQuarter. A match that
  // isn't known yet is refused.
  const TopPvpMatch* match = FindMatch(arena, request.stage - kFirstStage, request.subGrpId, request.subGrpIndex);
  if (!match) throw LocalServer::Refused();
  return {{arena.mass.at(match->left.pid).player, match->left.form},
          {arena.mass.at(match->right.pid).player, match->right.form}};
}

TopPvpOwnReportsReply ListReports(const TopPvpOwnReportsRequest& request) {
  const Tournament& tournament = Find(request.actId);
  TopPvpOwnReportsReply reply;
  for (const BattleReportRecord& fight : tournament.reports) {
    const auto report = MakeRef<BattleReportRecord>(fight);
    // The same record goes into one of two fields, depending on the kind of tournament.
    reply.report.push_back(tournament.IsSiege() ? TopPvpOwnReport{.city = report} : TopPvpOwnReport{.arena = report});
  }
  return reply;
}

TopPvpCheerReply CountCheers(const TopPvpTallyRequest& request) {
  const Tournament& tournament = Find(request.actId, request.groupId);
  const int stage = request.stage - kFirstStage;
  TopPvpCheerReply reply;
  for (const std::int64_t player : tournament.players.at(request.groupId)) {
    // The first number is fixed by the id and matches the others' coins at 100 each: 5 cheers and
    // 500 coins for player 60'001.
    reply.encourage[player] = {1 + player % 7, CountCoins(tournament, stage, player)};
  }
  for (const Cheer& cheer : tournament.cheers) {
    if (cheer.stage == stage) reply.self[cheer.player] += cheer.coins;
  }
  return reply;
}

// Until the fights begin.
void PlaceCheer(const TopPvpCheerRequest& request) {
  Tournament& tournament = Find(request.actId, request.groupId);
  const TopArenaRecord arena = DescribeZone(tournament, request.groupId);
  const TopPvpMatch* match = FindMatch(arena, tournament.stage, request.subGrpId, request.subGrpIndex);
  // The target has to be one of the two in a match of the current stage, and it must be before
  // playEnd. In the election there are no matches, so no cheer is taken.
  const bool isOpen = match && (match->left.pid == request.targetPid || match->right.pid == request.targetPid) &&
                      ServerSeconds() < GetTopPvpClock(arena, !tournament.IsSiege()).playEnd;
  // The coins are taken only after all other checks have passed, so a refused cheer costs nothing.
  if (!isOpen || !TakeSampleItems({ItemCount{kCheerCoin, request.score}})) throw LocalServer::Refused();
  tournament.cheers.push_back(
      {{.groupId = request.groupId, .subGrpId = request.subGrpId, .subGrpIndex = request.subGrpIndex},
       request.targetPid,
       request.score,
       tournament.stage});
}

TopPvpCheerListReply ListCheers(const TopPvpCheerListRequest& request) {
  const Tournament& tournament = Find(request.actId, request.groupId);
  const TopArenaRecord arena = DescribeZone(tournament, request.groupId);
  TopPvpCheerListReply reply;
  for (const Cheer& cheer : tournament.cheers) {
    // The match is found again from its address, so a cheer from an earlier stage shows its winner
    // as soon as there is one.
    const TopPvpMatch* match = FindMatch(arena, cheer.stage, cheer.match.subGrpId, cheer.match.subGrpIndex);
    if (!match || cheer.match.groupId != request.groupId) continue;
    const TopPvpEntrant &left = arena.mass.at(match->left.pid), &right = arena.mass.at(match->right.pid);
    // A cheer lies wholly on one side: 200 coins on the right player give 0 on the left and 200 -
    // 0 on the right.
    const std::int64_t onLeft = match->left.pid == cheer.player ? cheer.coins : 0;
    reply.encourage.push_back(
        {.stage = kStages[cheer.stage],
         .groupIndex = kZoneNumbers.at(request.groupId),
         .subGrpId = cheer.match.subGrpId,
         .left = left.player,
         .right = right.player,
         .leftSupportAmount = CountCoins(tournament, cheer.stage, match->left.pid),
         .rightSupportAmount = CountCoins(tournament, cheer.stage, match->right.pid),
         .leftHisMaxPower = left.hisMaxPower,
         .rightHisMaxPower = right.hisMaxPower,
         .selfLeftSupport = onLeft,
         .selfRightSupport = cheer.coins - onLeft,
         .winner = match->winner,
         .reward = cheer.reward});
  }
  return reply;
}

const SampleWorldPart kTournaments([] {
  tournaments.clear();
  seasons.clear();
  AtSampleLogin([] {
    // FindPlayers needs the player's id, and a second login must not start the tournaments over
    // again.
    if (!server.player.id || !tournaments.empty()) return;
    for (const std::int64_t id : {kHeroes, kSiege}) Begin(id);
  });
  EachSampleDay([] {
    for (const auto& [id, tournament] : tournaments) {
      // A tournament still in its stages at the change of day goes on, and gets its next season a
      // day later. Replacing the value of an existing key doesn't disturb the loop over the map.
      if (tournament.stage == kFinished) BeginSeason(id, tournament.season + 1);
    }
  });
  server.On<TopPvpTeamRequest>([](const TopPvpTeamRequest& request) {
    Tournament& tournament = Find(request.actId);
    // In the tournament of heroes the teams can be changed only during the clock's time for teams;
    // in the sieges, at any time.
    const bool canChange =
        tournament.IsSiege() || GetTopPvpClock(Arena(tournament), true).stateNum == TopPvpClock::kTeams;
    if (!canChange) throw LocalServer::Refused();  // everybody sees the heroes by now
    tournament.form[request.id] = request.form;
    // Without this the arena would keep showing the old team.
    Show(tournament);
  });
  server.On<TopPvpStartRequest>(StartSiege);
  server.On<TopPvpResultRequest>(EndSiege);
  server.On<TopPvpZoneRequest>([](const TopPvpZoneRequest& request) {
    // Built for this reply alone; only the player's own zone is kept in the activity.
    return TopPvpZoneReply{
        MakeRef<TopArenaRecord>(DescribeZone(Find(request.actId, request.groupId), request.groupId))};
  });
  server.On<TopPvpHistoryRequest>([](const TopPvpHistoryRequest& request) {
    return ListWinners(request.actId, request.periodId, request.groupIndex, 3);
  });
  server.On<TopPvpTopEightRequest>([](const TopPvpTopEightRequest& request) {
    return ListWinners(request.actId, request.periodId, request.groupIndex, 8);
  });
  server.On<TopPvpMatchReportRequest>(ReportMatch);
  server.On<TopPvpOwnReportsRequest>(ListReports);
  server.On<TopPvpTallyRequest>(CountCheers);
  server.On<TopPvpCheerRequest>(PlaceCheer);
  server.On<TopPvpCheerListRequest>(ListCheers);
});

}  // namespace
