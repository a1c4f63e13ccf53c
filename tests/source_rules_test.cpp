// Rules for the source that no compiler checks:
//
// - No record, message or event has the name or number of another.
// - A reply's callback holds no window, nor does a dialog's button.
// - What costs something is paid by game/items/price.h.
// - Texts, layouts, parts of layouts and columns of tables exist, and game/own_names.txt lists our own.
// - Names that the game's interfaces give stay.
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <map>
#include <regex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/common/layout_parts.h"
#include "game/common/stringutils.h"
#include "host/files.h"
#include "host/ui/node.h"

static std::vector<std::string> FilesIn(std::initializer_list<const char*> folders) {
  std::vector<std::string> files;
  for (const char* folder : folders) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (entry.is_regular_file()) files.push_back(entry.path().generic_string());
    }
  }
  return files;
}

static bool IsWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// Two of one name in different files would link silently into one, and crash.
TEST(SourceTest, ARecordsNameStandsOnce) {
  const std::regex definition(
      R"(^(?:template <.*> )?(?:struct|class|enum class|enum) (\w+)(?: :[^;]*)?(?: final)? ?\{.*)");
  std::map<std::string, std::string> found;
  for (const std::string& path : FilesIn({"game", "host", "app"})) {
    std::ifstream file(path);
    bool isLocal = false;  // in an anonymous namespace
    std::string space;
    for (std::string line; std::getline(file, line);) {
      std::smatch match;
      if (line == "namespace {") isLocal = true;
      if (line == "}  // namespace") isLocal = false;
      if (line.starts_with("namespace ") && !isLocal) space = line.substr(10);
      if (line.starts_with("}  // namespace ")) space.clear();
      if (isLocal || line.starts_with(' ') || line.find('{') == line.npos) continue;
      if (!std::regex_match(line, match, definition)) continue;
      const auto [first, isNew] = found.emplace(space + match[1].str(), path);
      EXPECT_TRUE(isNew) << match[1] << " stands in " << first->second << " and in " << path;
    }
  }
  EXPECT_GT(found.size(), 100u);
}

// A server's handler knows only one.
TEST(SourceTest, AMessageIsAskedForWithOneType) {
  const std::regex request(R"re(struct (\w+)[^;{]*\{\s*static constexpr auto kMessage = "(\w+)";\s*using Reply\b)re");
  std::map<std::string, std::string> found;
  for (const std::string& file : FilesIn({"game"})) {
    const std::string text = host::ReadFile(file);
    if (text.find("using Reply") == text.npos) continue;
    for (std::sregex_iterator at(text.begin(), text.end(), request), end; at != end; ++at) {
      const auto [first, isNew] = found.emplace((*at)[2], (*at)[1]);
      EXPECT_TRUE(isNew) << (*at)[1] << " in " << file << " asks for " << first->first << " as " << first->second
                         << " does: send that one";
    }
  }
  EXPECT_GT(found.size(), 40u);
}

// Whoever waits for one event would hear the other, too.
TEST(SourceTest, AnEventsNumberStandsOnce) {
  const std::regex event(R"(inline constexpr int (e_\w+) = (\d+);)");
  std::map<int, std::string> found;
  for (const std::string& file : FilesIn({"game", "host"})) {
    const std::string text = host::ReadFile(file);
    if (text.find("namespace EVENT_TYPE") == text.npos) continue;
    for (std::sregex_iterator at(text.begin(), text.end(), event), end; at != end; ++at) {
      const auto [first, isNew] = found.emplace(std::stoi((*at)[2]), (*at)[1]);
      EXPECT_TRUE(isNew) << (*at)[1] << " in " << file << " has the number of " << first->second;
    }
  }
  EXPECT_GT(found.size(), 500u);
}

// The calls in whose parentheses a place stands, from the innermost up to WhileOpen, or back to `first`.
static std::vector<std::string> FindCalls(const std::string& text, std::size_t at, std::size_t first = 0) {
  std::vector<std::string> calls;
  for (int closed = 0; at > first && text.compare(at, 2, "\n}") != 0; --at) {
    if (text[at] == ')') ++closed;
    if (text[at] != '(' || closed-- > 0) continue;
    closed = 0;
    std::size_t name = at;
    while (name > 0 && IsWord(text[name - 1])) --name;
    calls.push_back(text.substr(name, at - name));
    if (calls.back() == "WhileOpen") break;
  }
  return calls;
}

// When a reply comes, or the player answers a dialog that the window has opened, the window may be gone. Other tests
// only notice a callback that holds it if they close it just then. `[=]` can't hide one: the compiler wants `this`
// beside it.
TEST(SourceTest, AReplysCallbackHoldsNoWindow) {
  const std::set<std::string> opening = {"AskToConfirm", "OpenWindow", "OpenOnTop", "OpenAnywhere"};
  const auto keeps = [&](const std::string& call) {
    return call.starts_with("Request") || call.starts_with("SendRequest") || opening.contains(call);
  };
  for (const std::string& file : FilesIn({"game"})) {
    const std::string text = host::ReadFile(file);
    const auto check =
        [&](const std::vector<std::string>& calls, std::size_t at) {
          const auto call = std::ranges::find_if(calls, keeps);
          EXPECT_TRUE(call == calls.end())
              << file << " hands " << *call
              << " a callback that holds a window: wrap it in WhileOpen (host/ui/window.h)\n"
              << text.substr(at, text.find('\n', at) - at);
        };
    for (std::size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1)) {
      const auto held = split(text.substr(at + 1, text.find(']', at) - at - 1), ", ");
      const bool holdsThis = std::ranges::count(held, "this") > 0;
      if (!holdsThis && held[0] != "&") continue;
      std::size_t begin = at - 3;  // of its name, as in "auto show = [this]"
      while (text[at - 2] == '=' && IsWord(text[begin - 1])) --begin;
      const std::string name = text[begin - 1] == ' ' ? text.substr(begin, at - 3 - begin) : "";
      auto calls = FindCalls(text, at);
      if (!holdsThis) calls.resize(name.empty() && !calls.empty());  // others than the innermost use it at once
      check(calls, at);
      // What hands it on by its name, up to the end of the function.
      const std::size_t last = name.empty() ? at : text.find("}\n\n", at);
      for (std::size_t use = text.find(name, at); use < last; use = text.find(name, use + 1)) {
        const std::size_t end = use + name.size();
        if (IsWord(text[use - 1]) || IsWord(text[end])) continue;
        if (text.compare(end, 3, " = ") == 0) break;                    // another one
        const bool isAsked = text[use - 1] == '(' && text[end] == '(';  // at once, for a value
        if (!isAsked) check(FindCalls(text, use, at), use);
      }
    }
  }
}

// Code that pays by hand forgets the diamonds for a shortfall, books twice, or uses a wrong code that does nothing.
TEST(SourceTest, WhatCostsSomethingIsPaidByItsPrice) {
  constexpr std::string_view kByHand[] = {
      "ReducePlayerResource(", "useDiamond(", "reduceGold(", "reduceWood(", "reduceOil(", "reduceIron("};
  for (const std::string& file : FilesIn({"game"})) {
    if (file.starts_with("game/player/resources.") || file == "game/items/price.cpp") continue;
    const std::string text = host::ReadFile(file);
    for (const std::string_view call : kByHand) {
      EXPECT_EQ(text.find(call), text.npos) << file << " calls " << call << "), which game/items/price.h does";
    }
  }
}

// A layout's file, or a text's key. Keys that end with "_" are only begun there.
static bool IsAssetName(std::string_view text) {
  const bool isWord = std::ranges::all_of(text, [](char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '/' || c == '.';
  });
  return isWord && ((text.starts_with("loc_") && !text.ends_with('_')) ||
                    (text.ends_with(".ani") && !text.starts_with('_') && !text.starts_with('.')));
}

// Whoever brings a game's own assets has to add the layouts and texts that we have named ourselves, and needs all of
// them. The sample world has a text for every key: without one the player reads the key.
TEST(SourceTest, OwnNamesAreListed) {
  const auto read = [](const char* file) {
    std::ifstream list(file);
    return std::set<std::string, std::less<>>(std::istream_iterator<std::string>(list), {});
  };
  const auto assets = read("game/asset_names.txt");
  const auto own = read("game/own_names.txt");
  EXPECT_GT(own.size(), 100u);
  std::set<std::string, std::less<>> used, texts = {"loc_country_name,", "loc_name,"};  // a node and a column
  for (const std::string& file : FilesIn({"data"})) {
    if (!file.ends_with("/ct_local_en.csv")) continue;
    for (const std::string& line : split(host::ReadFile(file), "\n")) texts.insert(line);
  }
  for (const std::string& file : FilesIn({"game", "host"})) {
    if (!file.ends_with(".cpp") && !file.ends_with(".h")) continue;
    std::ifstream text(file);
    for (std::string line; std::getline(text, line);) {
      line.resize(line.starts_with("//") ? 0 : std::min(line.find(" //"), line.size()));
      const auto parts = split(line, "\"");
      for (std::size_t i = 0; i < parts.size(); ++i) {
        const std::string& name = parts[i];
        if (!IsAssetName(name) || !used.emplace(name).second) continue;
        EXPECT_TRUE(own.contains(name) || assets.contains(name))
            << name << " in " << file << " is new: list it in game/own_names.txt, or in game/asset_names.txt if "
            << "the game's own assets have it";
        const bool goesOn = i + 1 < parts.size() && parts[i + 1].starts_with(" +");  // as with a number
        const std::string key = goesOn ? name : name + ",";
        const auto text = texts.lower_bound(key);
        EXPECT_TRUE(name.ends_with(".ani") || (text != texts.end() && text->starts_with(key)))
            << name << " in " << file << " has no text: add it to data/<feature>/ct_local_en.csv";
      }
    }
  }
  for (const std::string& name : own)
    EXPECT_TRUE(used.contains(name)) << "No code names " << name << ": take it off game/own_names.txt";
}

// A column that no table has reads as 0 or "", and only the log tells.
TEST(SourceTest, ColumnsStandInATable) {
  constexpr std::string_view kReads[] = {
      "intValue(", "int32Value(", "doubleValue(", "strValue(", "Parsed(", "rowsInt(", "rowsStr("};
  // What the sample world's tables do without.
  std::set<std::string, std::less<>> columns = {"animation", "dps", "duration", "file", "outfit", "top_point_y"};
  for (const std::string& file : FilesIn({"data"})) {
    if (!file.ends_with(".csv")) continue;
    std::ifstream table(file);
    std::string names;
    std::getline(table, names);
    for (const std::string& name : split(names, ",")) columns.insert(name.substr(0, name.find(':')));
  }
  for (const std::string& file : FilesIn({"game", "host", "app"})) {
    const auto parts = split(host::ReadFile(file), "\"");
    for (std::size_t i = 1; i + 1 < parts.size(); ++i) {
      const bool isColumn = std::ranges::any_of(kReads, [&](auto read) { return parts[i - 1].ends_with(read); });
      if (!isColumn || parts[i + 1].starts_with(" +")) continue;  // a number follows
      EXPECT_TRUE(columns.contains(parts[i])) << file << " reads " << parts[i] << ", which no table in data/ has";
    }
  }
}

// A part that the layout doesn't have is made when it is asked for, so nothing else would report a slip in its path.
// Only the parts of windows that load their layout in the same file are looked at, not those of rows.
TEST(SourceTest, PartsStandInTheLayout) {
  for (const std::string& file : FilesIn({"game"})) {
    const auto parts = split(host::ReadFile(file), "\"");
    std::vector<Ref<Node>> layouts;
    for (std::size_t i = 1; i < parts.size(); ++i) {
      const std::string call = parts[i - 1].substr(parts[i - 1].find_last_of(" \n") + 1);  // InitPopup, LoadLayout ...
      const bool isLoaded = parts[i].ends_with(".ani") && (call.starts_with("Init") || call.starts_with("Load"));
      if (isLoaded) layouts.push_back(Node::createNodeFromFile(parts[i]));
    }
    for (std::size_t i = 1; i + 1 < parts.size() && !layouts.empty(); ++i) {
      if (parts[i + 1].starts_with(" +")) continue;  // a number follows
      const auto has = [&call = parts[i - 1], &name = parts[i]](const Ref<Node>& root) {
        if (call.ends_with("root->At(")) return bool(root->Find(name));
        if (call.ends_with("PartAt(root, ")) return bool(FindPart(root, name));
        return !call.ends_with("ButtonAt(root, ") || FindButton(root, name);
      };
      EXPECT_TRUE(std::ranges::any_of(layouts, has))
          << file << " asks for " << parts[i] << ", which " << layouts.front()->getFile()
          << " doesn't have: name it in data/<feature>/layouts, unless it is a slip";
    }
  }
}

// Other code calls the layer by these names, so they stay as they are, including misspelt ones. Functions that nothing
// here calls stand together at the end of their header, where nobody looks for what the game does.
TEST(SourceTest, GivenNamesStay) {
  struct Name {
    bool isDeclared = false, isBelowHeading = false, isAsked = false;
    int uses = 0, uncalled = 0;  // uncalled: in how many places such a function stands
  };
  std::map<std::string, Name, std::less<>> names;
  std::ifstream given("game/given_names.txt");
  for (std::string name; given >> name;) names[name];
  EXPECT_GT(names.size(), 2000u);

  constexpr std::string_view kHeading = "// ---- Given by the game's interfaces; nothing here calls them yet ----";
  for (const std::string& file : FilesIn({"game", "host", "app"})) {
    if (file.ends_with(".txt")) continue;
    const bool isHeader = file.starts_with("game/") && file.ends_with(".h");
    const bool asks = file.starts_with("app/") || file.find("/windows/") != file.npos;
    bool isBelow = false;
    std::ifstream text(file);
    for (std::string line; std::getline(text, line);) {
      if (line.starts_with("// ----")) isBelow = line == kHeading;
      const std::string_view code = std::string_view(line).substr(0, line.starts_with("//") ? 0 : line.find(" //"));
      for (std::size_t at = 0, end = 0; at < code.size(); at = end + 1) {
        for (end = at; end < code.size() && IsWord(code[end]);) ++end;
        const auto found = names.find(code.substr(at, end - at));
        if (found == names.end()) continue;
        Name& name = found->second;
        ++name.uses;
        name.isDeclared |= isHeader || file.find("/windows/") != file.npos;
        name.isAsked |= asks;
        if (isHeader && IsWord(code[0]) && at > 0 && code.find('(') == end) {  // a function is declared
          name.uncalled = code.starts_with("inline ") ? 1 : 2;
          name.isBelowHeading = isBelow;
        }
      }
    }
  }
  for (const auto& [name, found] : names) {
    EXPECT_TRUE(found.isDeclared) << name << " is given by the game's interfaces, and has gone";
    if (found.uncalled == 0) continue;
    EXPECT_TRUE(found.isBelowHeading || found.uses > found.uncalled)
        << name << " isn't called: move it below " << kHeading;
    EXPECT_FALSE(found.isBelowHeading && found.isAsked) << name << " is called now: move it up from below " << kHeading;
  }
}
