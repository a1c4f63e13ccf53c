// The recruitment of the sample world. Each pool draws by the weights of its drop bag, with one free draw a day.
#include <algorithm>
#include <map>
#include <optional>
#include <random>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/calendar.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "app/world/shop.h"
#include "app/world/tasks.h"
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/heroes/recruit.h"
#include "game/icons/reward_box.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/startup/debug_commands.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

using namespace RecruitPool;
// Compared with recruitType in a request. A type that is neither kTen nor kForAdvert draws once at
// the single price.
enum Type { kOne, kTen, kForAdvert };

std::map<int, RecruitPoolRecord> pools;
// Holds only the two event pools, under the same IDs as in pools. Look with contains before using
// [], which would create an event for an ordinary pool.
std::map<int, SRecruitRecord> events;
RecruitScoreRecord score;
// Seeded with a fixed number when the world is set up, so the same requests bring the same draws
// each time.
std::minstd_rand luck;

// ---- What a draw brings ----

std::int64_t CountFragments(std::int64_t modelId) {
  const auto item = GetItemById(GetHeroCfgById(modelId)->intValue("shard_exchange_1"));
  return item ? item->intValue("item_para2") : 0;
}

// The events give each model once, under its own ID; a player who already has that hero gets fragments.
Ref<HeroRecord> AddEventHero(std::int64_t modelId, int star) {
  if (FindSampleHero(modelId)) {
    const std::int64_t fragments = GetHeroCfgById(modelId)->intValue("shard_exchange_1");
    // Given right away, apart from the award that Draw is collecting.
    GiveSampleAward({.items = {{fragments, CountFragments(modelId)}}});
  } else {
    // Replaces the ID that the new hero came with, so that he is known by his model from now on.
    AddSampleHero(modelId, star)->heroId = modelId;
  }
  // A separate record just for the reply. It shows the hero even when the player got fragments
  // instead.
  return MakeRef(HeroRecord{.heroId = modelId, .modelId = modelId, .star = star, .initStar = star});
}

// A hero who comes is the one whom the player hopes for.
void AddDrop(const ConfigRow& drop, const RecruitPoolRecord& pool, Award& award) {
  const std::int64_t id = drop.intValue("drop_prop_id"), count = drop.intValue("num_min");
  const int star = drop.int32Value("star");
  if (drop.intValue("drop_type") != kHeroDrop) {
    award.items.push_back({.itemId = id, .count = count});
  } else {
    // The wish changes only who comes: the hero still has the star of the drop that was picked.
    const std::int64_t hero = pool.hopeModelId > 0 ? pool.hopeModelId : id;
    award.heroes.push_back(pool.id >= kSSEvent ? AddEventHero(hero, star) : AddSampleHero(hero, star));
  }
}

// The heroes of rank S or better. Senior recruitment promises one within so many draws.
constexpr int kPromised = 30;
// Takes the drops by value, because Draw still needs the full set for its other picks.
RecruitDrops ChooseBestHeroes(RecruitDrops drops) {
  std::erase_if(drops.rows, [&](const auto& drop) {
    constexpr int kRankS = 4;
    const auto hero =
        drop->intValue("drop_type") == kHeroDrop ? GetHeroCfgById(drop->intValue("drop_prop_id")) : nullptr;
    if (hero && hero->intValue("quality") >= kRankS) return false;
    // The total has to shrink with each removed row, or PickDrop could run past the last one. An
    // item of weight 70 and a hero of weight 30 leave a total of 30.
    drops.totalWeight -= drop->intValue("drop_weight");
    return true;
  });
  return drops;
}

Ref<ConfigRow> PickDrop(const RecruitDrops& drops) {
  // Walks along the weights until the place falls inside one. With 50, 30 and 20, place 60 becomes
  // 10 after the first row and -20 after the second, which is picked. The total must be above 0
  // and equal the sum of the rows, as the result is dereferenced unchecked.
  std::int64_t place = static_cast<std::int64_t>(luck()) % drops.totalWeight;
  return *std::ranges::find_if(drops.rows, [&](const auto& drop) {
    place -= drop->intValue("drop_weight");
    return place < 0;
  });
}

// ---- What it costs ----

bool TakeFreeDraw(RecruitPoolRecord& pool, const ConfigRow& row) {
  const std::int64_t now = host::clocks.serverTime;
  // A negative free_time means that the pool has no free draws. Otherwise either a draw left over
  // or a refresh time that has passed is enough.
  if (row.intValue("free_time") < 0 || (pool.freeTimes <= 0 && pool.refreshTime > now)) return false;
  pool.freeTimes = 0;
  // The next free draw comes a full day after this one, not at the change of date.
  pool.refreshTime = now + kDay * kMs;
  return true;
}

bool Pay(RecruitPoolRecord& pool, const ConfigRow& row, int type) {
  // The offset gives each pool an advert of its own: pool 3 uses 10'003.
  if (type == kForAdvert) return ClaimSampleAdvert(10'000 + pool.id);
  // Free draws are tried before items are taken, that of the event first. A ten-draw skips both
  // and so doesn't use them up.
  if (type == kOne && events.contains(pool.id) && std::exchange(events[pool.id].isFree, false)) return true;
  if (type == kOne && TakeFreeDraw(pool, row)) return true;
  return TakeSampleItems({{row.intValue("required_item"), row.intValue(type == kTen ? "multi_cost" : "single_cost")}});
}

RecruitReply Draw(const RecruitRequest& request) {
  const auto row = TD.getTable("ct_hero_recruit").row(request.id);
  const int poolId = static_cast<int>(request.id), count = request.recruitType == kTen ? 10 : 1;
  const RecruitDrops drops = GetSRecruitCfgs(poolId);
  // PickDrop divides by the total weight, so a pool without drops must stop here, before anything
  // is paid.
  if (!row || drops.totalWeight <= 0) return {};
  RecruitPoolRecord& pool = pools[poolId];
  if (!Pay(pool, *row, request.recruitType)) return {};
  Award drawn;
  const RecruitDrops best = ChooseBestHeroes(drops);
  for (int i = 0; i < count; ++i) {
    // Only the senior pool counts down. From 30, the 29th draw without a good hero leaves 1 and
    // the 30th reaches 0, which makes it due.
    const bool isDue = poolId == kSenior && --pool.specialTimes <= 0;
    // If the pool has no hero good enough, even a due draw falls back on the full set.
    const auto drop = PickDrop(isDue && best.totalWeight > 0 ? best : drops);
    // A good hero who comes by luck restarts the count too, so the promise runs from the last one,
    // not in fixed blocks of 30.
    if (isDue || Holds(best.rows, drop)) pool.specialTimes = kPromised;
    AddDrop(*drop, pool, drawn);
  }
  const auto award = GiveSampleAward(std::move(drawn));
  pool.totalTimes += count;
  pool.todayRecruitTimes += count;
  // Three ten-draws are enough for the wish to appear, and it then stays.
  if (pool.totalTimes >= 30 && !pool.wish) pool.wish = MakeRef<RecruitWish>();
  for (const auto& hero : award->heroes) {
    // The newest goes in front, so the last hero of a ten-draw heads the log. Items aren't logged.
    pool.logs.insert(pool.logs.begin(), {.id = hero->modelId, .playerName = server.player.name.value_or("")});
  }
  if (events.contains(poolId)) events[poolId].progress += count;
  score.score += count;
  if (IsSampleActivityHeld(SampleActivity::kRecruitmentWeek)) {
    FindSampleActivity(SampleActivity::kRecruitmentWeek, &ActivityRecord::limitRecruit)->progress += count;
  }
  NoteSampleDeed(SampleDeed::recruit, count, poolId);
  // The pool is copied, so later draws don't alter a reply already made.
  return {award, MakeRef<RecruitPoolRecord>(pool), score};
}

SRecruitRewardReply Claim(const SRecruitRewardRequest& request) {
  const auto reward = TD.getTable("ct_hero_recruit_sp_progress").row(request.id);
  const auto event = events.find(request.recruitId);
  if (!reward || event == events.end() || event->second.progress < reward->intValue("times")) return {};
  // Noted only after the progress test, and before the event is copied, so the reply already shows
  // the claim.
  if (!ClaimOnce(event->second.claimed, request.id)) return {};
  return {GiveSampleRewards(SplitItemRewards(reward->strValue("reward"))), MakeRef<SRecruitRecord>(event->second)};
}

const SampleWorldPart kRecruitment([] {
  pools.clear();
  for (const int pool : {kOrdinary, kSenior, kLimited, kSSEvent, kSSSEvent})
    pools[pool] = {.id = pool, .specialTimes = kPromised};
  pools[kOrdinary].freeTimes = 1;
  pools[kOrdinary].logs = {{.id = 3006, .playerName = NameSamplePlayer(2004)},
                           {.id = 130120001, .num = 2, .playerName = NameSamplePlayer(2007)}};
  // The first free draw here comes an hour after the start: 3'600'000 milliseconds.
  pools[kSenior].refreshTime = host::clocks.serverTime + 3'600'000;
  pools[kSenior].logs = {{.id = 4001, .playerName = NameSamplePlayer(2001)}};
  pools[kLimited].limitTimes = true;
  events = {{kSSEvent, {.id = kSSEvent, .round = 1, .progress = isSamplePlayerNew ? 0 : 8, .isFree = true}},
            {kSSSEvent, {.id = kSSSEvent, .round = 1}}};
  score = {.score = isSamplePlayerNew ? 0 : 20};
  luck.seed(1);
  // The pools' own free draws aren't renewed here, since they follow refreshTime; only the SS
  // event gets its free draw by the calendar.
  EachSampleDay([] {
    for (auto& [id, pool] : pools) pool.todayRecruitTimes = 0;
    events[kSSEvent].isFree = true;
  });

  server.On<RecruitStateRequest>([](const auto&) {
    RecruitStateReply reply{.scoreInfo = score};
    for (const auto& [id, pool] : pools) reply.recruitInfo.push_back(MakeRef<RecruitPoolRecord>(pool));
    for (const auto& [id, event] : events) reply.sRecruitInfo.push_back(MakeRef<SRecruitRecord>(event));
    return reply;
  });
  server.On<GmResetRecruitRequest>([](const auto&) {  // the free draws are back
    GmResetRecruitReply reply;
    for (auto& [id, pool] : pools) {
      pool.freeTimes = 1;
      pool.refreshTime = pool.todayRecruitTimes = 0;
      reply.recruitInfo.push_back(MakeRef<RecruitPoolRecord>(pool));
    }
    return reply;
  });
  server.On<RecruitRequest>(Draw);
  server.On<SRecruitRewardRequest>(Claim);
  server.On<SRecruitHeroRequest>([](const SRecruitHeroRequest& request) {
    const auto heroes = GetSRecruitHeroes(request.recruitId);
    const auto isHe = [&](const auto& row) { return row->intValue("hero_id") == request.heroModelId; };
    // Refuses before the wish is stored, because AddDrop puts the wished hero in place of any hero
    // drawn without checking him again.
    if (std::ranges::none_of(heroes, isHe)) throw LocalServer::Refused();
    pools[request.recruitId].hopeModelId = request.heroModelId;
  });
});

}  // namespace
