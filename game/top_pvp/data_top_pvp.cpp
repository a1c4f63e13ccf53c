/*
 * Answers what the arena windows ask: which stage runs, how far the player came, what is still to
 * do and what cheering pays. Stage names become ranks through one table, and GetTopPvpClock turns
 * the running stage's start and config row into phases and the rank needed to be in the running.
 * The red point checks take that clock as it was made, so callers need a fresh one when a phase
 * may have passed. Tournaments of heroes and of sieges share the code; a flag or the activity's
 * kind picks their config rows.
 */
#include "game/top_pvp/data_top_pvp.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <utility>

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/while_here.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/player/config_models.h"
#include "game/top_pvp/windows/window_1220_top_pvp_main.h"
#include "game/top_pvp/windows/window_1233_top_pvp_win_or_fail.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/ui/window.h"

TopPvpData gTopPvpData;

void ClearTopPvpData() { gTopPvpData = TopPvpData(); }

namespace {

// Ranks as in kStages. kLastFinal also serves as a row number, which works because that stage has
// 8 for both.
constexpr int kGrouping = 1, kMassElection = 2, kLastFinal = 8;

struct Stage {
  std::string_view name;
  int number, row;  // its rank, and its row of ct_toparena_stage in tournaments of heroes
  std::string_view label;
};
// FINISHED shares rank 8 with the last final, so who reached the final still counts as in the
// running afterwards. Rank and row differ for GROUPING and FINISHED.
constexpr Stage kStages[] = {
    {"GROUPING", 1, 8, "loc_toparena_course_substage_8"},
    {"MASS_ELECTION", 2, 2, "loc_toparena_course_substage_1"},
    {"GROUP_QUARTER_FINAL", 3, 3, "loc_toparena_course_substage_2"},
    {"GROUP_SEMI_FINAL", 4, 4, "loc_toparena_course_substage_3"},
    {"GROUP_LAST_FINAL", 5, 5, "loc_toparena_course_substage_4"},
    {"QUARTER_FINAL", 6, 6, "loc_toparena_course_substage_5"},
    {"SEMI_FINAL", 7, 7, "loc_toparena_course_substage_6"},
    {"LAST_FINAL", 8, 8, "loc_toparena_course_substage_7"},
    {"FINISHED", 8, 9, "loc_toparena_course_cd_4"}};
constexpr int kRowsOfHeroes = 9;  // those of sieges follow

const Stage* FindStage(std::string_view name) {
  const auto found = std::ranges::find(kStages, name, &Stage::name);
  return found == std::end(kStages) ? nullptr : found;
}

std::int64_t GetStageLength(const ConfigRow& row) {
  return row.intValue("team_time") + row.intValue("paly_time") + row.intValue("over_time");
}

bool IsInTheRunning(const TopArenaRecord& topArena, int maxStage) {
  const int reached = GetTopPvpStageNumber(topArena.selfHighStage);
  // An unknown or empty stage name has rank 0 and is kept out here, whatever maxStage is.
  return topArena.matched && reached > 0 && reached >= maxStage;
}

}  // namespace

// ---- Tournaments ----

Ref<ActivityRecord> TopPvpActivityByFuncId(int funcId) {
  for (const auto& activity : GetActivityListByModuleId(ActivityType::topPvp)) {
    const auto row = TD.getTable("ct_activity").row(activity->activityId);
    if (row && row->intValue("type") == funcId) return activity;
  }
  return {};
}

int TopPvpGetTypeByActId(std::int64_t actId) {
  const auto row = TD.getTable("ct_activity").row(actId);
  return row ? row->int32Value("param1") : 0;
}

Ref<TopArenaRecord> GetTopArena(std::int64_t actId) {
  const auto activity = GetActivityByActId(actId);
  return activity ? activity->topArena : Ref<TopArenaRecord>();
}

void OpenTopPvpMainView(int funcId, bool isBattleBack) {
  const auto activity = TopPvpActivityByFuncId(funcId);
  if (!activity) return;
  const std::int64_t actId = activity->activityId;
  // Two requests run one after the other: the activity, then the season's history, whose timing
  // the window needs. The record is looked up inside the callback, so that it is the one held
  // after the request.
  RequestActivityById(actId, [=] {
    const auto topArena = GetTopArena(actId);
    // Unknown stages have rank 0 and end here together with the grouping.
    if (!topArena || GetTopPvpStageNumber(topArena->stage) <= kGrouping) return;
    const int zoneNumber = FindRecord(topArena->groupIndex, topArena->gid);
    RequestTopPvpRankHistory(actId, topArena->periodId, zoneNumber, WhileHere([=](const ServerTiming& season) {
                               gTopPvpData.backFuncType = funcId;
                               OpenWindow(kTopPvpWindow, TopPvpMainParam{actId, isBattleBack, season});
                             }));
  });
}

// ---- Stages ----

int GetTopPvpStageNumber(std::string_view stage) {
  const Stage* found = FindStage(stage);
  return found ? found->number : 0;
}

std::string GetTopPvpStageLabel(std::string_view stage) {
  const Stage* found = FindStage(stage);
  return found ? std::string(found->label) : "";
}

Ref<ConfigRow> GetTopPvpStageCfg(std::string_view stage, bool isHero) {
  const Stage* found = FindStage(stage);
  // An unknown name falls back to the last final's row. QUARTER_FINAL takes row 6 for heroes and
  // 15 for sieges.
  const int row = found ? found->row : kLastFinal;
  return TD.getTable("ct_toparena_stage").row(isHero ? row : row + kRowsOfHeroes);
}

std::optional<std::int64_t> GetTopPvpStageToTime(std::int64_t actId, int stageNumber) {
  const auto activity = GetActivityByActId(actId);
  if (!activity) return {};
  const int kind = TopPvpGetTypeByActId(actId);
  // The stage number serves as a row number here, which fits the stages from 2 to 8.
  const int target = kind == kTopPvpSiegeKind ? stageNumber + kRowsOfHeroes : stageNumber;
  std::int64_t time = activity->startAt / 1000 + 10;
  for (const auto& row : TD.getTable("ct_toparena_stage").m_rows) {
    // Adds up the stages before the wanted one. For stage 4 of a siege the target is 13; the type
    // check keeps out the heroes' rows, whose numbers are lower too.
    if (row->intValue("id") < target && row->intValue("type") == kind) time += GetStageLength(*row);
  }
  return time;
}

TopPvpClock GetTopPvpClock(const TopArenaRecord& topArena, bool isHero) {
  TopPvpClock clock;
  const std::int64_t start = topArena.timing.startTime / 1000, now = ServerSeconds();
  const auto row = GetTopPvpStageCfg(topArena.stage, isHero);
  // Without a row the lengths are 0 and the three ends fall on the start.
  const auto length = [&](std::string_view column) { return row ? row->intValue(column) : 0; };
  clock.teamEnd = start + length("team_time");
  clock.playEnd = clock.teamEnd + length("paly_time");
  clock.overEnd = clock.playEnd + length("over_time");
  // An end belongs to the next phase. Start 1000 with lengths 600, 60 and 300 gives the ends 1600,
  // 1660 and 1960, so 1650 is locked. From overEnd on, stateNum keeps its default.
  if (now < clock.teamEnd) {
    clock.stateNum = TopPvpClock::kTeams;
  } else if (now < clock.playEnd) {
    clock.stateNum = TopPvpClock::kLocked;
  } else if (now < clock.overEnd) {
    clock.stateNum = TopPvpClock::kBattle;
  }
  const int number = GetTopPvpStageNumber(topArena.stage);
  // In the mass election rank 1 is enough while teams can be set, so players still at the grouping
  // rank count; after that rank 2 is needed. The grouping and unknown stages ask for rank 8.
  clock.maxStage = number > kMassElection ? number : number < kMassElection ? kLastFinal : now < clock.teamEnd ? 1 : 2;
  return clock;
}

std::vector<TopPvpMatch> TopPvpGetBattleMatch(const TopArenaRecord& topArena) {
  // Goes by the highest stage that the player reached, not by the one that is running. The mass
  // election has no bracket and gives an empty list, as does an unknown stage.
  const std::string& stage = topArena.selfHighStage;
  const auto found = topArena.groupStage.find(topArena.selfSubGrpId);
  // Static, because group may refer to it when the player's group isn't in the map.
  static const TopPvpBracket none;
  const TopPvpBracket& group = found == topArena.groupStage.end() ? none : found->second;
  const TopPvpBracket& finals = topArena.groupFinal;
  const auto one = [](const std::optional<TopPvpMatch>& match) {
    return match ? std::vector<TopPvpMatch>{*match} : std::vector<TopPvpMatch>();
  };
  if (stage == "GROUP_QUARTER_FINAL") return group.quarter;
  if (stage == "GROUP_SEMI_FINAL") return group.semi;
  if (stage == "GROUP_LAST_FINAL") return one(group.last);
  if (stage == "QUARTER_FINAL") return finals.quarter;
  if (stage == "SEMI_FINAL") return finals.semi;
  // The last stage has two matches; the second is taken when the first is missing or the player
  // isn't in it.
  if (stage == "LAST_FINAL") return one(finals.last && GetOwnSide(*finals.last) ? finals.last : finals.last2);
  return {};
}

// The pointer leads into the match, so it mustn't outlive it; null when the player is on neither
// side.
const TopPvpMatchSide* GetOwnSide(const TopPvpMatch& match) {
  const std::int64_t own = DataPlayer.GetPlayerID().value_or(0);
  if (match.left.pid == own) return &match.left;
  return match.right.pid == own ? &match.right : nullptr;
}

bool HasOwnFightLeft(const TopArenaRecord& topArena) {
  return std::ranges::any_of(TopPvpGetBattleMatch(topArena), [](const TopPvpMatch& match) {
    const TopPvpMatchSide* own = GetOwnSide(match);
    return own && std::ranges::any_of(own->form, [](const auto& fight) {
             // Entries with keys other than 1 to 3 are passed over.
             return fight.first >= 1 && fight.first <= 3 && !fight.second.win;
           });
  });
}

double GetFightSeconds(FightInterval interval) {
  const auto row = TD.getTable("ct_activity_config").row(static_cast<int>(interval));
  // A missing row or a text that isn't a number gives 0 seconds.
  return row ? ToNumber(row->strValue("para")).value_or(0) : 0;
}

// ---- Red points ----

bool TopPvpCheckTeamRed(const TopArenaRecord& topArena, int team) {
  // A team that was never stored and one without heroes count the same.
  const auto found = topArena.form.find(team);
  return found == topArena.form.end() || found->second.hero.empty();
}

bool TopPvpGetTeamRed(const TopArenaRecord& topArena, const TopPvpClock& clock, TopPvpTeams teams, bool isHero) {
  if (clock.stateNum != TopPvpClock::kTeams || !IsInTheRunning(topArena, clock.maxStage)) return false;
  // Three teams are needed after the mass election and one during it, when maxStage is 1 or 2.
  const int count = clock.maxStage > kMassElection ? 3 : 1;
  for (int i = 0; i < count; ++i) {
    if (teams != TopPvpTeams::kDefence && TopPvpCheckTeamRed(topArena, 1 + i)) return true;
    // Tournaments of heroes have no defenders to check, so asking for kDefence there gives false.
    if (teams != TopPvpTeams::kAttack && !isHero && TopPvpCheckTeamRed(topArena, kBeforeDefenders + 1 + i)) return true;
  }
  return false;
}

bool TopPvpGetTabRed(const TopArenaRecord& topArena, const TopPvpClock& clock, bool isHero) {
  if (!IsInTheRunning(topArena, clock.maxStage)) return false;
  if (clock.stateNum == TopPvpClock::kTeams) {
    return TopPvpGetTeamRed(topArena, clock, isHero ? TopPvpTeams::kAttack : TopPvpTeams::kBoth, isHero);
  }
  if (clock.stateNum != TopPvpClock::kBattle) return false;
  if (isHero) {
    const int fights = clock.maxStage == kMassElection ? 7 : 3;
    // Hero fights run by themselves, so the point goes by time: with 20 seconds a fight and 3
    // fights it stays for 60 seconds after playEnd.
    return static_cast<double>(clock.playEnd) + fights * GetFightSeconds(FightInterval::kBracket) >
           ExactServerSeconds();
  }
  // Sieges go by what is left to fight instead: opponents in the mass election, the own match in
  // later stages.
  if (clock.maxStage == kMassElection) {
    return std::ranges::any_of(topArena.massOpponent, [](const auto& entry) { return !entry.second.IsFought(); });
  }
  return HasOwnFightLeft(topArena);
}

// ---- Cheering ----

std::string TopPvpCheerOdds(double totalNum, double num, double power1, double power2) {
  constexpr double kLeast = 1.1, kMost = 20;
  if (totalNum <= 0) return "1.1";
  const auto scale = [](double power) { return std::round(power / 100'000 * 1e6) / 1e6; };
  const double p1 = scale(power1), p2 = scale(power2);
  const double share = num / totalNum;
  // A share of exactly 0.7 isn't crowded yet. Above it the payout drops and the share of cheers
  // weighs less against the strength.
  const bool isCrowded = share > 0.7;
  const double payout = isCrowded ? 0.8 : 0.85, weight = isCrowded ? 0.9 : 0.8;
  const double squares = p1 * p1 + p2 * p2;
  // Squares widen the gap between the two: powers of 2 to 1 give a chance of 0.8, not 0.67. Two
  // powers of 0 count as even.
  const double chance = squares > 0 ? p1 * p1 / squares : 0.5;
  const double divisor = weight * chance + (1 - weight) * share;
  // Even powers and 50 of 100 cheers give a divisor of 0.5 and odds of 0.85 / 0.5, shown as 1.70.
  // The divisor is 0 when the side has neither power nor cheers, and the odds are then the
  // highest.
  const double odds = divisor > 0 ? payout / divisor : kMost;
  std::array<char, 16> text;
  std::snprintf(text.data(), text.size(), "%.2f", std::clamp(odds, kLeast, kMost));
  return text.data();
}

// ---- The result of a stage ----

void TopPvpOpenSetPopState(int curSeason) {
  // Runs once a season; otherwise results that were already shown would be armed again.
  if (PreferencesStore.getIntegerForKey("top_pvp_season", -1) == curSeason) return;
  // Arms one result for each stage from 3 to 7; TopPvpOpenWinOrFail clears the flag when it shows
  // that result.
  for (int stage = 3; stage <= 7; ++stage) PreferencesStore.setBoolForKey("top_pvp_pop_" + ToText(stage), true);
  PreferencesStore.setIntegerForKey("top_pvp_season", curSeason);
}

void TopPvpOpenWinOrFail(const TopArenaRecord& topArena, int maxStage, std::function<void()> callBack) {
  const int reached = GetTopPvpStageNumber(topArena.selfHighStage);
  const std::string key = "top_pvp_pop_" + ToText(reached);
  // With nothing to show the callback runs at once; otherwise it is handed to the window, so the
  // caller's next step isn't lost either way.
  if (!topArena.matched || !PreferencesStore.getBoolForKey(key)) {
    if (callBack) callBack();
    return;
  }
  PreferencesStore.setBoolForKey(key, false);
  // Reaching the needed rank is a win: rank 5 with maxStage 5 wins, with maxStage 6 it is a
  // defeat.
  OpenWindow(TopPvpWinOrFailParam{reached >= maxStage, std::move(callBack), reached, maxStage});
}

// ---- Config ----

std::vector<Ref<ConfigRow>> GetTopPvpReward(std::int64_t actId) {
  return SortRows(TD.getTable("ct_toparena_rank").rowsInt("type", TopPvpGetTypeByActId(actId)), "id");
}

// ---- Teams ----

bool CheckIsTopPvpHero(std::int64_t heroModelId) {
  // Looks at the line-up in gEmbattleData, while TopPvpcheckJoinHero looks at the teams in the
  // record. Both compare models, so a second hero of the same model counts too; slots whose hero
  // isn't found are skipped.
  return std::ranges::any_of(gEmbattleData.attackList, [=](const auto& slot) {
    const auto hero = GetHeroDataByHeroId(slot.second);
    return hero && hero->modelId == heroModelId;
  });
}

bool TopPvpcheckJoinHero(std::int64_t actId, int emBattleType, std::int64_t heroModelId) {
  constexpr int kLastAttacker = 3;
  const auto topArena = GetTopArena(actId);
  if (!topArena) return false;
  for (const auto& [index, team] : topArena->form) {
    // kSiegeAttack looks through teams 1 to 3, any other type through those with higher numbers.
    if ((index <= kLastAttacker) != (emBattleType == kSiegeAttack)) continue;
    for (const auto& [slot, heroId] : team.hero) {
      const auto hero = GetHeroDataByHeroId(heroId);
      if (hero && hero->modelId == heroModelId) return true;
    }
  }
  return false;
}

void TopPvpInitData(std::map<int, TeamRecord>& teams) {
  // try_emplace leaves teams that exist as they are and adds empty ones for the rest, so it can
  // run again on a filled map.
  for (const int team : {1, 2, 3, 11, 12, 13}) teams.try_emplace(team);
}
