// Hero camps, the buildings whose heroes fight for the city: one slot for attack and one for defence each. And the
// attack barracks with the troops that they send along.
//
// The host keeps a copy of the camps' heroes. e_event_ctype_garrison_herodata_to_player makes it ask for them again.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "host/city_records.h"
#include "host/ref.h"

struct TRBBuilding;

struct HeroCampRecord {
  std::int64_t bid = 0;                              // the building
  std::int64_t attackHeroId = 0, defenseHeroId = 0;  // 0: the slot is empty
  // Made here from the held heroes, with heroId 0 when the slot is empty.
  CampHeroRecord attackHeroData, defenseHeroData;
};

// A hero camp as it stands in the city, finished or not.
struct CampBuildingRecord {
  int baseIndex = 0;  // from 1, in the order of the building IDs
  int state = 0;      // of BUILDING_STATE
  std::int64_t buildId = 0;
};

// Where a hero stands.
namespace CAMP_GARRISON {
inline constexpr int NONE = 1;
inline constexpr int ATTACK = 2;
inline constexpr int DEFENSE = 3;
inline constexpr int BOTH = 4;
}  // namespace CAMP_GARRISON

// The city's camps in the order of the slots that their heroes fill. One that isn't placed yet comes last.
std::vector<TRBBuilding> FetchCamps();

// ---- Keeping the camps up to date ----

void GetPlayerGarrisonHeroList(std::vector<Ref<HeroCampRecord>> list);  // takes the list of the login push
void UpdateAllHeroCampList();                                           // asks the host which camps there are
void UpdateGarrisonHeroListData();                                      // recreates all hero records, without an event
void UpdateGarrisonHeroDataByHeroId(std::int64_t heroId);               // those of one hero; the host is told
// After a change of his looks: recreates all records, and the city redraws the hero where he defends a camp.
void RedrawCampDefender(std::int64_t heroId);
// Puts a hero into one of a camp's two places. Events only when needUpdate is set.
inline constexpr int kCampAttacker = 1, kCampDefender = 2;
void UpdateGarrisonHeroData(std::int64_t bid, int type, std::int64_t heroId, bool needUpdate = false);
// Removes a hero who is gone from the camps and from the line-ups of the legion and mine war.
void RemoveGarrisonHero(std::int64_t heroId);

// Saves one of the places.
void RequestSaveCampFormation(std::int64_t buildId, int heroType, std::int64_t heroId);

// ---- Questions ----

// One of the player's heroes in the host's form; heroId 0 when the player doesn't have him.
CampHeroRecord GetGarrisonHeroData(std::int64_t heroId);
int CheckHeroCampGarrisonState(std::int64_t buildId);  // 2: nobody defends the camp, else 0
int CheckHeroIsGarrisonInCamp(std::int64_t heroId);    // of CAMP_GARRISON

// Whether anybody can attack: any hero, or a healthy one if wounds matter.
bool CheckHeroCampHaveAttackHero(bool IsCheckWound = false);
bool CheckHeroHaveAttackHero2(bool IsCheckWound,
                              const std::map<std::int64_t, std::int64_t>& heroes);  // building to hero
// Whether an attacker of a line-up is wounded: 1 camps, 2 legion war, 3 mine war, 8 scrum war.
bool CheckCampHeroIsWound(int emBattleType);

struct FreeCamp {
  bool free = false;
  std::int64_t objId = -1;  // the camp's scene object
};
// A camp without an attacker; looked for only while the city is shown.
FreeCamp CheckGarrisonAttackIsFree();

// The camps with an attacker, in the order of their buildings. Only that hero is filled in.
std::vector<CampEntry> GetAttackHeroList();

// ---- Attack barracks ----

bool GetHasArmyByAttackBarracksId(std::int64_t buildId);
std::int64_t GetArmyNumByAttackBarracksId(std::int64_t buildId);
void RequestSetAttackBarracksArmyNum(std::int64_t bid, std::int64_t armyCount, std::function<void()> callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::vector<CampEntry> GetGarrisonDefenseList();  // the same as GetAttackHeroList, for defenders
