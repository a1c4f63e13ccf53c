/*
 * Plays a sound and the appear animation, and shows the icon, name and description of one skill,
 * looked up in the ct_commander_stage table by the commander's heroId and stage. InitUI loads the
 * layout and sets the title; each opening then starts the animation and fills the rest from its
 * parameter. Until the animation has ended, the base class lets neither a touch nor the back key
 * close it.
 */
#include "game/commanders/windows/window_406_heroes_stage_up.h"

#include "game/common/controls/result_window.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/hero_parts.h"
#include "game/panels/commander_parts.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

class WindowHeroesStageUp : public GrowthResultWindow {
 public:
  void InitUI() override {
    InitResult("ui_skill_unlocker_ascend_commander.ani");
    SetNeedMask(false);
    SetCoversScreen(true);
    root->At("name_label")->setString(tr("loc_commander_stageup_title"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_HERO_STAGEUP);
    Appear("appear", {});
    const auto opened = ReadParam<CommanderStageUpParam>(param);
    // Without a record the window still opens, but the skill's icon and labels aren't set.
    if (opened && opened->heroInfo) UpdateUI(*opened->heroInfo);
  }

 private:
  void UpdateUI(const CommanderRecord& commander) {
    const std::int64_t skill =
        GetNewestSkill(*TD.getTable("ct_commander_stage").row(commander.heroId, commander.stage));
    UpdateSkillIcon(root->At("skill_icon"), skill, true, {}, true);
    root->At("desc_label")->setString(Local::GetCommanderSkillName(skill));
    root->At("info_label")->setString(Local::GetCommanderSkillDesc(skill));
  }
};

const RegisterWindow<WindowHeroesStageUp> kHeroesStageUp(CommanderStageUpParam::kWindow);

}  // namespace
