// The legion war and the scrum war of the sample alliance.
#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/corps.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle4/corps_battle4_messages.h"
#include "game/heroes/formation_records.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "host/clock.h"

namespace {

constexpr std::int64_t kHour = 3'600;  // seconds
constexpr std::int64_t kOpponent = 502;

AllianceSimpleRecord Describe(std::int64_t id) {
  const auto found = sampleCorps.alliances.find(id);
  AllianceSimpleRecord alliance;
  if (found != sampleCorps.alliances.end()) alliance = *GetSimpleAlliance(*found->second.record);
  alliance.alliId = id;
  return alliance;
}

struct LegionWar {
  int stage = 2;
  bool isApply = false, settleClaimed = false;
  FormationsReply formations;
};
LegionWar war;

const SampleWorldPart kLegionWar([](LocalServer& server) {
  war = {};
  server.On<CorpsBattleStageRequest>([](const CorpsBattleStageRequest&) {
    CorpsBattleStageReply reply{.stage = war.stage, .rule = {12, 8}, .isCombatant = true};
    reply.stageTiming = {host::clocks.serverTime, kHour};
    reply.applyStage.isApply = reply.matchStage.isApply = war.isApply;
    reply.prepareStage = {.mine = CorpsBattleSideRecord{.simple = Describe(sampleCorps.own), .baseId = 1},
                          .other = CorpsBattleSideRecord{.simple = Describe(kOpponent), .baseId = 25},
                          .matchResult = war.isApply,
                          .settleClaimed = war.settleClaimed};
    return reply;
  });
  server.On<CorpsBattleApplyRequest>([](const CorpsBattleApplyRequest& request) {
    war.isApply = request.operation == 1;
    return EmptyReply{};
  });
  server.On<CorpsBattleFormationRequest>([](const CorpsBattleFormationRequest&) { return war.formations; });
  server.On<CorpsBattleSaveFormationRequest>([](const CorpsBattleSaveFormationRequest& request) {
    (request.attack ? war.formations.attack : war.formations.defend) = request.heroes;
    return EmptyReply{};
  });
  server.On<CorpsBattleStartRequest>([](const CorpsBattleStartRequest&) { return MakeSampleBattle(); });
  server.On<CorpsBattleSettleRequest>([](const CorpsBattleSettleRequest&) {
    const bool isNew = !war.settleClaimed;
    war.settleClaimed = true;
    return CorpsBattleRewardReply{isNew ? MakeRef<Award>(Award{.resources = {{TRBResourceType::DIAMOND, 50}}})
                                        : Ref<Award>()};
  });
});

}  // namespace
