// What of the HUD isn't written yet. The real bodies win without an edit here.
#include "game/common/unbuilt.h"

#include "game/hud/windows/hud/hud_window.h"

[[gnu::weak]] void WindowHUD::UpdateWorldNotify() {}
[[gnu::weak]] void WindowHUD::UpdateBuildNotify() {}
[[gnu::weak]] void WindowHUD::UpdateArenaState() {}
[[gnu::weak]] void WindowHUD::UpdateUnitDetails() {}
[[gnu::weak]] void WindowHUD::UpdateInvadeData() {}
[[gnu::weak]] void WindowHUD::UpdateInvadeTime() {}
[[gnu::weak]] void WindowHUD::UpdateActivityIcon() {}
[[gnu::weak]] void WindowHUD::ClickActivityIcon(int) { NotBuilt("ClickActivityIcon"); }
[[gnu::weak]] void WindowHUD::UpdateHeroRecruitPoint() {}
[[gnu::weak]] void WindowHUD::UpdateBag() {}
[[gnu::weak]] void WindowHUD::UpdateCorpsRedPoint() {}
[[gnu::weak]] void WindowHUD::UpdateRadarRedPoint() {}
[[gnu::weak]] void WindowHUD::UpdateSLGCapitalBubble() {}
[[gnu::weak]] void WindowHUD::UpdateQueueRedPoint() {}
[[gnu::weak]] void WindowHUD::UpdateCommanderRedPoint() {}
[[gnu::weak]] void WindowHUD::UpdateWarLord() {}
[[gnu::weak]] void WindowHUD::PlayUnlockStartEff() { NotBuilt("PlayUnlockStartEff"); }
[[gnu::weak]] void WindowHUD::UpdateBanner() {}
[[gnu::weak]] void WindowHUD::UpdateBannerPoint() {}
[[gnu::weak]] void WindowHUD::BuildingAndArmyAnimTest() { NotBuilt("BuildingAndArmyAnimTest"); }
[[gnu::weak]] void WindowHUD::BuildingAndArmyAnimTestClean() { NotBuilt("BuildingAndArmyAnimTestClean"); }
[[gnu::weak]] void WindowHUD::UpdateGarrisonHeroBtnState() {}
[[gnu::weak]] void WindowHUD::UpdateSLGBtnState() {}
[[gnu::weak]] void WindowHUD::UpdateSLGKVKTaskRedPoint() {}
[[gnu::weak]] void WindowHUD::UpdateSLGMimiMap() {}
[[gnu::weak]] void WindowHUD::UpdateSLGMimiMapMember() {}
[[gnu::weak]] void WindowHUD::UpdateSLGMimiMapCamera() {}
[[gnu::weak]] void WindowHUD::UpdateSLGTeamState() {}
[[gnu::weak]] void WindowHUD::UpdateSLGRedPoint() {}
[[gnu::weak]] void WindowHUD::ClickMiniMap(const Ref<Node>&) { NotBuilt("ClickMiniMap"); }
