// The commands that README.md and CONTRIBUTING.md show work, in that order, and answer what is shown there.
#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>
#include <string>

#include "app/find_button.h"
#include "host/files.h"
#include "tests/app/sample_game.h"

struct ReadmeTest : SampleGameTest {};

TEST_F(ReadmeTest, ItTellsTheRuleOfTapInTheWordsOfTheHelp) {
  std::string page = host::ReadFile("README.md"), rule = kTapRule;
  for (std::string* text : {&page, &rule}) std::ranges::replace(*text, '\n', ' ');
  EXPECT_TRUE(Tells(page, rule));
  EXPECT_TRUE(Tells(Do("help tap"), kTapRule));
}

TEST_F(ReadmeTest, ItsSampleLinesCanBePlayed) {
  constexpr std::string_view kPrompt = "> ";
  for (const char* file : {"README.md", "CONTRIBUTING.md"}) {
    std::istringstream page(host::ReadFile(file));
    std::string answer;
    int played = 0;
    for (std::string line; std::getline(page, line);) {
      if (line.starts_with(kPrompt)) {
        const std::string typed = line.substr(kPrompt.size());
        answer = "\n" + Do(typed.substr(0, typed.find("  ")));  // its purpose stands in a column behind it
        ++played;
      } else if (line.starts_with("```")) {
        answer.clear();
      } else if (!answer.empty() && line != "...") {
        EXPECT_TRUE(Tells(answer, "\n" + line + "\n")) << file << " shows: " << line;
      }
    }
    EXPECT_GT(played, 5) << file;
  }
}
