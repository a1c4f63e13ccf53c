// What the levels of an exclusive weapon bring, as its tab and its pop-ups show it. A level is a row of
// ct_hero_exclusive_weapon.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "host/ref.h"

class ConfigRow;
class Node;
struct HeroRecord;

// Lists what a level adds to the attributes, from the top. Values that the next level changes stand beside the present
// ones.
void ShowWeaponAttrs(const Ref<Node>& area, const std::string& file, const ConfigRow& level,
                     const Ref<ConfigRow>& next = {});

// The skills of the highest level, in the middle of an area; those of the given level are lit.
void ShowWeaponSkills(const Ref<Node>& area, const std::string& file, const ConfigRow& highest, const ConfigRow& level,
                      std::function<void(const Ref<Node>& icon, std::int64_t skillId, bool isLit)> click = {});
void ShowWeaponSkillTip(const Ref<Node>& icon, std::int64_t skillId, bool isUnlock, std::int64_t modelId,
                        const Ref<HeroRecord>& heroData = {});
