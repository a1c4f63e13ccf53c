#include "host/config_table.h"

#include <set>

#include "host/console.h"
#include "host/files.h"
#include "tests/fixture.h"

namespace {

using ConfigTableTest = GameTest;

TEST_F(ConfigTableTest, AnyColumnReadsInAnyForm) {
  Config("ct_mix", "id,value,text\n1,12.7,\"a,\"\"b\"\"\"\n2,-3,7x\n3,,\n");
  const ConfigTable& table = TD.getTable("ct_mix");
  EXPECT_EQ(table.row(1)->intValue("value"), 12);
  EXPECT_EQ(table.row(1)->doubleValue("value"), 12.7);
  EXPECT_EQ(table.row(1)->strValue("value"), "12.7");
  EXPECT_EQ(table.row(1)->strValue("text"), "a,\"b\"");
  EXPECT_EQ(table.row(2)->intValue("value"), -3);
  EXPECT_EQ(table.row(3)->intValue("value"), 0);
  EXPECT_EQ(table.row(1)->intValue("missing"), 0);
  EXPECT_EQ(table.row(1)->strValue("missing"), "");
  EXPECT_EQ(host::consoleLines.back(), "ct_mix has no column missing");
  EXPECT_FALSE(table.row(4));
  EXPECT_THROW(table.row(4)->intValue("value"), EmptyRefError);
  EXPECT_EQ(TD.missed, "ct_mix 4");
}

// Only the first column tells them apart, and the one beside it.
TEST_F(ConfigTableTest, SeveralRowsMayHaveOneId) {
  Config("ct_star", "hero,star,hp\n7,2,20\n7,1,10\n8,1,11\n");
  ConfigTable& table = TD.getTable("ct_star");
  EXPECT_EQ(table.count(), 3u);
  EXPECT_EQ(table.row(7)->intValue("hp"), 20);  // the first
  EXPECT_EQ(table.row(7, 1)->intValue("hp"), 10);
  EXPECT_FALSE(table.row(8, 2));
  ASSERT_EQ(table.rowsInt("hero", 7).size(), 2u);
  EXPECT_EQ(table.rowsInt("id", 7).size(), 2u);  // the first column, whatever it is called
  EXPECT_EQ(table.row(8)->intValue("ID"), 8);
  EXPECT_EQ(table.rowsInt("hero", 7)[0]->intValue("star"), 2);
  EXPECT_TRUE(table.rowsInt("hero", 9).empty());
  EXPECT_EQ(table.rowsStr("hp", "11").size(), 1u);

  // Readers may sort m_rows; positions follow, the rest stays.
  std::sort(table.m_rows.begin(), table.m_rows.end(), [](const auto& a, const auto& b) {
    return a->intValue("hp") < b->intValue("hp");
  });
  EXPECT_EQ(table.rowByIndex(0)->intValue("hp"), 10);
  EXPECT_EQ(table.rowsInt("hero", 7)[0]->intValue("star"), 2);

  TD.loadTable("ct_star", "hp");
  EXPECT_EQ(TD.getTable("ct_star").row(11)->intValue("hero"), 8);
  EXPECT_TRUE(TD.problems.empty());

  Config("ct_unit", "entity_id,ID,level,hp\nweapon_3001,1,2,100\nweapon_3001,2,3,200\n");
  TD.addSubIdIndex("ct_unit", "entity_id", "level");
  EXPECT_EQ(TD.getTable("ct_unit").row("weapon_3001", 3)->intValue("hp"), 200);
  EXPECT_EQ(TD.getTable("ct_unit").row("weapon_3001", 3)->intValue("ID"), 2);
  EXPECT_FALSE(TD.getTable("ct_unit").row("weapon_3002", 3));
}

TEST_F(ConfigTableTest, AColumnsKindIsThatOfAllItsCells) {
  Config("ct_kind", "id,whole,real,text,empty,stated:float\n1,,2,2,,1\n2,5,2.5,none,,2\n");
  std::string kinds;
  for (const host::ConfigColumn& column : TD.getTable("ct_kind").columns().list) kinds += column.kind + " ";
  EXPECT_EQ(kinds, "int int float string string float ");
}

TEST_F(ConfigTableTest, ATableIsTheSumOfItsFiles) {
  Config("ct_sum", "id,name\n1,a\n");
  Config("ct_sum", "id,level\n2,5\n");
  EXPECT_EQ(TD.getTable("ct_sum").row(2)->intValue("level"), 5);
  EXPECT_EQ(TD.getTable("ct_sum").row(1)->strValue("name"), "a");
  const Ref<ConfigRow> held = TD.getTable("ct_sum").row(1);
  EXPECT_TRUE(TD.problems.empty());
  TD.unloadTable("ct_sum");
  EXPECT_EQ(held->strValue("name"), "a");  // a held row stays readable
}

// Tables come from outside: errors in them are logged, and the game goes on.
TEST_F(ConfigTableTest, ADamagedTableGivesWhatItHas) {
  Config("ct_sum", "id,name\n1,first\n2,b,more\n");
  Config("ct_sum", "id,name\n3,\"open\n");
  Config("ct_sum", "id,name\n1,second\n4,d\n");  // the first is another file's
  const ConfigTable& table = TD.getTable("ct_sum");
  EXPECT_EQ(table.count(), 4u);
  EXPECT_EQ(table.row(1)->strValue("name"), "first");
  EXPECT_EQ(table.row(2)->strValue("name"), "b");
  EXPECT_EQ(table.row(4)->strValue("name"), "d");
  EXPECT_EQ(TD.problems.size(), 3u);
  TD.problems.clear();

  using namespace std::string_view_literals;
  constexpr std::pair<std::string_view, const char*> kProblems[] = {
      {"id;name\n1;a\n", "commas should separate its cells"},
      {"id,name\n1,\"a\"\n2,\"b\n3,\"c\"\n", "a quoted cell in the row 2 doesn't end"},
      {"id,name,name\n1,a,b\n", "two columns are called name, and the last one counts"},
      {"id,name\n1,caf\xE9\n", "isn't UTF-8, so some letters are lost"},
      {"\xFF\xFEi\0d\0\n\0"sv, "isn't UTF-8"}};
  for (const auto& [text, problem] : kProblems) {
    TD.Reset(false);
    Config("ct_other", std::string(text));
    TD.loadTable("ct_other");
    EXPECT_EQ(TD.problems, std::deque<std::string>{std::string("ct_other: ") + problem});
  }
  TD.problems.clear();
  Config("ct_remarks", "id,name\nint,string\n1,a\n");
  TD.loadTable("ct_remarks");
  EXPECT_EQ(host::consoleLines.back(), "config table ct_remarks: the ID int isn't a number, as others are");
}

// With a byte order mark, line ends of three kinds, and empty lines.
TEST_F(ConfigTableTest, AnyFileOfASpreadsheetIsRead) {
  Config("ct_sheet", "id,name\n1,a\n");
  Config("ct_sheet", "\xEF\xBB\xBFid,name,\r\n2,b,\r\n,,\r\n");
  Config("ct_sheet", "id,name\r3,\"c\nd\",\r");
  const ConfigTable& table = TD.getTable("ct_sheet");
  EXPECT_EQ(table.count(), 3u);
  EXPECT_EQ(table.row(2)->strValue("name"), "b");
  EXPECT_EQ(table.row(3)->strValue("name"), "c\nd");
}

TEST_F(ConfigTableTest, TheSampleWorldsTablesAreSound) {
  TD.Reset(true);
  std::set<std::string> names;
  for (const auto& path : host::FindDataFiles("", ".csv")) names.insert(path.stem().string());
  EXPECT_GT(names.size(), 20u);
  for (const std::string& name : names) TD.loadTable(name);
}

std::vector<int> Lengths(const std::string& text) { return {static_cast<int>(text.size())}; }

TEST_F(ConfigTableTest, TheParsedFormOfACellIsMadeOnce) {
  Config("ct_cost", "id,cost\n1,abc\n");
  const auto row = TD.getTable("ct_cost").row(1);
  const std::vector<int>& first = row->Parsed("cost", Lengths);
  EXPECT_EQ(first, std::vector<int>{3});
  EXPECT_EQ(&first, &row->Parsed("cost", Lengths));
}

}  // namespace
