// The HUD of the legion war's map: the player's troop, both sides' scores, the points, and the tasks.
#include <algorithm>

#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/controls/countdown_steps.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/undo.h"
#include "game/common/utils.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle/windows/war_views.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/panels/hud_tasks.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "game/player/services.h"
#include "game/task/data_task.h"
#include "game/tips/benefits_tip.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/scene.h"
#include "host/ui/node.h"

namespace {

enum TroopState { kMarching, kWaiting, kDefending };

std::string FormatRest(std::int64_t end) {  // until a server time in ms
  // An end that has passed gives 0 instead of a negative time. Anything begun counts as a full
  // second, so 1 ms shows as 1 and 60001 ms as 61.
  return timeutils::FormatTimePeriod2((std::max<std::int64_t>(end - ServerMilliseconds(), 0) + 999) / 1000);
}

Ref<CorpsBattleMarchRecord> FindOwnMarch() {
  // The result may be empty when the player has no march, and callers have to test it. An unknown
  // player id is looked up as 0.
  return FindRecord(gCorpsBattleData.playerMarchMap, DataPlayer.GetPlayerID().value_or(0));
}

// How the player's troop is shown: one that waits at home defends it.
TroopState GetTroopState(const Ref<CorpsBattleMarchRecord>& march) {
  // Without a march the troop is at rest. Further down, any state other than walking and staying
  // away from home is treated the same way.
  if (!march) return kDefending;
  if (march->state == TRBAvaMarchState::march_walking) return kMarching;
  const bool isHome = gCorpsBattleData.stayPointId == gCorpsBattleData.selfHQId;
  return march->state == TRBAvaMarchState::march_staying && !isHome ? kWaiting : kDefending;
}

std::string GetPlace(int pointId) { return GetWarPlaceName(pointId) + GetWarPlacePosition(pointId); }

// An action point comes back after each interval; the server's next record of the player sets it right. Who has slept
// through several of them isn't asked to buy what he has.
void RecoverActionPoint(bool hasSlept) {
  // A reference, because the shared record itself is changed: other views see the points that are
  // estimated here.
  CorpsBattlePlayerRecord& player = gCorpsBattleData.player;
  const auto stage = GetCorpsBattleStageCfg();
  // A start time of 0 means that no recovery is running.
  if (!stage || player.actRecoverAt <= 0) return;
  // The config gives the interval in seconds and the record its start in seconds as well; both are
  // turned into milliseconds before they are compared.
  const std::int64_t interval = stage->intValue("recovery_act") * 1000,
                     passed = ServerMilliseconds() - ToMilliseconds(player.actRecoverAt);
  if (passed < interval) return;
  const std::int64_t cap = GetCorpsLimit(CORPS_CONST_KEY::corps_battle_mobility_max);
  // Say the interval is 60 seconds and 185 have passed: after a sleep that is 3 points, in normal
  // running just 1. The check of the interval also avoids a division by zero.
  const std::int64_t points = player.actValue.value_or(0), more = hasSlept && interval > 0 ? passed / interval : 1;
  // The gain stops at the cap: with 9 points, a gain of 3 and a cap of 10, this is min(9, 7) + 3 =
  // 10.
  player.actValue = std::min(points, cap - more) + more;
  // The next interval starts now, rounded up to a full second so that it can't end early. It goes
  // by the points before the gain: the step that reaches the cap still restarts the clock, and the
  // following one stops it.
  player.actRecoverAt = points >= cap ? 0 : (ServerMilliseconds() + 999) / 1000;
  PostEvent(EVENT_TYPE::e_event_type_corps_battle_player_refresh);
}

// Most events only set a flag, and Tick does the work later, so a burst of pushes costs one
// redraw. UpdateUI draws everything from gCorpsBattleData, UpdateHeadInfo only the troop's panel,
// and UpdateEverySecond the parts that depend on the clock. A change of scene is also left to a
// moment when no other one is under way.
class WindowCorpsBattleHud : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_hud_corps_battle.ani");
    CoverScreen(root->At("mask"));
    PartAt(root, "back_anim/btn_label")->setString(tr("loc_corps_war"));
    AdjustNodePos(PartAt(root, "back_anim/btn_label"), ButtonAt(root, "xinxi"), 15);
    PlaceInSafeArea(root->At("right_bottom"), {1, 0});
    PlaceInSafeArea(root->At("left_top"), {0, 1});
    PlaceInSafeArea(root->At("center_top"), {0.5, 1});
    PlaceInSafeArea(root->At("left_center"), {0, 0.5});
    PlaceInSafeArea(root->At("right_center"), {1, 0.5});
    tasks_.Install(
        PartAt(root, "btn_task"),
        {.tasks = GetCorpsBattleTaskShow,
         .claimable = GetCorpsBattleTaskRed,
         .claim =
             [this](std::int64_t taskId) {
               // Marking the task as claimed concerns the shared data and happens even if the
               // window has been closed; only the refresh of the list depends on it being open.
               RequestReciveTaskReward(taskId, [taskId, refresh = WhileOpen([this] { tasks_.Refresh(); })] {
                 // The task is looked up again when the answer arrives, because the list may have
                 // changed since the click.
                 const auto task = gCorpsBattleData.taskList.find(taskId);
                 if (task != gCorpsBattleData.taskList.end()) task->second->state = TaskRecord::kClaimed;
                 refresh();
               });
             },
         .touched = StopCamera});
    // The list holds no points itself: its callbacks index into listed_. Whoever changes listed_
    // therefore has to refresh the list, as UpdatePointList does.
    points_ = CreateList(
        PartAt(root, "stronghold_occupy/slider"),
        {.count = [this] { return Count(listed_); },
         .file = "stronghold_occupy_state_show_corps_battle_res.ani",
         .heights = {43},
         .show = [this](int index, const Ref<Node>& row) { ShowPoint(*listed_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               StopCamera();
               if (button->buttonType() == "chakan") Focus(listed_[index]->id);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      // The camera is stopped before the button acts. In the other order, the cancelling event
      // would follow the focus event that some buttons post.
      StopCamera();
      OnButton(button);
    });
    callbackOnUpdate = [this](double) { Tick(); };
  }

  void OnOpenWindow(const WindowParam&) override {
    root->playAnimation("Push");
    tasks_.Unfold();
    // Cleared before UpdateUI, which switches the ticking on again if there is something to count.
    isTicking_ = isDirty_ = isThrownOut_ = false;
    lateStage_ = 0;
    lastUpdateTime_ = woundMaxEndTime_ = 0;
    UpdateUI();
    OpenAgeWarningView();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_corps_battle_stage_refresh:
        if (const auto* changed = event.As<CorpsBattleStageEvent>(); changed && changed->stage > 0) {
          // Stages of 0 or less are ignored. EnterStage fetches the data of the new stage before
          // anything is drawn.
          EnterStage(changed->stage);
        }
        break;
      case EVENT_TYPE::e_event_type_corps_battle_march_refresh:
      case EVENT_TYPE::e_event_type_corps_battle_player_refresh:
      // Changes of marches and of the player touch only the troop's panel, so they don't cause a
      // full redraw. RecoverActionPoint's own event comes back this way too.
      case EVENT_TYPE::e_event_type_corps_battle_march_delete: isHeadDirty_ = true; break;
      // A changed point can affect the list, the counts and the bonus, so everything is redrawn at
      // the next Tick.
      case EVENT_TYPE::e_event_type_corps_battle_point_refresh: isDirty_ = true; break;
      case EVENT_TYPE::e_event_type_corps_battle_score_refresh: UpdateAllianceScore(); break;
      case EVENT_TYPE::e_event_type_corps_battle_red_point_refresh: UpdateRedDot(); break;
      case EVENT_TYPE::e_event_corps_battle_scene_switch_head:
        if (CheckIsCorpsBattleing()) {
          OpenWindow(ResourceBarParam{.skinName = "corps"});
          OpenWindow(ChatPreviewParam{.offsetX = 0});
        }
        tasks_.Refresh();
        break;
      case EVENT_TYPE::e_event_type_task_updated: tasks_.Refresh(); break;
      case EVENT_TYPE::e_event_type_replay_finishi_openlog: OpenIntelligence(); break;
      // Only noted here: Tick leaves the map once no scene is being switched. If the player has an
      // alliance again before that, the flag is taken back.
      case EVENT_TYPE::e_event_type_is_has_corps_change: isThrownOut_ = !IsHasCorps(); break;
      default: break;
    }
    return true;
  }

  void OnClose() override { isTicking_ = false; }

 private:
  static void StopCamera() { PostEvent(EVENT_TYPE::e_event_corps_battle_map_cancel_camera_move); }
  static void Focus(int pointId) {
    PostEvent(EVENT_TYPE::e_event_type_corps_battle_point_focus, CorpsBattlePointEvent{pointId});
  }

  void OnButton(const Ref<Node>& button) {
    // Focus normally takes a point's id; the troop's own button passes 0 instead.
    constexpr int kTasks = 755, kOwnTroop = 0;
    const std::string& type = button->buttonType();
    if (type == "fanhui") GobackCorpsBattleMain();
    if (type == "xinxi") OpenWindow(kCorpsBattleRuleWindow);
    if (type == "xingjun") CancellMarch();
    if (type == "dingwei") Focus(kOwnTroop);
    if (type == "jingjichang")
      RequestCorpsBattleFormaiton(
          WhileOpen([] { OpenEmbattleWindow(EmbattleWindowParam{.emBattleType = HERO_FORMATION::LEGION_WAR}); }));
    if (type == "zhanbao") OpenIntelligence();
    if (type == "shuxing") ShowBenefitsTips({.parent = button->getParent()});
    if (type == "task") OpenWindow(kTasks);
    if (type == "zhankai") tasks_.Toggle();
    // Both sides' buttons share this type, and the number of the button tells which side of the
    // strip was clicked.
    if (type == "juntuan") ShowScoreInfo(button->getParent(), GetButtonNumber(*button));
  }

  void EnterStage(int stage) {
    // Everything below runs after the answer, so the checks see the data of the new stage, while
    // stage_ is still the one drawn before.
    RequestCorpsBattleData(WhileOpen([this, stage] {
      if (SceneManager.IsSwitching()) {  // into a fight, which isn't interrupted
        // Kept for Tick, which calls EnterStage again once the switch is over; that also fetches
        // fresh data.
        lateStage_ = stage;
        return;
      }
      if (stage == CorpsBattleStage::Stage_Battle_End) return GobackCorpsBattleMain();
      // A player who has been waiting on the preview of the map enters the field, with everything that belongs to it.
      if (stage_ < CorpsBattleStage::Stage_Battle_PrePare && CheckIsCorpsBattleing() && gCorpsBattleData.isMatch) {
        // UpdateUI takes over the new stage before the map is opened, so the old value of stage_
        // no longer leads into this branch.
        UpdateUI();
        return OpenCorpsBattleMap();
      }
      if (stage != CorpsBattleStage::Stage_Battle_Start && stage != CorpsBattleStage::Stage_Battle_Crazy)
        return UpdateUI();
      // Redraws the HUD first and then tells the map and the views of the player to do the same.
      // Either outcome of the request below leads here.
      auto show = WhileOpen([this] {
        UpdateUI();
        // The HUD doesn't draw the map itself, so the map needs an event of its own.
        PostEvent(EVENT_TYPE::e_event_type_corps_battle_map_refresh);
        PostEvent(EVENT_TYPE::e_event_type_corps_battle_player_refresh);
      });
      const UndoIfRefused undo(show);  // the stage has begun in any case
      // The answer's value isn't looked at: the player sees the new stage whether or not the
      // server let him enter.
      RequestEnterCorpsBattle(undo.Unless([show](bool) { show(); }));
    }));
  }

  // The window is closed first. The cached event travels with the change of scene, so that the
  // city can show the war's front page on arrival.
  void GobackCorpsBattleMain() {
    WindowManager.GetCurrentWindowManager().CloseWindow(GetWindowId());
    event_cache_script cached;
    cached.m_Event = EVENT_TYPE::e_event_type_show_corps_battle_main_window;
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, cached);
  }

  void OpenIntelligence() {
    constexpr int kReport = 759;
    RequestCorpsBattleIntelligence(CorpsBattleInfoKind::kView, WhileOpen([] { OpenWindow(kReport); }));
  }

  // Stops a marching troop, or sends a waiting one back.
  static void CancellMarch() {
    using namespace TRBAvaMarchState;
    const auto march = FindOwnMarch();
    // A troop that defends has nothing to stop, so nothing is sent.
    if (!march || (march->state != march_walking && march->state != march_staying)) return;
    // The flag tells the server which of the two is meant: true sends a waiting troop back, false
    // stops one on the march.
    RequestCancellMarch(march->state == march_staying);
  }

  // ---- All of it ----

  void UpdateUI() {
    // Cleared together, as a full redraw includes the troop's panel.
    isDirty_ = isHeadDirty_ = false;
    stage_ = gCorpsBattleData.stage;
    stageEnd_ = gCorpsBattleData.stageTiming.EndMillisecond();
    // Spectators and players on the preview get a bare skin and nothing else is filled in. The
    // ticking isn't switched on for them either.
    if (stage_ < CorpsBattleStage::Stage_Battle_PrePare || !gCorpsBattleData.isCombatant) return root->setSkin("view");
    root->setSkin("ordinary");
    // Wounds come before UpdateRedDot, which reads the woundMaxEndTime_ that is found here.
    UpdateWounds();
    UpdateHeadInfo();
    UpdateVsInfo();
    UpdatePointList();
    UpdateBenefits();
    UpdateRedDot();
    tasks_.Refresh();
    // A stage that is already over doesn't start the clock; the event of the next stage brings
    // another redraw.
    if (stageEnd_ > ServerMilliseconds()) isTicking_ = true;
  }

  void UpdateWounds() {
    UpdateWoundHeroList(gHeroData.woundHeroes);
    woundMaxEndTime_ = 0;
    // Only heroes in the war's line-up count, and the latest recovery wins: two of them ready in
    // 10 and in 40 seconds give an end 40 seconds away.
    for (const auto& wound : gHeroData.woundHeroes) {
      const bool isListed = std::ranges::any_of(gCorpsBattleData.attackList, [&](const auto& slot) {
        // Empty slots hold 0 and must not match a wound.
        return slot.second > 0 && slot.second == wound->id;
      });
      if (!isListed) continue;
      woundMaxEndTime_ = std::max(woundMaxEndTime_, ToMilliseconds(wound->startAt + wound->duration));
      isTicking_ = true;
    }
  }

  // A part of a panel. The layout may have it beside the panel instead.
  Ref<Node> PartOf(const Ref<Node>& panel, const std::string& name) const {
    // The panel's own part takes precedence; the rest of the window is searched only when the
    // panel lacks it.
    const Ref<Node> beside = panel->Find(name) ? Ref<Node>() : FindPart(root, name);
    return beside ? beside : panel->At(name);
  }

  // The texts start out as those of a defending troop, and the two other states replace what
  // differs. A new state therefore has to set every value that it doesn't share with defence.
  void UpdateHeadInfo() {
    const Ref<Node> head = PartAt(root, "player_head_anim");
    UpdatePlayerHeadAndFrame(
        head, gPlayerData.useHead.cfgId, gPlayerData.useFrame.cfgId, "world_chat", gPlayerData.playerInfo.nation);
    const auto march = FindOwnMarch();
    const int stay = gCorpsBattleData.stayPointId;
    bool hasButton = false;
    std::string skin = "defense", state = "loc_corps_war_troops_in_defend", name = GetWarPlaceName(stay),
                line = GetWarPlacePosition(stay), button;
    const TroopState troop = GetTroopState(march);
    if (troop == kMarching) {
      skin = "march";
      state = "loc_corps_war_troops_moving";
      button = "loc_corps_war_button_2";
      line = tr("loc_corps_war_troops_moving_tips", {FormatRest(march->timing.EndMillisecond())});
      // A march without a path has a start of 0. It then keeps the name of the place where the
      // troop stays and offers no button, as does one whose start is its target.
      const int start = march->point.empty() ? 0 : march->point.front().id, target = gCorpsBattleData.moveTargetPointId;
      if (start != 0 && start != target) {
        // A value above 0 on the first point marks the way back. Such a troop can't be turned
        // around again, so the button goes, and the target is written before the start.
        const bool isGoingBack = march->point.front().cd > 0;
        hasButton = !isGoingBack;
        name = isGoingBack ? GetPlace(target) + "{T=rich/arrow_right_green_10.png}" + GetPlace(start)
                           : GetPlace(start) + "{T=rich/arrow_left_green_10.png}" + GetPlace(target);
      }
    } else if (troop == kWaiting) {
      skin = "standby";
      state = "loc_corps_war_troops_waiting";
      button = "loc_corps_war_button_1";
      name = GetPlace(stay);
      line = tr("loc_corps_war_troops_waiting_tips");
      hasButton = true;
    }
    head->setSkin(skin);
    head->At("state_label")->setString(tr(state));
    head->At("name_label")->setString(name);
    head->At("time_label")->setString(line);
    const Ref<Node> stop = PartOf(head, "march_state");
    stop->setVisible(hasButton);
    // Without an action there is no key to translate, so the label is emptied rather than left
    // with its former text.
    stop->At("btn_label")->setString(button.empty() ? "" : tr(button));
    AdjustNodePos(head->At("time_label"), stop);

    const double defence = gCorpsBattleData.player.defendValue;
    PartOf(head, "exp_label")->setString(tr("loc_corps_war_troops_in_defend_tips", {defence}));
    ShowBar(PartOf(head, "exp_progress"), GetShare(defence, GetFullDefence(defence)));
  }

  // Gives the value at which the defence bar is full: the defence after one more bonus of the
  // current level, but no more than the initial value with the highest bonus. Say the defence is
  // 1050, the bonus 100, the initial value 1000 and the highest bonus 300: the smaller of 1150 and
  // 1300 is 1150.
  static double GetFullDefence(double defence) {
    constexpr int kHighest = 3;
    const int level = GetBenefitsLevel();
    const auto& bonuses = TD.getTable("ct_corps_war_addition");
    const auto bonus = bonuses.row(level), highest = bonuses.row(kHighest);
    // Without an active bonus or its rows there is nothing to grow towards, so the defence counts
    // as its own full value.
    if (level <= 0 || !bonus || !highest) return defence;
    const double initial = GetCorpsConstValue(CORPS_CONST_KEY::corps_battle_init_defense_value).value_or(0);
    return std::min(defence + bonus->doubleValue("addition"), initial + highest->doubleValue("addition"));
  }

  // ---- The two sides ----

  int GetSlot(bool isOwn) const { return isOwn == gCorpsBattleData.leftSide ? 1 : 2; }
  static const CorpsBattleSideRecord& GetSide(bool isOwn) {
    return isOwn ? gCorpsBattleData.mineAlliance : gCorpsBattleData.otherAlliance;
  }

  void UpdateVsInfo() {
    const Ref<Node> strip = PartAt(root, "state_show_anim");
    strip->setSkin(stage_ == CorpsBattleStage::Stage_Battle_PrePare ? "ready" : "fight");
    ShowCountdown();
    // During the preparation the strip shows only its countdown; badges, names and scores follow
    // with the fight.
    if (stage_ < CorpsBattleStage::Stage_Battle_Start) return;
    for (const bool isOwn : {true, false}) {
      // The left side's parts end in 1 and the right side's in 2. If the player's alliance is on
      // the right, its parts end in 2 and the enemy's in 1.
      const std::string slot = ToText(GetSlot(isOwn));
      ShowWarSide(PartOf(strip, "badge_corps" + slot), PartOf(strip, "corps_name" + slot), GetSide(isOwn), isOwn);
    }
    UpdateAllianceScore();
  }

  // Called both by a full redraw and every second, so it picks the label by stage_ each time.
  void ShowCountdown() {
    const std::string rest = FormatRest(stageEnd_);
    const Ref<Node> strip = PartAt(root, "state_show_anim");
    if (stage_ == CorpsBattleStage::Stage_Battle_PrePare) {
      PartOf(strip, "ready_time_label")->setString(tr("loc_corps_war_prepare_countdown") + rest);
    } else {
      PartOf(strip, "time_label")->setString(rest);
    }
  }

  void UpdateAllianceScore() {
    // An event with new scores may also arrive on the preview or during the preparation, when the
    // strip isn't showing any.
    if (stage_ < CorpsBattleStage::Stage_Battle_Start) return;
    const Ref<Node> strip = PartAt(root, "state_show_anim");
    for (const bool isOwn : {true, false}) {
      const std::string slot = ToText(GetSlot(isOwn));
      // Calculated anew each time, so the bars move every second even without news from the
      // server.
      const double score = GetWarScore(GetSide(isOwn));
      PartOf(strip, "exp_label" + slot)->setString(ToText(score));
      ShowBar(PartOf(strip, "exp_progress" + slot), GetWarScoreShare(score));
    }
  }

  void ShowScoreInfo(const Ref<Node>& parent, int slot) {
    // Turns the number on the button back into a side, as the reverse of GetSlot.
    const bool isOwn = slot == GetSlot(true);
    const CorpsBattleSideRecord& side = GetSide(isOwn);
    const Ref<Node> tip = Node::createNodeFromFile("tips_occupy_stronghold_corps_battle.ani");
    ShowWarSide(tip->At("badge_corps"), tip->At("corps_name"), side, isOwn);
    // The counts come from the last UpdatePointList, so they match the list that is on the screen.
    tip->At("stronghold_label")->setString(tr("loc_corps_war_info_point") + ToText(isOwn ? ownPoints_ : enemyPoints_));
    // The speed is per second, as GetWarScore uses it, and is shown per minute: 1.5 becomes 90.
    tip->At("integral_label")->setString(tr("loc_corps_war_point_score", {side.scoreSpeed * 60}));
    OpenTip(tip, {.parent = parent, .edges = {{TipEdge::Left}, {TipEdge::Top}}});
  }

  // ---- The points ----

  void UpdatePointList() {
    // Counts and list are rebuilt from nothing, so points that have changed hands aren't counted
    // twice.
    ownPoints_ = enemyPoints_ = 0;
    listed_.clear();
    for (const auto& [id, record] : gCorpsBattleData.pointList) {
      // The two headquarters are neither counted nor listed.
      if (id == gCorpsBattleData.selfHQId || id == gCorpsBattleData.enemyHQId) continue;
      const auto point = GetPointData(id);
      if (!point) continue;
      if (point->state == kPointOwn) ++ownPoints_;
      if (point->state == kPointEnemy) ++enemyPoints_;
      // During the preparation only points that can be clicked are listed. The counts above still
      // include the others.
      if (stage_ != CorpsBattleStage::Stage_Battle_PrePare || CheckPointCanClick(id)) listed_.push_back(point);
    }
    PartOf(PartAt(root, "stronghold_occupy"), "number_label")
        ->setString(tr("loc_corps_war_self_point", {ownPoints_, Count(listed_)}));
    // Last, because the rows read listed_ by index and must not be drawn from the old list.
    points_->refresh(true);
  }

  static void ShowPoint(const CorpsBattlePointRecord& point, const Ref<Node>& row) {
    // Both arrays are indexed by the point's state and have to keep the order of its values. The
    // last two states look the same here, as a point held by neutral troops is shown like the
    // enemy's.
    static constexpr const char *kSkins[] = {"battle", "own", "enemy", "enemy"}, *kStates[] = {"3", "1", "2", "2"};
    row->setSkin(kSkins[point.state]);
    // The button carries the id of its point, so that each row's button can be told apart.
    ButtonAt(row, "chakan")->setTag(point.id);
    row->At("state_icon")->setSkin(GetWarPointColor(point.id));
    row->At("state_label")->setString(tr(std::string("loc_corps_war_point_state_") + kStates[point.state]));
    // Without a config row the icon stays as it is; the rest of the row doesn't depend on it.
    if (const auto cfg = TD.getTable("ct_corps_war_point").row(point.id)) {
      row->At("building_icon")->setSkin(cfg->strValue("icon"));
    }
    row->At("name_label")->setString(GetWarPointName(point.id) + GetWarPlacePosition(point.id));
    row->At("number_label")->setString(tr("loc_corps_war_point_defender_num", {point.memberCount}));
  }

  // ---- Bonus and buttons ----

  void UpdateBenefits() {
    static constexpr const char *kSkins[] = {"unlocked", "upgrade1", "upgrade2", "max"},
                                *kNames[] = {"unactivated", "upgradeable", "upgradeable", "maxlevel"};
    // Limits the index to the four entries of both arrays: a level of 5 would be shown as 3, the
    // highest.
    const int level = std::clamp(GetBenefitsLevel(), 0, 3);
    const Ref<Node> panel = PartAt(root, "defense_attribute");
    // During the preparation the panel is there even without a bonus, as an offer. Later it is
    // shown only if a bonus is active.
    panel->setVisible(stage_ == CorpsBattleStage::Stage_Battle_PrePare || level > 0);
    panel->setSkin(kSkins[level]);
    panel->At("name_label")->setVisible(stage_ == CorpsBattleStage::Stage_Battle_PrePare);
    panel->At("name_label")->setString(tr(std::string("loc_corps_war_buff_") + kNames[level]));
  }

  // Also restores the plain caption of the line-up button, which UpdateEverySecond replaces with
  // the time left while heroes recover.
  void UpdateRedDot() {
    PartAt(root, "arraying_anim/name_label2")->setString(tr("loc_troops_setting"));
    PartAt(root, "fight_log_anim/name_label2")->setString(tr("loc_corps_war_record"));
    PartAt(root, "fight_log_anim/reddot")->setVisible(false);
    // The countdown of the wounds needs the clock, so it is switched on here as well.
    if (woundMaxEndTime_ > 0) isTicking_ = true;
    PartAt(root, "arraying_anim/reddot")
        ->setVisible(woundMaxEndTime_ > 0 || CheckEmbattleHeroRedState(HERO_FORMATION::LEGION_WAR) ||
                     CheckEmbattleBarrackRedState());
  }

  // ---- Time ----

  void Tick() {
    // The stage is cleared before the call, because EnterStage may store it again if another
    // switch begins before its answer.
    if (lateStage_ != 0 && !SceneManager.IsSwitching()) EnterStage(std::exchange(lateStage_, 0));  // no fight followed
    if (isThrownOut_ && !SceneManager.IsSwitching()) {
      // Cleared before leaving, so that the way back is taken once. The return matters too: the
      // window has just been closed.
      isThrownOut_ = false;
      return GobackCorpsBattleMain();
    }
    // A push may change a hundred points and marches at once.
    if (isDirty_) {
      // A full redraw also clears the mark for the troop's panel, so that panel isn't drawn twice.
      UpdateUI();
    } else if (std::exchange(isHeadDirty_, false) && stage_ >= CorpsBattleStage::Stage_Battle_PrePare &&
               gCorpsBattleData.isCombatant) {
      UpdateHeadInfo();
    }
    if (!isTicking_) return;
    // The stage is over and the next one hasn't been drawn yet. The clock rests until UpdateUI
    // starts it, and the 0 makes its first tick take effect at once.
    if (stageEnd_ < ServerMilliseconds()) {
      isTicking_ = false;
      lastUpdateTime_ = 0;
      return;
    }
    if (MillisecondsSince(lastUpdateTime_) < 1000) return;
    // Has to come before lastUpdateTime_ is overwritten. More than one step since the last update
    // means that the game was paused or held up.
    const bool hasSlept = CountSteps(lastUpdateTime_) > 1;
    lastUpdateTime_ = ServerMilliseconds();
    UpdateEverySecond(hasSlept);
  }

  void UpdateEverySecond(bool hasSlept) {
    ShowCountdown();
    if (stage_ != CorpsBattleStage::Stage_Battle_PrePare) {
      UpdateAllianceScore();
      // Points come back only during the two stages of fighting.
      if (stage_ < CorpsBattleStage::Stage_Battle_End) RecoverActionPoint(hasSlept);
    }
    if (woundMaxEndTime_ > ServerMilliseconds()) {
      // The caption of the line-up button serves as the countdown until the last listed hero has
      // recovered.
      PartAt(root, "arraying_anim/name_label2")->setString(FormatRest(woundMaxEndTime_));
    } else {
      // Set to 0 first, since UpdateRedDot lights the dot for any value above that. It runs every
      // second while nobody is recovering, so the dot also follows changes in the line-up and the
      // barracks.
      woundMaxEndTime_ = 0;
      UpdateRedDot();
    }
    const auto march = FindOwnMarch();
    // Only the remaining time is rewritten here. Once it has run out, the text stays until an
    // event about the march redraws the panel.
    if (march && march->state == TRBAvaMarchState::march_walking &&
        march->timing.EndMillisecond() > ServerMilliseconds()) {
      PartAt(root, "player_head_anim/time_label")
          ->setString(tr("loc_corps_war_troops_moving_tips", {FormatRest(march->timing.EndMillisecond())}));
    }
  }

  int stage_ = 1, lateStage_ = 0;  // the latter has begun while a fight was loading; 0: none has
  // isTicking_ allows the work of each second; the other two ask the next Tick for a full redraw
  // or just for the troop's panel.
  bool isTicking_ = false, isDirty_ = false, isHeadDirty_ = false;
  bool isThrownOut_ = false;  // of the alliance: the war is over for the player
  // All on the server's clock. A woundMaxEndTime_ of 0 means that no hero of the line-up is
  // recovering.
  std::int64_t stageEnd_ = 0, lastUpdateTime_ = 0, woundMaxEndTime_ = 0;  // ms
  // The rows of the list in the order of pointList, without the headquarters. Clicks and drawing
  // use the same index.
  std::vector<Ref<CorpsBattlePointRecord>> listed_;
  int ownPoints_ = 0, enemyPoints_ = 0;
  Ref<GUIScrollSlider> points_;
  HudTaskList tasks_;
};

const RegisterWindow<WindowCorpsBattleHud> kHud(753);

}  // namespace
