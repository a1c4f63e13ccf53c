// Siege teams, which are drawn from the player's own city.
#include "game/activity/data_activity.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/guide/guide.h"
#include "game/heroes/data_hero.h"
#include "game/top_pvp/top_pvp_messages.h"
#include "game/top_pvp/windows/window_1234_top_pvp_embattle_city.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

// The building groups have to be the real model ids, since the windows look for camps, barracks
// and the elite camp by them.
constexpr std::int64_t kActivity = 4501, kCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter,
                       kBarrack = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy,
                       kEliteCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY;

// Sets up a small city of nation 1 with headquarters, camps and a barracks, three heroes and a
// siege tournament. The number of usable slots, the size of an army and the reasons for a refusal
// follow from the tables and the buildings, so changing a level here shifts what the tests expect.
class SiegeWindowsTest : public GameTest {
 protected:
  SiegeWindowsTest() {
    // Makes a row for a building group. The second number leads on to its row in ct_new_buildings,
    // so kCamp uses 601 and kBarrack 701.
    const auto group = [](std::int64_t id, int data) {
      return std::to_string(id) + ",2," + std::to_string(data) + ",,\n";
    };
    Config("ct_country_model", "id,type,usa_data_id,soldier_type,usa_name\n" + group(101, 501) + group(kCamp, 601) +
                                   group(kBarrack, 701) + group(kEliteCamp, 801) + "301,1,901,1,\n302,1,902,1,\n");
    // The list of levels tells what headquarters each further building of a group needs. With
    // level 3 three camps are open and the fourth, which needs 4, is not. The barracks holds a
    // population of 20.
    Config("ct_new_buildings",
           "id,unlock_level,population,unlock,unlock_para\n501,,0,,\n601,1|1|1|4|9,0,,\n701,1|9|9|9,20,,\n801,1,0,2,5");
    // Army 902 comes first by its sequence but needs level 9. Army 901 may be used and takes 2
    // places a soldier.
    Config("ct_new_army", "id,sequence,is_elite,unlock_level,population\n901,2,0,1,2\n902,1,0,9,4");
    Config("ct_info", "id,column\n28,population");
    Config("ct_hero", "hero_id,quality,skill1_id\n1,3,71\n2,3,71\n3,3,71");
    DataPlayer.nation = 1;
    server.player.id = 77;
    Login();
    Build(1, 101, BUILDING_STATE::kBuildingState_Normal, 3);
    // Camp 12 is added before camp 11 on purpose: slot 2 must still be camp 12, so the slots
    // follow the ids and not the order in the list.
    Build(12, kCamp, BUILDING_STATE::kBuildingState_Normal);
    Build(11, kCamp, BUILDING_STATE::kBuildingState_Normal);
    Build(13, kCamp, BUILDING_STATE::kBuildingState_Build);
    // Has to stay the last building added, as a test below reaches it with buildings.back().
    Build(21, kBarrack, BUILDING_STATE::kBuildingState_Normal);
    for (const std::int64_t id : {1, 2, 3}) {
      UpdateOneHeroData(MakeRef(HeroRecord{.heroId = 500 + id, .modelId = id, .level = 5}));
    }
    const auto activity = MakeRef<ActivityRecord>();
    activity->activityId = kActivity;
    activity->duration = -1;
    activity->topArena = MakeRef<TopArenaRecord>();
    activity->topArena->stage = "SEMI_FINAL";
    gActivityData.activities[kActivity] = activity;
  }
  // Writes straight into the city's list, without any message or event, so buildings have to be
  // there before a window is opened.
  static void Build(std::int64_t id, std::int64_t group, int state, int level = 1) {
    TRBBuilding building;
    building.id = id;
    building.modelId = group;
    building.level = level;
    building.state = state;
    GameScriptDataCenter.buildings.push_back(building);
  }
  // Side 1 is the attack, 2 the defence. The default period is the one in which teams may be
  // changed.
  Ref<WindowBase> OpenTeams(int side, int period = 1) {
    return Open(TopPvpEmbattleCityParam{.emBattleType = side, .actId = kActivity, .stateNum = period});
  }
  // Finds the button in the open window, so it can be called only after OpenTeams() or Open().
  Ref<Node> Slot(const std::string& kind, int number) const {
    return Window("topPvp_embattle_city")->root->At(kind + "_base_btn" + std::to_string(number));
  }
  // Gives the live map and not a copy. What a test writes is what the windows read, and a window's
  // changes are seen here.
  static std::map<int, TeamRecord>& Teams() { return GetTopArena(kActivity)->form; }
};

TEST_F(SiegeWindowsTest, AChoiceStandsInTheTeamAndGoesToTheServer) {
  const auto window = OpenTeams(1);
  // Camp 1 is free, camp 3 is still being built and camp 4 waits for larger headquarters.
  EXPECT_EQ(window->root->At("hero1")->getSkin(), "activation");
  EXPECT_EQ(window->root->At("hero3")->getSkin(), "under_build");
  EXPECT_EQ(window->root->At("hero4")->getSkin(), "unlocked");
  Tap(Slot("hero", 2));
  ASSERT_TRUE(IsOpen("top_pvp_city_hero_list"));
  const auto picker = Window("top_pvp_city_hero_list");
  EXPECT_EQ(picker->root->getSkin(), "unselected");
  const auto list = ListIn(picker->root->At("slider"));
  // Fetches the row anew for each tap, because the list is filled again after a choice.
  const auto tapCard = [&](const char* cell) { Tap(list->ShowRow(0)->At(std::string(cell) + "/card_button")); };
  tapCard("card_anim2");
  Settle();
  // The key is the camp's building id, the value the hero's own id, 500 + 2, and not his model.
  EXPECT_EQ(server.Sent<TopPvpTeamRequest>().back().form.hero, (std::map<std::int64_t, std::int64_t>{{12, 502}}));
  EXPECT_EQ(picker->root->getSkin(), "ordinary");
  EXPECT_EQ(picker->root->At("skill_anim/skill_anim1")->getSkin(), "skill");
  tapCard("card_anim1");  // he is the camp's own now: nothing happens
  Settle();
  EXPECT_EQ(server.Sent<TopPvpTeamRequest>().size(), 1u);

  Tap("shang");  // the third camp is being built, and is passed
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_troops_setting_in_build_tips"});
  Tap("shang");
  EXPECT_EQ(LabelOf(picker, "title/title_label"), "loc_hero_base_title");
  EXPECT_EQ(list->GetRowCount(), 1);
  // One of three heroes has been placed, so two cards are left and the third cell is empty.
  EXPECT_FALSE(list->ShowRow(0)->At("card_anim3")->isVisible());  // who stands in a team isn't offered
  Tap("guanbi");
  EXPECT_EQ(window->root->At("hero2")->getSkin(), "ordinary");
  // One of two camps is taken. The one being built and the locked one don't count.
  EXPECT_EQ(LabelOf(window, "hero_label"), "loc_troops_setting_hero_num1/2");
}

TEST_F(SiegeWindowsTest, ATaskPointsAtItsTabAndThereAtAFreeCamp) {
  const auto window = OpenTeams(1);
  SetIsUnforcedGuide(true);
  SetJumpTaskType93(true);
  // Clears the earlier events, taps a tab and returns the button named by the first focus event,
  // or null if there was none.
  const auto tapTab = [&](const char* tab) {
    Forget();
    Tap("tag", tab);
    for (const Event& event : EventManager.posted) {
      if (const auto* focus = event.As<event_trigger_layer_focus_button>()) return focus->m_pButtonNode;
    }
    return Ref<Node>();
  };
  // Tapping tab 1 directs the player on to tab 2, and tapping that one directs him to a hero's
  // slot.
  EXPECT_EQ(tapTab("1"), host::FindButton(window, "tag", "2"));
  EXPECT_EQ(tapTab("2"), host::FindButton(window, "hero", ""));
}

TEST_F(SiegeWindowsTest, ABarracksSendsAsManyAsItHolds) {
  const auto window = OpenTeams(1);
  Tap(Slot("army", 1));
  ASSERT_TRUE(IsOpen("top_pvp_city_army_list"));
  const auto list = ListIn(Window("top_pvp_city_army_list")->root->At("slider"));
  ASSERT_EQ(list->GetRowCount(), 2);
  EXPECT_EQ(list->ShowRow(0)->At("item_anim")->getSkin(), "huise");  // headquarters are too small
  // A locked army can be tapped without effect: the list stays open, whereas a choice that counts
  // closes it.
  Tap(list->ShowRow(0)->At("item_button"));
  EXPECT_TRUE(IsOpen("top_pvp_city_army_list"));
  Tap(list->ShowRow(1)->At("item_button"));
  Settle();
  EXPECT_FALSE(IsOpen("top_pvp_city_army_list"));
  const auto soldiers = server.Sent<TopPvpTeamRequest>().back().form.soldier.at(21);
  EXPECT_EQ(soldiers.modelId, 301);
  // A population of 20 at 2 a soldier gives 10.
  EXPECT_EQ(soldiers.count, 10);
  EXPECT_EQ(window->root->At("army1")->getSkin(), "ordinary");
}

TEST_F(SiegeWindowsTest, DefendersHaveTeamsOfTheirOwn) {
  // Puts the hero into attacking team 2. The same tab of the defence is team 10 + 2 = 12, so its
  // first camp is free and the hero can be chosen there as well.
  Teams()[2].hero = {{11, 501}};
  const auto window = OpenTeams(2);
  EXPECT_EQ(window->root->getSkin(), "defend");
  Tap("tag", "2");
  EXPECT_EQ(window->root->At("hero1")->getSkin(), "activation");
  Tap(Slot("hero", 1));
  Tap(ListIn(Window("top_pvp_city_hero_list")->root->At("slider"))->ShowRow(0)->At("card_anim1/card_button"));
  Settle();
  EXPECT_EQ(server.Sent<TopPvpTeamRequest>().back().id, 12);
  EXPECT_EQ(Teams()[12].hero.at(11), 501);
}

TEST_F(SiegeWindowsTest, ARefusedSaveBringsTheOldTeamBack) {
  Teams()[1].hero = {{11, 501}};
  const auto window = OpenTeams(1);
  Tap(Slot("hero", 1));
  // The choice is written into the team at once and taken back when the answer fails. Checking
  // before and after Settle() shows both halves.
  const auto pick = [&] {
    Tap(ListIn(Window("top_pvp_city_hero_list")->root->At("slider"))->ShowRow(0)->At("card_anim2/card_button"));
    EXPECT_EQ(Teams()[1].hero.at(11), 502);
    Settle();
    EXPECT_EQ(Teams()[1].hero.at(11), 501);
  };
  server.Refuse<TopPvpTeamRequest>();
  pick();
  server.Garble<TopPvpTeamRequest>();
  pick();
  // The picker, too, has gone back to the hero of model 1.
  EXPECT_EQ(LabelOf(Window("top_pvp_city_hero_list"), "card_anim/name_label"), Local::GetCommanderName(1) + " +0");
  // The garbled reply still holds for this third choice. Both windows are closed before the answer
  // comes, so bringing the old team back must not depend on either of them.
  Tap(ListIn(Window("top_pvp_city_hero_list")->root->At("slider"))->ShowRow(0)->At("card_anim2/card_button"));
  for (const char* window : {"top_pvp_city_hero_list", "topPvp_embattle_city"}) Close(window);
  Settle();
  EXPECT_EQ(Teams()[1].hero.at(11), 501);  // also when nobody looks any more
}

TEST_F(SiegeWindowsTest, WhatCantBeChangedSaysWhy) {
  OpenTeams(1, TopPvpClock::kBattle);
  Tap(Slot("hero", 1));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_topsiege_change_tips"});
  Forget();
  // In this period, too, a slot that can't be used names its own reason. The three taps give three
  // texts in the same order.
  OpenTeams(1, TopPvpClock::kLocked);
  Tap(Slot("hero", 4));
  Tap(Slot("hero", 3));
  Tap("elite");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_instance_warlord_mission_unlock",
                                                  "loc_troops_setting_in_build_tips", "loc_elite_unlock"}));
}

TEST_F(SiegeWindowsTest, AHurtHeroIsAskedAboutBeforeTheFight) {
  Teams()[1].hero = {{11, 501}};
  int fights = 0;
  const auto open = [&] { return Open(TopPvpEmbattleCityParam{.actId = kActivity, .callback = [&] { ++fights; }}); };
  UpdateWoundHeroList({MakeRef(WoundedHeroRecord{.id = 501, .startAt = ServerSeconds(), .duration = 1})});
  // Server time is in milliseconds and the wound's duration in seconds, so this step is just
  // enough to heal him. The fight then starts without a question.
  host::clocks.serverTime += 1000;
  EXPECT_FALSE(open()->root->At("hero1/healing")->isVisible()) << "he is well again";
  Tap("chuzhan");
  EXPECT_EQ(fights, 1);
  EXPECT_FALSE(IsOpen("topPvp_embattle_city"));
  UpdateWoundHeroList({MakeRef(WoundedHeroRecord{.id = 501, .startAt = ServerSeconds(), .duration = 2})});
  const auto mark = open()->root->At("hero1/healing");
  EXPECT_TRUE(mark->isVisible());
  Run(2);
  EXPECT_FALSE(mark->isVisible()) << "he has healed meanwhile";
  // The last building is the barracks. By now the hero is well again, so its 3 soldiers are what
  // differs from the first start, which asked nothing. The fight has to wait for the dialog.
  GameScriptDataCenter.buildings.back().armyModelId = 301;
  GameScriptDataCenter.buildings.back().armyCount = 3;
  open();
  Tap("chuzhan");
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  EXPECT_EQ(fights, 1);
}

}  // namespace
