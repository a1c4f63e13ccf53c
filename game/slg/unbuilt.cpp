#include "game/common/unbuilt.h"

#include "game/slg/data_slg.h"

[[gnu::weak]] void UpdateEasyMode(bool isShow, bool easyMode) { NotBuilt("UpdateEasyMode"); }
[[gnu::weak]] SLGTeamView GetSLGTeamHeroFightViewData(int teamIndex) {
  NotBuilt("GetSLGTeamHeroFightViewData");
  return {};
}
[[gnu::weak]] SLGTeamView GetSLGTeamHeroGatherViewData(int teamIndex) {
  NotBuilt("GetSLGTeamHeroGatherViewData");
  return {};
}
