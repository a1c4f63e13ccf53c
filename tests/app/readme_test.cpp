// The commands that README.md and CONTRIBUTING.md show work, in that order.
#include <gtest/gtest.h>

#include <sstream>
#include <string>

#include "host/files.h"
#include "tests/app/sample_game.h"

struct ReadmeTest : SampleGameTest {};

TEST_F(ReadmeTest, ItsSampleLinesCanBePlayed) {
  constexpr std::string_view kPrompt = "> ";
  for (const char* file : {"README.md", "CONTRIBUTING.md"}) {
    std::istringstream page(host::ReadFile(file));
    int played = 0;
    for (std::string line; std::getline(page, line);) {
      if (!line.starts_with(kPrompt)) continue;
      const std::string typed = line.substr(kPrompt.size());
      Do(typed.substr(0, typed.find("  ")));  // its purpose stands in a column behind it
      ++played;
    }
    EXPECT_GT(played, 5) << file;
  }
}
