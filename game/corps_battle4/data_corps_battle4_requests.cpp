/*
 * Sends the war's requests and stores what comes back. The map's reply replaces the stored war, a
 * battle's end fills the result fields, and rewards are booked and shown through one shared
 * helper. Callers' callbacks for the map, a visit, a battle's end and a report run after the store
 * is up to date, so they can read from it. Many requests look up the running war's region
 * themselves instead of taking it from the caller.
 */
#include <utility>

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/event_records.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "game/items/award.h"
#include "game/maze/ore_messages.h"
#include "game/player/data_player.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/net/network.h"

namespace {

void Take(const ScrumWarMapReply& part, bool isReset) {
  // Alliances go in before points, because painting a point looks up its holder with
  // GetAlliancesById.
  gCorpsBattle4Data.UpdateAllianceData(part.alliance, isReset);
  gCorpsBattle4Data.UpdatePointData(part.point, isReset);
  gCorpsBattle4Data.UpdatePlayerData(part.player);
}

// Shared by the task and result rewards. The award is booked before its view opens, and the
// callback is handed to that view instead of being called here.
std::function<void(const ScrumWarRewardReply&)> BookReward(std::function<void()> callback) {
  return [callback = std::move(callback)](const ScrumWarRewardReply& reply) {
    const Ref<Award> award = reply.award;
    HandleRewardData(award);
    UpdateActivityRewardAndOpenView(award, callback);
  };
}

}  // namespace

std::int64_t GetScrumWarRegion() {
  const auto activity = GetActivityByModuleId(ActivityType::corpsBattle4);
  // The activity can be there without its scrumWar part, so both are checked. Requests built on
  // this send region 0 when there is no war.
  return activity && activity->scrumWar ? activity->scrumWar->regionId : 0;
}

// ---- Requests ----

void RequestIntoCorpsBattle4Map(std::int64_t regionId, std::function<void()> callback) {
  SendRequest(ScrumWarMapRequest{regionId}, [callback = std::move(callback)](const ScrumWarMapReply& reply) {
    Take(reply, true);
    if (callback) callback();
  });
}

void RequestInspectCorps4Battle(const ScrumWarInspection& param,
                                std::function<void(const Ref<OtherPlayerInfoRecord>& city)> callback) {
  // What was kept of an earlier visit goes before the request is sent, so it can't be taken for
  // the new city while the answer is on its way.
  ForgetVisitedBuffs();
  gPlayerData.otherPlayerInfo = {};  // without its bonuses, a visit has to ask for it anew
  SendRequest(ScrumWarInspectRequest{param.pointId, param.regionId},
              [alliance = param.alliance, callback = std::move(callback)](OtherPlayerInfoRecord& reply) {
                const auto city = MakeRef<OtherPlayerInfoRecord>(std::move(reply));
                // The request doesn't send the alliance, so the one the caller passed in is
                // attached to the answer.
                city->alliance = alliance;
                gPlayerData.otherPlayerInfo = city;
                // The visit and the attribute buffs each keep the nation. Both are set before the
                // callback, which may show the city.
                gAttributeBuff.otherNation = DataEnemyCity.m_dataVisit.nation = city->nation;
                if (callback) callback(city);
              });
}

void RequestCorps4BattleOver(const BattleOutcome& outcome, std::function<void()> callback) {
  SendRequest(ScrumWarOverRequest{outcome}, [callback = std::move(callback)](const ScrumWarOverReply& reply) {
    gCorpsBattle4Data.battleResultData = reply.response;
    // The loss record and the score are two separate fields in the store; ClearCorpsBattle4Data
    // keeps the score but not the record.
    gCorpsBattle4Data.battleResultDataScore = reply.score;
    if (callback) callback();
  });
}

void RequestUseSkillPoint(int skillId, int pointId) {
  SendRequest(ScrumWarSkillRequest{GetScrumWarRegion(), skillId, pointId});
}

void RequestOccupyPoint(int pointId, std::function<void()> callback) {
  SendRequest(ScrumWarOccupyRequest{pointId, GetScrumWarRegion()}, IfRead(std::move(callback)));
}

void RequestChangeTeam(bool attack, const std::map<std::int64_t, std::int64_t>& heroes,
                       std::function<void()> callback) {
  // The inner braces fill the base SaveFormationFields: heroes first, then whether it is the
  // attacking team.
  SendRequest(ScrumWarTeamRequest{{heroes, attack}}, IfRead(std::move(callback)));
}

void RequestCorpsBattle4Applying(std::function<void()> callback) {
  SendRequest(ScrumWarApplyRequest{}, IfRead(std::move(callback)));
}

void RequestCorpsBattle4GetTeam(std::function<void()> callback) {
  // The war has no message of its own for this and uses the formation request from the ore
  // messages.
  SendRequest(OreFormationRequest{}, IfRead(std::move(callback)));
}

void RequestCorpsBat4ReciveTaskReward(std::int64_t taskId, std::function<void()> callback) {
  SendRequest(ScrumWarTaskRequest{taskId, GetScrumWarRegion()}, BookReward(std::move(callback)));
}

void RequestCorpsBat4ResultReward(std::function<void()> callback) {
  SendRequest(ScrumWarResultRewardRequest{GetScrumWarRegion()}, BookReward(std::move(callback)));
}

void RequestQuitMap(std::function<void()> callback) { SendRequest(ScrumWarQuitRequest{}, IfRead(std::move(callback))); }

void RequestUnitFlag(int pointId, const std::optional<MapMarkRecord>& mark, std::function<void()> callback) {
  ScrumWarMarkRequest request{.pointId = pointId, .regionId = GetScrumWarRegion(), .mark = mark};
  // No mark means taking the existing one away, which the server is told by `cancel`.
  if (!mark) request.cancel = true;
  SendRequest(request, IfRead(std::move(callback)));
}

void RequestReportLog(ScrumWarReportKind type, std::function<void()> callback) {
  // The player's id goes out as 0 while it isn't known.
  SendRequest(ScrumWarReportRequest{static_cast<int>(type), DataPlayer.GetPlayerID().value_or(0)},
              [callback = std::move(callback)](const ScrumWarReportReply& reply) {
                // The reply's own type decides what is replaced, not the kind that was asked for.
                // An unknown type changes nothing, but the callback still runs.
                if (reply.type == "scrum_war_view") gCorpsBattle4Data.view = reply.view;
                if (reply.type == "scrum_war_report") gCorpsBattle4Data.report = reply.report;
                if (reply.type == "scrum_war_log") gCorpsBattle4Data.logs = reply.log;
                if (callback) callback();
              });
}
