// The requests about elite armies (game/elite_army/data_elite_army.h).
#pragma once

#include <cstdint>

#include "game/elite_army/data_elite_army.h"
#include "host/net/deed.h"
#include "host/net/records.h"

struct EliteLoginPush {
  static constexpr auto kMessage = "Protocol11101";
  Ref<EliteArmysRecord> elites;
  EliteArmyGarrison eliteGarrison;
};

// RequestEliteArmyGarrison fills this by position, so the fields must stay in the order of
// building, garrison type and elite army.
struct EliteGarrisonRequest {
  static constexpr auto kMessage = "Protocol1223";
  using Reply = EmptyReply;
  std::int64_t bid = 0;
  int type = 0;
  std::int64_t eliteId = 0;
};

struct EliteUpgradeReply {
  Ref<EliteTroopRecord> elite;
};
struct EliteUpgradeRequest {
  static constexpr auto kMessage = "Protocol1221";
  using Reply = EliteUpgradeReply;
  std::int64_t eliteId = 0;
  int useDiamondForRes = 0;

  // Names the elite army alone, so requests with and without useDiamondForRes give the same deed.
  host::Deed Once() const { return host::Deed("elite army level", eliteId); }
};

struct EliteEquipUpgradeReply {
  Ref<EliteEquipRecord> equipment;
};
struct EliteEquipUpgradeRequest {
  static constexpr auto kMessage = "Protocol1222";
  using Reply = EliteEquipUpgradeReply;
  int pos = 0;

  host::Deed Once() const { return host::Deed("elite equipment", pos); }
};

// Fitting, upgrading and research share this reply, but research reads only the component.
struct EliteComponentReply {
  Ref<EliteComponentRecord> component;
  ItemCounts updateItems;  // how many of these the player has now
};
// ChangeComponent builds this and the upgrade request as Request{pos}, so pos has to stay the
// first field in both.
struct EliteComponentWearRequest {
  static constexpr auto kMessage = "Protocol1228";
  using Reply = EliteComponentReply;
  int pos = 0;
};
struct EliteComponentUpgradeRequest {
  static constexpr auto kMessage = "Protocol1224";
  using Reply = EliteComponentReply;
  int pos = 0;
};
struct EliteComponentResearchRequest {
  static constexpr auto kMessage = "Protocol1227";
  using Reply = EliteComponentReply;
  int pos = 0;
  ItemCounts costItems;
};

// These counts are differences to pay and to add, whereas updateItems in EliteComponentReply holds
// new totals.
struct EliteComposeReply {
  ItemCounts costItems, gainedItems;
};
struct EliteComposeRequest {
  static constexpr auto kMessage = "Protocol1226";
  using Reply = EliteComposeReply;
  int pos = 0;
};
