// What a map has under a key, whether a list contains a value, and lists whose records are also looked up by ID.
#pragma once

#include <algorithm>
#include <vector>

#include "host/ref.h"

// Empty, or 0, when there is none.
template <class Index> typename Index::mapped_type FindRecord(const Index& index, typename Index::key_type id) {
  const auto found = index.find(id);
  return found == index.end() ? typename Index::mapped_type() : found->second;
}

// Whether a list or an array contains this value.
template <class Values, class Value> bool Holds(const Values& values, const Value& value) {
  return std::ranges::find(values, value) != std::end(values);
}

// ---- A list and its index ----
//
// Both hold the same objects, so that a change made through one shows in the other. The index is a map of any kind.

// Takes a whole new list. Most records come in the order of their IDs, so each one is looked up right after the
// previous one.
template <class Record, class Index, class Id>
void StoreRecords(std::vector<Ref<Record>>& list, Index& index, Id Record::* id, std::vector<Ref<Record>> records) {
  index.clear();
  for (const auto& record : records) index.insert_or_assign(index.end(), (*record).*id, record);
  list = std::move(records);
}

// Replaces the record with the same ID, or adds this one at the end.
template <class Record, class Index, class Id>
void StoreRecord(std::vector<Ref<Record>>& list, Index& index, Id Record::* id, const Ref<Record>& record) {
  bool isHeld = false;
  for (auto& held : list) {
    if ((*held).*id != (*record).*id) continue;
    held = record;
    isHeld = true;
  }
  if (!isHeld) list.push_back(record);
  index[(*record).*id] = record;
}

template <class Record, class Index, class Id>
void DropRecord(std::vector<Ref<Record>>& list, Index& index, Id Record::* id, typename Index::key_type dropped) {
  std::erase_if(list, [&](const auto& held) { return (*held).*id == dropped; });
  index.erase(dropped);
}
