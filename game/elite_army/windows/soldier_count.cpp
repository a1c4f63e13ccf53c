/*
 * Joins the buttons of a modal window to a count slider. Each press is sorted by its button type;
 * plus, minus and dragging move the slider, which reports each new number to a callback that
 * repaints the label and the subclass's ShowCount. A subclass calls InitCount first and SetCount
 * when it knows the range. Before that, these three controls do nothing.
 */
#include "game/elite_army/windows/soldier_count.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/elite_army/windows/assembly_area.h"
#include "game/guide/focus.h"
#include "host/data/player.h"

void SoldierCountWindow::InitCount(const std::string& file) {
  InitModal(file, Size{366, 248});
  root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { OnEvent(button, event); };
}

bool SoldierCountWindow::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_soldier_message_back:
    case EVENT_TYPE::e_event_type_resource_not_enough_close: GoBack(); break;
    case EVENT_TYPE::e_event_trigger_action_focus_supply_army_add_button:
      focusLayer = HoldFocus(root->At("plus_btn"));
      break;
    case EVENT_TYPE::e_event_trigger_action_focus_supply_army_supply_button:
      focusLayer = HoldFocus(root->At("recruit_btn"));
      break;
  }
  return true;
}

void SoldierCountWindow::SetCount(int count, int least, int most) {
  constexpr double kTrack = 140;
  // most_ is stored before anything is painted, because a subclass's ShowCount can read it through
  // GetMost.
  isSet_ = true;
  most_ = most;
  const auto show = [this](int number) {
    root->At("number_label")->setString(ToText(number));
    ShowCount();
  };
  slider_.Set(
      {.knob = root->At("slider_anim"),
       .bar = root->At("exp_progress"),
       .length = kTrack,
       .min = least,
       .max = most,
       .changed = show},
      count);
  show(count);
}

bool SoldierCountWindow::FollowGuide(const Ref<Node>& button) { return ::FollowFocus(focusLayer, button); }

void SoldierCountWindow::OnEvent(const Ref<Node>& button, YXButtonEvent event) {
  if (IsBlocked(button, event)) return;
  const std::string& type = button->buttonType();
  // Dragging is made of events other than clicks, so it must be handled before the click filter
  // below.
  if (type == "tuodong") return Drag(event);
  if (event != YXButtonEventClick) return;
  if (type == "guanbi") {
    GoBack();
  } else if (type == "info") {
    ShowSoldierTips(root->At("info_anim"), GetBuildId());
  } else if (type == "jia") {
    // The guide's event goes out only if the guide was pointing here; the press counts as a normal
    // step either way.
    if (FollowGuide(button)) {
      PostEvent(EVENT_TYPE::e_event_trigger_event_click_supply_army_ui_add_button);
    }
    if (isSet_) Add();
  } else if (type == "jian") {
    if (isSet_) TakeAway();
  } else {
    OnButton(button);
  }
}

void SoldierCountWindow::Drag(YXButtonEvent event) {
  if (!isSet_ || DataPlayer.IsInGuideStatus()) return;
  if (most_ > 0) return slider_.OnButton(event);
  // All have left the city since they were chosen.
  const bool isDrag = event == YXButtonEventTouchDragInside || event == YXButtonEventTouchDragOutside;
  // With a maximum of 0, a drag in either direction sets a leftover count to 0. Later drag events
  // find 0 and repaint nothing.
  if (isDrag && GetCount() > 0) SetCount(0, 0, most_);
}
