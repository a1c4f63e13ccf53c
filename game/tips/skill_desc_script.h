// The descriptions of skills are snippets inside the translations: short programs that work the text out from the
// numbers of a hero or troop and leave it in `data`.
//
// A snippet sees its record (as `params` and under an alias), `data`, and functions for texts and numbers. It reaches
// nothing else, nothing outlives its run, and its steps and memory are limited. A snippet that fails gives no text.
#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

struct NamedValue;
struct SkillDescParam;

// What a snippet may read: nothing, a number, a text, a list or a record. An absent entry of a list keeps its place.
struct ScriptField;
struct ScriptValue {
  using List = std::vector<ScriptValue>;
  using Record = std::vector<ScriptField>;

  std::variant<std::monostate, double, std::string, List, Record> value;
};
struct ScriptField {
  std::string name;
  ScriptValue value;
};

std::optional<std::string> ExcuteDescScript(const std::string& aliasName, const std::string& snippet,
                                            const ScriptValue::Record& params);

// Of a hero's skill: reads `hero`. GetHeroSkillDescText (game/tips/skill_desc.h) does all of it.
std::optional<std::string> ExcuteHeroSkillDescScript(const std::string& snippet, const SkillDescParam& params);
// Of an elite army's skill: reads `elite`, with the numbers from GetEliteArmySkillDescParam.
std::optional<std::string> ExcuteEliteSkillDescScript(
    const std::string& snippet, const std::vector<NamedValue>& params);
