// The hero books: for each model, the stars that the player has reached with any of its heroes, and has then activated.
//
// All activated stars together give every hero a bonus, and awakened books raise the caps of levels and stages.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "game/heroes/data_hero.h"

// ---- What the books are worth ----

// A row of ct_hero_collection for each model that has a book.
const std::vector<Ref<ConfigRow>>& GetHeroCollectionList();
// Those whose heroes may already be shown, the highest quality first.
std::vector<Ref<ConfigRow>> GetShownBooks();
int GetCurHeroCollectionStarNum();  // activated stars
int GetHeroCollectionAwakeCount();  // awakened books of the list
int GetHeroesAwakeCount();          // and those of models that it lacks

struct CollectionAttr {
  double hp = 0, atk = 0;  // percent
};
CollectionAttr GetCollectionAttrByStar(std::int64_t star);  // 0 for a number of stars that has no row
double GetHeroCollectionAddHpPro();
double GetHeroCollectionAddAtkPro();

// ---- One book ----

enum class BookPhase {
  Missing,   // the player has never owned the hero
  Activate,  // its first star waits for him
  Raise,     // a further one does
  Waiting,   // for the hero's next star
  Full,      // no star is left, and the hero can't awaken
  Asleep,    // no star is left, and he can't awaken yet
  Awaken,    // he can
  Awakened,
};
BookPhase GetBookPhase(const Ref<HeroBookRecord>& book, const ConfigRow& model, int maxStar);
bool IsBookClaimable(BookPhase phase);
int GetActivatedStar(const Ref<HeroBookRecord>& book);  // 0 without a book

// ---- Storing them ----

Ref<HeroBookRecord> GetOneCollectionDataByModelId(std::int64_t modelId);
void UpdateHeroCollectionData(std::vector<Ref<HeroBookRecord>> books);  // all of them
void UpdateOneCollectionData(const Ref<HeroBookRecord>& book);
void UpdateHeroCollectionAddAttr();  // after each change

// ---- Requests ----

void RequestHeroCollection(std::function<void()> callback = {});
// Activates the next star of a model's book, or awakens it.
void RequestUpgradeCollection(std::int64_t modelId, std::function<void()> callback = {});
