// The windows that tell of one army and raise it.
#include "game/common/enums.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_messages.h"
#include "game/elite_army/windows/window_521_elite_army_info.h"
#include "game/player/resources.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class ArmySheetsTest : public GameTest {
 protected:
  ArmySheetsTest() {
    Config("ct_country_model", "id,type,soldier_type,entity_id,usa_data_id,usa_army_country_id\n510,5,1,5101,9001,31");
    Config("ct_new_army_country", "id,namekey,picture,note\n31,guards,photo,note");
    Config("ct_new_elite_army", "id,content_info,level_info,cost_res\n9001,33,33,\n9002,33,33,\"1,500|2,800\"");
    Config("ct_battle_config", "id,value\n222,10\n223,10\n224,10\n225,10");
    Text("note", "data = 'Level ' .. 1");
    DataPlayer.nation = 1;
    DataPlayer.maxGold = DataPlayer.maxWood = 5000;
    Login();
    server.Reply<EliteUpgradeRequest>({MakeRef<EliteTroopRecord>(EliteTroopRecord{510, 2})});
  }
  static void Hold(double gold, double wood, double diamonds) {
    SetPlayerResource(1, gold);
    SetPlayerResource(2, wood);
    SetPlayerResource(5, diamonds);
  }
};

TEST_F(ArmySheetsTest, ALevelCostsWhatTheNextRowSays) {
  Hold(600, 900, 0);
  const auto window = Open(522, EliteArmyWindowParam{510, true});
  EXPECT_EQ(window->root->getSkin(), "upgrade");
  Tap("shengji");
  Tap("shengji");  // the first is under way
  Settle();
  EXPECT_EQ(server.Sent<EliteUpgradeRequest>().size(), 1u);
  EXPECT_EQ(GetPlayerResource(1), 100);
  EXPECT_EQ(GetPlayerResource(2), 100);
  EXPECT_EQ(window->root->getSkin(), "max");
}

TEST_F(ArmySheetsTest, DiamondsPayForWhatLacks) {
  Hold(600, 300, 1000);
  Open(522, EliteArmyWindowParam{510, true});
  Tap("shengji");
  ASSERT_TRUE(IsOpen(209));
  EXPECT_TRUE(server.Sent<EliteUpgradeRequest>().empty());
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_use_diamond_continue_elite_upgrade);
  Settle();
  ASSERT_EQ(server.Sent<EliteUpgradeRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<EliteUpgradeRequest>()[0].useDiamondForRes, 1);
  EXPECT_EQ(GetPlayerResource(1), 100);
  EXPECT_EQ(GetPlayerResource(2), 0);
  EXPECT_EQ(GetPlayerResource(5), 950);
}

TEST_F(ArmySheetsTest, ClosingTakesTheListWithIt) {
  Open(520);
  Open(521, EliteArmyWindowParam{510, true});
  Tap("fanhui");
  EXPECT_TRUE(IsOpen(520));
  Open(521, EliteArmyWindowParam{510, true});
  Tap("guanbi");
  EXPECT_FALSE(IsOpen(520));
}

}  // namespace
