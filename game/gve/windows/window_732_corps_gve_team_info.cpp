// A rally's team: who is in it, and what the player can do there.
#include "game/gve/windows/window_732_corps_gve_team_info.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/gve/data_gve.h"
#include "game/gve/windows/rally_views.h"
#include "game/gve/windows/window_733_corps_gve_member_info.h"
#include "game/panels/reward_strip.h"
#include "game/player/profile.h"
#include "game/tips/action_bubble.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

// The window keeps only rallyId_ of its own; detail_ is fetched anew from the stored data by each
// Renew. Events and replies lead to Renew, which redraws everything from detail_, and the main
// button chooses its action from the same state and membership as its label. A null detail_ means
// that the rally isn't known yet, and then the window shows empty texts and its buttons do nothing
// but close.
class Window_Corps_GVE_Team_Info : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_muster_team_state_gve_corps.ani", Size{524, 326});
    root->At("title/title_label")->setString(tr("loc_function_name_gve"));
    root->At("reward_label")->setString(tr("loc_gve_rewards"));
    root->At("team_btn/btn_label")->setString(tr("loc_gve_team_info"));
    // There is a row for each place, not for each member. If most is 5 and the team has 3 members,
    // rows 3 and 4 show a free place.
    list_ = CreateList(
        root->At("slider_player"),
        {.count = [this] { return static_cast<int>(limits_.most); },
         .file = "popup_muster_player_state_gve_corps.ani",
         .heights = {55},
         .show = [this](int index, const Ref<Node>& row) { ShowMember(index, row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               const RallyMemberRecord* member = GetMember(index);
               // A click on a free place has no member behind it.
               if (!member) return;
               if (button->buttonType() == "ti") Kick(member->player.playerId);
               if (button->buttonType() == "player") OpenBubble(list_->GetItem(index), member->player.playerId);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      // Act and GetRallyId read detail_ without a check, so it is tested here.
      if (button->buttonType() == "queren" && detail_) Act();
      if (button->buttonType() == "xiangqing" && detail_) OpenWindow(RallyMemberParam{GetRallyId()});
    });
    callbackOnUpdate = [this](double) { ShowTimes(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<RallyTeamParam>(param);
    // Must come before Renew, which refreshes the list: the number of its rows is limits_.most.
    limits_ = GetRallyLimits();
    selfClickOpenFight_ = false;
    rallyId_ = opened->rallyId;
    // The window is opened either by a rally's id or by a point's id as the key. A key wins, and
    // the rally is taken from that point; an unknown point, or one without a rally, gives 0.
    if (opened->key != 0) {
      const auto point = GetRallyPointDataByPointId(opened->key);
      rallyId_ = point ? point->rallyId.value_or(0) : 0;
      // The request brings fresh data, and the Renew below shows what is already stored in the
      // meantime. WhileOpen drops a reply that comes after closing.
      if (rallyId_ > 0) RequestRallyDetailData(rallyId_, WhileOpen([this](const Ref<RallyDetail>&) { Renew(); }));
    }
    Renew();
    if (detail_) root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    if (!detail_) return true;
    // The ids in gGVEData are set only while their event is posted. An empty optional equals no
    // id, so the comparison is simply false then.
    const auto isThis = [this](const std::optional<std::int64_t>& rally) { return rally == GetRallyId(); };
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_gve_rally_add_new_rally:  // the first news of a rally that the player has called
      case EVENT_TYPE::e_event_type_gve_update_rally_detail:
        // A leader whose battle has started is about to enter the map, so updates no longer redraw
        // or close this window.
        if (!selfClickOpenFight_) RenewOrLeave();
        break;
      case EVENT_TYPE::e_event_type_gve_rally_be_kick_out:
        if (isThis(gGVEData.beKickOutRallyId)) GoBack();
        break;
      case EVENT_TYPE::e_event_type_gve_rally_team_fail:
        if (isThis(gGVEData.failRallyId)) GoBack();
        break;
      case EVENT_TYPE::e_event_type_gve_rally_team_success:
        // Those who belong to the rally stay and get the new button; for others there is nothing
        // left to join.
        if (isThis(gGVEData.successRallyId)) GetIsJoinRally(GetRallyId()) ? Renew() : GoBack();
        break;
      default: break;
    }
    return true;
  }

 private:
  // Reads detail_ without a check, as do IsForming, IsLeader and IsMember, so it must be set when
  // they are called. Renew guarantees that a set detail_ also has its rally.
  std::int64_t GetRallyId() const { return detail_->rally->rallyId; }
  // Null for a place that nobody has taken. The pointer leads into detail_, so it mustn't be kept
  // beyond the next Renew; the callbacks take the player's id instead.
  const RallyMemberRecord* GetMember(int index) const {
    return detail_ && index < std::ssize(detail_->member) ? &detail_->member[index] : nullptr;
  }
  bool IsForming() const { return detail_->rally->state == RallyRecord::kForming; }
  bool IsLeader() const { return detail_->rally->initiator.playerId == DataPlayer.GetPlayerID(); }
  bool IsMember() const {
    return std::ranges::any_of(detail_->member, [](const auto& member) {
      return member.player.playerId == DataPlayer.GetPlayerID();
    });
  }

  // ---- What it shows ----

  // Only members are told by an event that the battle has started.
  void RenewOrLeave() {
    // Has to be read before Renew replaces detail_. Only the step from forming to started closes
    // the window, so an outsider who opens a rally already under way isn't sent off by the next
    // update.
    const bool wasForming = IsForming();
    Renew();
    // Renew may have lost the rally, hence the second test of detail_ before IsForming reads it.
    if (wasForming && detail_ && !IsForming() && !IsMember() && !GetIsJoinRally(rallyId_)) GoBack();
  }

  void Renew() {
    const auto detail = GetRallyDetailDataById(rallyId_);
    // A detail without its rally is treated as none, so the rest of the class needs just one test.
    detail_ = detail && detail->rally ? detail : Ref<RallyDetail>();
    const auto plant = detail_ ? TD.getTable("ct_corps_h3o").row(detail_->rally->gve.cfgId) : Ref<ConfigRow>();
    root->At("fight_label")->setString(plant ? tr("loc_player_ce", {plant->intValue("power")}) : "");
    root->At("name_label")->setString(GetPlantName(plant.get()));
    ShowPlantGains(root, plant.get());
    // The rewards depend on the role: the leader sees the leader's columns, everybody else the
    // members'.
    if (plant) ShowRewardStrip(root->At("slider_prop"), {.rewards = GetRallyRewards(*plant, IsLeader())});
    root->At("muster_label")
        ->setString(detail_ ? tr("loc_gve_members_num", {Count(detail_->member), limits_.most}) : "");
    root->At("confirm_btn/btn_label")->setString(tr(GetActionLabel()));
    list_->refresh(true);
    ShowTimes();
  }

  // Must follow the same order as Act, or the button would promise something else than it does.
  // The state comes first: once the rally has started, leader, member and outsider all get the
  // battle label.
  const char* GetActionLabel() const {
    if (!detail_) return "loc_gve_start_battle";
    if (!IsForming()) return "loc_gve_enter_battle";
    if (IsLeader()) return "loc_gve_start_battle";
    return IsMember() ? "loc_gve_leave" : "loc_gve_join_in";
  }

  void ShowTimes() {
    if (!detail_) {
      root->At("time_label")->setString("");
      root->At("muster_time")->setString("");
      return;
    }
    // Two ends are counted down: the plant's own and that of the gathering.
    const std::int64_t open = SecondsUntil(detail_->rally->gve.endAt), gather = SecondsUntil(detail_->rally->endAt);
    // The plant's end closes the window. The gathering's end doesn't: its label just keeps the
    // last text, since a rally that has started can still be entered.
    if (open < 0) return GoBack();
    root->At("time_label")->setString(timeutils::FormatTimePeriod(open).text);
    if (gather >= 0) root->At("muster_time")->setString(timeutils::FormatTimePeriod(gather).text);
  }

  void ShowMember(int index, const Ref<Node>& row) const {
    const RallyMemberRecord* member = GetMember(index);
    // Rows are used again for other members, so the frames are set both ways and not only hidden.
    for (const char* frame : {"player_anim/frame_below", "player_anim/frame_upper"})
      row->At(frame)->setVisible(member != nullptr);
    if (!member) {
      row->setSkin("join");
      row->At("player_anim")->setSkin("join");
      row->At("player_anim/reddot")->setVisible(false);
      row->At("join_label")->setString(tr("loc_gve_wait_for_join"));
      return;
    }
    const bool isLeader = member->player.playerId == detail_->rally->initiator.playerId;
    // The leader's row looks the same to everyone. The other rows get the kick button only if the
    // viewer leads the rally and it is still forming; once it has started they are ordinary for
    // the leader, too.
    row->setSkin(isLeader ? "leader" : IsLeader() && IsForming() ? "kick" : "ordinary");
    ShowRallyPlayer(row, member->player);
    row->At("fight_label")->setString(tr("loc_player_ce", {member->player.power}));
    row->At("leader_label")->setString(tr("loc_gve_leader"));
  }

  // ---- The members ----

  void Kick(std::int64_t player) {
    // Checked again here, because the row or the bubble that was clicked may date from before the
    // rally started. It also keeps the leader from kicking himself.
    if (!IsLeader() || !IsForming() || player == DataPlayer.GetPlayerID()) return;
    // The rally's id is taken now, so the answer concerns the rally that was on show when the
    // question was asked, whatever the window holds later.
    AskToConfirm(tr("loc_gve_kick_confirm"), [player, rally = GetRallyId(), renew = WhileOpen([this] { Renew(); })] {
      RequestKickRallyMember(rally, player, renew);
    });
  }

  void OpenBubble(const Ref<Node>& row, std::int64_t player) {
    if (player == DataPlayer.GetPlayerID()) return;
    // Visiting needs only the player's id and works without this window. Kicking uses the window
    // and is therefore wrapped in WhileOpen.
    std::vector<BubbleAction> actions = {
        {"{S=8}" + tr("loc_chat_more_info"), [player] { RequestVisitOtherCity(player); }}};
    if (IsLeader() && IsForming()) {
      actions.push_back({"{S=8}" + tr("loc_h3o_kick_out"), WhileOpen([this, player] { Kick(player); }), "red_xc1"});
    }
    ShowActionBubble(
        {.parent = row->At("player_anim"), .actions = std::move(actions), .margin = 18, .offsetPos = {26, 10}});
  }

  // ---- The main button ----

  void Act() {
    const std::int64_t rally = GetRallyId();
    if (!IsForming()) {
      EnterCorpsRallyMap(rally);
    } else if (IsLeader()) {
      // The leader counts as a member here if the list contains him: with fewest at 2 and one
      // entry, the warning is shown and nothing is sent.
      if (std::ssize(detail_->member) < limits_.fewest)
        return WarnKey("loc_h3o_team_member_not_enough", {limits_.fewest});
      // The map is entered only after the server's reply. The flag is set first, so that events
      // posted on the way there no longer touch this window.
      RequestStartRallyBattle(rally, WhileOpen([this, rally] {
                                selfClickOpenFight_ = true;
                                EnterCorpsRallyMap(rally);
                              }));
    } else if (IsMember()) {
      // No callback is given, so the member list and the button change with a later update event.
      RequestLeaveRallyTeam(rally);
    } else {
      Join();
    }
  }

  // The player's own limit is checked first, then the room in the team, and each warning ends the
  // attempt. Both tests use >=, so with a limit of 3 a player in 3 rallies is turned away.
  void Join() {
    if (std::ssize(gGVEData.myJoinRallyIds) >= limits_.rallies)
      return WarnKey("loc_gve_tips_team_limited", {limits_.rallies});
    if (std::ssize(detail_->member) >= limits_.most) return WarnKey("loc_gve_tips_team_full", {limits_.most});
    // One action for both ways below, so joining at once and joining after the question send the
    // same request and renew the window alike.
    const auto join = [rally = GetRallyId(), renew = WhileOpen([this] { Renew(); })] {
      RequestJoinRallyTeam(rally, renew);
    };
    // Having no rewards left today doesn't forbid joining; the player is only asked first.
    gGVEData.todayRewardRemain > 0 ? join() : AskToConfirm(tr("loc_h3o_no_reward_times"), join);
  }

  // Kept apart from detail_, so that Renew can look for the rally again even when its detail
  // wasn't known before.
  std::int64_t rallyId_ = 0;
  Ref<RallyDetail> detail_;
  RallyLimits limits_;
  bool selfClickOpenFight_ = false;  // the leader has started the battle and is on his way
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<Window_Corps_GVE_Team_Info> kTeam(RallyTeamParam::kWindow);

}  // namespace
