// Battles against the computer outside the campaign: the defence war, played level by level, the warlord's island, and
// the drill.
#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/calendar.h"
#include "app/world/items.h"
#include "game/battle/battle_messages.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// Two waves attack the city, and a third of it falls.
constexpr char kWaves[] = R"([
  {"tick": 120, "event": "on_update_team_status_done", "vars": {"destroy_rate": 0.1, "current_wave": 1}},
  {"tick": 300, "event": "on_update_team_status_done",
   "vars": {"destroy_rate": 0.2, "current_wave": 1, "is_wave_child_last": 1, "enemy_destroy_rate": 1}},
  {"tick": 480, "event": "on_update_team_status_done", "vars": {"destroy_rate": 0.35, "current_wave": 2}},
  {"tick": 600, "event": "on_update_team_status_done",
   "vars": {"destroy_rate": 0.35, "current_wave": 2, "is_wave_child_last": 1, "enemy_destroy_rate": 1}}])";

// A win is kept in isWon until its reward is claimed, and the claim is what moves level on.
// fightingFor is the level of the latest battle started, which may differ from level.
struct DefenceWar {
  std::int64_t level = 1, fightingFor = 0;  // behind the last level all are won
  bool isWon = false;                       // and not claimed
};
DefenceWar defence;

void TellLevel() { server.Push(DefenceWarPush{{defence.level}}); }

// A claim counts for the current level once it has been won. The level moves on before the reward
// is given, so a second request for level 3 meets level 4 and gets an empty reply. Behind the last
// level there is no row, which ends the claims.
DefenceRewardReply Claim(std::int64_t level) {
  const auto row = TD.getTable("ct_defense_newbie").row(level);
  if (level != defence.level || !defence.isWon || !row) return {};
  defence.isWon = false;
  ++defence.level;
  TellLevel();
  return {.winAward = GiveSampleRewards(SplitItemRewards(row->strValue("reward")))};
}

const SampleWorldPart kDefenceWar([] {
  defence = {};
  AtSampleLogin(TellLevel);
  server.On<DefenceDataRequest>([](const auto&) { return DefenceWarRecord{defence.level}; });
  server.On<DefenceStartRequest>([](const DefenceStartRequest& request) {
    // This check comes first, so that a refused start leaves fightingFor as it was.
    if (!TD.getTable("ct_defense_newbie").row(request.cfgId)) throw LocalServer::Refused();
    defence.fightingFor = request.cfgId;
    return MakeSampleBattle(GetSampleTeam(GetSampleAttackers()), kWaves);
  });
  server.On<DefenceResultRequest>([](const DefenceResultRequest& request) {
    // Winning a level other than the current one changes nothing, and a later defeat doesn't take
    // back a win that is still unclaimed.
    if (request.battleStar > 0 && defence.fightingFor == defence.level) defence.isWon = true;
  });
  server.On<DefenceRewardRequest>([](const DefenceRewardRequest& request) { return Claim(request.cfgId); });
});

// Each level can be won once a week; an attack counts no matter how it ends.
WarLordRecord island;

// Replacing the whole record also clears count and passId. The result of GetNextMondayTimeStamp is
// added to now as a span in seconds, and the sum becomes milliseconds for endTime.
void BeginWeek() {
  const std::int64_t now = host::clocks.serverTime / 1000;
  island = {.endTime = (now + timeutils::GetNextMondayTimeStamp(now)) * 1000};
}

const SampleWorldPart kWarlord([] {
  BeginWeek();
  EachSampleWeek(BeginWeek);
  // The levels won stay in passId until the week ends.
  EachSampleDay([] { island.count = 0; });
  AfterSamplePve(BattlePveType::WarLord, [](const PveStartParam& attacked, int stars) {
    ++island.count;
    const std::int64_t level = attacked.passId.value_or(0);
    if (stars > 0 && !Holds(island.passId, level)) island.passId.push_back(level);
  });
  server.On<WarLordRequest>([](const auto&) { return island; });

  server.On<BattleStanceRequest>([](const auto&) { return BattleStanceReply{}; });
  // The claimed IDs live in the handler itself, so neither a new day nor a new week clears them.
  // Setting up the world again starts with an empty list.
  server.On<BattleStanceRewardRequest>(
      [claimed = std::vector<std::int64_t>()](const BattleStanceRewardRequest& request) mutable {
        return BattleResultReply{ClaimOnce(claimed, request.id) ? GiveSampleDiamonds(10) : nullptr};
      });
});

}  // namespace
