// The activities of the sample world, and what the sample player has reached in them. To grant something, write it into
// these records: the next details show it.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct ActivityRecord;
struct DailySignDetail;
struct MoneyPayParam;
struct RewardEntry;

// Rows of ct_activity that several parts of the sample world deal with.
namespace SampleActivity {
inline constexpr std::int64_t kBossChallenge = 801, kCapitalWar = 901, kScrumWar = 1401, kArtillery = 2101,
                              kInvasion = 2601;
inline constexpr std::int64_t kFronts = 2701, kWarOfServers = 2801, kNorthernBattlefield = 3301, kTableWar = 3801;
inline constexpr std::int64_t kRecruitmentWeek = 3601;
}  // namespace SampleActivity

inline constexpr std::int64_t kGrowthFundRecharge = 24;

void BeginSampleActivities();

extern std::map<std::int64_t, Ref<ActivityRecord>> sampleActivities;  // by ID; some haven't begun yet
Ref<ActivityRecord> FindSampleActivity(std::int64_t activityId);      // empty when there is none
Ref<ActivityRecord> DescribeSampleActivity(std::int64_t activityId);  // the same, brought up to date
bool IsSampleActivityHeld(std::int64_t activityId);                   // it has begun, and isn't over
bool IsSampleActivityRed(std::int64_t activityId);                    // the player has something to do in it
// The details of a kind, empty for other kinds.
template <class Record, class Details>
Ref<Record> FindSampleActivity(std::int64_t activityId, Ref<Record> Details::* kind) {
  const auto activity = FindSampleActivity(activityId);
  return activity ? (*activity).*kind : Ref<Record>();
}

// A reward for the player's draws in an SS or SSS event, by its step in this round. Empty unless he can claim it.
std::vector<RewardEntry> ClaimSampleDraws(std::int64_t activityId, std::int64_t stepId);

// What he has reached or paid for in an activity, and not claimed when it ends.
void MailSampleLeftovers(std::int64_t activityId);

std::int64_t GetSampleRank(std::int64_t activityId);  // the player's, or his alliance's
int GetSampleVipLevel();                              // the player's

// What a day of the seven-day login brings. When its row promises a hero, that is fragments of him.
std::vector<RewardEntry> GetSampleLoginReward(const Ref<ConfigRow>& row);
// What a day of the sign-in brings: on some, that is fragments of the chosen hero.
std::vector<RewardEntry> GetSampleSignReward(const DailySignDetail& sign, std::int64_t day);

// The rebels who are next to attack the player's city; number 0: none, as no invasion is on.
struct SampleWave {
  std::int64_t number = 0, seconds = 0;  // until it arrives
};
SampleWave GetSampleNextWave();

extern std::int64_t sampleTokenCoins;
bool IsSampleOfferLeft(const MoneyPayParam& order);  // not sold out, not the player's already
