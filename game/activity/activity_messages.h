// The messages that keep the activities current (game/activity/data_activity_server.h).
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/items/award.h"
#include "host/net/deed.h"
#include "host/net/records.h"

struct ActivityListReply {
  std::vector<Ref<ActivityRecord>> activities;
};
struct ActivityListRequest {
  static constexpr auto kMessage = "Protocol2100";
  using Reply = ActivityListReply;
};

struct ActivityDetailReply {
  Ref<ActivityRecord> activities;  // one, whatever its name says
  Ref<Award> award;
};
struct ActivityDetailRequest {
  static constexpr auto kMessage = "Protocol2101";
  using Reply = ActivityDetailReply;
  std::int64_t activityId = 0;
};
// Replaces the held details with those received; other kinds stay.
void TakeDetails(const ActivityRecord& details, ActivityRecord& held);

struct ConditionGiftsReply {
  std::vector<Ref<ConditionGiftRecord>> gifts;
};
struct ConditionGiftsRequest {
  static constexpr auto kMessage = "Protocol3902";
  using Reply = ConditionGiftsReply;
};

struct FaceGiftList {
  std::vector<FaceGiftRecord> superGifts;
};
struct FaceGiftGroup {
  int type = 0;  // of RecommendType
  FaceGiftList superGift;
};
struct FaceGiftsReply {
  std::vector<FaceGiftGroup> details;
};
struct FaceGiftsRequest {
  static constexpr auto kMessage = "Protocol3905";
  using Reply = FaceGiftsReply;
};

// ---- Payments ----

struct DebugPayRequest : MoneyPayParam {
  static constexpr auto kMessage = "Protocol3900";
  using Reply = EmptyReply;
};
struct StorePayReply {
  std::string orderJson;    // for the store; empty when nothing is to be paid there
  std::string rechargeUrl;  // a page where the player can pay instead; empty when there is none
};
struct StorePayRequest : MoneyPayParam {
  static constexpr auto kMessage = "Protocol3901";
  using Reply = StorePayReply;

  host::Deed Once() const { return host::Deed("order", rechargeType, activityId, goodsId); }
};

// ---- Pushes ----

struct PaymentPush {
  static constexpr auto kMessage = "Protocol13990";
  Ref<Award> award;
  int rechargeType = 0;  // of RECHARGE_TYPE
};

struct ConditionGiftPush {
  static constexpr auto kMessage = "Protocol13991";
  Ref<ConditionGiftRecord> gift;
};

struct ActivityRedPush {
  static constexpr auto kMessage = "Protocol12180";
  std::int64_t activityId = 0;
  bool red = false;
};

struct SSLogPush {
  static constexpr auto kMessage = "Protocol22181";
  std::int64_t activityId = 0;
  RecruitLogEntry log;
};

struct RecruitLogPush {
  static constexpr auto kMessage = "Protocol23501";
  int id = 0;  // of the pool
  RecruitLogEntry log;
};

struct VipPush {
  static constexpr auto kMessage = "Protocol22182";
  Ref<VipRecord> vip;
  std::int64_t activityId = 0;  // 0: none
};
