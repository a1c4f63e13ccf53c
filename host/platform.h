// The device, the game's version and the small services of the host. Everything shown, played or recorded can be read
// back.
#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <variant>
#include <vector>

#include "host/console.h"
#include "host/ui/node.h"

// ---- The game's version ----

struct HostClientVersion {
  std::optional<int> getMajorVersion() const { return majorVersion; }
  std::optional<int> getMinorVersion() const { return minorVersion; }
  std::optional<int> getPublishVersion() const { return publishVersion; }  // 0 development, 2 released
  std::string getPublisherName() const { return publisherName; }
  std::string getChannelName() const { return channelName; }
  std::string getServerURL() const { return serverURL; }
  std::string getPackageName() const { return packageName; }
  std::string getCrashReporterId() const { return crashReporterId; }
  bool getIsOverSeas() const { return isOverSeas; }
  // The address of a legal page: 1 terms, 2 privacy, 3 children's data, 4 service providers, 5 collected data; 6 is the
  // privacy page of one channel.
  std::string getLegalPageURL(int page) const { return legalPages[page - 1]; }

  std::optional<int> majorVersion = 1, minorVersion = 0, publishVersion = 0;
  std::string publisherName = "local", channelName = "local", serverURL, packageName = "local.game", crashReporterId;
  std::string developmentServerURL = "http://127.0.0.1:8080/";  // asked by builds that aren't released
  std::array<std::string, 6> legalPages{
      "http://127.0.0.1:8080/terms",     "http://127.0.0.1:8080/privacy",   "http://127.0.0.1:8080/children",
      "http://127.0.0.1:8080/providers", "http://127.0.0.1:8080/collected", "http://127.0.0.1:8080/privacy2"};
  bool isOverSeas = false;
};
extern HostClientVersion ClientVersion;

// ---- The platform's SDK ----

namespace host {
void AskStorePrices(const std::vector<std::string>& productIds);
}

struct LoggedAction {
  std::string name, key;
  std::optional<std::int64_t> number;
};

struct HostDataLibrary {
  void GameReload(bool now);  // ends the session and starts again at the login
  void GameSwitchAccount();
  void DoExit() { exited = true; }
  void GameLogAction(const std::string& name, const std::string& key, std::optional<std::int64_t> number = {}) {
    host::Remember(actions, {name, key, number});
  }
  bool GetIsAuditVersion() const { return isAuditVersion; }
  int GetZoneID() const { return zoneId; }
  std::vector<int> getClientVersionNumber() const { return clientVersionNumber; }
  std::optional<int> getAPIVersion() const { return apiVersion; }  // absent on old hosts
  std::string GetIpCountry() const { return ipCountry; }
  std::string getCDNServer() const { return cdnServer; }

  // The store. `done` comes in a later frame, then callbackOnMakePurchaseResult and the server's push of what was
  // bought.
  void DoGameSDKPay(const std::string& order, std::function<void()> done, bool isSubscribe);
  // Empty on old hosts.
  std::function<void(const std::vector<std::string>& productIds)> GameSDK_GetPayInfo = host::AskStorePrices;
  std::string GetGamePayInfo() const;  // JSON: the prices of the products that were asked about

  // Adverts, by their kind.
  bool GameSDK_IsADReady(int kind) const;
  void GameSDK_ShowAD(int kind);  // 3 s later callbackOnADWatched

  // What the game's native library knows.
  std::vector<std::string> getMiscLevelFile(const std::string& level) const;  // that it needs besides its own
  int getCityTerrain(int nation) const;
  double GetSoldierSaleValue(std::int64_t armyModelId) const;  // the factor on a troop's price; 1: the full one
  void changeModelSkin(const Ref<Node>& node, const std::string& icon, const std::string& skin);

  bool exited = false, isAuditVersion = false;
  int zoneId = 1, switchedAccounts = 0;
  std::vector<int> clientVersionNumber{1, 0, 0};
  std::optional<int> apiVersion;
  std::string ipCountry = "CN", cdnServer = "http://127.0.0.1:8080";
  std::optional<bool> reloadedNow;  // the flag of the last GameReload
  std::deque<LoggedAction> actions;
  std::vector<std::string> paidOrders, askedProducts;
  std::map<std::string, std::string> storePrices;                  // by product, as the store writes them
  std::vector<int> shownAdverts, missingAdverts;                   // kinds; what is missing isn't ready
  std::map<std::int64_t, double> soldierSaleValues;                // by troop type, for those that are reduced
  std::map<std::string, std::vector<std::string>> miscLevelFiles;  // by level
};
extern HostDataLibrary DataLibrary;

struct HostPlatformHelper {
  std::string getPlatform() const { return platform; }  // "android", "ios", "win"
  bool IsPhone() const { return platform == "android" || platform == "ios"; }
  void openURL(const std::string& url) { openedUrls.push_back(url); }
  void setClipboard(const std::string& text) { clipboard = text; }
  void setAudioCategory(const std::string& category) { audioCategory = category; }
  std::string getPackageName() const { return packageName; }  // of the application, as the device knows it

  std::string platform = "win", clipboard, audioCategory, packageName = "local.game";
  std::vector<std::string> openedUrls;
  // The device tells the layer, which may not be there yet.
  std::function<void()> onPause = [] {}, onResume = [] {}, onMemoryWarning = [] {};
};
extern HostPlatformHelper PlatformHelper;

struct HostCrashReporter {
  void setVersion(const std::string& text) { version = text; }
  void setChannel(const std::string& text) { channel = text; }
  void start(const std::string& id) { startedWith = id; }
  void setUserId(const std::string& id) { userId = id; }
  void setUserValue(const std::string& key, const std::string& value) { userValues[key] = value; }

  std::string version, channel, userId;
  std::optional<std::string> startedWith;
  std::map<std::string, std::string> userValues;
};
extern HostCrashReporter CrashReporter;

// A sampling profiler for developers; the stand-in notes what it was told.
struct HostProfiler {
  void setWritablePath(const std::string& path) { writablePath = path; }
  void start(double seconds, const std::string& file) { running = {seconds, file}; }  // 0: without limit
  void stop() { running.reset(); }

  std::string writablePath;
  std::optional<std::pair<double, std::string>> running;
};
extern HostProfiler Profiler;

// ---- Messages, overlays, sounds, textures ----

struct ShownMessage {
  std::string text;
  bool warning;
};

struct HostGlobleFunc {
  // An overlay with its own count, besides those of the requests. Never below zero, because some callers remove without
  // adding.
  void AddWindowLoding() { ++windowLoadings; }
  void RemoveWindowLoding() { windowLoadings = windowLoadings > 0 ? windowLoadings - 1 : 0; }
  void ShowNormalMessageOnMessageLayer(const std::string& text) { host::Remember(messages, {text, false}); }
  void ShowWarningMessageOnMessageLayer(const std::string& text, bool = false) {
    host::Remember(messages, {text, true});
  }
  std::string FormatThousand(double number) const;  // 1,234,567
  void RegisterResouceInfo(int flyKind, const Ref<Node>& icon) { flyEnds[flyKind] = icon.weak(); }
  void AddGameTip(std::int64_t id, const Ref<Node>& node, int = 0) { host::Remember(gameTips, {id, node.weak()}); }

  int windowLoadings = 0;
  std::deque<ShownMessage> messages;
  std::map<int, std::weak_ptr<Node>> flyEnds;  // where flying resources go, by the kind that was registered
  std::deque<std::pair<std::int64_t, std::weak_ptr<Node>>> gameTips;  // rows of ct_tips and where they were shown
};
extern HostGlobleFunc GlobleFunc;

struct HostStringFunc {
  std::string formateRestTime(std::int64_t seconds) const;  // 01:02:03
};
extern HostStringFunc StringFunc;

struct HostSoundManager {
  void PlaySoundEffect(int id, bool loop = true);  // the background music
  void StopSoundEffect(int id);
  void StopCurSound() { music.reset(); }
  void PlayEffect(int id, const std::string& tag = "", double = 0);

  std::optional<int> music;
  std::deque<int> played;
};
extern HostSoundManager SoundManager;

struct HostAnimManager {
  void useSpriteframesFromPath(const std::string& sheet) { ++sheets[sheet]; }
  void unuseSpriteframesFromPath(const std::string& sheet);
  void removeUnusedTextures() { ++cleanUps; }
  void setAutoRemoveTexture(bool remove) { autoRemoveTexture = remove; }
  void setAutoRemoveSharedAnimData(bool remove) { autoRemoveSharedAnimData = remove; }

  std::map<std::string, int> sheets;  // the loaded ones, with their users
  int cleanUps = 0;
  bool autoRemoveTexture = false, autoRemoveSharedAnimData = false;
};
extern HostAnimManager YXAnimManager;

struct HostParticleManager {
  // Particles without a place of their own fly in this node's space.
  void setDefaultNodeSpaceTarget(const Ref<Node>& node) { defaultNodeSpaceTarget = node.weak(); }

  std::weak_ptr<Node> defaultNodeSpaceTarget;
};
extern HostParticleManager YXParticleManager;

namespace HighEnergyPairType {
inline constexpr int HEPairType_UISelectNation = 1;
}

struct HostEnergyManager {  // hints about busy frames
  void beginHighUsagePair(int type) { ++highUsagePairs[type]; }
  void endHighUsagePair(int type) { --highUsagePairs[type]; }
  void beginHighUsage(const std::string& name, double seconds) { highUsages[name] = seconds; }

  std::map<int, int> highUsagePairs;         // begun and not ended, by HighEnergyPairType
  std::map<std::string, double> highUsages;  // the latest of each name
};
extern HostEnergyManager QWEnergyManager;

// ---- Small services ----

// Checks names and messages that players write.
struct HostWordFilter {
  bool IsHaveInvalidWord(const std::string& text, const std::string& = "") const;  // one of `words`
  bool IsHaveUnaviliableWord(const std::string& text) const;                       // control characters, braces
  bool IsHaveEmoji(const std::string& text) const;

  std::vector<std::string> words;  // compared without case
};
extern HostWordFilter WordFilter;

// Switches of builds that film the game.
struct HostGameConfig {
  bool IsForRecorder() const { return isForRecorder; }
  bool IsShowRecorderUI() const { return isShowRecorderUI; }

  bool isForRecorder = false, isShowRecorderUI = true;
};
extern HostGameConfig GameConfig;

struct HostDataShop {
  void SetBuyItemGoBackground(bool background) { buyItemGoBackground = background; }

  bool buyItemGoBackground = false;  // the store's page covers the game
};
extern HostDataShop DataShop;

// ---- Preferences ----

// Lasting values of this device, shared by host and layer.
class HostPreferencesStore {
 public:
  bool getBoolForKey(const std::string& key, bool fallback = false) const;
  std::int64_t getIntegerForKey(const std::string& key, std::int64_t fallback = 0) const;
  std::string getStringForKey(const std::string& key, const std::string& fallback = "") const;
  void setBoolForKey(const std::string& key, bool value) { Set(key, value); }
  void setIntegerForKey(const std::string& key, std::int64_t value) { Set(key, value); }
  void setStringForKey(const std::string& key, const std::string& value) { Set(key, value); }
  void deleteValueForKey(const std::string& key);

  void KeepIn(const std::string& file);  // reads the file; each frame that changes something writes it once
  void Write();                          // what has changed since

 private:
  using Value = std::variant<bool, std::int64_t, std::string>;
  void Set(const std::string& key, Value value);

  std::map<std::string, Value> values_;
  std::string file_;
  bool isChanged_ = false;
};
extern HostPreferencesStore PreferencesStore;

// ---- Server time and languages ----

struct HostGameNetRequest {
  std::int64_t getServerTime() const;  // ms
  // Reloads player, buildings and research; e_event_fetch_player_data_done follows when that is done.
  void requestAllPlayerData();
};
extern HostGameNetRequest GameNetRequest;

struct HostDataLocal {
  std::string getLanguageCode() const { return language; }
  void SetLanguage(const std::string& key) { language = key; }
  void initLocalMap();  // reads the language's table ct_local_<code>: key, value
  const std::string* Find(const std::string& key) const;

  std::string language = "en";
  std::unordered_map<std::string, std::string> texts;
};
extern HostDataLocal DataLocal;

// ---- The web ----

struct HttpResponse {
  int status = 0;  // 0: no answer
  std::string body;
};

namespace host {

// Fetches a page. The answer comes in a later frame; a failure or time-out has the status 0.
void HttpGet(const std::string& url, const std::vector<std::string>& headers, double timeoutSeconds,
             std::function<void(const HttpResponse&)> callback);
bool IsHttpBusy();
// Answers in place of the web while set: the same steps give the same result.
extern std::function<HttpResponse(const std::string& url)> localWeb;
void StepHttp();
void ResetHttp();

// From the server into the host's data. Calls back when all of it is there, which may take some frames.
void LoadPlayerData(std::function<void()> done = {});
void SaveGuideValue(int value);  // his step of the tutorial
void ResetPlatform();

}  // namespace host
