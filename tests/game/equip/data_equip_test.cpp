// The pieces, their quality and score, and the rules of the upgrade queues.
#include "game/equip/data_equip.h"

#include "game/common/enums.h"
#include "game/heroes/data_hero.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

constexpr int kChanged = EVENT_TYPE::e_event_type_update_one_equip_data;
constexpr std::int64_t kCenter = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Commander_Center;

class EquipTest : public GameTest {
 protected:
  EquipTest() {
    Config("ct_hero_equipment", "id,score_param:float,materials\n1,1.5,\"501,2|502,1\"\n2,1,\"501,99\"");
    Config("ct_hero_equipment_gear_addition", "id,gear,score\n1,1,10\n10,10,101\n15,15,150");
    Config("ct_hero_equipment_addition", "id,score\n7,40\n8,60");
    // Row 4 holds the quality bands as lowest gear, highest gear and quality. Row 6 is the center
    // level that opens the second queue.
    Config("ct_hero_equipment_config", "id,para\n4,\"0,6,1|7,12,2|13,18,3|19,24,4\"\n6,5");
    Config("ct_hero_equipment_level", "level,exp\n1,100\n2,200\n3,300\n4,400\n5,500");
    Config("ct_country_model", "id,type,usa_data_id\n" + std::to_string(kCenter) + ",2,10401");
    // A center's row is the base id plus its level minus one: level 2 uses 10402, with 120
    // experience a minute and a level cap of 3.
    Config("ct_new_buildings",
           "id,namekey,output,stay_army_lv\n10401,center,60,2\n10402,center,120,3\n10405,center,60,4");
    DataPlayer.nation = 1;
    Build(2);
    Forget();
  }

  // Replaces the whole list, so a second call changes the center's level instead of adding another
  // one.
  static void Build(int level) { GameScriptDataCenter.buildings = {{.id = 9, .modelId = kCenter, .level = level}}; }
  static Ref<HeroEquipRecord> Piece(std::int64_t id, int hpGear = 1, int atkGear = 1) {
    return MakeRef(HeroEquipRecord{.id = id, .cfgId = 1, .hpGear = hpGear, .atkGear = atkGear});
  }
  // Puts a piece into a queue, as if some seconds ago.
  static void Queue(int slot, std::int64_t equipId, std::int64_t ago = 0, std::int64_t duration = 100) {
    // The start is in milliseconds and the duration in seconds. The elapsed time decides how much
    // experience the piece has gained.
    UpdateOneEquipUpgradeData({slot, equipId, {host::clocks.serverTime - ago * 1000, duration}}, true);
  }
};

TEST_F(EquipTest, APieceIsWorthItsGearsAndAdditions) {
  const Ref<HeroEquipRecord> piece = Piece(1, 10, 1);
  piece->addition = {7, 0, 8, 8};  // what is beyond the third doesn't count
  // The record is filled in place and handed back, so no copy has to be stored.
  EXPECT_EQ(ExtendEquipData(piece), piece);
  EXPECT_EQ(piece->totalGear, 11);
  EXPECT_EQ(piece->quality, 2);
  // Gears 10 and 1 score 101 and 10. The total of 166.5 + 40 + 60 = 266.5 loses its fraction.
  EXPECT_EQ(piece->score, 266);  // 111 * 1.5 + 100, rounded down
  EXPECT_EQ(GetEquipQuality(24), 4);
  EXPECT_EQ(GetEquipQuality(25), 1);  // outside of all bands
  // A piece with an unknown config gets a score of 0.
  EXPECT_EQ(ExtendEquipData(MakeRef(HeroEquipRecord{.cfgId = 99, .hpGear = 99}))->score, 0);
}

TEST_F(EquipTest, ADamagedLevelFreezesNothing) {
  for (const int sign : {-1, 1}) {  // the ends of what the codec lets through
    const Ref<HeroEquipRecord> piece = Piece(1, sign * 1'000'000'000);
    piece->lvl = sign * 1'000'000'000;
    piece->exp = sign * 4'000'000'000'000'000'000;
    UpdatePlayerEquips({piece});
    Queue(1, 1);
    EXPECT_GE(GetShownUpgradeExp(*GetEquipUpgradeInfoByIdx(1)).maxExp, 0);
    EXPECT_EQ(EquipUpgradeTryAddExp(1, 0).state, 0);
  }
  // Levels 2 to 5 cost 200 + 300 + 400 + 500. The sum has to end with the table, not run on to the
  // given level.
  EXPECT_EQ(GetEquipExpOfLevels(2, 2'000'000'000), 1'400);  // a building may allow more levels than there are
}

TEST_F(EquipTest, ANewRecordTakesThePlaceOfThePiece) {
  UpdatePlayerEquips({Piece(1), Piece(2), Piece(3)});
  EXPECT_EQ(CountPosted(kChanged), 1);
  const Ref<HeroEquipRecord> newer = Piece(2, 15, 10);
  EXPECT_EQ(UpdateOneEquipData(newer), newer);
  EXPECT_EQ(gEquipData.equips[1], newer);
  EXPECT_EQ(GetEquipDataById(2), newer);
  // The gears add up to 25, which is above the last band.
  EXPECT_EQ(newer->quality, 1);
  // An empty record is answered with null and posts nothing, so the count below stays at two.
  EXPECT_FALSE(UpdateOneEquipData({}));
  EXPECT_EQ(CountPosted(kChanged), 2);

  const auto hero = MakeRef(HeroRecord{.heroId = 5, .equips = {{1, 3}, {2, 2}}});
  UpdateOneHeroData(hero, true);
  gHeroData.heroesCache[5] = hero;
  // Ties the piece to its wearer, whose slot has to be set to 0 when the piece is deleted. The
  // slot itself stays in the map.
  newer->heroId = 5;
  DeleteOneEquip(2);
  // Deleting an unknown id changes nothing.
  DeleteOneEquip(77);
  EXPECT_EQ(CountPosted(kChanged), 2);
  EXPECT_EQ(hero->equips, (std::map<int, std::int64_t>{{1, 3}, {2, 0}}));
  EXPECT_EQ(gEquipData.equips.size(), 2u);
  UpdatePlayerEquips({});
  EXPECT_TRUE(gEquipData.equips.empty());
  EXPECT_FALSE(GetEquipDataById(1));
}

TEST_F(EquipTest, MoreQueuesOpenWithTheCommanderCenter) {
  Text("center", "Center");
  Text("loc_hero_equipment_queue_unlock_2", "{0} {1}");
  Text("loc_hero_equipment_queue_unlock_3", "VIP {0}");
  EXPECT_TRUE(GetEquipUpgradeSlotIsUnlock(1).isUnlock);
  EXPECT_FALSE(GetEquipUpgradeSlotIsUnlock(2).isUnlock);
  EXPECT_EQ(GetEquipUpgradeSlotIsUnlock(2).desc, "Center 5");
  EXPECT_EQ(GetEquipUpgradeSlotIsUnlock(3).desc, "VIP 0");
  EXPECT_EQ(GetEquipUpgradeSlotIsUnlock(4).desc, "");
  // VIP level 2 brings a buff worth one more queue. It didn't exist above, so the text for the
  // third queue named VIP 0.
  Config("ct_vip_level", "id,vip,order,buff\n1,2,1,\"1114,1\"");
  gPlayerData.vipLv = 2;  // opens the second one, too
  EXPECT_TRUE(GetEquipUpgradeSlotIsUnlock(2).isUnlock);
  gPlayerData.vipLv = 0;
  Build(5);
  EXPECT_TRUE(GetEquipUpgradeSlotIsUnlock(2).isUnlock);
  EXPECT_FALSE(GetEquipUpgradeSlotIsUnlock(3).isUnlock);
  GameScriptDataCenter.buildings.clear();
  // Without a center the second queue still tells which level it needs, and the speed below falls
  // to 0.
  EXPECT_EQ(GetEquipUpgradeSlotIsUnlock(2).desc, "Center 5");
  EXPECT_EQ(GetEquipUpgradeExpSpeedAndMaxLevel().expSpeed, 0);
}

TEST_F(EquipTest, ExperienceIsNeverWastedUnasked) {
  Text("loc_hero_equipment_exp_over_content1", "cap {0}");
  Text("loc_hero_equipment_exp_over_content2", "lost {0}");
  UpdatePlayerEquips({Piece(1)});
  // Adds a part of a second, so that the results don't depend on a clock at whole seconds.
  host::clocks.serverTime += 123;
  Queue(1, 1, 10);  // 20 of 100 are there, at 120 a minute
  EXPECT_EQ(GetEquipUpgradeExp(*GetEquipUpgradeInfoByIdx(1)).exp, 20);
  // At the present 120 a minute, 60 seconds would give 120; the gain stops at the 100 that the
  // level needs.
  Queue(2, 1, 60);  // begun at 60 a minute
  EXPECT_EQ(GetEquipUpgradeExp(*GetEquipUpgradeInfoByIdx(2)).exp, 100);
  // A record without a piece empties the queue again.
  UpdateOneEquipUpgradeData({.slot = 2}, true);
  // The center's cap is level 3: 80 for the first level and 200 for the second. The table ends with level 5.
  const struct {
    std::int64_t exp;
    int state;
    const char* desc;
  } cases[] = {{280, 0, ""}, {281, 1, "cap 3"}, {980, 1, "cap 3"}, {981, 2, "lost 1"}};
  // 280 is exactly what level 3 takes. One more passes the center's cap (state 1). The table's end
  // is reached at 80 + 200 + 300 + 400 = 980, so 981 would lose one (state 2).
  for (const auto& [exp, state, desc] : cases) {
    const EquipExpOverflow over = EquipUpgradeTryAddExp(1, exp);
    EXPECT_EQ(over.state, state) << exp;
    EXPECT_EQ(over.desc, desc) << exp;
  }
  Queue(1, 1, 100);  // full, and not raised yet
  EXPECT_FALSE(GetEquipUpgradeExp(*GetEquipUpgradeInfoByIdx(1)).isGrowing);
  // Once the queue has stopped growing, its gain isn't subtracted here: the full 100 and the 200
  // of the second level still fit.
  EXPECT_EQ(EquipUpgradeTryAddExp(1, 300).state, 0);
  EXPECT_EQ(EquipUpgradeTryAddExp(1, 301).state, 1);
  EXPECT_EQ(EquipUpgradeTryAddExp(2, 9999).state, 0);  // nobody there
}

TEST_F(EquipTest, TheBubbleTellsWhatCanBeDone) {
  // The state is 2 while an open queue stands empty, even though there is no piece to put in.
  EXPECT_EQ(GetEquipUpgradeStatus(), 2);
  EXPECT_EQ(GetFirstEmptyUpgradeSlotIdx(), 1);
  EXPECT_EQ(GetHUDHeroEquipRed(), 1);
  UpdatePlayerEquips({Piece(1)});
  Queue(1, 1);
  EXPECT_EQ(GetEquipUpgradeStatus(), 0);
  EXPECT_EQ(GetFirstEmptyUpgradeSlotIdx(), 0);
  // Level 3 is the center's cap, so the piece can't rise further by experience and the state
  // becomes 3.
  GetEquipDataById(1)->lvl = 3;
  EXPECT_EQ(GetEquipUpgradeStatus(), 3);
  ModifyItemNum(501, 2);
  // Both materials of the piece are needed. With two of 501 but no 502 the state stays, and the
  // 502 below turns it into 1.
  EXPECT_EQ(GetEquipUpgradeStatus(), 3);
  ModifyItemNum(502, 1);
  EXPECT_EQ(GetEquipUpgradeStatus(), 1);
  Build(5);
  EXPECT_EQ(GetHUDHeroEquipRed(), 1);  // the second queue
  GameScriptDataCenter.buildings.clear();
  EXPECT_EQ(GetHUDHeroEquipRed(), 0);
}

}  // namespace
