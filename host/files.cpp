#include "host/files.h"

#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace host {

namespace fs = std::filesystem;

const fs::path& DataFolder() {
  static const fs::path folder = [] {
    const char* named = std::getenv("GAME_DATA");
    return fs::path(named ? named : "data");
  }();
  return folder;
}

std::vector<fs::path> FindDataFiles(const std::string& prefix, const std::string& extension) {
  std::vector<fs::path> found;
  if (!fs::is_directory(DataFolder())) return found;
  for (const auto& feature : fs::directory_iterator(DataFolder())) {
    if (!feature.is_directory()) continue;
    const fs::path start = feature.path() / prefix;
    const std::string begin = start.filename().string();
    if (!fs::is_directory(start.parent_path())) continue;
    for (const auto& file : fs::recursive_directory_iterator(start.parent_path())) {
      if (file.path().extension() == extension && file.path().filename().string().starts_with(begin)) {
        found.push_back(file.path());
      }
    }
  }
  std::sort(found.begin(), found.end());
  return found;
}

std::string ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("can't read " + path.string());
  std::ostringstream text;
  text << file.rdbuf();
  return std::move(text).str();
}

void WriteFile(const fs::path& path, std::string_view bytes) {
  if (path.has_parent_path()) fs::create_directories(path.parent_path());
  // Written beside it and then renamed: a crash leaves the old file whole.
  const fs::path beside = path.string() + ".new";
  std::ofstream file(beside, std::ios::binary | std::ios::trunc);
  file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  file.close();
  if (!file) throw std::runtime_error("can't write " + path.string());
  fs::rename(beside, path);
}

bool IsPlainFileName(std::string_view name) {
  return !name.empty() && name != "." && name != ".." && name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

namespace {

fs::path& Writable() {
  static fs::path path;
  return path;
}

}  // namespace

fs::path WritablePath() {
  if (Writable().empty()) Writable() = fs::temp_directory_path() / ("game-" + std::to_string(getpid()));
  return Writable();
}

void SetWritablePath(const fs::path& path) { Writable() = path; }

}  // namespace host
