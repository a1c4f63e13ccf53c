// The pushes for the player's data, as PlayerPushHandler and its neighbours read them.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "game/corps_battle/data_corps_battle.h"
#include "game/heroes/hero_camp.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "game/maze/data_ore.h"
#include "game/player/player_records.h"
#include "host/net/records.h"

// The login. Other features read their own fields from the same message.
struct PlayerLoginPush {
  static constexpr auto kMessage = "Protocol11101";
  PlayerInfoRecord playerInfo;
  std::map<std::int64_t, std::int64_t> dispatchTroops;  // by attack barracks
  std::map<int, int> triggerGuides;
  std::vector<Ref<HeroCampRecord>> garrisonList;
};

struct PlayerSettingsPush {
  static constexpr auto kMessage = "Protocol11100";
  bool openCrossRank = false;
};

struct HeadUnlockedPush {
  static constexpr auto kMessage = "Protocol11180";
};

struct PowerPush {
  static constexpr auto kMessage = "Protocol11181";
  std::optional<std::int64_t> power;
};

struct BuildingStartedPush {
  static constexpr auto kMessage = "Protocol11200";
  std::optional<TRBBuilding> building;
};
struct BuildingFinishedPush : BuildingStartedPush {
  static constexpr auto kMessage = "Protocol11201";
};

struct SoldiersTrainedPush {
  static constexpr auto kMessage = "Protocol11206";
  std::vector<TRBBuilding> armyBuildings;
  std::map<std::int64_t, std::int64_t> dispatchTroops;  // only the barracks that have changed
};

struct ResearchPush {
  static constexpr auto kMessage = "Protocol11301";
  std::optional<TRBTechnology> techObject;
  int optType = 0;  // of TechnologyOptType
};

struct SupportWeaponPush {
  static constexpr auto kMessage = "Protocol11330";
  std::optional<TRBTechnology> technology;
};

// The host's own period of hero experience, not an event that doubles it. The host keeps the time; the HUD only asks
// whether this has come: HoldMapResTime in game/hud/windows/hud/events.cpp.
struct HeroExpPeriodPush {
  static constexpr auto kMessage = "Protocol12601";
  std::int64_t endTime = 0;
};

struct AwardPush {
  static constexpr auto kMessage = "Protocol12602";
  Ref<Award> award;
};

struct PurchasePush {
  static constexpr auto kMessage = "Protocol19991";
  Ref<Award> award;
};

struct PayRebatePush {
  static constexpr auto kMessage = "Protocol21140";
  double amount = 0;  // diamonds
  bool commonClaimed = false;
};

struct AddictionPush {
  static constexpr auto kMessage = "Protocol21182";
  bool warning = false;
};

struct ResourcePush {
  static constexpr auto kMessage = "Protocol21186";
  int type = 0;  // of TRBResourceType
  double value = 0;
};

struct FunctionReminderPush {
  static constexpr auto kMessage = "Protocol21188";
  int guideType = 0;
  std::optional<MinePlunderedRecord> minePlundered;
  std::optional<CorpsBattleReminder> ava;
};

struct FunctionsUnlockedPush {
  static constexpr auto kMessage = "Protocol21189";
  std::vector<int> funcIds;  // of FUNC_UNLOCK_TYPE
};

struct MarqueePush {
  static constexpr auto kMessage = "Protocol22970";
  std::int64_t broadId = 0;  // row of ct_broadcast
  std::vector<PlayerText> param;
};

struct CorpsItemPush {
  static constexpr auto kMessage = "Protocol23360";
  Ref<CorpsItemRecord> corpsItems;  // a single one
};

struct ItemsPush {
  static constexpr auto kMessage = "Protocol23361";
  std::vector<Ref<ItemRecord>> items;
};
