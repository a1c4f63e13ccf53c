// The tips of boxes, of what a radar task collects, of bare ground and of the fronts that alliances fight for.
#include <algorithm>
#include <cmath>

#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/icons/reward_box.h"
#include "game/player/player_records.h"
#include "game/player/profile.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_names.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/tips/union_map_tip.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// The width of a full bar, shared by two clocks that run opposite ways: the box's time_bar shrinks
// from it as time runs out, the front's exp_progress grows towards it.
constexpr double kFullBar = 180, kBarHeight = 12;

// ---- Boxes ----

class BoxPanel final : public MapTipPanel {
 public:
  using MapTipPanel::MapTipPanel;

  void Show(bool isReturn) override;
  void ShowInfo() override;
  void OnClick(const Ref<Node>& button) override;

 private:
  // Copied in Show, so a click acts on the holder whom the panel last showed. It is set whenever
  // relation_ is not 0, which is why OnClick reads it there without a test.
  std::optional<SLGOccupier> holder_;
  int relation_ = 0;  // of the holder to the player; 0: there is none
};

// Runs when the tip opens and again on the way back from the information text, so the holder and
// his relation are read afresh each time. Without a config row the name is empty, the time is 0
// and the rewards are those of drop bag 0.
void BoxPanel::Show(bool isReturn) {
  const auto row = RadarGetBoxCfg(data.cfgId);
  holder_ = data.unit->box ? data.unit->box->occupier : std::nullopt;
  if (row) root->At("box_anim")->changeFile(row->strValue("ani"));
  root->At("box_anim")->playLoop("ui_build_arrowout");
  Set("name_label", row ? tr(row->strValue("name")) : "");
  Set("reward_label", tr("loc_slg_box_unlock_rewards"));
  Set("box_label1", tr("loc_slg_box_unlock_time"));
  Set("box_label2", timeutils::FormatTimePeriod2(row ? row->intValue("during_time") : 0));
  Set("box_label3", tr("loc_slg_box_occupy"));
  Set("box_label4", holder_ ? ColourName(holder_->pid, kBossNameColours) : tr("loc_guild_none"));

  // By holder: nobody, the player, a member of his alliance, anyone else.
  struct Look {
    const char *animation, *skin, *label;
  };
  constexpr Look kLooks[] = {
      {"box1", "green0", "loc_slg_box_unlock_button"},
      {"box2", "yellow0", "loc_corps_war_button_1"},
      {"box2", "blue0", "loc_slg_box_player_button"},
      {"box3", "red0", "loc_slg_map_button_attack"}};
  // The relation doubles as the index into kLooks, so the order of that table must follow the
  // values of SLGRelation, with 0 kept for a box that nobody holds. An ally, for example, takes
  // the third row: box2 with the blue skin.
  relation_ = holder_ ? GetTargetState(GetSLGPlayerById(holder_->pid)) : 0;
  const Look& look = kLooks[relation_];
  root->At("box_btn_anim")->setSkin(look.skin);
  Set("box_btn_anim/btn_label", tr(look.label));
  if (relation_ == SLGRelation::stranger) {
    Set("fighting_label1", tr("loc_slg_box_player_power"));
    Set("fighting_label2", GlobleFunc.FormatThousand(holder_->power));
  }
  if (holder_ && holder_->timing) {
    const double duration = static_cast<double>(holder_->timing->duration);
    // The start is in milliseconds and the duration in seconds, so only the start is divided. With
    // a start of 5,000,000 and a duration of 600, the end is 5000 + 600 = 5600 seconds.
    refresh = [this, duration, end = static_cast<double>(holder_->timing->startTime) / 1000 + duration](double now) {
      // After the end the label and the bar keep what was last drawn. As the rest is rounded down,
      // a frame within the last second already shows 0.
      if (now >= end) return;
      const double rest = std::floor(end - now);
      Set("collect_num_anim/collect_number",
          tr("loc_slg_box_unlock_time_1", {timeutils::FormatTimePeriod2(ToWholeSeconds(rest))}));
      // A share of 0.25 gives a bar 45 wide.
      root->At("time_bar")->setContentSize({kFullBar * GetShare(rest, duration), kBarHeight});
    };
  }
  Play(look.animation, isReturn);
  ShowRewards(GetRewardBoxCfg2(row ? row->intValue("dropbag_id") : 0));
}

void BoxPanel::ShowInfo() {
  const auto row = RadarGetBoxCfg(data.cfgId);
  ShowInfoText("box_info", "box_info", row ? tr(row->strValue("box_desc")) : "");
}

void BoxPanel::OnClick(const Ref<Node>& button) {
  if (button->buttonType() != "box") return;
  // An empty box and one that a stranger holds are both taken by an attack march. The player's own
  // box calls his troops back, and an ally's only shows who he is.
  if (relation_ == 0 || relation_ == SLGRelation::stranger) March(SLGAtkType::attack);
  if (relation_ == SLGRelation::own) Recall(holder_->marchId);
  if (relation_ == SLGRelation::ally) OpenOtherPlayerInfoWindow(holder_->pid);
  // March and Recall are also given or call close themselves. That may overlap with this call,
  // since close acts only while the tip is open.
  close();
}

// ---- Radar points ----

class RadarPanel final : public MapTipPanel {
 public:
  using MapTipPanel::MapTipPanel;

  void Show(bool) override {
    const auto task = RadarGetTaskCfg(data.cfgId);
    // The task's row leads to two others: the box, which gives the picture and the rewards, and
    // the type, which gives the text of the button. Each may be missing on its own, and then only
    // its part stays empty.
    const auto box = task ? RadarGetBoxCfg(task->intValue("task_building")) : Ref<ConfigRow>();
    const auto type = task ? RadarGetTaskTypeCfg(task->int32Value("type")) : Ref<ConfigRow>();
    Set("name_label", task ? tr(task->strValue("task_name")) : "");
    Set("resource_tips", task ? tr(task->strValue("task_desc")) : "");
    if (box) root->At("resource_anim")->changeFile(box->strValue("ani"));
    root->At("resource_anim")->playLoop("idle");
    Set("reward_label", tr("loc_slg_map_monster_desc_1"));
    const auto rewards = GetRewardBoxCfg2(box ? box->intValue("dropbag_id") : 0);
    // ShowRewards takes its own copy, so the list can still be tested below to choose between the
    // layout with rewards, collect4, and the one without, collect5.
    ShowRewards(rewards);
    Play(rewards.empty() ? "collect5" : "collect4", false);
    Set("collect_btn_anim/btn_anim/btn_label", type ? tr(type->strValue("button_desc")) : "");
    TellMonsterGuide();
  }
  void ShowInfo() override { ShowInfoText("collect_info", "collect_info", tr("loc_slg_resource_help")); }
  void OnClick(const Ref<Node>& button) override {
    if (button->buttonType() != "btn") return;
    // The task is started by the id that the unit on the map carries, not by the config id that
    // the panel's texts come from.
    if (data.unit->radarUnit) RequestRadarStartTask(data.unit->radarUnit->taskId);
    close();
  }
};

// ---- Bare ground ----

class LandPanel final : public MapTipPanel {
 public:
  using MapTipPanel::MapTipPanel;

  // Bare ground is the one kind that the window opens without a unit, so nothing in this panel may
  // read data.unit.
  void Show(bool) override {
    Play("land", false);
    Set("name_label", tr("loc_slg_map_space"));
    Set("land_btn_anim1/btn_label", tr("loc_slg_map_button_garrison"));
    Set("land_btn_anim2/btn_label", tr("loc_slg_map_button_relocation"));
  }
  void OnClick(const Ref<Node>& button) override {
    if (button->buttonType() != "qianyi") return;
    // The position has to be stored before the event goes out, because the event carries none
    // itself.
    gSLGData.prepareMoveCityPos = data.tilePos;
    PostEvent(EVENT_TYPE::e_event_type_slg_prepare_move_city);
    close();
  }
};

// ---- Fronts ----

class FrontPanel final : public MapTipPanel {
 public:
  using MapTipPanel::MapTipPanel;

  void Show(bool isReturn) override;
  void ShowInfo() override;
  void OnClick(const Ref<Node>& button) override;

 private:
  void ShowOccupation(double seconds);
  void ClickFront(int button) const;
};

// The front's war; empty unless it is open.
Ref<FrontScrambleRecord> GetFrontWar(const SLGUnitData& unit) {
  // An activity id of 0 stands for no activity, so the list need not be searched.
  if (!unit.front || unit.front->activityId == 0) return {};
  for (const auto& activity : GetActivityListByModuleId(ActivityType::kingWar)) {
    if (activity->activityId == unit.front->activityId) return activity->frontScramble;
  }
  return {};
}

// Whether one of the player's troops helps there, or is on its way.
bool HelpsAtFront(std::int64_t cfgId) {
  // A troop counts only if its march is found, is a reinforcement and leads to a front with this
  // config id. Troops without a march, or attacking the same front, do not count.
  return std::ranges::any_of(gSLGData.troopList, [cfgId](const Ref<SLGTroopData>& troop) {
    const auto march = GetSLGMarchById(troop->marchId);
    return march && march->action == SLGAtkType::reinforce && march->front && march->front->cfgId == cfgId;
  });
}

void FrontPanel::Show(bool) {
  // Without front data no text is set and no animation is played.
  if (!data.unit->front) return;
  const SLGUnitData& unit = *data.unit;
  const SLGFront& front = *unit.front;
  const auto row = GetSLGBuildingCfgById(front.cfgId);
  const auto war = GetFrontWar(unit);
  // A front without a war is treated like one whose war has not begun: it falls to the last branch
  // below and keeps fortrees1.
  const std::string state = war ? war->state : "idle";
  Set("coordinate_label", tr("loc_slg_map_coordinate", {unit.point.x, unit.point.y}));
  Set("corps_label1", tr("loc_activity_slg_king_war_sheet1_tips_2"));
  const auto holder = GetSLGUnionById(unit.alliId);
  // Three cases: nobody holds the front, the alliance is known and is named with its server, or
  // its record is not found and the label stays empty.
  Set("corps_label2", unit.alliId <= 0 ? tr("loc_activity_slg_king_war_sheet1_tips_3")
                      : holder         ? GetNameAddServerID(holder->zoneId, holder->name)
                                       : "");

  // The layout follows from the state: fortrees1 before the fight, 2 to 5 during it, and 4 again
  // once it is settled. Only 1 and 4 show rewards, so the test at the end of this method has to
  // change along with these choices.
  std::string panel = "fortrees1";
  Set("reward_label", tr("loc_activity_slg_building_1"));
  if (state == "fight") {
    Set("fighting_label1", tr("loc_rank_corp_ce"));
    Set("fighting_label2", unit.alliId > 0 ? GlobleFunc.FormatThousand(front.power) : "0");
    constexpr const char* kButtons[] = {
        "loc_slg_map_intro_label_3", "loc_slg_map_button_attack", "loc_activity_slg_go", "loc_slg_recall"};
    // The nodes are numbered from 1, so index 0 fills fortrees_btn_anim1. All four labels are set,
    // whichever of them the layout then shows.
    for (int i = 0; i < std::ssize(kButtons); ++i) {
      Set("fortrees_btn_anim" + ToText(i + 1) + "/btn_label", tr(kButtons[i]));
    }
    if (front.occupied) {
      panel = "fortrees4";
      Set("unlocked_label", tr("loc_activity_slg_king_war_progress_end"));
    } else {
      // Reached only while the front can still change hands. Another alliance's front, or
      // nobody's, gives fortrees2; the player's own gives fortrees5 if one of his troops
      // reinforces it, otherwise fortrees3.
      panel = !IsOwnAlliance(unit.alliId) ? "fortrees2" : HelpsAtFront(front.cfgId) ? "fortrees5" : "fortrees3";
      ShowOccupation(row ? row->doubleValue("time") : 0);
    }
  } else {
    const bool isOver = state == "settle";
    if (isOver) panel = "fortrees4";
    Set("unlocked_label", tr(isOver ? "loc_activity_slg_building_3" : "loc_activity_slg_building_2"));
  }
  Play(panel, false);
  Set("name_label", row ? tr(row->strValue("name")) : "");
  if (row) root->At("fortrees_anim")->changeFile(row->strValue("res_ui"));
  if (panel == "fortrees1" || panel == "fortrees4") ShowConfigRewards(row ? row->strValue("reward") : "");
}

// Shows how long the holder has kept the front, out of the given number of seconds. The clock is
// left in refresh, which the window runs each frame, even while the information text is on show.
void FrontPanel::ShowOccupation(double seconds) {
  constexpr double kMore = 2;  // seconds, for the server to say that it has ended
  // With no holder there is nothing to count, so an empty bar is drawn once and refresh is not
  // set.
  if (data.unit->alliId == 0) {
    Set("exp_label", tr("loc_activity_slg_king_war_sheet1_tips_3"));
    root->At("exp_progress")->setContentSize({0, kBarHeight});
    return;
  }
  const double start = static_cast<double>(data.unit->front->occupiedStartAt);
  // Unlike the start for a box, this one is already in seconds. The two extra seconds belong to
  // the bar's length as well: with a configured time of 300 the bar is full, and the tip closes,
  // at 302.
  refresh = [this, start, duration = seconds + kMore](double now) {
    const double elapsed = std::floor(now - start);
    if (elapsed >= duration) return close();
    Set("exp_label",
        tr("loc_activity_slg_king_war_sheet1_tips_4", {timeutils::FormatTimePeriod2(ToWholeSeconds(elapsed))}));
    // The width is rounded down to whole units: a share of 0.33 gives 59.4, drawn as 59.
    root->At("exp_progress")->setContentSize({std::floor(GetShare(elapsed, duration) * kFullBar), kBarHeight});
  };
}

void FrontPanel::ShowInfo() {
  constexpr int kInnerFront = 2;  // `type` of the building
  const auto row = GetSLGBuildingCfgById(data.cfgId);
  // A building without a config row gets the help text of the other fronts.
  const bool isInner = row && row->intValue("type") == kInnerFront;
  ShowInfoText("fortrees_info", "fortrees_info",
               tr(isInner ? "loc_slg_building_name_200_help" : "loc_slg_building_name_100_help"));
}

void FrontPanel::OnClick(const Ref<Node>& button) {
  const std::string type = button->buttonType();
  if (type == "fortrees") ClickFront(GetButtonNumber(*button));
  if (type == "chakan") OpenSLGBuildOccupyTimeView(data.unit, GetSLGUnionById(data.unit->alliId));
}

void FrontPanel::ClickFront(int button) const {
  constexpr int kMostFronts = 2;
  enum { kRally = 1, kAttack, kReinforce, kSupport };
  // Each warning leaves the tip open, so the player can choose another button.
  if (!CheckKingWarMap()) return WarnKey("loc_activity_slg_king_war_tips_3");
  const auto war = GetFrontWar(*data.unit);
  // The limit stops only rallies and attacks, which could win one more front. With one front held
  // both go ahead, with two both only warn, while reinforcing and support still work. Without a
  // war nothing counts as full.
  const bool isFull = war && KingWarOccupyBuildNum(*war) >= kMostFronts;
  switch (button) {
    case kRally: return isFull ? WarnKey("loc_activity_slg_king_war_1_tips_1") : RallyOnPlace();
    case kAttack: return isFull ? WarnKey("loc_activity_slg_king_war_1_tips_1") : March(SLGAtkType::attack);
    case kReinforce: return March(SLGAtkType::reinforce);
    case kSupport: return OpenSupport();
  }
}

}  // namespace

// The window's table of kinds points to these functions. Each call makes a new panel, so no clock
// or holder from an earlier opening is carried over.
void UpdateBoxView(WindowSLGUnionMapTip& tip) { tip.Show(MakeRef<BoxPanel>(tip)); }
void UpdateRadarCollectView(WindowSLGUnionMapTip& tip) { tip.Show(MakeRef<RadarPanel>(tip)); }
void UpdateLandView(WindowSLGUnionMapTip& tip) { tip.Show(MakeRef<LandPanel>(tip)); }
void UpdateBuildView(WindowSLGUnionMapTip& tip) { tip.Show(MakeRef<FrontPanel>(tip)); }
