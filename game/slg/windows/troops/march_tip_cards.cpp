/*
 * Paints the two rows of cards in a march's tip, one for heroes and one for armies, from the state
 * of the player's buildings and the troop's formation. Show runs three painters that don't depend
 * on one another; each picks a skin for locked, under construction, free or filled. They also
 * record in isHeroIn_ and isArmyIn_ which cards are filled. LacksSomething answers taps from these
 * two arrays, so its answers hold for the troop shown last.
 */
#include "game/slg/windows/troops/march_tip_cards.h"

#include "game/building/buildable.h"
#include "game/building/data_building.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/elite_army/data_elite_army.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/panels/army_cards.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/slg/slg_report.h"
#include "game/slg/troop_strength.h"
#include "game/tips/slg_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

constexpr std::int64_t kCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter;
constexpr std::int64_t kEliteCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY;
constexpr std::int64_t kBarracks = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;

constexpr const char* kHealth[] = {"progress_bar", "number_label"};  // of a hero's head

void ShowHero(const Ref<Node>& head, const HeroRecord& hero, const SLGTreatingHero* wound) {
  // A hero without a wound record has full health. The look for a serious wound needs both the
  // flag and a health below 1.
  const double health = wound ? GetSLGHeroHealth(*wound) : 1;
  UpdateSLGMailHeroHead(
      head,
      {.modelId = hero.modelId, .level = static_cast<int>(hero.level), .star = hero.star, .weaponLvl = hero.weaponLvl},
      wound && wound->isBadly && health < 1 ? "serious_hurt" : "green");
  for (const char* part : kHealth) head->At(part)->setVisible(true);
  ShowBar(head->At("progress_bar"), 46, health);
  head->At("number_label")->setString(ToText(PercentDown(health)) + "%");
}

bool IsEliteUnlocked(bool isBuilt) {
  constexpr int kByDay = 2;
  if (!IsBuildingUnlocked(kEliteCamp, 1)) return false;
  const auto row = GetEntityDataModel(kEliteCamp, DataPlayer.GetNationType());
  // The day matters only until the camp is built. With unlock_para 10 it stays locked on day 9 and
  // opens on day 10; a missing row or another kind of unlocking sets no day.
  return isBuilt || !row || row->intValue("unlock") != kByDay || gPlayerData.zoneDay >= row->intValue("unlock_para");
}

}  // namespace

void MarchTipCards::Show(const Ref<Node>& tip, const SLGTroopData& troop) {
  UpdateCampHero(tip, troop);
  UpdateEliteArmy(tip, troop);
  UpdateSoldierArmy(tip, troop);
}

void MarchTipCards::UpdateCampHero(const Ref<Node>& tip, const SLGTroopData& troop) {
  std::vector<std::pair<int, std::int64_t>> heroes;  // slot and hero: they fill the camps from the first one on
  for (const auto& [slot, unit] : troop.form->heroOrElite) {
    // The container also holds the elite army, whose unit.hero is false; UpdateEliteArmy picks
    // that one out.
    if (unit.hero && unit.id > 0) heroes.emplace_back(slot, unit.id);
  }
  const auto camps = FetchCamps();
  for (std::size_t i = 0; i < isHeroIn_.size(); ++i) {
    const int number = static_cast<int>(i) + 1;
    const Ref<Node> card = FaceAt(tip, "hero", number), head = card->At("head_anim");
    for (const char* part : kHealth) head->At(part)->setVisible(false);
    // This is the skin for a place without a camp; the lines below replace it where a camp stands.
    card->setSkin(IsBuildingUnlocked(kCamp, number) ? "build" : "lock");
    isHeroIn_[i] = false;
    if (i >= camps.size()) continue;
    if (GetBuildingState(camps[i]) == BUILDING_STATE::kBuildingState_Build) card->setSkin("build");
    if (GetBuildingState(camps[i]) != BUILDING_STATE::kBuildingState_Normal) continue;
    // Heroes are matched by position, not by slot: those in slots 2 and 5 appear on cards 1 and 2,
    // if both camps are ready.
    isHeroIn_[i] = i < heroes.size();
    card->setSkin(isHeroIn_[i] ? "card" : "unlocked");
    const auto hero = isHeroIn_[i] ? GetHeroDataByHeroId(heroes[i].second) : nullptr;
    if (!hero) continue;
    const SLGTreatingHero* wound = nullptr;
    if (troop.treating) {
      // Wounds are stored by slot, which is why the slot was kept beside the hero's id.
      const auto found = troop.treating->heroes.find(heroes[i].first);
      if (found != troop.treating->heroes.end()) wound = &found->second;
    }
    ShowHero(head, *hero, wound);
  }
}

void MarchTipCards::UpdateEliteArmy(const Ref<Node>& tip, const SLGTroopData& troop) {
  std::int64_t eliteId = 0;
  for (const auto& [slot, unit] : troop.form->heroOrElite) {
    if (!unit.hero) eliteId = unit.id;
  }
  const auto camps = GetBuildingsOfModel(kEliteCamp);
  const Ref<Node> card = FaceAt(tip, "army", 1);
  // Only the first camp counts, and it is ready in any state but construction.
  const bool isReady = !camps.empty() && GetBuildingState(camps.front()) != BUILDING_STATE::kBuildingState_Build;
  const bool isUnlocked = IsEliteUnlocked(!camps.empty());
  isArmyIn_[0] = isUnlocked && isReady && eliteId > 0;
  // A lock outranks construction, and both outrank the army, so the card is filled only when
  // isArmyIn_[0] is true.
  card->setSkin(!isUnlocked ? "lock" : !isReady ? "build" : eliteId > 0 ? "ordinary" : "unlocked");
  if (!isArmyIn_[0]) return;
  const int nation = DataPlayer.GetNationType();
  ShowArmyIcon(card->At("card_icon"), eliteId, nation);
  card->At("emblem_anim")->setSkin(GetNationName(nation));
  card->At("number_label")->setString(ToText(GetEliteArmyCount(eliteId)));
}

void MarchTipCards::UpdateSoldierArmy(const Ref<Node>& tip, const SLGTroopData& troop) {
  const auto barracks = GetBuildingsOfModel(kBarracks);
  // Index 0 belongs to the elite army. The first barracks is therefore barracks[0], its flag
  // isArmyIn_[1] and its card number 2.
  for (std::size_t i = 1; i < isArmyIn_.size(); ++i) {
    const Ref<Node> card = FaceAt(tip, "army", static_cast<int>(i) + 1);
    card->setSkin(IsBuildingUnlocked(kBarracks, static_cast<int>(i)) ? "build" : "lock");
    isArmyIn_[i] = false;
    if (i > barracks.size()) continue;
    const TRBBuilding& barrack = barracks[i - 1];
    if (GetBuildingState(barrack) == BUILDING_STATE::kBuildingState_Build) {
      card->setSkin("build");
      continue;
    }
    const std::int64_t model = barrack.armyModelId.value_or(0);
    // A barracks counts as filled when it has an army model and the formation lists its id. A
    // missing model becomes 0 and fails.
    isArmyIn_[i] = model > 0 && troop.form->armies.contains(barrack.id.value_or(0));
    card->setSkin(isArmyIn_[i] ? "ordinary" : "unlocked");
    if (!isArmyIn_[i]) continue;
    ShowArmyIcon(card->At("card_icon"), model, DataPlayer.GetNationType());
    card->At("number_label")->setString(ToText(CapitalGetTeamArmyNum(troop.troopId, barrack)));
  }
}

bool MarchTipCards::LacksSomething(const Node& button) const {
  // Any type but "hero" is looked up among the armies, so the caller has to check the type first.
  const auto& cards = button.buttonType() == "hero" ? isHeroIn_ : isArmyIn_;
  const int number = GetButtonNumber(button);
  // Numbers start at 1: button 3 reads cards[2]. A number outside the row gives false, and the tap
  // is ignored.
  return number >= 1 && number <= std::ssize(cards) && !cards[number - 1];
}
