/*
 * Shows one hero with his name and icon and asks the player to confirm him. The parameter is
 * stored at opening, and the buttons read it later. Confirming passes the hero's model and a
 * closing function to the caller, who thus decides when the window goes; cancelling closes it
 * without calling anyone.
 */
#include "game/activity/windows/window_1052_common_hero_sure.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowCommonHeroSure : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_reward_hero_1.ani");
    root->At("title/title_label")->setString(tr("loc_title_tips"));
    root->At("time_label")->setString("");
    SetButtonText(ButtonAt(root, "confirm"), tr("loc_button_confirm"));
    SetButtonText(ButtonAt(root, "quxiao"), tr("loc_pop_button_cancel"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "quxiao" || type == "guanbi") GoBack();
      if (type != "confirm") return;
      // A local copy keeps the function alive while it runs, even if the window is given a new
      // parameter meanwhile.
      const auto callBack = param_.callBack;
      if (callBack) callBack(param_.heroId, WhileOpen([this] { GoBack(); }));
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<HeroConfirmParam>(param);
    const std::int64_t heroId = param_.heroId;
    root->At("desc_label")->setString(tr("loc_activity_choose_main_reward_confirm", {Local::GetCommanderName(heroId)}));
    ShowHeroHeadIcon(root->At("hero_anim"), {.heroModelId = heroId, .star = GetStar(heroId), .level = 1});
  }

 private:
  // The star of the hero card that his fragments make.
  static int GetStar(std::int64_t heroId) {
    // Two lookups lead to the star: the hero's shard_exchange_1 names an item, and that item's
    // item_para3 is the star. If either row is missing, the star is 0.
    const auto hero = GetHeroCfgById(heroId);
    const auto item = hero ? GetItemById(hero->intValue("shard_exchange_1")) : Ref<ConfigRow>();
    return item ? item->int32Value("item_para3") : 0;
  }

  HeroConfirmParam param_;
};

const RegisterWindow<WindowCommonHeroSure> kHeroSure(HeroConfirmParam::kWindow);

}  // namespace
