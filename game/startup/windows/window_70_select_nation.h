// Window 70, where the player chooses a nation: the first time before the main city, later on as a change.
#pragma once

#include <cstdint>

struct SelectNationReply {
  int nationType = 0;   // held from now on
  int changeCount = 0;  // of this role; decides what the next change costs
};
struct SelectNationRequest {
  static constexpr auto kMessage = "Protocol1110";
  using Reply = SelectNationReply;
  int nationType = 0;
};

// The hero who stands for a nation, and the first one of a new player who chooses it; 0 for none.
std::int64_t GetNationHero(int nation);
// What the next change costs a role that has made that many, in diamonds.
double GetChangeNationCost(int changeCount);
