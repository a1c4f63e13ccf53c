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

std::string ReadSources(const std::filesystem::path& folder) {
  std::string text;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.is_directory() && entry.path().filename() != "stand_ins") text += ReadSources(entry);
    if (entry.path().extension() == ".cpp") text += host::ReadFile(entry.path());
  }
  return text;
}

bool IsCalled(const std::string& sources, const std::string& name) {
  for (std::size_t at = sources.find("." + name); at != sources.npos; at = sources.find("." + name, at + 1)) {
    if (!std::isalnum(static_cast<unsigned char>(sources[at + 1 + name.size()]))) return true;
  }
  return false;
}

std::set<std::string> FindUncalled(const std::string& header, const std::string& sources) {
  static const std::regex field(">\\s+(\\w+);");
  std::set<std::string> uncalled;
  for (std::sregex_iterator at(header.begin(), header.end(), field), end; at != end; ++at) {
    const std::string name = (*at)[1];
    if (!IsCalled(sources, name)) uncalled.insert(name);
  }
  return uncalled;
}

TEST(Callbacks, TheHostCallsWhatTheLayerInstalls) {
  const std::string header = host::ReadFile("host/script_handler.h"), kept = ReadSources("host");
  EXPECT_EQ(FindUncalled(header, kept + ReadSources("host/stand_ins") + ReadSources("app")), kUncalled);
  // Whoever replaces the stand-ins finds what is left to him in the last group, and on the page for hosts.
  std::set<std::string> left = FindUncalled(header.substr(header.find("// ---- For files of your own")), "");
  const std::string page = host::ReadFile("host/README.md");
  for (const std::string& name : left) EXPECT_NE(page.find(name), page.npos) << name;
  left.insert(kUncalled.begin(), kUncalled.end());
  EXPECT_EQ(FindUncalled(header, kept), left);
}

}  // namespace
