// Records and their bytes.
//
// A record is a plain struct in its feature's header. Its description (host/net/describe_record.h) stands in the
// feature's .cpp, and from it come the coding in the protobuf wire format, the merge of partial updates, the filling
// from named texts and numbers, and readable dumps.
//
// Members may be bool, integers, double, std::string, enumerations, other described records, Ref<record>,
// std::optional, std::vector, and std::map or std::unordered_map with integer or text keys. Lists and maps may be
// empty or absent; std::optional tells absent from zero, false and empty. In a record with a member of the type
// UnknownFields, unknown fields are kept there and encoded again.
//
// A number may come as an integer, a double or a float, whichever its member is; the numbers of a list come as integers
// or doubles, as its member has them. What doesn't fit never costs the message: a number is bounded to what its member
// holds, any but 0 is true, and a value of another wire type is passed over like an unknown field.
//
// Of several members that exclude each other only one travels, and a text names it. The name itself never travels: the
// codec tells it by the member that came. The record lists the text, then the members:
//
//   static constexpr const char* kChoice[] = {"content", "text", "equip", "mapUnit"};
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <variant>
#include <vector>

namespace host {

class RecordTable;  // what the codec knows of a record type

// Defined by DESCRIBE_RECORD in the .cpp of the record's feature; a missing description is a link error.
template <class T> const RecordTable& TableOf();

// The number of a field on the wire. Partial records of one message agree on it, since it follows from the name
// alone; a server's real numbers would go in here.
std::uint32_t FieldNumber(std::string_view message, std::string_view field);

// Enumerations travel as numbers. Where the game reads one as a text, these are its words from 0 on, "" among them; a
// server's own order would go in here. Empty for all other fields.
std::vector<std::string> FieldWords(std::string_view message, std::string_view field);
// All fields whose number or words are known: message or record, and field.
std::vector<std::pair<std::string_view, std::string_view>> KnownFields();

// The table of a type that is known only at run time; null without a description.
const RecordTable* FindTable(const std::type_info& type);

}  // namespace host

// Fields of a message that its record doesn't name, as they came. They survive decode, edit, encode.
struct UnknownFields {
  std::string bytes;
  friend bool operator==(const UnknownFields&, const UnknownFields&) = default;
};

// A named value from config text or a command line.
struct NamedValue {
  std::string name;
  std::variant<std::string, double> value;
};

namespace MessageCodec {

std::string Encode(const host::RecordTable& table, const void* record);
// Checks all bytes first, then decodes onto the held record: absent fields keep their values, a list or map that
// comes replaces the held one, a record inside is merged likewise. False leaves the record untouched.
bool Merge(const host::RecordTable& table, std::string_view bytes, void* record);
// The same onto a fresh record, which is worthless after a false.
bool Read(const host::RecordTable& table, std::string_view bytes, void* record);
std::string Dump(const host::RecordTable& table, const void* record);
// Fills the fields that are named; a text is read as the field's type. Returns the names that fit no field.
std::vector<std::string> Fill(const host::RecordTable& table, const std::vector<NamedValue>& values, void* record);

template <class T> std::string Encode(const T& record) { return Encode(host::TableOf<T>(), &record); }

template <class T> bool Merge(std::string_view bytes, T& record) { return Merge(host::TableOf<T>(), bytes, &record); }

// Bad bytes give nothing, never half a record.
template <class T> std::optional<T> Decode(std::string_view bytes) {
  std::optional<T> record(std::in_place);
  if (!Read(host::TableOf<T>(), bytes, &*record)) record.reset();
  return record;
}

// One readable line: {itemId: 1001, count: 3}. Absent and empty fields are left out.
template <class T> std::string Dump(const T& record) { return Dump(host::TableOf<T>(), &record); }

template <class T> std::vector<std::string> Fill(const std::vector<NamedValue>& values, T& record) {
  return Fill(host::TableOf<T>(), values, &record);
}

}  // namespace MessageCodec
