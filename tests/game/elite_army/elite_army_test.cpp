/*
 * Checks the rules for elite armies: how they unlock, what a wound blocks, the numbers on the info
 * panel, what components add, and how requests change the held data. The fixture fills small
 * config tables, then a test puts records into the shared game state through the update functions
 * and reads results back through the getters. Expected values are worked out from those tables, so
 * a changed row can move results in several tests. Wounds depend on the host's server clock, which
 * the test moves by hand, and replies are looked at after Settle.
 */
#include "game/elite_army/elite_components.h"
#include "game/elite_army/elite_messages.h"
#include "game/items/items.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

using namespace ENUM_INFOTIP_TYPE;

struct EliteArmyTest : GameTest {
  EliteArmyTest() {
    // Elite army 510 has 100.2 hit points and 100 attack at level 1; a garrison holds ten of it.
    Config("ct_country_model",
           "id,type,entity_id,soldier_type,usa_data_id\n510,5,51|52,1,5001\n511,5,61,1,6001\n512,5,71,1,7001\n513,5,"
           "81,2,8001\n1046,2,camp,,9001");
    // The two weights turn stats into power: at level 1, army 510 is worth 100.2 * 0.5 + 100 * 2.
    // Its population of 5 goes ten times into the 54 of the building below, with 4 left over.
    Config("ct_new_elite_army",
           "id,population,hp_para,atk_para\n5001,5,0.5,2\n5002,5,0.5,-2\n6001,5,1,1\n7001,5,1,1\n8001,1,1,1");
    Config("ct_new_buildings", "id,population\n9001,54");
    // An attack interval comes from whole: 90 becomes 1.5 seconds, while the 0 of entity 61 must
    // give a damage rate of 0. Entity 71 has no row here or in the level table, so army 512 has to
    // read as 0.
    Config("ct_entity_elite_unit", "entity_id,speed,whole,times\n51,40.5,90,1\n61,1,0,1");
    Config("ct_entity_level_common", "entity_id,level,hp,atk\n51,1,100.2,100\n51,2,200,50\n61,1,10,10");
    // 511 needs 510 at level 5, and 512 needs 511 at level 10.
    Config("ct_battle_config", "id,value\n256,\"510,5\"\n257,\"511,10\"");
    // The cost is either an item with its amount, such as "902,2", or a plain number, such as 200:
    // the experience that research fills at that level. Attribute types, values and gains are
    // parallel lists split by bars, where an empty entry adds nothing.
    Config("ct_elite_component",
           "position,level,type,item_id,cost_item,attribute_type,attribute_value,one_percent_add,node_add\n"
           "1,1,1,901,\"902,2\",1031|1119,10|20,,\n"
           "1,2,1,902,\"903,1\",1031,20,,\n"
           "1,3,2,903,200,1031|1030,30|5,0.1|,\"1,1,1,1,1|,2\"\n"
           "1,4,2,904,100,1031,40,,\n"
           "2,1,1,911,\"912,1\",1030,50,,\n");
    // For the component items, item_para3 is the component level that the item stands for.
    Config("ct_item", "ID,item_para1,item_para3\n901,10,1\n902,10,2\n903,10,3\n904,50,4\n911,1,1\n912,1,2");
    Config("ct_function_unlock", "ID,open,unlock\n9,1,1");
    DataPlayer.nation = 1;
  }

  static void Own(std::vector<EliteTroopRecord> troops) {
    for (const auto& troop : troops) UpdateOneEliteArmy(MakeRef<EliteTroopRecord>(troop));
  }
  static void Fit(int pos, int level, std::int64_t exp = 0) {
    UpdateOneEliteComponentData(MakeRef(EliteComponentRecord{pos, level, exp}));
  }
  static void Hold(std::int64_t itemId, std::int64_t count) {
    UpdateOneItem(MakeRef(ItemRecord{.itemId = itemId, .count = count}));
  }
};

TEST_F(EliteArmyTest, TheNextArmyOpensWithTheLevelOfTheOneBefore) {
  // 513 differs from the others by its soldier_type of 2 and isn't listed.
  EXPECT_EQ(GetEliteArmyIds(), (std::vector<std::int64_t>{510, 511, 512}));
  EXPECT_TRUE(GetEliteArmyIsUnlock(510).isUnlock);
  EXPECT_FALSE(GetEliteArmyIsUnlock(511).isUnlock);
  // Without records the first army counts as level 1 and the locked ones as 0.
  EXPECT_EQ(GetEliteArmyTotalLevel(), 1);
  Own({{510, 5}, {511, 9}});
  const EliteUnlock third = GetEliteArmyIsUnlock(512);
  EXPECT_TRUE(GetEliteArmyIsUnlock(511).isUnlock);
  EXPECT_FALSE(third.isUnlock);
  EXPECT_EQ(third.frontId, 511);
  EXPECT_EQ(third.frontLevel, 10);
  EXPECT_EQ(GetEliteArmyTotalLevel(), 14);
}

TEST_F(EliteArmyTest, AWoundCountsWhileItLasts) {
  gEliteArmyData.eliteGarrison.atkEliteId = 510;
  // The clock counts in milliseconds, the wound's start and length in seconds.
  const std::int64_t now = host::clocks.serverTime / 1000;
  UpdateWoundedEliteArmy({MakeRef(WoundedEliteRecord{510, now, 60})});
  EXPECT_TRUE(CheckEliteArmyAttackFormation());
  EXPECT_FALSE(CheckEliteArmyAttackFormation(true));
  // The end is exclusive: exactly 60 seconds after the start the army is fit again.
  host::clocks.serverTime += 60'000;
  EXPECT_TRUE(CheckEliteArmyAttackFormation(true));
  EXPECT_FALSE(CheckEliteArmyAttackIsWound());
}

// Hit points, rates and power are rounded up: 100.2 gives 101, 66.7 gives 67 and 250.1 gives 251.
// At level 2 the power is 200 * 0.5 + 50 * 2 = 200.
TEST_F(EliteArmyTest, ValuesOfTheInfoPanel) {
  const struct {
    std::int64_t id;
    int level, kind;
    double value;
  } cases[] = {
      {510, 1, INFOTIP_UNIT_MOVESPEED, 40.5},
      {510, 1, INFOTIP_UNIT_PERSONSIZE, 5},
      {510, 1, INFO_ELITE_ARMY_HP, 101},
      {510, 1, INFO_ELITE_ARMY_PERSECOND_DAMAGE, 67},  // 100 every 1.5 seconds
      {510, 1, INFO_ELITE_ARMY_PERSECOND_HEAL, 67},
      {510, 1, INFO_BUILD_OR_ARMY_FIGHT, 251},  // 50.1 + 200
      {510, 2, INFO_BUILD_OR_ARMY_FIGHT, 200},  // a healer's weight is negative, its power isn't
      {510, 3, INFO_ELITE_ARMY_HP, 0},          // above the last level
      {511, 1, INFO_ELITE_ARMY_PERSECOND_DAMAGE, 0},
      {512, 1, INFO_ELITE_ARMY_HP, 0},
  };
  for (const auto& [id, level, kind, value] : cases) {
    EXPECT_DOUBLE_EQ(GetEliteArmyDataByInfoIndex(id, level, kind), value) << id << " " << kind;
  }
}

// Progress is the experience out of 200, cut to a whole percent: 37 gives 18. Hit points start at
// 30 and gain 0.1 for a percent, plus a node's value at every 20 percent. So 80 gives 40 percent:
// 30 + 4 + 2 nodes of 1 = 36, and attack gets its second node, 5 + 2 = 7. Progress stops at 100
// however large the experience is.
TEST_F(EliteArmyTest, ResearchAddsByPercentAndByStep) {
  const struct {
    std::int64_t exp;
    int progress;
    double hp, attack;
  } cases[] = {{37, 18, 31.8, 5}, {58, 29, 33.9, 5}, {80, 40, 36, 7}, {9'999, 100, 45, 7}};
  for (const auto& [exp, progress, hp, attack] : cases) {
    Fit(1, 3, exp);
    EXPECT_EQ(GetComponentProgress(*GetEliteArmyComponentDataByIdx(1)), progress);
    auto total = GetComponentTotalAddAttr();
    EXPECT_DOUBLE_EQ(total[1031], hp) << exp;
    EXPECT_DOUBLE_EQ(total[1030], attack) << exp;
  }
}

TEST_F(EliteArmyTest, ComponentsAddPowerToTheArmiesInBothFormations) {
  Fit(1, 1);
  const auto component = *GetEliteArmyComponentDataByIdx(1);
  // With no army in a formation, the same component is worth nothing.
  EXPECT_EQ(GetOneComponentFight(component), 0);
  gEliteArmyData.eliteGarrison = {.atkEliteId = 510, .defEliteId = 510};
  // 10% of the hit points, and 20% of the power of all hit points; ten units, in two formations.
  const double one = 100.2 * 0.1 * 0.5 + 100.2 * 1.1 * 0.5 * 0.2;
  EXPECT_NEAR(GetOneComponentFight(component), one * 10 * 2, 1e-9);
  // The sum is rounded up once, at the end: 16.032 * 20 = 320.64 gives 321.
  EXPECT_EQ(GetComponentTotalFight(), std::ceil(one * 20));
  // Locked armies have no bonus on hit points, yet what the component does in battle counts.
  const double base = 100.2 * 0.5;
  // The two functions differ by the 10% on hit points: 60.12 + 200 gives 261 here, and 66.132 +
  // 200 gives 267 below. The attack share of 200 isn't scaled in either.
  EXPECT_EQ(GetEliteArmyDataByInfoIndex(510, 1, INFO_BUILD_OR_ARMY_FIGHT), std::ceil(base * 1.2 + 200));
  EXPECT_EQ(GetEliteArmyFight(510, 1), std::ceil(base * 1.1 * 1.2 + 200));
}

TEST_F(EliteArmyTest, ASlotTellsItsBestOffer) {
  const auto offer = [](int level, std::int64_t exp, std::vector<std::pair<std::int64_t, std::int64_t>> items) {
    // Items from the call before would change the offer, so the bag is emptied first.
    UpdatePlayerItems({});
    for (const auto& [itemId, count] : items) Hold(itemId, count);
    Fit(1, level, exp);
    return IsShowOneEliteComponentRedPoint(1);
  };
  EXPECT_EQ(IsShowOneEliteComponentRedPoint(1), 0);  // no record
  EXPECT_EQ(offer(0, 0, {}), 0);
  // The replace hint shows for an empty slot even while there is nothing to fit, unlike the red
  // point above.
  EXPECT_TRUE(IsShowReplaceComponent(1).isShow);
  EXPECT_EQ(offer(0, 0, {{901, 1}}), 4);
  EXPECT_EQ(offer(1, 0, {{901, 2}}), 0);
  EXPECT_EQ(offer(2, 0, {{901, 3}}), 2);  // three lower ones
  EXPECT_EQ(offer(2, 0, {{901, 2}}), 0);
  EXPECT_EQ(offer(2, 0, {{903, 1}}), 4);  // fitting comes before upgrading
  EXPECT_EQ(offer(3, 0, {{904, 1}}), 1);  // research takes no better one
  EXPECT_EQ(offer(3, 199, {}), 0);
  EXPECT_EQ(offer(4, 100, {{904, 9}}), 0);  // the last level is full

  offer(3, 0, {{904, 1}, {911, 1}});
  Fit(2, 0);
  // A higher number is the better offer: slot 1 has research (1), slot 2 can be fitted (4), so the
  // bubble points to slot 2.
  EXPECT_EQ(GetEliteComponentBubbleState().state, 4);
  EXPECT_EQ(GetEliteComponentBubbleState().position, 2);
}

TEST_F(EliteArmyTest, RequestsBookWhatTheServerTells) {
  Login();
  Hold(901, 3);
  Hold(904, 2);
  server.On<EliteComponentWearRequest>([](const EliteComponentWearRequest& request) {
    const auto component = MakeRef(EliteComponentRecord{request.pos, 1});
    // Counts in the reply are new totals, not differences: 901 goes from 3 to 0.
    return EliteComponentReply{component, {{901, 0}, {902, 7}}};
  });
  RequestEliteComponentWear(1);
  Settle();
  EXPECT_EQ(GetEliteArmyComponentDataByIdx(1)->level, 1);
  EXPECT_EQ(GetItemNum(901), 0);
  EXPECT_EQ(GetItemNum(902), 7);

  // A component that a push has taken meanwhile isn't missed.
  RequestEliteComponentResearch(1, {{904, 1}});  // nothing rises
  Settle();
  EXPECT_EQ(GetItemNum(904), 2);
  server.Reply<EliteComponentResearchRequest>({MakeRef(EliteComponentRecord{1, 1})});
  // Paying five while two are held leaves 0, not a negative count.
  RequestEliteComponentResearch(1, {{904, 5}, {903, 1}});
  Settle();
  EXPECT_EQ(GetItemNum(904), 0);

  // Starts filled, so that an empty map afterwards proves that the callback ran.
  ItemCounts gained = {{1, 1}};
  RequestEliteComponentCompose(1, [&](const ItemCounts&, const ItemCounts& items) { gained = items; });
  Settle();
  EXPECT_TRUE(gained.empty());

  Forget();
  RequestEliteArmyGarrison(7, 0, 510);
  Settle();
  EXPECT_EQ(gEliteArmyData.eliteGarrison.atkEliteId, 510);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_change_elite_army), 0);
  // The second argument picks the formation, 0 for attack and 1 for defence. Both sync the data,
  // but the change event is posted for defence alone.
  RequestEliteArmyGarrison(7, 1, 511);
  Settle();
  EXPECT_EQ(gEliteArmyData.eliteGarrison.defEliteId, 511);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_change_elite_army), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_sync_elite_data_to_c), 2);
}

}  // namespace
