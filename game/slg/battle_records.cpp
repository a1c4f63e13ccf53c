// The details of battles for fronts: separate files, which are fetched when the player wants to see them.
#include <filesystem>
#include <functional>
#include <optional>
#include <utility>

#include "game/common/warnings.h"
#include "game/mail/windows/window_210_mail.h"
#include "game/slg/data_slg.h"
#include "game/slg/windows/fronts/window_641_slg_king_war_report.h"
#include "host/files.h"
#include "host/net/codec.h"
#include "host/resources.h"
#include "host/ui/window.h"

namespace {

// Empty when the file is incomplete or damaged.
std::optional<TRBMapPvpReportDetail> ReadRecord(const std::string& file) {
  const std::string bytes = host::ReadFile(file);
  if (bytes.empty()) return {};
  return MessageCodec::Decode<TRBMapPvpReportDetail>(bytes);
}

// The mail window shows the record when it arrives, unless the player has closed the window or wants another record by
// then.
void GoOnAfterDownload(std::function<void()> action) {
  const auto mails = WindowManager.GetCurrentWindowManager().GetWindowByID(MailParam::kWindow);
  if (const auto view = RefCast<MailView>(mails)) view->AfterDownloads(std::move(action));
}

}  // namespace

void ReplaySLGBattleRecord(int tabIndex, const Ref<SLGFrontReport>& report) {
  if (!report) return;
  ResourceManager.cleanDownloadQueue();
  GoOnAfterDownload({});
  const std::string address = gSLGData.pvpReportDetailUrlPrefix + "/" + report->detailUri;
  const std::string folder = ResourceManager.getDownloadPath("slgPVPReport/");
  const std::string file = host::DownloadedFile(folder, address);
  const auto fetch = [&] {
    if (!ResourceManager.updateUrlCachedFile(address, "", folder)) return;
    GoOnAfterDownload([=] {
      if (std::filesystem::exists(file)) ReplaySLGBattleRecord(tabIndex, report);  // other files arrive, too
    });
    ResourceManager.downloadResourceFiles();
  };

  if (!std::filesystem::exists(file)) {
    gSLGData.damagedRecord.clear();
    return fetch();
  }
  if (auto details = ReadRecord(file)) {
    gSLGData.damagedRecord.clear();
    OpenWindow(SLGKingWarReportParam{tabIndex, MakeRef<TRBMapPvpReportDetail>(std::move(*details)), report});
    return;
  }
  std::filesystem::remove(file);
  if (gSLGData.damagedRecord == file) {
    gSLGData.damagedRecord.clear();
    WarnKey("loc_download_failed");
    return;
  }
  gSLGData.damagedRecord = file;
  fetch();
}
