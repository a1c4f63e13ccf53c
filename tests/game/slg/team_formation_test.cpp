#include "game/heroes/data_hero.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_623_slg_team_formation.h"
#include "tests/fixture.h"

namespace {

class TeamFormationTest : public GameTest {
 protected:
  TeamFormationTest() {
    Config("ct_hero", "hero_id,quality\n1,3\n2,3");
    Config("ct_slg_config", "id,value\n301,\"0,10,15\"");
    EnterScene();
    for (const std::int64_t id : {1, 2}) {
      const auto hero = MakeRef<HeroRecord>();
      hero->heroId = 500 + id;
      hero->modelId = id;
      UpdateOneHeroData(hero);
    }
    Store("idling");
    server.On<SLGCreateTeamRequest>([](const SLGCreateTeamRequest& request) {
      return SLGTroopReply{MakeRef<SLGTroopData>(
          SLGTroopData{.troopId = request.troopId, .state = "idling", .form = request.form})};
    });
  }
  Point MiddleOf(const std::string& path) const {
    const Rect box = Window(623)->root->At(path)->GetWorldBoundingBox();
    return {box.x + box.width / 2, box.y + box.height / 2};
  }
  static void Store(const std::string& state) {
    UpdateOneSLGTroop(MakeRef<SLGTroopData>(SLGTroopData{
        .troopId = 1, .state = state, .form = SLGTroopForm{.heroOrElite = {{2, {501, true}}, {3, {510, false}}}}}));
  }
};

TEST_F(TeamFormationTest, ATroopKeepsItsLastHeroAndItsEliteArmyStaysOne) {
  Open(623, SLGFormationParam{});
  Tap("zhanwei");
  Tap("xiazhen", "2");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_troops_setting_no_hero"});
  host::Drag(MiddleOf("position/base2/hero_btn"),
             MiddleOf("position/base5/hero_btn"));
  Settle();
  ASSERT_EQ(server.Sent<SLGCreateTeamRequest>().size(), 1u);
  const auto slots = server.Sent<SLGCreateTeamRequest>().back().form.heroOrElite;
  EXPECT_EQ(slots.count(2), 0u);
  EXPECT_EQ(slots.at(5).id, 501);
  EXPECT_FALSE(slots.at(3).hero);
}

TEST_F(TeamFormationTest, ATroopThatIsAwayStaysAsItIs) {
  Store("marching");
  Open(623, SLGFormationParam{});
  Tap("zhanwei");
  Tap("xiazhen", "3");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_troop_in_march"});
  EXPECT_EQ(server.Sent<SLGCreateTeamRequest>().size(), 0u);
}

}  // namespace
