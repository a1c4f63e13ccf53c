#include "host/resources.h"

#include <exception>
#include <filesystem>
#include <sstream>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "host/bytes.h"
#include "host/console.h"
#include "host/event.h"
#include "host/files.h"
#include "host/scene.h"
#include "host/scheduler.h"

HostResourceManager ResourceManager;

namespace {

// False when it can't be written, as on a full device.
bool Store(const std::string& file, std::string_view bytes) {
  try {
    host::WriteFile(file, bytes);
    return true;
  } catch (const std::exception& error) {
    host::Console(std::string("a download is lost: ") + error.what());
    return false;
  }
}

}  // namespace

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

void HostResourceManager::downloadResourceFiles() {
  if (running_ != 0) return;
  running_ = host::timers.Once(0, [this] { Fetch(); });
}

void HostResourceManager::cleanDownloadQueue() {
  queue_.clear();
  host::timers.Cancel(std::exchange(running_, 0));
}

void HostResourceManager::Fetch() {
  running_ = 0;
  for (const Download& download : std::exchange(queue_, {})) {
    if (download.file.empty()) {
      outdated.erase(download.name);
    } else {
      const auto found = web.find(download.name);
      const bool whole = found != web.end() && (download.md5.empty() || host::Md5(found->second) == download.md5);
      if (!whole || !Store(download.file, found->second)) return host::StopLoading("loc_download_failed");
    }
    downloaded.push_back(download.name);
  }
  EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_resouce_download_success);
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
