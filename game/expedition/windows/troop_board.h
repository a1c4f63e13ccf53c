// What fights in the expedition's soldier and defence trials, as the player's own city shows it: a hero in each hero
// camp, an elite army and, in the soldier trial, soldiers from each barracks.
//
// Other windows choose who fights, and write it into gExpeditionData.formData. With every update the board keeps that
// line-up within the level's limits, and all barracks full.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "game/expedition/windows/window_485_expedition_attack.h"
#include "game/heroes/data_embattle.h"
#include "host/net/records.h"
#include "host/ui/node.h"

struct TeamRecord;

std::string DescribeHeroLimit(std::int64_t limit);  // how many heroes a level allows; empty for most numbers

class TroopBoard {
 public:
  void Open(const Ref<Node>& root, const ExpeditionLevelParam& level);
  void Update();
  // Lets the time of the constructions run; true when one has ended, and the board has to be updated.
  bool Tick();
  void OnButton(const Node& button);  // "hero", "elite", "army" and "jiasu", by their tags

 private:
  enum State { kLocked, kUnbuilt, kInBuild, kBuilt, kManned, kBarred };
  struct Slot {
    State state = kLocked;
    TRBBuilding building;  // without an ID where there is none
  };
  struct Construction {
    Ref<Node> label, bar;
    std::int64_t total = 0, finish = 0;  // ms

    void Show() const;
  };

  bool IsDefence() const;
  TeamRecord& GetTeam() const;

  // Each returns the power of those who stand there.
  std::int64_t UpdateCampHero();
  std::int64_t UpdateEliteArmy();
  std::int64_t UpdateBarrackArmy();
  std::int64_t ShowCamp(int number, Slot& slot);
  std::int64_t ShowBarrack(int number, Slot& slot);
  void ShowConstruction(const Ref<Node>& node, const Slot& slot, std::int64_t modelId, int speedUpCode);

  void GotoCampView(int number);
  void GotoEliteArmy();
  void GotoArmyView(int number);
  void GotoSpeedUp(int code);

  ExpeditionLevelParam level_;
  Ref<Node> root_;
  std::vector<std::int64_t> armyLimitList_;  // troop types that the level bars
  std::array<Slot, kLineUpCamps> camps_;
  std::array<Slot, kLineUpBarracks> barracks_;
  Slot elite_;
  std::string eliteLock_;  // why there can be no elite army
  std::vector<Construction> constructions_;
  bool hasEnded_ = false;  // a construction has, since the last tick
};
