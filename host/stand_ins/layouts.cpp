// What layouts hold, from data/*/layouts.
//
// Yours reads the layouts themselves. A button without a type, such as that of a rally's invitation in the chat, takes
// its node's name as one: otherwise nobody can tap it. Where a button's look or text lies elsewhere than
// host/ui/layout.h tells, NodeFacts::face and NodeFacts::label name it. A text that grows gets no size. Windows also
// read a part's font size, colour, scale and opacity: NodeFacts::dress sets them. A part that a layout lacks is made
// when the layer asks for it, at (0, 0) of its parent.
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <unordered_map>
#include <utility>

#include "host/files.h"
#include "host/ui/layout.h"

namespace host {

namespace {

using Json = nlohmann::ordered_json;

struct Layout {
  std::string source;
  std::string text;                          // until it is first asked for
  std::shared_ptr<const LayoutFacts> facts;  // from then on
};
using Layouts = std::unordered_map<std::string, Layout>;

template <class Pair> Pair ReadPair(const Json& json) { return {json.at(0).get<double>(), json.at(1).get<double>()}; }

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

// `name`: the node's own.
NodeFacts ReadNode(const Json& json, std::string_view name) {
  NodeFacts facts;
  for (const auto& [key, value] : json.items()) {
    if (key == "size") {
      facts.size = ReadPair<Size>(value);
    } else if (key == "anchor") {
      facts.anchor = ReadPair<Point>(value);
    } else if (key == "position") {
      facts.position = ReadPair<Point>(value);
    } else if (key == "button") {
      facts.button = value.is_boolean() ? name : value.get<std::string>();
    } else if (key == "id") {
      facts.buttonId = value.is_string() ? value.get<std::string>() : value.dump();
    } else if (key == "face") {
      facts.face = value.get<std::string>();
    } else if (key == "label") {
      facts.label = value.get<std::string>();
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
      throw std::runtime_error("unknown fact \"" + key + "\"");
    }
  }
  return facts;
}

std::shared_ptr<LayoutFacts> ReadLayout(const std::string& file, const Json& json) {
  auto layout = std::make_shared<LayoutFacts>();
  layout->file = file;
  layout->root = ReadNode(json, "cell");
  if (json.contains("nodes")) {
    for (const auto& [path, node] : json["nodes"].items()) {
      layout->nodes.emplace_back(path, ReadNode(node, std::string_view(path).substr(path.rfind('/') + 1)));
    }
  }
  return layout;
}

Layout& Add(Layouts& layouts, std::string_view file, const std::string& source) {
  const auto [place, added] = layouts.try_emplace(std::string(file));
  if (!added) throw std::runtime_error("\"" + place->first + "\" already has facts, in " + place->second.source);
  place->second.source = source;
  return place->second;
}

// Adds a file's layouts without reading them, because a game uses few of them. Only the brackets are looked at.
void AddTexts(Layouts& layouts, std::string_view text, const std::string& source) {
  std::string_view name;
  std::size_t depth = 0, start = 0;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c == '"') {
      const std::size_t begin = i + 1;
      while (++i < text.size() && text[i] != '"') i += text[i] == '\\';
      if (depth == 1) name = text.substr(begin, i - begin);
    } else if (c == '{' || c == '[') {
      if (++depth == 2) start = i;
    } else if (c == '}' || c == ']') {
      if (--depth == 1) Add(layouts, name, source).text = text.substr(start, i + 1 - start);
    }
  }
  if (depth != 0) throw std::runtime_error("a bracket is missing");
}

template <class Work> void TellSource(const std::string& source, Work work) {
  try {
    work();
  } catch (const std::exception& error) {
    throw std::runtime_error(source + ": " + error.what());
  }
}

Layouts ReadAll() {
  Layouts layouts;
  for (const auto& path : FindDataFiles("layouts/", ".json")) {
    const std::string source = path.string();
    TellSource(source, [&] { AddTexts(layouts, ReadFile(path), source); });
  }
  return layouts;
}

Layouts& All() {
  static Layouts layouts;
  static bool read = false;
  if (!read) {
    read = true;
    layouts = ReadAll();
  }
  return layouts;
}

Layouts& Defined() {
  static Layouts layouts;
  return layouts;
}

}  // namespace

std::shared_ptr<const LayoutFacts> FindLayout(const std::string& file) {
  for (Layouts* layouts : {&Defined(), &All()}) {
    const auto found = layouts->find(file);
    if (found == layouts->end()) continue;
    Layout& layout = found->second;
    if (!layout.facts) {
      TellSource(layout.source, [&] {
        const auto facts = ReadLayout(file, Json::parse(layout.text));
        facts->isSketch = true;
        layout.facts = facts;
      });
      layout.text = {};
    }
    return layout.facts;
  }
  return nullptr;
}

void DefineLayouts(std::string_view json, const std::string& source) {
  TellSource(source, [&] {
    const Json all = Json::parse(json);
    for (const auto& [file, layout] : all.items()) {
      auto facts = ReadLayout(file, layout);
      Add(Defined(), file, source).facts = std::move(facts);
    }
  });
}

void ResetLayouts() { Defined() = {}; }

}  // namespace host
