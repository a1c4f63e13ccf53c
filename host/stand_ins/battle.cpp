// Runs a battle: here it counts ticks, and plays the configuration's script. The server writes such a script into the
// configuration of its battles, and a level file may bring one:
//
//   "prepare_ticks": 60, "battle_ticks": 1800, "script": [
//     {"tick": 90, "entity": 2, "event": "on_hp_changed", "vars": {"cur_hp": 450, "max_hp": 900}},
//     {"tick": 120, "post": 2112}, {"tick": 150, "event": "win", "vars": {"star": 2}}]
//
// An event without an entity is the battle's own; "post" posts a host event. "win" and "lose" end the battle. Without
// an end, the battle is lost when its ticks run out.
//
// Yours keeps its state in BattleWorld::Engine, and tells by Send and End what happens. What a thread of its own has to
// tell waits there for the next Step. The clocks on the screen and a hero trial's stars need prepareTicks_ and
// battleTicks_, from Load on, and elapsed_. Who joins during the fight comes last in entities_.
#include "host/battle.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <utility>

#include "host/bytes.h"
#include "host/call.h"
#include "host/enums.h"

using nlohmann::json;

namespace {

constexpr int kDefaultBattleTicks = 5400;  // three minutes at the usual multiplier
constexpr int kFrames = 60;                // of the simulation in a second

int ReadInt(const json& object, const char* name, int fallback = 0) {
  const auto found = object.find(name);
  return found != object.end() && found->is_number()
             ? static_cast<int>(std::clamp(found->get<double>(), -1e9, 1e9))
             : fallback;
}

}  // namespace

struct BattleWorld::Engine {
  struct ScriptStep {
    std::int64_t tick = 0;
    BattleEntity entity = 0;
    std::string event;
    int post = 0;
    BattleContext::Vars vars;
  };

  std::vector<ScriptStep> script;  // what is still to come, the next one last
  double owed = 0;                 // the fraction of a tick that is still to run
  bool started = false;

  void Read(const json& written);
  void Tick(BattleWorld& world);
  static void Play(BattleWorld& world, const ScriptStep& step);
  static void Note(BattleWorld& world, const char* slots, int slot, const Point& point);
};

BattleWorld::BattleWorld() : engine_(std::make_shared<Engine>()) {}

void BattleWorld::Load(const std::string& text) {
  const json config = json::parse(text);
  if (!config.is_object()) throw host::UnreadableError("the battle's configuration isn't an object");
  isReplay_ = config.value("replay_mode", false);
  prepareTicks_ = std::max(0, ReadInt(config, "prepare_ticks"));
  battleTicks_ = std::max(0, ReadInt(config, "battle_ticks", kDefaultBattleTicks));
  AddEntities(config);
  engine_->Read(config.value("script", json::array()));
}

void BattleWorld::Step(double seconds) {
  if (paused_ || over_) return;
  double& owed = engine_->owed;
  owed += seconds * kFrames / std::max(multiplier_, 1) * speed_;
  for (; owed >= 1 && !paused_ && !over_; --owed) engine_->Tick(*this);
}

// ---- The script ----

void BattleWorld::Engine::Read(const json& written) {
  for (const json& entry : written) {
    if (!entry.is_object()) throw host::UnreadableError("a step of the battle's script isn't an object");
    ScriptStep step{
        ReadInt(entry, "tick"), ReadInt(entry, "entity"), entry.value("event", ""), ReadInt(entry, "post"), {}};
    AddVars(entry.value("vars", json::object()), step.vars);
    script.push_back(std::move(step));
  }
  std::stable_sort(script.begin(), script.end(), [](const auto& a, const auto& b) { return a.tick < b.tick; });
  std::reverse(script.begin(), script.end());
}

void BattleWorld::Engine::Play(BattleWorld& world, const ScriptStep& step) {
  if (step.post != 0) EventManager.PushEvent_Immiditly(step.post);
  if (step.event == "win" || step.event == "lose") {
    world.End(step.event == "win", step.vars);
  } else if (!step.event.empty()) {
    world.Send(step.entity, step.event, step.vars);
  }
}

void BattleWorld::Engine::Tick(BattleWorld& world) {
  if (!started && world.elapsed_ >= world.prepareTicks_) {
    started = true;
    world.Send(0, "on_battle_start");
  }
  ++world.elapsed_;
  while (!script.empty() && script.back().tick <= world.elapsed_ && !world.over_) {
    const ScriptStep step = std::move(script.back());
    script.pop_back();
    host::Guarded(host::kBattleScript, [&] { Play(world, step); });
  }
  if (world.elapsed_ < world.prepareTicks_ + world.battleTicks_ || world.over_) return;
  world.Send(0, "on_battle_time_out");
  world.End(false);
}

// ---- What the player does ----

void BattleWorld::Engine::Note(BattleWorld& world, const char* slots, int slot, const Point& point) {
  world.triggers.push_back({slots, slot, point});
  host::Tell("battle input", world.inputHandler_,
             fmt::format("{} {} {} {} {}", world.elapsed_, slots, slot, point.x, point.y));
}

int BattleWorld::triggerHeroSlot(bool, int slot, const Point& point) {
  int before = slot;  // own heroes in earlier slots
  for (BattleEntity entity = 1; entity <= CountEntities(); ++entity) {
    const BattleContext hero(entities_[entity - 1].vars);
    const bool isOwn = hero.getVarInt("entity_type") == GAME_ENTITY_TYPE::GAME_ENTITY_HERO &&
                       hero.getVarInt("team_id") == GAME_ENTITY_TEAM::GAME_ENTITY_TEAM_PLAYER;
    if (!isOwn || before-- != 0) continue;
    if (!isEntityValid(entity) || paused_ || over_) break;
    Engine::Note(*this, "hero", slot, point);
    // His answer comes with the next tick, never inside this call.
    engine_->script.push_back({elapsed_, entity, "on_use_primary_skill", 0, {{"cur_energy", std::int64_t{0}}}});
    return GAME_INPUT_RETURN_STATUS::GAME_INPUT_SUCCEED;
  }
  return GAME_INPUT_RETURN_STATUS::GAME_INPUT_ERROR_HERO_SKILL_USE_FAILED;
}

void BattleWorld::triggerSquadSlot(int slot, const Point& point) { Engine::Note(*this, "squad", slot, point); }

void BattleWorld::triggerWeaponSlot(int slot, const Point& point) { Engine::Note(*this, "weapon", slot, point); }
