// The stage for tests of the HUD.
#pragma once

#include "game/common/events.h"
#include "game/hud/windows/hud/hud_window.h"
#include "host/commands.h"
#include "tests/fixture.h"

class HudTest : public GameTest {
 protected:
  void Show(int scene = SCENE_TYPE::SCENE_MAIN_CITY) {
    EnterScene(scene);
    hud = RefCast<WindowHUD>(Window("hud"));
  }
  void PassSeconds(double seconds) {
    host::clocks.serverTime += static_cast<std::int64_t>(seconds * 1000);
    Step();
  }
  void FocusOn(const Ref<Node>& node) {
    event_trigger_layer_focus_button command;
    command.m_pButtonNode = node;
    PostEvent(command.Make());
    hud->focusLayer = RefCast<FocusLayer>(Window(FocusLayer::kWindowId));
  }

  Ref<WindowHUD> hud;
};
