// Window 70, where the player chooses a nation: the first time before the main city, later on as a change.
#pragma once

struct SelectNationReply {
  int nationType = 0;   // held from now on
  int changeCount = 0;  // of this role; decides what the next change costs
};
struct SelectNationRequest {
  static constexpr auto kMessage = "Protocol1110";
  using Reply = SelectNationReply;
  int nationType = 0;
};

// What the next change costs a role that has made that many, in diamonds.
double GetChangeNationCost(int changeCount);
