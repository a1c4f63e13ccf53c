// The player's heroes: the records that the server sends, the store that every feature reads, and the requests that
// change it.
//
// Records are shared: the list, the caches and all other holders see one object, and a change made in place shows
// everywhere. Changes go through UpdateOneHeroData and DeleteOneHero, which keep list, cache, camps and host in step.
// Several heroes may share a model; heroes that grow by fragments have their model's ID as hero ID.
//
// A hero's stats are in hero_stats.h, the books in hero_books.h, skins in hero_skins.h, exclusive weapons in
// hero_weapon.h, how heroes grow in hero_growth.h and hero_symbiosis.h, and how all of that is drawn in
// game/icons/hero_icons.h.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "host/ref.h"

class ConfigRow;

inline constexpr int kBuyTicketsWindow = 947;  // recruitment tickets for diamonds; takes nothing

// The nodes of a hero's awakening: talent lines from 1 on, and behind them a single node for his first skill.
inline constexpr int kAwakeLines = 3, kAwakeLineNodes = 7, kAwakeSkill = 4;

inline constexpr int kHeroEquipSlots = 6;

// ---- Records ----

// How far a hero has grown, or is to be looked at.
struct HeroGrowth {
  int level = 1, star = 0, stage = 0;

  // The same with one thing changed.
  HeroGrowth AtLevel(int other) const { return {other, star, stage}; }
  HeroGrowth AtStar(int other) const { return {level, other, stage}; }
  HeroGrowth AtStage(int other) const { return {level, star, other}; }
};

struct HeroRecord {
  std::int64_t heroId = 0;
  std::int64_t modelId = 0;  // its row of ct_hero
  int level = 1;
  std::int64_t exp = 0;  // within the level
  int star = 0;
  int initStar = 0;  // when it was obtained
  int stage = 0;
  bool isLock = false;                      // never offered as material
  std::map<int, std::int64_t> equips;       // slot, from 1, to equipment ID; 0: empty
  std::map<int, int> awakes;                // the talent lines and kAwakeSkill, to their levels
  std::map<std::int64_t, int> friendships;  // friendship ID to level
  std::int64_t skinId = 0;                  // 0: the model's first skin
  int weaponLvl = 0;                        // 0: no exclusive weapon
  std::int64_t bid = 0;                     // the building that it guards

  // The client's own marks.
  bool symbiosis = false;                           // sits in a symbiosis slot
  std::optional<int> originalLevel, originalStage;  // from before it was slotted
  int garrisonAttack = 0, garrisonDefense = 0;      // sort marks of the hero pickers

  HeroGrowth GetGrowth() const { return {level, star, stage}; }
};

// A seriously wounded hero; healed at startAt + duration.
struct WoundedHeroRecord {
  std::int64_t id = 0;                     // the hero's ID
  std::int64_t startAt = 0, duration = 0;  // seconds
  double remain = 0;                       // fraction of the hit points left
};

struct HeroSkinRecord {
  std::int64_t id = 0;  // its row of ct_hero_skin
  int level = 1;
};

struct HeroBookStar {
  enum State { kActivated = 0, kReady = 1 };
  int star = 0;
  int state = kActivated;
};

// The stars that any hero of a model has reached.
struct HeroBookRecord {
  enum State { kAsleep = 0, kReady = 1, kAwakened = 2 };
  std::int64_t modelId = 0;
  std::vector<HeroBookStar> states;  // ascending by star
  int awakenState = kAsleep;
};

struct SymbiosisSlotRecord {
  int slot = 0;
  std::int64_t heroId = 0;   // 0: empty
  std::int64_t endTime = 0;  // ms; until then an empty slot takes no hero
};

// Fields that a push leaves out keep their values.
struct SymbiosisInfoRecord {
  std::vector<Ref<SymbiosisSlotRecord>> slots;
  std::vector<std::int64_t> heroId;  // the heroes that give level and stage
  std::optional<int> level, stage;
};

struct HeroRebornInfo {
  std::optional<std::int64_t> modelId;  // what heroes are reborn as; absent until it was asked for
  int remainTimes = 0;
};

// All heroes and what belongs to them. An empty list wasn't sent, and changes nothing.
struct HeroesReply {
  static constexpr auto kMessage = "Protocol3400";
  std::optional<int> capacity;
  std::vector<Ref<HeroRecord>> heroes;
  std::vector<Ref<WoundedHeroRecord>> wounded;
  std::vector<Ref<HeroSkinRecord>> skins;
};

// ---- The store ----

struct HeroesRequest {
  static constexpr auto kMessage = "Protocol3400";
  using Reply = HeroesReply;
};

struct HeroData {
  int capacity = 0;  // the most heroes that the player may own
  std::vector<Ref<HeroRecord>> heroes;
  std::unordered_map<std::int64_t, Ref<HeroRecord>> heroesCache;  // by hero ID
  // The tab that a jump opens: 1 attributes, 2 star-up, 3 friendship, 4 awakening, 5 skin, 6 equipment, 7 weapon.
  int jumpPageType = 1;

  std::vector<Ref<WoundedHeroRecord>> woundHeroes;
  std::unordered_map<std::int64_t, Ref<WoundedHeroRecord>> woundHeroesCache;  // by hero ID

  std::vector<Ref<HeroBookRecord>> books;
  std::unordered_map<std::int64_t, Ref<HeroBookRecord>> booksCache;  // by model
  std::vector<Ref<ConfigRow>> booksConfigList;
  double booksAddHpPro = 0, booksAddAtkPro = 0;  // percent
  bool isShowCollectionTotalRedPoint = false;
  std::vector<std::int64_t> getNewHeroModelIdList;  // models obtained since the books were stored
  std::unordered_map<std::int64_t, bool> getNewHeroModelIdCache;

  HeroRebornInfo rebornInfo;
  SymbiosisInfoRecord symbiosisInfo;
  std::map<int, Ref<SymbiosisSlotRecord>> symbiosisCache;  // by slot

  std::map<std::int64_t, Ref<HeroSkinRecord>> heroSkins;                           // by skin
  std::map<std::int64_t, std::unordered_map<std::int64_t, double>> heroSkinsAttr;  // model, attribute ID

  // Marked as seen, by hero ID. Not used by any rule.
  std::unordered_map<std::int64_t, bool> upgradeRedPointCache, stageRedPointCache, starRedPointCache;

  // Config, arranged on first use.
  std::unordered_map<std::string, std::string> heroesColor;                                      // frame skins, "5_3_0"
  std::unordered_map<std::int64_t, std::map<int, std::map<int, Ref<ConfigRow>>>> awakeCfgCache;  // model, type, level
  std::vector<Ref<ConfigRow>> heroSkinCfgs;
  std::unordered_map<std::int64_t, std::vector<Ref<ConfigRow>>> heroModelSkinCfgs;  // by model
  std::unordered_map<std::int64_t, std::vector<Ref<ConfigRow>>> heroLevelSkinCfgs;  // by skin
};

extern HeroData gHeroData;

void ClearHeroData();
void HeroPushHandler(int type, int msgId, std::string_view data, int state);

// ---- Looking up ----

Ref<HeroRecord> GetHeroDataByHeroId(std::int64_t heroId);
bool CheckIsWoundHero(std::int64_t heroId);  // also one who has healed, until his record is cleared away
Ref<WoundedHeroRecord> GetWoundHeroDataByHeroId(std::int64_t heroId);
int GetHeroAwakeLevelByType(std::int64_t heroId, int awakeType);  // 0 for a hero that isn't owned
bool GetHeroIsAwake(std::int64_t heroId);
bool IsNewGetHero(std::int64_t modelId);      // first obtained since the books were stored
std::string GetHeroQualityName(int quality);  // "C" to "SSS" for the qualities 1 to 6, else empty

struct MaxStarHero {
  int star = 0;
  std::optional<std::int64_t> heroId;  // absent when no hero of the model is owned
};
MaxStarHero GetMaxStarHeroData(std::int64_t modelId);  // the first one in the list, of equal ones

// Whether a row's open_condition is met, and whether its disappear_condition is. For ct_hero, ct_dropbag and all rows
// with the same columns.
bool HeroIsShow(const Ref<ConfigRow>& row);
bool HeroIsClose(const Ref<ConfigRow>& row);

// ---- Storing what the server sends ----

void UpdateHeroesData(const HeroesReply& data);  // without an event
// Adds the hero, or replaces the record with his ID. An empty reference does nothing.
void UpdateOneHeroData(const Ref<HeroRecord>& hero, bool notPushEvent = false);
// Removes the hero from the list, his camp and the wounded, and frees his equipment. Symbiosis slots and the arena's
// line-ups keep his ID.
void DeleteOneHero(std::int64_t heroId);

// Stores those of the list who are still healing, and drops those who have healed. Called with the store's own list, it
// clears the healed ones away.
void UpdateWoundHeroList(std::vector<Ref<WoundedHeroRecord>> list);
void UpdateWoundHeroData(const Ref<WoundedHeroRecord>& wound);
void DeleteWoundHero(std::int64_t heroId);

// ---- Requests ----

struct Award;

void RequestSyncHeroData(std::function<void()> callback = {});  // at each login
void RequestHeroData();                                         // all heroes anew
// More room for heroes. The caller books the price and the award.
void RequestAddHeroBag(std::function<void(const Ref<Award>& award)> callback = {});
// Heals heroes and elite armies for diamonds, which the caller books.
void RequestHealWoundHero(const std::vector<std::int64_t>& heroIdList, const std::vector<std::int64_t>& eliteIds,
                          std::int64_t diamondNum, std::function<void()> callback = {});
