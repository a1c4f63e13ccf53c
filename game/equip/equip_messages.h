// The messages of hero equipment (game/equip/data_equip.h).
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <unordered_map>

#include "game/equip/data_equip.h"
#include "game/items/award.h"
#include "host/net/deed.h"
#include "host/net/records.h"

// A request names its message in kMessage and the type of its answer in Reply, and its fields are
// what is sent. Once() describes the action behind it as one or more deeds, each a label with the
// IDs that tell it apart. Requests that build an equal deed stand for the same action, whatever
// their other fields hold, so labels and IDs have to agree wherever two requests must not overlap.
// Pushes have a kMessage but no Reply, since nobody asked for them.
struct EquipInfoReply {
  std::unordered_map<std::int64_t, Ref<HeroEquipRecord>> refresh;  // what remaking offers, by equipment ID
  std::unordered_map<std::int64_t, int> refreshGoodCount;          // likewise
  std::map<int, EquipUpgradeSlotRecord> upgrade;                   // by slot
  int capacity = 0;
};
struct EquipInfoRequest {
  static constexpr auto kMessage = "Protocol3446";
  using Reply = EquipInfoReply;
};

struct EquipReply {
  Ref<HeroEquipRecord> equip;
};
struct EquipMakeRequest {
  static constexpr auto kMessage = "Protocol3440";
  using Reply = EquipReply;
  std::int64_t cfgId = 0;
  bool useDiamond = false;

  // useDiamond is left out: making the same cfgId with and without diamonds is one deed.
  host::Deed Once() const { return host::Deed("make equipment", cfgId); }
};

struct EquipRemakeReply {
  Ref<HeroEquipRecord> equip;
  int goodCount = 0;
};
struct EquipRemakeRequest {
  static constexpr auto kMessage = "Protocol3441";
  using Reply = EquipRemakeReply;
  std::int64_t equipId = 0;
  bool combo = false;       // one after the other
  bool useDiamond = false;  // buys what is missing

  // Neither combo nor useDiamond tells two remakes of a piece apart.
  host::Deed Once() const { return host::Deed("remake equipment", equipId); }
};
struct EquipRemakeSaveRequest {
  static constexpr auto kMessage = "Protocol3447";
  using Reply = EquipReply;
  std::int64_t equipId = 0;
  bool replace = false;

  // The same label and ID as in EquipRemakeRequest, so remaking a piece and settling the result
  // count as one deed. Change both labels together.
  host::Deed Once() const { return host::Deed("remake equipment", equipId); }
};

struct EquipDecomposeReply {
  Ref<Award> reward;
};
struct EquipDecomposeRequest {
  static constexpr auto kMessage = "Protocol3443";
  using Reply = EquipDecomposeReply;
  std::int64_t equipId = 0;

  host::Deed Once() const { return host::Deed("decompose equipment", equipId); }
};

struct EquipWearRequest {
  static constexpr auto kMessage = "Protocol3444";
  using Reply = EmptyReply;
  std::int64_t heroId = 0;
  EquipWearChange param;

  // One deed for each slot that changes: slots 1 and 3 of hero 7 give (7, 1) and (7, 3). An empty
  // param gives none. Which pieces are swapped plays no part.
  std::vector<host::Deed> Once() const {
    std::vector<host::Deed> deeds;
    for (const auto& [slot, change] : param) deeds.emplace_back("wear equipment", heroId, slot);
    return deeds;
  }
};

struct EquipShareRequest {
  static constexpr auto kMessage = "Protocol3445";
  using Reply = EmptyReply;
  std::int64_t equipId = 0;
  int type = 0;  // of the chat channel

  // The channel type belongs to the deed, so sharing one piece in two channels makes two different
  // deeds.
  host::Deed Once() const { return host::Deed("share equipment", equipId, type); }
};

// The slot may be absent from the answer; test it before reading.
struct EquipUpgradeReply {
  std::optional<EquipUpgradeSlotRecord> upgrade;
};
struct EquipUpgradeRequest {
  static constexpr auto kMessage = "Protocol3442";
  using Reply = EquipUpgradeReply;
  std::int64_t equipId = 0;
  int slot = 0;

  // Two deeds, as both the queue and the piece are taken. Piece 9 sent to slot 1 and then to slot
  // 2 differs in the first deed but matches in the second.
  std::vector<host::Deed> Once() const {
    return host::ListDeeds(host::Deed("equipment queue", slot), host::Deed("grow equipment", equipId));
  }
};
struct EquipSpeedUpRequest {
  static constexpr auto kMessage = "Protocol3448";
  using Reply = EquipUpgradeReply;
  std::int64_t equipId = 0;
  int slot = 0;
  std::map<std::int64_t, std::int64_t> useItems;  // by item

  // Equal to the queue deed of EquipUpgradeRequest and EquipStopRequest for this slot; the piece
  // isn't named.
  host::Deed Once() const { return host::Deed("equipment queue", slot); }
};
struct EquipStopRequest {
  static constexpr auto kMessage = "Protocol3449";
  using Reply = EmptyReply;
  std::int64_t equipId = 0;
  int slot = 0;

  host::Deed Once() const { return host::Deed("equipment queue", slot); }
};

struct EquipForgeRequest {
  static constexpr auto kMessage = "Protocol3450";
  using Reply = EquipReply;
  // Must stay the first field: the forge tab builds this request as EquipForgeRequest{id}.
  std::int64_t equipId = 0;

  host::Deed Once() const { return host::Deed("forge equipment", equipId); }
};
// Names no deed, like EquipInfoRequest.
struct EquipLockRequest {
  static constexpr auto kMessage = "Protocol3451";
  using Reply = EquipReply;
  std::int64_t equipId = 0;
  bool lock = false;
};

struct EquipBagReply {
  int num = 0;
};
struct EquipBagRequest {
  static constexpr auto kMessage = "Protocol3452";
  using Reply = EquipBagReply;
  int num = 0;

  // Without an ID, all requests for the bag are the same deed, whatever num is.
  host::Deed Once() const { return host::Deed("equipment bag"); }
};

// A piece in a queue has grown.
struct EquipGrownPush {
  static constexpr auto kMessage = "Protocol23401";
  Ref<HeroEquipRecord> equip;
  // May be empty; then only the piece is updated.
  std::optional<EquipUpgradeSlotRecord> upgrade;
};
