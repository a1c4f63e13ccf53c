/*
 * Sets up the main HUD and keeps it current. InitUI loads a single layout, picks a skin by the
 * kind of scene, lets the member panels set themselves up and hooks up taps, frames and finished
 * animations. Opening the window then runs UpdateUI, which passes the refresh on to the panels one
 * after another. InitUI has to come first, since the callbacks and later refreshes work with the
 * layout that it loads.
 */
#include "game/battle/data_battle.h"
#include "game/battle/warlord.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/guide/scenes.h"
#include "game/hud/hud.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/hud/windows/hud/look.h"
#include "game/player/func_unlock.h"
#include "game/season/data_season.h"
#include "game/slg/windows/window_633_slg_fail_mask.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/platform.h"

using namespace SCENE_TYPE;

namespace {

// ---- Scenes ----

enum Place { kCity, kSlgMap, kKvkMap, kElsewhere };

// The two SLG maps share one look, while KvK has its own. A scene type that isn't listed becomes
// kElsewhere, for which InitUI sets no skin.
Place GetPlace(int sceneType) {
  switch (sceneType) {
    case SCENE_MAIN_CITY: return kCity;
    case SCENE_SLG_KVK: return kKvkMap;
    case SCENE_SLG_UNION:
    case SCENE_SLG_CAPITAL: return kSlgMap;
    default: return kElsewhere;
  }
}

// ---- What a new look also asks for ----

void UpdateWarLord() {
  // Once the data is there, later refreshes send no further request, though UpdateUI comes through
  // here each time.
  if (IsFuncOpen(FUNC_UNLOCK_TYPE::warlordEasy) && !gBattleData.warLordData) RequestWarlordData();
}

void UpdateGarrisonHeroBtnState() {
  // The setting counts as on for a player who has never stored it.
  DataPlayer.SetShowGarrisonHero(PreferencesStore.getBoolForKey("game_show_garrison_hero", true));
}

// Without a font size GetHudCaption gets an empty optional; InitUI passes 9 for the five main
// buttons and nothing for the others.
void ShowCaption(const Ref<Node>& button, const char* key, std::optional<double> fontSize = {}) {
  GetHudCaption(button->At("name_label"), fontSize)->setString(tr(key));
}

}  // namespace

void WindowHUD::InitUI() {
  constexpr double kMainCaption = 9;
  AlignCenter();
  SetAcceptBackKey(false);
  LoadLayout("main_hud.ani");
  const auto at = [this](const char* path) { return PartAt(root, path); };
  const auto face = [this](const char* button) { return GetButtonFace(ButtonAt(root, button)); };
  const Place place = GetPlace(GetCurSceneType());

  if (place == kCity) {
    root->setSkin("city_hud");
    ShowCaption(face("ditu"), "loc_stage");
  } else if (place == kSlgMap) {
    root->setSkin("slg_hud");
  } else if (place == kKvkMap) {
    root->playLoop("kvk2");
    root->setSkin("kvk_hud");
    face("renwu")->At("name_label")->setString(tr("loc_task"));
    face("paihang")->At("name_label")->setString(tr("loc_rank_hero_ce_ranking"));
    face("paihang")->At("reddot")->setVisible(false);
  }
  if (place == kSlgMap || place == kKvkMap) {
    at("mark_anim")->setVisible(false);
    ShowCaption(face("sousuo"), "loc_slg_searcher_desc_3");
  }
  // After the skins, which may show what these hide.
  mapButton_.InitUI();
  miniMap_.InitUI();
  invasion_.InitUI();
  troops_.InitUI();
  ShowCaption(face("junqing"), "loc_intelligence");
  marks_.ShowSLGWarning(GetSLGWarning());  // of what was on its way before this HUD
  ShowCaption(face("leida"), "loc_radar_button");
  ShowCaption(at("arena_anim"), "loc_battle", kMainCaption);
  ShowCaption(at("cards_anim"), "loc_hud_recruit_button", kMainCaption);
  ShowCaption(at("cangkuAnim"), "loc_bag", kMainCaption);
  ShowCaption(at("corpsAnim"), "loc_union", kMainCaption);
  ShowCaption(at("herosAnim"), "loc_commander", kMainCaption);
  ShowServerTime(ServerSeconds());

  // The layout is centred, so its edges lie half the safe area away: 1000 by 600 puts left_bottom
  // at (-500, -300) and right_top at (500, 300).
  const Size safe = GetSafeAreaSize();
  const double right = safe.width / 2, top = safe.height / 2;
  at("left_bottom")->setPosition(-right, -top);
  at("right_bottom")->setPosition(right, -top);
  at("left_center")->setPosition(-right, 0);
  at("right_center")->setPosition(right, 0);
  at("right_top")->setPosition(right, top);

  // The call to FlipHud after this covers the layout as it is loaded; the one in here repeats it
  // whenever one of the KvK animations has ended.
  root->callbackAnimEnd = [this](const Ref<Node>&, const std::string& animation) {
    if (animation == "disappear") marks_.HideUnlockEff();
    // The mini-map has appeared or disappeared.
    if (animation == "kvk1") miniMap_.UpdateSLGMimiMapMember();
    if (animation == "kvk1" || animation == "kvk2") FlipHud(root);
  };
  FlipHud(root);
  root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
  callbackOnUpdate = [this](double) { OnUpdate(); };
}

void WindowHUD::OnOpenWindow(const WindowParam&) {
  guide_.OnOpenWindow();
  UpdateUI();
  // Above the city's other windows, which open after this one.
  if (GetPlace(GetCurSceneType()) == kCity) root->scheduleOnce(ShowAttacksAfterLogin, 0, "ShowAttacksAfterLogin");
}

// Refreshes the whole HUD at once. UpdateWarLord may also send a request, so a call isn't purely a
// redraw.
void WindowHUD::UpdateUI() {
  marks_.UpdateHeroRecruitPoint();
  marks_.UpdateBag();
  marks_.UpdateCorpsRedPoint();
  marks_.UpdateCommanderRedPoint();
  marks_.UpdateBuildNotify();
  marks_.UpdateWorldNotify();
  icons_.UpdateActivityIcon();
  marks_.UpdateArenaState();
  fastKeys_.UpdateFastKeys();
  marks_.UpdateRadarRedPoint();
  UpdateWarLord();
  UpdateGarrisonHeroBtnState();
  banner_.UpdateBanner();
  mapButton_.UpdateSLGBtnState();
  marks_.UpdateSLGRedPoint();
  marks_.UpdateSLGKVKTaskRedPoint();
  troops_.UpdateSLGTeamState();
  marks_.UpdateUnitDetails();
}

// False also while no HUD is open, which is why hud is tested before use. The resources bar asks
// this when a window closes.
bool IsMiniMapShown() {
  const auto hud = RefCast<WindowHUD>(WindowManager.GetCurrentWindowManager().GetWindowByID(kHudWindow));
  return hud && hud->IsMiniMapShown();
}

namespace {
const RegisterWindow<WindowHUD> kHud(kHudWindow);
}
