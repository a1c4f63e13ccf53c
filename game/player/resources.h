// The player's resources, by code. Munition and token coins are held by the layer, all others by the host.
//
// Unknown codes are tolerated: they read as 0 and are not deducted.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

// The codes of munition and token coins stand in ResourceType.
namespace RESOURCE_CODE {
inline constexpr int GOLD = 1;  // the first four have a storage cap
inline constexpr int WOOD = 2;
inline constexpr int OIL = 3;
inline constexpr int IRON = 4;
inline constexpr int DIAMOND = 5;          // to read, add, set and reduce
inline constexpr int CONTRIBUTION = 6;     // to the alliance; kept by the shops alone
inline constexpr int LISTED_DIAMOND = 11;  // to add, set and test; also in reward lists and icons
inline constexpr int TROPHY = 21;          // of PvP; to add, set and test
}  // namespace RESOURCE_CODE

// The code of a kind that the server names (TRBResourceType); empty for kinds that the client doesn't book.
std::optional<int> GetResourceCode(int serverKind);

double GetPlayerResource(int code);
double GetPlayerMaxResource(int code);  // 9999999999 for what has no cap
bool IsEnoughByResType(int code, double need);
bool IsPlayerResourceUnlocked(int code);

// Adds, and lets the resource fly to its counter.
void AddPlayerResource(int code, double diff);
// Sets an amount sent by the server, and refreshes the main city.
void SetPlayerResource(int code, double value);
// Books a cost; codes 1 to 5.
void ReducePlayerResource(int code, double diff);

// The price in diamonds of an amount of resource 1 to 4. `costNum` is ignored.
std::int64_t CalcResourceCostDiamond(int code, double buyNum, double costNum = 0);
// The items that grant a resource, the smallest first; codes 1 to 4 and 11.
const std::vector<std::int64_t>& GetResourceItems(int code);
