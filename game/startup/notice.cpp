/*
 * Fetches the notices from the web server and lays them, or the age warning, over the login
 * window. The host enters through the three callbacks set in InstallNoticeCallbacks. A request
 * leads to OnAnswer, which checks the reply and replaces NoticeList; ShowNotices draws from that
 * list. Both layers go through PlaceOnLogin, which does nothing once the login window is gone.
 */
#include "game/startup/notice.h"

#include <algorithm>
#include <functional>
#include <nlohmann/json.hpp>

#include "game/common/cache.h"
#include "host/console.h"
#include "host/platform.h"
#include "host/scheduler.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

std::vector<NoticeRecord> NoticeList;

namespace {

using nlohmann::json;

void PlaceOnLogin(const std::string& name, const std::function<Ref<WindowNotice>()>& create) {
  const auto login = WindowManager.GetCurrentWindowManager().GetWindowByID(kLoginWindow);
  if (!login) return;  // the player has gone on
  rely(login, InitLayers);
  // The name marks a layer as present, so a second call adds none. Notices and warning have
  // different names and may lie there together.
  if (login->getChildByName(name)) return;
  host::Log("showing the " + name + " on the login window");
  const auto layer = create();
  layer->setName(name);
  login->addChild(layer);
}

void ShowNotices() {
  if (!NoticeList.empty()) PlaceOnLogin("notice", [] { return WindowNotice::CreateNotices(NoticeList); });
}

// A missing field or one of another type gives 0 instead of an exception, so the rest of the
// record is still used.
double ReadNumber(const json& record, const char* field) {
  const auto found = record.find(field);
  return found != record.end() && found->is_number() ? found->get<double>() : 0;
}

std::string ReadText(const json& record, const char* field) {
  const auto found = record.find(field);
  return found != record.end() && found->is_string() ? found->get<std::string>() : "";
}

std::vector<NoticeRecord> ReadNotices(const json& answer) {
  std::vector<NoticeRecord> notices;
  const auto list = answer.find("notices");
  if (list == answer.end() || !list->is_array()) return notices;
  constexpr double kLastTime = 253'402'300'799;  // of the year 9999
  for (const json& record : *list) {
    if (!record.is_object()) continue;
    // The time is clamped before the cast, because converting a double outside the integer's range
    // is undefined: -5 becomes 0, and 1e30 becomes kLastTime.
    notices.push_back(
        {ReadNumber(record, "sort"), ReadText(record, "tab"), ReadText(record, "title"), ReadText(record, "content"),
         static_cast<std::int64_t>(std::clamp(ReadNumber(record, "time"), 0.0, kLastTime))});
  }
  // Stable, so notices of equal rank keep the server's order.
  std::stable_sort(notices.begin(), notices.end(), [](const NoticeRecord& a, const NoticeRecord& b) {
    return a.sort > b.sort;
  });
  return notices;
}

void OnAnswer(const HttpResponse& response) {
  if (response.status != 200) {
    host::Log("no notices: status " + std::to_string(response.status));
    return;
  }
  // With false as the last argument, broken text throws nothing but gives a discarded value, which
  // the next check turns away.
  const json answer = json::parse(response.body, nullptr, false);
  if (!answer.is_object()) {
    host::Log("no notices: the answer can't be read");
    return;
  }
  NoticeList = ReadNotices(answer);
  const auto alert = answer.find("alert");
  // Only a JSON true opens the layer at once; the number 1 doesn't. The list is kept either way
  // for callbackOnOpenNotice.
  if (alert != answer.end() && *alert == true) ShowNotices();
}

void RequestNotices() {
  constexpr int kReleased = 2;
  const int version = ClientVersion.getPublishVersion().value_or(0);
  const std::string base = version == kReleased ? ClientVersion.getServerURL() : ClientVersion.developmentServerURL;
  const std::string url = base + "api/notice";
  host::Log("notices from " + url + ", publish version " + std::to_string(version));
  const std::vector<std::string> headers = {
      "Content-Type: application/json", "Publisher: " + ClientVersion.getPublisherName(),
      "Channel: " + ClientVersion.getChannelName(), "BundleID: " + ClientVersion.getPackageName()};
  // Captures copies, since the locals are gone when the timer fires.
  host::timers.Once(0.1, [=] { host::HttpGet(url, headers, 10, OnAnswer); });
}

}  // namespace

void InstallNoticeCallbacks() {
  NoticeList.clear();
  GameScriptHandler.callbackOnOpenWarning = [](const std::string& channel) {
    PlaceOnLogin("warning", [&] { return WindowNotice::CreateWarning(channel); });
  };
  GameScriptHandler.callbackOnOpenNotice = ShowNotices;
  GameScriptHandler.callbackOnRequestNotice = RequestNotices;
}
