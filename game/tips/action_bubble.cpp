/*
 * Builds a bubble with a row for each action, sizes its background to them, and opens it in a
 * floating window at the parent's place. Without a parent nothing opens.
 */
#include "game/tips/action_bubble.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/windows/window_202_floating_window.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

void ShowActionBubble(const ActionBubbleParam& param) {
  if (!param.parent) return;
  constexpr double kRow = 35, kNameHeight = 24;
  const Point place = param.parent->convertToWorldSpace(param.offsetPos);
  const auto count = static_cast<double>(param.actions.size());
  const Ref<Node> bubble = Node::createNodeFromFile("popup_bubble_chat_player_head.ani");
  const Ref<Node> background = bubble->At("bubble_bg"), label = bubble->At("name_label");
  label->setString(param.name);
  // Three actions with the margin of 14 give 3 * 35 + 14 = 119.
  const double height = count * kRow + param.margin;
  background->setContentSize({background->getContentSize().width, height});
  // When there is no room below, it opens upwards.
  const bool isUp = place.y + background->getPosition().y - height < 0;
  bubble->playAnimation(isUp ? "Push2" : "Push");
  if (isUp) label->setPositionY((count - 1) * kRow + kNameHeight);
  const double lowest = param.name.empty() ? 32 : 4, highest = param.name.empty() ? 15 : 0;
  for (std::size_t i = 0; i < param.actions.size(); ++i) {
    const BubbleAction& action = param.actions[i];
    const auto above = static_cast<double>(i);
    const Ref<Node> row = Node::createNodeFromFile("popup_bubble_chat_player_head_btn.ani");
    // The first action is on top in both directions. Three actions under a name stand at 0, -35
    // and -70 when the bubble opens downwards, and at 74, 39 and 4 when it opens upwards.
    row->setPosition(0, isUp ? lowest + (count - 1 - above) * kRow : highest - above * kRow);
    row->setTag(static_cast<int>(i) + 1);
    row->At("btn_anim")->setSkin(action.skin);
    row->At("btn_anim/btn_label")->setString(action.text);
    // The function is copied into the handler, since param may be gone when the button is tapped.
    row->OnClick([run = action.run](const Ref<Node>& button) {
      if (button->buttonType() != "queren") return;
      run();
      PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
    });
    bubble->At("btn_slider")->addChild(row);
  }
  OpenWindow(
      FloatingWindowParam{.node = bubble, .position = place, .tipsBg = param.isKeepOpen ? background : Ref<Node>()});
}
