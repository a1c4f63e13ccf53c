// Levels: here data/<feature>/levels/<name>.json with "map" (a TRBDataMap), "level" (a TRBDataLevel) and the script of
// their battle. An unknown level is an empty one.
#include <nlohmann/json.hpp>
#include <protozero/pbf_writer.hpp>

#include "host/battle.h"
#include "host/bytes.h"
#include "host/files.h"
#include "host/net/codec.h"
#include "host/net/describe_record.h"
#include "host/net/records.h"

using nlohmann::json;

namespace {

// A record encoded from a JSON object, by the names of its fields. Whole and real numbers are read alike.
std::string EncodeJson(const json& object, const host::RecordTable& table) {
  std::string bytes;
  protozero::pbf_writer writer(bytes);
  const auto add = [&](const host::FieldTable& field, const json& value) {
    // The inner table is fetched while a nested object is being encoded, so records can nest to
    // any depth. An object in a field whose coder has no inner table is left out.
    if (value.is_object() && field.coder->inner) {
      writer.add_message(field.number, EncodeJson(value, field.coder->inner()));
    }
    if (value.is_string()) writer.add_string(field.number, value.get<std::string>());
    // The JSON value picks the wire type, not the field: 3 goes out as a varint, 3.0 as the eight
    // bytes of a double. The decoder has to take both.
    if (value.is_number_integer()) writer.add_int64(field.number, value.get<std::int64_t>());
    if (value.is_boolean()) writer.add_bool(field.number, value.get<bool>());
    if (value.is_number_float()) writer.add_double(field.number, value.get<double>());
  };
  if (!object.is_object()) return bytes;
  for (const host::FieldTable& field : table.fields) {
    const auto value = object.find(field.name);
    if (value == object.end()) continue;
    if (value->is_array()) {
      // Each entry is written as a field of its own under the same number. An array inside an
      // array matches no branch of add and is dropped.
      for (const json& entry : *value) add(field, entry);
    } else {
      add(field, *value);
    }
  }
  return bytes;
}

json ReadLevel(const std::string& name, const std::map<std::string, std::string>& levels) {
  // The name becomes part of a path below, so it is checked before any lookup. Levels held in
  // memory then win over files.
  if (!host::IsPlainFileName(name)) throw host::UnreadableError("\"" + name + "\" isn't a level's name");
  if (const auto found = levels.find(name); found != levels.end()) return json::parse(found->second);
  for (const auto& file : host::FindDataFiles("levels/" + name, ".json")) {
    if (file.stem() == name) return json::parse(host::ReadFile(file));
  }
  return json::object();
}

}  // namespace

std::string HostLevelLoader::loadGame(
    const std::string& levelName,
    const std::function<std::string(const std::string& level, const std::string& map)>& builder) {
  const json level = ReadLevel(levelName, levels);
  const std::string config =
      builder(EncodeJson(level.value("level", json::object()), host::TableOf<TRBDataLevel>()),
              EncodeJson(level.value("map", json::object()), host::TableOf<TRBDataMap>()));
  // Without a script the builder's string goes back unparsed; with one it has to be valid JSON, or
  // the parse throws.
  if (!level.contains("script")) return config;
  json whole = json::parse(config);
  for (const char* name : {"prepare_ticks", "battle_ticks", "script"}) {
    // What the builder has set itself wins over the level's value.
    if (level.contains(name) && !whole.contains(name)) whole[name] = level[name];
  }
  return whole.dump();
}
