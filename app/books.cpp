/*
 * Puts what the game holds and what the sample server has on record into two maps from a name to a
 * number, and reports the first name whose numbers differ. The List functions fill either map, so
 * both sides get the same names for the same things, and a name is all that ties the two together.
 * Something that one side lacks counts as 0 there. The maps are sorted, so the first difference is
 * the first by name and not the oldest or the gravest.
 */
#include "app/books.h"

#include <map>
#include <tuple>

#include "app/world/activities.h"
#include "app/world/elite_army.h"
#include "app/world/equipment.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/items/items.h"
#include "game/player/cosmetics.h"
#include "game/player/data_player.h"
#include "game/player/resources.h"
#include "host/city.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/local_server.h"

namespace {

using Possessions = std::map<std::string, double>;

// Takes any container of pairs of id and level, such as a hero's talents. A list of cosmetics
// would fit here too, but goes to its own function below, because C++ prefers a plain function to
// a template that fits equally well.
template <class Levels> void List(const std::string& name, const Levels& levels, Possessions& owned) {
  for (const auto& [id, level] : levels) owned[name + ToText(id)] = static_cast<double>(level);
}

void List(const std::vector<Ref<HeroRecord>>& heroes, Possessions& owned) {
  for (const auto& hero : heroes) {
    const std::string name = "hero " + ToText(hero->heroId);
    // Marks that he is owned at all. Without it, a hero whom one side lacks would go unnoticed if
    // his numbers were all 0.
    owned[name] = 1;
    owned[name + ", level"] = hero->level;
    owned[name + ", star"] = hero->star;
    owned[name + ", stage"] = hero->stage;
    owned[name + ", weapon"] = hero->weaponLvl;
    List(name + ", talent ", hero->awakes, owned);
    List(name + ", friendship ", hero->friendships, owned);
  }
}

void List(const std::vector<Ref<HeroEquipRecord>>& pieces, Possessions& owned) {
  for (const auto& piece : pieces) owned["equipment " + ToText(piece->id) + ", level"] = piece->lvl;
}

// The components come as a list of their own, because the game keeps them apart from the record of
// its elite armies.
void List(const EliteArmysRecord& elites, const std::vector<Ref<EliteComponentRecord>>& components,
          Possessions& owned) {
  for (const auto& troop : elites.troops) owned["elite army " + ToText(troop->eliteId)] = troop->level;
  for (const auto& piece : elites.equipments) owned["elite equipment " + ToText(piece->pos)] = piece->level;
  for (const auto& component : components) owned["component " + ToText(component->pos)] = component->level;
}

void List(const std::string& kind, const std::vector<Ref<CosmeticRecord>>& cosmetics, Possessions& owned) {
  for (const auto& cosmetic : cosmetics) owned[kind + ToText(cosmetic->cfgId)] = 1;
}

void List(const std::vector<TRBBuilding>& buildings, const std::vector<TRBTechnology>& technologies,
          Possessions& owned) {
  for (const TRBBuilding& building : buildings) {
    // A building that the server hasn't heard of would be reported as a difference, since it has
    // no entry there.
    if (!host::IsKnownToServer(building)) continue;
    const std::string name = "building " + ToText(building.id.value_or(0));
    owned[name + ", level"] = building.level.value_or(0);
    owned[name + ", troops"] = building.armyCount.value_or(0);
    // The end is compared as a point in time, so a job that was sped up on one side alone shows
    // even while level and troops still agree.
    owned[name + ", end of its job"] = static_cast<double>(building.completeTime.value_or(0));
  }
  for (const TRBTechnology& research : technologies) {
    const std::string name = "research on " + ToText(research.modelId.value_or(0));
    owned[name + ", level"] = research.level.value_or(0);
    owned[name + ", end"] = static_cast<double>(research.completeTime.value_or(0));
  }
}

}  // namespace

std::string FindUnbooked() {
  Possessions seen, kept;
  const TRBGamePlayer& player = server.player;
  // The sixth amount isn't in the player's record: the sample server keeps munition in a variable
  // of its own.
  const std::pair<int, std::optional<double>> resources[] = {
      {1, player.gold}, {2, player.wood},    {3, player.oil},
      {4, player.iron}, {5, player.diamond}, {ResourceType::Munition, sampleMunition}};
  for (const auto& [code, amount] : resources) {
    seen["resource " + ToText(code)] = GetPlayerResource(code);
    kept["resource " + ToText(code)] = amount.value_or(0);
  }
  // The server's list decides which items are compared, and the game is asked for its count of
  // each.
  for (const auto& [item, count] : sampleItems) {
    seen["item " + ToText(item)] = static_cast<double>(GetItemNum(item));
    kept["item " + ToText(item)] = static_cast<double>(count);
  }
  List(GameScriptDataCenter.buildings, GameScriptDataCenter.technologies, seen);
  List(server.buildings, server.technologies, kept);
  seen["player's level"] = DataPlayer.GetPlayerLevel();
  kept["player's level"] = player.level.value_or(0);
  // The four limits are compared as one sum, so a difference names the storage and not the
  // resource.
  seen["storage"] = DataPlayer.maxGold + DataPlayer.maxWood + DataPlayer.maxOil + DataPlayer.maxIron;
  kept["storage"] =
      player.maxGold.value_or(0) + player.maxWood.value_or(0) + player.maxOil.value_or(0) + player.maxIron.value_or(0);
  List(gHeroData.heroes, seen);
  List(sampleHeroes.heroes, kept);
  List(gEquipData.equips, seen);
  List(ListSampleEquips(), kept);
  // The game keeps the components in a map by position, but List wants a plain list. The keys can
  // go, since List takes the position from the component itself.
  std::vector<Ref<EliteComponentRecord>> components;
  for (const auto& [pos, component] : gEliteArmyData.components) components.push_back(component);
  List(gEliteArmyData.eliteArmyData, components, seen);
  List(sampleElites, sampleElites.components, kept);
  const std::tuple<const char*, const std::vector<Ref<CosmeticRecord>>&, const std::vector<Ref<CosmeticRecord>>&>
      cosmetics[] = {{"head ", gPlayerData.heads, sampleCosmetics.headIcons},
                     {"frame ", gPlayerData.frames, sampleCosmetics.headFrames},
                     {"castle ", gPlayerData.castleSkins, sampleCosmetics.castleSkin},
                     {"name board ", gPlayerData.nameBoardSkins, sampleCosmetics.nameSkin},
                     {"march ", gPlayerData.marchSkins, sampleCosmetics.marchSkin}};
  for (const auto& [kind, ofGame, ofServer] : cosmetics) {
    List(kind, ofGame, seen);
    List(kind, ofServer, kept);
  }
  seen["token coins"] = gPlayerData.tokenCoin;
  kept["token coins"] = static_cast<double>(sampleTokenCoins);
  // Gives the game a 0 for what only the server has, so that the loop over seen meets those names
  // too. If hero 7 is only at the server, this leads to "hero 7: 0 in the game, 1 at the server".
  for (const auto& [name, amount] : kept) seen.try_emplace(name, 0);
  for (const auto& [name, amount] : seen) {
    // Amounts have to be exactly equal. For a name that only the game has, kept[name] adds a 0,
    // which is then what the message shows for the server.
    if (amount != kept[name]) {
      return name + ": " + ToText(amount) + " in the game, " + ToText(kept[name]) + " at the server";
    }
  }
  return {};
}
