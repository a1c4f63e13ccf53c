#include "game/tips/skill_desc_script.h"

#include <cmath>
#include <cstdlib>
#include <cstring>
#include <lua.hpp>
#include <memory>

#include "game/common/localization.h"
#include "game/tips/skill_desc.h"
#include "host/net/codec.h"

// The interpreter reports errors with long jumps. Nothing with a destructor may stand between its own calls and the
// protected call around them, so the functions below only use plain values and references.

namespace {

// Only both limits together bound a run's time, because reading a long text as a number is a single step.
constexpr int kMostSteps = 10'000;
constexpr std::size_t kMostMemory = 256 << 10;  // bytes that one run may allocate, including freed ones
constexpr int kMostSnippets = 512;              // kept compiled

// Places in the interpreter's registry.
enum Slot { kCompiled = 1, kTextFunctions, kNumberFunctions, kJointTable, kResult };

struct Machine {
  ~Machine() {
    if (state) lua_close(state);
  }
  lua_State* state = nullptr;
  std::size_t memoryLeft = 0;
  int snippets = 0;
};

void* Allocate(void* machine, void* block, std::size_t oldSize, std::size_t newSize) {
  if (newSize == 0) {
    std::free(block);
    return nullptr;
  }
  if (newSize > oldSize) {  // making a block smaller must not fail
    std::size_t& left = static_cast<Machine*>(machine)->memoryLeft;
    if (newSize > left) return nullptr;
    left -= newSize;
  }
  return std::realloc(block, newSize);
}

// ---- Numbers as texts ----

// Turns a number at that place into its text, written as everywhere in the game.
void WriteNumber(lua_State* lua, int place) {
  if (lua_type(lua, place) != LUA_TNUMBER) return;
  char text[64];
  const std::size_t size = ToText(lua_tonumber(lua, place)).copy(text, sizeof(text));
  lua_pushlstring(lua, text, size);
  lua_replace(lua, place);
}

// The interpreter itself joins texts and numbers, but formats numbers in its own way. So each ".." of a snippet gets a
// partner that isn't a text between its sides, "a .. joint .. b", which makes the interpreter call Concat. It works
// from the right: the partner and b become a table that holds b, then a and that table become the joined text.
constexpr char kJoint[] = "__joint";

int Concat(lua_State* lua) {
  const bool isRight = lua_istable(lua, 1);
  const int given = isRight ? 2 : 1;
  if (!lua_isstring(lua, given)) return luaL_error(lua, "this can't be joined to a text");
  WriteNumber(lua, given);
  if (isRight) {
    lua_createtable(lua, 1, 0);
    lua_pushvalue(lua, 2);
    lua_rawseti(lua, -2, 1);
    lua_getmetatable(lua, 1);
    lua_setmetatable(lua, -2);
  } else {
    lua_rawgeti(lua, 2, 1);
    lua_replace(lua, 2);
    lua_concat(lua, 2);
  }
  return 1;
}

// Where the long bracket ends that begins there, as in "[[text]]" or "[=[text]=]". Empty when none begins.
std::optional<std::size_t> FindBracketEnd(const std::string& snippet, std::size_t start) {
  if (start >= snippet.size() || snippet[start] != '[') return {};
  const std::size_t second = snippet.find_first_not_of('=', start + 1);
  if (second == std::string::npos || snippet[second] != '[') return {};
  const std::string close = "]" + snippet.substr(start + 1, second - start - 1) + "]";
  const std::size_t end = snippet.find(close, second);
  return end == std::string::npos ? snippet.size() : end + close.size();
}

// Inserts the partners, except in quotes, long brackets and comments.
std::string AddJoints(const std::string& snippet) {
  std::string text;
  for (std::size_t at = 0; at < snippet.size();) {
    const bool isComment = snippet.compare(at, 2, "--") == 0;
    std::size_t end = at + 1;
    if (const auto bracketEnd = FindBracketEnd(snippet, isComment ? at + 2 : at)) {
      end = *bracketEnd;
    } else if (isComment) {
      end = std::min(snippet.find('\n', at), snippet.size());
    } else if (snippet[at] == '"' || snippet[at] == '\'') {
      while (end < snippet.size() && snippet[end] != snippet[at]) end += snippet[end] == '\\' ? 2 : 1;
      end = std::min(end + 1, snippet.size());
    } else if (snippet[at] == '.') {
      end = std::min(snippet.find_first_not_of('.', at), snippet.size());
      if (end - at == 2) text += std::string("..") + kJoint + " ";
    }
    text.append(snippet, at, end - at);
    at = end;
  }
  return text;
}

// ---- What a snippet can call ----

// "Lv." + 5: texts are joined, as everywhere in the game. Two texts that read as numbers never get here.
int Join(lua_State* lua) {
  if (!lua_isstring(lua, 1) || !lua_isstring(lua, 2)) return luaL_error(lua, "this can't be joined to a text");
  lua_settop(lua, 2);
  WriteNumber(lua, 1);
  WriteNumber(lua, 2);
  lua_concat(lua, 2);
  return 1;
}

int MakeText(lua_State* lua) {
  if (lua_isboolean(lua, 1)) {
    lua_pushstring(lua, lua_toboolean(lua, 1) ? "true" : "false");
  } else {
    luaL_checkstring(lua, 1);
    lua_settop(lua, 1);
    WriteNumber(lua, 1);
  }
  return 1;
}

// The library's format, except that something that isn't a number shows nothing.
int Format(lua_State* lua) {
  std::size_t size = 0;
  const char* const format = luaL_checklstring(lua, 1, &size);
  char* const changed = static_cast<char*>(lua_newuserdata(lua, size + 1));
  lua_insert(lua, 1);
  std::size_t length = 0;
  for (std::size_t at = 0, argument = 2; at < size;) {
    std::size_t end = at + 1;
    if (format[at] == '%' && end < size && format[end] == '%') {
      ++end;
    } else if (format[at] == '%') {
      end = std::min(size, end + std::strcspn(format + end, "cdiouxXeEfgGqs") + 1);
      const int place = static_cast<int>(++argument);
      if (lua_type(lua, place) == LUA_TNUMBER && (format[end - 1] == 's' || !std::isfinite(lua_tonumber(lua, place)))) {
        WriteNumber(lua, place);
        changed[length++] = '%';
        changed[length++] = 's';
        at = end;
        continue;
      }
    }
    std::memcpy(changed + length, format + at, end - at);
    length += end - at;
    at = end;
  }
  lua_pushlstring(lua, changed, length);
  lua_replace(lua, 2);
  lua_pushvalue(lua, lua_upvalueindex(1));
  lua_replace(lua, 1);
  lua_call(lua, lua_gettop(lua) - 1, 1);
  return 1;
}

int ToNumber(lua_State* lua) {
  if (lua_isnumber(lua, 1)) {
    lua_pushnumber(lua, lua_tonumber(lua, 1));
  } else {
    lua_pushnil(lua);
  }
  return 1;
}

// Copies functions into the registry from the library on top of the stack, and pops it. Patterns and repetitions are
// left out: a short text can keep them busy for hours, and no limit on steps applies there.
void KeepFunctions(lua_State* lua, int slot, const char* const* names) {
  lua_newtable(lua);
  for (; *names; ++names) {
    lua_getfield(lua, -2, *names);
    lua_setfield(lua, -2, *names);
  }
  lua_rawseti(lua, LUA_REGISTRYINDEX, slot);
  lua_pop(lua, 1);
}

int SetUp(lua_State* lua) {
  static const char* const kTexts[] = {"format", "len", "lower", "upper", "sub", "reverse", "byte", "char", nullptr};
  static const char* const kNumbers[] = {
      "abs", "ceil", "floor", "fmod", "huge", "log", "max", "min", "modf", "pi", "pow", "sqrt", nullptr};
  lua_createtable(lua, 0, kMostSnippets);  // at its full size, so that no run pays for its growth
  lua_rawseti(lua, LUA_REGISTRYINDEX, kCompiled);
  lua_pushcfunction(lua, luaopen_math);
  lua_call(lua, 0, 1);
  KeepFunctions(lua, kNumberFunctions, kNumbers);
  lua_pushcfunction(lua, luaopen_string);
  lua_call(lua, 0, 1);
  lua_getfield(lua, -1, "format");
  lua_pushcclosure(lua, Format, 1);
  lua_setfield(lua, -2, "format");
  KeepFunctions(lua, kTextFunctions, kTexts);

  lua_pushliteral(lua, "");
  lua_newtable(lua);  // the metatable of all texts
  lua_pushcfunction(lua, Join);
  lua_setfield(lua, -2, "__add");
  lua_rawgeti(lua, LUA_REGISTRYINDEX, kTextFunctions);
  lua_setfield(lua, -2, "__index");
  lua_setmetatable(lua, -2);

  lua_newtable(lua);
  lua_newtable(lua);
  lua_pushcfunction(lua, Concat);
  lua_setfield(lua, -2, "__concat");
  lua_setmetatable(lua, -2);
  lua_rawseti(lua, LUA_REGISTRYINDEX, kJointTable);
  return 0;
}

// ---- One run ----

struct Run {
  const std::string& aliasName;
  const std::string& snippet;
  const std::string& source;  // the snippet as it is compiled
  const ScriptValue::Record& params;
  Machine& machine;
};

void Push(lua_State* lua, const ScriptValue& value);

void PushRecord(lua_State* lua, const ScriptValue::Record& record) {
  lua_newtable(lua);
  for (const auto& [name, value] : record) {
    lua_pushlstring(lua, name.data(), name.size());
    Push(lua, value);
    lua_rawset(lua, -3);
  }
}

void Push(lua_State* lua, const ScriptValue& value) {
  luaL_checkstack(lua, 8, "the record is nested too deeply");
  if (const double* number = std::get_if<double>(&value.value)) {
    lua_pushnumber(lua, *number);
  } else if (const std::string* text = std::get_if<std::string>(&value.value)) {
    lua_pushlstring(lua, text->data(), text->size());
  } else if (const auto* record = std::get_if<ScriptValue::Record>(&value.value)) {
    PushRecord(lua, *record);
  } else if (const auto* list = std::get_if<ScriptValue::List>(&value.value)) {
    lua_newtable(lua);
    int position = 0;
    for (const ScriptValue& entry : *list) {
      Push(lua, entry);
      lua_rawseti(lua, -2, ++position);
    }
  } else {
    lua_pushnil(lua);
  }
}

void PushCopy(lua_State* lua, int slot) {
  lua_newtable(lua);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, slot);
  for (lua_pushnil(lua); lua_next(lua, -2) != 0;) {
    lua_pushvalue(lua, -2);
    lua_insert(lua, -2);
    lua_rawset(lua, -5);
  }
  lua_pop(lua, 1);
}

// Everything that the snippet sees. It is created anew each time, so that nothing outlives a run.
void PushVariables(lua_State* lua, const Run& run) {
  lua_newtable(lua);
  PushRecord(lua, run.params);
  lua_pushvalue(lua, -1);
  lua_setfield(lua, -3, "params");
  lua_setfield(lua, -2, run.aliasName.c_str());
  PushCopy(lua, kTextFunctions);
  lua_setfield(lua, -2, "string");
  PushCopy(lua, kNumberFunctions);
  lua_setfield(lua, -2, "math");
  lua_rawgeti(lua, LUA_REGISTRYINDEX, kJointTable);
  lua_setfield(lua, -2, kJoint);
  lua_pushcfunction(lua, MakeText);
  lua_setfield(lua, -2, "tostring");
  lua_pushcfunction(lua, ToNumber);
  lua_setfield(lua, -2, "tonumber");
}

void PushSnippet(lua_State* lua, const Run& run) {
  lua_rawgeti(lua, LUA_REGISTRYINDEX, kCompiled);
  lua_pushlstring(lua, run.snippet.data(), run.snippet.size());
  lua_rawget(lua, -2);
  if (!lua_isfunction(lua, -1)) {
    lua_pop(lua, 1);
    lua_pushlstring(lua, run.snippet.data(), run.snippet.size());
    if (luaL_loadbuffer(lua, run.source.data(), run.source.size(), "description") != 0) lua_error(lua);
    lua_pushvalue(lua, -1);
    lua_insert(lua, -3);
    lua_rawset(lua, -4);
    ++run.machine.snippets;
  }
  lua_remove(lua, -2);
}

void StopLongRun(lua_State* lua, lua_Debug*) { luaL_error(lua, "too many steps"); }

int Execute(lua_State* lua) {
  const Run& run = *static_cast<const Run*>(lua_touserdata(lua, 1));
  PushSnippet(lua, run);
  PushVariables(lua, run);
  lua_pushvalue(lua, -1);
  lua_setfenv(lua, -3);
  lua_insert(lua, -2);
  lua_pushvalue(lua, -1);
  lua_sethook(lua, StopLongRun, LUA_MASKCOUNT, kMostSteps);
  lua_call(lua, 0, 0);
  lua_sethook(lua, nullptr, 0, 0);
  lua_pushvalue(lua, LUA_GLOBALSINDEX);  // the kept snippet lets go of its variables
  lua_setfenv(lua, -2);
  lua_getfield(lua, -2, "data");
  if (lua_isstring(lua, -1)) {
    WriteNumber(lua, lua_gettop(lua));
    lua_rawseti(lua, LUA_REGISTRYINDEX, kResult);
  }
  return 0;
}

std::unique_ptr<Machine> MakeMachine() {
  auto machine = std::make_unique<Machine>();
  machine->memoryLeft = kMostMemory;
  machine->state = lua_newstate(Allocate, machine.get());
  if (!machine->state || lua_cpcall(machine->state, SetUp, nullptr) != 0) return {};
  return machine;
}

}  // namespace

std::optional<std::string> ExcuteDescScript(const std::string& aliasName, const std::string& snippet,
                                            const ScriptValue::Record& params) {
  static std::unique_ptr<Machine> machine;
  if (snippet.starts_with(LUA_SIGNATURE[0])) return {};  // compiled code can break out of everything
  const std::string source = AddJoints(snippet);
  for (bool isDone = false; !isDone;) {
    if (!machine || machine->snippets >= kMostSnippets) machine = MakeMachine();
    if (!machine) return {};
    const bool isFresh = machine->snippets == 0;
    machine->memoryLeft = kMostMemory;
    Run run{aliasName, snippet, source, params, *machine};
    isDone = lua_cpcall(machine->state, Execute, &run) == 0;
    if (isDone) break;
    machine.reset();  // whatever it left behind is removed with it
    // What a machine keeps for all snippets grows now and then, and the running snippet pays for it. To see whether
    // that is why it failed, try it on a fresh machine.
    if (isFresh) return {};
  }
  lua_State* const lua = machine->state;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, kResult);
  std::optional<std::string> result;
  if (lua_isstring(lua, -1)) {
    std::size_t size = 0;
    const char* const text = lua_tolstring(lua, -1, &size);
    result.emplace(text, size);
    lua_pushnil(lua);
    lua_rawseti(lua, LUA_REGISTRYINDEX, kResult);  // a place that exists, because nothing here may allocate memory
  }
  lua_pop(lua, 1);
  return result;
}

// ---- The records of heroes and elite armies ----

namespace {

template <class Number> void Add(ScriptValue::Record& record, const char* name, Number value) {
  record.push_back({name, {static_cast<double>(value)}});
}
template <class Number> void Add(ScriptValue::Record& record, const char* name, const std::optional<Number>& value) {
  if (value) Add(record, name, *value);
}

ScriptValue ToList(const std::vector<std::optional<SkillDescBuff>>& buffs) {
  ScriptValue::List list;
  for (const auto& buff : buffs) {
    ScriptValue& entry = list.emplace_back();
    if (!buff) continue;  // keeps its place
    ScriptValue::Record record;
    Add(record, "buff_duration", buff->buff_duration);
    if (!buff->buff_value.empty()) {
      ScriptValue::List values;
      for (const auto& value : buff->buff_value) values.push_back(value ? ScriptValue{*value} : ScriptValue());
      record.push_back({"buff_value", {std::move(values)}});
    }
    entry.value = std::move(record);
  }
  return {std::move(list)};
}

}  // namespace

std::optional<std::string> ExcuteHeroSkillDescScript(const std::string& snippet, const SkillDescParam& params) {
  ScriptValue::Record record;
  Add(record, "hp", params.hp);
  Add(record, "atk", params.atk);
  Add(record, "skill_count", params.skill_count);
  Add(record, "skill_time", params.skill_time);
  Add(record, "skill_damage_para", params.skill_damage_para);
  Add(record, "skill_para1", params.skill_para1);
  Add(record, "skill_para2", params.skill_para2);
  Add(record, "skill_para3", params.skill_para3);
  Add(record, "hp_addition", params.hp_addition);
  Add(record, "atk_addition", params.atk_addition);
  Add(record, "cd", params.cd);
  Add(record, "hp_origin", params.hp_origin);
  Add(record, "atk_origin", params.atk_origin);
  Add(record, "energy", params.energy);
  Add(record, "energy_recovery", params.energy_recovery);
  record.push_back({"debuff", ToList(params.debuff)});
  record.push_back({"buff", ToList(params.buff)});
  return ExcuteDescScript("hero", snippet, record);
}

std::optional<std::string> ExcuteEliteSkillDescScript(
    const std::string& snippet, const std::vector<NamedValue>& params) {
  ScriptValue::Record record;
  for (const auto& [name, value] : params) {
    if (const double* number = std::get_if<double>(&value)) {
      Add(record, name.c_str(), *number);
    } else {
      record.push_back({name, {std::get<std::string>(value)}});
    }
  }
  return ExcuteDescScript("elite", snippet, record);
}
