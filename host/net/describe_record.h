// Describes records to the codec. For .cpp files only: it is heavy, and headers stay light.
//
//   DESCRIBE_RECORD(OptMailRequest, (), (mailType, optType, mailId))
//
// It stands at global scope, after the definition. The brackets hold the record's bases, whose members belong to the
// same message, and its own members (up to 52; a larger record is made of bases). A member that would be a keyword of
// C++ carries a trailing underscore, which the wire name drops. Members that can't travel (functions, nodes) are left
// out of the list.
#pragma once

#include <algorithm>
#include <boost/describe.hpp>
#include <concepts>
#include <cstring>
#include <limits>
#include <map>
#include <memory>
#include <protozero/varint.hpp>
#include <span>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>

#include "host/net/codec.h"
#include "host/ref.h"

namespace host {

constexpr int kDeepestNesting = 64;

using FillValue = std::variant<std::string, double>;

enum WireType { kVarint = 0, kFixed64 = 1, kBytes = 2, kFixed32 = 5 };

// The number and wire type of a field as they stand before its value. They take up to five bytes; eight are copied and
// compared at once, which is faster.
struct FieldTag {
  FieldTag(std::uint32_t number, WireType type)
      : type(type), size(protozero::write_varint(reinterpret_cast<char*>(&bytes), std::uint64_t{number} << 3 | type)) {}
  bool Begins(std::uint64_t next) const { return (next ^ bytes) << (64 - 8 * size) == 0; }
  WireType type;
  std::uint64_t bytes = 0;
  int size;
};

// Reads fields one after another. Bytes that can't be a field throw.
class FieldReader {
 public:
  explicit FieldReader(std::string_view bytes) : at_(bytes.data()), end_(at_ + bytes.size()) {}
  const char* Place() const { return at_; }
  bool AtEnd() const { return at_ == end_; }

  // The number and type of the field whose value comes next.
  std::uint32_t number = 0;
  WireType type = kVarint;
  bool Next();
  // The next eight bytes, with zeros behind the end: to look for a known tag, which is then passed.
  std::uint64_t Peek() const {
    std::uint64_t next = 0;
    if (end_ - at_ >= 8) {
      std::memcpy(&next, at_, 8);
    } else {
      std::memcpy(&next, at_, end_ - at_);
    }
    return next;
  }
  void Pass(const FieldTag& tag) {
    at_ += tag.size;
    type = tag.type;
  }
  // How many fields with this tag lie together, from the one on whose value comes next.
  std::size_t CountAlike(const FieldTag& tag);

  std::uint64_t Varint() { return protozero::decode_varint(&at_, end_); }
  template <class Number> Number Fixed() {
    Number value;
    std::memcpy(&value, Take(sizeof(value)), sizeof(value));
    return value;
  }
  std::string_view Bytes() {
    const std::uint64_t size = Varint();
    return {Take(size), size};
  }
  void Skip();

 private:
  const char* Take(std::uint64_t size) {
    if (size > static_cast<std::uint64_t>(end_ - at_)) throw protozero::end_of_buffer_exception();
    return std::exchange(at_, at_ + size);
  }

  const char *at_, *end_;
};

// Writes fields into a buffer, which grows as needed.
class FieldWriter {
 public:
  explicit FieldWriter(std::string& room) : room_(room), at_(room.data()), end_(room.data() + room.size()) {}
  std::string_view Written() const { return {room_.data(), static_cast<std::size_t>(at_ - room_.data())}; }

  void Varint(const FieldTag& tag, std::uint64_t value) {
    Start(tag, protozero::max_varint_length);
    Put(value);
  }
  void Double(const FieldTag& tag, double value) {
    Start(tag, sizeof(value));
    at_ = std::copy_n(reinterpret_cast<const char*>(&value), sizeof(value), at_);
  }
  void Bytes(const FieldTag& tag, std::string_view value) {
    Start(tag, protozero::max_varint_length + value.size());
    Put(value.size());
    at_ = std::copy(value.begin(), value.end(), at_);
  }
  // What the function writes becomes the value of the field.
  template <class Function> void Inside(const FieldTag& tag, Function function) {
    Start(tag, 1);
    ++at_;  // most lengths take one byte
    const std::size_t start = Written().size();
    function(*this);
    const std::size_t size = Written().size() - start;
    char length[protozero::max_varint_length];
    const int more = protozero::write_varint(length, size) - 1;
    if (more > 0) {
      Reserve(more);
      std::copy_backward(room_.data() + start, at_, at_ + more);
      at_ += more;
    }
    std::copy_n(length, more + 1, room_.data() + start - 1);
  }
  void Packed(double value) { Raw({reinterpret_cast<const char*>(&value), sizeof(value)}); }
  void Packed(std::uint64_t value) {
    Reserve(protozero::max_varint_length);
    Put(value);
  }
  void Raw(std::string_view fields) {
    Reserve(fields.size());
    at_ = std::copy(fields.begin(), fields.end(), at_);
  }

 private:
  void Start(const FieldTag& tag, std::size_t size) {
    Reserve(sizeof(tag.bytes) + size);
    std::memcpy(at_, &tag.bytes, sizeof(tag.bytes));
    at_ += tag.size;
  }
  void Put(std::uint64_t value) { at_ += protozero::write_varint(at_, value); }
  void Reserve(std::size_t size) {
    if (static_cast<std::size_t>(end_ - at_) < size) Grow(size);
  }
  void Grow(std::size_t size);

  std::string& room_;
  char *at_, *end_;
};

using TableGetter = const RecordTable& (*)();

// What the codec does with a member, by the member's type.
struct MemberCoder {
  bool (*read)(FieldReader& reader, void* member, int depth);                                  // one occurrence
  void (*write)(FieldWriter& writer, const FieldTag& tag, const void* member, bool evenZero);  // unless absent
  bool (*isAbsent)(const void* member);
  void (*dump)(std::string& text, const void* member);
  bool (*fill)(const FillValue& value, void* member);
  WireType wire;
  unsigned taken;  // the wire types that `read` takes, a bit each
  // Before the first of so many occurrences; null for what is merged or replaced in place.
  void (*clear)(void* member, std::size_t count);
  TableGetter inner;  // of the records in it; null where there are none
};

enum class FieldRole : std::uint8_t {
  PLAIN,
  WORD,    // a text that travels as a number
  CHOICE,  // names the one member of the choice that travels
  CHOSEN,  // one of those members
};

struct FieldTable {
  std::string name;
  std::uint32_t number;
  std::size_t offset;
  bool hasDefault;  // other than zero, so that a zero has to be written
  FieldRole role;
  const MemberCoder* coder;
  FieldTag tag;

  bool Takes(WireType type) const { return coder->taken >> type & 1 || (role == FieldRole::WORD && type == kVarint); }
  bool IsAbsent(const char* record) const { return !hasDefault && coder->isAbsent(record + offset); }
};

class RecordTable {
 public:
  std::string message, typeName;
  std::vector<FieldTable> fields;
  std::ptrdiff_t unknownOffset = -1;  // of a member of the type UnknownFields
  void* (*construct)() = nullptr;
  void (*destroy)(void* record) = nullptr;

  // Once all fields are there. Ends the program when two have one number, or when a name of the choice isn't a field's.
  void Finish(std::span<const char* const> choice);
  bool IsEmpty(const void* record) const;
  std::shared_ptr<void> make() const { return {construct(), destroy}; }

  // Decodes onto the record; false leaves it half done.
  bool Read(std::string_view bytes, void* record, int depth) const;
  void Write(FieldWriter& writer, const void* record) const;
  void Dump(std::string& text, const void* record) const;

 private:
  const FieldTable* Find(std::uint32_t number) const;
  const std::vector<std::string>& WordsOf(const FieldTable& field) const;
  void ReadWord(FieldReader& reader, const FieldTable& field, std::string& text) const;
  void WriteWord(FieldWriter& writer, const FieldTable& field, const std::string& text) const;
  void WriteSpecial(FieldWriter& writer, const char* record) const;
  void CompleteTexts(char* record, const FieldTable* chosen) const;

  std::vector<std::pair<std::uint32_t, int>> byNumber_;
  std::vector<std::pair<int, std::vector<std::string>>> words_;  // of the fields that are WORD
  int choice_ = -1;                                              // the field that is CHOICE
  bool isSpecial_ = false;                                       // some aren't PLAIN
};

// ---- Coders ----

namespace coding {

double ReadDouble(FieldReader& reader);  // also a float or an integer
std::int64_t ReadWholeDouble(FieldReader& reader);
// Another record for the same message may hold the field as a double.
inline std::int64_t ReadInteger(FieldReader& reader) {
  return reader.type == kVarint ? static_cast<std::int64_t>(reader.Varint()) : ReadWholeDouble(reader);
}

// A number from outside may be anything. Ints and doubles are bounded where they are read, so that two of them can be
// added up. 64-bit numbers stay whole, for many are IDs: their sums may wrap. Code that multiplies numbers, or loops up
// to them, checks them itself.
void Bound(int& value);
void Bound(double& value);
template <class T> void Bound(T&) {}

std::string DumpNumber(double value);
std::string DumpText(std::string_view text);
bool FillInteger(const FillValue& value, std::int64_t& number);
bool FillDouble(const FillValue& value, double& number);
std::string FillText(const FillValue& value);
std::vector<std::string> FillList(const FillValue& value);

template <class T> struct Coder;  // read, write, isAbsent, dump, fill

// A text with its own rules: it is assigned the received text, and `ToWire` gives the text to send.
template <class T>
concept OwnText = std::derived_from<T, std::string> && requires(const T& text) {
  { text.ToWire() } -> std::convertible_to<std::string>;
};

template <class T> constexpr bool kIsRecord = std::is_class_v<T> && !OwnText<T>;

template <class T>
  requires(std::is_arithmetic_v<T> || std::is_enum_v<T>)
struct Coder<T> {
  static constexpr bool kPacked = true;
  static constexpr WireType kWire = std::is_floating_point_v<T> ? kFixed64 : kVarint;

  // The nearest that the type holds; true for all but 0.
  static T Take(std::int64_t number) {
    if constexpr (std::is_enum_v<T>) {
      return static_cast<T>(Coder<std::underlying_type_t<T>>::Take(number));
    } else if constexpr (std::is_same_v<T, bool>) {
      return number != 0;
    } else if constexpr (sizeof(T) == sizeof(number)) {
      return static_cast<T>(number);
    } else {
      return static_cast<T>(
          std::clamp<std::int64_t>(number, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    }
  }
  static bool Read(FieldReader& reader, T& value, int) {
    if constexpr (std::is_floating_point_v<T>) {
      value = static_cast<T>(ReadDouble(reader));
    } else {
      value = Take(ReadInteger(reader));
    }
    Bound(value);
    return true;
  }
  static void Write(FieldWriter& writer, const FieldTag& tag, const T& value) {
    if constexpr (std::is_floating_point_v<T>) {
      writer.Double(tag, value);
    } else {
      writer.Varint(tag, static_cast<std::uint64_t>(static_cast<std::int64_t>(value)));
    }
  }
  static bool IsAbsent(const T& value) { return value == T(); }
  static void Dump(std::string& text, const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
      text += value ? "true" : "false";
    } else if constexpr (std::is_enum_v<T>) {
      text += std::to_string(static_cast<std::int64_t>(value));
    } else if constexpr (std::is_floating_point_v<T>) {
      text += DumpNumber(value);
    } else {
      text += std::to_string(value);
    }
  }
  static bool Fill(const FillValue& from, T& value) {
    if constexpr (std::is_floating_point_v<T>) {
      double number;
      if (!FillDouble(from, number)) return false;
      value = static_cast<T>(number);
      return true;
    } else {
      if constexpr (std::is_same_v<T, bool>) {
        const auto* text = std::get_if<std::string>(&from);
        if (text && (*text == "true" || *text == "false")) {
          value = *text == "true";
          return true;
        }
      }
      std::int64_t number;
      if (!FillInteger(from, number)) return false;
      const T taken = Take(number);
      if (static_cast<std::int64_t>(taken) != number) return false;
      value = taken;
      return true;
    }
  }
};

template <> struct Coder<std::string> {
  static constexpr WireType kWire = kBytes;
  static bool Read(FieldReader& reader, std::string& value, int) {
    value = std::string(reader.Bytes());
    return true;
  }
  static void Write(FieldWriter& writer, const FieldTag& tag, const std::string& value) { writer.Bytes(tag, value); }
  static bool IsAbsent(const std::string& value) { return value.empty(); }
  static void Dump(std::string& text, const std::string& value) { text += DumpText(value); }
  static bool Fill(const FillValue& from, std::string& value) {
    value = FillText(from);
    return true;
  }
};

template <OwnText T> struct Coder<T> {
  static constexpr WireType kWire = kBytes;
  static bool Read(FieldReader& reader, T& value, int) {
    value = T(std::string(reader.Bytes()));
    return true;
  }
  static void Write(FieldWriter& writer, const FieldTag& tag, const T& value) { writer.Bytes(tag, value.ToWire()); }
  static bool IsAbsent(const T& value) { return value.empty(); }
  static void Dump(std::string& text, const T& value) { text += DumpText(value.ToWire()); }
  static bool Fill(const FillValue& from, T& value) {
    value = T(FillText(from));
    return true;
  }
};

template <class T>
  requires(kIsRecord<T>)
struct Coder<T> {
  static constexpr WireType kWire = kBytes;
  static bool Read(FieldReader& reader, T& value, int depth) {
    return TableOf<T>().Read(reader.Bytes(), &value, depth + 1);
  }
  static void Write(FieldWriter& writer, const FieldTag& tag, const T& value) {
    writer.Inside(tag, [&value](FieldWriter& inner) { TableOf<T>().Write(inner, &value); });
  }
  static bool IsAbsent(const T& value) { return TableOf<T>().IsEmpty(&value); }
  static void Dump(std::string& text, const T& value) { TableOf<T>().Dump(text, &value); }
  static bool Fill(const FillValue&, T&) { return false; }
};

// Shared: merged in place, so that all holders see the change.
template <class T> struct Coder<Ref<T>> {
  static constexpr WireType kWire = kBytes;
  static Ref<T> Empty() { return MakeRef<T>(); }
  static bool Read(FieldReader& reader, Ref<T>& value, int depth) {
    if (!value) value = MakeRef<T>();
    return Coder<T>::Read(reader, *value, depth);
  }
  static void Write(FieldWriter& writer, const FieldTag& tag, const Ref<T>& value) {
    if (value) {
      Coder<T>::Write(writer, tag, *value);
    } else {
      Coder<T>::Write(writer, tag, T());  // an empty place in a list
    }
  }
  static bool IsAbsent(const Ref<T>& value) { return !value; }
  static void Dump(std::string& text, const Ref<T>& value) {
    if (value) {
      Coder<T>::Dump(text, *value);
    } else {
      text += "none";
    }
  }
  static bool Fill(const FillValue&, Ref<T>&) { return false; }
};

template <class T> struct Coder<std::optional<T>> {
  static constexpr WireType kWire = Coder<T>::kWire;
  static bool Read(FieldReader& reader, std::optional<T>& value, int depth) {
    if (!value) value.emplace();
    return Coder<T>::Read(reader, *value, depth);
  }
  static void Write(FieldWriter& writer, const FieldTag& tag, const std::optional<T>& value) {
    if (value) {
      Coder<T>::Write(writer, tag, *value);
    } else {
      Coder<T>::Write(writer, tag, T());  // a choice names what isn't there
    }
  }
  static bool IsAbsent(const std::optional<T>& value) { return !value; }
  static void Dump(std::string& text, const std::optional<T>& value) { Coder<T>::Dump(text, *value); }
  static bool Fill(const FillValue& from, std::optional<T>& value) {
    T filled{};
    if (!Coder<T>::Fill(from, filled)) return false;
    value = std::move(filled);
    return true;
  }
};

template <class T> struct Coder<std::vector<T>> {
  static constexpr WireType kWire = kBytes;  // numbers are packed
  static bool Read(FieldReader& reader, std::vector<T>& list, int depth) {
    if constexpr (requires { Coder<T>::kPacked; }) {
      if (reader.type == kBytes) return ReadPacked(reader, list);
    }
    if constexpr (std::is_same_v<T, bool>) {
      list.push_back(ReadInteger(reader) != 0);
      return true;
    } else {
      return Coder<T>::Read(reader, list.emplace_back(), depth);
    }
  }
  static bool ReadPacked(FieldReader& reader, std::vector<T>& list) {
    FieldReader numbers(reader.Bytes());
    while (!numbers.AtEnd()) {
      T value{};
      if constexpr (std::is_floating_point_v<T>) {
        value = static_cast<T>(numbers.Fixed<double>());
      } else {
        value = Coder<T>::Take(static_cast<std::int64_t>(numbers.Varint()));
      }
      Bound(value);
      list.push_back(value);
    }
    return true;
  }
  static void Write(FieldWriter& writer, const FieldTag& tag, const std::vector<T>& list) {
    if constexpr (requires { Coder<T>::kPacked; }) {
      using Number = std::conditional_t<std::is_floating_point_v<T>, double, std::int64_t>;
      using Packed = std::conditional_t<std::is_floating_point_v<T>, double, std::uint64_t>;
      writer.Inside(tag, [&list](FieldWriter& inner) {
        for (const auto& value : list) inner.Packed(static_cast<Packed>(static_cast<Number>(value)));
      });
    } else {
      for (const T& value : list) Coder<T>::Write(writer, tag, value);
    }
  }
  static bool IsAbsent(const std::vector<T>& list) { return list.empty(); }
  static void Dump(std::string& text, const std::vector<T>& list) {
    text += '[';
    bool first = true;
    for (const auto& value : list) {
      if (!std::exchange(first, false)) text += ", ";
      Coder<T>::Dump(text, value);
    }
    text += ']';
  }
  static bool Fill(const FillValue& from, std::vector<T>& list) {
    list.clear();
    for (const std::string& text : FillList(from)) {
      T value{};
      if (!Coder<T>::Fill(text, value)) return false;
      list.push_back(std::move(value));
    }
    return true;
  }
  static void Clear(std::vector<T>& list, std::size_t count) {
    list.clear();
    list.reserve(count);
  }
};

// A list that may be absent. An empty one travels like an absent one.
template <class T> struct Coder<std::optional<std::vector<T>>> {
  using List = std::optional<std::vector<T>>;
  static constexpr WireType kWire = kBytes;
  static bool Read(FieldReader& reader, List& list, int depth) {
    return Coder<std::vector<T>>::Read(reader, *list, depth);
  }
  static void Write(FieldWriter& writer, const FieldTag& tag, const List& list) {
    Coder<std::vector<T>>::Write(writer, tag, *list);
  }
  static bool IsAbsent(const List& list) { return !list || list->empty(); }
  static void Dump(std::string& text, const List& list) { Coder<std::vector<T>>::Dump(text, *list); }
  static bool Fill(const FillValue& from, List& list) { return Coder<std::vector<T>>::Fill(from, list.emplace()); }
  static void Clear(List& list, std::size_t count) { list.emplace().reserve(count); }
};

// The wire types that a member can be read from, a bit each: a number from all but bytes, a list of numbers from all.
template <class T> constexpr unsigned kTaken = 1u << Coder<T>::kWire;
template <class T>
  requires(std::is_arithmetic_v<T> || std::is_enum_v<T>)
constexpr unsigned kTaken<T> = 1u << kVarint | 1u << kFixed64 | 1u << kFixed32;
template <class T> constexpr unsigned kTaken<std::optional<T>> = kTaken<T>;
template <class T> constexpr unsigned kTaken<std::vector<T>> = kTaken<T> | 1u << kBytes;

template <class T> constexpr bool Takes(WireType type) { return (1u << type & kTaken<T>) != 0; }

template <class Map> struct MapCoder {
  using Key = typename Map::key_type;
  using Value = typename Map::mapped_type;
  static constexpr WireType kWire = kBytes;

  static bool Read(FieldReader& reader, Map& map, int depth) {
    FieldReader entry(reader.Bytes());
    Key key{};
    Value value = Empty();
    while (entry.Next()) {
      if (entry.number == 1 && Takes<Key>(entry.type)) {
        if (!Coder<Key>::Read(entry, key, depth)) return false;
      } else if (entry.number == 2 && Takes<Value>(entry.type)) {
        if (!Coder<Value>::Read(entry, value, depth)) return false;
      } else {
        entry.Skip();
      }
    }
    map.insert_or_assign(std::move(key), std::move(value));
    return true;
  }
  // An entry may come without its value.
  static Value Empty() {
    if constexpr (requires { Coder<Value>::Empty(); }) {
      return Coder<Value>::Empty();
    } else {
      return {};
    }
  }
  // In the order of the keys, whatever order the map keeps.
  template <class Visit> static void Sorted(const Map& map, Visit visit) {
    if constexpr (std::is_same_v<Map, std::map<Key, Value>>) {
      for (const auto& entry : map) visit(entry);
    } else {
      std::map<Key, const void*> entries;
      for (const auto& entry : map) entries.emplace(entry.first, &entry);
      for (const auto& [key, entry] : entries) visit(*static_cast<const typename Map::value_type*>(entry));
    }
  }
  static void Write(FieldWriter& writer, const FieldTag& tag, const Map& map) {
    static const FieldTag key(1, Coder<Key>::kWire), value(2, Coder<Value>::kWire);
    Sorted(map, [&](const auto& entry) {
      writer.Inside(tag, [&](FieldWriter& inner) {
        Coder<Key>::Write(inner, key, entry.first);
        if (!Coder<Value>::IsAbsent(entry.second)) Coder<Value>::Write(inner, value, entry.second);
      });
    });
  }
  static bool IsAbsent(const Map& map) { return map.empty(); }
  static void Dump(std::string& text, const Map& map) {
    text += '{';
    bool first = true;
    Sorted(map, [&](const auto& entry) {
      if (!std::exchange(first, false)) text += ", ";
      Coder<Key>::Dump(text, entry.first);
      text += ": ";
      Coder<Value>::Dump(text, entry.second);
    });
    text += '}';
  }
  static bool Fill(const FillValue&, Map&) { return false; }
  static void Clear(Map& map, std::size_t) { map.clear(); }
};

template <class K, class V, class... Rest> struct Coder<std::map<K, V, Rest...>> : MapCoder<std::map<K, V, Rest...>> {};
template <class K, class V, class... Rest>
struct Coder<std::unordered_map<K, V, Rest...>> : MapCoder<std::unordered_map<K, V, Rest...>> {};

// What describes the records in a member, also those in a list or a map.
template <class T> constexpr TableGetter kInner = nullptr;
template <class T>
  requires(kIsRecord<T> && !std::is_same_v<T, std::string>)
constexpr TableGetter kInner<T> = &TableOf<T>;
template <class T> constexpr TableGetter kInner<Ref<T>> = kInner<T>;
template <class T> constexpr TableGetter kInner<std::optional<T>> = kInner<T>;
template <class T> constexpr TableGetter kInner<std::vector<T>> = kInner<T>;
template <class K, class V, class... Rest> constexpr TableGetter kInner<std::map<K, V, Rest...>> = kInner<V>;
template <class K, class V, class... Rest> constexpr TableGetter kInner<std::unordered_map<K, V, Rest...>> = kInner<V>;

template <class T> const MemberCoder& CoderOf() {
  static constexpr MemberCoder coder = {
      [](FieldReader& reader, void* member, int depth) {
        return Coder<T>::Read(reader, *static_cast<T*>(member), depth);
      },
      [](FieldWriter& writer, const FieldTag& tag, const void* member, bool evenZero) {
        const T& value = *static_cast<const T*>(member);
        if (evenZero || !Coder<T>::IsAbsent(value)) Coder<T>::Write(writer, tag, value);
      },
      [](const void* member) { return Coder<T>::IsAbsent(*static_cast<const T*>(member)); },
      [](std::string& text, const void* member) { Coder<T>::Dump(text, *static_cast<const T*>(member)); },
      [](const FillValue& value, void* member) { return Coder<T>::Fill(value, *static_cast<T*>(member)); },
      Coder<T>::kWire,
      kTaken<T>,
      [] {
        if constexpr (requires(T& value) { Coder<T>::Clear(value, 1); }) {
          return +[](void* member, std::size_t count) { Coder<T>::Clear(*static_cast<T*>(member), count); };
        } else {
          return static_cast<void (*)(void*, std::size_t)>(nullptr);
        }
      }(),
      kInner<T>,
  };
  return coder;
}

}  // namespace coding

void RegisterTable(const std::type_info& type, TableGetter table);

// A record's description without its type, so that the code that works on it is compiled only once.
struct MemberDescription {
  const char* name;
  const void* inSample;
  const MemberCoder* coder;  // null for the unknown fields
  bool isNumber;
};
struct RecordDescription {
  const char *typeName, *message;
  const void* sample;  // a newly made record
  void* (*construct)();
  void (*destroy)(void* record);
  std::span<const char* const> choice;
};
RecordTable MakeRecordTable(const RecordDescription& record, std::initializer_list<MemberDescription> members);

template <class Member> constexpr MemberDescription DescribeMember(const char* name, const Member& inSample) {
  if constexpr (std::is_same_v<Member, UnknownFields>) {
    return {name, &inSample, nullptr, false};
  } else {
    return {name, &inSample, &coding::CoderOf<Member>(), std::is_arithmetic_v<Member> || std::is_enum_v<Member>};
  }
}

template <class T, template <class...> class List, class... Members>
RecordTable DescribeRecord(const char* typeName, List<Members...>) {
  const char* message = "";
  if constexpr (requires { T::kMessage; }) message = T::kMessage;
  std::span<const char* const> choice;
  if constexpr (requires { T::kChoice; }) choice = T::kChoice;
  const T sample{};
  return MakeRecordTable({typeName, message, &sample, []() -> void* { return new T(); },
                          [](void* record) { delete static_cast<T*>(record); }, choice},
                         {DescribeMember(Members::name, sample.*Members::pointer)...});
}

template <class T> RecordTable MakeRecordTable(const char* typeName) {
  namespace describe = boost::describe;
  return DescribeRecord<T>(
      typeName, describe::describe_members<T, describe::mod_any_access | describe::mod_inherited>());
}

template <class T> struct TableRegistration {
  TableRegistration() { RegisterTable(typeid(T), &TableOf<T>); }
};

}  // namespace host

#define RECORD_JOIN_INNER(a, b) a##b
#define RECORD_JOIN(a, b) RECORD_JOIN_INNER(a, b)

#define DESCRIBE_RECORD(Type, Bases, Members) \
  BOOST_DESCRIBE_STRUCT(Type, Bases, Members) \
  CODE_RECORD(Type)

// Only the codec's half, for a record that other features' records inherit: its BOOST_DESCRIBE_STRUCT then stands in a
// header beside it, which is included where those records are described.
#define CODE_RECORD(Type)                                                      \
  template <> const host::RecordTable& host::TableOf<Type>() {                 \
    static const host::RecordTable table = host::MakeRecordTable<Type>(#Type); \
    return table;                                                              \
  }                                                                            \
  static const host::TableRegistration<Type> RECORD_JOIN(recordRegistration, __LINE__);
