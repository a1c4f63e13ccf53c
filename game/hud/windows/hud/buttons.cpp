// From the HUD's buttons to what they do.
#include "game/activity/activity_requests.h"
#include "game/activity/windows/window_1102_boss_rank.h"
#include "game/arena/windows/window_460_arena.h"
#include "game/building/windows/window_949_build_queue.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/corps/data_corps.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/radar/data_radar.h"
#include "game/rank/data_rank.h"
#include "game/slg/data_slg.h"
#include "game/task/data_task.h"
#include "game/task/windows/window_500_task.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/scene.h"

using namespace EVENT_TYPE;

namespace {

constexpr int kBag = 300;

constexpr int kFirstStep = 1;  // of the tutorial

// The resource bar comes second and is given the window's id as frontWindowId, so both calls have
// to use the same id.
void OpenUnderResources(int id, const WindowParam& param = {}) {
  OpenWindow(id, param);
  OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = id});
}
// The id comes from the type's static kWindow, so it can still be read although param is moved
// from in the same call.
template <NamesWindow Param> void OpenUnderResources(Param param) {
  OpenUnderResources(Param::kWindow, WindowParam(std::move(param)));
}

// In the guide the update flag is raised first, so the tutorial goes through DoShowWorldMap. The
// flag is lowered before that call, so one request leads to one such showing.
void ShowCampaignMap() {
  PostEvent(e_event_game_city_unselect_building);
  if (DataPlayer.IsInGuideStatus()) DataWorldMap.SetNeedUpdateWorldMap(true);
  if (DataWorldMap.IsNeedUpdateWorldMap()) {
    DataWorldMap.SetNeedUpdateWorldMap(false);
    DataWorldMap.DoShowWorldMap();
  } else {
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP);
  }
}

void OpenKVKRanking() {
  if (!gSLGData.kvkActivityId) return;
  // The id is copied: when the reply arrives, gSLGData may hold something else, and the ranking
  // has to belong to the activity that was asked for.
  const std::int64_t activity = *gSLGData.kvkActivityId;
  RequestActivityRank({.actId = activity, .rankRange = 1}, [activity](const RankReply& reply) {
    OpenWindow(BossRankParam{
        .actId = activity, .rank = reply.rank, .ownRank = reply.self, .rankTypeSkin = "corps", .rewardViewType = 2});
  });
}

}  // namespace

void WindowHUD::OnButton(const Ref<Node>& button) {
  // This check has to stay in front of everything else: a button that the tutorial refuses does
  // nothing at all.
  if (!guide_.Allows(button)) return;
  const std::string& type = button->buttonType();

  if (type == "cangku") OpenUnderResources(kBag);
  if (type == "zhihuiguan" || type == "herobubble") OpenUnderResources(HeroListParam{});
  if (type == "jingjichang") OpenUnderResources(ArenaHubParam{});
  // The window opens from the request's callback, not at the tap itself.
  if (type == "function") requestTaskData([] { OpenUnderResources(TaskScreenParam{.openViewName = "func"}); });
  if (type == "juntuan" || type == "libao") OpenCorps();
  if (type == "kapai") {
    guide_.Follow(button);
    OpenWindow(HeroesRecruitParam{});
  }
  if (type == "jianzao") {
    guide_.Follow(button, kFirstStep);
    PostEvent(e_event_game_city_unselect_building);
    OpenWindow(WINDOW_TYPE::WINDOW_BUILDING_LIST);
  }
  if (type == "ditu") {
    // The tutorial's step uses this, and the cloud calls back later, so it is wrapped in
    // WhileOpen. ShowCampaignMap needs nothing of the HUD and stays outside the wrapper.
    OpenWindow(
        SwitchSceneCloudParam{.callBack = [follow = WhileOpen([this, button] { guide_.Follow(button, kFirstStep); })] {
          follow();
          ShowCampaignMap();
        }});
  }
  if (type == "gongren") {
    WindowManager.GetCurrentWindowManager().ToggleWindow(BuildQueueParam{.btnItem = button});
  }
  if (type == "btn") {
    // A setting that was never stored reads as true, so the first tap stores false and the second
    // one true.
    PreferencesStore.setBoolForKey("Is_Open_Horse_Msg", !PreferencesStore.getBoolForKey("Is_Open_Horse_Msg", true));
  }

  if (type == "huodong") icons_.ClickActivityIcon(GetButtonNumber(*button));
  // The number is a position counted from 1, as ClickFastKey expects it.
  if (type == "kuaijierukou") fastKeys_.ClickFastKey(GetButtonNumber(*button));

  if (type == "leida") RadarOpenMainView();
  if (type == "slg") mapButton_.Click();
  if (type == "sousuo") OpenSLGSearchView(true, 0);
  if (type == "xiaotu") miniMap_.ClickMiniMap(button);
  if (type == "dakai") troops_.Toggle();
  if (type == "renwu") OpenWindow(kWarTasksWindow);
  if (type == "paihang") OpenKVKRanking();
  if (type == "junqing") {
    OpenMilitaryView(true);
    // The flag is set first, so that the update of the bubble already finds it.
    gSLGData.hasOpenCapitalBubble = true;
    marks_.UpdateSLGCapitalBubble();
  }
}
