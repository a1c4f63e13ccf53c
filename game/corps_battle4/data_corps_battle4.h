// The scrum war: four alliances fight over one map, as an activity.
#pragma once

#include <cstdint>
#include <map>
#include <string_view>

struct CorpsBattle4Data {
  std::map<std::int64_t, std::int64_t> attackList;  // hero by camp building; 0: nobody
};
extern CorpsBattle4Data gCorpsBattle4Data;

void ClearCorpsBattle4Data();
void CorpsBattle4PushHandler(int type, int msgId, std::string_view data, int state);
