/*
 * Shows a bubble of rewards beside a given point. OnOpenWindow makes the rows first, because Place
 * needs their count for the height of the background, and needs that height to move the bubble.
 */
#include "game/corps/windows/services/window_715_corps_donate_bubble.h"

#include <algorithm>

#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "host/ui/window.h"

namespace {

constexpr double kWidth = 125, kRowHeight = 32;

class Window_Corps_Donate_Bubble : public WindowBase {
 public:
  void InitUI() override { InitPopup("popup_bubble_corps_donate_reward.ani", Size{0, 0}); }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto bubble = ReadParam<CorpsDonateBubbleParam>(param);
    root->playAnimation("common");
    const int count = ShowRewards(bubble->rewards);
    Place(bubble->position, 14 + kRowHeight * count);
  }

 private:
  int ShowRewards(const std::string& rewards) {
    const Ref<Node> list = root->At("res_node");
    list->removeAllChildren();
    int count = 0;
    for (const ItemCount& reward : SplitItemRewards(rewards)) {
      if (!reward.id) continue;
      const Ref<Node> row = Node::createNodeFromFile("popup_bubble_corps_donate_reward_prop.ani");
      // The first row stands at 0, the second at -32. An entry without an id is skipped before the
      // count grows, so it leaves no gap.
      row->setPosition(0, -kRowHeight * count++);
      row->At("name_label")
          ->setString(UpdateRewardIcon(row->At("prop_anim"), {.rewardId = *reward.id, .rewardCount = reward.count}));
      list->addChild(row);
    }
    return count;
  }

  void Place(Point point, double height) {
    const Ref<Node> background = root->At("bubble_bg");
    background->setContentSize({kWidth, height});
    // Lifts a low point so that the bubble fits above the lower edge: with a height of 78 and a
    // background at y 10, y becomes at least 68.
    point.y = std::max(point.y, height - background->getPosition().y);
    root->setSkin(point.x + kWidth > GetScreenSize().width ? "left" : "right");
    root->setPosition(root->getParent()->convertToNodeSpace(point));
  }
};

const RegisterWindow<Window_Corps_Donate_Bubble> kCorpsDonateBubble(CorpsDonateBubbleParam::kWindow);

}  // namespace
