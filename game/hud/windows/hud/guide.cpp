/*
 * Turns the tutorial's events into what the HUD shows and which of its buttons respond.
 * OnOpenWindow loads the delays and resets the state, and OnDoEvent then changes it as events
 * arrive. Allows reads the focus and the three switches for a tap, while Follow reports a tap on
 * the button pointed at. BeginStep and OnUpdate share the skip timer: the first notes when a step
 * began and how long to wait, the second opens the skip window once that time is over.
 */
#include "game/hud/windows/hud/guide.h"

#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/player/data_player.h"
#include "game/player/services.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/ui/focus_layer.h"
#include "host/ui/window.h"

using namespace EVENT_TYPE;

// Puts back the skip state and the three button switches, so nothing from an earlier opening
// carries over. The focus layer isn't touched here.
void HudGuide::OnOpenWindow() {
  constexpr int kSkipTimes = 279;
  isStartSkipGuide = hasSkipGuide = false;
  startSkipGuideTime = 0;
  showSkipTime = -1;
  showSkipTimeMap.clear();
  // The value reads like "3,20|7,45": step 3 can be skipped after 20 seconds, step 7 after 45. An
  // entry whose step isn't a whole number is dropped. One with missing or unreadable seconds is
  // stored as 0, which OnUpdate treats like -1, so that step gets no offer.
  if (const auto row = TD.getTable("ct_battle_config").row(kSkipTimes)) {
    for (const std::string& entry : split(row->strValue("value"), "|")) {
      const auto numbers = split(entry, ",");
      const auto step = ToWholeNumber(numbers[0]);
      if (step) showSkipTimeMap[static_cast<int>(*step)] = numbers.size() > 1 ? ToNumber(numbers[1]).value_or(0) : 0;
    }
  }
  enableBuildButton = enableWorldButton = enableHeroRecruitButton = true;
}

void HudGuide::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case e_event_trigger_action_hide_show_main_city_ui_by_part:
      if (const auto* part = event.As<event_trigger_action_hide_show_main_city_ui_by_part>()) {
        // The event says whether to hide, ShowPart takes whether to show, hence the negation.
        ShowPart(part->m_iUIPartId, !part->m_bHide);
      }
      break;

    // These three don't store anything in focusLayer, so Allows doesn't hold other buttons back on
    // their account. The trigger actions below go through FocusOn, which does.
    case e_event_type_task_focus_building_list_button: FocusOneButton(FindButton(hud_.root, "jianzao"), 1); break;
    case e_event_type_task_focus_world_map_button: FocusOneButton(FindButton(hud_.root, "ditu"), 2); break;
    case e_event_type_task_guide_commander: FocusOneButton(PartAt(hud_.root, "herosAnim"), 0, {0, 22}); break;

    case e_event_trigger_action_focus_building_list_button: FocusOn("jianzao"); break;
    case e_event_trigger_action_focus_world_map_button: FocusOn("ditu"); break;
    case e_event_trigger_action_focus_hero_recruit_button: FocusOn("kapai"); break;
    case e_event_trigger_action_guide_end: focusLayer.reset(); break;

    case e_event_trigger_action_set_building_button_enable:
      if (const auto* button = event.As<event_trigger_action_set_building_button_enable>()) {
        enableBuildButton = button->m_buildingButtonEnable;
      }
      break;
    case e_event_trigger_action_set_world_map_button_enable:
      if (const auto* button = event.As<event_trigger_action_set_world_map_button_enable>()) {
        enableWorldButton = button->m_worldButtonEnable;
      }
      break;
    case e_event_trigger_action_set_hero_recruit_button_enable:
      if (const auto* button = event.As<event_trigger_action_set_hero_recruit_button_enable>()) {
        enableHeroRecruitButton = button->m_heroRecruitButtonEnable;
      }
      break;

    case e_event_trigger_event_guide_value_change: BeginStep(); break;
    // BeginStep doesn't clear this flag, so no further step is offered for skipping until the
    // window is opened again.
    case e_event_type_skip_guide: hasSkipGuide = true; break;

    case e_event_building_net_start_building:
      if (const auto* work = event.As<event_building_net_start_building>()) CheckSpeedUpGuide(work->m_buildingId);
      break;
    case e_event_building_upgrade_start:
      if (const auto* work = event.As<event_building_upgrade_start>()) CheckSpeedUpGuide(work->m_lBuildingId);
      break;
  }
}

// The parts that the tutorial shows one after the other, by its own numbers.
void HudGuide::ShowPart(int part, bool isShown) const {
  // A row names a part, a button, or both. 104 switches the part "build_button" and the button
  // "jianzao" together, 105 has an empty path and switches just the button "gongren". A number
  // that isn't listed changes nothing.
  static constexpr struct {
    int part;
    const char *path, *button = "";  // a button may stand beside its part
  } kParts[] = {
      {0, "left_center"},
      {2, "left_bottom"},
      {3, "right_bottom"},
      {104, "build_button", "jianzao"},
      {105, "", "gongren"},
      {109, "", "ditu"},
      {111, "herosAnim", "zhihuiguan"},
      {112, "corpsAnim", "juntuan"},
      {113, "cangkuAnim", "cangku"},
      {114, "left_bottom/strip"},
      {115, "right_bottom/strip"},
      {116, "right_top"},
  };
  for (const auto& [id, path, button] : kParts) {
    if (id != part) continue;
    if (*path) PartAt(hud_.root, path)->setVisible(isShown);
    if (*button) ShowButton(ButtonAt(hud_.root, button), isShown);
  }
}

// ---- Pointing at buttons ----

// From now on no other button responds, until the player has followed or the guide ends.
void HudGuide::FocusOn(const char* buttonType) { focusLayer = HoldFocus(FindButton(hud_.root, buttonType), Is_FlipX); }

// The focus comes first: while it lies on this HUD, a button other than the focused one is
// refused. Without it, the guide status refuses all of them. A button that passes this is then
// subject to its own switch, if it has one: "ditu" depends on enableWorldButton, whereas "cangku"
// has none and is allowed.
bool HudGuide::Allows(const Ref<Node>& button) {
  if (IsFocusHere(focusLayer, hud_.root) ? !IsFocused(focusLayer, button) : DataPlayer.IsInGuideStatus()) return false;
  const std::string& type = button->buttonType();
  if (type == "jianzao") return enableBuildButton;
  if (type == "ditu") return enableWorldButton;
  return type != "kapai" || enableHeroRecruitButton;
}

// The step is saved only if FollowFocus accepts the button and the caller gave a step; a tap
// elsewhere leaves the record as it was.
void HudGuide::Follow(const Ref<Node>& button, std::optional<int> step) {
  if (FollowFocus(focusLayer, button) && step) DataCountRecord.saveGuideStepValue(*step);
}

// ---- Skipping it ----

// The tutorial has reached another step: the time until it can be skipped starts now.
void HudGuide::BeginStep() {
  constexpr int kFirstVersion = 1504;
  // An unknown version counts as 0 and stops here too. The timer then never starts, so OnUpdate
  // has nothing to offer on such clients.
  if (ClientVersion.getMajorVersion().value_or(0) < kFirstVersion) return;
  const int step = DataPlayer.GetGuideValueForTrigger();
  // Steps from 1 up to just below kGuideFinished restart the timer. A step that the table doesn't
  // list gets -1, which also overwrites the delay of the step before it.
  if (step >= 1 && step < kGuideFinished) {
    const auto delay = showSkipTimeMap.find(step);
    isStartSkipGuide = true;
    startSkipGuideTime = ServerSeconds();
    showSkipTime = delay == showSkipTimeMap.end() ? -1 : delay->second;
  } else if (step >= kGuideFinished && gPlayerData.guideValue < kGuideFinished) {
    gPlayerData.guideValue = step;
    GameSDKDoAction("complete_tutorial");
  }
}

void HudGuide::OnUpdate() const {
  constexpr int kSkipGuide = 230;
  // Cheap checks on stored values come first, as this runs in each frame. A delay of 0 or -1 ends
  // here.
  if (!isStartSkipGuide || hasSkipGuide || startSkipGuideTime <= 0 || showSkipTime <= 0) return;
  if (SecondsSince(startSkipGuideTime) < showSkipTime || !DataPlayer.IsInGuideStatus()) return;
  // The conditions stay true after the delay has passed, so without this check the window would be
  // opened anew in each frame.
  if (!WindowManager.GetCurrentWindowManager().IsWindowShow(kSkipGuide)) OpenWindow(kSkipGuide);
}
