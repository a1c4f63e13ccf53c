// When a comment refers to another file, that file exists.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <string>

namespace {

TEST(Comments, NameFilesThatExist) {
  // Static, since sregex_iterator keeps a pointer to the regex and compiling it once is enough.
  static const std::regex path(R"(\b(?:game|host|app|tests)/[\w/]+\.(?:h|cpp))");
  // The folders are relative, so the test has to run from the directory that holds them.
  for (const char* folder : {"host", "game", "app", "tests"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (!entry.is_regular_file()) continue;
      std::ifstream file(entry.path());
      for (std::string line; std::getline(file, line);) {
        const std::size_t comment = line.find("//");
        if (comment == line.npos || line.find('/', comment + 2) == line.npos) continue;
        // The search starts at the comment, so a path in the code before it, as in an include,
        // doesn't count.
        for (std::sregex_iterator at(line.begin() + comment, line.end(), path), end; at != end; ++at) {
          EXPECT_TRUE(std::filesystem::exists(at->str())) << entry.path() << " names " << at->str();
        }
      }
    }
  }
}

}  // namespace
