// The requests about items (game/items/items.h).
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/equip/data_equip.h"
#include "game/items/award.h"
#include "game/slg/slg_records.h"
#include "host/net/deed.h"
#include "host/net/records.h"

struct ItemAwardReply {
  Ref<Award> award;
};

struct BackpackReply {
  std::vector<Ref<ItemRecord>> items;
  std::vector<Ref<CorpsItemRecord>> corpsItems;
  std::vector<Ref<HeroEquipRecord>> heroEquips;
};
struct BackpackRequest {
  static constexpr auto kMessage = "Protocol3300";
  using Reply = BackpackReply;
};

struct UseItemReply {
  Ref<Award> award;
  std::optional<TilePoint> mapPoint;  // where the city stands now that it was moved
};
struct UseItemRequest {
  static constexpr auto kMessage = "Protocol3301";
  using Reply = UseItemReply;
  std::int64_t itemId = 0;
  std::int64_t useCount = 0;
  std::vector<int> index;   // the entries chosen from a choice box
  bool useDiamond = false;  // pays the price in place of an owned item

  std::vector<host::Deed> Once() const;
};

// The player has seen what is new in some tabs of the bag.
struct ClearItemFlagsRequest {
  static constexpr auto kMessage = "Protocol3302";
  using Reply = EmptyReply;
  std::vector<int> label;  // the tabs, of Bag_Type
};

// Several kinds at once.
struct UseItemsRequest {
  static constexpr auto kMessage = "Protocol3303";
  using Reply = ItemAwardReply;
  std::map<std::int64_t, std::int64_t> useItems;  // counts by item
};

struct BuyItemRequest {
  static constexpr auto kMessage = "Protocol3306";
  using Reply = ItemAwardReply;
  std::int64_t itemId = 0;
  std::int64_t count = 0;
};

struct GiftCodeRequest {
  static constexpr auto kMessage = "Protocol1163";
  using Reply = ItemAwardReply;
  std::string cdKey;
};

struct ItemsCollectedPush : Award {
  static constexpr auto kMessage = "Protocol23362";
};
