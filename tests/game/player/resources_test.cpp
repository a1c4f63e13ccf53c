/*
 * Exercises the calls that read, add, set, reduce and price the player's goods by numeric code. A
 * fixture fills the global player data, and the tests change it through the calls and then look at
 * balances, posted events and the remembered maximum. One code can mean different things to
 * different calls, so a code that works in one may do nothing in another.
 */
#include "game/player/resources.h"

#include "game/common/enums.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

struct ResourcesTest : GameTest {
  ResourcesTest() {
    DataPlayer.gold = 1000;
    DataPlayer.wood = 200;
    DataPlayer.diamond = 50;
    DataPlayer.badge = 7;
    DataPlayer.maxGold = 5000;
    gPlayerData.munitionNum = 20;
  }

  // The flight of the latest addition.
  static event_fly_resource_item Flight() {
    // Walks the posted events backwards, so the newest flight wins over earlier ones. With none
    // posted the test fails but goes on with an empty event.
    for (auto event = EventManager.posted.rbegin(); event != EventManager.posted.rend(); ++event) {
      if (const auto* command = event->As<event_fly_resource_item>()) return *command;
    }
    ADD_FAILURE() << "nothing flies";
    return {};
  }
};

TEST_F(ResourcesTest, EachCallNumbersDiamondsInItsOwnWay) {
  EXPECT_EQ(GetPlayerResource(5), 50);
  EXPECT_EQ(GetPlayerResource(11), 0);
  // Against 50 diamonds a price of 50 passes and 51 doesn't. Code 5, by which they are read, fails
  // here even for a price of 1.
  EXPECT_TRUE(IsEnoughByResType(11, 50));
  EXPECT_FALSE(IsEnoughByResType(11, 51));
  EXPECT_FALSE(IsEnoughByResType(5, 1));

  AddPlayerResource(5, -30);
  EXPECT_EQ(DataPlayer.diamond, 20);
  EXPECT_EQ(Flight().m_resourceType, 11);
  EXPECT_EQ(Flight().m_resourceNum, -30);
  AddPlayerResource(11, 5);
  EXPECT_EQ(GetPlayerResource(5), 25);
  SetPlayerResource(5, 8);
  EXPECT_EQ(GetPlayerResource(5), 8);
  SetPlayerResource(11, 9);
  // Ignored: the reduction knows diamonds as 5 and not as 11, so the 9 just set stays until the
  // next call takes 4.
  ReducePlayerResource(11, 4);
  EXPECT_EQ(GetPlayerResource(5), 9);
  ReducePlayerResource(5, 4);
  EXPECT_EQ(GetPlayerResource(5), 5);
}

TEST_F(ResourcesTest, AdditionsFlyAndSettingsRefreshTheCity) {
  constexpr int kRefresh = EVENT_TYPE::e_event_ctype_refresh_maincity_ui;
  Forget();
  AddPlayerResource(12, 10);
  EXPECT_EQ(GetPlayerResource(12), 30);
  EXPECT_EQ(CountPosted(kRefresh), 0);
  EXPECT_FALSE(Flight().m_bFlyAtScene);
  EXPECT_EQ(Flight().m_resourceType, ResourceType::Munition);
  EXPECT_EQ(Flight().m_StartPoint.x, host::screen.size.width / 2);
  EXPECT_EQ(Flight().m_StartPoint.y, host::screen.size.height / 2);

  SetPlayerResource(12, 10);
  EXPECT_EQ(GetPlayerResource(12), 10);
  EXPECT_EQ(CountPosted(kRefresh), 1);
  SetPlayerResource(21, 9);
  EXPECT_TRUE(IsEnoughByResType(21, 9));
  EXPECT_EQ(CountPosted(kRefresh), 2);

  EnterScene();
  AddPlayerResource(1, 100);
  EXPECT_TRUE(Flight().m_bFlyAtScene);
  EXPECT_EQ(GetPlayerResource(1), 1100);
}

TEST_F(ResourcesTest, UnknownCodesChangeNothing) {
  Forget();
  SetPlayerResource(99, 5);
  ReducePlayerResource(12, 5);
  ReducePlayerResource(99, 5);
  EXPECT_EQ(GetPlayerResource(99), 0);
  EXPECT_EQ(GetPlayerResource(12), 20);
  // One refresh is still posted, though none of the three calls changed an amount.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_ctype_refresh_maincity_ui), 1);
  // Even a price of zero isn't met for a code the check doesn't know.
  EXPECT_FALSE(IsEnoughByResType(12, 0));
  EXPECT_EQ(GetPlayerMaxResource(1), 5000);
  EXPECT_EQ(GetPlayerMaxResource(12), 9999999999);
  EXPECT_TRUE(GetResourceItems(5).empty());
  EXPECT_EQ(GetResourceItems(11).size(), 5u);
  EXPECT_EQ(GetResourceItems(3).front(), 110320001);
}

TEST_F(ResourcesTest, TheFirstTokenCoinsAreRememberedAsTheMost) {
  SetPlayerResource(13, 0);
  EXPECT_EQ(gPlayerData.maxTokenCoin, 0);
  AddPlayerResource(13, 7);
  EXPECT_EQ(gPlayerData.maxTokenCoin, 7);
  gPlayerData.maxTokenCoin = 10;
  SetPlayerResource(13, 12);
  // A maximum above zero is left alone, so 12 coins don't replace the 10.
  EXPECT_EQ(gPlayerData.maxTokenCoin, 10);
}

TEST_F(ResourcesTest, DiamondsBuyWholeLots) {
  // Row 222 is the rate of code 1 and row 223 that of code 2. A part of a lot is charged in full:
  // 1001 costs 2 diamonds at 1000 each and 3 at 500. Zero and negative amounts cost nothing.
  Config("ct_battle_config", "id,value\n222,1000\n223,500\n225,0");
  const struct {
    int code;
    double amount;
    std::int64_t diamonds;
  } cases[] = {{1, 1, 1}, {1, 1000, 1}, {1, 1001, 2}, {1, 0, 0}, {1, -5, 0}, {2, 1001, 3}};
  for (const auto& [code, amount, diamonds] : cases) {
    EXPECT_EQ(CalcResourceCostDiamond(code, amount), diamonds) << code << ": " << amount;
  }
  EXPECT_EQ(CalcResourceCostDiamond(4, 300), 300);  // no rate
}

}  // namespace
