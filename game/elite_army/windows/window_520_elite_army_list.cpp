/*
 * Shows a building's elite troops on one tab and their components on another. UpdateUI draws the
 * tabs and fills the current page; the component page does its own drawing and calls UpdateUI back
 * through the callback from InitUI. On the troop page a button opens a troop's windows or chooses
 * it for attack or defence, either in the garrison through a request or in the shared form of an
 * expedition. Each rebuild of the list also registers its healing countdowns again, which the
 * update callback keeps running.
 */
#include "game/elite_army/windows/window_520_elite_army_list.h"

#include <array>
#include <vector>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/while_shown.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/windows/elite_component_page.h"
#include "game/elite_army/windows/window_521_elite_army_info.h"
#include "game/expedition/data_expedition.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

struct Page {
  int pageType;
  const char *textKey, *skin;
};
// Tabs are numbered from 1, so tab 1 is btns[0]. A new page also needs its own tag_anim node in
// the layout.
constexpr std::array btns = {Page{Elite_Page_Type::Attribute, "loc_hero_attribute", "list"},
                             Page{Elite_Page_Type::Component, "loc_elite_component_button", "equip"}};

// Choose sends the tag less 1 to the garrison, so attack goes out as 0 and defence as 1. Other
// values here would change the request.
constexpr int kAttack = 1, kDefence = 2;  // tags of the buttons that choose a troop

void SetSelected(const Ref<Node>& node, bool isSelected) {
  node->setSkin(isSelected ? "select" : "ordinary");
  node->playAnimation("Push", isSelected ? -1 : 0, true);
}

class WindowEliteArmyList : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_elite_assembly_area_list.ani", Size{620, 310});
    list_ = CreateList(
        root->At("slider_list"),
        {.count = [this] { return Count(eliteArmyList_); },
         .file = "popup_elite_assembly_area_list_btn.ani",
         .heights = {170},
         .show = [this](int i, const Ref<Node>& row) { ShowArmy(eliteArmyList_[i], row); },
         .click = [this](int i, const Ref<Node>& button) { OnArmyButton(eliteArmyList_[i], *button); },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    component_.Init(*this, WhileShown(this, [](auto& window) { window.UpdateUI(); }));
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      // Tabs come before the click test because OnTab also needs the events of a lifted finger.
      if (button->buttonType() == "tag") return OnTab(GetButtonNumber(*button), event);
      if (event != YXButtonEventClick) return;
      if (button->buttonType() == "guanbi") return GoBack();
      component_.OnButton(*button);
    };
    root->OnAnimationEnd("Push", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_elite_list_ui); });
    callbackOnUpdate = [this](double) { healing_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<EliteArmyListParam>(param);
    // A missing page type, or one other than Component, opens the first tab.
    curPageIdx_ = param_.pageType == Elite_Page_Type::Component ? 2 : 1;
    // The component is chosen before UpdateUI, which may draw the component page right away.
    component_.Open(param_.componentIdx);
    UseNationSprites();
    UpdateUI();
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_elite_army_upgrade_success:
      // An upgrade or a healing changes the rows but not the choice of the player, so the list
      // keeps its position.
      case EVENT_TYPE::e_event_type_elite_army_heal_success: UpdateArmyList(true); break;
    }
    return true;
  }

 private:
  bool IsList() const { return btns[curPageIdx_ - 1].pageType == Elite_Page_Type::Attribute; }

  void UpdateUI() {
    root->At("title/title_label")
        ->setString(DataBuilding.GetBuildingName(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY));
    for (int idx = 1; idx <= Count(btns); ++idx) UpdateTabButton(idx);
    root->setSkin(btns[curPageIdx_ - 1].skin);
    if (IsList()) {
      UpdateArmyList();
    } else {
      component_.UpdateComponent();
    }
  }

  // ---- Tabs ----

  void UpdateTabButton(int idx) {
    const Ref<Node> tab = root->At("tag_anim" + ToText(idx));
    tab->setVisible(true);
    SetSelected(tab, idx == curPageIdx_);
    tab->At("name_label")->setString(tr(btns[idx - 1].textKey));
    tab->At("reddot")->setVisible(
        btns[idx - 1].pageType == Elite_Page_Type::Component && IsShowEliteComponentRedPoint());
  }

  // A finger changes a tab's look, too.
  void OnTab(int idx, YXButtonEvent event) {
    // The number is read from the button's name, so one without a matching page is ignored before
    // it can index btns.
    if (idx < 1 || idx > Count(btns)) return;
    const bool isReleased = event == YXButtonEventTouchUpInside || event == YXButtonEventTouchUpOutside;
    if (event != YXButtonEventClick && !isReleased) return;
    const bool isOther = event == YXButtonEventClick && idx != curPageIdx_;
    // A lifted finger, a click on the current tab and a click on a locked component page just
    // restore the tab's look. On tab 1, a click on the locked tab 2 sets tab 2 back to ordinary.
    // The unlock check comes last, so it runs for a click that would really change to the
    // component page and for nothing else.
    if (!isOther ||
        (btns[idx - 1].pageType == Elite_Page_Type::Component && !IsFuncOpen(FUNC_UNLOCK_TYPE::eliteComponent, true))) {
      return UpdateTabButton(idx);
    }
    curPageIdx_ = idx;
    UpdateUI();
  }

  // ---- The troops ----

  bool IsExpedition() const { return param_.expeditionType > 0; }

  void UpdateArmyList(bool isKeepPosition = false) {
    eliteArmyList_ = GetEliteArmyIds();
    // The old countdowns go before the refresh, because ShowArmy registers new ones while the rows
    // are drawn. The update afterwards fills in their times at once.
    healing_.Clear();
    list_->refresh(!isKeepPosition);
    list_->setScrollEnabled(false);
    healing_.Update();
  }

  void ShowArmy(std::int64_t eliteId, const Ref<Node>& row) {
    const int nation = DataPlayer.GetNationType(), level = GetEliteArmyLevel(eliteId);
    row->At("flag")->setSkin(GetNationName(nation));
    const auto country = DataArmy.GetArmyCountryData(eliteId, nation);
    row->At("icon")->changeTextureName(country ? country->strValue("model_icon") + ".png" : "");
    const auto [isUnlock, frontId, frontLevel] = GetEliteArmyIsUnlock(eliteId);
    row->setSkin(isUnlock ? "caise" : "huise");
    row->At("name")->setString((isUnlock ? tr("loc_hero_level", {level}) + " " : "") + GetArmyName(eliteId));
    // A locked troop shows what must be reached first and stops here, so its row gets neither tags
    // nor healing.
    if (!isUnlock) {
      return row->At("unlocked_label")
          ->setString(tr("loc_elite_unlock_tips", {GetArmyName(frontId.value_or(0)), frontLevel.value_or(0)}));
    }
    ShowHealing(GetEliteArmyWoundedDataById(eliteId), row);
    const Ref<Node> attack = row->At("btn1"), defence = row->At("btn2"), upgrade = row->At("btn3");
    attack->setVisible(!param_.onlyShowDefend);
    defence->setVisible(true);
    // Both buttons have the same type, shangzhen; the tag tells OnArmyButton which of them was
    // pressed.
    attack->At("arraying_btn")->setTag(kAttack);
    ButtonAt(defence, "shangzhen")->setTag(kDefence);
    const auto& garrison = gEliteArmyData.eliteGarrison;
    const auto& form = gExpeditionData.formData;
    SetButtonText(attack, tr("loc_elite_area_set_atk"));
    // In an expedition the marks follow the form being edited, otherwise the garrison. Choose has
    // to write to the same source, or the marks wouldn't follow a choice.
    SetSelected(attack->At("arraying_anim"), eliteId == (IsExpedition() ? form.soldier.eliteId : garrison.atkEliteId));
    SetButtonText(defence, tr("loc_elite_area_set_def"));
    SetSelected(defence->At("arraying_anim"), eliteId == (IsExpedition() ? form.defend.eliteId : garrison.defEliteId));
    // A level without a row after it is the highest: at level 5 the button turns to max if there
    // is no row for level 6.
    const bool isHighest = !GetEntityDataModel(eliteId, nation, level + 1);
    upgrade->playAnimation(isHighest ? "max" : "upgrade");
    if (isHighest) {
      upgrade->At("max_label")->setString(tr("loc_level_up_to_roof"));
    } else {
      SetButtonText(upgrade, tr("loc_hero_level_up"));
    }
  }

  void ShowHealing(const Ref<WoundedEliteRecord>& wound, const Ref<Node>& row) {
    // The time label may lie beside the healing node or inside it, depending on the row. The first
    // place is searched without insisting, the second is the fallback.
    const Ref<Node> healing = row->At("healing"), beside = row->Find("healing_label");
    const Ref<Node> label = beside ? beside : healing->At("healing_label");
    // The nodes are captured by value because the countdown calls this again at its end, long
    // after ShowHealing has returned.
    const auto show = [healing, label](bool isShown) {
      for (const auto& part : {healing, label}) part->setVisible(isShown);
    };
    show(static_cast<bool>(wound));
    if (!wound) return;
    // Start and duration are in seconds: a start of 1000 and a duration of 60 give an end of 1060.
    // The label counts down to 1059, while exactEnd holds 1060 in milliseconds.
    const std::int64_t end = wound->startAt + wound->duration;
    healing_.Set(label, {.endTime = end - 1,  // the last second isn't shown
                         .text = [](std::int64_t seconds) { return timeutils::FormatTimePeriod(seconds).text; },
                         .ended = [show] { show(false); },
                         .exactEnd = ToMilliseconds(end)});
  }

  void OnArmyButton(std::int64_t eliteId, const Node& button) {
    const std::string& type = button.buttonType();
    // The unlock state is read at the click and travels with the troop, so the opened window shows
    // the state of that moment.
    const EliteArmyWindowParam army{.modelId = eliteId, .isUnlock = GetEliteArmyIsUnlock(eliteId).isUnlock};
    if (type == "info") OpenWindow(kEliteArmyInfoWindow, army);
    if (type == "shengji") OpenWindow(kEliteArmyUpgradeWindow, army);
    if (type == "huifu") OpenWindow(EliteHealParam{.eliteId = eliteId});
    if (type == "shangzhen") Choose(eliteId, button.getTag());
  }

  void Choose(std::int64_t eliteId, int tag) {
    if (!IsExpedition()) {
      // The garrison changes through the server, so the marks are drawn again with the answer and
      // not before.
      return RequestEliteArmyGarrison(
          param_.buildId, tag - 1, eliteId, WhileShown(this, [](auto& window) { window.UpdateArmyList(true); }));
    }
    // An expedition's choice is written straight into the shared form, without a request. The
    // other side keeps its troop, and the event tells listeners before this list redraws its
    // marks.
    auto& form = gExpeditionData.formData;
    if (tag == kAttack) form.soldier.eliteId = eliteId;
    if (tag == kDefence) form.defend.eliteId = eliteId;
    PostEvent(EVENT_TYPE::e_event_type_expedition_elite_formaiton_refresh);
    UpdateArmyList(true);
  }

  EliteArmyListParam param_;
  int curPageIdx_ = 1;
  std::vector<std::int64_t> eliteArmyList_;
  Ref<GUIScrollSlider> list_;
  CountdownLabels healing_;
  EliteComponentPage component_;
};

const RegisterWindow<WindowEliteArmyList> kEliteList(EliteArmyListParam::kWindow);

}  // namespace
