/*
 * Tests the numbers behind a troop's strength: how many soldiers a barracks gives it, what its
 * fighting and gathering power are made of, and how many troops a player may have. The fixture
 * fills the config tables, and Barrack and Troop build the two sides that the calculations join: a
 * troop's form names a barracks by its id. Buildings, heroes, troops and activities are global
 * data, so a test must set them before it calls a calculation.
 */
#include "game/slg/troop_strength.h"

#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/heroes/data_hero.h"
#include "game/slg/data_slg.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

constexpr int kBarracks = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;

class TroopStrengthTest : public GameTest {
 protected:
  TroopStrengthTest() {
    ClearSLGData();
    DataPlayer.nation = 1;
    Text("loc_hero_level", "Lv.{0}");
    Config("ct_info", "id,column\n28,size");
    Config("ct_country_model",
           "id,type,usa_data_id,usa_army_country_id\n103,2,10301,0\n201,1,20101,31\n202,1,20201,32\n77,4,0,33");
    Config("ct_new_buildings", "id,namekey,slg_population\n10301,Barracks,60\n10302,Barracks,120");
    Config("ct_new_army", "id,size,gather_burden\n20101,2,10\n20201,3,50");
    Config("ct_new_army_country", "id,namekey\n31,Riflemen\n32,Tanks\n33,Falcons");
  }

  // A barracks with so many soldiers, of whom some are out.
  static TRBBuilding Barrack(std::int64_t id, std::int64_t army, int count, int out = 0, int level = 1) {
    return {
        .id = id, .modelId = kBarracks, .level = level, .armyModelId = army, .armyCount = count, .outArmyCount = out};
  }
  // Stores troop 1 in the given state, replacing the one before, and returns the stored object.
  // Slot 1 holds an elite by its model id, slots 2 and 3 hold heroes by their hero id, and
  // heroPowers uses the slot numbers as keys. Armies and armyBenefits are keyed by building id;
  // barracks 9 has a benefit but no soldiers in the form.
  static Ref<SLGTroopData> Troop(std::string_view state) {
    SLGTroopData troop{.troopId = 1, .state = std::string(state)};
    troop.form = SLGTroopForm{.heroOrElite = {{1, {77, false}}, {2, {5, true}}, {3, {6, true}}},
                              .armies = {{4, {.bid = 4, .modelId = 201, .count = 25}}}};
    troop.props = SLGTroopProps{
        .heroPowers = {{2, 1000}, {3, 500}},
        .elitePower = 300,
        .buildBenefit = 0.2,
        .armyBenefits = {{4, 0.1}, {9, 0.3}}};
    UpdateOneSLGTroop(MakeRef<SLGTroopData>(troop));
    return GetSLGTroopById(1);
  }
  // Writes one line per row and the total last. Rows of type 1 are headings, so their value is
  // left out.
  static std::string Print(const SLGTeamView& view) {
    std::string text;
    for (const auto& [type, name, value] : view.rows) {
      text += ToText(type) + " " + name + (type == 1 ? "" : " " + ToText(value)) + "\n";
    }
    return text + ToText(view.total);
  }
};

}  // namespace

TEST_F(TroopStrengthTest, ABarracksLendsWhatItHasAndWhatFits) {
  // An idling or treating troop gets its planned 25 at most, and fewer if the barracks lacks them.
  // For a marching one the number that is out counts, even above the plan, up to what the building
  // holds: 60 / 2 = 30 at level 1 and 120 / 2 = 60 at level 2.
  const struct {
    const char* state;
    int home, out, level, soldiers;
  } cases[] = {
      {"idling", 100, 0, 1, 25},     // as planned
      {"treating", 10, 0, 1, 10},    // no more are there
      {"idling", 20, 30, 1, 0},      // the others are out
      {"marching", 100, 28, 1, 28},  // that many are out
      {"marching", 100, 50, 1, 30},  // no more fit, two persons each
      {"marching", 100, 50, 2, 50}};
  for (const auto& [state, home, out, level, soldiers] : cases) {
    Troop(state);
    GameScriptDataCenter.buildings = {Barrack(4, 201, home, out, level)};
    EXPECT_EQ(CapitalGetTeamArmyNum(1, GameScriptDataCenter.buildings[0]), soldiers) << state << " " << out;
  }
  EXPECT_EQ(getCityUseArmyNumByBuildingId(4), 50);
  // A barracks without an army gives nothing, nor does a troop that doesn't exist.
  EXPECT_EQ(CapitalGetTeamArmyNum(1, Barrack(4, 0, 100)), 0);
  EXPECT_EQ(CapitalGetTeamArmyNum(2, Barrack(4, 201, 100)), 0);
}

TEST_F(TroopStrengthTest, TheTipTellsWhatAPowerIsMadeOf) {
  gHeroData.heroesCache[5] = MakeRef(HeroRecord{.heroId = 5, .modelId = 3001, .level = 12});
  gHeroData.heroesCache[6] = MakeRef(HeroRecord{.heroId = 6, .modelId = 3002, .level = 3});
  // Out of order on purpose: the tip lists barracks 4 before 9. It leaves out 5 and 6, which have
  // no army, and 7, which the troop has no part in.
  GameScriptDataCenter.buildings = {
      Barrack(9, 202, 40), Barrack(5, 0, 0), Barrack(4, 201, 20), Barrack(6, 0, 0), Barrack(7, 201, 9)};
  const auto troop = Troop("idling");
  // The id of the hero in slot 2; slot 1 holds an elite.
  EXPECT_EQ(GetSLGTeamTroopHeroes(*troop), 5);
  // The total is 1000 + 500 + 300; the bonuses are listed but not added. The attack bonus is 0.1 +
  // 0.3 from the two barracks.
  EXPECT_EQ(
      Print(GetSLGTeamHeroFightViewData(1)),
      "1 loc_arraying_power_compose\n"
      "2 loc_arraying_hero_power 1500\n"
      "10 Lv.12 loc_hero_name_3001 1000\n"
      "10 Lv.3 loc_hero_name_3002 500\n"
      "2 loc_arraying_elite_unit_power 300\n"
      "10 Falcons 300\n"
      "1 loc_hero_waken_addition\n"
      "20 loc_arraying_hp_bonus 0.2\n"
      "30 loc_arraying_build_bonus 0.2\n"
      "21 loc_arraying_attack_bonus 0.4\n"
      "30 Barracks1 Lv.1 Riflemenx20 0.1\n"
      "30 Barracks2 Lv.1 Tanksx0 0.3\n"
      "1800");
  // Making the tip also writes to the stored troop: the planned 25 become the 20 that are there.
  EXPECT_EQ(troop->form->armies.at(4).count, 20);
  gSLGData.slgFightHpPop = gSLGData.slgFightAtkPop = false;
  // Folding both bonuses hides the three rows of type 30, so 12 become 9.
  EXPECT_EQ(GetSLGTeamHeroFightViewData(1).rows.size(), 9u);
  // 20 soldiers carry 10 each.
  EXPECT_EQ(Print(GetSLGTeamHeroGatherViewData(1)),
            "1 loc_kvk2_set_up_trops_info_details\n"
            "2 loc_kvk2_set_up_trops_info_army 200\n"
            "3 Barracks1 Lv.1 Riflemenx20 200\n"
            "3 Barracks2 Lv.1 Tanksx0 0\n"
            "2 loc_kvk2_set_up_trops_info_bonus 0\n"
            "200");
  EXPECT_EQ(GetSLGTeamHeroFightViewData(2).total, 0);
  EXPECT_EQ(GetSLGTeamTroopHeroes({}), 0);
  gHeroData.heroesCache.clear();
}

TEST_F(TroopStrengthTest, HeadquartersAndCardsBringTroops) {
  Config("ct_slg_config", "id,value\n301,\"1,5,9\"");
  GameScriptDataCenter.buildings = {{.id = 1, .modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, .level = 5}};
  const SLGUnlockedTroops troops = GetUnlockTeamNumSLG();
  // Level 5 reaches the steps 1 and 5 but not 9. An expiry of -1 marks these troops as lasting.
  EXPECT_EQ(troops.count, 2);
  EXPECT_EQ(troops.byLevel, 2);
  EXPECT_EQ(troops.expireTimes, (std::vector<std::int64_t>{-1, -1}));

  const std::int64_t end = host::clocks.serverTime + 60'000;
  Config("ct_activity", "activity_id,module_id\n3," + ToText(ActivityType::monthCard));
  const auto activity = MakeRef(ActivityRecord{.activityId = 3, .duration = -1, .endTime = -1});
  activity->monthCard = MakeRef<MonthCardRecord>();
  activity->monthCard->detail = {
      {.cardId = 2, .isShow = true, .expireTime = end}, {.cardId = 5, .isShow = true, .expireTime = 1}};
  gActivityData.activities[3] = activity;
  EXPECT_EQ(GetUnlockTeamNumSLG().byLevel, 2);
  // The running card adds its end time. The expired one shows as -1 rather than its past time, so
  // -1 alone doesn't prove that a troop is unlocked.
  EXPECT_EQ(GetUnlockTeamNumSLG().expireTimes, (std::vector<std::int64_t>{-1, -1, end, -1}));
  gActivityData.activities = {};
}
