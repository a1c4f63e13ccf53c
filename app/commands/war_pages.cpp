/*
 * Brings two kinds of war activity, the table war and the scrum war, into one form, and tells
 * their state, signs up for them and enters their maps. Look turns either record into a War with a
 * common stage, and the public functions decide from that. A third war, SCENE_CORPS_BATTLE, has no
 * such record here: it is entered after a request of its own. What can't be done ends in a
 * Refusal.
 */
#include "app/commands/war_pages.h"

#include <algorithm>

#include "app/command.h"
#include "app/commands/activities.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "host/host.h"

namespace {

// The order counts: a stage is an index into kStages, its place in kScrumStages gives the same
// number, and stages are compared with >=.
enum Stage { kSignUp, kMatching, kBattle, kSettlement };
constexpr const char* kStages[] = {
    "The alliances sign up", "Opponents are being found", "The battle is on", "The battle is over"};
constexpr const char* kScrumStages[] = {"APPLYING", "MATCHING", "FIGHTING", "FINISHED"};

struct War {
  std::ptrdiff_t stage = kSignUp;
  ServerTiming timing;
  bool isApplied = false, isCombatant = false;
};

// Call it only after IsWar: without a table war, the scrum war is dereferenced unchecked.
War Look(const ActivityRecord& activity) {
  if (const auto& war = activity.tableWar) {
    // Table wars count their stages from 1, so 3 becomes 2, kBattle. Clamping keeps the index
    // within kStages: 0 becomes kSignUp, 9 becomes kSettlement.
    return {std::clamp<std::ptrdiff_t>(war->stage - 1, kSignUp, kSettlement), war->stateTiming, war->applied,
            war->participant};
  }
  const ScrumWarActivityRecord& war = *activity.scrumWar;
  const auto stage = std::ranges::find(kScrumStages, war.state) - kScrumStages;
  // An unknown state is found at the end, 4, and is cut to 3, kSettlement.
  return {std::min<std::ptrdiff_t>(stage, kSettlement), war.timing, war.applied, war.combatant};
}

bool IsWar(const ActivityRecord& activity) { return activity.tableWar || activity.scrumWar; }

bool CanFight(const War& war) { return war.stage == kBattle && war.isCombatant && IsHasCorps(); }

}  // namespace

std::string DescribeWarPage(const ActivityRecord& activity) {
  if (!IsWar(activity)) return {};
  const War war = Look(activity);
  const std::int64_t left = war.timing.EndSecond() - ServerSeconds();
  // The first case that holds wins. From the battle on, an alliance that signed up but isn't a
  // combatant reads that it doesn't fight, not that it has signed up.
  const char* part =
      !IsHasCorps()                              ? "  You have no alliance.\n"
      : war.stage >= kBattle && !war.isCombatant ? "  You don't fight in this round.\n"
      : war.isApplied                            ? "  Your alliance has signed up.\n"
                                                 : "  Your alliance hasn't signed up.\n";
  const char* way =
      !CanFight(war)      ? ""
      : activity.tableWar ? "  \"scene table war\" leads there\n"
                          : "  \"scene scrum war\" leads there\n";
  return std::string("  ") + kStages[war.stage] + "; " + Local::FormatRestTime(left) + " left\n" + part + way;
}

void SignUpForWar(const ActivityRecord& activity) {
  RequireAlliance();
  if (!IsWar(activity) || Look(activity).stage != kSignUp) throw Refusal("you can't sign up there now");
  if (Look(activity).isApplied) throw Refusal("your alliance has signed up already");
  constexpr int kApply = 1;
  activity.tableWar ? RequestCorpsCardSignUp(kApply) : RequestCorpsBattle4Applying();
}

bool EnterWarFromPage(int sceneType) {
  const bool isTableWar = sceneType == SCENE_TYPE::SCENE_CORPS_CARD;
  const bool isLegionWar = sceneType == SCENE_TYPE::SCENE_CORPS_BATTLE;
  if (!isTableWar && !isLegionWar && sceneType != SCENE_TYPE::SCENE_CORPS_BATTLE4) return false;
  RequireAlliance();
  if (isLegionWar) {
    // The request and the settling have to come before the check, which would otherwise judge by
    // what was known before.
    RequestCorpsBattleData();
    host::Settle();
    if (!CheckIsCorpsBattleing()) throw Refusal("your alliance has no battle there now; see: open 750");
    OpenCorpsBattleMap();
    return true;
  }
  const auto listed = GetActivityByModuleId(isTableWar ? ActivityType::rockoverBattle : ActivityType::corpsBattle4);
  if (!listed) throw Refusal("this war isn't running");
  const auto activity = FetchActivity(listed->activityId);
  // The fetched record decides, not the listed one, which only gives the ID.
  if (!IsWar(*activity) || !CanFight(Look(*activity))) {
    throw Refusal("your alliance has no battle there now; see: page " + ToText(listed->activityId));
  }
  isTableWar ? OpenCorpsCardScene() : gCorpsBattle4Data.EnterCorpBattle4Map(GetScrumWarRegion());
  return true;
}
