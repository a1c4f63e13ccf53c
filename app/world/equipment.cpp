// The workshop of the sample world: it makes, remakes, forges and dismantles equipment, and lets it grow.
#include "app/world/equipment.h"

#include <algorithm>
#include <map>

#include "app/world.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/common/stringutils.h"
#include "game/equip/chief_equip_messages.h"
#include "game/equip/equip_messages.h"
#include "game/player/player_pushes.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// IDs begin at 1, since lastId is raised before it is used, which leaves 0 for "no piece" and "no
// wearer". References to pieces stay valid while others are added, as a std::map doesn't move its
// elements.
struct Workshop {
  std::map<std::int64_t, HeroEquipRecord> pieces, offers;  // by equipment ID; offers are results of remaking
  std::map<std::int64_t, int> rolls;                       // how often a piece was remade
  std::map<int, EquipUpgradeSlotRecord> queues;
  std::vector<ChiefEquipRecord> chief;
  std::int64_t lastId = 0;
  int capacity = 200;
  unsigned dice = 1;
};
Workshop workshop;

Ref<ConfigRow> GetKind(std::int64_t cfgId) { return TD.getTable("ct_hero_equipment").row(cfgId); }
// A missing row gives a cost that can't be met, not an empty one, which would make the thing free.
std::vector<ItemCount> ReadCost(const Ref<ConfigRow>& row, const char* column) {
  return row ? SplitItemRewards(row->strValue(column)) : std::vector<ItemCount>{{-1, 1}};  // which nobody has
}

// The same game always rolls the same.
int Roll(int sides) {
  // A linear congruential generator; unsigned overflow wraps and is meant to. The low bits of such
  // a generator repeat quickly, so the upper ones are used. From dice 1 the first step gives
  // 1'103'527'590, whose upper bits are 16'838, and Roll(4) returns 2. sides must be at least 1.
  workshop.dice = workshop.dice * 1'103'515'245 + 12'345;
  return static_cast<int>((workshop.dice >> 16) % static_cast<unsigned>(sides));
}

// Brings 0 to 3 additions from the bag that the column names first. The same addition can be drawn
// twice. The kind must exist and its column must not be empty.
std::vector<std::int64_t> RollAdditions(const Ref<ConfigRow>& kind, const char* bagColumn) {
  const std::int64_t bag = SplitItemRewards(kind->strValue(bagColumn)).front().id.value_or(0);
  const auto& rows = TD.getTable("ct_hero_equipment_addition").rowsInt("addition_bag_id", bag);
  std::vector<std::int64_t> additions;
  for (int count = Roll(4); count > 0 && !rows.empty(); --count) {
    additions.push_back(rows[Roll(static_cast<int>(rows.size()))]->intValue("id"));
  }
  return additions;
}

// Low gears come up more often than high ones.
int RollGear() { return 1 + Roll(1 + Roll(kHighestGear)); }

// Both gears lie between 1 and kHighestGear: if the inner roll of RollGear is 3, the gear is
// picked from 1 to 4. cfgId must be set before, as the additions depend on the kind.
void RollValues(HeroEquipRecord& piece) {
  piece.hpGear = RollGear();
  piece.atkGear = RollGear();
  piece.addition = RollAdditions(GetKind(piece.cfgId), "init_addition");
  piece.addition.resize(std::min<std::size_t>(piece.addition.size(), 2));  // awakening may bring a third
}

// Replies carry copies, so that they keep their values when the workshop changes its own piece.
Ref<HeroEquipRecord> Copy(const HeroEquipRecord& piece) { return MakeRef<HeroEquipRecord>(piece); }

// The pointer leads into the workshop and holds until the piece is erased.
HeroEquipRecord* FindPiece(std::int64_t id) {
  const auto found = workshop.pieces.find(id);
  return found == workshop.pieces.end() ? nullptr : &found->second;
}

// Clears the hero's side alone. The piece keeps its heroId, so the caller must set a new one or
// erase the piece.
void TakeOff(const HeroEquipRecord& piece) {
  const auto hero = FindSampleHero(piece.heroId);
  if (!hero) return;
  for (auto& [slot, worn] : hero->equips) {
    if (worn == piece.id) worn = 0;
  }
}

HeroEquipRecord& MakePiece(std::int64_t cfgId) {
  HeroEquipRecord& piece = workshop.pieces[++workshop.lastId];
  piece.id = workshop.lastId;
  piece.cfgId = cfgId;
  RollValues(piece);
  return piece;
}

bool PayForPiece(const EquipMakeRequest& request) {
  const Ref<ConfigRow> kind = GetKind(request.cfgId);
  const std::vector<ItemCount> materials = ReadCost(kind, "materials");
  const ItemCount resource = ReadCost(kind, "res").front();
  // Some kinds cost materials and no resource; otherwise both are paid in one step, for which
  // diamonds may be allowed.
  if (!resource.id) return TakeSampleItems(materials);
  return TakeSampleCost(materials, *resource.id, static_cast<double>(resource.count.value_or(0)), request.useDiamond);
}

// Pays for remaking, and tells the client what this changes in the bag.
bool PayForRemake(const HeroEquipRecord& piece, bool useDiamond) {
  const ItemCount cost = ReadCost(GetKind(piece.cfgId), "refresh_materials").front();
  const std::int64_t id = cost.id.value_or(0), count = cost.count.value_or(0);
  // If 10 are needed and 7 are there, 3 are lacking and are bought with diamonds at the item's
  // price. The bag then gives 10 - 3 = 7 and is empty.
  const std::int64_t lacking = std::max<std::int64_t>(0, count - sampleItems[id]);
  if (lacking > 0) {
    const auto item = TD.getTable("ct_item").row(id);
    const auto price = static_cast<double>(item ? item->intValue("item_price") * lacking : 0);
    // An item without a price can't be bought, so the remake fails instead of being free. The
    // charge comes last, when nothing else can stop it.
    if (!useDiamond || price <= 0 || !ChargeSampleDiamonds(price)) return false;
  }
  sampleItems[id] -= count - lacking;
  server.Push(ItemsPush{{MakeRef(ItemRecord{id, sampleItems[id]})}});
  return true;
}

// ---- The queues ----

std::int64_t GetExpOfLevel(int level) {
  const auto row = TD.getTable("ct_hero_equipment_level").row(level);
  return row ? row->intValue("exp") : 0;
}

// Declared ahead because the two call each other: StartLevel sets a timer for Grow, which starts
// the next level.
void Grow(int slot, std::int64_t startTime);

// Restarts the current level of the piece in a queue, from the experience that it has.
void StartLevel(EquipUpgradeSlotRecord& queue) {
  const HeroEquipRecord& piece = workshop.pieces.at(queue.equipId);
  const EquipUpgradeSpeed speed = GetEquipUpgradeExpSpeedAndMaxLevel();
  // A piece at the highest level stays in its queue with a duration of 0 and no timer. The test
  // also keeps the division below from a speed of 0.
  const bool canGrow = piece.lvl < speed.maxLevel && speed.expSpeed > 0;
  const std::int64_t left = std::max<std::int64_t>(0, GetExpOfLevel(piece.lvl) - piece.exp);
  // The speed is experience a minute and the duration is in seconds, rounded up so that a level
  // doesn't end early: 100 experience at a speed of 70 takes 6'069 / 70 = 86 seconds.
  queue.timing = {host::clocks.serverTime, canGrow ? (left * 60 + speed.expSpeed - 1) / speed.expSpeed : 0};
  if (!canGrow) return;
  // The timer keeps copies of the slot and the start time, not the queue, which may hold something
  // else when it fires. Grow compares the start time to find out.
  server.After(static_cast<double>(queue.timing.duration), [slot = queue.slot, start = queue.timing.startTime] {
    Grow(slot, start);
  });
}

// Raises a piece as far as its experience allows.
void RaiseLevel(HeroEquipRecord& piece) {
  const int cap = GetEquipUpgradeExpSpeedAndMaxLevel().maxLevel;
  // A level without a row needs 0 and stops the loop. With 250 experience at level 3, and 100 and
  // 120 needed for levels 3 and 4, the piece reaches level 5 and keeps 30.
  while (piece.lvl < cap && GetExpOfLevel(piece.lvl) > 0 && piece.exp >= GetExpOfLevel(piece.lvl)) {
    // The level rises here too, but the amount taken off is that of the level just completed.
    piece.exp -= GetExpOfLevel(piece.lvl++);
  }
}

// The queue must hold an existing piece, or at() throws.
void Push(const EquipUpgradeSlotRecord& queue) {
  server.Push(EquipGrownPush{Copy(workshop.pieces.at(queue.equipId)), queue});
}

// The level that began at that time is complete.
void Grow(int slot, std::int64_t startTime) {
  EquipUpgradeSlotRecord& queue = workshop.queues[slot];
  HeroEquipRecord* piece = FindPiece(queue.equipId);
  // Timers are not cancelled. When the queue was emptied or restarted in the meantime, the start
  // time or the piece no longer fits and the old timer does nothing.
  if (!piece || queue.timing.startTime != startTime) return;
  // The level is complete by definition, so its experience is set and not worked out from the
  // time, which could differ by rounding. RaiseLevel then takes it off again.
  piece->exp = GetExpOfLevel(piece->lvl);
  RaiseLevel(*piece);
  StartLevel(queue);
  Push(queue);
  TellSamplePower();
}

// Credits the piece with the experience gathered so far.
void Gather(const EquipUpgradeSlotRecord& queue) {
  // The start time stays as it is, so the caller must restart or empty the queue afterwards, or
  // the same time would count twice.
  HeroEquipRecord* piece = FindPiece(queue.equipId);
  if (!piece) return;
  // Clock times are in milliseconds, durations in seconds. The limit keeps a late call from
  // crediting more than the level's time, and gives nothing to a piece that can't grow.
  const std::int64_t seconds =
      std::min((host::clocks.serverTime - queue.timing.startTime) / 1000, queue.timing.duration);
  piece->exp += seconds * GetEquipUpgradeExpSpeedAndMaxLevel().expSpeed / 60;
}

EquipUpgradeReply SpeedUp(const EquipSpeedUpRequest& request) {
  EquipUpgradeSlotRecord& queue = workshop.queues[request.slot];
  std::vector<ItemCount> cost;
  std::int64_t seconds = 0;
  for (const auto& [itemId, count] : request.useItems) {
    const auto item = TD.getTable("ct_item").row(itemId);
    if (!item || item->strValue("item_type") != "equip_speedup" || count <= 0) throw LocalServer::Refused();
    cost.push_back({itemId, count});
    seconds += item->intValue("item_para3") * count;
  }
  // The items are taken last, after the other checks, so a refused request costs nothing.
  if (queue.equipId != request.equipId || !FindPiece(queue.equipId) || !TakeSampleItems(cost))
    throw LocalServer::Refused();
  // Must come before StartLevel, which overwrites the start time that this reads. The new start
  // time also makes the pending timer void.
  Gather(queue);
  HeroEquipRecord& piece = workshop.pieces.at(queue.equipId);
  // The items' seconds become experience at the current speed: 600 seconds at 30 a minute are 300.
  // This may be enough for several levels.
  piece.exp += seconds * GetEquipUpgradeExpSpeedAndMaxLevel().expSpeed / 60;
  RaiseLevel(piece);
  StartLevel(queue);
  Push(queue);
  TellSamplePower();
  return {queue};
}

// ---- Forging ----

void Forge(HeroEquipRecord& piece) {
  std::vector<int> steps;
  const std::string weight = "gear_weight_" + std::to_string(ExtendEquipData(Copy(piece))->totalGear);
  for (const auto& row : TD.getTable("ct_hero_equipment_forge").m_rows) {
    // The weight decides whether a step is possible, not how likely it is: the steps collected are
    // drawn with equal chance.
    if (row->intValue(weight) > 0) steps.push_back(row->int32Value("gear_add"));
  }
  if (steps.empty()) return;
  const int added = steps[Roll(static_cast<int>(steps.size()))];
  piece.hpGear += added;
  piece.atkGear += added;
  piece.forge = true;
  const std::vector<std::int64_t> more = RollAdditions(GetKind(piece.cfgId), "forge_addition");
  piece.addition.insert(piece.addition.end(), more.begin(), more.end());
  // Additions from before come first and survive the cut: with two held and three rolled, the
  // first of the new ones is kept.
  piece.addition.resize(std::min<std::size_t>(piece.addition.size(), 3));
}

// ---- The chief ----

ChiefUpgradeReply Upgrade(int pos, int& level, const Ref<ConfigRow>& next) {
  // level refers to the number inside workshop.chief, so raising it changes the piece that is
  // copied into the reply. A missing next row means that the highest level is reached.
  if (!next || !TakeSampleItems(ReadCost(next, "cost_item"))) throw LocalServer::Refused();
  ++level;
  return {MakeRef<ChiefEquipRecord>(workshop.chief[pos - 1])};
}

const SampleWorldPart kEquipment([] {
  workshop = {};
  for (int pos = 1; pos <= 6; ++pos) {
    // The piece for pos lies at index pos - 1, which the upgrades rely on, as they do on its three
    // gems.
    workshop.chief.push_back(
        {.pos = pos, .lv = !isSamplePlayerNew && pos <= 3 ? 2 : 0, .gems = std::vector<ChiefGemRecord>(3)});
  }
  if (!isSamplePlayerNew) {
    // With this loop and the piece after it, the IDs are 1 to 4. The rolls are the same at each
    // setup, because the reset put dice back to 1.
    for (const std::int64_t kind : {1001, 1002, 1003}) MakePiece(kind);
    HeroEquipRecord& old = MakePiece(1006);  // good enough to be forged
    old.lvl = 20;
    old.hpGear = old.atkGear = 11;
  }

  server.On<EquipInfoRequest>([](const EquipInfoRequest&) {
    EquipInfoReply reply{.upgrade = workshop.queues, .capacity = workshop.capacity};
    for (const auto& [id, offer] : workshop.offers) reply.refresh[id] = Copy(offer);
    reply.refreshGoodCount.insert(workshop.rolls.begin(), workshop.rolls.end());
    return reply;
  });
  server.On<EquipMakeRequest>([](const EquipMakeRequest& request) {
    if (!PayForPiece(request)) throw LocalServer::Refused();
    return EquipReply{Copy(MakePiece(request.cfgId))};
  });
  server.On<EquipRemakeRequest>([](const EquipRemakeRequest& request) {
    const HeroEquipRecord* piece = FindPiece(request.equipId);
    if (!piece || !PayForRemake(*piece, request.useDiamond)) throw LocalServer::Refused();
    // The offer starts as a copy, so it keeps the ID and kind, and replaces an earlier offer for
    // the piece.
    HeroEquipRecord& offer = workshop.offers[piece->id] = *piece;
    RollValues(offer);
    return EquipRemakeReply{Copy(offer), ++workshop.rolls[piece->id]};
  });
  server.On<EquipRemakeSaveRequest>([](const EquipRemakeSaveRequest& request) {
    HeroEquipRecord* piece = FindPiece(request.equipId);
    const auto offer = workshop.offers.find(request.equipId);
    if (!piece || offer == workshop.offers.end()) return EquipReply{};
    // Just the rolled values are taken over. The piece may have gained levels or changed its
    // wearer since the offer was made, and a full copy would undo that.
    if (request.replace) {
      piece->hpGear = offer->second.hpGear;
      piece->atkGear = offer->second.atkGear;
      piece->addition = offer->second.addition;
    }
    // Declining ends the offer as well, and the next remake counts from 1 again.
    workshop.offers.erase(offer);
    workshop.rolls.erase(request.equipId);
    TellSamplePower();
    return EquipReply{Copy(*piece)};
  });
  server.On<EquipDecomposeRequest>([](const EquipDecomposeRequest& request) {
    const HeroEquipRecord* piece = FindPiece(request.equipId);
    if (!piece || piece->lock) throw LocalServer::Refused();
    // The reward and TakeOff both read the piece, so they must come before it is erased.
    const auto reward = GiveSampleRewards(ReadCost(GetKind(piece->cfgId), "decompose_materials"));
    TakeOff(*piece);
    workshop.pieces.erase(request.equipId);
    // A queue must not keep the ID of a piece that is gone. Its pending timer then finds no piece
    // and does nothing.
    for (auto& [slot, queue] : workshop.queues) {
      if (queue.equipId != request.equipId) continue;
      queue = {.slot = slot};
      server.Push(EquipGrownPush{.upgrade = queue});
    }
    return EquipDecomposeReply{reward};
  });
  server.On<EquipWearRequest>([](const EquipWearRequest& request) {
    TellSamplePower();
    // Former pieces are freed in a loop of their own. If one request moved a piece from slot 1 to
    // slot 2, a single loop could clear its new wearer again.
    for (const auto& [slot, change] : request.param) {
      if (HeroEquipRecord* before = FindPiece(change.prevId)) before->heroId = 0;
    }
    const auto wearer = FindSampleHero(request.heroId);
    for (const auto& [slot, change] : request.param) {
      if (HeroEquipRecord* piece = FindPiece(change.equipId)) {
        // Runs while heroId still names the former wearer, and before the new slot is filled,
        // which it could otherwise empty.
        TakeOff(*piece);
        piece->heroId = request.heroId;
      }
      if (wearer) wearer->equips[slot] = change.equipId;
    }
  });
  server.On<EquipUpgradeRequest>([](const EquipUpgradeRequest& request) {
    if (!FindPiece(request.equipId) || request.slot < 1 || request.slot > 3) return EquipUpgradeReply{};
    EquipUpgradeSlotRecord& queue = workshop.queues[request.slot] = {request.slot, request.equipId, {}};
    StartLevel(queue);
    return EquipUpgradeReply{queue};
  });
  server.On<EquipSpeedUpRequest>(SpeedUp);
  server.On<EquipStopRequest>([](const EquipStopRequest& request) {
    EquipUpgradeSlotRecord& queue = workshop.queues[request.slot];
    // The time must be credited before the queue is emptied, as the start time is lost then.
    Gather(queue);
    if (const HeroEquipRecord* piece = FindPiece(queue.equipId)) server.Push(EquipGrownPush{Copy(*piece), {}});
    queue = {.slot = request.slot};
  });
  server.On<EquipForgeRequest>([](const EquipForgeRequest& request) {
    TellSamplePower();
    HeroEquipRecord* piece = FindPiece(request.equipId);
    const auto cost = ReadCost(TD.getTable("ct_hero_equipment_config").row(kForgeCost), "para");
    // A piece can be forged once, and the cost is taken after the other checks.
    if (!piece || piece->forge || !TakeSampleItems(cost)) throw LocalServer::Refused();
    Forge(*piece);
    return EquipReply{Copy(*piece)};
  });
  server.On<EquipLockRequest>([](const EquipLockRequest& request) {
    HeroEquipRecord* piece = FindPiece(request.equipId);
    if (!piece) return EquipReply{};
    piece->lock = request.lock;
    return EquipReply{Copy(*piece)};
  });
  server.On<EquipBagRequest>([](const EquipBagRequest& request) {
    // A negative number counts as 0, so the bag can't shrink.
    return EquipBagReply{workshop.capacity += std::max(0, request.num)};
  });

  server.On<ChiefEquipUpgradeRequest>([](const ChiefEquipUpgradeRequest& request) {
    if (request.pos < 1 || request.pos > 6) throw LocalServer::Refused();
    int& level = workshop.chief[request.pos - 1].lv;
    return Upgrade(request.pos, level, TD.getTable("ct_chief_equip").row(request.pos, level + 1));
  });
  server.On<ChiefGemUpgradeRequest>([](const ChiefGemUpgradeRequest& request) {
    if (request.equipPos < 1 || request.equipPos > 6 || request.gemType < 1 || request.gemType > 3) {
      throw LocalServer::Refused();
    }
    ChiefEquipRecord& piece = workshop.chief[request.equipPos - 1];
    // A piece at level 0 takes its kind of gem from the row of level 1, so gems can be raised
    // before the piece is.
    const auto row = TD.getTable("ct_chief_equip").row(piece.pos, std::max(piece.lv, 1));
    int& level = piece.gems[request.gemType - 1].lv;
    return Upgrade(piece.pos, level, TD.getTable("ct_chief_gems").row(row ? row->intValue("gem_type") : 0, level + 1));
  });
});

}  // namespace

// The counterpart of TakeOff: it clears the pieces' side and leaves the hero's slots alone.
void FreeSampleEquips(std::int64_t heroId) {
  for (auto& [id, piece] : workshop.pieces) {
    if (piece.heroId == heroId) piece.heroId = 0;
  }
}

std::vector<Ref<HeroEquipRecord>> ListSampleEquips() {
  std::vector<Ref<HeroEquipRecord>> equips;
  for (const auto& [id, piece] : workshop.pieces) equips.push_back(Copy(piece));
  return equips;
}

std::vector<Ref<ChiefEquipRecord>> ListSampleChiefEquips() {
  std::vector<Ref<ChiefEquipRecord>> equips;
  for (const ChiefEquipRecord& piece : workshop.chief) equips.push_back(MakeRef<ChiefEquipRecord>(piece));
  return equips;
}
