/*
 * Brings the server's answers and pushes about the war into gCorpsBattleData and tells the windows
 * by events. Requests write their answers to the store in their callbacks; the Update and Delete
 * functions merge what the pushes carry and ask for a redraw of the points they touch. Where the
 * player's troop stands follows from two sources, his player record and his march, and the march
 * wins while there is one. A fight goes from the formation to the start, the loading and the
 * finish, whose answer waits in the store until the result is shown.
 */
#include <algorithm>
#include <utility>

#include "game/battle/formation_start.h"
#include "game/battle/windows/window_911_battle_result.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/save_formation.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "game/task/war_tasks.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"

namespace {

// Takes over the stage answer. isAtHome says whether the troop may be put back at the
// headquarters; when false, the places of troop and garrison stay as they are.
void Store(const CorpsBattleStageReply& reply, bool isAtHome) {
  CorpsBattleData& data = gCorpsBattleData;
  data.stage = reply.stage.value_or(1);
  data.stageTiming = reply.stageTiming;
  data.applyRuleData = reply.rule;
  data.applyStageData = reply.applyStage;
  data.matchStageData = reply.matchStage;
  data.prepareStageData = reply.prepareStage;
  data.isCombatant = reply.isCombatant;
  data.alliWins = reply.alliWins;
  // A missing side or a baseId of 0 falls back to the usual point. With bases 25 and 1, selfHQId
  // becomes 25, enemyHQId 1 and leftSide false; with no sides at all it is 1, 25 and true.
  const auto getBase = [](const auto& side, int usual) { return side && side->baseId != 0 ? side->baseId : usual; };
  data.selfHQId = getBase(reply.prepareStage.mine, 1);
  data.enemyHQId = getBase(reply.prepareStage.other, 25);
  data.leftSide = data.selfHQId == 1;
  if (isAtHome) data.garrisonPointId = data.stayPointId = data.selfHQId;
  // Enrolment is reported in a different record in each of these two stages. From the preparation
  // on neither is read, so isApply keeps its last value.
  if (data.stage == CorpsBattleStage::Stage_Apply) data.isApply = reply.applyStage.isApply;
  if (data.stage == CorpsBattleStage::Stage_Match) data.isApply = reply.matchStage.isApply;
  if (data.stage >= CorpsBattleStage::Stage_Battle_PrePare) data.isMatch = reply.prepareStage.matchResult;
}

// Takes over the whole battlefield. The player has to be stored before the marches are gone
// through, because his own march is found by data.player.playerId.
void Store(const CorpsBattleEnterReply& reply) {
  CorpsBattleData& data = gCorpsBattleData;
  // Tells a stage request still under way that the troop's place is now known, so that its answer
  // doesn't move the troop home.
  ++data.fieldAnswers;
  data.player = reply.player;
  UpdateCorpsBattleTask(reply.tasks, true);
  data.garrisonPointId = data.stayPointId = reply.player.pointId;
  data.mineAlliance = reply.mineAlliance;
  data.otherAlliance = reply.otherAlliance;
  data.occupyPointNum = reply.mineAlliance.preparedPoints;
  // An answer without points keeps those already known; otherwise the old list is dropped
  // completely.
  if (!reply.points.empty()) {
    data.pointList.clear();
    for (const auto& point : reply.points) data.pointList[point->id] = point;
  }
  // The map is passed by value, so the function can write to playerMarchMap while it walks the
  // copy. With a player record at point 1 and a march staying at 7, stayPointId ends as 7 and
  // garrisonPointId as 1.
  UpdatePlayerMarchData(data.playerMarchMap);  // the marches know better where the troop is
}

}  // namespace

// ---- Requests ----

void RequestCorpsBattleData(std::function<void()> callback) {
  SendRequestQuietly(
      CorpsBattleStageRequest{},
      [callback = std::move(callback), before = gCorpsBattleData.fieldAnswers](const CorpsBattleStageReply& reply) {
        // The front page may have asked before the player entered the field, where his troop may not be at home.
        Store(reply, gCorpsBattleData.fieldAnswers == before);
        PostEvent(EVENT_TYPE::e_event_type_corps_battle_red_point_refresh);
        if (callback) callback();
      });
}

void RequestApplyCorpsBattle(int applyState, std::function<void()> callback) {
  SendRequestQuietly(CorpsBattleApplyRequest{applyState}, [=] {
    // Only enrolling and withdrawing change the flag; another operation just refreshes the red
    // point. Both copies are set, as Store derives one from the other during the enrolment stage.
    if (applyState == CorpsBattleApplyRequest::kEnrol || applyState == CorpsBattleApplyRequest::kWithdraw) {
      gCorpsBattleData.isApply = gCorpsBattleData.applyStageData.isApply =
          applyState == CorpsBattleApplyRequest::kEnrol;
    }
    PostEvent(EVENT_TYPE::e_event_type_corps_battle_red_point_refresh);
    if (callback) callback();
  });
}

void RequestCorpsBattleFormaiton(std::function<void()> callback) {
  // Both lists hand out their takers before the request goes out; the answer passes through these
  // instead of being written to the lists directly.
  SendRequestQuietly(
      CorpsBattleFormationRequest{}, [callback = std::move(callback), takeAttack = gCorpsBattleData.attackList.Fetch(),
                                      takeDefence = gCorpsBattleData.defendList.Fetch()](const FormationsReply& reply) {
        takeAttack(reply.attack);
        takeDefence(reply.defend);
        if (callback) callback();
      });
}

void RequestSaveCorpsBattleFormation(const std::map<std::int64_t, std::int64_t>& heroList, bool isAttack,
                                     std::function<void()> callback) {
  // isAttack picks the local list and also travels in the request, so both sides must agree on
  // which formation it means.
  SaveFormation(isAttack ? gCorpsBattleData.attackList : gCorpsBattleData.defendList, heroList,
                CorpsBattleSaveFormationRequest{{heroList, isAttack}},
                EVENT_TYPE::e_event_type_corps_battle_formaiton_refresh, std::move(callback));
}

void RequestEnterCorpsBattle(std::function<void(bool)> callback) {
  // The pointer is null when the answer can't be read. The callback runs even then and learns it
  // from its argument; after a good answer it already finds the new field in the store.
  SendRequestQuietly(CorpsBattleEnterRequest{}, [callback = std::move(callback)](const CorpsBattleEnterReply* reply) {
    if (reply) Store(*reply);
    if (callback) callback(reply != nullptr);
  });
}

void RequestCorpsBattleIntelligence(CorpsBattleInfoKind infoType, std::function<void()> callback) {
  SendRequestQuietly(
      CorpsBattleIntelligenceRequest{static_cast<int>(infoType)}, [=](const CorpsBattleIntelligenceReply& reply) {
        // Only the list that was asked for is replaced, so the other two keep what earlier answers
        // brought. The numbers of CorpsBattleInfoKind go to the server and can't be reordered
        // freely.
        switch (infoType) {
          case CorpsBattleInfoKind::kView: gCorpsBattleData.view = reply.view; break;
          case CorpsBattleInfoKind::kReport: gCorpsBattleData.report = reply.report; break;
          case CorpsBattleInfoKind::kLogs: gCorpsBattleData.logs = reply.logs; break;
        }
        if (callback) callback();
      });
}

std::vector<host::Deed> CorpsBattleTaskRequest::Once() const {
  return ClaimOnce("legion war task", taskId, gCorpsBattleData.taskList);
}

void RequestReciveTaskReward(std::int64_t taskId, std::function<void()> callback) {
  SendRequestQuietly(
      CorpsBattleTaskRequest{taskId}, [callback = std::move(callback)](const CorpsBattleRewardReply* reply) {
        // An answer without an award shows nothing, but the callback and the task event still
        // follow.
        if (reply && reply->award) {
          const Ref<Award> award = reply->award;
          HandleRewardData(award);
          ShowReward(award);
        }
        if (callback) callback();
        PostEvent(EVENT_TYPE::e_event_type_task_updated);
      });
}

void RequestStartMarch(int pointId, std::function<void()> callback) {
  SendRequestQuietly(CorpsBattleMarchRequest{pointId}, [callback = std::move(callback)](const EmptyReply* reply) {
    // The stage's row is looked up when the answer comes, not when the march is sent. Without a
    // row, or with a cost_act of 0, the action points stay untouched and no event is posted.
    const auto stage = GetCorpsBattleStageCfg();
    if (reply && stage && stage->intValue("cost_act") > 0) {
      gCorpsBattleData.player.actValue = gCorpsBattleData.player.actValue.value_or(0) - 1;
      PostEvent(EVENT_TYPE::e_event_type_corps_battle_player_refresh);
    }
    if (callback) callback();
  });
}

void RequestCancellMarch(bool isBack, std::function<void()> callback) {
  // Nothing is stored here; the troop's new place comes with the march updates.
  SendRequestQuietly(CorpsBattleMarchCancelRequest{isBack}, IfRead(std::move(callback)));
}

void RequestPointFlag(int pointId, bool isCancell, const MapMarkRecord& mark) {
  CorpsBattleMarkRequest request{.pointId = pointId};
  if (isCancell) {
    request.cancel = true;
  } else {
    request.mark = mark;
  }
  SendRequestQuietly(request);
}

void RequestPointMemberList(int pointId, std::function<void(const CorpsBattleMembersReply&)> callback) {
  SendRequestQuietly(CorpsBattleMembersRequest{pointId},
                     [pointId, callback = std::move(callback)](const CorpsBattleMembersReply& reply) {
                       // The point is stored together with both lists, so a reader can tell whose
                       // members they are. If two requests overlap, the answer handled last sets
                       // all three.
                       gCorpsBattleData.memberListPoint = pointId;
                       gCorpsBattleData.playerMemberList = reply.player;
                       gCorpsBattleData.npcMemberList = reply.npc;
                       if (callback) callback(reply);
                     });
}

void RequestGarrisonPoint(int pointId, const std::vector<std::int64_t>& playerIdList, std::function<void()> callback) {
  SendRequestQuietly(CorpsBattleSendGarrisonRequest{pointId, playerIdList}, IfRead(std::move(callback)));
}

void RequestPointGarrisonList(std::function<void(const CorpsBattleGarrisonReply&)> callback) {
  SendRequestQuietly(
      CorpsBattleGarrisonRequest{}, [callback = std::move(callback)](const CorpsBattleGarrisonReply& reply) {
        // The reply isn't kept in the store, so a callback that needs it later has to copy it.
        if (callback) callback(reply);
      });
}

void RequestBuyMobility(std::int64_t count, std::int64_t diamond, std::function<void()> callback) {
  SendRequestQuietly(CorpsBattleBuyRequest{count, diamond}, IfRead(std::move(callback)));
}

void RequestPointOccupyOrGarrison(int pointId, CorpsBattlePointAction action, std::function<void()> callback) {
  SendRequestQuietly(CorpsBattlePointRequest{pointId, static_cast<int>(action)}, std::move(callback));
}

void RequestCorpsBattleFinalReward(std::function<void()> callback) {
  SendRequestQuietly(CorpsBattleSettleRequest{}, [callback = std::move(callback)](const CorpsBattleRewardReply* reply) {
    if (reply && reply->award) {
      const Ref<Award> award = reply->award;
      ShowReward(award);
      HandleRewardData(award);
    }
    // Also reached without an award, so the settlement counts as claimed then, too. It is set
    // before the event, whose listeners may read it.
    gCorpsBattleData.prepareStageData.settleClaimed = true;
    PostEvent(EVENT_TYPE::e_event_type_corps_battle_red_point_refresh);
    if (callback) callback();
  });
}

// ---- Fights ----

void RequestCorpsBattleStartFight(int pointId, std::int64_t targetId, std::function<void()> callback) {
  // The formations are requested first, so the window opens and the hero check runs only after the
  // answer has been taken over. The lambdas copy their values because they run long after this
  // function has returned.
  RequestCorpsBattleFormaiton([=] {
    OpenFormationToFight({.emBattleType = HERO_FORMATION::LEGION_WAR}, CheckCorpsBattleHaveAttackHero, [=] {
      RequestCorpsWarPvpStartBattle(pointId, targetId, callback);
    });
  });
}

void RequestCorpsWarPvpStartBattle(int pointId, std::int64_t targetId, std::function<void()> callback) {
  CorpsBattleStartRequest request;
  request.pointId = pointId;
  request.targetId = targetId;
  SendRequest(request, [callback = std::move(callback)](BattleStartReply& reply) {
    // The reply is moved into a shared object, which both the loading and the store hold.
    const auto start = MakeRef<BattleStartReply>(std::move(reply));
    BattleLoading loading = MakeCityBattle(BattlePvpType::CorpsWar, start);
    loading.back = BackToWar(SCENE_TYPE::SCENE_CORPS_BATTLE);
    loading.finish = RequestCorpsWarPvpBattleFinish;
    // The result is read from the store when it is shown, since it doesn't exist yet while the
    // battle is being loaded.
    loading.showResult = [](const BattleOutcome& outcome) {
      // Who loses his alliance at that moment has no result left.
      const auto& result = gCorpsBattleData.battleResultData;
      ShowBattleResult(MakePvpResult(outcome, BattlePvpType::CorpsWar, result ? result->award : Ref<Award>()));
    };
    // If the battle can't be loaded, battleData keeps its old value and the callback doesn't run.
    if (!LoadBattle(std::move(loading))) return;
    gCorpsBattleData.battleData = start;
    if (callback) callback();
  });
}

void RequestCorpsWarPvpBattleFinish(const BattleOutcome& outcome, std::function<void()> callback) {
  SendRequest(CorpsBattleFinishRequest{outcome.starNum, outcome.buildDestoryRate},
              [callback = std::move(callback)](BattleResultReply& reply) {
                // Has to be stored before the callback, because showResult takes the award from
                // here.
                gCorpsBattleData.battleResultData = MakeRef<BattleResultReply>(std::move(reply));
                if (callback) callback();
              });
}

// ---- Pushes ----

void PushPointRefresh(int pointId) {
  if (pointId >= 0) PostEvent(EVENT_TYPE::e_event_type_corps_battle_point_refresh, CorpsBattlePointEvent{pointId});
}

namespace {

// Where a troop fights; 0 while it doesn't.
int GetBattlePoint(std::int64_t playerId) {
  // The last step of a march is where the troop is. A battling march over points 3 and 8 gives 8;
  // the same march walking or staying gives 0, as does an unknown player.
  const auto& marches = gCorpsBattleData.playerMarchMap;
  const auto march = marches.find(playerId);
  const bool isFighting = march != marches.end() && march->second->state == TRBAvaMarchState::march_battling;
  return isFighting && !march->second->point.empty() ? march->second->point.back().id : 0;
}

}  // namespace

// Merges the given marches into the known ones; players who aren't in marchMap keep theirs.
void UpdatePlayerMarchData(std::map<std::int64_t, Ref<CorpsBattleMarchRecord>> marchMap) {
  using namespace TRBAvaMarchState;
  CorpsBattleData& data = gCorpsBattleData;
  const auto own = marchMap.find(data.player.playerId);
  if (own != marchMap.end() && !own->second->point.empty()) {
    const CorpsBattleMarchRecord& march = *own->second;
    // A walking troop still belongs to the point it left. On the way from 3 to 8,
    // moveTargetPointId is 8 and stayPointId remains 3; once it stays or fights at 8, stayPointId
    // becomes 8.
    if (march.state == march_walking) {
      data.moveTargetPointId = march.point.back().id;
    } else {
      data.stayPointId = march.point.back().id;
      if (march.state == march_staying) {
        PostEvent(EVENT_TYPE::e_event_type_corps_battle_point_data_refresh, CorpsBattlePointEvent{data.stayPointId});
      }
    }
    PushPointRefresh(data.stayPointId);
  }
  for (const auto& [playerId, march] : marchMap) {
    // Must be read before the march is replaced. If a troop fighting at 8 now walks to 3, this
    // gives 8 and the second call 0, so point 8 is refreshed and can stop showing the fight.
    const int battlePoint = GetBattlePoint(playerId);
    data.playerMarchMap[playerId] = march;
    if (battlePoint != 0 && GetBattlePoint(playerId) != battlePoint) PushPointRefresh(battlePoint);
    if (march->state != march_walking && !march->point.empty()) PushPointRefresh(march->point.back().id);
  }
  // Moved only after the loop, which still needs the map, and before the event, so that listeners
  // find the latest changes.
  data.refreshMarchMap = std::move(marchMap);
  PostEvent(EVENT_TYPE::e_event_type_corps_battle_march_refresh);
}

void DeletePlayerMarchData(std::vector<std::int64_t> playerIds) {
  CorpsBattleData& data = gCorpsBattleData;
  for (const std::int64_t playerId : playerIds) {
    // Without a march, the player's own troop is back at the point in his record.
    if (playerId == data.player.playerId) data.stayPointId = data.player.pointId;
    // Has to be asked before the erase, after which the fight's point can't be found any more.
    const int battlePoint = GetBattlePoint(playerId);
    data.playerMarchMap.erase(playerId);
    data.refreshMarchMap.erase(playerId);  // it doesn't walk any more
    if (battlePoint != 0) PushPointRefresh(battlePoint);
  }
  data.deleteMarchs = std::move(playerIds);
  PostEvent(EVENT_TYPE::e_event_type_corps_battle_march_delete);
}

void UpdateAllianceList(const std::map<std::int64_t, CorpsBattleSideRecord>& sideMap) {
  if (sideMap.empty()) return;
  const std::int64_t mine = gCorpsBattleData.mineAlliance.simple.alliId;
  const std::int64_t other = gCorpsBattleData.otherAlliance.simple.alliId;
  for (const auto& [alliId, side] : sideMap) {
    // Until the player enters the map both known IDs are 0, and a side under 0 would be taken for
    // his own alliance.
    if (alliId == 0) continue;
    if (alliId == mine) {
      gCorpsBattleData.mineAlliance = side;
      gCorpsBattleData.occupyPointNum = side.preparedPoints;
    } else if (alliId == other) {
      gCorpsBattleData.otherAlliance = side;
    }
  }
  PostEvent(EVENT_TYPE::e_event_type_corps_battle_score_refresh);
}

void UpdatePlayerList(const std::map<std::int64_t, CorpsBattlePlayerRecord>& playerMap) {
  if (playerMap.empty()) return;
  CorpsBattleData& data = gCorpsBattleData;
  // Looked up by the account's ID, because data.player may not have been filled yet.
  const auto own = playerMap.find(DataPlayer.GetPlayerID().value_or(0));
  if (own != playerMap.end()) {
    data.player = own->second;
    // The garrison follows the record at once, the troop only without a march. If the record says
    // 1 while a march stays at 7, stayPointId remains 7.
    data.garrisonPointId = data.player.pointId;
    // Without a march the troop was beaten back.
    if (!data.playerMarchMap.contains(own->first)) data.stayPointId = data.player.pointId;
    PushPointRefresh(data.stayPointId);
    PostEvent(EVENT_TYPE::e_event_type_corps_battle_garrison_point_refresh);
  }
  PostEvent(EVENT_TYPE::e_event_type_corps_battle_player_refresh);
}

void UpdatePointList(const std::map<int, Ref<CorpsBattlePointRecord>>& pointMap) {
  for (const auto& [pointId, point] : pointMap) {
    // The new record replaces the old one, so its state is kPointFree again until GetPointData
    // works it out.
    gCorpsBattleData.pointList[pointId] = point;
    PushPointRefresh(pointId);
  }
}

void UpdatePointFlag(const std::map<int, MapMarkRecord>& flagMap) {
  CorpsBattleData& data = gCorpsBattleData;
  for (const auto& [pointId, flag] : flagMap) {
    // Only a point without a mark raises the count, so this check has to come before the mark is
    // stored. At 10 of 10 the count stays at 10.
    if (!data.flagList.contains(pointId)) data.flagNum = std::min(data.flagNum + 1, data.flagMaxNum);
    data.flagList[pointId] = flag;
    PushPointRefresh(pointId);
  }
}

void DeletePointFlag(const std::vector<int>& pointIds) {
  CorpsBattleData& data = gCorpsBattleData;
  for (const int pointId : pointIds) {
    if (pointId <= 0) continue;
    data.flagList.erase(pointId);
    data.flagNum = std::max(data.flagNum - 1, 0);
    PushPointRefresh(pointId);
  }
}
