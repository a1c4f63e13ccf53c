// The rallies' requests and pushes, and the way to their map.
#include <algorithm>
#include <memory>
#include <utility>

#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/read_push.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/common/while_here.h"
#include "game/corps/data_corps.h"
#include "game/guide/scenes.h"
#include "game/gve/gve_messages.h"
#include "game/gve/windows/window_211_battle_army.h"
#include "game/gve/windows/window_732_corps_gve_team_info.h"
#include "game/gve/windows/window_735_rally_map.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/hud/windows/window_900_player_info_hud.h"
#include "host/data/player.h"
#include "host/net/describe_record.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

enum RallyState { kNone = -1, kForming = 0, kStarted = 1 };

// An event about one rally, which the windows read while it is posted.
void PostAbout(std::optional<std::int64_t>& subject, std::int64_t rallyId, int event) {
  subject = rallyId;
  PostEvent(event);
  subject.reset();
}

// The requests that are answered with the rally's detail.
template <class Request>
void SendForDetail(const Request& request, std::function<void(const Ref<RallyDetail>& detail)> callback) {
  SendRequest(request, [callback = std::move(callback)](const RallyDetailReply* reply) {
    if (!reply) return;
    const Ref<RallyDetail> detail = reply->rally;
    UpdateOneRallyDetailData(detail);
    if (callback) callback(detail);
  });
}
template <class Request> void SendForDetail(const Request& request, std::function<void()> callback) {
  SendForDetail(request, [callback = std::move(callback)](const Ref<RallyDetail>&) {
    if (callback) callback();
  });
}

void SetPointRally(std::int64_t pointId, std::int64_t rallyId) {
  const auto point = GetRallyPointDataByPointId(pointId);
  if (!point) return;
  point->rallyId = rallyId;
  TellRallyPoint(*point);
}

// ---- Pushes ----

struct Membership {
  bool isMember = false;
  int state = kNone;
};
Membership FindMembership(const Ref<RallyDetail>& detail) {
  if (!detail || !detail->rally) return {};
  const auto isPlayer = [](const RallyMemberRecord& member) {
    return member.player.playerId == DataPlayer.GetPlayerID();
  };
  return {std::ranges::any_of(detail->member, isPlayer), detail->rally->state};
}

// The server's list of the player's rallies may come after the news of this one.
void ForgetOwnRally(std::int64_t rallyId) {
  std::vector<std::int64_t> left = gGVEData.myJoinRallyIds;
  if (std::erase(left, rallyId) > 0) UpdateMyJoinRallyId(std::move(left));
}

void OnRallyChanged(const Ref<RallyDetail>& detail) {
  const std::int64_t rallyId = detail->rally->rallyId;
  const Membership before = FindMembership(GetRallyDetailDataById(rallyId)), now = FindMembership(detail);
  if (before.isMember && !now.isMember) ForgetOwnRally(rallyId);
  UpdateOneRallyDetailData(detail, true);
  if (now.state == kForming && before.isMember && !now.isMember) {
    const bool leftItself = gGVEData.leavingRallyIds.erase(rallyId) > 0;
    if (!leftItself && Utils::GetCurSceneIsCanShowTips()) {
      WarnKey("loc_gve_tips_kicked_out");
      PostAbout(gGVEData.beKickOutRallyId, rallyId, EVENT_TYPE::e_event_type_gve_rally_be_kick_out);
    }
  }
  if (GetIsJoinRally(rallyId) && before.state == kForming && now.state == kStarted &&
      Utils::GetCurSceneIsCanShowTips()) {
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_gve_tips_team_succ"));
    PostAbout(gGVEData.successRallyId, rallyId, EVENT_TYPE::e_event_type_gve_rally_team_success);
  }
}

void OnRallyEnded(std::int64_t rallyId, bool victory) {
  auto& notRead = gGVEData.notReadRallyIdList;
  if (const auto found = std::ranges::find(notRead, rallyId); found != notRead.end()) {
    notRead.erase(found);
    PostEvent(EVENT_TYPE::e_event_type_gve_rally_update_not_read_rally_num);
  }
  const auto rally = GetRallyDataById(rallyId);
  const int state = rally ? rally->state : kNone;
  DeleteOneRally(rallyId);
  gGVEData.leavingRallyIds.erase(rallyId);
  if (!GetIsJoinRally(rallyId)) return PostEvent(EVENT_TYPE::e_event_type_gve_rally_delete_rally);
  PostAbout(gGVEData.failRallyId, rallyId, EVENT_TYPE::e_event_type_gve_rally_team_fail);
  if (!victory && state == kForming && Utils::GetCurSceneIsCanShowTips()) {
    WarnKey("loc_gve_tips_team_failed");
  }
  ForgetOwnRally(rallyId);
}

void OnRallyMap(const RallyMapPush& push) {
  RallyMapData& map = gGVEData.rallyMapData;
  const bool isOpen = map.rallyId == push.rallyId;
  if (isOpen && push.point) {
    const auto point = std::ranges::find(map.point, push.point->level, &RallyMapPoint::level);
    if (point != map.point.end()) {
      *point = *push.point;
      PostEvent(EVENT_TYPE::e_event_type_gve_rally_update_map_point);
    }
  }
  if (!push.record || !GetIsJoinRally(push.rallyId)) return;
  AddOneRecrodByRallyId(push.rallyId, *push.record);
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_update_hud_record);
  if (!isOpen) return;
  map.record.push_back(*push.record);
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_add_new_record);
}

}  // namespace

void CorpsRallyPushHandler(int type, int, std::string_view data, int) {
  constexpr int kChanged = 21851, kPoints = 21852, kMap = 21853;
  if (type == kPoints) {
    auto push = MessageCodec::Decode<RallyPointsPush>(data);
    if (!push) return;
    if (push->points) {
      UpdateRallyPointList(std::move(*push->points));
      ShowFoundPlant();
    }
    if (push->rallyIds) UpdateMyJoinRallyId(std::move(*push->rallyIds));
  } else if (type == kChanged) {
    const auto push = MessageCodec::Decode<RallyChangedPush>(data);
    if (push && push->rally && push->rally->rally) OnRallyChanged(push->rally);
    if (push && push->deletedRallyId) OnRallyEnded(*push->deletedRallyId, push->victory);
  } else if (type == kMap) {
    ReadPush<RallyMapPush>(data, OnRallyMap);
  }
}

// ---- Requests ----

void RequestRallyList(std::function<void()> callback) {
  SendRequest(RallyListRequest{}, [callback = std::move(callback)](RallyListReply* reply) {
    if (!reply) return;
    gGVEData.todayRewardRemain = reply->rewardRemain.value_or(0);
    UpdateRallyList(std::move(reply->rally));
    if (callback) callback();
  });
}

void RequestRallyDetailData(std::int64_t rallyId, std::function<void(const Ref<RallyDetail>& detail)> callback) {
  SendForDetail(RallyDetailRequest{rallyId}, std::move(callback));
}

void RequestJoinRallyTeam(std::int64_t rallyId, std::function<void()> callback) {
  gGVEData.leavingRallyIds.erase(rallyId);
  SendForDetail(RallyJoinRequest{rallyId}, std::move(callback));
}

void RequestLeaveRallyTeam(std::int64_t rallyId, std::function<void()> callback) {
  // From now on the player leaves by himself: the push that tells of it may come before the answer. When nobody
  // answers, he stays.
  struct Leaving {
    std::int64_t rallyId;
    bool isAnswered = false;
    ~Leaving() {
      if (!isAnswered) gGVEData.leavingRallyIds.erase(rallyId);
    }
  };
  gGVEData.leavingRallyIds.insert(rallyId);
  const auto leaving = std::shared_ptr<Leaving>(new Leaving{rallyId});
  SendRequest(RallyLeaveRequest{rallyId}, [leaving, callback = std::move(callback)](const EmptyReply*) {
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
                  if (detail && detail->rally) SetPointRally(pointId, detail->rally->rallyId);
                  if (callback) callback();
                });
}

void RequestLookedRallyPoint(std::int64_t pointId, std::function<void()> callback) {
  SendRequest(RallyPointSeenRequest{pointId}, [pointId, callback = std::move(callback)](const EmptyReply*) {
    constexpr std::int64_t kSeen = 0;
    SetPointRally(pointId, kSeen);
    if (callback) callback();
  });
}

void RequestRallyMapData(std::int64_t rallyId, std::function<void()> callback) {
  SendRequest(RallyMapRequest{rallyId}, [rallyId, callback = std::move(callback)](RallyMapData* reply) {
    if (!reply) return;
    gGVEData.rallyMapData = std::move(*reply);
    gGVEData.attacksSinceMapData = 0;
    gGVEData.rallyMapData.rallyId = rallyId;
    if (callback) callback();
  });
}

void RequestBuyRallyAttackTimes(std::int64_t rallyId, std::function<void()> callback) {
  SendRequest(RallyBuyAttackRequest{rallyId}, [rallyId, callback = std::move(callback)](const EmptyReply*) {
    RallyMapData& map = gGVEData.rallyMapData;
    if (map.rallyId == rallyId) {
      ++map.profile.attackRemain;
      ++map.profile.boughtCount;
    }
    if (callback) callback();
  });
}

// ---- The way to the rally's map ----

void EnterCorpsRallyMap(std::optional<std::int64_t> rallyId, std::function<void()> callback) {
  if (!rallyId) return;
  const auto open = WhileHere(WhileInCorps([id = *rallyId, callback = std::move(callback)] {
    OpenRallyMapWindow(id);
    if (callback) callback();
  }));
  RequestRallyDetailData(*rallyId, [id = *rallyId, open](const Ref<RallyDetail>&) { RequestRallyMapData(id, open); });
}

void OpenRallyMapWindow(std::int64_t rallyId) {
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
  return rally && ServerSeconds() < rally->gve.endAt && GetIsJoinRally(rallyId);
}

void OpenRallyMapWindowFromBattle() {
  if (!CheckBattleRallyIsExist()) return;
  OpenRallyMapWindow(gGVEData.rallyMapData.rallyId);
}
