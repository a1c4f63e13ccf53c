/*
 * Celebrates the level that a friendship has reached, with the bonus before and after. The level
 * is read from the hero's record and not from the parameter, so the record has to be up to date
 * before the window opens. OnOpenWindow locks the mask and starts the animation, whose end unlocks
 * it through the handler set in InitUI.
 */
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/friendships.h"
#include "game/heroes/windows/growth/window_423_hero_friendship.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

class WindowHeroFriendshipUpgrade : public WindowBase {
 public:
  void InitUI() override {
    InitModal("ui_fetters_activation_success_hero.ani", Size{100, 160});
    root->OnClick(GoBackOn("guanbi"));
    root->OnAnimationEnd("appear", [this] { SetCloseableMask(true); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const HeroFriendshipParam opened = *ReadParam<HeroFriendshipParam>(param);
    const auto hero = GetHeroDataByHeroId(opened.heroId);
    const auto model = GetHeroCfgById(opened.modelId);
    const std::int64_t friendship = model ? GetFriendshipId(*model, opened.friendshipIdx) : 0;
    const int level = hero ? GetHeroFriendshipLevel(*hero, friendship) : 0;
    const auto now = GetFriendshipLevel(friendship, level);
    // Also the guard for hero, which is used unchecked below: without him the level is 0, and the
    // lookup has to find nothing for that.
    if (!now) return GoBack();
    const auto before = GetFriendshipLevel(friendship, level - 1);

    root->At("title_label")->setString(tr(level == 1 ? "loc_friendship_active_succ" : "loc_friendship_levelup_succ"));
    const Ref<Node> card = root->At("card1_icon");
    ShowHeroCardIcon(
        card, {.heroModelId = hero->modelId,
               .star = hero->star,
               .level = hero->level,
               .stage = hero->stage,
               .skinName = "card"});
    card->At("lock")->setVisible(hero->isLock);
    // At level 3 the old bonus is that of level 2. At level 1, with no level before it, the old
    // bonus is 0.
    root->At("old_label")->setString(GetFriendshipBonusText(*now, before ? before->bonus : 0));
    root->At("new_label")->setString(ToText(now->bonus));
    SetCloseableMask(false);  // until the player has seen it
    root->playAnimation("appear");
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_friendship_level_up);
  }
};

const RegisterWindow<WindowHeroFriendshipUpgrade> kHeroFriendshipUpgrade(kHeroFriendshipUpgradeWindow);

}  // namespace
