#include "game/radar/data_radar.h"

#include "tests/fixture.h"

TEST_F(GameTest, RadarCountsUnitsAgainstTheMaximumOfTheMap) {
  Config("ct_slg_map_box", "id,map_id,element_id,num\n1,4,7,20\n2,5,7,30");
  Config("ct_slg_map_special_monster", "id,type,monster_list,num\n1,4,7,2");
  const RadarUnitDetails box{.type = 1, .cfgId = 7}, monster{.type = 2, .cfgId = 7};

  ClearSLGData();
  EXPECT_EQ(RadarGetUnitDetailsMax(box), 0);  // on no map yet

  gSLGData.mapId = 1;
  gSLGData.mapDesc = {{1, {.type = "union"}}, {2, {.type = "capital"}}};
  EXPECT_EQ(RadarGetUnitDetailsMax(box), 20);
  EXPECT_EQ(RadarGetUnitDetailsMax(monster), 2);

  gSLGData.mapId = 2;
  EXPECT_EQ(RadarGetUnitDetailsMax(box), 30);
  EXPECT_EQ(RadarGetUnitDetailsMax(monster), 0);
  ClearSLGData();
}
