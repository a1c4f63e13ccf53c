// The middle of the hero's window: the hero before his nation's background, and what can be done with him there.
#include "game/panels/hero_figure.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/windows/detail/hero_detail.h"
#include "game/heroes/windows/growth/window_420_hero_reset.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/platform.h"

// Both the background and the nation's animation come from heroConfig, so it must be set before
// this is called.
void WindowHeroDetail::UpdateHeroBg() {
  ShowHeroBackground(PartAt(root, "bg"), *heroConfig);
  PartAt(root, "nation_eff")->playAnimation(GetNationName(heroConfig->int32Value("nation")));
}

void WindowHeroDetail::UpdateMiddle() {
  const int type = GetTabType();
  // The last argument is false on the skin and weapon tabs and true on the others.
  ShowHeroFigure(*this, PartAt(root, "commander_role")->getParent(), *heroConfig,
                 type != Hero_Detail_Btn_Type::HeroSkin && type != Hero_Detail_Btn_Type::HeroWeapon);
  ShowButton(ButtonAt(root, "chongzhi"), static_cast<bool>(heroData));
  ShowLock();
  UpdateArrows();
  UpdateWeaponIcon(heroWeaponLevel, PartAt(root, "plus_lv_anim"));
  // The tab comes last, so what it adds is applied on top of what the window has just set.
  GetTab().UpdateMiddle();
}

// Looks the record up again instead of using heroData, so the redraw after LockHero's answer shows
// the state as it is then. Without a record the button is hidden and its look stays as it was.
void WindowHeroDetail::ShowLock() {
  const Ref<HeroRecord> hero = GetHeroDataByHeroId(heroId);
  const Ref<Node> lock = ButtonAt(root, "suoding");
  ShowButton(lock, static_cast<bool>(hero));
  if (hero) SetButtonLook(lock, hero->isLock ? "lock" : "open");
}

// Counts the walked list: if only one hero can gain a star, the arrows vanish on that walk even
// though the player owns more heroes.
void WindowHeroDetail::UpdateArrows() {
  for (const char* arrow : {"front_btn", "next_btn"}) PartAt(root, arrow)->setVisible(GetWalkedList().size() > 1);
}

void WindowHeroDetail::LockHero() {
  const Ref<HeroRecord> hero = GetHeroDataByHeroId(heroId);
  if (!hero) return;
  const bool lock = !hero->isLock;
  // The wanted state is captured, so the message tells what was asked for. Only the redraw is
  // bound to the window; the message appears even if the window has closed.
  RequestHeroLock(heroId, lock, [lock, show = WhileShown(this, [](auto& window) { window.UpdateMiddle(); })] {
    show();
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr(lock ? "loc_hero_lock_tips" : "loc_hero_unlock_tips"));
  });
}

void WindowHeroDetail::ResetHero() {
  const Ref<HeroRecord> hero = GetHeroDataByHeroId(heroId);
  if (!hero) return;
  const std::string hindrance = DescribeResetHindrance(*hero);
  // An empty text means that nothing stands in the way.
  if (!hindrance.empty()) return Warn(hindrance);
  OpenWindow(HeroResetParam{heroId});
}
