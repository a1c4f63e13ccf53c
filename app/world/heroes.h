// The sample player's heroes, as the server knows them. To grant, take or change one, edit these records: the next
// reply shows them.
#pragma once

#include <map>
#include <vector>

#include "game/battle/battle_units.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/formation_records.h"

void BeginSampleHeroes();

extern HeroesReply sampleHeroes;
extern std::vector<Ref<HeroBookRecord>> sampleHeroBooks;
extern FormationsReply sampleArenaFormations;

Ref<HeroRecord> FindSampleHero(std::int64_t heroId);  // empty when there is none
bool StandsAtSampleCamp(std::int64_t heroId);
std::map<std::int64_t, std::int64_t> GetSampleAttackers();  // at the camps, by camp
std::map<std::int64_t, std::int64_t> GetSampleDefenders();
// A line-up as others see it, without heroes that the player no longer has.
std::map<std::int64_t, BattleHeroRecord> DescribeSampleLineUp(const std::map<std::int64_t, std::int64_t>& formation);
Ref<HeroRecord> AddSampleHero(std::int64_t modelId, int star);
