// The rallies' requests, and the way to their map.
#include <memory>
#include <utility>

#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/while_here.h"
#include "game/corps/data_corps.h"
#include "game/gve/gve_messages.h"
#include "game/gve/windows/window_211_battle_army.h"
#include "game/gve/windows/window_732_corps_gve_team_info.h"
#include "game/gve/windows/window_735_rally_map.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/hud/windows/window_900_player_info_hud.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// The requests that are answered with the rally's detail.
template <class Request>
void SendForDetail(const Request& request, std::function<void(const Ref<RallyDetail>& detail)> callback) {
  // The detail is stored before the callback runs, so the callback can already look it up. It may
  // be empty: the store ignores that, but the callback still runs and has to check it.
  SendRequest(request, [callback = std::move(callback)](const RallyDetailReply& reply) {
    const Ref<RallyDetail> detail = reply.rally;
    UpdateOneRallyDetailData(detail);
    if (callback) callback(detail);
  });
}
template <class Request> void SendForDetail(const Request& request, std::function<void()> callback) {
  // Adapts a callback without arguments. The lambda takes a detail, so the call resolves to the
  // overload above rather than to this one again. An empty callback is allowed, as it is tested
  // inside.
  SendForDetail(request, [callback = std::move(callback)](const Ref<RallyDetail>&) {
    if (callback) callback();
  });
}

void SetPointRally(std::int64_t pointId, std::int64_t rallyId) {
  const auto point = GetRallyPointDataByPointId(pointId);
  // The plant may have gone from the store by the time an answer arrives; then there is nothing to
  // mark.
  if (!point) return;
  // The list holds the same object as the map, so GetNotLookedRallyPointData sees the new value at
  // once. The host works from an encoded copy and has to be told separately.
  point->rallyId = rallyId;
  TellRallyPoint(*point);
}

}  // namespace

// ---- Requests ----

void RequestRallyList(std::function<void()> callback) {
  SendRequest(RallyListRequest{}, [callback = std::move(callback)](RallyListReply& reply) {
    // A missing number counts as 0, and with 0 a newly pushed rally isn't added to the unread
    // ones.
    gGVEData.todayRewardRemain = reply.rewardRemain.value_or(0);
    UpdateRallyList(std::move(reply.rally));
    if (callback) callback();
  });
}

void RequestRallyDetailData(std::int64_t rallyId, std::function<void(const Ref<RallyDetail>& detail)> callback) {
  SendForDetail(RallyDetailRequest{rallyId}, std::move(callback));
}

void RequestJoinRallyTeam(std::int64_t rallyId, std::function<void()> callback) {
  // Takes back the mark of an earlier leave. Otherwise a later removal from this rally could pass
  // for the player's own leaving.
  gGVEData.leavingRallyIds.erase(rallyId);
  SendForDetail(RallyJoinRequest{rallyId}, std::move(callback));
}

void RequestLeaveRallyTeam(std::int64_t rallyId, std::function<void()> callback) {
  // From now on the player counts as leaving on his own, because the push about it may arrive before the answer.
  // Without an answer, he stays.
  struct Leaving {
    std::int64_t rallyId;
    bool isAnswered = false;
    // Runs when the last copy of the answer's handler is destroyed. For rally 5 without an answer,
    // isAnswered is still false and 5 is taken out again; after an answer 5 stays, for a push that
    // comes later.
    ~Leaving() {
      if (!isAnswered) gGVEData.leavingRallyIds.erase(rallyId);
    }
  };
  gGVEData.leavingRallyIds.insert(rallyId);
  // Shared, because std::function copies its handler: the destructor must act once, after the last
  // copy, and not for each of them.
  const auto leaving = std::shared_ptr<Leaving>(new Leaving{rallyId});
  SendRequest(RallyLeaveRequest{rallyId}, [leaving, callback = std::move(callback)] {
    leaving->isAnswered = true;
    if (callback) callback();
  });
}

void RequestKickRallyMember(std::int64_t rallyId, std::int64_t memberId, std::function<void()> callback) {
  SendForDetail(RallyKickRequest{rallyId, memberId}, std::move(callback));
}

void RequestStartRallyBattle(std::int64_t rallyId, std::function<void()> callback) {
  SendForDetail(RallyStartRequest{rallyId}, [callback = std::move(callback)](const Ref<RallyDetail>&) {
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_gve_tips_team_succ"));
    if (callback) callback();
  });
}

void RequestSendRallyInvite(std::int64_t pointId, const std::string& inviteText, std::function<void()> callback) {
  SendForDetail(RallyInviteRequest{pointId, inviteText},
                [pointId, callback = std::move(callback)](const Ref<RallyDetail>& detail) {
                  // The new rally's id is known only from the answer. Storing it also ends the
                  // plant's time as a new one, because it replaces the -1.
                  if (detail && detail->rally) SetPointRally(pointId, detail->rally->rallyId);
                  if (callback) callback();
                });
}

void RequestLookedRallyPoint(std::int64_t pointId, std::function<void()> callback) {
  SendRequest(RallyPointSeenRequest{pointId}, [pointId, callback = std::move(callback)] {
    // Any value but -1 stops the plant from counting as new; 0 does so without naming a rally.
    constexpr std::int64_t kSeen = 0;
    SetPointRally(pointId, kSeen);
    if (callback) callback();
  });
}

void RequestRallyMapData(std::int64_t rallyId, std::function<void()> callback) {
  SendRequest(RallyMapRequest{rallyId}, [rallyId, callback = std::move(callback)](RallyMapData& reply) {
    gGVEData.rallyMapData = std::move(reply);
    gGVEData.attacksSinceMapData = 0;
    // Set after the move, which replaces the whole struct and would overwrite an id stored
    // earlier.
    gGVEData.rallyMapData.rallyId = rallyId;
    if (callback) callback();
  });
}

void RequestBuyRallyAttackTimes(std::int64_t rallyId, std::function<void()> callback) {
  SendRequest(RallyBuyAttackRequest{rallyId}, [rallyId, callback = std::move(callback)] {
    RallyMapData& map = gGVEData.rallyMapData;
    // The map held may belong to another rally by now, or to none; its numbers must not change
    // then. For the same rally, 0 attacks left and 1 bought become 1 and 2.
    if (map.rallyId == rallyId) {
      ++map.profile.attackRemain;
      ++map.profile.boughtCount;
    }
    if (callback) callback();
  });
}

// ---- The way to the rally's map ----

void EnterCorpsRallyMap(std::optional<std::int64_t> rallyId, std::function<void()> callback) {
  // Without an id nothing is requested, and the callback doesn't run either.
  if (!rallyId) return;
  const auto open = WhileHere(WhileInCorps([id = *rallyId, callback = std::move(callback)] {
    OpenRallyMapWindow(id);
    if (callback) callback();
  }));
  // The requests run one after the other, so the map window opens when the detail and the map data
  // have both been answered. The map is requested even if the detail comes back empty.
  RequestRallyDetailData(*rallyId, [id = *rallyId, open](const Ref<RallyDetail>&) { RequestRallyMapData(id, open); });
}

void OpenRallyMapWindow(std::int64_t rallyId) {
  // The windows that lead here are closed before the map and the bars around it open.
  for (const int id : {RallyTeamParam::kWindow, kRallyListWindow, kAllianceWindow}) {
    WindowManager.GetCurrentWindowManager().CloseWindow(id);
  }
  OpenWindow(RallyMapParam{rallyId});
  OpenWindow(PlayerInfoHudParam{.skinName = "hud", .animationName = "enter", .isForceNotFlipX = true});
  OpenWindow(ChatPreviewParam{.offsetX = 0, .animationName = "enter", .isForceNotFlipX = true});
  OpenWindow(
      ResourceBarParam{.animationName = "enter", .isForceNotFlipX = true, .frontWindowId = RallyMapParam::kWindow});
  OpenWindow(BattleArmyParam{.offsetPos = {4, 49}, .animationName = "enter"});
}

bool CheckBattleRallyIsExist() {
  const std::int64_t rallyId = gGVEData.rallyMapData.rallyId;
  const auto rally = GetRallyDataById(rallyId);
  // The rally must still be listed, its plant's time not over, and the player still a member,
  // since a rally stays listed after he leaves it. With endAt 500 this holds at 499 and fails at
  // 500.
  return rally && ServerSeconds() < rally->gve.endAt && GetIsJoinRally(rallyId);
}

void OpenRallyMapWindowFromBattle() {
  // When the rally is over or the player is out of it, the map stays closed and the attack isn't
  // counted.
  if (!CheckBattleRallyIsExist()) return;
  ++gGVEData.attacksSinceMapData;  // only now: a start may be refused
  OpenRallyMapWindow(gGVEData.rallyMapData.rallyId);
}
