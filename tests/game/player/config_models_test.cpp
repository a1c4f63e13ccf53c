/*
 * Looks up models, outfits, names and settings from small config tables. A model group and a
 * nation lead to a data id in ct_country_model, the level moves that id on, and the group's type
 * decides which table holds the row. The row's outfit rule then gives the name under which an
 * animation set is sought in the game library. Lookups that find nothing give an empty reference,
 * an id of 0 or a fixed text, and the tests pin down which.
 */
#include "game/player/config_models.h"

#include "game/player/data_player.h"
#include "host/data/models.h"
#include "tests/fixture.h"

namespace {

struct ConfigModelsTest : GameTest {
  ConfigModelsTest() {
    // A data id of 0 means that the nation doesn't have the group, as with deu in groups 11 and
    // 10.
    Config("ct_country_model",
           "id,type,usa_data_id,deu_data_id,deu_army_country_id,entity_id\n"
           "12,2,2001,2101,0,depot\n"
           "11,2,3001,0,0,mine\n"
           "10,2,4001,0,0,rock\n"
           "201,1,5001,5101,77,tank\n"
           "301,5,6001,0,0,guard\n"
           "509,1,0,0,0,a|b|c\n"
           "511,1,0,0,0,a|b|c\n");
    Config("ct_new_buildings",
           "id,namekey,function_note,type,sequence,outfit_rule\n"
           "2001,loc_depot,loc_depot_note,1,0,*_x_*\n2002,loc_depot,loc_depot_note,1,0,*_2\n2101,loc_depot,,1,3,\n"
           "3001,,,3,-1,\n4001,,,4,1,\n");
    Config("ct_new_army", "id,outfit_rule\n5001,common\n5102,*_army");
    Config("ct_new_elite_army", "id,outfit_rule\n6001,elite_*");
  }
};

TEST_F(ConfigModelsTest, AGroupHasARowForEachNationAndLevel) {
  EXPECT_EQ(GetEntityDataModelId(12, 2).id, 2101);
  EXPECT_EQ(GetEntityDataModelId(12, 2, 1).id, 2101);
  // Level 3 is 2101 + 3 - 1 = 2103. The id is calculated without looking for a row, and
  // ct_new_buildings has none for it.
  EXPECT_EQ(GetEntityDataModelId(12, 2, 3).id, 2103);
  EXPECT_EQ(GetEntityDataModelId(201, 2).type, 1);
  EXPECT_EQ(GetEntityDataModelId(99, 2).id, 0);
  EXPECT_EQ(GetEntityDataModel(12, 1, 2)->intValue("id"), 2002);
  // Here the row itself is wanted, and 2003 doesn't exist.
  EXPECT_FALSE(GetEntityDataModel(12, 1, 3));
  EXPECT_EQ(GetEntityDataModel(301, 1)->intValue("id"), 6001);
  EXPECT_EQ(GetEntityDataArmyCountryId(201, 2), 77);
  // The nation picks the part, counted from 1; a fourth nation finds nothing in three parts.
  EXPECT_EQ(GetEntityId(511, 3), "c");
  EXPECT_EQ(GetEntityId(511, 4), "");
  // Same type and same text as group 511, but returned whole, so the group's id decides whether it
  // is split.
  EXPECT_EQ(GetEntityId(509, 3), "a|b|c");

  // Neither obstacles nor what isn't in the list; and only what the nation has.
  EXPECT_EQ(GetCraftableBuildingModelGroupIds(1), std::vector<std::int64_t>{12});
  // For deu group 12 leads to 2101, while the other two building groups have no id at all.
  EXPECT_EQ(GetCraftableBuildingModelGroupIds(2), std::vector<std::int64_t>{12});
  EXPECT_TRUE(GetCraftableBuildingModelGroupIds(3).empty());
}

TEST_F(ConfigModelsTest, OutfitsNameTheNationAndTheSkin) {
  // Both stars of *_x_* become the nation when no skin is given.
  EXPECT_EQ(GetBuildingOutfit(12, 1), "usa_x_usa");
  // The rule *_2 has one star, which takes the nation, and the skin is added at the end.
  EXPECT_EQ(GetBuildingOutfit(12, 1, 2, "snow"), "usa_2_snow");
  // Level 3 would be row 2003, which is missing, so the common outfit is the fallback.
  EXPECT_EQ(GetBuildingOutfit(12, 1, 3), "common_x");
  EXPECT_EQ(GetArmyOutfit(201, 1), "common");
  EXPECT_EQ(GetArmyOutfit(201, 2, 2), "deu_army");
  EXPECT_EQ(GetEliteArmyOutfit(301, 1, 1), "elite_usa");
}

TEST_F(ConfigModelsTest, AModelIsShownInItsOutfitOrInAnyOther) {
  gGameLibrary.models[12] =
      MakeRef(ShowModel{{{"deu_2", {"bu_depot_deu", "idle", ""}}, {"usa_2", {"bu_depot_usa", "idle", "snow"}}}});
  gGameLibrary.models[11] = MakeRef<ShowModel>();
  const auto node = Node::create();
  ApplyAnimationSet(node, GetAnimationSet(GetEntityShowModel(12), "usa_2"));
  EXPECT_EQ(node->getFile(), "bu_depot_usa.ani");
  EXPECT_EQ(node->getCurrentAnimation(), "idle");
  EXPECT_EQ(node->getSkin(), "snow");

  // The model has no set of this name, so one of its others is taken; both play "idle", and the
  // test doesn't depend on which.
  const auto any = GetAnimationSet(GetEntityShowModel(12), "common_x");
  LoadGameLibrary();  // what is held outlives a reload
  EXPECT_EQ(any->animationName, "idle");

  gGameLibrary.models[11] = MakeRef<ShowModel>();
  // A model without any sets has no fallback either.
  EXPECT_FALSE(GetAnimationSet(GetEntityShowModel(11), "usa"));
  EXPECT_FALSE(GetEntityShowModel(13));
  ApplyAnimationSet(node, GetAnimationSet(GetEntityShowModel(13), "usa"));
  // An empty set leaves the node as it was, with the file from the first call.
  EXPECT_EQ(node->getFile(), "bu_depot_usa.ani");
}

TEST_F(ConfigModelsTest, TablesThatAreReadInAFormOfTheirOwn) {
  Config("ct_hero_config", "id,value\n9,\"100,7|200,8\"\n17,\"3,12\"");
  EXPECT_EQ(GetRecruitScoreCfg(), "100,7");
  // The cycle counts from 0 and picks the part between the bars; cycle 2 is past the end and gives
  // nothing.
  gPlayerData.scoreInfo.cycle = 1;
  EXPECT_EQ(GetRecruitScoreCfg(), "200,8");
  gPlayerData.scoreInfo.cycle = 2;
  EXPECT_FALSE(GetRecruitScoreCfg());
  EXPECT_EQ(GetHeroCommonCfg2(17), (std::vector<std::string>{"3", "12"}));
  EXPECT_EQ(GetHeroCommonCfg(17), "3,12");

  Config("ct_battle_config", "id,value\n305,0.5");
  EXPECT_EQ(GetBattelCfgValueById(305), "0.5");
  EXPECT_EQ(GetBattelCfgNumberById(305), 0.5);
  EXPECT_EQ(GetBattelCfgValueById(306), "");

  Config("ct_country_gift", "id,country_id,buff_id\n1,3,901\n2,1,902");
  Config("ct_new_buff", "id,value\n902,5|10");
  // The argument is the country and not the row's id: country 1 is row 2 with buff 902, and buff
  // 901 has no row.
  EXPECT_EQ(GetCountryGiftValue(GetCountryGiftCfg(1)->intValue("buff_id")), (std::vector<std::string>{"5", "10"}));
  EXPECT_FALSE(GetCountryGiftCfg(2));

  Config("ct_equip_chip", "id,position,level\n1,3,10\n2,3,11");
  // The key joins position and level, here 3 and 10.
  EXPECT_EQ(GetEquipChipCfg().at("3_10")->intValue("id"), 1);
  Config("ct_stronger", "id,name\n3,c\n1,a\n2,b");
  std::string order;
  // The rows stand as 3, 1, 2 in the table and come back ordered by id.
  for (const auto& row : GetStrongerGoto()) order += row->strValue("name");
  EXPECT_EQ(order, "abc");

  Text("loc_depot", "Depot");
  EXPECT_EQ(GetBuildingName(GetBuildingEntityDataModel(2001)), "Depot");
  // There is no building 2009, and its note is a fixed text instead of a failure.
  EXPECT_EQ(GetBuildingNote(GetBuildingEntityDataModel(2009)), "#Error#");
}

}  // namespace
