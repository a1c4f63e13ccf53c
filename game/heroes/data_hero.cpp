#include "game/heroes/data_hero.h"

#include "host/net/network.h"
#include "host/net/record.h"

DESCRIBE_RECORD(HeroesRequest, (), ())

HeroData gHeroData;

void ClearHeroData() { gHeroData = {}; }

Ref<HeroRecord> GetHeroDataByHeroId(std::int64_t heroId) {
  const auto found = gHeroData.heroesCache.find(heroId);
  return found == gHeroData.heroesCache.end() ? Ref<HeroRecord>() : found->second;
}

Ref<WoundedHeroRecord> GetWoundHeroDataByHeroId(std::int64_t heroId) {
  const auto found = gHeroData.woundHeroesCache.find(heroId);
  return found == gHeroData.woundHeroesCache.end() ? Ref<WoundedHeroRecord>() : found->second;
}

bool CheckIsWoundHero(std::int64_t heroId) { return gHeroData.woundHeroesCache.contains(heroId); }

int GetHeroAwakeLevelByType(std::int64_t heroId, int awakeType) {
  const auto hero = GetHeroDataByHeroId(heroId);
  if (!hero) return 0;
  const auto found = hero->awakes.find(awakeType);
  return found == hero->awakes.end() ? 0 : found->second;
}

bool GetHeroIsAwake(std::int64_t heroId) { return GetHeroAwakeLevelByType(heroId, 4) >= 1; }

void RequestSyncHeroData(std::function<void()> callback) {
  SendRequestQuietly(HeroesRequest{}, [callback](const HeroesReply* reply) {
    if (reply) UpdateHeroesData(*reply);
    if (callback) callback();
  });
}
