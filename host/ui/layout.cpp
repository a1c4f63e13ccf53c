/*
 * Turns the JSON facts about layout files into LayoutFacts and finds them by file name. There are
 * two stores: one is filled by DefineLayouts and emptied by ResetLayouts, the other is read from
 * the data files at the first call of FindLayout. FindLayout asks the first store before the
 * second. Define fills both, reading the root and its parts with ReadNode, and throws at the first
 * thing it can't read.
 */
#include "host/ui/layout.h"

#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "host/files.h"

namespace host {

namespace {

using Json = nlohmann::ordered_json;

struct Layouts {
  std::map<std::string, std::shared_ptr<const LayoutFacts>, std::less<>> byFile;
  std::map<std::string, std::string> sources;
};

template <class Pair> Pair ReadPair(const Json& json) { return {json.at(0).get<double>(), json.at(1).get<double>()}; }

// A bare number is the length alone. An object without "length" keeps the default of 0.5 seconds,
// and its marks stay in the order of the text, since ordered_json doesn't sort keys.
AnimationFacts ReadAnimation(const std::string& name, const Json& json) {
  AnimationFacts facts;
  facts.name = name;
  if (json.is_number()) {
    facts.length = json.get<double>();
    return facts;
  }
  facts.length = json.value("length", facts.length);
  if (json.contains("marks")) {
    for (const auto& [mark, time] : json["marks"].items()) facts.marks.emplace_back(mark, time.get<double>());
  }
  return facts;
}

NodeFacts ReadNode(const Json& json) {
  NodeFacts facts;
  for (const auto& [key, value] : json.items()) {
    if (key == "size") {
      facts.size = ReadPair<Size>(value);
    } else if (key == "anchor") {
      facts.anchor = ReadPair<Point>(value);
    } else if (key == "position") {
      facts.position = ReadPair<Point>(value);
    } else if (key == "button") {
      facts.button = value.get<std::string>();
    } else if (key == "id") {
      // The ID may be written as a number too: 7 and "7" both give the text 7.
      facts.buttonId = value.is_string() ? value.get<std::string>() : value.dump();
    } else if (key == "tag") {
      facts.tag = value.get<int>();
    } else if (key == "text") {
      facts.text = value.get<std::string>();
    } else if (key == "lineWidth") {
      facts.lineWidth = value.get<double>();
    } else if (key == "rich") {
      facts.rich = value.get<bool>();
    } else if (key == "controlParent") {
      facts.controlParent = value.get<bool>();
    } else if (key == "hidden") {
      facts.hidden = value.get<bool>();
    } else if (key == "in" || key == "notIn") {
      for (const auto& [wearer, looks] : value.items()) {
        facts.shownIn.push_back({wearer, looks.get<std::vector<std::string>>(), key == "in"});
      }
    } else if (key == "skins") {
      facts.skins = value.get<std::vector<std::string>>();
    } else if (key == "animations") {
      for (const auto& [name, animation] : value.items()) facts.animations.push_back(ReadAnimation(name, animation));
    } else if (key != "nodes") {
      // "nodes" is let through because Define reads it from the root's object; any other unknown
      // key is an error, so a misspelt fact doesn't go unnoticed.
      throw std::runtime_error("unknown fact \"" + key + "\"");
    }
  }
  return facts;
}

Layouts ReadAll();

Layouts& All() {
  static Layouts layouts;
  static bool read = false;
  if (!read) {
    // Set before reading: if a file is wrong, the exception comes once, and later calls find this
    // store empty.
    read = true;
    layouts = ReadAll();
  }
  return layouts;
}

void Define(Layouts& layouts, std::string_view text, const std::string& source) {
  try {
    const Json all = Json::parse(text);
    for (const auto& [file, json] : all.items()) {
      // Names are compared within one store only, so DefineLayouts may give facts for a file that
      // the data has too. Layouts read before an error stay in the store.
      if (layouts.byFile.contains(file)) {
        throw std::runtime_error("\"" + file + "\" has facts already, in " + layouts.sources[file]);
      }
      auto layout = std::make_shared<LayoutFacts>();
      layout->root = ReadNode(json);
      if (json.contains("nodes")) {
        for (const auto& [path, node] : json["nodes"].items()) layout->nodes.emplace_back(path, ReadNode(node));
      }
      layouts.byFile[file] = std::move(layout);
      layouts.sources[file] = source;
    }
  } catch (const std::exception& error) {
    throw std::runtime_error(source + ": " + error.what());
  }
}

Layouts ReadAll() {
  Layouts layouts;
  for (const auto& path : FindDataFiles("layouts/", ".json")) Define(layouts, ReadFile(path), path.string());
  return layouts;
}

Layouts& Defined() {
  static Layouts layouts;
  return layouts;
}

}  // namespace

std::shared_ptr<const LayoutFacts> FindLayout(const std::string& file) {
  for (const Layouts* layouts : {&Defined(), &All()}) {
    if (const auto found = layouts->byFile.find(file); found != layouts->byFile.end()) return found->second;
  }
  return nullptr;
}

void DefineLayouts(std::string_view json, const std::string& source) { Define(Defined(), json, source); }

// Nodes that loaded such a layout share its ownership, so the facts they point to outlive this.
void ResetLayouts() { Defined() = {}; }

}  // namespace host
