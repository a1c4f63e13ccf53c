/*
 * Keeps a record for each planned activity in sampleActivities, answers the game's requests for
 * their list and details, and carries the records from one day to the next. Start times are in
 * milliseconds, durations in seconds. BeginSampleActivities plans everything around today; at each
 * new day it mails what is left of ended activities, resets the daily things and lets Renew plan
 * what follows. In between, DescribeSampleActivity brings a record up to date when somebody asks
 * for it, so waves, rounds of draws and the members' scores should be read through it. Red points
 * come from the client's own rules, run on a map borrowed for the moment.
 */
#include "app/world/activities.h"

#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/calendar.h"
#include "app/world/capital.h"
#include "app/world/corps.h"
#include "app/world/front_wars.h"
#include "app/world/wars.h"
#include "game/activity/activity_messages.h"
#include "game/activity/recruit_events.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/timeutils.h"
#include "game/heroes/recruit.h"
#include "game/player/config_models.h"
#include "game/shop/data_shop.h"
#include "game/task/data_task.h"
#include "host/clock.h"
#include "host/config_table.h"

// Handlers write straight into these records. Renew may put another record under the same ID at a
// new day, so look a record up for each request instead of keeping its Ref.
std::map<std::int64_t, Ref<ActivityRecord>> sampleActivities;

namespace {

constexpr int kEndless = ActivityRecord::kEndless;
// Shared by the first plan and by BeginDay, which puts these values back each day.
constexpr MapBoss1Record kBossOfTheDay{.energy = 5, .remain = 3, .remainAlliBossReward = 2};

// Midnight at the end of today, in seconds. Today began at GetDayEnd() - kDay; multiply by 1000
// before comparing with startAt or the server time.
std::int64_t GetDayEnd() { return timeutils::GetSpanDayTimeStamp(host::clocks.serverTime / 1000); }

// When it begins, in days from today, and how many days it lasts.
ActivityRecord& Plan(std::int64_t id, int begin, int days) {
  // Replaces the record that stood under this ID, details included. The map holds the new one, so
  // the returned reference stays good while the callers hang their details on it.
  auto& activity = sampleActivities[id] = MakeRef<ActivityRecord>();
  activity->activityId = id;
  // Day 0 is today, and GetDayEnd() is where day 1 begins, hence begin - 1. With begin -2 and 7
  // days, it began at midnight two days ago, today is its third day, and it ends when day 5
  // begins.
  activity->startAt = (GetDayEnd() + (begin - 1) * kDay) * 1000;
  activity->duration = days == kEndless ? kEndless : days * kDay;
  return *activity;
}

template <class Record> Ref<Record> Details(Record record) { return MakeRef<Record>(std::move(record)); }

// One task in three is already finished.
std::vector<Ref<TaskRecord>> BeginTasks(const char* table, std::int64_t activityId) {
  std::vector<Ref<TaskRecord>> tasks;
  for (const auto& row : TD.getTable(table).rowsInt("activity_id", activityId)) {
    const std::int64_t id = row->intValue("id");
    // State 1 is finished: of the IDs 3, 4, 5, 6 and 7, the tasks 4 and 7 begin that way.
    // ForgetPast takes this back for a new player.
    tasks.push_back(MakeRef(TaskRecord{.taskId = id, .state = id % 3 == 1 ? 1 : 0}));
  }
  return tasks;
}

void PlanShops() {
  constexpr std::int64_t kTwoWeeks = 14 * kDay;
  const std::int64_t now = host::clocks.serverTime;
  Plan(1901, -11, kEndless).diamondMall = Details<DiamondMallRecord>({});
  Plan(2301, -11, kEndless).firstRecharge = Details<FirstRechargeRecord>({});
  Plan(2401, -11, kEndless).growth = Details<GrowthRecord>({});
  // Card 1 has two weeks left and card 2 ran out a second ago, so that a running and an expired
  // card can both be seen. kTwoWeeks is in seconds, expireTime in milliseconds.
  Plan(3201, -11, kEndless).monthCard = Details<MonthCardRecord>(
      {{{.cardId = 1, .isShow = true, .expireTime = now + kTwoWeeks * 1000},
        {.cardId = 2, .isShow = true, .expireTime = now - 1000},
        {.cardId = 3, .isShow = true},
        {.cardId = 4, .isShow = true},
        {.cardId = 5, .isShow = true},
        {.cardId = 11, .isShow = true}}});
  Plan(4601, -11, kEndless).vip = Details<VipRecord>({.level = 3});
  Plan(3501, -2, 7).superGift = Details<SuperGiftRecord>({.detail = {{.id = 1}, {.id = 2}, {.id = 3}, {.id = 4}}});
  Plan(2901, -2, 7).limitGift = Details<LimitGiftRecord>({});
  Plan(4901, -2, 7).optionalGift = Details<OptionalGiftRecord>({});
  Plan(5001, -11, kEndless).buyout = Details<BuyoutRecord>({});
  Plan(5101, -2, 7).dailyOptionHero = Details<DailyOptionHeroRecord>({});
  Plan(4801, -2, 7).zeroBuy = Details<ZeroBuyRecord>({});
  Plan(4301, -2, 7).tokenMall = Details<TokenMallRecord>({});
  Plan(1201, -2, 7).exchangeShop = Details<ExchangeShopRecord>({.redPoint = true});
  Plan(201, -2, 7).accRecharge = Details<RechargeSumRecord>({});
  Plan(1601, -2, 7).dailyRecharge = Details<RechargeSumRecord>({});
}

void PlanRewards() {
  // Days are numbered on through the stages, so stage 2 has the days 8 to 14. On its fourth day 8
  // to 11 are open, and 10 and 11 are still to be claimed.
  Plan(4001, -11, kEndless).login = Details<SevenLoginRecord>({.stage = 2, .currentDay = 4, .days = {8, 9}});
  // Eight of eleven days are signed. 4 and 9 were missed and can be made up for, and 11 is today.
  Plan(1801, -11, kEndless).circleSign =
      Details<DailySignRecord>({{.currentDay = 11, .days = {1, 2, 3, 5, 6, 7, 8, 10}, .revertCount = 1}});
  Plan(101, -2, 7).accLogin = Details<AccLoginRecord>({.claimMap = {{1, true}}, .loginDay = 3});
  SevenDaysRecord sevenDays;
  sevenDays.currentDay = 3;
  sevenDays.tasks = BeginTasks("ct_activity_seven_days", 3901);
  Plan(3901, -2, 7).sevenDays = Details(std::move(sevenDays));
  Plan(1701, -2, 7).dailyCycle =
      Details<DailyCycleRecord>({.tasks = BeginTasks("ct_activity_daily_cycle", 1701), .historyMaxPower = 123'456});
  // Began eleven days ago and lasts fourteen, so two more days follow today.
  Plan(1001, -11, 14).mainCityLv = Details<ClaimedRecord>({});
  Plan(401, -2, 28).battlePass = Details<BattlePassRecord>({{.freeAwardId = {0, 1}}, 2});
  Plan(4501, -2, 7).turntable = Details<TurntableRecord>({.totalTimes = 3});
  Plan(2001, -2, 7).doubleSurprise = Details<DoubleSurpriseRecord>({{{1, {1, 0}}}});
  AllianceTreasureRecord treasure;
  treasure.allianceProgress = 620;
  Plan(301, -2, 7).allianceTreasure = Details(std::move(treasure));
  Plan(701, -2, 7).bingo = Details<BingoRecord>({});
  Plan(601, -11, kEndless).bind = Details<BindRecord>({});
  Plan(1101, -11, kEndless).community = Details<CommunityRecord>({});
  Plan(3101, -2, 7).rich = Details<ScoreRecord>({});
  // Begins in two days. Until then the list leaves it out and the calendar shows it.
  Plan(SampleActivity::kRecruitmentWeek, 2, 7).limitRecruit = Details<ProgressRecord>({});
  Plan(4101, -2, 7).ssGift = Details<SSGiftRecord>(
      {.login = {3, {1}},
       .task = {{}, 70},
       .recruit = Details<SRecruitRecord>({.round = 1, .progress = 9, .isFree = true})});
  Plan(4201, -2, 7).sssGift = Details<SSSGiftRecord>(
      {.recruit = Details<SRecruitRecord>({.round = 1}),
       .taskHeroModelId = 5001,
       .task = {{}, 30},
       .shopInfo = {ShopType::RecruitShop}});
  Plan(5201, -2, 7).wishPool = Details<WishPoolRecord>({.diamond = 20});
  Plan(2201, 5, 7).holidayTurntable = Details<HolidayTurntableRecord>({});
}

void PlanBattles() {
  const std::int64_t now = host::clocks.serverTime;
  Plan(SampleActivity::kArtillery, -1, 7).mapBoss1 = Details(kBossOfTheDay);
  Plan(SampleActivity::kNorthernBattlefield, -1, 7).mapBoss2 = Details<MapBoss2Record>({.lvl = 2, .historyLvl = 9});
  Plan(SampleActivity::kBossChallenge, -1, 7).bossChallenge = Details<BossChallengeRecord>({.score = {3'200, 1'800}});
  Plan(SampleActivity::kWarOfServers, -1, 7);  // the war of the servers, for its ranking
  Plan(SampleActivity::kCapitalWar, -1, 30).capitalWar =
      Details<CapitalWarRecord>({.levelTimings = {{1, now - 3'600'000}}});
  Plan(SampleActivity::kFronts, -1, 7).frontScramble =
      Details<FrontScrambleRecord>({.state = "fight", .stateTiming = {now, 2 * 3'600}});
  Plan(SampleActivity::kScrumWar, -1, 7).scrumWar = Details<ScrumWarActivityRecord>(
      {.regionId = 7, .applied = true, .matchResult = true, .combatant = true, .rank = 1, .timing = {now, kDay}});
  ResourceWarRecord war;
  war.maxDifficulty = 2;
  Plan(5301, -1, 7).mapResWar = Details(std::move(war));
  // Wave 1 counts as arrived at this moment; Invade reckons the second from here.
  Plan(SampleActivity::kInvasion, -1, 7).slgInvasion =
      Details<InvasionRecord>({.state = "INVADING", .wave = 1, .waveTime = now, .personalScore = 100});
}

// Wave after wave arrives when its time comes. The player's city beats each one off, wherever he is meanwhile.
void Invade(InvasionRecord& invasion) {
  // A timed invasion keeps its waveTime, the planned start, as the moment from which the first
  // wave's wait is counted.
  if (invasion.state == "TIMED" && invasion.waveTime <= host::clocks.serverTime) invasion.state = "INVADING";
  while (invasion.state == "INVADING") {
    const auto next = GetSLGInvasionWave(invasion.wave + 1);
    // Each wait is added to the arrival before it, not to the current time, so a late call catches
    // up exactly. If the next waves each wait 60 seconds and the call comes after 130, two waves
    // are counted, waveTime moves on by 120 seconds and the third is 50 seconds away.
    const std::int64_t time = invasion.waveTime + (next ? next->intValue("wait_time") * 1000 : 0);
    // After this return the state is still INVADING, which means that a next wave exists and lies
    // in the future. GetSampleNextWave builds on that.
    if (next && time > host::clocks.serverTime) return;
    invasion.waveTime = time;
    if (next) {
      ++invasion.wave;
      invasion.personalScore += next->intValue("score");
    } else {
      // No row is left, so the last wave has been beaten off. This also ends the loop.
      invasion.state = "NOT_OPEN";
    }
  }
}

// The rewards for draws come in rounds. The next one begins once all of a round have been claimed, and counts the draws
// beyond them.
void GoOnWithDraws(SRecruitRecord& draws, std::int64_t activityId) {
  const ConfigRows steps = GetActivitySSSProgress(activityId, draws.round);
  // Without steps there is no such round, and the draws simply go on counting in the last one.
  if (steps.empty() || draws.claimed.size() < steps.size()) return;
  // The last step's number of draws is the length of the round, so the rows must stand in rising
  // order. If it is 50 and 53 draws were made, the new round begins with 3.
  draws.progress -= steps.back()->intValue("times");
  draws.claimed.clear();
  ++draws.round;
}

// What the members of the player's alliance have reached in an event, as long as they belong to it.
void ListMembers(const ActivityRecord& activity) {
  // The lists and sums below are built anew on each call, so somebody who has left the alliance
  // drops out with his points.
  const auto members = ListSampleMembers(GetSampleAllianceId());
  const auto isOwn = [](const PlayerSimpleRecord& member) { return member.playerId == server.player.id; };
  if (const auto& invasion = activity.slgInvasion) {
    const bool isFought = invasion->personalScore > 0;  // until the first wave comes, nobody has any points
    invasion->member.clear();
    invasion->alliScore = 0;
    for (const PlayerSimpleRecord& member : members) {
      // The others' results are made up from their IDs, so they stay the same from call to call. A
      // remainder of 0, 1 or 2 gives as many defeats and 1,500, 1,150 or 800 points.
      const int defeated = isOwn(member) ? invasion->defeated : isFought ? static_cast<int>(member.playerId % 3) : 0;
      const std::int64_t score = isOwn(member) ? invasion->personalScore : isFought ? 1'500 - 350 * defeated : 0;
      invasion->member.push_back({MakeRef<PlayerSimpleRecord>(member), defeated, score});
      invasion->alliScore += score;
    }
    // Must follow the loop, as it depends on the finished sum.
    invasion->maxDifficulty = GetInvasionDifficulty(invasion->alliScore);
  }
  if (const auto& boss = activity.mapBoss2) {
    boss->levelRecord.clear();
    boss->totalLvl = 0;
    for (const PlayerSimpleRecord& member : members) {
      // The others stand at level 1, 2 or 3 by their ID; the player's own level is the real one.
      const int level = isOwn(member) ? boss->lvl : static_cast<int>(1 + member.playerId % 3);
      boss->levelRecord.push_back({MakeRef<PlayerSimpleRecord>(member), level});
      boss->totalLvl += level;
    }
  }
  if (activity.allianceTreasure && members.empty()) activity.allianceTreasure->allianceProgress = 0;
}

// ---- A new day ----

bool IsOver(const ActivityRecord& activity) {
  // kEndless is a mark and no length, so it is tested before any reckoning. At the very
  // millisecond of its end an activity is already over.
  return activity.duration != kEndless && activity.startAt + activity.duration * 1000 <= host::clocks.serverTime;
}

// The next stage begins once all rewards of this one have been claimed.
void GoOnWithLogin(SevenLoginRecord& login) {
  constexpr int kStage = 7;  // days
  // Called once for each new day. On day 7 the count stands still until the stage is claimed to
  // the end, however many days that takes.
  if (login.currentDay < kStage) {
    ++login.currentDay;
  } else if (std::ranges::count_if(login.days, [&](int day) { return day > (login.stage - 1) * kStage; }) == kStage) {
    ++login.stage;
    login.currentDay = 1;
  }
}

// Moves on all counters of days, for activities that haven't begun too. Renew makes up for that by
// giving those a fresh record.
void SignNextDay(const ActivityRecord& activity) {
  // The day is counted up within the condition, so this happens whether or not a new round begins.
  // After the table's last row the sign-in starts again at day 1: signed days and claimed extras
  // are dropped, and the chosen hero stays.
  if (const auto& sign = activity.circleSign;
      sign && ++sign->detail.currentDay > std::ssize(TD.getTable("ct_activity_register").m_rows)) {
    sign->detail = {.currentDay = 1, .modelId = sign->detail.modelId};
  }
  if (activity.login) GoOnWithLogin(*activity.login);
  if (activity.accLogin) ++activity.accLogin->loginDay;
  if (activity.sevenDays) ++activity.sevenDays->currentDay;
  if (activity.ssGift) ++activity.ssGift->login.days;
}

// Whatever is available once a day is available again.
void BeginDay(const ActivityRecord& activity) {
  SignNextDay(activity);
  if (activity.monthCard) {
    for (MonthCardEntry& card : activity.monthCard->detail) card.claimed = false;
  }
  if (activity.vip) activity.vip->todayAward = false;
  if (activity.dailyOptionHero) activity.dailyOptionHero->todayRecharge = false;
  if (activity.dailyRecharge) *activity.dailyRecharge = {};
  if (activity.buyout) *activity.buyout = {};
  if (activity.dailyCycle) {
    // Keeps the ID and sets everything else back, so the same tasks can be done again.
    for (const auto& task : activity.dailyCycle->tasks) *task = {.taskId = task->taskId};
  }
  // Relies on a recruit record being there whenever ssGift or sssGift is, so whoever replaces
  // these details must supply one.
  if (activity.ssGift) activity.ssGift->recruit->isFree = true;
  if (activity.sssGift) activity.sssGift->recruit->isFree = true;
  if (activity.mapBoss1) *activity.mapBoss1 = kBossOfTheDay;
  // The heroes may fight again, while the scores stay, as they count for the whole event.
  if (activity.bossChallenge) activity.bossChallenge->heroModelId.clear();
}

void PlanAll() {
  PlanShops();
  PlanRewards();
  PlanBattles();
}

// A new player has neither done nor bought anything yet, and his days count from today.
void ForgetPast() {
  // Throws when an ID isn't planned, so PlanAll must have run just before, and an activity taken
  // out there must go here too.
  const auto at = [](std::int64_t id) -> ActivityRecord& { return *sampleActivities.at(id); };
  for (MonthCardEntry& card : at(3201).monthCard->detail) card.expireTime = 0;
  at(4601).vip->level = 0;
  *at(4001).login = {.stage = 1, .currentDay = 1};
  at(1801).circleSign->detail = {.currentDay = 1};
  *at(101).accLogin = {.loginDay = 1};
  *at(401).battlePass = {};
  *at(4501).turntable = {};
  // Clears what PlanRewards wrote into this event and leaves the record itself in place.
  at(2001).doubleSurprise->tasks.clear();
  at(301).allianceTreasure->allianceProgress = 0;
  at(SampleActivity::kBossChallenge).bossChallenge->score.clear();
  *at(SampleActivity::kNorthernBattlefield).mapBoss2 = {};
  *at(SampleActivity::kInvasion).slgInvasion = {.state = "NOT_OPEN"};
  at(3901).sevenDays->currentDay = 1;
  *at(4101).ssGift = {.login = {1}, .recruit = Details<SRecruitRecord>({.round = 1, .isFree = true})};
  at(4201).sssGift->task = {};
  at(1701).dailyCycle->historyMaxPower = 0;
  // Undoes the finished tasks of BeginTasks. The tasks themselves stay, since the client needs
  // their IDs.
  for (auto* tasks : {&at(3901).sevenDays->tasks, &at(1701).dailyCycle->tasks}) {
    for (const auto& task : *tasks) task->state = TaskRecord::kUnfinished;
  }
}

// An activity that has ended is held again from tomorrow on, and from the beginning: the game must first receive a list
// without it, or it would take the new one for the old.
void Renew() {
  // The old records are put aside first, as PlanAll writes under the same IDs.
  const auto held = std::exchange(sampleActivities, {});
  PlanAll();
  // Runs for every player here, because whatever is held again starts without any progress.
  ForgetPast();
  const std::int64_t today = (GetDayEnd() - kDay) * 1000, tomorrow = GetDayEnd() * 1000;
  // What the plan lets begin in the past is moved to tomorrow. An activity planned for later, such
  // as the recruitment week in two days, keeps its date.
  for (const auto& [id, activity] : sampleActivities) activity->startAt = std::max(activity->startAt, tomorrow);
  for (const auto& [id, activity] : held) {
    const auto next = FindSampleActivity(id);
    // Strictly before today: an activity whose first day is today counts as not begun. If one
    // ended on Monday at midnight, its successor is set for Tuesday; on Tuesday it gets a fresh
    // record with that same start, so the days that BeginDay has counted meanwhile are gone and it
    // begins at day 1.
    const bool hasBegun = activity->startAt < today;
    // Running activities keep their record and progress, and so do those that the plan doesn't
    // know.
    if (!next || (hasBegun && !IsOver(*activity))) {
      sampleActivities[id] = activity;
    } else if (!hasBegun) {
      next->startAt = activity->startAt;
    }
    if (const auto& north = activity->mapBoss2) {
      // The best level outlasts the event: with level 2 and a record of 9, the next one starts
      // with 9 as its record.
      sampleActivities[id]->mapBoss2->historyLvl = std::max(north->historyLvl, north->lvl);
    }
    if (const auto& fronts = activity->frontScramble) {  // the fight goes on
      sampleActivities[id]->frontScramble->state = fronts->state;
      sampleActivities[id]->frontScramble->stateTiming = fronts->stateTiming;
    }
  }
}

// The list brings no details, from which the client would see by itself what there is to claim.
void TellRedPoints() {
  for (const auto& [id, activity] : sampleActivities) {
    const auto held = GetActivityByActId(id);
    const bool isShown = held && held->showRed;
    // Only differences are pushed. As the two values differ here, !isShown is the state that the
    // sample world has found. The check for being held comes first because IsSampleActivityRed
    // needs an existing activity.
    if (IsSampleActivityHeld(id) && IsSampleActivityRed(id) != isShown) server.Push(ActivityRedPush{id, !isShown});
  }
}

}  // namespace

void BeginSampleActivities() {
  sampleActivities.clear();
  PlanAll();
  if (isSamplePlayerNew) ForgetPast();
  // The order counts: the leftovers are mailed before BeginDay wipes claims and daily tasks, and
  // Renew replaces the map only after the loop over it has ended.
  EachSampleDay([] {
    for (const auto& [id, activity] : sampleActivities) {
      if (IsOver(*activity)) {
        DescribeSampleActivity(id);  // counts what his alliance has reached
        MailSampleLeftovers(id);
      }
      BeginDay(*activity);
    }
    Renew();
    TellRedPoints();  // in a battle the client doesn't ask for the list
  });

  server.On<ActivityListRequest>([](const ActivityListRequest&) {
    ActivityListReply reply;
    for (const auto& [id, activity] : sampleActivities) {
      if (!IsSampleActivityHeld(id)) continue;
      ActivityRecord listed;  // without its details
      listed.activityId = id;
      listed.startAt = activity->startAt;
      listed.duration = activity->duration;
      reply.activities.push_back(MakeRef<ActivityRecord>(std::move(listed)));
    }
    TellRedPoints();
    return reply;
  });
  server.On<ActivityDetailRequest>([](const ActivityDetailRequest& request) {
    return ActivityDetailReply{.activities = DescribeSampleActivity(request.activityId)};
  });
  // Today's gifts.
  server.On<ConditionGiftsRequest>([](const ConditionGiftsRequest&) {
    // Here the start is in milliseconds and the duration in seconds, as in the activities.
    const ConditionGiftRecord gift{
        .id = 1, .giftId = 1, .startAt = (GetDayEnd() - kDay) * 1000, .duration = kDay, .maxNum = 1};
    return ConditionGiftsReply{{MakeRef<ConditionGiftRecord>(gift)}};
  });
  server.On<FaceGiftsRequest>([](const FaceGiftsRequest&) {
    // In seconds, unlike the start of the gift above.
    const auto endTime = static_cast<double>(GetDayEnd());
    return FaceGiftsReply{{{.type = RecommendType::recommend_super,
                            .superGift = {{{.id = 3, .endTime = endTime}, {.id = 4, .endTime = endTime}}}}}};
  });
}

Ref<ActivityRecord> FindSampleActivity(std::int64_t activityId) { return FindRecord(sampleActivities, activityId); }

// Waves are run before ListMembers, which adds the player's score to that of his alliance. The
// result is the record in the map itself, so whatever is brought up to date here stays so.
Ref<ActivityRecord> DescribeSampleActivity(std::int64_t activityId) {
  const auto activity = FindSampleActivity(activityId);
  if (!activity) return {};
  if (const auto& invasion = activity->slgInvasion) Invade(*invasion);
  if (const auto& sss = activity->sssGift) GoOnWithDraws(*sss->recruit, activityId);
  if (activity->mapResWar || activity->frontScramble) RunSampleFrontWars();
  if (const auto& war = activity->capitalWar) DescribeSampleTitles(*war);
  if (activity->scrumWar) DescribeSampleScrumWar();
  if (activity->tableWar) DescribeSampleTableWar();
  ListMembers(*activity);
  return activity;
}

bool IsSampleActivityRed(std::int64_t activityId) {
  // The client's own rules tell, which look at what it holds.
  struct Borrowed {
    ActivityMap known = std::exchange(gActivityData.activities, {});
    ~Borrowed() { gActivityData.activities = std::move(known); }  // also when a rule throws
  } const client;
  // The activity must exist, as it is used without a check. The borrowed map holds this one alone,
  // so no other activity can sway the rule.
  const auto activity = gActivityData.activities[activityId] = FindSampleActivity(activityId);
  if (const auto& days = activity->sevenDays) {
    // The task list is passed as the place to store into as well, so the source has to be a copy.
    StoreRecords(days->tasks, days->tasksCache, &TaskRecord::taskId, std::vector(days->tasks));
  }
  return UpdateActivityRed(activityId);
}

int GetSampleVipLevel() {
  // This activity is planned without an end, so its record can be relied on once
  // BeginSampleActivities has run.
  constexpr std::int64_t kVip = 4601;
  return FindSampleActivity(kVip, &ActivityRecord::vip)->level;
}

SampleWave GetSampleNextWave() {
  const auto invasion = FindSampleActivity(SampleActivity::kInvasion, &ActivityRecord::slgInvasion);
  // Counts the waves that are due first; if the state is still INVADING afterwards, the row for
  // the next wave is there and its arrival lies ahead.
  if (invasion) Invade(*invasion);
  if (!invasion || !IsSampleActivityHeld(SampleActivity::kInvasion) || invasion->state != "INVADING") return {};
  const std::int64_t number = invasion->wave + 1;
  const std::int64_t arrival = invasion->waveTime + GetSLGInvasionWave(number)->intValue("wait_time") * 1'000;
  // Rounded up, so that the countdown never shows 0 before the wave is there: 1 ms left gives 1
  // second, 1,500 ms give 2, and 2,000 ms give 2.
  return {number, (arrival - host::clocks.serverTime + 999) / 1'000};
}

bool IsSampleActivityHeld(std::int64_t activityId) {
  const auto activity = FindSampleActivity(activityId);
  if (!activity) return false;
  // The seven-day login has no end date. It is done when GoOnWithLogin has moved it to a stage for
  // which the table has no rows.
  const bool isDone =
      activity->login && TD.getTable("ct_activity_login").rowsInt("stage", activity->login->stage).empty();
  return activity->startAt <= host::clocks.serverTime && !IsOver(*activity) && !isDone;
}
