// Small things that many features need.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "host/ref.h"

class Node;

// ---- Nodes ----

// Places the follower to the right of a node whose width varies, such as the info button after a title.
void AdjustNodePos(const Ref<Node>& anchor, const Ref<Node>& follower, double gap = 0);
// The host's tip for a row of an info sheet. Nothing shows without a sheet.
void ShowInfoTips(const Ref<Node>& node, int infoId, int sheetId);

// ---- Values ----

// The part of a whole, from 0 to 1.
double GetShare(double part, double whole, double ifNoWhole = 0);
// Reads a number with "," between its thousands.
std::optional<double> FormatThousandToNumber(const std::string& text);
// Whether the client's second version number is greater than `version`.
bool CheckUpVersion(int version);

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::string BooleanToString(bool value);  // for the log

template <class Table> int GetTableNum(const Table& table) { return static_cast<int>(table.size()); }

// A copy that shares nothing with the original. The objects behind Refs are copied, too, also in lists and maps. A
// record copies its own members; one that holds Refs defines its own deepcopy beside its definition.
template <class T> T deepcopy(const T& value);
template <class T> Ref<T> deepcopy(const Ref<T>& value);
template <class T> std::optional<T> deepcopy(const std::optional<T>& value);
template <class T> std::vector<T> deepcopy(const std::vector<T>& value);
template <class Key, class T> std::map<Key, T> deepcopy(const std::map<Key, T>& value);
template <class Key, class T> std::unordered_map<Key, T> deepcopy(const std::unordered_map<Key, T>& value);

template <class T> T deepcopy(const T& value) { return value; }
template <class T> Ref<T> deepcopy(const Ref<T>& value) { return value ? MakeRef<T>(deepcopy(*value)) : Ref<T>(); }
template <class T> std::optional<T> deepcopy(const std::optional<T>& value) {
  return value ? std::optional<T>(deepcopy(*value)) : std::nullopt;
}
template <class T> std::vector<T> deepcopy(const std::vector<T>& value) {
  std::vector<T> copy;
  copy.reserve(value.size());
  for (const T& entry : value) copy.push_back(deepcopy(entry));
  return copy;
}
template <class Key, class T> std::map<Key, T> deepcopy(const std::map<Key, T>& value) {
  std::map<Key, T> copy;
  for (const auto& [key, entry] : value) copy.emplace(key, deepcopy(entry));
  return copy;
}
template <class Key, class T> std::unordered_map<Key, T> deepcopy(const std::unordered_map<Key, T>& value) {
  std::unordered_map<Key, T> copy;
  for (const auto& [key, entry] : value) copy.emplace(key, deepcopy(entry));
  return copy;
}
