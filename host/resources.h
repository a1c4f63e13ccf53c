// Files that the game fetches while it runs: levels, battle data, replays.
//
// host/stand_ins/downloads.cpp fetches them. A failed download stops the loading that waits for it.
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

struct HostResourceManager {
  // Both tell whether a file is out of date, and queue it if so. The first is for an asset of the game, by its name,
  // which may hold folders; the second is for a file from the web, kept in a download folder. Without a checksum, such
  // a file only has to be there.
  bool updateOptionalAsset(const std::string& name);
  bool updateUrlCachedFile(const std::string& url, std::string md5, const std::string& folder);
  // Fetches what is queued and then posts e_event_resouce_download_success, in a later frame.
  void downloadResourceFiles();
  void cleanDownloadQueue();  // forgets what is queued or on its way

  std::string getDownloadPath(const std::string& folder) const;  // where a folder such as "replays/" is kept

  std::set<std::string> outdated;          // assets for which there is a newer version
  std::map<std::string, std::string> web;  // bytes by address, as tests and the sample world put them there
  std::vector<std::string> downloaded;     // assets and addresses, in order

 private:
  struct Download {
    std::string name, md5;
    std::string file;  // empty for an asset
  };

  void Fetch();

  std::vector<Download> queue_;
  std::int64_t running_ = 0;  // the timer of the downloads on their way; 0: none
};
extern HostResourceManager ResourceManager;

namespace host {

// The local file for an address or a path on the server: its last part, inside a download folder. Throws when that is
// empty, or when a part is "." or "..".
std::string DownloadedFile(const std::string& folder, const std::string& address);

// A file of the game by its plain name: a downloaded one before those that came with the game. Empty when there is
// none.
std::string FindGameFile(const std::string& name);

}  // namespace host
