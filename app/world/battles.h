// The sample world's battles: they follow a script instead of a simulation.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <type_traits>
#include <utility>

#include "app/world/heroes.h"
#include "app/world/wars.h"
#include "game/battle/battle_loading.h"
#include "game/battle/battle_units.h"
#include "game/battle/data_battle.h"
#include "host/net/local_server.h"

extern std::int64_t sampleBattle;  // the number of the latest one

// The answer to any start request. Unless told otherwise, the heroes at the camps attack with the soldiers lined up in
// the city. The script is a list as described in host/battle.h; when it is empty, the player wins after some seconds,
// unless he quits or ends the battle by hand first.
BattleStartReply MakeSampleBattle(const TeamRecord& attackers = GetSampleTeam(GetSampleAttackers()),
                                  const std::string& script = "");
// The same for a battle of heroes alone, of a BattlePvpType: the player's heroes by slot, and his rival's.
BattleStartReply MakeSampleHeroBattle(int pvpType, const std::map<std::int64_t, std::int64_t>& own,
                                      const std::map<int, BattleHeroRecord>& rivals);
// Answers the end of a battle, once for each battle begun here: the player sends it again when the answer is lost.
template <class Finish>
void OnSampleBattleEnd(std::type_identity_t<std::function<typename Finish::Reply(const Finish&)>> finish) {
  server.On<Finish>([finish = std::move(finish), reply = typename Finish::Reply(),
                     ended = std::int64_t{0}](const Finish& request) mutable {
    if (std::exchange(ended, sampleBattle) != sampleBattle) reply = finish(request);
    return reply;
  });
}

// A hero of the player's latest battle and his elite army are wounded: for attacks that he has lost.
void WoundSampleAttackers();

// Whether a battle of a BattlePveType may begin, or a sweep be made; without such a rule it always may.
void AllowSamplePve(int pveType, std::function<bool(const PveStartParam& attacked)> isAllowed);
// Calls back when a battle of a BattlePveType ends, with what was attacked and the number of stars.
void AfterSamplePve(int pveType, std::function<void(const PveStartParam& attacked, int stars)> over);
// Gold for each star, which both the server and the player's client add.
BattleResultReply GetSampleSpoils(const BattleOutcome& outcome);
