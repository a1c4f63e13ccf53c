// What the player does in the activities: claiming, buying, drawing, starting events.
//
// A reward is booked and shown here. The rest is up to the page's callback: it books the price, and marks in the
// activity's record what was claimed. app/commands/activity_pages.cpp and recruit_events.cpp beside it show how.
// The callback isn't called when the server refuses or its answer can't be read.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/activity/data_activity.h"
#include "game/items/award.h"
#include "game/slg/slg_records.h"
#include "host/net/records.h"

struct RankReply;

template <class Reply> using OnActivityReply = std::function<void(const Reply& reply)>;

struct ActivityAwardReply {
  Ref<Award> award;
};
using OnActivityAward = OnActivityReply<ActivityAwardReply>;

// Something of an activity: mostly the row that describes it.
struct ActivityChoice {
  std::int64_t activityId = 0;
  std::int64_t id = 0;
};

// ---- Tasks ----

struct ActivityTaskRewardRequest {
  static constexpr auto kMessage = "Protocol2102";
  using Reply = ActivityAwardReply;
  std::int64_t actId = 0;
  std::optional<std::int64_t> id;  // one task ...
  std::optional<bool> allClaim;    // ... or all that are finished
};
// With notEvent, closing the pop-up posts no e_event_activity_reward_update.
void RequestGetReward(const ActivityTaskRewardRequest& request, const OnActivityAward& callback = {},
                      bool notEvent = false);

struct SevenTaskBuyRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2107";
  using Reply = ActivityAwardReply;
};
// For diamonds: the server sends what is left.
void RequestSevenTaskBuy(const SevenTaskBuyRequest& request, const OnActivityAward& callback = {});

struct SevenTaskProgressRequest {
  static constexpr auto kMessage = "Protocol2108";
  using Reply = ActivityAwardReply;
  std::int64_t actId = 0;
  std::int64_t id = 0;  // row of ct_activity_seven_days_score; marked as claimed
};
void RequestSevenTaskProgressRrward(const SevenTaskProgressRequest& request, const OnActivityAward& callback = {});

struct LoopRoundRewardRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2135";
  using Reply = ActivityAwardReply;
};
void RequestLoopRoundReward(const LoopRoundRewardRequest& request, const OnActivityAward& callback = {});

// ---- Signing in ----

struct SupplySignRequest {
  static constexpr auto kMessage = "Protocol2104";
  using Reply = ActivityAwardReply;
  std::int64_t activityId = 0;
  int day = 0;
};
void RequestSupplySign(const SupplySignRequest& request, const OnActivityAward& callback = {});  // for a missed day

struct SignHeroRequest {
  static constexpr auto kMessage = "Protocol2105";
  using Reply = EmptyReply;
  std::int64_t activityId = 0;
  std::int64_t modelId = 0;  // the hero whose fragments the days will give
};
void RequestDailySignChangeHero(const SignHeroRequest& request, const std::function<void()>& callback = {});

struct AccSignRewardRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2106";
  using Reply = ActivityAwardReply;
};
void RequestAccSignRewrad(const AccSignRewardRequest& request, const OnActivityAward& callback = {});

// ---- Gifts and shops ----

struct ValuePackFreeRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2103";
  using Reply = ActivityAwardReply;
};
void RequestValuePackFreeData(const ValuePackFreeRequest& request, const OnActivityAward& callback = {});

struct ActivityShopBuyRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2117";
  using Reply = ActivityAwardReply;
  std::int64_t count = 1;
};
void RequestActivityShopBuy(const ActivityShopBuyRequest& request, const OnActivityAward& callback = {});

struct OptionalGiftRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2119";
  using Reply = EmptyReply;
  std::map<int, std::int64_t> optionalIds;  // its content, by slot
};
void RequestActivityOptionalGift(const OptionalGiftRequest& request, const std::function<void()>& callback = {});

struct ActivityChangeHeroRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2113";
  using Reply = EmptyReply;
};
void RequestActivityChangeHero(const ActivityChangeHeroRequest& request, const std::function<void()>& callback = {});

// Trades in an order of the partner's shop.
struct OrderExchangeRequest {
  static constexpr auto kMessage = "Protocol2123";
  using Reply = ActivityAwardReply;
  std::int64_t actId = 0;
  std::string orderId;
};
void RequestActivityExchange(const OrderExchangeRequest& request, const OnActivityAward& callback = {});

// ---- Recruitment events ----

struct SSLoginRewardRequest {
  static constexpr auto kMessage = "Protocol2110";
  using Reply = ActivityAwardReply;
  std::int64_t activityId = 0;
  int days = 0;
};
struct SSTaskRewardRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2111";
  using Reply = ActivityAwardReply;
};
struct SSGiftRewardRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2112";
  using Reply = ActivityAwardReply;
};
struct SSProgressRewardRequest : ActivityChoice {
  static constexpr auto kMessage = "Protocol2115";
  using Reply = ActivityAwardReply;
};
void RequestActivitySSLoginReward(const SSLoginRewardRequest& request, const OnActivityAward& callback = {});
void RequestActivitySSTaskReward(const SSTaskRewardRequest& request, const OnActivityAward& callback = {});
void RequestActivitySSGiftReward(const SSGiftRewardRequest& request, const OnActivityAward& callback = {});
void RequestActivitySSProgressReward(const SSProgressRewardRequest& request, const OnActivityAward& callback = {});

struct SSRecruitRequest {
  static constexpr auto kMessage = "Protocol2114";
  using Reply = ActivityAwardReply;
  std::int64_t activityId = 0;
  int recruitType = 0;  // 0 one draw, 1 ten
};
void RequestActivitySSRecruit(const SSRecruitRequest& request, const OnActivityAward& callback = {});  // no pop-up

// A drawn hero whom the player already has becomes fragments instead.
void RequestSRecruitStart(const RecruitRequest& request, const OnActivityReply<RecruitReply>& callback = {});

struct SRecruitRewardReply {
  Ref<Award> award;
  Ref<SRecruitRecord> recruit;
};
struct SRecruitRewardRequest {
  static constexpr auto kMessage = "Protocol3506";
  using Reply = SRecruitRewardReply;
  int recruitId = 0;    // the pool
  std::int64_t id = 0;  // row of ct_hero_recruit_sp_progress
};
void RequestSReceuitReward(const SRecruitRewardRequest& request, const std::function<void()>& callback = {});

struct SRecruitHeroRequest {
  static constexpr auto kMessage = "Protocol3507";
  using Reply = EmptyReply;
  int recruitId = 0;
  std::int64_t heroModelId = 0;  // the hero of the event
};
void RequestSReceuitHero(const SRecruitHeroRequest& request, const std::function<void()>& callback = {});

// Has the server send the rewards of an event that has ended.
struct ActivityOverRequest {
  static constexpr auto kMessage = "Protocol2109";
  using Reply = EmptyReply;
  std::int64_t activityId = 0;
};
void RequestActivityOverSendReward(const ActivityOverRequest& request, const std::function<void()>& callback = {});

// ---- Draws and boards ----

struct TurnTableRewardRequest {
  static constexpr auto kMessage = "Protocol2118";
  using Reply = EmptyReply;
  std::int64_t activityId = 0;
  std::map<std::int64_t, int> optionalSelect;  // the choice, from 0, by slot of the wheel
};
void RequestTurnTableChangeReward(const TurnTableRewardRequest& request, const std::function<void()>& callback = {});

struct WishReply {
  Ref<Award> award;
  Ref<WishPoolRecord> wishPool;
};
struct WishRequest {
  static constexpr auto kMessage = "Protocol2120";
  using Reply = WishReply;
  std::int64_t actId = 0;
  std::int64_t count = 1;  // of wishes
};
// For diamonds: the server sends what is left.
void RequestActivityWishReward(const WishRequest& request, const OnActivityReply<WishReply>& callback = {});

struct MonopolyReply {
  std::vector<int> dice;
  int slot = 0;      // where the player stands now
  Ref<Award> award;  // booked by the page, once he has walked there
};
struct MonopolyUsingItemRequest {
  static constexpr auto kMessage = "Protocol2131";
  using Reply = MonopolyReply;
  std::int64_t activityId = 0;
  std::int64_t itemId = 0;
  int steps = 0;  // for dice that roll the number chosen by the player
};
void RequestMonopolyUsingItem(const MonopolyUsingItemRequest& request,
                              const OnActivityReply<MonopolyReply>& callback = {});

// ---- Events of the alliance ----

struct InvadeStartRequest {
  static constexpr auto kMessage = "Protocol2132";
  using Reply = EmptyReply;
  std::int64_t actId = 0;
  int time = 0;  // the hour of this UTC day; 0: now
  int difficulty = 0;
};
struct SLGCorpsStartRequest {
  static constexpr auto kMessage = "Protocol2134";
  using Reply = EmptyReply;
  std::int64_t actId = 0;
  int time = 0;  // likewise
  int difficulty = 0;
};
struct SLGReservationRequest {
  static constexpr auto kMessage = "Protocol2133";
  using Reply = EmptyReply;
  std::int64_t activityId = 0;
};
void RequestInvadeStart(const InvadeStartRequest& request, const std::function<void()>& callback = {});
void RequestSLGCorpsStart(const SLGCorpsStartRequest& request, const std::function<void()>& callback = {});
void RequestSLGCorpsStartReservation(const SLGReservationRequest& request, const std::function<void()>& callback = {});

// A building of the capital.
struct CapitalStrongholdRecord {
  std::int64_t unitId = 0;  // on the map
  std::int64_t cfgId = 0;   // row of ct_slg_map_building
  int level = 0;
  bool isOccupied = false;
  Ref<AllianceSimpleRecord> alliance;
  TilePoint point;
  std::optional<ServerTiming> markTiming;  // of the war that was declared on it
};
struct CapitalBuildListReply {
  std::vector<Ref<CapitalStrongholdRecord>> points1, points2;  // held by the alliance, and open to it
  Ref<CapitalStrongholdRecord> markBuilding;                   // the one on which it has declared war
};
struct CapitalBuildListRequest {
  static constexpr auto kMessage = "Protocol2136";
  using Reply = CapitalBuildListReply;
};
void RequestGetCapitalBuildList(const OnActivityReply<CapitalBuildListReply>& callback = {});

// ---- Rankings, the calendar, and battles that needn't be fought ----

struct ActivityRankRequest {
  static constexpr auto kMessage = "Protocol2116";
  using Reply = RankReply;
  std::int64_t actId = 0;
  int rankRange = 1;            // 1 the player's server, 2 all
  std::optional<int> rankType;  // 1 players, 2 alliances, where both are ranked
};
void RequestActivityRank(const ActivityRankRequest& request, const OnActivityReply<RankReply>& callback = {});

struct ActivityCalendarEntry {
  std::int64_t activityId = 0;
  std::int64_t startAt = 0;  // ms
};
struct ActivityCalendarReply {
  std::vector<ActivityCalendarEntry> actCalendar;
};
struct ActivityCalendarRequest {
  static constexpr auto kMessage = "Protocol2130";
  using Reply = ActivityCalendarReply;
};
void RequestActivityCalendar(const OnActivityReply<ActivityCalendarReply>& callback = {});

// Wins a level at once: a privilege of VIPs.
struct VipMopReply {
  Ref<Award> winAward;
};
struct VipMopRequest {
  static constexpr auto kMessage = "Protocol1516";
  using Reply = VipMopReply;
  int pveType = 0;  // of BattlePveType: GVE, an alliance rally, or WarLord
  std::int64_t passId = 0;
  std::optional<std::int64_t> rallyId;
};
void RequestVipMop(const VipMopRequest& request, const OnActivityReply<VipMopReply>& callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

struct ConvertRedRequest {
  static constexpr auto kMessage = "Protocol2121";
  using Reply = EmptyReply;
  std::int64_t activityId = 0;
  bool redPoint = false;  // whether affordable goods shall show one
};
void RequestActivityConvertRed(const ConvertRedRequest& request, const std::function<void()>& callback = {});

struct WishDiamondReply {
  Ref<WishPoolRecord> wishPool;
};
struct WishDiamondRequest {
  static constexpr auto kMessage = "Protocol2122";
  using Reply = WishDiamondReply;
  std::int64_t activityId = 0;
};
void RequestActivityWishDiamond(const WishDiamondRequest& request,
                                const OnActivityReply<WishDiamondReply>& callback = {});
