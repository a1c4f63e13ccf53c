/*
 * Builds the action bubbles that open on a chat sender's head and carries out the clicks on
 * rallies shared in the chat. The bubbles are put together from small button makers, and their
 * callbacks hold copies or counted references, since they run after the opening function has
 * returned. The rally paths check what is known locally first, ask the server where needed, and
 * then close the chat in favour of the map or the rally windows.
 */
#include "game/chat/windows/panel/player_actions.h"

#include <utility>

#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/guide/scenes.h"
#include "game/gve/data_gve.h"
#include "game/gve/windows/window_732_corps_gve_team_info.h"
#include "game/player/func_unlock.h"
#include "game/player/profile.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_records.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "game/tips/action_bubble.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

void OpenBubble(const Ref<Node>& head, const std::string& name, std::vector<BubbleAction> actions) {
  ShowActionBubble({.parent = head, .name = name, .actions = std::move(actions), .margin = 30, .offsetPos = {54, 22}});
}

BubbleAction MoreInfo(std::int64_t playerId) {
  return {tr("loc_chat_more_info"), [playerId] { OpenOtherPlayerInfoWindow(playerId); }};
}
BubbleAction Visit(std::int64_t playerId) {
  return {tr("loc_chat_visit"), [playerId] { RequestVisitOtherCity(playerId); }};
}
// The last argument true blocks the player; the lists of blocked players send the same request
// with false to unblock.
BubbleAction Shield(std::int64_t playerId, const std::string& name) {
  return {tr("loc_player_block"), [=] { RequestShieldPlayer(playerId, name, true); }, "red_xc1"};
}

// Why the player can't join a rally; empty when he can.
std::string FindObstacle(const Ref<RallyRecord>& rally) {
  // The order decides which reason the player reads. His own limit comes first, so with a limit of
  // 2 and two joined rallies he is told so even if this rally is gone. The null check must stay
  // ahead of the lines that read the rally.
  const std::int64_t now = ServerSeconds();
  const int mostMembers = GetCorpsLimit(CORPS_CONST_KEY::rally_member_max);
  const int mostRallies = GetCorpsLimit(CORPS_CONST_KEY::rally_join_max);
  if (std::ssize(gGVEData.myJoinRallyIds) >= mostRallies) return tr("loc_gve_tips_team_limited", {mostRallies});
  if (!rally) return tr("loc_gve_tips_no_team");
  // A rally has two ends, and reaching either to the second already counts as over.
  if (now >= rally->gve.endAt) return tr("loc_gve_tips_battle_failed");
  if (now >= rally->endAt) return tr("loc_gve_tips_no_team");
  if (rally->state == RallyRecord::kStarted) return tr("loc_gve_tips_start_battle");
  // With a maximum of 5, a rally of 4 still lets him in and one of 5 is full.
  return rally->joined < mostMembers ? "" : tr("loc_gve_tips_team_full", {mostMembers});
}

bool IsMember(const RallyDetail& detail, std::int64_t playerId) {
  // The initiator is compared apart from the member list, so he passes even when that list does
  // not name him.
  if (detail.rally && detail.rally->initiator.playerId == playerId) return true;
  for (const RallyMemberRecord& member : detail.member) {
    if (member.player.playerId == playerId) return true;
  }
  return false;
}

void OpenRallyTeam(WindowBase& chat, std::int64_t rallyId) {
  // The chat goes first and the team window is opened last, after the rally list.
  chat.GoBack();
  ClearNotReadRallyIdList();
  OpenWindow(kRallyListWindow);
  OpenWindow(RallyTeamParam{.rallyId = rallyId});
}

}  // namespace

// ---- Bubbles ----

void ShowOtherPlayerTips(const Ref<Node>& head, const Ref<ChatMessageRecord>& message, int pageType) {
  const ChatBaseRecord& sender = message->baseChat;
  // Holds the message itself, so the sender's data can still be read when the button is pressed.
  const auto talk = [message] {
    const ChatBaseRecord& partner = message->baseChat;
    PrivateChatTarget(
        {.targetId = partner.senderId,
         .targetName = partner.senderName,
         .targetLevel = partner.senderLv,
         .targetNation = partner.senderNation,
         .targetHeadIcon = partner.headIcon,
         .targetHeadFrame = partner.headFrame,
         .targetAlliance = partner.alliSimple});
  };
  // Every page but the alliance one reports under the world channel, the private page included.
  const ChatType channel = pageType == CHAT_TYPE::alliance ? ChatType::alliance : ChatType::world;
  // Channel and id are copied because the confirmation and the server's answer both come after
  // this function has ended.
  const auto report = [channel, id = sender.id] {
    AskToConfirm(tr("loc_chat_report_confirm"), [channel, id] {
      RequestReportChatMsg(channel, id, [] {
        GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_chat_report_succ_tips"));
      });
    });
  };
  std::vector<BubbleAction> buttons;
  // Left out on the private page, where the player is already talking privately.
  if (pageType != CHAT_TYPE::private_) buttons.push_back({tr("loc_1v1_chat"), talk, "green_xc1"});
  buttons.push_back(MoreInfo(sender.senderId));
  buttons.push_back(Visit(sender.senderId));
  buttons.push_back({tr("loc_chat_report"), report, "red_xc1"});
  buttons.push_back(Shield(sender.senderId, sender.senderName));
  OpenBubble(head, sender.senderName, std::move(buttons));
}

void ShowPrivatePlayerTips(const Ref<Node>& head, std::int64_t playerId, const std::string& playerName) {
  OpenBubble(head, playerName, {MoreInfo(playerId), Visit(playerId), Shield(playerId, playerName)});
}

// ---- Rallies ----

void InitiateClick(WindowBase& chat, const SLGMilitaryData& military) {
  // The first point of the line is read below, so a march without a line is dropped here.
  if (!military.march || military.march->line.empty()) return;
  // Copies the id and the point, so the step can run after the map has loaded without needing the
  // military data or the chat.
  const auto join = [marchId = military.march->id, point = military.march->line.front()] {
    MoveSLGCamera(point);
    const auto unit = MakeRef<SLGUnitData>();
    unit->id = marchId;
    unit->point = point;
    OpenWindow(SLGMarchOrder{.unit = unit, .attackType = std::string(SLGAtkType::join), .marchId = marchId});
  };
  // From the main city the map has to be entered first, and the join step is its callback. In any
  // other scene it runs at once.
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
    EnterSLGMap(join);
  } else {
    join();
  }
  chat.GoBack();
}

void GoToRally(WindowBase& chat, std::int64_t rallyId) {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::corpsAssemble, true)) return;
  const Ref<RallyRecord> rally = GetRallyDataById(rallyId);
  // Wrapped in WhileOpen because it refers to the chat window and runs only after server answers,
  // by which time the player may have closed it.
  const std::function<void()> openTeam = chat.WhileOpen([&chat, rallyId] { OpenRallyTeam(chat, rallyId); });
  // For a rally not yet joined, the obstacles are checked before any request. Then the list and
  // the detail are fetched one after the other, and the team window opens on the second answer.
  if (!GetIsJoinRally(rallyId)) {
    const std::string obstacle = FindObstacle(rally);
    if (!obstacle.empty()) return Warn(obstacle);
    return RequestRallyList([=] { RequestRallyDetailData(rallyId, [=](const Ref<RallyDetail>&) { openTeam(); }); });
  }
  // Someone who has already joined skips the limits on members and rallies; only a missing or
  // finished rally stops him.
  if (!rally) return WarnKey("loc_gve_tips_no_team");
  if (ServerSeconds() >= rally->gve.endAt) return WarnKey("loc_gve_tips_battle_failed");
  const std::function<void()> close = chat.WhileOpen([&chat] { chat.GoBack(); });
  RequestRallyDetailData(rallyId, [=](const Ref<RallyDetail>&) {
    const Ref<RallyDetail> detail = GetRallyDetailDataById(rallyId);
    if (!detail) return;
    // The local data said that he had joined, but the fresh detail decides: if it no longer names
    // him, he was removed in the meantime.
    if (!IsMember(*detail, DataPlayer.GetPlayerID().value_or(0))) return WarnKey("loc_gve_tips_kicked_out");
    // Looked up again after the answer, since the rally may have started while the request was
    // under way. A started one leads to the map, any other to its team window.
    const Ref<RallyRecord> now = GetRallyDataById(rallyId);
    if (now && now->state == RallyRecord::kStarted) {
      EnterCorpsRallyMap(rallyId, close);
    } else {
      RequestRallyList(openTeam);
    }
  });
}
