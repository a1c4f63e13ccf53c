/*
 * Lists a rally's members with their power and troops, one row each, from the detail that
 * OnOpenWindow looks up by rally id. InitUI builds the list once, with callbacks that read detail_
 * when they run, so opening the window only has to replace detail_ and refresh. OnDoEvent leaves
 * the window when the player is kicked out of this same rally or its team fails.
 */
#include "game/gve/windows/window_733_corps_gve_member_info.h"

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/gve/data_gve.h"
#include "game/gve/windows/rally_views.h"
#include "game/panels/army_cards.h"

namespace {

class Window_Corps_GVE_Member_Info : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_team_member_specifics_gve_corps.ani", Size{460, 326});
    root->At("title/title_label")->setString(tr("loc_gve_member_info"));
    // The count is 0 while detail_ is null, so a missing detail gives an empty list and ShowMember
    // is not reached without one.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return detail_ ? Count(detail_->member) : 0; },
         .file = "popup_team_member_res_btn_gve_corps.ani",
         .heights = {76},
         .show = [this](int index, const Ref<Node>& row) { ShowMember(detail_->member[index], row->At("res_anim")); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    rallyId_ = ReadParam<RallyMemberParam>(param)->rallyId;
    const auto detail = GetRallyDetailDataById(rallyId_);
    // A detail without its rally counts as no detail, because ShowMember reads the initiator from
    // detail_->rally for each row.
    detail_ = detail && detail->rally ? detail : Ref<RallyDetail>();
    list_->refresh(true);
    if (detail_) root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    // The rally concerned is read from gGVEData, so an event about another rally leaves this
    // window open.
    const bool isKicked =
        event.GetEvent() == EVENT_TYPE::e_event_type_gve_rally_be_kick_out && gGVEData.beKickOutRallyId == rallyId_;
    const bool hasFailed =
        event.GetEvent() == EVENT_TYPE::e_event_type_gve_rally_team_fail && gGVEData.failRallyId == rallyId_;
    if (isKicked || hasFailed) GoBack();
    return true;
  }

 private:
  void ShowMember(const RallyMemberRecord& member, const Ref<Node>& row) const {
    row->setSkin(member.player.playerId == detail_->rally->initiator.playerId ? "leader" : "ordinary");
    ShowRallyPlayer(row, member.player);
    row->At("fight_label")->setString(tr("loc_player_ce", {member.player.power}));
    row->At("leader_label")->setString(tr("loc_gve_leader"));
    ShowArmyStrip(row->At("slider_res"),
                  {.cards = MakeArmyCards(member.heroes, member.elite, member.player.nation, member.armies),
                   .file = "card_hero_army_item_common.ani",
                   .width = 62,
                   .troopWidth = 56});
  }

  std::int64_t rallyId_ = 0;
  Ref<RallyDetail> detail_;  // as it was when the window opened
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<Window_Corps_GVE_Member_Info> kMembers(RallyMemberParam::kWindow);

}  // namespace
