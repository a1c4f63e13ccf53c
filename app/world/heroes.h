// The heroes of the sample player, as the server knows them. Whoever grants, takes or changes one there does it in
// these records: they are what the next reply shows.
#pragma once

#include <map>
#include <vector>

#include "game/battle/battle_units.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/formation_records.h"

extern HeroesReply sampleHeroes;
extern std::vector<Ref<HeroBookRecord>> sampleHeroBooks;
extern FormationsReply sampleArenaFormations;

Ref<HeroRecord> FindSampleHero(std::int64_t heroId);  // empty when there is none
bool StandsAtSampleCamp(std::int64_t heroId);
std::map<std::int64_t, std::int64_t> GetSampleAttackers();  // who attacks from the camps, by camp
// A line-up as others see it; who isn't the player's any more is left out.
std::map<int, BattleHeroRecord> DescribeSampleLineUp(const std::map<std::int64_t, std::int64_t>& formation);
Ref<HeroRecord> AddSampleHero(std::int64_t modelId, int star);
