// The stage for tests of the HUD, which see it as a player does.
#pragma once

#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "host/commands.h"
#include "host/ui/focus_layer.h"
#include "tests/fixture.h"

class HudTest : public GameTest {
 protected:
  void Show(int scene = SCENE_TYPE::SCENE_MAIN_CITY) {
    EnterScene(scene);
    hud = Window("hud");
  }
  Ref<Node> Part(const std::string& path) const { return PartAt(hud->root, path); }
  void PassFrame() const { hud->callbackOnUpdate(0); }  // of the HUD alone: no reply comes meanwhile
  void PassSeconds(double seconds) {
    host::clocks.serverTime += static_cast<std::int64_t>(seconds * 1000);
    Step();
  }
  void LookAnew() { PostEvent(EVENT_TYPE::e_event_type_player_level_up); }

  Ref<WindowBase> hud;
};
