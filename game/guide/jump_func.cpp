/*
 * Turns a row of ct_jump into a scene change, a window and an arrow, with gJumpData holding the
 * jump between the stages. JumpToManager tests the gates and picks the stage: a new id goes to
 * JumpToScene, the id that already waits goes to JumpToView. JumpToScene either opens the window
 * at once or starts a scene change whose callback comes back through JumpToManager, so the gates
 * are tested twice. JumpToView empties gJumpData and hands the row to OpenJumpWindow, which
 * chooses how the window opens. The source lists and the list of ways to get stronger supply ids
 * for such jumps; the latter enters through LeaveBattleFor, which also asks for a reload of the
 * player's data.
 */
#include "game/guide/jump_func.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game/activity/activity_pages.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity.h"
#include "game/activity/windows/window_931_first_pay_activity.h"
#include "game/arena/data_hero_arena.h"
#include "game/battle/warlord.h"
#include "game/building/data_build_task.h"
#include "game/building/data_building.h"
#include "game/building/windows/window_800_soldier_upgrade_list.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/texture_pool.h"
#include "game/common/warnings.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/elite_army/data_elite_army.h"
#include "game/equip/windows/develop/window_352_equip_develop.h"
#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "game/expedition/data_expedition.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/guide/windows/window_955_source_jump.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/items/windows/window_301_item_speedup.h"
#include "game/maze/data_ore.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/radar/data_radar.h"
#include "game/season/data_season.h"
#include "game/shop/data_shop.h"
#include "game/shop/windows/window_212_shop_list.h"
#include "game/slg/data_slg.h"
#include "game/slg/windows/troops/window_638_slg_search.h"
#include "game/slg/windows/window_635_slg_map_military.h"
#include "game/task/data_task.h"
#include "game/task/windows/window_500_task.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/scene.h"
#include "host/ui/node.h"

JumpData gJumpData;

namespace {

constexpr int kAnyScene = -1, kNoWindow = -1, kNoActivity = -1;
constexpr int kUnionMapAside = 17;  // shows the alliance's map, too

// ui_para: a name and a value.
struct WindowPara {
  // "tab,3" gives the name "tab" and the value 3. Without a comma the value stays empty, which
  // callers treat differently from 0.
  explicit WindowPara(const std::string& text) {
    const std::vector<std::string> parts = split(text, ",");
    name = parts[0];
    if (parts.size() > 1) value = ToNumber(parts[1]);
  }

  // Empty when the row gives no value, so that the caller or the window can choose its own first
  // page.
  std::optional<int> GetPage() const { return value ? std::optional<int>(static_cast<int>(*value)) : std::nullopt; }

  std::string name;
  std::optional<double> value;
};

// Two ids need no lookup: 0 counts as closed, -1 means that the jump depends on no activity. Any
// other id must be among the player's current activities.
bool IsActivityOpen(std::int64_t activityId) {
  if (activityId == 0) return false;
  if (activityId == kNoActivity) return true;
  if (!gActivityData.activities.contains(activityId)) return false;
  const auto activity = GetActivityByActId(activityId);
  const auto cfg = activity ? GetActivityCfgById(activity->activityId) : Ref<ConfigRow>();
  const bool isFirstPay = cfg && cfg->intValue("module_id") == ActivityType::firstpay;
  // The first-pay activity has a further test of its own. An activity without a config row passes,
  // as it can't be recognised as first-pay.
  return !isFirstPay || GetFirstActivityIsOpen(cfg);
}

// Whether a jump to that scene needs no change. Every shared map serves for the alliance's.
bool IsThere(int target) {
  // The exception works in one direction: on the KVK map a jump to the union map stays where it
  // is, but on the union map a jump to the KVK map still needs a change.
  const int current = GetCurSceneType();
  if (target == kAnyScene || target == current) return true;
  return target == SCENE_TYPE::SCENE_SLG_UNION &&
         (current == kUnionMapAside || current == SCENE_TYPE::SCENE_SLG_KVK ||
          current == SCENE_TYPE::SCENE_SLG_CAPITAL);
}

// True when the city has such a building. Otherwise the building list points at its model.
bool HasBuilding(std::int64_t modelId) {
  // A test with a side effect: a miss already guides the player to the building, so callers just
  // return and show no warning of their own.
  if (DataBuilding.GetBuildingNum(modelId) > 0) return true;
  GuideToNewBuilding(modelId);
  return false;
}

// ---- Windows with a way of their own ----

void OpenSpeedUp() {
  // Three cases in order: a building at work gets the speed-up window directly; failing that, a
  // busy research building gets its menu with the speed-up button pointed out; otherwise the
  // building list opens.
  if (const auto buildingId = GetWorkingBuildId()) {
    OpenWindow(SpeedupWindowParam{.id = *buildingId});
    return;
  }
  constexpr std::int64_t kResearch = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter;
  const auto game = GetCurGame();
  // Without a running game there is no object to search for, and the empty reference leads to the
  // building list.
  const auto building = game ? game->GetNearLevelObjectBuilding(kResearch, 1000) : Ref<SceneObject>();
  if (building && DataBuilding.GetBuildingNum(kResearch) > 0 && building->isBusy()) {
    GuideInBuildingMenu(building->GetObjID(), BUILDING_MENU_OPERATION::kBuildingOperation_speedUpItem);
  } else {
    OpenWindow(WINDOW_TYPE::WINDOW_BUILDING_LIST);
  }
}

void OpenTasks(std::optional<int> page) {
  // The windows open from the request's callback, so page is captured by value: the callback may
  // outlive this call. The resource bar comes second because it names the task window as the one
  // in front of it.
  requestTaskData([page] {
    OpenWindow(TaskScreenParam{.pageIndex = page});
    OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = TaskScreenParam::kWindow});
  });
}

void OpenResearch(std::optional<int> tab) {
  constexpr std::int64_t kResearch = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter;
  if (!HasBuilding(kResearch)) return;
  const auto centres = GetBuildingsOfModel(kResearch);
  // The count in HasBuilding and this list are separate queries, so the list is tested again
  // before front(), which must not be called on an empty vector.
  if (centres.empty()) return;
  OpenWindow(SoldierUpgradeListParam{.buildId = centres.front().id.value_or(0), .tabIndex = tab});
}

void OpenHeroDetail(const WindowPara& para) {
  constexpr int kEquipment = 6;
  if (gHeroData.heroes.empty()) return WarnKey("loc_no_commander_tips");
  const int page = para.GetPage().value_or(1);
  // The equipment page has its own unlock. It is tested before anything opens, so a locked page
  // doesn't leave the player in the hero list.
  if (page == kEquipment && !IsFuncOpen(FUNC_UNLOCK_TYPE::heroEquip, true)) return;
  OpenWindow(HeroListParam{});
  // The page must be stored before the event is posted, because the event carries no parameter and
  // a listener can find the page just here.
  gHeroData.jumpPageType = page;
  PostEvent(EVENT_TYPE::e_event_type_jump_to_hero_detail_ui);
}

void OpenDonation() {
  // Membership is tested before the request goes out; the window itself waits for the callback.
  if (!IsHasCorps()) return WarnKey("loc_corps_table_member_tips_7");
  RequestCorpsDonate(WhileInCorps([] { OpenWindow(kCorpsDonateWindow); }));
}

// Opens a shop once the feature's window is open, if the jump asks for it.
std::function<void()> ThenShop(const WindowPara& para, int shopType) {
  // Here the name half of ui_para serves as a flag: "1" asks for the shop, while text that isn't a
  // number compares unequal to 1. The flag is worked out now because para is a reference to a
  // local of OpenJumpWindow and may be gone when the callback runs.
  const bool wanted = ToNumber(para.name) == 1;
  return [wanted, shopType] {
    if (wanted) OpenSingleShopByType(shopType);
  };
}

void OpenAndPoint(int id, const WindowPara& para, const Ref<ConfigRow>& cfg) {
  std::vector<NamedValue> values;
  // With ui_para "tab,3" the window receives one named value, tab = 3. A name without a value is
  // not passed on.
  if (para.value) values.push_back({para.name, *para.value});
  const auto window = OpenWindow(id, std::move(values));
  const std::string& path = cfg->strValue("obj_name");
  // No arrow without a window, its root or a path; an empty obj_name is the normal case of a jump
  // that merely opens something.
  if (!window || !window->root || path.empty()) return;
  FocusOneButton(FindPart(window->root, path), cfg->int32Value("arrow_direction"), {0, 0});
}

void OpenJumpWindow(const Ref<ConfigRow>& cfg) {
  const int id = cfg->int32Value("ui_id");
  const WindowPara para(cfg->strValue("ui_para"));
  const std::optional<int> page = para.GetPage();
  const std::int64_t activityId = cfg->intValue("activity_id");
  // Windows that need a request, a building or a typed parameter have a case here. The rest take
  // the default, which passes ui_para on by name and can point at a button; for most cases above
  // it, obj_name has no effect.
  switch (id) {
    // The row was about the scene alone, so the jump ends here.
    case kNoWindow: return;
    case kShopListWindow: return OpenShopList(page);
    // Without a value in ui_para the shop of type 1 opens.
    case kShopWindow: return OpenSingleShopByType(page.value_or(1));
    case SpeedupWindowParam::kWindow: return OpenSpeedUp();
    case EquipMakeParam::kWindow:
    case EquipDevelopParam::kWindow:
      if (HasBuilding(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Commander_Center)) OpenAndPoint(id, para, cfg);
      return;
    case HeroListParam::kWindow:
      OpenWindow(HeroListParam{});
      OpenWindow(ResourceBarParam{});
      return;
    case HeroDetailParam::kWindow: return OpenHeroDetail(para);
    case kHeroArenaWindow: return RequestOpenHeroArenaWindow();
    case kExpeditionWindow: return RequestOpenExpedition(ThenShop(para, 7));
    case TaskScreenParam::kWindow: return OpenTasks(page);
    case kEliteEquipWindow:
      if (HasBuilding(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY)) OpenWindow(id);
      return;
    case kPvpSeasonWindow: return OpenPvpUI([] { PostEvent(EVENT_TYPE::e_event_type_task_focus_pvp_match_button); });
    case kMilitaryListWindow: return OpenMilitaryView(true);
    case kAutoJoinWindow: return OpenAutoMilitaryView(true);
    case SLGSearchParam::kWindow: return OpenSLGSearchView(true, page.value_or(0));
    case kCorpsDonateWindow: return OpenDonation();
    case OreMainParam::kWindow: return OpenOreMainWindow(ThenShop(para, 6));
    case SoldierUpgradeListParam::kWindow: return OpenResearch(page);
    case WarLordParam::kWindow: return OpenWarLordUI();
    case kPayShopWindow:
    case kSecondHubWindow:
    case kActivityHubWindow:
      OpenWindow(id, ActivityPageParam{.activityId = activityId, .functionId = cfg->int32Value("function_id")});
      return;
    case FirstPayWindowParam::kWindow: OpenWindow(FirstPayWindowParam{.actId = activityId, .pageIndex = page}); return;
    case kWelfareWindow: return OpenWelfareMainView({}, activityId);
    case kRadarWindow: return RadarOpenMainView();
    default: return OpenAndPoint(id, para, cfg);
  }
}

// The player's data are reloaded behind the clouds, because the battle has changed them.
void LeaveBattleFor(std::int64_t jumpId) {
  // The flag is set when the clouds call back, directly before the jump starts. If a gate turns
  // out to be closed, ClearJumpData drops the flag together with the jump.
  const auto leave = [jumpId] {
    gJumpData.loadsPlayer = true;
    JumpToManager(jumpId);
  };
  OpenWindow(SwitchSceneCloudParam{.callBack = leave});
}

}  // namespace

void ClearJumpData() { gJumpData = {}; }

Ref<ConfigRow> GetJumpCfg(std::int64_t jumpId) { return TD.getTable("ct_jump").row(jumpId); }

void JumpToManager(std::optional<std::int64_t> jumpId) {
  const std::int64_t id = jumpId.value_or(gJumpData.jumpId);
  // Must be worked out before the id is stored, or it would be true each time. With nothing
  // waiting, JumpToManager(12) compares 12 with -1 and starts the scene stage; the later call
  // without an argument finds 12 equal to 12 and opens the window.
  const bool isWindowStage = id == gJumpData.jumpId;
  gJumpData.jumpId = id;
  if (id == -1) return ClearJumpData();
  const auto cfg = GetJumpCfg(id);
  // From here on a row exists for the waiting id, which both stages rely on: they use the row
  // without testing it.
  if (!cfg || !IsFuncOpen(cfg->intValue("function_id"), true)) return ClearJumpData();
  if (!IsActivityOpen(cfg->intValue("activity_id"))) {
    ClearJumpData();
    return WarnKey("loc_activity_not_open");
  }
  if (isWindowStage) {
    JumpToView();
  } else {
    JumpToScene();
  }
}

void JumpToScene() {
  const int target = GetJumpCfg(gJumpData.jumpId)->int32Value("scene_id");
  if (IsThere(target)) {
    // This clears gJumpData, including loadsPlayer, so no reload is queued when the scene stays.
    // The event below must therefore use target, which was read beforehand.
    JumpToView();
    if (target == SCENE_TYPE::SCENE_WORLD_MAP) {
      PostEvent(EVENT_TYPE::e_event_type_jump_world_map_scene_but_not_jump);
    }
    return;
  }
  // Call this when the scene has changed: another jump there may have replaced this one by then.
  const auto goOn = [target] {
    // Suppose a jump to the city waits and one to the union map replaces it: when the city
    // appears, the scene ids differ and the newer jump is left alone.
    const auto pending = GetJumpCfg(gJumpData.jumpId);
    if (pending && pending->intValue("scene_id") == target) JumpToManager();
  };
  // The id is copied when the lambda is made, so a late failure ends this jump and not one that
  // has started since.
  const auto giveUp = [id = gJumpData.jumpId] {
    if (gJumpData.jumpId == id) ClearJumpData();
  };
  // Call this only when a change of scene follows: otherwise the command would wait for the next one.
  const auto loadPlayer = [] {
    // The exchange takes the flag as it reads it, so one request for a reload queues one command.
    if (std::exchange(gJumpData.loadsPlayer, false)) PushPlayerReload();
  };
  switch (target) {
    case SCENE_TYPE::SCENE_MAIN_CITY:
      // The command has to be queued before the change starts, so that this change's loading picks
      // it up.
      loadPlayer();
      EnterMainCityScene(goOn);
      break;
    case SCENE_TYPE::SCENE_WORLD_MAP:
      loadPlayer();
      EnterWorldMapScene();
      break;
    case SCENE_TYPE::SCENE_SLG_UNION:
      EnterSLGMap(goOn, giveUp);
      // If giveUp has already run inside EnterSLGMap, jumpId is -1 here and no command is queued.
      if (gJumpData.jumpId != -1) loadPlayer();  // the map may be locked; it changes the scene later
      break;
    default: break;
  }
  // A target without a case above leaves the flag set; dropping it here keeps it from reaching a
  // later jump.
  gJumpData.loadsPlayer = false;
  // The map is entered without a callback, so nothing would continue this jump and it must not
  // stay behind as the waiting one.
  if (target == SCENE_TYPE::SCENE_WORLD_MAP) ClearJumpData();
}

void JumpToView() {
  // The row is fetched first because clearing resets the id. Clearing comes before the window
  // opens, so that a jump started while it opens isn't wiped afterwards.
  const auto cfg = GetJumpCfg(gJumpData.jumpId);
  ClearJumpData();
  OpenJumpWindow(cfg);
}

// ---- Where to get something ----

std::vector<SourceJumpEntry> JumpRebuildCfg(const Ref<ConfigRow>& row) {
  std::vector<SourceJumpEntry> entries;
  // An access of -1 says that there are no sources.
  if (ToNumber(row->strValue("access")) == -1) return entries;
  const auto access = split(row->strValue("access"), "|"), levels = split(row->strValue("apear_level"), "|"),
             marks = split(row->strValue("recommend"), "|");
  // The three lists run in parallel, but the later two may be shorter: a missing level counts as 0
  // and a missing mark as 0.
  const auto number = [](const std::vector<std::string>& list, std::size_t i) {
    return i < list.size() ? ToNumber(list[i]) : std::nullopt;
  };
  // At player level 10, access "5|9|5" with levels "1|20" and marks "0|1" gives one entry: 5 with
  // mark 0. Jump 9 needs level 20, and the second 5 is a duplicate.
  for (std::size_t i = 0; i < access.size(); ++i) {
    const auto jump = number(access, i);
    if (!jump || DataPlayer.GetPlayerLevel() < number(levels, i).value_or(0)) continue;
    const auto gotoType = static_cast<std::int64_t>(*jump);
    // The first accepted entry wins and keeps its mark. One skipped for its level isn't in the
    // list, so a later duplicate with a lower level can still get in.
    if (std::any_of(entries.begin(), entries.end(), [&](const auto& entry) { return entry.gotoType == gotoType; })) {
      continue;
    }
    entries.push_back({gotoType, static_cast<int>(number(marks, i).value_or(0))});
  }
  return entries;
}

std::vector<SourceJumpEntry> GetJumpRebuildByType(int cfgType, std::int64_t id) {
  // The resources' table is the fallback for any type other than hero or item.
  const char* table = "ct_prop";
  if (cfgType == SourceCfgType::hero) table = "ct_hero";
  if (cfgType == SourceCfgType::item) table = "ct_item";
  const auto row = TD.getTable(table).row(id);
  return row ? JumpRebuildCfg(row) : std::vector<SourceJumpEntry>();
}

bool OpenSourceJumpView(int cfgType, std::int64_t id) {
  // The list is built here to learn whether it is empty; the window gets the type and the id, not
  // the list.
  if (GetJumpRebuildByType(cfgType, id).empty()) return false;
  OpenWindow(SourceJumpParam{cfgType, id});
  return true;
}

// ---- Ways to get stronger ----

Ref<GUIScrollSlider> StrongJump(const Ref<Node>& sliderParent) {
  // The lambdas below hold their own copies of ways, as the list calls them after this function
  // has returned.
  const auto ways = GetStrongerGoto();
  const auto list = CreateList(
      sliderParent,
      {.count = [ways] { return Count(ways); },
       .file = "icon_stronger_battle_settle_accounts_btn.ani",
       .heights = {75},
       .show =
           [ways](int index, const Ref<Node>& row) {
             CommanderTexPool.ShowFrame(row->At("icon_anim/icon"), ways[index]->strValue("icon"));
             row->At("icon_anim/icon_name")->setString(tr(ways[index]->strValue("name")));
           },
       .click =
           [ways](int index, const Ref<Node>& button) {
             // The index is that of the config row shown, so its jumpid belongs to the icon that
             // was touched.
             if (button->buttonType() == "icon") LeaveBattleFor(ways[index]->intValue("jumpid"));
           },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  list->refresh();
  return list;
}
