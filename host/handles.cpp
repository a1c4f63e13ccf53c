/*
 * Lends out small integers for shared records, so that a receiver can swap the number for the
 * record. Two maps are kept in step: one leads from the handle to the record, its type and its
 * registration number, the other from the record's address back to the handle. Taking and dropping
 * both go through Remove, so an address never leads to a handle that is free again. Named values
 * are registered the same way, but are copied into a record field by field, with the outcome left
 * in lastFilling.
 */
#include "host/handles.h"

#include <algorithm>
#include <map>
#include <string>

#include "host/call.h"
#include "host/console.h"
#include "host/net/describe_record.h"
#include "host/type_name.h"

namespace host {

Filling lastFilling;

namespace {

struct Entry {
  std::shared_ptr<void> table;
  const std::type_info* type;
  std::int64_t registration;
};

std::map<int, Entry> entries;
std::map<const void*, int> handles;  // of the registered tables
std::int64_t lastRegistration = 0;

// Moves the entry out before erasing it, so the table outlives both erasures. If this was its last
// owner, it is destroyed when the caller lets go, with both maps already consistent.
Entry Remove(std::map<int, Entry>::iterator found) {
  Entry entry = std::move(found->second);
  handles.erase(entry.table.get());
  entries.erase(found);
  return entry;
}

}  // namespace

// A null table gets 0, which is never a valid handle. A table that is still registered keeps its
// handle and its first type.
int RegisterHandle(std::shared_ptr<void> table, const std::type_info& type) {
  if (!table) return 0;
  if (const auto live = handles.find(table.get()); live != handles.end()) return live->second;
  // The map is sorted, so the first gap is the lowest free number: with 1, 2 and 4 taken, the loop
  // stops at 4 with handle 3.
  int handle = 1;
  for (const auto& [taken, entry] : entries) {
    if (taken != handle) break;
    ++handle;
  }
  handles[table.get()] = handle;
  entries[handle] = {std::move(table), &type, ++lastRegistration};
  return handle;
}

std::shared_ptr<void> TakeHandle(int handle, const std::type_info& type) {
  const auto found = entries.find(handle);
  if (found == entries.end()) return nullptr;
  if (*found->second.type == type) return Remove(found).table;
  WriteFailure("parameter", (NameOf(*found->second.type) + " isn't " + NameOf(type)).c_str());
  return nullptr;
}

AnyTable TakeAnyHandle(int handle) {
  const auto found = entries.find(handle);
  if (found == entries.end()) return {};
  const Entry entry = Remove(found);
  return {entry.table, entry.type};
}

bool TakeNamedValues(int handle, std::vector<NamedValue>& values) {
  const auto found = entries.find(handle);
  if (found == entries.end() || *found->second.type != typeid(std::vector<NamedValue>)) return false;
  values = *std::static_pointer_cast<std::vector<NamedValue>>(Remove(found).table);
  return true;
}

// Values that fit are stored even when others don't. The console gets each problem, but
// lastFilling keeps only the last one.
void FillRecord(const std::type_info& type, const std::vector<NamedValue>& values, void* record) {
  lastFilling = {};
  const RecordTable* table = FindTable(type);
  if (!table) {
    lastFilling.problem = "no description of " + NameOf(type) + std::string(kValuesAreLost);
    return Console(lastFilling.problem);
  }
  std::string known;
  for (const FieldTable& field : table->fields) {
    lastFilling.fields.push_back(field.name);
    known += (known.empty() ? "" : ", ") + field.name;
  }
  for (const std::string& name : MessageCodec::Fill(*table, values, record)) {
    const bool isField = std::ranges::find(lastFilling.fields, name) != lastFilling.fields.end();
    lastFilling.problem = isField ? NameOf(type) + " can't take that value as its \"" + name + "\""
                                  : NameOf(type) + " takes no value \"" + name + "\", but " + known;
    Console(lastFilling.problem);
  }
}

std::int64_t RegistrationOf(int handle) {
  const auto found = entries.find(handle);
  return found == entries.end() ? 0 : found->second.registration;
}

void DropRegistration(std::int64_t registration) {
  if (registration == 0) return;
  for (auto entry = entries.begin(); entry != entries.end(); ++entry) {
    if (entry->second.registration != registration) continue;
    const Entry dropped = Remove(entry);
    return;
  }
}

int CountHandles() { return static_cast<int>(entries.size()); }

void ResetHandles() {
  // Destroying a table may request handles again, so empty it first and destroy it afterwards.
  handles.clear();
  const auto dropped = std::exchange(entries, {});
}

}  // namespace host
