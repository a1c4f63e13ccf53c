// What the tip's buttons do: send, call back and help troops, and show more information.
#include <algorithm>
#include <utility>

#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/fronts/window_642_slg_support.h"
#include "game/slg/windows/tips/union_map_tip.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "game/slg/windows/troops/window_634_slg_assemble_set_fight.h"
#include "host/config_table.h"
#include "host/ui/node.h"

std::vector<std::int64_t> GetBossAssembleTimeList() {
  constexpr std::int64_t kTimes = 308;
  std::vector<std::int64_t> minutes;
  for (const double seconds : SplitNumberArray(GetSLGCfgById(kTimes))) {
    minutes.push_back(static_cast<std::int64_t>(seconds) / kMinute);
  }
  return minutes;
}

Ref<FrontScrambleRecord> GetFrontWar(const SLGUnitData& unit) {
  if (!unit.front || unit.front->activityId == 0) return {};
  for (const auto& activity : GetActivityListByModuleId(ActivityType::kingWar)) {
    if (activity->activityId == unit.front->activityId) return activity->frontScramble;
  }
  return {};
}

void MapTipThings::Show(bool isReturn) {
  if (opened.viewType == SLGMapTipType::land) return UpdateLandView(isReturn);
  if (opened.viewType == SLGMapTipType::npc) return UpdateNpcView(isReturn);
  if (opened.viewType == SLGMapTipType::assembleNpc) return UpdateAssembleView(isReturn);
  if (opened.viewType == SLGMapTipType::rebelsBoss) return UpdateRebelsBossView(isReturn);
  if (opened.viewType == SLGMapTipType::box) return UpdateBoxView(isReturn);
  if (opened.viewType == SLGMapTipType::radar) return UpdateRadarCollectView(false);
  if (opened.viewType == SLGMapTipType::front) return UpdateBuildView(false);
}

std::string MapTipThings::GetNpcInfo() const {
  if (opened.viewType != SLGMapTipType::assembleNpc) {
    const auto row = GetMonsterById(data.cfgId);
    return row ? tr(row->strValue("ui_des")) : "";
  }
  constexpr const char* kTexts[] = {"loc_slg_monster_assemble_help", "loc_activity_slg_boss_help_1",
                                    "loc_activity_slg_boss_help_2", "loc_activity_slg_upgrade_monster_help_2"};
  const auto row = GetAssembleMonsterById(data.cfgId);
  const std::int64_t type = row ? row->intValue("type") : 0;
  return type >= 1 && type <= std::ssize(kTexts) ? tr(kTexts[type - 1]) : "";
}

void MapTipThings::ShowInfo() {
  constexpr int kInnerFront = 2;  // `type` of the building
  timeOpen = false;
  root->At("align")->setVisible(false);
  if (opened.viewType == SLGMapTipType::radar) {
    ShowInfoText("collect_info", "collect_info", tr("loc_slg_resource_help"));
  } else if (opened.viewType == SLGMapTipType::front) {
    const auto row = GetSLGBuildingCfgById(data.cfgId);
    const bool isInner = row && row->intValue("type") == kInnerFront;
    ShowInfoText("fortrees_info", "fortrees_info",
                 tr(isInner ? "loc_slg_building_name_200_help" : "loc_slg_building_name_100_help"));
  } else if (opened.viewType == SLGMapTipType::box) {
    const auto row = RadarGetBoxCfg(data.cfgId);
    ShowInfoText("box_info", "box_info", row ? tr(row->strValue("box_desc")) : "");
  } else if (opened.viewType == SLGMapTipType::npc) {
    ShowInfoText("npc_info", "npc_info", GetNpcInfo());
  } else if (opened.viewType == SLGMapTipType::rebelsBoss) {
    ShowInfoText("npc_boss1_info", "npc_info", GetNpcInfo());
  } else if (opened.viewType == SLGMapTipType::assembleNpc) {
    ShowInfoText(IsAutoRally() ? "muster_info3" : "muster_info", "npc_info", GetNpcInfo());
  }
}

void MapTipThings::OnClick(const Ref<Node>& button) {
  const std::string type = button->buttonType();
  const int number = GetButtonNumber(*button);
  if (type == "jijie") ClickRally();
  if (type == "dropdown") {
    timeOpen = !timeOpen;
    root->At("align")->setVisible(timeOpen);
    if (timeOpen) root->At("align")->playAnimation("Animation");
  }
  if (type == "sort") ChooseRallyTime(number);
  if (type == "shezhi") OpenWindow(SLGRallyPowerParam{data.cfgId});
  if (type == "fortrees") ClickFront(number);
  if (type == "chakan") OpenSLGBuildOccupyTimeView(data.unit, GetSLGUnionById(data.unit->alliId));
  if (type == "qianyi") {
    gSLGData.prepareMoveCityPos = data.tilePos;
    PostEvent(EVENT_TYPE::e_event_type_slg_prepare_move_city);
    close();
  }
}

void MapTipThings::OnAnimationEnd(const Ref<Node>& node) {
  if (node != root) return;
  if (const auto shown = std::exchange(shown_, {})) shown();
}

// ---- Rallies ----

void MapTipThings::ChooseRallyTime(int number) {
  const auto times = GetBossAssembleTimeList();
  if (number == assembleTimeType || number < 1 || number > std::ssize(times)) return;
  timeOpen = false;
  root->At("align")->setVisible(false);
  assembleTimeType = number;
  assembleTime = times[number - 1];
  Set("time_label", ToText(assembleTime) + tr("loc_minute_long"));
}

bool MapTipThings::IsAutoRally() const {
  const std::string& panel = root->getCurrentAnimation();
  return panel == "muster3" || panel == "muster_info3";
}

void MapTipThings::ClickRally() {
  if (IsAutoRally()) {
    const auto activity = GetActivityByModuleId(ActivityType::northBattlefield);
    close();
    if (activity) RequestQuitAutoAssemble(activity->activityId);
  } else {
    RallyOnNpc();
  }
}

void MapTipThings::RallyOnNpc() {
  constexpr std::int64_t kMostRallies = 408, kLast = 409;  // tunables
  gSLGData.assembleTime = assembleTime * 60;
  const SLGMarchOrder order{.unit = data.unit, .attackType = std::string(SLGAtkType::rally)};
  const auto row = GetAssembleMonsterById(data.cfgId);
  const auto activity = GetActivityByModuleId(ActivityType::northBattlefield);
  const auto boss = activity ? activity->mapBoss2 : Ref<MapBoss2Record>();
  if (!row || row->intValue("type") != SLGBossType::kNorthern || !boss) return March(SLGAtkType::rally);
  const int most = static_cast<int>(GetSLGCfgNumberById(kMostRallies));
  const int highest = boss->historyLvl - static_cast<int>(GetSLGCfgNumberById(kLast));
  const int count = std::min(highest - boss->lvl, most);
  if (count <= 0) return March(SLGAtkType::rally);
  const auto march = [close = close](const SLGMarchOrder& chosen) { OpenSLGBattleCoverTip(chosen, close); };
  SLGMarchOrder several = order;
  several.rallyCount = count;
  OpenWindow(
      kScrollingConfirmWindow,
      WindowParam(ConfirmDialogParam{
          .title = tr("loc_activity_slg_upgrade_monster_auto_1"),
          .content = tr("loc_activity_slg_upgrade_monster_auto_4", {boss->historyLvl, highest, most, highest}),
          .buttons = {tr("loc_activity_slg_upgrade_monster_auto_2", {count}),
                      tr("loc_activity_slg_upgrade_monster_auto_2", {1})},
          .buttonSkins = {"blue_xc1", "red_xc1"},
          .onOK = [march, several] { march(several); },
          .onCancel = [march, order] { march(order); }}));
}

// ---- Fronts ----

void MapTipThings::ClickFront(int button) {
  constexpr int kMostFronts = 2;
  enum { kRally = 1, kAttack, kReinforce, kSupport };
  if (!CheckKingWarMap()) return WarnKey("loc_activity_slg_king_war_tips_3");
  const auto war = data.unit ? GetFrontWar(*data.unit) : Ref<FrontScrambleRecord>();
  const bool isFull = war && KingWarOccupyBuildNum(*war) >= kMostFronts;
  switch (button) {
    case kRally: return isFull ? WarnKey("loc_activity_slg_king_war_1_tips_1") : RallyOnPlace();
    case kAttack: return isFull ? WarnKey("loc_activity_slg_king_war_1_tips_1") : March(SLGAtkType::attack);
    case kReinforce: return March(SLGAtkType::reinforce);
    case kSupport: return OpenSupport();
  }
}
