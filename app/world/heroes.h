// The heroes of the sample player, as the server knows them. Whoever grants, takes or changes one there does it in
// these records: they are what the next reply shows.
#pragma once

#include <vector>

#include "game/heroes/data_hero.h"
#include "game/heroes/formation_records.h"

extern HeroesReply sampleHeroes;
extern std::vector<Ref<HeroBookRecord>> sampleHeroBooks;
extern FormationsReply sampleArenaFormations;

Ref<HeroRecord> FindSampleHero(std::int64_t heroId);  // empty when there is none
Ref<HeroRecord> AddSampleHero(std::int64_t modelId, int star);
