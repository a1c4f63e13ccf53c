// The sample player's expedition: he has already won the first levels of two trials.
#include "app/world/expedition.h"

#include <algorithm>

#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/city.h"
#include "app/world/elite_army.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "app/world/rank.h"
#include "app/world/tasks.h"
#include "game/battle/battle_entities.h"
#include "game/battle/data_battle.h"
#include "game/common/enums.h"
#include "game/common/stringutils.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/expedition_messages.h"
#include "game/heroes/hero_stats.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// A time of 0 means that the level hasn't been won yet.
struct Victory {
  std::int64_t time = 0, power = 0;  // the latest, the least
};
// The start request sets level and form; the result is booked for that level, and the form is sent
// back when the expedition is opened again.
struct SampleExpedition {
  std::map<int, Ref<ExpeditionPassRecord>> trials;
  ExpeditionFormRecord form;
  std::int64_t level = 0;                     // that the player attacks
  std::map<std::int64_t, Victory> victories;  // the player's, by level
};
SampleExpedition expedition;

Ref<PlayerCardRecord> Describe(std::int64_t id) { return MakeRef<PlayerCardRecord>(DescribeSampleCard(id)); }

constexpr int kSweeps = 5;  // a day

std::int64_t CountHeroPower(const ConfigRow& level) {
  std::int64_t power = 0;
  for (const LevelHeroRecord& hero : GetBattleGarrisonHeroDatas(level.strValue("hero"))) {
    power += GetEnemyHeroFightValue(
        GetHeroCfgById(hero.heroDataId),
        {static_cast<double>(hero.heroHP), static_cast<double>(hero.heroAttack), hero.heroLv});
  }
  return power;
}

Ref<ExpeditionPassRecord> EnterTrial(int type) {
  const auto trial = MakeRef(ExpeditionPassRecord{.type = type, .sweep = kSweeps});
  for (const auto& level : TD.getTable("ct_expedition_information").rowsInt("type", type)) {
    // In the hero trial the power comes from the guards themselves. Elsewhere it follows the order
    // of the level: the third has 1'500 + 2'100 = 3'600.
    trial->power[level->intValue("id")] =
        type == ExpeditionType::hero ? CountHeroPower(*level) : 1'500 + 700 * level->intValue("order");
  }
  return trial;
}

// Each kind counts, whether the player has raised it or not.
void CountElitePower() {
  constexpr std::int64_t kPowerALevel = 400;
  // A value for kinds without a troop, replaced below for the others. With troop 510 at level 6
  // and 511 at level 2, the powers are 2'400, 800 and 400.
  for (const std::int64_t id : {510, 511, 512}) expedition.form.elitePower[id] = kPowerALevel;
  for (const auto& troop : sampleElites.troops) {
    expedition.form.elitePower[troop->eliteId] = kPowerALevel * troop->level;
  }
}

int CountStars(const ExpeditionPassRecord& trial) {
  int stars = 0;
  for (const auto& [level, star] : trial.star) stars += star;
  return stars;
}

// Gathers the texts into one award, so that it is given in a single step.
Ref<Award> Give(const std::vector<std::string>& rewards) {
  Award award;
  for (const std::string& text : rewards) AddSampleRewards(SplitItemRewards(text), award);
  return GiveSampleAward(std::move(award));
}

ExpeditionFinishReply Finish(int star) {
  const auto resp = MakeRef<BattleResultReply>();
  const auto level = TD.getTable("ct_expedition_information").row(expedition.level);
  if (star > 0 && level) {
    // An entry in star is made for a win and not for a defeat. Sweep relies on this when it takes
    // the last entry.
    int& held = expedition.trials[level->int32Value("type")]->star[expedition.level];
    // No stars held means a first win, so this must be asked before the stars are updated.
    if (held == 0) resp->award = Give({level->strValue("first_item_reward")});
    // The best result stays: 2 stars followed by 1 remain 2, and more than 3 count as 3.
    held = std::max(held, std::min(star, 3));
    Victory& own = expedition.victories[expedition.level];
    const std::int64_t power = gExpeditionData.ownHeroAttackFight;
    // The first win takes its power as it is, since the initial 0 would otherwise stay the least.
    // The right side is worked out before the assignment, so own.time is still the old one there.
    own = {host::clocks.serverTime, own.time == 0 ? power : std::min(own.power, power)};
  }
  // The reply carries an award even if it is empty, after a defeat or a repeated win.
  if (!resp->award) resp->award = MakeRef<Award>();
  return {resp};
}

// Nobody else has won the last levels yet.
std::vector<ExpeditionClearRecord> ListVictories(std::int64_t levelId) {
  constexpr std::int64_t kLastOpen = 6;
  enum Type { kFirst, kLeastPower, kLatest };
  std::vector<ExpeditionClearRecord> victories;
  const auto level = TD.getTable("ct_expedition_information").row(levelId);
  if (level && level->intValue("order") <= kLastOpen) {
    // The rivals' victories are built around the power that EnterTrial gives to levels outside the
    // hero trial. For the first level it is 2'200, so they won with 4'400 and 1'900.
    const std::int64_t now = host::clocks.serverTime, power = 1'500 + 700 * level->intValue("order");
    victories.push_back({kFirst, Describe(2001), now - 9 * kDay * kMs, 2 * power, 7001});
    victories.push_back({kLeastPower, Describe(2002), now - 2 * kDay * kMs, power - 300, 0});
  }
  if (const auto own = expedition.victories.find(levelId); own != expedition.victories.end()) {
    const auto player = Describe(server.player.id.value_or(0));
    const auto [time, power] = own->second;
    // The last entry is still the rival with the least power here, so this must happen before the
    // player's latest win is added.
    if (!victories.empty() && power < victories.back().power) victories.back() = {kLeastPower, player, time, power};
    // On a level that no rival has won, the player's win is listed as the first.
    victories.push_back({victories.empty() ? kFirst : kLatest, player, time});
  }
  return victories;
}

// The reward is that of the last level won.
Ref<Award> Sweep(int type) {
  const auto trial = expedition.trials.find(type);
  // A trial without wins must stop here, since the last entry of an empty map can't be read.
  if (trial == expedition.trials.end() || trial->second->sweep <= 0 || trial->second->star.empty()) return {};
  --trial->second->sweep;
  // The map is sorted by level ID, so its last entry is the highest level won, whatever the order
  // of the wins.
  const auto level = TD.getTable("ct_expedition_information").row(trial->second->star.rbegin()->first);
  return Give({level->strValue("sweep_item_reward")});
}

Ref<Award> ClaimStars(int type, std::int64_t star) {
  const auto trial = expedition.trials.find(type);
  if (trial == expedition.trials.end()) return {};
  auto& claimed = trial->second->claimed;
  std::vector<std::string> rewards;
  for (const auto& reward : TD.getTable("ct_expedition_star_reward").rowsInt("type", type)) {
    const std::int64_t needed = reward->intValue("star");
    const bool isMeant = star == 0 || star == needed;
    // A star of 0 asks for what has been reached so far, another number for that reward alone.
    // ClaimOnce notes the claim and must stay last, or a reward out of reach would be marked as
    // claimed. The sample player has 3 + 2 stars in the hero trial and has claimed 3, so asking
    // with 0 brings what else needs up to 5.
    if (!isMeant || needed > CountStars(*trial->second) || !ClaimOnce(claimed, needed)) continue;
    rewards.push_back(reward->strValue("item_reward"));
    rewards.push_back(reward->strValue("res_reward"));
  }
  return rewards.empty() ? Ref<Award>() : Give(rewards);
}

BattleStartReply MakeHeroTrial(const ExpeditionStartRequest& request) {
  std::map<int, BattleHeroRecord> guards;
  if (const auto level = TD.getTable("ct_expedition_information").row(request.cfgId)) {
    for (const LevelHeroRecord& hero : GetBattleGarrisonHeroDatas(level->strValue("hero"))) {
      // Guards are keyed by their place; an unknown level leaves the map empty.
      guards[hero.heroBaseIndex] = {.modelId = hero.heroDataId, .level = hero.heroLv};
    }
  }
  return MakeSampleHeroBattle(BattlePvpType::Expedition_Hero, request.form.hero, guards);
}

const SampleWorldPart kExpedition([] {
  expedition = {};
  for (const int type : {ExpeditionType::hero, ExpeditionType::soldier, ExpeditionType::defend}) {
    expedition.trials[type] = EnterTrial(type);
  }
  EachSampleDay([] {
    // The trials are shared records, so the new number also shows in those already handed to a
    // reply.
    for (const auto& [type, trial] : expedition.trials) trial->sweep = kSweeps;
  });
  if (!isSamplePlayerNew) {
    expedition.trials[ExpeditionType::hero]->star = {{1001, 3}, {1002, 2}};
    expedition.trials[ExpeditionType::hero]->claimed = {3};
    expedition.trials[ExpeditionType::soldier]->star = {{2001, 3}};
    expedition.form.hero = {{1, 4007}, {3, 3006}};
    expedition.form.soldier.hero = {{7, 4007}};
  }
  expedition.form.soldier.soldier = {{5, {.bid = 5, .modelId = kRiflemen}}, {6, {.bid = 6, .modelId = kGunners}}};
  expedition.form.armyPower = {{1101, 12}, {1102, 18}, {1103, 30}, {1104, 55}};

  server.On<ExpeditionRequest>([](const ExpeditionRequest&) {
    // Done at each opening, before the form is copied, as troops may have been raised and the last
    // start replaced the form.
    CountElitePower();
    ExpeditionReply reply{.form = expedition.form};
    for (const auto& [type, trial] : expedition.trials) {
      trial->top1 = FindSampleTrialBest(type);
      reply.level.push_back(trial);
    }
    return reply;
  });
  server.On<ExpeditionStartRequest>([](const ExpeditionStartRequest& request) {
    constexpr std::int64_t kSoldierLevels = 2000;
    expedition.level = request.cfgId;
    expedition.form = request.form;
    // The ID tells the kind of battle: 1002 is fought by heroes, 2001 by soldiers.
    return request.cfgId < kSoldierLevels ? MakeHeroTrial(request) : MakeSampleBattle(request.form.soldier);
  });
  OnSampleBattleEnd<ExpeditionFinishRequest>([](const ExpeditionFinishRequest& request) {
    // The attempt counts as a deed whether it was won or not.
    NoteSampleDeed(SampleDeed::fight, 1, FUNC_UNLOCK_TYPE::expedition);
    return Finish(request.req.battleStar);
  });
  server.On<ExpeditionSweepRequest>([](const ExpeditionSweepRequest& request) {
    return ExpeditionAwardReply{Sweep(request.type)};
  });
  server.On<ExpeditionStarRewardRequest>([](const ExpeditionStarRewardRequest& request) {
    return ExpeditionAwardReply{ClaimStars(request.type, request.star)};
  });
  server.On<ExpeditionRecordRequest>([](const ExpeditionRecordRequest& request) {
    return ExpeditionRecordReply{ListVictories(request.cfgId)};
  });
});

}  // namespace

// An unknown trial counts as one without stars.
int CountSampleStars(int trial) {
  const auto found = expedition.trials.find(trial);
  return found == expedition.trials.end() ? 0 : CountStars(*found->second);
}
