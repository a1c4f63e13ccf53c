#include "app/command.h"
#include "game/common/localization.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/host.h"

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

std::string PrintBooks() {
  return "Books: " + ToText(GetCurHeroCollectionStarNum()) + " stars, health +" + ToText(GetHeroCollectionAddHpPro()) +
         "%, attack +" + ToText(GetHeroCollectionAddAtkPro()) + "%\n";
}

std::string PrintHeroes() {
  std::string text = ToText(gHeroData.heroes.size()) + " of at most " + ToText(gHeroData.capacity) + " heroes:\n";
  for (const auto& hero : gHeroData.heroes) text += PrintHero(*hero);
  return text + PrintBooks();
}

std::string RaiseBook(int modelId) {
  if (!GetOneCollectionDataByModelId(modelId)) throw Refusal("there is no book of model " + ToText(modelId));
  RequestUpgradeCollection(modelId);
  host::Settle();
  return PrintBooks();
}

std::string RaiseWeapon(int heroId) {
  const auto hero = GetHeroDataByHeroId(heroId);
  if (!hero) throw Refusal("there is no hero " + ToText(heroId));
  if (!IsHeroWeapon(hero->modelId, hero->star)) throw Refusal("he can't use an exclusive weapon");
  RequestHeroWeaponUp(hero, hero->weaponLvl > 0 ? 2 : 1);
  host::Settle();
  return PrintHero(*GetHeroDataByHeroId(heroId));
}

std::string DoWithHeroes(const CommandLine& line) {
  if (line.words.size() < 2) return PrintHeroes();
  const std::string& action = line.words[1];
  if (action == "book") return RaiseBook(line.Whole(2, "of which model?"));
  if (action == "weapon") return RaiseWeapon(line.Whole(2, "of which hero?"));
  throw Refusal("\"" + action + "\" is nothing that heroes do");
}

const RegisterCommand kHeroes({
    .usage = "heroes [ACTION ID]",
    .purpose = "the player's heroes; raise a model's book or a hero's weapon",
    .run = DoWithHeroes,
    .any =
        [](Dice& dice) {
          if (gHeroData.heroes.empty() || dice.OneIn(3)) return std::string("heroes");
          const HeroRecord& hero = *dice.Pick(gHeroData.heroes);
          return dice.OneIn(2) ? "heroes book " + ToText(hero.modelId) : "heroes weapon " + ToText(hero.heroId);
        },
});

}  // namespace
