// The timed activities that the server runs.
//
// The list of them comes at login and at each new day; what an activity of a kind knows beyond its time comes with
// RequestActivityById (game/activity/data_activity_server.h).
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "host/ref.h"

class ConfigRow;

// Goods of a first recharge: each rewards the day of the purchase and the two after it.
struct FirstRechargeGoods {
  std::int64_t id = 0;
  std::int64_t time = 0;        // ms, of the purchase
  std::vector<int> claimedDay;  // from 1
};
struct FirstRechargeRecord {
  std::vector<FirstRechargeGoods> detail;  // the bought ones
};

struct ActivityRecord {
  std::int64_t activityId = 0;
  std::int64_t startAt = 0;   // ms
  std::int64_t duration = 0;  // seconds; -1: endless
  double endTime = 0;         // seconds; -1: endless. Kept by the client
  bool showRed = false;       // its red point

  // What the details of its kind bring: empty before RequestActivityById, and in activities of other kinds.
  Ref<FirstRechargeRecord> firstRecharge;
};

struct ActivityData {
  std::map<std::int64_t, Ref<ActivityRecord>> activities;  // by activityId
  bool firstRechargeIsOpen = true;                         // the first recharge may still be offered in this login
};
extern ActivityData gActivityData;

void ClearPayActivityCommandData();

// The record for as long as it is held, its end included: callers read what came with its details.
Ref<ActivityRecord> GetActivityByActId(std::int64_t actId);
// The running activities of a kind (ActivityType), by ascending ID, and the first of them.
std::vector<Ref<ActivityRecord>> GetActivityListByModuleId(int activityType);
Ref<ActivityRecord> GetActivityByModuleId(int activityType);

// ---- The first recharge ----

// Its row of ct_activity. Nothing once it has been offered in this login, unless forced.
Ref<ConfigRow> GetFirstPayCfg(bool isOpen = false);
// Whether its activity has a reward left.
bool GetFirstActivityIsOpen(const Ref<ConfigRow>& activity);

// ---- VIP and the hubs ----

int GetVipLevel();
void OpenWelfareMainView(std::optional<int> activityType = {}, std::optional<std::int64_t> activityId = {});
