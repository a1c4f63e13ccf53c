/*
 * Works out which troops the player may field, how many soldiers a barracks lends them, and the
 * rows that break a troop's power or load down. The tips on the player's own troops start from
 * GetSLGTeamHeroFightData, which joins the formation with the powers and bonuses in the troop's
 * props. Soldier counts come from CapitalGetTeamArmyNum, capped by GetMostTeamSoldiers. Collecting
 * the soldiers also writes the fresh counts back into the formation, so asking for such a tip
 * changes state. The view for battle reports reads the report's own numbers instead.
 */
#include "game/slg/troop_strength.h"

#include <algorithm>
#include <climits>

#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity.h"
#include "game/building/data_building.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/utils.h"
#include "game/heroes/data_hero.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_report.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

constexpr std::int64_t kBarracks = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;

// Of the headquarters: each brings a troop.
std::vector<std::string> GetTroopLevels() {
  constexpr int kLevels = 301;
  return split(GetSLGCfgById(kLevels), ",");
}

// Barracks without an army are skipped, and so get no number in the tips. The limit of four
// applies in the order in which GetBuildingsOfModel returns them; sorting by building id comes
// only afterwards.
std::vector<SLGTeamFightData::Soldiers> GetSoldiers(SLGTroopData& troop) {
  constexpr std::size_t kMostBarracks = 4;
  std::vector<TRBBuilding> barracks = GetBuildingsOfModel(kBarracks);
  if (barracks.size() > kMostBarracks) barracks.resize(kMostBarracks);

  std::vector<SLGTeamFightData::Soldiers> soldiers;
  for (const TRBBuilding& barrack : barracks) {
    if (barrack.armyModelId.value_or(0) <= 0) continue;
    const std::int64_t id = barrack.id.value_or(0);
    const int count = CapitalGetTeamArmyNum(troop.troopId, barrack);
    BarrackTroopRecord soldier{.bid = id, .modelId = *barrack.armyModelId};
    // An entry already in the formation keeps its model and gets the new count; otherwise a record
    // is made from the barracks' present model, for the result alone. For an idle troop the plan
    // itself is cut this way: 50 planned with 30 at home leaves 30.
    const auto held = troop.form->armies.find(id);
    if (held != troop.form->armies.end() && held->second.modelId != 0) {
      held->second.count = count;
      soldier = held->second;
    }
    soldier.count = count;
    soldiers.push_back({soldier, troop.props ? FindRecord(troop.props->armyBenefits, id) : 0});
  }
  std::ranges::sort(soldiers, {}, [](const auto& entry) { return entry.soldier.bid; });
  return soldiers;
}

// "Barracks2 Lv.5 Riflemenx40"
std::string DescribeSoldiers(const SLGTeamFightData::Soldiers& entry, int number) {
  const BarrackTroopRecord& soldier = entry.soldier;
  return DataBuilding.GetBuildingName(kBarracks) + ToText(number) + " " +
         tr("loc_hero_level", {DataArmyTechnology.getTechnologyLevelByGroupID(soldier.modelId)}) + " " +
         GetArmyName(soldier.modelId) + "x" + ToText(soldier.count);
}

// The sum has to stand above the heroes it is made of, so their rows wait in a list of their own.
// A hero whose data can't be found gets no row, yet his power counts in the sum and the total.
void AddHeroes(SLGTeamView& view, const std::vector<SLGTeamFightData::Hero>& heroes) {
  double sum = 0;
  std::vector<SLGTeamViewRow> rows;
  for (const auto& [heroId, heroFight] : heroes) {
    if (heroId == 0) continue;
    sum += heroFight;
    const auto hero = GetHeroDataByHeroId(heroId);
    if (!hero) continue;
    rows.push_back({10, tr("loc_hero_level", {hero->level}) + " " + Local::GetCommanderName(hero->modelId), heroFight});
  }
  view.rows.push_back({2, tr("loc_arraying_hero_power"), sum});
  view.rows.insert(view.rows.end(), rows.begin(), rows.end());
  view.total += sum;
}

// The detail rows, type 30, appear only while the matching flag in gSLGData is set. The attack
// bonus is the plain sum over all barracks.
void AddBonuses(SLGTeamView& view, const SLGTeamFightData& data, double buildBenefit) {
  double attack = 0;
  for (const auto& entry : data.soldiers) attack += entry.fightAddition;
  view.rows.push_back({1, tr("loc_hero_waken_addition")});
  view.rows.push_back({20, tr("loc_arraying_hp_bonus"), buildBenefit});
  if (gSLGData.slgFightHpPop) view.rows.push_back({30, tr("loc_arraying_build_bonus"), buildBenefit});
  view.rows.push_back({21, tr("loc_arraying_attack_bonus"), attack});
  if (!gSLGData.slgFightAtkPop) return;
  int number = 0;
  for (const auto& entry : data.soldiers) {
    view.rows.push_back({30, DescribeSoldiers(entry, ++number), entry.fightAddition});
  }
}

}  // namespace

// With levels "1,8,15" and a headquarters at 10, byLevel is 2. It is taken before the cards add
// their entries, so expireTimes lists the level troops first.
SLGUnlockedTroops GetUnlockTeamNumSLG() {
  using namespace MonthCardId;
  SLGUnlockedTroops troops;
  const int level = DataBuilding.GetPlayerHQLevel();
  for (const std::string& needed : GetTroopLevels()) {
    if (const auto number = ToNumber(needed); number && *number <= level) troops.expireTimes.push_back(-1);
  }
  troops.byLevel = static_cast<int>(troops.expireTimes.size());
  if (const BoughtCard card = IsCardIsBuy(kMarch)) troops.expireTimes.push_back(card.expireTime.value_or(-1));
  if (IsCardIsBuy(kMarchForGood)) troops.expireTimes.push_back(-1);
  troops.count = static_cast<int>(troops.expireTimes.size());
  return troops;
}

std::vector<SLGTroopLock> GetSLGTroopLocks() {
  constexpr std::size_t kByLevel = 3;
  using namespace MonthCardId;
  const auto levels = GetTroopLevels();
  std::vector<SLGTroopLock> locks;
  // The levels must rise from left to right, as byLevel serves as the index of the first one still
  // missing: with 2 reached, the one lock left names levels[2].
  for (auto i = static_cast<std::size_t>(GetUnlockTeamNumSLG().byLevel); i < kByLevel; ++i) {
    locks.push_back({SLGTroopLock::kByLevel, tr("loc_upgradehq_unlock", {i < levels.size() ? levels[i] : ""})});
  }
  if (!IsCardIsBuy(kMarch)) locks.push_back({SLGTroopLock::kMarch, tr("loc_march_queue_4_unlock_tips")});
  if (!IsCardIsBuy(kMarchForGood)) locks.push_back({SLGTroopLock::kMarchForGood, tr("loc_slg_map_formation_tips_4")});
  return locks;
}

// ---- Soldiers ----

int GetMostTeamSoldiers(const TRBBuilding& barrack) {
  const std::int64_t model = barrack.armyModelId.value_or(0);
  const double room = DataArmy.getArmyDataByInfoIndex(
      model, DataArmyTechnology.getTechnologyLevelByGroupID(model), ENUM_INFOTIP_TYPE::INFOTIP_UNIT_PERSONSIZE);
  const auto row =
      GetEntityDataModel(barrack.modelId.value_or(0), DataPlayer.GetNationType(), barrack.level.value_or(1));
  if (!row) return 0;
  // A population of 100 at 3 per soldier gives 33. A size of 0 sets no limit, as INT_MAX leaves
  // the caller's minimum untouched; a missing config row lends nobody.
  return room > 0 ? static_cast<int>(RoundDown(row->doubleValue("slg_population") / room)) : INT_MAX;
}

int getCityUseArmyNumByBuildingId(std::int64_t buildingId) {
  const TRBBuilding barrack = GetBuildingById(buildingId);
  return barrack.armyCount.value_or(0) - barrack.outArmyCount.value_or(0);
}

// While idling or treating, the planned number counts as far as the barracks can fill it; in other
// states it is the barracks' outArmyCount. A plan of 50 with 30 at home and a limit of 40 gives
// 30; 60 out with the same limit gives 40. Should more be out than the barracks has, the outer max
// turns the negative number into 0.
int CapitalGetTeamArmyNum(int troopId, const TRBBuilding& barrack) {
  const auto troop = GetSLGTroopById(troopId);
  if (barrack.armyModelId.value_or(0) <= 0 || !troop || !troop->form) return 0;
  const std::int64_t id = barrack.id.value_or(0);
  double count = barrack.outArmyCount.value_or(0);
  if (troop->state == SLGTroopState::idling || troop->state == SLGTroopState::treating) {
    const auto planned = static_cast<double>(FindRecord(troop->form->armies, id).count);
    count = std::min<double>(planned, getCityUseArmyNumByBuildingId(id));
  }
  return static_cast<int>(std::max(0.0, std::min<double>(count, GetMostTeamSoldiers(barrack))));
}

// ---- What stands in a troop ----

std::int64_t GetSLGTeamTroopHeroes(const SLGTroopData& troop) {
  if (!troop.form) return 0;
  for (const auto& [slot, unit] : troop.form->heroOrElite) {
    if (unit.hero) return unit.id;
  }
  return 0;
}

// He heals evenly from the moment he was taken in.
double GetSLGHeroHealth(const SLGTreatingHero& hero) {
  // Without a start the healing hasn't begun, and he has just what remained.
  if (hero.startAt <= 0) return std::clamp(hero.remain, 0.0, 1.0);
  // startAt is in milliseconds, the server's clock in seconds. With 0.4 left and half the duration
  // passed he is at 0.4 + 0.5 * 0.6 = 0.7.
  const double passed = static_cast<double>(ServerSeconds()) - static_cast<double>(hero.startAt) / 1000;
  const double healed = GetShare(passed, static_cast<double>(hero.duration), 1);
  return std::clamp(hero.remain + healed * (1 - hero.remain), 0.0, 1.0);
}

SLGTeamFightData GetSLGTeamHeroFightData(int troopId) {
  const auto troop = GetSLGTroopById(troopId);
  if (!troop || !troop->form) return {};
  SLGTeamFightData data{.soldiers = GetSoldiers(*troop)};
  // A troop without props still lists its heroes and its elite, with default powers. Hero powers
  // are filed under the slot, not under the hero's id.
  const SLGTroopProps props = troop->props.value_or(SLGTroopProps());
  for (const auto& [slot, unit] : troop->form->heroOrElite) {
    if (unit.hero) {
      data.heroes.push_back({unit.id, FindRecord(props.heroPowers, slot)});
    } else {
      data.elite = {unit.id, props.elitePower};
    }
  }
  return data;
}

// ---- The rows of the tips ----

SLGTeamView GetSLGTeamHeroFightViewData(int troopId) {
  const SLGTeamFightData data = GetSLGTeamHeroFightData(troopId);
  const auto troop = GetSLGTroopById(troopId);
  SLGTeamView view{{{1, tr("loc_arraying_power_compose")}}};
  AddHeroes(view, data.heroes);
  // The elite can be present with id 0, which gets no rows.
  if (data.elite && data.elite->eliteId > 0) {
    const auto& [eliteId, eliteFight] = *data.elite;
    view.rows.push_back({2, tr("loc_arraying_elite_unit_power"), eliteFight});
    view.rows.push_back({10, GetArmyName(eliteId), eliteFight});
    view.total += eliteFight;
  }
  AddBonuses(view, data, troop && troop->props ? troop->props->buildBenefit : 0);
  return view;
}

SLGTeamView GetSLGTeamHeroGatherViewData(int troopId) {
  SLGTeamView view;
  int number = 0;
  for (const auto& entry : GetSLGTeamHeroFightData(troopId).soldiers) {
    const BarrackTroopRecord& soldier = entry.soldier;
    const int level = DataArmyTechnology.getTechnologyLevelByGroupID(soldier.modelId);
    const auto row =
        GetArmyEntityDataModel(GetEntityDataModelId(soldier.modelId, DataPlayer.GetNationType(), level).id);
    const double load = (row ? row->doubleValue("gather_burden") : 0) * static_cast<double>(soldier.count);
    view.rows.push_back({3, DescribeSoldiers(entry, ++number), load});
    view.total += load;
  }
  // The total is known only after the loop, so the headings go in front at the end. 40 soldiers
  // who carry 2.5 each add 100.
  view.rows.insert(
      view.rows.begin(),
      {{1, tr("loc_kvk2_set_up_trops_info_details")}, {2, tr("loc_kvk2_set_up_trops_info_army"), view.total}});
  view.rows.push_back({2, tr("loc_kvk2_set_up_trops_info_bonus"), 0});
  return view;
}

SLGTeamView GetSLGMailHeroAndElitePowerData(const SLGBattleSide& side) {
  double heroes = 0;
  for (const SLGRoundHero& hero : side.heroes) heroes += hero.power;
  const double elite = side.elite ? side.elite->power : 0;
  return {{{1, tr("loc_slg_mai_tips_team_details")},
           {2, tr("loc_slg_mai_tips_team_hero"), heroes},
           {2, tr("loc_slg_mai_tips_team_elite"), elite}},
          heroes + elite};
}
