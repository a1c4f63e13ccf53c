#include "host/net/codec.h"

#include <gtest/gtest.h>

#include <limits>
#include <protozero/pbf_writer.hpp>
#include <random>

#include "host/net/describe_record.h"
#include "host/net/messages.h"
#include "tests/host/net/coded_records.h"

namespace {

CodedAll MakeFull() {
  CodedAll all;
  all.id = std::numeric_limits<std::int64_t>::min();
  all.flag = true;
  all.ratio = -0.25;
  all.text = std::string("a\0b \"ä\"", 8);
  all.kind = CodedKind::DIAMOND;
  all.maybe = 0;
  all.maybeText = "";
  all.item = {7, -1};
  all.held = MakeRef(CodedItem{8, 2});
  all.numbers = {0, -5, 1'000'000'000};
  all.ratios = {0.5, 1e15};
  all.texts = {"", "x"};
  all.items = {{1, 1}, {}, {3, 3}};
  all.heldItems = {MakeRef(CodedItem{9, 9})};
  all.maybeNumbers = std::vector<int>{1};
  all.byId = {{-1, {4, 4}}, {1'000'000'000'000, {}}};
  all.byName = {{"b", 2}, {"a", 1}, {"", 3}};
  all.default_ = 11;
  return all;
}

TEST(CodecTest, EveryKindOfMemberComesBack) {
  const CodedAll all = MakeFull();
  const std::string bytes = MessageCodec::Encode(all);
  const auto back = MessageCodec::Decode<CodedAll>(bytes);
  ASSERT_TRUE(back);
  EXPECT_EQ(MessageCodec::Dump(*back), MessageCodec::Dump(all));
  EXPECT_EQ(MessageCodec::Encode(*back), bytes);
  EXPECT_EQ(back->text, all.text);
  EXPECT_EQ(back->maybe, 0);
  EXPECT_EQ(back->maybeText, "");
  EXPECT_EQ(back->items, all.items);
  EXPECT_EQ(back->texts, all.texts);
  EXPECT_EQ(MessageCodec::Encode(CodedAll()), "");
}

TEST(CodecTest, AZeroReplacesADefaultAndAMapHoldsNoEmptyReference) {
  const auto back = MessageCodec::Decode<CodedPreset>(MessageCodec::Encode(CodedPreset{0, 0, {{7, {}}}}));
  ASSERT_TRUE(back);
  EXPECT_EQ(back->level, 0);
  EXPECT_EQ(back->remain, 0);
  EXPECT_EQ(back->held.at(7)->count, 0);
  EXPECT_EQ(MessageCodec::Decode<CodedPreset>("")->level, 1);
}

TEST(CodecTest, PartialRecordsOfOneMessageAgreeAndKeepWhatTheyDontKnow) {
  CodedAll all = MakeFull();
  all.ratio = 12;
  auto part = MessageCodec::Decode<CodedPart>(MessageCodec::Encode(all));
  ASSERT_TRUE(part);
  EXPECT_EQ(part->id, all.id);
  EXPECT_EQ(part->ratio, 12);
  part->id = 5;
  const auto back = MessageCodec::Decode<CodedAll>(MessageCodec::Encode(*part));
  ASSERT_TRUE(back);
  all.id = 5;
  EXPECT_EQ(MessageCodec::Dump(*back), MessageCodec::Dump(all));
}

TEST(CodecTest, AnUpdateChangesOnlyWhatItBrings) {
  CodedAll held = MakeFull();
  const Ref<CodedItem> shared = held.held;
  CodedAll update;
  update.maybe = 3;
  update.numbers = {1};
  update.item.count = 5;
  update.held = MakeRef(CodedItem{0, 77});
  ASSERT_TRUE(MessageCodec::Merge(MessageCodec::Encode(update), held));
  EXPECT_EQ(held.maybe, 3);
  EXPECT_EQ(held.numbers, std::vector<int>{1});  // a list replaces the list
  EXPECT_EQ(held.item, (CodedItem{7, 5}));       // a record is merged
  EXPECT_EQ(shared->count, 77);                  // in place, for all who hold it
  EXPECT_EQ(shared->itemId, 8);
  EXPECT_EQ(held.texts.size(), 2u);
  EXPECT_EQ(held.byName.size(), 3u);
}

TEST(CodecTest, AValueThatDoesntFitLeavesTheRestOfTheMessage) {
  for (const auto& [sent, came] : {std::pair<std::int64_t, int>{127, 127}, {1LL << 40, 127}, {-(1LL << 40), -128}}) {
    const auto narrow =
        MessageCodec::Decode<CodedNarrow>(MessageCodec::Encode(CodedAll{{.id = sent}, true, 0, "rest"}));
    ASSERT_TRUE(narrow);
    EXPECT_EQ(narrow->id, came);
    EXPECT_TRUE(narrow->flag);
    EXPECT_EQ(narrow->text, "rest");
  }
  // Numbers where texts, records and lists stand, and the other way round, are passed over.
  CodedOther other{.flag = 2, .maybe = 1LL << 40, .id = "seven", .kind = 1.9, .text = 5, .numbers = "\1\2"};
  auto all = MessageCodec::Decode<CodedAll>(MessageCodec::Encode(other));
  ASSERT_TRUE(all);
  EXPECT_TRUE(all->flag);
  EXPECT_EQ(all->maybe, 1'000'000'000);
  EXPECT_EQ(all->id, 0);
  EXPECT_EQ(all->kind, CodedKind::WOOD);
  EXPECT_EQ(all->text, "");
  EXPECT_EQ(all->numbers, (std::vector<int>{1, 2}));
  // What was passed over goes back like any unknown field.
  EXPECT_EQ(MessageCodec::Decode<CodedOther>(MessageCodec::Encode(*all))->text, 5);
  // A list that comes one by one, then packed.
  std::string bytes;
  protozero::pbf_writer writer(bytes);
  writer.add_int64(host::FieldNumber("Protocol9801", "numbers"), 7);
  const std::vector<std::int64_t> packed{8, 9};
  writer.add_packed_int64(host::FieldNumber("Protocol9801", "numbers"), packed.begin(), packed.end());
  EXPECT_EQ(MessageCodec::Decode<CodedAll>(bytes)->numbers, (std::vector<int>{7, 8, 9}));
}

TEST(CodecTest, DamagedBytesLeaveAHeldRecordAsItWas) {
  CodedAll held = MakeFull();
  const std::string before = MessageCodec::Encode(held);
  std::string bytes = MessageCodec::Encode(MakeFull());
  bytes.resize(bytes.size() - 1);
  EXPECT_FALSE(MessageCodec::Merge(bytes, held));
  EXPECT_EQ(MessageCodec::Encode(held), before);
}

// The name never travels: the member that came tells it.
TEST(CodecTest, AChoiceIsNamedByItsMember) {
  const auto travel = [](const CodedChoice& sent) {
    return MessageCodec::Dump(MessageCodec::Decode<CodedChoice>(MessageCodec::Encode(sent)).value());
  };
  EXPECT_EQ(travel({.item = CodedItem{1, 2}}), "{which: \"item\", item: {itemId: 1, count: 2}}");
  EXPECT_EQ(travel({.which = "count", .item = CodedItem{1, 2}, .count = 3, .id = 4}),
            "{which: \"count\", count: 3, id: 4}");
  EXPECT_EQ(travel({.which = "item"}), "{which: \"item\", item: {}}");  // even an empty one
  EXPECT_EQ(travel({.which = "held"}), "{which: \"held\", held: {}}");
  EXPECT_EQ(travel({.id = 4}), "{id: 4}");
}

TEST(CodecTest, IntsAndDoublesAreBounded) {
  for (const double sign : {-1.0, 1.0}) {
    const auto end = [sign]<class T>(T) {
      return sign < 0 ? std::numeric_limits<T>::lowest() : std::numeric_limits<T>::max();
    };
    CodedAll sent;
    sent.item.count = sent.default_ = end(0);
    sent.maybe = end(0);
    sent.numbers = {end(0), end(0)};
    sent.ratios = {end(0.0), sign * std::numeric_limits<double>::infinity()};
    sent.ratio = std::numeric_limits<double>::quiet_NaN();
    const auto came = MessageCodec::Decode<CodedAll>(MessageCodec::Encode(sent));
    ASSERT_TRUE(came);
    for (const int number : {came->item.count, came->default_, *came->maybe, came->numbers[0], came->numbers[1]}) {
      EXPECT_EQ(number, sign * 1e9);
    }
    EXPECT_EQ(came->ratios, std::vector<double>(2, sign * 1e15));
    EXPECT_EQ(came->ratio, 0);
  }
}

// Many of them are IDs, and no name tells which.
TEST(CodecTest, A64BitNumberStaysWholeInEveryRecord) {
  constexpr std::int64_t kId = 1234567890123456789;
  const std::string text = std::to_string(kId);
  int members = 0;
  const auto expectWhole = [&](const host::RecordTable& table, const host::FieldTable& field, std::string_view bytes) {
    const auto came = table.make();
    ASSERT_TRUE(MessageCodec::Read(table, bytes, came.get()));
    std::string dump;
    field.coder->dump(dump, static_cast<char*>(came.get()) + field.offset);
    if (dump.find_first_of("123456789") == std::string::npos) return;  // passed over: the member is of another kind
    if (dump.find("e+") != std::string::npos || dump.find("1000000000") != std::string::npos) return;  // bounded
    EXPECT_NE(dump.find(text), std::string::npos) << table.typeName << "::" << field.name << " " << dump;
    ++members;
  };
  for (const host::RecordTable* table : host::GetTables()) {
    for (const host::FieldTable& field : table->fields) {
      const auto sent = table->make();
      char* const member = static_cast<char*>(sent.get()) + field.offset;
      std::string held;
      if (field.coder->fill(text, member)) field.coder->dump(held, member);
      if (held == text || held == "[" + text + "]") {
        expectWhole(*table, field, MessageCodec::Encode(*table, sent.get()));
      } else if (held.empty() && field.coder->clear && !field.coder->inner) {
        // A map, which can't be filled: an ID as its value, or as its key.
        for (const std::uint32_t place : {1, 2}) {
          std::string room;
          host::FieldWriter writer(room);
          writer.Inside(field.tag, [&](host::FieldWriter& entry) {
            entry.Varint(host::FieldTag(place, host::kVarint), static_cast<std::uint64_t>(kId));
          });
          expectWhole(*table, field, writer.Written());
        }
      }
    }
  }
  EXPECT_GT(members, 1000);
}

TEST(CodecTest, AFloatIsReadAsADouble) {
  std::string bytes;
  protozero::pbf_writer writer(bytes);
  writer.add_float(host::FieldNumber("Protocol9801", "ratio"), -0.25f);
  writer.add_float(host::FieldNumber("Protocol9801", "default"), 3);
  const auto came = MessageCodec::Decode<CodedAll>(bytes);
  ASSERT_TRUE(came);
  EXPECT_EQ(came->ratio, -0.25);
  EXPECT_EQ(came->default_, 3);
}

TEST(CodecTest, EndlessNestingIsRefused) {
  CodedTree tree;
  CodedTree* last = &tree;
  for (int depth = 1; depth <= 1000; ++depth) {
    last->inner = MakeRef(CodedTree{depth, {}});
    last = last->inner.get();
  }
  EXPECT_FALSE(MessageCodec::Decode<CodedTree>(MessageCodec::Encode(tree)));
}

TEST(CodecTest, DamagedBytesNeverCrashNorChangeAHeldRecord) {
  std::mt19937 random(1);
  const std::string whole = MessageCodec::Encode(MakeFull());
  CodedAll held = MakeFull();
  for (int round = 0; round < 20'000; ++round) {
    std::string bytes = whole;
    for (int change = random() % 4; change >= 0; --change) {
      const std::size_t at = random() % (bytes.size() + 1);
      switch (random() % 4) {
        case 0: bytes.resize(at); break;
        case 1: bytes.insert(at, 1, static_cast<char>(random())); break;
        case 2: bytes += whole.substr(at % whole.size()); break;
        default:
          if (at < bytes.size()) bytes[at] = static_cast<char>(random());
      }
    }
    const std::string before = MessageCodec::Encode(held);
    if (MessageCodec::Merge(bytes, held)) {
      held = MakeFull();
    } else {
      ASSERT_EQ(MessageCodec::Encode(held), before) << "round " << round;
    }
  }
}

TEST(CodecTest, NamedValuesFillFields) {
  CodedAll all;
  const auto unfit = MessageCodec::Fill(
      {{"id", 12.0},
       {"flag", "true"},
       {"ratio", "0.5"},
       {"text", 3.0},
       {"kind", 1.0},
       {"maybe", "7"},
       {"numbers", "1,2,3"},
       {"texts", "a,b"},
       {"default", 4.0},
       {"nothing", 1.0},
       {"item", "x"},
       {"byId", 1.0}},
      all);
  EXPECT_EQ(MessageCodec::Dump(all),
            "{id: 12, flag: true, ratio: 0.5, text: \"3\", kind: 1, maybe: 7, numbers: [1, 2, 3], "
            "texts: [\"a\", \"b\"], default: 4}");
  EXPECT_EQ(unfit, (std::vector<std::string>{"nothing", "item", "byId"}));
  EXPECT_EQ(MessageCodec::Fill({{"id", "abc"}, {"maybe", 1.5}, {"kind", "SAND"}}, all).size(), 3u);
}

TEST(CodecTest, AnAlteredMessageDiffersInOneNumber) {
  const CodedAll all = MakeFull();
  const std::string bytes = MessageCodec::Encode(all);
  int readable = 0;
  for (std::uint32_t seed = 1; seed <= 200; ++seed) {
    std::mt19937 random(seed);
    const auto altered = MessageCodec::Decode<CodedAll>(host::AlterNumbers(bytes, random));
    if (!altered) continue;  // the number doesn't fit its member
    ++readable;
    EXPECT_EQ(altered->text, all.text);
    EXPECT_EQ(altered->texts, all.texts);
    EXPECT_LE((altered->id != all.id) + (altered->ratio != all.ratio) + (altered->default_ != all.default_), 1);
  }
  EXPECT_GT(readable, 50);
}

}  // namespace
