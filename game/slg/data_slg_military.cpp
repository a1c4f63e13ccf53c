// The alliance's rallies, and the alerts of attacks on it.
#include <algorithm>
#include <tuple>

#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/corps/corps_services.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/window_633_slg_fail_mask.h"
#include "host/data/player.h"
#include "host/ui/window.h"

namespace {

// Keeps the marches, boss rallies and declared buildings that UpdateSLGMilitary receives in
// gSLGData, and turns them on request into lists of entries. The GetSLGMilitary functions pick
// different parts of the same stores and stamp the chosen state on the shared record as well as on
// the entry. The same marches feed the red point count and the warning, which GetSLGWarning
// derives and OpenWarningTipsView shows. Code that walks slgMilitary dereferences march without a
// test, which holds because UpdateSLGMilitary stores no record without one.
SLGMilitaryEntry MakeEntry(const Ref<SLGMilitaryData>& military, int state) {
  military->militaryState = state;
  return {.militaryState = state, .military = military};
}

// A player's march to a city: the player's own, or another one.
bool MarchesToCity(const SLGMarchData& march, bool isOwn) {
  // A march without a player or without a city fails for both values of isOwn, so the answer for
  // false is not simply the opposite of the answer for true.
  return march.player && march.city && (march.city->pid == DataPlayer.GetPlayerID()) == isOwn;
}

std::vector<SLGMilitaryEntry> GetRallies() {
  const std::int64_t now = ServerSeconds();
  std::vector<SLGMilitaryEntry> rallies;
  for (const auto& [id, military] : gSLGData.slgMilitary) {
    const SLGMarchData& march = *military->march;
    if (march.state == SLGTroopState::battling || march.action != SLGAtkType::rally) continue;
    military->joinNum = static_cast<int>(military->joiner.size());
    // This is the time left, not a moment: an assembly ending at second 1000 gives 60 when now is
    // 940. It must be set before the sort below, which reads it.
    military->endTime = march.assembling ? march.assembling->timing.EndSecond() - now : 0;
    rallies.push_back(MakeEntry(military, march.walking ? SLGMilitaryEntry::kOnItsWay : SLGMilitaryEntry::kFolded));
  }
  // Most joiners first, then the least time left: (3 joiners, 10 s), (5, 90 s), (5, 20 s) becomes
  // (5, 20 s), (5, 90 s), (3, 10 s). Full ties keep the order of the map.
  std::ranges::stable_sort(rallies, {}, [](const SLGMilitaryEntry& entry) {
    return std::tuple(Descending(entry.military->joinNum), entry.military->endTime);
  });
  return rallies;
}

// Returns a copy, so the setters below can't use it and write to gSLGData.assemblePower directly.
SLGAssemblePower GetPowerOf(int kind) { return FindRecord(gSLGData.assemblePower, kind); }

}  // namespace

// ---- Who may join the player's rallies ----

std::int64_t GetAssemblePower(int kind) { return GetPowerOf(kind).power; }
bool GetAssemblePowerIsOpen(int kind) { return GetPowerOf(kind).alwaysOpen; }
void SetAssemblePower(int kind, std::int64_t power) { gSLGData.assemblePower[kind].power = power; }
void SetAssemblePowerIsOpen(int kind, bool isOpen) { gSLGData.assemblePower[kind].alwaysOpen = isOpen; }

// ---- Rallies ----

void UpdateSLGMilitary(const SLGMilitaryChange& change, bool isClear) {
  // After a clear the change acts as the full list. Without one it is merged: records with a known
  // id are replaced and the others stay.
  if (isClear) {
    gSLGData.slgMilitary.clear();
    gSLGData.slgBossMilitary.clear();
  }
  for (const Ref<SLGMilitaryData>& military : change.military) {
    // The key comes from the march itself, so a record without one can't be stored.
    if (military && military->march) gSLGData.slgMilitary[military->march->id] = military;
  }
  for (const Ref<BossRallyData>& boss : change.boss) {
    if (boss) gSLGData.slgBossMilitary[boss->bossId] = boss;
  }
  // Unlike the two maps, this list is replaced as a whole even when isClear is false, so a change
  // without declared buildings empties it.
  gSLGData.capitalMilitary = change.declaredBuilding;
}

// The ids don't say what they belong to, so each is tried as a march id, a boss id and a
// building's bid. An unknown id changes nothing.
void UpdateSLGMilitaryRemoved(const std::vector<std::int64_t>& ids) {
  auto& declared = gSLGData.capitalMilitary;
  for (const std::int64_t id : ids) {
    gSLGData.slgMilitary.erase(id);
    gSLGData.slgBossMilitary.erase(id);
    const auto building = std::ranges::find(declared, id, &SLGDeclaredBuilding::bid);
    // The test is needed because erasing end() is undefined. The iterator isn't used again; the
    // next id starts a new search.
    if (building != declared.end()) declared.erase(building);
  }
}

void ForgetSLGCorps() {
  std::erase_if(gSLGData.slgMilitary, [](const auto& entry) {
    const SLGMarchData& march = *entry.second->march;
    // What stays are marches on the player's own city and marches without a player, the same ones
    // that GetSLGMilitary2 lists.
    return march.player && !MarchesToCity(march, true);
  });
  gSLGData.slgBossMilitary.clear();
  gSLGData.capitalMilitary.clear();
  PostEvent(EVENT_TYPE::e_event_type_slg_update_military);

  gSLGData.memberPos.clear();
  // The empty map adds nothing; the call is made for the event it posts once memberPos is empty.
  UpdateSLGKVKMemberPos({});
  std::vector<std::int64_t> marks;
  // The ids are copied first because UpdateSLGKVKFlag erases from unitFlag while it walks the list
  // it is given.
  for (const auto& [unitId, mark] : gSLGData.unitFlag) marks.push_back(unitId);
  // The rally point is kept outside unitFlag, so its id isn't among the marks and it has to be
  // reset here, before the flag event goes out.
  gSLGData.rallyPoint = nullptr;
  UpdateSLGKVKFlag({}, marks);
}

Ref<SLGMilitaryData> GetSLGMilitaryByMarchId(std::int64_t marchId) { return FindRecord(gSLGData.slgMilitary, marchId); }

std::vector<SLGMilitaryEntry> GetSLGMilitary() {
  std::vector<SLGMilitaryEntry> entries;
  for (const SLGDeclaredBuilding& declared : gSLGData.capitalMilitary) {
    entries.push_back(
        {.militaryState = SLGMilitaryEntry::kDeclaredWar,
         .isCapitalBuilding = true,
         .buildingCfg = GetSLGBuildingCfgById(declared.cfgId),
         .point = declared.point,
         .startTime = declared.markEndAt});
  }
  for (const auto& [id, boss] : gSLGData.slgBossMilitary) {
    boss->militaryState = SLGMilitaryEntry::kBoss;
    entries.push_back({.militaryState = SLGMilitaryEntry::kBoss, .boss = boss});
  }
  std::ranges::move(GetRallies(), std::back_inserter(entries));
  for (const auto& [id, military] : gSLGData.slgMilitary) {
    const SLGMarchData& march = *military->march;
    // Rallies were already added by GetRallies, so only plain attacks are let through and no march
    // is listed twice.
    if (march.state == SLGTroopState::battling || march.action != SLGAtkType::attack) continue;
    if (MarchesToCity(march, false)) entries.push_back(MakeEntry(military, SLGMilitaryEntry::kOnItsWay));
  }
  return entries;
}

std::vector<SLGMilitaryEntry> GetSLGMilitary2() {
  std::vector<SLGMilitaryEntry> entries;
  for (const auto& [id, military] : gSLGData.slgMilitary) {
    // The two conditions exclude each other, since MarchesToCity requires a player, so a march
    // gives at most one entry.
    if (MarchesToCity(*military->march, true)) entries.push_back(MakeEntry(military, SLGMilitaryEntry::kOnItsWay));
    if (!military->march->player) entries.push_back(MakeEntry(military, SLGMilitaryEntry::kInvasion));
  }
  return entries;
}

std::vector<SLGMilitaryEntry> GetSLGMilitary3() {
  std::vector<SLGMilitaryEntry> entries;
  for (const auto& [id, military] : gSLGData.slgMilitary) {
    if (!military->march->player) entries.push_back(MakeEntry(military, SLGMilitaryEntry::kInvasion));
  }
  return entries;
}

// ---- Red points ----

int GetMilitaryRedNum() {
  // Counts the stored marches whatever their state or action, so a battling rally counts here
  // although GetSLGMilitary leaves it out.
  return static_cast<int>(gSLGData.slgMilitary.size()) + GetCorpsActivityRedPointNum(kActivitiesOnMap);
}
int GetGatherQueueRedNum() { return 0; }
int GetSLGMarcoReddot() { return 0; }

// ---- Alerts ----

SLGWarning GetSLGWarning() {
  SLGWarning state = SLGWarning::kNone;
  if (!gSLGData.isWarning) return state;
  for (const auto& [id, military] : gSLGData.slgMilitary) {
    const SLGMarchData& march = *military->march;
    if (!MarchesToCity(march, true)) continue;
    if (march.action == SLGAtkType::attack) state = SLGWarning::kAttack;  // matters more than help
    // Help is taken only while nothing else was found, so the order of the marches doesn't matter:
    // reinforce then attack, or attack then reinforce, both end as kAttack.
    if (march.action == SLGAtkType::reinforce && state == SLGWarning::kNone) state = SLGWarning::kReinforce;
  }
  return state;
}

void UpdateSLGWarningTips() {
  const SLGWarning state = GetSLGWarning();
  OpenWarningTipsView(state, state != SLGWarning::kNone);
}

void OpenWarningTipsView(SLGWarning state, bool isOpen) {
  const auto closeMask = [] { WindowManager.GetCurrentWindowManager().CloseWindow(SLGWarningMaskParam::kWindow); };
  // A lost battle is shown even with warnings switched off. Any other state then closes the mask,
  // whatever isOpen says.
  if (state != SLGWarning::kBattleLost && !gSLGData.isWarning) {
    closeMask();
    PostEvent(EVENT_TYPE::e_event_type_slg_warning_remove);
    return;
  }
  SLGWarningMaskParam mask{.state = state};
  if (state == SLGWarning::kAttack || state == SLGWarning::kReinforce) {
    mask.aniStr = "slg_battle_screen_respire_mask.ani";
    mask.skinStr = state == SLGWarning::kAttack ? "red" : "blue";
  }
  switch (state) {
    case SLGWarning::kNone: PostEvent(EVENT_TYPE::e_event_type_slg_warning_remove); break;
    case SLGWarning::kBattleLost: break;
    case SLGWarning::kAttack: PostEvent(EVENT_TYPE::e_event_type_slg_warning_red); break;
    case SLGWarning::kReinforce: PostEvent(EVENT_TYPE::e_event_type_slg_warning_blue); break;
  }
  // The event above has gone out by now; isOpen decides only about the window.
  if (!isOpen) {
    closeMask();
    return;
  }
  OpenWindow(std::move(mask));
}
