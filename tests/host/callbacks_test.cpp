// A callback that is never called is a feature that the player never sees.
#include <gtest/gtest.h>

#include <cctype>
#include <filesystem>
#include <regex>
#include <set>
#include <string>

#include "host/files.h"

namespace {

// The callbacks that this host doesn't need.
const std::set<std::string> kUncalled = {
    "callbackGetUserHeroes",  // it shows no old commanders
    "getBuildOrArmyInfoBuff2",
    "getBuildOrArmyFight",  // its battles bring their numbers
    "getBuildingState",     // the building's own record tells that it is at work
    "GmPlayerLvUP",
    "GmPlayerSetCityLv",
    "SetServerTime"  // the layer's developers' menu calls them
};

std::string ReadSources() {
  std::string text;
  for (const char* folder : {"host", "app"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (entry.path().extension() == ".cpp") text += host::ReadFile(entry.path());
    }
  }
  return text;
}

bool IsCalled(const std::string& sources, const std::string& name) {
  for (std::size_t at = sources.find("." + name); at != sources.npos; at = sources.find("." + name, at + 1)) {
    if (!std::isalnum(static_cast<unsigned char>(sources[at + 1 + name.size()]))) return true;
  }
  return false;
}

TEST(Callbacks, TheHostCallsWhatTheLayerInstalls) {
  const std::string header = host::ReadFile("host/script_handler.h"), sources = ReadSources();
  static const std::regex field(">\\s+(\\w+);");
  std::set<std::string> uncalled;
  for (std::sregex_iterator at(header.begin(), header.end(), field), end; at != end; ++at) {
    const std::string name = (*at)[1];
    if (!IsCalled(sources, name)) uncalled.insert(name);
  }
  EXPECT_EQ(uncalled, kUncalled);
}

}  // namespace
