/*
 * Decides which files have to be fetched, queues them, and works out where a file lies on this
 * device. Names are checked before they become paths or enter the queue; a bad one throws and
 * leaves the queue as it was.
 */
#include "host/resources.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <sstream>
#include <stdexcept>

#include "host/bytes.h"
#include "host/files.h"

HostResourceManager ResourceManager;

namespace {

// Whether a path ends in a file's name, and none of its parts leads back.
bool NamesFile(const std::string& path) {
  std::istringstream parts(path);
  for (std::string part; std::getline(parts, part, '/');) {
    if (!part.empty() && !host::IsPlainFileName(part)) return false;
  }
  return !path.empty() && !path.ends_with('/');
}

}  // namespace

bool HostResourceManager::updateOptionalAsset(const std::string& name) {
  if (name.starts_with('/') || !NamesFile(name)) throw host::UnreadableError("\"" + name + "\" isn't an asset's name");
  if (!outdated.contains(name)) return false;
  queue_.push_back({name, {}, {}});
  return true;
}

bool HostResourceManager::updateUrlCachedFile(const std::string& url, std::string md5, const std::string& folder) {
  const std::string file = host::DownloadedFile(folder, url);
  // The comparison below is exact, so the given digits are first brought to lower case.
  std::ranges::transform(md5, md5.begin(), [](unsigned char digit) { return std::tolower(digit); });
  if (std::filesystem::exists(file) && (md5.empty() || host::Md5(host::ReadFile(file)) == md5)) return false;
  queue_.push_back({url, md5, file});
  return true;
}

std::string HostResourceManager::getDownloadPath(const std::string& folder) const {
  // Drops closing slashes, so "replays/" is checked as "replays"; the empty last part below puts
  // one back.
  const std::string name = folder.substr(0, folder.find_last_not_of('/') + 1);
  if (!host::IsPlainFileName(name)) throw std::runtime_error("\"" + folder + "\" isn't a download folder");
  return (host::WritablePath() / "downloads" / name / "").string();
}

namespace host {

std::string DownloadedFile(const std::string& folder, const std::string& address) {
  if (!NamesFile(address)) throw UnreadableError("\"" + address + "\" isn't a download path");
  // Only the last part of the address is kept: "a/b/7.dat" in "x/" gives "x/7.dat".
  return (std::filesystem::path(folder) / address.substr(address.rfind('/') + 1)).string();
}

std::string FindGameFile(const std::string& name) {
  if (!IsPlainFileName(name)) throw std::runtime_error("\"" + name + "\" isn't a file name");
  if (const auto file = WritablePath() / name; std::filesystem::exists(file)) return file.string();
  const std::filesystem::path plain(name);
  // The search goes by stem and extension, so the full name is compared again; the first match
  // wins.
  for (const auto& file : FindDataFiles(plain.stem().string(), plain.extension().string())) {
    if (file.filename() == plain) return file.string();
  }
  return "";
}

}  // namespace host
