// Battles: the entities that a configuration names, and the events by which the layer hears what they do. What they do
// is up to host/stand_ins/battle.cpp.
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "host/event.h"
#include "host/scene.h"
#include "host/ui/geometry.h"
#include "host/ui/node.h"

// Entities are numbered from 1, in the order of the configuration's "buildings", "defender_heroes", "attacker_heroes"
// and "attacker_squads". 0: none.
using BattleEntity = int;

// The values that an event brings, which override those of its entity. Only valid during the call.
class BattleContext {
 public:
  using Value = std::variant<std::int64_t, double, std::string>;
  using Vars = std::map<std::string, Value, std::less<>>;

  explicit BattleContext(const Vars& event, const Vars* entity = nullptr) : event_(event), entity_(entity) {}
  BattleContext(const BattleContext&) = delete;
  BattleContext& operator=(const BattleContext&) = delete;

  bool hasVar(std::string_view name) const { return Find(name) != nullptr; }
  // 0 when absent. A text such as "1200D" counts as its number.
  std::int64_t getVarInt(std::string_view name) const { return getVarIntDef(name, 0); }
  std::int64_t getVarIntDef(std::string_view name, std::int64_t fallback) const;
  double getVarFloat(std::string_view name) const { return getVarFloat64(name); }
  double getVarFloat64(std::string_view name) const;
  bool getVarBool(std::string_view name) const { return getVarFloat64(name) != 0; }
  BattleEntity getVarTargetDef(std::string_view name) const { return static_cast<BattleEntity>(getVarInt(name)); }

 private:
  const Value* Find(std::string_view name) const;

  const Vars& event_;
  const Vars* entity_;
};

using BattleListener = std::function<void(const std::string& event, const BattleContext& context)>;

// The simulation of a battle.
class BattleWorld {
 public:
  BattleWorld();

  bool isEntityValid(BattleEntity entity) const;  // it exists, and isn't dead
  void attachListenerEntity(BattleEntity entity, BattleListener listener);
  void attachListenerBattle(BattleListener listener);
  void attachInputHandler(std::function<void(const std::string& bytes)> handler);  // what the player does

  std::int64_t elapsed() const { return elapsed_; }  // ticks
  std::int64_t elapsed_prepare_phase() const;        // ticks that are left of the phase
  std::int64_t elapsed_battle_phase() const;
  void setUpdateMultiplier(int multiplier) { multiplier_ = multiplier; }  // 60 / multiplier ticks a second
  void pause(bool paused) { paused_ = paused; }
  void ignoreEntryAreaCheck(bool ignore) { entryAreaIgnored = ignore; }
  // Whether the heroes of a side (GAME_ENTITY_SIDE) use their skills automatically.
  void setAICastStrategy(int side, bool cast) { castStrategy[side] = cast; }

  // The player places or fires what is in a slot; slots count from 0. A hero's skill shows in his events.
  int triggerHeroSlot(bool, int slot, const Point& point);  // of GAME_INPUT_RETURN_STATUS
  void triggerSquadSlot(int slot, const Point& point);
  void triggerWeaponSlot(int slot, const Point& point);

  bool isRetreating() const { return retreating; }
  std::vector<BattleEntity> GetGuardHeroes() const;  // in the order of "defender_heroes"
  void getEntityEvaluator(BattleEntity entity, const std::function<void(const BattleContext&)>& function);  // at once
  double getRecordDamageTarget(BattleEntity entity, bool, bool) const;           // the damage that it has done
  std::optional<double> getEntityRealAttackInterval(BattleEntity entity) const;  // seconds
  std::optional<double> getEntityRealAttackPerSecond(BattleEntity entity) const;

  // ---- For whatever runs the battle, the tests and the terminal client ----
  // Sends an event of an entity, or of the battle itself (0). `vars` also update the values that the entity has.
  void Send(BattleEntity entity, const std::string& event, const BattleContext::Vars& vars = {});
  void End(bool win, const BattleContext::Vars& vars = {});  // once
  bool IsOver() const { return over_; }
  bool IsPaused() const { return paused_; }
  int CountEntities() const { return static_cast<int>(entities_.size()); }
  Ref<Node> GetEntityShow(BattleEntity entity) const;  // empty for squads
  std::string DescribeEntity(BattleEntity entity) const;

  struct Trigger {
    std::string slots;  // "hero", "squad" or "weapon"
    int slot;
    Point point;
  };
  std::vector<Trigger> triggers;     // what the player did
  std::map<int, bool> castStrategy;  // by side
  bool entryAreaIgnored = false, retreating = false;

 private:
  friend class ScriptGameBattle;

  struct Entity {
    BattleContext::Vars vars;
    Ref<Node> show;
    std::vector<BattleListener> listeners;
    std::vector<std::pair<std::weak_ptr<Node>, double>> energyBars;  // with their full widths
    double damage = 0;                                               // that it has done
    bool isGuard = false, isDead = false;
  };
  // The entities that a configuration describes, and the fields of one of its records. Its empty tables may arrive as
  // lists.
  void AddEntities(const nlohmann::json& config);
  static void AddVars(const nlohmann::json& object, BattleContext::Vars& vars);
  const Entity* Find(BattleEntity entity) const;

  // ---- In host/stand_ins/battle.cpp, as the constructor and the player's slots are ----
  void Load(const std::string& json);
  void Step(double seconds);
  struct Engine;  // whatever it needs; it ends with the battle

  std::shared_ptr<Engine> engine_;
  std::deque<Entity> entities_;  // they stay in place when another one joins
  std::vector<BattleListener> listeners_;
  std::function<void(const std::string&)> inputHandler_;
  std::int64_t elapsed_ = 0, prepareTicks_ = 0, battleTicks_ = 0;
  int multiplier_ = 1, speed_ = 1;
  bool paused_ = true, over_ = false, isReplay_ = false;
};

// A battle as the host's scenes run it. The layer derives its worlds from it and hands them over in
// event_create_battle_scene; GetCurScene()->GetGame() gives them back.
class ScriptGameBattle : public SceneGame, public std::enable_shared_from_this<ScriptGameBattle> {
 public:
  ScriptGameBattle();

  void LoadConfig(const std::string& json) { world_->Load(json); }  // throws when the text isn't valid
  Ref<BattleWorld> GetWorld() const { return world_; }
  void SetUpdateFrame(int frames) { updateFrame = frames; }
  void Pause(bool paused) { world_->pause(paused); }
  void PlaySpeed(int speed) { world_->speed_ = speed; }
  // From now on the host fills the bar with the hero's energy: 1 for the bar above the unit, 0 for one in the HUD.
  void ConnectEnergyBar(BattleEntity entity, const Ref<Node>& bar, int mode);
  LogicPoint GetLogicWorldOffset() const { return {}; }

  // ---- What the layer installs ----
  std::function<void()> callbackOnInitialize;
  std::function<void(BattleEntity entity, const Ref<Node>& show, const BattleContext& context)> callbackOnEntityConnect;
  std::function<void(double delta)> callbackOnUpdate;
  std::function<bool(const Event& event)> callbackDoEvent;  // called before the windows; false stops it
  std::function<void()> callbackOnRelease;

  int updateFrame = 0;

  // ---- For the host ----
  void Begin();             // the scene is up: the entities connect
  void Step(double delta);  // once a frame
  void Release();           // the scene has ended, or the battle never began

 private:
  void ConnectNewEntities();

  Ref<BattleWorld> world_ = MakeRef<BattleWorld>();
  BattleEntity connected_ = 0;  // the last one
  bool released_ = false;
};

struct HostLevelLoader {
  // The builder makes the battle's configuration from the level and its map, both encoded, before this returns. The
  // result is what LoadConfig takes.
  std::string loadGame(const std::string& levelName,
                       const std::function<std::string(const std::string& level, const std::string& map)>& builder);

  std::map<std::string, std::string> levels;  // JSON by name, before those of the files: for tests
};
extern HostLevelLoader LevelLoader;

namespace host {

inline constexpr char kBattleScript[] = "battle script";  // where a failure in it has happened

Ref<ScriptGameBattle> GetBattle();  // that of the current scene; empty outside battles

}  // namespace host
