// The hero books: for each model the stars that the player has reached with any hero of it, and then activated.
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
int GetCurHeroCollectionStarNum();  // activated stars
int GetHeroCollectionAwakeCount();  // awakened books of the list
int GetHeroesAwakeCount();          // and those of models that it lacks

struct CollectionAttr {
  double hp = 0, atk = 0;  // percent
};
CollectionAttr GetCollectionAttrByStar(std::int64_t star);  // 0 for a number of stars that has no row
double GetHeroCollectionAddHpPro();
double GetHeroCollectionAddAtkPro();

// ---- Storing them ----

Ref<HeroBookRecord> GetOneCollectionDataByModelId(std::int64_t modelId);
void UpdateHeroCollectionData(std::vector<Ref<HeroBookRecord>> books);  // all of them; an empty list wasn't sent
void UpdateOneCollectionData(const Ref<HeroBookRecord>& book);
void UpdateHeroCollectionAddAttr();  // after each change

// ---- Requests ----

void RequestHeroCollection(std::function<void()> callback = {});
// Activates the next star of a model's book, or awakens it.
void RequestUpgradeCollection(std::int64_t modelId, std::function<void()> callback = {});
