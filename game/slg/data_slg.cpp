#include "game/slg/data_slg.h"

#include "game/common/localization.h"
#include "game/slg/slg_report.h"

SLGData gSLGData;

void ClearSLGData() { gSLGData = SLGData(); }

const SLGMapDesc* GetCurrentSLGMapDesc() {
  const auto found = gSLGData.mapDesc.find(gSLGData.mapId);
  return found == gSLGData.mapDesc.end() ? nullptr : &found->second;
}

SLGTeamView GetSLGMailHeroAndElitePowerData(const SLGBattleSide& side) {
  double heroes = 0;
  for (const SLGRoundHero& hero : side.heroes) heroes += hero.power;
  const double elite = side.elite ? side.elite->power : 0;
  return {{{1, tr("loc_slg_mai_tips_team_details")},
           {2, tr("loc_slg_mai_tips_team_hero"), heroes},
           {2, tr("loc_slg_mai_tips_team_elite"), elite}},
          heroes + elite};
}
