// Asks the web, by libcurl: only for the notices that come before a login.
//
// Where libcurl knows no certificates, as often on phones, an address with https brings none: name them by
// CURLOPT_CAINFO, or let the system ask. If that answers on another thread, StepHttp passes the answer on.
#include <curl/curl.h>

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "host/call.h"
#include "host/console.h"
#include "host/platform.h"
#include "host/scheduler.h"

namespace host {

namespace {

constexpr std::size_t kLargestBody = 16 << 20;

struct Transfer {
  CURL* handle = nullptr;
  curl_slist* headers = nullptr;
  HttpResponse response;
  std::function<void(const HttpResponse&)> callback;

  ~Transfer() {
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
  }
};

CURLM* multi = nullptr;
std::vector<std::unique_ptr<Transfer>> transfers;

std::size_t Receive(char* data, std::size_t size, std::size_t count, void* transfer) {
  std::string& body = static_cast<Transfer*>(transfer)->response.body;
  if (body.size() + size * count > kLargestBody) return 0;
  body.append(data, size * count);
  return size * count;
}

}  // namespace

void HttpGet(const std::string& url, const std::vector<std::string>& headers, double timeoutSeconds,
             std::function<void(const HttpResponse&)> callback) {
  if (localWeb) {
    timers.Once(0, [callback = std::move(callback), response = localWeb(url)] { callback(response); });
    return;
  }
  if (!multi) {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
  }
  auto transfer = std::make_unique<Transfer>();
  transfer->handle = curl_easy_init();
  transfer->callback = std::move(callback);
  for (const std::string& header : headers) {
    // A line break would start another header.
    if (header.find_first_of("\r\n") != header.npos) continue;
    // The library drops "Name:" without a value, and sends it for "Name;".
    const std::size_t colon = header.find(':');
    const bool isEmpty = header.find_first_not_of(" ", colon + 1) == header.npos;
    const std::string line = isEmpty ? header.substr(0, colon) + ";" : header;
    transfer->headers = curl_slist_append(transfer->headers, line.c_str());
  }
  curl_easy_setopt(transfer->handle, CURLOPT_URL, url.c_str());
  curl_easy_setopt(transfer->handle, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(transfer->handle, CURLOPT_HTTPHEADER, transfer->headers);
  curl_easy_setopt(transfer->handle, CURLOPT_TIMEOUT_MS, static_cast<long>(timeoutSeconds * 1000));
  curl_easy_setopt(transfer->handle, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(transfer->handle, CURLOPT_WRITEFUNCTION, &Receive);
  curl_easy_setopt(transfer->handle, CURLOPT_WRITEDATA, transfer.get());
  curl_multi_add_handle(multi, transfer->handle);
  transfers.push_back(std::move(transfer));
}

bool IsHttpBusy() { return !transfers.empty(); }

void StepHttp() {
  if (transfers.empty()) return;
  int running = 0, left = 0;
  curl_multi_perform(multi, &running);
  while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    const CURLcode result = message->data.result;
    const auto found = std::find_if(transfers.begin(), transfers.end(), [&](const auto& transfer) {
      return transfer->handle == message->easy_handle;
    });
    curl_multi_remove_handle(multi, message->easy_handle);
    const auto transfer = std::move(*found);
    transfers.erase(found);
    long status = 0;
    curl_easy_getinfo(transfer->handle, CURLINFO_RESPONSE_CODE, &status);
    transfer->response.status = result == CURLE_OK ? static_cast<int>(status) : 0;
    if (result != CURLE_OK) Log(std::string("no answer from the web: ") + curl_easy_strerror(result));
    Tell("web answer", transfer->callback, transfer->response);
  }
}

void ResetHttp() {
  for (const auto& transfer : transfers) curl_multi_remove_handle(multi, transfer->handle);
  transfers.clear();
}

}  // namespace host
