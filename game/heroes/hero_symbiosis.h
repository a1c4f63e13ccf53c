// Symbiosis: a hero in one of the slots has the level and stage that the server derives from the five strongest ones,
// as far as his quality allows. What he had before comes back when he leaves it.
//
// Diamonds and items are booked by the callers. None of these shows a busy overlay or posts that a hero has changed.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "game/heroes/data_hero.h"

struct ItemRecord;

Ref<SymbiosisSlotRecord> GetHeroSymbiosisSlotInfoById(int slot);  // empty while it is locked
// The heroes that give level and stage; empty before it was asked for.
const std::vector<std::int64_t>& GetHeroSymbiosisHeroIdList();

void RequestHeroSymbiosisInfo(std::function<void()> callback = {});
void RequestUnlockSymbiosisSlot(int slot, std::function<void()> callback = {});
void RequestHeroSymbiosisSlotUp(int slot, std::int64_t heroId, std::function<void()> callback = {});
void RequestHeroSymbiosisSlotDown(int slot, std::function<void()> callback = {});
// Shortens the time until the slot takes the next hero: with speed-up items, or to its end for diamonds.
void RequestHeroSymbiosisSlotSpeed(int slot, bool useDiamond, const std::vector<ItemRecord>& items,
                                   std::function<void()> callback = {});

bool IsInSymbiosisSlot(std::int64_t heroId);
// Gives a hero the level and stage of those in the slots. Until the server has sent these, he keeps his own.
void ApplySymbiosis(HeroRecord& hero);

void MergeSymbiosisPush(std::string_view data);
