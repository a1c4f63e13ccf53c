/*
 * Lets members be ticked in a list and sends the ticked ones as the garrison of one point. Opening
 * the window fills chosen_ with those who already stand at the point, tapping a row changes only
 * chosen_ and that row, and nothing is sent until the player confirms. The rows are drawn from the
 * copied parameter plus chosen_, so a row drawn again shows the choice as it stands.
 */
#include "game/corps_battle/windows/window_757_corps_battle_garrison.h"

#include <set>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps_battle/windows/war_views.h"
#include "game/player/player_icons.h"
#include "host/config_table.h"

namespace {

class WindowCorpsBattleGarrison : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_defend_corps_battle.ani");
    root->At("title/title_label")->setString(tr("loc_corps_war_set_defender"));
    root->At("member_label")->setString(tr("loc_corps_war_member_list"));
    root->At("state_label")->setString(tr("loc_corps_war_member_state"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_button_confirm"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(param_.playerList); },
         .file = "popup_defend_res_corps_battle.ani",
         .heights = {38},
         .show = [this](int index, const Ref<Node>& row) { ShowMember(At(index), row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "xuanze") Toggle(index);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") SetGarrisonPlayer();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<CorpsBattleGarrisonParam>(param);
    // The choice belongs to one opening of the window; ticks left from an earlier point would
    // otherwise be sent for this one.
    chosen_.clear();
    if (param_.curPointId <= 0) return;
    // Starts from the present garrison. As confirming sends the full set, leaving these members
    // out would drop them from the request.
    for (const CorpsBattleGarrisonRecord& member : param_.playerList) {
      if (member.pointId == param_.curPointId) chosen_.insert(member.playerId);
    }
    const auto row = TD.getTable("ct_corps_war_point").row(param_.curPointId);
    if (row) root->At("building_icon")->setSkin(row->strValue("model"));
    root->At("name_label")->setString(GetWarPointName(param_.curPointId));
    root->At("state_icon")->setSkin(GetWarPointColor(param_.curPointId));
    const auto point = GetPointData(param_.curPointId);
    // This is the count held in the war data, not the number of ticks, so toggling rows doesn't
    // change it.
    root->At("number_label")->setString(tr("loc_corps_war_point_defender_num", {point ? point->memberCount : 0}));
    list_->refresh(true);
  }

 private:
  const CorpsBattleGarrisonRecord& At(int index) const { return param_.playerList[index]; }

  void ShowMember(const CorpsBattleGarrisonRecord& member, const Ref<Node>& row) {
    // The row first gets a default head and the unchosen look, and later steps override them. A
    // member missing from playerSimpleMap keeps that head, and the name and power labels aren't
    // touched.
    UpdatePlayerHeadAndFrame(row->At("player_head_anim"));
    ShowChoice(row, false);
    const auto simple = param_.playerSimpleMap.find(member.playerId);
    if (simple != param_.playerSimpleMap.end()) {
      const PlayerSimpleRecord& player = simple->second;
      UpdatePlayerHeadAndFrame(
          row->At("player_head_anim"), player.headIcon.cfgId, player.headFrame.cfgId, "world_chat", player.nation);
      row->At("name_label")->setString(player.name);
      row->At("fight_label")->setString(tr("loc_player_ce", {player.power}));
      // Standing at the headquarters counts as free. With headquarters 1 and current point 4, a
      // member at 0, 1 or 4 isn't elsewhere, but one at 6 is.
      const bool isElsewhere =
          member.pointId > 0 && member.pointId != gCorpsBattleData.selfHQId && member.pointId != param_.curPointId;
      if (isElsewhere) {
        row->setSkin("defend");
        row->At("state_label")->setString(tr("loc_corps_war_member_def_other", {GetWarPointName(member.pointId)}));
      }
    }
    // Comes after the test for other points so that the tick wins: a member stationed elsewhere
    // but chosen here is shown as defending here.
    if (chosen_.contains(member.playerId)) {
      ShowChoice(row, true);
      row->At("tick_anim")->playAnimation("Push", -1, true);
    }
  }

  static void ShowChoice(const Ref<Node>& row, bool isChosen) {
    row->setSkin(isChosen ? "current" : "not_defend");
    row->At("tick_anim")->setSkin(isChosen ? "activation" : "not_activation");
    row->At("state_label")->setString(tr(isChosen ? "loc_corps_war_member_def_here" : "loc_corps_war_member_def_none"));
  }

  void Toggle(int index) {
    const std::int64_t id = At(index).playerId;
    // erase returns how many ids it removed. 0 means the member wasn't chosen and is now added; 1
    // means the tick has just been taken away.
    const bool isChosen = chosen_.erase(id) == 0;
    if (isChosen) chosen_.insert(id);
    // The list may have no node for this index. The choice is already stored by then, and
    // ShowMember reads it when the row is next drawn.
    const Ref<Node> row = list_->GetItem(index);
    if (!row) return;
    ShowChoice(row, isChosen);
    if (isChosen) row->At("tick_anim")->playAnimation("Push");
  }

  // Closes right after sending, without waiting for an answer. An empty choice is sent too, as an
  // empty list, whereas without a point nothing is sent.
  void SetGarrisonPlayer() {
    if (param_.curPointId > 0) {
      RequestGarrisonPoint(param_.curPointId, std::vector<std::int64_t>(chosen_.begin(), chosen_.end()));
    }
    GoBack();
  }

  CorpsBattleGarrisonParam param_;
  // Player ids; being a set, it holds no id twice, and the request lists them in ascending order.
  std::set<std::int64_t> chosen_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowCorpsBattleGarrison> kGarrison(CorpsBattleGarrisonParam::kWindow);

}  // namespace
