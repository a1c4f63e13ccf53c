/*
 * Checks how map units, marches and rallies get the name and picture that the player sees. The
 * fixture clears the shared map data, then fills small config tables and the record of player 8.
 * Each test builds its objects around row 1 or that player, so an expected name traces back to one
 * table cell or one record. The last test works on the global alliance id and map descriptions
 * instead.
 */
#include "game/slg/map_names.h"

#include "game/activity/event_records.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/icons/rally_target.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "tests/fixture.h"

namespace {

class MapNamesTest : public GameTest {
 protected:
  MapNamesTest() {
    ClearSLGData();
    Text("loc_commander_battle_server1", "[S{0}]");
    Text("wolves", "Wolves {0}");
    Config("ct_slg_monster", "id,name,level\n1,wolves,3");
    Config("ct_slg_monster_assemble", "id,name,level,ui_model\n1,fortress,4,fortress.png");
    Config("ct_slg_resource", "id,name,level\n1,gold,2");
    Config("ct_slg_map_building", "id,name,res_ui\n1,gate,ui_gate.ani");
    gSLGData.player[8] = MakeRef(PlayerSimpleRecord{.playerId = 8, .name = "Ben"});
  }

  // Player 9 has no record in gSLGData.player, so the city of strangers ends up with an empty
  // name.
  const Ref<SLGCity> city = MakeRef(SLGCity{.pid = 8}), strangers = MakeRef(SLGCity{.pid = 9});
  const Ref<SLGBuilding> gate = MakeRef(SLGBuilding{.cfgId = 1});
  const Ref<SLGMonster> monster = MakeRef(SLGMonster{.cfgId = 1});
  const Ref<SLGDeposit> mine = MakeRef(SLGDeposit{.cfgId = 1});
};

}  // namespace

TEST_F(MapNamesTest, ThingsHaveNames) {
  // A radar unit may carry both parts. With both set the resource wins: the cases expect "gold",
  // not "Wolves 3".
  const auto radar = [](const Ref<SLGMonster>& goal, const Ref<SLGDeposit>& resource) {
    return SLGUnitData{{.radarUnit = MakeRef(SLGRadarUnit{.monster = goal, .resource = resource})}};
  };
  const struct {
    SLGUnitData unit;
    const char* name;
  } cases[] = {
      {{{.city = city, .monster = monster}}, "Ben"},
      {{{.shadowCity = city}}, "Ben"},
      {{{.city = strangers}}, ""},
      {{{.front = MakeRef(SLGFront{.cfgId = 1})}}, "gate"},
      {{{.capitalCenter = gate}}, "gate"},
      {{{.rebelsBoss = monster}}, "Wolves 3"},
      {{{.assembleMonster = monster}}, "fortress"},
      {{{.resource = mine}}, "gold"},
      {radar(monster, {}), "Wolves 3"},
      {radar(monster, mine), "gold"},
      {radar({}, {}), ""},
      {{{.box = mine}}, ""}};
  for (int i = 0; i < std::ssize(cases); ++i) EXPECT_EQ(GetSLGUnitName(cases[i].unit), cases[i].name) << i;

  SLGMarchData march;
  // Both parts stay set throughout the loop, so only the target string decides. "front" and
  // "monster" point at parts that are not set and give an empty name.
  march.kvkDoor = SLGTarget{.cfgId = 1};
  march.city = SLGTarget{.pid = 8};
  const std::pair<const char*, const char*> goals[] = {
      {"city", "Ben"}, {"kvkDoor", "gate"}, {"front", ""}, {"monster", ""}};
  for (const auto& [target, name] : goals) {
    march.target = target;
    EXPECT_EQ(GetMarchTargetName(march), name) << target;
  }
  EXPECT_EQ(GetNameAddServerID(12, "Ben"), "[S12]Ben");
}

TEST_F(MapNamesTest, ARallysGoalHasAPicture) {
  Config("ct_skin_castle", "id,res_slg\n10001,castle.ani\n10002,");
  const auto head = Node::create(), label = Node::create();
  SLGMilitaryData rally;
  // Reuses one head and one label, so each call must also replace what the call before left there.
  // A result of " " means that skin and text are both empty.
  const auto show = [&](const std::string& target) {
    rally.target = target;
    UpdateMilitaryTargetHead(head, label, rally);
    return head->getSkin() + " " + label->getString();
  };
  EXPECT_EQ(show("monster"), " ");
  rally.placementBoss = SLGTarget{.cfgId = 1};
  EXPECT_EQ(show("placementBoss"), "npc fortress");
  EXPECT_EQ(head->At("initiate_npc/npc_icon")->getTextureName(), "fortress.png");
  rally.kvkBuilding = SLGTarget{.cfgId = 1};
  EXPECT_EQ(show("kvkBuilding"), "capital gate");
  EXPECT_EQ(head->At("struggle_building")->getFile(), "ui_gate.ani");

  // The name comes from the rally's own player list. gSLGData knows player 8 as well, yet the
  // label stays empty until rally.player has him.
  rally.pid = 8;
  EXPECT_EQ(show("pid"), "building ");  // nobody knows him
  EXPECT_EQ(head->At("initiate_building")->getFile(), "slg_map_city_usa1.ani");
  const auto player = MakeRef(PlayerSimpleRecord{.name = "Ben", .nation = 2, .serverId = 4});
  rally.player[8] = player;
  const std::pair<std::int64_t, const char*> skins[] = {
      // the last one has no picture
      {0, "slg_map_city_deu1.ani"},
      {10001, "castle.ani"},
      {10002, "castle.ani"}};
  for (const auto& [skin, file] : skins) {
    player->curSkins.skins[SKIN_TYPE::CASTLE].cfgId = skin;
    EXPECT_EQ(show("pid"), "building [S4]Ben");
    EXPECT_EQ(head->At("initiate_building")->getFile(), file);
  }
}

TEST_F(MapNamesTest, TheWarForTheFrontsCountsThoseOfTheAlliance) {
  gCorpsData.corpsId = 3;
  const auto held = [](std::int64_t alliId) {
    return PlayerCardRecord{.alliance = MakeRef(AllianceSimpleRecord{.alliId = alliId})};
  };
  // Fronts 1 and 4 belong to alliance 3 and count. Front 3 has no alliance at all and is passed
  // over.
  EXPECT_EQ(KingWarOccupyBuildNum({.front = {{1, held(3)}, {2, held(4)}, {3, {}}, {4, held(3)}}}), 2);
  gCorpsData.corpsId = -1;

  EXPECT_FALSE(CheckKingWarMap());
  EXPECT_TRUE(CheckKingWarMap(TilePoint{1, 2}));
  // A default description under the current map id is enough to turn the answer to true.
  gSLGData.mapDesc[gSLGData.mapId] = {};
  EXPECT_TRUE(CheckKingWarMap());
}
