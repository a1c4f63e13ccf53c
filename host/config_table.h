// Config tables: read-only rows, kept in files data/<feature>/ct_name.csv. A table that several features read is the
// sum of its files.
//
// The first line of a file names the columns. The first column holds the rows' IDs; it is also read as "id" or "ID"
// where no column is called so. Several rows may have one ID, such as a hero's levels, which the second column tells
// apart. Cells with commas stand in double quotes. A column may name its kind after a colon ("value:float"); otherwise
// its cells tell it.
//
// Any column reads as a whole number, a number or a text; a missing column reads as 0 or "", which is logged once. Rows
// and columns keep the order of the file. Rows live as long as they are referenced, but a reloaded table creates new
// ones, so look them up again.
#pragma once

#include <algorithm>
#include <any>
#include <cstdint>
#include <deque>
#include <forward_list>
#include <limits>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "host/ref.h"

namespace host {

struct TextHash {
  using is_transparent = void;
  std::size_t operator()(std::string_view text) const noexcept { return std::hash<std::string_view>()(text); }
};

template <class Value> using TextMap = std::unordered_map<std::string, Value, TextHash, std::equal_to<>>;

struct ConfigColumn {
  std::string name;
  std::string kind;  // "int", "float" or "string"
};

struct ConfigColumns {
  std::string table;
  std::vector<ConfigColumn> list;  // in the order of the file
  TextMap<int> positions;
  mutable std::set<std::string, std::less<>> missed;  // looked for in vain
};

}  // namespace host

// The use of a row that isn't there.
struct MissingRowError : EmptyRefError {
  using EmptyRefError::EmptyRefError;
};

class ConfigRow {
 public:
  ConfigRow(std::shared_ptr<const host::ConfigColumns> columns, std::vector<std::string> texts);

  std::int64_t intValue(std::string_view column) const;  // a fraction is cut off
  // The same for an int, as near as that comes to it.
  int int32Value(std::string_view column) const {
    constexpr std::int64_t kLeast = std::numeric_limits<int>::min(), kMost = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(intValue(column), kLeast, kMost));
  }
  double doubleValue(std::string_view column) const;
  const std::string& strValue(std::string_view column) const;
  bool HasColumn(std::string_view column) const { return columns_->positions.contains(column); }

  // The parsed form of a composite cell, made once: row->Parsed("cost", SplitItemRewards).
  template <class Result> const Result& Parsed(std::string_view column, Result (*parse)(const std::string&)) const {
    std::any& kept = ParsedCell(column, reinterpret_cast<void (*)()>(parse));
    if (const Result* result = std::any_cast<Result>(&kept)) return *result;
    return kept.emplace<Result>(parse(strValue(column)));
  }

 private:
  struct Cell {
    std::string text;
    std::int64_t whole = 0;
    double number = 0;
  };

  const Cell* Find(std::string_view column) const;
  std::any& ParsedCell(std::string_view column, void (*parse)()) const;

  std::shared_ptr<const host::ConfigColumns> columns_;
  std::vector<Cell> cells_;
  struct Parsing {
    std::string column;
    void (*parse)();
    std::any result;
  };
  mutable std::forward_list<Parsing> parsed_;
};

class ConfigTable {
 public:
  using Rows = std::vector<Ref<ConfigRow>>;

  // The first row with the ID; a missing one gives an empty Ref.
  Ref<ConfigRow> row(std::int64_t id) const;      // by the first column, or by the one given to loadTable
  Ref<ConfigRow> row(std::string_view id) const;  // the same for texts
  // By the two columns of addSubIndex, or by the first two.
  Ref<ConfigRow> row(std::int64_t id, std::int64_t sub) const;
  Ref<ConfigRow> row(std::string_view id, std::int64_t sub) const;
  const Rows& rowsInt(std::string_view column, std::int64_t value) const;
  const Rows& rowsStr(std::string_view column, std::string_view value) const;
  Ref<ConfigRow> rowByIndex(std::size_t position) const;  // from 0, in the order of m_rows
  std::size_t count() const { return m_rows.size(); }

  // Data computed once from all rows: table.Derived(IndexByLevel). Unloaded with the table.
  template <class Result> const Result& Derived(Result (*make)(const ConfigTable&)) const {
    std::any& kept = derived_[reinterpret_cast<void (*)()>(make)];
    if (!kept.has_value()) kept = make(*this);
    return std::any_cast<const Result&>(kept);
  }

  Rows m_rows;  // readers may sort it, and positions follow

  const host::ConfigColumns& columns() const { return *columns_; }
  void addSubIndex(std::string_view first, std::string_view second);

 private:
  friend class ConfigStore;
  struct PairHash {
    std::size_t operator()(const std::pair<std::int64_t, std::int64_t>& key) const noexcept {
      return std::hash<std::uint64_t>()(
          static_cast<std::uint64_t>(key.first) * 1'000'003 + static_cast<std::uint64_t>(key.second));
    }
  };

  Ref<ConfigRow> Miss(std::string_view id) const;  // an empty one, and notes it

  std::string keyColumn_, subFirst_, subSecond_;
  std::shared_ptr<const host::ConfigColumns> columns_ = std::make_shared<host::ConfigColumns>();
  Rows fileOrder_;
  mutable std::unordered_map<std::int64_t, Ref<ConfigRow>> byId_;
  mutable host::TextMap<Ref<ConfigRow>> byKey_;
  mutable std::unordered_map<std::pair<std::int64_t, std::int64_t>, Ref<ConfigRow>, PairHash> bySub_;
  mutable host::TextMap<std::unordered_map<std::int64_t, Ref<ConfigRow>>> byTextSub_;
  mutable host::TextMap<std::unordered_map<std::int64_t, Rows>> byInt_;
  mutable host::TextMap<host::TextMap<Rows>> byText_;
  mutable std::map<void (*)(), std::any> derived_;
};

class ConfigStore {
 public:
  // The table, loaded on first use. A table without files is empty, which is logged once.
  ConfigTable& getTable(std::string_view name);
  bool hasTable(std::string_view name);  // whether it has files, or was defined by a test
  void loadTable(std::string_view name) { getTable(name); }
  void loadTable(std::string_view name, std::string_view keyColumn);  // rows are then found by that column
  void unloadTable(std::string_view name);

  // A field index serves rowsInt and rowsStr, a sub-ID index serves row(id, sub). Adding one twice costs nothing.
  void addFieldIndex(std::string_view table, std::string_view column);
  void addSubIdIndex(std::string_view table, std::string_view sub);
  void addSubIdIndex(std::string_view table, std::string_view first, std::string_view second);

  // Gives a table the rows of a CSV text instead of its files; a second text adds to the first. For tests and small
  // worlds.
  void Define(std::string_view name, std::string_view csv);
  // Drops all tables. From now on they are read from the files in data/ or, without readFiles, hold only what is
  // defined.
  void Reset(bool readFiles);

  // The problems in the tables loaded so far, such as an ID that two files of a table give. None of them keeps a table
  // from loading; a text that isn't CSV adds nothing.
  std::deque<std::string> problems;
  std::string missed;  // the last row that was looked for in vain: "ct_item 5"

 private:
  ConfigTable Load(const std::string& name);

  host::TextMap<std::unique_ptr<ConfigTable>> tables_;
  host::TextMap<std::vector<std::string>> defined_;
  bool readFiles_ = true;
};

extern ConfigStore TD;

namespace host {

// The cells of a CSV text, line by line.
std::vector<std::vector<std::string>> ParseCsv(std::string_view text);

}  // namespace host
