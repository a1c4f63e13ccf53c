/*
 * Holds the player's equipment in the global gEquipData and works out total gear, quality and
 * score for a record before it is stored. The list and the ID map hold the same records, so both
 * are changed together on each update and removal. Remake offers go through the same computation
 * but stay in maps of their own until they are dropped. When a worn piece is stored or removed,
 * the hero data is refreshed too, because the heroes' values build on it.
 */
#include "game/equip/data_equip.h"

#include <algorithm>
#include <cmath>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "host/config_table.h"

EquipData gEquipData;

namespace {

constexpr int kQualityBands = 4;  // in ct_hero_equipment_config

// "lowest total gear,highest total gear,quality|..."
std::map<int, EquipGearRange> ReadQualityBands() {
  // A band "5,8,2" becomes bands[2] = {5, 8}. Text that isn't a number counts as 0, and a later
  // band of the same quality replaces the earlier one.
  std::map<int, EquipGearRange> bands;
  const Ref<ConfigRow> row = TD.getTable("ct_hero_equipment_config").row(kQualityBands);
  for (const std::string& band : split(row ? row->strValue("para") : "", "|")) {
    const std::vector<std::string> parts = split(band, ",");
    const auto number = [&](std::size_t i) { return static_cast<int>(ToWholeNumber(parts[i]).value_or(0)); };
    // The size is tested first because number() reads parts without a check of its own.
    if (parts.size() >= 3) bands[number(2)] = {number(0), number(1)};
  }
  return bands;
}

}  // namespace

void ClearEquipData() { gEquipData = {}; }

// ---- The pieces ----

Ref<HeroEquipRecord> GetEquipDataById(std::int64_t equipId) { return FindRecord(gEquipData.equipsCache, equipId); }

Ref<ConfigRow> GetEquipAddition(const HeroEquipRecord& equip, int position) {
  // Positions count from 1, so position 3 reads addition[2]. A piece with fewer additions must
  // stop here, before the index is used.
  if (position < 1 || position > std::ssize(equip.addition)) return {};
  return TD.getTable("ct_hero_equipment_addition").row(equip.addition[position - 1]);
}

Ref<ConfigRow> GetEquipGearCfg(int gearId) { return TD.getTable("ct_hero_equipment_gear_addition").row(gearId); }

// Adds up both gears, so a piece with gear 7 in both values counts row 7 twice. A gear without a
// row adds nothing.
EquipTotalGear GetEquipTotalGear(const HeroEquipRecord& equip) {
  EquipTotalGear total;
  const ConfigTable& gears = TD.getTable("ct_hero_equipment_gear_addition");
  for (const int gear : {equip.hpGear, equip.atkGear}) {
    const Ref<ConfigRow> row = gears.row(gear);
    if (!row) continue;
    total.totalGear += row->int32Value("gear");
    total.score += row->intValue("score");
  }
  return total;
}

int GetEquipQuality(int totalGear) {
  // Read again after ClearEquipData, which empties the bands along with everything else.
  if (gEquipData.qualityGearArray.empty()) gEquipData.qualityGearArray = ReadQualityBands();
  // Both ends belong to a band. The map runs from the lowest quality up, so where bands overlap
  // the lower quality wins; gear outside them all falls through to 1.
  for (const auto& [quality, range] : gEquipData.qualityGearArray) {
    if (range.minGear <= totalGear && totalGear <= range.maxGear) return quality;
  }
  return 1;
}

// Changes the record it is given, which must not be empty. The level is brought within its bounds
// first, then the computed fields are filled.
Ref<HeroEquipRecord> ExtendEquipData(const Ref<HeroEquipRecord>& equip) {
  equip->lvl = BoundLevel(equip->lvl);
  const EquipTotalGear total = GetEquipTotalGear(*equip);
  const Ref<ConfigRow> kind = TD.getTable("ct_hero_equipment").row(equip->cfgId);
  // Gear scores of 100 and 150 with a score_param of 1.5 give 375; additions of 20.4 and 10.3
  // raise that to 405.7, stored as 405. Rounding down waits until the end so that fractions can
  // add up.
  double score = static_cast<double>(total.score) * (kind ? kind->doubleValue("score_param") : 0);
  for (int position = 1; position <= kEquipAdditions; ++position) {
    const Ref<ConfigRow> addition = GetEquipAddition(*equip, position);
    if (addition) score += addition->doubleValue("score");
  }
  equip->totalGear = total.totalGear;
  equip->quality = GetEquipQuality(total.totalGear);
  equip->score = static_cast<std::int64_t>(std::floor(score));
  return equip;
}

void UpdatePlayerEquips(const std::vector<Ref<HeroEquipRecord>>& equips) {
  gEquipData.equips.clear();
  gEquipData.equipsCache.clear();
  for (const auto& equip : equips) {
    if (!equip) continue;
    // Most come in the order of their IDs, so each one is looked up right after the previous one.
    auto& cache = gEquipData.equipsCache;
    // Gives the entry already there or a new empty one, so an empty reference means that this ID
    // is new.
    Ref<HeroEquipRecord>& held = cache.try_emplace(cache.end(), equip->id)->second;
    if (held) {  // sent twice: the last one counts
      // Has to happen before held is overwritten below, since the old record is what the list is
      // searched for. The new one takes over its place in the list.
      std::ranges::replace(gEquipData.equips, held, equip);
    } else {
      gEquipData.equips.push_back(equip);
    }
    held = ExtendEquipData(equip);
  }
  PostEvent(EVENT_TYPE::e_event_type_update_one_equip_data);
}

Ref<HeroEquipRecord> UpdateOneEquipData(Ref<HeroEquipRecord> equip, bool notPushEvent) {
  if (!equip) return {};
  StoreRecord(gEquipData.equips, gEquipData.equipsCache, &HeroEquipRecord::id, ExtendEquipData(equip));
  // Comes after storing and before the event, so listeners find the hero values already refreshed.
  if (equip->heroId > 0) UpdateGarrisonHeroListData();  // his values depend on it
  if (!notPushEvent) PostEvent(EVENT_TYPE::e_event_type_update_one_equip_data);
  return equip;
}

void DeleteOneEquip(std::int64_t equipId) {
  // This reference is still read at the end, when the record has already left both containers.
  const Ref<HeroEquipRecord> equip = GetEquipDataById(equipId);
  if (!equip) return;
  if (const auto hero = equip->heroId > 0 ? GetHeroDataByHeroId(equip->heroId) : Ref<HeroRecord>()) {
    // The slot is found by the piece it holds. It stays in the map with 0, which stands for an
    // empty slot.
    const auto worn = std::ranges::find_if(hero->equips, [&](const auto& slot) { return slot.second == equipId; });
    if (worn != hero->equips.end()) worn->second = 0;
  }
  DropRecord(gEquipData.equips, gEquipData.equipsCache, &HeroEquipRecord::id, equipId);
  if (equip->heroId > 0) UpdateGarrisonHeroListData();
}

// ---- What remaking offers ----

void UpdateEquipRemakeRecord(const std::unordered_map<std::int64_t, Ref<HeroEquipRecord>>& results) {
  // Adds to the offers already held or replaces them by ID; offers that the results don't mention
  // stay.
  for (const auto& [id, result] : results) {
    if (result) gEquipData.equipsRemakeMap[id] = ExtendEquipData(result);
  }
}

void DeleteEquipRemakeRecord(std::int64_t equipId) {
  gEquipData.equipsRemakeMap.erase(equipId);
  gEquipData.equipsRemakeCountMap.erase(equipId);
}

Ref<HeroEquipRecord> GetEquipRemakeRecord(std::int64_t equipId) {
  return FindRecord(gEquipData.equipsRemakeMap, equipId);
}

// Keeps "no count known" apart from a known count of 0.
std::optional<int> GetEquipRemakeCount(std::int64_t equipId) {
  const auto found = gEquipData.equipsRemakeCountMap.find(equipId);
  return found == gEquipData.equipsRemakeCountMap.end() ? std::nullopt : std::optional<int>(found->second);
}
