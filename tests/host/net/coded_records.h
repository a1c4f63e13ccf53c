// Records with a member of every kind that the codec knows, for its tests and the fuzzer.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "host/net/codec.h"
#include "host/net/deed.h"
#include "host/ref.h"

enum class CodedKind { GOLD = 0, WOOD = 1, DIAMOND = 4 };

struct CodedItem {
  std::int64_t itemId = 0;
  int count = 0;
  friend bool operator==(const CodedItem&, const CodedItem&) = default;
};

struct CodedBase {
  std::int64_t id = 0;
  UnknownFields unknown;
};

struct CodedAll : CodedBase {
  static constexpr auto kMessage = "Protocol9801";
  bool flag = false;
  double ratio = 0;
  std::string text;
  CodedKind kind = CodedKind::GOLD;
  std::optional<int> maybe;
  std::optional<std::string> maybeText;
  CodedItem item;
  Ref<CodedItem> held;
  std::vector<int> numbers;
  std::vector<double> ratios;
  std::vector<std::string> texts;
  std::vector<CodedItem> items;
  std::vector<Ref<CodedItem>> heldItems;
  std::optional<std::vector<int>> maybeNumbers;
  std::map<std::int64_t, CodedItem> byId;
  std::unordered_map<std::string, int> byName;
  int default_ = 0;
};

// Another view of the same message.
struct CodedPart {
  std::int64_t id = 0;
  std::int64_t ratio = 0;  // a double in the other record
  UnknownFields unknown;
};

struct CodedNarrow {
  std::int8_t id = 0;
  bool flag = false;
  std::string text;
};

// The same fields, of other kinds.
struct CodedOther {
  static constexpr auto kMessage = "Protocol9801";
  std::int64_t flag = 0, maybe = 0;
  std::string id;
  double kind = 0;
  int text = 0;
  std::string numbers, item;
};

// One of them travels.
struct CodedChoice {
  static constexpr const char* kChoice[] = {"which", "item", "count", "held"};
  std::string which;
  std::optional<CodedItem> item;
  int count = 0;
  Ref<CodedItem> held;
  int id = 0;
};

struct CodedPreset {
  int level = 1;
  double remain = 1;
  std::map<int, Ref<CodedItem>> held;
};

struct CodedTree {
  int depth = 0;
  Ref<CodedTree> inner;
};

// Gives to somebody: once for each.
struct CodedGift {
  static constexpr auto kMessage = "Protocol9802";
  using Reply = CodedItem;
  std::int64_t to = 0;
  int count = 0;

  host::Deed Once() const { return host::Deed("gift", to); }
};

// Only asks.
struct CodedQuery {
  static constexpr auto kMessage = "Protocol9803";
  using Reply = CodedItem;
  std::int64_t about = 0;
};
