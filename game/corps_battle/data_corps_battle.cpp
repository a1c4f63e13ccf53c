/*
 * Keeps the client's state of the legion war in one global object and answers questions about it:
 * what the player may touch, who holds a point, which tasks are open and when a red point is due.
 * Many answers depend on the stage and compare its number, so the stages must keep their ascending
 * order. The functions that open the main window or the map first ask the server where needed and
 * go on in a callback, guarded against the player having moved on meanwhile.
 */
#include "game/corps_battle/data_corps_battle.h"

#include <algorithm>
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/common/while_here.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/guide/function_guide.h"
#include "game/guide/guide.h"
#include "game/guide/scenes.h"
#include "game/heroes/hero_camp.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "game/player/windows/window_764_buy_energy.h"
#include "game/task/data_task.h"
#include "game/task/task_text.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/scene.h"
#include "host/ui/window.h"

CorpsBattleData gCorpsBattleData;

// Assigns a fresh object, so a field added later is reset to its default without a change here.
void ClearCorpsBattleData() { gCorpsBattleData = CorpsBattleData(); }

bool IsCorpsBattleOn() {
  constexpr int kSwitch = 242;
  // Only exactly 1 switches the war on.
  return GetBattelCfgNumberById(kSwitch) == 1;
}

// ---- Questions ----

Ref<ConfigRow> GetCorpsBattleStageCfg() { return TD.getTable("ct_corps_war_stage").row(gCorpsBattleData.stage); }

bool CheckIsCorpsBattleing() {
  // Both ends of the range count, so the preparation already belongs to the battle. A player who
  // isn't a combatant gets false in every stage.
  return gCorpsBattleData.isCombatant && gCorpsBattleData.stage >= CorpsBattleStage::Stage_Battle_PrePare &&
         gCorpsBattleData.stage <= CorpsBattleStage::Stage_Battle_Crazy;
}

bool IsShowCorpsBattleRedPoint() {
  // The test for an alliance has to come first, because the enrolment stage reads corpsInfo.
  if (!IsHasCorps() || !IsFuncOpen(FUNC_UNLOCK_TYPE::CorpsBattle)) return false;
  switch (gCorpsBattleData.stage) {
    case CorpsBattleStage::Stage_Apply:
      if (gCorpsBattleData.isApply) return false;
      // The owner is reminded until the alliance has enrolled, the other members only while the
      // flag is set.
      return gCorpsData.corpsInfo->ownerId == DataPlayer.GetPlayerID() || gCorpsBattleData.isShowApplyRedPoint;
    case CorpsBattleStage::Stage_Battle_PrePare:
    case CorpsBattleStage::Stage_Battle_Start:
    case CorpsBattleStage::Stage_Battle_Crazy: return gCorpsBattleData.isMatch && gCorpsBattleData.isCombatant;
    case CorpsBattleStage::Stage_Battle_End: return !gCorpsBattleData.prepareStageData.settleClaimed;
    default: return false;
  }
}

int GetCorpsBattleCanOccupiedPointNum() {
  const int count = static_cast<int>(TD.getTable("ct_corps_war_point").rowsInt("position", 1).size());
  // Eight rows give 7; an empty table gives 0 instead of -1.
  return std::max(count - 1, 0);  // not the headquarters
}

int GetBenefitsLevel() {
  if (!CheckIsCorpsBattleing()) return 0;
  const ConfigTable& levels = TD.getTable("ct_corps_war_addition");
  int level = 0;
  // Climbs one level at a time until a row is missing or its need isn't met. With needs of 1, 3
  // and 5 and four points held, levels 1 and 2 pass, 3 fails, and the result is 2. The rows
  // therefore have to be numbered from 1 without gaps, with rising needs.
  while (const Ref<ConfigRow> next = levels.row(level + 1)) {
    if (gCorpsBattleData.occupyPointNum < next->intValue("pos_need")) break;
    ++level;
  }
  return level;
}

bool CheckCorpsBattleHaveAttackHero() { return CheckHeroHaveAttackHero2(true, gCorpsBattleData.attackList); }

// ---- Points ----

bool CheckPointCanClick(int pointId) {
  constexpr int kLastOfLeft = 11, kFirstOfRight = 15;
  // The sides are kept apart only during the preparation. Then the left may touch points up to 11
  // and the right those from 15 on, while 12 to 14 are closed to both.
  if (gCorpsBattleData.stage != CorpsBattleStage::Stage_Battle_PrePare) return true;
  return gCorpsBattleData.leftSide ? pointId <= kLastOfLeft : pointId >= kFirstOfRight;
}

// Works out the state anew and writes it into the shared record, so read it through this function
// rather than straight from pointList. An unknown point gives a null reference.
Ref<CorpsBattlePointRecord> GetPointData(int pointId) {
  const auto point = FindRecord(gCorpsBattleData.pointList, pointId);
  if (!point) return {};
  // Stays so without an occupier, and also when the occupier's type is none of those below.
  point->state = kPointFree;
  if (point->occupier) {
    const std::int64_t own = gCorpsBattleData.mineAlliance.simple.alliId;
    // An id of 0 means that the own side isn't known yet; without this test an occupier with id 0
    // would pass as the own alliance.
    if (own != 0 && own == point->occupier->alliId) {
      point->state = kPointOwn;
    } else if (point->occupier->type == "alliance") {
      point->state = kPointEnemy;
    } else if (point->occupier->type == "npc") {
      point->state = kPointNpc;
    }
  }
  // The headquarters come last because they override whatever the occupier has led to.
  if (pointId == gCorpsBattleData.selfHQId) point->state = kPointOwn;
  if (pointId == gCorpsBattleData.enemyHQId) point->state = kPointEnemy;
  return point;
}

bool CheckStayInPoint(int pointId) {
  const auto march = FindRecord(gCorpsBattleData.refreshMarchMap, gCorpsBattleData.player.playerId);
  // The point alone isn't enough, since the player may already be walking away from it. Without a
  // march he counts as standing there.
  return gCorpsBattleData.stayPointId == pointId && (!march || march->state != TRBAvaMarchState::march_walking);
}

bool CheckPointIsGarrsionState(int pointId) {
  // The comparison is strict, so there is no garrison state during the preparation, and the own
  // headquarters never have one.
  return gCorpsBattleData.stage > CorpsBattleStage::Stage_Battle_PrePare &&
         gCorpsBattleData.garrisonPointId == pointId && gCorpsBattleData.garrisonPointId != gCorpsBattleData.selfHQId;
}

bool CheckSelfIsAttackedInGarrsion(int pointId) {
  if (!CheckPointIsGarrsionState(pointId)) return false;
  // An attack on the garrison shows in the player's own march, whose state turns to battling.
  const auto march = FindRecord(gCorpsBattleData.playerMarchMap, DataPlayer.GetPlayerID().value_or(0));
  return march && march->state == TRBAvaMarchState::march_battling;
}

bool CheckShowPointMenu(int pointId) {
  // Neither headquarters offers a menu, nor does an id of 0 or less.
  return pointId > 0 && CheckIsCorpsBattleing() && pointId != gCorpsBattleData.selfHQId &&
         pointId != gCorpsBattleData.enemyHQId;
}

bool CheckPointHaveBattleing(int pointId) {
  if (pointId <= 0) return false;
  return std::ranges::any_of(gCorpsBattleData.playerMarchMap, [pointId](const auto& entry) {
    const CorpsBattleMarchRecord& march = *entry.second;
    // The last entry of the path is the goal, so a march that only passes through this point
    // doesn't count. The path is tested for being empty before back() is called.
    if (march.state != TRBAvaMarchState::march_battling || march.point.empty() || march.point.back().id != pointId) {
      return false;
    }
    // The preparation hides what the enemy does.
    return gCorpsBattleData.stage > CorpsBattleStage::Stage_Battle_PrePare ||
           (gCorpsBattleData.stage == CorpsBattleStage::Stage_Battle_PrePare &&
            march.player.alliId == gCorpsBattleData.mineAlliance.simple.alliId);
  });
}

// ---- Tasks ----

std::vector<WarTaskView> GetCorpsBattleTask() {
  std::vector<WarTaskView> views;
  for (const auto& [id, task] : gCorpsBattleData.taskList) {
    const auto cfg = TD.getTable("ct_corps_war_task").row(id);
    if (!cfg) continue;  // of a newer version
    views.push_back({cfg, GetTaskRewardState(task->state), task->progress, GetTaskMaxProgressById(cfg)});
  }
  SortWarTasks(views);
  return views;
}

std::vector<WarTaskView> GetCorpsBattleTaskShow() { return GetUnclaimedTasks(GetCorpsBattleTask()); }

int GetCorpsBattleTaskRed() { return CountClaimableTasks(GetCorpsBattleTask()); }

// Merges by task id: a known task is replaced and a new one added. Tasks missing from the argument
// stay unless isClear is set, so a complete list needs it.
void UpdateCorpsBattleTask(const std::vector<Ref<TaskRecord>>& tasks, bool isClear) {
  if (isClear) gCorpsBattleData.taskList.clear();
  for (const auto& task : tasks) gCorpsBattleData.taskList[task->taskId] = task;
}

// ---- Windows ----

void OpenCorpsBattleMainWindow(std::function<void()> callback) {
  // The window opens when the data has arrived; the caller's callback runs after that and may be
  // empty.
  RequestCorpsBattleData(WhileHere(WhileInCorps([callback = std::move(callback)] {
    OpenWindow(kCorpsBattleWindow);
    SetCorpsActivityOpenTime(CORPS_ACTIVITY_TYPE::corpsBattle);
    if (callback) callback();
    FinishUnlockGuide(TRIGGER_GUIDE::Corps_Battle_Unlock, FUNC_UNLOCK_TYPE::CorpsBattle);
  })));
}

void OpenCorpsBattleMap() {
  RequestCorpsBattleMap(WhileHere([] {
    // Whoever has been looking at the map's preview gets another scene, not that one again.
    constexpr int kScene = SCENE_TYPE::SCENE_CORPS_BATTLE;
    if (GetCurSceneType() == kScene) SceneManager.UnloadScene(kScene);
    SceneManager.ReplaceScene(kScene);
  }));
}

void RequestCorpsBattleMap(std::function<void()> enter) {
  // After the end there is no map to enter, and the callback isn't called at all.
  if (gCorpsBattleData.stage == CorpsBattleStage::Stage_Battle_End) return;
  // Drops the marches of an earlier visit, which would otherwise still stand on the map.
  gCorpsBattleData.playerMarchMap.clear();
  gCorpsBattleData.refreshMarchMap.clear();
  if (CheckIsCorpsBattleing() && gCorpsBattleData.isMatch) {
    // A matched combatant needs the field's data first and enters only if it could be read.
    // Everyone else enters at once, with no marches.
    RequestEnterCorpsBattle([enter = std::move(enter)](bool isRead) {
      if (isRead) enter();
    });
  } else {
    enter();
  }
}

void OpenBuyMarchWindow() {
  if (IsUnderWay(CorpsBattleBuyRequest{})) return;  // the next one may cost more
  const auto stage = GetCorpsBattleStageCfg();
  const auto prices = TD.getTable("ct_corps_config").row(CORPS_CONST_KEY::corps_battle_buymobility_cost_in_fight);
  BuyEnergyParam param{
      .title = tr("loc_corps_war_battle_buy_act_title"),
      .hasBuyNum = gCorpsBattleData.player.actBought,
      .maxBuyNum = stage ? stage->intValue("buy_limited") : 0,
      .energyType = RecoverTimeType::corps_battle_march};
  if (prices) {
    for (const std::string& price : split(prices->strValue("value"), ",")) {
      // "0,50,100" becomes three prices in that order. An unreadable entry counts as 0 instead of
      // being skipped, so the later prices keep their places.
      param.buyCostRes.push_back(ToWholeNumber(price).value_or(0));  // the first may be free
    }
  }
  param.callback = [](std::int64_t count, std::int64_t diamonds) {
    // Diamonds and action points change only in the callback of the request, not at the click.
    RequestBuyMobility(count, diamonds, [=] {
      Pay({.diamonds = static_cast<double>(diamonds)});
      // A value not yet known counts as 0. With 3 points left, buying 2 gives 5, and the event
      // then lets the display follow.
      gCorpsBattleData.player.actValue = gCorpsBattleData.player.actValue.value_or(0) + count;
      PostEvent(EVENT_TYPE::e_event_type_corps_battle_player_refresh);
    });
  };
  OpenWindow(param);
}

void ShowCorpsBattleUnlockGuide() {
  // Uses the same guide and function as FinishUnlockGuide in OpenCorpsBattleMainWindow, which ends
  // this guide once the window has opened.
  ShowFunctionGuide({.guideId = TRIGGER_GUIDE::Corps_Battle_Unlock,
                     .functionId = FUNC_UNLOCK_TYPE::CorpsBattle,
                     .dialogText = "loc_guide_legionwar_speak_1"});
}
