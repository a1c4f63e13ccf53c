#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/guide/scenes.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/player/config_models.h"
#include "game/season/data_season.h"
#include "game/slg/windows/window_633_slg_fail_mask.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/platform.h"

using namespace SCENE_TYPE;

namespace {

// ---- Where things are in the layout ----

struct Part {
  Ref<Node> WindowHUD::*node;
  const char* path;
};

constexpr Part kParts[] = {
    {&WindowHUD::left_bottom, "left_bottom"},
    {&WindowHUD::right_bottom, "right_bottom"},
    {&WindowHUD::left_center, "left_center"},
    {&WindowHUD::right_center, "right_center"},
    {&WindowHUD::right_top, "right_top"},
    {&WindowHUD::cangkuAnim, "cangkuAnim"},
    {&WindowHUD::corpsAnim, "corpsAnim"},
    {&WindowHUD::herosAnim, "herosAnim"},
    {&WindowHUD::cards_anim, "cards_anim"},
    {&WindowHUD::build_button, "build_button"},
    {&WindowHUD::map_anim, "map_anim"},
    {&WindowHUD::arena_anim, "arena_anim"},
    {&WindowHUD::slg_anim, "slg_anim"},
    {&WindowHUD::search_anim, "search_anim"},
    {&WindowHUD::mark_anim, "mark_anim"},
    {&WindowHUD::slg_move_back_anim, "slg_move_back_anim"},
    {&WindowHUD::situation_anim, "situation_anim"},
    {&WindowHUD::slg_situation_eff, "situation_anim/slg_situation_eff"},
    {&WindowHUD::activity_countdown, "activity_countdown"},
    {&WindowHUD::activityTime, "activity_countdown/time_label"},
    {&WindowHUD::worker_anim, "worker_anim"},
    {&WindowHUD::workerReddot, "worker_anim/reddot"},
    {&WindowHUD::workerReddotAmount, "worker_anim/reddot/amount"},
    {&WindowHUD::radar_anim, "radar_anim"},
    {&WindowHUD::bubble_radar_anim, "bubble_radar_anim"},
    {&WindowHUD::slg_team_anim, "slg_team_anim"},
    {&WindowHUD::kvk_task_anim, "kvk_task_anim"},
    {&WindowHUD::kvk_rank_anim, "kvk_rank_anim"},
    {&WindowHUD::mini_map_anim, "mini_map_anim"},
    {&WindowHUD::serverTimeLabel, "server_time_label"},
};

// ---- Scenes ----

enum Place { kCity, kSlgMap, kKvkMap, kElsewhere };

Place GetPlace(int sceneType) {
  switch (sceneType) {
    case SCENE_MAIN_CITY: return kCity;
    case SCENE_SLG_KVK: return kKvkMap;
    case SCENE_SLG_UNION:
    case SCENE_SLG_CAPITAL: return kSlgMap;
    default: return kElsewhere;
  }
}

// ---- Right-to-left layout ----

// Mirrored back within the mirrored HUD, because their pictures and badges must not be mirrored.
constexpr const char* kUpright[] = {
    "slg_anim",           "arena_anim/icon",     "cards_anim/icon",
    "herosAnim/icon",     "mark_anim/icon",      "slg_move_back_anim/icon",
    "map_anim/icon",      "search_anim/icon",    "situation_anim/icon",
    "build_button/icon",  "build_button/notify", "worker_anim/icon",
    "worker_anim/reddot", "radar_anim/icon",     "radar_anim/notify",
    "cangkuAnim/icon",    "cangkuAnim/notify",   "corpsAnim/icon",
    "corpsAnim/notify",   "horse_anim",          "formation_hero_anim",
    "mini_map_anim/map",
};

constexpr const char* kFlippedButtons[] = {"jianzao", "gongren",    "leida", "cangku", "juntuan", "jingjichang",
                                           "kapai",   "zhihuiguan", "slg",   "ditu",   "junqing", "sousuo"};

void ShowCaption(const Ref<Node>& button, const char* key, std::optional<double> fontSize = {}) {
  GetHudCaption(button->At("name_label"), fontSize)->setString(tr(key));
}

}  // namespace

Ref<Node> GetHudCaption(const Ref<Node>& label, std::optional<double> fontSize) {
  constexpr int kFirstVersionWithFont = 2677;
  if (!Is_FlipX || ClientVersion.getMajorVersion().value_or(0) < kFirstVersionWithFont) return label;
  label->setString("");
  const std::string name = label->getName() + "_font";
  if (const Ref<Node> made = label->getParent()->getChildByName(name)) return made;
  const Ref<Node> caption = Node::create();
  caption->setName(name);
  caption->setFontName("font_bold03.ttf");
  caption->setOutline(0.5);
  caption->setFontSize(fontSize.value_or(label->getFontSize()));
  caption->setAnchorPoint(label->getAnchorPoint());
  caption->setPosition(label->getPosition());
  label->getParent()->addChild(caption);
  return caption;
}

void WindowHUD::InitUI() {
  constexpr double kMiniMap = 98;  // units a side
  constexpr double kMainCaption = 9, kDistance = 7;
  const int scene = GetCurSceneType();
  if (scene == SCENE_SLG_KVK) kvkMinSkin = "kvk", kvkMiniDis = kMiniMap / 350;
  if (scene == SCENE_SLG_CAPITAL) kvkMinSkin = "capital_war", kvkMiniDis = kMiniMap / 410;

  SetZOrderLayer(1);
  AlignCenter();
  SetAcceptBackKey(false);
  LoadLayout("main_hud.ani");
  for (const auto& [node, path] : kParts) this->*node = PartAt(root, path);
  const Place place = GetPlace(scene);

  if (place == kCity) {
    root->setSkin("city_hud");
    ShowCaption(slg_anim, "loc_slg");
    ShowCaption(map_anim, "loc_stage");
  } else if (place == kSlgMap) {
    root->setSkin("slg_hud");
  } else if (place == kKvkMap) {
    root->playLoop("kvk2");
    root->setSkin("kvk_hud");
    kvk_task_anim->At("name_label")->setString(tr("loc_task"));
    kvk_rank_anim->At("name_label")->setString(tr("loc_rank_hero_ce_ranking"));
    kvk_rank_anim->At("reddot")->setVisible(false);
  }
  if (place == kSlgMap || place == kKvkMap) {
    mark_anim->setVisible(false);
    nameLabel1 = GetHudCaption(slg_anim->At("name_label"));
    numberLabel2 = GetHudCaption(slg_anim->At("number_label"), kDistance);
    ShowCaption(search_anim, "loc_slg_searcher_desc_3");
    UpdateInvadeData();
  }
  ShowCaption(situation_anim, "loc_intelligence");
  ShowSLGWarning(GetSLGWarning());  // of what was on its way before this HUD
  ShowCaption(radar_anim, "loc_radar_button");
  ShowCaption(arena_anim, "loc_battle", kMainCaption);
  ShowCaption(cards_anim, "loc_hud_recruit_button", kMainCaption);
  ShowCaption(cangkuAnim, "loc_bag", kMainCaption);
  ShowCaption(corpsAnim, "loc_union", kMainCaption);
  ShowCaption(herosAnim, "loc_commander", kMainCaption);
  slg_anim->At("reddot")->setVisible(false);
  ShowServerTime(ServerSeconds());

  const Size safe = GetSafeAreaSize();
  const double right = safe.width / 2, top = safe.height / 2;
  left_bottom->setPosition(-right, -top);
  right_bottom->setPosition(right, -top);
  left_center->setPosition(-right, 0);
  right_center->setPosition(right, 0);
  right_top->setPosition(right, top);

  root->callbackAnimEnd = [this](const Ref<Node>&, const std::string& animation) {
    if (animation == "disappear" && funcUnlockEff) funcUnlockEff->setVisible(false);
    // The mini-map has appeared or disappeared.
    if (animation == "kvk1") UpdateSLGMimiMapMember();
    if (animation == "kvk1" || animation == "kvk2") FlipX();
  };
  FlipX();
  root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
  callbackOnUpdate = [this](double) { OnUpdate(); };
  bannerAutoTime = GetBattelCfgNumberById(283);
  slg_team_anim->setVisible(false);
  activityTime->setString("");
}

void WindowHUD::OnOpenWindow(const WindowParam&) {
  constexpr int kSkipTimes = 279;
  isStartSkipGuide = hasSkipGuide = false;
  startSkipGuideTime = 0;
  showSkipTime = -1;
  showSkipTimeMap.clear();
  if (const auto row = TD.getTable("ct_battle_config").row(kSkipTimes)) {
    for (const std::string& entry : split(row->strValue("value"), "|")) {
      const auto numbers = split(entry, ",");
      const auto step = ToWholeNumber(numbers[0]);
      if (step) showSkipTimeMap[static_cast<int>(*step)] = numbers.size() > 1 ? ToNumber(numbers[1]).value_or(0) : 0;
    }
  }
  enableBuildButton = enableWorldButton = enableHeroRecruitButton = true;
  isOpenHorseMsg = PreferencesStore.getBoolForKey("Is_Open_Horse_Msg", true);
  functionReminders.clear();
  UpdateUI();
  // Above the city's other windows, which open after this one.
  if (GetPlace(GetCurSceneType()) == kCity) root->scheduleOnce(ShowAttacksAfterLogin, 0, "ShowAttacksAfterLogin");
}

void WindowHUD::UpdateUI() {
  UpdateHeroRecruitPoint();
  UpdateBag();
  UpdateCorpsRedPoint();
  UpdateQueueRedPoint();
  UpdateCommanderRedPoint();
  UpdateBuildNotify();
  UpdateWorldNotify();
  UpdateActivityIcon();
  UpdateArenaState();
  UpdateFastKeys();
  UpdateRadarRedPoint();
  UpdateWarLord();
  UpdateGarrisonHeroBtnState();
  UpdateBanner();
  UpdateBannerPoint();
  UpdateSLGBtnState();
  UpdateSLGRedPoint();
  UpdateSLGKVKTaskRedPoint();
  UpdateSLGTeamState();
  UpdateUnitDetails();
}

void WindowHUD::FlipX() {
  NodeFlipXAdaptation(root);
  for (const char* path : kUpright) NodeFlipXAdaptation(FindPart(root, path));
  for (const char* type : kFlippedButtons) ButtonFlipXAdaptation(FindButton(root, type));
}

namespace {
const RegisterWindow<WindowHUD> kHud(200);
}
