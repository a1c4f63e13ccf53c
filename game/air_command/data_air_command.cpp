#include "game/air_command/data_air_command.h"

#include <algorithm>

#include "game/common/stringutils.h"
#include "host/config_table.h"

AirCommandRecord gAirCommandData;

void ClearAirCommandData() { gAirCommandData = {.chapterId = 1}; }

std::string GetAirCommandBuildingAnimFileName(const AirCommandRecord& airCommandData) {
  const int chapterId = airCommandData.chapterId;
  if (chapterId == 0) return "bu_airport_department_lv0.ani";

  auto& chapters = TD.getTable("ct_air_command");
  const auto firstPart = chapters.row(chapterId, 1);
  if (!firstPart) return "bu_airport_department_lv0.ani";
  const auto& cost = firstPart->Parsed("item_cost", SplitItemRewards);
  if (!cost.empty() && cost.front().id == Air_Command_Oil_ItemId) return firstPart->strValue("main_air_command");

  const auto built =
      std::ranges::count_if(airCommandData.tasks, [](const AirCommandTask& task) { return task.state > 0; });
  if (built > 0) return chapters.row(chapterId, built)->strValue("main_air_command");
  switch (chapterId) {
    case 4: return "bu_airport_department_lv7.ani";
    case 6: return "bu_airport_department_lv13.ani";
    default: return "bu_airport_department_lv0.ani";
  }
}
