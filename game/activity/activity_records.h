// What the server tells of an activity beyond its time, by kind: the details that RequestActivityById brings.
//
// Each new answer replaces the whole record of its kind. Between two answers, the pages add to it what the server has
// granted. A reward is known by the row that describes it, and stands in `claimed` once it was taken.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/common/server_timing.h"
#include "host/ref.h"

struct RankReply;
struct SRecruitRecord;
struct TaskRecord;

// ---- Recharges ----

// Goods of a first recharge: each brings a reward on the day of the purchase, and on each of the next two days.
struct FirstRechargeGoods {
  std::int64_t id = 0;
  std::int64_t time = 0;        // ms, of the purchase
  std::vector<int> claimedDay;  // from 1
};
struct FirstRechargeRecord {
  std::vector<FirstRechargeGoods> detail;  // the bought ones
};

struct RechargeSumRecord {
  double addPrice = 0;  // paid in the activity, or today
  std::vector<std::int64_t> claimedId;
};

struct DiamondGoods {
  std::int64_t id = 0;
  bool firstRecharge = false;  // the bonus of the first purchase is used up
};
struct DiamondMallRecord {
  std::vector<DiamondGoods> goods;
};

struct BoughtGift {
  std::int64_t id = 0;
  std::int64_t buyCount = 0;
};
struct SuperGiftRecord {
  std::vector<BoughtGift> detail;     // rows of ct_recharge_super
  std::int64_t score = 0;             // gathered by buying
  std::vector<std::int64_t> scoreId;  // claimed rows of ct_recharge_super_score
};
struct LimitGiftRecord {
  std::vector<BoughtGift> gifts;
};

// A gift whose content the player chooses.
struct OptionalGift {
  std::map<int, std::int64_t> optionalIds;  // by slot, from 1: the chosen row of ct_recharge_optional_group
  std::int64_t buyCount = 0;
};
struct OptionalGiftRecord {
  std::map<std::int64_t, OptionalGift> details;  // by row of ct_recharge_optional
  std::int64_t score = 0;
  std::vector<std::int64_t> scoreId;
};

struct MonthCardEntry {
  std::int64_t cardId = 0;      // row of ct_recharge_card
  bool isShow = false;          // offered to this player
  std::int64_t expireTime = 0;  // ms; 0: never bought. Card 5 never expires
  bool claimed = false;         // today's reward
};
struct MonthCardRecord {
  std::vector<MonthCardEntry> detail;
};

struct VipRecord {
  int level = 0;
  bool todayAward = false;  // taken
};

struct TokenCoupon {
  std::int64_t id = 0;  // row of ct_recharge_token_coupon
};
struct TokenMallRecord {
  std::vector<TokenCoupon> card;
};

struct ZeroBuyRecord {
  std::vector<std::int64_t> buyIds;  // bought rows of ct_activity_zero
};

struct DailyPayGift {
  std::int64_t id = 0;  // `gift_order` of ct_activity_buyout_price
};
struct BuyoutRecord {
  std::vector<DailyPayGift> gifts;
};

struct DailyOptionHeroRecord {
  bool todayRecharge = false;  // the gift was bought today
  std::int64_t selectId = 0;   // the chosen row of ct_activity_daily_sp_buy_unlock
};

struct ExchangeShopRecord {
  std::map<std::int64_t, std::int64_t> exchangeGoods;  // how often, by row of ct_exchange_shop
  bool redPoint = false;                               // affordable goods may show one
};

// ---- Signing in ----

// Seven days a stage.
struct SevenLoginRecord {
  int stage = 0;          // from 1
  int currentDay = 0;     // of the stage
  std::vector<int> days;  // claimed, counted from the first stage on
};

struct DailySignDetail {
  int currentDay = 0;
  std::vector<int> days;            // signed, late ones too
  int revertCount = 0;              // how many of them were signed late
  std::vector<std::int64_t> accId;  // claimed rows of ct_activity_register_days
  std::int64_t modelId = 0;         // the hero whose fragments some days give; 0: none chosen
  bool isSureModelId = false;       // that choice is final
};
struct DailySignRecord {
  DailySignDetail detail;
};

struct AccLoginRecord {
  std::map<std::int64_t, bool> claimMap;  // by row of ct_activity_accumulated_login
  int loginDay = 0;
};

// ---- Tasks and progress ----

struct ClaimedRecord {
  std::vector<std::int64_t> claimed;
};

struct ProgressRecord : ClaimedRecord {
  std::int64_t progress = 0;
};

struct ScoreRecord : ClaimedRecord {
  std::int64_t score = 0;
};

struct TaskListRecord {
  std::vector<Ref<TaskRecord>> tasks;
};

struct SevenDaysRecord : ClaimedRecord {
  std::int64_t totalScore = 0;
  int currentDay = 0;  // tasks of later days aren't open yet
  std::vector<Ref<TaskRecord>> tasks;
  std::map<std::int64_t, Ref<TaskRecord>> tasksCache;  // the same by taskId; kept by the client
};

struct GrowthRecord : ClaimedRecord {
  bool recharge = false;  // the fund was bought
};

struct DailyCycleRecord {
  std::vector<Ref<TaskRecord>> tasks;
  std::int64_t historyMaxPower = 0;
};

struct SurpriseTask {
  std::int64_t completedTimes = 0, claimedTimes = 0;
};
struct DoubleSurpriseRecord {
  std::map<std::int64_t, SurpriseTask> tasks;  // by row of ct_activity_recharge_task
};

struct AllianceTreasureRecord : ClaimedRecord {
  double allianceProgress = 0, mineProgress = 0;  // paid by the alliance, and by the player
};

// Rewards of each level, one for everybody and one for those who have paid.
struct BattlePassAwards {
  bool paid = false;
  std::vector<int> freeAwardId, paidAwardId;  // claimed levels
};
struct BattlePassRecord : BattlePassAwards {
  int level = 0;
  std::vector<Ref<TaskRecord>> tasks;
};
struct BattlePassBoxRecord : BattlePassAwards {
  std::int64_t score = 0, boxScore = 0;
  std::vector<Ref<TaskRecord>> dailyTasks, targetTasks;
};

struct BingoRecord {
  int totalScore = 0;        // finished lines
  std::vector<int> claimed;  // lines, from 1
};

struct CommunityRecord {
  std::map<int, bool> channelDetails, awardDetails;  // by channel, from 1: joined, and rewarded
};

struct BindRecord {
  bool isBind = false, awarded = false;
};

// ---- Draws ----

struct TurntableRecord : ClaimedRecord {
  std::map<std::int64_t, int> optionalSelect;  // by slot, a row of ct_activity_turntable: the choice, from 0
  std::int64_t totalTimes = 0;
  int freeTimes = 0;
};

struct HolidayWheel {
  std::map<std::int64_t, int> optionalSelect;
};
struct HolidayTurntableRecord : ScoreRecord {
  std::map<int, HolidayWheel> details;  // by kind of wheel
};

struct SSLoginRecord {
  int days = 0;
  std::vector<int> claimed;  // by their number of days
};
struct SSTaskRecord : ClaimedRecord {
  std::int64_t value = 0;  // activation points
};
struct SSGiftRecord {
  SSLoginRecord login;
  SSTaskRecord task;
  std::vector<BoughtGift> gifts;
  Ref<SRecruitRecord> recruit;
};

struct SSSShopRecord {
  std::int64_t shopId = 0;
  std::map<std::int64_t, std::int64_t> buyInfo;  // bought, by goods
};
struct SSSGiftRecord {
  Ref<SRecruitRecord> recruit;
  Ref<RankReply> rank;
  std::int64_t taskHeroModelId = 0;
  SSTaskRecord task;
  SSSShopRecord shopInfo;
  std::vector<BoughtGift> gifts;
};

// What the player has put into the wishing pool.
struct WishPoolRecord {
  std::int64_t wishTimes = 0;
  std::int64_t diamond = 0;  // how many the next wish may win
};

// ---- Battles ----

struct BossChallengeRecord {
  std::vector<std::int64_t> heroModelId;  // heroes who have fought already
  std::vector<std::int64_t> score;        // by challenge, from the first; those to come may be missing
};

struct SLGKvkRecord {
  std::string stage;  // "FIGHTING" while the alliances fight
  bool matched = false;
};

struct ResourceWarSetting {
  int difficulty = 0;
};
struct ResourceWarRecord : ClaimedRecord {
  std::string state;  // "NOT_OPEN", "FIGHTING", "FINISHED"
  ResourceWarSetting setting;
  int maxDifficulty = 1;
  int memberCount = 0;                    // of the alliance, taking part
  std::map<std::int64_t, bool> appoints;  // by member: whether he has booked
  ServerTiming timing;
};
