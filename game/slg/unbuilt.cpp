/*
 * Weak fallbacks that let the program link: a normal definition of the same function replaces
 * them. Some just call NotBuilt and return nothing useful, while GetSLGMailRedDotNum really adds
 * up showRed over the reports.
 */
#include "game/common/unbuilt.h"

#include "game/slg/data_slg.h"
#include "game/slg/slg_report.h"

[[gnu::weak]] void UpdateEasyMode(bool isShow, bool easyMode) { NotBuilt("UpdateEasyMode"); }
[[gnu::weak]] SLGTeamView GetSLGTeamHeroFightViewData(int teamIndex) {
  NotBuilt("GetSLGTeamHeroFightViewData");
  return {};
}
[[gnu::weak]] SLGTeamView GetSLGTeamHeroGatherViewData(int teamIndex) {
  NotBuilt("GetSLGTeamHeroGatherViewData");
  return {};
}

[[gnu::weak]] int GetSLGMailRedDotNum() {
  int count = 0;
  for (const auto& entry : GetSLGAllReport()) count += entry->showRed;
  return count;
}
[[gnu::weak]] int GetGatherQueueRedNum() { return 0; }
