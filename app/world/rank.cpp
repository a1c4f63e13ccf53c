// The leaderboards of the sample world.
#include <algorithm>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/items/award.h"
#include "game/rank/rank_messages.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

namespace {

std::map<std::int64_t, std::vector<std::int64_t>> claimed;  // milestones, by leaderboard

Ref<RankRow> MakeRow(std::int64_t playerId) {
  const auto row = MakeRef<RankRow>();
  static_cast<PlayerCardRecord&>(*row) = DescribeSampleCard(playerId);
  row->score = row->player->power;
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

// The members of all alliances, and the player, by their power.
RankReply MakeRank(const LocalServer& server) {
  const std::int64_t own = server.player.id.value_or(0);
  RankReply reply{.self = MakeRow(own)};
  reply.rank.push_back(reply.self);
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    for (const auto& member : alliance.members) {
      if (member->memberId != own) reply.rank.push_back(MakeRow(member->memberId));
    }
  }
  std::ranges::sort(reply.rank, std::greater(), [](const auto& row) { return row->score; });
  for (int place = 0; place < std::ssize(reply.rank); ++place) reply.rank[place]->rank = place + 1;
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
  server.On<RankTargetsRequest>([&server](const RankTargetsRequest& request) {
    const auto rank = TD.getTable("ct_rank").row(request.rankCfgId);
    RankTargetsReply reply;
    for (const auto& row : TD.getTable("ct_rank_reward").rowsInt("condition", rank ? rank->intValue("rank_type") : 0)) {
      RankRewardTarget target{.orderId = row->intValue("id")};
      target.claimed = std::ranges::count(claimed[request.rankCfgId], target.orderId) > 0;
      if (target.orderId % 100 < 3) {
        target.role.emplace_back();
        static_cast<PlayerCardRecord&>(target.role[0]) = *MakeRank(server).rank[0];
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
