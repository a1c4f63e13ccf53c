/*
 * Shows a tip for one building of the scrum war and turns its buttons into requests to occupy,
 * inspect, attack or mark it. Opening it takes the config row and screen position from the
 * parameter, then looks up the war's record of the point and the alliance holding it. Placement,
 * texts, skins and the animation follow from these, and the view isn't redrawn while the tip is
 * open. The actions check their conditions first, then close the tip and send the request or open
 * the next window, so they take what they need from the fields before closing.
 */
#include "game/corps_battle4/windows/window_1202_corps_battle4_build_tips.h"

#include <algorithm>
#include <cmath>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/while_here.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_battle4/windows/building_kinds.h"
#include "game/panels/flag_dialog.h"
#include "game/player/player_icons.h"
#include "game/player/profile.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// A timing that ends exactly now counts as over.
bool IsRunning(const ServerTiming& timing) { return timing.EndTime() > ExactServerSeconds(); }

class WindowCorpsBattle4BuildTips : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(2);
    LoadLayout("tips_build_symbol_corps_scuffle.ani");
    SetCloseableMask(true);
    SetClickBoundBox({});
    constexpr auto kOccupy = "loc_corps_war_point_button_1", kInspect = "loc_corps_table_button_detection",
                   kAttack = "loc_corps_table_button_attack";
    // Forts have an occupy button in front, so the numbers shift: attack is button 3 at a fort but
    // button 2 at a factory or resource. OnButton relies on this order.
    for (const char* fort : {"hq", "camp"}) LabelButtons(fort, {kOccupy, kInspect, kAttack});
    for (const char* place : {"factory", "resource"}) LabelButtons(place, {kInspect, kAttack});
    root->At("station_label")->setString(tr("loc_corps_scrum_station_list"));
    root->OnClick([this](const Ref<Node>& button) { OnButton(button->buttonType(), GetButtonNumber(*button)); });
    // The warning text appears only after the tip's own animation has ended. Animations of child
    // nodes are filtered out by the comparison with root.
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node == root) root->At("warning_label")->setString(tr("loc_corps_scrum_point_warning"));
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto shown = ReadParam<ScrumBuildingTipParam>(param);
    cfg_ = shown->cfg;
    // Everything below reads the config row, so without one the tip closes at once.
    if (!cfg_) return GoBack();
    pointId_ = cfg_->int32Value("id");
    point_ = gCorpsBattle4Data.GetPointById(pointId_);
    // Emptied first, or a building without a holder would show the alliance of the tip opened
    // before.
    alliance_ = {};
    if (point_ && point_->occupier) {
      if (const auto holder = gCorpsBattle4Data.GetAlliancesById(point_->occupier->alliId)) {
        alliance_ = MakeRef<AllianceSimpleRecord>(holder->alliance);
      }
    }
    UpdatePos(shown->position);
    UpdateView();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_close_floating_window) GoBack();
    return true;
  }

 private:
  // By their IDs, from 1.
  void LabelButtons(const char* type, std::initializer_list<const char*> texts) {
    int id = 0;
    for (const char* text : texts) SetButtonText(ButtonAt(root, type, ToText(++id)), tr(text));
  }

  // Opens towards the middle of the screen.
  void UpdatePos(const Point& position) {
    constexpr double kMiddle = 100;
    const Size screen = GetScreenSize();
    const double above = position.y - screen.height / 2;
    root->setPosition(position);
    // The anchor is the board's corner or edge that sits on the point. On a 1280 x 720 screen a
    // point at (900, 500) lies 140 above the middle and gets (1, 1). At (900, 400) it is only 40
    // above, within kMiddle, and gets (1, 0.5), which centres the board vertically.
    const Point anchor{
        position.x > screen.width / 2 ? 1.0 : 0.0,
        std::abs(above) < kMiddle ? 0.5
        : above > 0               ? 1.0
                                  : 0.0};
    const Ref<Node> board = root->At("board");
    MoveWithBoard(board, [&] { board->setAnchorPoint(anchor); });
  }

  // ---- What it shows ----

  int GetKind() const { return cfg_->int32Value("type"); }
  // Only these two kinds offer the occupy button and can show a holding player. The others show a
  // power value from the level table.
  bool IsFort() const { return GetKind() == kScrumCamp || GetKind() == kScrumHeadquarters; }
  static bool IsView() { return gCorpsBattle4Data.mapState == CorpsBattle4Data::kView; }
  // Point id 0 means the player has no station.
  static bool IsStationed() { return gCorpsBattle4Data.selfPlayerPoint != 0; }
  bool IsMarked() const { return gCorpsBattle4Data.unitFlag.contains(pointId_); }

  void UpdateView() {
    auto place = split(cfg_->strValue("show_pos"), ",");
    // Makes sure both coordinates exist, since a config text with fewer parts would be read past
    // its end. "12" gives 12 and an empty second value.
    place.resize(2);
    root->At("point_icon")->setSkin("red");
    root->At("coordinate_label")->setString(tr("loc_slg_map_coordinate", {place[0], place[1]}));
    const double score = cfg_->doubleValue("score_output");
    const bool isOnce = cfg_->intValue("score_type") == 1;
    // A score_type of 1 prints the configured score as it is. Otherwise it is multiplied by 60, so
    // 0.5 is shown as 30.
    root->At("integral_label")
        ->setString(
            isOnce ? tr("loc_corps_scrum_score_once", {score}) : tr("loc_corps_scrum_score_speed", {score * 60}));
    std::string name = tr(cfg_->strValue("point_name"));
    // The destruction comes from the war's record, so a factory without one shows its plain name.
    if (GetKind() == kScrumFactory && point_) {
      name += "(" + tr("loc_corps_scrum_destruction", {FormatDestruction(point_->destroy)}) + ")";
    }
    root->At("name_label")->setString(name);
    root->At("energy_label")
        ->setString(tr("loc_corps_scrum_point_energy_type_" + ToText(GetKind()),
                       {cfg_->doubleValue("occupy_energy"), cfg_->doubleValue("energy_output")}));
    const bool isHeld = point_ && point_->occupier, isOwn = isHeld && point_->occupier->alliId == gCorpsData.corpsId;
    UpdateAllianceIconAndName(
        root->At("badge_corps"), root->At("corps_name"), alliance_ ? *alliance_ : AllianceSimpleRecord());
    root->setSkin(!isHeld ? "empty" : isOwn ? "green" : "red");
    root->At("build_anim")->setSkin(GetScrumBuildingSkin(*cfg_));
    root->At("power_label")->setString("");
    // The label was emptied just above because only this branch fills it. A level that isn't in
    // the table shows as 0.
    if (!IsFort()) {
      const auto level = TD.getTable("ct_activity_corps_scrum_level").row(cfg_->intValue("point_level"));
      root->At("power_label")->setString(GlobleFunc.FormatThousand(level ? level->doubleValue("power") : 0));
    } else if (isHeld && !IsView() && point_->occupier->player) {
      UpdatePalyerHead(*point_->occupier->player);
    }
    const Ref<Node> mark = ButtonAt(root, "biaoji");
    ShowButton(mark, !IsView());
    SetButtonLook(mark, IsMarked() ? "cancel" : "confirm");
    SetButtonText(mark, tr(IsMarked() ? "loc_corps_war_point_unmark" : "loc_corps_war_point_mark"));
    // Emptied before the animation starts, since the end callback set in InitUI writes the text
    // again.
    root->At("warning_label")->setString("");
    // The animation name is the building skin followed by the number: a skin "camp" with 3 would
    // play "camp3". Each number returned by ChooseAnimation therefore needs its animation in the
    // layout.
    root->playAnimation(GetScrumBuildingSkin(*cfg_) + ToText(ChooseAnimation(isHeld, isOwn)));
  }

  // A fort held by another alliance gives 5 if the player is stationed somewhere and 3 if not. A
  // free fort gives 4 or 1 in the same way. View mode goes before ownership at forts, so even an
  // own fort gives 4 there.
  int ChooseAnimation(bool isHeld, bool isOwn) const {
    if (IsFort()) {
      if (IsView()) return 4;
      if (isOwn) return 2;
      if (isHeld) return IsStationed() ? 5 : 3;
      return IsStationed() ? 4 : 1;
    }
    if (IsView() || isOwn) return 2;
    return IsStationed() ? 3 : 1;
  }

  void UpdatePalyerHead(const PlayerSimpleRecord& player) {
    const Ref<Node> head = root->At("player_head_anim");
    UpdatePlayerHeadAndFrame(head, player.headIcon.cfgId, player.headFrame.cfgId, "world_chat");
    UpdateAllianceIconAndName(head->At("badge_anim"), {}, alliance_ ? *alliance_ : AllianceSimpleRecord());
    root->At("player_level")->setString(tr("loc_hero_level", {player.level}));
    root->At("player_name")->setString(player.name);
    root->At("player_power")
        ->setString(
            "{T=rich/icon_fighting_capacity_12.png}" + GlobleFunc.FormatThousand(static_cast<double>(player.power)));
  }

  // ---- What it does ----

  void OnButton(const std::string& type, int number) {
    if (type == "biaoji") return UpdateFlagView();
    if (type == "hq" || type == "camp") {
      if (number == 1) OccupyUnitPos();
      if (number == 2) OpenInspect();
      if (number == 3) AttkUnitPos(true);
    } else if (type == "factory" || type == "resource") {
      if (number == 1) OpenInspect();
      if (number == 2) AttkUnitPos(false);
    }
  }

  // A stationed player gets no attack and no message. Protection is tested before the shield, so
  // its warning wins when both apply. A point without a record skips both tests and the request is
  // still sent.
  void AttkUnitPos(bool isAgainstPlayer) {
    if (IsStationed()) return;
    if (point_) {
      if (IsRunning(point_->protection)) return WarnKey("loc_corps_scrum_in_cd_tips");
      constexpr int kShield = 4;
      const bool isShielded = std::ranges::any_of(point_->skill, [](const ScrumWarPointSkillRecord& skill) {
        // A shield without a timing counts as active for as long as it is listed, one with a
        // timing only until its end.
        return skill.cfgId == kShield && (!skill.timing || IsRunning(*skill.timing));
      });
      if (isShielded) return WarnKey("loc_corps_scrum_under_protect_tips");
    }
    ScrumWarTarget target{.pointId = pointId_};
    // A player is named as target only at a fort that has one. In the other cases targetId keeps
    // its default and the point alone is given.
    if (isAgainstPlayer && point_ && point_->occupier && point_->occupier->player) {
      target.targetId = point_->occupier->player->playerId;
    }
    GoBack();
    gCorpsBattle4Data.RequestBattleStart(target);
  }

  void OccupyUnitPos() {
    if (IsStationed()) return WarnKey("loc_corps_scrum_stationing_tips");
    // Copied so that the request after GoBack doesn't read a field of the closed window.
    const int point = pointId_;
    GoBack();
    RequestOccupyPoint(point);
  }

  void OpenInspect() {
    const ScrumWarInspection inspection{pointId_, GetScrumWarRegion(), alliance_};
    GoBack();
    // The reply comes when the tip is already closed, so the callback captures its own copy of the
    // inspection and not the window.
    RequestInspectCorps4Battle(inspection, WhileHere([inspection](const Ref<OtherPlayerInfoRecord>& city) {
                                 gCorpsBattle4Data.RequestCheckCity(inspection, city);
                               }));
  }

  void UpdateFlagView() {
    constexpr int kFlagWindow = 1206;
    if (gCorpsData.selfTitle != CORPS_JOB_TYPE::leader) return WarnKey("loc_corps_scrum_mark_tips");
    // Both values are read before closing. A marked point is cleared by sending an empty flag,
    // while an unmarked one opens the flag window, which gets the point id.
    const bool isMarked = IsMarked();
    const int point = pointId_;
    GoBack();
    if (isMarked) {
      RequestUnitFlag(point, {});
    } else {
      OpenWindow(kFlagWindow, MarkPointParam{point});
    }
  }

  Ref<ConfigRow> cfg_;
  // Config id of the shown building, also used to look up its war record and its mark.
  int pointId_ = 0;
  Ref<ScrumWarPointRecord> point_;      // as it was when the tip opened; empty when the war knows none
  Ref<AllianceSimpleRecord> alliance_;  // that holds it
};

const RegisterWindow<WindowCorpsBattle4BuildTips> kBuildTips(ScrumBuildingTipParam::kWindow);

}  // namespace
