// The game reads some enumerations as texts, and one member of several by its name. Servers send numbers, and no name.
#include <gtest/gtest.h>

#include <protozero/pbf_reader.hpp>
#include <protozero/pbf_writer.hpp>

#include "game/chat/data_chat.h"
#include "game/slg/slg_records.h"
#include "game/slg/slg_report.h"
#include "host/net/codec.h"
#include "host/net/describe_record.h"
#include "host/net/messages.h"

namespace {

// Builds what a server would send for one field. The field number is looked up by names, so the
// tests below hold no numbers of their own.
std::string Field(const char* message, const char* field, std::int64_t number) {
  std::string bytes;
  protozero::pbf_writer(bytes).add_int64(host::FieldNumber(message, field), number);
  return bytes;
}
// A tag and a length of zero: for these members the field's presence alone tells the kind, so no
// content is needed.
std::string Inner(const char* message, const char* field) {
  std::string bytes;
  protozero::pbf_writer(bytes).add_message(host::FieldNumber(message, field), std::string());
  return bytes;
}

TEST(FieldWordsTest, EachStandsForAFieldThatIsThere) {
  for (const auto& [message, name] : host::KnownFields()) {
    const bool isThere =
        std::ranges::any_of(host::GetTables(), [message = message, name = name](const host::RecordTable* table) {
          // A table without a message name goes by its type name. Both conditions have to hold for
          // the same table, since several records may describe one message.
          return (table->message.empty() ? table->typeName : table->message) == message &&
                 std::ranges::find(table->fields, name, &host::FieldTable::name) != table->fields.end();
        });
    EXPECT_TRUE(isThere) << "host/stand_ins/field_numbers.cpp: " << message << " has no field \"" << name << "\"";
  }
}

TEST(FieldWordsTest, AStateTravelsAsANumberAndItsZeroNotAtAll) {
  EXPECT_EQ(MessageCodec::Encode(SLGTroopData{.state = "idling"}), "");
  EXPECT_EQ(MessageCodec::Encode(SLGTroopData{.state = "backing"}), Field("SLGTroopData", "state", 4));
  const auto read = [](const std::string& bytes) { return MessageCodec::Decode<SLGTroopData>(bytes).value().state; };
  EXPECT_EQ(read(""), "idling");
  EXPECT_EQ(read(Field("SLGTroopData", "state", 4)), "backing");
  // An unknown number becomes its decimal text, and the next line takes that text through encoding
  // and back unchanged.
  EXPECT_EQ(read(Field("SLGTroopData", "state", 77)), "77");  // one that this version doesn't know
  EXPECT_EQ(read(MessageCodec::Encode(SLGTroopData{.state = "77"})), "77");
  EXPECT_EQ(read(MessageCodec::Encode(SLGTroopData{.state = "flying"})), "flying");

  // Where 0 is the empty text, a missing number means none of the words.
  const auto march = MessageCodec::Decode<SLGMarchData>("").value();
  // The same empty bytes give two results: action has a word for 0, while result has the empty
  // text there and "loser" at 1.
  EXPECT_EQ(march.action, "attack");
  EXPECT_EQ(march.result, "");
  EXPECT_EQ(MessageCodec::Decode<SLGMarchData>(Field("SLGMarchData", "result", 1))->result, "loser");
}

TEST(FieldWordsTest, AUnitAMarchATalkAndAReportKnowTheirKindThoughNoNameTravels) {
  EXPECT_EQ(MessageCodec::Decode<SLGUnitData>(Inner("SLGUnitData", "kvkFlag"))->type, "kvkFlag");
  EXPECT_EQ(MessageCodec::Decode<SLGMarchData>(Inner("SLGMarchData", "capitalCenter"))->target, "capitalCenter");
  // pid is a number rather than a message, so an integer stands for it here; the member that
  // arrived still gives target its name.
  EXPECT_EQ(MessageCodec::Decode<SLGMilitaryData>(Field("SLGMilitaryData", "pid", 7))->target, "pid");
  EXPECT_EQ(MessageCodec::Decode<ChatMessageRecord>(Inner("ChatMessageRecord", "cfg"))->content, "cfg");
  EXPECT_EQ(MessageCodec::Decode<SLGReportRecord>(Inner("SLGReportRecord", "award"))->awardOrNot, "award");
}

}  // namespace
