// Window 62, what can be built in the city: three pages of building kinds. The tutorial and both guides point at its
// entries and tabs.
#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/building/buildable.h"
#include "game/building/data_build_task.h"
#include "game/building/data_building.h"
#include "game/common/controls/list.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/guide/windows/window_232_guide_arrow.h"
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

// Lets the player choose a kind of building to place in the city. Opening spreads the kinds over
// three pages and counts what can be built; UpdateUI then chooses the page and fills the tabs and
// the list, whose rows read that page through GetPage. A tap on an active entry adds the building
// and closes the window. The guides are checked after the opening animation and after a change of
// tab. They share TutorialFocusBuilding with the tutorial, which alone sets focusLayer_ and so
// blocks tabs, other entries and the way back.
constexpr int kPages = 3;
constexpr double kHeight = 212, kEntryWidth = 130;
constexpr Point kAboveButton{0, 75};  // where the guides' arrows stand

struct Tab {
  const char *node, *title;
};
constexpr Tab kTabs[kPages] = {
    {"jingjiButton", "loc_economy"}, {"fangyuButton", "loc_defense"}, {"zhichiButton", "loc_support"}};

struct Entry : BuildableKind {
  std::int64_t sortWeight = 0;
};

// Low weights come first. With sequence 30, a kind that can still be built weighs -970 and one at
// its maximum 1030, so buildable kinds lead while the sequences stay below the step. A count above
// the maximum keeps the plain 30. The tutorial's building gets a weight meant to precede them.
std::int64_t GetSortWeight(const BuildableKind& kind) {
  constexpr std::int64_t kTutorial = -10'000, kStep = 1000;
  if (GetTriggerVar() && kind.modelGroupId == gTriggerBuildingId) return kTutorial;
  const std::int64_t sequence = GetBuildingEntityDataModel(kind.dataModelId)->intValue("sequence");
  if (kind.num < kind.maxNum) return sequence - kStep;
  return kind.num == kind.maxNum ? sequence + kStep : sequence;
}

struct EntryState {
  bool isActive = false, hasDetails = false;
  std::string reason;  // why it can't be built
};

// The order of the tests matters. With 2 built, maxNum 2 and limit 4, the reason is a base level
// that is too low; with 4 built and both at 4, the limit is tested first and the text says that no
// more can be had. With none built, the kind's own lockStr goes before the general unlock text. In
// the tutorial the counts are ignored and only its building is active.
EntryState GetState(const BuildableKind& kind) {
  if (GetTriggerVar()) {
    if (kind.modelGroupId == gTriggerBuildingId) return {.isActive = true, .hasDetails = true};
    return {.hasDetails = true, .reason = tr("loc_max_building")};
  }
  if (kind.num < kind.maxNum) return {.isActive = true, .hasDetails = true};
  if (kind.num == kind.limit) return {.reason = tr("loc_max_building")};
  if (kind.num > 0) return {.reason = tr("loc_upgradehq_buildmore", {kind.needBaseLevel})};
  return {.reason = kind.lockStr.empty() ? tr("loc_upgradehq_unlock", {kind.needBaseLevel}) : kind.lockStr};
}

// ---- An entry ----

void ShowCosts(const Ref<Node>& box, const ConfigRow& row) {
  constexpr const char* kResources[][2] = {{"cost_wood", "wood"}, {"cost_oil", "oil"}, {"cost_steel", "iron"}};
  int shown = 0;
  for (const auto& [column, skin] : kResources) {
    const double cost = row.doubleValue(column);
    if (cost <= 0) continue;
    // Slots are filled without gaps, and the box's skin is named after their number. No wood, 200
    // oil and 50 steel put oil in res1 and iron in res2, with the skin "res2".
    const Ref<Node> slot = box->At("res" + ToText(++shown));
    slot->setSkin(skin);
    slot->At("number_label")->setString(ToText(cost));
  }
  box->setSkin("res" + ToText(shown));
}

void ShowBuilding(const Ref<Node>& node, std::int64_t group, bool isActive) {
  const int nation = DataPlayer.GetNationType();
  ApplyAnimationSet(node, GetAnimationSet(GetEntityShowModel(group), GetBuildingOutfit(group, nation, 1)));
  if (const Ref<Node> flag = ShowBuildingFlag(node, nation)) flag->playLoop(isActive ? "big" : "big_hui");
  // A building without the first animation falls back to the second; an inactive entry uses
  // neither.
  const char* lively = node->hasAnimation("ui_build_ui1") ? "ui_build_ui1" : "ui_build_yuandi";
  node->playAnimation(isActive ? lively : "ui_build_hui1");
}

void ShowEntry(const BuildableKind& kind, const Ref<Node>& item) {
  const Ref<ConfigRow> row = GetBuildingEntityDataModel(kind.dataModelId);
  const EntryState state = GetState(kind);
  item->playAnimation("pingshi");
  item->setSkin(state.isActive ? "caise" : "huise");
  ShowBuilding(item->At("build_anim"), kind.modelGroupId, state.isActive);
  item->At("name_label")->setString(GetBuildingName(row));
  item->At("desc_label")->setString(GetBuildingNote(row));
  item->At("info_label")->setString(state.reason);
  // Outside the tutorial an entry shows either its reason or its time, count and costs. The
  // tutorial's inactive entries show both.
  if (!state.hasDetails) return;
  item->At("time_label")->setString(tr("loc_buildtime") + Local::FormatRestTime(row->intValue("levelup_time")));
  item->At("number_label")->setString(ToText(kind.num) + "/" + ToText(kind.maxNum));
  ShowCosts(item->At("res_anim"), *row);
}

// Searches depth first and tests the node itself before its children; the result is empty if there
// is no button below it.
Ref<Node> FindFirstButton(const Ref<Node>& node) {
  if (node->IsButton()) return node;
  for (const auto& child : node->getChildren()) {
    if (const Ref<Node> button = FindFirstButton(child)) return button;
  }
  return {};
}

class WindowBuildingList : public WindowBase {
 public:
  void InitUI() override {
    SetNeedMask(true);
    SetCloseableMask(true);
    LoadLayout("ui_building_list.ani");
    const Ref<Node> area = root->At("slider");
    area->setAnchorPoint({0, 0});
    area->setContentSize({GetSafeAreaSize().width, kHeight});
    list_ = CreateList(
        area, {.count = [this] { return Count(GetPage()); },
               .file = "jianzao_item.ani",
               .heights = {kEntryWidth},
               .show = [this](int index, const Ref<Node>& item) { ShowRow(index, item); },
               .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    // The box spans the screen's width from the bottom to the upper edge of the list: a list
    // starting at y 40 gives a height of 252.
    SetClickBoundBox({0, 0, GetScreenSize().width, area->GetWorldBoundingBox().y + kHeight});
    // The raw events are taken, not just clicks, because tabs react to press and release
    // separately.
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { OnButton(button, event); };
    root->OnAnimationEnd("kaishi", [this] { OnShown(); });
  }

  void OnOpenWindow(const WindowParam&) override {
    focusLayer_ = nullptr;
    // Must run before UpdateUI, which reads the entries and counts prepared here.
    PrepareBuildingData();
    root->playAnimation("kaishi");
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (const auto* focus = event.As<event_trigger_action_focus_building_in_building_list>()) {
      // The unforced guide comes this way too, as CheckUnforcedGuide posts this event. The trigger
      // guide calls the method directly.
      TutorialFocusBuilding(focus->m_buildingIndex, focus->m_bIsUnforced, false);
    }
    WindowBase::OnDoEvent(event);
    return true;
  }

  // While the tutorial points at an entry, that entry is the only way on.
  void GoBack() override {
    if (!IsFocusHere(focusLayer_, root)) WindowBase::GoBack();
  }

 private:
  // Pages count from 1 and the arrays from 0, hence the shift here and wherever a page is used as
  // an index.
  std::vector<Entry>& GetPage() { return craftList_[curPageIndex_ - 1]; }

  void PrepareBuildingData() {
    craftList_ = {};
    craftNum_ = {};
    for (const BuildableKind& kind : GetBuildableKinds()) {
      // The type is the page number. Kinds with another type are left out, which also keeps the
      // index below in range.
      if (kind.type < 1 || kind.type > kPages) continue;
      craftNum_[kind.type - 1] += kind.CountBuildable();
      craftList_[kind.type - 1].push_back({kind, GetSortWeight(kind)});
    }
    // The sort is stable, so kinds of equal weight stay in the order GetBuildableKinds gave them.
    for (auto& page : craftList_) std::ranges::stable_sort(page, {}, &Entry::sortWeight);
  }

  void UpdateUI() {
    curPageIndex_ = gWindowBuildingList_LastSelection;
    if (GetTriggerVar()) {
      // The tutorial can name the page to open: 2 opens page 2, while 0 or 5 opens page 1. A value
      // of 1 or more is used up by setting it to -1.
      const std::int64_t named = gTriggerNextPageIdx.value_or(0);
      curPageIndex_ = named >= 1 && named <= kPages ? static_cast<int>(named) : 1;
      if (named >= 1) gTriggerNextPageIdx = -1;
    }
    for (int page = 1; page <= kPages; ++page) {
      const Ref<Node> tab = GetTab(page), badge = GetButtonMark(tab);
      SetButtonText(tab, tr(kTabs[page - 1].title));
      GetButtonFace(tab)->playAnimation(page == curPageIndex_ ? "chuxian1" : "chuxian");
      badge->setVisible(craftNum_[page - 1] > 0);
      badge->At("num")->setString(ToText(craftNum_[page - 1]));
    }
    list_->refresh();
  }

  void OnShown() {
    // Scrolling may still be off from an earlier focus. It is switched on before CheckGuides,
    // which may switch it off again.
    list_->setScrollEnabled(true);
    PostEvent(EVENT_TYPE::e_event_trigger_event_enter_building_list_ui);
    CheckGuides();
  }

  // ---- Tabs ----

  Ref<Node> GetTab(int page) const { return ButtonAt(root, ToText(page)); }

  void OnButton(const Ref<Node>& button, YXButtonEvent event) {
    if (button->buttonType() == "fanhui") {
      if (event == YXButtonEventClick) GoBack();
      return;
    }
    for (int page = 1; page <= kPages; ++page) {
      // The tab of the page already open is ignored, so a tap on it doesn't reload the list.
      if (button->buttonType() == ToText(page) && page != curPageIndex_) return OnTab(page, event);
    }
  }

  void OnTab(int page, YXButtonEvent event) {
    const Ref<Node> tab = GetButtonFace(GetTab(page));
    if (event == YXButtonEventTouchDown) tab->playAnimation("push");
    if (event == YXButtonEventTouchUpOutside) tab->playAnimation("chuxian");
    if (event != YXButtonEventTouchUpInside) return;
    // A focus of the tutorial refuses the change of page, and the pressed look is taken back.
    if (IsFocusHere(focusLayer_, root)) return tab->playAnimation("chuxian");
    gWindowBuildingList_LastSelection = page;
    UpdateUI();
    list_->jumpToRow(0);
    CheckGuides();
    // Played last, because UpdateUI has just started another animation on this tab.
    tab->playAnimation("release");
  }

  // ---- Entries ----

  void ShowRow(int index, const Ref<Node>& item) {
    ShowEntry(GetPage()[index], item);
    // The callback is stored in the item, so it captures a bare pointer; a Ref would make the item
    // keep itself alive. The entry is looked up by index when the tap comes.
    item->callbackButton = [this, index, item = item.get()](const Ref<Node>& button, YXButtonEvent event) {
      const auto play = [item](const char* name) {
        if (item->getCurrentAnimation() != name) item->playAnimation(name);  // a moving finger reports this repeatedly
      };
      switch (event) {
        case YXButtonEventTouchDown:
        case YXButtonEventTouchDragInside: play("Push"); break;
        case YXButtonEventTouchUpInside:
        case YXButtonEventTouchDragOutside: play("Release"); break;
        case YXButtonEventClick: OnClickEntry(GetPage()[index], button); break;
        default: break;
      }
    };
  }

  // The button of a row; empty while it is out of sight.
  Ref<Node> GetButton(int row) const {
    const Ref<Node> item = list_->GetItem(row);
    return item ? FindFirstButton(item) : Ref<Node>();
  }

  void OnClickEntry(const BuildableKind& kind, const Ref<Node>& button) {
    if (!GetState(kind).isActive) return;
    if (IsFocusHere(focusLayer_, root)) {
      constexpr int kChosen = 2;  // the tutorial's step
      // Under a focus, a tap on another entry is dropped, even if that entry is active.
      if (button != focusLayer_->getFocusButtonNode()) return;
      DataCountRecord.saveGuideStepValue(kChosen);
      focusLayer_->cleanFocusState();
      focusLayer_->setLockScreen(true);
      // Has to be cleared before the GoBack below, which refuses to close while the focus is here.
      focusLayer_ = nullptr;
    }
    const std::int64_t group = kind.modelGroupId;
    const bool isMine = group == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Landmine;  // its level is that of a research
    DataBuilding.AddPlayerBuilding(
        group, DataPlayer.GetNationType(), isMine ? DataArmyTechnology.getTechnologyLevelByGroupID(group) : 1);
    GoBack();
  }

  // ---- The guides ----

  struct Place {
    int page = 0, index = 0;  // both from 1
  };
  std::optional<Place> FindKind(std::optional<std::int64_t> group) const {
    // An empty group ends the loop at once. The third entry of the second page gives {2, 3}.
    for (int page = 1; group && page <= kPages; ++page) {
      const auto& entries = craftList_[page - 1];
      const auto found = std::ranges::find(entries, *group, &Entry::modelGroupId);
      if (found != entries.end()) return Place{page, static_cast<int>(found - entries.begin()) + 1};
    }
    return {};
  }

  void CheckGuides() {
    if (!CheckUnforcedGuide()) CheckTriggerGuide();
  }

  bool CheckUnforcedGuide() {
    const auto place = GetIsInUnforcedGuide() ? FindKind(GetUnforcedGuideBuildingModelId()) : std::nullopt;
    if (!place) return false;
    // If the entry is on another page, the guide points at that page's tab. Tapping it leads
    // through OnTab back to CheckGuides, which then finds the page open and points at the entry.
    if (place->page == curPageIndex_) {
      event_trigger_action_focus_building_in_building_list focus;
      focus.m_buildingIndex = place->index;
      focus.m_bIsUnforced = true;
      PostEvent(focus.Make());
    } else {
      FocusOneButton(GetTab(place->page), 0);
    }
    return true;
  }

  bool CheckTriggerGuide() {
    const auto place = GetIsTriggerGuide() ? FindKind(GetTriggerGuideBuildingModelId()) : std::nullopt;
    if (!place) return false;
    if (place->page == curPageIndex_) {
      TutorialFocusBuilding(place->index, false, true);
    } else {
      FocusWindowNode({.windowId = GetWindowId(),
                       .nodePath = kTabs[place->page - 1].node,
                       .arrowDirection = 2,
                       .arrowText = tr("loc_guide_tactics_click_11")});
    }
    return true;
  }

  // Points at an entry of the current page, counted from 1: for one of the guides, else for the tutorial.
  void TutorialFocusBuilding(int index, bool isUnforced, bool isTrigger) {
    constexpr int kFirstFarRow = 5, kRowsBefore = 2;
    if (index <= 0) return;
    const int row = index - 1;
    // For the guides, an entry far along or out of sight is brought into view: index 8 is row 7,
    // and the list jumps to row 5. The tutorial doesn't scroll, so it points at nothing if the
    // entry is out of sight.
    if ((isUnforced || isTrigger) && (row >= kFirstFarRow || !GetButton(row))) {
      list_->jumpToRow(std::max(0, row - kRowsBefore));
    }
    // Fetched again after the jump, since the row may have had no item before it.
    const Ref<Node> button = GetButton(row);
    if (!button) return;
    // Scrolling is switched off so that the entry can't slide away from the arrow; the unforced
    // guide leaves it on.
    list_->setScrollEnabled(isUnforced);
    if (isTrigger) {
      OpenWindow(GuideArrowParam{
          .focusNode = button,
          .arrowDirection = 1,
          .focusOffset = kAboveButton,
          .arrowText = tr("loc_guide_tactics_click_2"),
          .callback = ClearTriggerGuideData});
      return;
    }
    if (isUnforced) SetFocusArrow(0);
    event_trigger_layer_focus_button focus;
    focus.m_pButtonNode = button;
    focus.m_offset = kAboveButton;
    PostEvent(focus.Make());
    // The unforced guide stops here and leaves focusLayer_ as it was, so pointing at an entry adds
    // no block on other taps.
    if (isUnforced) return;
    focusLayer_ = RefCast<FocusLayer>(WindowManager.GetCurrentWindowManager().GetWindowByID(FocusLayer::kWindowId));
  }

  std::array<std::vector<Entry>, kPages> craftList_;
  std::array<int, kPages> craftNum_{};  // what could be built, by page
  int curPageIndex_ = 1;
  Ref<GUIScrollSlider> list_;
  Ref<FocusLayer> focusLayer_;  // while the tutorial lets the player tap one entry only
};

const RegisterWindow<WindowBuildingList> kBuildingList(WINDOW_TYPE::WINDOW_BUILDING_LIST);

}  // namespace
