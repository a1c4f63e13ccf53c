/*
 * Drives one button with two roles. In the city it shows whether the shared map is unlocked and
 * enters it; on a map it shows the way home, and a tap leads there. InitUI must run first, since
 * it finds the nodes and fetches the labels by which UpdateSLGBtnState recognises a map.
 */
#include "game/hud/windows/hud/map_button.h"

#include <cmath>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/guide/scenes.h"
#include "game/hud/windows/hud/look.h"
#include "game/player/func_unlock.h"
#include "game/slg/data_slg.h"
#include "host/data/player.h"
#include "host/ui/window.h"

using namespace EVENT_TYPE;

void HudMapButton::InitUI() {
  constexpr double kDistance = 7;
  slg_anim = PartAt(hud_.root, "slg_anim");
  slg_move_back_anim = PartAt(hud_.root, "slg_move_back_anim");
  slg_anim->At("reddot")->setVisible(false);
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
    GetHudCaption(slg_anim->At("name_label"))->setString(tr("loc_slg"));
  }
  // Outside the maps both labels stay empty, and UpdateSLGBtnState returns early on that.
  if (!IsOnSLGMap()) return;
  nameLabel1 = GetHudCaption(slg_anim->At("name_label"));
  numberLabel2 = GetHudCaption(slg_anim->At("number_label"), kDistance);
}

void HudMapButton::UpdateSLGBtnState() {
  slg_move_back_anim->setVisible(false);
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
    slg_anim->setSkin(IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap) ? "slg_enter" : "slg_enter_off");
  }
  if (!nameLabel1) return;
  const bool isHome = gSLGData.selfCityIsInScreen;
  slg_anim->setSkin(isHome ? "return_city" : "slg_coordinate");
  nameLabel1->setString(isHome ? tr("loc_corps_war_button_1") : "");
  // The distance is cut to whole kilometres, so 12.9 shows as 12. The arrow is turned only while
  // the city is off screen.
  numberLabel2->setString(isHome ? "" : tr("loc_slg_distance_km", {std::floor(gSLGData.selfCityDistance)}));
  if (!isHome) slg_anim->At("arrow")->setRotation(gSLGData.selfCityAngle);
}

void HudMapButton::FlipX() const { NodeFlipXAdaptation(slg_anim); }

// On the way home the camera goes to the player's own city first.
void HudMapButton::Click() const {
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
    if (IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap, !DataPlayer.IsInGuideStatus())) EnterSLGMap();
    return;
  }
  if (!IsOnSLGMap()) return;
  // With the city off screen, the first tap just moves the camera there. Once selfCityIsInScreen
  // is true, the next tap leaves the map. Without a known coordinate the tap does nothing.
  if (gSLGData.selfCityIsInScreen) return QuitSLGMap();
  const SLGMapDesc* map = GetCurrentSLGMapDesc();
  if (map && map->coord) ZoomToSLGTile(*map->coord);
}
