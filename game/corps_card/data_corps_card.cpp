/*
 * Keeps the state of the table war in one global store and sends the requests that change it.
 * Answers are written to the store before the caller's callback runs, so a callback can read the
 * new state from there; reports are the exception and go to the callback alone. A fight runs from
 * RequestCorpsCardBattle through the formation window and the start request to the loaded battle,
 * whose end is reported by RequestCorpsCardBattleFinish. Tasks are held as shared records and
 * turned into sorted views on each call.
 */
#include "game/corps_card/data_corps_card.h"

#include <utility>

#include "game/activity/activity_pages.h"
#include "game/activity/data_activity_server.h"
#include "game/battle/formation_start.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/while_here.h"
#include "game/corps/data_corps.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/task/data_task.h"
#include "game/task/task_text.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/scene.h"
#include "host/ui/window.h"

CorpsCardData gCorpsCard;

namespace {

// An absent value leaves the held one as it was, instead of resetting it to its default.
template <class Value> void Take(Value& held, const std::optional<Value>& given) {
  if (given) held = *given;
}

// The cities only come by push, and stay as they are.
void UpdateCorpsCardMap(const CorpsCardMapReply& reply) {
  Take(gCorpsCard.playerData, reply.player);
  Take(gCorpsCard.mineAlliance, reply.mine);
  Take(gCorpsCard.otherAlliance, reply.other);
  // Replaced as a whole, so an empty list in the reply clears the stored one.
  gCorpsCard.upHeroId = reply.upHeroId;
  // Merged by id: a task that the reply doesn't mention stays in the store.
  for (const auto& task : reply.tasks) gCorpsCard.tasks[task->taskId] = task;
}

}  // namespace

// Assigning a fresh store also drops the line-up and the battle's records and sets clearNum back
// to 0.
void ClearCorpsCardData() { gCorpsCard = CorpsCardData(); }

// Returns a reference into the store, which must not be kept across ClearCorpsCardData. An unknown
// alliance gets a shared empty map; looking it up with [] would add an entry.
const std::map<int, Ref<CorpsCardPointRecord>>& GetCorpsCardPlayers(std::int64_t alliId) {
  static const std::map<int, Ref<CorpsCardPointRecord>> none;
  const auto found = gCorpsCard.allPlayer.find(alliId);
  return found == gCorpsCard.allPlayer.end() ? none : found->second;
}

bool checkCorpsCardJoinHero(std::int64_t heroModelId) { return Holds(gCorpsCard.upHeroId, heroModelId); }

// ---- Tasks ----

std::vector<WarTaskView> GetCorpsCardTask() {
  std::vector<WarTaskView> views;
  for (const auto& [id, task] : gCorpsCard.tasks) {
    const auto cfg = TD.getTable("ct_corps_table_task").row(id);
    // A task whose id has no row in the table is left out, and so it doesn't count for
    // GetCorpsCardTaskRed either.
    if (cfg) views.push_back({cfg, GetTaskRewardState(task->state), task->progress, GetTaskMaxProgressById(cfg)});
  }
  SortWarTasks(views);
  return views;
}

std::vector<WarTaskView> GetCorpsCardTaskShow() { return GetUnclaimedTasks(GetCorpsCardTask()); }

int GetCorpsCardTaskRed() { return CountClaimableTasks(GetCorpsCardTask()); }

// Changes the shared record in place, so other holders of the same Ref see the new state. Unknown
// ids are ignored.
void UpdateCorpsCordTaskState(std::int64_t taskId, int state) {
  const auto task = gCorpsCard.tasks.find(taskId);
  if (task != gCorpsCard.tasks.end()) task->second->state = state;
}

// Sorted by the column "order", not by the order of the rows in the table.
std::vector<Ref<ConfigRow>> GetCorpsCardRewardCfg() {
  return SortRows(TD.getTable("ct_corps_table_reward").m_rows, "order");
}

// ---- Requests ----

void RequestCorpsCardSignUp(int operation, std::function<void()> callback) {
  SendRequest(CorpsCardSignUpRequest{operation}, IfRead(std::move(callback)));
}

void RequestCorpsCardMap(std::function<void()> callback) {
  SendRequest(CorpsCardMapRequest{}, [callback = std::move(callback)](const CorpsCardMapReply& reply) {
    UpdateCorpsCardMap(reply);
    if (callback) callback();
  });
}

void RequestReportData(CorpsCardReportKind kind, std::int64_t memberId,
                       std::function<void(const CorpsCardReports& reports)> callback) {
  CorpsCardReportRequest request{.infoType = static_cast<int>(kind)};
  // For the other kinds the caller's memberId is ignored and not sent.
  if (kind == CorpsCardReportKind::kBattles) request.memberId = memberId;
  SendRequest(request, [callback = std::move(callback)](const CorpsCardReports& reply) {
    if (callback) callback(reply);
  });
}

// Once the answer is in, the award is handled first, then the tasks are marked as claimed here,
// without waiting for the next map reply. The callback is handed on together with the award's
// view.
void RequestTaskReward(std::int64_t taskId, std::function<void()> callback) {
  SendRequest(CorpsCardTaskRequest{taskId}, [taskId, callback = std::move(callback)](const CorpsCardTaskReply& reply) {
    const Ref<Award> award = reply.award;
    HandleRewardData(award);
    if (taskId != 0) {
      UpdateCorpsCordTaskState(taskId, TaskRecord::kClaimed);
    } else {
      // With id 0 no single task is named, so all claimable ones are marked. Of one task in
      // progress, one claimable and one claimed, only the second changes.
      for (const auto& [id, task] : gCorpsCard.tasks) {
        if (task->state == TaskRecord::kClaimable) task->state = TaskRecord::kClaimed;
      }
    }
    UpdateActivityRewardAndOpenView(award, callback);
  });
}

// ---- Fights ----

void RequestCorpsCardBattle(const CorpsCardTarget& target) {
  constexpr int kResultWindow = 1116;
  // Each fight starts with an empty line-up. This must come before the window opens, as its check
  // and the start request both read joinHeroes.
  gCorpsCard.joinHeroes.clear();
  OpenFormationToFight(
      {.emBattleType = HERO_FORMATION::TABLE_WAR}, [] { return CheckHeroHaveAttackHero2(true, gCorpsCard.joinHeroes); },
      [target] {
        // Built when the player starts the fight, not when the window opens, so that it takes the
        // line-up as chosen. The target is captured by value because it has to outlive the outer
        // call.
        CorpsCardStartRequest request;
        request.pointId = target.pointId;
        request.targetId = target.targetId;
        request.hero = gCorpsCard.joinHeroes;
        SendRequest(request, [](BattleStartReply& reply) {
          // Moved into a Ref so that the loading and the store can share one reply.
          const auto start = MakeRef<BattleStartReply>(std::move(reply));
          BattleLoading loading = MakeCityBattle(BattlePvpType::CorpsCard, start);
          loading.back = BackToWar(SCENE_TYPE::SCENE_CORPS_CARD);
          loading.finish = RequestCorpsCardBattleFinish;
          loading.showResult = [](const BattleOutcome& outcome) { OpenWindow(kResultWindow, outcome); };
          // The reply is stored only if the battle really loads; otherwise battleData keeps its
          // former value.
          if (LoadBattle(std::move(loading))) gCorpsCard.battleData = start;
        });
      });
}

void RequestCorpsCardBattleFinish(const BattleOutcome& outcome, std::function<void()> callback) {
  SendRequest(CorpsCardFinishRequest{outcome}, [callback = std::move(callback)](CorpsCardFinishResult& reply) {
    // Stored before the callback, which may go on to show the result.
    gCorpsCard.battleResultData = MakeRef<CorpsCardFinishResult>(std::move(reply));
    if (callback) callback();
  });
}

// ---- Windows ----

void OpenCorpsCardScene() {
  // The scene changes only after the map's answer has been stored, so it starts with current data.
  // The activity hub is closed before the scene is replaced.
  RequestCorpsCardMap(WhileHere(WhileInCorps([] {
    WindowManager.GetCurrentWindowManager().CloseWindow(kActivityHubWindow);
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_CORPS_CARD);
  })));
}

void OpenClearWarTip() {
  constexpr int kClearedNotice = 1117;
  // The count is compared with the one announced last. Going from 1 to 2 opens the notice, and a
  // second call finds 2 and 2 and returns; a jump from 1 to 3 still gives one notice.
  if (gCorpsCard.clearNum == gCorpsCard.otherAlliance.defeated) return;
  gCorpsCard.clearNum = gCorpsCard.otherAlliance.defeated;
  // A count that went back to 0 is remembered without a notice, so the next clearing is announced
  // again.
  if (gCorpsCard.clearNum != 0) OpenWindow(kClearedNotice);
}
