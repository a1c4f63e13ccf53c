/*
 * Derives the state of each sign-in day from the activity's records and the config rows, and
 * writes claims, signed days and the chosen hero back into those records. The seven-day login
 * counts its days on across stages, while the daily sign-in compares them with the current day of
 * its record. Changes are dropped while the details are missing. Nothing derived is stored, so a
 * list fetched earlier has to be fetched again after a change.
 */
#include "game/activity/sign_in.h"

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

enum Setting { kRevertPrices = 1, kFirstHero = 2 };  // rows of ct_activity_config

const DailySignDetail& GetSign(std::int64_t actId) { return GetDetails(actId, &ActivityRecord::circleSign).detail; }

// The details, to be changed; null before they have come.
DailySignDetail* FindSign(std::int64_t actId) {
  // This Ref ends with the call, so the pointer is good only while the activity holds the record;
  // use it at once and don't keep it.
  const Ref<DailySignRecord> sign = FindDetails(actId, &ActivityRecord::circleSign);
  return sign ? &sign->detail : nullptr;
}

const RegisterActivityRed kLoginRed(ActivityType::sevenSign, [](const ActivityRecord& activity) {
  return std::ranges::any_of(GetSevenDayLogin(activity.activityId), [](const auto& day) {
    return day.state == ClaimState::Claimable;
  });
});
// The rewards of single days show no red point.
const RegisterActivityRed kSignRed(ActivityType::dailySign, [](const ActivityRecord& activity) {
  // For a reward at 7 signed days, the point appears with the seventh. isAllClaimed has to be
  // checked too, because the last row is still returned when everything is claimed and would keep
  // the point lit.
  const AccSignReward next = GetDialySignCurAccReward(activity.activityId);
  return next.cfg && !next.isAllClaimed &&
         std::ssize(GetDialySignReceiveDays(activity.activityId)) >= next.cfg->intValue("day");
});

}  // namespace

// ---- The login of seven days ----

int GetSevenDayLoginStage(std::int64_t actId) { return GetDetails(actId, &ActivityRecord::login).stage; }

std::vector<LoginDayEntry> GetSevenDayLogin(std::int64_t actId) {
  constexpr std::int64_t kDaysOfAStage = 7;
  const SevenLoginRecord& login = GetDetails(actId, &ActivityRecord::login);
  // Day 3 of stage 2 is (2 - 1) * 7 + 3 = 10. The column days and the claimed days are compared
  // with this running number, so they must count on across stages as well.
  const std::int64_t today = (std::int64_t{login.stage} - 1) * kDaysOfAStage + login.currentDay;
  std::vector<LoginDayEntry> days;
  for (const auto& row : GetSevenDayLoginCfgAll(actId, login.stage)) {
    const std::int64_t day = row->intValue("days");
    days.push_back(
        {{.cfg = row, .state = GetReachedState(today >= day, Holds(login.days, day))}, GetSevenDayLoginReward(row)});
  }
  return days;
}

void UpdateRewardOverData(std::int64_t actId, int day) {
  if (const auto login = FindDetails(actId, &ActivityRecord::login)) login->days.push_back(day);
}

// ---- The daily sign-in ----

std::vector<SignDayEntry> GetDialySignReward(std::int64_t actId) {
  // The chosen hero decides which fragments the list offers; without a row for him, 0 is passed
  // on.
  const Ref<ConfigRow> hero = GetHeroCfgById(GetDialySignHeroId(actId));
  std::vector<SignDayEntry> days;
  for (const SignDayReward& day : GetDailySignAllRewardCfg(hero ? hero->intValue("shard_exchange_1") : 0)) {
    days.push_back({day});
  }
  return GetDialySignRewardState(actId, std::move(days));
}

// Works on its own copy and sets every state anew, so a list from an earlier call can be passed in
// again to bring it up to date.
std::vector<SignDayEntry> GetDialySignRewardState(std::int64_t actId, std::vector<SignDayEntry> days) {
  const DailySignDetail& sign = GetSign(actId);
  for (SignDayEntry& day : days) {
    if (Holds(sign.days, day.id)) {
      day.state = SignDayState::Signed;
    } else {
      // With current day 5 and days 1, 2 and 4 signed, day 3 is Missed, while day 5 and the later
      // ones are Open.
      day.state = day.id < sign.currentDay ? SignDayState::Missed : SignDayState::Open;
    }
  }
  return days;
}

int GetDialySignCurrentDay(std::int64_t actId) { return GetSign(actId).currentDay; }
std::vector<int> GetDialySignReceiveDays(std::int64_t actId) { return GetSign(actId).days; }

void UpdateDialySignReceiveDays(std::int64_t actId, int day) {
  // Call it once for each signed day: the red point counts the entries of this list.
  if (DailySignDetail* sign = FindSign(actId)) sign->days.push_back(day);
}

int GetDialySignRevertCount(std::int64_t actId) { return BoundLevel(GetSign(actId).revertCount); }

void AddDialySignRevertCount(std::int64_t actId) {
  if (DailySignDetail* sign = FindSign(actId)) ++sign->revertCount;
}

int GetHaveRevertCount(std::int64_t actId) {
  // The number of configured prices is the limit: 5 prices and 2 days made up leave 3.
  return static_cast<int>(std::ssize(GetCommonActivityCFg(kRevertPrices))) - GetDialySignRevertCount(actId);
}

AccSignReward GetDialySignCurAccReward(std::int64_t actId) {
  const auto& claimed = GetSign(actId).accId;
  const ConfigRows rewards = GetDailySignAccRewardCfg();
  for (const auto& row : rewards) {
    // The first unclaimed row in the configuration's order, whether or not its number of days has
    // been reached; callers compare that themselves.
    if (!Holds(claimed, row->intValue("id"))) return {row, false};
  }
  // isAllClaimed is also true when nothing is configured, so check cfg before using it.
  return {rewards.empty() ? Ref<ConfigRow>() : rewards.back(), true};
}

std::vector<std::int64_t> GetDialySignAccId(std::int64_t actId) { return GetSign(actId).accId; }

void UpdateDialySignAccId(std::int64_t actId, std::int64_t cfgId) {
  if (DailySignDetail* sign = FindSign(actId)) sign->accId.push_back(cfgId);
}

std::int64_t GetDialySignHeroId(std::int64_t actId) {
  const std::int64_t chosen = GetSign(actId).modelId;
  // 0 means that the player hasn't chosen yet; the configured first hero stands in until then.
  return chosen != 0 ? chosen : static_cast<std::int64_t>(GetCommonActivityNumber(kFirstHero));
}

void UpdateDailySignHero(std::int64_t actId, std::int64_t modelId) {
  if (DailySignDetail* sign = FindSign(actId)) sign->modelId = modelId;
}

void UpdateDailySignHero(std::int64_t actId, const std::string& modelId) {
  // Text that gives no number leaves the hero as he was.
  if (const auto number = ToWholeNumber(modelId)) UpdateDailySignHero(actId, *number);
}

bool GetDialySignIsSureModelId(std::int64_t actId) { return GetSign(actId).isSureModelId; }

void UpdateDialySignIsSureModelId(std::int64_t actId, int day) {
  DailySignDetail* sign = FindSign(actId);
  const Ref<ConfigRow> row = TD.getTable("ct_activity_register").row(day);
  // The flag is only ever set here, never cleared; days without hero fragments leave it alone.
  if (sign && row && row->intValue("hero_piece_reward") > 0) sign->isSureModelId = true;
}
