// What things on the shared maps are called.
#pragma once

#include <cstdint>
#include <string>

struct SLGMarchData;
struct SLGUnitData;

std::string GetSLGBuildingName(std::int64_t cfgId);                              // empty without a row
std::string GetNameAddServerID(std::int64_t serverId, const std::string& name);  // behind the tag of its server
// A city has its owner's name; everything else has its own, with its level. Empty for an unknown owner, and for boxes.
std::string GetSLGUnitName(const SLGUnitData& unit);
std::string GetMarchTargetName(const SLGMarchData& march);  // of a city or a building; else empty
