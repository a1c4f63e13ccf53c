/*
 * Looks up the animation file of the building for ten records against a table of five chapters
 * defined here, so the result rests on a chapter id and the states of its parts, and nothing is
 * drawn.
 */
#include <gtest/gtest.h>

#include "game/air_command/data_air_command.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

TEST(AirCommandTest, TheBuildingLooksAsFarAsItIsBuilt) {
  TD.Reset(false);
  std::string rows = "id,stage_id,item_cost,main_air_command";
  for (const int chapter : {1, 2, 4, 6}) {
    for (int part = 1; part <= 5; ++part) {
      // The cost is quoted because it holds a comma itself; unquoted it would run into the next
      // column.
      rows += "\n" + std::to_string(chapter) + "," + std::to_string(part) + ",\"" +
              std::to_string(chapter == 2 ? Air_Command_Oil_ItemId : 7) + ",3\",c" + std::to_string(chapter) + "_" +
              std::to_string(part);
    }
  }
  TD.Define("ct_air_command", rows + "\n7,1,,c7_1");

  struct Case {
    int chapterId;
    std::vector<int> states;
    const char* file;
  };
  // States above 0 count as built: {2, 1, 1, 0, 0} has three and takes the look of part 3, c1_3;
  // with none built, chapter 4 falls back to lv7.
  const Case cases[] = {
      {0, {}, "bu_airport_department_lv0.ani"},  // not loaded yet
      {1, {}, "bu_airport_department_lv0.ani"},
      {4, {0, 0, 0, 0, 0}, "bu_airport_department_lv7.ani"},
      {6, {}, "bu_airport_department_lv13.ani"},
      {1, {2, 1, 1, 0, 0}, "c1_3"},
      {1, {0, 0, 1, 0, 0}, "c1_1"},  // by the number of built parts, not by the last one
      {2, {}, "c2_1"},               // refuelling looks the same throughout
      {2, {2, 2, 2, 2, 2}, "c2_1"},
      {7, {}, "bu_airport_department_lv0.ani"},   // its first part is free
      {99, {}, "bu_airport_department_lv0.ani"},  // unknown here
  };
  for (const Case& test : cases) {
    AirCommandRecord record{.chapterId = test.chapterId};
    for (const int state : test.states) record.tasks.push_back({.state = state});
    EXPECT_EQ(GetAirCommandBuildingAnimFileName(record), test.file) << "chapter " << test.chapterId;
  }
}

}  // namespace
