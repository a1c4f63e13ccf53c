/*
 * Lets the player choose which hero stands in each camp, for attack or defence, with one page for
 * each ready camp. Opening picks the tab and page; from these the window gathers the line-up, the
 * heroes still free for this camp, and the panel of the one placed. A tap marks the hero at once
 * and sends the placement, and later events either redraw the same list or build it anew when the
 * line-up has become different. While the tutorial holds the focus, clicks have to pass PassFocus
 * first.
 */
#include "game/heroes/windows/window_430_hero_garrison_list.h"

#include <algorithm>
#include <string>
#include <tuple>
#include <vector>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/guide/focus.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/windows/camp_formation.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/panels/picked_hero.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/tips/skill_tips.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/focus_layer.h"

namespace {

// Tabs are numbered from 1, in the button numbers as well as in curSelectTabIndex_.
constexpr int kTabs = 2;

class WindowHeroGarrisonList : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_hero_garrison_list.ani");
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(heroDataList_); },
         .file = "popup_consume_material_hero_card_item_line.ani",
         .heights = {76},
         .columns = 3,
         .cell = "card_anim",
         .show = [this](int i, const Ref<Node>& card) { ShowHero(*heroDataList_[i], card); },
         .click = [this](int i, const Ref<Node>& card) { PlaceHero(heroDataList_[i]->heroId, card); }});
    // All button events are taken here and not just clicks, because a tab also has to be redrawn
    // when the finger is lifted.
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { OnButton(button, event); };
    root->OnAnimationEnd("Push", [this] {
      // OnOpenWindow turns this off, so a touch beside the window can't close it while it is still
      // sliding in.
      SetCloseableMask(true);
      PostEvent(EVENT_TYPE::e_event_trigger_event_enter_hero_garrison_ui);
    });
    callbackOnUpdate = [this](double) { woundTimes_.Update(timeutils::FormatTimePeriod2); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    SetCloseableMask(false);
    // The window may still hold the focus and the stopped scrolling of an earlier tutorial step.
    focusLayer_ = nullptr;
    list_->setScrollEnabled(true);
    param_ = *ReadParam<HeroGarrisonListParam>(param);
    // A tab outside the range is moved to the nearest one: 0 becomes 1 and 5 becomes 2.
    curSelectTabIndex_ = std::clamp(param_.selectTabIndex, 1, kTabs);
    ShowTips();
    root->At("empty_label")->setString(tr("loc_hero_none"));
    root->At("choose_label")->setString(tr("loc_hero_base_choose_one"));
    SetButtonText(ButtonAt(root, "zhaomu"), tr("loc_quick_recruit_button"));
    UpdateCampDataList();
    const auto isAsked = [&](const CampBuildingRecord& camp) { return camp.buildId == param_.buildId; };
    // If the camp isn't found, the search ends at the size and the remainder makes it page 0: 3 %
    // 3 = 0 with three camps. The max keeps the divisor at 1 when there are no camps.
    page_ = static_cast<int>(std::ranges::find_if(camps_, isAsked) - camps_.begin()) % std::max(Count(camps_), 1);
    UpdatePageView();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_player_garrison_update:
        // Keeps the list and its order, so the cards don't move under the player's finger when his
        // own placement is confirmed.
        UpdateUI(true);
        ChangeGarrsionHero();
        break;
      case EVENT_TYPE::e_event_ctype_garrison_herodata_to_player: UpdateCamps(); break;
      case EVENT_TYPE::e_event_type_hero_wound_refresh: UpdateUI(true); break;
      // A refused hero doesn't stay on the screen, and is free for the other camps.
      case EVENT_TYPE::e_event_type_request_msg_error:
      case EVENT_TYPE::e_event_type_corps_battle_formaiton_refresh:
      case EVENT_TYPE::e_event_type_ore_formaiton_refresh:
      case EVENT_TYPE::e_event_type_corps_card_update_hero:
      case EVENT_TYPE::e_event_type_expedition_hero_formaiton_refresh:
        // PlaceHero has already entered the player's choice in formation_. If the line-up agrees
        // with that, nothing needs rebuilding; if not, the list is made again from the real one.
        if (GetCampFormation(param_, curSelectTabIndex_) != formation_) UpdateUI(false);
        break;
      case EVENT_TYPE::e_event_trigger_action_focus_garrison_hero:
        if (const auto* focus = event.As<event_trigger_action_focus_garrison_hero>()) FocusHero(focus->m_heroIdx);
        break;
      case EVENT_TYPE::e_event_trigger_action_focus_garrison_close_button: PointAt(FindButton(root, "guanbi")); break;
      default: break;
    }
    return true;
  }

 private:
  void ShowTips() {
    // The boss battle takes precedence for both text and animation. The table war starts no
    // animation here.
    const bool isTableWar = param_.emBattleType == HERO_FORMATION::TABLE_WAR;
    root->At("tips_label")
        ->setString(tr(param_.isBossBattle ? "loc_activity_boss_hero_tips"
                       : isTableWar        ? "loc_corps_table_hero_tips"
                                           : "loc_hero_base_tips"));
    if (param_.isBossBattle) {
      root->playAnimation("boss_challenge");
    } else if (!isTableWar) {
      root->playAnimation("Push");
    }
  }

  void OnButton(const Ref<Node>& button, YXButtonEvent event) {
    const std::string& type = button->buttonType();
    const int number = GetButtonNumber(*button);
    const bool isTab = type == "zhenrong" && number >= 1 && number <= kTabs;
    if (isTab && (event == YXButtonEventTouchUpInside || event == YXButtonEventTouchUpOutside)) {
      UpdateTab(number);  // it looked pressed
    }
    // The focus is asked about clicks alone, so the touch events before a click can't use up the
    // tutorial's step.
    if (event != YXButtonEventClick || !PassFocus(button)) return;
    if (type == "guanbi") {
      GoBack();
      PostEvent(EVENT_TYPE::e_event_trigger_event_hero_garrison_close);
    }
    if (type == "shang") StepPage(1);
    if (type == "xia") StepPage(-1);
    if (type == "zhaomu") {
      GoBack();
      OpenWindow(HeroesRecruitParam{});
    }
    // A tap on the tab already open just redraws its face; a full update would build the list anew
    // and lose the scroll position.
    if (isTab && number == curSelectTabIndex_) {
      UpdateTab(number);
    } else if (isTab) {
      curSelectTabIndex_ = number;
      UpdateUI(false);
    }
    if (type == "skill") panel_.ShowSkillTip(number);
  }

  // ---- Pages: one for each camp that is ready ----

  void UpdateCampDataList() {
    // The camps are copied so that those not ready can be dropped without touching the player's
    // data. page_ indexes this copy and has to be settled again after each call.
    camps_ = gPlayerData.campDataList;
    std::erase_if(camps_, [](const auto& camp) { return camp.state != BUILDING_STATE::kBuildingState_Normal; });
  }

  // Without camps this gives a default record, so the title and the lookups need no case of their
  // own.
  CampBuildingRecord GetCamp() const { return page_ < Count(camps_) ? camps_[page_] : CampBuildingRecord(); }

  // The camps have changed: the page stays with its camp, or moves on to the next one.
  void UpdateCamps() {
    // Read before the camps are replaced, since page_ means nothing in the new list.
    const int baseIndex = GetCamp().baseIndex;
    UpdateCampDataList();
    const auto isAtOrBehind = [&](const CampBuildingRecord& camp) { return camp.baseIndex >= baseIndex; };
    // Takes the first camp whose baseIndex isn't lower, which relies on ascending order. If camp 2
    // of 1, 2, 4 is gone, the page moves to 4; if 4 was the last and is gone, it goes round to
    // page 0.
    page_ = static_cast<int>(std::ranges::find_if(camps_, isAtOrBehind) - camps_.begin());
    if (page_ == Count(camps_)) page_ = 0;
    UpdatePageView();
  }

  void StepPage(int step) {
    if (camps_.empty()) return;
    // The count is added so that stepping back from page 0 doesn't go negative: with three camps,
    // (0 - 1 + 3) % 3 = 2, and forward from page 2 gives 0.
    page_ = (page_ + step + Count(camps_)) % Count(camps_);
    UpdatePageView();
  }

  void UpdatePageView() {
    // The number shown is at least 1, even for the default record without a camp.
    root->At("title/title_label")->setString(tr("loc_hero_base_title", {std::max(GetCamp().baseIndex, 1)}));
    UpdateUI(false);
  }

  // ---- The offered heroes ----

  void GetHeroList() {
    heroDataList_.clear();
    curSelectHeroId_ = 0;
    // The line-up is kept with the list made from it, so that OnDoEvent can tell whether it has
    // changed since.
    formation_ = GetCampFormation(param_, curSelectTabIndex_);
    if (camps_.empty()) return;
    if (const auto placed = formation_.find(GetCamp().buildId); placed != formation_.end()) {
      curSelectHeroId_ = placed->second;
    }
    // A hero in another camp blocks himself and everybody of his model: if hero 7 of model 3
    // stands elsewhere, hero 9 of model 3 isn't offered here either. This camp's own hero is left
    // out of the block, and places with hero 0 hold nobody.
    std::vector<std::int64_t> elsewhere, models;
    for (const auto& [buildId, heroId] : formation_) {
      if (buildId == GetCamp().buildId || heroId == 0) continue;
      elsewhere.push_back(heroId);
      if (const auto hero = GetHeroDataByHeroId(heroId)) models.push_back(hero->modelId);
    }
    for (const auto& hero : gHeroData.heroes) {
      if (Holds(elsewhere, hero->heroId) || Holds(models, hero->modelId)) continue;
      if (!IsLeftOutOfFormation(param_, curSelectTabIndex_, *hero)) heroDataList_.push_back(hero);
    }
    SortHeroData();
  }

  void SortHeroData() {
    // These marks lie in the shared hero records, so those of all heroes are cleared first, and
    // then the placed one gets the mark of the open tab.
    for (const auto& hero : gHeroData.heroes) hero->garrisonAttack = hero->garrisonDefense = 0;
    if (const auto placed = GetHeroDataByHeroId(curSelectHeroId_)) {
      (curSelectTabIndex_ == kAttackTab ? placed->garrisonAttack : placed->garrisonDefense) = 1;
    }
    // false sorts before true, so the placed hero comes first. The negated values put higher
    // level, then quality, then star in front: level 30 with quality 3 precedes level 20 with
    // quality 5. The model id settles the rest in ascending order.
    std::ranges::stable_sort(heroDataList_, {}, [this](const Ref<HeroRecord>& hero) {
      const auto model = GetHeroCfgById(hero->modelId);
      return std::tuple(hero->heroId != curSelectHeroId_, -hero->level, model ? -model->intValue("quality") : 0,
                        -hero->star, hero->modelId);
    });
  }

  // ---- Showing ----

  void UpdateUI(bool isKeepPosition) {
    for (int tab = 1; tab <= kTabs; ++tab) UpdateTab(tab);
    // With isKeepPosition the heroes, their order and the scroll position stay, and just the cards
    // and the panel are redrawn. Any change of tab, page or line-up has to pass false.
    if (!isKeepPosition) GetHeroList();
    // Must come before the cards are drawn, because ShowHero enters their countdowns again, in the
    // list as well as in the panel.
    woundTimes_.Clear();
    UpdateWoundHeroList(gHeroData.woundHeroes);
    const bool isEmpty = heroDataList_.empty();
    // "empty" needs both no offered hero and nobody placed. If just one of the two holds, the skin
    // is "unselected".
    root->setSkin(isEmpty && curSelectHeroId_ == 0   ? "empty"
                  : isEmpty || curSelectHeroId_ == 0 ? "unselected"
                                                     : "ordinary");
    root->At("empty_label")->setVisible(isEmpty);
    list_->refresh(!isKeepPosition);
    ShowSelected();
    woundTimes_.Update(timeutils::FormatTimePeriod2);
  }

  void UpdateTab(int number) {
    const Ref<Node> tab = ButtonAt(root, "zhenrong", number), face = GetButtonFace(tab);
    // With onlyShowDefend the attack tab is hidden, and neither tab is labelled as attack.
    const bool isUsed = number == kAttackTab || !param_.onlyShowDefend, isSelected = number == curSelectTabIndex_;
    ShowButton(tab, isUsed);
    face->setSkin(isSelected ? "select" : "ordinary");
    face->playAnimation(isSelected ? "Push" : "Release");
    const bool isAttack = number == kAttackTab && !param_.onlyShowDefend;
    SetButtonText(tab, tr(isAttack ? "loc_player_hero_in_atk" : "loc_player_hero_in_def"));
  }

  bool IsShownWounded(std::int64_t heroId) const {
    // Wounds are shown for the attack alone; on the defence tab the same hero looks like any
    // other.
    return curSelectTabIndex_ == kAttackTab && CheckIsWoundHero(heroId);
  }

  // Draws both the cards of the list and the card in the panel, so a hero's state looks the same
  // in both places.
  void ShowHero(const HeroRecord& hero, const Ref<Node>& card) {
    const bool isWounded = IsShownWounded(hero.heroId), isSelected = hero.heroId == curSelectHeroId_;
    ShowPlainCard(card, hero,
                  isWounded    ? isSelected ? "healing_select" : "healing"
                  : isSelected ? "card_select"
                               : "card");
    card->At("lock")->setVisible(hero.isLock);
    const auto wound = isWounded ? GetWoundHeroDataByHeroId(hero.heroId) : Ref<WoundedHeroRecord>();
    const std::int64_t end = wound ? wound->startAt + wound->duration : 0;
    // Whole seconds, rounded down and never negative: 4900 ms left gives 4, and a wound that has
    // already ended gives 0.
    const std::int64_t left = std::max<std::int64_t>(0, (ToMilliseconds(end) - ServerMilliseconds()) / 1000);
    card->At("healing_label2")->setString(end != 0 ? timeutils::FormatTimePeriod2(left) : "");
    // Set for unwounded heroes as well, with end time 0, so that the label doesn't keep what it
    // had before. The callback copies the hero's id because it runs long after the reference to
    // him is gone.
    woundTimes_.Set(card->At("healing_label2"),
                    {.endTime = end,
                     .ended = [heroId = hero.heroId] { DeleteWoundHero(heroId); },
                     .exactEnd = ToMilliseconds(end)});
  }

  // Empty if nobody is placed, or if the placed hero isn't among those offered; the panel then
  // gets an empty hero.
  Ref<HeroRecord> GetSelected() const {
    const auto found = std::ranges::find_if(heroDataList_, [this](const Ref<HeroRecord>& hero) {
      return hero->heroId == curSelectHeroId_;
    });
    return found == heroDataList_.end() ? Ref<HeroRecord>() : *found;
  }

  void ShowSelected() {
    panel_.Show(root, GetSelected(), [this](const HeroRecord& hero, const Ref<Node>& card) { ShowHero(hero, card); });
  }

  // ---- Placing a hero ----

  void PlaceHero(std::int64_t heroId, const Ref<Node>& card) {
    // A tap on the hero who already stands here sends nothing and doesn't reach the focus check.
    if (heroId == curSelectHeroId_ || !PassFocus(card)) return;
    if (!GetHeroDataByHeroId(heroId)) return UpdateUI(false);  // he has left since he was listed
    // Entered in both fields before the request goes out, so the redraw marks the new hero and the
    // comparison in OnDoEvent is made against this choice.
    curSelectHeroId_ = formation_[GetCamp().buildId] = heroId;
    PlaceInFormation(param_, curSelectTabIndex_, GetCamp().buildId, heroId, WhileOpen([this] { UpdateUI(true); }));
  }

  // The city draws the camp's new defender.
  void ChangeGarrsionHero() {
    // The attack tab says nothing about the defender, unless the window shows the defence alone.
    if (curSelectTabIndex_ == kAttackTab && !param_.onlyShowDefend) return;
    const CampBuildingRecord shown = GetCamp();
    const auto camp = gPlayerData.garrisonListCache.find(shown.buildId);
    // No event is posted if the camp isn't in the cache or has no defender.
    if (camp == gPlayerData.garrisonListCache.end() || camp->second->defenseHeroData.heroId == 0) return;
    CampHeroRecord& defender = camp->second->defenseHeroData;
    // The shown camp supplies its index, and this has to be written before the defender is copied
    // into the event.
    defender.heroBaseIndex = shown.baseIndex;
    event_change_hero change;
    change.buildId = shown.buildId;
    change.m_heroData = defender;
    PostEvent(change.Make());
  }

  // ---- The tutorial points at one button, and the others don't answer ----

  void PointAt(const Ref<Node>& button) {
    // Without a button nothing is locked, so a tutorial step whose target is missing doesn't leave
    // the window stuck.
    if (!button) return;
    // Scrolling would move the button away from where the tutorial points.
    list_->setScrollEnabled(false);
    focusLayer_ = HoldFocus(button);
    SetCloseableMask(false);
  }

  void FocusHero(int position) {
    const int index = position - 1;
    // Positions count from 1 with three cards to a row: position 5 is index 4, so row 1 and
    // card_anim2. A position outside the list, or a row that the list doesn't return, points at
    // nothing.
    const Ref<Node> row = index >= 0 && index < Count(heroDataList_) ? list_->GetItem(index / 3) : Ref<Node>();
    if (row) PointAt(row->At("card_anim" + ToText(index % 3 + 1)));
  }

  bool PassFocus(const Ref<Node>& button) {
    // Without a focus in this window any button passes; with one, FollowFocus decides whether this
    // is the right button.
    return !IsFocusHere(focusLayer_, root) || FollowFocus(focusLayer_, button);
  }

  HeroGarrisonListParam param_;
  int curSelectTabIndex_ = kAttackTab;
  std::vector<CampBuildingRecord> camps_;
  int page_ = 0;  // index in camps_
  std::vector<Ref<HeroRecord>> heroDataList_;
  std::int64_t curSelectHeroId_ = 0;                // who stands in the camp; 0: nobody
  std::map<std::int64_t, std::int64_t> formation_;  // the line-up that heroDataList_ was made for
  PickedHeroPanel panel_;
  CountdownLabels woundTimes_;
  Ref<FocusLayer> focusLayer_;  // while the tutorial points into this window
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroGarrisonList> kHeroGarrisonList(HeroGarrisonListParam::kWindow);

}  // namespace
