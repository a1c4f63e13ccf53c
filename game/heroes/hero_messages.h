// The requests about heroes, and the server's answers.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "game/commanders/commanders.h"
#include "game/elite_army/data_elite_army.h"
#include "game/heroes/data_hero.h"
#include "game/items/award.h"
#include "host/net/deed.h"
#include "host/net/records.h"

// The same deed for each of several heroes.
inline std::vector<host::Deed> ForEachHero(std::string_view kind, const std::vector<std::int64_t>& heroIds) {
  std::vector<host::Deed> deeds;
  for (const std::int64_t heroId : heroIds) deeds.emplace_back(kind, heroId);
  return deeds;
}

struct HeroBooksReply {
  std::vector<Ref<HeroBookRecord>> books;
};
struct HeroBooksRequest {
  static constexpr auto kMessage = "Protocol3412";
  using Reply = HeroBooksReply;
};

struct HeroBookUpReply {
  Ref<HeroBookRecord> book;
};
struct HeroBookUpRequest {
  static constexpr auto kMessage = "Protocol3413";
  using Reply = HeroBookUpReply;
  std::int64_t modelId = 0;
};

struct HeroWeaponUpReply {
  std::optional<int> weaponLvl;  // the new level
};
struct HeroWeaponUpRequest {
  static constexpr auto kMessage = "Protocol3460";
  using Reply = HeroWeaponUpReply;
  std::int64_t heroId = 0;
  std::map<std::int64_t, std::int64_t> useItems;  // item to count
};

// ---- Growth ----

struct HeroReply {
  Ref<HeroRecord> hero;
  Ref<CommanderRecord> heroInfo;  // of a commander, who is raised by the same message
};
struct HeroGrownReply {
  Ref<HeroRecord> hero;
  Ref<Award> returnAward;         // a refund for the growth of the heroes used up
  Ref<CommanderRecord> heroInfo;  // of a commander, who is recruited by the same message
};
struct HeroAwardReply {
  Ref<HeroRecord> hero;
  Ref<Award> award;
};

struct HeroLevelUpRequest {
  static constexpr auto kMessage = "Protocol3401";
  using Reply = HeroReply;
  std::int64_t heroId = 0;
  std::vector<ItemRecord> items;  // experience
  // No Once(): the player may use up books faster than the answers come.
};

struct HeroStarUpRequest {
  static constexpr auto kMessage = "Protocol3403";
  using Reply = HeroGrownReply;
  std::int64_t upHeroId = 0;
  std::vector<std::int64_t> consumeBaseHeroIds, consumeOtherHeroIds;
  std::int64_t consumeItemCount = 0;  // items in place of heroes
  bool useDiamond = false;
  std::optional<std::int64_t> heroId;  // recruits this commander instead
  // No Once(): the next one, with other heroes, may go out before the answer.
};
struct HeroShardStarUpRequest {
  static constexpr auto kMessage = "Protocol3423";
  using Reply = HeroGrownReply;
  std::int64_t upHeroId = 0;
  std::map<std::int64_t, std::int64_t> costItemMap;  // item to count
};

struct HeroStageUpReply {
  Ref<HeroRecord> hero;
  bool result = false;  // the stage rose
  Ref<Award> returnAward;
  Ref<CommanderRecord> heroInfo;  // of a commander, who rises by the same message
};
struct HeroStageUpRequest {
  static constexpr auto kMessage = "Protocol3402";
  using Reply = HeroStageUpReply;
  std::int64_t upHeroId = 0;
  std::optional<int> upType;  // 1 with an item, 2 with a hero
  std::optional<std::int64_t> consumeHeroId, consumeItemId;
  bool useDiamond = false;
  int upCount = 1;                     // stages
  std::optional<std::int64_t> heroId;  // raises this commander instead

  host::Deed Once() const { return host::Deed("hero stage", upHeroId, heroId.value_or(0)); }
};

struct HeroAwakeRequest {
  static constexpr auto kMessage = "Protocol3422";
  using Reply = HeroGrownReply;
  std::int64_t awakeHeroId = 0;
  int type = 0;  // talent line 1 to 3, or the skill: 4
  std::vector<std::int64_t> consumeBaseHeroIds, consumeOtherHeroIds;
  std::int64_t consumeItemCount = 0;
  bool useDiamond = false;
  // No Once(): the next one, with other heroes, may go out before the answer.
};
struct HeroShardAwakeRequest {
  static constexpr auto kMessage = "Protocol3424";
  using Reply = HeroGrownReply;
  std::int64_t awakeHeroId = 0;
  int type = 0;
  std::map<std::int64_t, std::int64_t> costItemMap;
};

struct HeroFriendshipUpRequest {
  static constexpr auto kMessage = "Protocol3411";
  using Reply = HeroReply;
  std::int64_t heroId = 0, friendshipId = 0;
  std::vector<std::int64_t> friendHeroIds;
  bool useDiamond = false;
};

// ---- Trades ----

struct HeroDecomposeReply {
  Ref<Award> award;
};
struct HeroDecomposeRequest {
  static constexpr auto kMessage = "Protocol3406";
  using Reply = HeroDecomposeReply;
  std::vector<std::int64_t> heroIds;
  bool diamondDouble = false;   // pays in diamonds, for a multiple of the reward
  bool diamondConvert = false;  // pays missing resources in diamonds

  std::vector<host::Deed> Once() const { return ForEachHero("give away hero", heroIds); }
};

struct HeroComposeRequest {
  static constexpr auto kMessage = "Protocol3405";
  using Reply = HeroAwardReply;
  std::vector<std::int64_t> consumeHeroIds;
  bool useDiamond = false;

  std::vector<host::Deed> Once() const { return ForEachHero("give away hero", consumeHeroIds); }
};

struct HeroResetRequest {
  static constexpr auto kMessage = "Protocol3404";
  using Reply = HeroAwardReply;
  std::int64_t heroId = 0;
};

struct HeroListRecruitRequest {
  static constexpr auto kMessage = "Protocol3425";
  using Reply = HeroReply;
  std::int64_t heroId = 0;  // a model
};

struct HeroLockRequest {
  static constexpr auto kMessage = "Protocol3409";
  using Reply = EmptyReply;
  std::int64_t heroId = 0;
  bool lock = false;
};

// ---- Reborn ----

struct HeroRebornInfoRequest {
  static constexpr auto kMessage = "Protocol3407";
  using Reply = HeroRebornInfo;
  // Stores the commanders' whole garrison; the reply isn't read then.
  std::optional<CommanderGarrisonInfo> garrisonInfo;
};
struct HeroRebornTargetRequest {
  static constexpr auto kMessage = "Protocol3416";
  using Reply = EmptyReply;
  std::int64_t modelId = 0;
};
struct HeroRebornReply {
  bool result = false;   // the hero is final; otherwise it waits until it is saved or dropped
  Ref<HeroRecord> hero;  // the new one
  Ref<Award> award;
  int remainTimes = 0;
};
struct HeroRebornRequest {
  static constexpr auto kMessage = "Protocol3408";
  using Reply = HeroRebornReply;
  std::int64_t consumeHeroId = 0;
};
struct HeroRebornSaveRequest {
  static constexpr auto kMessage = "Protocol3417";
  using Reply = HeroReply;
  bool save = false;
};

// ---- The bag, and the wounded ----

struct HeroBagReply {
  std::optional<int> capacity;
  Ref<Award> award;
};
struct HeroBagRequest {
  static constexpr auto kMessage = "Protocol3410";
  using Reply = HeroBagReply;
};

struct HeroHealReply {
  std::vector<std::int64_t> heroId, eliteId;
};
struct HeroHealRequest {
  static constexpr auto kMessage = "Protocol3421";
  using Reply = HeroHealReply;
  std::vector<std::int64_t> heroId, eliteId;
  std::int64_t diamond = 0;

  std::vector<host::Deed> Once() const {
    std::vector<host::Deed> deeds = ForEachHero("heal hero", heroId);
    for (const std::int64_t id : eliteId) deeds.emplace_back("heal elite army", id);
    return deeds;
  }
};

struct HeroWoundPush {
  static constexpr auto kMessage = "Protocol23400";
  int type = 0;  // 1: heroes
  std::vector<Ref<WoundedHeroRecord>> wounded;
};
struct EliteWoundPush {
  static constexpr auto kMessage = "Protocol23400";
  int type = 0;  // 2: elite armies
  std::vector<Ref<WoundedEliteRecord>> wounded;
};

// ---- Symbiosis ----

struct SymbiosisInfoRequest {
  static constexpr auto kMessage = "Protocol3414";
  using Reply = SymbiosisInfoRecord;
};
struct SymbiosisSlotReply {
  Ref<SymbiosisSlotRecord> slot;
};
struct SymbiosisUnlockRequest {
  static constexpr auto kMessage = "Protocol3415";
  using Reply = SymbiosisSlotReply;
  int slot = 0;

  host::Deed Once() const { return host::Deed("unlock symbiosis slot", slot); }
};
struct SymbiosisSlotUpRequest {
  static constexpr auto kMessage = "Protocol3418";
  using Reply = SymbiosisSlotReply;
  int slot = 0;
  std::int64_t heroId = 0;

  std::vector<host::Deed> Once() const {
    return host::ListDeeds(host::Deed("symbiosis slot", slot), host::Deed("symbiosis hero", heroId));
  }
};
struct SymbiosisSlotDownRequest {
  static constexpr auto kMessage = "Protocol3419";
  using Reply = SymbiosisSlotReply;
  int slot = 0;

  host::Deed Once() const { return host::Deed("symbiosis slot", slot); }
};
struct SymbiosisSpeedRequest {
  static constexpr auto kMessage = "Protocol3420";
  using Reply = SymbiosisSlotReply;
  int slot = 0;
  bool useDiamond = false;
  std::vector<ItemRecord> items;  // speed-ups

  host::Deed Once() const { return host::Deed("symbiosis slot", slot); }
};
struct SymbiosisPush : SymbiosisInfoRecord {
  static constexpr auto kMessage = "Protocol13490";
};
