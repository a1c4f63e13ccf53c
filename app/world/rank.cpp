/*
 * Builds leaderboards on request and pays rewards for the milestones reached on them. GetKind
 * turns a leaderboard ID into a kind, and Rank chooses the ranking for that kind. The rankings
 * make scored rows and leave it to Order to drop, sort and number them; those for equipment and
 * heroes start from the finished power ranking and derive the others' gear or level from the
 * places in it. Milestones are worked out anew from the current ranking at every call, so the only
 * state kept here is which of them the player has claimed.
 */
#include "app/world/rank.h"

#include <algorithm>
#include <limits>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/equipment.h"
#include "app/world/expedition.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/equip/data_equip.h"
#include "game/expedition/data_expedition.h"
#include "game/heroes/hero_stats.h"
#include "game/items/award.h"
#include "game/rank/rank_messages.h"
#include "host/clock.h"
#include "host/config_table.h"

namespace {

// The power at which a member scores exactly the usual amount of a leaderboard. RankPlayers
// divides by it, so it must not be zero.
constexpr std::int64_t kUsualPower = 48'200;

std::map<std::int64_t, std::vector<std::int64_t>> claimed;  // milestones, by leaderboard

Ref<RankRow> MakeRow(const PlayerSimpleRecord& player, std::int64_t score) {
  const auto row = MakeRef<RankRow>();
  static_cast<PlayerCardRecord&>(*row) = MakeSampleCard(player);
  row->score = score;
  return row;
}

// Best first. Players with nothing that counts aren't ranked.
void Order(RankReply& reply) {
  // This may drop the player's own row too. The reply still holds it through self, so he sees his
  // score with place 0.
  std::erase_if(reply.rank, [](const auto& row) { return row->score <= 0; });
  // Equal scores keep the order in which the rows were added. RankPlayers adds the player first,
  // so he comes before others with the same score, and no place is shared.
  std::ranges::stable_sort(reply.rank, std::greater(), [](const auto& row) { return row->score; });
  // Must come before the numbering: self and the player's row in the list are one object, so a
  // later reset would wipe out his place.
  reply.self->rank = 0;  // unless he is among them
  for (int place = 0; place < std::ssize(reply.rank); ++place) reply.rank[place]->rank = place + 1;
}

// Ranks the player among the members of all alliances. The stronger a member is, the more he has.
RankReply RankPlayers(std::int64_t score, std::int64_t usual,
                      std::int64_t most = std::numeric_limits<std::int64_t>::max()) {
  RankReply reply{.self = MakeRow(DescribeSamplePlayer(), score)};
  reply.rank.push_back(reply.self);
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    for (const auto& member : alliance.members) {
      // His row was added above with his real score; a second one would rank him twice.
      if (member->memberId == server.player.id) continue;
      const PlayerSimpleRecord person = DescribeSamplePerson(member->memberId);
      // Multiplies before dividing, because a whole-number ratio would be 0 for anybody below the
      // usual power. With usual 11, a power of 24'100 gives 11 * 24'100 / 48'200 = 5, while 96'400
      // gives 22, which the trials cut to 18.
      reply.rank.push_back(MakeRow(person, std::min(usual * person.power / kUsualPower, most)));
    }
  }
  Order(reply);
  return reply;
}
// Nobody else has won the last levels of a trial yet, and nobody has entered that of defence.
RankReply RankByStars(int trial) {
  constexpr std::int64_t kUsual = 11, kMost = 18;
  // With a usual score of 0 the others all get 0 and Order drops them, so only the player can
  // appear for defend.
  return RankPlayers(CountSampleStars(trial), trial == ExpeditionType::defend ? 0 : kUsual, kMost);
}
RankReply RankByPower() { return RankPlayers(GetSamplePower(), kUsualPower); }

// Each alliance once, with its leader.
RankReply RankAlliances() {
  // A blank row stands in for self, so that Order has something to reset when none of the
  // alliances is the player's.
  RankReply reply{.self = MakeRef<RankRow>()};
  for (const auto& [id, alliance] : sampleCorps.alliances) {
    const auto record = DescribeSampleAlliance(alliance);
    reply.rank.push_back(MakeRow(DescribeSamplePerson(record->ownerId), record->totalPower));
    if (id == GetSampleAllianceId()) reply.self = reply.rank.back();
  }
  Order(reply);
  return reply;
}

const ConfigTable::Rows& GetDesigns(const char* column, std::int64_t value) {
  return TD.getTable("ct_hero_equipment").rowsInt(column, value);
}
std::int64_t GetDesignId(const Ref<ConfigRow>& design) { return design->intValue("id"); }

// The player's best piece of these designs; empty when he has none.
Ref<HeroEquipRecord> FindBestPiece(const ConfigTable::Rows& designs) {
  Ref<HeroEquipRecord> best;
  for (const auto& held : ListSampleEquips()) {
    if (std::ranges::find(designs, held->cfgId, GetDesignId) == designs.end()) continue;
    // Works on a copy, so the piece in the player's own list isn't the one extended and sent.
    const auto piece = ExtendEquipData(MakeRef<HeroEquipRecord>(*held));
    if (!best || piece->score > best->score) best = piece;
  }
  return best;
}

// The others have pieces of the first design, each a little worse than the one before.
RankReply RankEquips(const ConfigTable::Rows& designs) {
  // The loop below takes the front of designs, so an unknown design has to end here, with the
  // player at score 0 and nobody ranked.
  if (designs.empty()) return {.self = MakeRow(DescribeSamplePlayer(), 0)};
  RankReply reply = RankByPower();
  for (const auto& row : reply.rank) {
    // The place is still the one by power, as Order runs again only after the loop. Place 1 gets
    // gear 15 and level 30, place 10 gets 10 and 25; from place 28 on the gear stays at 1.
    const int gear = std::max(1, 15 - row->rank / 2);
    row->heroEquip =
        row == reply.self
            ? FindBestPiece(designs)
            : ExtendEquipData(MakeRef(HeroEquipRecord{
                  .cfgId = GetDesignId(designs.front()),
                  .lvl = std::max(1, 30 - row->rank / 2),
                  .hpGear = gear,
                  .atkGear = gear}));
    row->score = row->heroEquip ? row->heroEquip->score : 0;
  }
  Order(reply);
  return reply;
}

// The player's best hero of a model, or of all models for 0; empty when there is none.
Ref<HeroRecord> FindBest(std::int64_t modelId) {
  Ref<HeroRecord> best;
  for (const auto& hero : sampleHeroes.heroes) {
    if (modelId != 0 && hero->modelId != modelId) continue;
    if (!best || GetHeroFight(hero) > GetHeroFight(best)) best = hero;
  }
  return best;
}

RankReply RankHeroes(std::int64_t modelId) {
  constexpr std::int64_t kLin = 4007;
  RankReply reply = RankByPower();
  for (const auto& row : reply.rank) {
    // Here too the place by power sets the strength: place 1 has a hero of level 40, place 20 one
    // of level 30. A player without such a hero scores 0 and drops out.
    row->hero =
        row == reply.self
            ? FindBest(modelId)
            : MakeRef(HeroRecord{.modelId = modelId == 0 ? kLin : modelId, .level = 40 - row->rank / 2, .star = 5});
    row->score = row->hero ? GetHeroFight(row->hero) : 0;
  }
  Order(reply);
  return reply;
}

RankReply Rank(std::int64_t kind) {
  constexpr std::int64_t kTrophies = 2, kUsualTrophies = 1'250;
  if (kind == kTrophies) {
    return RankPlayers(static_cast<std::int64_t>(server.player.badge.value_or(0)), kUsualTrophies);
  }
  // Has to precede the test for ExpeditionHero, which has no upper limit and would take these
  // kinds for trials.
  if (kind >= RankType::CustomEquipScore) {
    return RankEquips(GetDesigns("advanced", kind == RankType::HighEquipScore ? 1 : 0));
  }
  if (kind >= RankType::ExpeditionHero) {
    // Trials count from 1, so ExpeditionHero itself is trial 1 and the next kind is trial 2.
    return RankByStars(static_cast<int>(kind - RankType::ExpeditionHero) + 1);
  }
  if (kind == RankType::CropsPower || kind == RankType::CorpsScore) return RankAlliances();
  if (kind >= RankType::HeroAtkPower && kind <= RankType::HeroAstPower) return RankHeroes(0);
  return RankByPower();
}

// ---- Milestones ----

std::int64_t GetKind(std::int64_t leaderboard) {
  const auto row = TD.getTable("ct_rank").row(leaderboard);
  return row ? row->intValue("rank_type") : 0;
}

// As soon as somebody reaches one, everybody can claim a reward for it.
std::vector<RankRewardTarget> ListMilestones(std::int64_t leaderboard) {
  constexpr std::size_t kFirst = 5;
  std::vector<RankRewardTarget> milestones;
  const RankReply ranks = Rank(GetKind(leaderboard));
  for (const auto& row : TD.getTable("ct_rank_reward").rowsInt("condition", GetKind(leaderboard))) {
    RankRewardTarget& target = milestones.emplace_back(RankRewardTarget{.orderId = row->intValue("id")});
    target.claimed = Holds(claimed[leaderboard], target.orderId);
    for (const auto& ranked : ranks.rank) {
      // The ranking runs from best to worst, so the first score below the mark ends the search. An
      // empty role means that nobody has reached the milestone.
      if (ranked->score < row->intValue("para") || target.role.size() == kFirst) break;
      RankAchiever& achiever = target.role.emplace_back();
      static_cast<PlayerCardRecord&>(achiever) = *ranked;
      // Server time is in milliseconds, this one in seconds. Place 1 got there 99'000 seconds ago
      // and place 5 95'000, so the better player was earlier.
      achiever.time = host::clocks.serverTime / 1000 - (100 - ranked->rank) * 1000;
    }
  }
  return milestones;
}

std::vector<std::int64_t> ListUnclaimed(std::int64_t leaderboard) {
  std::vector<std::int64_t> unclaimed;
  for (const RankRewardTarget& target : ListMilestones(leaderboard)) {
    if (!target.claimed && !target.role.empty()) unclaimed.push_back(target.orderId);
  }
  return unclaimed;
}

void TellUnclaimed() {
  RankUnclaimedPush push;
  for (const auto& row : TD.getTable("ct_rank").m_rows) {
    if (row->intValue("rank_reward_id") <= 0) continue;
    // A leaderboard with nothing to claim is sent as well, with an empty list.
    push.entry.push_back({row->intValue("id"), ListUnclaimed(row->intValue("id"))});
  }
  server.Push(push);
}

// Claims one of them, or all that are waiting for 0.
RankClaimReply Claim(const RankClaimRequest& request) {
  Award award;
  // The list is a separate copy made beforehand, so noting claims inside the loop doesn't disturb
  // it. An order that is unreached or already claimed isn't in it and brings an empty reply.
  for (const std::int64_t order : ListUnclaimed(request.rankCfgId)) {
    if (request.orderId != 0 && request.orderId != order) continue;
    claimed[request.rankCfgId].push_back(order);
    AddSampleRewards(SplitItemRewards(TD.getTable("ct_rank_reward").row(order)->strValue("res_reward")), award);
  }
  return award.HasGoods() ? RankClaimReply{GiveSampleAward(std::move(award))} : RankClaimReply();
}

const SampleWorldPart kRank([] {
  claimed.clear();
  AtSampleLogin(TellUnclaimed);
  server.On<RankRequest>([](const RankRequest& request) { return Rank(GetKind(request.rankCfgId)); });
  server.On<HeroRankRequest>([](const HeroRankRequest& request) { return RankHeroes(request.heroModelId); });
  server.On<EquipRankRequest>([](const EquipRankRequest& request) {
    return RankEquips(GetDesigns("id", request.cfgId));
  });
  server.On<RankTargetsRequest>([](const RankTargetsRequest& request) {
    return RankTargetsReply{ListMilestones(request.rankCfgId)};
  });
  server.On<RankClaimRequest>(Claim);
});

}  // namespace

Ref<PlayerCardRecord> FindSampleTrialBest(int trial) {
  const RankReply ranks = RankByStars(trial);
  // Copies only the card part of the row; its place and score are left behind.
  return ranks.rank.empty() ? Ref<PlayerCardRecord>() : MakeRef<PlayerCardRecord>(*ranks.rank.front());
}
