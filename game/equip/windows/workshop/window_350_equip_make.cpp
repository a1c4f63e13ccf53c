/*
 * Keeps one page of the workshop current and passes taps, events, frames and animation ends on to
 * that page's tab, which GetTab creates from its row of kTabs when it is first needed. UpdateUI is
 * the central step: it sets the skin, builds the list with the row's sort function if there is
 * one, brings the selection into range and has the tab show the selected entry. Page, filter and
 * selection are shared by all tabs. Since GetTab follows curPageIdx_, the old tab must be stopped
 * before the page changes. List entries hold records from the time of building, so a piece's
 * present state is looked up by its id.
 */
#include "game/equip/windows/workshop/window_350_equip_make.h"

#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/controls/pull_down.h"
#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/while_shown.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_guides.h"
#include "game/equip/equip_quality.h"
#include "game/equip/windows/workshop/workshop.h"
#include "game/guide/guide.h"
#include "game/guide/jump_func.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/icons/equip_icons.h"
#include "game/icons/item_icon.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/resources.h"
#include "game/player/services.h"
#include "game/tips/equip_attr_tips.h"
#include "game/tips/equip_sort_tips.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/event.h"

namespace {

// ---- The lists, each in its own order ----

using EquipList = std::vector<EquipMakeEntry>;

// Both kinds of cost must be covered. A resource cost without an id is passed over, and one
// without a count asks for 0.
bool CanPay(const ConfigRow& equipCfg) {
  return IsEnoughItems(equipCfg.Parsed("materials", SplitItemRewards)) &&
         std::ranges::all_of(equipCfg.Parsed("res", SplitItemRewards), [](const ItemCount& cost) {
           return !cost.id ||
                  IsEnoughByResType(static_cast<int>(*cost.id), static_cast<double>(cost.count.value_or(0)));
         });
}

// What the player can make comes first.
EquipList SortMakeEquipData(int sortIdx) {
  EquipList list;
  for (const auto& row : TD.getTable("ct_hero_equipment").m_rows) {
    if (PassesEquipSort(*row, sortIdx)) list.push_back({.equipCfg = row, .isCanMake = CanPay(*row)});
  }
  // False sorts before true, hence the negated flag. If designs 2 and 3 can be paid for and 1
  // can't, the order is 2, 3, 1.
  std::ranges::stable_sort(list, {}, [](const EquipMakeEntry& entry) {
    return std::tuple(!entry.isCanMake, entry.equipCfg->intValue("id"));
  });
  return list;
}

// The base of the remake and decompose lists. A piece whose design has no row is left out, so each
// entry has both equipCfg and equipData, and the sort functions can use them unchecked.
EquipList ListOwnEquips(int sortIdx) {
  EquipList list;
  for (const auto& equip : gEquipData.equips) {
    const auto row = TD.getTable("ct_hero_equipment").row(equip->cfgId);
    if (row && PassesEquipSort(*row, sortIdx)) list.push_back({.equipCfg = row, .equipData = equip});
  }
  return list;
}

// The best first.
EquipList SortRemakeEquipData(int sortIdx) {
  EquipList list = ListOwnEquips(sortIdx);
  // Only designs with refresh set to 1 can be remade; the others must go before sorting, as the
  // list is shown as it stands.
  std::erase_if(list, [](const EquipMakeEntry& entry) { return entry.equipCfg->intValue("refresh") != 1; });
  std::ranges::stable_sort(list, {}, [](const EquipMakeEntry& entry) {
    return std::tuple(Descending(entry.equipData->score), entry.equipData->cfgId);
  });
  return list;
}

// The most dispensable first; locked pieces last.
EquipList SortDecomposeEquipData(int sortIdx) {
  EquipList list = ListOwnEquips(sortIdx);
  // The fields are compared in turn, and false comes before true. An unlocked piece with score 20
  // precedes an unlocked one with 50, and both precede a locked one with 10.
  std::ranges::stable_sort(list, {}, [](const EquipMakeEntry& entry) {
    return std::tuple(entry.equipData->lock, entry.equipData->score, entry.equipData->cfgId);
  });
  return list;
}

// ---- The tabs, in the order of their bar ----

struct TabKind {
  const char* name;
  const char* rootSkin;         // of the window; none: the tab chooses it
  const char *button, *except;  // which its panel has and lacks; none: it is only a list
  const char* barSkin;          // of the resource bar; none: diamonds and gold
  EquipList (*sort)(int sortIdx);
  std::unique_ptr<WorkshopTab> (*create)(WindowEquipMake& window, const Ref<Node>& panel);
};

// The rows must stay in the order of the Equip_Make_Page constants, because a page's row is found
// by its number alone.
const TabKind kTabs[] = {
    {"loc_hero_equipment_build", "forge", "queren", "lock", "", SortMakeEquipData, CreateMakeTab},
    {"loc_hero_equipment_reset", "", "btn", "queren", "warmerit_reset", SortRemakeEquipData, CreateRemakeTab},
    {"loc_hero_equipment_dismiss", "disintegrate", "lock", "btn", "warmerit_unpack1", SortDecomposeEquipData,
     CreateDecomposeTab},
    {"loc_hero_equipment_shop", "store", "", "", "warmerit_unpack2", nullptr, CreateShopTab},
};

constexpr int kPages = std::size(kTabs);

// Pages count from 1 and the array from 0, so page 4 is row 3. Nothing is checked here:
// OnOpenWindow replaces a page out of range before it gets this far.
const TabKind& GetKind(int page) { return kTabs[page - 1]; }

bool IsGuideRunning(int guideId) { return GetIsTriggerGuide() && GetTriggerGuideId() == guideId; }

const RegisterWindow<WindowEquipMake> kEquipMake(EquipMakeParam::kWindow);

}  // namespace

// Only the first number of the column counts; an empty column gives 0.
std::int64_t GetAdditionBag(const ConfigRow& equipCfg) {
  const auto& numbers = equipCfg.Parsed("init_addition", SplitNumberArray);
  return numbers.empty() ? 0 : static_cast<std::int64_t>(numbers.front());
}

// Compares addresses, as each page has one tab object. A tab's constructor must not call this: its
// place in the map is still empty then, and GetTab would begin to create it again.
bool WorkshopTab::IsShown() const { return &window.GetTab() == this; }

// ---- Opening and closing ----

void WindowEquipMake::InitUI() {
  InitScreen("ui_commander_equip.ani");
  root->At("mask")->setContentSize(GetScreenSize());
  // The side parts are placed from the middle, so a safe width of 1200 puts them at -600 and 600.
  // The mask above covers the whole screen instead.
  const double edge = GetSafeAreaSize().width / 2;
  root->At("left_anim")->setPositionX(-edge);
  root->At("right_anim")->setPositionX(edge);
  SetButtonText(ButtonAt(root, "back"), tr("loc_function_name_hero_equipment"));
  SetButtonText(ButtonAt(root, "gain"), tr("loc_how_to_get_hero"));
  // The callbacks read equipList_ and the selection when a cell is painted or tapped, so a change
  // to either shows only after a refresh.
  list_ = CreateList(
      PartAt(root, "slider_equip"),
      {.count = [this] { return Count(equipList_); },
       .file = "ui_package_prop_equip_2line_left.ani",
       .heights = {52},
       .columns = 2,
       .cell = "prop_equip_anim",
       .show = [this](int index, const Ref<Node>& cell) { ShowEquip(index, cell); },
       .click =
           [this](int index, const Ref<Node>& button) {
             if (button->buttonType() == "equip") SelectEquip(index);
           }});
  root->OnClick([this](const Ref<Node>& button) { OnClick(button); });
  root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string& name) {
    // The callback tells which node's animation has ended; only those of the root drive the guide
    // and the tab.
    if (node != root) return;
    if (name == "into" && curPageIdx_ == Equip_Make_Page::Make) ShowHeroEquipMakeGuide();
    if (name == "idle") {
      root->playAnimation("into", -1, true);
      GetTab().OnIdleEnd();
    }
  };
  // One callback serves all tabs, and only the current one gets the frame.
  callbackOnUpdate = [this](double) { GetTab().OnUpdate(); };
}

void WindowEquipMake::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  RequestUIParam(OnGetWindowType());
  const int page = ReadParam<EquipMakeParam>(param)->pageIdx;
  // The window can be opened again with its tabs still there. This must come before the page
  // changes, or the wrong tab would be stopped. On the first opening the map is empty, and GetTab
  // would create a tab merely to stop it.
  if (!tabs_.empty()) GetTab().Stop();
  // With four tabs, a page of 0 or 5 leads to Make.
  curPageIdx_ = page >= 1 && page <= kPages ? page : Equip_Make_Page::Make;
  sortIdx_ = 1;
  selectEquipIdx_ = 0;
  isRemakeReported_ = false;
  UpdateUI();
  root->playAnimation("into");
  // The tab enters after UpdateUI, so the list and the selection are already those of the new
  // page.
  GetTab().OnEnter();
  const auto openBar = [this] {  // it lies over this window
    OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = OnGetWindowType()});
    hasResourcesView_ = true;
    UpdateResourcesView();
  };
  // The delay lets this window finish opening before another is put above it. On the first opening
  // hasResourcesView_ is false until then, and UpdateResourcesView does nothing.
  root->scheduleOnce(openBar, 0.01, "resources_view");
}

void WindowEquipMake::OnClose() {
  GetTab().Stop();
  WindowBase::OnClose();
}

bool WindowEquipMake::OnDoEvent(const Event& event) {
  // The bar is shared with other windows, so when this one is on top again its page's look is
  // applied anew.
  if (event.GetEvent() == EVENT_TYPE::e_event_type_update_max_zorder_window &&
      gPlayerData.updateMaxZorderWindowId == OnGetWindowType()) {
    UpdateResourcesView();
  }
  GetTab().OnDoEvent(event);
  WindowBase::OnDoEvent(event);
  return true;
}

void WindowEquipMake::UpdateResourcesView() {
  using namespace ENUM_RSOURCE_PROP_TYPE;
  // The bar can be absent even after it was opened, so it is fetched and tested each time rather
  // than kept.
  const auto bar = hasResourcesView_ ? GetResourcesBar() : Ref<ResourcesBarView>();
  if (!bar) return;
  const std::string skin = GetKind(curPageIdx_).barSkin;
  if (skin.empty()) {
    bar->UpdateHudSkin({RESOURCE_PROP_TYPE_DIAMOND, RESOURCE_PROP_TYPE_GOLD}, OnGetWindowType());
  } else {
    bar->UpdateViewSkin(skin, {}, OnGetWindowType());
  }
}

// ---- The tabs ----

WorkshopTab& WindowEquipMake::GetTab() {
  // The lookup adds an empty place for a page not seen before, which is filled below. From then on
  // the tab and its state last, and coming back to the page finds them again.
  auto& tab = tabs_[curPageIdx_];
  const TabKind& kind = GetKind(curPageIdx_);
  if (!tab) {
    // A row without a button, which is the shop's, gets the list area. For the others the two
    // names together pick the panel: for Make, the one that has "queren" and lacks "lock".
    const bool isList = !*kind.button;
    tab = kind.create(*this, isList ? PartAt(root, "slider_store") : PanelAt(root, kind.button, kind.except));
  }
  return *tab;
}

// Used whenever the page, the filter or the set of pieces changes. For a mere repaint in the same
// order, UpdateTab is enough.
void WindowEquipMake::UpdateUI(std::int64_t equipId) {
  const TabKind& kind = GetKind(curPageIdx_);
  UpdateSortName();
  for (int page = 1; page <= kPages; ++page) UpdateTabButton(page);
  PartAt(root, "gain_anim")->setVisible(false);
  if (*kind.rootSkin) root->setSkin(kind.rootSkin);
  // The shop stops here: it has no equipment list, and its goods are loaded in OnEnter.
  if (!kind.sort) return;
  equipList_ = kind.sort(sortIdx_);
  // Designs have no equipData and so can't match. Without a match selectEquipIdx_ stays, which
  // selects whatever now stands at that position.
  const auto kept = std::ranges::find_if(equipList_, [&](const EquipMakeEntry& entry) {
    return entry.equipData && entry.equipData->id == equipId;
  });
  if (kept != equipList_.end()) selectEquipIdx_ = static_cast<int>(kept - equipList_.begin());
  // With 8 entries and the last one selected, index 7 becomes 6 when one is gone. An empty list
  // gives 0, for which GetSelected returns null.
  selectEquipIdx_ = std::clamp(selectEquipIdx_, 0, std::max(0, Count(equipList_) - 1));  // it may have become shorter
  UpdateEquipList();
  GetTab().UpdateEquipInfo();
  // Reported once per opening, however often the list is rebuilt; OnOpenWindow resets the flag.
  if (curPageIdx_ == Equip_Make_Page::Remake && !isRemakeReported_) {
    isRemakeReported_ = true;
    RequestUIParam(OnGetWindowType(), "Remake");
  }
}

void WindowEquipMake::UpdateTabButton(int page) {
  const Ref<Node> tab = PartAt(root, "tag_anim" + ToText(page));
  // OnClick reads the page back from this tag when the button is tapped.
  tab->At("tag_btn")->setTag(page);
  tab->setVisible(true);
  tab->setSkin(page == curPageIdx_ ? "select" : "ordinary");
  SetButtonText(tab, tr(GetKind(page).name));
  GetButtonMark(tab)->setVisible(false);
}

void WindowEquipMake::ChangeTab(int page) {
  if (page == curPageIdx_) return UpdateTabButton(page);
  // The order matters: the old tab is stopped while GetTab still returns it, and the selection is
  // reset before UpdateUI uses it. The new tab enters last, when its page is set up.
  GetTab().Stop();
  curPageIdx_ = page;
  selectEquipIdx_ = 0;
  UpdateUI();
  UpdateResourcesView();
  GetTab().OnEnter();
  // The guide's steps point at the new page's contents, so they come after OnEnter, and only while
  // the guide of the first opening is running.
  if (!IsGuideRunning(TRIGGER_GUIDE::First_Open_Hero_Equip_Make)) return;
  if (page == Equip_Make_Page::Remake) ShowHeroEquipRemakeGuide();
  if (page == Equip_Make_Page::Decompose) ShowHeroEquipDecomposeGuide();
}

// ---- The filter ----

void WindowEquipMake::UpdateSortName() { ShowPullDownChoice(root, GetEquipSortName(sortIdx_)); }

void WindowEquipMake::ChangeSort(int sortIdx) {
  if (sortIdx == sortIdx_) return;
  sortIdx_ = sortIdx;
  selectEquipIdx_ = 0;
  // The shop's goods aren't filtered, so only the label changes. The new filter takes effect when
  // another tab builds its list.
  if (curPageIdx_ == Equip_Make_Page::Shop) return UpdateSortName();
  GetTab().Stop();
  UpdateUI();
}

// ---- The list ----

void WindowEquipMake::UpdateEquipList(bool isKeepPosition) { list_->refresh(!isKeepPosition); }

// For answers to requests: if the player has changed the page since, nothing is painted, as the
// list and the panel now belong to another tab. The entries are neither sorted nor collected
// again.
void WindowEquipMake::UpdateTab(int page) {
  if (page != curPageIdx_) return;
  UpdateEquipList(true);
  GetTab().UpdateEquipInfo();
}

// Rebuilds the list. What the player has selected since his request stays selected.
void WindowEquipMake::OnEquipGone() {
  // Only these two pages list the player's own pieces; Make lists designs, and the shop has no
  // such list.
  if (curPageIdx_ != Equip_Make_Page::Remake && curPageIdx_ != Equip_Make_Page::Decompose) return;
  const Ref<HeroEquipRecord> selected = GetSelectedEquip();
  // If the selected piece itself is gone, the tab must stop working on it, and the selection falls
  // to its old position. Otherwise the piece is found again by id: selected at 5, it moves to 4
  // when the one at 2 goes.
  if (!selected) GetTab().Stop();
  UpdateUI(selected ? selected->id : 0);
}

// The pointer leads into equipList_ and is good only until UpdateUI builds the list anew.
const EquipMakeEntry* WindowEquipMake::GetSelected() const {
  return selectEquipIdx_ < Count(equipList_) ? &equipList_[selectEquipIdx_] : nullptr;
}

// Asks for the piece by id because the entry's record dates from the building of the list. The
// result is also empty for a design and for an empty list, so callers must test it.
Ref<HeroEquipRecord> WindowEquipMake::GetSelectedEquip() const {
  const EquipMakeEntry* entry = GetSelected();
  return entry && entry->equipData ? GetEquipDataById(entry->equipData->id) : Ref<HeroEquipRecord>();
}

void WindowEquipMake::ShowEquip(int index, const Ref<Node>& cell) const {
  const auto& [equipCfg, equipData, isCanMake] = equipList_[index];
  EquipIconParam icon{.equipModelId = equipCfg->intValue("id")};
  // A piece that has gone since the list was made is drawn as its bare design until the list is
  // rebuilt.
  if (const auto equip = equipData ? GetEquipDataById(equipData->id) : Ref<HeroEquipRecord>()) {
    icon = DescribeEquip(*equip);
    icon.heroId = equip->heroId;
  }
  // Set after the piece's description, which replaces the whole icon and would wipe out these
  // fields.
  icon.skinName = index == selectEquipIdx_ ? "select" : "ordinary";
  if (equipCfg->intValue("advanced") == 1) icon.qualityIcon = "ui_package/pack_dikuang_equip_rare.png";
  // The mark is only about the materials: resources can be bought at once.
  icon.isCanMake = !equipData && IsEnoughItems(equipCfg->Parsed("materials", SplitItemRewards));
  ShowEquipIcon(cell, icon);
}

void WindowEquipMake::SelectEquip(int index) {
  if (index == selectEquipIdx_) return;
  selectEquipIdx_ = index;
  // The repaint moves the "select" skin to the new cell; the scroll position is kept, so the list
  // doesn't jump under the player's finger.
  UpdateEquipList(true);
  // The selection has already changed here, so a tab's Stop can't learn from GetSelected which
  // entry was left. It must still run before UpdateEquipInfo, so that nothing begun for the old
  // entry goes on with the new one.
  GetTab().Stop();
  GetTab().UpdateEquipInfo();
}

// ---- What several tabs show ----

void WindowEquipMake::ShowEmpty(const std::string& text) {
  // UpdateUI undoes this: it hides gain_anim and sets the page's skin again, except on Remake,
  // whose tab has to set the skin itself.
  root->setSkin("empty");
  PartAt(root, "empty_label")->setString(text);
  PartAt(root, "gain_anim")->setVisible(true);
}

void WindowEquipMake::UpdateEquipBaseInfo(const Ref<Node>& info) const {
  const EquipMakeEntry* entry = GetSelected();
  if (!entry) return;
  const int type = entry->equipCfg->int32Value("type");
  UpdateEquipTypeSkin(info->At("type_anim"), type);
  info->At("type_label")
      ->setString(tr("loc_hero_equipment_type_show", {tr("loc_hero_equipment_type_" + ToText(type))}));
  info->At("addition_label")->setString(tr("loc_hero_equipment_addition"));
}

// Looks in the current tab's panel, so a tab may show materials only while it is the one shown.
Ref<Node> WindowEquipMake::GetMaterialIcon(int number) { return FaceAt(GetTab().panel, "item", number); }

Ref<Node> WindowEquipMake::ShowMaterials(const std::vector<ItemCount>& materials, bool isCounted) {
  materials_.clear();
  for (const ItemCount& material : materials) {
    // Entries without an id get no icon. Icons are numbered by the place in materials_, so the two
    // stay in step and icon 2 is materials_[1] even if an entry before it was skipped.
    if (!material.id) continue;
    materials_.push_back({.rewardId = *material.id, .rewardCount = material.count.value_or(0)});
    // Taken after the insertion, since adding to the vector can move its elements. It is not used
    // beyond this round.
    const RewardEntry& shown = materials_.back();
    UpdateItemIcon(
        GetMaterialIcon(Count(materials_)),
        {.row = GetItemById(shown.rewardId),
         .count = isCounted ? shown.rewardCount : std::nullopt,
         .countIsRed = !isCounted && GetItemNum(shown.rewardId) < *shown.rewardCount},
        false, "reward");
  }
  // The skin is named after the number shown, from "prop0" for none. The area is reached through
  // the first icon, which must therefore exist even when nothing is listed.
  const Ref<Node> area = GetMaterialIcon(1)->getParent();
  area->setSkin("prop" + ToText(materials_.size()));
  return area;
}

void WindowEquipMake::ShowMaterialTips(int number) {
  // Numbers start at 1; anything outside the materials on display is ignored rather than used as
  // an index.
  if (number < 1 || number > Count(materials_)) return;
  ShowRewardItemView(GetMaterialIcon(number), materials_[number - 1]);
}

void WindowEquipMake::ShowAdditions(const Ref<Node>& info, const HeroEquipRecord& equip, int firstTag,
                                    const std::optional<std::vector<std::int64_t>>& known) const {
  NumberButtons(info, "add");
  ShowEquipAdditions(info, equip, known);
  for (int position = 1; position <= kEquipAdditions; ++position) {
    // With kRemakeTags as firstTag, row 2 gets 102; with 0 it gets 2. A row without an addition
    // gets 0.
    ButtonAt(info, "add", position)->setTag(GetEquipAddition(equip, position) ? firstTag + position : 0);
  }
}

void WindowEquipMake::ShowEquipAdditionAttrTips(const Ref<Node>& button) const {
  Ref<HeroEquipRecord> equip = GetSelectedEquip();
  int position = button->getTag();
  // A tag of 102 means addition 2 of the remake record, while a tag of 2 is the piece's own. This
  // works only as long as a piece has no more than kRemakeTags additions.
  if (equip && position > kRemakeTags) {
    equip = GetEquipRemakeRecord(equip->id);
    position -= kRemakeTags;
  }
  // Tested after the exchange, because the remake record can be missing although the piece exists.
  if (!equip) return;
  ::ShowEquipAdditionAttrTips(
      {.parent = button, .additionCfg = GetEquipAddition(*equip, position), .offsetPos = {-3, 20}});
}

// All that a piece of this design can have from the beginning.
void WindowEquipMake::ShowEquipTotalAdditionAttrTips(const Ref<Node>& button) const {
  const EquipMakeEntry* entry = GetSelected();
  if (!entry) return;
  ::ShowEquipTotalAdditionAttrTips(
      {.parent = button,
       .additionBagId = GetAdditionBag(*entry->equipCfg),
       .title = tr("loc_hero_equipment_addition_list"),
       .offsetPos = {12, 21}});
}

// ---- Taps ----

void WindowEquipMake::LockEquip() {
  const Ref<HeroEquipRecord> equip = GetSelectedEquip();
  if (!equip) return;
  // Asks for the opposite of the present lock. The answer works on the window it is handed, not on
  // this one, and repaints only the Decompose panel. The list isn't sorted again, so the piece
  // keeps its place.
  RequestEquipLock(equip->id, !equip->lock, WhileShown(this, [](WindowEquipMake& shown, const auto&) {
                     if (shown.curPageIdx_ == Equip_Make_Page::Decompose) shown.GetTab().UpdateEquipInfo();
                   }));
}

// Names the window knows are handled first, so a tab never receives a tap on them. A new button in
// a tab needs a name that isn't used here.
void WindowEquipMake::OnClick(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  if (type == "back") {
    // The tab stops before the window is left, and the guide goes on afterwards, over what lies
    // beneath.
    GetTab().Stop();
    GoBack();
    if (IsGuideRunning(TRIGGER_GUIDE::First_Make_Hero_Equip)) ShowHeroEquipUpgradeGuide2();
    return;
  }
  if (type == "yeqian") return ChangeTab(button->getTag());
  if (type == "dropdown") {
    // The choice comes later, through a callback that counts only while this window is open.
    return ShowEquipSortTips(PartAt(root, "align"), WhileOpen([this](int sort) { ChangeSort(sort); }));
  }
  if (type == "item") return ShowMaterialTips(GetButtonNumber(*button));
  if (type == "fujia") return ShowEquipTotalAdditionAttrTips(button);
  if (type == "lock") return LockEquip();
  if (type == "add") return ShowEquipAdditionAttrTips(button);
  if (type == "gain") {
    OpenSourceJumpView(SourceCfgType::item, kEquipParts);
  } else {
    GetTab().OnClick(button);
  }
}
