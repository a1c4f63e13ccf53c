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
      files.emplace(path.filename().string(),
                    DataFile{path, path.extension().string(), path.generic_string().substr(within)});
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

void WriteFile(const fs::path& path, std::string_view bytes) {
  if (path.has_parent_path()) fs::create_directories(path.parent_path());
  // Written to a second file that is then renamed, so that a crash leaves the old file whole.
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

// A new folder, which nobody else can have prepared.
fs::path MakeTemporaryFolder() {
  std::error_code error;
  for (const fs::path& parent : {fs::temp_directory_path(error), fs::path("/tmp")}) {
    std::string folder = (parent / "game-XXXXXX").string();
    if (!parent.empty() && mkdtemp(folder.data())) return folder;
  }
  throw std::runtime_error("there is no folder for temporary files");
}

}  // namespace

fs::path WritablePath() {
  if (Writable().empty()) Writable() = MakeTemporaryFolder();
  return Writable();
}

void SetWritablePath(const fs::path& path) { Writable() = path; }

}  // namespace host
