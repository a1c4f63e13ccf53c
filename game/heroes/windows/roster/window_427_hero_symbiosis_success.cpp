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
  const auto from = levels.row(quality, fromLevel), to = levels.row(quality, toLevel);
  std::vector<RisenSkill> skills;
  if (!from || !to) return skills;
  for (const std::string skill : {"skill1", "skill2"}) {
    const RisenSkill risen{model.intValue(skill + "_id"), from->intValue(skill + "_level"),
                           to->intValue(skill + "_level")};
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

  int OnGetWindowType() const override { return 427; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->playAnimation("appear");
    const auto hero = GetHeroDataByHeroId(ReadParam<SymbiosisSuccessParam>(param)->heroId);
    const auto model = hero ? GetHeroCfgById(hero->modelId) : Ref<ConfigRow>();
    if (!model) return;
    const int before = hero->originalLevel.value_or(hero->level);
    ShowValues("before_anim", model, hero, before, hero->originalStage.value_or(hero->stage));
    ShowValues("after_anim", model, hero, hero->level, hero->stage);
    ShowSkills(FindRisenSkills(*model, before, hero->level));
  }

 private:
  void ShowValues(const char* path, const Ref<ConfigRow>& model, const Ref<HeroRecord>& hero, int level, int stage) {
    HeroIconParam icon = DescribeHero(*hero, "card");
    icon.level = level;
    icon.stage = stage;
    const Ref<Node> side = root->At(path);
    ShowHeroCardIcon(side->At("card_anim"), icon);
    const double hp = GetHeroHpValue(model, level, hero->star, stage, false, hero).value;
    const double dps = GetHeroSecondAtkValue(model, level, hero->star, stage, hero).value;
    side->At("hp_label")->setString(tr("loc_hero_hp") + ToText(hp));
    side->At("dps_label")->setString(tr("loc_hero_dps") + ToText(dps));
  }

  void ShowSkills(const std::vector<RisenSkill>& skills) {
    root->setSkin(skills.empty() ? "ordinary" : "skill" + ToText(skills.size()));
    for (int i = 0; i < Count(skills); ++i) {
      const auto skill = TD.getTable("ct_hero_skill").row(skills[i].id);
      const auto show = [&](const char* side, std::int64_t level) {
        const Ref<Node> node = root->At("skill_anim" + ToText(i + 1))->At(side);
        if (skill) node->At("skill_icon")->changeTextureName(skill->strValue("icon"));
        node->At("lv_label")->setString(tr("loc_hero_level", {level}));
        node->At("name_label")->setString(Local::GetCommanderSkillName(skills[i].id));
      };
      show("before_anim", skills[i].from);
      show("after_anim", skills[i].to);
    }
  }
};

const RegisterWindow<WindowHeroSymbiosisSuccess> kSuccess(427);

}  // namespace
