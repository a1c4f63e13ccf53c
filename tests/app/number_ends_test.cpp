// Answers and pushes whose numbers stand at an end of their range, several at once: the game goes on, and its windows
// open. What they show may be nonsense.

#include "host/call.h"
#include "tests/app/sample_game.h"

namespace {

struct NumberEndsTest : SampleGameTest, testing::WithParamInterface<int> {
  NumberEndsTest() { keepsBooks = false; }
  ~NumberEndsTest() override { host::failures.clear(); }  // rows that no table has
};

TEST_P(NumberEndsTest, EachFeatureOpensWithThem) {
  constexpr const char* kLines[] = {
      "server ends",
      "login",
      "open 300",
      "open 410",
      "open 411 heroId=4007",
      "open 350",
      "open 352",
      "open 359",
      "open 402",
      "open 417",
      "open 450",
      "open 460",
      "open 461",
      "open 480",
      "open 500",
      "open 520",
      "open 600",
      "open 604",
      "open 704",
      "tap huodong",
      "open 708",
      "open 709",
      "open 712",
      "open 731 key=201",
      "open 741",
      "open 742",
      "open 750",
      "open 930",
      "open 940",
      "open 1090",
      "open 1093",
      "open 1100",
      "open 1220",
      "open 1230",
      "home",
      "buildings",
      "city",
      "chat",
      "mail",
      "season",
      "arena",
      "shop 1",
      "alliance gift",
      "mines",
      "maze",
      "scene 18",
      "tap junqing",
      "home",
      "scene 15",
      "home",
      "scene 12",
      "wait 3",
      "home",
      "attack 1",
      "battle",
      "popup invasion",
      "popup capital-gifts",
      "popup 3301"};
  for (const std::string line : kLines) Try(line == "server ends" ? line + " " + std::to_string(GetParam()) : line);
  EXPECT_FALSE(host::IsInGame() && Do("city").empty());
}

INSTANTIATE_TEST_SUITE_P(Seeds, NumberEndsTest, testing::Range(1, 9));

}  // namespace
