// The player's resources, by code:
//
//   1 gold, 2 wood, 3 oil, 4 iron   with a storage cap
//   5 diamonds                      to read, add, set and reduce
//   11 diamonds                     to add, set and test; also in reward lists and icons
//   12 munition, 13 token coins     held by the layer; all others by the host
//   21 PvP trophies                 to add, set and test
//
// Unknown codes are tolerated: they read as 0 and are not deducted.
#pragma once

#include <cstdint>
#include <vector>

double GetPlayerResource(int code);
double GetPlayerMaxResource(int code);  // 9999999999 for what has no cap
bool IsEnoughByResType(int code, double need);
bool IsPlayerResourceUnlocked(int code);

// Adds, and lets the resource fly to its counter.
void AddPlayerResource(int code, double diff);
// Sets an amount that the server has told, and refreshes the main city.
void SetPlayerResource(int code, double value);
// Books a cost; codes 1 to 5.
void ReducePlayerResource(int code, double diff);

// The diamonds that buy an amount of resource 1 to 4. The whole cost doesn't count.
std::int64_t CalcResourceCostDiamond(int code, double buyNum, double costNum = 0);
// The items that grant a resource, the smallest first; codes 1 to 4 and 11.
const std::vector<std::int64_t>& GetResourceItems(int code);
