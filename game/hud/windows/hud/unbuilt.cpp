// What of the HUD isn't written yet. The real bodies win without an edit here.
#include "game/common/unbuilt.h"

#include "game/hud/windows/hud/hud_window.h"

[[gnu::weak]] void WindowHUD::UpdateGarrisonHeroBtnState() {}
[[gnu::weak]] void WindowHUD::UpdateSLGBtnState() {}
[[gnu::weak]] void WindowHUD::UpdateSLGKVKTaskRedPoint() {}
[[gnu::weak]] void WindowHUD::UpdateSLGMimiMap() {}
[[gnu::weak]] void WindowHUD::UpdateSLGMimiMapMember() {}
[[gnu::weak]] void WindowHUD::UpdateSLGMimiMapCamera() {}
[[gnu::weak]] void WindowHUD::UpdateSLGTeamState() {}
[[gnu::weak]] void WindowHUD::UpdateSLGRedPoint() {}
[[gnu::weak]] void WindowHUD::ClickMiniMap(const Ref<Node>&) { NotBuilt("ClickMiniMap"); }
