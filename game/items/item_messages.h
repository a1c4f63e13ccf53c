// The requests about items (game/items/items.h).
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/equip/data_equip.h"
#include "game/items/award.h"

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

struct UseItemRequest {
  static constexpr auto kMessage = "Protocol3301";
  using Reply = ItemAwardReply;
  std::int64_t itemId = 0;
  std::int64_t useCount = 0;
  std::vector<int> index;   // the entries chosen from a choice box
  bool useDiamond = false;  // pays the price in place of an owned item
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
