/*
 * Keeps the client's copy of the war in one global store and answers the windows' questions from
 * it. Replies and pushes go through the update methods, which change the maps, queue points for
 * painting where needed and announce the change by an event. A team change is kept locally first
 * and then sent, with a way back if it is refused. Entering the map empties the store, asks for
 * the war and changes the scene once the answer is in.
 */
#include "game/corps_battle4/data_corps_battle4.h"

#include <algorithm>
#include <utility>

#include "game/activity/activity_pages.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/undo.h"
#include "game/common/warnings.h"
#include "game/common/while_here.h"
#include "game/corps/data_corps.h"
#include "game/guide/scenes.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/net/codec.h"
#include "host/scene.h"
#include "host/ui/window.h"

CorpsBattle4Data gCorpsBattle4Data;

// Of the last battle, the start and the score stay.
void ClearCorpsBattle4Data() {
  // Starting from a fresh store means that a newly added field is cleared by default; what should
  // survive has to be copied over here.
  CorpsBattle4Data fresh;
  fresh.battleData = gCorpsBattle4Data.battleData;
  fresh.battleResultDataScore = gCorpsBattle4Data.battleResultDataScore;
  gCorpsBattle4Data = std::move(fresh);
}

std::int64_t ScrumWarAllianceRecord::GetTotalScore() const {
  // Banked score, timed score and growth since the refresh are added before the conversion. With
  // 500 banked, 100 timed, a speed of 2.5 and 10 seconds gone, the total is 500 + 100 + 25 = 625.
  double total = static_cast<double>(score) + static_cast<double>(timedScore.score);
  if (timedScore.refreshedAt > 0) {
    // A refresh time ahead of the server clock counts as 0 seconds, so the total can't fall below
    // the two stored scores.
    const std::int64_t seconds = std::max<std::int64_t>(ServerSeconds() - timedScore.refreshedAt, 0);
    total += static_cast<double>(seconds) * timedScore.speed;
  }
  return ToCount(total);
}

// ---- Changes ----

void CorpsBattle4Data::UpdateAllianceData(const std::vector<Ref<ScrumWarAllianceRecord>>& alliances, bool isReset) {
  if (alliances.empty()) return;
  if (isReset) alliance.clear();
  for (const auto& record : alliances) alliance[record->alliance.alliId] = record;
  PostEvent(EVENT_TYPE::e_event_type_corps_battle4_update_alliance);
}

void CorpsBattle4Data::UpdatePointData(const std::vector<Ref<ScrumWarPointRecord>>& points, bool isReset) {
  if (points.empty()) return;
  if (isReset) point.clear();
  for (const auto& record : points) {
    point[record->id] = record;
    // A reset queues nothing, because the map's window draws all stored points itself when it
    // opens. Later changes are queued, so it repaints just those.
    if (!isReset) updatePoint.insert(record->id);
  }
  PostEvent(EVENT_TYPE::e_event_type_corps_battle4_update_unit);
}

void CorpsBattle4Data::UpdatePlayerData(const std::optional<ScrumWarPlayerRecord>& player) {
  // A player whose encoding comes out empty is treated like an absent one, so it doesn't wipe
  // playerData.
  if (!player || MessageCodec::Encode(*player).empty()) return;
  playerData = *player;
  if (playerData.heroForm) {
    attackList.Take(playerData.heroForm->attack);
    defendList.Take(playerData.heroForm->defend);
    // Writes back what the lists hold after Take, so the record and the lists agree.
    KeepTeams();
  }
  PostEvent(EVENT_TYPE::e_event_type_corps_battle4_update_player);
}

void CorpsBattle4Data::UpdateFlag(const std::map<int, MapMarkRecord>& flags) {
  for (const auto& [pointId, flag] : flags) {
    unitFlag[pointId] = flag;
    updateUnitFlag.insert(pointId);
    // A point waits in one of the two queues at most: a new mark cancels a pending removal, and
    // RemoveFlag does the reverse. The last change is the one that gets painted.
    removeFlag.erase(pointId);
  }
  EventManager.PushEvent(EVENT_TYPE::e_event_type_corps_battle4_update_flag);
}

void CorpsBattle4Data::RemoveFlag(const std::vector<int>& pointIds) {
  for (const int pointId : pointIds) {
    unitFlag.erase(pointId);
    updateUnitFlag.erase(pointId);
    removeFlag.insert(pointId);
  }
  EventManager.PushEvent(EVENT_TYPE::e_event_type_corps_battle4_remove_flag);
}

void CorpsBattle4Data::KeepTeams() {
  // The attack list comes first. Without a heroForm from the server there is nothing to keep in
  // step, and none is made up.
  if (playerData.heroForm) playerData.heroForm = FormationsReply{attackList, defendList};
}

void CorpsBattle4Data::UpdateTeamData(int state, const std::map<std::int64_t, std::int64_t>& heroList) {
  // A state other than kAttackTeam means the defending team. Save returns a function that has to
  // be told later whether the server accepted the change.
  const auto answered = (state == kAttackTeam ? attackList : defendList).Save(heroList);
  KeepTeams();
  const UndoIfRefused undo([answered] {
    answered(false);
    // The lists have just been told of the refusal, so the record must be written again before the
    // event makes windows read it.
    gCorpsBattle4Data.KeepTeams();
    PostEvent(EVENT_TYPE::e_event_type_corps_card_update_hero);
  });
  RequestChangeTeam(state == kAttackTeam, heroList, undo.Unless([answered] { answered(true); }));
}

// ---- Questions ----

Ref<ScrumWarAllianceRecord> CorpsBattle4Data::GetAlliancesById(std::int64_t alliId) const {
  return FindRecord(alliance, alliId);
}

Ref<ScrumWarPointRecord> CorpsBattle4Data::GetPointById(int id) const { return FindRecord(point, id); }

std::int64_t CorpsBattle4Data::GetEnergy() const {
  if (!playerData.energy) return 0;
  const ScrumWarEnergyRecord& energy = *playerData.energy;
  if (energy.refreshedAt <= 0) return energy.count;
  const double seconds = ExactServerSeconds() - static_cast<double>(energy.refreshedAt);
  // The speed is per minute, hence the division by 60. A count of 20 refreshed 120 seconds ago at
  // a speed of 0.5 gives 20 + 2 * 0.5 = 21.
  return ToCount(static_cast<double>(energy.count) + seconds / 60 * energy.speed);
}

Ref<ConfigRow> CorpsBattle4Data::GetMapPointCfgById(int id) const {
  return TD.getTable("ct_activity_corps_scrum_map").row(id);
}

std::vector<Ref<ConfigRow>> CorpsBattle4Data::GetRankData() const {
  return SortRows(TD.getTable("ct_activity_corps_scrum_rank").m_rows, "order");
}

std::vector<WarTaskView> CorpsBattle4Data::GetCorpsCardTask() const {
  // The members' counts come from the own alliance's record, so there are no tasks until that
  // record has arrived.
  const auto own = GetAlliancesById(gCorpsData.corpsId);
  if (!own) return {};
  std::vector<WarTaskView> tasks;
  for (const auto& row : TD.getTable("ct_activity_corps_scrum_task").m_rows) {
    // para2 is how often something must be done, para1 how many members must do it. With para2 =
    // 3, para1 = 2 and member counts of 5, 3 and 1, two members qualify, so progress is 2 of 2.
    const std::int64_t times = row->intValue("para2"), members = row->intValue("para1");
    const auto countMembers = [times](const std::vector<int>& counts) {
      return std::ranges::count_if(counts, [times](int count) { return count >= times; });
    };
    WarTaskView task{.cfg = row};
    switch (row->intValue("task_type")) {
      case ScrumWarTaskType::kOwnAttacks: task.progress = playerData.attackCount, task.progressMax = times; break;
      case ScrumWarTaskType::kOwnSkills: task.progress = playerData.skillUseCount, task.progressMax = times; break;
      case ScrumWarTaskType::kMembersAttacks:
        task.progress = countMembers(own->attackCount), task.progressMax = members;
        break;
      case ScrumWarTaskType::kMembersSkills:
        task.progress = countMembers(own->skillCount), task.progressMax = members;
        break;
    }
    // Claimed is tested first, because a claimed task has usually reached its goal as well and
    // would otherwise show as claimable again.
    if (std::ranges::count(playerData.claimedTaskId, row->intValue("id")) > 0) {
      task.state = ClaimState::Claimed;
    } else if (task.progress >= task.progressMax) {
      task.state = ClaimState::Claimable;
    }
    tasks.push_back(std::move(task));
  }
  SortWarTasks(tasks);
  return tasks;
}

std::vector<WarTaskView> CorpsBattle4Data::GetTaskShow() const { return GetUnclaimedTasks(GetCorpsCardTask()); }

int CorpsBattle4Data::GetTaskRed() const { return CountClaimableTasks(GetCorpsCardTask()); }

// ---- The map ----

void CorpsBattle4Data::EnterCorpBattle4Map(std::int64_t regionId, std::function<void()> callback,
                                           std::function<void()> returnCallback) {
  const bool isMember = IsHasCorps();
  RequestMap(regionId, WhileHere(WhileInCorps([callback = std::move(callback)] {
               WindowManager.GetCurrentWindowManager().CloseWindow(kActivityHubWindow);
               if (callback) {
                 SceneManager.ReplaceScene(SCENE_TYPE::SCENE_CORPS_BATTLE4, ThenInScene(callback));
               } else {
                 SceneManager.ReplaceScene(SCENE_TYPE::SCENE_CORPS_BATTLE4);
               }
             })));
  // For a player without an alliance, RequestMap has just warned and sent nothing, so this is the
  // way back for the caller.
  if (!isMember && returnCallback) returnCallback();
}

void CorpsBattle4Data::RequestMap(std::int64_t regionId, std::function<void()> enter) {
  if (!IsHasCorps()) return WarnKey("loc_slg_unlock_union");
  // An empty list in the reply wouldn't clear the maps, so an earlier war has to be removed before
  // asking.
  ClearCorpsBattle4Data();
  // `enter` runs after the reply is stored. The map's window reads the points once while it opens,
  // so changing the scene earlier would show it without them.
  RequestIntoCorpsBattle4Map(regionId, [enter = std::move(enter)] {
    gCorpsBattle4Data.mapState = kBattle;
    enter();
  });
}

void CorpsBattle4Data::OpenSceneMap() {
  mapState = kView;
  // With no points stored, the map's window still builds its buildings from the config table, but
  // paints no holders or skills.
  alliance.clear();
  point.clear();
  playerData = {};
  WindowManager.GetCurrentWindowManager().CloseWindow(kActivityHubWindow);
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_CORPS_BATTLE4);
}
