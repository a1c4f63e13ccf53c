/*
 * Forces numbers from table cells into bounds, and names a cell on the console when that changed
 * its value.
 */
#include "game/common/level_bound.h"

#include "game/common/stringutils.h"
#include "host/console.h"

int ReadLevel(const std::string& cell) {
  // An empty cell is level 0 and isn't reported.
  return static_cast<int>(BoundCell(cell.empty() ? std::optional(0.0) : ToNumber(cell), 0, kMostLevels, cell));
}

double BoundCell(std::optional<double> number, int least, int most, const std::string& cell) {
  const double bounded = std::clamp<double>(number.value_or(0), least, most);
  // An empty optional differs from every number, so an unreadable cell is reported too.
  if (number != bounded) {
    const std::string line = "a table has \"" + cell + "\", where a number from " + std::to_string(least) + " to " +
                             std::to_string(most) + " should stand";
    if (std::ranges::find(host::consoleLines, line) == host::consoleLines.end()) host::Console(line);
  }
  return bounded;
}
