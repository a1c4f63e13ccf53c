// The VIP level and the month cards, which every attribute of a unit depends on.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <string>

#include "bench/limit.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Sixty activities run, two of them with cards.
void RunActivities() {
  constexpr std::int64_t kVip = 40, kCards = 41;
  TD.Reset(false);
  std::string csv = "activity_id,module_id\n";
  for (int id = 1; id <= 60; ++id) {
    // Ids 41 and 50 share the month card's kind, but only 41 gets a record with cards below. The
    // others get a kind of their own: activity 7 has 107.
    const int kind = id == kVip ? ActivityType::vip : id == kCards || id == 50 ? ActivityType::monthCard : 100 + id;
    csv += std::to_string(id) + "," + std::to_string(kind) + "\n";
  }
  TD.Define("ct_activity", csv);
  ClearPayActivityCommandData();
  for (int id = 1; id <= 60; ++id) {
    gActivityData.activities[id] = MakeRef(ActivityRecord{.activityId = id, .duration = -1, .endTime = -1});
  }
  gActivityData.activities[kVip]->vip = MakeRef(VipRecord{.level = 7});
  // This is a reference into the activity's own record, so the cards pushed below land there.
  auto& cards = (gActivityData.activities[kCards]->monthCard = MakeRef<MonthCardRecord>())->detail;
  for (const int card : {1, 2, 3, 4, 5, 11}) {
    cards.push_back({.cardId = card, .isShow = true, .expireTime = host::clocks.serverTime + 1000});
  }
  // Checks the data before anything is timed: a level of 7, a card that is there and one that
  // isn't. With wrong data the benchmarks would measure a lookup that finds nothing.
  if (GetVipLevel() != 7 || !IsCardIsBuy(11) || IsCardIsBuy(12)) std::abort();
}

void AskForTheVipLevel(benchmark::State& state) {
  Limit(state, 50ns);
  RunActivities();
  for (auto _ : state) benchmark::DoNotOptimize(GetVipLevel());
}

void AskForAMonthCard(benchmark::State& state) {
  Limit(state, 100ns);
  RunActivities();
  // Card 11 was added last, behind five others.
  for (auto _ : state) benchmark::DoNotOptimize(IsCardIsBuy(11));
}

BENCHMARK(AskForTheVipLevel);
BENCHMARK(AskForAMonthCard);

}  // namespace
