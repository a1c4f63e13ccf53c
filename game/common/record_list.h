// Lists whose records are looked up by an ID as well. The list and its index hold the same objects, so that a change
// made through one shows in the other.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "host/ref.h"

// Empty when there is none.
template <class Id, class Record> Ref<Record> FindRecord(const std::map<Id, Ref<Record>>& index, Id id) {
  const auto found = index.find(id);
  return found == index.end() ? Ref<Record>() : found->second;
}

// Takes a whole new list.
template <class Id, class Record>
void StoreRecords(std::vector<Ref<Record>>& list, std::map<Id, Ref<Record>>& index, Id Record::*id,
                  std::vector<Ref<Record>> records) {
  index.clear();
  for (const auto& record : records) index[(*record).*id] = record;
  list = std::move(records);
}

// Puts the record in the place of the one with its ID, or at the end.
template <class Id, class Record>
void StoreRecord(std::vector<Ref<Record>>& list, std::map<Id, Ref<Record>>& index, Id Record::*id,
                 const Ref<Record>& record) {
  bool isHeld = false;
  for (auto& held : list) {
    if ((*held).*id != (*record).*id) continue;
    held = record;
    isHeld = true;
  }
  if (!isHeld) list.push_back(record);
  index[(*record).*id] = record;
}

template <class Id, class Record>
void DropRecord(std::vector<Ref<Record>>& list, std::map<Id, Ref<Record>>& index, Id Record::*id, Id dropped) {
  std::erase_if(list, [&](const auto& held) { return (*held).*id == dropped; });
  index.erase(dropped);
}
