/*
 * Fills a pop-up with a scrolling grid of choices without holding the choice itself: whether a
 * cell is chosen, what a click changes and what confirming does are left to the functions given to
 * Install. Install builds the window's fixed parts and the list, so it has to run before Show,
 * which supplies the entries and fits the list to them. Touches on a cell end in OnCell, where a
 * timer tells a hold from a click.
 */
#include "game/activity/windows/choice_grid.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/panels/reward_choice.h"

namespace {

constexpr int kInRow = 5;
constexpr double kRowHeight = 54;
constexpr auto kHold = "hold";

}  // namespace

void ChoiceGrid::Install(WindowBase& window, ChoiceGridParam param) {
  param_ = std::move(param);
  window.InitPopup("confirm_window_reward_select_1.ani");
  window.SetNeedMask(true);
  root_ = window.root;
  root_->setSkin("button2");
  root_->At("title/title_label")->setString(tr(param_.titleKey));
  root_->At("tips_label")->setString(tr("loc_choose_reward_tips"));
  root_->At("number_label")->setString("");
  SetButtonText(ButtonAt(root_, "confirm"), tr("loc_button_confirm"));
  SetButtonText(ButtonAt(root_, "quxiao"), tr("loc_pop_button_cancel"));
  root_->OnClick([this, &window](const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "quxiao" || type == "guanbi") window.GoBack();
    if (type == "confirm") param_.confirm();
  });
  area_ = root_->At("slider");
  list_ = CreateList(
      area_,
      {.count = [this] { return Count(entries_); },
       .file = "package_prop_1_6line_center_free_select.ani",
       .heights = {kRowHeight},
       .columns = kInRow,
       .cell = "item",
       .show = [this](int index, const Ref<Node>& cell) { ShowCell(index, cell); }});
}

void ChoiceGrid::Show(std::vector<RewardChoiceEntry> entries, int maxNum) {
  entries_ = std::move(entries);
  root_->At("desc_label")->setString(tr("loc_choose_reward_content", {maxNum}));
  // A single row stands in the middle.
  const Size room = area_->getContentSize();
  // Up to five entries make a single row, which can't scroll. In an area 162 high it would sit at
  // (162 - 54) / 2 = 54.
  const bool isSingle = Count(entries_) <= kInRow;
  list_->setContentSize({room.width, isSingle ? kRowHeight : room.height});
  list_->setPosition(0, isSingle ? (room.height - kRowHeight) / 2 : 0);
  list_->setScrollEnabled(!isSingle);
  list_->refresh();
}

void ChoiceGrid::ShowCell(int index, const Ref<Node>& cell) {
  // The row's animation is named after the number of cells, at most five: three entries play "3",
  // eight play "5".
  cell->getParent()->playLoop(ToText(std::min(Count(entries_), kInRow)));
  ShowRewardChoice(cell, entries_[index], param_.isChosen(index), param_.heroSkin);
  cell->callbackButton = [this, index](const Ref<Node>& button, YXButtonEvent event) { OnCell(index, button, event); };
}

void ChoiceGrid::OnCell(int index, const Ref<Node>& cell, YXButtonEvent event) {
  constexpr double kHoldTime = 0.6;
  // A cell may outlast its entry when Show brings a shorter list.
  if (index >= Count(entries_)) return;
  switch (event) {
    case YXButtonEventClick:
      param_.click(index);
      list_->refresh();
      break;
    case YXButtonEventTouchDown:
      if (std::exchange(isPressed_, true)) return;
      // The timer holds its own copy of the entry, so the tip describes what was pressed even if
      // entries_ is replaced meanwhile. Releasing within 0.6 seconds cancels it.
      area_->scheduleOnce(
          [this, cell, entry = entries_[index]] {
            if (std::exchange(isPressed_, false)) ShowRewardChoiceTip(cell, entry);
          },
          kHoldTime, kHold);
      break;
    case YXButtonEventTouchUpInside:
    case YXButtonEventTouchUpOutside:
      isPressed_ = false;
      area_->unschedule(kHold);
      break;
    default: break;
  }
}
