/*
 * Shows one point's name, state and defenders, and offers to attack a defender or to mark the
 * point. Everything is drawn by Show from the shared war data, and members_ is a copy made there,
 * so rows and attacks use the same order. The stored members may belong to another point, which is
 * why they count only while memberListPoint matches. A refresh event redraws the window and, if
 * the members shown are this point's, also asks for them anew. Attacking closes the window before
 * the fight is requested.
 */
#include "game/corps_battle/windows/window_761_corps_battle_point_info.h"

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/windows/war_views.h"
#include "game/panels/flag_dialog.h"
#include "game/player/player_icons.h"
#include "host/data/player.h"

namespace {

class WindowCorpsBattlePointInfo : public WindowBase {
 public:
  void InitUI() override {
    LoadLayout("tips_point_corps_battle.ani");
    root->At("attack_label")->setString(tr("loc_corps_table_button_attack"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(members_); },
         .file = "tips_point_corps_battle_res.ani",
         .show = [this](int index, const Ref<Node>& row) { ShowMember(index, row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               // The button's index refers to members_, which Show rebuilds and follows with a
               // list refresh.
               if (button->buttonType() == "gongji") Attack(index);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "biaoji") Mark();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<CorpsBattlePointInfoParam>(param);
    root->setPosition(param_.touchPos);
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() != EVENT_TYPE::e_event_type_corps_battle_point_refresh) return true;
    const auto* changed = event.As<CorpsBattlePointEvent>();
    // As many defenders as before may be others. One push may tell of each troop there: it is one question.
    if (changed && changed->pointId == param_.pointId && HasMembers()) {
      // The shared name "members" is what joins the requests of several events into one.
      root->scheduleOnce([this] { RequestMembers(); }, 0, "members");
    }
    // Draws at once with the stored members; if new ones were asked for, their reply draws again.
    Show();
    return true;
  }

  // The map clears its selection; the point's menu goes with it.
  void GoBack() override { CloseAfter(param_.callback); }

 private:
  bool IsMarked() const { return gCorpsBattleData.flagList.contains(param_.pointId); }
  // The store holds the members of the point that was asked for last, maybe in another war.
  bool HasMembers() const { return gCorpsBattleData.memberListPoint == param_.pointId; }
  // The point must be known, be held by an enemy or by NPCs, and pass CheckStayInPoint. Both the
  // hint label and the row buttons depend on this test.
  bool CanAttack() const {
    const auto point = GetPointData(param_.pointId);
    return point && (point->state == kPointEnemy || point->state == kPointNpc) && CheckStayInPoint(param_.pointId);
  }

  void RequestMembers() {
    RequestPointMemberList(param_.pointId, WhileOpen([this, asked = param_.pointId](const CorpsBattleMembersReply&) {
                             // The window can move to another point while a reply is under way. If
                             // 4 was asked for and 7 is now open, the reply for 4 leads to a
                             // request for 7 instead of a redraw.
                             if (asked != param_.pointId) return RequestMembers();  // another point's came before
                             Show();
                           }));
  }

  void Show() {
    // Cleared even when the stored members are another point's, so the list is then empty rather
    // than showing the wrong defenders.
    members_.clear();
    if (HasMembers()) {
      members_ = gCorpsBattleData.playerMemberList;
      const auto& others = gCorpsBattleData.npcMemberList;
      // NPCs follow the players, so a row's index runs through both groups.
      members_.insert(members_.end(), others.begin(), others.end());
    }
    const auto point = GetPointData(param_.pointId);
    root->At("name_label")->setString(GetWarPlaceName(param_.pointId));
    root->At("coordinate_label")->setString(GetWarPlacePosition(param_.pointId));
    root->At("state_icon")->setSkin(GetWarPointColor(param_.pointId));
    // The count comes from the point's own data, not from the length of the list, but it shows 0
    // until the members are this point's.
    root->At("number_label")
        ->setString(tr("loc_corps_war_point_defender_num", {point && HasMembers() ? point->memberCount : 0}));
    root->At("attack_label")->setVisible(CanAttack() && !members_.empty());
    // Marking is for the leader alone. CheckShowPointMenu stands first, so corpsInfo is read only
    // once it has passed.
    const bool canMark =
        CheckShowPointMenu(param_.pointId) && gCorpsData.corpsInfo->ownerId == DataPlayer.GetPlayerID();
    const Ref<Node> mark = ButtonAt(root, "biaoji");
    ShowButton(mark, canMark);
    SetButtonText(mark, tr(IsMarked() ? "loc_corps_war_point_unmark" : "loc_corps_war_point_mark"));
    list_->refresh();
  }

  void ShowMember(int index, const Ref<Node>& row) const {
    const PlayerSimpleRecord& member = members_[index];
    UpdatePlayerHeadAndFrame(
        row->At("player_head_anim"), member.headIcon.cfgId, member.headFrame.cfgId, "world_chat", member.nation);
    row->At("name_label")->setString(member.name);
    row->At("fight_label")->setString(tr("loc_player_ce", {member.power}));
    ShowButton(ButtonAt(row, "gongji"), CanAttack());
  }

  void Attack(int index) {
    // Target and point are copied before GoBack, so the request doesn't depend on the state of a
    // window that is closing.
    const std::int64_t target = members_[index].playerId;
    const int point = param_.pointId;
    GoBack();
    RequestCorpsBattleStartFight(point, target);
  }

  // One button both marks and unmarks. Removing a mark is sent directly, while placing one goes
  // through window 760, where its content is chosen.
  void Mark() {
    constexpr int kFlagWindow = 760;
    if (IsMarked()) {
      RequestPointFlag(param_.pointId, true);
    } else {
      OpenWindow(kFlagWindow, MarkPointParam{param_.pointId});
    }
  }

  CorpsBattlePointInfoParam param_;
  std::vector<PlayerSimpleRecord> members_;  // who defends the point
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowCorpsBattlePointInfo> kPointInfo(CorpsBattlePointInfoParam::kWindow);

}  // namespace
