#include "app/books.h"

#include <map>

#include "app/world/heroes.h"
#include "app/world/items.h"
#include "game/common/localization.h"
#include "game/heroes/data_hero.h"
#include "game/items/items.h"
#include "game/player/resources.h"
#include "host/enums.h"
#include "host/net/local_server.h"

namespace {

using Possessions = std::map<std::string, double>;

void List(const std::vector<Ref<HeroRecord>>& heroes, Possessions& owned) {
  for (const auto& hero : heroes) {
    const std::string name = "hero " + ToText(hero->heroId);
    owned[name] = 1;
    owned[name + ", level"] = hero->level;
    owned[name + ", star"] = hero->star;
    owned[name + ", stage"] = hero->stage;
  }
}

}  // namespace

std::string FindUnbooked() {
  Possessions seen, kept;
  const TRBGamePlayer& player = server.player;
  const std::pair<int, std::optional<double>> resources[] = {
      {1, player.gold}, {2, player.wood},    {3, player.oil},
      {4, player.iron}, {5, player.diamond}, {ResourceType::Munition, sampleMunition}};
  for (const auto& [code, amount] : resources) {
    seen["resource " + ToText(code)] = GetPlayerResource(code);
    kept["resource " + ToText(code)] = amount.value_or(0);
  }
  for (const auto& [item, count] : sampleItems) {
    seen["item " + ToText(item)] = static_cast<double>(GetItemNum(item));
    kept["item " + ToText(item)] = static_cast<double>(count);
  }
  List(gHeroData.heroes, seen);
  List(sampleHeroes.heroes, kept);
  for (const auto& [name, amount] : kept) seen.try_emplace(name, 0);
  for (const auto& [name, amount] : seen) {
    if (amount != kept[name]) {
      return name + ": " + ToText(amount) + " in the game, " + ToText(kept[name]) + " at the server";
    }
  }
  return {};
}
