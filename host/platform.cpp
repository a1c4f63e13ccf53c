/*
 * Defines the global objects that stand for the platform and the logic behind them: formats of
 * numbers and times, sounds, checks of players' texts, preferences, refreshing the player's data
 * and the texts of the current language. The preferences need an order of calls: KeepIn reads a
 * file and remembers its name, Set and deleteValueForKey only mark a change, and Write saves when
 * there is one. ResetPlatform writes them a last time before it puts the objects back to their
 * initial state, except StringFunc and GameNetRequest.
 */
#include "host/platform.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <utility>

#include "host/clock.h"
#include "host/config_table.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/event.h"
#include "host/files.h"
#include "host/host.h"
#include "host/scheduler.h"
#include "host/store.h"
#include "host/ui/text.h"

HostClientVersion ClientVersion;
HostDataLibrary DataLibrary;
HostPlatformHelper PlatformHelper;
HostCrashReporter CrashReporter;
HostProfiler Profiler;
HostGlobleFunc GlobleFunc;
HostStringFunc StringFunc;
HostSoundManager SoundManager;
HostAnimManager YXAnimManager;
HostParticleManager YXParticleManager;
HostEnergyManager QWEnergyManager;
HostWordFilter WordFilter;
HostGameConfig GameConfig;
HostDataShop DataShop;
HostPreferencesStore PreferencesStore;
HostGameNetRequest GameNetRequest;
HostDataLocal DataLocal;
host::Store host::store;

// ---- SDK ----

void HostDataLibrary::GameReload(bool now) {
  // Stored before the new login starts, so that it can already be read there.
  reloadedNow = now;
  host::Relogin();
}

void HostDataLibrary::GameSwitchAccount() {
  ++switchedAccounts;
  host::Relogin();
}

// ---- Messages, sounds and textures ----

std::string HostGlobleFunc::FormatThousand(double number) const {
  // Cuts the fraction off instead of rounding: 1999.9 becomes 1,999.
  std::string digits = fmt::format("{:.0f}", std::trunc(std::abs(number)));
  // Works from the right, so that a comma never shifts a position still to come: 1234567 becomes
  // 1234,567 and then 1,234,567.
  for (int i = static_cast<int>(digits.size()) - 3; i > 0; i -= 3) digits.insert(i, ",");
  // Between -1 and 0 nothing is left but 0, which gets no minus sign.
  return number <= -1 ? "-" + digits : digits;
}

std::string HostStringFunc::formateRestTime(std::int64_t seconds) const {
  const std::int64_t left = seconds < 0 ? 0 : seconds;
  // Hours aren't wrapped into days: 3725 seconds give 01:02:05, and 360000 give 100:00:00.
  return fmt::format("{:02}:{:02}:{:02}", left / 3600, left / 60 % 60, left % 60);
}

void HostSoundManager::PlaySoundEffect(int id, bool) {
  // Only the latest sound started here counts as the music. PlayEffect leaves it alone.
  music = id;
  host::Remember(played, id);
}

void HostSoundManager::StopSoundEffect(int id) {
  // Stopping a sound that another has already replaced must not silence the newer one.
  if (music == id) music.reset();
}

void HostSoundManager::PlayEffect(int id, const std::string&, double) { host::Remember(played, id); }

void HostAnimManager::unuseSpriteframesFromPath(const std::string& sheet) {
  const auto found = sheets.find(sheet);
  // Counts the uses of a sheet and forgets it with the last one. A sheet that isn't held is
  // ignored.
  if (found != sheets.end() && --found->second == 0) sheets.erase(found);
}

// ---- Texts written by players ----

bool HostWordFilter::IsHaveInvalidWord(const std::string& text, const std::string&) const {
  const auto lower = [](std::string_view from) {
    std::string to(from);
    for (char& c : to) {
      // Changes ASCII letters only, so the bytes of other UTF-8 characters stay whole. Words with
      // accented capitals must match exactly.
      if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    }
    return to;
  };
  return std::ranges::any_of(words, [&, whole = lower(text)](const std::string& word) {
    // An empty word would be found in every text, so it is skipped.
    return !word.empty() && whole.find(lower(word)) != whole.npos;
  });
}

bool HostWordFilter::IsHaveUnaviliableWord(const std::string& text) const {
  // Finds control characters and braces. The unsigned type matters: where char is signed, the
  // bytes of non-ASCII characters would be negative and count as control characters.
  return std::ranges::any_of(text, [](unsigned char c) { return c < 0x20 || c == 0x7f || c == '{' || c == '}'; });
}

bool HostWordFilter::IsHaveEmoji(const std::string& text) const {
  for (std::size_t position = 0; position < text.size();) {
    // Moves the position on, which is why the loop has no step of its own.
    const char32_t c = host::NextCodePoint(text, position);
    // Signs such as the check mark U+2713 count, too. U+FE0F is the selector that asks for the
    // emoji form of the character before it.
    if ((c >= 0x1f000 && c <= 0x1faff) || (c >= 0x2600 && c <= 0x27bf) || c == 0xfe0f) return true;
  }
  return false;
}

// ---- Preferences ----

bool HostPreferencesStore::getBoolForKey(const std::string& key, bool fallback) const {
  const auto found = values_.find(key);
  // A value of another type counts as missing: a key that holds the number 1 gives the fallback
  // here, not true.
  const bool* value = found == values_.end() ? nullptr : std::get_if<bool>(&found->second);
  return value ? *value : fallback;
}

std::int64_t HostPreferencesStore::getIntegerForKey(const std::string& key, std::int64_t fallback) const {
  const auto found = values_.find(key);
  const std::int64_t* value = found == values_.end() ? nullptr : std::get_if<std::int64_t>(&found->second);
  return value ? *value : fallback;
}

std::string HostPreferencesStore::getStringForKey(const std::string& key, const std::string& fallback) const {
  const auto found = values_.find(key);
  const std::string* value = found == values_.end() ? nullptr : std::get_if<std::string>(&found->second);
  return value ? *value : fallback;
}

void HostPreferencesStore::deleteValueForKey(const std::string& key) {
  // Deleting a key that isn't there causes no write.
  if (values_.erase(key) > 0) isChanged_ = true;
}

void HostPreferencesStore::Set(const std::string& key, Value value) {
  // The value is copied here, because it is still needed for the comparison and the assignment
  // below.
  const auto [held, isNew] = values_.try_emplace(key, value);
  // Setting the same value again causes no write. The type counts as well: true and the number 1
  // differ.
  if (!isNew && held->second == value) return;
  held->second = std::move(value);
  isChanged_ = true;
}

void HostPreferencesStore::KeepIn(const std::string& file) {
  std::string text;
  try {
    if (std::filesystem::exists(file)) text = host::ReadFile(file);
  } catch (const std::exception& error) {
    // Leaves before file_ is set, so that Write can't replace a file that couldn't be read.
    return host::Console(std::string("the preferences won't last: ") + error.what());
  }
  file_ = file;
  // Parsing doesn't throw here: bad JSON yields a discarded value, which isn't an object and so
  // takes the branch below.
  const auto json = nlohmann::json::parse(text, nullptr, false);
  if (!json.is_object()) {
    if (text.empty()) return;  // none yet
    std::error_code error;
    // Moved aside, as the next Write would replace it. A failed rename only changes the message.
    std::filesystem::rename(file, file + ".damaged", error);
    return host::Console("the preferences start over, because their file is damaged" +
                         (error ? std::string() : "; it is kept as " + file + ".damaged"));
  }
  for (const auto& [key, value] : json.items()) {
    // Loaded values don't mark a change, so reading alone causes no write. Fractions, null, lists
    // and objects are skipped.
    if (value.is_boolean()) values_[key] = value.get<bool>();
    if (value.is_number_integer()) values_[key] = value.get<std::int64_t>();
    if (value.is_string()) values_[key] = value.get<std::string>();
  }
}

// The game goes on even if a full or locked disk keeps them from being saved.
void HostPreferencesStore::Write() {
  // The mark is cleared before the attempt, so a failed write isn't repeated until something
  // changes again.
  if (!std::exchange(isChanged_, false) || file_.empty()) return;
  auto json = nlohmann::json::object();
  for (const auto& entry : values_) std::visit([&](const auto& value) { json[entry.first] = value; }, entry.second);
  try {
    // Invalid UTF-8 in a string is replaced, where the default handler would throw.
    host::WriteFile(file_, json.dump(2, ' ', false, nlohmann::json::error_handler_t::replace));
  } catch (const std::exception& error) {
    host::Console(std::string("the preferences won't last: ") + error.what());
  }
}

// ---- Time, languages ----

std::int64_t HostGameNetRequest::getServerTime() const { return host::clocks.serverTime; }

void HostGameNetRequest::requestAllPlayerData() {
  // Level and research are noted before loading and compared afterwards, because loading may
  // change both. Going from level 4 to 5 reports a level-up; staying at 5 doesn't. The last two
  // events are sent in either case.
  host::timers.Once(0, host::InThisSession([] {
                      const int level = DataPlayer.GetPlayerLevel();
                      const std::string research = GameScriptDataCenter.GetCurrentTechnology();
                      host::LoadPlayerData(host::InThisSession([level, research] {
                        if (DataPlayer.GetPlayerLevel() > level) {
                          EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_player_level_up);
                        }
                        if (GameScriptDataCenter.GetCurrentTechnology() != research) {
                          EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_queue_red_point);
                        }
                        EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_ctype_refresh_maincity_ui);
                        EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_fetch_player_data_done);
                      }));
                    }));
}

void HostDataLocal::initLocalMap() {
  const auto read = [this](const std::string& code) {
    for (const auto& row : TD.getTable("ct_local_" + code).m_rows) texts[row->strValue("key")] = row->strValue("value");
  };
  // Otherwise texts of the former language would remain where the new one lacks them.
  texts.clear();
  read("en");  // shown where the language lacks a text
  // Read second, so that its texts replace the English ones under the same key.
  if (language != "en") read(language);
}

const std::string* HostDataLocal::Find(const std::string& key) const {
  const auto found = texts.find(key);
  // The pointer leads into texts, so it must not be kept beyond the next initLocalMap or
  // ResetPlatform.
  return found == texts.end() ? nullptr : &found->second;
}

namespace host {

std::function<HttpResponse(const std::string&)> localWeb;

void ResetPlatform() {
  ClientVersion = {};
  DataLibrary = {};
  host::store = {};
  PlatformHelper = {};
  CrashReporter = {};
  Profiler = {};
  GlobleFunc = {};
  SoundManager = {};
  YXAnimManager = {};
  YXParticleManager = {};
  QWEnergyManager = {};
  WordFilter = {};
  GameConfig = {};
  DataShop = {};
  // Must come before the store is replaced, which forgets both the unsaved changes and the file.
  // Saving again afterwards needs another KeepIn.
  PreferencesStore.Write();
  PreferencesStore = {};
  DataLocal = {};
  localWeb = nullptr;
}

}  // namespace host
