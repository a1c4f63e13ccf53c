/*
 * Runs the Lua snippets that describe skills and checks the text they leave in "data". Describe
 * hands each snippet the same hero, so differences come from the snippet alone. The tests cover
 * how values are joined and printed, which functions are out of reach, and how costly or endless
 * snippets are ended. Each run has to start afresh, whatever the one before it did.
 */
#include "game/tips/skill_desc_script.h"

#include <gtest/gtest.h>

#include <ctime>

#include "game/tips/skill_desc.h"
#include "host/net/codec.h"

namespace {

// The cd stays unset and the first buff is empty, so that snippets can test for nil. "(none)"
// keeps a run without a result apart from one that yields an empty text.
std::string Describe(const std::string& snippet) {
  SkillDescParam hero;
  hero.hp = 1200;
  hero.atk = 333.3;
  hero.skill_para1 = 0.5;
  hero.buff = {std::nullopt, SkillDescBuff{3, {10, std::nullopt, 30}}};
  return ExcuteHeroSkillDescScript(snippet, hero).value_or("(none)");
}

TEST(SkillDescScriptTest, ADescriptionIsWorkedOut) {
  // Plus adds when both sides read as numbers, so '2' + '3' is 5, and joins otherwise. Numbers
  // print without a trailing ".0" and large ones without an exponent, while results that aren't
  // finite print as nothing. Two dots inside a string or a comment must stay untouched.
  const struct {
    const char *snippet, *text;
  } cases[] = {
      {"data = 'Deals ' .. math.floor(hero.atk * hero.skill_para1) .. ' damage'", "Deals 166 damage"},
      {"data = 'Lv.' + 5", "Lv.5"},
      {"data = 5 + '%'", "5%"},
      {"data = '2' + '3'", "5"},
      {"data = 10 / 2", "5"},
      {"data = params.hp / 1000 .. 'k'", "1.2k"},
      {"data = string.format('%.1f%%', hero.atk)", "333.3%"},
      {"data = ('%d'):format(hero.hp)", "1200"},
      {"if hero.cd then data = 'cd' else data = 'none' end", "none"},
      {"data = hero.buff[2].buff_value[3] + hero.buff[2].buff_duration", "33"},
      {"data = tostring(hero.buff[1] == nil)", "true"},
      {"data = ''", ""},
      {"data = hero.hp * 1e13 .. ' ' .. 1 / 3 .. 'x'", "12000000000000000 0.33333333333333x"},
      {"data = 0 / 0", ""},
      {"data = 'a' .. 0 / 0 .. 'b' + 0 / 0", "ab"},
      {"data = string.format('%d%% %s %.1f|', 0 / 0, 1e16, 1 / 0)", "% 10000000000000000 |"},
      {"local s = 'a' .. 1 s = s .. s data = (s .. 2):upper() .. #s -- '..' \n", "A1A124"},
      {"data = 'it\\'s ..' .. [[..]] .. [=[ ]] .. ]=] .. \"..\" --[[ .. ]] .. 'end'", "it's .... ]] .. ..end"},
      {"local x = 1", "(none)"},
      {"data = {}", "(none)"},
  };
  for (const auto& [snippet, text] : cases) EXPECT_EQ(Describe(snippet), text) << snippet;
  EXPECT_EQ(ExcuteEliteSkillDescScript("data = elite.name + ' ' + elite.hp", {{"name", "Tank"}, {"hp", 7.5}}),
            "Tank 7.5");
}

// The runs create 36,000 different strings in total. If memory or steps were counted across runs,
// a later snippet would fail through no fault of its own.
TEST(SkillDescScriptTest, ADescriptionNeverPaysForThoseBeforeIt) {
  for (int i = 0; i < 600; ++i) {
    std::string snippet = "local t = {";
    for (int part = 0; part < 60; ++part) snippet += "'" + std::to_string(i) + "_" + std::to_string(part) + "',";
    ASSERT_EQ(Describe(snippet + "} data = t[60]"), std::to_string(i) + "_59");
  }
}

TEST(SkillDescScriptTest, NothingElseIsReached) {
  // Missing functions, oversized results, slow patterns and syntax errors end alike: without a
  // result and without an exception.
  for (const char* snippet :
       {"data = gPlayerData.name", "data = os.time()", "data = io.open('/etc/passwd'):read()", "data = require('x')",
        "data = load('return 1')()", "data = loadstring('return 1')()", "data = dofile('x')", "data = getfenv(0).x.y",
        "data = setmetatable({}, {}).x.y", "data = getmetatable('').x.y", "data = _G.x",
        "data = string.dump(function() end)", "data = ('x'):rep(100000000)",
        "data = string.find(('a'):rep(30), '.-.-.-.-b')", "data = data.x", "data = 'a' + {}", "data = = 1"}) {
    EXPECT_EQ(Describe(snippet), "(none)") << snippet;
  }
  // Precompiled Lua code begins with these bytes; just source text is accepted. The zeros need a
  // string with a length, as a C string would end at the first.
  EXPECT_EQ(Describe(std::string("\x1bLua") + std::string(100, '\0')), "(none)");
}

TEST(SkillDescScriptTest, NoRunChangesTheNext) {
  // The snippet changes a global, its hero and the string library. A second result of 2 would mean
  // that the global had survived.
  const std::string changing = "x = (x or 0) + 1; hero.hp = 5; string.format = nil; data = x";
  EXPECT_EQ(Describe(changing), "1");
  EXPECT_EQ(Describe(changing), "1");
  EXPECT_EQ(Describe("data = string.format('%d', hero.hp)"), "1200");
}

// Reading a long text as a number is one step, however long it takes.
TEST(SkillDescScriptTest, CostlyStepsEndSoon) {
  const auto start = std::clock();
  EXPECT_EQ(Describe("local s = '11111111' for i = 1, 12 do s = s .. s end while true do local x = s * 1 end"),
            "(none)");
  EXPECT_EQ(Describe("local s = '11111111' for i = 1, 15 do s = s .. s end while true do local x = s * 1 end"),
            "(none)");
  // The texts are 32,768 and 262,144 digits long, so a limit that just counts steps would be
  // reached far too late. The clock measures processor time, for both runs together.
  EXPECT_LT(std::clock() - start, 2 * CLOCKS_PER_SEC);
}

TEST(SkillDescScriptTest, EndlessAndGreedySnippetsEnd) {
  for (const char* snippet :
       {"while true do end", "local s = 'x' while true do s = s .. s end",
        "local t = {} for i = 1, 1e9 do t[i] = i end", "local function f() return f() end f()",
        "local function f() f() end f()", "local s = '0123456789' for i = 1, 1e9 do s = s .. '0123456789' end"}) {
    EXPECT_EQ(Describe(snippet), "(none)") << snippet;
    // A run that was cut off must leave nothing behind that hinders the next one.
    EXPECT_EQ(Describe("data = 'fine'"), "fine");
  }
}

}  // namespace
