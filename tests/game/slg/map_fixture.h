// The stage for tests on the shared maps: the player stands on one whose server knows what the test has put there.
//
//   TEST_F(MapTest, ...) {
//     EnterMap("kvk", {city, monster}, {march});  // by the road of a player
//     LookAt({5, 5});                             // what the map window does by itself as it moves
//     StepReply();
//   }
#pragma once

#include <string>
#include <vector>

#include "game/slg/map_messages.h"
#include "tests/fixture.h"

class MapTest : public GameTest {
 protected:
  // Enters the map. Its views answer from `units` and `marches`, which the test may change at any time.
  void EnterMap(const std::string& type, std::vector<Ref<SLGUnitData>> units = {},
                std::vector<Ref<SLGMarchData>> marches = {});
  void LookAt(const TilePoint& middle);
  // Runs until the next view reply is handled.
  void StepReply();
  void TapTile(int x, int y);

  SLGEnterReply snapshot;  // that the next entry gets
  std::vector<Ref<SLGUnitData>> units;
  std::vector<Ref<SLGMarchData>> marches;
};
