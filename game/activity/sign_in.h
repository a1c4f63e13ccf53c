// Signing in: the login of seven days, in stages, and the daily sign-in with its cycle of days.
//
// The days are the server's: they only advance when the activity's details arrive. The page records here what the
// server has granted.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/activity/config/config_events.h"
#include "game/activity/reward_rows.h"

// ---- The login of seven days ----

struct LoginDayEntry : ActivityRewardRow {  // of ct_activity_login; unreached: a day still to come
  std::optional<LoginDayReward> reward;
};
std::vector<LoginDayEntry> GetSevenDayLogin(std::int64_t actId);  // the days of this stage, in order
void UpdateRewardOverData(std::int64_t actId, int day);           // its reward was claimed

// ---- The daily sign-in ----

enum class SignDayState { Open = 1, Signed = 2, Missed = 3 };  // a missed day can be made up
struct SignDayEntry : SignDayReward {
  SignDayState state = SignDayState::Open;
};
std::vector<SignDayEntry> GetDialySignReward(std::int64_t actId);
std::vector<SignDayEntry> GetDialySignRewardState(std::int64_t actId, std::vector<SignDayEntry> days);

int GetDialySignCurrentDay(std::int64_t actId);
std::vector<int> GetDialySignReceiveDays(std::int64_t actId);  // the signed ones
void UpdateDialySignReceiveDays(std::int64_t actId, int day);

int GetDialySignRevertCount(std::int64_t actId);  // days made up
void AddDialySignRevertCount(std::int64_t actId);
int GetHaveRevertCount(std::int64_t actId);  // that can still be made up; 0 or less: none

// The next reward for a number of signed days, a row of ct_activity_register_days. With all claimed it is the last one;
// without any in the configuration it is empty.
struct AccSignReward {
  Ref<ConfigRow> cfg;
  bool isAllClaimed = false;
};
AccSignReward GetDialySignCurAccReward(std::int64_t actId);
void UpdateDialySignAccId(std::int64_t actId, std::int64_t cfgId);

// The hero whose fragments some days give. He can't be changed once the player has received some.
std::int64_t GetDialySignHeroId(std::int64_t actId);
void UpdateDailySignHero(std::int64_t actId, std::int64_t modelId);
void UpdateDailySignHero(std::int64_t actId, const std::string& modelId);
bool GetDialySignIsSureModelId(std::int64_t actId);
void UpdateDialySignIsSureModelId(std::int64_t actId, int day);  // once the player has this day's reward

// ---- Given by the game's interfaces; nothing here calls them yet ----

int GetSevenDayLoginStage(std::int64_t actId);
std::vector<std::int64_t> GetDialySignAccId(std::int64_t actId);  // the claimed ones
