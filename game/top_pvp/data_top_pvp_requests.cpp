/*
 * Sends the tournament's requests and turns the replies into changed state, events and windows.
 * What a function does with its answer sits in a lambda that runs later than the call, so it
 * copies what it needs. Callbacks with a default argument are tested before use; the others must
 * be given, since calling an empty std::function throws. Starting a fight goes furthest: LoadFight
 * prepares a battle whose own callbacks report the outcome and show the result. Shared state is
 * written here as well: the opponent and the past winners in gTopPvpData, the battle's id in
 * gHeroArenaData, and a saved team in the player's TopArenaRecord.
 */
#include <utility>

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/arena/data_hero_arena.h"
#include "game/arena/windows/window_471_hero_arena_battle_result.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/warnings.h"
#include "game/top_pvp/top_pvp_messages.h"
#include "game/top_pvp/windows/window_1225_top_pvp_report.h"
#include "host/net/network.h"
#include "host/ui/window.h"

namespace {

// Needs reply.startBattle, which the caller tests; enemyPlayer may be empty and then counts as
// nation 0. The lambdas take ids instead of the reply, because they run after the battle, when the
// reply is gone.
void LoadFight(const TopPvpStartReply& reply, int formId) {
  BattleLoading loading =
      MakeCityBattle(BattlePvpType::TopArena, reply.startBattle, reply.enemyPlayer ? reply.enemyPlayer->nation : 0);
  // `answered` is called from the reply, so whoever waits for it goes on only after the server has
  // answered the result.
  loading.finish =
      [actId = reply.actId, battleId = reply.battleId](const BattleOutcome& outcome, std::function<void()> answered) {
        SendRequest(TopPvpResultRequest{actId, battleId, outcome.starNum, outcome.buildDestoryRate},
                    [answered = std::move(answered)](const EmptyReply&) { answered(); });
      };
  loading.showResult = [actId = reply.actId, formId](const BattleOutcome& outcome) {
    HeroArenaResultParam result{.pvpType = BattlePvpType::TopArena, .isWon = outcome.starNum > 0};
    const auto topArena = GetTopArena(actId);
    // The team is looked up when the battle is over; without a record or that team the window
    // opens with no heroes. The test with contains also keeps operator[] from adding an empty
    // team.
    if (topArena && topArena->form.contains(formId)) result.heroes = topArena->form[formId].hero;
    OpenWindow(std::move(result));
  };
  loading.back = {.event = EVENT_TYPE::e_event_type_top_pvp_battle_back};
  // When LoadBattle returns false, nothing below is written, and the ids and opponent of the fight
  // before stay.
  if (!LoadBattle(std::move(loading))) return;
  gHeroArenaData.battleId = reply.battleId;
  gTopPvpData.enemyPlayer = reply.enemyPlayer;
  gTopPvpData.enemyAlliance = reply.enemyAlliance;
}

}  // namespace

// [=] copies the whole team, although `form` is a reference, so the caller may change or drop his
// own before the reply. The local record takes the team only with the reply, and before the event,
// so that views repaint with the new one.
void RequestTopPvpTeam(std::int64_t actId, int team, const TeamRecord& form, std::function<void()> callback) {
  SendRequest(TopPvpTeamRequest{actId, team, form}, [=](const EmptyReply&) {
    if (const auto topArena = GetTopArena(actId)) topArena->form[team] = form;
    PostEvent(EVENT_TYPE::e_event_type_top_arena_update_view);
    if (callback) callback();
  });
}

void RequestTopPvpStartBattle(const TopPvpStartParam& param, std::function<void()> callback) {
  TopPvpStartRequest request;
  request.actId = param.actId;
  request.formId = param.formId;
  request.targetPid = param.targetPid;
  SendRequest(request, [actId = param.actId, formId = param.formId,
                        callback = std::move(callback)](const TopPvpStartReply& reply) {
    if (reply.winDirect) {
      WarnKey("loc_toparena_battle_tips2");
      return RequestActivityById(actId, [] { PostEvent(EVENT_TYPE::e_event_type_top_arena_update_view); });
    }
    // Neither a direct win nor a battle to load: nothing happens, and the callback doesn't run.
    if (!reply.startBattle) return;
    LoadFight(reply, formId);
    if (callback) callback();
  });
}

void RequestTopPvpCheer1(const TopPvpMatchAddress& match, std::int64_t targetPid, std::int64_t score,
                         std::function<void()> callback) {
  SendRequest(TopPvpCheerRequest{match.actId, match.groupId, match.subGrpId, match.subGrpIndex, targetPid, score},
              [callback = std::move(callback)](const EmptyReply&) {
                PostEvent(EVENT_TYPE::e_event_type_top_arena_update_cheer);
                PostEvent(EVENT_TYPE::e_event_type_top_arena_update_view);
                if (callback) callback();
              });
}

// With subGrpIndex 0 this asks for the tallies of a whole stage, which is how the bracket marks
// the player's cheers; with an index, for one match.
void RequestTopPvpCheer2(const TopPvpMatchAddress& match, int stageNumber,
                         std::function<void(const TopPvpCheerReply&)> callback) {
  SendRequest(TopPvpTallyRequest{match.actId, match.groupId, match.subGrpId, match.subGrpIndex, stageNumber},
              [callback = std::move(callback)](const TopPvpCheerReply& reply) { callback(reply); });
}

void RequestTopPvpCheerList(std::int64_t actId, std::int64_t groupId,
                            std::function<void(const std::vector<TopPvpCheerRecord>&)> callback) {
  SendRequest(TopPvpCheerListRequest{actId, groupId}, [callback = std::move(callback)](const auto& reply) {
    callback(reply.encourage);
  });
}

void RequestTopPvpChangeArea(std::int64_t actId, std::int64_t groupId,
                             std::function<void(const Ref<TopArenaRecord>&)> callback) {
  SendRequest(TopPvpZoneRequest{actId, groupId}, [callback = std::move(callback)](const TopPvpZoneReply& reply) {
    // A reply without an arena is dropped, so the caller can't count on the callback to end a
    // waiting state.
    if (reply.arena) callback(reply.arena);
  });
}

void RequestTopPvpBattleReport(const TopPvpMatchAddress& match, int stageNumber,
                               std::function<void(const TopPvpMatchReport&)> callback) {
  SendRequest(TopPvpMatchReportRequest{match.actId, match.groupId, match.subGrpId, match.subGrpIndex, stageNumber},
              [callback = std::move(callback)](const TopPvpMatchReport& reply) { callback(reply); });
}

void RequestTopPvpRank8(std::int64_t actId, int periodId, int groupIndex,
                        std::function<void(const std::vector<PlayerCardRecord>&)> callback) {
  SendRequestQuietly(TopPvpTopEightRequest{actId, periodId, groupIndex},
                     [callback = std::move(callback)](const TopPvpWinnersReply& reply) { callback(reply.player); });
}

void RequestTopPvpRankHistory(std::int64_t actId, int periodId, int groupIndex,
                              std::function<void(const ServerTiming& season)> callback) {
  SendRequestQuietly(TopPvpHistoryRequest{actId, periodId, groupIndex},
                     [callback = std::move(callback)](const TopPvpWinnersReply& reply) {
                       // Replaces the winners of the last query as a whole, and before the
                       // callback, which can therefore read them from gTopPvpData.
                       gTopPvpData.rankHistory = reply.player;
                       const ServerTiming season = reply.timing;
                       if (callback) callback(season);
                     });
}

void TopPvpOpenReport(WindowBase& asking, std::int64_t actId) {
  SendRequestQuietly(TopPvpOwnReportsRequest{actId}, asking.WhileOpen([actId](const TopPvpOwnReportsReply& reply) {
    TopPvpReportParam param{.actId = actId};
    for (const TopPvpOwnReport& report : reply.report) {
      // Takes the report that fits the kind of tournament and skips entries without one. The
      // window opens even if none is left.
      const auto& battle = IsTopPvpHeroKind(actId) ? report.arena : report.city;
      if (battle) param.report.push_back(battle);
    }
    OpenWindow(std::move(param));
  }));
}

void FirstIntoGame() {
  for (const auto& activity : GetActivityListByModuleId(ActivityType::topPvp)) {
    // The event is posted once for each tournament, as its refresh is answered: with two running,
    // twice.
    RequestActivityById(activity->activityId, [] { PostEvent(EVENT_TYPE::e_event_type_login_msg_act_back); });
  }
}
