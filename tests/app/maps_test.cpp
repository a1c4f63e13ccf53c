// The shared maps of the sample world: what the server sends of them.
#include "app/world/maps.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "game/slg/enums.h"
#include "host/clock.h"

namespace {

// Puts cities, players, alliances and marches into a sample map and compares what each view of it
// brings. The map remembers between calls what it has sent already, so the order of the Look calls
// within a test matters. The clocks are reset for each test, because marches are timed by them.
class SampleMapTest : public testing::Test {
 protected:
  SampleMapTest() { host::clocks = {}; }
  void PutCity(std::int64_t id, int x, int y, std::int64_t owner) {
    SLGUnitData unit;
    unit.id = id;
    unit.type = SLGObjectType::city;
    unit.point = {x, y};
    unit.city = MakeRef(SLGCity{.pid = owner});
    map.PutUnit(std::move(unit));
  }
  // What a screen that is 40 tiles across shows around a tile.
  SLGChangeViewReply Look(int x, int y) {
    // The corners make a rectangle turned by 45 degrees: x + y stays within 20 of the centre's and
    // x - y within 40. Seen from 50,50 the city at 60,45 differs by 5 and 15 and is inside, while
    // 109,0 differs by 9 and 109 and is outside.
    return map.Look({{x - 10, y + 30}, {x - 30, y + 10}, {x + 10, y - 30}, {x + 30, y - 10}});
  }
  template <class Record> static std::vector<std::int64_t> Ids(const std::vector<Ref<Record>>& records) {
    std::vector<std::int64_t> ids;
    for (const auto& record : records) ids.push_back(record->id);
    std::ranges::sort(ids);
    return ids;
  }
  using IdList = std::vector<std::int64_t>;

  SampleMap map{1, "union", 110};
};

TEST_F(SampleMapTest, AViewBringsWhatIsNewThereAndNamesAllOfIt) {
  map.PutAlliance({.alliId = 5});
  map.PutPlayer({.playerId = 11, .alliId = 5});
  map.PutPlayer({.playerId = 12, .alliId = 5});
  PutCity(1, 50, 50, 11);
  PutCity(2, 60, 45, 12);
  PutCity(3, 109, 0, 12);
  auto view = Look(50, 50);
  EXPECT_EQ(Ids(view.unit), (IdList{1, 2}));
  EXPECT_EQ(view.unitId, (IdList{1, 2}));
  EXPECT_EQ(view.player.size(), 2u);
  EXPECT_EQ(view.alliance.size(), 1u);

  // The same id replaces the record, so only this city is sent again, and its owner, who is
  // unchanged, is not.
  PutCity(2, 61, 45, 12);  // has moved
  view = Look(50, 50);
  EXPECT_EQ(Ids(view.unit), (IdList{2}));
  EXPECT_EQ(view.unitId, (IdList{1, 2}));
  EXPECT_TRUE(view.player.empty());

  map.PutPlayer({.playerId = 11, .name = "New name", .alliId = 5});
  EXPECT_EQ(Look(50, 50).player.size(), 1u);
  EXPECT_EQ(Ids(Look(109, 0).unit), (IdList{3}));
  EXPECT_EQ(Ids(Look(50, 50).unit), (IdList{1, 2}));  // the client has dropped them meanwhile
  map.RemoveUnit(1);
  EXPECT_EQ(Look(50, 50).unitId, (IdList{2}));
  // After this the view starts from nothing: player 12 comes again, but not 11, whose city was
  // removed.
  map.Forget();
  EXPECT_EQ(Look(50, 50).player.size(), 1u);
}

TEST_F(SampleMapTest, MarchesTurnWhenTheyArrive) {
  SLGMarchData march;
  march.id = 7;
  march.state = SLGTroopState::marching;
  march.line = {{50, 50}, {60, 50}};
  march.walking = SLGWalking{.timing = {host::clocks.serverTime, 60}};
  map.PutMarch(march);
  EXPECT_EQ(Ids(Look(50, 50).march), (IdList{7}));
  EXPECT_TRUE(Look(50, 50).march.empty());
  // The march takes 60 seconds and the clock counts milliseconds, so this is the very moment of
  // its arrival.
  host::clocks.serverTime += 60'000;
  const auto view = Look(50, 50);
  ASSERT_EQ(view.march.size(), 1u);
  EXPECT_EQ(view.march[0]->state, SLGTroopState::backing);
  EXPECT_EQ(view.march[0]->line.front(), (TilePoint{60, 50}));
  EXPECT_EQ(view.marchId, (IdList{7}));
}

}  // namespace
