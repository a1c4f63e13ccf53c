/*
 * Lays reward icons out in a row and decides from the leftover width whether it scrolls. The
 * parameter moves into a shared record that the list's callbacks keep.
 */
#include "game/panels/reward_strip.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/icons/item_icon.h"
#include "game/tips/item_tips.h"

void ShowRewardStrip(const Ref<Node>& area, RewardStripParam param) {
  // Negative when the icons don't fit: an area of 200 with six rewards of 40 gives -40 and
  // scrolls; three give 80, and a centred list starts at 40.
  const double room = area->getContentSize().width - static_cast<double>(param.rewards.size()) * param.width;
  const bool isKeepPosition = param.isKeepPosition, isCentred = param.isCentred;
  for (RewardEntry& reward : param.rewards) reward.skin = param.skin;
  const auto shown = MakeRef<RewardStripParam>(std::move(param));
  const auto list = ShowList(
      area,
      {.count = [shown] { return Count(shown->rewards); },
       .file = shown->file,
       .heights = {shown->width},
       .show =
           [shown](int index, const Ref<Node>& cell) {
             const RewardEntry& reward = shown->rewards[index];
             const Ref<Node> icon = shown->icon.empty() ? cell : cell->At(shown->icon);
             UpdateRewardIcon(icon, reward);
             // Weak, since the icon can be the cell itself, and a cell that held itself through
             // its handler would never be freed.
             cell->OnClick([icon = icon.weak(), reward](const Ref<Node>& button) {
               if (button->buttonType() == "item") ShowRewardItemView(icon, reward);
             });
           },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  list->setScrollEnabled(room < 0);
  if (isCentred) list->setPosition(std::max(room, 0.0) / 2, 0);
  if (!isKeepPosition) list->jumpToRow(0);
}
