// The table war, the scrum war and the rallies of the sample world, played as a person does: from the plain start to
// the result, the reward and the way home, and then again.
#include <algorithm>

#include "app/world/corps.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/guide/scenes.h"
#include "game/gve/data_gve.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/net/local_server.h"
#include "tests/app/sample_game.h"

namespace {

// Plays the table war (scene 14), the scrum war (scene 19) and the rallies through typed commands,
// and checks the text shown, the client's data and the sample server's records against each other.
// Fight takes over at the line-up, TakeMail fetches the reward when a war has ended, and
// AwaitNextWar then moves the clock to the next battle. Two tests run their war twice, so the
// checks at the top of the loop also prove that nothing is left of the first one. Amounts are read
// before the step that changes them.
struct AllianceWarsTest : SampleGameTest {
  // From the line-up through the battle and its result.
  void Fight(bool isWon, const char* leave = "!tap fanhui") {
    // The line-up must be on the screen already. The result is given by command, so it doesn't
    // depend on the strength of either side.
    Do("!tap kaishi");
    Do(isWon ? "!battle win" : "!battle lose");
    Do(leave);
  }
  // From the result of a war to the battle of the next one.
  void AwaitNextWar() {
    constexpr std::int64_t kResult = 300, kMatching = 60;
    // The clock stops at the end of each phase: 300 seconds of result, a day of rest, 60 seconds
    // of matching.
    for (const std::int64_t seconds : {kResult, kDay, kMatching}) Pass(seconds);
  }
  // Reads the latest mail with such a title, and takes what it holds.
  std::string TakeMail(const std::string& title) {
    const std::string mails = Do("mail");
    // The space before the title separates it from the ID at the start of the line. Searching from
    // the end finds the latest mail when several have this title.
    const std::size_t found = mails.rfind(" " + title);
    // The message holds the whole list, so the caller's check fails and shows what was there
    // instead.
    if (found == mails.npos) return "there is no \"" + title + "\" in:\n" + mails;
    // On the first line there is no line break before it: npos + 1 wraps to 0, the start of the
    // text. For "12 Title" the space is at 2, the line begins at 0 and the ID is "12".
    const std::size_t line = mails.rfind('\n', found) + 1;
    const std::string id = mails.substr(line, found - line), text = Do("mail read " + id);
    Do("!mail claim " + id);
    Do("!tap Tap to go on");
    return text;
  }
  static double GetContribution() {
    const auto members = [] { return gCorpsData.memberList; };
    // The client's list may be old, so it is requested again, and Settle lets the reply arrive
    // before the list is copied. Someone who isn't a member gets 0.
    RequestCorpsMemberList(gCorpsData.corpsId);
    host::Settle();
    for (const auto& member : members()) {
      if (member->memberId == server.player.id) return static_cast<double>(member->contributionNum);
    }
    return 0;
  }
};

TEST_F(AllianceWarsTest, TheTableWarIsWonByWhoTakesPartAndThenBeginsAnew) {
  // The first war is won with the player's help, the second lost without it.
  for (const bool takesPart : {true, false}) {
    SCOPED_TRACE(takesPart);
    EXPECT_TRUE(Tells(Do("scene 14"), "Take part（0/3）"));
    EXPECT_TRUE(Tells(Do("tree 1111"), "Ends in 01:59:"));
    EXPECT_EQ(GetCorpsCardAtkCount(), 5);
    EXPECT_EQ(GetCorpsCardMineAlli().score, 0);
    const double gold = server.player.gold.value_or(0);
    // Five cities, 11 to 15, use up the five attacks checked above. Without taking part the loop
    // doesn't run at all.
    for (int city = 11; takesPart && city <= 15; ++city) {
      Do("!tap build #" + std::to_string(city));
      Do("!tap Attack");
      Fight(true);
    }
    if (takesPart) {
      EXPECT_EQ(server.player.gold.value_or(0), gold + 5'000);
      Do("!tap task");
      Do("!tap yijian");
      Do("!tap Tap to go on");
      Do("!tap guanbi");
      EXPECT_EQ(GetCorpsCardTaskShow().size(), 0u);
      for (int i = 0; i < 5; ++i) Pass(300);  // the others do the rest
      Do("tap back");
      Do("scene 14");
      EXPECT_TRUE(Tells(Do("wait 1.1"), "Round 1"));
      Do("!tap zhanbao");
      EXPECT_TRUE(Tells(Do("!tap jiantou @1"), "Alex  Commander 50200"));
      Do("!tap guanbi");
    } else {
      for (int i = 0; i < 12; ++i) Pass(270);
    }
    // The war lasts two hours, so this passes its end however much time the branches above have
    // used. The scene then has to go home by itself.
    Pass(7'200);
    Do("!wait 3");
    EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
    // Read before TakeMail, which claims the diamonds: 100 for a victory, 60 for a defeat.
    const double diamonds = server.player.diamond.value_or(0);
    EXPECT_TRUE(Tells(TakeMail("The table war is over"), takesPart ? "Victory" : "Defeat"));
    EXPECT_EQ(server.player.diamond.value_or(0), diamonds + (takesPart ? 100 : 60));
    EXPECT_TRUE(IsRefused("scene 14"));
    AwaitNextWar();
  }
}

TEST_F(AllianceWarsTest, AWarGoesOnWithoutWhoChangesHisAlliance) {
  // Looks the alliance up each time, because its record may have been replaced since. It must take
  // part in the war, as the result isn't checked for null.
  const auto getScrumScore = [] { return gCorpsBattle4Data.GetAlliancesById(kIronWolves)->GetTotalScore(); };
  for (const char* line : {"scene 14", "!tap build #11", "!tap gongji"}) Do(line);
  Fight(true);
  Do("scene 19");
  Pass(600);
  Do("home");
  Do("scene 19");
  const std::int64_t score = getScrumScore();
  EXPECT_GT(score, 0);
  EXPECT_TRUE(IsRefused("alliance expel", "first go home"));
  for (const char* line : {"home", "alliance expel", "alliance join 502", "close 704"}) Do(line);
  // The new alliance has no part in the running wars, and the player must not get in through his
  // old one.
  for (const char* war : {"scene 12", "scene 14", "scene 19"})
    EXPECT_TRUE(IsRefused(war, "no battle there now")) << war;
  EXPECT_TRUE(Tells(Do("page 1401"), "You don't fight in this round"));
  for (const char* line : {"alliance expel", "alliance join 501", "close 704", "scene 14"}) Do(line);
  EXPECT_TRUE(Tells(Do("tree 1111"), "Take part（1/3）"));
  // One of the five attacks was used before he left. Leaving and coming back must not restore it,
  // nor lose the city that he took.
  EXPECT_EQ(GetCorpsCardAtkCount(), 4);
  EXPECT_GE(GetCorpsCardMineAlli().score, 1'000);
  Do("home");
  Do("scene 19");
  // At least, not exactly: the other members may have gone on scoring while he was away.
  EXPECT_GE(getScrumScore(), score);
}

TEST_F(AllianceWarsTest, TheScrumWarGoesOnUntilItsReward) {
  // In steps of a minute, so the others move at each step instead of once after a long jump.
  const auto turn = [](int count) {  // of the other members
    for (; count > 0; --count) Pass(60);
  };
  for (const int war : {1, 2}) {
    SCOPED_TRACE(war);
    EXPECT_TRUE(Tells(Do("scene 19"), "Iron Wolves  1  0\n"));
    EXPECT_EQ(gCorpsBattle4Data.GetEnergy(), 40);
    EXPECT_EQ(gCorpsBattle4Data.GetTaskShow().size(), 3u);
    EXPECT_TRUE(gCorpsBattle4Data.unitFlag.empty());
    // Sent directly, as this player has no button for it. The mark on point 7 is checked further
    // down, when the others have had their turns.
    RequestUnitFlag(7, MapMarkRecord{3, "Here!"});  // only the leader has the button
    host::Settle();
    // A camp that was won is free. A player who goes there can't attack until somebody drives him away.
    Do("!tap build #6");
    Do("!tap camp 3");  // attacks
    Fight(true);
    Do("!tap build #6");
    Do("!tap camp 1");  // goes there
    EXPECT_EQ(gCorpsBattle4Data.selfPlayerPoint, 6);
    // He still stands in the camp at point 6, so point 8 must not offer an attack. The touch below
    // closes its pop-up.
    EXPECT_FALSE(Tells(Do("tap build #8"), "Attack"));
    Do("!touch 300 10");
    // A camp and a resource point bring score.
    EXPECT_EQ(gCorpsBattle4Data.GetAlliancesById(gCorpsData.corpsId)->timedScore.speed, 4);
    turn(3);
    // Three turns later he has been driven away and stands nowhere, which is why the attack on
    // point 8 works now.
    EXPECT_EQ(gCorpsBattle4Data.selfPlayerPoint, 0);
    Do("!tap build #8");
    Do("!tap factory 2");
    Fight(true);
    EXPECT_EQ(gCorpsBattle4Data.GetPointById(8)->occupier->alliId, gCorpsData.corpsId);
    EXPECT_TRUE(gCorpsBattle4Data.unitFlag.contains(7));
    EXPECT_TRUE(Tells(Do("tap zhanbao"), "Alex  Power 48200"));
    EXPECT_TRUE(Tells(Do("tap tag_anim2"), "Alliance of server 1"));
    Do("!tap guanbi");

    for (int i = 0; i < 2; ++i) {
      Do("!tap skill 1");
      Do("!tap build #7");
      Do("!touch 300 10");
    }
    turn(60);
    Do("!tap task");
    // Asked for before "yijian" claims the finished tasks, so the difference is exactly their 130.
    const double contribution = GetContribution();
    EXPECT_TRUE(Tells(Do("tap yijian"), "  130  "));  // 30, 40 and 60
    EXPECT_EQ(GetContribution(), contribution + 130);
    Do("!tap Tap to go on");
    Do("!tap guanbi");

    Pass(7'200);
    Do("!wait 3");
    EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
    EXPECT_TRUE(Tells(TakeMail("Four-Alliance War: your rank and reward"), "Your alliance has come in at rank"));
    AwaitNextWar();
  }
}

TEST_F(AllianceWarsTest, WhoLeadsAnAllianceSignsItUpHimself) {
  for (const char* line :
       {"alliance expel", "tap juntuan", "tap chuangjian", "type Foxes", "tap chuangjian", "tap confirm", "home"}) {
    Do(line);
  }
  // Ends the running war and its result. AwaitNextWar would go straight on to the next battle, but
  // the new alliance has to sign up in between.
  for (const int seconds : {7'200, 300}) Pass(seconds);
  Do("page 3801 apply");
  EXPECT_TRUE(IsRefused("page 3801 apply", "your alliance has signed up already"));
  for (const int seconds : {86'400, 60}) Pass(seconds);
  // It has signed up for the table war alone, so the scrum war stays closed.
  EXPECT_TRUE(IsRefused("scene 19"));
  EXPECT_TRUE(Tells(Do("scene 14"), "Foxes\nCleared 0 times\n10000/10000"));
}

// Three of a day have a reward; each one counts for the task that asks for its level.
TEST_F(AllianceWarsTest, APlantServesOneRallyAfterTheOther) {
  const struct {
    int id;
    // The building left for the player's second attack, with which the plant falls.
    const char *buildings, *last;
    // What is expected after this rally; "done" is the progress of the task for level 2. Plant 201
    // doesn't count for it and leaves it at 0. The fourth rally still brings supplies and
    // progress, but no contribution, as the day's three rewards are used up.
    int supplies, contribution, done;
  } rallies[] = {{201, "3", "Pump house", 200, 50, 0},
                 {202, "4", "Turbine hall", 350, 80, 1},
                 {202, "4", "Turbine hall", 350, 80, 2},
                 {202, "4", "Turbine hall", 350, 0, 3}};
  for (const auto& plant : rallies) {
    SCOPED_TRACE(plant.done);
    Do("scene world map");
    Do("!tap gongchang " + std::to_string(plant.id));
    Do("!tap queren");
    Do("!tap Confirm");
    // A new rally is added at the end of the list, and it must not outlast its plant.
    EXPECT_EQ(gGVEData.rallyList.back()->gve.endAt, GetRallyPointDataByPointId(plant.id)->endAt);
    Pass(11);
    EXPECT_TRUE(Tells(Do("tap queren"), std::string("Attacks left: 3  Destroyed: 0 of ") + plant.buildings));
    const auto attack = [this](const char* building) {
      Do(std::string("!tap ") + building);
      Do("!tap queren");
      Fight(true, "!tap queren");
    };
    attack("Cooling tower");
    for (int i = 0; i < 2; ++i) Pass(60);  // the others leave the last one to him
    EXPECT_TRUE(Tells(Do("tap rizhi"), "Alex has destroyed: Cooling tower"));
    Do("tap guanbi");
    EXPECT_TRUE(IsRefused("tap guanbi"));  // it is closed
    const std::int64_t supplies = sampleCorps.donated.totalMaterialNum, own = FindOwnMember()->contributionNum;
    attack(plant.last);
    // No mail is due for the fourth plant, and a search by title could find an earlier one again.
    if (plant.contribution > 0) TakeMail("A plant has fallen");
    EXPECT_EQ(sampleCorps.donated.totalMaterialNum, supplies + plant.supplies);
    EXPECT_EQ(FindOwnMember()->contributionNum, own + plant.contribution);
    EXPECT_TRUE(Tells(Do("tasks"), "Win 3 × rally, level: 2: " + std::to_string(plant.done) + "/3"));
  }
}

TEST_F(AllianceWarsTest, PlantsAreFoundOnceRalliesAreOpen) {
  const auto isFound = [] {
    const auto plant = GetRallyPointDataByPointId(201);
    // A plant whose end isn't after its start counts as not found, just like one without data.
    return plant && plant->endAt > plant->startAt;
  };
  EXPECT_TRUE(isFound());
  server.player.level = 9;
  Do("login");
  EXPECT_FALSE(isFound());
  // Here the player doesn't log in again: the server's record is raised, and the client hears of
  // level 10 by an update alone. That must be enough to open the rallies.
  server.player.level = 10;
  GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(TRBGamePlayer{.level = 10}));
  host::Settle();
  EXPECT_TRUE(isFound());
}

TEST_F(AllianceWarsTest, RuinsAndAPlantWhoseTimeIsOverCantBeAttacked) {
  for (const char* line : {"open 731 key=201", "!tap queren", "!tap confirm"}) Do(line);
  Pass(11);
  for (const char* line : {"tap queren", "!tap Cooling tower", "!tap queren"}) Do(line);
  // The player waits in the line-up while the tower falls, so his start comes too late and the
  // client itself can tell him.
  Pass(60);  // a member is faster
  EXPECT_TRUE(Tells(Do("!tap kaishi"), "This building is destroyed."));
  // With the state reset the client no longer stops him, and the refusal has to come from the
  // server.
  gGVEData.rallyMapData.point[0].state = 0;  // as if that weren't known yet
  EXPECT_TRUE(Tells(Do("!tap kaishi"), "(refused"));
  Do("back");
  Pass(6 * 3'600);
  Do("tap jia");
  EXPECT_TRUE(Tells(Do("tap confirm"), "(refused"));
  Do("!tap Pump house");
  Do("!tap queren");
  EXPECT_TRUE(Tells(Do("!tap kaishi"), "(refused"));
}

TEST_F(AllianceWarsTest, WhoHasNoAllianceHasNoPartInItsWars) {
  for (const char* line : {"scene 14", "!tap build #11", "!tap gongji"}) Do(line);
  // Expelled on the server while he stands in the war: the client must notice and take him home
  // without a command.
  ExpelFromSampleAlliance();
  Do("!wait 3");
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  for (const char* war : {"scene 12", "scene 14", "scene 19"}) EXPECT_TRUE(IsRefused(war)) << war;
  EXPECT_TRUE(IsRefused("order 5301 book", "you have no alliance"));
  EXPECT_TRUE(Tells(Do("page 5301"), "You have no alliance."));
  Do("home");
  Do("scene world map");
  EXPECT_TRUE(IsRefused("tap gongchang 201")) << "nobody would come to the plant with him";
  for (const char* line : {"alliance join", "tap guanbi", "!tap gongchang 201", "!tap queren"}) Do(line);
  // The dialog was opened while he was a member, so the check has to be made again when he
  // confirms.
  ExpelFromSampleAlliance();
  EXPECT_TRUE(Tells(Do("!tap Confirm"), "(refused"));
}

TEST_F(AllianceWarsTest, WhatIsClosedToAPlayerBringsHimNoRewards) {
  // Building 1 must exist, since the result of the search is used unchecked. Both levels are
  // lowered before the login, which brings them to the client.
  std::ranges::find(server.buildings, 1, &TRBBuilding::id)->level = 6;  // the headquarters
  server.player.level = 1;
  Do("login");
  for (int day = 0; day < 7; ++day) Pass(86'400);
  const std::string mails = Do("mail");
  // Shows that mails for what is open to him do arrive; otherwise the missing ones below would
  // prove nothing.
  EXPECT_TRUE(Tells(mails, "Four-Alliance War"));
  for (const char* closed : {"A front is taken", "War for the Fronts", "War of the Servers", "Treasure maze"}) {
    EXPECT_FALSE(Tells(mails, closed)) << closed;
  }
}

TEST_F(AllianceWarsTest, WhoLeavesARallyTakesHisPowerAlong) {
  const auto power = [] { return gGVEData.rallyList.at(0)->power; };
  Do("open 734");
  Do("!tap chakan");
  const std::int64_t before = power();
  // The same button joins and leaves. The second round shows that his 48,200 are neither added
  // twice nor left behind.
  for (int i = 0; i < 2; ++i) {
    Do("!tap queren");
    EXPECT_EQ(power(), before + 48'200);
    Do("!tap queren");
    EXPECT_EQ(power(), before);
  }
}

}  // namespace
