/*
 * Works out the marks on the HUD's fixed buttons from the data of the features behind them. The
 * functions can be called on their own and again at will, since they set a mark's visibility from
 * current data instead of counting up or down. Nodes are reached by layout path or by button type.
 * The one thing kept between calls is the unlock effect, which PlayUnlockStartEff starts and
 * HideUnlockEff hides.
 */
#include "game/hud/windows/hud/marks.h"

#include <algorithm>

#include "game/arena/data_hero_arena.h"
#include "game/building/buildable.h"
#include "game/building/data_build_task.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/equip/data_equip.h"
#include "game/expedition/data_expedition.h"
#include "game/heroes/hero_red_points.h"
#include "game/heroes/recruit.h"
#include "game/hud/hud.h"
#include "game/hud/windows/hud/look.h"
#include "game/icons/radar_icons.h"
#include "game/maze/data_maze.h"
#include "game/maze/data_ore.h"
#include "game/panels/unlock_light.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/radar/data_radar.h"
#include "game/season/data_season.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

// What the row directs the player to: "window,kind,path".
Ref<Node> FindUnlocked(const Ref<Node>& root, const ConfigRow& row) {
  constexpr int kButton = 1, kActivityIcon = 2, kSlots = 6;
  const std::vector<std::string> target = split(row.strValue("eff_target"), ",");
  // Rows with fewer than three fields or for another window give no target, and PlayUnlockStartEff
  // then plays nothing.
  if (target.size() < 3 || ToWholeNumber(target[0]) != kHudWindow) return {};
  const auto kind = ToWholeNumber(target[1]);
  // The path names the button's part, so "cards_anim" leads to "cards_anim/icon".
  if (kind == kButton) return FindPart(root, target[2] + "/icon");
  // Activity icons have no fixed place, so the path names their container, and icon_anim1 to
  // icon_anim6 are searched for a visible one with the row's skin. Another kind leaves icons
  // empty, which skips the loop.
  const Ref<Node> icons = kind == kActivityIcon ? FindPart(root, target[2]) : Ref<Node>();
  for (int slot = 1; icons && slot <= kSlots; ++slot) {
    const Ref<Node> icon = icons->Find("icon_anim" + ToText(slot));
    if (icon && icon->isVisible() && icon->getSkin() == row.strValue("skin")) return icon;
  }
  return {};
}

}  // namespace

Ref<Node> HudMarks::At(const char* path) const { return PartAt(hud_.root, path); }
// The :: is needed: within the class the bare name finds this member and hides the free function.
Ref<Node> HudMarks::ButtonAt(const char* type) const { return ::ButtonAt(hud_.root, type); }

// The recruit pages also count towards the number on "gongren", so that one is brought up to date
// here as well.
void HudMarks::UpdateHeroRecruitPoint() const {
  At("cards_anim")->At("reddot")->setVisible(IsShowHeroRecruitRedPoint());
  UpdateQueueRedPoint();
}

// Counts the entries whose status isn't 0, not how many pieces each entry holds.
void HudMarks::UpdateBag() const {
  ShowHudBadge(At("cangkuAnim"),
               std::ranges::count_if(gPlayerData.items, [](const auto& item) { return item->status != 0; }));
}

// Sets three buttons. "junqing" appears once the shared map is open, and the badge gets 0, which
// hides it, for a player without a corps. "libao" needs a headquarters state above
// kRuinedHeadquarters, where a missing state counts as 0, and a corpsId of exactly -1.
void HudMarks::UpdateCorpsRedPoint() const {
  constexpr int kNeverInCorps = -1;
  ShowButton(ButtonAt("junqing"), IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap));
  ShowHudBadge(At("corpsAnim"), IsHasCorps() ? GetCorpsRedPointNum() : 0);
  const bool isRepaired = GetArmyGroupState().value_or(0) > kRuinedHeadquarters;
  ShowButton(ButtonAt("libao"), isRepaired && gCorpsData.corpsId == kNeverInCorps);
}

void HudMarks::UpdateRadarRedPoint() const {
  const bool isOpen = IsFuncOpen(FUNC_UNLOCK_TYPE::radae);
  const Ref<Node> radar = ButtonAt("leida");
  ShowButton(radar, isOpen);
  // The marks of a closed radar are left as they are, since its button is hidden.
  if (!isOpen) return;
  // The radar tells its tasks by number, so the plain red point is kept hidden beside the badge.
  GetButtonMark(radar)->setVisible(false);
  ShowHudBadge(GetButtonFace(radar), ArdarGetTaskRedNum());
}

// Points out that war was declared on a building of the capital, until the player looks at the reports.
void HudMarks::UpdateSLGCapitalBubble() const {
  const Ref<Node> bubble = FindPart(hud_.root, "capital_bubble");
  if (!bubble) return;
  Ref<ConfigRow> building;
  // Once hasOpenCapitalBubble is set, the search is skipped and building stays empty, which hides
  // the bubble below. Otherwise the first report that has a building is shown, even if more
  // follow.
  if (!gSLGData.hasOpenCapitalBubble) {
    const auto military = GetSLGMilitary();
    const auto declared = std::ranges::find_if(military, [](const auto& entry) { return !!entry.buildingCfg; });
    if (declared != military.end()) building = declared->buildingCfg;
  }
  bubble->setVisible(static_cast<bool>(building));
  if (!building) return;
  bubble->At("building_anim")->changeFile(building->strValue("res_ui"));
  bubble->At("building_anim")->playAnimation("ui_build_ui1");
  bubble->At("name_label")->setString(tr("loc_kvk2_contend_tips"));
  bubble->At("desc_label")
      ->setString(tr("loc_kvk2_contend_city_desc",
                     {tr("loc_hero_level", {building->intValue("building_level")}), tr(building->strValue("name"))}));
}

// Adds up building queues, hero equipment and the two recruit pages into the single number on
// "gongren". At 0 the mark is hidden, amount included.
void HudMarks::UpdateQueueRedPoint() const {
  const int count = GetBuildQueueRedNum() + GetHUDHeroEquipRed() + IsShowRecruitPageRedPoint(RecruitPool::kOrdinary) +
                    IsShowRecruitPageRedPoint(RecruitPool::kSenior);
  const Ref<Node> workerReddot = GetButtonMark(ButtonAt("gongren")), workerReddotAmount = workerReddot->At("amount");
  workerReddot->setVisible(count > 0);
  workerReddotAmount->setString(ToText(count));
}

void HudMarks::UpdateCommanderRedPoint() const {
  At("herosAnim")->At("reddot")->setVisible(IsShowHudHeroRedPoint());
  // A model of 0 or less means that no hero can be recruited: the bubble goes and its icon isn't
  // touched. A model 1203 would load "hero_head_icon_square/1203.png".
  const std::int64_t model = GetCanRecruitHeroModelId();
  const Ref<Node> bubble = ButtonAt("herobubble");
  ShowButton(bubble, model > 0);
  if (model <= 0) return;
  GetButtonFace(bubble)->At("icon")->changeTextureName("hero_head_icon_square/" + ToText(model) + ".png");
}

// Does nothing if no unlock is stored or its target isn't on the HUD now. Unlike the update
// functions it isn't const, because funcUnlockEff is handed to FlyUnlockLight and used again by
// HideUnlockEff.
void HudMarks::PlayUnlockStartEff() {
  const Ref<Node> target =
      gPlayerData.funcUnlockEff ? FindUnlocked(hud_.root, *gPlayerData.funcUnlockEff) : Ref<Node>();
  if (!target) return;
  const Size size = target->getContentSize();
  // Aims at the middle of the target, (40, 30) for one of 80 by 60. The point is converted to
  // world space because the light is started from the HUD's root, not from within the target.
  FlyUnlockLight(hud_.root, funcUnlockEff, target->convertToWorldSpace({size.width / 2, size.height / 2}));
}

// New battle reports and new areas share one badge, so the number alone doesn't tell which of them
// is meant.
void HudMarks::UpdateWorldNotify() const {
  const Ref<Node> map = ButtonAt("ditu");
  ShowHudBadge(GetButtonFace(map), DataBattleHistory.GetnewHistoryNum() + DataWorldMap.GetNewAreaNum());
  GetButtonMark(map)->setVisible(false);
}

void HudMarks::UpdateBuildNotify() const {
  int count = 0;
  // During the guide the count stays 0, which hides the badge.
  if (!DataPlayer.IsInGuideStatus()) {
    for (const BuildableKind& kind : GetBuildableKinds()) {
      if (kind.type >= 1 && kind.type <= 3) count += kind.CountBuildable();  // the list has no page for others
    }
  }
  At("build_button")->At("reddot")->setVisible(false);
  ShowHudBadge(At("build_button"), count);
}

void HudMarks::UpdateArenaState() const {
  // The season may have to be requested, so it is only asked about when those before it have nothing.
  At("arena_anim")
      ->At("reddot")
      ->setVisible(IsShowCorpsBattleRedPoint() || IsShowHeroArenaRedPoint() || IsShowOreRedPoint() ||
                   IsShowExpeditionRedPoint() || IsShowPVPRedPoint() || IsShowMazeRedPoint());
}

// The bubble follows the stored find: without one it is hidden and its icon isn't redrawn.
void HudMarks::UpdateUnitDetails() const {
  const auto unit = gRadarData.unitDetailsBubble;
  At("bubble_radar_anim")->setVisible(static_cast<bool>(unit));
  if (unit) RadarGetUnitDetailsIcon(*unit, At("bubble_radar_anim")->At("icon_anim"));
}

// ---- On the shared maps ----

void HudMarks::UpdateSLGRedPoint() const {
  // These marks are switched off on each update; of the fixed buttons handled here, only "junqing"
  // can show one, if there are military reports to point out.
  for (const char* button : {"mark_anim", "slg_move_back_anim"}) At(button)->At("reddot")->setVisible(false);
  GetButtonMark(ButtonAt("sousuo"))->setVisible(false);
  GetButtonMark(ButtonAt("junqing"))->setVisible(GetMilitaryRedNum() > 0);
  UpdateSLGCapitalBubble();
}

void HudMarks::ShowSLGWarning(SLGWarning warning) const {
  const Ref<Node> slg_situation_eff = GetButtonFace(ButtonAt("junqing"))->At("slg_situation_eff");
  slg_situation_eff->setVisible(warning != SLGWarning::kNone);
  // An attack shows red, and a warning of another kind shows blue. With kNone the skin stays as it
  // was, since the effect is hidden.
  if (warning != SLGWarning::kNone) slg_situation_eff->setSkin(warning == SLGWarning::kAttack ? "red" : "blue");
}

void HudMarks::UpdateSLGKVKTaskRedPoint() const {
  GetButtonMark(ButtonAt("renwu"))->setVisible(IsShowSLGKVKTaskRedPoint());
}

void HudMarks::HideUnlockEff() const {
  // Empty until an effect has been played. The node is only hidden, and the reference to it is
  // kept.
  if (funcUnlockEff) funcUnlockEff->setVisible(false);
}
