/*
 * Lists and fills the developers' menu and carries out what its rows do. InstallDebugMenu hands
 * the host ListGroup, which gives the entries of a group, and ShowRow, which fills one reused row.
 * Apart from the top level and the items, both find the group in kGroups and build its MenuRow
 * values anew, so that a row is matched by its index alone and its label shows the present state.
 * Clicks lead to GM requests, chat commands or local tools; where a label or a count may change,
 * Refresher fills the list again.
 */
#include "game/startup/debug_menu.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/activity/activity_requests.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_books.h"
#include "game/items/items.h"
#include "game/panels/developer_checks.h"
#include "game/startup/debug_calendar.h"
#include "game/startup/debug_commands.h"
#include "game/startup/gameinit.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/platform.h"
#include "host/scheduler.h"
#include "host/script_handler.h"
#include "host/ui/debug_layer.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

bool testFlagHideGUI = false;

namespace {

using List = Ref<GUIScrollSlider>;

// The first field of a DebugMenuEntry. With kOpensGroup the second field is the state of the group
// to open, with the others it is the mark of the rows.
enum EntryType { kOpensGroup = 0, kItemRow = 1, kButtonRow = 2 };

// One row of a group, as the host lists it and as it is filled.
struct MenuRow {
  std::string entry;  // the text in the host's list; empty: the label
  std::string label;
  std::function<void(const List& list, Node& row)> click;  // absent: the button is for the host
  std::optional<bool> isOn;                                // of a switch
  int opens = 0;                                           // a group
  bool enabled = true;
};

// They choose between the start and the stop label. The click handlers keep references to them,
// which holds because they live as long as the program.
bool isSamplingCpu = false, isSamplingMemory = false;

// Fills the rows of a list again, as long as it is shown: the menu may close before the reply comes.
std::function<void()> Refresher(const List& list) {
  // The weak hold lets the list go while a request is under way; `held` is then null and the call
  // does nothing.
  return [weak = list.weak()] {
    const List held = weak;
    if (held && !held->IsStopped()) held->refresh();
  };
}

// For rows that need neither the list nor the row.
std::function<void(const List&, Node&)> Do(std::function<void()> function) {
  return [function = std::move(function)](const List&, Node&) { function(); };
}

MenuRow Switch(const std::string& label, const std::string& preference, int event = 0) {
  // Read when the rows are built, for display only. The click reads the preference again, so a row
  // that is out of date still flips the stored value.
  const bool isOn = PreferencesStore.getBoolForKey(preference);
  return {.label = label,
          .click =
              [=](const List& list, Node&) {
                PreferencesStore.setBoolForKey(preference, !PreferencesStore.getBoolForKey(preference));
                Refresher(list)();
                if (event) PostEvent(event);
              },
          .isOn = isOn};
}

// ---- What the rows do ----

void ActivateCollection() {
  // A copy, so that a change of the held heroes while the requests go out doesn't disturb the
  // loop.
  const auto heroes = gHeroData.heroes;
  for (const auto& hero : heroes) {
    // One request a star: a hero with star 3 gets three, and one with 0 none.
    for (int star = 0; star < hero->star; ++star) RequestUpgradeCollection(hero->modelId);
  }
}

void ActivateSoldierEquipment() {
  constexpr int kPositions = 6, kTopLevel = 80;
  for (int pos = 1; pos <= kPositions; ++pos) {
    // The level is read once for each position, before its requests: from level 77 three go out,
    // for 77, 78 and 79. From 80 on there are none.
    for (int level = GetTechEquipLevelByPos(pos); level < kTopLevel; ++level) {
      RequestEquipChipUp(EquipChipUpRequest{.pos = pos});
    }
  }
}

void Recruit(int pool) {
  // 100 requests of ten draws each make the 1000 of the labels; the 1 is the recruitType for ten
  // draws, not a count.
  constexpr int kBursts = 100, kTenDraws = 1;
  for (int i = 0; i < kBursts; ++i) RequestSRecruitStart({.id = pool, .recruitType = kTenDraws});
}

void ToggleInterface() {
  testFlagHideGUI = !testFlagHideGUI;
  auto& windows = WindowManager.GetCurrentWindowManager();
  if (testFlagHideGUI) {
    windows.freshAllLayerVisibleForCitylayoutScreenshot();
  } else {
    windows.recoverAllLayerVisibleAfterCityLayoutScreenshot();
  }
  host::showsFrameStatistics = !testFlagHideGUI;
}

// Both flags drive the one profiler.
void ToggleSampling(bool& isSampling, const std::string& file) {
  isSampling = !isSampling;
  if (isSampling) {
    Profiler.start(0, file);
  } else {
    Profiler.stop();
  }
}

// Unreferenced objects are freed at once, except for textures.
void CollectGarbage() {
  host::timers.Once(0, [] { YXAnimManager.removeUnusedTextures(); });
}

// Closes the menu first: the test is shown below it.
void RunAnimTest(int event) {
  PostEvent(EVENT_TYPE::e_event_debug_close);
  host::timers.Once(0.1, [event] { PostEvent(event); });
}

// ---- The server's time ----

CalendarDate GetDate(int daysAhead = 0) { return timeutils::TimeStampToUTCDate(ServerSeconds() + daysAhead * kDay); }

std::string DateText(const CalendarDate& date) {
  return fmt::format("{:02}-{:02}-{:02}", date.year, date.month, date.day);
}

void SetTimeToEndOfDay(int daysAhead) {
  // This leaves thirty seconds until the day changes in UTC. With daysAhead 0 that is the end of
  // today, with 1 the end of tomorrow.
  GameScriptHandler.SetServerTime(DateText(GetDate(daysAhead)) + "T23:59:30+00:00");
}

void SetTimeToEndOfWeek() {
  constexpr int kSunday = 1;
  const int weekday = GetDate().wday;
  // wday counts from Sunday as 1, but the week ends on Sunday here: Monday, 2, gives 6 days ahead
  // and Saturday, 7, gives 1. Sunday needs its own case, as the formula would give 7.
  SetTimeToEndOfDay(weekday == kSunday ? 0 : 8 - weekday);
}

// The hour 24 is the end of that day.
void SetTimeToHour(const CalendarDate& date, int hour) {
  GameScriptHandler.SetServerTime(fmt::format("{}T{:02}:00:00+00:00", DateText(date), hour));
}

void SetTimeToNextHour() {
  const CalendarDate now = GetDate();
  // At 23:40 this asks for hour 24 of the same date, so the date needn't be moved on.
  SetTimeToHour(now, now.hour + 1);
}

void SetTimeBefore(std::int64_t start) {
  constexpr std::int64_t kLead = 180;
  // Three minutes before the start: 12:00:00 becomes 11:57:00. A start within the first 180
  // seconds of the epoch would give a negative time and becomes 0 instead.
  const CalendarDate date = timeutils::TimeStampToUTCDate(std::max<std::int64_t>(0, start - kLead));
  GameScriptHandler.SetServerTime(fmt::format(
      "{:04}-{:02}-{:02}T{:02}:{:02}:{:02}+00:00", date.year, date.month, date.day, date.hour, date.min, date.sec));
}

std::vector<MenuRow> GetTimeRows() {
  const std::string nowLabel = "服务器当前时间(点击刷新):";
  return {
      {.entry = "服务器当前时间",
       .label = nowLabel,
       .click =
           [nowLabel](const List&, Node& row) {
             // Writes the time straight into the row's label. The next fill takes it away again,
             // since ShowButton then sets the plain nowLabel.
             const CalendarDate now = GetDate();
             row.At("button1/button/label")
                 ->setString(nowLabel + DateText(now) + fmt::format(" {:02}:{:02}:{:02}", now.hour, now.min, now.sec));
           }},
      {.label = "往后调1天", .click = Do([] { SetTimeToEndOfDay(0); })},
      {.label = "往后调1小时", .click = Do(SetTimeToNextHour)},
      {.entry = "往后调1周", .label = "调到本周日23:59", .click = Do(SetTimeToEndOfWeek)},
      {.label = "调整到当天具体时刻", .opens = DEBUG_GROUP::hours},
      {.label = "开启指定活动", .opens = DEBUG_GROUP::activities},
  };
}

std::vector<MenuRow> GetHourRows() {
  std::vector<MenuRow> rows;
  const CalendarDate today = GetDate();
  // At 14:20 the rows run from 15:00 to 23:00; from 23:00 on there are none. `today` is copied
  // into each handler, so a click after midnight still means the day that was listed.
  for (int hour = today.hour + 1; hour <= 23; ++hour) {
    rows.push_back({.label = fmt::format("调到今日{:02}:00", hour), .click = Do([=] { SetTimeToHour(today, hour); })});
  }
  return rows;
}

std::vector<MenuRow> GetActivityRows() {
  const DebugActivityCalendar& calendar = debugActivityCalendarCache;
  // Asks first and refills second, so that the refill finds the request under way and shows the
  // loading text. The refresher given to the request fills the list once more when the reply has
  // come or failed.
  const auto refresh = [](const List& list, Node&) {
    RefreshDebugCalendar(Refresher(list));
    Refresher(list)();
  };
  if (!calendar.loaded) {
    return {{.entry = "点击刷新列表",
             .label = calendar.loading ? "加载中..." : "点击刷新列表",
             .click = refresh,
             .enabled = !calendar.loading}};
  }
  // A calendar that has arrived empty still gives one row, which asks again when it is clicked.
  if (calendar.list.empty()) return {{.label = "暂无未开启活动", .click = refresh}};
  std::vector<MenuRow> rows;
  for (const UpcomingActivity& activity : calendar.list) {
    // The start is copied into the handler, as a refresh may replace the activities while the row
    // is still shown.
    rows.push_back({.label = activity.GetText(), .click = Do([start = activity.startAt] { SetTimeBefore(start); })});
  }
  return rows;
}

// ---- The groups ----

std::vector<MenuRow> GetServerRows() {
  const std::string entry = "9955-重置抽卡免费时间";
  const auto gm = [](const char* command) { return Do([command] { SendGmText(command); }); };
  return {
      {.label = entry, .click = [](const List& list, Node&) { GmResetRecruit(Refresher(list)); }},
      {.entry = entry, .label = "获得所有英雄", .click = gm("gm createAllHeroes")},
      {.entry = entry, .label = "背包中所有英雄满星", .click = gm("gm allHeroMax")},
      {.entry = entry, .label = "连续发送广播", .click = gm("gm guangbo")},
      {.entry = entry, .label = "增加全部道具10个", .click = gm("gm addAllItems 10")},
      {.entry = entry, .label = "激活所有英雄图鉴", .click = Do(ActivateCollection)},
      {.entry = entry, .label = "激活所有士兵装备", .click = Do(ActivateSoldierEquipment)},
  };
}

std::vector<MenuRow> GetTaskRows() {
  const auto finish = [](const char* label, int taskType) {
    return MenuRow{.entry = "一键完成任务", .label = label, .click = [taskType](const List& list, Node&) {
                     GmFinishTasks(taskType, Refresher(list));
                   }};
  };
  return {finish("9956-一键完成章节子任务", GM_TASK_TYPE::chapter),
          finish("9956-一键完成日常任务", GM_TASK_TYPE::daily), finish("9956-一键完成周常任务", GM_TASK_TYPE::weekly),
          finish("9956-一键完成功能任务", GM_TASK_TYPE::function)};
}

std::vector<MenuRow> GetPlayerRows() {
  const std::string entry = "玩家升级";
  const auto levelUp = [](int levels) {
    return [levels](const List& list, Node&) { GameScriptHandler.GmPlayerLvUP(list, levels); };
  };
  return {
      {.entry = entry, .label = "9958-玩家升级", .click = levelUp(1)},
      {.entry = entry, .label = "垃圾回收", .click = Do(CollectGarbage)},
      {.entry = entry, .label = "玩家升50级", .click = levelUp(50)},
      {.entry = entry, .label = "复制测试", .click = Do([] { PlatformHelper.setClipboard("copy test"); })},
      {.entry = entry, .label = "主城升15级", .click = Do([] { GameScriptHandler.GmPlayerSetCityLv(15); })},
      Switch("显示血量/攻击文字", "game_show_hero_hp_text"),
  };
}

std::vector<MenuRow> GetSlgRows() {
  const auto id = DataPlayer.GetPlayerID();
  // The player's ID is part of the key, so each player on a device has settings of their own: for
  // ID 42 the key is SLG_Show_Tile42. Without an ID the bare name is used.
  const std::string player = id ? ToText(*id) : "";
  return {Switch("显示Tile格子", "SLG_Show_Tile" + player, EVENT_TYPE::e_event_type_slg_update_tile_layer_visible),
          Switch("显示装饰阻挡格子", "SLG_Show_Block_Tile" + player)};
}

std::vector<MenuRow> GetDebugRows() {
  const auto showAreas = [](int type) { return Do([type] { DataWorldMap.SetAreaDebugType(type); }); };
  const auto sample = [](const std::string& kind, bool& isSampling, const char* file) {
    return MenuRow{.entry = "开始" + kind + "采样",
                   .label = (isSampling ? "停止" : "开始") + kind + "采样",
                   .click = [&isSampling, file](const List& list, Node&) {
                     ToggleSampling(isSampling, file);
                     Refresher(list)();
                   }};
  };
  return {
      {.label = "隐藏主界面", .click = Do(ToggleInterface)},
      {.label = "检测当前语言英雄技能描述", .click = Do(TestHeroSkillDesc)},
      {.label = "检测当前语言精锐部队英雄技能描述", .click = Do(TestEliteArmySkillDesc)},
      {.label = "关卡地图显示全部箭头和章节关卡", .click = showAreas(1)},
      {.label = "关卡地图显示全部箭头和未解锁文字", .click = showAreas(2)},
      {.label = "隐藏箭头", .click = showAreas(0)},
      sample("CPU", isSamplingCpu, "call.pro"),
      sample("内存", isSamplingMemory, "mem.pro"),
      {.label = "建筑和兵种动画测试",
       .click = Do([] { RunAnimTest(EVENT_TYPE::e_event_type_building_and_army_anim_test); })},
      {.entry = "建筑和兵种动画隐藏",
       .label = "建筑和兵种动画测试隐藏",
       .click = Do([] { RunAnimTest(EVENT_TYPE::e_event_type_building_and_army_anim_test_clean); })},
  };
}

// A new group takes a line in kGroups and something that opens it: an entry in the top level of
// ListGroup or a row with `opens`.
struct Group {
  int state;
  int data;  // the mark of its rows
  std::vector<MenuRow> (*getRows)();
};

// The hours and activities are opened from the time rows, not from the top level. The items have
// no line here, because their rows come from ct_item.
constexpr Group kGroups[] = {
    {DEBUG_GROUP::server, -300, GetServerRows},
    {DEBUG_GROUP::tasks, -400, GetTaskRows},
    {DEBUG_GROUP::player, -500, GetPlayerRows},
    {DEBUG_GROUP::slg, -600, GetSlgRows},
    {DEBUG_GROUP::time, -700, GetTimeRows},
    {DEBUG_GROUP::hours, -701, GetHourRows},
    {DEBUG_GROUP::activities, -710, GetActivityRows},
    {DEBUG_GROUP::test, -100,
     [] {
       return std::vector<MenuRow>{{.label = "SS抽卡1000次", .click = Do([] { Recruit(4); })},
                                   {.label = "SSS抽卡1000次", .click = Do([] { Recruit(5); })}};
     }},
    {DEBUG_GROUP::debug, -900, GetDebugRows},
};

const Group* FindGroup(int state) {
  // Null for the top level and the items, which have no line in kGroups, and for an unknown state;
  // callers have to check.
  const auto found =
      std::find_if(std::begin(kGroups), std::end(kGroups), [=](const Group& g) { return g.state == state; });
  return found == std::end(kGroups) ? nullptr : found;
}

std::vector<DebugMenuEntry> ListGroup(int state) {
  if (state == DEBUG_GROUP::top) {
    return {
        {kOpensGroup, DEBUG_GROUP::items, "金手指-道具"},
        {kOpensGroup, DEBUG_GROUP::server, "服务器测试功能"},
        {kOpensGroup, DEBUG_GROUP::tasks, "金手指-任务"},
        {kOpensGroup, DEBUG_GROUP::player, "玩家相关"},
        {kOpensGroup, DEBUG_GROUP::slg, "SLG"},
        {kOpensGroup, DEBUG_GROUP::time, "调整服务器时间,调整后需要等待30S左右"},
        {kOpensGroup, DEBUG_GROUP::test, "测试使用"},
        {kOpensGroup, DEBUG_GROUP::debug, "调试功能"},
    };
  }
  if (state == DEBUG_GROUP::items) {
    // The entries are all alike: ShowItem decides from the index which item a row shows.
    return std::vector<DebugMenuEntry>(TD.getTable("ct_item").count(), {kItemRow, -200, "item"});
  }
  std::vector<DebugMenuEntry> entries;
  if (const Group* group = FindGroup(state)) {
    for (const MenuRow& row : group->getRows()) {
      const std::string& text = row.entry.empty() ? row.label : row.entry;
      entries.push_back(
          row.opens ? DebugMenuEntry{kOpensGroup, row.opens, text} : DebugMenuEntry{kButtonRow, group->data, text});
    }
  }
  return entries;
}

// ---- Filling a row ----

void ShowButton(const List& list, const Ref<Node>& row, const MenuRow& shown) {
  row->playAnimation(shown.isOn ? "ButtonWithInfo" : "Button");
  row->At("button1/button/label")->setString(shown.label);
  row->At("button1/button")->setEnabled(shown.enabled);
  if (shown.isOn) row->At("button1/button/info")->setString(*shown.isOn ? "开" : "关");
  if (shown.opens) row->At("button1")->setTag(shown.opens);
  if (!shown.click) return;
  // The row holds this handler, so the handler must hold neither the row nor the list.
  row->OnClick([click = shown.click, weak = list.weak(), node = row.get()](const Ref<Node>&) { click(weak, *node); });
}

void ShowItem(const List& list, const Ref<Node>& row, int index) {
  const ConfigTable& items = TD.getTable("ct_item");
  // A negative index, or one for which the table has no row, gives a blank and disabled button.
  const auto item = index < 0 ? Ref<ConfigRow>() : items.rowByIndex(index);
  if (!item) return ShowButton(list, row, {.enabled = false});
  constexpr int kFewTag = 1, kManyTag = 2;
  const std::int64_t itemId = item->intValue(items.columns().list.front().name);
  row->playAnimation("Info");
  row->At("title")->setString(Local::GetItemName(itemId));
  row->At("info")->setString(ToText(GetItemNum(itemId)));
  row->At("button1")->setTag(kFewTag);
  row->At("button1/button/label")->setString("+10");
  row->At("button2")->setTag(kManyTag);
  row->At("button2/button/label")->setString("+1K");
  // One handler serves both buttons: the tag of the clicked button's parent tells them apart, 2
  // for 1000 and anything else for 10. The refresh shows the new count once the reply has been
  // taken over.
  row->OnClick([itemId, refresh = Refresher(list)](const Ref<Node>& button) {
    const auto parent = button->getParent();
    GmAddItem(itemId, parent && parent->getTag() == kManyTag ? 1000 : 10, refresh);
  });
}

void ShowRow(const List& list, const Ref<Node>& row, int state, int index) {
  // Rows are reused, also for other groups.
  row->callbackButton = nullptr;
  // Clears what the different kinds of row set. Otherwise an item's name or count could stay
  // behind in a row that is now a plain button, and so could the tag of a group that it no longer
  // opens.
  for (const char* path : {"title", "info", "button1/button/label", "button1/button/info", "button2/button/label"}) {
    row->At(path)->setString("");
  }
  row->At("button1")->setTag(Node::kNoTag);
  row->At("button2")->setTag(Node::kNoTag);
  row->At("button1/button")->setEnabled(true);
  if (state == DEBUG_GROUP::items) return ShowItem(list, row, index);
  const Group* group = FindGroup(state);
  if (!group) return;

  const DebugActivityCalendar& calendar = debugActivityCalendarCache;
  if (state == DEBUG_GROUP::activities) {
    // The first fill of a row starts the first request. After a failure nothing is asked here: the
    // refill that follows would otherwise ask again, over and over, while the server doesn't
    // answer.
    if (!calendar.loaded && !calendar.failed) RefreshDebugCalendar(Refresher(list));
    if (calendar.list.empty()) index = 0;  // the list may still have its previous rows
  }
  const auto rows = group->getRows();
  // The rows may have become fewer since the host listed them, as when an hour has passed. A row
  // past the end becomes blank and disabled.
  const bool exists = index >= 0 && index < static_cast<int>(rows.size());
  ShowButton(list, row, exists ? rows[index] : MenuRow{.enabled = false});
}

}  // namespace

void InstallDebugMenu() {
  testFlagHideGUI = isSamplingCpu = isSamplingMemory = false;
  auto& handler = GameScriptHandler;
  handler.callbackDebugGroups = ListGroup;
  handler.callbackDebugMenuUpdate = ShowRow;
  handler.callbackDebugMenuClick = [](int state) { logger.debug("debug menu: %d", state); };
  handler.GmPlayerLvUP = [](const List& list, int levels) { GmLevelUp(levels, Refresher(list)); };
  handler.GmPlayerSetCityLv = GmSetCityLevel;
  handler.SetServerTime = GmSetServerTime;
}
