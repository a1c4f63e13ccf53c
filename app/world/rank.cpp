// The leaderboards of the sample world.
#include <algorithm>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/items/award.h"
#include "game/rank/rank_messages.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

std::map<std::int64_t, std::vector<std::int64_t>> claimed;  // milestones, by leaderboard

Ref<RankRow> MakeRow(int place, std::int64_t playerId, const std::string& name) {
  const auto row = MakeRef<RankRow>();
  row->rank = place;
  row->score = 15 * GetSamplePower() / (place + 3);  // the player stands on the twelfth place
  row->player = MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = playerId,
                                                               .name = name,
                                                               .level = std::max(30 - place, 1),
                                                               .nation = 1 + place % 7,
                                                               .power = row->score});
  row->player->headIcon.cfgId = kDefaultHead;
  row->player->headFrame.cfgId = kDefaultSkin;
  if (!sampleCorps.alliances.empty()) {
    auto alliance = sampleCorps.alliances.begin();
    std::advance(alliance, place % static_cast<int>(sampleCorps.alliances.size()));
    row->alliance = MakeRef<AllianceSimpleRecord>(NameSampleAlliance(alliance->first));
  }
  return row;
}

// Each piece a little worse than the one before.
void AddEquips(const RankReply& reply, std::int64_t cfgId) {
  for (const auto& row : reply.rank) {
    const int gear = std::max(1, 15 - row->rank / 2);
    row->heroEquip = ExtendEquipData(MakeRef<HeroEquipRecord>(
        HeroEquipRecord{.cfgId = cfgId, .lvl = 30 - row->rank / 2, .hpGear = gear, .atkGear = gear}));
    row->score = row->heroEquip->score;
  }
}

void AddHeroes(const RankReply& reply, std::int64_t modelId) {
  for (const auto& row : reply.rank) {
    row->hero = MakeRef<HeroRecord>(HeroRecord{.modelId = modelId, .level = 40 - row->rank, .star = 5});
  }
}

RankReply MakeRank(const LocalServer& server) {
  constexpr int kPlaces = 30, kOwn = 12;
  RankReply reply;
  for (int place = 1; place <= kPlaces; ++place) {
    const bool isOwn = place == kOwn;
    reply.rank.push_back(
        MakeRow(place, isOwn ? server.player.id.value_or(0) : 60'000 + place,
                isOwn ? server.player.name.value_or("") : "Commander " + std::to_string(60'000 + place)));
    if (!isOwn) continue;
    reply.self = reply.rank.back();
    reply.self->player->level = server.player.level.value_or(1);
  }
  return reply;
}

const SampleWorldPart kRank([](LocalServer& server) {
  claimed.clear();
  AtSampleLogin([](LocalServer& asked) { asked.Push(RankUnclaimedPush{{{1, {101, 102}}}}); });
  server.On<RankRequest>([&server](const RankRequest& request) {
    constexpr std::int64_t kRifle = 1001, kHero = 3010;
    RankReply reply = MakeRank(server);
    const auto rank = TD.getTable("ct_rank").row(request.rankCfgId);
    const std::int64_t kind = rank ? rank->intValue("rank_type") : 0;
    if (kind >= RankType::CustomEquipScore) AddEquips(reply, kRifle);
    if (kind >= RankType::HeroAtkPower && kind <= RankType::HeroAstPower) AddHeroes(reply, kHero);
    return reply;
  });
  server.On<HeroRankRequest>([&server](const HeroRankRequest& request) {
    RankReply reply = MakeRank(server);
    AddHeroes(reply, request.heroModelId);
    return reply;
  });
  server.On<EquipRankRequest>([&server](const EquipRankRequest& request) {
    RankReply reply = MakeRank(server);
    AddEquips(reply, request.cfgId);
    return reply;
  });
  server.On<RankTargetsRequest>([](const RankTargetsRequest& request) {
    const auto rank = TD.getTable("ct_rank").row(request.rankCfgId);
    RankTargetsReply reply;
    for (const auto& row : TD.getTable("ct_rank_reward").rowsInt("condition", rank ? rank->intValue("rank_type") : 0)) {
      RankRewardTarget target{.orderId = row->intValue("id")};
      target.claimed = std::ranges::count(claimed[request.rankCfgId], target.orderId) > 0;
      if (target.orderId % 100 < 3) {
        const auto first = MakeRow(1, 60'001, "Commander 60001");
        target.role.emplace_back();
        target.role[0].player = first->player;
        target.role[0].alliance = first->alliance;
        target.role[0].time = host::clocks.serverTime / 1000 - target.orderId * 1000;
      }
      reply.target.push_back(target);
    }
    return reply;
  });
  server.On<RankClaimRequest>([&server](const RankClaimRequest& request) {
    const std::vector<std::int64_t> orders =
        request.orderId != 0 ? std::vector{request.orderId} : std::vector<std::int64_t>{101, 102};
    std::int64_t diamonds = 0;
    for (const std::int64_t order : orders) {
      auto& taken = claimed[request.rankCfgId];
      if (std::ranges::count(taken, order) > 0) continue;
      taken.push_back(order);
      diamonds += 20;
    }
    return diamonds == 0 ? RankClaimReply{} : RankClaimReply{GiveSampleDiamonds(server, diamonds)};
  });
});

}  // namespace
