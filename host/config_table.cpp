/*
 * Reads config tables from CSV texts and answers look-ups in them. Load takes the texts of one
 * table, lets ParseCsv cut them into cells and PlaceColumns merge their headings, and makes rows
 * that share one ConfigColumns. A row reads its cells as numbers when it is made, while a table
 * builds an index only when a look-up first needs it. The indexes go through fileOrder_, so
 * sorting m_rows doesn't change what they find. A row look-up by ID that fails leaves its table
 * and ID in TD.missed, whichever store holds the table.
 */
#include "host/config_table.h"

#include <algorithm>
#include <boost/unordered/unordered_flat_map.hpp>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "host/console.h"
#include "host/files.h"
#include "host/parse_double.h"
#include "host/ui/text.h"

ConfigStore TD;

namespace {

// Look-ups return references, so a miss needs an empty text and an empty list that outlive the
// call.
const std::string kNoText;
const ConfigTable::Rows kNoRows;

struct Numbers {
  std::int64_t whole = 0;
  double number = 0;
};

// The number at the start of a table's text: "12", "-0.5", " 7". Anything else is 0.
Numbers ReadNumbers(const std::string& text) {
  const char *start = text.data(), *const stop = start + text.size();
  std::int64_t whole = 0;
  // Whole numbers are read as such first, because a double would round large IDs: 9007199254740993
  // would become 9007199254740992. "12.5" stops at the point and goes on below.
  if (const auto [end, error] = std::from_chars(start, stop, whole); error == std::errc() && end == stop) {
    return {whole, static_cast<double>(whole)};
  }
  while (start != stop && (*start == ' ' || *start == '\t' || *start == '+')) ++start;
  double number = 0;
  host::ParseDouble(start, stop, number);
  // Casting a double beyond the range of 64 bits is undefined, so such numbers give 0 as the
  // whole; so does NaN, which fails the comparison. "-2.9" gives -2 and -2.9.
  return {std::abs(number) < 9e18 ? static_cast<std::int64_t>(number) : 0, number};
}

// What the cells of a column are. Each kind also takes in those before it, so the highest is the column's own.
enum CellKind { kEmpty, kWhole, kFraction, kText };
constexpr const char* kKindNames[] = {"string", "int", "float", "string"};

// Stricter than ReadNumbers: the whole text has to be a number. "12 men" counts as text here,
// though 12 can be read from it.
CellKind GetKind(const std::string& text) {
  constexpr std::size_t kSafeDigits = 18;  // a whole number of so many always fits
  if (text.empty()) return kEmpty;
  // A shortcut for the plain digits of IDs and amounts; signs and longer numbers take the slower
  // way below.
  if (text.size() <= kSafeDigits && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; })) {
    return kWhole;
  }
  const char *start = text.data(), *const stop = start + text.size();
  std::int64_t whole;
  // A whole number too long for 64 bits fails here and is tried as a fraction next.
  if (const auto [end, error] = std::from_chars(start, stop, whole); error == std::errc() && end == stop) return kWhole;
  double number;
  const auto [end, error] = host::ParseDouble(start, stop, number);
  return error == std::errc() && end == stop ? kFraction : kText;
}

bool IsUtf8(std::string_view text) {
  for (std::size_t i = 0; i < text.size();) {
    const std::size_t start = i;
    // In UTF-8 a code point from 0x80 on takes at least two bytes, so one that used up a single
    // byte shows a text in another encoding.
    if (host::NextCodePoint(text, i) >= 0x80 && i == start + 1) return false;
  }
  return true;
}

// Where a file's columns stand among those of the table, which takes in the new ones.
std::vector<int> PlaceColumns(const std::vector<std::string>& headings, host::ConfigColumns& columns) {
  // If one file has the headings "id,name" and the next "id,cost,name", the second gets the places
  // 0, 2, 1. A kind after the colon counts only where the column is first met.
  std::vector<int> places;
  for (const std::string& heading : headings) {
    const std::size_t colon = heading.find(':');
    std::string name = heading.substr(0, colon);
    if (name.ends_with('*')) name.pop_back();  // some tools mark the IDs so
    // A known name keeps its old place, since emplace doesn't overwrite; a new one gets the next
    // free place, which the push_back below then fills.
    const auto [place, isNew] = columns.positions.emplace(name, static_cast<int>(columns.list.size()));
    if (isNew) columns.list.push_back({name, colon == heading.npos ? "" : heading.substr(colon + 1)});
    places.push_back(place->second);
  }
  return places;
}

}  // namespace

// ---- Rows ----

ConfigRow::ConfigRow(std::shared_ptr<const host::ConfigColumns> columns, std::vector<std::string> texts)
    : columns_(std::move(columns)) {
  cells_.reserve(texts.size());
  for (std::string& text : texts) {
    // Has to come before the text is moved into the cell.
    const auto [whole, number] = ReadNumbers(text);
    cells_.push_back({std::move(text), whole, number});
  }
}

const ConfigRow::Cell* ConfigRow::Find(std::string_view column) const {
  const auto found = columns_->positions.find(column);
  if (found == columns_->positions.end()) {
    // Noting the name in the set that all rows of the table share keeps a loop over thousands of
    // rows from logging it again.
    if (!column.empty() && !columns_->missed.contains(column)) {
      const std::string& name = *columns_->missed.emplace(column).first;
      host::Log(columns_->table + " has no column " + name);
    }
    return nullptr;
  }
  // A row has only the columns known when it was made. Those that a later file adds lie beyond its
  // cells and read as missing.
  return found->second < std::ssize(cells_) ? &cells_[found->second] : nullptr;
}

std::int64_t ConfigRow::intValue(std::string_view column) const {
  const Cell* cell = Find(column);
  return cell ? cell->whole : 0;
}

double ConfigRow::doubleValue(std::string_view column) const {
  const Cell* cell = Find(column);
  return cell ? cell->number : 0;
}

const std::string& ConfigRow::strValue(std::string_view column) const {
  const Cell* cell = Find(column);
  return cell ? cell->text : kNoText;
}

// Results are told apart by column and parse function, so one cell can be kept in several forms. A
// list never moves its entries, so references that Parsed has returned stay valid when more are
// added.
std::any& ConfigRow::ParsedCell(std::string_view column, void (*parse)()) const {
  for (Parsing& parsing : parsed_) {
    if (parsing.parse == parse && parsing.column == column) return parsing.result;
  }
  // The new result is still empty; Parsed sees that and fills it.
  return parsed_.emplace_front(Parsing{std::string(column), parse, {}}).result;
}

// ---- Tables ----

Ref<ConfigRow> ConfigTable::Miss(std::string_view id) const {
  TD.missed.assign(columns_->table).append(" ").append(id);
  return {};
}

// Of several rows with one ID the first in the file wins, since emplace keeps what is there. IDs
// that aren't numbers read as 0 and share that key.
Ref<ConfigRow> ConfigTable::row(std::int64_t id) const {
  if (byId_.empty()) {
    for (const auto& row : fileOrder_) byId_.emplace(row->intValue(keyColumn_), row);
  }
  const auto found = byId_.find(id);
  return found == byId_.end() ? Miss(std::to_string(id)) : found->second;
}

// Compares the texts exactly: "07" isn't found as "7", though the look-up by number takes both as
// 7.
Ref<ConfigRow> ConfigTable::row(std::string_view key) const {
  if (byKey_.empty()) {
    for (const auto& row : fileOrder_) byKey_.emplace(row->strValue(keyColumn_), row);
  }
  const auto found = byKey_.find(key);
  return found == byKey_.end() ? Miss(key) : found->second;
}

// With the rows "3,1" and "3,2", row(3, 2) gives the second. A table with fewer than two columns
// has no sub columns unless addSubIndex names them, and then everything misses.
Ref<ConfigRow> ConfigTable::row(std::int64_t id, std::int64_t sub) const {
  if (bySub_.empty() && !subFirst_.empty()) {
    for (const auto& row : fileOrder_)
      bySub_.emplace(std::pair(row->intValue(subFirst_), row->intValue(subSecond_)), row);
  }
  const auto found = bySub_.find({id, sub});
  return found == bySub_.end() ? Miss(std::to_string(id) + " " + std::to_string(sub)) : found->second;
}

Ref<ConfigRow> ConfigTable::row(std::string_view id, std::int64_t sub) const {
  // One map inside another lets the ID be looked up as a string_view, without building a key.
  if (byTextSub_.empty() && !subFirst_.empty()) {
    for (const auto& row : fileOrder_) byTextSub_[row->strValue(subFirst_)].emplace(row->intValue(subSecond_), row);
  }
  if (const auto rows = byTextSub_.find(id); rows != byTextSub_.end()) {
    if (const auto found = rows->second.find(sub); found != rows->second.end()) return found->second;
  }
  return Miss(std::string(id) + " " + std::to_string(sub));
}

// A table has one pair of sub columns at a time, so a new pair changes what row(id, sub) finds for
// every user of the table. The indexes of the old pair must go, or they would still answer.
void ConfigTable::addSubIndex(std::string_view first, std::string_view second) {
  if (subFirst_ == first && subSecond_ == second) return;
  subFirst_ = first;
  subSecond_ = second;
  bySub_.clear();
  byTextSub_.clear();
}

// The index covers all values of a column at once, with the rows in file order. A missing column
// reads as 0, so asking it for 0 gives every row. The returned list lives as long as the table.
const ConfigTable::Rows& ConfigTable::rowsInt(std::string_view column, std::int64_t value) const {
  auto index = byInt_.find(column);
  if (index == byInt_.end()) {
    index = byInt_.emplace(std::string(column), std::unordered_map<std::int64_t, Rows>()).first;
    for (const auto& row : fileOrder_) index->second[row->intValue(column)].push_back(row);
  }
  const auto found = index->second.find(value);
  return found == index->second.end() ? kNoRows : found->second;
}

const ConfigTable::Rows& ConfigTable::rowsStr(std::string_view column, std::string_view value) const {
  auto index = byText_.find(column);
  if (index == byText_.end()) {
    index = byText_.emplace(std::string(column), host::TextMap<Rows>()).first;
    for (const auto& row : fileOrder_) index->second[row->strValue(column)].push_back(row);
  }
  const auto found = index->second.find(value);
  return found == index->second.end() ? kNoRows : found->second;
}

// Follows m_rows and thus any sorting by readers. A position past the end gives an empty Ref and
// isn't noted as missed.
Ref<ConfigRow> ConfigTable::rowByIndex(std::size_t position) const {
  return position < m_rows.size() ? m_rows[position] : Ref<ConfigRow>();
}

// ---- The store ----

ConfigTable ConfigStore::Load(const std::string& name) {
  const auto report = [this](const std::string& source, const std::string& problem) {
    host::Remember(problems, source + ": " + problem);
    host::Console("config table " + problems.back());
  };
  std::vector<std::pair<std::string, std::string>> sources;  // name and text
  // Defined texts replace the files altogether, even when files may be read.
  if (const auto defined = defined_.find(name); defined != defined_.end()) {
    for (const std::string& text : defined->second) sources.emplace_back(name, text);
  } else if (readFiles_) {
    for (const auto& path : host::FindDataFiles(name, ".csv")) {
      // The whole stem has to match, so ct_item_box.csv adds nothing to ct_item.
      if (path.stem() == name) sources.emplace_back(path.string(), host::ReadFile(path));
    }
  }

  ConfigTable table;
  auto columns = std::make_shared<host::ConfigColumns>();
  columns->table = name;
  std::vector<CellKind> kinds;                                      // as the cells tell them
  // The keys are views of texts inside the rows, which stay in place because fileOrder_ holds the
  // rows.
  boost::unordered_flat_map<std::string_view, std::size_t> givers;  // the file that gave each ID
  std::string number, word;                                         // IDs of either kind
  for (std::size_t file = 0; file < sources.size(); ++file) {
    const auto& [source, text] = sources[file];
    std::vector<std::vector<std::string>> lines;
    try {
      lines = host::ParseCsv(text);
    } catch (const std::runtime_error& error) {
      report(source, error.what());
    }
    // Also the way out for a text that ParseCsv refused; the other files still load.
    if (lines.empty()) continue;
    if (lines.front().size() == 1 && lines.front()[0].find_first_of(";\t") != std::string::npos) {
      report(source, "commas should separate its cells");
      continue;  // its rows would have IDs, but nothing else
    }
    if (!IsUtf8(text)) report(source, "isn't UTF-8, so some letters are lost");
    const std::vector<int> places = PlaceColumns(lines.front(), *columns);
    for (auto place = places.begin(); place != places.end(); ++place) {
      const std::string& column = columns->list[*place].name;
      // Columns without a name may repeat, as nobody reads them by name.
      if (!column.empty() && std::find(places.begin(), place, *place) != place) {
        report(source, "two columns are called " + column + ", and the last one counts");
      }
    }
    // Keeps what earlier files told about their columns; new ones start as kEmpty.
    kinds.resize(columns->list.size());
    for (std::size_t line = 1; line < lines.size(); ++line) {
      std::vector<std::string>& cells = lines[line];
      // One text for each column known so far, so cells that a short row or this file lacks stay
      // empty.
      std::vector<std::string> texts(columns->list.size());
      if (cells.size() > places.size()) {
        const bool isFilled = std::any_of(cells.begin() + std::ssize(places), cells.end(), [](const std::string& cell) {
          return !cell.empty();
        });
        if (isFilled) report(source, "the row " + cells.front() + " has more cells than there are columns");
        cells.resize(places.size());
      }
      for (std::size_t i = 0; i < cells.size(); ++i) {
        CellKind& kind = kinds[places[i]];
        // The cells "3", "2.5" and "" make a column a fraction; one word makes it text, and
        // further cells needn't be examined.
        if (kind != kText) kind = std::max(kind, GetKind(cells[i]));
        texts[places[i]] = std::move(cells[i]);
      }
      const auto row = MakeRef<ConfigRow>(columns, std::move(texts));
      table.fileOrder_.push_back(row);
      // The ID column is the first one of the first file, wherever a later file puts it.
      const std::string& id = row->strValue(columns->list.front().name);
      // emplace returns the first giver, so an ID repeated within that file, such as a hero's
      // levels, isn't reported.
      if (givers.emplace(id, file).first->second != file) report(source, "another file gives the ID " + id + ", too");
      if (!id.empty()) (GetKind(id) == kText ? word : number) = id;
    }
  }
  if (!number.empty() && !word.empty()) {  // which may be meant so, or be a row of remarks
    host::Console("config table " + name + ": the ID " + word + " isn't a number, as others are");
  }
  for (std::size_t i = 0; i < kinds.size(); ++i) {
    std::string& kind = columns->list[i].kind;
    if (kind.empty()) kind = kKindNames[kinds[i]];
  }
  if (!columns->list.empty()) {
    table.keyColumn_ = columns->list.front().name;
    if (columns->list.size() > 1) table.addSubIndex(table.keyColumn_, columns->list[1].name);
    // A real column of that name keeps its place. This must wait until all files are read, or a
    // later file's own "id" column would be taken for the first column.
    for (const char* name : {"id", "ID"}) columns->positions.emplace(name, 0);
  }
  table.columns_ = columns;
  table.m_rows = table.fileOrder_;
  return table;
}

// The table is held by pointer, so the reference survives the loading of other tables, but not the
// unloading or reloading of this one.
ConfigTable& ConfigStore::getTable(std::string_view name) {
  if (const auto found = tables_.find(name); found != tables_.end()) return *found->second;
  loadTable(name, "");
  return *tables_.find(name)->second;
}

void ConfigStore::loadTable(std::string_view name, std::string_view keyColumn) {
  const auto found = tables_.find(name);
  // Another key column means loading anew, which destroys the old table with its indexes, sub
  // columns and sorting. Rows still referenced live on.
  if (found != tables_.end() && (keyColumn.empty() || found->second->keyColumn_ == keyColumn)) return;
  auto table = std::make_unique<ConfigTable>(Load(std::string(name)));
  // Set before the first look-up, so the indexes by ID are built from it. The sub columns remain
  // the first two.
  if (!keyColumn.empty()) table->keyColumn_ = keyColumn;
  if (table->fileOrder_.empty() && readFiles_) host::Log("no rows in " + std::string(name));
  tables_[std::string(name)] = std::move(table);
}

// Loads the table to find out. Headings without rows are enough.
bool ConfigStore::hasTable(std::string_view name) { return getTable(name).columns().list.size() > 0; }

void ConfigStore::unloadTable(std::string_view name) {
  if (const auto found = tables_.find(name); found != tables_.end()) tables_.erase(found);
}

// Called only for the index it builds; the value sought doesn't matter.
void ConfigStore::addFieldIndex(std::string_view table, std::string_view column) { getTable(table).rowsInt(column, 0); }

void ConfigStore::addSubIdIndex(std::string_view table, std::string_view sub) {
  ConfigTable& indexed = getTable(table);
  indexed.addSubIndex(std::string(indexed.keyColumn_), sub);
}

void ConfigStore::addSubIdIndex(std::string_view table, std::string_view first, std::string_view second) {
  getTable(table).addSubIndex(first, second);
}

// Unloading makes the next getTable read all the texts together, the new one included.
void ConfigStore::Define(std::string_view name, std::string_view csv) {
  defined_[std::string(name)].emplace_back(csv);
  unloadTable(name);
}

void ConfigStore::Reset(bool readFiles) {
  tables_.clear();
  defined_.clear();
  problems.clear();
  missed.clear();
  readFiles_ = readFiles;
  host::ForgetDataFiles();
}

namespace host {

std::vector<std::vector<std::string>> ParseCsv(std::string_view text) {
  constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";  // some spreadsheets begin with it
  if (text.starts_with(kByteOrderMark)) text.remove_prefix(kByteOrderMark.size());
  if (text.find('\0') != text.npos) throw std::runtime_error("isn't UTF-8");  // but UTF-16
  std::vector<std::vector<std::string>> lines;
  std::vector<std::string> line;
  std::string cell;
  bool quoted = false, any = false;
  const auto endCell = [&] {
    // Has to look at the cell before it is moved away.
    any = any || !cell.empty();
    line.push_back(std::move(cell));
    cell.clear();
  };
  const auto endLine = [&] {
    endCell();
    // This also copes with "\r\n": the '\r' ends the line, and the '\n' ends an empty one, which
    // is dropped.
    if (any) lines.push_back(std::move(line));  // spreadsheets leave lines of commas alone
    line.clear();
    if (!lines.empty()) line.reserve(lines.front().size());
    any = false;
  };
  const auto isPlain = [](char c) { return c != ',' && c != '\n' && c != '"' && c != '\r'; };
  for (std::size_t i = 0; i < text.size();) {
    const std::size_t start = i;
    if (quoted) {
      // Inside quotes only a quote matters, so commas and line breaks become part of the cell.
      i = std::min(text.find('"', i), text.size());
    } else {
      while (i < text.size() && isPlain(text[i])) ++i;
    }
    cell.append(text, start, i - start);
    if (i == text.size()) break;
    const char c = text[i++];
    if (quoted) {
      // In "a""b" the second quote is followed by another, so the cell goes on with one quote
      // added; the last quote ends it, giving a"b.
      quoted = i < text.size() && text[i] == '"';  // two stand for one
      if (quoted) cell += text[i++];
    } else if (c == '\n' || c == '\r') {
      endLine();
    } else if (c == '"') {
      quoted = true;
    } else {
      endCell();
    }
  }
  if (quoted) {
    // If the first cell is the open one, it has swallowed the rest of the text, so the message
    // takes only its start.
    const std::string& id = line.empty() ? cell : line.front();
    throw std::runtime_error("a quoted cell in the row " + id.substr(0, id.find_first_of(",\n")) + " doesn't end");
  }
  // The last line may lack a line break; if it had one, this ends an empty line, which is dropped.
  endLine();
  return lines;
}

}  // namespace host
