// The floors of the house: a file includes from its own floor and from those below.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <string>
#include <string_view>

namespace {

int FloorOf(const std::string& file) {
  if (file.starts_with("host/")) return 0;
  static const std::map<std::string, int> floors = {
      {"common", 1}, {"icons", 3}, {"tips", 3}, {"panels", 3}, {"startup", 5}};
  const auto found = floors.find(file.substr(5, file.find('/', 5) - 5));
  const int floor = found == floors.end() ? 2 : found->second;  // 2: the features
  const bool isWindow = file.find("/windows/") != file.npos;
  const bool isParameter = file.find("/window_") != file.npos && file.ends_with(".h");
  return isWindow && !isParameter ? std::max(floor, 4) : floor;
}

// A feature's windows are private: others don't include their files, except the headers with the parameters that open
// them.
std::string WindowsFolder(const std::string& file) {
  const auto end = file.find("/windows/");
  return end == file.npos ? "" : file.substr(0, end);
}

// The sample server, which a game with a server of its own doesn't have, and what stands in for a server.
bool IsSampleServer(const std::string& file) {
  return file.starts_with("host/net/local_") || file.starts_with("host/stand_ins/");
}

std::string Complaint(const std::string& file, const std::string& taken) {
  if (!taken.starts_with("host/") && !taken.starts_with("game/")) return "nothing outside host/ and game/ is taken";
  if (IsSampleServer(taken) && !IsSampleServer(file)) return "the sample server is known by its messages alone";
  if (FloorOf(taken) > FloorOf(file)) {
    return "floor " + std::to_string(FloorOf(taken)) + " lies above floor " + std::to_string(FloorOf(file));
  }
  if (FloorOf(taken) == 4 && WindowsFolder(taken) != WindowsFolder(file)) return "another feature's window";
  return "";
}

TEST(Floors, AFileIncludesFromItsOwnFloorAndFromBelow) {
  constexpr std::string_view kInclude = "#include \"";
  for (const char* folder : {"host", "game"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (!entry.is_regular_file()) continue;
      const std::string file = entry.path().generic_string();
      std::ifstream text(entry.path());
      for (std::string line; std::getline(text, line);) {
        if (!line.starts_with(kInclude)) continue;
        const std::string taken = line.substr(kInclude.size(), line.rfind('"') - kInclude.size());
        EXPECT_EQ(Complaint(file, taken), "") << file << " includes " << taken;
      }
    }
  }
}

}  // namespace
