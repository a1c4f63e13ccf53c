// The timed activities that the server runs, and the gifts that it offers beside them.
//
// The list of activities comes at login and at each new day; an activity's details come with RequestActivityById
// (game/activity/data_activity_server.h). An activity is held until the server no longer lists it, so it may have
// ended; the look-ups by kind and by HUD entry only return running ones.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/activity/activity_records.h"
#include "game/activity/event_records.h"
#include "game/heroes/recruit.h"
#include "host/ref.h"

class ConfigRow;
struct Award;
struct FaceGiftsReply;
struct TopArenaRecord;

// Empty before RequestActivityById, and in activities of other kinds.
struct RechargeActivityDetails {
  Ref<FirstRechargeRecord> firstRecharge;
  Ref<RechargeSumRecord> dailyRecharge, accRecharge;
  Ref<DiamondMallRecord> diamondMall;
  Ref<SuperGiftRecord> superGift;
  Ref<LimitGiftRecord> limitGift;
  Ref<OptionalGiftRecord> optionalGift;
  Ref<MonthCardRecord> monthCard;
  Ref<VipRecord> vip;
  Ref<TokenMallRecord> tokenMall;
  Ref<ZeroBuyRecord> zeroBuy;
  Ref<BuyoutRecord> buyout;
  Ref<DailyOptionHeroRecord> dailyOptionHero;
  Ref<ExchangeShopRecord> exchangeShop;
};
struct RewardActivityDetails {
  Ref<SevenLoginRecord> login;
  Ref<DailySignRecord> circleSign;
  Ref<AccLoginRecord> accLogin;
  Ref<TaskListRecord> accLogin2;
  Ref<SevenDaysRecord> sevenDays;
  Ref<GrowthRecord> growth;
  Ref<ProgressRecord> limitRecruit;
  Ref<ClaimedRecord> mainCityLv;
  Ref<DailyCycleRecord> dailyCycle;
  Ref<DoubleSurpriseRecord> doubleSurprise;
  Ref<AllianceTreasureRecord> allianceTreasure;
  Ref<BattlePassRecord> battlePass;
  Ref<BattlePassBoxRecord> battlePassBox;
  Ref<BingoRecord> bingo;
  Ref<CommunityRecord> community;
  Ref<BindRecord> bind;
  Ref<TurntableRecord> turntable;
  Ref<HolidayTurntableRecord> holidayTurntable;
  Ref<SSGiftRecord> ssGift;
  Ref<SSSGiftRecord> sssGift;
  Ref<ScoreRecord> rich;  // the dice board
  Ref<WishPoolRecord> wishPool;
};
struct BattleActivityDetails {
  Ref<BossChallengeRecord> bossChallenge;
  Ref<SLGKvkRecord> slgKvk;
  Ref<ResourceWarRecord> mapResWar;
  Ref<InvasionRecord> slgInvasion;
  Ref<ScrumWarActivityRecord> scrumWar;
  Ref<TableWarActivityRecord> tableWar;
  Ref<CapitalWarRecord> capitalWar;
  Ref<FrontScrambleRecord> frontScramble;
  Ref<MapBoss1Record> mapBoss1;
  Ref<MapBoss2Record> mapBoss2;
  Ref<TopArenaRecord> topArena;
};

struct ActivityRecord : RechargeActivityDetails, RewardActivityDetails, BattleActivityDetails {
  static constexpr int kEndless = -1;
  std::int64_t activityId = 0;
  std::int64_t startAt = 0;   // ms
  std::int64_t duration = 0;  // seconds, or kEndless

  // Kept by the client.
  double endTime = 0;    // seconds, or kEndless
  bool showRed = false;  // its red point
};

// The held activities by ID. Every attribute of a unit depends on the VIP level and the month cards, so the records are
// also indexed by kind here, until the activities or their configuration change.
class ActivityMap {
 public:
  using Map = std::map<std::int64_t, Ref<ActivityRecord>>;

  Map::const_iterator begin() const { return records_.begin(); }
  Map::const_iterator end() const { return records_.end(); }
  Map::const_iterator find(std::int64_t id) const { return records_.find(id); }
  bool contains(std::int64_t id) const { return records_.contains(id); }
  std::size_t size() const { return records_.size(); }
  // By ascending ID. An activity without a row in ct_activity is of no kind.
  const std::vector<Ref<ActivityRecord>>& OfKind(int activityType) const;

  Ref<ActivityRecord>& operator[](std::int64_t id) {
    byKind_.clear();
    return records_[id];
  }
  std::size_t erase(std::int64_t id) {
    byKind_.clear();
    return records_.erase(id);
  }

 private:
  Map records_;
  mutable std::map<int, std::vector<Ref<ActivityRecord>>> byKind_;
  mutable Ref<ConfigRow> firstRow_;  // of ct_activity, when byKind_ was filled: tells whether the table was reloaded
};

// A gift that is offered because the player has reached something.
struct ConditionGiftRecord {
  std::int64_t id = 0;
  std::int64_t giftId = 0;    // row of ct_recharge_condition_gift
  std::int64_t startAt = 0;   // ms
  std::int64_t duration = 0;  // seconds
  std::int64_t maxNum = 0, buyNum = 0;
  double endTime = 0;  // seconds; kept by the client
};

// A gift that is recommended to this player.
struct FaceGiftRecord {
  std::int64_t id = 0;  // row of ct_recharge_super
  std::int64_t buyCount = 0;
  double endTime = 0;  // seconds
};
struct FaceGiftEntry {
  FaceGiftRecord data;
  Ref<ConfigRow> cfg;  // empty when this version doesn't know the gift
};

// The pop-ups that open after a purchase, one after the other. A new VIP level may be shown along with a reward.
struct PaymentPopup {
  enum ViewType { kAward = 1, kVip = 2 };
  ViewType viewType = kAward;
  Ref<Award> award;
  int vip = 0;  // the new level
};

struct ActivityData {
  ActivityMap activities;
  std::vector<Ref<ConditionGiftRecord>> facConditionGift;  // the latest first, also those that have ended
  std::map<std::int64_t, FaceGiftEntry> faceSuperGift;     // by gift

  // These may still be offered in this login.
  bool firstRechargeIsOpen = true, firstSuperGiftIsOpen = true, firstConditionGiftIsOpen = true,
       firstOffLineIsOpen = true;

  std::map<std::int64_t, std::vector<RecruitLogEntry>> ssLog;  // draws of SS events by activity, the newest first
  std::map<std::int64_t, std::int64_t> bossHeroFormationList;  // heroes of the boss challenge, by hero camp
  std::vector<PaymentPopup> viewList;                          // waiting to open
  std::weak_ptr<void> shownAward;                              // lives as long as a reward from viewList shows
  bool battlePassShopRed = false;                              // a new level of a battle pass has unlocked goods
  int paySuccess = 0;  // grows with each credited purchase and at a login: to wait for one, compare it
};
extern ActivityData gActivityData;

// Called by the host at each login, before the activities are asked for.
void ClearPayActivityCommandData();

// ---- Activities ----

// The record for as long as it is held, even after the activity has ended: callers read its details.
Ref<ActivityRecord> GetActivityByActId(std::int64_t actId);

// The running activities of a kind (ActivityType), by ascending ID, and the first of them.
std::vector<Ref<ActivityRecord>> GetActivityListByModuleId(int activityType);
Ref<ActivityRecord> GetActivityByModuleId(int activityType);

// The running activities of a HUD entry (FUNC_UNLOCK_TYPE), in the order of their tabs.
struct ActivityTab {
  std::int64_t tOrder = 0;  // of its kind
  Ref<ConfigRow> data;      // of ct_activity
  bool showRed = false;
  std::int64_t activityId = 0;
  std::string aniName;  // the layout of its page
};
std::vector<ActivityTab> GetActivityByFuncId(int funcId);

// ---- Red points ----

bool UpdateActivityRed(std::int64_t actId);   // what the rule of its kind says; changes nothing
void SetActivityShowRed(std::int64_t actId);  // stores that, and tells the windows
bool GetActivityHUDRed(int funcId);           // of a HUD entry: any of its activities has one

// ---- Offered gifts ----

void UpdateConditionGiftData(const std::vector<Ref<ConditionGiftRecord>>& gifts);  // adds or replaces
std::vector<Ref<ConditionGiftRecord>> GetConditionGiftData();                      // those that can still be bought

// ---- The first recharge ----

// Its row of ct_activity. Empty once it has been offered in this login, unless forced.
Ref<ConfigRow> GetFirstPayCfg(bool isOpen = false);
// Whether its activity has a reward left.
bool GetFirstActivityIsOpen(const Ref<ConfigRow>& activity);

// ---- The growth fund ----

bool GetGrowthIsPay(std::int64_t actId);  // it was bought
bool IsReceiveGrowthReward(std::int64_t actId, std::int64_t rewardId);
bool GrowthIsOpen(std::int64_t actId);  // a reward is left, or the details haven't come yet

// ---- The boss challenge ----

bool checkActivityBossJoinHero(std::int64_t actId, std::int64_t heroModelId);  // he has fought there already

// ---- The invasion ----

int GetInvasionDifficulty(std::int64_t score);  // the highest that this score opens, at least 1

// ---- Month cards ----

// The cards of an activity that are offered to this player on this device, in their order.
std::vector<MonthCardEntry> GetMonthCardAll(std::int64_t actId);
std::optional<MonthCardEntry> GetMonthCard(std::int64_t actId, std::int64_t cardId);  // one of them
bool IsMonthSubCard();                                                                // a subscription runs

struct BoughtCard {
  bool isBought = false;
  std::optional<std::int64_t> expireTime;  // ms; nothing for a card that is the player's for good
  explicit operator bool() const { return isBought; }
};
// One of MonthCardId in config/config_recharge.h.
BoughtCard IsCardIsBuy(std::int64_t cardId);

// ---- VIP ----

int GetVipLevel();

// ---- Pop-ups that the login offers ----

// The host offers them one after the other once the player is in, each at most once a login; an icon of the HUD forces
// its own (`isOpen`). `yieldBack` runs when one opens, so that the next one waits. None shows in the tutorial.
void OpenFirstPayWindow(bool isOpen = false, const std::function<void()>& yieldBack = {});
void OpenOffLineWindow(bool isOpen = false, const std::function<void()>& yieldBack = {});
void OpenSuperGiftWindow(bool isOpen = false, const std::function<void()>& yieldBack = {});
void OpenConditionGiftWindow(bool isOpen = false, const std::function<void()>& yieldBack = {});
void OpenVipDisplayView(bool isOpen = false, const std::function<void()>& yieldBack = {});  // only once for each player

// ---- The hubs ----

// They open on the page of a kind (ActivityType) or of an activity when one is given.
void OpenWelfareMainView(std::optional<int> activityType = {}, std::optional<std::int64_t> activityId = {});
void OpenActivityMainView(std::optional<int> activityType = {}, std::optional<std::int64_t> activityId = {});
void OpenActivityMainView2(std::optional<int> activityType = {}, std::optional<std::int64_t> activityId = {});
// The second hub with the activities of another HUD entry (FUNC_UNLOCK_TYPE).
void OpenActivityMainView3(int functionId, std::optional<int> activityType = {},
                           std::optional<std::int64_t> activityId = {});
void OpenPayShopView(std::optional<int> activityType = {});
void OpenRiceNoddlesExchangeView();  // takes the number of an order, and trades it in

// ---- Given by the game's interfaces; nothing here calls them yet ----

bool GetActivityIsOpen(std::int64_t activityId);  // whether its record is held; the activity itself may have ended

// Drops the activity that shows this contact of the customer service.
void DeleteActivityByCode(std::int64_t code);

void UpdateConditionGiftCount(std::int64_t id);  // one more of an offered gift was bought
void UpdateFaceGiftData(const FaceGiftsReply& data);

double GetVipBuffById(std::int64_t buffId);  // the first bonus of this kind (ENUM_BUFFER_TYPE) at the player's level
// Fetches the details of the VIP activity. There is no callback when they are already there, or no such activity is
// running.
void GetVipMsg(std::function<void()> callback = {});
