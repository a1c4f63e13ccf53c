// Models: how things look on the maps, and which data row a model has for a nation and a level.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "host/config_table.h"

// An outfit of something that stands on the maps.
struct AnimationSet {
  std::string fileBaseName;  // the animation file without its extension
  std::string animationName;
  std::string skinName;
};

struct ShowModel {
  std::map<std::string, AnimationSet> anims;  // by outfit
};

struct GameLibrary {
  std::map<std::int64_t, Ref<ShowModel>> models;
};
extern GameLibrary gGameLibrary;

namespace host {

// The data row of a model group for a nation and level (ct_country_model names the first level's row); empty above the
// group's last level.
Ref<ConfigRow> FindModelRow(std::int64_t group, int nation, int level);
std::int64_t FindModelRowId(std::int64_t group, int nation, int level);  // 0: no such group or nation

// The keys of the nations 1 to 8, as they stand in column names; empty for other numbers.
std::string_view NationKey(int nation);

void ResetData();  // all that host/data holds

// ---- What a host brings: host/stand_ins/models.cpp ----

int ObjectTypeOf(std::int64_t group);                        // of ENUM_OBJECT_TYPE; 0 for an ordinary building
std::map<int, double> InfoOfRow(const Ref<ConfigRow>& row);  // the attributes of a data row, by ENUM_INFOTIP_TYPE

}  // namespace host

// Read the message schemas and the library of show models anew, after a download. There are no schemas to read today:
// the numbers of fields come from host::FieldNumber.
void LoadSchemas();
void LoadGameLibrary();
