/*
 * Fills the sample player's hero roster and star books, and answers the client's requests to list
 * heroes, raise a book and raise a weapon. BeginSampleHeroes replaces both sets of records and
 * then registers the handlers, which work on those same records, so that a change made by one
 * request shows in the next reply. Records are held by reference: what FindSampleHero returns is
 * the stored hero, and writing to it changes the roster. Weapons are paid for from the bag through
 * TakeSampleItems.
 */
#include "app/world/heroes.h"

#include <algorithm>
#include <tuple>
#include <unordered_map>
#include <utility>

#include "app/world.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_weapon.h"
#include "host/clock.h"

HeroesReply sampleHeroes;
std::vector<Ref<HeroBookRecord>> sampleHeroBooks;

Ref<HeroRecord> FindSampleHero(std::int64_t heroId) {
  const auto found = std::ranges::find(sampleHeroes.heroes, heroId, [](const auto& hero) { return hero->heroId; });
  return found == sampleHeroes.heroes.end() ? Ref<HeroRecord>() : *found;
}

std::map<std::int64_t, BattleHeroRecord> DescribeSampleLineUp(const std::map<std::int64_t, std::int64_t>& formation) {
  std::map<std::int64_t, BattleHeroRecord> heroes;
  for (const auto& [slot, heroId] : formation) {
    // Slots keep their numbers and aren't closed up: if only the hero in slot 2 of slots 1 to 3 is
    // gone, the result has slots 1 and 3.
    if (const auto hero = FindSampleHero(heroId)) {
      heroes[slot] = {
          .heroId = heroId, .modelId = hero->modelId, .level = hero->level, .star = hero->star, .stage = hero->stage};
    }
  }
  return heroes;
}

namespace {

// Reads isSamplePlayerNew, as OwnBooks does, so the flag must be settled before BeginSampleHeroes
// runs; otherwise roster and books wouldn't match.
void OwnHeroes() {
  if (isSamplePlayerNew) {
    sampleHeroes = {.capacity = 50};  // his nation will send another one
    sampleHeroes.heroes = {MakeRef(HeroRecord{.heroId = 70001, .modelId = 3001, .star = 1, .initStar = 1})};
    return;
  }
  const HeroRecord heroes[] = {
      // The heroes who grow by fragments: each model once, under its own ID.
      {.heroId = 4007,
       .modelId = 4007,
       .level = 32,
       .exp = 1'200,
       .star = 6,
       .initStar = 2,
       .stage = 8,
       .awakes = {{1, 2}, {2, 1}},
       .weaponLvl = 3},
      {.heroId = 4001, .modelId = 4001, .level = 24, .star = 5, .initStar = 2, .stage = 5},
      {.heroId = 3006,
       .modelId = 3006,
       .level = 28,
       .exp = 450,
       .star = 3,
       .initStar = 1,
       .stage = 6,
       .skinId = 300602},
      {.heroId = 3007, .modelId = 3007, .level = 20, .star = 2, .initStar = 1, .stage = 3},
      {.heroId = 3008, .modelId = 3008, .level = 12, .star = 1, .initStar = 1, .stage = 1},
      // Cards, some of them twice.
      {.heroId = 70001, .modelId = 3010, .level = 15, .star = 2, .initStar = 1, .stage = 2, .isLock = true},
      {.heroId = 70002, .modelId = 3010, .star = 1, .initStar = 1},
      {.heroId = 70003, .modelId = 3011, .level = 10, .star = 1, .initStar = 1},
      {.heroId = 70004, .modelId = 3012, .level = 5, .star = 2, .initStar = 2},
      {.heroId = 70005, .modelId = 3012, .star = 2, .initStar = 2},
      {.heroId = 70006, .modelId = 3002, .star = 1, .initStar = 1},
      {.heroId = 70007, .modelId = 3001, .star = 1, .initStar = 1},
      {.heroId = 70008, .modelId = 3001, .star = 1, .initStar = 1},
      {.heroId = 70009, .modelId = 3001, .star = 1, .initStar = 1},
      {.heroId = 70010, .modelId = 3001, .level = 3, .star = 1, .initStar = 1},
      {.heroId = 70011, .modelId = 3001, .star = 1, .initStar = 1},
      {.heroId = 70012, .modelId = 3011, .level = 18, .star = 5, .initStar = 1, .stage = 2},
  };
  // Assigning a fresh reply also empties the lists of heroes and skins, so the push_backs below
  // can't add to those of an earlier start.
  sampleHeroes = {.capacity = 50};
  for (const HeroRecord& hero : heroes) sampleHeroes.heroes.push_back(MakeRef<HeroRecord>(hero));
  // The clock counts milliseconds and this time is in seconds: the wound dates from ten minutes
  // before the start.
  const std::int64_t hitAt = host::clocks.serverTime / 1000 - 600;
  sampleHeroes.wounded = {MakeRef(WoundedHeroRecord{3008, hitAt, 3'600, 0.4})};
  for (const auto& [skin, level] : {std::pair{300602, 1}, {400702, 3}}) {
    sampleHeroes.skins.push_back(MakeRef(HeroSkinRecord{skin, level}));
  }
}

// The stars from `from` to `to`; the last ones still have to be activated.
void OwnBook(std::int64_t modelId, int from, int to, int waiting) {
  const auto book = MakeRef(HeroBookRecord{.modelId = modelId});
  // With from 2, to 6 and waiting 1, stars 2 to 5 get state 0, and star 6, being above 6 - 1 = 5,
  // gets state 1.
  for (int star = from; star <= to; ++star) book->states.push_back({star, star > to - waiting ? 1 : 0});
  sampleHeroBooks.push_back(book);
}

void OwnBooks() {
  sampleHeroBooks.clear();
  if (isSamplePlayerNew) return OwnBook(3001, 1, 1, 1);
  // Each book ends at the highest star that the player has of its model: 3011 goes up to 5 because
  // of hero 70012, though 70003 has only 1. Keep the two lists in step when changing either.
  for (const std::int64_t model : {3001, 3002, 3008}) OwnBook(model, 1, 1, 0);
  OwnBook(3011, 1, 5, 0);
  OwnBook(4007, 2, 6, 1);
  OwnBook(4001, 2, 5, 0);
  OwnBook(3006, 2, 3, 1);
  OwnBook(3007, 2, 2, 0);
  OwnBook(3010, 2, 2, 0);
  OwnBook(3012, 2, 2, 1);
}

// One step of a book: its next star, else its awakening.
Ref<HeroBookRecord> RaiseBook(std::int64_t modelId) {
  const auto found = std::ranges::find(sampleHeroBooks, modelId, [](const auto& book) { return book->modelId; });
  if (found == sampleHeroBooks.end()) return {};
  HeroBookRecord& book = **found;
  // The stars are stored in rising order, so when several are ready, each call activates the
  // lowest. The awakening has its turn only when no star is ready, and a book with nothing to
  // raise comes back unchanged.
  const auto next = std::ranges::find(book.states, HeroBookStar::kReady, &HeroBookStar::state);
  if (next != book.states.end()) {
    next->state = HeroBookStar::kActivated;
  } else if (book.awakenState == HeroBookRecord::kReady) {
    book.awakenState = HeroBookRecord::kAwakened;
  }
  TellSamplePower();
  return *found;
}

HeroWeaponUpReply RaiseWeapon(const HeroWeaponUpRequest& request) {
  const auto hero = FindSampleHero(request.heroId);
  if (!hero || !IsHeroWeapon(hero->modelId, hero->star)) throw LocalServer::Refused();
  // The table is keyed by level, so a missing next level means that the weapon can't go higher.
  if (!GetHeroWeaponCfg(hero->modelId).contains(hero->weaponLvl + 1)) throw LocalServer::Refused();
  std::vector<ItemCount> cost;
  for (const auto& [item, count] : request.useItems) cost.push_back({item, count});
  // Payment is the last check. It takes nothing when it fails, so a refusal leaves both bag and
  // weapon as they were.
  if (!TakeSampleItems(cost)) throw LocalServer::Refused();
  TellSamplePower();
  return {++hero->weaponLvl};
}

// The last one of a model stands for all of them in the player's list: let it be the one he has raised, not the one he
// has just won.
HeroesReply ListHeroes() {
  // This copies the list but shares the heroes in it: the swaps below reorder the reply only and
  // leave sampleHeroes in its own order.
  HeroesReply reply = sampleHeroes;
  std::unordered_map<std::int64_t, Ref<HeroRecord>*> last;  // by model
  // Later heroes overwrite earlier ones, which leaves the place of each model's last hero. The
  // pointers stay valid because the list doesn't grow or shrink afterwards.
  for (Ref<HeroRecord>& hero : reply.heroes) last[hero->modelId] = &hero;
  for (Ref<HeroRecord>& hero : reply.heroes) {
    Ref<HeroRecord>& shown = *last[hero->modelId];
    // The last place holds the best hero met so far. Level counts first and stars only break a
    // tie, so level 18 with 1 star beats level 10 with 5.
    if (std::tie(hero->level, hero->star) > std::tie(shown->level, shown->star)) std::swap(hero, shown);
  }
  return reply;
}

}  // namespace

void BeginSampleHeroes() {
  OwnHeroes();
  OwnBooks();
  server.On<HeroesRequest>([](const HeroesRequest&) { return ListHeroes(); });
  server.On<HeroBooksRequest>([](const HeroBooksRequest&) { return HeroBooksReply{sampleHeroBooks}; });
  server.On<HeroBookUpRequest>([](const HeroBookUpRequest& request) {
    return HeroBookUpReply{RaiseBook(request.modelId)};
  });
  server.On<HeroWeaponUpRequest>(RaiseWeapon);
}
