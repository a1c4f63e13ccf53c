/*
 * Finds the line-up that the hero picker edits and puts a hero into it. The kind of battle and the
 * tab choose the place where the line-up is kept, and reading and placing make the same choice, so
 * a new kind must be added to both. A kind without a case, and the defenders of TABLE_WAR, belong
 * to the player's own camps. Some kinds send the line-up to the server, others change the stored
 * one directly.
 */
#include "game/heroes/windows/camp_formation.h"

#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/expedition/data_expedition.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/windows/window_430_hero_garrison_list.h"
#include "game/maze/data_ore.h"
#include "game/player/data_player.h"

namespace {

using Heroes = std::map<std::int64_t, std::int64_t>;

// Which of a camp's two heroes a tab edits, in the player's own camps.
int GetHeroType(const HeroGarrisonListParam& param, int tab) {
  // With onlyShowDefend set, the first tab edits the defender too.
  return tab == kAttackTab && !param.onlyShowDefend ? kCampAttacker : kCampDefender;
}

Heroes GetCampHeroes(int heroType) {
  Heroes heroes;
  for (const auto& [buildId, camp] : gPlayerData.garrisonListCache) {
    // A camp without a record is skipped, so it has no entry at all rather than an entry with hero
    // 0.
    if (camp) heroes[buildId] = heroType == kCampAttacker ? camp->attackHeroId : camp->defenseHeroId;
  }
  return heroes;
}

}  // namespace

Heroes GetCampFormation(const HeroGarrisonListParam& param, int tab) {
  const bool isAttack = tab == kAttackTab;
  switch (param.emBattleType) {
    case HERO_FORMATION::LEGION_WAR: return isAttack ? gCorpsBattleData.attackList : gCorpsBattleData.defendList;
    case HERO_FORMATION::MINE_WAR: return isAttack ? gOreData.attackList : gOreData.defendList;
    case HERO_FORMATION::BOSS: return gActivityData.bossHeroFormationList;
    case HERO_FORMATION::EXPEDITION:
      return isAttack ? gExpeditionData.formData.soldier.hero : gExpeditionData.formData.defend.hero;
    case HERO_FORMATION::TABLE_WAR:
      if (isAttack) return gCorpsCard.joinHeroes;
      // Leaves the switch for the player's own camps, as the default does.
      break;
    case HERO_FORMATION::SCRUM_WAR: return isAttack ? gCorpsBattle4Data.attackList : gCorpsBattle4Data.defendList;
    default: break;
  }
  return GetCampHeroes(GetHeroType(param, tab));
}

bool IsLeftOutOfFormation(const HeroGarrisonListParam& param, int tab, const HeroRecord& hero) {
  if (param.emBattleType == HERO_FORMATION::BOSS) {
    // Outside a boss battle nobody is left out. Without an activity id the check is made with 0.
    return param.isBossBattle && checkActivityBossJoinHero(param.actId.value_or(0), hero.modelId);
  }
  return param.emBattleType == HERO_FORMATION::TABLE_WAR && tab == kAttackTab && checkCorpsCardJoinHero(hero.modelId);
}

void PlaceInFormation(const HeroGarrisonListParam& param, int tab, std::int64_t buildId, std::int64_t heroId,
                      const std::function<void()>& placed) {
  const bool isAttack = tab == kAttackTab;
  // Holds its own copy of the callback, because the answer to a save can come after this function
  // has returned. The callback must not be empty: it is called without a test, and before the
  // event is posted.
  const auto tell = [placed](int event) {
    placed();
    PostEvent(event);
  };
  // A copy: where a request follows, the stored line-up isn't touched here. The hero replaces
  // whoever held that camp, and the other camps keep theirs.
  Heroes heroes = GetCampFormation(param, tab);
  heroes[buildId] = heroId;
  switch (param.emBattleType) {
    case HERO_FORMATION::LEGION_WAR:
      return RequestSaveCorpsBattleFormation(heroes, isAttack, [tell] {
        tell(EVENT_TYPE::e_event_type_corps_battle_red_point_refresh);
      });
    case HERO_FORMATION::MINE_WAR:
      return RequestSaveOreBattleFormation(heroes, isAttack, [tell] {
        tell(EVENT_TYPE::e_event_type_ore_red_point_refresh);
      });
    case HERO_FORMATION::BOSS:
      // No request is made for this kind here; the line-up is stored at once and the callback runs
      // before the function returns.
      gActivityData.bossHeroFormationList = heroes;
      return tell(EVENT_TYPE::e_event_type_boss_hero_refresh);
    case HERO_FORMATION::EXPEDITION:
      (isAttack ? gExpeditionData.formData.soldier : gExpeditionData.formData.defend).hero = heroes;
      return tell(EVENT_TYPE::e_event_type_expedition_hero_formaiton_refresh);
    case HERO_FORMATION::TABLE_WAR:
      // The defenders go on to the save for the player's own camps, which is also where
      // GetCampFormation reads them.
      if (!isAttack) break;
      gCorpsCard.joinHeroes = heroes;
      return tell(EVENT_TYPE::e_event_type_corps_card_update_hero);
    case HERO_FORMATION::SCRUM_WAR:
      gCorpsBattle4Data.UpdateTeamData(tab, heroes);
      return tell(EVENT_TYPE::e_event_type_corps_card_update_hero);
    default: break;
  }
  // Sends just this camp's hero, not the whole map, and doesn't call the callback.
  RequestSaveCampFormation(buildId, GetHeroType(param, tab), heroId);
}
