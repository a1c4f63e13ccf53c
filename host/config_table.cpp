#include "host/config_table.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <set>
#include <stdexcept>

#include "host/console.h"
#include "host/files.h"

ConfigStore TD;

namespace {

const std::string kNoText;
const ConfigTable::Rows kNoRows;

// The number at the start of a text, as the tables mean it: "12", "-0.5", " 7". Anything else is 0.
double ReadNumber(const std::string& text) {
  const std::size_t start = text.find_first_not_of(" \t+");
  if (start == text.npos) return 0;
  double number = 0;
  const auto [end, error] = std::from_chars(text.data() + start, text.data() + text.size(), number);
  return error == std::errc() && std::isfinite(number) ? number : 0;
}

std::int64_t ReadWhole(const std::string& text, double number) {
  std::int64_t whole = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), whole);
  if (error == std::errc() && end == text.data() + text.size()) return whole;
  return std::abs(number) < 9e18 ? static_cast<std::int64_t>(number) : 0;
}

}  // namespace

// ---- Rows ----

ConfigRow::ConfigRow(std::shared_ptr<const host::ConfigColumns> columns, std::vector<std::string> texts)
    : columns_(std::move(columns)) {
  cells_.reserve(texts.size());
  for (std::string& text : texts) {
    const double number = ReadNumber(text);
    const std::int64_t whole = ReadWhole(text, number);
    cells_.push_back({std::move(text), whole, number});
  }
}

const ConfigRow::Cell* ConfigRow::Find(std::string_view column) const {
  const auto found = columns_->positions.find(column);
  if (found == columns_->positions.end() || found->second >= static_cast<int>(cells_.size())) return nullptr;
  return &cells_[found->second];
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

std::any& ConfigRow::ParsedCell(std::string_view column, void (*parse)()) const {
  for (Parsing& parsing : parsed_) {
    if (parsing.parse == parse && parsing.column == column) return parsing.result;
  }
  return parsed_.emplace_back(Parsing{std::string(column), parse, {}}).result;
}

// ---- Tables ----

Ref<ConfigRow> ConfigTable::row(std::int64_t id) const {
  const auto found = byId_.find(id);
  return found == byId_.end() ? Ref<ConfigRow>() : found->second;
}

Ref<ConfigRow> ConfigTable::row(std::string_view key) const {
  const auto found = byKey_.find(key);
  return found == byKey_.end() ? Ref<ConfigRow>() : found->second;
}

Ref<ConfigRow> ConfigTable::row(std::int64_t id, std::int64_t sub) const {
  if (subFirst_.empty()) return {};
  if (bySub_.empty()) {
    for (const auto& row : fileOrder_)
      bySub_.emplace(std::pair(row->intValue(subFirst_), row->intValue(subSecond_)), row);
  }
  const auto found = bySub_.find({id, sub});
  return found == bySub_.end() ? Ref<ConfigRow>() : found->second;
}

void ConfigTable::addSubIndex(std::string_view first, std::string_view second) {
  if (subFirst_ == first && subSecond_ == second) return;
  subFirst_ = first;
  subSecond_ = second;
  bySub_.clear();
}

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
  if (const auto defined = defined_.find(name); defined != defined_.end()) {
    for (const std::string& text : defined->second) sources.emplace_back(name, text);
  } else if (readFiles_) {
    for (const auto& path : host::FindDataFiles(name, ".csv")) {
      if (path.stem() == name) sources.emplace_back(path.string(), host::ReadFile(path));
    }
  }

  ConfigTable table;
  auto columns = std::make_shared<host::ConfigColumns>();
  std::vector<std::string> key;
  std::vector<std::pair<std::string, std::vector<std::string>>> lines;  // the source and the cells in `columns` order
  for (const auto& [source, text] : sources) {
    std::vector<std::vector<std::string>> cells;
    try {
      cells = host::ParseCsv(text);
    } catch (const std::runtime_error& error) {
      report(source, error.what());
    }
    if (cells.empty()) continue;
    std::vector<int> places;  // the file's columns among those of the table
    std::vector<std::string> fileKey;
    for (std::string column : cells.front()) {
      const std::size_t colon = column.find(':');
      std::string kind = colon == column.npos ? "" : column.substr(colon + 1);
      column = column.substr(0, colon);
      if (column.ends_with('*')) {
        column.pop_back();
        fileKey.push_back(column);
      }
      const auto [place, added] = columns->positions.emplace(column, static_cast<int>(columns->list.size()));
      if (added) columns->list.push_back({column, kind});
      places.push_back(place->second);
    }
    if (fileKey.empty()) fileKey.push_back(columns->list[places.front()].name);
    if (key.empty()) key = fileKey;
    if (key != fileKey) report(source, "another key than in the table's other files");
    for (std::size_t line = 1; line < cells.size(); ++line) {
      if (cells[line].size() > places.size()) {
        report(source, "line " + std::to_string(line + 1) + " has more cells than columns");
      }
      std::vector<std::string> row(columns->list.size());
      for (std::size_t i = 0; i < std::min(cells[line].size(), places.size()); ++i) row[places[i]] = cells[line][i];
      lines.emplace_back(source, std::move(row));
    }
  }

  std::set<std::vector<std::string>> seen;
  for (auto& [source, texts] : lines) {
    texts.resize(columns->list.size());
    std::vector<std::string> id;
    for (const std::string& column : key) id.push_back(texts[columns->positions.find(column)->second]);
    if (!seen.insert(id).second) {
      report(source, "the key " + fmt::format("{}", fmt::join(id, ", ")) + " is given twice");
      continue;
    }
    table.fileOrder_.push_back(MakeRef<ConfigRow>(columns, std::move(texts)));
  }
  table.columns_ = columns;
  table.m_rows = table.fileOrder_;
  if (!key.empty()) table.keyColumn_ = key.front();
  if (key.size() > 1) table.addSubIndex(key[0], key[1]);
  return table;
}

ConfigTable& ConfigStore::getTable(std::string_view name) {
  if (const auto found = tables_.find(name); found != tables_.end()) return *found->second;
  loadTable(name, "");
  return *tables_.find(name)->second;
}

void ConfigStore::loadTable(std::string_view name, std::string_view keyColumn) {
  const auto found = tables_.find(name);
  if (found != tables_.end() && (keyColumn.empty() || found->second->keyColumn_ == keyColumn)) return;
  auto table = std::make_unique<ConfigTable>(Load(std::string(name)));
  if (!keyColumn.empty()) table->keyColumn_ = keyColumn;
  for (const auto& row : table->fileOrder_) {
    table->byId_.emplace(row->intValue(table->keyColumn_), row);
    table->byKey_.emplace(row->strValue(table->keyColumn_), row);
  }
  if (table->fileOrder_.empty() && readFiles_) host::Console("no rows in " + std::string(name));
  tables_[std::string(name)] = std::move(table);
}

bool ConfigStore::hasTable(std::string_view name) { return getTable(name).columns().list.size() > 0; }

void ConfigStore::unloadTable(std::string_view name) {
  if (const auto found = tables_.find(name); found != tables_.end()) tables_.erase(found);
}

void ConfigStore::addFieldIndex(std::string_view table, std::string_view column) { getTable(table).rowsInt(column, 0); }

void ConfigStore::addSubIdIndex(std::string_view table, std::string_view sub) {
  ConfigTable& indexed = getTable(table);
  indexed.addSubIndex(std::string(indexed.keyColumn_), sub);
}

void ConfigStore::addSubIdIndex(std::string_view table, std::string_view first, std::string_view second) {
  getTable(table).addSubIndex(first, second);
}

void ConfigStore::Define(std::string_view name, std::string_view csv) {
  defined_[std::string(name)].emplace_back(csv);
  unloadTable(name);
}

void ConfigStore::Reset(bool readFiles) {
  tables_.clear();
  defined_.clear();
  problems.clear();
  readFiles_ = readFiles;
}

namespace host {

std::vector<std::vector<std::string>> ParseCsv(std::string_view text) {
  std::vector<std::vector<std::string>> lines;
  std::vector<std::string> line;
  std::string cell;
  bool quoted = false, any = false;
  const auto endCell = [&] { line.push_back(std::exchange(cell, {})); };
  const auto endLine = [&] {
    if (any) {
      endCell();
      lines.push_back(std::exchange(line, {}));
    }
    any = false;
  };
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (quoted) {
      if (c != '"') {
        cell += c;
      } else if (i + 1 < text.size() && text[i + 1] == '"') {
        cell += text[++i];
      } else {
        quoted = false;
      }
    } else if (c == '\n') {
      endLine();
    } else if (c != '\r') {
      any = true;
      if (c == '"') {
        quoted = true;
      } else if (c == ',') {
        endCell();
      } else {
        cell += c;
      }
    }
  }
  endLine();
  if (quoted) throw std::runtime_error("a quoted cell doesn't end");
  return lines;
}

}  // namespace host
