/*
 * Holds the arena's attack and defence formations in one store, which is overwritten when a
 * readable fetch or a save is answered, not when it is sent. Either path ends in
 * UpdateHeroArenaAttackFormationFight, so the event goes out after lists and sum agree. A hero ID
 * without a record still counts as standing in its slot, but adds no fight and matches no model.
 */
#include "game/heroes/data_embattle.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/embattle_messages.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "host/net/network.h"
#include "host/ui/window.h"

EmbattleData gEmbattleData;

void ClearEmbattleData() { gEmbattleData = {}; }

namespace {

// Searches from the lowest slot up, so a hero entered in slots 3 and 5 is reported in 3. One who
// stands nowhere gives {false, -1}.
FormationPlace Find(const HeroFormation& formation, std::int64_t heroId) {
  for (const auto& [slot, id] : formation) {
    if (id == heroId) return {true, slot};
  }
  return {};
}

void StoreDefenders(const HeroFormation& heroes) {
  gEmbattleData.defendList = heroes;
  // Lookups test whether the key is present, not its value, so a defender who was replaced would
  // still count if his entry stayed.
  gEmbattleData.heroArenaDefendMap.clear();
  for (const auto& [slot, heroId] : heroes) gEmbattleData.heroArenaDefendMap[heroId] = true;
}

}  // namespace

// ---- Who stands where ----

std::vector<EmbattleHeroEntry> GetEmBattleHeroList() {
  std::vector<EmbattleHeroEntry> list;
  for (const auto& hero : gHeroData.heroes) {
    const FormationPlace attack = CheckHeroIsFormationAttack(hero->heroId),
                         defend = CheckHeroIsFormationDefend(hero->heroId);
    list.push_back({attack.isIn, defend.isIn, attack.slot, defend.slot, hero, GetHeroFight(hero)});
  }
  return list;
}

FormationPlace CheckHeroIsFormationAttack(std::int64_t heroId) { return Find(gEmbattleData.attackList, heroId); }
FormationPlace CheckHeroIsFormationDefend(std::int64_t heroId) { return Find(gEmbattleData.defendList, heroId); }

bool CheckIsFormationSameHero(bool isAttack, std::int64_t heroModelId) {
  return std::ranges::any_of(isAttack ? gEmbattleData.attackList : gEmbattleData.defendList, [&](const auto& place) {
    const auto hero = GetHeroDataByHeroId(place.second);
    return hero && hero->modelId == heroModelId;
  });
}

bool HeroIsOnHeroArenaDefend(std::int64_t heroId) { return gEmbattleData.heroArenaDefendMap.contains(heroId); }

// ---- Storing, and requests ----

void UpdateHeroArenaAttackFormationFight() {
  std::int64_t fight = 0;
  for (const auto& [slot, heroId] : gEmbattleData.attackList) {
    if (const auto hero = GetHeroDataByHeroId(heroId)) fight += GetHeroFight(hero);
  }
  // Stored before the event, so that listeners read the new sum.
  gEmbattleData.heroArenaAttackFight = fight;
  PostEvent(EVENT_TYPE::e_event_type_hero_arena_formation_change);
}

void RequestArenaList(std::function<void()> callback) {
  SendRequest(ArenaFormationsRequest{}, [callback](const FormationsReply* reply) {
    // Without a reply the old formations and the flag stay as they were, but the caller still goes
    // on.
    if (reply) {
      gEmbattleData.attackList = reply->attack;
      StoreDefenders(reply->defend);
      gEmbattleData.isRequestHeroArenaFormation = true;
      UpdateHeroArenaAttackFormationFight();
    }
    if (callback) callback();
  });
}

void RequestSaveFormation(const HeroFormation& heroList, bool isAttack, std::function<void()> callback) {
  // The lambda holds its own copy of heroList, so what is stored is what was sent, even if the
  // caller has changed his map since.
  SendRequest(SaveArenaFormationRequest{heroList, isAttack}, [=] {
    if (isAttack) {
      gEmbattleData.attackList = heroList;
    } else {
      StoreDefenders(heroList);
    }
    UpdateHeroArenaAttackFormationFight();
    if (callback) callback();
  });
}

void OpenEmbattleWindow(const std::optional<EmbattleWindowParam>& param) {
  OpenWindow(param.value_or(EmbattleWindowParam{}));
}
