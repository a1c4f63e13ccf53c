/*
 * Holds the arena's state in gHeroArenaData and carries out the requests that change it. A reply
 * is stored there before the caller's callback runs, so the callback can read the new state; the
 * last period's ranking isn't stored but handed straight to the callback. A fight goes through
 * refreshing the rivals, challenging one and starting, after which the battle loader's hooks send
 * the outcome and open the result window.
 */
#include "game/arena/data_hero_arena.h"

#include <algorithm>
#include <utility>

#include "game/arena/hero_arena_messages.h"
#include "game/arena/windows/window_465_hero_arena_select_rival.h"
#include "game/arena/windows/window_471_hero_arena_battle_result.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/common/while_here.h"
#include "game/heroes/data_embattle.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/player/func_unlock.h"
#include "game/shop/windows/window_216_buy_special_item.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/place.h"
#include "host/scene.h"
#include "host/ui/window.h"

HeroArenaData gHeroArenaData;

namespace {

bool IsShown(int window) { return WindowManager.GetCurrentWindowManager().IsWindowShow(window); }

// A row counts when rewardScore has reached its score and its id isn't among the claimed ones.
// With a rewardScore of 50 and rows at 30 and 60, only the row at 30 can count, and it stops doing
// so once claimed. The flag is a stored result, so this has to run again whenever either input
// changes.
void CheckIsHasScoreReward() {
  const HeroArenaSelf& self = gHeroArenaData.selfInfo;
  gHeroArenaData.isHasScoreReward =
      std::ranges::any_of(TD.getTable("ct_wrestle_score_reward").m_rows, [&](const auto& row) {
        return self.rewardScore >= row->intValue("score") && !Holds(self.rewardClaimed, row->intValue("id"));
      });
}

void StoreArena(HeroArenaReply&& reply) {
  gHeroArenaData.groupInfo = std::move(reply.group);
  HeroArenaSelf& self = gHeroArenaData.selfInfo;
  // Saved before the record is replaced below, to notice afterwards that the count has changed.
  const int bought = self.challengeBought;
  self = std::move(reply.player);
  // These come beside the player's record in the reply, so they are set after the move, which
  // would otherwise overwrite them.
  self.hasLast = reply.hasLast;
  self.selfRank = reply.selfRank;
  // The red point and the spending of a challenge work on this copy, not on the one in selfInfo.
  gHeroArenaData.challengeFree = self.challengeFree;
  const auto& zones = gHeroArenaData.groupInfo.server;
  const auto own = std::ranges::find_if(zones, [&](const HeroArenaZone& zone) {
    return self.player && zone.serverId == self.player->serverId;
  });
  if (own != zones.end()) {
    // The zones come best first, so the position gives the rank: the third zone has index 2 and
    // rank 3. If no zone matches, or the reply has no player, this is skipped.
    self.serverRank = static_cast<int>(own - zones.begin()) + 1;
    self.serverScore = own->score;
  }
  CheckIsHasScoreReward();
  PostEvent(EVENT_TYPE::e_event_type_hero_arena_red_point_update);
  // On a new day tickets cost less again.
  if (self.challengeBought != bought && IsShown(BuySpecialItemParam::kWindow)) OpenBuyChallengeWindow();
}

// Given to the purchase window as its callback. Tickets and diamonds are booked only once the
// server has answered.
void BuyChallenges(int count, std::int64_t diamonds) {
  RequestHeroArenaBuyChallenge(count, [=] {
    constexpr int kNew = 2;
    ModifyItemNum(Hero_Arena_ItemId, count);
    Pay({.diamonds = static_cast<double>(diamonds)});
    ShowReward(MakeRef(Award{.items = {{Hero_Arena_ItemId, count, kNew}}}));
  });
}

// False when the reply brings no battle, and when another scene is loading already.
bool LoadFight(const HeroArenaStartReply& reply) {
  if (reply.battleJson.battleBinPath.empty()) return false;
  BattleLoading loading{.battleMode = BattleMode::PVP, .battleType = BattlePvpType::Arena, .levelName = "hero_arena"};
  // Copies only the BattleStartReply part, without the arena's battleId;
  // RequestHeroArenaStartFight keeps that in gHeroArenaData.
  loading.reply = MakeRef<BattleStartReply>(reply);
  loading.load = LoadArenaBattleData;
  loading.finish = [](const BattleOutcome& outcome, std::function<void()> answered) {
    // One star is enough for a win. `answered` is passed on as the callback, so battleResult and
    // battleAward are set before it runs.
    RequestHeroArenaEndFight(outcome.starNum > 0, std::move(answered));
  };
  loading.showResult = [](const BattleOutcome&) { OpenWindow(HeroArenaResultParam()); };
  loading.back = {.event = EVENT_TYPE::e_event_type_hero_arena_battle_back};
  return LoadBattle(std::move(loading));
}

}  // namespace

// This also empties battleId, after which RequestHeroArenaEndFight sends nothing.
void ClearHeroArenaData() { gHeroArenaData = HeroArenaData(); }

bool IsShowHeroArenaRedPoint() {
  return IsFuncOpen(FUNC_UNLOCK_TYPE::heroArena) &&
         (gHeroArenaData.challengeFree > 0 || gHeroArenaData.isHasScoreReward ||
          gHeroArenaData.notReadDefendReport > 0);
}

// ---- Windows ----

void OpenHeroArenaWindow(bool isContinueChallenge) {
  // An open window repaints itself, and stays below any that the player has opened since.
  if (!IsShown(kHeroArenaWindow)) {
    OpenWindow(kHeroArenaWindow);
    OpenWindow(ResourceBarParam{.skinName = "arena", .isForceNotFlipX = true, .frontWindowId = kHeroArenaWindow});
  }
  if (isContinueChallenge) OpenWindow(HeroArenaRivalsView::kWindow);
}

void RequestOpenHeroArenaWindow(std::function<void()> callback) {
  // From something above it: the player wants to see it again.
  const bool isJump = IsShown(kHeroArenaWindow);
  // isJump is taken before sending, so it tells whether the arena was open when the player asked,
  // not when the reply arrives. Closing the window first matters because OpenHeroArenaWindow
  // leaves one that is already shown where it is.
  RequestHeroArenaData(WhileHere([callback = std::move(callback), isJump] {
    // Not by GoBack, which would hand back the look of the bar that the window above it has.
    if (isJump) WindowManager.GetCurrentWindowManager().CloseWindow(kHeroArenaWindow);
    OpenHeroArenaWindow();
    if (callback) callback();
    if (!gEmbattleData.isRequestHeroArenaFormation) RequestArenaList();
  }));
}

void OpenBuyChallengeWindow() {
  constexpr int kMostBought = 2;
  if (IsUnderWay(HeroArenaBuyRequest{})) return;  // the next one may cost more
  auto& config = TD.getTable("ct_wrestle_config");
  BuySpecialItemParam param;
  param.title = tr("loc_commander_battle_buy_times");
  param.itemId = Hero_Arena_ItemId;
  param.hasBuyNum = gHeroArenaData.selfInfo.challengeBought;
  param.maxBuyNum = config.row(kMostBought)->int32Value("value");
  // The position in the list matters, so a text such as "10,x,30" gives 10, 0, 30; leaving out the
  // middle one would move 30 to an earlier purchase.
  for (const std::string& price : split(config.row(HeroArenaCfg::kChallengePrices)->strValue("value"), ",")) {
    param.buyCostRes.push_back(ToWholeNumber(price).value_or(0));  // an unreadable one keeps its place
  }
  param.callback = BuyChallenges;
  OpenWindow(std::move(param));
}

// ---- Requests ----

void RequestHeroArenaData(std::function<void()> callback) {
  SendRequestQuietly(HeroArenaRequest{}, [callback = std::move(callback)](HeroArenaReply& reply) {
    StoreArena(std::move(reply));
    if (callback) callback();
  });
}

void RequestHeroArenaLastRank(std::function<void(const HeroArenaLastRankReply&)> callback) {
  SendRequestQuietly(HeroArenaLastRankRequest{}, [callback = std::move(callback)](const HeroArenaLastRankReply& reply) {
    if (callback) callback(reply);
  });
}

void RequestHeroArenaBuyChallenge(int count, std::function<void()> callback) {
  SendRequestQuietly(HeroArenaBuyRequest{count}, [count, callback = std::move(callback)](const EmptyReply&) {
    // Counted here so that the purchase window, when next opened, starts from the new number
    // without fetching the arena: 2 bought and a count of 3 make 5.
    gHeroArenaData.selfInfo.challengeBought += count;
    if (callback) callback();
  });
}

void RequestHeroArenaDrawScoreReward(std::int64_t rewardId, std::function<void()> callback) {
  // Taken by pointer to allow for a null reply. Only the award depends on the reply; the claim,
  // the red point and the callback don't.
  const auto onReply = [rewardId, callback = std::move(callback)](const HeroArenaAwardReply* reply) {
    gHeroArenaData.selfInfo.rewardClaimed.push_back(rewardId);  // the server has granted it, readable or not
    // Has to follow the push_back, or the row just claimed would still count as open.
    CheckIsHasScoreReward();
    PostEvent(EVENT_TYPE::e_event_type_hero_arena_red_point_update);
    if (reply && reply->award && reply->award->HasGoods()) {
      const Ref<Award> award = reply->award;
      HandleRewardData(award);
      ShowReward(award);
    }
    if (callback) callback();
  };
  SendRequestQuietly(HeroArenaScoreRewardRequest{rewardId}, onReply);
}

void RequestHeroArenaReportList(std::function<void()> callback) {
  SendRequestQuietly(HeroArenaReportsRequest{}, [callback = std::move(callback)](HeroArenaReportsReply& reply) {
    gHeroArenaData.reportList = std::move(reply.report);
    if (callback) callback();
    gHeroArenaData.notReadDefendReport = 0;
    // Posted after the count is zeroed, so that listeners find no unread reports.
    PostEvent(EVENT_TYPE::e_event_type_hero_arena_red_point_update);
  });
}

// ---- A challenge ----

void RequestHeroArenaRefreshRival(std::function<void()> callback) {
  SendRequestQuietly(HeroArenaRivalsRequest{}, [callback = std::move(callback)](HeroArenaRivalsReply& reply) {
    gHeroArenaData.rivalInfo = std::move(reply.opponent);
    if (callback) callback();
  });
}

void RequestHeroArenaChallengeRival(int id, const Ref<HeroArenaEntry>& rivalData, std::function<void()> callback) {
  const auto onReply = [id, rivalData, callback = std::move(callback)](HeroArenaChallengeReply& reply) {
    // The entry is shared with rivalInfo, so the new power appears in the list of rivals as well.
    if (rivalData->player) rivalData->player->power = reply.defender.power;
    gHeroArenaData.rivalData = {id, rivalData, std::move(reply.defender.heroes)};
    if (gHeroArenaData.challengeFree > 0) {  // else a ticket was spent, and the server updates the bag
      // The check above keeps this from going below 0: the last free challenge takes it from 1 to
      // 0, and later ones leave it there.
      --gHeroArenaData.challengeFree;
      PostEvent(EVENT_TYPE::e_event_type_hero_arena_free_challenge_times_update);
    }
    if (callback) callback();
  };
  SendRequestQuietly(HeroArenaChallengeRequest{id}, onReply);
}

void RequestHeroArenaStartFight(int id, std::function<void()> callback) {
  constexpr int kOpponentsWindow = 469;
  HeroArenaStartRequest request;
  request.id = id;
  SendRequestQuietly(request, [callback = std::move(callback)](const HeroArenaStartReply* reply) {
    // If no battle begins to load, battleId stays as it was, and the callback doesn't run.
    if (!reply || !LoadFight(*reply)) return;
    gHeroArenaData.battleId = reply->battleId;
    const host::PlaceScope onTheWay({});
    // Opened on the loading scene's own window manager, since LoadFight has just started the
    // change of scene.
    SceneManager.GetLoadingScene()->GetWindowManager().OpenWindow(kOpponentsWindow);
    if (callback) callback();
  });
}

void RequestHeroArenaEndFight(bool win, std::function<void()> callback) {
  constexpr int kWon = 3;
  if (!gHeroArenaData.battleId) return;
  // The stars earned in battle aren't sent: a win with a single star is reported as 3, a defeat as
  // 0.
  const HeroArenaFinishRequest request{*gHeroArenaData.battleId, win ? kWon : 0};
  SendRequestQuietly(request, [win, callback = std::move(callback)](const HeroArenaAwardReply& reply) {
    gHeroArenaData.battleResult = win;
    // An empty award stands in for a missing one, so battleAward isn't null once a fight has been
    // answered.
    gHeroArenaData.battleAward = reply.award ? reply.award : MakeRef<Award>();
    HandleRewardData(reply.award);
    if (callback) callback();
  });
}
