// The upgrade queues: rules based on the server's data. Nothing is stored here.
#include <algorithm>
#include <cmath>

#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/network.h"

namespace {

constexpr std::int64_t kCommanderCenter = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Commander_Center;

// A slot counts as idle when it is open and has either no record yet or one with equipId 0.
bool IsIdle(int slot) {
  const auto info = GetEquipUpgradeInfoByIdx(slot);
  return GetEquipUpgradeSlotIsUnlock(slot).isUnlock && (!info || info->equipId == 0);
}

}  // namespace

// ---- The slots ----

std::optional<EquipUpgradeSlotRecord> GetEquipUpgradeInfoByIdx(int slot) {
  // Hands out a copy. Changes to it reach the queues only through UpdateOneEquipUpgradeData.
  const auto found = gEquipData.equipsUpgradeMap.find(slot);
  return found == gEquipData.equipsUpgradeMap.end() ? std::nullopt : std::optional(found->second);
}

void UpdateOneEquipUpgradeData(const EquipUpgradeSlotRecord& slot, bool notPushEvent) {
  gEquipData.equipsUpgradeMap[slot.slot] = slot;
  if (!notPushEvent) PostEvent(EVENT_TYPE::e_event_type_equip_upgrade_change);
}

// Slot 1 is open from the start, slot 2 needs the building level or the VIP function, and slot 3
// needs both. With level 10 needed, a level of 8 and an open VIP function, slot 2 is open and slot
// 3 names the building. At level 12 without the VIP function, slot 2 is open and slot 3 names the
// VIP level.
EquipSlotState GetEquipUpgradeSlotIsUnlock(int slot) {
  constexpr int kNeededLevel = 6;  // in ct_hero_equipment_config
  if (slot == 1) return {true, ""};
  if (slot != 2 && slot != 3) return {};
  const Ref<ConfigRow> row = TD.getTable("ct_hero_equipment_config").row(kNeededLevel);
  // Without the row the needed level is 0, which any building level meets.
  const auto needed = row ? row->intValue("para") : 0;
  const int level = DataBuilding.getFirstBuildingLevel(kCommanderCenter);
  const VipFunction vip = GetVipFuncIsopen(ENUM_BUFFER_TYPE::BUFFER_TYPE_EQUIP_UPGRADE_SLOT_UNLOCK, false, true);
  const bool isGrown = level >= needed;
  if (slot == 2 ? isGrown || vip.isOpen : isGrown && vip.isOpen) return {true, ""};
  // Comes before the building text, so if both conditions fail for slot 3, the VIP level is the
  // one shown.
  if (slot == 3 && !vip.isOpen) return {false, tr("loc_hero_equipment_queue_unlock_3", {vip.needLevel})};
  // Only the name is taken from this row. The level is raised to at least 1 so that there is a row
  // to look for before the building stands.
  const auto building = GetEntityDataModel(kCommanderCenter, DataPlayer.GetNationType(), std::max(level, 1));
  return {false, tr("loc_hero_equipment_queue_unlock_2", {GetBuildingName(building), needed})};
}

int GetFirstEmptyUpgradeSlotIdx() {
  for (int slot = 1; slot <= kEquipUpgradeQueues; ++slot) {
    // A slot with a stop request still under way is passed over until the answer is in.
    if (IsIdle(slot) && !IsUnderWay(EquipStopRequest{.slot = slot})) return slot;
  }
  return 0;
}

// ---- Experience ----

std::int64_t GetEquipExpOfLevels(int from, int to) {
  std::int64_t exp = 0;
  for (const auto& row : TD.getTable("ct_hero_equipment_level").m_rows) {  // which may end before those levels
    const std::int64_t level = row->intValue("id");
    if (level >= from && level < to) exp += row->intValue("exp");
  }
  return exp;
}

EquipUpgradeSpeed GetEquipUpgradeExpSpeedAndMaxLevel() {
  const int level = DataBuilding.getFirstBuildingLevel(kCommanderCenter);
  const auto building =
      level > 0 ? GetEntityDataModel(kCommanderCenter, DataPlayer.GetNationType(), level) : Ref<ConfigRow>();
  // Without the building both values are 0: nothing is gathered, and a piece of any level from 0
  // up passes as fully grown.
  if (!building) return {};
  return {building->int32Value("stay_army_lv"), building->intValue("output")};
}

bool IsFullyGrown(const HeroEquipRecord& equip) { return equip.lvl >= GetEquipUpgradeExpSpeedAndMaxLevel().maxLevel; }

// Starts from the experience held when the timing began and adds what has been gathered since.
// With 100 held, a speed of 120 a minute and 90.5 seconds passed, 90 seconds count and bring 180,
// which makes 280. If the level needs only 250, the result stops at 250.
EquipLevelExp GetEquipUpgradeExp(const EquipUpgradeSlotRecord& slot) {
  const Ref<HeroEquipRecord> equip = GetEquipDataById(slot.equipId);
  if (!equip) return {};
  const std::int64_t needed = GetEquipExpOfLevels(equip->lvl, equip->lvl + 1);
  const double passed =  // ms; whole seconds count
      static_cast<double>(ServerMilliseconds()) - static_cast<double>(slot.timing.startTime);
  // The duration is in seconds, the passed time in milliseconds. Once it is over, the level is
  // reported as full, though the piece keeps its old level until the server sends a new one.
  if (passed >= static_cast<double>(slot.timing.duration) * 1000) return {needed, needed, false};
  // A start that still lies ahead of the server clock counts as no time passed.
  const double seconds = std::max(0.0, std::floor(passed / 1000));
  const double gathered = seconds * static_cast<double>(GetEquipUpgradeExpSpeedAndMaxLevel().expSpeed) / 60;
  // If the centre was upgraded after the queue began, its rate is higher than the one that the server has used.
  return {std::min(ToCount(static_cast<double>(equip->exp) + gathered), needed), needed, true};
}

EquipLevelExp GetShownUpgradeExp(const EquipUpgradeSlotRecord& slot) {
  const Ref<HeroEquipRecord> equip = GetEquipDataById(slot.equipId);
  if (!equip || !IsFullyGrown(*equip)) return GetEquipUpgradeExp(slot);
  // For a piece at level 20 with a cap of 20 this is row 19, the last level it completed.
  const std::int64_t full = GetEquipExpOfLevels(equip->lvl - 1, equip->lvl);
  return {full, full, false};
}

EquipExpOverflow EquipUpgradeTryAddExp(int slot, std::int64_t exp) {
  const auto info = GetEquipUpgradeInfoByIdx(slot);
  const Ref<HeroEquipRecord> equip = info ? GetEquipDataById(info->equipId) : Ref<HeroEquipRecord>();
  if (!equip) return {};
  // A full level still counts as full until the server raises the piece.
  const EquipLevelExp now = GetEquipUpgradeExp(*info);
  const std::int64_t left = now.isGrowing ? now.maxExp - now.exp : now.maxExp;
  // Takes the number of rows as the highest level, so the table must number its levels from 1
  // without gaps.
  const int top = static_cast<int>(TD.getTable("ct_hero_equipment_level").count());
  // With a top level of 5, a piece at level 3 that lacks 40 and a level 4 that takes 200, there is
  // room for 240. Adding 300 would lose 60, the number in the warning.
  const std::int64_t roomToTop = left + GetEquipExpOfLevels(equip->lvl + 1, top);
  // Tested before the cap, since the loss at the highest level is final and its warning must win.
  if (exp > roomToTop) return {2, tr("loc_hero_equipment_exp_over_content2", {exp - roomToTop})};
  const int cap = GetEquipUpgradeExpSpeedAndMaxLevel().maxLevel;
  // The same sum up to the cap. With a cap of 4 in the example above, only the missing 40 fit, so
  // adding 100 gives state 1.
  if (exp > left + GetEquipExpOfLevels(equip->lvl + 1, cap))
    return {1, tr("loc_hero_equipment_exp_over_content1", {cap})};
  return {};
}

// ---- What is waiting for the player ----

int GetEquipUpgradeStatus() {
  const auto canMake = [](const Ref<ConfigRow>& kind) {
    return IsEnoughItems(kind->Parsed("materials", SplitItemRewards));
  };
  if (std::ranges::any_of(TD.getTable("ct_hero_equipment").m_rows, canMake)) return 1;
  if (GetFirstEmptyUpgradeSlotIdx() > 0) return 2;
  // Read once before the loop, as it is the same for each slot.
  const int cap = GetEquipUpgradeExpSpeedAndMaxLevel().maxLevel;
  for (int slot = 1; slot <= kEquipUpgradeQueues; ++slot) {
    const auto info = GetEquipUpgradeInfoByIdx(slot);
    const Ref<HeroEquipRecord> equip = info ? GetEquipDataById(info->equipId) : Ref<HeroEquipRecord>();
    if (equip && equip->lvl >= cap && GetEquipUpgradeSlotIsUnlock(slot).isUnlock) return 3;
  }
  return 0;
}

int GetHUDHeroEquipRed() {
  // Needed because slot 1 counts as open even without the building and would be reported as idle.
  if (DataBuilding.GetBuildingNum(kCommanderCenter) == 0) return 0;
  int idle = 0;
  for (int slot = 1; slot <= kEquipUpgradeQueues; ++slot) idle += IsIdle(slot);
  return idle;
}
