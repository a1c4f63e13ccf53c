/*
 * Shows a skin's attributes at the level before and at the level just reached. OnOpenWindow keeps
 * the parameter in skin_, because Show runs again from OnDoEvent when items change and has to work
 * without it.
 */
#include "game/heroes/windows/detail/window_343_hero_skin_up.h"

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/heroes/hero_skins.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowHeroSkinUp : public WindowBase {
 public:
  void InitUI() override {
    InitModal("battlefield_skin_upgrade_eff_hero.ani", Size{});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    skin_ = *ReadParam<HeroSkinUpParam>(param);
    if (!skin_.skinCfg) return GoBack();
    root->playAnimation("appear");
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_items_updated) Show();
    return true;
  }

 private:
  void Show() {
    const auto& [cfg, level] = skin_;
    // Both lists come from the same skin row: for level 5 they are those of levels 4 and 5.
    const auto old = GetHeroCurSkinAttr(cfg, level - 1), now = GetHeroCurSkinAttr(cfg, level);
    root->At("title_label")->setString(tr("loc_hero_skin_levelup_succ"));
    CommanderTexPool.ShowFrame(root->At("icon"), cfg->strValue("res_ui"));
    root->At("lv_label1")->setString(tr("loc_hero_level", {level - 1}));
    root->At("lv_label2")->setString(tr("loc_hero_level", {level}));
    // The earlier level's number of attributes picks the layout, and the loop follows the same
    // list, so it asks only for the labels of that layout. An attribute missing from the new level
    // gets an empty number.
    root->setSkin("attribute" + ToText(old.size()));
    for (int i = 0; i < Count(old); ++i) {
      root->At("attribute_label" + ToText(i + 1))->setString(old[i].title + old[i].valueStr);
      root->At("attribute_number_label" + ToText(i + 1))->setString(i < Count(now) ? now[i].valueStr : "");
    }
  }

  HeroSkinUpParam skin_;
};

const RegisterWindow<WindowHeroSkinUp> kHeroSkinUp(HeroSkinUpParam::kWindow);

}  // namespace
