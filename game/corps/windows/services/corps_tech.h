// What the windows of the alliance's techs have in common.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;
class Node;

// A tech in the tree, and the parameter of its windows.
struct CorpsTechInfo {
  Ref<ConfigRow> techConfig;  // of level 0
  int maxLevel = 0;
};
struct CorpsTechParam {
  CorpsTechInfo techInfo;
};

// The alliance's current state of a tech.
struct CorpsTechState {
  bool isUnlocked = false, isMaxed = false, isUpgrading = false;
  int level = 0;
  std::int64_t endTime = 0;  // ms, of the upgrade
  Ref<ConfigRow> row, next;  // of this level and of the next one; `next` is empty at the highest level
};
CorpsTechState GetCorpsTechState(const CorpsTechInfo& tech);

// The rows of the levels from 1 on.
std::vector<Ref<ConfigRow>> GetCorpsTechLevels(std::int64_t techId);
std::vector<std::int64_t> GetCorpsTechNeeds(const ConfigRow& techConfig);   // rows of other techs' levels
std::string FormatCorpsTechValue(const ConfigRow& row, std::int64_t type);  // `type` 0: a whole number, else in percent

// "3/10", the time left, or that it is complete.
std::string GetCorpsTechLevelText(const CorpsTechState& state, int maxLevel);
// The badge of the tech for which most members have voted.
void ShowCorpsTechVotes(const Ref<Node>& badge, std::int64_t techId);
