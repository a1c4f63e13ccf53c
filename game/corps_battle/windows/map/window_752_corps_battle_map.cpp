// Window 752, the legion war's map: its points with their menus, the marches between them, and the camera. It belongs
// to the war's scene.
#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/map_marks.h"
#include "game/common/points.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle/windows/map/marches.h"
#include "game/corps_battle/windows/war_views.h"
#include "game/corps_battle/windows/window_756_corps_battle_march.h"
#include "game/corps_battle/windows/window_757_corps_battle_garrison.h"
#include "game/corps_battle/windows/window_761_corps_battle_point_info.h"
#include "game/player/player_icons.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/place.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// The point on which the overview is centred, and from which FocusSelfPos measures its distance.
constexpr int kMiddle = 13;
constexpr int kOverviewZoom = 54, kFocusZoom = 55, kFocusSpeed = 56;  // of ct_corps_config
// Names the scheduled opening, so that DeletePointDelayAction can cancel exactly the one that
// FocusCameraToPoint set.
constexpr const char* kFocus = "focus";

void MoveCamera(int zoomKey, const Point& target, double seconds) {
  event_corps_battle_map_move move;
  move.m_fTransitionTime = seconds;
  move.m_nModifyFlag = 3;
  move.m_fCameraZoom = GetCorpsConstValue(zoomKey).value_or(1);
  move.m_posTarget = target;
  PostEvent(move.Make());
}

double GetMoveTime(const Point& from, const Point& to) {
  constexpr double kLongest = 1.5;
  const double speed = GetCorpsConstValue(kFocusSpeed).value_or(0);
  return speed > 0 ? std::min(GetTwoPointDistance(from, to) / speed, kLongest) : kLongest;
}

void TellCameraMove(bool isMoving) {
  event_set_corps_battle_camera_move command;
  command.isCorpsBattleCameraMove = isMoving;
  PostEvent(command.Make());
}

// InitPoints builds the points from the config table, and RefreshPoint redraws one from
// gCorpsBattleData. A tap goes through RequestOpenPoint to ShowPoint, which selects the point, and
// RefreshPointMenu then offers what ChooseOperations allows. Server changes arrive as events in
// OnDoEvent, and marches are passed on to marches_.
class WindowCorpsBattleMap final : public WindowScene {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void OnClose() override;

 private:
  // ---- Points ----
  struct Place {
    Ref<Node> point, menu;
  };
  // The values index kSkins, complete the text keys of the buttons and travel as button tags, so
  // renumbering means changing all of these together.
  enum Operation { kOccupy = 1, kGarrison = 2, kMarch = 3, kDefend = 4, kGoBack = 5, kGiveUp = 6 };

  void UpdateUI();
  void InitPoints();
  void RefreshPoint(int pointId);
  void ShowHolder(int pointId, const CorpsBattlePointRecord& point, const Place& place);
  void RequestOpenPoint(int pointId);
  void ShowPoint(int pointId);
  void RefreshPointMenu(int pointId);
  std::vector<Operation> ChooseOperations(int pointId, const CorpsBattlePointRecord& point) const;
  void TapOperation(int pointId, int operation);
  void OpenOperationUI(int operation);
  void EndProtections();

  // Holds only points whose two nodes were found on the picture, whereas positions_ has every row
  // of the table.
  std::map<int, Place> places_;
  std::map<int, Point> positions_;                 // on the map's picture
  // Holds points whose protection was still running when they were last refreshed; RefreshPoint
  // removes the entry and ShowHolder puts it back if needed.
  std::map<int, std::int64_t> protectFinishTime_;  // server time in seconds
  // 0 while no point is selected.
  int curSelectPointId_ = 0;
  // Tells whether the current stage still had time left at the last UpdateUI, not merely that the
  // window is open.
  bool opened_ = false;
  std::int64_t lastUpdateTime_ = 0;
  // Empty until a reply has come. An empty value lets a march through, while 0 stops it with a
  // warning.
  std::optional<int> marchPoints_;  // of the way to the point that was opened last
  std::int64_t marchDuration_ = 0;

  // ---- The camera ----
  Point GetWorldPosition(int pointId) const;
  void ShowOverview();
  void FocusSelfPos();
  void FocusCameraToPoint(int pointId);
  void DeletePointDelayAction();

  // True from the moment FocusCameraToPoint schedules an opening until that fires or is cancelled.
  bool isFocusPending_ = false;

  Ref<Node> map_, picture_;
  // Keeps a reference to positions_, so it must be declared after it: members are built in this
  // order and destroyed in reverse.
  CorpsBattleMarches marches_{positions_};
};

void WindowCorpsBattleMap::InitUI() {
  constexpr double kScale = 2.5;
  AlignCenter();
  root = GetUILayer();
  map_ = Node::createNodeFromFile("map_corps_battle_ui.ani");
  map_->setPosition(-108, GetScreenSize().height + 278);
  root->addChild(map_);
  picture_ = map_->At("map_pic");
  picture_->setScale(kScale);
  marches_.InitUI(picture_);
  for (const char* effect : {"yun2", "yun1", "shuye1", "shuye2", "shuye3", "huo1", "xiaxue1", "sha1", "da_yun"}) {
    // Undoes the picture's scale for the effects: 2.5 times 0.4 leaves them at their own size.
    if (const Ref<Node> node = picture_->Find(effect)) node->setScale(1 / kScale);
  }
  callbackOnUpdate = [this](double) {
    marches_.OnUpdate();
    EndProtections();
  };
}

void WindowCorpsBattleMap::OnOpenWindow(const WindowParam&) {
  // This must come first, since it fills the positions at which the marches place their vehicles.
  UpdateUI();
  marches_.OnOpenWindow();
}

// Stops EndProtections from refreshing points after the window has closed.
void WindowCorpsBattleMap::OnClose() { opened_ = false; }

bool WindowCorpsBattleMap::OnDoEvent(const Event& event) {
  // Gives 0 for an event that carries no point, which the checks for a positive id below then
  // filter out.
  const auto getPoint = [&] {
    const auto* changed = event.As<CorpsBattlePointEvent>();
    return changed ? changed->pointId : 0;
  };
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_corps_battle_scene_switch_head: ShowOverview(); break;
    case EVENT_TYPE::e_event_type_corps_battle_map_refresh: UpdateUI(); break;
    case EVENT_TYPE::e_event_type_corps_battle_march_refresh:
      marches_.UpdatePlayerMarch(gCorpsBattleData.refreshMarchMap);
      break;
    case EVENT_TYPE::e_event_type_corps_battle_march_delete:
      marches_.DeletePlayerMarch(gCorpsBattleData.deleteMarchs);
      break;
    case EVENT_TYPE::e_event_type_corps_battle_garrison_point_refresh: marches_.UpdateGarrisonPoint(); break;
    case EVENT_TYPE::e_event_type_corps_battle_point_refresh:
      if (getPoint() > 0) {
        RefreshPoint(getPoint());
        RefreshPointMenu(getPoint());
      }
      break;
    case EVENT_TYPE::e_event_type_corps_battle_point_data_refresh:
      if (getPoint() > 0) {
        // The info window is closed first and opened again once the new data has been requested.
        WindowManager.GetCurrentWindowManager().CloseWindow(CorpsBattlePointInfoParam::kWindow);
        RequestOpenPoint(getPoint());
      }
      break;
    case EVENT_TYPE::e_event_type_corps_battle_point_focus:
      // Without a point, the camera goes to the player's own vehicle.
      getPoint() > 0 ? FocusCameraToPoint(getPoint()) : FocusSelfPos();
      break;
    case EVENT_TYPE::e_event_corps_battle_map_cancel_camera_move: DeletePointDelayAction(); break;
    default: break;
  }
  return true;
}

// ---- The points ----

void WindowCorpsBattleMap::UpdateUI() {
  // Zero makes the next EndProtections run at once instead of waiting out its second.
  lastUpdateTime_ = 0;
  // Cleared before InitPoints, so that none of the rebuilt points is drawn as selected.
  curSelectPointId_ = 0;
  protectFinishTime_.clear();
  marches_.ClearLines();
  InitPoints();
  const ServerTiming& timing = gCorpsBattleData.stageTiming;
  opened_ = timing.EndSecond() > ServerSeconds();
  // Only during preparation does a cloud cover the enemy's side: base 25 lies under the right one,
  // base 1 under the left. In other stages 0 matches neither, and both are hidden.
  const int enemy = gCorpsBattleData.stage == CorpsBattleStage::Stage_Battle_PrePare ? gCorpsBattleData.enemyHQId : 0;
  for (const auto& [cloud, base] : {std::pair("cloud_right", 25), {"cloud_left", 1}}) {
    const Ref<Node> onPicture = picture_->Find(cloud);
    (onPicture ? onPicture : map_->At(cloud))->setVisible(enemy == base);
  }
}

void WindowCorpsBattleMap::InitPoints() {
  places_.clear();
  positions_.clear();
  for (const auto& row : TD.getTable("ct_corps_war_point").m_rows) {
    const int id = row->int32Value("id");
    const Point position = ReadPoint(row->strValue("pos"));
    // Stored before the nodes are checked, so marches can pass through a point that has no nodes
    // of its own.
    positions_[id] = position;
    const std::string& name = row->strValue("node");
    const Place place{picture_->Find(name), picture_->Find(name + "_0")};
    if (!place.point || !place.menu) continue;
    for (const Ref<Node>& node : {place.point, place.menu}) {
      node->setSkin(row->strValue("model"));
      node->setPosition(position);
    }
    place.point->At("build_btn")->setTag(id);
    place.point->At("build_btn")->OnClick([this, id](const Ref<Node>&) {
      // Drops an opening still pending from a camera move, which would otherwise replace the point
      // tapped here.
      PostEvent(EVENT_TYPE::e_event_corps_battle_map_cancel_camera_move);
      if (CheckPointCanClick(id)) RequestOpenPoint(id);
    });
    place.menu->At("menu_btn")->OnClick([this, id](const Ref<Node>& button) {
      // The handler sits on the whole menu, and the tag of the pressed part is the operation that
      // RefreshPointMenu gave it.
      if (button->buttonType() == "operation") TapOperation(id, button->getTag());
    });
    // RefreshPoint looks the place up in places_, so it has to be stored first.
    places_[id] = place;
    RefreshPoint(id);
  }
}

// Hides every optional part first and then shows what applies now, so nothing is left over from an
// earlier holder. It may be called for 0 or an unknown id, which it ignores.
void WindowCorpsBattleMap::RefreshPoint(int pointId) {
  const auto found = places_.find(pointId);
  if (found == places_.end()) return;
  const Place& place = found->second;
  const Ref<Node> frame = place.point->At("bottom_build");
  frame->setVisible(false);
  frame->setSkin("white");
  place.point->At("badge_corps")->setVisible(false);
  for (const char* part : {"war_symbol", "bubble_symbol", "shield_build"}) place.menu->At(part)->setVisible(false);
  place.point->playAnimation("idle");
  place.menu->playAnimation("menu");
  protectFinishTime_.erase(pointId);

  std::string name = GetWarPointName(pointId);
  const bool isOwnBase = pointId == gCorpsBattleData.selfHQId;
  // The two headquarters don't go through ShowHolder; they have no marks, badge or protection
  // here.
  if (isOwnBase || pointId == gCorpsBattleData.enemyHQId) {
    if (CheckIsCorpsBattleing()) {
      frame->setVisible(true);
      frame->setSkin(isOwnBase ? "blue" : "red");
      // The names are taken from points 1 and 25 by ownership, not by side: the player's own base
      // is named after point 1 even if it is point 25.
      name = GetWarPointName(isOwnBase ? 1 : 25);
    } else {
      name = tr("loc_corps_war_point_base_name_preview");
    }
  } else if (const auto point = GetPointData(pointId)) {
    ShowHolder(pointId, *point, place);
  }
  place.menu->At("build_name")->setString(name);
  const bool isSelected = pointId == curSelectPointId_;
  // Comes after ShowHolder, which hides the frame of a free point; a selected one must show it all
  // the same.
  if (isSelected) frame->setVisible(true);
  frame->playAnimation(isSelected ? "select" : "idle");
}

void WindowCorpsBattleMap::ShowHolder(int pointId, const CorpsBattlePointRecord& point, const Place& place) {
  const Ref<Node> frame = place.point->At("bottom_build"), bubble = place.menu->At("bubble_symbol");
  if (const auto mark = gCorpsBattleData.flagList.find(pointId);
      mark != gCorpsBattleData.flagList.end() && mark->second.flag > 0) {
    bubble->setVisible(true);
    bubble->At("symbol")->setSkin(GetFlagSymbolSkin(mark->second.flag));
    bubble->At("symbol_label")->setString(mark->second.msg);
  }
  place.menu->At("war_symbol")->setVisible(CheckPointHaveBattleing(pointId));

  const std::string color = GetWarPointColor(pointId);
  bubble->At("eff")->setSkin(color);
  frame->setVisible(point.state != kPointFree);
  if (point.state != kPointFree) frame->setSkin(color);
  // The badge appears only after preparation. A point held by neither legion gets it with an empty
  // record.
  if (point.state != kPointFree && gCorpsBattleData.stage > CorpsBattleStage::Stage_Battle_PrePare) {
    AllianceSimpleRecord holder;
    if (point.state == kPointOwn) holder = gCorpsBattleData.mineAlliance.simple;
    if (point.state == kPointEnemy) holder = gCorpsBattleData.otherAlliance.simple;
    UpdateAllianceIconAndName(place.point->At("badge_corps"), {}, holder);
    place.point->At("badge_corps")->setVisible(true);
  }
  const std::int64_t end = point.protectTime.EndSecond();
  // Only protection that is still running is recorded, so EndProtections never has to deal with
  // points that had none.
  if (end > ServerSeconds()) {
    protectFinishTime_[pointId] = end;
    place.menu->At("shield_build")->setVisible(true);
  }
}

void WindowCorpsBattleMap::EndProtections() {
  // Called on every frame, but does its work at most once a second.
  if (!opened_ || MillisecondsSince(lastUpdateTime_) < 1000) return;
  lastUpdateTime_ = ServerMilliseconds();
  // The ids are collected first because RefreshPoint erases from protectFinishTime_, which would
  // break the iteration over it.
  std::vector<int> ended;
  for (const auto& [pointId, end] : protectFinishTime_) {
    if (end <= ServerSeconds()) ended.push_back(pointId);
  }
  for (const int pointId : ended) RefreshPoint(pointId);
}

// ---- Opening one, and its menu ----

void WindowCorpsBattleMap::RequestOpenPoint(int pointId) {
  // ShowPoint uses places_.at, which would throw for an unknown point.
  if (!places_.contains(pointId)) return;
  if (gCorpsBattleData.stage < CorpsBattleStage::Stage_Battle_PrePare || !gCorpsBattleData.isCombatant) {
    gCorpsBattleData.memberListPoint = 0;  // without a request: the known defenders may be those of the last war
    return ShowPoint(pointId);
  }
  RequestPointMemberList(pointId, WhileOpen([this, pointId](const CorpsBattleMembersReply& reply) {
                           // A reply without a count is taken as 0, so choosing to march then
                           // gives a warning instead of opening the march window.
                           marchPoints_ = reply.marchPoints.value_or(0);
                           marchDuration_ = reply.marchDuration;
                           ShowPoint(pointId);
                         }));
}

void WindowCorpsBattleMap::ShowPoint(int pointId) {
  const int before = curSelectPointId_;
  OpenOnTop(CorpsBattlePointInfoParam{
      .pointId = pointId,
      .touchPos = places_.at(pointId).point->convertToWorldSpace({}),
      .callback = WhileOpen([this, pointId] {
        // The callback of a point that is no longer the selected one must not clear the newer
        // selection.
        if (curSelectPointId_ == pointId) curSelectPointId_ = 0;
        RefreshPoint(pointId);
        RefreshPointMenu(pointId);
      })});
  // Set before the refreshes, as both read it: the former point loses its frame and the new one
  // gains it. With nothing selected before, the refresh of 0 has no effect.
  curSelectPointId_ = pointId;
  if (before != pointId) RefreshPoint(before);
  RefreshPoint(pointId);
  RefreshPointMenu(pointId);
}

void WindowCorpsBattleMap::RefreshPointMenu(int pointId) {
  // All menus are hidden first, so at most one is open at a time.
  for (const auto& [id, place] : places_) place.menu->At("menu_btn")->setVisible(false);
  const auto place = places_.find(pointId);
  const auto point = GetPointData(pointId);
  if (place == places_.end() || !point || pointId != curSelectPointId_ || !CheckShowPointMenu(pointId)) return;
  const auto operations = ChooseOperations(pointId, *point);
  if (operations.empty()) return;
  // The first entry is unused, because the operations start at 1.
  static constexpr const char* kSkins[] = {"", "occupy", "arraying", "march", "defend", "back_city", "cancel"};
  const Ref<Node> menu = place->second.menu->At("menu_btn");
  menu->setVisible(true);
  // The animation is named after the number of buttons. For march and defend it is "2", with
  // button1 and event1 standing for operation 3, button2 and event2 for operation 4.
  menu->playAnimation(ToText(operations.size()));
  for (std::size_t i = 0; i < operations.size(); ++i) {
    const int operation = operations[i];
    const Ref<Node> button = menu->At("button" + ToText(i + 1));
    button->setSkin(kSkins[operation]);
    button->At("name_label")->setString(tr("loc_corps_war_point_button_" + ToText(operation)));
    menu->At("event" + ToText(i + 1))->setTag(operation);
  }
}

// An empty result means that no menu is shown. The choice depends on the stage, on who holds the
// point, on whether the player stands there and on protection.
std::vector<WindowCorpsBattleMap::Operation> WindowCorpsBattleMap::ChooseOperations(
    int pointId, const CorpsBattlePointRecord& point) const {
  const auto protection = protectFinishTime_.find(pointId);
  // Compared with the clock because an ended entry can remain for up to a second, until
  // EndProtections gets to it.
  const bool isProtected = protection != protectFinishTime_.end() && protection->second > ServerSeconds();
  const bool isThere = CheckStayInPoint(pointId);
  const bool isHostile = point.state == kPointEnemy || point.state == kPointNpc;
  if (gCorpsBattleData.stage == CorpsBattleStage::Stage_Battle_PrePare) {
    const bool isLeader = gCorpsData.corpsInfo->ownerId == DataPlayer.GetPlayerID();
    // During preparation, a leader standing elsewhere gets both march and defend on an own point,
    // while an ordinary member already standing there gets nothing.
    if (point.state == kPointOwn) {
      std::vector<Operation> operations;
      if (!isThere) operations.push_back(kMarch);
      if (isLeader) operations.push_back(kDefend);
      return operations;
    }
    // A point that is hostile or protected can't be occupied now, so the player can only turn
    // back.
    if (isThere) return {isHostile || isProtected ? kGoBack : kOccupy};
    if (isHostile && isProtected) return {};
    return {kMarch};
  }
  if (!isThere) {
    // In battle only a protected enemy point refuses a march; during preparation a protected NPC
    // point does so too.
    if (point.state == kPointEnemy && isProtected) return {};
    return {kMarch};
  }
  switch (point.state) {
    // Garrison and give up exclude each other, depending on whether his garrison is at this point.
    case kPointOwn: return {pointId == gCorpsBattleData.garrisonPointId ? kGiveUp : kGarrison};
    case kPointEnemy:
      // An enemy point can be occupied only once it is unprotected and has no members left.
      if (isProtected || point.memberCount > 0) return {};
      return {kOccupy};
    default: return {isProtected ? kGoBack : kOccupy};
  }
}

void WindowCorpsBattleMap::TapOperation(int pointId, int operation) {
  const auto march = gCorpsBattleData.playerMarchMap.find(DataPlayer.GetPlayerID().value_or(0));
  const bool isWalking =
      march != gCorpsBattleData.playerMarchMap.end() && march->second->state == TRBAvaMarchState::march_walking;
  // While walking, only defend goes through, as it merely opens a list and neither moves him nor
  // changes his garrison.
  if (isWalking && operation != kDefend) {
    return WarnKey("loc_corps_war_error_tips_7");
  }
  // OpenOperationUI takes its point from the selection, not from a parameter.
  curSelectPointId_ = pointId;
  OpenOperationUI(operation);
}

void WindowCorpsBattleMap::OpenOperationUI(int operation) {
  const int pointId = curSelectPointId_;
  switch (operation) {
    case kOccupy: return RequestPointOccupyOrGarrison(pointId, CorpsBattlePointAction::kOccupy);
    case kGarrison: return RequestPointOccupyOrGarrison(pointId, CorpsBattlePointAction::kGarrison);
    case kMarch:
      // Someone in garrison has to give that up before he can march.
      if (CheckPointIsGarrsionState(gCorpsBattleData.stayPointId)) {
        return WarnKey("loc_corps_war_error_tips_4");
      }
      // A count that isn't known yet is treated as 1 and passes; a known 0 stops here.
      if (marchPoints_.value_or(1) <= 0) {
        return WarnKey("loc_corps_war_error_tips_5");
      }
      OpenWindow(CorpsBattleMarchParam{marchPoints_, marchDuration_, pointId});
      return;
    case kDefend:
      // The list is for the whole alliance, so it also serves the point that he is looking at by then.
      return RequestPointGarrisonList(WhileOpen([this](const CorpsBattleGarrisonReply& reply) {
        // The selection may have been cleared while the reply was on its way.
        if (curSelectPointId_ == 0) return;
        OpenOnTop(CorpsBattleGarrisonParam{curSelectPointId_, reply.player, reply.playerSimple});
      }));
    case kGoBack: return RequestCancellMarch(true);
    case kGiveUp:
      // A garrison can't be given up while it is under attack.
      if (CheckSelfIsAttackedInGarrsion(pointId)) {
        return GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_corps_war_error_tips_24"));
      }
      return RequestPointOccupyOrGarrison(pointId, CorpsBattlePointAction::kCancelGarrison);
    default: return;
  }
}

// ---- The camera ----

Point WindowCorpsBattleMap::GetWorldPosition(int pointId) const {
  return picture_->convertToWorldSpace(FindRecord(positions_, pointId));
}

void WindowCorpsBattleMap::ShowOverview() {
  map_->scheduleOnce(
      [this] {
        // Jumps to the middle without a glide; FocusSelfPos then moves on from there. Those who
        // are not combatants, or have no vehicle, stay at the overview.
        MoveCamera(kOverviewZoom, GetWorldPosition(kMiddle), 0);
        FocusSelfPos();
      },
      0.01, "overview");
}

void WindowCorpsBattleMap::FocusSelfPos() {
  if (gCorpsBattleData.stage < CorpsBattleStage::Stage_Battle_PrePare || !gCorpsBattleData.isCombatant) return;
  const Ref<Node> vehicle = marches_.GetOwnVehicle();
  if (!vehicle) return;
  map_->scheduleOnce(
      [this, vehicle] {
        // Read when the timer fires, not when it is set, because a walking vehicle has moved on by
        // then.
        const Point target = vehicle->convertToWorldSpace({});
        MoveCamera(kFocusZoom, target, GetMoveTime(GetWorldPosition(kMiddle), target));
      },
      0.1, "own");
}

void WindowCorpsBattleMap::FocusCameraToPoint(int pointId) {
  const Point target = GetWorldPosition(pointId);
  const double seconds = GetMoveTime(GetScreenCenter(), target);
  // Must come before the new move is announced: cancelling an earlier focus reports that the
  // camera has stopped, which would otherwise overrule the announcement below.
  DeletePointDelayAction();
  MoveCamera(kFocusZoom, target, seconds);
  TellCameraMove(true);
  // A point without nodes gets the camera move, but there is nothing to open.
  if (!places_.contains(pointId)) return;
  isFocusPending_ = true;
  // Delayed by the length of the glide, so the point opens when the camera arrives.
  map_->scheduleOnce(
      [this, pointId] {
        isFocusPending_ = false;
        TellCameraMove(true);
        RequestOpenPoint(pointId);
      },
      seconds, kFocus);
}

void WindowCorpsBattleMap::DeletePointDelayAction() {
  // Every tap on a point leads here, mostly with nothing pending; then no stop is reported either.
  if (!isFocusPending_) return;
  isFocusPending_ = false;
  map_->unschedule(kFocus);
  TellCameraMove(false);
}

// Built at program start, which is what makes the window known under its number.
const RegisterWindow<WindowCorpsBattleMap> kMap(752);

}  // namespace
