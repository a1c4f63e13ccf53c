/*
 * Frames the hero list: this class keeps the header, the tab buttons, the filter and the purchase
 * of room, while a HeroListTab object fills each tab. A tab's type is fixed, but its position
 * isn't: btns_ lists the types that are open, and curPageIdx_ is a position in it, counted from 1.
 * UpdateUI and Refresh redraw the frame first and then hand over to the current tab. Clicks that
 * the frame doesn't handle go to the current tab, and events go to the tabs in turn unless they
 * close the window.
 */
#include "game/heroes/windows/roster/window_410_hero_list.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/controls/pull_down.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_red_points.h"
#include "game/heroes/hero_symbiosis.h"
#include "game/heroes/windows/roster/hero_list.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

constexpr int kCollection = 417;

// One row describes a tab completely: the frame takes name, skin, unlock and red point from it,
// and InitUI builds the tab's object through create.
struct TabKind {
  const char *name, *skin;  // of the root, which shows the tab's parts
  int function;             // of FUNC_UNLOCK_TYPE
  bool (*isRed)();
  std::unique_ptr<HeroListTab> (*create)(WindowHeroList& window);
};

bool IsNeverRed() { return false; }

// Indexed by type - 1.
constexpr TabKind kTabs[] = {
    {"loc_hero_list", "list", kAlwaysOpen, IsNeverRed, CreateRosterTab},
    {"loc_hero_symbiosis", "symbiosis", FUNC_UNLOCK_TYPE::heroBalance, IsShowSymbiosisRedPoint, CreateSymbiosisTab},
    {"loc_hero_compose", "compose", FUNC_UNLOCK_TYPE::heroCompose, IsShowComposeRedPoint, CreateComposeTab},
    {"loc_hero_decompose", "disintegrate", FUNC_UNLOCK_TYPE::heroDecompose, IsNeverRed, CreateDecomposeTab},
    {"loc_hero_reborn", "reborn", FUNC_UNLOCK_TYPE::heroReborn, IsNeverRed, CreateRebornTab},
};

// The position counted from 1 is the value of sortIdx_. The first entry lets each hero pass, and
// the others must follow the order of the model's type.
constexpr const char* sortNameKeys[] = {
    "loc_hero_order_all", "loc_hero_type_atk", "loc_hero_type_def", "loc_hero_type_ass"};

}  // namespace

// ---- Opening and closing ----

void WindowHeroList::InitUI() {
  InitModal("ui_hero_list.ani", Size{610, 324});
  SetButtonText(ButtonAt(root, "tujian"), tr("loc_hero_collection"));
  SetButtonText(ButtonAt(root, "huoqu"), tr("loc_get_hero"));
  for (int i = 0; i < Count(tabs_); ++i) tabs_[i] = kTabs[i].create(*this);
  PrePareBtns();
  root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { OnButton(button, event); };
  callbackOnUpdate = [this](double) {
    // Deletions merely set the flag, so 20 heroes gone between two updates cost one Refresh
    // instead of 20.
    if (std::exchange(isHeroGone_, false)) Refresh();
    GetTab().OnUpdate();
  };
}

void WindowHeroList::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  // The window may have been hidden for the collection when it was last used.
  setVisible(true);
  // The search below runs over btns_, so the list must be up to date first.
  PrePareBtns();
  curPageIdx_ = 1;
  for (const auto& tab : tabs_) tab->OnOpenWindow();
  // Turns the requested type into a position. With types 1, 3 and 5 open, type 3 is at position 2.
  // A type that isn't open leaves the first tab selected.
  const auto page = std::ranges::find(btns_, ReadParam<HeroListParam>(param)->pageType);
  if (page != btns_.end()) {
    curPageIdx_ = static_cast<int>(page - btns_.begin()) + 1;
    GetTab().OnEnter();
  }
  sortIdx_ = 1;
  UpdateUI();
  root->playAnimation("Push");
  // The window is already drawn with what is known, and is drawn once more when the answer
  // arrives.
  if (IsFuncOpen(FUNC_UNLOCK_TYPE::heroBalance)) RequestHeroSymbiosisInfo(WhileOpen([this] { UpdateUI(); }));
}

void WindowHeroList::OnTouchEnded(const Touch& touch) {
  // Where the touch began decides, so a drag that starts inside and ends outside doesn't close the
  // window.
  if (CloseableMask && !RectUtils::containsPoint(ClickBoundBox, touch.startLocation)) Leave();
}

void WindowHeroList::Leave() {
  // A held tab can refuse to be left. The button that leads to recruiting and the events that
  // close the window call GoBack directly and skip this test.
  if (!GetTab().IsHeld()) GoBack();
}

// ---- What it shows ----

void WindowHeroList::UpdateUI(bool isKeepPosition) {
  UpdateFrame();
  GetTab().UpdateUI(isKeepPosition);
}

void WindowHeroList::Refresh() {
  UpdateFrame();
  GetTab().Refresh();
}

void WindowHeroList::UpdateFrame() {
  UpdateSortName();
  UpdateHeroCount();
  UpdateCollectionRedPoint();
  // Functions may have opened since the last draw. The list is rebuilt before the buttons and the
  // root's skin, which both depend on it.
  PrePareBtns();
  // Runs over as many positions as there are kinds of tab, not just the open ones, so that the
  // surplus buttons get hidden.
  for (int position = 1; position <= Count(tabs_); ++position) UpdateTabButton(position);
  root->setSkin(kTabs[GetTabType() - 1].skin);
}

void WindowHeroList::UpdateSortName() { ShowPullDownChoice(root, tr(sortNameKeys[sortIdx_ - 1])); }

void WindowHeroList::UpdateHeroCount() {
  root->At("number_label")->setString(ToText(gHeroData.heroes.size()) + "/" + ToText(gHeroData.capacity));
}

void WindowHeroList::UpdateCollectionRedPoint() {
  GetButtonMark(ButtonAt(root, "tujian"))->setVisible(IsShowCollectionRedPoint());
}

bool WindowHeroList::PassesFilter(const ConfigRow& model) const {
  // The filter's numbers are one above the model's types because 1 means no filter. A model of
  // type 2 passes at 1 and at 3.
  return sortIdx_ == 1 || model.intValue("type") + 1 == sortIdx_;
}

// ---- Tabs ----

void WindowHeroList::PrePareBtns() {
  btns_.clear();
  for (int type = 1; type <= Count(tabs_); ++type) {
    if (IsFuncOpen(kTabs[type - 1].function)) btns_.push_back(type);
  }
  // Keeps the position inside the list if it has become shorter: 5 turns into 4 when four tabs are
  // left.
  curPageIdx_ = std::min(curPageIdx_, Count(btns_));
}

void WindowHeroList::UpdateTabButton(int position) {
  const Ref<Node> tab = ButtonAt(root, "xuanze", position), face = GetButtonFace(tab);
  const bool isOffered = position <= Count(btns_), isShown = position == curPageIdx_;
  ShowButton(tab, isOffered);
  // Beyond this point position - 1 is a valid index of btns_, which it isn't for a hidden button.
  if (!isOffered) return;
  const TabKind& kind = kTabs[btns_[position - 1] - 1];
  face->setSkin(isShown ? "select" : "ordinary");
  face->playAnimation("Push", isShown ? -1 : 0, true);
  SetButtonText(tab, tr(kind.name));
  GetButtonMark(tab)->setVisible(kind.isRed());
}

// Redraws a single button when its red point may have changed, and does nothing while that tab
// isn't open.
void WindowHeroList::UpdateTabButtonOfType(int type) {
  const auto place = std::ranges::find(btns_, type);
  if (place != btns_.end()) UpdateTabButton(static_cast<int>(place - btns_.begin()) + 1);
}

void WindowHeroList::TapTab(int position, YXButtonEvent event) {
  if (position < 1 || position > Count(btns_)) return;
  switch (event) {
    case YXButtonEventTouchUpInside:
    case YXButtonEventTouchUpOutside: return UpdateTabButton(position);  // it looked pressed
    case YXButtonEventClick: break;
    default: return;
  }
  // The button of the current tab, or any button while the current tab is held, gets its normal
  // look back and nothing else happens.
  if (position == curPageIdx_ || GetTab().IsHeld()) return UpdateTabButton(position);
  curPageIdx_ = position;
  // The filter belongs to the whole window, so without this reset the new tab would start with the
  // choice made in the last one.
  sortIdx_ = 1;
  UpdateUI(true);
  GetTab().OnEnter();
}

// ---- Events and buttons ----

bool WindowHeroList::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_hero_redpoint_upgrade:
      UpdateCollectionRedPoint();
      UpdateTabButtonOfType(Hero_List_Btn_Type::HeroCompose);
      break;
    case EVENT_TYPE::e_event_type_hero_collection_upgrade_success:
    case EVENT_TYPE::e_event_type_update_hero_collection_data: UpdateCollectionRedPoint(); break;
    case EVENT_TYPE::e_event_type_update_hero_all_data: UpdateUI(true); break;
    case EVENT_TYPE::e_event_hero_delete_one_hero: isHeroGone_ = true; break;
    case EVENT_TYPE::e_event_type_return_hero_list_ui: setVisible(true); break;
    case EVENT_TYPE::e_event_type_resource_not_enough_close:
    // Returns at once, so the tabs don't receive an event that closes the window.
    case EVENT_TYPE::e_event_type_open_equip_develop: GoBack(); return true;
    default: break;
  }
  // Tabs that aren't shown get the event too and can keep their own state current.
  for (const auto& tab : tabs_) tab->OnDoEvent(event);
  return true;
}

void WindowHeroList::OnButton(const Ref<Node>& button, YXButtonEvent event) {
  const std::string& type = button->buttonType();
  // Comes before the test for a click, because TapTab also needs the touches that end without one
  // to restore the button's look.
  if (type == "xuanze") return TapTab(GetButtonNumber(*button), event);
  if (event != YXButtonEventClick) return;
  if (type == "guanbi") return Leave();
  if (type == "tujian") return OpenCollection();
  if (type == "jia") return AddHeroBagNum();
  if (type == "dropdown") return ShowSortTips();
  if (type == "huoqu") {
    GoBack();
    OpenWindow(HeroesRecruitParam{});
    return;
  }
  GetTab().OnClick(button);
}

void WindowHeroList::ShowSortTips() {
  PullDownParam menu{.file = "btn_sort_pulldown_long_popup_commander.ani",
                     .choose = WhileOpen([this](int chosen) {
                       // The chosen number is used as sortIdx_ directly, so the names below must
                       // be added in the order of sortNameKeys.
                       sortIdx_ = chosen;
                       UpdateSortName();
                       GetTab().OnFilter();
                     })};
  for (const char* key : sortNameKeys) menu.names.push_back(tr(key));
  ShowPullDown(root->At("align"), menu);
}

// The setting reads "heroes held at first|more for one purchase|its price in diamonds|heroes held at most".
void WindowHeroList::AddHeroBagNum() {
  enum Field { kFirst, kMore, kPrice, kMost, kFields };
  const auto fields = split(GetHeroCommonCfg(HeroCfg::kRoom), "|");
  // A setting with fewer than four fields makes the button do nothing, which keeps the reads below
  // within range.
  if (Count(fields) < kFields) return;
  // With "100|10|50|300", a capacity of 300 gives the warning, and 290 leads to the offer of 10
  // more places for 50 diamonds. A maximum that isn't a number counts as 0, so nothing is sold.
  if (gHeroData.capacity >= ToWholeNumber(fields[kMost]).value_or(0)) {
    return WarnKey("loc_hero_bag_max");
  }
  const auto price = static_cast<double>(ToWholeNumber(fields[kPrice]).value_or(0));
  const auto buy = [price, show = WhileOpen([this] { UpdateHeroCount(); })] {
    // Whether the price can be met is asked after the player has confirmed, since the balance may
    // have changed while the dialog was open.
    const auto payment = Cover({.diamonds = price});
    if (!payment) return;
    RequestAddHeroBag([payment, show](const Ref<Award>&) {
      // The payment is booked when the answer arrives, not when the request is sent, and the count
      // is redrawn after that.
      payment->Book();
      show();
    });
  };
  AskToConfirm(tr("loc_hero_bag_buy", {fields[kMore], fields[kPrice]}), buy);
}

void WindowHeroList::OpenCollection() {
  // The list stays visible until the answer has come and the collection is open. The event for the
  // return to the hero list makes the window visible again.
  RequestHeroCollection(WhileOpen([this] {
    OpenWindow(kCollection);
    HideContent();
  }));
}

namespace {
const RegisterWindow<WindowHeroList> kHeroList(HeroListParam::kWindow);
}
