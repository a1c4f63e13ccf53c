// The world of a battle, as the layer sees it: bars and effects over those who fight, look-ups for the HUDs, and the
// end, which comes once.
//
// A HUD takes the running world when the host posts e_event_game_init:
//
//   game = RefCast<GameBattle>(GetCurGame());
//   game->heroEventListener = [this](BattleEntity hero, const std::string& event, const BattleContext& context) {...};
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "game/battle/battle_outcome.h"
#include "game/battle/hero_debug_overlay.h"
#include "game/battle/way_back.h"
#include "game/common/controls/request_lock.h"
#include "host/battle.h"

// ---- What the world was made from, for the HUDs ----

struct BattleEntityVars {
  std::int64_t build_id = 0;  // the building or camp that it belongs to
  std::int64_t hero_id = 0, model_id = 0;
  int level = 0;
  double hp = 0, atk = 0;
  std::string heroType;  // "Attacker" for a hero of the attacking side in a battle of heroes alone
  int cast_limit = 0;    // -1: the hero's skill fires by itself; above 0: the player fires it
  int is_elite = 0;      // 1: the elite squad
  int num = 0;           // a squad's size at the start
};

struct BattleEntityRecord {
  std::string entity_id;
  int team_id = 0, enemy_team_id = 0;  // of GAME_ENTITY_TEAM
  int side_id = 0;                     // of GAME_ENTITY_SIDE
  double x = 0, y = 0;
  int max_num = 0;
  BattleEntityVars vars;
};

struct BattleWorldConfig {
  std::int64_t recordId = 0;
  std::string levelName;
  int battleType = 1;
  int pveType = 1;  // of BattlePveType
  int pvpType = 0;  // of BattlePvpType
  bool isPvP = false;
  std::vector<BattleEntityRecord> attacker_heroes, attacker_squads, buildings;
  std::vector<BattleEntityRecord> defender_heroes;  // in a battle of heroes alone those of both sides
};

// ---- The world ----

class GameBattle : public ScriptGameBattle {
 public:
  using EntityListener =
      std::function<void(BattleEntity entity, const std::string& event, const BattleContext& context)>;

  GameBattle();

  virtual bool OnDoEvent(const Event&) { return true; }  // false keeps the event from the windows
  virtual void OnInitCallback() {}

  // By building ID; 0 when there is none.
  BattleEntity GetBuidingEntity(std::int64_t buildId) const;
  BattleEntity GetEliteEntity(std::int64_t buildId) const;  // the enemy's squad that belongs to the building

  static void SendBattleIdToCrashReporter(std::int64_t battleId);

  // Pauses the world, sends the feature's finish request and, when that is answered, shows the result. Only the first
  // call counts, whoever decides the battle. Without a readable answer the player is asked whether to try again or
  // leave. A battle without a finish request is ended by its level, or some time later by itself.
  void End(const BattleOutcome& outcome);
  bool IsOver() const { return phase_ != Phase::kFight; }  // decided, or given up
  // The HUD's way out: asks whether to give the battle up, or leaves at once when it is over.
  void AskToQuit(std::function<void()> giveUp);
  // Leaves the battle or the replay by its way back. Does nothing while the result is on its way to the server.
  void Leave(const BattleBackParam& param = {});

  Ref<BattleWorld> gameworld;                                                // from the first connected entity on
  Ref<const BattleWorldConfig> initConfig;                                   // empty in the tutorial's battle
  EntityListener heroEventListener, squadEventListener, buildEventListener;  // the HUD's; never empty

  // What starts the battle sets them. `showResult` also runs when the battle has been left before the answer; then no
  // window opens, and it books the award that its window would book.
  std::function<void(const BattleOutcome& outcome, std::function<void()> answered)> finish;
  std::function<void(const BattleOutcome& outcome)> showResult;
  WayBack back;

 protected:
  // Leads to the city in the next frame, because the level announces its end before it decides the battle. A result
  // that is on its way or on show comes first, and leads out itself.
  void EndByLevel() { isLevelOver_ = true; }

 private:
  enum class Phase { kFight, kSending, kQuestion, kOver, kLeaving };

  struct Displays;  // of one entity
  struct Progress {
    Ref<Node> proNode;
    std::int64_t cdTicks = 0;
    std::int64_t startTicks = -1;  // below 0: the cycle begins with the next update
  };

  void OnUpdate();
  void UpdateBuildProgress();
  void OnEntityConnect(BattleEntity entity, const Ref<Node>& show, const BattleContext& context);
  void OnEntityEvent(const Displays& displays, const std::string& event, const BattleContext& context);
  void UpdateHealth(const Displays& displays, const BattleContext& context);
  void EndWithoutLevel();
  void SendFinish();
  std::function<void()> Await(Phase phase);
  void StopWaiting();
  void GoOn();
  void AskToSendAgain();

  std::unordered_map<std::int64_t, BattleEntity> buildingEntity_, eliteEntity_;
  std::map<std::int64_t, Progress> progress_;  // of the buildings that summon
  std::int64_t lastUpdateTime_ = 0;            // of the progress, ms
  HeroDebugOverlay debug_;
  bool openTimer_ = false;

  Phase phase_ = Phase::kFight;
  BattleOutcome outcome_;
  BattleBackParam backParam_;
  std::weak_ptr<WindowBase> question_;  // whether to send the result again
  RequestLock answer_;                  // to the finish, or to the question for the way back
  bool isWaiting_ = false, isAnswered_ = false, isLevelOver_ = false, isCovered_ = false;
  bool isUnheard_ = false;  // a result was sent, but its answer never came
};
