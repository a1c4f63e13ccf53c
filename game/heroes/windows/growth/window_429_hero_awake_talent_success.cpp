/*
 * Shows what a talent node raises, attribute by attribute, with the value before and the value
 * now. The old values come from the opener, who has to collect them before the node is activated;
 * the new ones are read from the hero here, so his record must hold the node by then.
 */
#include "game/heroes/windows/growth/window_429_hero_awake_talent_success.h"

#include "game/common/controls/result_window.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/heroes/awake_nodes.h"
#include "game/icons/hero_icons.h"
#include "host/config_table.h"

namespace {

class WindowHeroAwakeTalentSuccess : public GrowthResultWindow {
 public:
  void InitUI() override { InitResult("awaken_talent_activation_success_eff_hero.ani"); }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const HeroAwakeTalentSuccessParam opened = *ReadParam<HeroAwakeTalentSuccessParam>(param);
    Appear("Animation", opened.callback);
    const auto hero = GetHeroDataByHeroId(opened.heroId);
    // Appear already has the callback, so an early exit doesn't keep the player from his reward.
    if (!hero || !opened.currAwakeCfg) return WindowBase::GoBack();
    UpdateHeroInfo(opened, hero);
  }

 private:
  void UpdateHeroInfo(const HeroAwakeTalentSuccessParam& opened, const Ref<HeroRecord>& hero) {
    const ConfigRow& node = *opened.currAwakeCfg;
    const auto attrs = GetAwakeNodeAttrs(node);
    // The layout has a skin for each number of attributes: a node with two takes "attribute2" and
    // fills the labels numbered 1 and 2.
    root->setSkin("attribute" + ToText(attrs.size()));
    root->At("title_label")->setString(tr("loc_hero_waken_activate_succ"));
    root->At("desc_label")->setString(tr("loc_stage_up_attribute"));
    const Ref<Node> icon = root->At("icon_anim");
    icon->setSkin(GetHeroAwakeTalentIconSkin(opened.awakeType, opened.awakeLevel, true));
    icon->At("icon")->changeTextureName(node.strValue("icon"));
    for (std::size_t i = 0; i < attrs.size(); ++i) {
      const AwakeNodeAttr& attr = attrs[i];
      // The labels count from 1, and the unit goes behind both values, as in 10% and 12%.
      const std::string number = ToText(i + 1), unit = attr.IsPercent() ? "%" : "";
      root->At("attribute_label" + number)
          ->setString(tr(attr.name) + ": " + ToText(FindRecord(opened.awakeAddAttrMap, attr.attrId)) + unit);
      root->At("attribute_number_label" + number)
          ->setString("{C=#83F735}" + ToText(GetHeroAwakeAttrValue(hero, attr.attrId)) + unit +
                      "{T=rich/arrow_upper_green_11.png}");
    }
  }
};

const RegisterWindow<WindowHeroAwakeTalentSuccess> kHeroAwakeTalentSuccess(HeroAwakeTalentSuccessParam::kWindow);

}  // namespace
