/*
 * Sends the mine war's requests and writes the replies into gOreData before the callers' callbacks
 * run, so a callback can read the store. Opening the war fetches the main data first, then the
 * tasks and formations. A fight goes from fresh formations through the formation window to the
 * start request and the battle; its finish request stores battleResultData, from which the result
 * window is made. Where a reply comes as a pointer, a null one changes nothing and the callback is
 * skipped.
 */
#include <algorithm>
#include <tuple>
#include <utility>

#include "game/battle/data_battle.h"
#include "game/battle/formation_start.h"
#include "game/battle/windows/window_911_battle_result.h"
#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/warnings.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/save_formation.h"
#include "game/items/award.h"
#include "game/maze/data_ore.h"
#include "game/maze/ore_messages.h"
#include "game/task/data_task.h"
#include "game/task/war_tasks.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/ui/window.h"

namespace {

// An absent count leaves the counter alone. max and interval aren't touched, because they come
// from the settings in ClearOreData.
void Take(OreCounter& counter, const std::optional<OreCountRecord>& count) {
  if (!count) return;
  // A negative count is stored as 0, so -2 left reads as none left.
  counter.remain = std::max(count->remain, 0);
  counter.nextTime = count->nextTime;
}

void UpdateOreTaskList(const std::vector<Ref<TaskRecord>>& tasks) {
  for (const auto& task : tasks) {
    // A state other than kUnfinished and kClaimed stays claimable. Tasks that the reply leaves out
    // keep the entry they had.
    ClaimState state = ClaimState::Claimable;
    if (task->state == TaskRecord::kUnfinished) state = ClaimState::Unreached;
    if (task->state == TaskRecord::kClaimed) state = ClaimState::Claimed;
    gOreData.taskList[task->taskId] = {TD.getTable("ct_mine_task").row(task->taskId), state, task->progress};
    // It may have been pushed as claimable in the last week.
    if (state != ClaimState::Claimable) std::erase(gOreData.reciveTaskIdList, task->taskId);
  }
}

bool LoadFight(const Ref<BattleStartReply>& start) {
  BattleLoading loading = MakeCityBattle(BattlePvpType::Ore, start);
  // The finish request stores the server's answer in battleResultData, and showResult reads it
  // only when it runs. The answer must therefore be in the store before the result is shown.
  loading.finish = RequestOrePvpBattleFinish;
  loading.showResult = [](const BattleOutcome& outcome) {
    // A victory that the server doesn't accept doesn't count; the player has been told why.
    const OreBattleResult& result = gOreData.battleResultData;
    ShowBattleResult(
        MakePvpResult(result.errorCode.empty() ? outcome : BattleOutcome(), BattlePvpType::Ore, result.award));
  };
  loading.back = {.event = EVENT_TYPE::e_event_type_ore_main_window};
  // loading is moved away here and can't be used afterwards. battleData is set only once the
  // battle has been accepted, so a refused one leaves the former data in place.
  if (!LoadBattle(std::move(loading))) return false;
  gBattleData.battleData = start;
  return true;
}

}  // namespace

// ---- The board ----

void RequestOreMainData(std::function<void()> callback) {
  SendRequestQuietly(OreMainRequest{}, [callback = std::move(callback)](const OreMainReply& reply) {
    // Only the player's own mine is put back on the board below; the others come with
    // RequestEnterOreData.
    gOreData.orePointDataList.clear();
    // This assignment comes first because UpdateOrePointList is skipped when the reply has no
    // mine, and the former own one would otherwise stay. It also makes a mine without an occupier
    // pass as the own one there.
    gOreData.ownPointData = reply.gather;
    if (reply.gather) UpdateOrePointList(reply.gather);
    Take(gOreData.refresh, reply.refreshCount);
    Take(gOreData.gather, reply.gatherCount);
    Take(gOreData.challenge, reply.atkCount);
    gOreData.groupZones = reply.groupZones;
    gOreData.startAt = reply.startAt;
    gOreData.endAt = reply.endAt;
    gOreData.pageType = reply.pageType;
    // No callback is given here, so the caller waits for the formations but not for the tasks.
    RequestOreTaskList();
    RequestOreBattleFormaiton(callback);
  });
}

void RequestEnterOreData(const OreEnterParam& param, std::function<void()> callback) {
  SendRequestQuietly(OreEnterRequest{param}, [callback = std::move(callback)](const OreEnterReply& reply) {
    // An empty list leaves the board as it was. Any other replaces the mines of all kinds, not
    // just of the kind that was asked for. ownPointData isn't cleared with them; it changes only
    // if the new mines call for it.
    if (!reply.point.empty()) {
      gOreData.orePointDataList.clear();
      for (const auto& point : reply.point) UpdateOrePointList(point);
    }
    Take(gOreData.refresh, reply.refreshCount);
    // A page that the reply leaves out counts as page 1, the same as in a fresh store.
    gOreData.curDoublePage = reply.currCrazePage.value_or(1);
    gOreData.nextDoublePage = reply.nextCrazePage.value_or(1);
    gOreData.doubleTimeInSenior = reply.currCrazeEndAt;
    gOreData.settling = reply.settling;
    gOreData.totalPage = reply.totalPage;
    gOreData.pageType = reply.pageType;
    if (callback) callback();
  });
}

void RequestOreBattleFormaiton(std::function<void()> callback) {
  // Fetch is called on both lists while the request is being made, not when the reply arrives.
  // What it returns is kept in the lambda and takes the reply's formation later.
  SendRequestQuietly(OreFormationRequest{}, [callback = std::move(callback), takeAttack = gOreData.attackList.Fetch(),
                                             takeDefence = gOreData.defendList.Fetch()](const FormationsReply& reply) {
    takeAttack(reply.attack);
    takeDefence(reply.defend);
    if (callback) callback();
  });
}

void RequestSaveOreBattleFormation(const std::map<std::int64_t, std::int64_t>& heroList, bool isAttack,
                                   std::function<void()> callback) {
  // The same flag picks the stored list and goes out in the request, so the two can't disagree
  // about which formation was saved.
  SaveFormation(
      isAttack ? gOreData.attackList : gOreData.defendList, heroList, OreSaveFormationRequest{{heroList, isAttack}},
      EVENT_TYPE::e_event_type_ore_formaiton_refresh, std::move(callback));
}

void RequestOreDoubleInfo(std::function<void(const OreDoubleInfo&)> callback) {
  // The callback is required here: it is called without a test, and an empty std::function would
  // throw. The reply is passed on and nothing of it is stored.
  SendRequest(OreDoubleRequest{}, [callback = std::move(callback)](const OreDoubleInfo& reply) { callback(reply); });
}

void RequestStartGather(int oreType, std::int64_t pointId, std::function<void()> callback) {
  SendRequestQuietly(OreGatherRequest{oreType, pointId}, [callback = std::move(callback)](const OreGatherReply& reply) {
    // The reply brings counts but no mine, so the board and ownPointData aren't touched here.
    Take(gOreData.gather, reply.gatherCount);
    Take(gOreData.challenge, reply.atkCount);
    if (callback) callback();
  });
}

void RequestFinishGather(std::function<void()> callback) {
  // The reply is empty, so there is nothing to store, and ownPointData isn't changed here.
  SendRequestQuietly(OreLeaveRequest{}, IfRead(std::move(callback)));
}

// ---- Fights ----

void RequestOreBattleStartFight(int oreType, std::int64_t pointId, bool occupy, std::function<void()> callback) {
  // The formations are fetched first because CheckOreBattleHaveAttackHero judges by attackList in
  // the store. The lambdas copy their values, as they run long after this function has returned.
  RequestOreBattleFormaiton([=] {
    OpenFormationToFight({.emBattleType = HERO_FORMATION::MINE_WAR}, CheckOreBattleHaveAttackHero, [=] {
      OreStartRequest request;
      request.type = oreType;
      request.id = pointId;
      request.occupy = occupy;
      SendRequest(request, [callback](const OreStartReply* reply) {
        if (!reply || !reply->battle) return;
        // The callback tells that the battle was loaded, not how it ended. It doesn't run if
        // loading was refused.
        if (LoadFight(reply->battle) && callback) callback();
      });
    });
  });
}

void RequestOrePvpBattleFinish(const BattleOutcome& outcome, std::function<void()> callback) {
  SendRequest(OreFinishRequest{outcome}, [callback = std::move(callback)](const OreFinishReply* reply) {
    if (!reply || !reply->response) return;
    // This has to come before the callback, since showResult reads the award and the error code
    // from the store.
    gOreData.battleResultData = *reply->response;
    const std::string& error = reply->response->errorCode;
    if (!error.empty()) WarnKey(error);
    // An error code doesn't hold the callback back: the player is warned, and the flow goes on to
    // a result made from an empty outcome.
    if (callback) callback();
  });
}

// ---- Reports and ranks ----

void RequestOreIntelligence(std::int64_t lastReportId, std::function<void()> callback) {
  SendRequestQuietly(OreReportsRequest{lastReportId}, [callback = std::move(callback)](const OreReportsReply* reply) {
    // Without new reports the callback doesn't run, so a caller can't take it as the sign that the
    // request is over.
    if (!reply || reply->record.empty()) return;
    UpdateRecordList(reply->record);
    if (callback) callback();
  });
}

void UpdateRecordList(const std::vector<Ref<TRBMineRecord>>& recordList) {
  constexpr int kAttack = 0;
  // Once reports have been fetched, the pushed IDs have done their work; if they stayed,
  // IsShowOreRedPoint would go on reminding of them.
  gOreData.reportIdList.clear();
  for (const auto& record : recordList) {
    // emplace fails for a record ID that is already cached, so replies may overlap. With 4 and 5
    // cached, a reply with 5 and 6 adds only 6, and the first copy of 5 is kept.
    if (!gOreData.allLogListCache.emplace(record->recordId, record).second) continue;
    (record->type == kAttack ? gOreData.attackLogList : gOreData.gatherLogList).push_back(record);
    gOreData.allLogList.push_back(record);
  }
  for (auto* list : {&gOreData.attackLogList, &gOreData.gatherLogList}) {
    // Records of the same moment are ordered by ascending ID, which keeps the order stable between
    // calls. IDs 1, 2 and 3 taken at 100, 200 and 200 end up as 2, 3, 1.
    std::ranges::sort(*list, {}, [](const auto& record) {
      return std::tuple(Descending(record->recordAt), record->recordId);
    });
  }
}

void ClearRecordList() {
  // The cache must be emptied together with the lists. If it stayed, UpdateRecordList would skip
  // the same records as known and the lists would remain empty.
  gOreData.allLogList.clear();
  gOreData.allLogListCache.clear();
  gOreData.gatherLogList.clear();
  gOreData.attackLogList.clear();
}

void RequestOreRankList(std::function<void()> callback) {
  // The two requests are independent, so the zone's list may still be under way when the callback
  // runs.
  SendRequestQuietly(OreRankRequest{false}, [](const OreRankList& reply) { gOreData.zoneRank = reply; });
  SendRequestQuietly(OreRankRequest{true}, [callback = std::move(callback)](const OreRankList& reply) {
    gOreData.worldRank = reply;
    if (callback) callback();
  });
}

// ---- Tasks ----

void RequestOreTaskList(std::function<void()> callback) {
  SendRequestQuietly(OreTasksRequest{}, [callback = std::move(callback)](const OreTasksReply& reply) {
    UpdateOreTaskList(reply.task);
    if (callback) callback();
  });
}

// The task list goes in along with the ID, because ID 0 stands for whatever can be claimed and
// names no task by itself.
std::vector<host::Deed> OreTaskRewardRequest::Once() const { return ClaimOnce("mine war task", id, gOreData.taskList); }

void RequestOreTaskReward(std::int64_t taskId, std::function<void()> callback) {
  SendRequestQuietly(OreTaskRewardRequest{taskId}, [=](const OreTaskRewardReply& reply) {
    for (auto& [id, task] : gOreData.taskList) {
      // With tasks 1 claimable, 2 unreached and 3 claimed, ID 0 changes only task 1. A given ID
      // marks that task as claimed whatever its state was.
      if (taskId == 0 ? task.state == ClaimState::Claimable : taskId == id) task.state = ClaimState::Claimed;
    }
    // The pushed IDs have to go too, or the red point would stay after the claim. ID 0 empties the
    // whole list.
    std::erase_if(gOreData.reciveTaskIdList, [=](std::int64_t id) { return taskId == 0 || id == taskId; });
    if (const Ref<Award> award = reply.award) {
      HandleRewardData(award);
      ShowReward(award);
    }
    // The event follows both changes, so a listener that asks IsShowOreRedPoint gets the new
    // answer.
    PostEvent(EVENT_TYPE::e_event_type_ore_red_point_refresh);
    if (callback) callback();
  });
}
