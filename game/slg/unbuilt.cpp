#include "game/common/unbuilt.h"

#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"

[[gnu::weak]] void UpdateEasyMode(bool isShow, bool easyMode) { NotBuilt("UpdateEasyMode"); }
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
