/*
 * Opens the season's windows and sends its requests, with gBattleData as the state they share.
 * Replies store the season and the claimed rewards there, while pushes leave flags that the
 * opening functions take with std::exchange, so that each shows its window once. OpenPvpUI fetches
 * the season before it opens anything. Battles are started only by way of the formation window.
 */
#include "game/season/data_season.h"

#include <algorithm>
#include <utility>

#include "game/activity/data_activity.h"
#include "game/battle/data_battle.h"
#include "game/battle/formation_start.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/while_here.h"
#include "game/heroes/hero_camp.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/items/award.h"
#include "game/player/func_unlock.h"
#include "game/player/profile.h"
#include "game/season/season_messages.h"
#include "game/season/windows/window_603_pvp_battle_report.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/ui/window.h"

// With 5 attacks from the military rank, 2 from the VIP level and 3 made, 4 are left. A badge
// without a rank counts as 0, and the result isn't clamped, so test it with > 0.
double GetPvpRemainTimes(const PvpSeasonRecord& season) {
  const auto rank = GetPlayerRankData(DataPlayer.GetBadge()).row;
  return static_cast<double>(rank ? rank->intValue("pvp_times") : 0) +
         GetVipBuffValue(0, ENUM_BUFFER_TYPE::BUFFER_TYPE_PVP_TIMES, GetVipLevel()) - season.attacked;
}

bool IsShowPVPRedPoint() {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::pvp)) return false;
  // Without a season the answer is false for now. The request's reply stores the season and then
  // posts an event, so that listeners can ask again.
  if (!gBattleData.pvpSeasonInfo) {
    RequestPvpSeasonInfo([] { PostEvent(EVENT_TYPE::e_event_type_expedition_wipe_success); });
    return false;
  }
  const PvpSeasonRecord& season = *gBattleData.pvpSeasonInfo;
  if (GetPvpRemainTimes(season) > 0) return true;
  return std::ranges::any_of(
      TD.getTable("ct_seasons_active_reward").rowsInt("season_id", season.GetSeason()), [&](const auto& reward) {
        // A reward without a state counts as unclaimed. With 12 stars, an unclaimed reward at 10
        // lights the point, while one at 15 does not.
        const auto state = gBattleData.pvpRewardState.find(reward->intValue("id"));
        return season.active >= reward->intValue("star") &&
               (state == gBattleData.pvpRewardState.end() || state->second != kPvpRewardClaimed);
      });
}

int GetCurrentSeason() { return gBattleData.pvpSeasonInfo ? gBattleData.pvpSeasonInfo->GetSeason() : 1; }

// ---- Windows ----

void OpenPvpUI(std::function<void()> callback) {
  constexpr int kSeasonResult = 607;
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::pvp, true)) return;
  RequestPvpSeasonInfo(WhileHere([callback = std::move(callback)] {
    OpenWindow(kPvpSeasonWindow);
    OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = kPvpSeasonWindow});
    // Taken only after the season's window is open, so the result opens after it. The exchange
    // clears the flag, and the next opening goes without it.
    if (std::exchange(gBattleData.pvpSeasonResult, false)) OpenWindow(kSeasonResult);
    if (callback) callback();
  }));
}

void OpenPvpBattleReportUI(int selectTabIndex) {
  RequestPvpBattleReportList([=](const auto& reports) { OpenWindow(PvpBattleReportParam{reports, selectTabIndex}); });
}

void OpenPvpAttactedListUI(const std::function<void()>& yieldBack) {
  // While the player is guided, yieldBack does not run either.
  if (DataPlayer.IsInGuideStatus()) return;
  OpenWindow(PvpAttackedListParam{gBattleData.pvpAttackedList});
  if (yieldBack) yieldBack();
}

void ShowAttacksAfterLogin() {
  // The guide is tested first, so the flag survives and a later call can still show the attacks.
  if (DataPlayer.IsInGuideStatus() || !std::exchange(gBattleData.showPvpAttackedListUI, false)) return;
  OpenPvpAttactedListUI();
}

void OpenPvpTierChangeUI() {
  constexpr int kTierChange = 606;
  if (DataPlayer.IsInGuideStatus()) return;
  // The flag is cleared even if the earlier tier is missing or 0, in which case no window opens.
  if (std::exchange(gBattleData.pvpIsTier, false) && gBattleData.pvpFromTier.value_or(0) != 0) OpenWindow(kTierChange);
}

// ---- Requests ----

void RequestPvpSeasonInfo(std::function<void()> callback) {
  SendRequest(PvpSeasonRequest{}, [callback = std::move(callback)](const PvpSeasonReply* reply) {
    // A reply without a season changes nothing, and the callback does not run, so callers can't
    // count on it.
    if (!reply || !reply->season) return;
    gBattleData.pvpSeasonInfo = reply->season;
    // Only adds claimed rewards. States already stored for others stay as they are.
    for (const std::int64_t reward : reply->season->claimed) gBattleData.pvpRewardState[reward] = kPvpRewardClaimed;
    if (callback) callback();
  });
}

void RequestPvpBeginMatch(std::int64_t fightBackId, std::function<void()> callback) {
  OpenFormationToFight(
      {}, [] { return CheckHeroCampHaveAttackHero(true); },
      [=] { RequestPvpStartBattle({.fightBackId = fightBackId}, callback); });
}

void RequestPidBattleStartFight(std::function<void()> callback) {
  OpenFormationToFight(
      {.showWoundState = false}, [] { return CheckHeroCampHaveAttackHero(); },
      [callback = std::move(callback)] { RequestBeatSelfStartBattle(callback); }, false);
}

void RequestPvpReward(std::int64_t cfgId, std::function<void()> callback) {
  SendRequest(PvpRewardRequest{cfgId}, [callback = std::move(callback)](const PvpRewardReply* reply) {
    // Without an award nothing is shown or handled, and the callback is skipped.
    if (!reply || !reply->award) return;
    const Ref<Award> award = reply->award;
    ShowReward(award);
    HandleRewardData(award);
    if (callback) callback();
  });
}

void RequestPvpBattleReportList(std::function<void(const std::vector<Ref<PvpBattleRecord>>&)> callback) {
  SendRequest(PvpReportsRequest{}, [callback = std::move(callback)](const PvpReportsReply& reply) {
    // Called without a check, unlike the other callbacks here, so it must hold a function.
    callback(reply.record);
  });
}

void RequestPvpRemoveShield(std::function<void()> callback) {
  SendRequest(PvpShieldRequest{}, [callback = std::move(callback)] {
    // The reply carries no season, so the stored one is changed here, where 0 means no shield.
    if (gBattleData.pvpSeasonInfo) gBattleData.pvpSeasonInfo->protectEndTime = 0;
    if (callback) callback();
  });
}
