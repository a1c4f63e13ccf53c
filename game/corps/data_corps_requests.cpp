// The ways into an alliance, and the requests about alliances.
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/services/window_715_corps_donate_bubble.h"
#include "game/corps/windows/services/window_742_corps_gift_detail.h"
#include "game/corps/windows/window_701_corps_create.h"
#include "game/corps/windows/window_702_corps_select_badge.h"
#include "game/corps/windows/window_703_corps_join.h"
#include "game/corps/windows/window_705_corps_member.h"
#include "game/corps/windows/window_707_corps_info.h"
#include "game/corps/windows/window_710_corps_bubble.h"
#include "game/corps/windows/window_711_corps_confirm.h"
#include "game/corps/windows/window_737_corps_select_country.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/gve/data_gve.h"
#include "game/gve/windows/window_732_corps_gve_team_info.h"
#include "game/gve/windows/window_733_corps_gve_member_info.h"
#include "game/gve/windows/window_735_rally_map.h"
#include "game/gve/windows/window_736_corps_gve_send_invite.h"
#include "game/maze/data_maze.h"
#include "game/maze/windows/window_1091_maze_tip.h"
#include "game/maze/windows/window_1092_maze_log.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

bool IsOwn(std::int64_t allianceId) { return allianceId == gCorpsData.corpsId; }

}  // namespace

void RequestCorpsInfo(std::int64_t allianceId, std::function<void(const Ref<AllianceRecord>&)> callback) {
  SendRequest(CorpsInfoRequest{allianceId}, [allianceId, callback](const CorpsInfoReply* reply) {
    // A failed request gives an empty Ref, and the callback still runs with it.
    const Ref<AllianceRecord> alliance = reply ? reply->alliance : Ref<AllianceRecord>();
    // Use the ID that is held now: the player may have joined or left while the reply was on its way.
    if (reply && IsOwn(allianceId)) {
      SetCorpsInfo(alliance);
      // Without an entry for the player in the reply, the title held so far stays.
      if (reply->mine) gCorpsData.selfTitle = reply->mine->title;
      PostEvent(EVENT_TYPE::e_event_type_corps_info_update);
    }
    // Bundles the record with the callback, so that it can be delivered at once or after the red
    // points.
    const auto finish = [alliance, callback] {
      if (callback) callback(alliance);
    };
    if (reply && IsOwn(allianceId)) {
      // The red point request runs its callback on failure too, so the caller gets the record even
      // if the counts don't come.
      RequestCorpsRedPointInfo(finish);
    } else {
      finish();
    }
  });
}

void OpenCorpsInfo(const Ref<AllianceRecord>& alliance) {
  // RequestCorpsInfo hands over an empty Ref for an unknown alliance; no window opens then.
  if (alliance) OpenWindow(AllianceInfoParam{alliance});
}

void RequestCorpsList(std::function<void(const std::vector<Ref<AllianceRecord>>&)> callback) {
  SendRequest(CorpsListRequest{}, [callback](const CorpsListReply* reply) {
    // A failed request looks the same to the caller as an empty list.
    if (callback) callback(reply ? reply->alliance : std::vector<Ref<AllianceRecord>>());
  });
}

void RequestCorpsMemberList(std::int64_t allianceId, std::function<void()> callback, bool isNotShowLoading) {
  const auto onReply = [allianceId, callback](CorpsMembersReply* reply) {
    // An empty list counts as no answer and keeps the members held. Those of another alliance are
    // dropped, since the store has room only for the player's own, judged by the ID held when the
    // reply arrives. The callback runs in all these cases, so it doesn't prove that the list is
    // fresh.
    if (reply && !reply->members.empty() && IsOwn(allianceId)) SetCorpsMembers(std::move(reply->members));
    if (callback) callback();
  };
  if (isNotShowLoading) {
    SendRequestQuietly(CorpsMembersRequest{allianceId}, onReply);
  } else {
    SendRequest(CorpsMembersRequest{allianceId}, onReply);
  }
}

void RequestRebuildCorpsBuilding(std::function<void()> callback) {
  SendRequest(CorpsRebuildRequest{}, [callback](const CorpsRebuildReply& reply) {
    if (reply.allianceBuilding) {
      // The city's data has to be updated before the event below, whose listeners may ask for the
      // building.
      GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(*reply.allianceBuilding), false);
    }
    gCorpsData.state.reset();  // so that listeners read the new state
    // CountDueRecommendations reads this time under the same key and allows at most one
    // recommendation on the day of the rebuilding. The key has to be the same in both places; it
    // contains the player's ID, so that accounts on one device stay apart.
    PreferencesStore.setStringForKey(
        "ArmyGroupComplete_" + ToText(DataPlayer.GetPlayerID().value_or(0)), ToText(ServerSeconds()));
    PostEvent(EVENT_TYPE::e_event_army_group_change_shape_success);
    if (callback) callback();
  });
}

// ---- Joining ----

namespace {

// `name` is the alliance's name as the player has seen it; empty: he is shown that of the reply.
void SendJoin(std::int64_t allianceId, const std::string& name, const std::function<void()>& callback) {
  SendRequest(CorpsJoinRequest{allianceId}, [name, callback](const CorpsJoinReply* reply) {
    // The server admitted the player to no alliance: he sees no message here, and the callback
    // doesn't run.
    if (!reply || !reply->alliance) return;
    // Has to come before EnterJoinedCorps, which takes the alliance's ID from the store.
    SetCorpsInfo(reply->alliance);
    GlobleFunc.ShowNormalMessageOnMessageLayer(
        tr("loc_guild_join_successful_tips", {name.empty() ? reply->alliance->name : name}));
    // The callback isn't passed on here: it runs below without waiting for the data that this call
    // requests. RequestApplyCorps does pass its own on.
    EnterJoinedCorps();
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_CROPS_JOIN);
    if (callback) callback();
  });
}

}  // namespace

void RequestJoinCorps(std::int64_t allianceId, std::function<void()> callback) { SendJoin(allianceId, "", callback); }

void RequestApplyCorps(std::int64_t allianceId, std::function<void()> callback) {
  SendRequest(CorpsApplyRequest{allianceId}, [allianceId, callback](const CorpsApplyReply& reply) {
    // The application now waits for the alliance's decision; nothing is stored and the callback is
    // dropped.
    if (!reply.result) return GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_guild_join_request"));
    // Only the ID is known at this point. It has to be set first, because RequestCorpsInfo stores
    // the record that EnterJoinedCorps fetches only if its ID is the player's own.
    SetCorpsId(allianceId);
    EnterJoinedCorps([callback] {
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_CROPS_JOIN);
      if (callback) callback();
    });
  });
}

void JoinCorps(const Ref<AllianceRecord>& alliance, std::function<void()> callback) {
  if (IsHasCorps()) {
    return WarnKey("loc_guild_join_tips_in_guild_already");
  }
  if (!alliance) return;
  const std::string need = GetCupNeed(*alliance);
  // A requirement of "400" turns away a player with 399 and lets one with 400 through. Text that
  // is no number counts as 0 and so asks for nothing.
  if (DataPlayer.GetBadge() < ToNumber(need).value_or(0)) {
    return WarnKey("loc_guild_join_tips_lackofmedal", {need});
  }
  // An alliance that examines its applicants gets an application, whose callback may never run;
  // any other is joined directly, and the success message shows the name the player has just seen.
  alliance->examine ? RequestApplyCorps(alliance->id, std::move(callback))
                    : SendJoin(alliance->id, alliance->name, callback);
}

void EnterJoinedCorps(std::function<void()> callback) {
  // He belongs to it even if one of these requests is refused.
  const auto enter = std::make_shared<host::Waiter>([callback = std::move(callback)] {
    // The answers take time, and he may have lost the alliance since; then neither the callback
    // nor the event comes.
    if (!IsHasCorps()) return;  // thrown out again in the meantime
    RequestCorpsOtherInfo();
    if (callback) callback();
    // After a failed info request the stored record doesn't have the new ID, so the window stays
    // shut, but the event is posted all the same. The record itself is never absent, so its ID can
    // be read without a check.
    if (gCorpsData.corpsInfo->id == gCorpsData.corpsId) OpenWindow(kAllianceWindow);  // else there is nothing to show
    PostEvent(EVENT_TYPE::e_event_type_is_has_corps_change);
  });
  const host::WaiterScope scope(enter);
  // For the player's own alliance this callback comes after the red points, so record, title and
  // counts are stored before window 704 opens. It also comes when the request fails, so the waiter
  // isn't left hanging.
  RequestCorpsInfo(gCorpsData.corpsId, [enter](const Ref<AllianceRecord>&) { enter->Complete(); });
}

void RequestCorpsOtherInfo() {
  RequestChatData({.channel = ChatType::alliance});
  RequestRallyList();
  // False, because the player hasn't looked at the notices yet: they are fetched but stay unread.
  RequestCorpsNoticeList(false);
  if (IsCorpsBattleOn()) RequestCorpsBattleData();
}

void CloseCorpsWindows() {
  // Windows that lie over others come before them.
  static constexpr int kWindows[] = {
      CorpsDonateBubbleParam::kWindow, kCorpsTechEffectWindow, kCorpsTechDetailWindow, kCorpsTechWindow,
      AllianceConfirmParam::kWindow, MemberOperationParam::kWindow, kCorpsDonateWindow, kCorpsHelpWindow,
      AllianceMemberListParam::kWindow, AllianceInfoParam::kWindow, kCorpsListWindow, kAllianceWindow,
      // The settings with their emblems and countries.
      AllianceBadgeParam::kWindow, AllianceCountryParam::kWindow, AllianceSettingsParam::kWindow,
      // The headquarters' shape, the activities and the gifts, and then the rallies.
      kCorpsShapeWindow, kCorpsActivityWindow, kCorpsGiftWindow, CorpsGiftDetailParam::kWindow,
      RallyInviteTextParam::kWindow, RallyMapParam::kWindow, RallyMemberParam::kWindow, RallyTeamParam::kWindow,
      kRallyCreateWindow, kRallyListWindow,
      // The home of the legion war, and the maze.
      kCorpsBattleRuleWindow, kCorpsBattleWindow, kMazeBoxWindow, MazeRankRewardParam::kWindow, kMazeRankWindow,
      kMazeTasksWindow, MazeLogParam::kWindow, MazeTipParam::kWindow, kMazeWindow};
  // Closes in the order of the array, so a new alliance window belongs ahead of those it can
  // cover. One that isn't listed isn't closed here when the player loses his alliance.
  for (const int id : kWindows) WindowManager.GetCurrentWindowManager().CloseWindow(id);
}
