// Damaged messages, and well-formed ones with unexpected numbers and texts.
#include <algorithm>
#include <array>
#include <cstdint>
#include <functional>
#include <protozero/pbf_reader.hpp>
#include <protozero/pbf_writer.hpp>

#include "host/net/describe_record.h"
#include "host/net/messages.h"

namespace host {

namespace {

using protozero::pbf_wire_type;

// Only our own messages have such field numbers, apart from 1 and 2 in a map's entry, so a text is never taken for a
// message by chance.
constexpr std::uint32_t kFirstField = 20'000;

// Accepts only bytes that parse to the end with allowed field numbers. Empty bytes are refused, so
// Rewrite hands an empty text to the text function instead of taking it for an empty message.
bool IsMessage(std::string_view bytes) {
  if (bytes.empty()) return false;
  try {
    for (protozero::pbf_reader reader(bytes.data(), bytes.size()); reader.next(); reader.skip()) {
      if (reader.tag() < kFirstField && reader.tag() > 2) return false;
    }
    return true;
  } catch (const protozero::exception&) {
    return false;
  }
}

// Copies a message. The functions may replace each number and each text in it.
using Change = std::function<WireNumber(std::uint32_t field, WireNumber number)>;
using TextChange = std::function<std::string(std::uint32_t field, std::string_view text)>;
std::string Rewrite(std::string_view bytes, const Change& change, const TextChange& changeText) {
  std::string copy;
  protozero::pbf_writer writer(copy);
  for (protozero::pbf_reader reader(bytes.data(), bytes.size()); reader.next();) {
    const auto tag = reader.tag();
    switch (reader.wire_type()) {
      case pbf_wire_type::varint: {
        const WireNumber number = change(tag, reader.get_int64());
        const auto* whole = std::get_if<std::int64_t>(&number);
        // A double put in place of a whole number loses its fraction: 2.7 is written as 2. It has
        // to lie within the range of 64 bits, or the cast is undefined.
        writer.add_int64(tag, whole ? *whole : static_cast<std::int64_t>(std::get<double>(number)));
        break;
      }
      case pbf_wire_type::fixed64: {
        const WireNumber number = change(tag, reader.get_double());
        const auto* whole = std::get_if<std::int64_t>(&number);
        writer.add_double(tag, whole ? static_cast<double>(*whole) : std::get<double>(number));
        break;
      }
      case pbf_wire_type::length_delimited: {
        const auto view = reader.get_view();
        const std::string_view inner(view.data(), view.size());
        // A nested message is rewritten by recursion and written with its new length, so a
        // replacement may be longer or shorter than what it replaces.
        writer.add_bytes(tag, IsMessage(inner) ? Rewrite(inner, change, changeText) : changeText(tag, inner));
        break;
      }
      default: reader.skip();
    }
  }
  return copy;
}

// Whether a field identifies something, like "heroId", "rallyIds" and "gid", but unlike "equipIdx" or "maxIdleTime".
bool IsIdentity(std::string_view name) {
  static constexpr std::string_view kOthers[] = {
      "attackedBy", "attackingBy", "delete", "helped", "lastUnTop", "marchDeleted",
      "read",       "removed",     "to",     "untop",  "winner"};
  if (std::ranges::find(kOthers, name) != std::end(kOthers)) return true;
  for (std::size_t at = name.find("Id"); at != name.npos; at = name.find("Id", at + 1)) {
    const std::string_view rest = name.substr(at + 2);
    // Goes on after an "Id" that only begins "Idx" or "Idle", since a real one may follow:
    // "maxIdleHeroId" is refused at the first and accepted at the second.
    if (!rest.starts_with("x") && !rest.starts_with("le")) return true;
  }
  return name.ends_with("id") || name.ends_with("ID");
}

}  // namespace

// Makes one to four random edits, but stops once nothing is left. The same state of the generator
// gives the same damage, so a result can be repeated.
std::string Damage(std::string bytes, std::mt19937& random) {
  const auto below = [&](std::size_t limit) { return limit == 0 ? 0 : random() % limit; };
  for (std::size_t edits = 1 + below(4); edits > 0 && !bytes.empty(); --edits) {
    const std::size_t from = below(bytes.size());
    // At least one byte and never past the end: from place 7 of 10 bytes, 1 to 3.
    const std::size_t length = 1 + below(bytes.size() - from);
    switch (below(8)) {
      case 0: bytes.resize(from); break;
      case 1: bytes.insert(below(bytes.size()), bytes.substr(from, length)); break;
      case 2: bytes.erase(from, length); break;
      case 3: bytes[from] = static_cast<char>(random()); break;
      default: bytes[from] = static_cast<char>(bytes[from] ^ 1 << below(8)); break;
    }
  }
  return bytes;
}

// Replaces a single number. The first pass counts them, the second visits them in the same order
// and counts down: with 3 numbers and left at 1, the first sees 1, the second sees 0 and is
// replaced, the third sees -1.
std::string AlterNumbers(const std::string& bytes, std::mt19937& random) {
  if (!IsMessage(bytes)) return bytes;
  int count = 0;
  ChangeNumbers(bytes, [&count](std::uint32_t, WireNumber held) { return ++count, held; });
  if (count == 0) return bytes;
  // The largest stays below 2 to the power of 63, about 9.22e18, so that Rewrite can cast each of
  // them to 64 bits.
  constexpr std::array kNumbers = {0.0, -1.0, 1e6, 1e9, -1e9, 2147483647.0, -2147483648.0, 1e12, 9e15, -9e15, 9.2e18};
  int left = static_cast<int>(random() % static_cast<unsigned>(count));
  const double number = kNumbers[random() % kNumbers.size()];
  return ChangeNumbers(bytes, [&](std::uint32_t, WireNumber held) { return left-- == 0 ? number : held; });
}

std::string ChangeTexts(const std::string& bytes, const TextChange& change) {
  const auto keep = [](std::uint32_t, WireNumber number) { return number; };
  return IsMessage(bytes) ? Rewrite(bytes, keep, change) : bytes;
}

std::string ChangeNumbers(const std::string& bytes, const Change& change) {
  const auto keep = [](std::uint32_t, std::string_view text) { return std::string(text); };
  return IsMessage(bytes) ? Rewrite(bytes, change, keep) : bytes;
}

// Finds the width of each field number by trying: a new record is filled with a large number, and
// the coder's answer tells whether it fits. The width is 0 for identities, for what isn't a number
// and for what takes neither probe.
std::map<std::uint32_t, int> GetNumberWidths() {
  std::map<std::uint32_t, int> widths;
  for (const RecordTable* table : GetTables()) {
    for (const FieldTable& field : table->fields) {
      const auto fits = [&](const char* number) {
        const auto record = table->make();
        return field.coder->fill(std::string(number), static_cast<char*>(record.get()) + field.offset);
      };
      // A coder that accepts "true" is not counted as one for numbers.
      const bool isNumber = field.coder->wire != kBytes && !IsIdentity(field.name) && !fits("true");
      const int width = !isNumber ? 0 : fits("9000000000000000000") ? 64 : fits("2147483647") ? 32 : 0;
      // A field number may occur in several tables, and the narrowest wins: 64 and 32 give 32, and
      // a single 0 gives 0.
      const auto [known, isNew] = widths.try_emplace(field.number, width);
      if (!isNew) known->second = std::min(known->second, width);
    }
  }
  return widths;
}

}  // namespace host
