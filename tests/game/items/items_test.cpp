/*
 * Checks the bag of items against a scripted server: changes of counts, records from the server,
 * gifts that expire, and requests to use, buy or redeem. The functions under test share
 * gPlayerData, where a list and an index hold the same items, and the tests count the update event
 * to see which changes are announced. A request shows its effect after Settle, once the reply has
 * been handled. The tests start with 5 of item 1001, 1 of item 1005 and 100 diamonds.
 */
#include "game/items/items.h"

#include "game/common/enums.h"
#include "game/common/logger.h"
#include "game/items/item_messages.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"

namespace {

constexpr int kUpdated = EVENT_TYPE::e_event_type_items_updated;

struct ItemsTest : GameTest {
  ItemsTest() {
    Config("ct_item",
           "ID,item_type,item_para4,item_price\n"
           "1001,gold,1,20\n1002,build_speedup,2,30\n1003,all_speedup,2,0\n1004,gift,4,0\n1005,,0,0");
    UpdatePlayerItems({Item(1001, 5), Item(1005, 1)});
    DataPlayer.diamond = 100;
    Forget();
  }

  static Ref<ItemRecord> Item(std::int64_t id, std::int64_t count) { return MakeRef(ItemRecord{id, count}); }
  static Ref<CorpsItemRecord> Gift(std::int64_t id, std::int64_t expireTime) {
    return MakeRef(CorpsItemRecord{.id = id, .itemId = 1004, .expireTime = expireTime});
  }
  // "1001x5 1005x1", in the order of the bag. Fails when the index tells something else.
  static std::string Bag() {
    std::string text;
    for (const auto& item : gPlayerData.items) {
      text += (text.empty() ? "" : " ") + std::to_string(item->itemId) + "x" + std::to_string(item->count);
      // The index must return the very record in the list. The size check below also catches index
      // entries whose record has left the list.
      EXPECT_EQ(GetItemData(item->itemId), item);
    }
    EXPECT_EQ(gPlayerData.items.size(), gPlayerData.itemsCache.size());
    return text;
  }
  static std::string Gifts() {
    std::string text;
    for (const auto& gift : gPlayerData.corpsItems) text += std::to_string(gift->id);
    return text;
  }
};

TEST_F(ItemsTest, ChangesShowInTheListTheIndexAndWhatIsHeld) {
  const auto held = GetItemData(1001);
  ModifyItemNum(1001, -2);
  // The record is changed in place, so a reference taken earlier sees 5 - 2 = 3.
  EXPECT_EQ(held->count, 3);
  ModifyItemNum(1002, 4);
  EXPECT_EQ(Bag(), "1001x3 1005x1 1002x4");
  EXPECT_EQ(GetItemData(1002)->status, 2);
  EXPECT_EQ(CountPosted(kUpdated), 2);
  // Passing false keeps the change silent: the count grows to 7 while the number of events stays
  // at 2.
  ModifyItemNum(1002, 3, false);
  EXPECT_EQ(GetItemNum(1002), 7);
  EXPECT_EQ(CountPosted(kUpdated), 2);
  ModifyItemNum(1001, -GetItemNum(1001));
  EXPECT_EQ(Bag(), "1005x1 1002x7");
  EXPECT_EQ(GetItemNum(1001), 0);
  EXPECT_FALSE(GetItemData(1001));
  EXPECT_EQ(CountPosted(kUpdated), 3);
}

// Values and prices are calculated from the counts.
TEST_F(ItemsTest, ACountLeavesRoomToReckonWithWhateverTheServerSays) {
  constexpr std::int64_t kMost = std::numeric_limits<std::int64_t>::max();
  const auto expectBounded = [] {
    EXPECT_GE(GetItemNum(1001), 1'000'000'000);
    // Below this bound a count can be multiplied by a million without overflow.
    EXPECT_LT(GetItemNum(1001), kMost / 1'000'000);
  };
  ModifyItemNum(1001, kMost);
  expectBounded();
  UpdateOneItem(MakeRef(ItemRecord{.itemId = 1001, .count = kMost}));
  expectBounded();
  UpdatePlayerItems({MakeRef(ItemRecord{.itemId = 1001, .count = kMost})});
  expectBounded();
  // Taking more than is held ends at 0, not below.
  ModifyItemNum(1001, -kMost);
  EXPECT_EQ(GetItemNum(1001), 0);
  // This is the smallest 64-bit value, which can't be negated without overflow. A record with such
  // a count must not enter the bag.
  UpdatePlayerItems({MakeRef(ItemRecord{.itemId = 1001, .count = -kMost - 1})});
  EXPECT_FALSE(GetItemData(1001));
}

TEST_F(ItemsTest, OnlyHeldItemsCanBeSpentAndGiftsAreLeftAlone) {
  // Item 1002 isn't held, so even a change of 0 is an error. Gifts such as 1004 are skipped in
  // both directions, without an error or an event.
  EXPECT_THROW(ModifyItemNum(1002, -1), LoggedError);
  EXPECT_THROW(ModifyItemNum(1002, 0), LoggedError);
  ModifyItemNum(1004, 3);
  ModifyItemNum(1004, -3);
  EXPECT_EQ(Bag(), "1001x5 1005x1");
  EXPECT_EQ(CountPosted(kUpdated), 0);
}

TEST_F(ItemsTest, RecordsOfTheServerKeepTheirPlace) {
  UpdateOneItem(Item(1001, 9));
  UpdateOneItem(Item(1002, 1));
  EXPECT_EQ(Bag(), "1001x9 1005x1 1002x1");
  UpdateOneItem(Item(1005, 0));
  // There is nothing to remove, yet the event is posted here too: 4 calls, 4 events.
  UpdateOneItem(Item(1003, 0));  // not held
  EXPECT_EQ(Bag(), "1001x9 1002x1");
  EXPECT_EQ(CountPosted(kUpdated), 4);
}

TEST_F(ItemsTest, SpeedUpsForBuildings) {
  EXPECT_FALSE(IsHasBuildingSpeedItem());
  // Neither a record with count 0 nor an item without a row in ct_item may pass for a speed-up.
  UpdatePlayerItems({Item(1002, 0), Item(77, 1)});
  EXPECT_FALSE(IsHasBuildingSpeedItem());
  ModifyItemNum(1003, 1);
  EXPECT_TRUE(IsHasBuildingSpeedItem());
}

TEST_F(ItemsTest, GiftsStandInTheOrderOfTheirExpiry) {
  UpdatePlayerItems({}, {Gift(1, 3000), Gift(2, 1000)});
  EXPECT_EQ(Gifts(), "21");
  EXPECT_EQ(CountPosted(kUpdated), 0);
  AddOneCorpsItem(Gift(3, 2000));
  AddOneCorpsItem(Gift(4, 500));
  // An empty gift is ignored and posts nothing, so the two events come from gifts 3 and 4.
  AddOneCorpsItem({});
  EXPECT_EQ(Gifts(), "4231");
  EXPECT_EQ(CountPosted(kUpdated), 2);
  DeleteOneCorpsItem(3);
  DeleteOneCorpsItem(9);
  EXPECT_EQ(Gifts(), "421");
  EXPECT_EQ(CountPosted(kUpdated), 2);
}

TEST_F(ItemsTest, UsingAnItemCostsItOrItsPriceOnce) {
  int called = 0;
  const auto use = [&](bool useDiamond) {
    RequestUseItem(1001, 3, {2, 5}, useDiamond, [&] { ++called; });
    // Unlike buying, using an item leaves the busy state off while the reply is pending.
    EXPECT_FALSE(host::IsBusy());
    Settle();
  };
  use(false);  // nothing was granted
  EXPECT_EQ(GetItemNum(1001), 5);
  EXPECT_EQ(called, 0);

  server.Reply<UseItemRequest>({MakeRef(Award{.items = {{1002, 1}}})});
  use(false);
  EXPECT_EQ(Bag(), "1001x2 1005x1 1002x1");
  EXPECT_EQ(called, 1);
  use(true);
  EXPECT_EQ(Bag(), "1001x2 1005x1 1002x2");
  // 100 - 20: the price is taken once although the count is 3, and the 2 items left stay
  // untouched.
  EXPECT_EQ(DataPlayer.diamond, 80);
  EXPECT_EQ(called, 2);
  const auto sent = server.Sent<UseItemRequest>();
  // sent[0] is the request that was granted nothing, so the two that succeeded start at 1.
  EXPECT_EQ(sent[1].useCount, 3);
  EXPECT_EQ(sent[1].index, (std::vector<int>{2, 5}));
  EXPECT_FALSE(sent[1].useDiamond);
  EXPECT_TRUE(sent[2].useDiamond);
}

TEST_F(ItemsTest, BuyingCostsThePriceOnce) {
  int called = 0;
  const auto buy = [&] {
    RequestBuyItemByCfg(1002, 2, [&] { ++called; });
    EXPECT_TRUE(host::IsBusy());
    Settle();
    EXPECT_FALSE(host::IsBusy());
  };
  server.Reply<BuyItemRequest>({MakeRef(Award{.items = {{1002, 2}}})});
  buy();
  // 100 - 30: the price is taken once although 2 pieces arrive.
  EXPECT_EQ(DataPlayer.diamond, 70);
  EXPECT_EQ(GetItemNum(1002), 2);
  EXPECT_EQ(called, 1);
  server.Refuse<BuyItemRequest>();
  buy();
  // A reply that can't be read must end the busy state as well. Like a refusal it costs nothing
  // and skips the callback.
  server.Garble<BuyItemRequest>();
  buy();
  EXPECT_EQ(DataPlayer.diamond, 70);
  EXPECT_EQ(called, 1);
}

TEST_F(ItemsTest, AGiftCodeShowsAndBooksItsReward) {
  int called = 0;
  // No handler for codes is registered yet, so no award comes back and neither window nor callback
  // may follow.
  RequestExchangeReward("WRONG", [&] { ++called; });
  Settle();
  EXPECT_FALSE(IsOpen("custom_reward"));
  EXPECT_EQ(called, 0);
  server.On<GiftCodeRequest>([](const GiftCodeRequest& request) {
    return ItemAwardReply{request.cdKey == "TANK" ? MakeRef(Award{.items = {{1002, 2}}}) : nullptr};
  });
  RequestExchangeReward("TANK", [&] { ++called; });
  Settle();
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(GetItemNum(1002), 2);
  EXPECT_EQ(called, 1);
}

}  // namespace
