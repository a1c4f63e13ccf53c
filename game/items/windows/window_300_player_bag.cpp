/*
 * Shows the player's bag as tabs, a grid of entries and a detail panel for the selected one, where
 * it can be used, locked or shared. bag_ is a snapshot of one tab's kind: PrepareData takes it,
 * and UpdatePage draws tabs, grid and panel from it. PrepareBtns runs before both when the set of
 * tabs may have changed, because the tab's index decides which kind is read. The chosen count
 * falls back to 1 when another entry is selected. Marks are cleared as their tab is left, and the
 * server hears of them once, on closing.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/edit_box.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/while_shown.h"
#include "game/equip/data_equip.h"
#include "game/icons/equip_icons.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/icons/quality.h"
#include "game/icons/reward_box.h"
#include "game/items/bag.h"
#include "game/items/item_messages.h"
#include "game/items/windows/bag_equip_panel.h"
#include "game/items/windows/bag_item_use.h"
#include "game/player/func_unlock.h"
#include "game/tips/equip_tips.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// The tab buttons of the layout. PrepareBtns lists at most this many kinds; a sixth one would get
// no button.
constexpr int kTabButtons = 5;
// Indexed by the value of a Bag_Type, not by the place of a tab, so the order here has to follow
// that enum.
constexpr const char* kNameKeys[] = {
    "",
    "loc_bag_lable_res",
    "loc_bag_lable_speedup",
    "loc_bag_lable_commander",
    "loc_bag_lable_others",
    "loc_function_name_hero_equipment"};

// How an item is used, as the detail panel shows it.
std::string GetPanelSkin(const ConfigRow& item) {
  enum ButtonStatus { kUnusable = 0, kSeveral = 1 };
  const auto status = item.intValue("button_status"), effect = item.intValue("item_effect");
  // The status is asked before the effect. A random box with status 1 gets "batch_use_des", while
  // the same box with status 2 gets "box".
  if (status == kUnusable) return "not_used";
  if (status == kSeveral) return effect == ItemUseType::kRandomBox ? "batch_use_des" : "batch_use";
  return effect == ItemUseType::kChoiceBox || effect == ItemUseType::kRandomBox ? "box" : "single_use";
}

// A match needs the same sort of record on both sides. An empty entry matches nothing, not even
// another empty one, so PrepareData treats it as a selection that is gone.
bool IsSameEntry(const BagEntry& a, const BagEntry& b) {
  if (a.item && b.item) return a.item->itemId == b.item->itemId;
  if (a.corpsItem && b.corpsItem) return a.corpsItem->id == b.corpsItem->id;
  return a.equip && b.equip && a.equip->id == b.equip->id;
}

class WindowPlayerBag : public WindowBase {
 public:
  // The lists fetch their data through these callbacks while they draw, so after a change of bag_
  // or boxRewardList_ the list in question needs a refresh().
  void InitUI() override {
    InitModal("player_bag_ui.ani");
    panel_ = root->At("info_anim");
    bagList_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(GetEntries()); },
         .file = "ui_package_prop_line.ani",
         .heights = {60},
         .columns = 4,
         .cell = "item",
         .show = [this](int i, const Ref<Node>& cell) { ShowCell(i, cell); }});
    bagList_->setCullingMargin({.left = 10, .right = 10, .below = 3, .above = 5});
    boxList_ = CreateList(
        panel_->At("slider_reward"),
        {.count = [this] { return Count(boxRewardList_); },
         .file = "prop_hero_1_4line_left.ani",
         .heights = {48},
         .columns = 4,
         .cell = "item",
         .show = [this](int i, const Ref<Node>& cell) { ShowRewardBoxEntry(cell, boxRewardList_[i]); },
         .click = [this](int i, const Ref<Node>& button) { ShowBoxTip(boxRewardList_[i], button); }});
    CreateCountBox();
    // Tabs get every event, because TapTab also has to put their look right after a touch that
    // didn't end in a click. The other buttons need the click alone.
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      if (button->buttonType() == "tab") {
        TapTab(GetButtonNumber(*button) - 1, event);
      } else if (event == YXButtonEventClick) {
        OnButton(button);
      }
    };
    callbackOnUpdate = [this](double) { giftEndTimeLabels_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    clearTabFlags_.clear();
    root->playAnimation("idle");
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_items_updated) UpdateCurSelectItem();
    return true;
  }

  void GoBack() override {
    const auto self = Self();  // closing lets go of the window
    WindowBase::GoBack();
    // SelectTab has done this for the tabs that were left earlier; the one still on show is left
    // now.
    ClearTabFlags();
    if (clearTabFlags_.empty()) return;
    // The request takes its own copy of the kinds, so the set can be emptied below without waiting
    // for the answer.
    SendRequestQuietly(ClearItemFlagsRequest{{clearTabFlags_.begin(), clearTabFlags_.end()}}, [] {
      PostEvent(EVENT_TYPE::e_event_type_items_updated);
    });
    clearTabFlags_.clear();
  }

 private:
  // It lies over the label of the count, which stays hidden.
  void CreateCountBox() {
    const Ref<Node> label = panel_->At("num_label");
    label->setVisible(false);
    countArea_ = Node::create();
    countArea_->setContentSize({50, 30});
    countArea_->setAnchorPoint(label->getAnchorPoint());
    countArea_->setPosition(label->getPosition());
    label->getParent()->addChild(countArea_);
    countBox_ = CreateEditBox(
        *this, countArea_, label,
        {.keyboard = kNumberKeyboard,
         .changed = [this] { TakeTypedNum(); },
         .returned = [this] { ChooseNum(useItemNum_); }});
    countBox_->setHAlignment(1);
  }

  void OnButton(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "guanbi") GoBack();
    if (type == "add") ChooseNum(useItemNum_ + 1);
    if (type == "reduce") ChooseNum(useItemNum_ - 1);
    if (type == "max") ChooseNum(-1);
    if (type == "confirm") UseItem();
    // What follows acts on a piece of equipment. With nothing selected GetEntry() is empty, and
    // equip is null then too.
    const Ref<HeroEquipRecord> equip = GetEntry().equip;
    if (!equip) return;
    if (type == "lock") {
      // The lock isn't switched on screen right away: UpdateUI reads the bag anew once the request
      // is answered.
      RequestEquipLock(equip->id, !equip->lock, WhileShown(this, [](auto& window, const auto&) { window.UpdateUI(); }));
    }
    if (type == "fenxiang") ShowEquipShareTips({.parent = button, .equipId = equip->id, .offsetPos = {8, -8}});
  }

  // ---- What is listed, and what is chosen of it ----

  int GetTabType() const { return btns_.at(curTabIndex_); }
  const std::vector<BagEntry>& GetEntries() const { return bag_.entries; }
  // The selected entry; without a row when there is none.
  BagEntry GetEntry() const { return curItemIndex_ < Count(GetEntries()) ? GetEntries()[curItemIndex_] : BagEntry(); }

  // Without hero equipment there are four tabs and the highest index is 3; with it there are five
  // and the highest is 4. The limit at the end keeps GetTabType() in range, whose at() would throw
  // otherwise.
  void PrepareBtns() {
    btns_ = {Bag_Type::Resources, Bag_Type::AddSpeed, Bag_Type::Hero};
    if (IsFuncOpen(FUNC_UNLOCK_TYPE::heroEquip)) btns_.push_back(Bag_Type::Equip);
    btns_.push_back(Bag_Type::Other);
    curTabIndex_ = std::min(curTabIndex_, Count(btns_) - 1);
  }

  // The selection stays on its entry, whatever is added or removed before it. Once that entry is gone, the next one is
  // selected.
  void PrepareData() {
    // Copied before bag_ is replaced, because the old index may point at another entry, or past
    // the end, in the new list.
    const BagEntry chosen = GetEntry();
    bag_ = PrepareBagData(GetTabType());
    const std::vector<BagEntry>& entries = GetEntries();
    const auto found = std::ranges::find_if(entries, [&](const auto& entry) { return IsSameEntry(entry, chosen); });
    if (found != entries.end()) {
      curItemIndex_ = static_cast<int>(found - entries.begin());
    } else {
      // If the last of 8 entries was selected and is gone, index 7 becomes 6. For an empty list
      // the inner max makes the upper bound 0 instead of -1, since clamp needs bounds in order.
      curItemIndex_ = std::clamp(curItemIndex_, 0, std::max(Count(entries) - 1, 0));
      useItemNum_ = 1;
    }
  }

  void UpdateUI() {
    PrepareBtns();
    PrepareData();
    UpdatePage();
  }

  // The bag has changed. A chosen count that was the whole stock follows what is left of it.
  void UpdateCurSelectItem() {
    // The entry comes from the old snapshot, but its stock is read as it is now. With 10 of 10
    // chosen and 4 left, the count is set to the most that can be used; with 3 chosen and 7 left,
    // it stays 3.
    const std::int64_t remaining = GetItemNum(GetEntry().GetItemId());
    PrepareBtns();
    PrepareData();
    if (remaining == 0) {
      useItemNum_ = 1;
    } else if (useItemNum_ >= remaining) {
      // This has to come after PrepareData, because the limit is worked out for the entry in the
      // new snapshot.
      useItemNum_ = GetMaxUsableNum();
    }
    UpdatePage();
  }

  void UpdatePage() {
    root->At("title/title_label")->setString(tr(kNameKeys[GetTabType()]));
    for (int i = 0; i < kTabButtons; ++i) UpdateTabButton(i);
    // All items share one description label. A countdown left over from a gift would go on writing
    // its text over the item selected next, so ShowGiftTime registers it afresh when needed.
    giftEndTimeLabels_.Clear();
    bagList_->refresh();
    const BagEntry entry = GetEntry();
    panel_->setVisible(static_cast<bool>(entry.row));
    const Ref<Node> empty = root->At("empty_label");
    empty->setVisible(!entry.row);
    empty->setString(tr(GetTabType() == Bag_Type::Equip ? "loc_hero_equipment_bag_empty" : "loc_bag_noting"));
    UpdateInfoPanel();
  }

  // ---- Tabs ----

  void UpdateTabButton(int index) {
    const bool isUsed = index < Count(btns_), isShown = index == curTabIndex_;
    const Ref<Node> tab = ButtonAt(root, "tab", index + 1), face = GetButtonFace(tab);
    ShowButton(tab, isUsed);
    // btns_ has no kind for this button, so the lines below would read past its end.
    if (!isUsed) return;
    const int newCount = bag_.itemNewCount[btns_[index]];
    face->setSkin(isShown ? "select" : "ordinary");
    ShowPressed(face, isShown);
    SetButtonText(tab, tr(kNameKeys[btns_[index]]));
    GetButtonMark(tab)->setVisible(newCount > 0);
    GetButtonMark(tab)->At("num")->setString(ToText(newCount));
  }

  static void ShowPressed(const Ref<Node>& button, bool isPressed) {
    button->playAnimation("Push", isPressed ? -1 : 0, true);
  }

  void TapTab(int index, YXButtonEvent event) {
    // The index comes from the number on the button and has to be checked before it is used on
    // btns_.
    if (index < 0 || index >= Count(btns_)) return;
    if (event == YXButtonEventTouchUpInside || event == YXButtonEventTouchUpOutside) {
      UpdateTabButton(index);  // the touch has changed its look
    } else if (event == YXButtonEventClick) {
      SelectTab(index);
    }
  }

  void SelectTab(int index) {
    if (index == curTabIndex_) return UpdateTabButton(index);
    // This must precede the change of the index: it takes the kind from GetTabType() and the
    // entries from bag_, and both still describe the tab that is being left.
    ClearTabFlags();
    curTabIndex_ = index;
    PrepareData();
    // PrepareData may have kept the old index, which meant a place in the other tab, so the
    // selection is set to the first entry explicitly.
    SelectItem(0);
    bagList_->jumpToRow(0);
  }

  // The marks of a tab stay until the player leaves it.
  void ClearTabFlags() {
    bool isChanged = false;
    // The exchange reads a mark and clears it in one step. Because |= doesn't stop at the first
    // hit, as || would, the marks after it are cleared as well.
    for (const BagEntry& entry : bag_.entries) isChanged |= std::exchange(entry.Status(), 0) != 0;
    // A tab without marks stays out of the set, so that closing the window sends no request when
    // there is nothing to tell.
    if (isChanged) clearTabFlags_.insert(GetTabType());
  }

  // ---- The grid ----

  void SelectItem(int index) {
    curItemIndex_ = index;
    useItemNum_ = 1;
    UpdatePage();
  }

  void ShowCell(int index, const Ref<Node>& cell) {
    const BagEntry& entry = GetEntries()[index];
    const bool isChosen = index == curItemIndex_;
    // Equipment has a layout of its own, in which the selected cell is shown by a skin; in the
    // other one it is shown as a pressed button.
    cell->changeFile(entry.equip ? "ui_package_prop_equip.ani" : "ui_package_prop.ani");
    if (entry.equip) {
      ShowBagEquipIcon(cell, entry, isChosen ? "select" : "ordinary");
    } else {
      UpdateItemIcon(cell, {.row = entry.row, .count = entry.GetCount(), .status = entry.Status()}, true);
      ShowPressed(cell, isChosen);
    }
    // The index is captured instead of the entry, because the reference above ends with this call
    // and bag_ may be replaced before the tap.
    cell->callbackButton = [this, index](const Ref<Node>&, YXButtonEvent event) {
      if (event == YXButtonEventClick) SelectItem(index);
      if (event == YXButtonEventTouchUpOutside) bagList_->refresh();  // the touch has changed its look
    };
  }

  // ---- The detail panel ----

  void UpdateInfoPanel() {
    const BagEntry entry = GetEntry();
    if (!entry.row) return;
    if (entry.equip) {
      panel_->setSkin("equip");
      ShowBagEquip(panel_, entry, [this] { GoBack(); });
    } else {
      ShowItem(entry);
    }
    countArea_->setVisible(ButtonAt(panel_, "add")->IsShown());  // no skin of the panel knows it
  }

  void ShowItem(const BagEntry& entry) {
    const ConfigRow& row = *entry.row;
    const std::int64_t itemId = entry.GetItemId();
    const std::string skin = GetPanelSkin(row);
    // The name of the skin also decides below whether the contents of a box are listed and whether
    // the count controls are filled.
    panel_->setSkin(skin);
    UpdateItemIcon(panel_->At("prop_anim"), {.row = entry.row, .count = entry.GetCount()});
    const Ref<Node> name = panel_->At("name_label"), desc = panel_->At("desc_label");
    name->setString(Local::GetItemName(itemId));
    name->setTextColor(GetNewItemQualityColorValue(row.int32Value("item_quality")));
    desc->setString(Local::GetItemDesc(itemId));
    // Replaces the plain description set just above with one that contains the diamonds and the
    // time left.
    if (entry.corpsItem) ShowGiftTime(desc, *entry.corpsItem, row);
    panel_->At("number_label")
        ->setString(tr("loc_bag_owned", {GlobleFunc.FormatThousand(static_cast<double>(entry.GetCount()))}));

    if (skin == "box" || skin == "batch_use_des") {
      panel_->At("box_label")->setString(Local::GetItemDesc(itemId));
      boxRewardList_ = GetRewardBoxCfg(row.int32Value("item_effect"), row.intValue("item_para1"));
      boxList_->setContentSize(panel_->At("slider_reward")->getContentSize());
      boxList_->refresh(true);
    }
    if (skin != "not_used") ShowUseItemNum();
  }

  void ShowGiftTime(const Ref<Node>& label, const CorpsItemRecord& gift, const ConfigRow& row) {
    // The ids and numbers are copied into the function, because the countdown calls it long after
    // the references passed here have ended.
    const auto text = [itemId = gift.itemId, giftDiamond = row.intValue("item_para1")](std::int64_t seconds) {
      return Local::GetItemDesc(itemId, {giftDiamond, timeutils::FormatTimePeriod(seconds).text});
    };
    // The record has milliseconds, the clock here has seconds: an expireTime of 90,500 becomes 90,
    // and at server second 60 the label shows 30 seconds.
    const std::int64_t endTime = gift.expireTime / 1000;
    label->setString(text(std::max<std::int64_t>(endTime - ServerSeconds(), 0)));
    // When the time is up, the whole bag is read again, since the gift may no longer be in it.
    giftEndTimeLabels_.Set(
        label, {.endTime = endTime, .text = text, .ended = [this] { UpdateUI(); }, .showsZero = true});
  }

  // ---- What is in a box ----

  static void ShowBoxTip(const RewardBoxEntry& entry, const Ref<Node>& button) {
    if (entry.hero) {
      ShowHeroTips(button, entry.hero->heroModelId.value_or(0));
    } else {
      ShowRewardItemView(button, *entry.reward);
    }
  }

  // ---- How many are used ----

  std::int64_t GetMaxUsableNum() const { return ::GetMaxUsableNum(GetEntry()); }

  void ShowUseItemNum() {
    SetButtonText(ButtonAt(panel_, "max"), tr("loc_bag_max"));
    SetButtonText(ButtonAt(panel_, "confirm"), tr("loc_bag_use"));
    // These looks mirror the limits, and ChooseNum enforces them, so a tap on a grey button leaves
    // the count within its range.
    SetButtonLook(ButtonAt(panel_, "reduce"), useItemNum_ > 1 ? "reduce_blue1" : "reduce_grey1");
    SetButtonLook(ButtonAt(panel_, "add"), useItemNum_ < GetMaxUsableNum() ? "plus_blue1" : "plus_grey1");
    countBox_->setText(ToText(useItemNum_));
  }

  // -1 asks for as many as can be used at once.
  void ChooseNum(std::int64_t num) {
    // The upper limit is applied before the test for zero. With 5 usable, 8 becomes 5, and 0 is
    // ignored, so the old count stays. With none usable, -1 becomes 0 and is ignored too.
    const std::int64_t most = GetMaxUsableNum();
    if (num == -1 || num > most) num = most;
    if (num <= 0) return;
    useItemNum_ = num;
    UpdateInfoPanel();
  }

  void TakeTypedNum() {
    // A text that is no number counts as 1, and 3.7 becomes 3. The limits are applied while the
    // value is still a double, because one too large for the integer type can't be converted.
    const double typed = std::floor(ToNumber(countBox_->getText()).value_or(1));
    useItemNum_ = static_cast<std::int64_t>(std::clamp(typed, 1.0, static_cast<double>(GetMaxUsableNum())));
  }

  void UseItem() {
    const BagEntry entry = GetEntry();
    if (!entry.row || entry.equip) return;
    // Both callbacks are tied to the open window, as they may come after the player has closed it.
    // The first just stores the number and redraws nothing.
    UseBagItem({.entry = entry,
                .useItemNum = useItemNum_,
                .chooseNum = WhileOpen([this](std::int64_t num) { useItemNum_ = num; }),
                .closeBag = WhileOpen([this] { GoBack(); })});
  }

  Ref<Node> panel_, countArea_;
  Ref<GUIScrollSlider> bagList_, boxList_;
  Ref<EditBox> countBox_;
  int curTabIndex_ = 0, curItemIndex_ = 0;
  std::int64_t useItemNum_ = 1;
  // It holds one kind from the start, so that GetTabType() has something to return before the
  // first PrepareBtns.
  std::vector<int> btns_ = {Bag_Type::Resources};  // the tabs' kinds, as they stand beside each other
  BagContents bag_;
  // Of the box that was shown last; selecting an item that is no box leaves it filled.
  std::vector<RewardBoxEntry> boxRewardList_;
  std::set<int> clearTabFlags_;  // the kinds whose marks were cleared since the opening
  CountdownLabels giftEndTimeLabels_;
};

const RegisterWindow<WindowPlayerBag> kPlayerBag(300);

}  // namespace
