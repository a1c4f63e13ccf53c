/*
 * Asks for confirmation before a hero leaves his symbiosis slot, and shows him twice: as he is now
 * and as he will be with his own level and stage. The texts, with the rest time of the slot from
 * the config, are set once; the callback and the two cards are set at each opening. Confirming
 * hands the callback to CloseAfter, while the other two buttons just close.
 */
#include "game/heroes/windows/roster/window_426_hero_symbiosis_remove.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"

namespace {

class WindowHeroSymbiosisRemove : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_remove_symbiosis.ani", Size{366, 248});
    // The product is formed before the cast, so a configured 1.5 gives 90 and not 60. A value that
    // can't be read as a number counts as 0.
    const auto seconds =
        static_cast<std::int64_t>(ToNumber(GetHeroCommonCfg(HeroCfg::kSymbiosisRest)).value_or(0) * 60);
    root->At("title/title_label")->setString(tr("loc_hero_symbiosis_cancel"));
    root->At("backup_label")->setString(tr("loc_hero_symbiosis_backup"));
    SetButtonText(ButtonAt(root, "quxiao"), tr("loc_cancel"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_confirm"));
    root->At("tips_label")
        ->setString(tr("loc_hero_symbiosis_cancel_tips", {timeutils::FormatTimePeriod(seconds).text}));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi" || type == "quxiao") GoBack();
      if (type == "queren") CloseAfter(callback_);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const SymbiosisRemoveParam opened = *ReadParam<SymbiosisRemoveParam>(param);
    // Stored before the hero is looked up, so that confirming works with this opening's callback
    // even if his record is gone and the cards stay as they were.
    callback_ = opened.callback;
    const auto hero = GetHeroDataByHeroId(opened.heroId);
    if (!hero) return;
    ShowCard("card_anim1", *hero, hero->level, hero->stage);
    // A hero without original values has nothing to fall back to, and the second card repeats the
    // present ones. With level 50 and an original level of 20, the cards show 50 and 20.
    ShowCard("card_anim2", *hero, hero->originalLevel.value_or(hero->level), hero->originalStage.value_or(hero->stage));
  }

 private:
  void ShowCard(const char* path, const HeroRecord& hero, int level, int stage) {
    // The level and stage are changed in this description alone; the hero's record stays as it is.
    HeroIconParam icon = DescribeHero(hero);
    icon.level = level;
    icon.stage = stage;
    const Ref<Node> card = root->At(path);
    ShowPlainCard(card, icon);
    card->At("desc_label")->setVisible(false);
  }

  std::function<void()> callback_;
};

const RegisterWindow<WindowHeroSymbiosisRemove> kRemove(SymbiosisRemoveParam::kWindow);

}  // namespace
