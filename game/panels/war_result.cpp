/*
 * Shows how a fight ended in a window's layout: first the outcome with its music, then a centred
 * row of cards for what the player lost. PlayWarOutcome needs only a root with the right
 * animations, while ShowWarResult calls it and fills in the rest. The cards are made anew from the
 * loss record on each call, and a text takes their place when the record yields none.
 */
#include "game/panels/war_result.h"

#include <vector>

#include "game/battle/battle_outcome.h"
#include "game/battle/battle_reports.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/panels/army_cards.h"
#include "game/player/config_models.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/ui/node.h"

namespace {

constexpr std::uint32_t kLostColor = 0xee4d4dff;

// Works for both card layouts, since a troop's nested card and the elite card itself each have a
// "card_icon" and a "number_label". `lost` comes as a positive count and gets its minus here: 12
// reads "-12".
void ShowArmy(const Ref<Node>& card, std::int64_t model, std::int64_t lost) {
  ShowArmyIcon(card->At("card_icon"), model, DataPlayer.GetNationType());
  card->At("number_label")->setString("-" + ToText(lost));
  card->At("number_label")->setTextColor(kLostColor);
}

std::vector<Ref<Node>> MakeCards(const BattleLossRecord& losses, bool isEliteMoving) {
  std::vector<Ref<Node>> cards;
  for (const LostHeroRecord& lost : losses.mineHeroes) {
    // Only a fallen hero gets a card: one with HP left is skipped, and so is one whose data isn't
    // found.
    const auto hero = lost.currHp <= 0 ? GetHeroDataByHeroId(lost.heroId) : Ref<HeroRecord>();
    if (!hero) continue;
    cards.push_back(Node::createNodeFromFile("card_effect_hero_army_item.ani"));
    cards.back()->playAnimation("card");
    ShowHeroHeadIcon(
        cards.back()->At("head_card_anim"),
        {.heroModelId = hero->modelId, .star = hero->star, .level = hero->level, .weaponLvl = hero->weaponLvl});
  }
  if (losses.mineElite.modelId > 0 && losses.mineElite.lostCount > 0) {
    cards.push_back(Node::createNodeFromFile("army_card_battlefield_ui.ani"));
    const Ref<Node>& card = cards.back();
    if (isEliteMoving) {
      card->playLoop("Push");
    } else {
      card->playAnimation("Push", 0, true);
    }
    card->setSkin("ordinary");
    card->At("elite")->setVisible(true);
    card->At("emblem_anim")->setSkin(GetNationName(DataPlayer.GetNationType()));
    ShowArmy(card, losses.mineElite.modelId, losses.mineElite.lostCount);
  }
  for (const LostTroopRecord& lost : losses.mineTroops) {
    if (lost.deadCount <= 0) continue;
    cards.push_back(Node::createNodeFromFile("card_effect_hero_army_item.ani"));
    cards.back()->playAnimation("army");
    ShowArmy(cards.back()->At("army_card_anim"), lost.ctId, lost.deadCount);
  }
  return cards;
}

}  // namespace

void PlayWarOutcome(const Ref<Node>& root, int starNum) {
  // Set before an animation starts, so that an early mark isn't missed.
  root->callbackAnimEvent = [](const Ref<Node>&, const std::string& mark) {
    if (mark == "se1" || mark == "se2" || mark == "se3") {
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_battle_get_star);
    }
  };
  if (starNum != 0) {
    // The count is part of the animation's name: 3 plays "win_star3", so the layout needs one for
    // each count that can come.
    root->playAnimation("win_star" + ToText(starNum));
    SoundManager.PlaySoundEffect(ENUM_SOUND_INDEX::MUSIC_WIN_BATTLE, false);
  } else {
    root->playAnimation("fail");
    SoundManager.StopSoundEffect(ENUM_SOUND_INDEX::MUSIC_ESCAPE_BATTLE);
    SoundManager.PlaySoundEffect(ENUM_SOUND_INDEX::MUSIC_LOSE_BATTLE, false);
  }
}

void ShowWarResult(const Ref<Node>& root, const BattleOutcome& outcome, const BattleLossRecord& losses,
                   bool isEliteMoving) {
  PlayWarOutcome(root, outcome.starNum);
  root->At("res_anim")->setVisible(false);
  root->At("prop_anim")->setVisible(false);
  SetButtonText(ButtonAt(root, "fanhui"), tr("loc_back"));

  constexpr double kSpacing = 53;
  const Ref<Node> area = root->At("army_area");
  area->removeAllChildren();
  const auto cards = MakeCards(losses, isEliteMoving);
  const Size& size = area->getContentSize();
  for (std::size_t i = 0; i < cards.size(); ++i) {
    // The distance from the middle, in cards: three cards get -1, 0 and 1, two get -0.5 and 0.5.
    // The casts come before the subtraction because unsigned numbers would wrap below zero.
    const double fromMiddle = static_cast<double>(i) - (static_cast<double>(cards.size()) - 1) / 2;
    cards[i]->setPosition(size.width / 2 + fromMiddle * kSpacing, size.height / 2);
    area->addChild(cards[i]);
  }
  root->At("injuries_label")->setString(tr("loc_battle_injuries"));
  const Ref<Node> none = root->At("goodgame_label");
  none->setString(tr("loc_goodgame"));
  none->setTextColor(0x73d94bff);
  none->setVisible(cards.empty());
}
