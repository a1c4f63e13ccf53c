// The middle of the hero's window: he himself before the background of his nation, and what can be done with him there.
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/spine_figure.h"
#include "game/common/texture_pool.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/windows/detail/hero_detail.h"
#include "game/heroes/windows/growth/window_420_hero_reset.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/platform.h"

void WindowHeroDetail::UpdateHeroBg() {
  const std::string nation = GetNationName(static_cast<int>(heroConfig->intValue("nation")));
  const std::string name = "commander_bg_" + nation;
  CommanderBGTexPool.ShowFrame(root->At("bg"), name + "/" + name + ".png");
  root->At("nation_eff")->playAnimation(nation);
}

void WindowHeroDetail::UpdateMiddle() {
  const Ref<Node> middle = root->At("middle_anim"), portrait = middle->At("commander_role");
  const int type = GetTabType();
  const bool isHidden = type == Hero_Detail_Btn_Type::HeroSkin || type == Hero_Detail_Btn_Type::HeroWeapon;
  const std::string& spine = heroConfig->strValue("spine");
  portrait->setVisible(spine.empty());
  if (spine.empty()) {
    RemoveSpineFigure(middle);
    CommanderTexPool.ShowFrame(portrait->At("commander_portrait"), heroConfig->strValue("portrait"));
    portrait->setSkin("light");
  } else {
    const auto figure = ShowSpineFigure(middle, spine, "idle1", -1);
    figure->setAnchorPoint(portrait->getAnchorPoint());
    figure->setPosition(portrait->getPosition());
    figure->setVisible(!isHidden);
    AddSpineTexture(spine + ".png");
  }

  middle->At("reset_btn")->setVisible(static_cast<bool>(heroData));
  const Ref<Node> lock = middle->At("lock_btn");
  lock->setVisible(static_cast<bool>(heroData));
  if (heroData) lock->setSkin(heroData->isLock ? "lock" : "open");
  UpdateArrows();
  middle->At("equip_anim")->setVisible(type == Hero_Detail_Btn_Type::HeroEquip);
  UpdateWeaponIcon(heroWeaponLevel, middle->At("plus_lv_anim"));
  GetTab().UpdateMiddle();
}

void WindowHeroDetail::UpdateArrows() {
  for (const char* arrow : {"front_btn", "next_btn"}) root->At(arrow)->setVisible(GetWalkedList().size() > 1);
}

void WindowHeroDetail::LockHero() {
  if (!heroData) return;
  const bool lock = !heroData->isLock;
  RequestHeroLock(heroId, lock, [lock, show = WhileOpen([this] {
                                         ReadHero();
                                         UpdateMiddle();
                                       })]() mutable {
    show();
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr(lock ? "loc_hero_lock_tips" : "loc_hero_unlock_tips"));
  });
}

void WindowHeroDetail::ResetHero() {
  if (!heroData) return;
  const char* refusal = heroData->symbiosis            ? "loc_error_hero_in_symbiosis_tips"
                        : heroData->isLock             ? "loc_hero_reset_tips1"
                        : !GetHeroIsNurturance(heroId) ? "loc_hero_reset_tips2"
                                                       : nullptr;
  if (refusal) return GlobleFunc.ShowWarningMessageOnMessageLayer(tr(refusal));
  OpenWindow(420, HeroResetParam{heroId});
}
