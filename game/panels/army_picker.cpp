/*
 * The common base of the windows in which the player picks an army for a barracks. A subclass
 * calls ShowArmies, which stores the barracks, builds the list of armies and starts the opening
 * animation; when that ends, scrolling is allowed and an event announces the list. The tutorial
 * may then point at a card by its number. From that moment until FollowGuide, focus_ blocks the
 * ways out and the info button, and leaves the choice itself open. Counts, card states and the
 * choice come from the subclass.
 */
#include "game/panels/army_picker.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"
#include "game/guide/focus.h"
#include "game/heroes/data_embattle.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/focus_layer.h"

namespace {

// Applied after sorting, so the armies with the lowest sequence stay.
constexpr int UnitMaxSize = 7;  // cards

}  // namespace

void ArmyPickerWindow::InitUI() {
  InitModal("popup_assembly_area_ordinary.ani", Size{522, 322});
  // Reads armies_ at the moment of drawing or tapping, so the callbacks follow the list that was
  // prepared last.
  const auto at = [this](int index) { return armies_[index]; };
  list_ = CreateList(
      root->At("slider"),
      {.count = [this] { return Count(armies_); },
       .file = "popup_assembly_area_ordinary_item_btn.ani",
       .heights = {150},
       .show = [this, at](int i, const Ref<Node>& card) { ShowArmy(at(i), card->At("item_anim")); },
       .click = [this, at](int i, const Ref<Node>& button) { OnCard(at(i), button); },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  root->OnClick([this](const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    // Both types go back, but "guanbi" also closes the window that may lie below.
    if (focus_ || (type != "guanbi" && type != "fanhui")) return;
    GoBack();
    if (type == "guanbi") CloseOlderWindow();
  });
  root->OnAnimationEnd("Animation", [this] {
    // ShowArmies turned scrolling off. It stays off if the tutorial took hold of a card while the
    // animation was running.
    list_->setScrollEnabled(!focus_);
    PostEvent(EVENT_TYPE::e_event_trigger_event_enter_soldier_train_list);
  });
}

bool ArmyPickerWindow::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_soldier_message_back:
    // Goes through the override below, so these events don't close the window while the tutorial
    // holds it.
    case EVENT_TYPE::e_event_type_resource_not_enough_close: GoBack(); break;
    case EVENT_TYPE::e_event_trigger_action_focus_soldier_in_soldier_list:
      if (const auto* focus = event.As<event_trigger_action_focus_soldier_in_soldier_list>())
        FocusOneSoldier(focus->m_soldierIndex);
      break;
  }
  return true;
}

void ArmyPickerWindow::GoBack() {
  if (!focus_) WindowBase::GoBack();
}

void ArmyPickerWindow::CloseOlderWindow() { WindowManager.GetCurrentWindowManager().CloseWindow(kChangeArmyWindow); }

// The barracks' ID and level must be stored first, because GetBarrack reads both for the title's
// skin.
void ArmyPickerWindow::ShowArmies(std::int64_t buildId, std::int64_t buildGroupID, int buildLevel) {
  buildId_ = buildId;
  buildLevel_ = buildLevel;
  // A focus left from an earlier showing would keep the window from going back.
  focus_.reset();
  UseNationSprites();
  root->At("title")->setSkin(GetBarrack().armyModelId.value_or(0) > 0 ? "big_res_btn" : "big_res");
  root->At("title/title_label")->setString(DataBuilding.GetBuildingName(buildGroupID));
  PrepareListData();
  list_->refresh(true);
  list_->setScrollEnabled(false);  // until the opening animation ends
  root->playAnimation("Animation");
}

TRBBuilding ArmyPickerWindow::GetBarrack() const { return GetAssemblyArea(buildId_, buildLevel_); }

// Keeps normal, non-elite armies that have a row for the player's nation and a sequence other than
// -1. Pairs sort by sequence and then by army: armies 5, 6 and 7 with sequences 20, 10 and 20 come
// out as 6, 5, 7.
void ArmyPickerWindow::PrepareListData() {
  std::vector<std::pair<std::int64_t, std::int64_t>> found;  // sequence and army
  for (const std::int64_t army : DataNation.GetGroupDataIDsByType(ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_ARMY)) {
    const auto group = DataNation.GetGroupDataByGroupID(army),
               row = GetEntityDataModel(army, DataPlayer.GetNationType());
    const bool isNormal =
        group && group->intValue("soldier_type") == ENUM_COUNTRY_MODEL_ARMY_TYPE::kCountryModelArmyType_Normal;
    if (isNormal && row && row->intValue("sequence") != -1 && row->intValue("is_elite") == 0)
      found.emplace_back(row->intValue("sequence"), army);
  }
  std::ranges::sort(found);
  if (Count(found) > UnitMaxSize) found.resize(UnitMaxSize);
  armies_.clear();
  for (const auto& [place, army] : found) armies_.push_back(army);
}

// The need is read from the row of the army's present technology level. With an unlock level of 8,
// headquarters at 6 give 8 and headquarters at 8 give 0. An army without a row needs level 0.
std::int64_t ArmyPickerWindow::GetLock(std::int64_t army) {
  const auto row = DataArmy.GetSelfArmyDataByGroupID(army, DataArmyTechnology.getTechnologyLevelByGroupID(army));
  const std::int64_t level = row ? row->intValue("unlock_level") : 0;
  return DataBuilding.GetPlayerHQLevel() < level ? level : 0;
}

void ArmyPickerWindow::ShowArmy(std::int64_t army, const Ref<Node>& card) const {
  // Without a row for the nation the picture and name stay as they were; the count and state are
  // shown all the same.
  if (const auto country = DataArmy.GetArmyCountryData(army, DataPlayer.GetNationType())) {
    card->At("icon")->changeTextureName(country->strValue("model_icon") + ".png");
    card->At("name_label")
        ->setString(tr("loc_hero_level", {DataArmyTechnology.getTechnologyLevelByGroupID(army)}) + " " +
                    tr(country->strValue("namekey")));
  }
  card->At("number_label")->setString(ToText(GetCount(army)) + "X");
  // Comes last, so that a subclass can still change what was set above.
  ShowState(army, card);
}

void ArmyPickerWindow::OnCard(std::int64_t army, const Ref<Node>& button) {
  if (button->buttonType() == "info" && !focus_) LookArmyInfo(army);
  // Allowed during the tutorial too, since choosing is what completes its step.
  if (button->buttonType() == "item") Choose(army);
}

void ArmyPickerWindow::LookArmyInfo(std::int64_t army) const {
  constexpr int kArmyInfoWindow = 512;
  event_soldier_info info;
  info.m_iSoldierID = army;
  info.buildId = buildId_;
  info.buildGroupID = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
  // A barracks whose record has no level is passed on as level 1.
  info.buildLevel = GetBarrack().level.value_or(1);
  OpenWindow(kArmyInfoWindow, info);
}

void ArmyPickerWindow::FocusOneSoldier(int number) {
  // The tutorial counts from 1: with seven armies, 1 is the first card and 7 the last, while 0 and
  // 8 do nothing. A card that the list doesn't return is ignored as well.
  const Ref<Node> card = number >= 1 && number <= Count(armies_) ? list_->GetItem(number - 1) : Ref<Node>();
  if (!card) return;
  // Keeps the card from sliding away from under the focus.
  list_->setScrollEnabled(false);
  focus_ = HoldFocus(card);
}

// Does nothing without a focus, so it can be called after any choice. The focus is cleaned before
// the reference is dropped, and from then on GoBack works again.
void ArmyPickerWindow::FollowGuide() {
  if (!focus_) return;
  focus_->cleanFocusState();
  DataCountRecord.saveGuideStepValue();
  focus_.reset();
}
