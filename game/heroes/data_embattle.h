// The two formations of the hero arena, as the server keeps them.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <unordered_map>

using HeroFormation = std::map<int, std::int64_t>;  // slot to hero ID; may name heroes that are gone

struct EmbattleData {
  HeroFormation attackList, defendList;
  std::int64_t heroArenaAttackFight = 0;                      // summed over the attackers that are owned
  bool isRequestHeroArenaFormation = false;                   // both have been fetched
  std::unordered_map<std::int64_t, bool> heroArenaDefendMap;  // the heroes in defendList
};

extern EmbattleData gEmbattleData;

void ClearEmbattleData();
void RequestArenaList(std::function<void()> callback = {});  // calls back also when the reply is unreadable
