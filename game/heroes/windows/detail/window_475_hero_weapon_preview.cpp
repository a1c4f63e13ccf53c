/*
 * Shows one level of a weapon at a time: its icon, attributes and skills, and a notice where the
 * level brings a new look. Opening the window loads the levels of the hero's model into levels_,
 * closes the pull-down and shows the level whose number equals their count. OpenList starts the
 * pull-down's animation, the end of that animation calls FillList, and a click on a row closes the
 * list and leads back to Show.
 */
#include "game/heroes/windows/detail/window_475_hero_weapon_preview.h"

#include <map>

#include "game/common/controls/list.h"
#include "game/common/controls/pull_down.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/windows/detail/weapon_views.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowHeroWeaponPriview : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_battlefield_plus_commander.ani");
    list_ = root->At("sort_anim");
    // The rows are filled in when the opening animation ends. The list may have been hidden again
    // by then, hence the check of its visibility.
    list_->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node == list_ && list_->isVisible()) FillList();
    };
    root->At("title/title_label")->setString(tr("loc_hero_weapon_preview"));
    root->At("attribute_label")->setString(tr("loc_hero_attribute"));
    root->At("skill_label")->setString(tr("loc_hero_skill"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "dropdown") OpenList(!list_->isVisible());
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    modelId_ = ReadParam<HeroWeaponPreviewParam>(param)->modelId;
    levels_ = GetHeroWeaponCfg(modelId_);
    OpenList(false);
    // Relies on levels that run from 1 without gaps, so that their count is also the highest
    // level: 90 rows open on level 90.
    Show(Count(levels_));
  }

 private:
  void Show(int level) {
    ShowPullDownChoice(root, tr("loc_hero_level", {level}));
    const auto shown = levels_.find(level);
    // The pull-down already names the level at this point. Without a row for it, the icon,
    // attributes and skills stay as they were.
    if (shown == levels_.end()) return;
    const ConfigRow& row = *shown->second;
    CommanderTexPool.ShowFrame(root->At("icon"), row.strValue("res_ui"));
    ShowWeaponAttrs(root->At("slider"), "attribute_commander_plus_battlefield_popup.ani", row);
    // Takes the row of the highest level as well as the shown one. rbegin() is valid here because
    // the find above succeeded, so the map has a row.
    ShowWeaponSkills(root->At("slider_skill"), "btn_skillplus_icon_common_hero.ani", *levels_.rbegin()->second, row,
                     [this](const Ref<Node>& icon, std::int64_t skillId, bool isLit) {
                       ShowWeaponSkillTip(icon, skillId, isLit, modelId_);
                     });
    const Ref<Node> look = root->At("desc_label");
    // Compares with the level just below, not with the level shown before, so the notice doesn't
    // depend on the order in which the player picks levels.
    look->setVisible(row.strValue("skin_model") != GetLookBefore(level));
    look->setString(tr("loc_hero_weapon_new_skin_desc"));
  }

  // Level 1 has no row below it and is compared with the hero's own model, whose name gets ".ani"
  // to match the form of skin_model. Without a model the result is empty.
  std::string GetLookBefore(int level) const {
    const auto before = levels_.find(level - 1);
    if (before != levels_.end()) return before->second->strValue("skin_model");
    const auto model = GetHeroCfgById(modelId_);
    return model ? model->strValue("model_name") + ".ani" : "";
  }

  // ---- The list of levels: the first, and then every thirtieth ----

  void OpenList(bool isOpen) {
    root->At("arrow")->setSkin(isOpen ? "triangle_upward_white3" : "triangle_pulldown_white3");
    list_->setVisible(isOpen);
    if (isOpen) list_->playAnimation("Animation");
  }

  void FillList() {
    constexpr int kStep = 30;
    // Index 0 is level 1, index 1 level 30, index 2 level 60. The count uses integer division, so
    // 90 levels give 4 rows (1, 30, 60, 90), and 100 levels give the same 4. The callbacks copy
    // this lambda because they can run after FillList has returned.
    const auto getLevel = [](int index) { return index == 0 ? 1 : index * kStep; };
    ShowList(
        list_->At("slider"),
        {.count = [this] { return Count(levels_) / kStep + 1; },
         .file = "btn_sort_pulldown_commander_plus_battlefield_word.ani",
         .heights = {16},
         .show =
             [=](int index, const Ref<Node>& row) {
               row->At("sort_label")->setString(tr("loc_hero_level", {getLevel(index)}));
             },
         .click =
             [=, this](int index, const Ref<Node>&) {
               OpenList(false);
               Show(getLevel(index));
             }});
  }

  std::int64_t modelId_ = 0;
  // Keyed by level, so the last entry is the highest one.
  std::map<int, Ref<ConfigRow>> levels_;
  Ref<Node> list_;
};

const RegisterWindow<WindowHeroWeaponPriview> kHeroWeaponPreview(HeroWeaponPreviewParam::kWindow);

}  // namespace
