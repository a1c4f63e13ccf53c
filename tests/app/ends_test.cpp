// What has ended leaves nothing behind. Something ends, and from then on the game has to show the same as a program
// that is started at that moment.
#include <regex>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "app/copy.h"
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
      EXPECT_TRUE(report.whole) << line << ": " << report.errors;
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
  constexpr int kBattle = 7'200, kResult = 300, kDay = 86'400, kMatching = 60;
  for (int day = 0; day < 7; ++day) {
    for (const int stage : {kBattle, kResult, kDay, kMatching}) Pass(stage);
  }
  CompareWithNewProgram(places);
}

TEST_F(EndsTest, OfAnAccount) {
  Do("scene alliance map");
  Do("radar");
  server.player.id = 10'042;
  server.player.diamond.reset();  // he has none
  Do("login");
  CompareWithNewProgram({"show 200", "show 204", "player", "city", "buildings", "tasks", "mail", "radar", "heroes"});
}

}  // namespace
