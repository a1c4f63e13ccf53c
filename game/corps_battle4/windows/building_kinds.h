// The buildings of the scrum war's map, as its windows name them.
#pragma once

#include <string>

class ConfigRow;

// The column "type" of ct_activity_corps_scrum_map.
enum ScrumBuildingKind { kScrumCamp = 1, kScrumResource = 2, kScrumFactory = 3, kScrumHeadquarters = 4 };
const char* GetScrumBuildingSkin(const ConfigRow& building);

std::string FormatDestruction(double destroy);  // 0.12345: "12.34"
