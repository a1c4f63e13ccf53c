// Red points of heroes: on one hero, the books, the compose and symbiosis pages, and the HUD's hero button.
//
// Each is computed anew, and shows for as long as its condition holds: marking one as read only repaints the windows.
// isShowOneTimes and isFromList have no effect.
#pragma once

#include <cstdint>
#include <vector>

#include "game/heroes/data_hero.h"

// ---- On a hero; false without one, except the last, which requires him ----

bool IsShowHeroUpgradeRedPoint(const Ref<HeroRecord>& heroData, bool isShowOneTimes = false);
bool IsShowHeroStageRedPoint(const Ref<HeroRecord>& heroData, bool isShowOneTimes = false);
bool IsShowHeroStarRedPoint(const Ref<HeroRecord>& heroData, bool isShowOneTimes = false);
bool IsShowHeroAwakeRedPoint(const Ref<HeroRecord>& heroData);
bool IsShowHeroEquipRedPoint(const Ref<HeroRecord>& heroData);
bool IsShowFriendshipRedPoint(const Ref<HeroRecord>& heroData, std::int64_t friendshipId);    // never
bool IsShowHeroFriendshipRedPoint(const Ref<HeroRecord>& heroData, bool isFromList = false);  // never
bool IsShowHeroRedPoint(const Ref<HeroRecord>& heroData, bool isShowOneTimes = false);        // any of them

void ReadHeroStarRedPointRead(std::int64_t heroId);

// ---- On pages and buttons ----

bool IsShowCollectionRedPoint();
bool IsShowSymbiosisRedPoint();
bool IsShowHudHeroRedPoint();

struct ComposeHeroes {
  std::vector<Ref<HeroRecord>> heroes;  // free ones of quality 1 and 2, the weakest first
  int quality1 = 0, quality2 = 0;       // how many of each
};
ComposeHeroes GetComposeHeroes();
bool IsShowComposeRedPoint();

std::int64_t GetCanRecruitHeroModelId();  // the best model not yet owned whose fragments suffice; 0: none

// ---- Given by the game's interfaces; nothing here calls them yet ----

void ReadHeroUpgradeRedPointRead(std::int64_t heroId);
void ReadHeroStageRedPointRead(std::int64_t heroId);
