// A comment that sends the reader to another file names one that is there.
#include <gtest/gtest.h>

#include <filesystem>
#include <regex>
#include <string>

#include "host/files.h"

namespace {

TEST(Comments, NameFilesThatExist) {
  static const std::regex path(R"(//.*?\b((?:game|host|app|tests)/[\w/]+\.(?:h|cpp)))");
  for (const char* folder : {"host", "game", "app", "tests"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (!entry.is_regular_file()) continue;
      const std::string text = host::ReadFile(entry.path());
      for (std::sregex_iterator at(text.begin(), text.end(), path), end; at != end; ++at) {
        EXPECT_TRUE(std::filesystem::exists((*at)[1].str())) << entry.path() << " names " << (*at)[1];
      }
    }
  }
}

}  // namespace
