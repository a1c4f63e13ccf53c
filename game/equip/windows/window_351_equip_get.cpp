/*
 * Fills a popup with the quality, score, attributes and additions of one piece and closes it after
 * 15 seconds or on one of its buttons. Opening stores the parameter and the closing time, starts
 * the animation and draws once; from then on the updates only rewrite the countdown until it runs
 * out. The end of the animation can start the upgrade guide for a new piece. param_ must be set
 * before the rest, since drawing and the animation's callback read it.
 */
#include "game/equip/windows/window_351_equip_get.h"

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/equip/equip_guides.h"
#include "game/equip/equip_quality.h"
#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "game/icons/equip_icons.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

class WindowEquipGet : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_equip_get_eff_hero.ani", Size{360, 220});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "back" || button->buttonType() == "fenxiang") GoBack();
    });
    root->OnAnimationEnd("Animation", [this] {
      // The guide starts at the workshop's exit. A player who has already left gets it with his next piece.
      if (!param_.isForge && WindowManager.GetCurrentWindowManager().IsWindowShow(EquipMakeParam::kWindow)) {
        ShowHeroEquipUpgradeGuide1();
      }
    });
    callbackOnUpdate = [this](double) { CountDown(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<EquipGetParam>(param);
    // UpdateUI dereferences the piece, so an opening without one ends here.
    if (!param_.equip) return GoBack();
    // An absolute server time, so slow frames don't stretch the wait. Opened at 1000, the window
    // closes at 1015; at 1010 the label says 5.
    closeTime_ = ServerSeconds() + 15;
    root->playAnimation("Animation");
    UpdateUI();
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_equip_make_or_forge_pop);
  }

 private:
  void UpdateUI();

  void CountDown() {
    const std::int64_t left = closeTime_ - ServerSeconds();
    // Checked before the label is written, so a count of 0 is never shown.
    if (left <= 0) return GoBack();
    root->At("close_label")->setString(tr("loc_hero_equipment_get_auto_close", {left}));
  }

  EquipGetParam param_;
  std::int64_t closeTime_ = 0;  // seconds
};

void WindowEquipGet::UpdateUI() {
  const HeroEquipRecord& equip = *param_.equip;
  root->At("eff_anim")->setSkin(GetEquipNameQualitySkin(equip.quality));
  ShowEquipIcon2(root->At("icon_anim"), DescribeEquip(equip));
  root->At("quality_anim")->setSkin(GetEquipQualitySkin(equip.quality));

  const auto design = TD.getTable("ct_hero_equipment").row(equip.cfgId);
  const EquipBaseAttrInfo values = GetEquipBaseAttrValue(equip, {}, param_.isForge);
  // Both attribute lines have the same shape: name, value, then the range from lowest to highest
  // in its own color.
  const auto attribute = [](const char* name, const Ref<ConfigRow>& gear, double value, double lowest, double highest) {
    return tr(name) + "{N}" + GetEquipAttrText(gear, value, "{C=#ffefda}  " + GetEquipAttrRangeText(lowest, highest));
  };
  // The texts are built first and set in one loop below. A missing config row only leaves the name
  // empty.
  const std::pair<const char*, std::string> labels[] = {
      {"title_label", tr(param_.isForge ? "loc_hero_equipment_awake_title" : "loc_hero_equipment_get_title")},
      {"score_label", tr("loc_hero_equipment_class") + ToText(equip.score)},
      {"name_label", GetEquipNameQualityRichColor(equip.quality) + tr("loc_hero_level", {equip.lvl}) + "  " +
                         (design ? tr(design->strValue("name")) : "") + " - " + GetEquipForgeText(equip)},
      {"attribute_label", tr("loc_hero_equipment_init_attribute")},
      {"attribute_label1",
       attribute("loc_commander_initial_hp", values.curHpGearCfg, values.curHp, values.minHp, values.maxHp)},
      {"attribute_label2",
       attribute("loc_commander_initial_atk", values.curAtkGearCfg, values.curAtk, values.minAtk, values.maxAtk)},
      {"addition_label", tr("loc_hero_equipment_addition")}};
  for (const auto& [label, text] : labels) root->At(label)->setString(text);
  SetButtonText(ButtonAt(root, "fenxiang"), tr("loc_login_error_ok_7"));

  // The last argument holds the additions from before the forging; without an old record an empty
  // list is passed.
  ShowEquipAdditions(root, equip, param_.oldEquipData ? param_.oldEquipData->addition : std::vector<std::int64_t>());
}

const RegisterWindow<WindowEquipGet> kEquipGet(EquipGetParam::kWindow);

}  // namespace
