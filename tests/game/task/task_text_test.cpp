/*
 * Runs task kinds with their two parameters through the text and target functions and compares the
 * results with a table of expected values. The fixture's small tables point from one to the next,
 * from a prop to a country model and on to a building, so an expected name proves the whole path.
 * Each case goes in twice, as a table row and as a plain TaskContent, and must come out the same.
 */
#include "game/task/task_text.h"

#include "host/config_table.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

struct TaskTextTest : GameTest {
  TaskTextTest() {
    // Nation 2 reads deu_data_id: model 7 leads to building 702, Mill, and model 8 to army 802,
    // whose second name, Grenadiere, is taken.
    DataPlayer.nation = 2;
    Config("ct_country_model", "id,type,usa_data_id,deu_data_id\n7,2,701,702\n8,1,801,802\n9,1,901,901");
    Config("ct_new_buildings", "id,namekey\n702,Mill");
    Config("ct_new_army", "id,namekey\n802,Guards|Grenadiere|Rifles\n901,Scouts");
    Config("ct_prop", "id,prop_name,from\n1,Gold,7");
    Config("ct_map_entity", "id,level_name\n1,Outpost");
    Config("ct_new_rank", "id,name\n1,Major");
    Config("ct_shop", "id,name\n1,Bazaar");
    Config("ct_function_unlock", "ID,func_name\n1,Maze");
    Config("ct_instance_warlord", "id,level\n1,30");
    Text("loc_hero_level", "Lv. {0}");
    Text("loc_instance_warlord", "warlord");
    for (int type = 1; type <= 99; ++type) {
      // With the same three places in each text, the result shows which of them a kind fills.
      Text("loc_task_content_type_" + std::to_string(type), "{0}/{1}/{2}");
    }
  }
};

TEST_F(TaskTextTest, EachKindTellsItsTarget) {
  // The target is the first number of para2, 5 for "5,10"; kind 30 takes it from para1. Where
  // para2 gives no number above 0, the target is 1, though the text still shows what was written.
  const struct {
    int type;
    std::int64_t para1;
    const char* para2;
    std::string text;  // what the kind doesn't fill stays
    std::int64_t target;
  } cases[] = {
      {1, 7, "3", "3/Mill/{2}", 3},
      {2, 7, "5,10", "5/Mill/10", 5},
      {3, 8, "20", "20/Grenadiere/{2}", 20},
      {4, 1, "2", "Mill/Gold/2", 2},
      {5, 1, "500", "Mill/Gold/500", 500},
      {6, 9, "4", "Scouts/4/{2}", 4},
      {7, 1, "1", "Outpost/{1}/{2}", 1},
      {9, 5, "6", "6/{1}/{2}", 6},  // without a rule of its own
      {10, 1, "9", "9/Gold/{2}", 9},
      {12, 1, "1", "Major/{1}/{2}", 1},
      {13, 2, "3", "3/loc_commander_recruit_pool_2/{2}", 3},
      {15, 4, "2", "2/4/{2}", 2},
      {16, 4, "1", "1/loc_quality_4/{2}", 1},
      {17, 0, "1", "{0}/{1}/{2}", 1},
      {22, 0, "1", "{0}/{1}/{2}", 1},
      {26, 5, "2", "5/2/{2}", 2},
      {30, 20, "0", "20/{1}/{2}", 20},
      {31, 7, "2", "Mill/2/{2}", 2},
      {35, 0, "60", "loc_task_content_para_1/60/{2}", 60},
      {35, 3, "60", "loc_task_content_para_4/60/{2}", 60},
      {35, 7, "60", "loc_task_content_para_1/60/{2}", 60},
      {36, 0, "3", "loc_task_content_para_5/3/{2}", 3},
      {36, 2, "3", "2/3/{2}", 3},
      {37, 0, "3", "loc_task_content_para_6/3/{2}", 3},
      {37, 1, "3", "loc_task_content_para_7/3/{2}", 3},
      {37, 2, "3", "loc_task_content_para_1/3/{2}", 3},
      {40, 1, "2", "Bazaar/2/{2}", 2},
      {49, 3, "40", "loc_hero_name_3/40/{2}", 40},
      {56, 1, "1", "Maze/{1}/{2}", 1},
      {58, 1, "2", "Lv. 30 warlord/2/{2}", 2},
      {65, -1, "2", "loc_task_65_content_para_0/2/{2}", 2},
      {68, 2, "2", "loc_task_68_content_para_2/2/{2}", 2},
      {81, 6, "2", "6/2/{2}", 2},
      {84, 5, "2", "SS/2/{2}", 2},
      {86, 6, "9", "77/9/9", 9},
      {88, 6, "9", "77/9/{2}", 9},
      // A target that is none.
      {9, 0, "0", "0/{1}/{2}", 1},
      {9, 0, "-4", "-4/{1}/{2}", 1},
      {9, 0, "many", "many/{1}/{2}", 1},
      {2, 7, "", "/Mill/", 1},
      // Rows that don't exist.
      {1, 99, "3", "3//{2}", 3},
      {4, 99, "3", "//3", 3},
  };
  std::string rows = "id,task_type,para1,para2";
  for (const auto& test : cases) {
    // The id is the case's index plus one, found from its address, so both loops must go by
    // reference. The quotes keep the comma of "5,10" inside one column.
    rows += "\n" + std::to_string(&test - cases + 1) + "," + std::to_string(test.type) + "," +
            std::to_string(test.para1) + ",\"" + test.para2 + "\"";
  }
  Config("ct_sample_task", rows);
  for (const auto& test : cases) {
    SCOPED_TRACE(test.type);
    const auto row = TD.getTable("ct_sample_task").row(&test - cases + 1);
    const TaskContent plain{test.type, test.para1, test.para2};
    EXPECT_EQ(GetTaskDescById(row, 77), test.text);
    EXPECT_EQ(GetTaskDescById({}, 77, plain), test.text);
    EXPECT_EQ(GetTaskMaxProgressById(row), test.target);
    EXPECT_EQ(GetTaskMaxProgressById({}, plain), test.target);
  }
}

TEST_F(TaskTextTest, ANationWithoutANameOfItsOwnTakesTheFirst) {
  // Nation 5 reads sov_data_id, and army 802 has just three names, so the first one is used.
  DataPlayer.nation = 5;
  Config("ct_country_model", "id,type,sov_data_id\n10,1,802");
  EXPECT_EQ(GetTaskDescById({}, 0, {3, 10, "1"}), "1/Guards/{2}");
}

}  // namespace
