#include "game/heroes/windows/growth/window_422_hero_skill_upgrade.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/heroes/windows/growth/result_window.h"
#include "game/tips/skill_desc.h"
#include "host/config_table.h"

namespace {

class WindowHeroSkillUpgrade : public GrowthResultWindow {
 public:
  void InitUI() override {
    InitResult("ui_skill_upgrade_eff_hero.ani");
    SetZOrderLayer(2);
    root->At("title_label")->setString(tr("loc_hero_skill_upgrade_tips"));
  }

  int OnGetWindowType() const override { return 422; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const HeroSkillUpgradeParam opened = *ReadParam<HeroSkillUpgradeParam>(param);
    Appear("appear", opened.callback);
    if (!opened.heroConfig) return WindowBase::GoBack();
    const SkillLevelUpInfo& skill = opened.skillLevelUpInfo;
    ShowSkill("skill_anim1", skill.skillId, skill.oldSkillLevel);
    ShowSkill("skill_anim2", skill.skillId, skill.newSkillLevel);
    root->At("desc_label")
        ->setString(GetHeroSkillDescText("loc_hero_skill_desc_" + ToText(skill.skillId), opened.heroConfig,
                                         opened.heroData, skill.skillIdx));
  }

 private:
  void ShowSkill(const char* path, std::int64_t skillId, int level) {
    const Ref<Node> anim = root->At(path);
    const auto row = TD.getTable("ct_hero_skill").row(skillId);
    CommanderTexPool.ShowFrame(anim->At("icon"), row ? row->strValue("icon") : "");
    anim->At("name_label")->setString(Local::GetCommanderSkillName(skillId));
    anim->At("lv_label")->setString(tr("loc_hero_level", {level}));
  }
};

const RegisterWindow<WindowHeroSkillUpgrade> kHeroSkillUpgrade(422);

}  // namespace
