// The wars on the shared maps, played from the start of the program to their ends, and then a second time.
#include <gtest/gtest.h>

#include "app/world/capital.h"
#include "app/world/corps.h"
#include "app/world/front_wars.h"
#include "game/common/localization.h"
#include "game/slg/data_slg.h"
#include "host/scheduler.h"
#include "tests/app/sample_game.h"

namespace {

struct MapWarsTest : SampleGameTest {
  MapWarsTest() { host::frameRate = 30; }  // the wars are long
  void Expect(const std::string& line, const std::string& shown) {
    const std::string text = Do(line);
    EXPECT_NE(text.find(shown), std::string::npos) << line << ": " << shown << "\n" << text;
  }
  // Opens the tip of a place, which has to show this text.
  void Look(const std::string& tile, const std::string& shown) {
    Try("close " + tip);
    Do("go " + tile);
    if (Tells(Do("tap " + tile), "slg_union_select_tip")) Do("tap res @2");  // somebody's troop passes there
    Expect("show " + tip, shown);
  }
  // From the open tip his troop sets out, with allies when it is a rally. He waits until it has fought.
  void Send(const std::string& button, int seconds) {
    Do("tap " + button);
    Do("tap go");
    Do("wait " + ToText(seconds));
  }
  // On a building of the capital.
  void DeclareWar() {
    tip = "660";
    Do("scene 18");
    Do("close 665");
    Look("125,125", "Declare war");
    Do("tap building");
    Do("tap confirm");
  }
  // In his city, from where he comes back to the map.
  void Wait(int seconds) {
    Do("home");
    Pass(seconds);
    Do("wait 12");
    for (int i = 0; i < 5 && IsRefused("tap slg"); ++i) Try("close 730");  // the radar has found something
    Try("close 665");                                                      // the offer of a free move
  }
  static bool IsAtHome() { return gSLGData.troop.at(1)->marchId == 0; }

  std::string tip;  // the window in which the places of a war are looked at
};

TEST_F(MapWarsTest, EachStrongholdOpensTheNextWar) {
  tip = "660";
  Do("scene 18");
  Do("close 665");
  Look("205,105", "Declare war");
  Expect("tap building", "Hold a building next to it");
  Do("close 661");
  for (const char* tile : {"125,125", "205,105"}) {
    // The first one has been held by others before.
    Look(tile, tile == std::string("125,125") ? "Declare war" : "For the first who takes it");
    Do("tap building");
    Expect("tap confirm", "War was declared on");
    Do("wait 1");
    Look(tile, "The war lasts");
    Send("Rally", 1'400);
    Look(tile, "Iron Wolves");
    Do("tap building #2");
    Do("tap confirm");
    Wait(1'100);
    EXPECT_TRUE(IsAtHome());
  }
  Expect("mail", "Your alliance was first (new), with a reward");
  Expect("popup capital-tasks", "2 of 2");
  Do("close 1010");

  for (const char* tile : {"125,125", "205,105"}) Look(tile, "Iron Wolves");
  Do("tap shanchu");
  Do("tap confirm");
  Wait(1'850);
  Look("205,105", "Declare war");  // nobody holds it any more
  Wait(3 * 3'600);
  Wait(4 * 3'600);  // the allies have gone home
  Expect("mail", "A stronghold is lost (new)");
}

TEST_F(MapWarsTest, TheCapitalIsWonByWhoeverHoldsIt) {
  tip = "660";
  Do("scene 18");
  Do("close 665");
  Look("204,204", "Alex");  // the king
  Wait(2'800);
  Expect("mail", "Your alliance was first (new), with a reward");
  Expect("mail", "The capital is yours (new)");
  Do("go 204,204");
  Pass(3'600);
  Expect("wait 12", "Northern Guard (red)");  // he looks on as others move in
  Look("204,204", "Attack");                  // the next war has begun, and others are in it
  Send("Rally", 1'800);
  Look("204,204", "Garrison");
  Wait(4'900);
  Wait(1'400);
  EXPECT_TRUE(IsAtHome());
  Look("204,204", "Alex");
}

TEST_F(MapWarsTest, ADeposedKingHasNothingToGive) {
  Expect("popup capital-gifts", "The king's own share  1 of 1 left");
  CrownSampleKing(kNorthernGuard);
  Expect("tap fenpei", "(refused");
}

TEST_F(MapWarsTest, TheWarOfTheServersCountsWhatTheTroopsWin) {
  tip = "646";
  Do("scene 16");
  Do("tap quxiao");  // no free move
  for (int war = 0; war < 2; ++war) {
    Expect("tap renwu", war == 0 ? "240/100" : " 0/100");
    if (war == 0) {
      Do("server delay 1");
      Do("!tap lingqu @1");
      Do("close 648");
      Do("!open 648");  // before the answer, which then shows the next task
      Do("wait 1");
      Do("close 203");
      Expect("show 648", "240/500");
    }
    Do("close 648");
    const char* places[] = {"57,49", "56,77"};  // the first one's troops build already
    Look(places[war], war == 0 ? "Power 9,000" : "For the first who hold it");
    Do("tap lighthouse");
    Try("tap confirm");  // the shield ends
    Do("tap go");
    Do("wait 330");
    Look(places[war], war == 0 ? "Power 21,440" : "Power 12,300");
    Do("tap lighthouse");
    Do("tap confirm");
    Do("wait 120");
    Expect("tap renwu", war == 0 ? "240/500" : "80/100");
    Do("close 648");
    Wait(8 * 86'400);  // a day passes before the next one
    Expect("mail", "War of the Servers: your rank and reward (new), with a reward");
    Do("mail claim");
    Do("close 203");
  }
  Look("61,67", "Northern Guard");  // has torn it down, and built it up again
}

TEST_F(MapWarsTest, WhoStaysUntilTheWarOfTheServersEndsGetsTheNextTasks) {
  for (const char* line : {"scene 16", "tap quxiao", "tap renwu", "tap lingqu @1", "close 203", "close 648"}) Do(line);
  Pass(7 * 86'400);
  Do("wait 12");
  EXPECT_FALSE(gSLGData.isKVk);  // its map has closed
  Do("scene 16");
  Expect("tap renwu", " 0/100");
}

TEST_F(MapWarsTest, ADeclaredWarEnds) {
  DeclareWar();
  EXPECT_EQ(gSLGData.capitalMilitary.size(), 1);
  Do("go 155,155");
  Expect("show 620", "Protected: ");
  Pass(7'190);
  Do("wait 12");
  Do("wait 12");
  EXPECT_TRUE(gSLGData.capitalMilitary.empty());
  EXPECT_FALSE(Tells(Do("show 620"), "Protected: "));
}

TEST_F(MapWarsTest, WhoComesAfterTheWarGoesHomeAgain) {
  tip = "621";
  Do("scene 15");
  Wait(7'140);
  Look("62,53", "Nobody");
  Send("Attack", 100);
  Look("62,53", "Nobody");
  Expect("mail", "Nothing left to fight for (new)");

  DeclareWar();
  Wait(6'900);
  Look("125,125", "The war lasts");
  Send("Rally", 900);
  Look("125,125", "Declare war");
}

TEST_F(MapWarsTest, TheOutpostIsFreedRallyByRally) {
  tip = "654";
  Do("scene 15");
  Look("57,45", "Not open yet");
  EXPECT_TRUE(IsRefused("tap jijie"));
  Do("order 5301 book");
  Do("wait 75");
  const double before = GetSampleGatherRate();
  for (const char* enemies : {"10/10", "5/10"}) {
    Look("57,45", enemies);
    Send("jijie", 480);
  }
  Look("57,45", "The fight is over");
  Expect("mail", "The outpost is free (new), with a reward");
  EXPECT_DOUBLE_EQ(GetSampleGatherRate(), before + 0.05);
  Expect("resource-war rewards", "(6/6)");  // with those who were there
  Do("tap lingqu @2");
  Do("close 203");
  Do("close 650");

  Do("order 5301 book");
  Do("wait 75");
  Look("57,45", "10/10");
  Wait(3'600);
  Expect("mail", "The outpost is lost (new)");
  Expect("order 5301 book", "The war begins at");
}

TEST_F(MapWarsTest, AFounderLeadsHisOwnAllianceIntoTheWar) {
  for (const char* line : {"mail claim", "close 203", "alliance expel", "open 700", "tap chuangjian", "type Grey Foxes",
                           "tap shang", "tap chuangjian", "tap confirm", "wait 12"}) {
    Do(line);
  }
  const auto start = [this] {
    Do("resource-war start");
    Do("tap jian");  // at the first level
    return Do("tap btn 2");
  };
  Do("close 704");
  EXPECT_TRUE(Tells(start(), "(refused")) << "he is alone";
  for (const char* line : {"open 704", "tap tga 3", "tap res 1"}) Do(line);
  for (int i = 0; i < 4; ++i) {
    Do("tap shenqing 1 @1");
    Do("tap tongyi");
  }
  Do("close 704");
  EXPECT_FALSE(Tells(start(), "(refused"));
  tip = "654";
  Do("scene 15");
  Look("57,45", "10/10");
  Send("jijie", 480);
  Look("57,45", "5/10");  // the new members have come along
}

TEST_F(MapWarsTest, AFrontIsKeptOnceItWasHeldLongEnough) {
  tip = "621";
  Do("scene 15");
  for (int war = 0; war < 2; ++war) {
    Look("62,53", "Nobody");
    Send("Attack", 100);
    Look("62,53", "Held for");
    Wait(1'830);
    Look("62,53", "This front is taken");
    Expect("page 2701 claim 1", "Gold crate: claimed");
    Do("close 203");
    Wait(5'400);
    Expect("mail", "War for the Fronts: your rank and reward (new), with a reward");
    Do("mail claim");
    Do("close 203");
    Wait(1'300);
    EXPECT_TRUE(IsAtHome());
  }
}

}  // namespace
