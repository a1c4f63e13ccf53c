// What travels between the game and its server.
#include <set>

#include "app/command.h"
#include "host/net/describe_record.h"
#include "host/net/messages.h"

namespace {

std::string ListFields(const CommandLine&) {
  std::set<std::string> lines;  // several records may share a message, and fields of it
  for (const host::RecordTable* table : host::GetTables()) {
    if (table->typeName.ends_with("Param")) continue;  // for a window
    for (const host::FieldTable& field : table->fields) {
      if (field.role == host::FieldRole::CHOICE) continue;  // doesn't travel
      const std::string record = field.coder->inner ? " " + field.coder->inner().typeName : "";
      lines.insert((table->message.empty() ? table->typeName : table->message) + " " + field.name + " " +
                   std::to_string(field.number) + record + "\n");
    }
  }
  std::string text;
  for (const std::string& line : lines) text += line;
  return text;
}

const RegisterCommand kFields({
    .usage = "fields",
    .purpose = "the fields of all messages, with their numbers on the wire and the records in them; a number from\n"
               "20000 on is made up, as host/stand_ins/field_numbers.cpp knows none of the server's",
    .run = ListFields,
    .any = [](Dice&) { return ""; },
    .isTool = true,
});

}  // namespace
