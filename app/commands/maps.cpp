// The shared maps: their places, what the player's troops report from there, and what the radar finds.
#include "app/world/maps.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <tuple>

#include "app/command.h"
#include "app/copy.h"
#include "app/map_picture.h"
#include "app/world/front_wars.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/corps/alliance_records.h"
#include "game/items/award.h"
#include "game/mail/windows/window_210_mail.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/unit_kinds.h"
#include "game/slg/windows/fronts/window_641_slg_king_war_report.h"
#include "game/slg/windows/fronts/window_642_slg_support.h"
#include "game/slg/windows/fronts/window_650_slg_activity_reward.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "game/slg/windows/window_629_slg_union_select_tip.h"
#include "host/config_table.h"
#include "host/host.h"
#include "host/ui/widgets.h"
#include "host/ui/window.h"

namespace {

// ---- Places ----

// What stands around the player's city, nearest first, and a few of each rarer kind.
std::vector<Ref<SLGUnitData>> LookAround() {
  // The list can pass fifteen. The nearest fifteen go in whatever their type; after them a unit
  // needs fewer than four of its type already listed. After fifteen units of one type the next of
  // that type is left out, while one of another type farther off still gets in.
  constexpr std::size_t kMost = 15;
  constexpr int kFew = 4;
  const SLGMapDesc* map = GetCurrentSLGMapDesc();
  if (!map) throw Refusal("you are on no map");
  constexpr int kReach = 30;  // tiles
  const TilePoint city = map->coord.value_or(TilePoint{});
  // The view is asked for by the four corners of a diamond: for a city at 100,100 they are 70,100,
  // then 100,70, 130,100 and 100,130.
  RequestSLGChangeView(
      {{city.x - kReach, city.y}, {city.x, city.y - kReach}, {city.x + kReach, city.y}, {city.x, city.y + kReach}}, 1);
  // The cache below is read only after the game has had its turn; read earlier, it would show what
  // was known before the request.
  LetGameAnswer();
  std::vector<Ref<SLGUnitData>> units;
  for (const auto& [id, unit] : gSLGData.unitMapCache) {
    if (GetSampleMap().FindUnit(id)) units.push_back(unit);  // the client keeps units that have gone
  }
  // Distance in a straight line comes first: from a city at 10,10 a unit at 13,14 is 5 tiles away.
  // Units equally far are ordered by id, so that the order of the cache doesn't matter.
  std::ranges::sort(units, {}, [&](const Ref<SLGUnitData>& unit) {
    return std::pair(std::hypot(unit->point.x - city.x, unit->point.y - city.y), unit->id);
  });
  std::vector<Ref<SLGUnitData>> listed;
  for (const auto& unit : units) {
    if (listed.size() < kMost || std::ranges::count(listed, unit->type, &SLGUnitData::type) < kFew) {
      listed.push_back(unit);
    }
  }
  return listed;
}

std::string PrintPlace(const SLGUnitData& unit) {
  return ToText(unit.id) + " at " + ToText(unit.point.x) + "," + ToText(unit.point.y) + "  " + DescribeUnit(unit) +
         "\n";
}

// A copy of the game looks around, so that the player's own view doesn't move.
std::string ListPlaces() {
  constexpr int kLongest = 30;  // seconds
  if (!GetCurrentSLGMapDesc()) throw Refusal("you are on no map");
  // LookAround runs within the copy, and what it finds comes back only as the text passed to say.
  // FindPlace therefore has to look a number up again in the player's own game.
  const CopyReport report = TryInCopy(
      [](const auto& say) {
        for (const auto& unit : LookAround()) say(PrintPlace(*unit));
      },
      kLongest);
  if (!report.whole) throw Refusal("the map doesn't tell what stands there");
  return report.said;
}

// The camera may have moved on since the player read of the place, and the place may be gone. Away from the map the
// game doesn't hear of changes.
Ref<SLGUnitData> FindPlace(std::int64_t id) {
  // A unit from the cache counts only while the shared map is open and the sample map still has
  // it; otherwise it could be a leftover.
  const auto known = GetSLGUnionMap() ? GetSLGUnitById(id) : Ref<SLGUnitData>();
  if (known && GetSampleMap().FindUnit(id)) return known;
  // This looks around in the player's own game, which turns the requested view to the city, so the
  // camera event has to follow. The list is searched only after that, and it has LookAround's
  // limits: a unit that they leave out is refused below.
  const auto around = LookAround();
  PostEvent(EVENT_TYPE::e_event_scene_camera_changed);  // the map asks anew for what the player sees
  LetGameAnswer();
  for (const auto& unit : around) {
    if (unit->id == id) return unit;
  }
  throw Refusal("you can't see such a place; see: place");
}

// As if the player had tapped it in the middle of the screen.
void OpenTip(const Ref<SLGUnitData>& unit) {
  const auto place = DescribeSLGUnit(unit, {host::screen.size.width / 2, host::screen.size.height / 2});
  if (!place) throw Refusal("it has no tip");
  OpenSLGMapTip(place->data);
}

// Whether the place's tip has a button for the order. At the buildings of wars that changes with their state.
bool IsOffered(const SLGUnitData& unit, std::string_view order) {
  constexpr int kNobody = 0;
  const auto relate = [](std::int64_t player) { return GetTargetState(GetSLGPlayerById(player)); };
  // A city is settled by its owner's relation alone: an ally's can be reinforced, a stranger's
  // attacked or rallied against, and with another relation no order fits.
  if (unit.city) {
    const int owner = relate(unit.city->pid);
    return order == SLGAtkType::reinforce
               ? owner == SLGRelation::ally
               : owner == SLGRelation::stranger && order != SLGAtkType::gather;
  }
  // These three checks on the state of buildings come before the rules by kind, which don't look
  // at it: an outpost that isn't being fought over would otherwise be offered for a rally.
  if (IsCapitalBuilding(unit) && !IsSampleStrongholdOpen(unit)) return false;
  if (unit.alliFront && !IsSampleOutpostFought()) return false;
  // A front that passes isn't settled yet. With no boss, monster or deposit it reaches the rule
  // for units without a deposit and takes an attack, a rally or reinforcements.
  if (unit.front && (unit.front->activityId == 0 || unit.front->occupied || !AreSampleFrontsFought())) return false;
  if (GetRallyBoss(unit) || unit.alliFront) return order == SLGAtkType::rally;
  if (GetSLGUnitKind(unit).monster) return order == SLGAtkType::attack;
  // The box wins over the other two. A radar unit is judged by its own resource even when that is
  // null, without falling back to the unit's, and so gets no order on the next line.
  const auto& deposit = unit.box ? unit.box : unit.radarUnit ? unit.radarUnit->resource : unit.resource;
  if (!deposit) return order != SLGAtkType::gather && !unit.radarUnit;
  const int holder = deposit->occupier ? relate(deposit->occupier->pid) : kNobody;
  // A free deposit takes a single order: an attack if it is a box, gathering if not. Once held it
  // can only be attacked, and only if the holder is a stranger, so an ally's deposit takes no
  // order.
  if (holder == kNobody) return order == (unit.box ? SLGAtkType::attack : SLGAtkType::gather);
  return holder == SLGRelation::stranger && order == SLGAtkType::attack;
}

// The words are checked before the place is looked up, because FindPlace may have to ask the game
// and move the view. Each branch then opens something on the screen and returns no text.
std::string RunPlace(const CommandLine& line) {
  constexpr std::string_view kOrders[] = {
      SLGAtkType::attack, SLGAtkType::rally, SLGAtkType::reinforce, SLGAtkType::gather};
  RequireFunction(FUNC_UNLOCK_TYPE::SLGMap);
  if (line.words.size() < 2) return ListPlaces();
  const std::string& what = line.words[1];
  const bool isOrder = std::ranges::find(kOrders, what) != std::end(kOrders);
  if (!isOrder && what != "support" && what != "tip" && what != "share") {
    throw Refusal("attack, rally, reinforce, gather, support, tip or share?");
  }
  const auto unit = FindPlace(line.LastWhole(2, "which place? See: place"));
  if (isOrder) {
    if (!IsOffered(*unit, what)) {
      throw Refusal("you can't " + what + " there: " + DescribeUnit(*unit) + "; see: place tip " + line.words[2]);
    }
    OpenSLGBattleCoverTip({.unit = unit, .attackType = what});
  } else if (what == "support") {
    OpenSLGSupportView(unit, unit->id == gSLGData.selfUnitId ? SLGSupportState::ownCity : SLGSupportState::allyCity);
  } else if (what == "tip") {
    OpenTip(unit);
  } else {
    OpenShareViewByUnit(unit);
  }
  LetGameAnswer();
  return {};
}

const RegisterCommand kPlace({
    .usage = "place [attack|rally|reinforce|gather|support|share|tip PLACE]",
    .purpose = "what stands around your city on the shared map, and marches there; PLACE is its number.\n"
               "What a troop has gathered waits in its report until you fetch it; see: help reports",
    .run = RunPlace,
    .any = [](Dice& dice) -> std::string {
      // The ids are sorted so that the same dice pick the same place whatever the order of the
      // cache. With fewer than two units known the plain listing is offered.
      std::vector<std::int64_t> ids;
      for (const auto& [id, unit] : gSLGData.unitMapCache) ids.push_back(id);
      if (!GetCurrentSLGMapDesc()) return "";
      if (ids.size() < 2 || dice.OneIn(4)) return "place";
      std::ranges::sort(ids);
      return std::string("place ") +
             dice.Pick({"attack ", "rally ", "reinforce ", "gather ", "support ", "share ", "tip "}) +
             ToText(dice.Pick(ids));
    },
});

// The windows of the alliance's resource war.
std::string RunResourceWar(const CommandLine& line) {
  constexpr std::pair<std::string_view, int> kWindows[] = {
      {"rewards", kResourceWarRewardWindow},
      {"members", kResourceWarMembersWindow},
      {"start", kResourceWarStartWindow}};
  const std::string what = line.Word(1, "rewards, members or start?");
  const auto window = std::ranges::find(kWindows, std::string_view(what), &std::pair<std::string_view, int>::first);
  if (window == std::end(kWindows)) throw Refusal("rewards, members or start?");
  RequireNation();
  RequireAlliance();
  const auto activity = GetActivityByActId(5301);
  if (!activity) throw Refusal("there is no resource war");
  // The answer is expected to fill in the activity object looked up above, so the callback reads
  // mapResWar from that one. Without war data in it no window opens. The window's number is copied
  // because the callback runs later.
  RequestActivityById(activity->activityId, [activity, id = window->second] {
    if (activity->mapResWar) OpenWindow(id, ResourceWarParam{activity->mapResWar, activity->activityId});
  });
  LetGameAnswer();
  return {};
}

const RegisterCommand kResourceWar({
    .usage = "resource-war rewards|members|start",
    .purpose = "the alliance's resource war: what you get for taking part, who has signed up, and its start",
    .run = RunResourceWar,
    .any = [](Dice& dice) -> std::string {
      return std::string("resource-war ") + dice.Pick({"rewards", "members", "start"});
    },
});

// What stands on the tile, with the number that "place" takes.
std::string PrintTile(const TilePoint& tile) {
  for (const auto& [id, unit] : gSLGData.unitMapCache) {
    if (unit->point == tile && GetSampleMap().FindUnit(id)) return PrintPlace(*unit);
  }
  return {};
}

// On a map this uses the window in which a player types the tile; from elsewhere it leads to the map.
std::string GoToTile(const CommandLine& line) {
  constexpr int kPointJump = 627;
  const auto tile = ReadTile(line.Phrase());
  if (!tile) throw Refusal("where to? Give a tile, such as 47,52");
  if (!GetSLGUnionMap()) {
    RequireNation();
    RequireFunction(FUNC_UNLOCK_TYPE::SLGMap);
    JumpSLGMapPos(*tile);
    LetGameAnswer();
    return PrintTile(*tile);
  }
  const auto window = OpenWindow(kPointJump);
  if (!window) throw Refusal("the window doesn't open");
  // The axes count from 0 but the boxes from 1: for 47,52 axis 0 types 47 into input_bg1 and axis
  // 1 types 52 into input_bg2. The edit box is the first child of that area.
  for (const int axis : {0, 1}) {
    const auto area = window->root->At("input_bg" + ToText(axis + 1));
    RefCast<EditBox>(area->getChildren().front())->Type(ToText(axis == 0 ? tile->x : tile->y));
  }
  const std::string problem = host::Tap(host::FindButton(window, "qianwang"));
  // Tap returns the reason for a failure, or nothing when it worked. The window is closed before
  // the refusal, as it would otherwise stay open over the map.
  if (!problem.empty()) {
    WindowManager.GetCurrentWindowManager().CloseWindow(kPointJump);
    LetGameAnswer();
    throw Refusal(problem);
  }
  LetGameAnswer();
  return PrintTile(*tile);
}

const RegisterCommand kGo({
    .usage = "go X,Y",
    .purpose = "look at a tile of the shared map",
    .run = GoToTile,
    .any = [](Dice& dice) -> std::string {
      return GetSLGUnionMap() ? "go " + ToText(dice.Roll(420)) + "," + ToText(dice.Roll(420)) : "";
    },
});

// ---- Reports ----

std::string DescribeReport(const SLGReportEntry& entry) {
  // Both arrays are indexed straight by the entry's numbers, so their order has to match the
  // game's: winState 1 is an attack won and 4 one lost, while 0 adds nothing.
  constexpr const char* kKinds[] = {"monster", "rally", "resource", "battle", "invasion"};
  constexpr std::string_view kResults[] = {"", ", attack won", ", defence lost", ", defence won", ", attack lost"};
  std::string text = kKinds[entry.reportType];
  if (!entry.resourceReports.empty()) {
    const auto waiting = std::ranges::count(entry.resourceReports, false, &SLGReportRecord::claimed);
    text += ", " + ToText(entry.resourceReports.size()) + " loads, " + ToText(waiting) + " to fetch";
  }
  text += kResults[entry.winState];
  if (entry.enemyPlayer) text += " against " + entry.enemyPlayer->name;
  if (entry.enemyAlli) text += " of " + entry.enemyAlli->name;
  return text + (entry.isRead ? "" : " (new)");
}

// The numbers are positions in GetSLGAllReport counted from 1, not report ids, so they shift when
// a report before them goes.
std::string ListReports() {
  std::string text;
  int number = 0;
  for (const auto& entry : GetSLGAllReport()) text += ToText(++number) + " " + DescribeReport(*entry) + "\n";
  return text.empty() ? "Your troops have nothing to report.\n" : text;
}

int ReadReportNumber(const CommandLine& line) {
  const int number = line.LastWhole(2, "which report? See: reports");
  if (number < 1 || number > std::ssize(GetSLGAllReport())) {
    throw Refusal("there is no report " + ToText(number) + "; see: reports");
  }
  return number;
}
Ref<SLGReportEntry> FindReport(const CommandLine& line) { return GetSLGAllReport()[ReadReportNumber(line) - 1]; }

// One request goes out for each load not yet claimed, and the answers add to one shared award, so
// the player sees a single window with the sum.
void FetchResources(const SLGReportEntry& entry) {
  if (entry.resourceReports.empty()) throw Refusal("it tells of nothing to fetch");
  const auto total = MakeRef<Award>();
  for (const auto& report : entry.resourceReports) {
    if (report->claimed) continue;
    RequestSLGReportReward(report->reportId, false, [report, total](const Ref<Award>& award) {
      report->claimed = true;
      HandleRewardData(award);
      if (!award) return;
      for (const auto& item : award->items) total->items.push_back(item);
      for (const auto& resource : award->resources) total->resources.push_back(resource);
    });
  }
  LetGameAnswer();
  if (total->HasGoods()) ShowReward(total);
}

// The sample world's battle for a front. Its details are downloaded first.
void ShowFrontBattle() {
  // The details are found under a prefix that comes with the report data, so that data is
  // requested if the prefix is still empty.
  if (gSLGData.pvpReportDetailUrlPrefix.empty()) {
    RequestSLGMonsterReport(false);
    LetGameAnswer();
  }
  if (gSLGData.pvpReportDetailUrlPrefix.empty()) throw Refusal("nobody knows where to find the details");
  const auto report = MakeRef(SLGFrontReport{.detailUri = "fronts/1.bin", .selfAtkSide = true});
  for (const auto& [isOwn, name, bonus] : {std::tuple(true, "Anna", 0.25), {false, "Hugo", 0.4}}) {
    report->troop.push_back({isOwn, MakeRef(PlayerSimpleRecord{.name = name}), {{1093, bonus}, {1094, 0.3}}});
  }
  constexpr int kLog = 1;
  ReplaySLGBattleRecord(kLog, report);
  LetGameAnswer();
  // The first call may have got no further than fetching the details, so the replay is asked for
  // again, but only if the window isn't up by then.
  if (!WindowManager.GetCurrentWindowManager().IsWindowShow(SLGKingWarReportParam::kWindow))
    ReplaySLGBattleRecord(kLog, report);
  LetGameAnswer();
}

std::string RunReports(const CommandLine& line) {
  const std::string what = line.words.size() < 2 ? "" : line.words[1];
  // The reports are asked for before a number is read, so that it is checked against the current
  // list. The same request with true clears the read ones.
  RequestSLGMonsterReport(false);
  LetGameAnswer();
  if (what.empty()) return ListReports();
  if (what == "clear") {
    return DoAndList([] { RequestSLGMonsterReport(true); }, ListReports, "only reports that you have read can go");
  }
  if (what == "front") {
    ShowFrontBattle();
    return {};
  }
  if (what == "read") {
    // The window gets the number as listed, from 1, unlike FindReport, which turns it into an
    // index from 0.
    OpenWindow(MailParam{.mailType = MailParam::slgBattle, .curSelectMailIndex = ReadReportNumber(line)});
  } else if (what == "fetch") {
    return DoAndList([&] { FetchResources(*FindReport(line)); }, ListReports, "everything has been fetched already");
  } else if (what == "remove") {
    const auto entry = FindReport(line);
    // A report without server data isn't removed by itself. For the others the request takes the
    // kind and id, not the number in the list.
    if (!entry->serverData) throw Refusal("reports on gathering go with \"reports clear\"");
    RequestReportRemoveOne(entry->reportType, entry->reportId);
  } else {
    throw Refusal("read, fetch, remove, clear or front?");
  }
  LetGameAnswer();
  return ListReports();
}

// ---- The radar ----

std::string DescribeTask(const RadarTaskRecord& task) {
  const auto row = RadarGetTaskCfg(task.configId);
  // A task whose row is missing gets type 0 and a question mark for its name, but is still listed
  // with its id.
  const std::int64_t type = row ? row->intValue("type") : 0;
  std::string text = ToText(task.taskId) + " " + (row ? tr(row->strValue("task_name")) : "?");
  if (task.friend_) text += " from " + task.friend_->name;
  const bool isAnywhere = type == RadarTaskType::mapMonster || type == RadarTaskType::assembleMonster;
  if (task.point && !isAnywhere) text += " at " + ToText(task.point->x) + "," + ToText(task.point->y);
  return text + (task.isCompleted ? " (done)" : task.isDoing ? " (under way)" : "");
}

std::string PrintRadar() {
  const auto radar = ArdarGetData();
  if (!radar) throw Refusal("the radar is silent");
  std::string text = "level " + ToText(radar->level) + ", experience " + ToText(radar->exp) + ", " +
                     ToText(radar->stashNum) + " tasks in store, " + ToText(ArdarGetTaskRedNum()) + " to claim\n";
  for (const auto& [id, task] : ArdarGetTaskData()) text += "  " + DescribeTask(*task) + "\n";
  for (const auto& unit : ArdarGetUnitDetails()) {
    // The type decides which table cfgId belongs to; looked up in the other it could name the
    // wrong thing. A missing row prints a question mark.
    const auto row = unit->type == RadarUnitDetails::kBox ? RadarGetBoxCfg(unit->cfgId) : GetMonsterById(unit->cfgId);
    text += "  " + (row ? tr(row->strValue("name")) : "?") + ": " + ToText(unit->curCount) + " of " +
            ToText(RadarGetUnitDetailsMax(*unit)) + "\n";
  }
  return text;
}

std::string RunRadar(const CommandLine& line) {
  const std::string what = line.words.size() < 2 ? "" : line.words[1];
  RequestRadarInfo();
  LetGameAnswer();
  if (what.empty()) return PrintRadar();
  if (what == "open") {
    RadarOpenMainView();
    LetGameAnswer();
    return {};
  }
  if (what != "start" && what != "claim") throw Refusal("open, start or claim?");
  const auto task = ArdarGetTaskDataByTaskId(line.LastWhole(2, "which task? See: radar"));
  if (!task) throw Refusal("the radar has no such task; see: radar");
  if (what == "start") {
    if (task->isCompleted) throw Refusal("it is done");
    RequestRadarStartTask(task->taskId);
    LetGameAnswer();
    // The task is looked up anew because the request may have changed it. If it is still there and
    // not under way, it has to be done on the map: RequireFunction speaks up first if the map is
    // locked, and otherwise the refusal points there.
    const auto begun = ArdarGetTaskDataByTaskId(task->taskId);
    if (begun && !begun->isDoing) {
      RequireFunction(FUNC_UNLOCK_TYPE::SLGMap);
      throw Refusal("your troops do that on the map; \"radar open\" leads there");
    }
  } else {
    if (!task->isCompleted) throw Refusal("it isn't done yet");
    RequestRadarTaskReward(task->taskId);
  }
  LetGameAnswer();
  return PrintRadar();
}

const RegisterCommand kRadar({
    .usage = "radar [open | start TASK | claim TASK]",
    .purpose = "what the radar finds; open its window, start a task, or claim its reward",
    .run = RunRadar,
    .any = [](Dice& dice) -> std::string {
      // Start and claim need a task, so without one only the commands that take no number are
      // offered.
      std::vector<std::int64_t> ids;
      for (const auto& [id, task] : ArdarGetTaskData()) ids.push_back(id);
      if (ids.empty() || dice.OneIn(4)) return dice.Pick({"radar", "radar open"});
      return dice.Pick({"radar start ", "radar claim "}) + ToText(dice.Pick(ids));
    },
});

const RegisterCommand kReports({
    .usage = "reports [read N | fetch N | remove N | clear | front]",
    .purpose = "what your troops report from the shared maps; read opens a report, fetch brings home what they have\n"
               "gathered, clear removes those that you have read, and front shows a battle for a front",
    .run = RunReports,
    .any = [](Dice& dice) -> std::string {
      const int count = static_cast<int>(GetSLGAllReport().size());
      if (count == 0 || dice.OneIn(4)) return dice.Pick({"reports", "reports clear", "reports front"});
      return dice.Pick({"reports read ", "reports fetch ", "reports remove "}) + ToText(1 + dice.Roll(count));
    },
});

}  // namespace
