// Reads the game's own files: here from the folder "data" below the working folder, or from the one that GAME_DATA
// names.
//
// Yours may read them from a phone's package. What it finds is only read by ReadFile, which also reads the files that
// the game has written (WritablePath).
#include "host/files.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <map>
#include <optional>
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

namespace {

// A file of the data folder, by its name.
struct DataFile {
  fs::path path;
  std::string extension;
  std::string place;  // within the feature's folder: "maps/a.tmx"
};
using DataFiles = std::multimap<std::string, DataFile, std::less<>>;

DataFiles ListDataFiles() {
  DataFiles files;
  if (!fs::is_directory(DataFolder())) return files;
  for (const auto& feature : fs::directory_iterator(DataFolder())) {
    if (!feature.is_directory()) continue;
    const std::size_t within = feature.path().string().size() + 1;
    for (const auto& file : fs::recursive_directory_iterator(feature.path())) {
      const fs::path& path = file.path();
      files.emplace(
          path.filename().string(), DataFile{path, path.extension().string(), path.generic_string().substr(within)});
    }
  }
  return files;
}

std::optional<DataFiles> dataFiles;

}  // namespace

std::vector<fs::path> FindDataFiles(const std::string& prefix, const std::string& extension) {
  if (!dataFiles) dataFiles = ListDataFiles();
  const std::size_t slash = prefix.rfind('/') + 1;  // 0 without one
  const std::string_view folder = std::string_view(prefix).substr(0, slash),
                         begin = std::string_view(prefix).substr(slash);
  std::vector<fs::path> found;
  for (auto file = dataFiles->lower_bound(begin); file != dataFiles->end() && file->first.starts_with(begin); ++file) {
    const DataFile& known = file->second;
    if (known.extension == extension && known.place.starts_with(folder)) found.push_back(known.path);
  }
  std::sort(found.begin(), found.end());
  return found;
}

void ForgetDataFiles() { dataFiles.reset(); }

std::string ReadFile(const fs::path& path) {
  std::error_code error;
  const std::uintmax_t size = fs::file_size(path, error);
  std::string text(error ? 0 : size, '\0');
  std::ifstream file(path, std::ios::binary);
  if (error || !file.read(text.data(), static_cast<std::streamsize>(size))) {
    throw std::runtime_error("can't read " + path.string());
  }
  return text;
}

}  // namespace host
