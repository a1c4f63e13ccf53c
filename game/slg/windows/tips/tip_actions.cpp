// What the tip's buttons do: send, call back and help troops, and show more information.
#include <algorithm>

#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/player/profile.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/fronts/window_642_slg_support.h"
#include "game/slg/windows/tips/union_map_tip.h"
#include "game/slg/windows/troops/window_634_slg_assemble_set_fight.h"
#include "game/tips/slg_tips.h"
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

void WindowSLGUnionMapTip::Click(const Ref<Node>& button) {
  constexpr int kShieldWindow = 1024;
  if (!data.unit && viewType != SLGMapTipType::land) return;
  const std::string type = button->buttonType();
  const int number = GetButtonNumber(*button);
  if (type == "gongji" || type == "jingong") Attack();
  if (type == "yuanzhu") marchId != 0 ? Recall() : March(MakeOrder(SLGAtkType::reinforce));
  if (type == "zengyuan" || type == "queue") OpenSupport();
  if (type == "bangzhu") {
    const auto task = data.playerData ? ArdarIsHelp(data.playerData->playerId) : Ref<RadarTaskRecord>();
    if (task) RequestRadarStartTask(task->taskId);
    Close();
  }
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
  if (type == "morale") ShowSLGDefTips(button->getParent());
  if (type == "jidi" && number == 1) QuitSLGMap();
  if (type == "jidi" && number == 2) OpenWindow(kShieldWindow);
  if (type == "qianyi") {
    gSLGData.prepareMoveCityPos = data.tilePos;
    PostEvent(EVENT_TYPE::e_event_type_slg_prepare_move_city);
    Close();
  }
  if (type == "fenxiang") {
    if (data.unit) OpenShareViewByUnit(data.unit);
    Close();
  }
  if (type == "xiangqing" && data.playerData) OpenOtherPlayerInfoWindow(data.playerData->playerId);
  if (type == "xinxi") ShowInfo();
  if (type == "fanhui") ShowPanel(viewType != SLGMapTipType::front && viewType != SLGMapTipType::radar);
}

// ---- Marches ----

SLGMarchOrder WindowSLGUnionMapTip::MakeOrder(std::string_view attackType) const {
  return {.unit = data.unit, .attackType = std::string(attackType)};
}

void WindowSLGUnionMapTip::March(const SLGMarchOrder& order) {
  OpenSLGBattleCoverTip(order, WhileOpen([this] { Close(); }));
}

void WindowSLGUnionMapTip::Recall() {
  AskToConfirm(tr("loc_slg_march_recall"), [marchId = marchId] { RequestSLGRetreat(marchId, 0, true); });
  Close();
}

void WindowSLGUnionMapTip::OpenSupport() {
  const std::string& panel = root->getCurrentAnimation();
  int state = SLGSupportState::building;
  if (panel == "player2") state = SLGSupportState::ownCity;
  if (panel == "ally" || panel == "ally2") state = SLGSupportState::allyCity;
  if (panel == "enemy") state = SLGSupportState::enemyCity;
  if (data.unit) OpenSLGSupportView(data.unit, state);
  Close();
}

// ---- Rallies ----

void WindowSLGUnionMapTip::ChooseRallyTime(int number) {
  const auto times = GetBossAssembleTimeList();
  if (number == assembleTimeType || number < 1 || number > std::ssize(times)) return;
  timeOpen = false;
  root->At("align")->setVisible(false);
  assembleTimeType = number;
  assembleTime = times[number - 1];
  Set("time_label", ToText(assembleTime) + tr("loc_minute_long"));
}

bool WindowSLGUnionMapTip::IsAutoRally() const {
  const std::string& panel = root->getCurrentAnimation();
  return panel == "muster3" || panel == "muster_info3";
}

void WindowSLGUnionMapTip::ClickRally() {
  if (IsAutoRally()) {
    const auto activity = GetActivityByModuleId(ActivityType::northBattlefield);
    Close();
    if (activity) RequestQuitAutoAssemble(activity->activityId);
  } else if (root->getCurrentAnimation() != "enemy") {
    RallyOnNpc();
  } else if (CheckKingWarMap()) {
    RallyOnPlace();
  } else {
    WarnKey("loc_activity_slg_king_war_tips_3");
  }
}

// Starts a rally on a city or a front. The tip closes at once, whatever happens to the order.
void WindowSLGUnionMapTip::RallyOnPlace() {
  constexpr std::int64_t kSeconds = 300;
  const SLGMarchOrder order = MakeOrder(SLGAtkType::rally);
  Close();
  gSLGData.assembleTime = kSeconds;
  OpenSLGBattleCoverTip(order);
}

void WindowSLGUnionMapTip::RallyOnNpc() {
  constexpr std::int64_t kMostRallies = 408, kLast = 409;  // tunables
  gSLGData.assembleTime = assembleTime * 60;
  const SLGMarchOrder order = MakeOrder(SLGAtkType::rally);
  const auto row = GetAssembleMonsterById(data.cfgId);
  const auto activity = GetActivityByModuleId(ActivityType::northBattlefield);
  const auto boss = activity ? activity->mapBoss2 : Ref<MapBoss2Record>();
  if (!row || row->intValue("type") != SLGBossType::kNorthern || !boss) return March(order);
  const int most = static_cast<int>(GetSLGCfgNumberById(kMostRallies));
  const int highest = boss->historyLvl - static_cast<int>(GetSLGCfgNumberById(kLast));
  const int count = std::min(highest - boss->lvl, most);
  if (count <= 0) return March(order);
  const auto march = [close = WhileOpen([this] { Close(); })](const SLGMarchOrder& chosen) {
    OpenSLGBattleCoverTip(chosen, close);
  };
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

void WindowSLGUnionMapTip::ClickFront(int button) {
  constexpr int kMostFronts = 2;
  enum { kRally = 1, kAttack, kReinforce, kSupport };
  if (!CheckKingWarMap()) return WarnKey("loc_activity_slg_king_war_tips_3");
  const auto war = data.unit ? GetFrontWar(*data.unit) : Ref<FrontScrambleRecord>();
  const bool isFull = war && KingWarOccupyBuildNum(*war) >= kMostFronts;
  switch (button) {
    case kRally: return isFull ? WarnKey("loc_activity_slg_king_war_1_tips_1") : RallyOnPlace();
    case kAttack: return isFull ? WarnKey("loc_activity_slg_king_war_1_tips_1") : Attack();
    case kReinforce: return March(MakeOrder(SLGAtkType::reinforce));
    case kSupport:
      if (data.unit) OpenSLGSupportView(data.unit, SLGSupportState::building);
      Close();
      break;
  }
}
