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
// Yours tells by Send and End what happens.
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
  return found != object.end() && found->is_number() ? static_cast<int>(std::clamp(found->get<double>(), -1e9, 1e9))
                                                     : fallback;
}

}  // namespace

void BattleWorld::Load(const std::string& text) {
  const json config = json::parse(text);
  if (!config.is_object()) throw host::UnreadableError("the battle's configuration isn't an object");
  isReplay_ = config.value("replay_mode", false);
  prepareTicks_ = std::max(0, ReadInt(config, "prepare_ticks"));
  battleTicks_ = std::max(0, ReadInt(config, "battle_ticks", kDefaultBattleTicks));
  AddEntities(config);

  for (const json& written : config.value("script", json::array())) {
    if (!written.is_object()) throw host::UnreadableError("a step of the battle's script isn't an object");
    ScriptStep step{
        ReadInt(written, "tick"), ReadInt(written, "entity"), written.value("event", ""), ReadInt(written, "post"), {}};
    AddVars(written.value("vars", json::object()), step.vars);
    script_.push_back(std::move(step));
  }
  std::stable_sort(script_.begin(), script_.end(), [](const auto& a, const auto& b) { return a.tick < b.tick; });
  std::reverse(script_.begin(), script_.end());
}

void BattleWorld::Play(const ScriptStep& step) {
  if (step.post != 0) EventManager.PushEvent_Immiditly(step.post);
  if (step.event == "win" || step.event == "lose") {
    End(step.event == "win", step.vars);
  } else if (!step.event.empty()) {
    Send(step.entity, step.event, step.vars);
  }
}

void BattleWorld::Tick() {
  if (!started_ && elapsed_ >= prepareTicks_) {
    started_ = true;
    Send(0, "on_battle_start");
  }
  ++elapsed_;
  while (!script_.empty() && script_.back().tick <= elapsed_ && !over_) {
    const ScriptStep step = std::move(script_.back());
    script_.pop_back();
    host::Guarded(host::kBattleScript, [&] { Play(step); });
  }
  if (elapsed_ < prepareTicks_ + battleTicks_ || over_) return;
  Send(0, "on_battle_time_out");
  End(false);
}

void BattleWorld::Step(double seconds) {
  if (paused_ || over_) return;
  owed_ += seconds * kFrames / std::max(multiplier_, 1) * speed_;
  for (; owed_ >= 1 && !paused_ && !over_; --owed_) Tick();
}

void BattleWorld::Note(const char* slots, int slot, const Point& point) {
  triggers.push_back({slots, slot, point});
  host::Tell("battle input", inputHandler_, fmt::format("{} {} {} {} {}", elapsed_, slots, slot, point.x, point.y));
}

int BattleWorld::triggerHeroSlot(bool, int slot, const Point& point) {
  int before = slot;  // own heroes in earlier slots
  for (BattleEntity entity = 1; entity <= CountEntities(); ++entity) {
    const BattleContext hero(entities_[entity - 1].vars);
    const bool isOwn = hero.getVarInt("entity_type") == GAME_ENTITY_TYPE::GAME_ENTITY_HERO &&
                       hero.getVarInt("team_id") == GAME_ENTITY_TEAM::GAME_ENTITY_TEAM_PLAYER;
    if (!isOwn || before-- != 0) continue;
    if (!isEntityValid(entity) || paused_ || over_) break;
    Note("hero", slot, point);
    // His answer comes with the next tick, never inside this call.
    script_.push_back({elapsed_, entity, "on_use_primary_skill", 0, {{"cur_energy", std::int64_t{0}}}});
    return GAME_INPUT_RETURN_STATUS::GAME_INPUT_SUCCEED;
  }
  return GAME_INPUT_RETURN_STATUS::GAME_INPUT_ERROR_HERO_SKILL_USE_FAILED;
}

void BattleWorld::triggerSquadSlot(int slot, const Point& point) { Note("squad", slot, point); }

void BattleWorld::triggerWeaponSlot(int slot, const Point& point) { Note("weapon", slot, point); }
