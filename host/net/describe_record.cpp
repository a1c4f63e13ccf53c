/*
 * Builds a record's codec table from its type-free description, measuring each member's offset and
 * default in a freshly made sample record.
 */
#include "host/net/describe_record.h"

namespace host {

RecordTable MakeRecordTable(const RecordDescription& record, std::initializer_list<MemberDescription> members) {
  RecordTable table;
  table.typeName = record.typeName;
  table.message = record.message;
  table.construct = record.construct;
  table.destroy = record.destroy;
  for (const auto& [describedName, inSample, coder, isNumber] : members) {
    const auto offset = static_cast<const char*>(inSample) - static_cast<const char*>(record.sample);
    if (!coder) {
      table.unknownOffset = offset;
      continue;
    }
    std::string name = describedName;
    // Has to come before the number is taken, since that follows from the name: "class_" must
    // count as "class".
    if (name.ends_with('_')) name.pop_back();
    const std::uint32_t number = FieldNumber(table.message.empty() ? table.typeName : table.message, name);
    // With "int count = 1" the sample isn't zero, so a 0 set later is still written; left out, a
    // fresh record at the other end would keep its 1.
    const bool hasDefault = isNumber && !coder->isAbsent(inSample);
    table.fields.push_back({std::move(name), number, static_cast<std::size_t>(offset), hasDefault, FieldRole::PLAIN,
                            coder, FieldTag(number, coder->wire)});
  }
  table.Finish(record.choice);
  return table;
}

}  // namespace host
