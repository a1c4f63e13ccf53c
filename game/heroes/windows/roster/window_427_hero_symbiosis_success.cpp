/*
 * Compares a hero before and after he entered a symbiosis slot: card, hit points and damage on two
 * sides, and below them the skills whose level rose. Opening takes the hero's present growth and
 * derives the earlier one from his original level and stage, then feeds both through the same
 * drawing method. If the hero or his config row is missing, only the fixed texts and the animation
 * are shown.
 */
#include "game/heroes/windows/roster/window_427_hero_symbiosis_success.h"

#include <string>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

struct RisenSkill {
  std::int64_t id = 0, from = 0, to = 0;
};

// Of the first two skills, whose levels follow the hero's.
std::vector<RisenSkill> FindRisenSkills(const ConfigRow& model, int fromLevel, int toLevel) {
  const auto& levels = TD.getTable("ct_hero_level");
  const std::int64_t quality = model.intValue("quality");
  // The level table is keyed by quality and level together, so both rows come from the hero's own
  // quality. If either level has no row, no skill counts as risen.
  const auto from = levels.row(quality, fromLevel), to = levels.row(quality, toLevel);
  std::vector<RisenSkill> skills;
  if (!from || !to) return skills;
  for (const std::string skill : {"skill1", "skill2"}) {
    const RisenSkill risen{
        model.intValue(skill + "_id"), from->intValue(skill + "_level"), to->intValue(skill + "_level")};
    // A skill that goes from 2 to 5 is listed, one that stays at 2 is not.
    if (risen.to > risen.from) skills.push_back(risen);
  }
  return skills;
}

class WindowHeroSymbiosisSuccess : public WindowBase {
 public:
  void InitUI() override {
    InitModal("ui_symbiosis_success_eff_hero.ani", Size{240, 300});
    root->At("title_label")->setString(tr("loc_hero_symbiosis_succ"));
    root->At("tips_label")->setString(tr("loc_hero_symbiosis_succ_tips"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->playAnimation("appear");
    const auto hero = GetHeroDataByHeroId(ReadParam<SymbiosisSuccessParam>(param)->heroId);
    const auto model = hero ? GetHeroCfgById(hero->modelId) : Ref<ConfigRow>();
    if (!model) return;
    const HeroGrowth now = hero->GetGrowth();
    // The star is the same on both sides; just the level and stage go back. An original value that
    // isn't there falls back to the present one, so that this part shows no gain.
    const HeroGrowth before =
        now.AtLevel(hero->originalLevel.value_or(now.level)).AtStage(hero->originalStage.value_or(now.stage));
    ShowValues("1", model, hero, before);
    ShowValues("2", model, hero, now);
    ShowSkills(FindRisenSkills(*model, before.level, now.level));
  }

 private:
  // side: "1" before, "2" after
  void ShowValues(const std::string& side, const Ref<ConfigRow>& model, const Ref<HeroRecord>& hero,
                  const HeroGrowth& growth) {
    HeroIconParam icon = DescribeHero(*hero, "card");
    icon.level = growth.level;
    icon.stage = growth.stage;
    ShowHeroCardIcon(root->At("card_anim" + side), icon);
    // Both sides are worked out with the same model and hero record, so a difference between them
    // comes from the growth alone.
    const double hp = GetHeroHpValue(model, growth, hero).value;
    const double dps = GetHeroSecondAtkValue(model, growth, hero).value;
    root->At("hp_label" + side)->setString(tr("loc_hero_hp") + ToText(hp));
    root->At("dps_label" + side)->setString(tr("loc_hero_dps") + ToText(dps));
  }

  void ShowSkills(const std::vector<RisenSkill>& skills) {
    // The skin follows the number of risen skills: "skill1" for one, "skill2" for both, "ordinary"
    // for none. The rows are filled from the top, so if just the second skill has risen it stands
    // in skill_anim1.
    root->setSkin(skills.empty() ? "ordinary" : "skill" + ToText(skills.size()));
    for (int i = 0; i < Count(skills); ++i) {
      const auto skill = TD.getTable("ct_hero_skill").row(skills[i].id);
      const Ref<Node> row = root->At("skill_anim" + ToText(i + 1));
      // Without a row for the skill the icon stays as it was, but the level and name are still
      // set.
      const auto show = [&](const std::string& side, std::int64_t level) {
        if (skill) row->At("skill_icon" + side)->changeTextureName(skill->strValue("icon"));
        row->At("lv_label" + side)->setString(tr("loc_hero_level", {level}));
        row->At("name_label" + side)->setString(Local::GetCommanderSkillName(skills[i].id));
      };
      show("1", skills[i].from);
      show("2", skills[i].to);
    }
  }
};

const RegisterWindow<WindowHeroSymbiosisSuccess> kSuccess(SymbiosisSuccessParam::kWindow);

}  // namespace
