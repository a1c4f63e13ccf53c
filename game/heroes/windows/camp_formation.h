// The line-ups that the hero picker edits: heroes by hero camp, one of attackers and mostly one of defenders for each
// kind of war.
#pragma once

#include <cstdint>
#include <functional>
#include <map>

struct HeroGarrisonListParam;
struct HeroRecord;

// The heroes of a tab, 1 or 2, in the picker opened with these parameters.
std::map<std::int64_t, std::int64_t> GetCampFormation(const HeroGarrisonListParam& param, int tab);
// Whether a hero can't join the line-up at all, because he has already fought.
bool IsLeftOutOfFormation(const HeroGarrisonListParam& param, int tab, const HeroRecord& hero);
// Places a hero. Calls back when the line-up has him; for the player's own camps, events report it instead.
void PlaceInFormation(const HeroGarrisonListParam& param, int tab, std::int64_t buildId, std::int64_t heroId,
                      const std::function<void()>& placed);
