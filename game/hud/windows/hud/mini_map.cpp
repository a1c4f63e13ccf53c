/*
 * Shows a small map of the whole shared map while the camera is close enough, and moves the camera
 * when it is tapped. InitUI sets the scale, kvkMiniDis, on which the other calculations rest;
 * where it is 0, they return at once. The camera update decides when the map comes and goes, Show
 * carries that out, and the other updates place the city, the view and the members by GetPoint.
 */
#include "game/hud/windows/hud/mini_map.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/rounding.h"
#include "game/guide/scenes.h"
#include "game/hud/hud.h"
#include "game/hud/windows/hud/look.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/hud/windows/window_900_player_info_hud.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "host/scene.h"
#include "host/ui/window.h"

using namespace EVENT_TYPE;

namespace {

constexpr double kMiniMap = 98;  // units a side

// Windows that aren't open are passed over.
void ShowWindowsAround(bool isShown) {
  for (const int id : {ResourceBarParam::kWindow, kTaskPreviewWindow, kLineUpEntranceWindow}) {
    if (const auto window = WindowManager.GetCurrentWindowManager().GetWindowByID(id)) window->setVisible(isShown);
  }
}

}  // namespace

void HudMiniMap::InitUI() {
  mini_map_anim = PanelAt(hud_.root, "xiaotu");
  map_ = GetButtonFace(ButtonAt(mini_map_anim, "xiaotu"));
  const int scene = GetCurSceneType();
  // The scale is units per tile: 98 / 350 = 0.28 here, and about 0.239 in the scene below. A
  // further scene with a mini map needs its own skin and scale.
  if (scene == SCENE_TYPE::SCENE_SLG_KVK) kvkMinSkin = "kvk", kvkMiniDis = kMiniMap / 350;
  if (scene == SCENE_TYPE::SCENE_SLG_CAPITAL) kvkMinSkin = "capital_war", kvkMiniDis = kMiniMap / 410;
}

// Tile 0,0 is its upper left corner, and its middle the origin.
Point HudMiniMap::GetPoint(const TilePoint& tile) const {
  // At 0.28, tile 0,0 lies at (-49, 49) and tile 175,175 at (0, 0). The y axis is turned round
  // because tiles count downwards and positions upwards.
  return {tile.x * kvkMiniDis - kMiniMap / 2, kMiniMap / 2 - tile.y * kvkMiniDis};
}

// Switches the HUD, the player info window and the windows around as one, so that they don't
// overlap the map. Those around are hidden exactly while it is shown.
void HudMiniMap::Show(bool isShown) {
  miniMapShow = isShown;
  if (isShown) mini_map_anim->setVisible(true);  // the layout's animation takes it away again
  const char* animation = isShown ? "kvk1" : "kvk2";
  hud_.root->setSkin(GetCurSceneType() == SCENE_TYPE::SCENE_SLG_KVK ? "kvk_hud" : "slg_hud");
  hud_.root->playAnimation(animation);  // its end mirrors the HUD once more
  FlipHud(hud_.root);
  const auto player = WindowManager.GetCurrentWindowManager().GetWindowByID(PlayerInfoHudParam::kWindow);
  if (player && player->root) {
    player->root->setSkin(isShown ? "kvk" : "slg");
    player->root->playAnimation(animation);
  }
  PostEvent(e_event_type_refresh_player_head_ui);
  ShowWindowsAround(!isShown);
}

void HudMiniMap::UpdateSLGMimiMap() {
  if (kvkMiniDis == 0) return;
  if (const SLGMapDesc* map = GetCurrentSLGMapDesc(); map && map->coord) {
    map_->At("city")->setPosition(GetPoint(*map->coord));
  }
  // The city is placed before this check, as it doesn't depend on where the camera looks.
  if (!gSLGData.centerTile) return;
  map_->At("view")->setPosition(GetPoint(*gSLGData.centerTile));
  map_->At("view")->setRotation(-45);  // the map's tiles stand on their corners
}

void HudMiniMap::UpdateSLGMimiMapMember() {
  constexpr int kAboveMap = 10;
  if (kvkMiniDis == 0) return;
  for (const auto& [playerId, tile] : gSLGData.memberPos) {
    // The first access adds an empty entry for the player, which is filled with a dot below. Later
    // updates find that dot and just move it.
    Ref<Node>& mark = miniMemberPos[playerId];
    if (!mark) {
      mark = Node::createNodeFromFile("slg_map_kvk_hud_thumbnail_dot_blue.ani");
      map_->At("members")->addChild(mark, kAboveMap);
    }
    mark->setPosition(GetPoint(tile));
  }
}

void HudMiniMap::UpdateSLGMimiMapCamera() {
  constexpr int kThreshold = 290;
  const auto game = GetCurGame();
  if (kvkMiniDis == 0 || !game) return;
  const double zoom = game->GetCameraScale() * 10000, threshold = GetBattelCfgNumberById(kThreshold);
  // Show runs only when the state has to change; otherwise its animations would start over with
  // each camera update. With a threshold of 6000, a camera scale of 0.5 gives 5000 and shows the
  // map.
  if (miniMapShow != (zoom < threshold)) Show(!miniMapShow);
  if (!miniMapShow) return;
  mini_map_anim->setSkin(kvkMinSkin);
  // The frame grows from 0.8 as zoom falls below the threshold: 6000 against 3500 gives 0.925, cut
  // to 0.92.
  map_->At("view")->setScale(RoundDown((0.8 + (threshold - zoom) / 20000) * 100) / 100);
}

void HudMiniMap::OnClose() const {
  // The windows around aren't part of this one, so they would stay hidden after it closes.
  if (miniMapShow) ShowWindowsAround(true);
}

void HudMiniMap::ClickMiniMap(const Ref<Node>& button) {
  if (kvkMiniDis == 0) return;
  const Point touched = button->convertToNodeSpace(host::GetTouch().location);
  // The reverse of GetPoint, but measured from the button's lower left corner, hence without the
  // shift by half a side. A touch at (49, 49) with 0.28 gives tile 175,175. The target must be
  // stored before the event is posted, as the event itself carries no tile.
  gSLGData.jumpTileParam = JumpTileParam{.tileX = touched.x / kvkMiniDis, .tileY = (kMiniMap - touched.y) / kvkMiniDis};
  PostEvent(e_event_type_slg_move_camera_to_tile);
}
