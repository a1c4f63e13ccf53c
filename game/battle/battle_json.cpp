/*
 * Converts between the battle's JSON text and the typed record that the HUDs use. Reading goes
 * field by field into records that already hold their defaults, so a missing or unfit value leaves
 * the default in place. Parsing limits the depth because writing walks the tree recursively.
 * Writing works on a copy, so the caller's tree keeps its empty objects.
 */
#include "game/battle/battle_json.h"

#include <algorithm>
#include <cstdint>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <utility>

#include "host/parse_double.h"

using nlohmann::json;

namespace {

// Works at every depth, the outermost value included: {"a":{},"b":[{}]} becomes {"a":[],"b":[[]]}.
void EmptyTablesToLists(json& value) {
  if (value.is_object() && value.empty()) value = json::array();
  for (json& inner : value) {
    // The check also ends the recursion: iterating over a plain number or string yields that same
    // value once, so descending into it would never stop.
    if (inner.is_structured()) EmptyTablesToLists(inner);
  }
}

// A bool takes only a JSON boolean, never 0 or 1. The order of the branches matters for numbers:
// exact whole values come first, and only what is left goes through double.
template <class Number> void Read(const json& object, const char* name, Number& value) {
  const auto found = object.find(name);
  if (found == object.end()) return;
  if constexpr (std::is_same_v<Number, bool>) {
    if (found->is_boolean()) value = found->get<bool>();
  } else if (found->is_number_integer() && std::in_range<int>(found->get<std::int64_t>())) {
    value = static_cast<Number>(found->get<int>());
  } else if (found->is_number_integer() && std::is_same_v<Number, std::int64_t>) {
    value = found->get<Number>();  // an ID may be anything
  } else if (found->is_number()) {
    // Reached by fractions and by whole numbers too large for the earlier branches. For an int,
    // 3000000000 becomes 1000000000, and 2.7 becomes 2.
    constexpr double kMost = std::is_same_v<Number, int> ? 1e9 : 1e18;  // leaves room for sums
    value = static_cast<Number>(std::clamp(found->get<double>(), -kMost, kMost));
  }
  // "1200D": a number and the letter of its type.
  if constexpr (std::is_same_v<Number, double>) {
    // SetBattleEntityParams writes "hp" in this form. For any other JSON type the text is empty.
    const std::string text = found->is_string() ? found->get<std::string>() : "";
    host::ParseDouble(text.data(), text.data() + text.size(), value);
  }
}

void Read(const json& object, const char* name, std::string& value) {
  const auto found = object.find(name);
  if (found != object.end() && found->is_string()) value = found->get<std::string>();
}

// An entry that isn't an object still yields a record with defaults, so the list keeps its length
// and positions. Without "vars", the fields read so far are kept.
BattleEntityRecord ReadEntity(const json& object) {
  BattleEntityRecord entity;
  if (!object.is_object()) return entity;
  Read(object, "entity_id", entity.entity_id);
  Read(object, "team_id", entity.team_id);
  Read(object, "enemy_team_id", entity.enemy_team_id);
  Read(object, "side_id", entity.side_id);
  Read(object, "x", entity.x);
  Read(object, "y", entity.y);
  Read(object, "max_num", entity.max_num);
  const auto vars = object.find("vars");
  if (vars == object.end() || !vars->is_object()) return entity;
  Read(*vars, "build_id", entity.vars.build_id);
  Read(*vars, "hero_id", entity.vars.hero_id);
  Read(*vars, "model_id", entity.vars.model_id);
  Read(*vars, "level", entity.vars.level);
  Read(*vars, "hp", entity.vars.hp);
  Read(*vars, "atk", entity.vars.atk);
  Read(*vars, "heroType", entity.vars.heroType);
  Read(*vars, "cast_limit", entity.vars.cast_limit);
  Read(*vars, "is_elite", entity.vars.is_elite);
  Read(*vars, "num", entity.vars.num);
  return entity;
}

void Read(const json& object, const char* name, std::vector<BattleEntityRecord>& entities) {
  const auto found = object.find(name);
  if (found == object.end() || !found->is_array()) return;
  for (const json& entity : *found) entities.push_back(ReadEntity(entity));
}

}  // namespace

json ParseBattleJson(const std::string& text) {
  constexpr int kDeepest = 100;
  // Returning true keeps every value; the callback is there only to stop at the first event that
  // lies too deep.
  return json::parse(text, [](int depth, json::parse_event_t, const json&) {
    if (depth > kDeepest) throw std::runtime_error("the battle's configuration is nested too deeply");
    return true;
  });
}

std::string WriteBattleJson(const json& config) {
  json written = config;
  EmptyTablesToLists(written);
  // Invalid UTF-8 is replaced, where dump() would throw by default. Other characters stay
  // unescaped, and the text has no line breaks.
  return written.dump(-1, ' ', false, json::error_handler_t::replace);
}

Ref<const BattleWorldConfig> ReadBattleConfig(const json& config) {
  const auto read = MakeRef<BattleWorldConfig>();
  Read(config, "recordId", read->recordId);
  Read(config, "levelName", read->levelName);
  Read(config, "battleType", read->battleType);
  Read(config, "pveType", read->pveType);
  Read(config, "pvpType", read->pvpType);
  Read(config, "isPvP", read->isPvP);
  Read(config, "attacker_heroes", read->attacker_heroes);
  Read(config, "attacker_squads", read->attacker_squads);
  Read(config, "defender_heroes", read->defender_heroes);
  Read(config, "buildings", read->buildings);
  return read;
}
