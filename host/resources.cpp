#include "host/resources.h"

#include <filesystem>
#include <sstream>
#include <stdexcept>

#include "host/bytes.h"
#include "host/files.h"

HostResourceManager ResourceManager;

bool HostResourceManager::updateOptionalAsset(const std::string& name) {
  if (!host::IsPlainFileName(name)) throw host::UnreadableError("\"" + name + "\" isn't an asset's name");
  if (!outdated.contains(name)) return false;
  queue_.push_back({name, {}, {}});
  return true;
}

bool HostResourceManager::updateUrlCachedFile(const std::string& url, const std::string& md5,
                                              const std::string& folder) {
  const std::string file = host::DownloadedFile(folder, url);
  if (std::filesystem::exists(file) && (md5.empty() || host::Md5(host::ReadFile(file)) == md5)) return false;
  queue_.push_back({url, md5, file});
  return true;
}

std::string HostResourceManager::getDownloadPath(const std::string& folder) const {
  const std::string name = folder.substr(0, folder.find_last_not_of('/') + 1);
  if (!host::IsPlainFileName(name)) throw std::runtime_error("\"" + folder + "\" isn't a download folder");
  return (host::WritablePath() / "downloads" / name / "").string();
}

namespace host {

std::string DownloadedFile(const std::string& folder, const std::string& address) {
  const std::size_t scheme = address.find("://");
  std::istringstream parts((scheme == address.npos ? address : address.substr(scheme + 3)) + "/");
  std::string name;
  for (std::string part; std::getline(parts, part, '/'); name = part) {
    if (!IsPlainFileName(part)) throw UnreadableError("\"" + address + "\" isn't a download path");
  }
  return (std::filesystem::path(folder) / name).string();
}

std::string FindGameFile(const std::string& name) {
  if (!IsPlainFileName(name)) throw std::runtime_error("\"" + name + "\" isn't a file name");
  if (const auto file = WritablePath() / name; std::filesystem::exists(file)) return file.string();
  const std::filesystem::path plain(name);
  for (const auto& file : FindDataFiles(plain.stem().string(), plain.extension().string())) {
    if (file.filename() == plain) return file.string();
  }
  return "";
}

}  // namespace host
