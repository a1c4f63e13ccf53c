#include "game/common/unbuilt.h"

#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_report.h"

[[gnu::weak]] void JumpSLGMapPos(const TilePoint&) { NotBuilt("JumpSLGMapPos"); }
[[gnu::weak]] void UserCoverItem(std::int64_t, std::int64_t) { NotBuilt("UserCoverItem"); }
[[gnu::weak]] void OpenSLGSearchView(bool open, int searchType) { NotBuilt("OpenSLGSearchView"); }
[[gnu::weak]] SLGTeamView GetSLGTeamHeroFightViewData(int teamIndex) {
  NotBuilt("GetSLGTeamHeroFightViewData");
  return {};
}
[[gnu::weak]] SLGTeamView GetSLGTeamHeroGatherViewData(int teamIndex) {
  NotBuilt("GetSLGTeamHeroGatherViewData");
  return {};
}

[[gnu::weak]] void RadarTaskPushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("RadarTaskPushHandler");
}
[[gnu::weak]] void RequestRadarInfo(std::function<void(const RadarInfoReply* reply)> callback) {
  NotBuilt("RequestRadarInfo", [callback = std::move(callback)] {
    if (callback) callback(nullptr);
  });
}
[[gnu::weak]] void RadarOpenMainView() { NotBuilt("RadarOpenMainView"); }

[[gnu::weak]] void ArdarUpdateUnitDetails(const std::vector<Ref<RadarUnitDetails>>& details) {
  if (!details.empty()) NotBuilt("ArdarUpdateUnitDetails");
}

[[gnu::weak]] void UpdateSLGMonsterReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  NotBuilt("UpdateSLGMonsterReport");
}
[[gnu::weak]] void UpdateSLGResourceReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  NotBuilt("UpdateSLGResourceReport");
}
[[gnu::weak]] void UpdateSLGAssembleMonsterReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  NotBuilt("UpdateSLGAssembleMonsterReport");
}
[[gnu::weak]] void UpdateSLGPvpReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  NotBuilt("UpdateSLGPvpReport");
}
[[gnu::weak]] void UpdateSLGInvadeReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete) {
  NotBuilt("UpdateSLGInvadeReport");
}
