/*
 * Shows one hero at a time with a bar of tabs, and lets the arrows walk through a list of heroes.
 * ReadHero turns the ids into the state that the window and its tabs share; UpdateUI then rebuilds
 * the bar and lets the shown tab draw itself, which by default comes back to the window's
 * UpdateHeroInfo. Clicks and events that the window doesn't finish itself go on to the shown tab.
 * Positions in the bar and in the hero list count from 1.
 */
#include "game/heroes/windows/detail/window_411_hero_detail.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/guide/focus.h"
#include "game/guide/jump_func.h"
#include "game/guide/scenes.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_red_points.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/windows/detail/hero_detail.h"
#include "game/heroes/windows/growth/window_414_hero_stage.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/player/services.h"
#include "game/tips/explain_tips.h"
#include "game/tips/hero_attr_tips.h"
#include "game/tips/hero_tips.h"
#include "game/tips/simple_tips.h"
#include "game/tips/skill_tips.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

// Where the window was opened from. The hero list gets extra events and may be closed along with
// this window; from the collection, the awake tab opens without its star check.
constexpr char kFromHeroList[] = "HeroList", kFromCollection[] = "CollectionList";
// The number of button nodes given a handler and updated, so a longer kTabs needs a higher number
// and more buttons in the layout.
constexpr int kMostTabs = 6;

// All that the window has to know about a tab. The code finds tabs through this table, so a new
// one needs a row here rather than new branches for its look and creation.
struct TabKind {
  int type;  // of Hero_Detail_Btn_Type
  const char* name;
  const char* look;            // of its button; with "_select" while it is shown
  const char* rootSkin;        // of the window
  const char* rightAnimation;  // of the right panel; none leaves it as it is
  bool hasHeader;              // stars and name of the hero above the tab's own part
  bool (*isOffered)(const WindowHeroDetail& window);
  // Called with an empty record when the player doesn't own the hero, so each function has to cope
  // with that.
  bool (*isRed)(const Ref<HeroRecord>& hero);
  std::unique_ptr<HeroDetailTab> (*create)(WindowHeroDetail& window);
};

// In the order of the bar.
const TabKind kTabs[] = {
    {Hero_Detail_Btn_Type::Attribute, "loc_hero_attribute", "attribute", "ordinary", "specifics", true,
     [](const WindowHeroDetail&) { return true; }, [](const Ref<HeroRecord>&) { return false; }, CreateAttributeTab},
    {Hero_Detail_Btn_Type::UpgradeStar, "loc_hero_star_up", "star", "ordinary", "ascending_star", true,
     [](const WindowHeroDetail& window) { return window.heroConfig->intValue("up_star") == 1; },
     [](const Ref<HeroRecord>& hero) { return IsShowHeroStarRedPoint(hero, true); }, CreateStarTab},
    {Hero_Detail_Btn_Type::HeroEquip, "loc_function_name_hero_equipment", "equip", "equip", "equip", false,
     [](const WindowHeroDetail& window) { return window.heroData && IsFuncOpen(FUNC_UNLOCK_TYPE::heroEquip); },
     IsShowHeroEquipRedPoint, CreateEquipTab},
    {Hero_Detail_Btn_Type::HeroSkin, "loc_hero_skin", "skin", "skin", "skin", true,
     [](const WindowHeroDetail& window) { return IsHeroHaveSKin(window.heroConfig->intValue("hero_id")); },
     [](const Ref<HeroRecord>& hero) { return hero && IsShowHeroSkinRed(hero->modelId); }, CreateSkinTab},
    {Hero_Detail_Btn_Type::Awake, "loc_hero_waken", "awaken", "awaken", "", false,
     [](const WindowHeroDetail& window) { return window.heroConfig->intValue("is_awake") == 1; },
     IsShowHeroAwakeRedPoint, CreateAwakeTab},
    {Hero_Detail_Btn_Type::HeroWeapon, "loc_hero_weapon", "plus", "plus", "", false,
     [](const WindowHeroDetail& window) { return IsHeroWeapon2(window.modelId); },
     [](const Ref<HeroRecord>& hero) { return hero && IsShowHeroWeaponRed(hero->modelId); }, CreateWeaponTab},
};

// The type has to be in the table, as the result of the search is used unchecked. Types taken from
// btns_ meet this, because PrePareBtns fills it from the same table.
const TabKind& GetKind(int type) { return *std::ranges::find(kTabs, type, &TabKind::type); }

bool CanRiseInStar(const HeroDetailEntry& entry) {
  // An entry without a config row counts as one that can't rise.
  const auto model = GetHeroCfgById(entry.modelId);
  return model && model->intValue("up_star") == 1;
}

}  // namespace

// The default redraws background, middle and right panel. A tab that needs less, or another order,
// overrides it.
void HeroDetailTab::UpdateUI() { window.UpdateHeroInfo(); }
Ref<Node> HeroDetailTab::At(std::string_view path) const { return PartAt(window.root, path); }

// ---- Opening and closing ----

void WindowHeroDetail::InitUI() {
  InitScreen("ui_hero_detail.ani");
  root->setSkin("ordinary");
  root->At("mask")->setContentSize(GetScreenSize());
  // The panels are placed from the middle: with a safe width of 1200 they stand at -600 and 600.
  const double edge = GetSafeAreaSize().width / 2;
  root->At("left")->setPositionX(-edge);
  root->At("right")->setPositionX(edge);
  const Ref<Node> back = PartAt(root, "back_btn");
  SetButtonText(back, tr("loc_hero_info"));
  back->OnClick([this](const Ref<Node>&) { GoBack(); });
  PartAt(root, "front_btn")->OnClick([this](const Ref<Node>&) { FrontHero(); });
  PartAt(root, "next_btn")->OnClick([this](const Ref<Node>&) { NextHero(); });
  for (int position = 1; position <= kMostTabs; ++position) {
    // The handler keeps the position, not the tab's type, because the same button can stand for
    // another tab once the hero changes.
    GetTabButton(position)->OnClick([this, position](const Ref<Node>&) { TapTab(position); });
  }
  root->OnClick([this](const Ref<Node>& button) { OnClick(button); });
  root->OnAnimationEnd("into", [this] {
    if (sourceType_ == kFromHeroList) PostEvent(EVENT_TYPE::e_event_trigger_event_enter_hero_detail_ui);
  });
}

void WindowHeroDetail::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  const HeroDetailParam opened = *ReadParam<HeroDetailParam>(param);
  modelId = opened.modelId;
  heroId = opened.heroId;
  list_ = opened.heroDataList;
  upStarList_ = list_;
  // The second list holds only the heroes that can rise in star. list_ stays whole.
  std::erase_if(upStarList_, [](const HeroDetailEntry& entry) { return !CanRiseInStar(entry); });
  isWalkingUpStar_ = false;
  heroIdx_ = opened.heroIdx;
  sourceType_ = opened.sourceType;
  isCloseHeroList_ = opened.isCloseHeroList;
  operateType = Hero_Operate_Type::None;
  isReported_ = false;
  ReadHero();
  // Calls the base method directly, so the events of this class's GoBack aren't posted for a
  // window that never showed a hero.
  if (!heroConfig) return WindowBase::GoBack();  // there is no such hero

  for (const auto& [type, tab] : tabs_) tab->OnOpenWindow();
  // Emptied before PrePareBtns, which would otherwise try to keep the tab of an earlier opening.
  btns_.clear();
  curPageIdx_ = 1;
  PrePareBtns();
  const auto page = std::ranges::find(btns_, opened.pageType);
  // If the requested tab isn't offered for this hero, the first one stays chosen.
  if (page != btns_.end()) curPageIdx_ = static_cast<int>(page - btns_.begin()) + 1;
  skinSelectId = GetHeroCurSkinId(heroData);
  UpdateUI();
  root->playAnimation("into");
}

void WindowHeroDetail::GoBack() {
  // Copied before the window closes, so that nothing after that reads its members.
  const bool isFromHeroList = sourceType_ == kFromHeroList, isCloseHeroList = isCloseHeroList_;
  WindowBase::GoBack();
  PostEvent(EVENT_TYPE::e_event_type_hero_close_detail);
  if (!isFromHeroList) return;
  PostEvent(EVENT_TYPE::e_event_type_return_hero_list_ui);
  if (isCloseHeroList) WindowManager.GetCurrentWindowManager().CloseWindow(HeroListParam::kWindow);
}

// ---- The shown hero ----

void WindowHeroDetail::ReadHero() {
  heroData = GetHeroDataByHeroId(heroId);
  // For an owned hero the record decides the model, even if the window was opened with another
  // one.
  if (heroData) modelId = heroData->modelId;
  heroConfig = GetHeroCfgById(modelId);
  if (!heroConfig) return;
  quality = heroConfig->int32Value("quality");
  // A hero the player doesn't own is shown with the growth of the full tip state instead of a
  // record's.
  const HeroGrowth growth = heroData ? heroData->GetGrowth() : GetFullHeroTipState(heroConfig).growth;
  starNum = growth.star;
  stage = growth.stage;
  heroLevel = growth.level;
  if (heroData) {
    heroWeaponLevel = heroData->weaponLvl;
  } else {
    // Without a record the weapon counts as fully raised if the hero has one at the highest star:
    // 10 level rows give level 10. Otherwise it is 0.
    heroWeaponLevel = IsHeroWeapon(modelId, GetHeroMaxStar()) ? Count(GetHeroWeaponCfg(modelId)) : 0;
  }
}

void WindowHeroDetail::UpdateUI() {
  ReadHero();
  // Needs the hero just read, because the offers depend on him. It may also move curPageIdx_, so
  // the tab's type is read only afterwards.
  UpdateTabButtons();
  const int type = GetTabType();
  root->setSkin(GetKind(type).rootSkin);
  if (type == Hero_Detail_Btn_Type::Awake) UpdateArrows();  // the rest of the middle doesn't show there
  if (type == Hero_Detail_Btn_Type::Attribute && !isReported_) {
    // Set when the window opens and cleared here, the flag lets the request go out once for each
    // opening.
    isReported_ = true;
    RequestUIParam(OnGetWindowType(), "Attribute");
  }
  GetTab().UpdateUI();
  // Cleared after the tab has drawn, so the weapon tab sees a raise in one draw only.
  isHeroWeaponUp = false;
}

void WindowHeroDetail::UpdateHeroInfo() {
  UpdateHeroBg();
  UpdateMiddle();
  UpdateRight();
}

void WindowHeroDetail::UpdateRight(bool isKeepPosition) {
  // Events call this method without UpdateUI, so it has to read the hero itself.
  ReadHero();
  const TabKind& kind = GetKind(GetTabType());
  if (*kind.rightAnimation) root->At("right")->playAnimation(kind.rightAnimation);
  PartAt(root, "fight_label")->setString(tr("loc_player_ce", {GetHeroFightValue(heroConfig, GetGrowth(), heroData)}));
  if (kind.hasHeader) UpdateHeader();
  // The window only passes isKeepPosition on; what it means is up to the tab.
  GetTab().UpdateRight(isKeepPosition);
}

void WindowHeroDetail::UpdateHeader() {
  const Ref<Node> header = root->At("right");
  header->At("quality_frame_anim")->setSkin(GetHeroCardFrameSkinName(quality, starNum));
  header->At("level_label_anim")->setSkin(GetHeroQualitySkinName(quality));
  header->At("emblem_country_anim")->setSkin(GetNationName(heroConfig->int32Value("nation")));
  header->At("desc_label")->setString(Local::GetCommanderAlias(modelId));
  SetButtonLook(ButtonAt(header, "skillicon"), "label" + heroConfig->strValue("type"));
  UpdateHeroStars(header, heroConfig->int32Value("up_star"), starNum);
  header->At("name_label")->setString(Local::GetCommanderName(modelId) + "+" + ToText(stage));
  header->At("attribute_label")->setString(tr("loc_hero_attribute"));
}

// ---- Tabs ----

HeroDetailTab& WindowHeroDetail::GetTab() {
  const TabKind& kind = GetKind(GetTabType());
  auto& tab = tabs_[kind.type];
  // A tab is created when it is first shown and kept under its type, so it finds its own fields
  // again when the player returns to it.
  if (!tab) tab = kind.create(*this);
  return *tab;
}

void WindowHeroDetail::PrePareBtns() {
  // Remembers the tab by type, since positions shift when the offers change. If equipment drops
  // out before skins, skins move from 4 to 3 and stay shown. The check covers the first call, when
  // btns_ is still empty.
  const int shown = curPageIdx_ <= Count(btns_) ? GetTabType() : 0;
  btns_.clear();
  for (const TabKind& kind : kTabs) {
    if (kind.isOffered(*this)) btns_.push_back(kind.type);
  }
  const auto kept = std::ranges::find(btns_, shown);
  if (kept != btns_.end()) curPageIdx_ = static_cast<int>(kept - btns_.begin()) + 1;
  // If the shown tab is gone, its position passes to whichever tab now stands there; past the end
  // it falls back to the first.
  if (curPageIdx_ > Count(btns_)) curPageIdx_ = 1;
}

void WindowHeroDetail::UpdateTabButtons() {
  PrePareBtns();
  for (int position = 1; position <= kMostTabs; ++position) UpdateTabButton(position);
}

Ref<Node> WindowHeroDetail::GetTabButton(int position) const { return PartAt(root, "tag_anim" + ToText(position)); }

void WindowHeroDetail::UpdateTabButton(int position) {
  const Ref<Node> button = GetTabButton(position);
  button->setVisible(position <= Count(btns_));
  // Positions past the offered tabs have no entry in btns_, so they have to leave before it is
  // read.
  if (!button->isVisible()) return;
  const TabKind& kind = GetKind(btns_[position - 1]);
  button->setSkin(std::string(kind.look) + (position == curPageIdx_ ? "_select" : ""));
  button->At("btn_label")->setString(tr(kind.name));
  button->At("reddot")->setVisible(kind.isRed(heroData));
}

void WindowHeroDetail::TapTab(int position) {
  if (position < 1 || position > Count(btns_)) return;
  // The shown tab isn't entered again; only its button is redrawn.
  if (position == curPageIdx_) return UpdateTabButton(position);
  const int type = btns_[position - 1];
  const auto awakeStar = heroConfig->int32Value("awake_star");
  const int weaponStar = GetHeroWeaponUnlockLevel(modelId);
  // The star check applies to taps alone. ShowTab and the page chosen on opening go past it. For
  // awake it needs an owned hero and is skipped in the collection.
  if (type == Hero_Detail_Btn_Type::Awake && heroData && sourceType_ != kFromCollection && starNum < awakeStar) {
    return WarnKey("loc_hero_function_unlock_tips", {awakeStar});
  }
  if (type == Hero_Detail_Btn_Type::HeroWeapon && starNum < weaponStar) {
    return WarnKey("loc_hero_function_unlock_tips", {weaponStar});
  }
  EnterTab(position);
}

void WindowHeroDetail::EnterTab(int position) {
  // The position has to lie within btns_; the callers check that.
  const bool isStar = btns_[position - 1] == Hero_Detail_Btn_Type::UpgradeStar;
  curPageIdx_ = position;
  isWalkingUpStar_ = isStar;
  // Reads the dot as it was last drawn, and reports it before UpdateUI draws the dots again.
  if (isStar && GetTabButton(position)->At("reddot")->isVisible()) ReadHeroStarRedPointRead(heroId);
  // Comes after the flag above: the hero's place has to be found in the list walked from now on.
  // He may be fifth among all heroes but third among those that can rise in star.
  UpdateHeroIdx();
  UpdateUI();
  if (isStar && sourceType_ == kFromHeroList) PostEvent(EVENT_TYPE::e_event_trigger_event_enter_hero_star_ui);
}

void WindowHeroDetail::ShowTab(int type) {
  const auto tab = std::ranges::find(btns_, type);
  // A type that isn't offered leaves the shown tab as it is, and the window is still redrawn.
  if (tab != btns_.end()) curPageIdx_ = static_cast<int>(tab - btns_.begin()) + 1;
  UpdateUI();
}

void WindowHeroDetail::GotoHeroStar() {
  const auto star = std::ranges::find(btns_, Hero_Detail_Btn_Type::UpgradeStar);
  const int position = static_cast<int>(star - btns_.begin()) + 1;
  // When the star tab isn't offered, the position worked out above lies past the end, so it is
  // used only after the first test.
  if (star != btns_.end() && position != curPageIdx_) EnterTab(position);
}

// ---- The arrows ----

void WindowHeroDetail::UpdateHeroIdx() {
  const auto& list = GetWalkedList();
  const auto shown = std::ranges::find(list, modelId, &HeroDetailEntry::modelId);
  // A hero missing from the list leaves the old place, which may then lie past the end of a
  // shorter list. FrontHero and NextHero both allow for that.
  if (shown != list.end()) heroIdx_ = static_cast<int>(shown - list.begin()) + 1;
}

void WindowHeroDetail::FrontHero() {
  const int count = Count(GetWalkedList());
  // Wraps from the first hero to the last. The limit is for a place past the end: 7 in a list of 4
  // becomes 4, not 6.
  heroIdx_ = heroIdx_ <= 1 ? count : std::min(heroIdx_ - 1, count);
  ChangeHero();
}

void WindowHeroDetail::NextHero() {
  heroIdx_ = heroIdx_ >= Count(GetWalkedList()) ? 1 : heroIdx_ + 1;
  ChangeHero();
}

void WindowHeroDetail::ChangeHero() {
  const auto& list = GetWalkedList();
  // Has to come before the index is used, as FrontHero sets the place to 0 for an empty list.
  if (list.empty()) return;
  modelId = list[heroIdx_ - 1].modelId;
  heroId = list[heroIdx_ - 1].heroId;
  // Read before the checks below, since whether the weapon is available depends on the new hero's
  // star.
  ReadHero();
  // btns_ still belongs to the previous hero here, so this is the tab the player was looking at.
  const int type = GetTabType();
  const bool lacksSkins = type == Hero_Detail_Btn_Type::HeroSkin && !IsHeroHaveSKin(modelId);
  const bool lacksWeapon = type == Hero_Detail_Btn_Type::HeroWeapon && !IsHeroWeapon(modelId, starNum);
  // Position 1 is the attribute tab, which comes first in the table and is offered for every hero.
  if (lacksSkins || lacksWeapon) curPageIdx_ = 1;
  skinSelectId = GetHeroCurSkinId(heroData);
  UpdateUI();
}

void WindowHeroDetail::DeleteOneHero(std::int64_t deleteHeroId) {
  const auto isHim = [deleteHeroId](const HeroDetailEntry& entry) { return entry.heroId == deleteHeroId; };
  std::erase_if(list_, isHim);
  std::erase_if(upStarList_, isHim);
  // Removing an entry moves those behind it, so the shown hero's place is looked up again.
  UpdateHeroIdx();
  if (deleteHeroId == heroId) {
    // With no record left for his id, ReadHero goes on with modelId and shows him like a hero the
    // player doesn't own.
    UpdateUI();  // his model stays
  } else if (GetWalkedList().size() == 1) {
    // Only one hero is left to walk through, so the middle has to be drawn again to match.
    UpdateMiddle();
  }
}

// ---- Buttons and events ----

void WindowHeroDetail::OnClick(const Ref<Node>& button) {
  constexpr double kTipWidth = 208;
  const std::string& type = button->buttonType();
  // The window answers the types it knows before the tab does, so a tab can't use one of these
  // names for its own buttons.
  if (type == "suoding") return LockHero();
  if (type == "chongzhi") return ResetHero();
  if (type == "qianwang") return OperateHero();
  if (type == "pluslv") return ShowHeroWeaponTips(heroWeaponLevel, button);
  if (type == "shuxing") return ShowHeroAttrDetailTips(GetAttrTip(button));
  if (type == "shengming") return ShowHeroAttrTips(GetAttrTip(button, "hp"));
  if (type == "shanghai") return ShowHeroAttrTips(GetAttrTip(button, "atk"));
  if (type == "skillicon") {
    const std::string text = tr("loc_commander_type_" + heroConfig->strValue("type"));
    return ShowDescTips({.parent = button, .desc = text, .bgWidth = kTipWidth});
  }
  if (type == "tanhao") {
    return ShowDescTips({.parent = button, .desc = tr("loc_hero_skill_info"), .bgWidth = kTipWidth});
  }
  GetTab().OnClick(button);
}

void WindowHeroDetail::OperateHero() {
  switch (operateType) {
    case Hero_Operate_Type::None:
    // Nothing to do here: the star tab sends its own request and calls this method only for
    // GotoBase.
    case Hero_Operate_Type::Star: break;
    case Hero_Operate_Type::GotoBase: {
      // Captures nothing of the window, because it may run only after the window has closed and
      // the city scene has been entered.
      const auto showBase = [] { FocusOneBuilding(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base); };
      GoBack();
      WindowManager.GetCurrentWindowManager().CloseWindow(HeroListParam::kWindow);
      GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY ? showBase() : EnterMainCityScene(showBase);
      break;
    }
    case Hero_Operate_Type::GotoStage: {
      // An empty text means no obstacle. A hero without a record has none to describe, so the
      // stage window opens.
      const std::string hindrance = heroData ? DescribeStageHindrance(*heroData) : "";
      if (!hindrance.empty()) return Warn(hindrance);
      OpenWindow(HeroStageParam{heroId});
      break;
    }
    case Hero_Operate_Type::GotoRecruit: OpenSourceJumpView(SourceCfgType::hero, modelId); break;
  }
}

HeroAttrTipParam WindowHeroDetail::GetAttrTip(const Ref<Node>& parent, const std::string& attrName) const {
  return {.parent = parent,
          .heroConfig = heroConfig,
          .heroData = heroData,
          .level = heroLevel,
          .star = starNum,
          .stage = stage,
          .weaponLvl = heroWeaponLevel,
          .attrName = attrName};
}

void WindowHeroDetail::ShowSkillTip(const Ref<Node>& icon, HeroSkillTipParam skill) const {
  // Works on its own copy: the caller describes the skill, and the values of the shown hero
  // replace whatever it set in these fields.
  skill.parent = icon;
  skill.heroQuality = quality;
  skill.heroLevel = heroLevel;
  skill.heroStage = stage;
  skill.heroStar = starNum;
  skill.heroConfig = heroConfig;
  skill.heroData = heroData;
  skill.modelId = modelId;
  skill.weaponLvl = heroWeaponLevel;
  ShowHeroSkillTips(skill);
}

bool WindowHeroDetail::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_hero_goto_star: GotoHeroStar(); break;
    case EVENT_TYPE::e_event_type_hero_stage_success: UpdateRight(); break;
    case EVENT_TYPE::e_event_type_hero_reset_success:
    // These can change the hero as a whole, so the tab bar is checked again too, while a mere
    // change of items below redraws only the right panel.
    case EVENT_TYPE::e_event_type_hero_friendship_upgrade_success:
    case EVENT_TYPE::e_event_type_hero_equip_change: UpdateUI(); break;
    case EVENT_TYPE::e_event_type_equip_lock_change:
    case EVENT_TYPE::e_event_type_items_updated: UpdateRight(true); break;
    case EVENT_TYPE::e_event_type_update_hero_weapon_up:
      // Set before UpdateUI, which passes it to the tab and then clears it.
      isHeroWeaponUp = true;
      UpdateUI();
      break;
    case EVENT_TYPE::e_event_type_resource_not_enough_close:
    // Returns at once, so the tab and the base class don't get an event that closes the window.
    case EVENT_TYPE::e_event_type_open_equip_develop: GoBack(); return true;
    case EVENT_TYPE::e_event_hero_delete_one_hero:
      // An id of 0 names no single hero and is ignored.
      if (const auto* command = event.As<event_hero_delete_one_hero>(); command && command->m_heroId != 0) {
        DeleteOneHero(command->m_heroId);
      }
      break;
  }
  // The tab hears of the event after the window has updated itself, so it works with the hero as
  // just read.
  GetTab().OnDoEvent(event);
  WindowBase::OnDoEvent(event);
  return true;
}

// Building this constant at program start registers the class under its window number, so the
// window can be opened by its parameter type.
const RegisterWindow<WindowHeroDetail> kHeroDetail(HeroDetailParam::kWindow);
