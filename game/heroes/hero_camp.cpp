/*
 * Keeps track of which hero attacks from each camp and which one defends it, and announces changes
 * through events. The camps are stored in gPlayerData.garrisonListCache by building id. In each,
 * the two hero ids decide, while the attached CampHeroRecords are snapshots that
 * GetGarrisonHeroData makes from hero, wound and skin data, and they stay as they are until one of
 * the update methods makes them anew. The questions further down are answered from this store, and
 * the troops of the attack barracks are held separately in dispatchTroops.
 */
#include "game/heroes/hero_camp.h"

#include <algorithm>

#include "game/building/data_building.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/guide/scenes.h"
#include "game/heroes/camp_messages.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/maze/data_ore.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/net/records.h"
#include "host/scene.h"

namespace {

// The event carries no data, so the camp records must be up to date before it is posted.
void TellHost() { PostEvent(EVENT_TYPE::e_event_ctype_garrison_herodata_to_player); }

// An attacker who can fight.
bool CanAttack(std::int64_t heroId, bool checkWound) { return heroId > 0 && !(checkWound && CheckIsWoundHero(heroId)); }

bool HasWounded(const std::map<std::int64_t, std::int64_t>& attackList) {
  return std::any_of(attackList.begin(), attackList.end(), [](const auto& slot) {
    return slot.second > 0 && CheckIsWoundHero(slot.second);
  });
}

// Gives the camps the same shape as the attack lists of the other battles, so that the same checks
// serve them all.
std::map<std::int64_t, std::int64_t> GetCampAttackList() {
  std::map<std::int64_t, std::int64_t> attackList;
  for (const auto& [bid, camp] : gPlayerData.garrisonListCache) attackList[bid] = camp->attackHeroId;
  return attackList;
}

}  // namespace

std::vector<TRBBuilding> FetchCamps() {
  std::vector<TRBBuilding> camps = GetBuildingsOfModel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter);
  const auto place = [](const TRBBuilding& camp) {
    const std::int64_t id = camp.id.value_or(0);
    // false sorts before true, so buildings without an id go last: 7, none, 3 becomes 3, 7, none.
    return std::pair(id <= 0, id);
  };
  std::ranges::stable_sort(camps, {}, place);
  return camps;
}

// ---- Keeping the camps up to date ----

void GetPlayerGarrisonHeroList(std::vector<Ref<HeroCampRecord>> list) {
  StoreRecords(gPlayerData.garrisonList, gPlayerData.garrisonListCache, &HeroCampRecord::bid, std::move(list));
  UpdateGarrisonHeroListData();
}

void UpdateAllHeroCampList() {
  std::vector<CampBuildingRecord> camps;
  for (const TRBBuilding& building : FetchCamps()) {
    const std::int64_t id = building.id.value_or(0);
    // Camps are numbered from 1 in the order of FetchCamps, including those that have no id yet.
    camps.push_back({static_cast<int>(camps.size()) + 1, GetBuildingState(building), id});
    // A camp that isn't stored yet gets a record without heroes, so that the questions below can
    // find it. The test for known camps keeps their attackers from being overwritten with 0.
    if (id > 0 && !gPlayerData.garrisonListCache.contains(id)) UpdateGarrisonHeroData(id, kCampAttacker, 0);
  }
  gPlayerData.campDataList = std::move(camps);
  UpdateGarrisonHeroListData();
  TellHost();
}

// Makes all snapshots anew from the stored ids and posts nothing; telling others is left to the
// caller.
void UpdateGarrisonHeroListData() {
  for (const auto& [bid, camp] : gPlayerData.garrisonListCache) {
    camp->attackHeroData = GetGarrisonHeroData(camp->attackHeroId);
    camp->defenseHeroData = GetGarrisonHeroData(camp->defenseHeroId);
  }
}

void UpdateGarrisonHeroDataByHeroId(std::int64_t heroId) {
  for (const auto& [bid, camp] : gPlayerData.garrisonListCache) {
    if (camp->attackHeroId == heroId) camp->attackHeroData = GetGarrisonHeroData(heroId);
    if (camp->defenseHeroId == heroId) camp->defenseHeroData = GetGarrisonHeroData(heroId);
  }
  TellHost();
}

// Refreshes the snapshots first, because the command carries the defender's. If he defends several
// camps, only the first one found is redrawn, and if he defends none, nothing is posted.
void RedrawCampDefender(std::int64_t heroId) {
  UpdateGarrisonHeroListData();
  const auto& camps = gPlayerData.garrisonListCache;
  const auto camp = std::ranges::find_if(camps, [=](const auto& held) { return held.second->defenseHeroId == heroId; });
  if (camp == camps.end()) return;
  event_change_hero command;
  command.buildId = camp->first;
  command.m_heroData = camp->second->defenseHeroData;
  PostEvent(command.Make());
}

// Sets one place of a camp, creating its record if needed; a heroId of 0 empties the place. Any
// type other than kCampAttacker means the defender. Other camps that hold the same hero aren't
// touched.
void UpdateGarrisonHeroData(std::int64_t bid, int type, std::int64_t heroId, bool needUpdate) {
  auto camp = FindRecord(gPlayerData.garrisonListCache, bid);
  if (!camp) {
    camp = MakeRef(HeroCampRecord{.bid = bid});
    StoreRecord(gPlayerData.garrisonList, gPlayerData.garrisonListCache, &HeroCampRecord::bid, camp);
  }
  (type == kCampAttacker ? camp->attackHeroId : camp->defenseHeroId) = heroId;
  (type == kCampAttacker ? camp->attackHeroData : camp->defenseHeroData) = GetGarrisonHeroData(heroId);
  if (!needUpdate) return;
  PostEvent(EVENT_TYPE::e_event_type_player_garrison_update);
  TellHost();
}

void RemoveGarrisonHero(std::int64_t heroId) {
  if (heroId <= 0) return;
  // Collected during the loop because the events may only go out once he has been removed from all
  // lists.
  std::vector<std::int64_t> left;  // the camps that he attacked from
  for (const auto& [bid, camp] : gPlayerData.garrisonListCache) {
    if (camp->attackHeroId == heroId) {
      camp->attackHeroId = 0;
      camp->attackHeroData = {};
      left.push_back(bid);
    }
    if (camp->defenseHeroId == heroId) {
      camp->defenseHeroId = 0;
      camp->defenseHeroData = {};
    }
  }
  gCorpsBattleData.attackList.Drop(heroId);
  gOreData.attackList.Drop(heroId);
  // Only now, so that listeners no longer find him anywhere.
  for (const std::int64_t bid : left) {
    TellHost();
    event_remove_hero command;
    command.buildId = bid;
    command.m_heroModelId = heroId;
    PostEvent(command.Make());
  }
}

void RequestSaveCampFormation(std::int64_t buildId, int heroType, std::int64_t heroId) {
  // The request counts the types from 0 and the code here from 1, so heroType 1 is sent as 0. The
  // store changes only in the callback, and until then the camp keeps its previous hero.
  SendRequest(SaveCampHeroRequest{buildId, heroType - 1, heroId}, [=] {
    UpdateGarrisonHeroData(buildId, heroType, heroId, true);
    PostEvent(EVENT_TYPE::e_event_trigger_event_hero_garrison_success);
  });
}

// ---- Questions ----

CampHeroRecord GetGarrisonHeroData(std::int64_t heroId) {
  const auto hero = GetHeroDataByHeroId(heroId);
  // An unknown hero, and so also an empty place, gives a record with default values.
  if (!hero) return {};
  CampHeroRecord record;
  record.heroBaseIndex = 1;
  record.heroId = hero->heroId;
  record.heroDataId = hero->modelId;
  record.heroLv = hero->level;
  record.heroStar = hero->star;
  record.heroStage = hero->stage;
  record.weaponLvl = hero->weaponLvl;
  record.isAwake = GetHeroIsAwake(heroId);
  // Without a config row, health and attack keep their defaults while the rest is still filled in.
  if (const Ref<ConfigRow> row = GetHeroCfgById(hero->modelId)) {
    record.heroHP = GetHeroHpValue(row, hero->GetGrowth(), hero).value;
    record.heroAttack = GetHeroTotalAttackValue(row, hero->GetGrowth(), hero, hero->weaponLvl);
  }
  // Only for a wounded hero; otherwise the three fields keep the defaults of CampHeroRecord.
  if (const auto wound = GetWoundHeroDataByHeroId(heroId)) {
    record.hpPercent = wound->remain;
    record.startAt = wound->startAt;
    record.duration = wound->duration;
  }
  const std::string skin = GetHeroSkinAni(hero);
  // Cuts the name at its first dot: "a.b.c" becomes "a". Without a dot, find returns npos and
  // substr keeps the whole name.
  record.skinModelName = skin.substr(0, skin.find('.'));
  return record;
}

int CheckHeroCampGarrisonState(std::int64_t buildId) {
  constexpr int kUndefended = 2;
  const auto camp = FindRecord(gPlayerData.garrisonListCache, buildId);
  // A building without a camp record gives 0, the same as a defended camp.
  return camp && camp->defenseHeroId <= 0 ? kUndefended : 0;
}

int CheckHeroIsGarrisonInCamp(std::int64_t heroId) {
  if (heroId <= 0) return CAMP_GARRISON::NONE;
  bool attacks = false, defends = false;
  for (const auto& [bid, camp] : gPlayerData.garrisonListCache) {
    // He can attack from one camp and defend another, so the loop goes through all of them before
    // deciding.
    attacks |= camp->attackHeroId == heroId;
    defends |= camp->defenseHeroId == heroId;
  }
  if (attacks) return defends ? CAMP_GARRISON::BOTH : CAMP_GARRISON::ATTACK;
  return defends ? CAMP_GARRISON::DEFENSE : CAMP_GARRISON::NONE;
}

bool CheckHeroCampHaveAttackHero(bool IsCheckWound) {
  return CheckHeroHaveAttackHero2(IsCheckWound, GetCampAttackList());
}

// One hero who can fight is enough. With IsCheckWound, wounded heroes don't count, so a list of
// none but wounded gives false.
bool CheckHeroHaveAttackHero2(bool IsCheckWound, const std::map<std::int64_t, std::int64_t>& heroes) {
  return std::any_of(heroes.begin(), heroes.end(), [=](const auto& slot) {
    return CanAttack(slot.second, IsCheckWound);
  });
}

// A single wounded attacker makes this true, even if others in the list can fight. Battle types
// that aren't listed give false.
bool CheckCampHeroIsWound(int emBattleType) {
  switch (emBattleType) {
    case HERO_FORMATION::CAMPS: return HasWounded(GetCampAttackList());
    case HERO_FORMATION::LEGION_WAR: return HasWounded(gCorpsBattleData.attackList);
    case HERO_FORMATION::MINE_WAR: return HasWounded(gOreData.attackList);
    case HERO_FORMATION::SCRUM_WAR: return HasWounded(gCorpsBattle4Data.attackList);
    default: return false;
  }
}

FreeCamp CheckGarrisonAttackIsFree() {
  const Ref<SceneGame> game = GetCurGame();
  // Outside the city the answer is that no camp is free, whatever the store says.
  if (!game || game->GetGameType() != ENUM_GAME_DEF::GAME_CITY) return {};
  const auto& camps = gPlayerData.garrisonListCache;
  const auto found =
      std::find_if(camps.begin(), camps.end(), [](const auto& camp) { return camp.second->attackHeroId <= 0; });
  if (found == camps.end()) return {};
  FreeCamp free{.free = true};
  const auto& buildings = gPlayerData.campDataList;
  // A stored camp is looked up in the scene only if the last UpdateAllHeroCampList found its
  // building. Otherwise free is still true, but objId keeps its default.
  const bool stands = std::any_of(buildings.begin(), buildings.end(), [&](const auto& building) {
    return building.buildId == found->first;
  });
  if (stands) {
    if (const auto object = game->GetBuildingByGid(1, found->first)) free.objId = object->GetObjID();
  }
  return free;
}

// Lists only camps with an attacker and leaves defenseHeroData at its default, even if the camp
// has a defender. GetGarrisonDefenseList does the reverse.
std::vector<CampEntry> GetAttackHeroList() {
  std::vector<CampEntry> entries;
  for (const auto& [bid, camp] : gPlayerData.garrisonListCache) {
    if (camp->attackHeroId > 0) entries.push_back({.buildId = bid, .attackHeroData = camp->attackHeroData});
  }
  return entries;
}

std::vector<CampEntry> GetGarrisonDefenseList() {
  std::vector<CampEntry> entries;
  for (const auto& [bid, camp] : gPlayerData.garrisonListCache) {
    if (camp->defenseHeroId > 0) entries.push_back({.buildId = bid, .defenseHeroData = camp->defenseHeroData});
  }
  return entries;
}

// ---- Attack barracks ----

bool GetHasArmyByAttackBarracksId(std::int64_t buildId) { return gPlayerData.dispatchTroops.contains(buildId); }

// Gives the number alone; GetHasArmyByAttackBarracksId tells whether the barracks has an entry at
// all, even one of 0.
std::int64_t GetArmyNumByAttackBarracksId(std::int64_t buildId) {
  return FindRecord(gPlayerData.dispatchTroops, buildId);
}

void RequestSetAttackBarracksArmyNum(std::int64_t bid, std::int64_t armyCount, std::function<void()> callback) {
  SendRequest(AttackBarracksRequest{bid, armyCount}, [callback](AttackBarracksReply& reply) {
    // The reply replaces the numbers of all barracks, not just that of bid, so it must list every
    // one that still has troops. This comes before the event and the callback, which can then read
    // the new numbers.
    gPlayerData.dispatchTroops = std::move(reply.aries);
    PostEvent(EVENT_TYPE::e_event_type_attack_barracks_formation_update);
    if (callback) callback();
  });
}
