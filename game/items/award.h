// Rewards: what the server grants, and how it is booked, shown and listed.
//
// The server sends no separate increase of items, resources or heroes. The receiver of an Award books it, once; the
// reward pop-up only shows it. Replies and pop-ups hold it as a Ref<Award>, empty when nothing was granted.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/items/items.h"
#include "host/ref.h"

struct HeroRecord;

// The server's kinds of resources. Up to diamonds they are the player's resource codes, less 1.
namespace TRBResourceType {
inline constexpr int GOLD = 0;
inline constexpr int WOOD = 1;
inline constexpr int OIL = 2;
inline constexpr int STEEL = 3;
inline constexpr int DIAMOND = 4;
inline constexpr int CONTRIBUTE = 6;  // not 5, which the resource calls would take for diamonds
inline constexpr int TOKEN = 13;
}  // namespace TRBResourceType

// Its code in lists of rewards, where diamonds are 11. GetResourceCode in player/resources.h gives the one to book.
int ChangeServerResEnumToPropId(int serverType);

struct AwardResource {
  int type = 0;  // of TRBResourceType; in gMailData the resource code
  std::int64_t count = 0;
};

struct Award {
  std::vector<ItemRecord> items;
  std::vector<AwardResource> resources;
  std::vector<Ref<HeroRecord>> heroes;
  std::int64_t exp = 0;     // the player's experience; booked by the server alone
  std::int64_t actExp = 0;  // of the battle pass; likewise

  // Whether it grants an item, a resource or a hero.
  bool HasGoods() const { return !items.empty() || !resources.empty() || !heroes.empty(); }
};

// One reward in a list.
struct RewardEntry {
  std::int64_t rewardId = 0;                // below 100 a resource code (diamonds: 11), else a row of ct_item
  std::optional<std::int64_t> rewardCount;  // absent in previews: the icon and the tip show no number
  bool withStatus = false;                  // the item's icon may carry a red point or a new mark
  std::string skin;                         // of the item's icon; empty: its usual one
};

// Books an award; an empty Ref books nothing. With the flag, a hero whom the player has already becomes that hero's
// fragments.
void HandleRewardData(Ref<Award> award, bool isHeroExchangeFragment = false);

// Opens the reward pop-up in its ordinary form.
void ShowReward(const Ref<Award>& award);

// The items and the resources up to diamonds, for a list.
std::vector<RewardEntry> convertRewardData(const Ref<Award>& award);
