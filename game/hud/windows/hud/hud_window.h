// Window 200, the HUD of the city and of the shared maps. Each scene builds its own. What it shows are parts, each with
// a header of its own that tells what it does; they know the layout, and neither each other nor this class. The window
// brings them taps (buttons.cpp), events (events.cpp) and frames (frame.cpp).
#pragma once

#include <cstdint>
#include <optional>

#include "game/hud/windows/hud/activity_icons.h"
#include "game/hud/windows/hud/banner.h"
#include "game/hud/windows/hud/fast_keys.h"
#include "game/hud/windows/hud/guide.h"
#include "game/hud/windows/hud/invasion.h"
#include "game/hud/windows/hud/map_button.h"
#include "game/hud/windows/hud/marks.h"
#include "game/hud/windows/hud/mini_map.h"
#include "game/hud/windows/hud/troops.h"
#include "host/ui/window.h"

class WindowHUD final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void GoBack() override {}  // it stays as long as its scene
  void OnClose() override { miniMap_.OnClose(); }
  bool IsMiniMapShown() const { return miniMap_.IsShown(); }

 private:
  void UpdateUI();
  void OnButton(const Ref<Node>& button);

  // Frames. Times are whole seconds of the server's clock
  void OnUpdate();
  void ShowServerTime(std::int64_t now);
  void BeginDay(std::int64_t now);
  void AskForCorpsWar(std::int64_t now);

  // Events
  void UpdateMarks(const Event& event);
  void UpdateMaps(int event);
  void EnterCity();
  void HoldMapResTime();

  HudMarks marks_{*this};
  HudActivityIcons icons_{*this};
  HudBanner banner_{*this};
  HudFastKeys fastKeys_{*this};
  HudGuide guide_{*this};
  HudInvasion invasion_{*this};
  HudMapButton mapButton_{*this};
  HudMiniMap miniMap_{*this};
  HudTroops troops_{*this};

  std::int64_t shownTime = -1;              // that the clock shows
  std::optional<std::int64_t> nextDayZero;  // the UTC midnight that it waits for
  bool hasRequestCorpsWar = false;          // since the legion war's stage has ended
};
