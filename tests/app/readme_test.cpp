// The commands shown in the README work, in that order.
#include <gtest/gtest.h>

#include <sstream>
#include <string>

#include "host/files.h"
#include "tests/app/sample_game.h"

struct ReadmeTest : SampleGameTest {};

TEST_F(ReadmeTest, ItsSampleLinesCanBePlayed) {
  constexpr std::string_view kPrompt = "    > ";
  std::istringstream readme(host::ReadFile("README.md"));
  int played = 0;
  for (std::string line; std::getline(readme, line);) {
    if (!line.starts_with(kPrompt)) continue;
    const std::string typed = line.substr(kPrompt.size());
    Do(typed.substr(0, typed.find("  ")));  // its purpose stands in a column behind it
    ++played;
  }
  EXPECT_GT(played, 5);
}
