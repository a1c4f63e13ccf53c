// Fights for the buildings of the scrum war, and a look at who defends them.
#include <algorithm>
#include <utility>

#include "game/battle/battle_loading.h"
#include "game/battle/data_battle.h"
#include "game/battle/formation_start.h"
#include "game/common/enums.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/center.h"
#include "host/data/enemy_city.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/scene.h"
#include "host/ui/window.h"

namespace {

// The level of a point's own defence; empty for a point that the tables lack.
std::string GetPointLevelName(int pointId) {
  const auto point = gCorpsBattle4Data.GetMapPointCfgById(pointId);
  // Two lookups: the point's row gives point_level, and that number is the row of the level table
  // that holds the name.
  const auto level =
      point ? TD.getTable("ct_activity_corps_scrum_level").row(point->intValue("point_level")) : Ref<ConfigRow>();
  return level ? level->strValue("name") : "";
}

const char* GetSkinOfDefence(bool isPlayer) { return isPlayer ? "pvp_scuffle" : "pve_scuffle"; }

// Prepares the loading of a fight after the server's reply. A target with a targetId is a player
// and gets a city battle; without one the fight is against the point's own defence, with a level
// named after the point.
void LoadFight(const ScrumWarTarget& target, const ScrumWarStartReply& reply) {
  constexpr int kResultWindow = 1205;
  // One shared copy of the reply serves both the loading and gCorpsBattle4Data.battleData.
  const auto start = MakeRef<BattleStartReply>(reply);
  const bool isPlayer = target.targetId.has_value();
  BattleLoading loading;
  if (isPlayer) {
    loading = MakeCityBattle(BattlePvpType::Corps4Battle, start, reply.nation);
  } else {
    loading = {.battleMode = BattleMode::PVE,
               .battleType = BattlePveType::corps4Battle,
               .levelName = GetPointLevelName(target.pointId),
               .reply = start};
    // Receives the level and the reply as arguments, so it needs no captures and can run after
    // LoadFight has returned.
    loading.load = [](const std::string& level, const Ref<BattleStartReply>& answered) {
      return LoadPveBattleData(BattlePveType::corps4Battle, level, answered);
    };
  }
  loading.back = BackToWar(SCENE_TYPE::SCENE_CORPS_BATTLE4);
  loading.finish = RequestCorps4BattleOver;
  loading.showResult = [](const BattleOutcome& outcome) { OpenWindow(kResultWindow, outcome); };
  // Has to be copied here, as loading is moved away in the next step and its levelName can't be
  // relied on afterwards.
  const std::string level = loading.levelName;
  // If the loading is refused, the shared battle data below stays as it was.
  if (!LoadBattle(std::move(loading))) return;
  gBattleData.pointId = target.pointId;
  gBattleData.levelName = level;
  gCorpsBattle4Data.battleData = start;
  gPlayerData.otherSkinName = GetSkinOfDefence(isPlayer);
}

}  // namespace

// Opens the formation first; the request is sent from its callback, and the reply leads to
// LoadFight. target is captured by value since these steps outlive the call.
void CorpsBattle4Data::RequestBattleStart(const ScrumWarTarget& target) {
  OpenFormationToFight(
      {.emBattleType = HERO_FORMATION::SCRUM_WAR},
      [] { return CheckHeroHaveAttackHero2(true, gCorpsBattle4Data.attackList); },
      [target] {
        ScrumWarStartRequest request;
        request.pointId = target.pointId;
        request.targetId = target.targetId;
        // Read when the callback runs, not when the formation opens, so the heroes picked in
        // between are included.
        request.hero = gCorpsBattle4Data.attackList;
        SendRequest(request, [target](const ScrumWarStartReply& reply) { LoadFight(target, reply); });
      });
}

// Sets up a visit to a defender's city. The shared battle data is filled and the loading steps are
// queued before the scene is replaced. Without a city, or during a scene change, nothing is
// touched.
void CorpsBattle4Data::RequestCheckCity(const ScrumWarInspection& inspection, const Ref<OtherPlayerInfoRecord>& city) {
  if (!city || SceneManager.IsSwitching()) return;
  // A robot stands for the point's own defence, so its level comes from the point; a player's
  // comes from the nation.
  const std::string level = city->robot ? GetPointLevelName(inspection.pointId) : GetPvpLevelName(city->nation);
  gPlayerData.otherSkinName = GetSkinOfDefence(!city->robot);
  // The host checks whose fight it would be.
  gBattleData.battleMode = city->robot ? BattleMode::PVE : BattleMode::PVP;
  gBattleData.battleType = city->robot ? BattlePveType::corps4Battle : BattlePvpType::Corps4Battle;
  gBattleData.pointId = inspection.pointId;
  gBattleData.levelName = level;
  PushLevelFiles(5, [level] { return level; });
  // The command runs later, so it holds its own level name and a reference that keeps the city
  // alive. The level file is loaded before the buildings are added to it.
  SceneManager.PushLoadingCommand(25, "Load Battle Data", -1, [level, city] {
    DataEnemyCity.setVisitCityBattleData();
    DataEnemyCity.loadLocalFileVisit(level + ".ld");
    for (const EnemyBuildingRecord& building : city->enemyBuildings) {
      GameScriptDataCenter.EnemyAddBuilding(MessageCodec::Encode(building));
    }
  });
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_VISIT_CITY);
}

// Counts as dead if the city or the building isn't known. Otherwise health must be 0 or less and
// differ from the maximum: 0 of 500 is dead, 20 of 500 is not, and 0 of 0 is not, so a building
// without health isn't taken for a destroyed one. Without a recorded maximum the answer is false.
bool CorpsBattle4Data::UpdateBuildIsDead(std::int64_t buildId) const {
  const auto& city = gPlayerData.otherPlayerInfo;
  if (!city) return true;
  const auto building = std::ranges::find(city->enemyBuildings, buildId, &EnemyBuildingRecord::id);
  if (building == city->enemyBuildings.end()) return true;
  const auto maxHp = city->buildingMaxHp.find(buildId);
  return maxHp != city->buildingMaxHp.end() && building->buildingHP <= 0 && building->buildingHP != maxHp->second;
}
