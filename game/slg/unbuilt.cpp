#include "game/common/unbuilt.h"

#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"

[[gnu::weak]] void SLGPushHandler(int type, int msgId, std::string_view data, int state) { NotBuilt("SLGPushHandler"); }
[[gnu::weak]] void RequestIntoSLGMap(bool isFirst, std::function<void()> callback) {
  NotBuilt("RequestIntoSLGMap", callback);
}
[[gnu::weak]] void EnterSLGMap(std::function<void()> callback, std::function<void()> lockedCallback) {
  NotBuilt("EnterSLGMap", callback);
}

[[gnu::weak]] void OpenSLGSearchView(bool open, int searchType) { NotBuilt("OpenSLGSearchView"); }
[[gnu::weak]] void OpenMilitaryView(bool isMsg, const Ref<AutoJoinState>& resp) { NotBuilt("OpenMilitaryView"); }
[[gnu::weak]] void OpenAutoMilitaryView(bool isMsg, const Ref<AutoJoinState>& resp) {
  NotBuilt("OpenAutoMilitaryView");
}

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

namespace DataSLGCreateUnit {

[[gnu::weak]] Ref<const SLGMapLayout> InitDecorationData() {
  NotBuilt("InitDecorationData");
  return MakeRef<SLGMapLayout>();
}
[[gnu::weak]] void ClearDecorationData() { NotBuilt("ClearDecorationData"); }
[[gnu::weak]] Ref<const SLGMapLayout> GetLayout() {
  NotBuilt("GetLayout");
  return {};
}
[[gnu::weak]] std::optional<int> GetMapTileLevelByPos(const TilePoint& pos) {
  NotBuilt("GetMapTileLevelByPos");
  return {};
}
[[gnu::weak]] std::optional<TilePoint> GetCapitalBuildingPos(std::int64_t cfgId) {
  NotBuilt("GetCapitalBuildingPos");
  return {};
}
[[gnu::weak]] std::optional<TilePoint> GetAlliStartPosByZone(int zone) {
  NotBuilt("GetAlliStartPosByZone");
  return {};
}
[[gnu::weak]] void UpdateCitySkin(const Ref<Node>& city, const SLGUnitData& unit) { NotBuilt("UpdateCitySkin"); }
[[gnu::weak]] std::string GetSLGCurMarchSkin(const SLGMarchData& march) {
  NotBuilt("GetSLGCurMarchSkin");
  return {};
}
[[gnu::weak]] TileRect GetObjAllTilePos(const SLGUnitData& unit) {
  NotBuilt("GetObjAllTilePos");
  return {};
}
[[gnu::weak]] TileRect GetObjTilesBySize2(const TilePoint& point, const Ref<ConfigRow>& cfg) {
  NotBuilt("GetObjTilesBySize2");
  return {};
}

}  // namespace DataSLGCreateUnit
