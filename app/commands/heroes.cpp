#include "app/command.h"
#include "game/common/localization.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

std::string PrintHero(const HeroRecord& hero) {
  std::string text = "  " + ToText(hero.heroId) + " " + Local::GetCommanderName(hero.modelId) + ", level " +
                     ToText(hero.level) + ", star " + ToText(hero.star) + ", stage " + ToText(hero.stage);
  if (const auto model = GetHeroCfgById(hero.modelId)) {
    text += " (up to level " + ToText(GetHeroLimitLevel(static_cast<int>(model->intValue("quality")))) + ")";
  }
  if (hero.weaponLvl > 0) text += ", weapon " + ToText(hero.weaponLvl);
  if (const auto skin = GetHeroSkinCfgById(hero.skinId)) text += ", wears " + tr(skin->strValue("name"));
  if (CheckIsWoundHero(hero.heroId)) text += ", wounded";
  if (hero.isLock) text += ", locked";
  return text + "\n";
}

std::string PrintHeroes(const CommandLine&) {
  std::string text = ToText(gHeroData.heroes.size()) + " of at most " + ToText(gHeroData.capacity) + " heroes:\n";
  for (const auto& hero : gHeroData.heroes) text += PrintHero(*hero);
  return text + "Books: " + ToText(GetCurHeroCollectionStarNum()) + " stars, health +" +
         ToText(GetHeroCollectionAddHpPro()) + "%, attack +" + ToText(GetHeroCollectionAddAtkPro()) + "%\n";
}

const RegisterCommand kHeroes({
    .usage = "heroes",
    .purpose = "the player's heroes, and what his hero books add",
    .run = PrintHeroes,
});

}  // namespace
