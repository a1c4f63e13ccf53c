/*
 * Shows the entries of a choice box as a grid of toggles with a box counter, and hands the picks
 * back through the callback in the window's parameter. InitUI has to run first, since opening ends
 * in ShowChoice, which refreshes list_. OnOpenWindow then fills entries_ and wanted_, and a click
 * in the grid goes through Choose, which edits chosen_ and repaints. Confirm acts only on a
 * complete choice and passes positions from 1, while chosen_ holds indices from 0.
 */
#include "game/items/windows/window_933_box_select_window.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/icons/reward_box.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowBoxSelect : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_box_select.ani", Size{366, 248});
    SetButtonText(ButtonAt(root, "zuida"), tr("loc_bag_max"));
    SetButtonText(ButtonAt(root, "shiyong"), tr("loc_bag_use"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(entries_); },
         .file = "prop_hero_1_4line_left.ani",
         .heights = {48},
         .columns = 4,
         .cell = "item",
         .show = [this](int i, const Ref<Node>& cell) { ShowEntry(i, cell); },
         .click = [this](int i, const Ref<Node>&) { Choose(i); }});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "jian") SetNum(useNum_ - 1);
      if (type == "jia") SetNum(useNum_ + 1);
      if (type == "zuida") SetNum(GetMaxUsableNum(param_.itemdata));
      if (type == "shiyong") Confirm();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<ChoiceBoxParam>(param);
    // Old indices could point past the entries of the box that is opened now.
    chosen_.clear();
    entries_.clear();
    if (const auto& box = param_.itemdata.row) {
      entries_ = GetRewardBoxCfg(ItemUseType::kChoiceBox, box->intValue("item_para1"));
    }
    // The highest maxNum of the entries sets the number of picks, at least 1 and at most the
    // number of entries. Entries with maxNum 1, 3 and 1 give 3; with a maxNum of 5, three entries
    // still give 3. A box without entries ends at 0, which IsComplete never accepts.
    wanted_ = 1;
    for (const RewardBoxEntry& entry : entries_) wanted_ = std::max(wanted_, static_cast<int>(entry.maxNum));
    wanted_ = std::min(wanted_, Count(entries_));
    root->At("title/title_label")->setString(Local::GetItemName(param_.itemdata.GetItemId()));
    SetNum(1);
    ShowChoice();
  }

 private:
  bool IsChosen(int index) const { return Holds(chosen_, index); }
  bool IsComplete() const { return wanted_ > 0 && Count(chosen_) == wanted_; }

  void ShowEntry(int index, const Ref<Node>& cell) {
    const RewardBoxEntry& entry = entries_[index];
    ShowRewardBoxEntry(cell, entry);
    if (!IsChosen(index)) return;
    if (entry.hero) {
      cell->At("item_hero")->setSkin("ordinary_select");
    } else {
      cell->At("item_prop")->setSkin("effects");
    }
  }

  void ShowChoice() {
    root->At("count_label")->setString(ToText(Count(chosen_)) + "/" + ToText(wanted_));
    // Only the look changes here; Confirm checks for completeness itself.
    SetButtonLook(ButtonAt(root, "shiyong"), IsComplete() ? "blue_xc1" : "grey_xc1");
    list_->refresh();
  }

  // Choosing one more than a box gives replaces the one chosen first.
  void Choose(int index) {
    if (IsChosen(index)) {
      std::erase(chosen_, index);
    } else {
      // The front of chosen_ is the oldest pick. With two wanted and 0, 3 chosen, picking 5 leaves
      // 3, 5.
      if (IsComplete()) chosen_.erase(chosen_.begin());
      chosen_.push_back(index);
    }
    ShowChoice();
  }

  void SetNum(std::int64_t num) {
    useNum_ = std::clamp<std::int64_t>(num, 1, GetMaxUsableNum(param_.itemdata));
    root->At("num_label")->setString(ToText(useNum_));
  }

  void Confirm() {
    if (!IsComplete()) return;
    std::vector<int> itemIndexList;
    for (const int index : chosen_) itemIndexList.push_back(index + 1);
    // The closure holds copies and not the window itself, so it needs no member once the window
    // closes.
    CloseAfter([callback = param_.suretCallBack, itemIndexList, useNum = useNum_] {
      if (callback) callback(itemIndexList, useNum);
    });
  }

  ChoiceBoxParam param_;
  std::vector<RewardBoxEntry> entries_;
  std::vector<int> chosen_;  // places among the entries, in the order of choosing
  int wanted_ = 0;           // entries that the player takes out of a box
  std::int64_t useNum_ = 1;  // boxes
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowBoxSelect> kBoxSelect(ChoiceBoxParam::kWindow);

}  // namespace
