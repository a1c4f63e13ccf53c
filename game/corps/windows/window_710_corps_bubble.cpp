/*
 * Shows a small bubble of actions next to a player and carries out the one that is clicked. The
 * opener's parameter picks the layout, Click maps a button's type to an action, and the action
 * either opens a confirmation first or goes straight to its work. The functions that send requests
 * stand outside the class and take plain ids, because the bubble has closed by the time the player
 * confirms or the server answers. Their replies first update the alliance's data and then post an
 * event, so that open windows redraw from the new state.
 */
#include "game/corps/windows/window_710_corps_bubble.h"

#include <algorithm>

#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_711_corps_confirm.h"
#include "game/items/price.h"
#include "game/player/profile.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// ---- What the answers do. They arrive after the bubble has closed ----

void KickMember(std::int64_t memberId) {
  // The id is captured by value, as the reply arrives when the bubble is gone.
  SendRequest(CorpsKickRequest{memberId}, WhileMember([memberId](const EmptyReply&) {
                // He has to leave the local list before the event goes out and before the size is
                // read below. A kick that cuts the list from two to one triggers the extra
                // request; from three to two it doesn't.
                DelCorpsMember(memberId);
                PostEvent(EVENT_TYPE::e_event_type_corps_update_member_list);
                // The last member may dissolve the alliance, so let the server confirm the count.
                if (gCorpsData.memberList.size() == 1) RequestCorpsMemberList(gCorpsData.corpsId, {}, true);
              }));
}

void ChangeTitle(std::int64_t memberId, bool isUp) {
  // The title that is stored comes from the reply. The one named in the confirmation was only
  // worked out by the client.
  SendRequest(CorpsTitleRequest{memberId, isUp}, WhileMember([memberId](const CorpsTitleReply& reply) {
                ChangeMemberTitle(memberId, reply.title);
                PostEvent(EVENT_TYPE::e_event_type_corps_update_member_list);
              }));
}

// Both verdicts take the application off the list, but not before the server has answered.
void DecideApplication(std::int64_t applicantId, bool isAgree) {
  SendRequest(CorpsVerdictRequest{applicantId, isAgree}, WhileMember([applicantId, isAgree](const EmptyReply&) {
                DelCorpsJoinApply(applicantId);
                // An accepted applicant counts at once, so 12 members become 13; a refusal leaves
                // the number alone.
                if (isAgree) ++gCorpsData.corpsInfo->curNum;  // so that the alliance can't be dissolved
                PostEvent(EVENT_TYPE::e_event_type_corps_agree_or_refuse_success);
              }));
}

// Shared by both ways to a new leader. In each of them the player's own office changes, so the red
// points are requested again.
void TakeNewLeader(CorpsLeaderReply& reply) {
  SetCorpsInfo(reply.alliance);
  UpdateCorpsMember(reply.members);
  RequestCorpsRedPointInfo();
}

void ReplaceAbsentLeader() {
  // A price missing from the configuration counts as 0. If Cover yields no payment, no request is
  // sent.
  const auto payment =
      Cover({.diamonds = GetCorpsConstValue(CORPS_CONST_KEY::leader_replace_cost_diamond).value_or(0)});
  if (!payment) return;
  // The work on the reply is split into two guarded halves, so that the unguarded booking can
  // stand between them.
  const auto takeOffice = WhileMember([](CorpsLeaderReply* reply) {
    if (reply) TakeNewLeader(*reply);
  });
  const auto announce = WhileMember([](const CorpsLeaderReply* reply) {
    if (!reply) return;
    PostEvent(EVENT_TYPE::e_event_type_corps_replace_leader_success);
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_guild_manage_new_leader_massage", {GetOwnName()}));
  });
  // The reply is a pointer that may be null; then nothing is taken over, booked or announced. On
  // success the event comes last, after the new leader is stored and the diamonds are booked.
  SendRequest(CorpsReplaceLeaderRequest{}, [=](CorpsLeaderReply* reply) {
    takeOffice(reply);
    if (reply) payment->Book();  // also when he has left the alliance
    announce(reply);
  });
}

// Costs nothing, so one guarded handler is enough here, unlike in ReplaceAbsentLeader.
void HandOver(std::int64_t targetId) {
  SendRequest(CorpsTransferRequest{targetId}, WhileMember([](CorpsLeaderReply& reply) {
                TakeNewLeader(reply);
                PostEvent(EVENT_TYPE::e_event_type_corps_replace_leader_success);
              }));
}

// ---- The bubble ----

class Window_Corps_Bubble : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_bubble_corps_member_head.ani", Size{0, 0});
    static constexpr std::pair<const char*, const char*> kLabels[] = {
        {"siliao", "loc_1v1_chat"},
        {"xinxi", "loc_guild_manage_info"},
        {"canguan", "loc_guild_manage_visit"},
        {"jinsheng", "loc_guild_manage_level_up"},
        {"jiangji", "loc_guild_manage_level_down"},
        {"tichu", "loc_guild_manage_kick_out"},
        {"zhuanrang", "loc_guild_manage_owner_change"},
        {"tongyi", "loc_guild_button_agree"},
        {"jujue", "loc_guild_button_refuse"},
        {"qudai", "loc_guild_manage_change"}};
    // All ten buttons get their text here, whichever of them the skin chosen later will show.
    for (const auto& [button, label] : kLabels) SetButtonText(ButtonAt(root, button), tr(label));
    root->OnClick([this](const Ref<Node>& button) { Click(button->buttonType()); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<MemberOperationParam>(param);
    // The skin goes first, because Place measures the background of the layout that is shown.
    ShowLayout();
    Place();
  }

 private:
  void ShowLayout() {
    const int type = param_.oprationType;
    const bool isChange = type == CORPS_OPRATION_TYPE::changeTitle;
    // The three permissions count only for a change of title. For the other types they are false
    // here, whatever the opener has set.
    const bool isUp = isChange && param_.isCanUpTitle, isDown = isChange && param_.isCanDownTitle;
    const bool isTransfer = isChange && param_.isTransferLeader;
    root->setSkin(GetLayout(type, isUp, isDown, isTransfer));
    // No layout offers a kick alone.
    ShowButton(ButtonAt(root, "jinsheng"), isUp || isDown || !isChange);
  }

  // Only changeTitle looks at the flags; the types without a case of their own, such as lookInfo,
  // share btn2.
  static const char* GetLayout(int type, bool isUp, bool isDown, bool isTransfer) {
    switch (type) {
      case CORPS_OPRATION_TYPE::replaceLeader: return "btn3";
      case CORPS_OPRATION_TYPE::confirmApply: return "btn4";
      case CORPS_OPRATION_TYPE::changeTitle: break;
      default: return "btn2";
    }
    if (isUp && isDown) return isTransfer ? "btn6_transfer" : "btn5";
    if (isDown) return isTransfer ? "btn5_demote" : "btn4_demote";
    // Also reached when neither step is allowed. ShowLayout then hides the promotion button of
    // this skin, which leaves the kick.
    return isTransfer ? "btn5_promotion" : "btn4_promotion";
  }

  // Beside the player, but inside the screen at the right and at the bottom.
  void Place() {
    const Ref<Node> background = root->At("bubble_bg");
    const Size size = background->getContentSize();
    // The y axis points up, so this is the smallest y at which the bubble's lower edge still
    // touches the screen. With a height of 200 and the background at y 10 it is 190, and a wish
    // for 120 is raised to 190.
    const double lowest = size.height - background->getPosition().y;
    // On a screen 1000 wide, a bubble 180 wide starts at 820 at most: 900 becomes 820, while 400
    // stays.
    const Point place{
        std::min(param_.position.x, GetScreenSize().width - size.width), std::max(param_.position.y, lowest)};
    root->setPosition(convertToNodeSpace(place));
  }

  // A type that isn't listed does nothing. The actions called directly close the bubble
  // themselves; the last three leave that to CloseAfter.
  void Click(const std::string& type) {
    if (type == "guanbi") GoBack();
    if (type == "tichu") KickOut();
    if (type == "jinsheng") UpOrDownTitle(true);
    if (type == "jiangji") UpOrDownTitle(false);
    if (type == "tongyi") AgreeOrRefuseJoin(true);
    if (type == "jujue") AgreeOrRefuseJoin(false);
    if (type == "qudai") ReplaceLeader();
    if (type == "zhuanrang") TransferLeader();
    if (type == "siliao") CloseAfter([this] { Chat(); });
    if (type == "xinxi") CloseAfter([this] { OpenOtherPlayerInfoWindow(param_.oprationPlayerId); });
    if (type == "canguan") CloseAfter([this] { RequestVisitOtherCity(param_.oprationPlayerId); });
  }

  void Chat() const {
    // A player without an alliance has a null reference here, so it is tested before it is
    // dereferenced, and the chat gets an empty one.
    const Ref<AllianceRecord>& alliance = param_.oprationPlayerAlliance;
    PrivateChatTarget(
        {.targetId = param_.oprationPlayerId,
         .targetName = param_.oprationPlayerName,
         .targetLevel = param_.oprationPlayerLevel,
         .targetNation = param_.oprationPlayerNation,
         .targetHeadIcon = param_.oprationPlayerHeadIcon,
         .targetHeadFrame = param_.oprationPlayerHeadFrame,
         .targetAlliance = alliance ? GetSimpleAlliance(*alliance) : Ref<AllianceSimpleRecord>()});
  }

  // Only asks. The callback holds the id instead of this, so it doesn't depend on the bubble when
  // the player agrees.
  void KickOut() {
    GoBack();
    OpenWindow(AllianceConfirmParam{
        .confirmType = CORPS_CONFIRM_TYPE::kickMember,
        .titleText = tr("loc_guild_manage_kick_out"),
        .confirmText = tr("loc_guild_manage_kick_out_confirm", {param_.oprationPlayerName}),
        .callback = [id = param_.oprationPlayerId] { KickMember(id); }});
  }

  void UpOrDownTitle(bool isUp) {
    // A smaller number is a higher title: from 3 a promotion leads to 2 and a demotion to 4. The
    // result only serves the text, as ChangeTitle sends just the direction. The range isn't tested
    // here; the opener's flags have to rule out a step beyond either end.
    const int title = param_.oprationPlayerTitle + (isUp ? -1 : 1);
    const std::string name = GetCorpsJobName(title);
    GoBack();
    OpenWindow(AllianceConfirmParam{
        .confirmType = isUp ? CORPS_CONFIRM_TYPE::upTitle : CORPS_CONFIRM_TYPE::downTitle,
        .titleText = tr(isUp ? "loc_guild_manage_level_up_title" : "loc_guild_manage_level_down_title"),
        .confirmText = tr(isUp ? "loc_guild_manage_level_up_content" : "loc_guild_manage_level_down_content",
                          {param_.oprationPlayerName, name}),
        .callback = [id = param_.oprationPlayerId, isUp] { ChangeTitle(id, isUp); }});
  }

  void AgreeOrRefuseJoin(bool isAgree) {
    // Neither verdict asks for confirmation, and the bubble closes without waiting for the reply.
    DecideApplication(param_.oprationPlayerId, isAgree);
    GoBack();
  }

  void ReplaceLeader() {
    // No id is passed on, since it is the asking player himself who becomes leader. The
    // confirmation reads the price on its own.
    OpenWindow(AllianceConfirmParam{
        .confirmType = CORPS_CONFIRM_TYPE::replaceLeader,
        .titleText = tr("loc_guild_leader_instead_title"),
        .confirmText = tr("loc_guild_leader_instead_content"),
        .callback = ReplaceAbsentLeader});
    GoBack();
  }

  void TransferLeader() {
    GoBack();
    // This one uses the general dialog, so it needs no CORPS_CONFIRM_TYPE.
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_guild_manage_owner_change_title"),
        .content = tr("loc_guild_manage_owner_change_content", {param_.oprationPlayerName}),
        .buttons = {tr("loc_confirm"), tr("loc_cancel")},
        .onOK = [id = param_.oprationPlayerId] { HandOver(id); }});
  }

  MemberOperationParam param_;
};

const RegisterWindow<Window_Corps_Bubble> kBubble(MemberOperationParam::kWindow);

}  // namespace

MemberOperationParam LookAtMember(const AllianceMemberRecord& member, const Ref<AllianceRecord>& alliance,
                                  const Ref<Node>& button) {
  // The type stays lookInfo, and the title and the permissions keep their defaults; an opener that
  // offers more has to set them afterwards. The offset of 100 to the left and 2 up counts from the
  // origin of the button's parent, not from the button.
  return {.oprationPlayerId = member.memberId,
          .oprationPlayerName = member.memberName,
          .oprationPlayerLevel = member.level,
          .oprationPlayerNation = member.nation,
          .oprationPlayerHeadIcon = member.headIcon,
          .oprationPlayerHeadFrame = member.headFrame,
          .oprationPlayerAlliance = alliance,
          .position = button->getParent()->convertToWorldSpace({-100, 2})};
}
