/*
 * Keeps the chief's equipment, the player's own and that of another player, and derives buffs, set
 * levels and upgrade hints from it. Incoming records get their config row before they are stored,
 * and a change to an own piece drops the cached buff sum and posts an event. GetChiefEquipAddAttr
 * rebuilds that sum on demand from pieces, gems and sets. Upgrades of pieces and gems share one
 * request path, which books the materials, stores the piece from the reply and then calls back.
 */
#include "game/equip/data_chief_equip.h"

#include <algorithm>
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/equip/chief_equip_messages.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "host/config_table.h"
#include "host/net/network.h"

ChiefEquipData gChiefEquipData;

namespace {

// The highest quality counted for sets. A piece above it counts as this one.
constexpr int kQualities = 6;

Ref<ConfigRow> GetPieceCfg(int pos, std::int64_t level) { return TD.getTable("ct_chief_equip").row(pos, level); }

// ---- Buffs ----

// "buff,type|buff,type" and the values "5|7.5" beside them.
std::vector<double> ReadBuffValues(const std::string& text) {
  std::vector<double> values;
  // A value that can't be read becomes 0 instead of being dropped, so the later values stay beside
  // their buffs.
  for (const std::string& value : split(text, "|")) values.push_back(ToNumber(value).value_or(0));
  return values;
}

// Adds the buffs of a row to the sum by buff ID. A new ID starts at 0, so 5 and then 2.5 for the
// same buff give 7.5.
void AddBuffs(std::map<int, ChiefBuffEntry>& sum, const Ref<ConfigRow>& row) {
  for (const ChiefBuffEntry& buff : ListChiefBuffs(row)) {
    // The first one determines the type of the sum.
    sum.try_emplace(buff.buffId, ChiefBuffEntry{buff.buffId, buff.buffType, 0}).first->second.buffValue +=
        buff.buffValue;
  }
}

std::map<int, ChiefBuffEntry> SumBuffs() {
  std::map<int, ChiefBuffEntry> sum;
  for (int pos = 1; pos <= kChiefPieces; ++pos) {
    const Ref<ChiefEquipRecord> piece = GetChiefEquipDataByPos(pos);
    // A piece that isn't built has the config row of level 1, so without this check it would add
    // buffs already.
    if (!piece || piece->lv <= 0) continue;
    AddBuffs(sum, piece->chiefEquipCfg);
    for (int slot = 1; slot <= kChiefGems; ++slot) {
      const int level = GetChiefGemLevel(*piece, slot);
      if (level > 0) AddBuffs(sum, GetChiefGemCfg(*piece, level));
    }
  }
  // Sets of 3 and of 6 count separately, and each quality reached adds its own row. With the set
  // of 3 at level 2, the rows for 1 and 2 are both added.
  for (const int num : {3, 6}) {
    const int level = GetChiefEquipResonanceInfo(num, true).level;
    for (int reached = 1; reached <= level; ++reached) {
      AddBuffs(sum, TD.getTable("ct_chief_equip_resonance").row(reached, num));
    }
  }
  return sum;
}

// ---- Requests ----

template <class Request>
void RequestUpgrade(const Request& request, const std::vector<ItemCost>& materials, std::function<void()> callback) {
  // `materials` is captured by value, as the answer comes after the caller has returned.
  SendRequest(request, [materials, callback = std::move(callback)](const ChiefUpgradeReply* reply) {
    // Paid before the piece is stored, because storing it posts the event, and the listeners
    // should find the bag already reduced.
    Pay({.items = materials});
    if (reply) UpdateOneChiefEquipData(reply->equip);
    if (callback) callback();
  });
}

}  // namespace

void ClearChiefEquipData() { gChiefEquipData = {}; }

// ---- The pieces ----

Ref<ChiefEquipRecord> GetChiefEquipDataByPos(int pos) { return FindRecord(gChiefEquipData.chiefEquipsCache, pos); }

Ref<ChiefEquipRecord> ExtendChiefEquipData(const Ref<ChiefEquipRecord>& chiefEquip) {
  chiefEquip->lv = BoundLevel(chiefEquip->lv);
  // Level 0 looks up level 1, so a piece that isn't built still has a row to show. The level is
  // bounded first, since the lookup uses it.
  chiefEquip->chiefEquipCfg = GetPieceCfg(chiefEquip->pos, std::max(chiefEquip->lv, 1));
  return chiefEquip;
}

void UpdateChiefEquips(const std::vector<Ref<ChiefEquipRecord>>& chiefEquips) {
  gChiefEquipData.chiefEquips.clear();
  gChiefEquipData.chiefEquipsCache.clear();
  // Needed here too: with an empty list no single update runs below, and the old sum would remain.
  gChiefEquipData.addAttr.reset();
  // The single updates stay silent, so that one event follows when all pieces are in place.
  for (const auto& chiefEquip : chiefEquips) UpdateOneChiefEquipData(chiefEquip, true);
  PostEvent(EVENT_TYPE::e_event_type_update_one_chief_equip_data);
}

Ref<ChiefEquipRecord> UpdateOneChiefEquipData(Ref<ChiefEquipRecord> chiefEquip, bool notPushEvent) {
  if (!chiefEquip) return {};
  StoreRecord(gChiefEquipData.chiefEquips, gChiefEquipData.chiefEquipsCache, &ChiefEquipRecord::pos,
              ExtendChiefEquipData(chiefEquip));
  // Dropped before the event, so that listeners asking for the sum don't get the old one.
  gChiefEquipData.addAttr.reset();
  if (!notPushEvent) PostEvent(EVENT_TYPE::e_event_type_update_one_chief_equip_data);
  return chiefEquip;
}

// Replaces the other player's pieces without an event. The cached sum stays, as it covers only the
// player's own.
void UpdateOtherChiefEquips(const std::vector<Ref<ChiefEquipRecord>>& chiefEquips) {
  gChiefEquipData.otherchiefEquipsMap.clear();
  for (const auto& chiefEquip : chiefEquips) {
    if (chiefEquip) gChiefEquipData.otherchiefEquipsMap[chiefEquip->pos] = ExtendChiefEquipData(chiefEquip);
  }
}

// ---- Gems ----

int GetChiefGemLevel(const ChiefEquipRecord& chiefEquip, int gemSlot) {
  const auto& gems = chiefEquip.gems;
  // Slots count from 1, so slot 2 reads gems[1]. If the list has just one entry, slot 2 gives 0.
  return gemSlot >= 1 && gemSlot <= static_cast<int>(gems.size()) ? gems[gemSlot - 1].lv : 0;
}

Ref<ConfigRow> GetChiefGemCfg(const ChiefEquipRecord& chiefEquip, std::int64_t level) {
  // The kind of gem comes from the row of the piece, so without that row there is nothing to look
  // up.
  if (!chiefEquip.chiefEquipCfg) return {};
  return TD.getTable("ct_chief_gems").row(chiefEquip.chiefEquipCfg->intValue("gem_type"), level);
}

// ---- What they add ----

std::vector<ChiefBuffEntry> ListChiefBuffs(const Ref<ConfigRow>& row) {
  std::vector<ChiefBuffEntry> buffs;
  if (!row) return buffs;
  const auto& kinds = row->Parsed("buff_type", SplitItemRewards);
  const auto& values = row->Parsed("buff_para", ReadBuffValues);
  // Pairs kinds and values by index up to the shorter list. A kind without an ID is skipped with
  // its value, and one without a type gets type 0, an amount.
  for (std::size_t i = 0; i < std::min(kinds.size(), values.size()); ++i) {
    if (!kinds[i].id) continue;
    buffs.push_back({static_cast<int>(*kinds[i].id), static_cast<int>(kinds[i].count.value_or(0)), values[i]});
  }
  return buffs;
}

ChiefResonance GetChiefEquipResonanceInfo(int num, bool isSelf) {
  ChiefResonance resonance;
  for (const auto& [pos, piece] : isSelf ? gChiefEquipData.chiefEquipsCache : gChiefEquipData.otherchiefEquipsMap) {
    if (pos < 1 || pos > kChiefPieces || piece->lv <= 0 || !piece->chiefEquipCfg) continue;
    const int quality = std::min(piece->chiefEquipCfg->int32Value("quality"), kQualities);
    // A piece counts for its own quality and for each lower one. Qualities 3, 3 and 2 give the
    // counts 3, 3 and 2 for the qualities 1, 2 and 3, so a set of 3 reaches level 2.
    for (int reached = 1; reached <= quality; ++reached) ++resonance.counts[reached];
  }
  for (const auto& [quality, count] : resonance.counts) {
    // The map runs through the qualities in ascending order, so the last match is the highest
    // quality reached.
    if (count >= num) resonance.level = quality;
  }
  return resonance;
}

const std::map<int, ChiefBuffEntry>& GetChiefEquipAddAttr() {
  // SumBuffs reads the pieces and never this cache, so it can run while the cache is empty.
  if (!gChiefEquipData.addAttr) gChiefEquipData.addAttr = SumBuffs();
  return *gChiefEquipData.addAttr;
}

// ---- What the bag can pay ----

bool CanPayChiefUpgrade(const Ref<ConfigRow>& nextRow) {
  return nextRow && IsEnoughItems(nextRow->Parsed("cost_item", SplitItemRewards));
}

bool IsShowChiefGemRedPointByIdx(int pos, int gemSlot) {
  const Ref<ChiefEquipRecord> piece = GetChiefEquipDataByPos(pos);
  // Gems need a built piece, whatever the bag holds.
  if (!piece || piece->lv <= 0 || gemSlot < 1 || gemSlot > kChiefGems) return false;
  // Widened before adding 1, so that the sum can't overflow an int. Above the highest level there
  // is no row, which gives false.
  return CanPayChiefUpgrade(GetChiefGemCfg(*piece, std::int64_t{GetChiefGemLevel(*piece, gemSlot)} + 1));
}

bool IsShowChiefEquipRedPointByIdx(int pos, bool isContainEquip, bool isContainGem) {
  const Ref<ChiefEquipRecord> piece = GetChiefEquipDataByPos(pos);
  // For a piece at level 0 the next row is that of level 1, so this also covers building it.
  // Without a record the piece itself gives no hint.
  if (isContainEquip && piece && CanPayChiefUpgrade(GetPieceCfg(pos, std::int64_t{piece->lv} + 1))) return true;
  // The flag is part of the loop condition, so no gem is checked when only the piece is asked for.
  for (int slot = 1; isContainGem && slot <= kChiefGems; ++slot) {
    if (IsShowChiefGemRedPointByIdx(pos, slot)) return true;
  }
  return false;
}

bool IsShowChiefRedPointByPage(int page) {
  for (int pos = 1; pos <= kChiefPieces; ++pos) {
    // The page selects one of the two checks. With a page other than 1 or 2 both flags are false,
    // and so is the result.
    if (IsShowChiefEquipRedPointByIdx(pos, page == 1, page == 2)) return true;
  }
  return false;
}

bool IsShowChiefRedPoint() { return IsShowChiefRedPointByPage(1) || IsShowChiefRedPointByPage(2); }

// ---- Requests ----

void RequestChiefEquipUpgrade(int pos, const std::vector<ItemCost>& materials, std::function<void()> callback) {
  RequestUpgrade(ChiefEquipUpgradeRequest{pos}, materials, std::move(callback));
}

void RequestChiefGemUpgrade(int pos, int gemSlot, const std::vector<ItemCost>& materials,
                            std::function<void()> callback) {
  RequestUpgrade(ChiefGemUpgradeRequest{pos, gemSlot}, materials, std::move(callback));
}
