/*
 * Opens the tips of a lighthouse, a door and an alliance front and checks their pictures, texts,
 * buttons and touches. The fixture keeps one unit, unit_, and a tip is opened with a copy of it;
 * later changes reach an open tip through gSLGData.updateUnits and an event. Progress and
 * countdowns follow the clock, which the tests move on. A reply of the server has to be set before
 * the tap that sends the request.
 */
#include <cmath>
#include <utility>

#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/corps/data_corps.h"
#include "game/items/items.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_requests.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kOurs = 9, kTheirs = 4;

class BuildingTipsTest : public GameTest {
 protected:
  BuildingTipsTest() {
    Config("ct_slg_map_building", "id,name,reinforce,reward,area\n601,loc_fort,5,\"101,5\",30\n551,loc_door,0,,10");
    Config("ct_slg_kvk_door", "id,door_id,level,open_time\n1,551,2,60\n2,551,101,90");
    TD.addSubIdIndex("ct_slg_kvk_door", "door_id", "level");
    Text("loc_activity_kvk_building_repair_percent", "{0}%");
    Text("loc_kvk_building_open_countdown", "{0}");
    Login();
    gCorpsData.corpsId = kOurs;
    unit_.id = 50;
    unit_.mapId = 2;
    unit_.point = {20, 30};
    unit_.type = SLGObjectType::kvkFlag;
  }

  // An open tip is closed first, so the picture comes from opening and not from redrawing. This
  // fills kvkFlag alone; for a door or a front the test fills unit_ and calls Open itself.
  Ref<WindowBase> Show(const SLGBuilding& building) {
    Close("slg_kvk_map_tip");
    unit_.kvkFlag = MakeRef<SLGBuilding>(building);
    return Open("slg_kvk_map_tip", Describe());
  }
  // The copy of the unit shares its building through the Ref. Show and Update therefore put a new
  // building into unit_ and leave the old one, which an open tip may still hold, as it is.
  SLGMapTipParam Describe() const {
    return {unit_.type,
            {.tilePos = unit_.point,
             .worldPos = {300, 200},
             .unit = MakeRef<SLGUnitData>(unit_),
             .viewType = unit_.type,
             .cfgId = 601}};
  }
  void Update(const SLGBuilding& building) {
    unit_.kvkFlag = MakeRef<SLGBuilding>(building);
    // The list has to be filled before the event is posted, since the event itself carries no
    // unit.
    gSLGData.updateUnits = {MakeRef<SLGUnitData>(unit_)};
    PostEvent(EVENT_TYPE::e_event_type_slg_update_part_units);
  }
  // An owner of 0 means none. The points are out of 1'000, so 333.3 is 33.33%. Work is dated to
  // the present, so nothing of it is done when the tip opens.
  static SLGBuilding Building(std::int64_t owner, bool owned, double hp, std::int64_t holder = 0, double speed = 0,
                              bool destroy = false) {
    SLGBuilding building{.cfgId = 601};
    if (owner > 0) building.owner = SLGOwner{.alliId = owner, .owned = owned, .currHp = hp, .maxHp = 1'000};
    if (holder > 0 || speed > 0) {
      building.occupier = SLGOccupier{
          .alliId = holder, .power = 2'500, .speed = speed, .destroy = destroy, .refreshedAt = host::clocks.serverTime};
    }
    return building;
  }

  // std::stod stops at the percent sign, so "33.33%" becomes 33. The rounding also hides the
  // little work done in one Step.
  static int Percent(const Ref<WindowBase>& tip) {
    return static_cast<int>(std::lround(std::stod(LabelOf(tip, "repair_label2"))));
  }

  SLGUnitData unit_;
};

TEST_F(BuildingTipsTest, EachStateHasItsPictureAndItsButtons) {
  struct Case {
    SLGBuilding building;
    std::string animation;
    int percent, slot;
    std::string text;
  };
  // The slot is the number of the button that bears the text. A building of ours that we hold
  // without working on it counts as whole: 500 points show 100 and the offer to station troops.
  // The same points without a holder show 50 and the offer to repair.
  const Case cases[] = {
      {Building(0, false, 0), "lighthouse6", 0, 1, "loc_activity_kvk_repair"},
      {Building(kOurs, false, 333.3), "lighthouse6", 33, 1, "loc_activity_kvk_repair"},
      {Building(kTheirs, false, 500), "lighthouse6", 50, 1, "loc_activity_kvk_destroy"},
      {Building(kOurs, false, 0, kOurs, 1), "lighthouse6", 0, 1, "loc_activity_kvk_repair"},
      {Building(kTheirs, false, 0, kTheirs, 1), "lighthouse7", 0, 3, "loc_activity_kvk_destroy"},
      {Building(kOurs, false, 500, kTheirs, 1, true), "lighthouse7", 50, 3, "loc_activity_kvk_drive"},
      {Building(kTheirs, false, 500, kOurs, 1, true), "lighthouse7", 50, 3, "loc_activity_kvk_destroy"},
      {Building(kOurs, true, 500, kOurs), "lighthouse9", 100, 2, "loc_activity_kvk_station"},
      {Building(kTheirs, true, 1'000), "lighthouse8", 100, 1, "loc_activity_kvk_destroy"},
      {Building(kOurs, true, 500), "lighthouse8", 50, 1, "loc_activity_kvk_repair"},
      {Building(kTheirs, true, 500), "lighthouse9", 50, 3, "loc_activity_kvk_remove"},
      {Building(kTheirs, true, 500, kOurs, 1, true), "lighthouse8", 50, 1, "loc_activity_kvk_join_remove"},
      {Building(kOurs, true, 500, kTheirs, 1, true), "lighthouse9", 50, 3, "loc_activity_kvk_attack"},
      {Building(kOurs, true, 500, kOurs, 1), "lighthouse8", 50, 1, "loc_activity_kvk_repair"},
      {Building(kTheirs, true, 500, kTheirs, 1), "lighthouse9", 50, 3, "loc_activity_kvk_remove"},
  };
  for (const Case& test : cases) {
    const auto tip = Show(test.building);
    SCOPED_TRACE(&test - cases);
    EXPECT_EQ(tip->root->getCurrentAnimation(), test.animation);
    Step();
    EXPECT_EQ(Percent(tip), test.percent);
    EXPECT_EQ(LabelOf(tip, "lighthouse_btn_anim" + std::to_string(test.slot) + "/btn_label"), test.text);
  }
}

TEST_F(BuildingTipsTest, ABuildingThatSomebodyHoldsOffersNothing) {
  const auto tip = Show(Building(kOurs, false, 500, kTheirs, 1, true));
  const auto button = [&] { return host::FindButton(tip, "lighthouse", ""); };
  EXPECT_TRUE(button());
  // A holder with a speed of 0 takes the button away; while he works, or with no holder, it is
  // there.
  Update(Building(kOurs, false, 500, kTheirs));  // and the work rests
  EXPECT_FALSE(button());
  Update(Building(kOurs, false, 500));
  EXPECT_TRUE(button());
}

TEST_F(BuildingTipsTest, WorkGoesOnAsItWasWhenTheTipOpened) {
  const auto tip = Show(Building(kOurs, true, 500, kOurs, 10));
  Run(20);
  EXPECT_EQ(Percent(tip), 70);
  EXPECT_NEAR(tip->root->At("progress_bar1")->getContentSize().width, 56, 0.5);
  EXPECT_EQ(tip->root->At("progress_bar1")->getContentSize().height, 13);
  // After 20 seconds it was 500 + 10 * 20 = 700 points, or 70%. The button follows this update but
  // the progress doesn't: 80 seconds at 10 fill it up. Counted from the new state it would be 100
  // - 60 = 40 points, or 4%.
  Update(Building(kOurs, true, 100, kTheirs, 1, true));
  EXPECT_EQ(LabelOf(tip, "lighthouse_btn_anim3/btn_label"), "loc_activity_kvk_attack");
  Run(60);
  EXPECT_EQ(LabelOf(tip, "repair_label2"), "100.00%");
}

TEST_F(BuildingTipsTest, ADoorOpensWhileItIsLookedAt) {
  unit_.type = SLGObjectType::kvkDoor;
  unit_.kvkDoor = MakeRef(SLGBuilding{.cfgId = 551, .openStartAt = host::clocks.serverTime - 50'000});
  // Zone 2 leads to the row with 60 seconds. 50 have passed, so 10 are left, and the Step takes a
  // little of them.
  gSLGData.kvkAlliInfo[kOurs] = {.zone = 2};
  const auto tip = Open("slg_kvk_map_tip", Describe());
  Step();
  EXPECT_EQ(tip->root->getCurrentAnimation(), "lighthouse5");
  EXPECT_EQ(LabelOf(tip, "unlocked_label"), "00:00:09");  // and a fraction
  Run(11);
  EXPECT_EQ(tip->root->getCurrentAnimation(), "lighthouse1");
  EXPECT_EQ(LabelOf(tip, "repair_label2"), "0.00%");
  gSLGData.kvkAlliInfo.clear();  // who isn't on the list has a time of his own
  // The row for 101 counts now, with 90 seconds. About 61 have passed, so the door is shut again.
  Open("slg_kvk_map_tip", Describe());
  EXPECT_EQ(tip->root->getCurrentAnimation(), "lighthouse5");
}

TEST_F(BuildingTipsTest, ReinforcingNeedsTheItemAndABuildingThatTakesIt) {
  const auto reinforce = [&] {
    Forget();
    Tap(ButtonAt(Window("slg_kvk_map_tip")->root->At("lighthouse_btn_anim3"), "lighthouse"));
    Settle();
    return Messages();
  };
  Show(Building(kOurs, true, 1'000));
  // Without the item the tap ends in a message. With one of them the request goes out, and destroy
  // is false for a building of ours.
  EXPECT_EQ(reinforce().front(), "loc_commander_item_not_enough");
  ModifyItemNum(180460002, 1);
  server.Reply<SLGReinforceRequest>({});
  reinforce();
  ASSERT_EQ(server.Sent<SLGReinforceRequest>().size(), 1u);
  EXPECT_FALSE(server.Sent<SLGReinforceRequest>()[0].destroy);
}

TEST_F(BuildingTipsTest, ATroopThatCameLaterIsCalledBackAsWell) {
  const auto tip = Show(Building(kOurs, true, 500));
  SLGMarchData march{
      .id = 31, .action = std::string(SLGAtkType::reinforce), .garrisoning = SLGStay{.pos = unit_.point}};
  // Both records are needed: the troop names its march by the id 31, and the march tells the
  // place, which has to be the unit's point.
  UpdateSLGMarch({MakeRef<SLGMarchData>(march)});
  SLGTroopData troop{.troopId = 1, .marchId = 31, .state = std::string(SLGTroopState::garrisoning)};
  UpdateSLGTroop({MakeRef<SLGTroopData>(troop)});
  Update(Building(kOurs, true, 500));
  server.Reply<SLGRetreatRequest>({});
  Tap(ButtonAt(tip->root->At("lighthouse_btn_anim1"), "lighthouse"));
  Tap("confirm");
  Settle();
  ASSERT_EQ(server.Sent<SLGRetreatRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGRetreatRequest>()[0].marchId, 31);
  EXPECT_FALSE(IsOpen("slg_kvk_map_tip"));
}

TEST_F(BuildingTipsTest, ATouchBesideTheTipClosesIt) {
  Show(Building(0, false, 0));
  Run(1);
  Forget();
  host::TouchPoint({1, 1});
  EXPECT_FALSE(IsOpen("slg_kvk_map_tip"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_close_slg_kvk_flag_ui), 1);
}

TEST_F(BuildingTipsTest, ATipThatIsRedrawnAtOnceTakesTouches) {
  const auto tip = Show(Building(0, false, 0));
  // No time passes between opening, redrawing and touching, so the board must have its place by
  // then: 2 points inside its corner have to count as inside.
  Update(Building(kOurs, true, 500));
  const Rect board = tip->root->At("board_node")->GetWorldBoundingBox();
  host::TouchPoint({board.x + 2, board.y + 2});
  EXPECT_TRUE(IsOpen("slg_kvk_map_tip"));
}

TEST_F(BuildingTipsTest, AFrontTellsOfItsEvent) {
  Config("ct_activity_res_war", "id,activity_id,level,enemy_num,res_speed\n1,6,1,10,1.5");
  unit_.type = SLGObjectType::alliFront;
  unit_.alliFront = MakeRef(SLGFront{.cfgId = 601, .difficulty = 1});
  auto tip = Open("slg_acitivity_build_tips", Describe());
  EXPECT_EQ(tip->root->getSkin(), "unlocked");
  EXPECT_EQ(LabelOf(tip, "area_label2"), "+0%");
  Close("slg_acitivity_build_tips");

  // The front names activity 6, and both difficulties are 1, which fits the one row of
  // ct_activity_res_war: 1.5% and 10 enemies. With an npcNum of 3 that makes "3/10".
  unit_.alliFront->actInfo = SLGFrontEvent{.actId = 6, .npcNum = 3};
  const auto activity = MakeRef<ActivityRecord>();
  activity->activityId = 6;
  activity->endTime = -1;
  activity->mapResWar = MakeRef<ResourceWarRecord>();
  activity->mapResWar->state = "FIGHTING";
  activity->mapResWar->setting.difficulty = 1;
  gActivityData.activities[6] = activity;
  tip = Open("slg_acitivity_build_tips", Describe());
  EXPECT_EQ(LabelOf(tip, "area_label2"), "+1.5%");
  EXPECT_EQ(LabelOf(tip, "enemy_label"), "3/10");
  EXPECT_NEAR(tip->root->At("enemy_bar")->getContentSize().width, 57, 0.01);
  EXPECT_EQ(tip->root->At("enemy_bar")->getContentSize().height, 13);
  // A front without an event goes in and the other comes back while the tip is open. state_label
  // has to be empty after that.
  const auto fighting = std::exchange(unit_.alliFront, MakeRef(SLGFront{.cfgId = 601}));
  EXPECT_EQ(Open("slg_acitivity_build_tips", Describe())->root->getSkin(), "unlocked");
  unit_.alliFront = fighting;
  Open("slg_acitivity_build_tips", Describe());
  EXPECT_EQ(LabelOf(tip, "state_label"), "");
  gCorpsData.corpsId = 0;
  Forget();
  Tap("jijie");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_server_guild_manage_msg_20000"});
}

}  // namespace
