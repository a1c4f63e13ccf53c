// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include <boost/mp11.hpp>

#include "game/activity/activity_messages.h"
#include "game/activity/activity_pages.h"
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/windows/window_1004_monopoly_dice.h"
#include "game/activity/windows/window_1005_invade_difficulty.h"
#include "game/activity/windows/window_1052_common_hero_sure.h"
#include "game/activity/windows/window_1055_daily_optional_hero.h"
#include "game/activity/windows/window_1101_activity_boss_score.h"
#include "game/activity/windows/window_1104_vip_up.h"
#include "game/activity/windows/window_1124_act_optiona.h"
#include "game/activity/windows/window_931_first_pay_activity.h"
#include "game/activity/windows/window_966_activity_loop_rank.h"
#include "game/activity/windows/window_987_vip_contact.h"
#include "game/corps/data_corps.h"
#include "game/player/player_records_description.h"
#include "game/rank/data_rank.h"
#include "game/task/data_task.h"
#include "game/top_pvp/top_arena_records.h"
#include "host/net/describe_record.h"

// ---- Details by kind ----

DESCRIBE_RECORD(ClaimedRecord, (), (claimed))
DESCRIBE_RECORD(ProgressRecord, (ClaimedRecord), (progress))
DESCRIBE_RECORD(ScoreRecord, (ClaimedRecord), (score))
DESCRIBE_RECORD(TaskListRecord, (), (tasks))
DESCRIBE_RECORD(BoughtGift, (), (id, buyCount))

DESCRIBE_RECORD(FirstRechargeGoods, (), (id, time, claimedDay))
DESCRIBE_RECORD(FirstRechargeRecord, (), (detail))
DESCRIBE_RECORD(RechargeSumRecord, (), (addPrice, claimedId))
DESCRIBE_RECORD(DiamondGoods, (), (id, firstRecharge))
DESCRIBE_RECORD(DiamondMallRecord, (), (goods))
DESCRIBE_RECORD(SuperGiftRecord, (), (detail, score, scoreId))
DESCRIBE_RECORD(LimitGiftRecord, (), (gifts))
DESCRIBE_RECORD(OptionalGift, (), (optionalIds, buyCount))
DESCRIBE_RECORD(OptionalGiftRecord, (), (details, score, scoreId))
DESCRIBE_RECORD(MonthCardEntry, (), (cardId, isShow, expireTime, claimed))
DESCRIBE_RECORD(MonthCardRecord, (), (detail))
DESCRIBE_RECORD(VipRecord, (), (level, todayAward))
DESCRIBE_RECORD(TokenCoupon, (), (id))
DESCRIBE_RECORD(TokenMallRecord, (), (card))
DESCRIBE_RECORD(ZeroBuyRecord, (), (buyIds))
DESCRIBE_RECORD(DailyPayGift, (), (id))
DESCRIBE_RECORD(BuyoutRecord, (), (gifts))
DESCRIBE_RECORD(DailyOptionHeroRecord, (), (todayRecharge, selectId))
DESCRIBE_RECORD(ExchangeShopRecord, (), (exchangeGoods, redPoint))

DESCRIBE_RECORD(SevenLoginRecord, (), (stage, currentDay, days))
DESCRIBE_RECORD(DailySignDetail, (), (currentDay, days, revertCount, accId, modelId, isSureModelId))
DESCRIBE_RECORD(DailySignRecord, (), (detail))
DESCRIBE_RECORD(AccLoginRecord, (), (claimMap, loginDay))
DESCRIBE_RECORD(SevenDaysRecord, (ClaimedRecord), (totalScore, currentDay, tasks))
DESCRIBE_RECORD(GrowthRecord, (ClaimedRecord), (recharge))
DESCRIBE_RECORD(DailyCycleRecord, (), (tasks, historyMaxPower))
DESCRIBE_RECORD(SurpriseTask, (), (completedTimes, claimedTimes))
DESCRIBE_RECORD(DoubleSurpriseRecord, (), (tasks))
DESCRIBE_RECORD(AllianceTreasureRecord, (ClaimedRecord), (allianceProgress, mineProgress))
DESCRIBE_RECORD(BattlePassAwards, (), (paid, freeAwardId, paidAwardId))
DESCRIBE_RECORD(BattlePassRecord, (BattlePassAwards), (level, tasks))
DESCRIBE_RECORD(BattlePassBoxRecord, (BattlePassAwards), (score, boxScore, dailyTasks, targetTasks))
DESCRIBE_RECORD(BingoRecord, (), (totalScore, claimed))
DESCRIBE_RECORD(CommunityRecord, (), (channelDetails, awardDetails))
DESCRIBE_RECORD(BindRecord, (), (isBind, awarded))
DESCRIBE_RECORD(TurntableRecord, (ClaimedRecord), (optionalSelect, totalTimes, freeTimes))
DESCRIBE_RECORD(WishPoolRecord, (), (wishTimes, diamond))
DESCRIBE_RECORD(HolidayWheel, (), (optionalSelect))
DESCRIBE_RECORD(HolidayTurntableRecord, (ScoreRecord), (details))
DESCRIBE_RECORD(SSLoginRecord, (), (days, claimed))
DESCRIBE_RECORD(SSTaskRecord, (ClaimedRecord), (value))
DESCRIBE_RECORD(SSGiftRecord, (), (login, task, gifts, recruit))
DESCRIBE_RECORD(SSSShopRecord, (), (shopId, buyInfo))
DESCRIBE_RECORD(SSSGiftRecord, (), (recruit, rank, taskHeroModelId, task, shopInfo, gifts))

DESCRIBE_RECORD(BossChallengeRecord, (), (heroModelId, score))
DESCRIBE_RECORD(SLGKvkRecord, (), (stage, matched))
DESCRIBE_RECORD(ResourceWarSetting, (), (difficulty))
DESCRIBE_RECORD(ResourceWarRecord, (ClaimedRecord), (state, setting, maxDifficulty, memberCount, appoints, timing))

// ---- Activities ----

DESCRIBE_RECORD(RechargeActivityDetails, (),
                (firstRecharge, dailyRecharge, accRecharge, diamondMall, superGift, limitGift, optionalGift, monthCard,
                 vip, tokenMall, zeroBuy, buyout, dailyOptionHero, exchangeShop))
DESCRIBE_RECORD(RewardActivityDetails, (),
                (login, circleSign, accLogin, accLogin2, sevenDays, growth, limitRecruit, mainCityLv, dailyCycle,
                 doubleSurprise, allianceTreasure, battlePass, battlePassBox, bingo, community, bind, turntable,
                 holidayTurntable, ssGift, sssGift, rich, wishPool))
DESCRIBE_RECORD(BattleActivityDetails, (),
                (bossChallenge, slgKvk, mapResWar, slgInvasion, scrumWar, tableWar, capitalWar, frontScramble, mapBoss1,
                 mapBoss2, topArena))
DESCRIBE_RECORD(ActivityRecord, (RechargeActivityDetails, RewardActivityDetails, BattleActivityDetails),
                (activityId, startAt, duration))

void TakeDetails(const ActivityRecord& details, ActivityRecord& held) {
  namespace describe = boost::describe;
  // Every member that DESCRIBE_RECORD named for ActivityRecord and its three base records is
  // visited in turn. Without mod_inherited the loop would see only activityId, startAt and
  // duration, since every kind of detail, such as vip or ssGift, sits in a base. A field left out
  // of those descriptions still compiles but is never taken over here. The list of members is
  // fixed at compile time, and the lambda is instantiated once for each of them, so each field
  // type must have a default constructor, a comparison and an assignment.
  boost::mp11::mp_for_each<
      describe::describe_members<ActivityRecord, describe::mod_any_access | describe::mod_inherited>>([&](auto member) {
    // A reference avoids copying whole details just to compare them. Because of it decltype(value)
    // is a const reference type, which is why the next line strips const and reference before it
    // builds a default value of the field's own type.
    const auto& value = details.*member.pointer;
    // A field that equals its default counts as not sent, so what is held stays. For example, if
    // details carries activityId 12 and a vip record and nothing else, held gets these two and
    // keeps its monthCard, startAt and duration. A field that was sent replaces the held one as a
    // whole; lists inside it are not merged. It also follows that a field cannot be set back to
    // its default this way: a startAt of 0 in details leaves the held startAt as it was.
    if (value != std::remove_cvref_t<decltype(value)>()) held.*member.pointer = value;
  });
}

// ---- Messages ----

DESCRIBE_RECORD(ActivityListReply, (), (activities))
DESCRIBE_RECORD(ActivityListRequest, (), ())
DESCRIBE_RECORD(ActivityDetailReply, (), (activities, award))
DESCRIBE_RECORD(ActivityDetailRequest, (), (activityId))
DESCRIBE_RECORD(ConditionGiftRecord, (), (id, giftId, startAt, duration, maxNum, buyNum))
DESCRIBE_RECORD(ConditionGiftsReply, (), (gifts))
DESCRIBE_RECORD(ConditionGiftsRequest, (), ())
DESCRIBE_RECORD(FaceGiftRecord, (), (id, buyCount, endTime))
DESCRIBE_RECORD(FaceGiftList, (), (superGifts))
DESCRIBE_RECORD(FaceGiftGroup, (), (type, superGift))
DESCRIBE_RECORD(FaceGiftsReply, (), (details))
DESCRIBE_RECORD(FaceGiftsRequest, (), ())
DESCRIBE_RECORD(PaymentPush, (), (award, rechargeType))
DESCRIBE_RECORD(ConditionGiftPush, (), (gift))
DESCRIBE_RECORD(ActivityRedPush, (), (activityId, red))
DESCRIBE_RECORD(SSLogPush, (), (activityId, log))
DESCRIBE_RECORD(RecruitLogPush, (), (id, log))
DESCRIBE_RECORD(VipPush, (), (vip, activityId))
DESCRIBE_RECORD(MoneyPayParam, (), (activityId, rechargeType, goodsId, useToken))
DESCRIBE_RECORD(DebugPayRequest, (MoneyPayParam), ())
DESCRIBE_RECORD(StorePayReply, (), (orderJson, rechargeUrl))
DESCRIBE_RECORD(StorePayRequest, (MoneyPayParam), ())

// ---- What the player does ----

DESCRIBE_RECORD(ActivityAwardReply, (), (award))
DESCRIBE_RECORD(ActivityChoice, (), (activityId, id))
DESCRIBE_RECORD(ActivityTaskRewardRequest, (), (actId, id, allClaim))
DESCRIBE_RECORD(SevenTaskBuyRequest, (ActivityChoice), ())
DESCRIBE_RECORD(SevenTaskProgressRequest, (), (actId, id))
DESCRIBE_RECORD(LoopRoundRewardRequest, (ActivityChoice), ())
DESCRIBE_RECORD(SupplySignRequest, (), (activityId, day))
DESCRIBE_RECORD(SignHeroRequest, (), (activityId, modelId))
DESCRIBE_RECORD(AccSignRewardRequest, (ActivityChoice), ())
DESCRIBE_RECORD(ValuePackFreeRequest, (ActivityChoice), ())
DESCRIBE_RECORD(ActivityShopBuyRequest, (ActivityChoice), (count))
DESCRIBE_RECORD(OptionalGiftRequest, (ActivityChoice), (optionalIds))
DESCRIBE_RECORD(ActivityChangeHeroRequest, (ActivityChoice), ())
DESCRIBE_RECORD(ConvertRedRequest, (), (activityId, redPoint))
DESCRIBE_RECORD(OrderExchangeRequest, (), (actId, orderId))
DESCRIBE_RECORD(SSLoginRewardRequest, (), (activityId, days))
DESCRIBE_RECORD(SSTaskRewardRequest, (ActivityChoice), ())
DESCRIBE_RECORD(SSGiftRewardRequest, (ActivityChoice), ())
DESCRIBE_RECORD(SSProgressRewardRequest, (ActivityChoice), ())
DESCRIBE_RECORD(SSRecruitRequest, (), (activityId, recruitType))
DESCRIBE_RECORD(SRecruitRewardReply, (), (award, recruit))
DESCRIBE_RECORD(SRecruitRewardRequest, (), (recruitId, id))
DESCRIBE_RECORD(SRecruitHeroRequest, (), (recruitId, heroModelId))
DESCRIBE_RECORD(ActivityOverRequest, (), (activityId))
DESCRIBE_RECORD(TurnTableRewardRequest, (), (activityId, optionalSelect))
DESCRIBE_RECORD(WishReply, (), (award, wishPool))
DESCRIBE_RECORD(WishRequest, (), (actId, count))
DESCRIBE_RECORD(WishDiamondReply, (), (wishPool))
DESCRIBE_RECORD(WishDiamondRequest, (), (activityId))
DESCRIBE_RECORD(MonopolyReply, (), (dice, slot, award))
DESCRIBE_RECORD(MonopolyUsingItemRequest, (), (activityId, itemId, steps))
DESCRIBE_RECORD(InvadeStartRequest, (), (actId, time, difficulty))
DESCRIBE_RECORD(SLGCorpsStartRequest, (), (actId, time, difficulty))
DESCRIBE_RECORD(SLGReservationRequest, (), (activityId))
DESCRIBE_RECORD(CapitalStrongholdRecord, (), (unitId, cfgId, level, isOccupied, alliance, point, markTiming))
DESCRIBE_RECORD(CapitalBuildListReply, (), (points1, points2, markBuilding))
DESCRIBE_RECORD(CapitalBuildListRequest, (), ())
DESCRIBE_RECORD(ActivityRankRequest, (), (actId, rankRange, rankType))
DESCRIBE_RECORD(ActivityCalendarEntry, (), (activityId, startAt))
DESCRIBE_RECORD(ActivityCalendarReply, (), (actCalendar))
DESCRIBE_RECORD(ActivityCalendarRequest, (), ())
DESCRIBE_RECORD(VipMopReply, (), (winAward))
DESCRIBE_RECORD(VipMopRequest, (), (pveType, passId, rallyId))

// ---- Windows ----

DESCRIBE_RECORD(ActivityPageParam, (), (activityType, activityId, functionId))
DESCRIBE_RECORD(FirstPayWindowParam, (), (actId, pageIndex))
DESCRIBE_RECORD(ActivityLoopRankParam, (), (actId, rankRange, rankData, actType))
DESCRIBE_RECORD(MonopolyDiceParam, (), (richRollNumbers))
DESCRIBE_RECORD(InvasionParam, (), (actId))
DESCRIBE_RECORD(InvasionTimeParam, (InvasionParam), (difficulty))
DESCRIBE_RECORD(HeroConfirmParam, (), (heroId))
DESCRIBE_RECORD(DailyHeroChoiceParam, (), (actId, heroModelId))
DESCRIBE_RECORD(VipUpParam, (), (vipLv))
DESCRIBE_RECORD(VipContactParam, (), (actId))
DESCRIBE_RECORD(BossScoreParam, (), (actId))
DESCRIBE_RECORD(RewardPoolPreviewParam, (), (actId, optionId))

// ---- Wars and events, also within the alliance's hub ----

DESCRIBE_RECORD(ScrumWarActivityRecord, (), (regionId, state, applied, matchResult, combatant, rank, energy, timing))
DESCRIBE_RECORD(TableWarActivityRecord, (), (stage, remainTimes, applied, matchResult, participant, stateTiming))
DESCRIBE_RECORD(MapBoss1Record, (), (energy, remain, remainAlliBossReward))
DESCRIBE_RECORD(AutoRallyRecord, (), (remainCount))
DESCRIBE_RECORD(MapBossLevel, (), (player, level))
DESCRIBE_RECORD(MapBoss2Record, (), (lvl, totalLvl, historyLvl, claimed, autoRally, levelRecord))
DESCRIBE_RECORD(InvasionMember, (), (player, defeated, score))
DESCRIBE_RECORD(InvasionRecord, (),
                (state, wave, difficulty, maxDifficulty, defeated, waveTime, personalScore, alliScore, timing, claimed,
                 member))
DESCRIBE_RECORD(RewardPackage, (), (pkgId, cap, assigned))
DESCRIBE_RECORD(TitleHolderRecord, (PlayerCardRecord), (startTime))
DESCRIBE_RECORD(CapitalWarRecord, (), (levelTimings, positions, package))
DESCRIBE_RECORD(ContestedFront, (), (cfgId, occupier))
DESCRIBE_RECORD(FrontScrambleRecord, (), (state, stateTiming, score, claimedTask, front, package))
DESCRIBE_RECORD(AvaWarState, (), (state, pointNum, applied, matchResult, isCombatant, value))
DESCRIBE_RECORD(MazeState, (), (state, moveValue, moveLastCd, atkValue, attackCd))
DESCRIBE_RECORD(AllianceActivityRecord, (),
                (id, openTiming, avaWar, alliMaze, tableWar, scrumWar, mapBoss1, mapBoss2, invasion))
