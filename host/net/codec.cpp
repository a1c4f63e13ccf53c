/*
 * Turns records into protobuf bytes and back, writes them as readable text and fills them from
 * named values, all driven by tables that describe their fields. Tables are registered by type and
 * fetched through their getters; Finish checks a table and prepares the lookups on which reading
 * and writing depend. Read and Write go through the fields and leave each member to its coder,
 * with special paths for texts that travel as word numbers and for a group of which one member is
 * chosen. The MessageCodec functions supply the buffer and turn parse exceptions into false.
 */
#include "host/net/codec.h"

#include <fmt/format.h>

#include <bitset>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <iostream>
#include <typeindex>

#include "host/net/describe_record.h"
#include "host/net/messages.h"
#include "host/parse_double.h"

namespace host {

namespace {

using Tables = std::map<std::type_index, TableGetter>;

// Made on first use, because registrations may run before main, when a plain global in this file
// might not be constructed yet.
Tables& AllTables() {
  static Tables tables;
  return tables;
}

// The size of the bit set in Read. Finish refuses a longer record, so a field's index fits.
constexpr std::size_t kMostFields = 512;

}  // namespace

void RegisterTable(const std::type_info& type, TableGetter table) { AllTables()[type] = table; }

const RecordTable* FindTable(const std::type_info& type) {
  const auto found = AllTables().find(type);
  return found == AllTables().end() ? nullptr : &found->second();
}

// The map follows the order of type_index, which is unspecified, so the tables are sorted by name
// for a stable result.
std::vector<const RecordTable*> GetTables() {
  std::vector<const RecordTable*> tables;
  for (const auto& [type, table] : AllTables()) tables.push_back(&table());
  std::ranges::sort(tables, {}, &RecordTable::typeName);
  return tables;
}

std::map<std::string, std::string> GetRequestMessages() {
  std::map<std::string, std::string> messages;
  for (const RecordTable* table : GetTables()) {
    if (!table->message.empty() && table->typeName.ends_with("Request")) messages[table->typeName] = table->message;
  }
  return messages;
}

// The map is built at the first call and kept. When two requests share a message, the
// alphabetically first name is returned; an unknown message comes back as it is.
std::string GetRequestName(std::string_view message) {
  static const auto kMessages = GetRequestMessages();  // records are known before main
  for (const auto& [name, known] : kMessages) {
    if (known == message) return name;
  }
  return std::string(message);
}

// The fill level is taken first, because resizing may move the buffer and leave at_ and end_
// dangling. The room at least doubles: 64 bytes with 10 more asked for become 138.
void FieldWriter::Grow(std::size_t size) {
  const std::size_t used = Written().size();
  room_.resize(2 * room_.size() + size);
  at_ = room_.data() + used;
  end_ = room_.data() + room_.size();
}

// A tag holds the wire type in its lowest three bits and the field number above them: 26 is 11010
// in binary, thus number 3 and type 2. Afterwards the reader stands at the value, which must be
// read or skipped before the next call.
bool FieldReader::Next() {
  if (AtEnd()) return false;
  const auto tag = static_cast<std::uint32_t>(Varint());
  number = tag >> 3;
  type = static_cast<WireType>(tag & 7);
  if (number == 0) throw protozero::invalid_tag_exception();
  return true;
}

// Counts on a copy, so this reader stays at the current value. Only an unbroken run counts, the
// current field included: for the fields 5, 5, 7, 5 the result is 2.
std::size_t FieldReader::CountAlike(const FieldTag& tag) {
  FieldReader ahead = *this;
  std::size_t count = 1;
  for (ahead.Skip(); tag.Begins(ahead.Peek()); ahead.Skip()) {
    ahead.Pass(tag);
    ++count;
  }
  return count;
}

void FieldReader::Skip() {
  switch (type) {
    case kVarint: Varint(); break;
    case kFixed64: Take(8); break;
    case kBytes: Bytes(); break;
    case kFixed32: Take(4); break;
    default: throw protozero::unknown_pbf_wire_type_exception();
  }
}

// ---- The table of a record ----

void RecordTable::Finish(std::span<const char* const> choice) {
  // A mistake in a description ends the program. The code below relies on this never returning:
  // otherwise it would go on to use a choice that wasn't found.
  const auto refuse = [this](const std::string& why) {
    std::cerr << "the record " << typeName << " can't be coded: " << why << std::endl;
    std::abort();
  };
  const MemberCoder* const text = &coding::CoderOf<std::string>();
  for (std::size_t i = 0; i < fields.size(); ++i) {
    FieldTable& field = fields[i];
    auto words = FieldWords(message.empty() ? typeName : message, field.name);
    if (words.empty()) continue;
    if (field.coder != text) refuse("\"" + field.name + "\" has words, but isn't a text");
    field.role = FieldRole::WORD;
    // A word travels as its index, so the tag becomes that of a varint instead of a text.
    field.tag = FieldTag(field.number, kVarint);
    words_.emplace_back(static_cast<int>(i), std::move(words));
  }
  for (std::size_t i = 0; i < choice.size(); ++i) {
    const auto field = std::ranges::find(fields, choice[i], &FieldTable::name);
    // The first names the others, of which none can be a list.
    const bool fits = field != fields.end() && field->role == FieldRole::PLAIN &&
                      (i == 0 ? field->coder == text : field->coder->clear == nullptr);
    if (!fits) refuse("the choice names \"" + std::string(choice[i]) + "\"");
    field->role = i == 0 ? FieldRole::CHOICE : FieldRole::CHOSEN;
    if (i == 0) choice_ = static_cast<int>(field - fields.begin());
  }
  isSpecial_ = !words_.empty() || choice_ >= 0;
  // Pairs of number and index, sorted for the binary search in Find. Equal numbers end up side by
  // side, where adjacent_find sees them.
  for (std::size_t i = 0; i < fields.size(); ++i) byNumber_.emplace_back(fields[i].number, static_cast<int>(i));
  std::sort(byNumber_.begin(), byNumber_.end());
  const auto twice = std::adjacent_find(byNumber_.begin(), byNumber_.end(), [](const auto& a, const auto& b) {
    return a.first == b.first;
  });
  if (twice != byNumber_.end()) {
    refuse("\"" + fields[twice->second].name + "\" and \"" + fields[(twice + 1)->second].name + "\" have one number");
  }
  if (fields.size() > kMostFields) refuse("too many fields");
}

const FieldTable* RecordTable::Find(std::uint32_t number) const {
  const auto found = std::lower_bound(byNumber_.begin(), byNumber_.end(), std::pair(number, 0));
  return found != byNumber_.end() && found->first == number ? &fields[found->second] : nullptr;
}

bool RecordTable::IsEmpty(const void* record) const {
  const char* base = static_cast<const char*>(record);
  if (unknownOffset >= 0 && !reinterpret_cast<const UnknownFields*>(base + unknownOffset)->bytes.empty()) return false;
  return std::all_of(fields.begin(), fields.end(), [base](const FieldTable& field) { return field.IsAbsent(base); });
}

namespace {

// Removes the newly received fields from the held ones.
void DropFields(std::string& held, std::string_view came) {
  std::vector<std::uint32_t> numbers;
  for (FieldReader reader(came); reader.Next(); reader.Skip()) numbers.push_back(reader.number);
  std::string kept;
  FieldReader reader(held);
  const char* start = held.data();
  while (reader.Next()) {
    const bool replaced = std::find(numbers.begin(), numbers.end(), reader.number) != numbers.end();
    reader.Skip();
    const char* end = reader.Place();
    // Copies the field with its tag, unchanged: with the fields 1, 2 and 3 held and 2 newly come,
    // 1 and 3 stay.
    if (!replaced) kept.append(start, end);
    start = end;
  }
  held = std::move(kept);
}

}  // namespace

// ---- Texts that travel otherwise ----

namespace {

std::string& TextOf(char* record, const FieldTable& field) {
  return *reinterpret_cast<std::string*>(record + field.offset);
}
const std::string& TextOf(const char* record, const FieldTable& field) {
  return *reinterpret_cast<const std::string*>(record + field.offset);
}

}  // namespace

// Finds the words by the field's index, which is computed from its address. So the field must be
// the table's own element, not a copy, and must have words, because the result is dereferenced
// unchecked.
const std::vector<std::string>& RecordTable::WordsOf(const FieldTable& field) const {
  return std::ranges::find(words_, &field - fields.data(), &std::pair<int, std::vector<std::string>>::first)->second;
}

// With two words, the number 1 becomes the second word and 5 becomes the text "5", which WriteWord
// turns back into the number 5. So a word that isn't known here survives a round trip.
void RecordTable::ReadWord(FieldReader& reader, const FieldTable& field, std::string& text) const {
  if (reader.type == kBytes) {
    text = std::string(reader.Bytes());
    return;
  }
  const auto& words = WordsOf(field);
  const std::uint64_t number = reader.Varint();
  text = number < words.size() ? words[number] : std::to_string(static_cast<std::int64_t>(number));
}

// Tries the word's index, then a text that is wholly a number, and last sends the text itself. An
// index of 0 isn't written; CompleteTexts puts the first word back after reading.
void RecordTable::WriteWord(FieldWriter& writer, const FieldTable& field, const std::string& text) const {
  if (text.empty()) return;
  const auto& words = WordsOf(field);
  const auto word = std::ranges::find(words, text);
  std::int64_t number = word - words.begin();
  if (word == words.end()) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) {
      return writer.Bytes(FieldTag(field.number, kBytes), text);
    }
  }
  if (number != 0) writer.Varint(field.tag, static_cast<std::uint64_t>(number));
}

// Once all has been read.
void RecordTable::CompleteTexts(char* record, const FieldTable* chosen) const {
  if (chosen) TextOf(record, fields[choice_]) = chosen->name;
  for (const auto& [place, words] : words_) {
    std::string& text = TextOf(record, fields[place]);
    if (text.empty()) text = words.front();  // a 0 isn't sent
  }
}

// ---- Reading and writing ----

bool RecordTable::Read(std::string_view bytes, void* record, int depth) const {
  // The input decides how deeply records nest, so without a limit it could exhaust the stack.
  if (depth > kDeepestNesting) return false;
  char* const base = static_cast<char*>(record);
  std::bitset<kMostFields> seen;
  std::string unknown;
  FieldReader reader(bytes);
  const FieldTable* last = fields.data();
  const FieldTable* const end = last + fields.size();
  const FieldTable* chosen = nullptr;
  for (const char* start = reader.Place(); !reader.AtEnd(); start = reader.Place()) {
    // Fields mostly arrive in order, but some are left out.
    const std::uint64_t next = reader.Peek();
    // Searching on from the last match takes fields that arrive in table order in one pass, and a
    // repeated field matches at once. A field before that place is looked up by its number
    // instead.
    const FieldTable* field = last;
    while (field != end && !field->tag.Begins(next)) ++field;
    if (field != end) {
      reader.Pass(field->tag);
    } else {
      reader.Next();
      field = Find(reader.number);
      // A known number with a wire type that the field can't take is treated as unknown instead of
      // being misread.
      if (field && !field->Takes(reader.type)) field = nullptr;
    }
    if (!field) {
      reader.Skip();
      if (unknownOffset >= 0) unknown.append(start, reader.Place());
      continue;
    }
    last = field;
    if (field->role != FieldRole::PLAIN) {
      if (field->role == FieldRole::WORD) {
        ReadWord(reader, *field, TextOf(base, *field));
        continue;
      }
      if (field->role == FieldRole::CHOICE) {  // told by the member that comes, never by itself
        reader.Skip();
        continue;
      }
      // If several members come, the last one names the choice.
      if (field->role == FieldRole::CHOSEN) chosen = field;
    }
    char* const member = base + field->offset;
    // A list is cleared at its first occurrence only, so the received list replaces the held one
    // and its later elements are added. Lists that don't occur in the bytes keep their elements.
    if (field->coder->clear && !seen[field - fields.data()]) {
      seen.set(field - fields.data());
      field->coder->clear(member, reader.CountAlike(field->tag));
    }
    // Fields read before a failure stay in the record, which is why Merge tries the bytes
    // elsewhere first.
    if (!field->coder->read(reader, member, depth)) return false;
  }
  if (isSpecial_) CompleteTexts(base, chosen);
  if (!unknown.empty()) {
    std::string& held = reinterpret_cast<UnknownFields*>(base + unknownOffset)->bytes;
    // Without this, repeated merges would pile up the same unknown fields.
    if (!held.empty()) DropFields(held, unknown);
    held += unknown;
  }
  return true;
}

namespace {

bool writesZeros = false;

// Whether a field is a number that can't be absent. Seldom asked, and kept out of Write, which it would slow down.
[[gnu::noinline]] bool IsPlainNumber(const RecordTable& table, const FieldTable& field) {
  if (field.coder->wire == kBytes) return false;
  static std::map<const FieldTable*, bool> known;
  const auto [found, isNew] = known.try_emplace(&field);
  if (isNew) {
    const auto record = table.make();
    char* const member = static_cast<char*>(record.get()) + field.offset;
    // A trial on a new record: the field must accept 0 and then count as absent. A field for which
    // 0 is a present value doesn't qualify.
    found->second = field.coder->fill(0.0, member) && field.coder->isAbsent(member);
  }
  return found->second;
}

}  // namespace

void WriteZeros(bool isOn) { writesZeros = isOn; }

void RecordTable::WriteSpecial(FieldWriter& writer, const char* record) const {
  const FieldTable* named = nullptr;
  if (choice_ >= 0) {
    const std::string& name = TextOf(record, fields[choice_]);
    const auto found = std::ranges::find(fields, name, &FieldTable::name);
    if (found != fields.end() && found->role == FieldRole::CHOSEN) named = &*found;
  }
  for (const FieldTable& field : fields) {
    bool evenZero = field.hasDefault || (writesZeros && IsPlainNumber(*this, field));
    switch (field.role) {
      case FieldRole::PLAIN: break;
      case FieldRole::WORD: WriteWord(writer, field, TextOf(record, field)); continue;
      case FieldRole::CHOICE: continue;
      case FieldRole::CHOSEN:
        if (named && named != &field) continue;
        // The named member is written even when it is 0, or the receiver couldn't tell which one
        // was chosen. When the text names no member, none is forced.
        evenZero = named != nullptr;
    }
    field.coder->write(writer, field.tag, record + field.offset, evenZero);
  }
}

void RecordTable::Write(FieldWriter& writer, const void* record) const {
  const char* const base = static_cast<const char*>(record);
  if (isSpecial_) {
    WriteSpecial(writer, base);
  } else {
    for (const FieldTable& field : fields) {
      const bool evenZero = field.hasDefault || (writesZeros && IsPlainNumber(*this, field));
      field.coder->write(writer, field.tag, base + field.offset, evenZero);
    }
  }
  if (unknownOffset >= 0) writer.Raw(reinterpret_cast<const UnknownFields*>(base + unknownOffset)->bytes);
}

void RecordTable::Dump(std::string& text, const void* record) const {
  const char* const base = static_cast<const char*>(record);
  text += '{';
  bool first = true;
  for (const FieldTable& field : fields) {
    if (field.IsAbsent(base)) continue;
    if (!std::exchange(first, false)) text += ", ";
    text += field.name + ": ";
    field.coder->dump(text, base + field.offset);
  }
  text += '}';
}

// ---- Numbers and texts ----

namespace coding {

// The sum of two bounded values still fits a 32-bit integer, as 2,000,000,000 is below
// 2,147,483,647.
void Bound(int& value) {
  constexpr int kMost = 1'000'000'000;
  value = std::clamp(value, -kMost, kMost);
}
// NaN needs a case of its own, since clamp would let it through. Up to 1e15 a double holds each
// whole number exactly.
void Bound(double& value) {
  constexpr double kMost = 1e15;
  value = std::isnan(value) ? 0 : std::clamp(value, -kMost, kMost);
}

// 9e18 is below 2 to the power of 63, about 9.22e18, so the cast can't overflow.
std::int64_t ReadWholeDouble(FieldReader& reader) {
  constexpr double kMost = 9e18;
  const double number = ReadDouble(reader);
  return std::isnan(number) ? 0 : static_cast<std::int64_t>(std::clamp(number, -kMost, kMost));
}

double ReadDouble(FieldReader& reader) {
  switch (reader.type) {
    case kFixed64: return reader.Fixed<double>();
    case kFixed32: return reader.Fixed<float>();
    // Read as signed, so that -1 doesn't turn into about 1.8e19.
    default: return static_cast<double>(static_cast<std::int64_t>(reader.Varint()));
  }
}

// Fourteen digits hide rounding noise: the sum of 0.1 and 0.2 gives 0.3, and 3.0 gives 3.
std::string DumpNumber(double value) { return fmt::format("{:.14g}", value); }

// Bytes from 0x80 on, as in UTF-8, are kept as they are. The cast to unsigned char sees to that,
// since a signed char would make them negative and thus smaller than 0x20.
std::string DumpText(std::string_view text) {
  std::string quoted = "\"";
  for (const char c : text) {
    if (c == '"' || c == '\\') quoted += '\\';
    if (c == '\n') {
      quoted += "\\n";
    } else if (static_cast<unsigned char>(c) < 0x20 || c == 0x7f) {
      quoted += fmt::format("\\x{:02x}", static_cast<unsigned char>(c));
    } else {
      quoted += c;
    }
  }
  return quoted + '"';
}

bool FillDouble(const FillValue& value, double& number) {
  if (const double* given = std::get_if<double>(&value)) {
    number = *given;
    return true;
  }
  const std::string& text = std::get<std::string>(value);
  const auto [end, error] = ParseDouble(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}

// A text is first parsed as an integer, because a double would round 9007199254740993 to
// 9007199254740992. The second way takes what is whole as a double, but refuses fractions,
// infinity and NaN. The number counts only when the result is true: "1.5" is refused, yet leaves a
// 1 behind.
bool FillInteger(const FillValue& value, std::int64_t& number) {
  if (const auto* text = std::get_if<std::string>(&value)) {
    const auto [end, error] = std::from_chars(text->data(), text->data() + text->size(), number);
    if (error == std::errc() && end == text->data() + text->size()) return true;
  }
  double given;
  if (!FillDouble(value, given) || std::abs(given) >= 9e18 || given != std::trunc(given)) return false;
  number = static_cast<std::int64_t>(given);
  return true;
}

std::string FillText(const FillValue& value) {
  const auto* text = std::get_if<std::string>(&value);
  return text ? *text : DumpNumber(std::get<double>(value));
}

std::vector<std::string> FillList(const FillValue& value) {
  std::vector<std::string> parts;
  const std::string text = FillText(value);
  // Going on while start equals the size keeps the empty part after a last comma: "1," gives "1"
  // and an empty part. An empty text gives no parts at all.
  for (std::size_t start = 0; start <= text.size() && !text.empty();) {
    const std::size_t end = std::min(text.find(',', start), text.size());
    parts.push_back(text.substr(start, end - start));
    start = end + 1;
  }
  return parts;
}

}  // namespace coding

}  // namespace host

namespace MessageCodec {

std::string Encode(const host::RecordTable& table, const void* record) {
  std::string bytes(64, '\0');  // enough for most requests
  host::FieldWriter writer(bytes);
  table.Write(writer, record);
  bytes.resize(writer.Written().size());
  return bytes;
}

// False for malformed bytes and for those nested too deeply. The record may then be partly filled,
// so use Merge for one that already holds data.
bool Read(const host::RecordTable& table, std::string_view bytes, void* record) {
  try {
    return table.Read(bytes, record, 0);
  } catch (const protozero::exception&) {
    return false;
  }
}

bool Merge(const host::RecordTable& table, std::string_view bytes, void* record) {
  // Tried on a separate record first, so that the held one is never left half done.
  return Read(table, bytes, table.make().get()) && Read(table, bytes, record);
}

std::string Dump(const host::RecordTable& table, const void* record) {
  std::string text;
  table.Dump(text, record);
  return text;
}

// Applies what fits and returns the other names in their order, whether the name is unknown or its
// value was refused. FillRecord tells the two apart for its message.
std::vector<std::string> Fill(const host::RecordTable& table, const std::vector<NamedValue>& values, void* record) {
  std::vector<std::string> unfit;
  for (const auto& [name, value] : values) {
    const auto field = std::find_if(
        table.fields.begin(), table.fields.end(), [&name = name](const host::FieldTable& f) { return f.name == name; });
    const bool filled =
        field != table.fields.end() && field->coder->fill(value, static_cast<char*>(record) + field->offset);
    if (!filled) unfit.push_back(name);
  }
  return unfit;
}

}  // namespace MessageCodec
