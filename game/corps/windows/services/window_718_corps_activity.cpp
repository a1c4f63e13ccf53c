// The hub of the alliance's activities: its wars and its maze, how each of them stands, and the ways to them.
#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/maze/data_maze.h"
#include "game/panels/alliance_activities.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Writes both labels at each call, so that a state with one text also clears the second label of
// what stood there before.
void ShowState(const Ref<Node>& cell, const char* skin, const std::string& first, const std::string& second = "") {
  cell->setSkin(skin);
  cell->At("name_label2")->setString(first);
  cell->At("name_label3")->setString(second);
}

// ---- Wars: the alliance signs up and waits for its opponents, and then some of its members fight ----

struct WarState {
  // Each war's own stages are mapped to these four. kMatched stands for all that follows the
  // matching, the end of the war included.
  enum Stage { kTruce, kSignUp, kMatching, kMatched } stage = kTruce;
  bool isApplied = false, isMatched = false, isFighter = false;
};

// Empty for a fighter whose alliance has its opponents: each war has its own text for him.
std::optional<std::string> DescribeWar(const WarState& war) {
  switch (war.stage) {
    // An empty text is still an answer: the caller shows it and stops. That differs from the empty
    // optional below, which hands the choice of text back to the caller.
    case WarState::kTruce: return "";
    case WarState::kSignUp:
      return tr(war.isApplied ? "loc_corps_table_member_tips_2" : "loc_corps_table_member_tips_1");
    case WarState::kMatching:
      return tr(war.isApplied ? "loc_corps_table_member_tips_4" : "loc_corps_table_member_tips_3");
    case WarState::kMatched: break;
  }
  // From here on the order of the tests matters. A member who does not fight gets his text whether
  // or not opponents were found. For a fighter without opponents, the text tells whether the
  // alliance had signed up.
  if (!war.isFighter) return tr("loc_corps_activity_tips_16");
  if (war.isMatched) return {};
  return tr(war.isApplied ? "loc_corps_activity_tips_15" : "loc_corps_table_member_tips_3");
}

std::string DescribeLegionWar(const AvaWarState& war) {
  using namespace CorpsBattleStage;
  auto stage = WarState::kMatched;
  // Compares by order, so each stage numbered at or below Stage_Truce counts as a truce. Stages
  // above it that are not named here stay at kMatched.
  if (war.state <= Stage_Truce) stage = WarState::kTruce;
  if (war.state == Stage_Apply) stage = WarState::kSignUp;
  if (war.state == Stage_Match) stage = WarState::kMatching;
  if (const auto text = DescribeWar({stage, war.applied, war.matchResult, war.isCombatant})) return *text;
  // Reached by a fighter whose alliance has its opponents, as DescribeWar has answered for the
  // others.
  switch (war.state) {
    case Stage_Battle_PrePare:
      return tr("loc_corps_activity_tips_1", {war.pointNum, GetCorpsBattleCanOccupiedPointNum()});
    case Stage_Battle_Start:
    case Stage_Battle_Crazy:
      return tr("loc_corps_activity_tips_2",
                {war.value, GetCorpsConstValue(CORPS_CONST_KEY::corps_battle_mobility_max).value_or(0)});
    case Stage_Battle_End: return tr("loc_corps_activity_tips_3");
    default: return "";
  }
}

std::string DescribeTableWar(const TableWarActivityRecord& war, std::int64_t startTime) {
  using enum TableWarActivityRecord::Stage;
  constexpr int kFirstDayAttempts = 58, kLaterAttempts = 59;  // of ct_corps_config
  // No stage becomes a truce here. Anything but sign-up and matching counts as matched, so a
  // member who does not fight gets the same text during the battle and after the settlement.
  auto stage = WarState::kMatched;
  if (war.stage == kSignUp) stage = WarState::kSignUp;
  if (war.stage == kMatching) stage = WarState::kMatching;
  if (const auto text = DescribeWar({stage, war.applied, war.matchResult, war.participant})) return *text;
  if (war.stage == kSettlement) return tr("loc_corps_activity_tips_3");
  if (war.stage != kBattle) return "";
  // The start is in milliseconds and the server's clock in seconds, hence the division: 5000000
  // becomes 5000. The day decides which row gives the number of attempts, and a missing row gives
  // 0.
  const bool isFirstDay = timeutils::isSameDay(ServerSeconds(), startTime / 1000);
  const double attempts = GetCorpsConstValue(isFirstDay ? kFirstDayAttempts : kLaterAttempts).value_or(0);
  return tr("loc_corps_activity_tips_4", {war.remainTimes, attempts});
}

void ShowScrumWar(const ScrumWarActivityRecord& war, const Ref<Node>& cell) {
  auto stage = WarState::kMatched;
  if (war.state == "APPLYING") stage = WarState::kSignUp;
  if (war.state == "MATCHING") stage = WarState::kMatching;
  if (const auto text = DescribeWar({stage, war.applied, war.matchResult, war.combatant})) {
    ShowState(cell, "skin1", *text);
  } else if (war.state == "FIGHTING") {
    // The row may be missing, and the cap is then shown as 0.
    const auto energy = TD.getTable("ct_activity_config").row(kScrumEnergyCap);
    ShowState(cell, "skin2", tr("loc_corps_activity_tips_5", {war.rank}),
              tr("loc_corps_activity_tips_6", {war.energy, energy ? energy->doubleValue("para") : 0}));
  } else {
    ShowState(cell, "skin1", war.state == "FINISHED" ? tr("loc_corps_activity_tips_3") : "");
  }
}

// ---- The maze: its points come back one by one ----

struct MazePoints {
  // These refer to fields of the maze's record, so ShowPoints changes the record itself. The
  // struct is meant for the length of one call and must not outlive the record.
  std::int64_t &value, &since;  // since when the next one is coming back, in seconds
  int maxRow, minutesRow;       // of ct_battle_config
  const char *text, *fullText;
};

// The list itself is kept by activities_, which calls back ShowActivity to fill a cell and Enter
// to open an activity. UpdateUI redraws on opening and when new activity data is announced. The
// frame callback drives activities_.Update, and the maze's countdowns are handed to activities_ as
// well.
class WindowCorpsActivity : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_corps_activity_initiate_list.ani", Size{522, 326});
    root->setSkin("ordinary");
    activities_.Install(
        root->At("slider"),
        {.type = kActivitiesOfHub,
         .isComingSorted = true,
         .showState =
             [this](const AllianceActivityRecord& activity, const Ref<Node>& cell) { ShowActivity(activity, cell); },
         .open = [](const AllianceActivityRecord& activity, const ConfigRow&) { Enter(activity.id); }});
    root->OnClick(GoBackOn("guanbi"));
    callbackOnUpdate = [this](double) { activities_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    activities_.Unfold();
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_corps_activity_update: UpdateUI(); break;
      // Asks for the new day's data without redrawing; the redraw belongs to the update event
      // above.
      case EVENT_TYPE::e_event_type_span_day_time_stamp: RequestCorpsActivity(kActivitiesOfHub); break;
    }
    return true;
  }

 private:
  void UpdateUI() {
    root->At("title/title_label")->setString(tr("loc_corps_main_ui_title_activity"));
    activities_.Show(false);
  }

  // ---- What an open activity tells ----

  void ShowActivity(const AllianceActivityRecord& activity, const Ref<Node>& cell) {
    // Clears the cell first, because an activity whose record is missing, or whose id is not
    // listed below, writes nothing of its own.
    ShowState(cell, "skin1", "");
    switch (activity.id) {
      case CORPS_ACTIVITY_TYPE::corpsBattle:
        if (activity.avaWar) ShowState(cell, "skin1", DescribeLegionWar(*activity.avaWar));
        break;
      case CORPS_ACTIVITY_TYPE::maze:
        if (activity.alliMaze) ShowMaze(activity.alliMaze, cell);
        break;
      case CORPS_ACTIVITY_TYPE::tableWar:
        if (activity.tableWar) {
          ShowState(cell, "skin1", DescribeTableWar(*activity.tableWar, activity.openTiming->startTime));
        }
        break;
      case CORPS_ACTIVITY_TYPE::corpsBattle4:
        if (activity.scrumWar) ShowScrumWar(*activity.scrumWar, cell);
        break;
    }
  }

  void ShowMaze(const Ref<MazeState>& maze, const Ref<Node>& cell) {
    // Returns before ShowPoints, so a finished maze gets neither returned points nor a countdown.
    if (maze->state == "FINISHED") return ShowState(cell, "skin1", tr("loc_corps_activity_tips_3"));
    cell->setSkin("skin2");
    ShowPoints({maze->moveValue, maze->moveLastCd, BattleCfg::kMazeMoves, BattleCfg::kMazeMoveMinutes,
                "loc_maze_act_power", "loc_maze_act_power_max"},
               cell->At("name_label2"));
    ShowPoints({maze->atkValue, maze->attackCd, BattleCfg::kMazeAttacks, BattleCfg::kMazeAttackMinutes,
                "loc_maze_atk_power", "loc_maze_atk_power_max"},
               cell->At("name_label3"));
  }

  // Also updates the record with the points that have come back.
  void ShowPoints(const MazePoints& points, const Ref<Node>& label) {
    const double max = GetBattelCfgNumberById(points.maxRow);
    // Minutes become whole seconds: 10 gives 600, and 0.5 gives 30.
    const auto period = static_cast<std::int64_t>(60 * GetBattelCfgNumberById(points.minutesRow));
    // Rounded up because max may have a fraction: with 4.5 and a value of 4, one point is still
    // missing.
    if (const std::int64_t missing = ToCount(std::ceil(max) - static_cast<double>(points.value)); missing > 0) {
      // SecondsUntil is negative for a past time, so the minus gives the seconds gone by: 1300 of
      // them with a period of 600 make 2 points. A start in the future gives 0. A period of 0 or
      // less brings back all missing points at once, which also avoids dividing by zero.
      const std::int64_t passed =
          period > 0 ? std::max<std::int64_t>(-SecondsUntil(points.since) / period, 0) : missing;
      // With 3 missing and 2 passed, the value grows by 2 and the start moves on by 1200 seconds.
      // The 100 seconds left of 1300 thus count towards the next point, and a second call straight
      // after adds nothing.
      points.value += std::min(passed, missing);
      points.since += std::min(passed, missing - 1) * period;  // the last one ends the waiting
    }
    // A full stock needs no countdown. This has to come after the update above, which may just
    // have filled it.
    if (points.value >= max) return label->setString(tr(points.fullText, {points.value, max}));
    // The countdown ends one period after the start of the present wait. The text callback copies
    // value and text, because it runs after this call, when points is gone. At the end the
    // activities are shown again, so that ShowPoints can add the point that has come back.
    activities_.CountDown(
        label,
        {.endTime = ServerTiming{ToMilliseconds(points.since), period}.EndSecond(),
         .text = [=, value = points.value, text = points.text](
                     std::int64_t left) { return tr(text, {value, max, timeutils::FormatTimePeriod2(left), 1}); },
         .ended = [this] { activities_.Show(true); }});
  }

  // ---- The ways to them. The activity's window takes the place of the alliance's ----

  static void Enter(std::int64_t id) {
    // Two kinds of ways: the legion war and the maze take Leave as a callback, while the other two
    // go through EnterEvent, which calls Leave itself.
    switch (id) {
      case CORPS_ACTIVITY_TYPE::corpsBattle: OpenCorpsBattleMainWindow(Leave); break;
      case CORPS_ACTIVITY_TYPE::maze: OpenMazeView(Leave); break;
      case CORPS_ACTIVITY_TYPE::tableWar: EnterEvent(ActivityType::rockoverBattle); break;
      case CORPS_ACTIVITY_TYPE::corpsBattle4: EnterEvent(ActivityType::corpsBattle4); break;
    }
  }

  static void EnterEvent(int activityType) {
    // Returns before Leave, so the hub stays open if the function is still locked.
    if (!IsFuncOpen(FUNC_UNLOCK_TYPE::activity, true)) return;
    OpenActivityMainView(activityType);
    Leave();
  }

  static void Leave() {
    // Closes this window as well as the alliance's. The method is static so that it can be passed
    // as a plain callback.
    for (const int window : {kCorpsActivityWindow, kAllianceWindow}) {
      WindowManager.GetCurrentWindowManager().CloseWindow(window);
    }
  }

  AllianceActivities activities_;
};

const RegisterWindow<WindowCorpsActivity> kCorpsActivity(kCorpsActivityWindow);

}  // namespace
