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
// The rows whose heroes may already be shown, the highest quality first.
std::vector<Ref<ConfigRow>> GetShownBooks();
int GetCurHeroCollectionStarNum();  // activated stars
int GetHeroCollectionAwakeCount();  // awakened books of GetHeroCollectionList
int GetHeroesAwakeCount();          // all awakened books

struct CollectionAttr {
  double hp = 0, atk = 0;  // percent
};
CollectionAttr GetCollectionAttrByStar(std::int64_t star);  // 0 for a number of stars that has no row
double GetHeroCollectionAddHpPro();
double GetHeroCollectionAddAtkPro();

// ---- One book ----

enum class BookPhase {
  Missing,   // the player has never owned the hero
  Activate,  // the first star can be activated
  Raise,     // a further star can be activated
  Waiting,   // for the hero's next star
  Full,      // all stars are active, and the book can never be awakened
  Asleep,    // all stars are active, and the book can't be awakened yet
  Awaken,    // the book can be awakened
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
