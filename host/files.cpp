#include "host/files.h"

#include <unistd.h>  // has mkdtemp on a Mac

#include <cstdlib>
#include <fstream>
#include <stdexcept>
#include <utility>
#include <vector>

namespace host {

namespace fs = std::filesystem;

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

std::vector<fs::path> temporaryFolders;

// A new folder, which nobody else can have prepared.
fs::path MakeTemporaryFolder() {
  std::error_code error;
  for (const fs::path& parent : {fs::temp_directory_path(error), fs::path("/tmp")}) {
    std::string folder = (parent / "game-XXXXXX").string();
    if (!parent.empty() && mkdtemp(folder.data())) return temporaryFolders.emplace_back(folder);
  }
  throw std::runtime_error("there is no folder for temporary files");
}

}  // namespace

fs::path WritablePath() {
  if (Writable().empty()) Writable() = MakeTemporaryFolder();
  return Writable();
}

void SetWritablePath(const fs::path& path) { Writable() = path; }

void RemoveTemporaryFolders() {
  for (const fs::path& folder : std::exchange(temporaryFolders, {})) fs::remove_all(folder);
}

}  // namespace host
