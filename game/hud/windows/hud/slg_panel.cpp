// On the shared maps: the way home, the mini-map of the large ones, and the troops that are away.
#include <algorithm>
#include <cmath>

#include "game/activity/data_activity.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/guide/jump_func.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_hero.h"
#include "game/hud/hud.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/hud/windows/window_900_player_info_hud.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_names.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/ui/node.h"

using namespace EVENT_TYPE;

namespace {

constexpr double kMiniMap = 98;  // units a side

// The label stands for the whole map layout: without it the distance and troop parts are not to be
// touched either.
bool IsOnMap(const WindowHUD& hud) { return static_cast<bool>(hud.nameLabel1); }

// ---- The mini-map: tile 0,0 is its upper left corner, and its middle the origin ----

Point GetMiniMapPoint(const WindowHUD& hud, const TilePoint& tile) {
  // Y is turned over, as tiles count downwards and nodes upwards. With 0.1 units a tile, tile 0,0
  // lands on -49,49 and tile 980,980 on 49,-49.
  return {tile.x * hud.kvkMiniDis - kMiniMap / 2, kMiniMap / 2 - tile.y * hud.kvkMiniDis};
}

void ShowWindowsAround(bool isShown) {
  for (const int id : {204, 215, 898}) {
    // A window that is not there is skipped, so the ids need not all be open.
    if (const auto window = WindowManager.GetCurrentWindowManager().GetWindowByID(id)) window->setVisible(isShown);
  }
}

// The mini-map replaces everything else at the edges.
void ShowMiniMap(WindowHUD& hud, bool isShown) {
  // UpdateSLGMimiMapCamera compares this flag with the zoom, so it must change here, or the
  // animations would start again at each call.
  hud.miniMapShow = isShown;
  if (isShown) hud.mini_map_anim->setVisible(true);  // the layout's animation takes it away again
  const char* animation = isShown ? "kvk1" : "kvk2";
  hud.root->setSkin(GetCurSceneType() == SCENE_TYPE::SCENE_SLG_KVK ? "kvk_hud" : "slg_hud");
  hud.root->playAnimation(animation);  // its end mirrors the HUD once more
  hud.FlipX();
  const auto player = WindowManager.GetCurrentWindowManager().GetWindowByID(PlayerInfoHudParam::kWindow);
  // The player's window may be absent or still without a root. If it is there, it plays the same
  // animation as the HUD, so both change together.
  if (player && player->root) {
    player->root->setSkin(isShown ? "kvk" : "slg");
    player->root->playAnimation(animation);
  }
  PostEvent(e_event_type_refresh_player_head_ui);
  ShowWindowsAround(!isShown);
}

// ---- Troops ----

struct TroopLook {
  // The tips are the exception: ShowTroop writes them even when empty, which clears an old text.
  const char *skin = "", *icon = "", *card = "card_state";  // an empty text leaves its part as it is
  std::string name, tips;
  const ServerTiming* timing = nullptr;  // of what ends by itself
};

// The result points into the march itself, so it may be used only while the caller holds that
// march. No walk gives null, which means no countdown.
const ServerTiming* GetTiming(const std::optional<SLGWalking>& walking) { return walking ? &walking->timing : nullptr; }
const ServerTiming* GetTiming(const std::optional<SLGStay>& stay) { return stay ? &stay->timing : nullptr; }

// Only gathering has a countdown here. Reinforcing shows the target's name as tips, with another
// text and card for a city. Any other action sets just the coordinates as the name, and the slot
// keeps the skin and icon it had.
TroopLook GetStationLook(const SLGMarchData& march, const std::string& goal) {
  if (march.action == SLGAtkType::gather) {
    return {"skin2", "collect", "card", tr("loc_kvk2_queue_gaher_tips"), "", GetTiming(march.garrisoning)};
  }
  if (march.action != SLGAtkType::reinforce) return {.name = goal};
  const std::string target = GetMarchTargetName(march);
  if (march.target == "city") return {"skin3", "defend", "card", tr("loc_activity_slg_reinforcement"), target};
  return {"skin3", "defend", "card_state", tr("loc_corps_war_point_button_2"), target};
}

// The checks that need a march come first. A garrisoning or marching troop whose march is not
// found falls through to the last line with an empty goal, so its name label is left alone.
TroopLook GetLook(std::string_view state, const Ref<SLGMarchData>& march) {
  using namespace SLGTroopState;
  std::string goal;
  if (march && !march->line.empty()) {
    // The last point of the line is where the march ends: a line ending at 120,45 gives "X:120
    // Y:45".
    goal = "X:" + ToText(march->line.back().x) + " Y:" + ToText(march->line.back().y);
  }
  const ServerTiming* walk = march ? GetTiming(march->walking) : nullptr;
  if (state == garrisoning && march) return GetStationLook(*march, goal);
  if (state == marching && march) return {"skin1", "move", "card_state", goal, "", walk};
  // Returning does not need the march: without it walk is null, and the text is shown without a
  // countdown.
  if (state == backing) return {"skin1", "move", "card_state", tr("loc_kvk_2_queue_return"), "", walk};
  if (state == battling) return {"skin4", "attack", "card_state", tr("loc_kvk_2_queue_battle")};
  if (state == idling) return {"skin4", "", "card", tr("loc_gve_idel")};
  if (state == assembling) {
    const ServerTiming* timing = march ? GetTiming(march->assembling) : nullptr;
    return {"skin5", "", "card", tr("loc_kvk_2_queue_assemble"), "", timing};
  }
  if (state == treating) return {"skin4", "hurt", "card_unlocked", tr("loc_kvk2_queue_treatment")};
  return {.name = goal};
}

void ShowLeader(const Ref<Node>& slot, const SLGTroopData& troop) {
  const auto hero = GetHeroDataByHeroId(GetSLGTeamTroopHeroes(troop));
  // If the hero is not found, the card keeps the head it had.
  if (hero) ShowSquareHead(slot->At("card_anim"), hero->modelId, hero->star, GetHeroIsAwake(hero->heroId));
}

void ShowTroop(WindowHUD& hud, const Ref<Node>& slot, const SLGTroopData& troop) {
  const auto march = GetSLGMarchById(troop.marchId);
  // The look depends on the state and on the march together, so both are fetched before any part
  // of the slot is changed. The local handle also keeps the march alive while look.timing points
  // into it.
  const std::string state = GetSLGTroopState(troop).state;
  const TroopLook look = GetLook(state, march);
  const Ref<Node> card = slot->At("card_anim"), button = ButtonAt(slot, "btn"), time = slot->At("time_label");
  card->setSkin(look.card);
  if (*look.skin) slot->setSkin(look.skin);
  if (*look.icon) slot->At("state_anim")->setSkin(look.icon);
  if (!look.name.empty()) slot->At("name_label")->setString(look.name);
  slot->At("tips_label")->setString(look.tips);
  const bool isInRally = march && (march->action == SLGAtkType::rally || march->action == SLGAtkType::join);
  // The button goes only when both hold: the troop is marching, and it does so for a rally. In any
  // other state a rally troop keeps it.
  button->setVisible(state != SLGTroopState::marching || !isInRally);
  NodeFlipXAdaptation(button);
  slot->At("number_label")->setString(ToText(troop.troopId));
  ShowLeader(slot, troop);
  if (!look.timing) return;
  // The label's address is the key, so showing a slot again replaces its countdown instead of
  // adding a second one for the same label.
  hud.slgTroopMarch[time.get()] = {slot->At("progress_bar"), time, look.timing->EndTime(),
                                   static_cast<double>(look.timing->duration)};
}

// Room for another troop is for sale.
void ShowOffer(const Ref<Node>& slot) {
  slot->setSkin("skin4");
  slot->At("card_anim")->setSkin("unlocked");
  slot->At("name_label")->setString(tr("loc_kvk2_queue_new_team"));
}

void AskForRecall(std::int64_t marchId) {
  // Nothing is sent until the player confirms. The id is captured by value, because the dialog is
  // answered after this function has returned.
  OpenWindow(ConfirmDialogParam{.title = tr("loc_title_tips"),
                                .content = tr("loc_slg_march_recall"),
                                .buttons = {tr("loc_confirm"), tr("loc_cancel")},
                                .onOK = [marchId] { RequestSLGRetreat(marchId, 0, true); }});
}

// The slot's skin decides what the button does, so the skins set in GetLook and GetStationLook are
// more than looks: skin1 opens the speed window, skin2 and skin3 ask for a recall, and the others
// do nothing. The card moves the camera whatever the skin.
void OnTroopButton(const Node& slot, const Ref<SLGTroopData>& troop, const std::string& type) {
  constexpr int kMoreTroops = 122;
  // An empty handle is the offer of another troop; only its card reacts.
  if (!troop) {
    if (type == "card") JumpToManager(kMoreTroops);
    return;
  }
  // The troop is read when the button is pressed, not when the slot was drawn, and without a march
  // there is nothing to follow or recall.
  if (troop->marchId <= 0) return;
  const std::string& skin = slot.getSkin();
  if (type == "card") {
    // The id is stored before the event is posted, since the event itself carries none.
    gSLGData.jumpTroopId = troop->troopId;
    PostEvent(e_event_type_slg_move_camera_to_troop);
  } else if (skin == "skin1") {
    if (const auto march = GetSLGMarchById(troop->marchId)) OpenWindow(kMarchSpeedWindow, SLGSelectMarchParam{march});
  } else if (skin == "skin2" || skin == "skin3") {
    AskForRecall(troop->marchId);
  }
}

}  // namespace

// ---- The way to the maps, and home ----

void WindowHUD::UpdateSLGBtnState() {
  slg_move_back_anim->setVisible(false);
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
    slg_anim->setSkin(IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap) ? "slg_enter" : "slg_enter_off");
  }
  if (!IsOnMap(*this)) return;
  // With the city in view the button offers the return and shows no distance. Otherwise it shows
  // the distance rounded down, 12.7 as 12, and turns its arrow towards the city.
  const bool isHome = gSLGData.selfCityIsInScreen;
  slg_anim->setSkin(isHome ? "return_city" : "slg_coordinate");
  nameLabel1->setString(isHome ? tr("loc_corps_war_button_1") : "");
  numberLabel2->setString(isHome ? "" : tr("loc_slg_distance_km", {std::floor(gSLGData.selfCityDistance)}));
  if (!isHome) slg_anim->At("arrow")->setRotation(gSLGData.selfCityAngle);
}

// ---- The mini-map ----

void WindowHUD::UpdateSLGMimiMap() {
  // With 0 units a tile there is no mini-map on this map, and each tile would fall on the same
  // corner.
  if (kvkMiniDis == 0) return;
  if (const SLGMapDesc* map = GetCurrentSLGMapDesc(); map && map->coord) {
    // Without a known city the mark stays where it was, and the camera's view below is still
    // updated.
    mini_map_anim->At("map/city")->setPosition(GetMiniMapPoint(*this, *map->coord));
  }
  if (!gSLGData.centerTile) return;
  mini_map_anim->At("map/view")->setPosition(GetMiniMapPoint(*this, *gSLGData.centerTile));
  mini_map_anim->At("map/view")->setRotation(-45);  // the map's tiles stand on their corners
}

void WindowHUD::UpdateSLGMimiMapMember() {
  constexpr int kAboveMap = 10;
  if (kvkMiniDis == 0) return;
  for (const auto& [playerId, tile] : gSLGData.memberPos) {
    // Looking a new player up adds an empty handle, and the reference lets the new mark fill it.
    // Later calls only move that mark, so a player never gets two.
    Ref<Node>& mark = miniMemberPos[playerId];
    if (!mark) {
      mark = Node::createNodeFromFile("slg_map_kvk_hud_thumbnail_dot_blue.ani");
      mini_map_anim->At("map/members")->addChild(mark, kAboveMap);
    }
    mark->setPosition(GetMiniMapPoint(*this, tile));
  }
}

// The mini-map is visible while the camera is far away, and marks what the camera sees.
void WindowHUD::UpdateSLGMimiMapCamera() {
  constexpr int kThreshold = 290;
  NodeFlipXAdaptation(slg_anim);
  const auto game = GetCurGame();
  if (kvkMiniDis == 0 || !game) return;
  // The camera's scale is multiplied by 10000 to compare it with the configured number. If that is
  // 5000, a scale of 0.45 gives 4500 and shows the mini-map, and 0.6 gives 6000 and hides it.
  const double zoom = game->GetCameraScale() * 10000, threshold = GetBattelCfgNumberById(kThreshold);
  // Acts only when the wanted state differs from the present one, that is when the zoom crosses
  // the threshold.
  if (miniMapShow != (zoom < threshold)) ShowMiniMap(*this, !miniMapShow);
  if (!miniMapShow) return;
  mini_map_anim->setSkin(kvkMinSkin);
  // The further out the camera, the larger the frame, from 0.8 at the threshold and cut to two
  // decimals. Threshold 5000 and zoom 4500 give 0.8 + 500 / 20000 = 0.825, so 0.82.
  mini_map_anim->At("map/view")->setScale(RoundDown((0.8 + (threshold - zoom) / 20000) * 100) / 100);
}

bool IsMiniMapShown() {
  // The HUD may not be open, which counts as not shown.
  const auto hud = RefCast<WindowHUD>(WindowManager.GetCurrentWindowManager().GetWindowByID(kHudWindow));
  return hud && hud->miniMapShow;
}

void WindowHUD::OnClose() {
  // The other windows outlive the HUD, so they would stay hidden if it closed while the mini-map
  // was up.
  if (miniMapShow) ShowWindowsAround(true);
}

void WindowHUD::ClickMiniMap(const Ref<Node>& button) {
  if (kvkMiniDis == 0) return;
  const Point touched = button->convertToNodeSpace(host::GetTouch().location);
  // The reverse of GetMiniMapPoint, but measured from the button's lower left corner, so no half
  // side is taken off. With 0.1 units a tile a touch at 49,49 gives tile 490,490. The check above
  // keeps the divisor from being 0.
  gSLGData.jumpTileParam = JumpTileParam{.tileX = touched.x / kvkMiniDis, .tileY = (kMiniMap - touched.y) / kvkMiniDis};
  PostEvent(e_event_type_slg_move_camera_to_tile);
}

// ---- The troops ----

void WindowHUD::UpdateSLGTeamState() {
  constexpr int kCards[] = {2, 5};  // each lets one more troop march
  if (!IsOnMap(*this)) return;
  // The list is built anew each time, so troops that have come home drop out.
  slgMarchTeamList.clear();
  for (const auto& [id, troop] : gSLGData.troop) {
    if (troop && troop->marchId > 0) slgMarchTeamList.push_back(troop);
  }
  const bool canHaveMore = std::ranges::any_of(kCards, [](int card) { return !IsCardIsBuy(card); });
  // The empty entry at the end becomes the offer. It is added only next to a marching troop, so it
  // never opens the panel alone. Two troops with a card still to buy make three entries, and
  // "skin3".
  if (!slgMarchTeamList.empty() && canHaveMore) slgMarchTeamList.emplace_back();
  slg_team_anim->setVisible(!slgMarchTeamList.empty());
  if (slgMarchTeamList.empty()) return;
  slg_team_anim->setSkin("skin" + ToText(slgMarchTeamList.size()));

  for (int i = 0; i < Count(slgMarchTeamList); ++i) {
    const Ref<Node> slot = slg_team_anim->Find("team_anim" + ToText(i + 1));
    if (!slot) continue;
    const Ref<SLGTroopData> troop = slgMarchTeamList[i];
    slot->At("card_anim")->setScale(1.1);
    // ShowOffer does not write the tips, so a slot that held a troop before would keep its text
    // without this.
    slot->At("tips_label")->setString("");
    if (troop) {
      ShowTroop(*this, slot, *troop);
    } else {
      ShowOffer(slot);
    }
    NodeFlipXAdaptation(slot->At("card_anim"));
    // The slot is captured as a plain pointer because the slot itself keeps this callback, and a
    // handle in it would hold the slot for good. The troop is captured as a handle, so it stays
    // valid until the click.
    slot->OnClick(
        [slot = slot.get(), troop](const Ref<Node>& button) { OnTroopButton(*slot, troop, button->buttonType()); });
  }
}

// ---- Red points, and a switch of the city's ----

void WindowHUD::UpdateSLGRedPoint() {
  // These three buttons have nothing to report, so their dots are only switched off.
  for (const auto& button : {mark_anim, search_anim, slg_move_back_anim}) button->At("reddot")->setVisible(false);
  situation_anim->At("reddot")->setVisible(GetMilitaryRedNum() > 0);
  UpdateSLGCapitalBubble();
}

void WindowHUD::ShowSLGWarning(SLGWarning warning) {
  slg_situation_eff->setVisible(warning != SLGWarning::kNone);
  // An attack is red, and every other warning blue. When the warning ends, the skin is left as it
  // was, as the effect is hidden.
  if (warning != SLGWarning::kNone) slg_situation_eff->setSkin(warning == SLGWarning::kAttack ? "red" : "blue");
}

void WindowHUD::UpdateSLGKVKTaskRedPoint() { kvk_task_anim->At("reddot")->setVisible(IsShowSLGKVKTaskRedPoint()); }

void WindowHUD::UpdateGarrisonHeroBtnState() {
  // The player's stored choice is handed to the player data; with nothing stored it counts as on.
  DataPlayer.SetShowGarrisonHero(PreferencesStore.getBoolForKey("game_show_garrison_hero", true));
}
