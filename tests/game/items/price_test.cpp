// What a button's price takes, and what the player is told when he can't pay it.
#include "game/items/price.h"

#include <algorithm>

#include "game/common/logger.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/player/resources.h"
#include "host/console.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kSold = 1001, kRare = 1002;

struct PriceTest : GameTest {
  PriceTest() {
    Config("ct_item", "ID,access,apear_level,recommend\n1001,5,1,0\n1002,-1,-1,-1");
    Config("ct_jump", "id,function_id,activity_id,scene_id,ui_id,name\n5,-1,-1,2,340,mine");
    // How much of a resource one diamond stands for: row 222 is gold at 100, the other rows hold
    // 10.
    Config("ct_battle_config", "id,value\n222,100\n223,10\n224,10\n225,10");
    DataPlayer.maxGold = DataPlayer.maxWood = DataPlayer.maxOil = DataPlayer.maxIron = 100'000;
    EnterScene();
    DataPlayer.gold = 500;
    DataPlayer.wood = 50;
    DataPlayer.diamond = 30;
    gPlayerData.munitionNum = 4;
    ModifyItemNum(kSold, 3);
  }
};

// The first case asks for exactly what is held. When gold and diamonds are both short, the
// diamonds decide: 930 opens and 209 doesn't. CanPay and Cover run one after the other and may
// leave just one message between them.
TEST_F(PriceTest, WhatIsMissingOpensItsOwnWindow) {
  const struct {
    const char* name;
    Price price;
    int window;  // 0: none
    std::string warning = {};
  } cases[] = {
      {"enough", {.gold = 500, .wood = 50, .diamonds = 30, .munition = 4, .items = {{kSold, 3}}}, 0},
      {"an item with a source", {.items = {{kSold, 4}}}, 955},
      {"one without", {.items = {{kRare, 1}}, .noSourceText = "no parts"}, 0, "no parts"},
      {"gold", {.gold = 501}, 209},
      {"diamonds", {.gold = 501, .diamonds = 31}, 930, "loc_diamond_not_enough"},
  };
  for (const auto& [name, price, window, warning] : cases) {
    SCOPED_TRACE(name);
    Forget();
    const bool isPayable = window == 0 && warning.empty();
    EXPECT_EQ(CanPay(price), isPayable);
    EXPECT_EQ(Cover(price).has_value(), isPayable);
    EXPECT_EQ(Messages(), warning.empty() ? std::vector<std::string>() : std::vector{warning});
    for (const int id : {209, 930, 955}) {
      EXPECT_EQ(IsOpen(id), id == window) << id;
      // A window left open would spoil the IsOpen checks of the next case.
      WindowManager.GetCurrentWindowManager().CloseWindow(id);
    }
  }
}

TEST_F(PriceTest, ADebtOfDiamondsHindersNoPriceInGold) {
  // A plain comparison of 0 diamonds asked with -50 held would refuse a price that takes no
  // diamonds.
  DataPlayer.diamond = -50;
  EXPECT_TRUE(CanPay({.gold = 500}));
  EXPECT_TRUE(Cover({.gold = 500}));
  EXPECT_FALSE(CanPay({.gold = 500, .diamonds = 1}));
}

TEST_F(PriceTest, APaymentIsBookedOnceWithTheDiamondsForWhatLacked) {
  // With true, missing gold is paid in diamonds: 700 - 500 = 200, which at 100 a diamond makes 2,
  // so 30 falls to 28.
  const auto payment = Cover({.gold = 700, .wood = 40, .munition = 1, .items = {{kSold, 2}}}, true);
  ASSERT_TRUE(payment);
  const Payment copy = *payment;
  // Cover works out the payment but takes nothing. That is left to Book.
  EXPECT_EQ(DataPlayer.gold, 500);
  copy.Book();
  // Copies share the booked state, so booking through one of them uses up the other.
  EXPECT_THROW(payment->Book(), LoggedError);
  EXPECT_EQ(DataPlayer.gold, 0);
  EXPECT_EQ(DataPlayer.wood, 10);
  EXPECT_EQ(DataPlayer.diamond, 28);
  EXPECT_EQ(gPlayerData.munitionNum, 3);
  EXPECT_EQ(GetItemNum(kSold), 1);
}

TEST_F(PriceTest, APriceThatNothingResumesIsTold) {
  const auto isTold = [] {
    return std::ranges::any_of(host::consoleLines, [](const auto& line) {
      return line.find("\"resume\"") != line.npos;
    });
  };
  // The silent call has to come first, as isTold searches the whole console and would still find a
  // line written earlier.
  Cover({.gold = 501, .resume = {.useDiamond = 1, .useItem = 2}});
  EXPECT_FALSE(isTold());
  Cover({.gold = 501, .resume = {.useDiamond = 1}});
  EXPECT_TRUE(isTold());
}

TEST_F(PriceTest, DiamondsHaveOneNameWhateverATableCallsThem) {
  // Both codes must draw on the same balance: 30 - 10 - 10 = 10.
  for (const int code : {RESOURCE_CODE::DIAMOND, RESOURCE_CODE::LISTED_DIAMOND}) Pay(Price().Add(code, 10));
  EXPECT_EQ(DataPlayer.diamond, 10);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_fly_resource_item), 0);
}

}  // namespace
