// A member missing from its record's description is never sent or read, and nothing else would report that.
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "host/files.h"

namespace {

// What the game itself calculates or remembers.
const std::set<std::string_view> kNeverTravels = {
    "ActivityRecord::endTime",
    "ActivityRecord::showRed",
    "AllianceNoticeRecord::content2",
    "BattleArmyParam::offsetPos",
    "BattleStartReply::bin_filepath",
    "BossRallyData::militaryState",
    "ChatMessageRecord::cellHeight",
    "ChatMessageRecord::channelType",
    "ChatMessageRecord::targetId",
    "ChatTextRecord::content2",
    "ConditionGiftRecord::endTime",
    "ConfirmDialogParam::hasOnlyButtons",
    "CorpsBattlePointRecord::state",
    "CorpsCardPointRecord::isDead",
    "FloatingWindowParam::position",
    "FloatingWindowParam::tipsBg",
    "FuncTaskRecord::isNew",
    "GuideArrowParam::focusOffset",
    "HeroArenaSelf::hasLast",
    "HeroArenaSelf::selfRank",
    "HeroArenaSelf::serverRank",
    "HeroArenaSelf::serverScore",
    "HeroCampRecord::attackHeroData",
    "HeroCampRecord::defenseHeroData",
    "HeroEquipRecord::status",
    "MailRecord::isTranslate",
    "MailRecord::translateInfo",
    "MailRecord::translateTitle",
    "OtherPlayerInfoRecord::requestedId",
    "RallyMapData::rallyId",
    "SLGBattleHurt::tgtUnitId",
    "SLGBattleObj::tgtUnitId",
    "SLGMilitaryData::endTime",
    "SLGMilitaryData::joinNum",
    "SLGMilitaryData::militaryState",
    "SLGOccupyTime::occupyNow",
    "SevenDaysRecord::tasksCache",
    "ShopRecord::goodsList",
    "SiegeElitePickerParam::actId",
    "SiegeElitePickerParam::team",
    "SiegeHeroPickerParam::campDataList",
    "SiegeHeroPickerParam::team",
};

// The cast is needed because std::isalnum has undefined behaviour for a negative char, which a
// byte outside ASCII can be.
bool IsWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// Cuts each line at its first "//" and ends it with a line break, even if nothing else is left of
// it. Brackets and semicolons in such comments then can't mislead the parsing, and the searches
// for "\nstruct " still find the start of a line.
std::string WithoutComments(const std::string& text) {
  std::string code;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t end = std::min(text.find('\n', at), text.size());
    code += text.substr(at, std::min(text.find("//", at), end) - at) + '\n';
    at = end + 1;
  }
  return code;
}

// Counts braces and parentheses with one depth and doesn't compare their kinds. `opening` has to
// be the place of a bracket: from 0 in "(a{1})" the depth goes 1, 2, 1, 0 and the result is 5. A
// bracket that is never closed gives code.size().
std::size_t FindClosing(std::string_view code, std::size_t opening) {
  int depth = 0;
  for (std::size_t at = opening; at < code.size(); ++at) {
    if (code[at] == '{' || code[at] == '(') ++depth;
    if ((code[at] == '}' || code[at] == ')') && --depth == 0) return at;
  }
  return code.size();
}

// The names in `int a = 0, b{1};`; none for functions, types and what can't travel.
std::vector<std::string> NamesIn(std::string_view statement) {
  // Compared with the very start of the statement, so the caller has to strip leading blanks, as
  // MembersOf does.
  for (const std::string_view other :
       {"static ", "using ", "friend ", "enum ", "struct ", "std::function<", "Ref<Node>", "Ref<ConfigRow>"}) {
    if (statement.starts_with(other)) return {};
  }
  std::vector<std::string> names = {""};
  int templates = 0;
  bool isValue = false;
  for (std::size_t at = 0; at < statement.size(); ++at) {
    const char c = statement[at];
    // Before any value and outside template arguments, a parenthesis opens a parameter list. In
    // `int a = f(1)` it belongs to the value and is jumped over below.
    if (c == '(' && !isValue && templates == 0) return {};
    if (c == '(' || c == '{') {
      at = FindClosing(statement, at);
      isValue = true;
    } else if (c == '<' || c == '>') {
      // Words and commas between the angle brackets don't count, so `std::map<int, Row> rows`
      // gives only "rows".
      templates += c == '<' ? 1 : -1;
    } else if (c == '=') {
      isValue = true;
    } else if (c == ',' && templates == 0) {
      names.emplace_back();
      isValue = false;
    } else if (!isValue && templates == 0 && IsWord(c)) {
      // In `int a = 0, b{1}` the name grows to "int" and starts again at "a". The "=" ends the
      // collecting until the comma opens the next name, "b".
      if (at > 0 && !IsWord(statement[at - 1])) names.back().clear();  // the last word is the name
      names.back() += c;
    }
  }
  return names;
}

// Takes what stands between a struct's braces and splits it into statements, jumping over nested
// brackets so that semicolons inside them don't count. A blank body gives no members.
std::vector<std::string> MembersOf(std::string_view body) {
  std::vector<std::string> members;
  std::size_t first = body.find_first_not_of(" \n");
  for (std::size_t at = first; at < body.size(); ++at) {
    // Decided before the jump below moves `at`. `bool Has() const {...}` ends at its brace,
    // without a semicolon, while `int a{1};` has no parenthesis before the brace and goes on to
    // the semicolon.
    const bool isFunction = body[at] == '{' && body.substr(first, at - first).find('(') != body.npos;
    if (body[at] == '{' || body[at] == '(') at = FindClosing(body, at);
    if (at < body.size() && (body[at] == ';' || isFunction)) {
      if (!isFunction) {
        for (std::string& name : NamesIn(body.substr(first, at - first))) members.push_back(std::move(name));
      }
      first = at = std::min(body.find_first_not_of(" \n", at + 1), body.size());
      // Makes up for the loop's ++at, so that the next statement's first character is looked at
      // too.
      --at;
    }
  }
  return members;
}

TEST(SourceTest, ARecordsDescriptionNamesAllThatTravels) {
  struct Description {
    std::string file;
    std::set<std::string> names;
  };
  // A struct and its description may stand in different files, so both maps are filled from all
  // files before anything is compared.
  std::map<std::string, Description> descriptions;
  std::map<std::string, std::vector<std::string>> records;
  // The paths are relative: the test has to run in the folder that holds both.
  for (const char* folder : {"game", "host"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (!entry.is_regular_file()) continue;
      const std::string code = WithoutComments(host::ReadFile(entry.path()));
      // The line break in front keeps out a `#define` of the same macro.
      for (const std::string_view macro : {"\nDESCRIBE_RECORD(", "\nBOOST_DESCRIBE_STRUCT("}) {
        for (std::size_t at = code.find(macro); at != code.npos; at = code.find(macro, at + 1)) {
          const std::size_t type = at + macro.size();
          Description& description = descriptions[code.substr(type, code.find(',', type) - type)];
          description.file = entry.path();
          std::string name;
          const std::size_t end = FindClosing(code, type - 1);
          // In `BOOST_DESCRIBE_STRUCT(Mail, (Base), (id, title))` this starts at "(id", so base
          // classes don't count as members. A name is complete when the next character is no part
          // of a word.
          for (std::size_t i = code.rfind('(', end); i < end; ++i) {  // the last of its lists
            name = IsWord(code[i]) ? name + code[i] : "";
            if (!IsWord(code[i + 1])) description.names.insert(name);
          }
        }
      }
      constexpr std::string_view kStruct = "\nstruct ";
      for (std::size_t at = code.find(kStruct); at != code.npos; at = code.find(kStruct, at + 1)) {
        const std::size_t name = at + kStruct.size(), open = code.find_first_of("{;", name);
        // A semicolon before any brace means a forward declaration, which has no members to read.
        if (open == code.npos || code[open] == ';') continue;
        const std::size_t close = FindClosing(code, open);
        records[code.substr(name, code.find_first_of(" :{", name) - name)] =
            MembersOf(std::string_view(code).substr(open + 1, close - open - 1));
      }
    }
  }
  std::size_t checked = 0;
  for (const auto& [record, description] : descriptions) {
    for (const std::string& member : records[record]) {
      const std::string name = record + "::" + member;
      if (kNeverTravels.contains(name)) continue;
      EXPECT_TRUE(description.names.contains(member))
          << name << " stays behind: " << description.file << " doesn't name it. A member that is never sent belongs "
          << "in the list above";
      ++checked;
    }
  }
  // If the scan stopped recognising structs or descriptions, the loops above would compare nothing
  // and pass. This lower limit makes that fail.
  EXPECT_GT(checked, 2000u);
}

}  // namespace
