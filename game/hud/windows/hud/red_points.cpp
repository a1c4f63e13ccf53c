// Red points, badges and bubbles of the fixed buttons, and the effect that flies to what was unlocked.
#include "game/battle/data_battle.h"
#include "game/battle/warlord.h"
#include "game/building/data_build_task.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/heroes/hero_red_points.h"
#include "game/heroes/recruit.h"
#include "game/hud/hud.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/panels/unlock_light.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

// What the row directs the player to: "window,kind,path".
Ref<Node> FindUnlocked(const Ref<Node>& root, const ConfigRow& row) {
  // Kind 1 names a button, whose "icon" child is the target. Kind 2 names a group, searched
  // through its children icon_anim1 to icon_anim6. Another kind leaves icons empty, so the loop is
  // skipped and the result is an empty handle.
  constexpr int kButton = 1, kActivityIcon = 2, kSlots = 6;
  const std::vector<std::string> target = split(row.strValue("eff_target"), ",");
  // This test has to come first: the lines below index the second and third field without checking
  // again.
  if (target.size() < 3 || ToWholeNumber(target[0]) != kHudWindow) return {};
  const auto kind = ToWholeNumber(target[1]);
  if (kind == kButton) return FindPart(root, target[2] + "/icon");
  const Ref<Node> icons = kind == kActivityIcon ? FindPart(root, target[2]) : Ref<Node>();
  for (int slot = 1; icons && slot <= kSlots; ++slot) {
    const Ref<Node> icon = icons->Find("icon_anim" + ToText(slot));
    // A slot is recognised by the skin it wears and not by its number. Hidden slots are passed
    // over, and the first match wins.
    if (icon && icon->isVisible() && icon->getSkin() == row.strValue("skin")) return icon;
  }
  return {};
}

}  // namespace

// The queue's number includes the recruit pages, so it is counted again together with this point.
void WindowHUD::UpdateHeroRecruitPoint() {
  cards_anim->At("reddot")->setVisible(IsShowHeroRecruitRedPoint());
  UpdateQueueRedPoint();
}

void WindowHUD::UpdateBag() {
  ShowHudBadge(cangkuAnim,
               std::ranges::count_if(gPlayerData.items, [](const auto& item) { return item->status != 0; }));
}

void WindowHUD::UpdateCorpsRedPoint() {
  constexpr int kNeverInCorps = -1;
  ShowWithButton(situation_anim, "junqing", IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap));
  // Without a corps the count is forced to 0, which hides the badge.
  ShowHudBadge(corpsAnim, IsHasCorps() ? GetCorpsRedPointNum() : 0);
  // A missing state is read as 0 before the comparison. The bubble needs both: a state above the
  // ruined one, and a corps id of exactly -1.
  const bool isRepaired = GetArmyGroupState().value_or(0) > kRuinedHeadquarters;
  ShowWithButton(PartAt(root, "corps_bubble"), "libao", isRepaired && gCorpsData.corpsId == kNeverInCorps);
  UpdateFastKeys();
}

void WindowHUD::UpdateRadarRedPoint() {
  const bool isOpen = IsFuncOpen(FUNC_UNLOCK_TYPE::radae);
  ShowWithButton(radar_anim, "leida", isOpen);
  // While the radar is locked its dot and number are not touched; the next call after it opens
  // sets both.
  if (!isOpen) return;
  radar_anim->At("reddot")->setVisible(false);
  ShowHudBadge(radar_anim, ArdarGetTaskRedNum());
}

// Points out that war was declared on a building of the capital, until the player looks at the reports.
void WindowHUD::UpdateSLGCapitalBubble() {
  const Ref<Node> bubble = FindPart(root, "capital_bubble");
  if (!bubble) return;
  Ref<ConfigRow> building;
  // Once the flag is set no building is looked for, so the handle stays empty and the bubble is
  // hidden below. Otherwise the first report that carries a building is shown, even if several do.
  if (!gSLGData.hasOpenCapitalBubble) {
    const auto military = GetSLGMilitary();
    const auto declared = std::ranges::find_if(military, [](const auto& entry) { return !!entry.buildingCfg; });
    if (declared != military.end()) building = declared->buildingCfg;
  }
  // Visibility is set before the return, so that a bubble shown earlier goes away when there is no
  // building any more.
  bubble->setVisible(static_cast<bool>(building));
  if (!building) return;
  bubble->At("building_anim")->changeFile(building->strValue("res_ui"));
  bubble->At("building_anim")->playAnimation("ui_build_ui1");
  bubble->At("name_label")->setString(tr("loc_kvk2_contend_tips"));
  bubble->At("desc_label")
      ->setString(tr("loc_kvk2_contend_city_desc",
                     {tr("loc_hero_level", {building->intValue("building_level")}), tr(building->strValue("name"))}));
}

void WindowHUD::UpdateQueueRedPoint() {
  constexpr int kOrdinary = 1, kSenior = 2;
  const int count = GetBuildQueueRedNum() + GetHUDHeroEquipRed() + IsShowRecruitPageRedPoint(kOrdinary) +
                    IsShowRecruitPageRedPoint(kSenior);
  workerReddot->setVisible(count > 0);
  workerReddotAmount->setString(ToText(count));
}

void WindowHUD::UpdateCommanderRedPoint() {
  herosAnim->At("reddot")->setVisible(IsShowHudHeroRedPoint());
  // Only a positive id is a hero to show, and only then is the picture changed: 12 gives
  // "hero_head_icon_square/12.png".
  const std::int64_t model = GetCanRecruitHeroModelId();
  const Ref<Node> bubble = PartAt(root, "hero_bubble");
  ShowWithButton(bubble, "herobubble", model > 0);
  if (model > 0) bubble->At("icon")->changeTextureName("hero_head_icon_square/" + ToText(model) + ".png");
}

void WindowHUD::UpdateWarLord() {
  // The request is sent only while there is no data, so later calls cost nothing once it has
  // arrived.
  if (IsFuncOpen(FUNC_UNLOCK_TYPE::warlordEasy) && !gBattleData.warLordData) RequestWarlordData();
}

void WindowHUD::PlayUnlockStartEff() {
  const Ref<Node> target = gPlayerData.funcUnlockEff ? FindUnlocked(root, *gPlayerData.funcUnlockEff) : Ref<Node>();
  if (!target) return;
  const Size size = target->getContentSize();
  // The light aims at the middle of the target: for an icon of 80 by 60 that is 40,30 in its own
  // space, converted to world space because the light does not fly inside the icon.
  FlyUnlockLight(root, funcUnlockEff, target->convertToWorldSpace({size.width / 2, size.height / 2}));
}
