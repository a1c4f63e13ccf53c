// From the HUD's buttons to what they do.
#include "game/activity/activity_requests.h"
#include "game/activity/windows/window_1102_boss_rank.h"
#include "game/arena/windows/window_460_arena.h"
#include "game/building/windows/window_949_build_queue.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/utils.h"
#include "game/corps/data_corps.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/radar/data_radar.h"
#include "game/rank/data_rank.h"
#include "game/slg/data_slg.h"
#include "game/task/data_task.h"
#include "game/task/windows/window_500_task.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/platform.h"
#include "host/scene.h"

using namespace EVENT_TYPE;

namespace {

constexpr int kBuildingList = 62, kBag = 300;

constexpr int kFirstStep = 1;  // of the tutorial

void OpenUnderResources(int id, const WindowParam& param = {}) {
  OpenWindow(id, param);
  OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = id});
}
template <NamesWindow Param> void OpenUnderResources(Param param) {
  OpenUnderResources(Param::kWindow, WindowParam(std::move(param)));
}

// The player has followed the guide: it goes on when the screen is free again.
void FollowGuide(WindowHUD& hud, const Ref<Node>& button, std::optional<int> step = {}) {
  if (FollowFocus(hud.focusLayer, button) && step) DataCountRecord.saveGuideStepValue(*step);
}

// In the city the way to the shared map, there the way home: the camera goes to the player's own city first.
void GoToOtherMap() {
  constexpr int kZoom = 275;
  constexpr double kSeconds = 0.8;
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
    if (IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap, !DataPlayer.IsInGuideStatus())) EnterSLGMap();
    return;
  }
  if (!IsOnSLGMap()) return;
  if (gSLGData.selfCityIsInScreen) return QuitSLGMap();
  const SLGMapDesc* map = GetCurrentSLGMapDesc();
  if (!map || !map->coord) return;
  gSLGData.jumpTileParam = JumpTileParam{.tileX = static_cast<double>(map->coord->x),
                                         .tileY = static_cast<double>(map->coord->y),
                                         .moveTime = kSeconds,
                                         .scale = GetBattelCfgNumberById(kZoom) / 10000};
  PostEvent(e_event_type_slg_move_camera_to_tile);
}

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
  const std::int64_t activity = *gSLGData.kvkActivityId;
  RequestActivityRank({.actId = activity, .rankRange = 1}, [activity](const RankReply& reply) {
    OpenWindow(BossRankParam{
        .actId = activity, .rank = reply.rank, .ownRank = reply.self, .rankTypeSkin = "corps", .rewardViewType = 2});
  });
}

void MoveTroopPanel(WindowHUD& hud) {
  const std::string& animation = hud.slg_team_anim->getCurrentAnimation();
  const bool isOpen = animation == "open" || animation == "idle";
  hud.slg_team_anim->playAnimation(isOpen ? "retraction" : "open");
  hud.UpdateSLGTeamState();
}

}  // namespace

void WindowHUD::ShowWithButton(const Ref<Node>& picture, const char* type, bool isShown) const {
  picture->setVisible(isShown);
  if (const Ref<Node> button = FindButton(root, type)) button->setVisible(isShown);
}

void WindowHUD::OnButton(const Ref<Node>& button) {
  if (IsFocusHere(focusLayer, root) ? !IsFocused(focusLayer, button) : DataPlayer.IsInGuideStatus()) return;
  const std::string& type = button->buttonType();

  if (type == "cangku") OpenUnderResources(kBag);
  if (type == "zhihuiguan" || type == "herobubble") OpenUnderResources(HeroListParam{});
  if (type == "jingjichang") OpenUnderResources(ArenaHubParam{});
  if (type == "function") requestTaskData([] { OpenUnderResources(TaskScreenParam{.openViewName = "func"}); });
  if (type == "juntuan" || type == "libao") OpenCorps();
  if (type == "kapai" && enableHeroRecruitButton) {
    FollowGuide(*this, button);
    OpenWindow(HeroesRecruitParam{});
  }
  if (type == "jianzao" && enableBuildButton) {
    FollowGuide(*this, button, kFirstStep);
    PostEvent(e_event_game_city_unselect_building);
    OpenWindow(kBuildingList);
  }
  if (type == "ditu" && enableWorldButton) {
    OpenWindow(SwitchSceneCloudParam{
        .callBack = [follow = WhileOpen([this, button] { FollowGuide(*this, button, kFirstStep); })]() mutable {
          follow();
          ShowCampaignMap();
        }});
  }
  if (type == "gongren") {
    WindowManager.GetCurrentWindowManager().ToggleWindow(BuildQueueParam{.btnItem = button});
  }
  if (type == "btn") {
    isOpenHorseMsg = !isOpenHorseMsg;
    PreferencesStore.setBoolForKey("Is_Open_Horse_Msg", isOpenHorseMsg);
  }

  if (type == "huodong") ClickActivityIcon(GetButtonNumber(*button));
  if (type == "kuaijierukou") ClickFastKey(GetButtonNumber(*button));

  if (type == "leida") RadarOpenMainView();
  if (type == "slg") GoToOtherMap();
  if (type == "sousuo") OpenSLGSearchView(true, 0);
  if (type == "xiaotu") ClickMiniMap(button);
  if (type == "dakai") MoveTroopPanel(*this);
  if (type == "renwu") OpenWindow(kWarTasksWindow);
  if (type == "paihang") OpenKVKRanking();
  if (type == "junqing") {
    OpenMilitaryView(true);
    gSLGData.hasOpenCapitalBubble = true;
    UpdateSLGCapitalBubble();
  }
}
