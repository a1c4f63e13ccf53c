// Fetches files from the web: here from ResourceManager.web.
//
// Yours may take many frames, but not forever: a picture covers the game until the event comes, or StopLoading is
// called. Neither may follow for what cleanDownloadQueue has dropped: the next loading would take it for its own.
//
// Levels and pictures are only fetched when they are in `outdated`, so yours also puts there what has a newer version.
#include <exception>
#include <string>
#include <string_view>
#include <utility>

#include "host/bytes.h"
#include "host/console.h"
#include "host/event.h"
#include "host/files.h"
#include "host/resources.h"
#include "host/scene.h"
#include "host/scheduler.h"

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
