/*
 * Moves two wars on by the server's clock: the alliance's fight for its outpost, and the contest
 * of alliances for fronts. Watch calls RunSampleFrontWars every ten seconds, which compares the
 * state and timing in both activity records with the time. Requests book or start the outpost's
 * war, ClearSampleOutpost takes enemies away, and End settles it by mail, with a gathering bonus
 * when it is won. The fronts go round through match, fight and settle; TakeSampleFront hands one
 * over during the fight, and KeepFronts makes it final. The enemies left and the bonus are kept in
 * variables here, not in the records.
 */
#include "app/world/front_wars.h"

#include <algorithm>
#include <string>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/corps.h"
#include "app/world/mail.h"
#include "app/world/maps.h"
#include "app/world/marches.h"
#include "app/world/wars.h"
#include "game/activity/activity_requests.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/player/func_unlock.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_records.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

constexpr std::int64_t kOutpost = 5301;  // an activity

// A timing that ends at this very millisecond is already over.
bool IsOver(const ServerTiming& timing) { return timing.EndMillisecond() <= host::clocks.serverTime; }

// Only the alliances' map has fronts. Time stands still there while the player is on another map.
bool IsThere() { return GetSampleMap().GetKind() == "union"; }

void SendHome(const TilePoint& place) {
  for (const auto& march : GetSampleMap().GetMarches()) {
    if (march->garrisoning && march->garrisoning->pos == place) SendSampleMarchHome(*march);
  }
}

// ---- The outpost ----

std::int64_t warOf = -1;  // the alliance whose war it is
int enemies = 0;          // that are left
double gatherBonus = 0;
std::int64_t bonusEnds = 0;  // ms

// May be null, so the request handlers and the watcher check it before they touch the war.
Ref<ResourceWarRecord> GetWar() { return FindSampleActivity(kOutpost, &ActivityRecord::mapResWar); }

const ConfigTable::Rows& GetLevels() { return TD.getTable("ct_activity_res_war").rowsInt("activity_id", kOutpost); }
// Difficulties count from 1 and rows from 0, so difficulty 1 is row 0. Anything outside the table
// gives null, which End also uses to see whether a harder level exists.
Ref<ConfigRow> GetLevel(int difficulty) {
  const auto& levels = GetLevels();
  return difficulty >= 1 && difficulty <= std::ssize(levels) ? levels[difficulty - 1] : Ref<ConfigRow>();
}

// Members who haven't booked stay in the map as false, so its size would count too many.
void CountMembers(ResourceWarRecord& war) {
  war.memberCount = static_cast<int>(std::ranges::count_if(war.appoints, [](const auto& each) { return each.second; }));
}

// The next war: four members have already booked.
void Open(ResourceWarRecord& war) {
  // Only the hardest difficulty reached outlives the reset, so it is saved before the record is
  // overwritten.
  int others = 4;
  const int hardest = war.maxDifficulty;
  war = ResourceWarRecord();
  war.state = "NOT_OPEN";
  war.maxDifficulty = hardest;
  const SampleAlliance* own = FindSampleAlliance(GetSampleAllianceId());
  if (!own) return;
  for (const auto& member : own->members) {
    // The player is tested first, so he doesn't use up one of the four. With him and five others,
    // four others are booked, while he and the last one are not.
    war.appoints[member->memberId] = member->memberId != server.player.id && others-- > 0;
  }
  CountMembers(war);
}

void ShowOutpost(const ResourceWarRecord& war) {
  if (!IsThere() || war.state == "NOT_OPEN") return;
  for (const auto& held : GetSampleMap().FindUnits([](const auto& unit) { return unit.alliFront != nullptr; })) {
    const auto& shown = held->alliFront->actInfo;
    // Units that already show this number and difficulty are left alone, so a call from the
    // watcher without news changes nothing on the map.
    if (shown && shown->npcNum == enemies && held->alliFront->difficulty == war.setting.difficulty) continue;
    SLGUnitData unit = *held;
    // The copied unit still refers to the front of the old one. It gets a front of its own before
    // anything in it changes.
    unit.alliFront = MakeRef<SLGFront>(*unit.alliFront);
    unit.alliFront->difficulty = war.setting.difficulty;
    unit.alliFront->power = GetSampleOutpostDefence();
    unit.alliFront->actInfo = SLGFrontEvent{kOutpost, enemies};
    SetSampleUnit(std::move(unit));
  }
}

// Needs a difficulty that the table has; Start and Book set one before they set a time. The
// enemies must be counted before ShowOutpost, which writes their number on the map.
void Begin(ResourceWarRecord& war) {
  constexpr int kBegun = 113;
  war.state = "FIGHTING";
  war.timing = {host::clocks.serverTime, kHour};
  enemies = GetLevel(war.setting.difficulty)->int32Value("enemy_num");
  MailSampleNews(kBegun, {ToText(enemies)});
  ShowOutpost(war);
}

void End(ResourceWarRecord& war) {
  constexpr int kWon = 111, kLost = 112;
  war.state = "FINISHED";
  // Enemies that are left mean a defeat: neither the bonus nor the hardest difficulty changes.
  if (enemies > 0) return MailSampleNews(kLost, {ToText(enemies)});
  const auto level = GetLevel(war.setting.difficulty);
  const auto activity = FindSampleActivity(kOutpost);
  // The table holds percent: 20 becomes 0.2, which GetSampleGatherRate adds to its usual rate.
  gatherBonus = level->doubleValue("res_speed") / 100;
  // The activity counts in seconds, the bonus in milliseconds. A start at 1'000, a duration of 600
  // and a cd of 300 give 1'900'000.
  bonusEnds = activity->startAt +
              (activity->duration + TD.getTable("ct_activity").row(kOutpost)->intValue("cd")) * std::int64_t{1'000};
  // A harder level opens only after a victory at the hardest one so far, and only if the table has
  // a next one.
  if (war.setting.difficulty == war.maxDifficulty && GetLevel(war.maxDifficulty + 1)) ++war.maxDifficulty;
  const auto outpost = GetSampleMap().FindUnits([](const auto& unit) { return unit.alliFront != nullptr; }).front();
  MailSampleNews(
      kWon, {level->strValue("res_speed")}, GetSLGBuildingCfgById(outpost->alliFront->cfgId)->strValue("reward"));
}

// Now, or at an hour of this day.
void Start(const SLGCorpsStartRequest& request) {
  const auto war = GetWar();
  const auto level = GetLevel(request.difficulty);
  // The tests run from left to right, so the war and the level are known to exist before their
  // fields are read.
  const bool isAllowed = war && LeadsSampleAlliance() && level && request.difficulty <= war->maxDifficulty &&
                         std::ssize(sampleCorps.alliances.at(sampleCorps.own).members) >= level->intValue("num");
  if (!isAllowed || war->state == "FIGHTING") throw LocalServer::Refused();
  // Open wipes the setting and the timing, so it has to come before both are written.
  if (war->state == "FINISHED") Open(*war);
  war->setting.difficulty = request.difficulty;
  if (request.time == 0) return Begin(*war);
  const std::int64_t now = ServerSeconds();
  // Seconds are cut down to the start of the day, then the hours are added. With a day of 86'400
  // seconds, now at 100'000 and hour 20 give 86'400 + 72'000 = 158'400 seconds, stored as
  // milliseconds. If that hour has passed, the next WatchOutpost begins the war.
  war->timing = {(now - now % kDay + request.time * std::int64_t{3'600}) * 1'000, 3'600};
}

// Once enough members have booked, the leader begins.
void Book() {
  constexpr std::int64_t kSoon = 60'000;  // ms
  const auto war = GetWar();
  if (!war || GetSampleAllianceId() == 0) throw LocalServer::Refused();
  if (war->state == "FINISHED") Open(*war);
  war->appoints[server.player.id.value_or(0)] = true;
  CountMembers(*war);
  // A war that is under way or has a time keeps it; a later booking only adds to the count.
  const bool isPlanned = war->state != "NOT_OPEN" || war->timing.startTime != 0;
  if (isPlanned || LeadsSampleAlliance() || war->memberCount < GetLevel(1)->intValue("num")) return;
  war->setting.difficulty = 1;
  war->timing = {host::clocks.serverTime + kSoon, 3'600};
}

void WatchOutpost() {
  const auto war = GetWar();
  if (!war) return;
  // The start value of -1 makes the first call count as a change of alliance, so a fresh war is
  // opened then too.
  const bool isOthers = std::exchange(warOf, GetSampleAllianceId()) != GetSampleAllianceId();
  if (isOthers) gatherBonus = 0;
  if (isOthers || war->state.empty()) Open(*war);
  const bool isDue = war->timing.startTime != 0 && war->timing.startTime <= host::clocks.serverTime;
  // Begin sets the timing anew from now, so a war that was noticed late still gets its full length
  // and isn't ended by the next line.
  if (war->state == "NOT_OPEN" && isDue) Begin(*war);
  if (war->state == "FIGHTING" && IsOver(war->timing)) End(*war);
  ShowOutpost(*war);
}

// ---- The fronts ----

struct Phase {
  const char* state;
  std::int64_t seconds;
};
// In the order in which WatchFronts goes through them; after the last comes the first again. One
// round takes 8'400 seconds.
constexpr Phase kPhases[] = {{"match", 600}, {"fight", 7'200}, {"settle", 600}};

// The alliance for which the player fights; 0 while the map is closed to him.
std::int64_t GetOwnSide() { return IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap) ? GetSampleAllianceId() : 0; }

std::vector<Ref<const SLGUnitData>> FindFronts() {
  return GetSampleMap().FindUnits([](const SLGUnitData& unit) { return unit.front && unit.front->activityId != 0; });
}

// The change works on a copy with its own front, and the map gets the result only through
// SetSampleUnit.
template <class Change> void ChangeFront(const SLGUnitData& held, Change change) {
  SLGUnitData unit = held;
  unit.front = MakeRef<SLGFront>(*unit.front);
  change(unit);
  SetSampleUnit(std::move(unit));
}

bool HasOwnTroop(const TilePoint& place) {
  return std::ranges::any_of(GetSampleMap().GetMarches(), [&](const auto& march) {
    return march->senderId == server.player.id && march->garrisoning && march->garrisoning->pos == place;
  });
}

// An alliance that has held a front for long enough keeps it until the war is over.
void KeepFronts(FrontScrambleRecord& war) {
  constexpr std::int64_t kScore = 1'000;
  constexpr int kKept = 116;
  for (const auto& held : FindFronts()) {
    const auto row = GetSLGBuildingCfgById(held->front->cfgId);
    const std::int64_t end = held->front->occupiedStartAt + row->intValue("time");
    // Here occupied means kept for good. Skipping such fronts makes sure that the mail and the
    // score come once for each holding.
    if (held->alliId == 0 || held->front->occupied || end > ServerSeconds()) continue;
    ChangeFront(*held, [](SLGUnitData& unit) { unit.front->occupied = true; });
    if (held->alliId != GetOwnSide()) continue;
    MailSampleNews(kKept, {row->strValue("name")}, row->strValue("reward"));
    if (HasOwnTroop(held->point)) war.score += kScore;
  }
}

// Ranks the alliances by the fronts that they hold, and returns the place of the player's; 0 when it holds none.
int RankOwnAlliance() {
  std::map<std::int64_t, int> fronts;
  for (const auto& front : FindFronts()) ++fronts[front->alliId];
  // Free fronts are counted under 0. They must not take a place in the ranking, nor pass for the
  // player's when he has no side.
  fronts.erase(0);
  const auto own = fronts.find(GetOwnSide());
  if (own == fronts.end()) return 0;
  // Equal alliances share a place: with 3, 3 and 1 fronts the places are 1, 1 and 3.
  return 1 +
         static_cast<int>(std::ranges::count_if(fronts, [&](const auto& each) { return each.second > own->second; }));
}

void Settle() {
  constexpr int kAlliances = 1;
  MailSampleLeftovers(SampleActivity::kFronts);
  const int rank = RankOwnAlliance();
  for (const auto& front : FindFronts()) SendHome(front->point);
  for (const auto& row : TD.getTable("ct_activity_kingwar_rank").rowsInt("activity_id", SampleActivity::kFronts)) {
    // The parsed pair serves as the first and the last place of a range: id 2 and count 3 cover
    // the places 2 and 3.
    const auto ranks = SplitItemRewards(row->strValue("rank")).front();
    if (row->intValue("rank_type") != kAlliances || rank < ranks.id || rank > ranks.count) continue;
    MailSampleNews(kAllianceRankMail, {ToText(SampleActivity::kFronts), ToText(rank)},
                   row->strValue("res_reward") + "|" + row->strValue("item_reward"));
  }
}

// At first all fronts are free but one, which another alliance has taken at once.
void BeginFronts(FrontScrambleRecord& war) {
  constexpr double kPower = 50'000;
  war.score = 0;
  war.claimedTask.clear();
  const auto fronts = FindFronts();
  for (const auto& held : fronts) {
    ChangeFront(*held, [&](SLGUnitData& unit) {
      *unit.front = {.cfgId = unit.front->cfgId, .activityId = SampleActivity::kFronts};
      unit.alliId = 0;
      // The last front alone goes on from here and gets a holder, one that is never the player's
      // own alliance.
      if (held != fronts.back()) return;
      unit.alliId = GetSampleAllianceId() == kNorthernGuard ? kIronWolves : kNorthernGuard;
      // WatchFronts has set the timing of the fight before this call. The holder's time therefore
      // runs from the planned start, even when the player comes to the map later.
      unit.front->occupiedStartAt = war.stateTiming.startTime / 1'000;
      unit.front->power = kPower;
    });
  }
}

void WatchFronts() {
  const auto war = FindSampleActivity(SampleActivity::kFronts, &ActivityRecord::frontScramble);
  if (!war) return;
  if (GetSampleAllianceId() == 0) war->score = 0;  // who leaves his alliance leaves its war
  if (!IsThere()) return;
  // Before the phase can change, so that fronts held long enough are kept before Settle.
  if (war->state == "fight") KeepFronts(*war);
  // Catches up on phases missed while the player was away, each starting where the one before
  // ended. If a match ended at second 0 and it is now 8'000, fight ends at 7'200, settle at 7'800,
  // and the new match lasts until 8'400.
  while (IsOver(war->stateTiming)) {
    const auto phase = std::ranges::find(kPhases, war->state, &Phase::state);
    // An unknown or empty state starts the round from the beginning, just as the last phase does.
    const Phase& next = phase == std::end(kPhases) || phase + 1 == std::end(kPhases) ? kPhases[0] : *(phase + 1);
    war->state = next.state;
    war->stateTiming = {war->stateTiming.EndMillisecond(), next.seconds};
    if (war->state == "settle") Settle();
    if (war->state == "fight") BeginFronts(*war);
  }
}

void Watch() {
  constexpr double kEvery = 10;  // seconds
  RunSampleFrontWars();
  server.After(kEvery, Watch);
}

const SampleWorldPart kFrontWars([] {
  warOf = -1;
  enemies = 0;
  gatherBonus = 0;
  bonusEnds = 0;
  server.After(1, Watch);
  server.On<SLGCorpsStartRequest>(Start);
  server.On<SLGReservationRequest>([](const SLGReservationRequest&) { Book(); });
});

}  // namespace

void RunSampleFrontWars() {
  WatchOutpost();
  WatchFronts();
}

double GetSampleGatherRate() {
  constexpr double kUsual = 0.1;
  return kUsual + (host::clocks.serverTime < bonusEnds ? gatherBonus : 0);
}

bool IsSampleOutpostFought() {
  const auto war = GetWar();
  return war && war->state == "FIGHTING";
}

// Checks the enemies first, so the war is read only while some are left. At difficulty 3 it gives
// 30'000.
double GetSampleOutpostDefence() {
  constexpr double kPowerALevel = 10'000;  // of each enemy
  return enemies > 0 ? kPowerALevel * GetWar()->setting.difficulty : 0;
}

void ClearSampleOutpost(const std::vector<Ref<const SLGMarchData>>& fighters) {
  constexpr double kMost = 5;  // at a time
  const auto war = GetWar();
  double power = 0;
  for (const auto& fighter : fighters) {
    power += fighter->power;
    war->appoints[fighter->senderId] = true;
  }
  // Needs at least one enemy left, as the defence is the divisor. Fractions are dropped: 75'000
  // against 30'000 is 2.5 and removes two enemies.
  enemies = std::max(0, enemies - static_cast<int>(std::min(power / GetSampleOutpostDefence(), kMost)));
  CountMembers(*war);
  // Must follow the count above, as End tells victory from defeat by the enemies left.
  if (enemies == 0) End(*war);
  ShowOutpost(*war);
}

bool AreSampleFrontsFought() {
  const auto war = FindSampleActivity(SampleActivity::kFronts, &ActivityRecord::frontScramble);
  // The state changes only when WatchFronts runs on the alliances' map, so the time is checked as
  // well.
  return war && war->state == "fight" && !IsOver(war->stateTiming);
}

// Changes only the unit it is given; putting that on the map is left to the caller. The time of
// holding starts again, and KeepFronts measures from it.
void TakeSampleFront(SLGUnitData& unit) {
  constexpr std::int64_t kScore = 500;
  const auto war = FindSampleActivity(SampleActivity::kFronts, &ActivityRecord::frontScramble);
  if (war && unit.front->activityId != 0) war->score += kScore;
  unit.alliId = GetSampleAllianceId();
  unit.front = MakeRef<SLGFront>(*unit.front);
  unit.front->occupied = false;
  unit.front->occupiedStartAt = host::clocks.serverTime / 1'000;
  unit.front->power = 0;  // its troops are counted as they come
}
