// What has ended leaves nothing behind. Something ends, and from then on the game has to show the same as a program
// that is started at that moment.
#include <regex>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "app/copy.h"
#include "game/activity/seven_tasks.h"
#include "game/arena/data_hero_arena.h"
#include "game/battle/data_battle.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/expedition/data_expedition.h"
#include "game/season/data_season.h"
#include "game/startup/modules.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/local_server.h"
#include "tests/app/sample_game.h"

namespace {

using View = std::set<std::string>;  // lines

View Read(const std::string& text) {
  static const std::regex clock(R"((\d+d )?\d\d:\d\d:\d\d)");
  std::istringstream lines(std::regex_replace(text, clock, "..:..:.."));
  View view;
  for (std::string line; std::getline(lines, line);) view.insert(line);
  return view;
}

class EndsTest : public SampleGameTest {
 protected:
  // Compares what the game shows after each of the lines.
  void CompareWithNewProgram(const std::vector<std::string>& lines) {
    Do("home");
    const auto now = LookAround(lines);
    for (const Module& module : GetModules()) {
      if (module.start) module.start();
    }
    DataPlayer = {};
    GameScriptDataCenter = {};
    Do("login");
    const auto anew = LookAround(lines);
    for (std::size_t i = 0; i < lines.size(); ++i) ExpectNothingOld(now[i], anew[i], lines[i]);
  }
  static void ExpectNothingOld(const View& now, const View& anew, const std::string& where) {
    for (const std::string& line : now) EXPECT_TRUE(anew.contains(line)) << where << " still shows: " << line;
  }

 private:
  // Each line is entered in a copy of the game, so that none fetches what another one lacks.
  static std::vector<View> LookAround(const std::vector<std::string>& lines) {
    constexpr int kLongest = 60;  // seconds
    std::vector<View> views;
    for (const std::string& line : lines) {
      const CopyReport report = TryInCopy([&](const auto& say) { say(Client().Execute(line).text); }, kLongest);
      EXPECT_TRUE(report.whole) << line << ": " << report.errors << report.death;
      views.push_back(Read(report.said));
    }
    return views;
  }
};

TEST_F(EndsTest, OfAnAlliance) {
  for (const std::string place : {"legion war", "table war", "scrum war", "alliance map"}) Do("scene " + place);
  Do("home");
  Do("maze");
  Do("alliance expel");
  CompareWithNewProgram({"show 200", "buildings", "shop", "open 635", "open 750", "open 753", "open 755", "open 1093",
                         "open 1110", "open 1115", "open 1200", "open 1207"});
}

TEST_F(EndsTest, OfAnAllianceSeenFromAMap) {
  Do("scene alliance map");
  Do("alliance expel");
  View now = Read(Do("show 620"));
  // Other people's marches come and go.
  std::erase_if(now, [](const std::string& line) {
    return line.starts_with("march ") && line.find("your alliance") == std::string::npos;
  });
  Do("home");
  Do("scene alliance map");
  ExpectNothingOld(now, Read(Do("show 620")), "the map");
}

TEST_F(EndsTest, OfAMap) {
  Do("scene alliance map");
  Do("radar");
  Do("scene capital map");
  CompareWithNewProgram({"show 200", "radar"});
}

// Last week's table war, maze and mines show nowhere in this week's.
TEST_F(EndsTest, OfAWarAndAWeek) {
  const std::vector<std::string> places = {"scene table war", "maze", "mines"};
  for (const char* line :
       {"scene table war", "!tap build #11", "!tap Attack", "!tap kaishi", "!battle win", "!tap fanhui", "home",
        "maze open 1 2", "mines take 112", "tap kaishi", "battle win", "tap queren", "home"}) {
    Do(line);
  }
  constexpr std::int64_t kBattle = 7'200, kResult = 300, kMatching = 60;
  for (const std::int64_t stage : {kBattle, kResult, kWeek, kMatching}) Pass(stage);
  Do("wait 2");  // until the city has counted the new mails
  CompareWithNewProgram(places);
}

// What the player had used up is there again, and shows where it is.
struct EndOfDayTest : EndsTest {
  EndOfDayTest() {
    const auto play = [this](int times, const std::vector<const char*>& lines) {
      for (int i = 0; i < times; ++i) {
        for (const char* line : lines) Do(line);
      }
    };
    server.player.diamond = 10'000;
    Do("login");
    play(5, {"expedition sweep 1"});
    play(5, {"expedition sweep 2"});
    play(5, {"arena 3", "home"});
    play(6, {"warlord 1", "battle lose", "home"});
    play(1, {"page 101 claim 2", "page 101 claim 3", "page 3901", "home"});
    play(1, {"open 402", "tap SS recruitment", "tap one", "home"});
    while (!IsRefused("alliance gift")) Do("home");
    play(1, {"tap Alliance", "tap Donate"});
    play(5, {"tap zuanshi"});
    play(20, {"tap jinbi"});
    Do("home");
    OpenPvpUI();
    host::Settle();
    gBattleData.pvpSeasonInfo->attacked += static_cast<int>(GetPvpRemainTimes(*gBattleData.pvpSeasonInfo));
    Do("home");
  }
  void ExpectNewDay() {
    host::Settle();
    EXPECT_TRUE(IsShowPVPRedPoint());
    EXPECT_TRUE(IsShowExpeditionRedPoint());
    EXPECT_TRUE(IsShowHeroArenaRedPoint());
    EXPECT_GT(GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::donate), 0);
    EXPECT_EQ(gCorpsData.todayHasReceiveGiftNum, 0);
    EXPECT_EQ(GetSevenTaskCurrentDay(3901), 4) << "today's tasks would have no red point";
    CompareWithNewProgram(
        {"show 200", "show 215", "open 402", "open 461", "open 480", "open 500", "open 734", "warlord", "shop"});
  }
};

TEST_F(EndOfDayTest, InTheCity) {
  host::Step(kDay);
  ExpectNewDay();
}

TEST_F(EndOfDayTest, InABattle) {
  Do("attack 1");
  host::Step(kDay);
  Do("home");
  ExpectNewDay();
}

TEST_F(EndsTest, OfAnAccount) {
  Do("scene alliance map");
  Do("radar");
  server.player.id = 10'042;
  server.player.diamond.reset();  // he has none
  Do("login");
  CompareWithNewProgram(
      {"show 200", "show 204", "player", "city", "buildings", "tasks", "mail", "radar", "heroes", "open 401"});
}

}  // namespace
