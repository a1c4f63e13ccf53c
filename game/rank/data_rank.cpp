/*
 * Keeps the leaderboards and milestone rewards that the server sends, and opens their windows once
 * the data has come. Each Request function stores its answer and then runs its callback; the Open
 * functions use that callback to open the window. The three kinds of list share Fetch, which
 * appends rows and uses the closings counters to ignore answers to requests sent before a list was
 * dropped. The red points live apart from this, in gRankRedNum and gRankRedListById, and
 * ClearRankData leaves them alone.
 */
#include "game/rank/data_rank.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/equip/windows/window_354_equip_rank.h"
#include "game/items/award.h"
#include "game/rank/rank_messages.h"
#include "game/rank/windows/window_297_rank_reward.h"
#include "game/rank/windows/window_298_hero_rank.h"
#include "game/rank/windows/window_299_rank.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/ui/window.h"

RankData gRankData;
std::map<std::int64_t, std::map<std::int64_t, RankRows>> gRankDataByHero, gRankDataByEquip;
std::map<std::int64_t, std::map<std::int64_t, RankRewardEntry>> gRankRewardData;
int gRankRedNum = 0;
std::map<std::int64_t, std::vector<std::int64_t>> gRankRedListById;

namespace {

void PostRed() { PostEvent(EVENT_TYPE::e_event_type_rank_reward_red_point); }

RankRows& RowsOf(std::int64_t rankId) {
  const auto cfg = TD.getTable("ct_rank").row(rankId);
  // A leaderboard that isn't in the table gets the entry {0, 0}, so callers always have a list to
  // write to.
  if (!cfg) return gRankData.rows[{0, 0}];
  return gRankData.rows[{cfg->int32Value("rank_range"), cfg->int32Value("rank_type")}];
}

// A list exists from the first answer on, even without rows, so it isn't requested again.
template <class Request, class FindRows>
void Fetch(RankData::Kind kind, const Request& request, FindRows findRows, std::function<void()> callback) {
  // Remembers the count at sending. If it was 2 and the window closes before the answer, it is 3
  // by then, and the answer is dropped together with its callback.
  SendRequest(request, [=, rankId = request.rankCfgId, closings = gRankData.closings[kind],
                        callback = std::move(callback)](const RankReply* reply) {
    if (!reply || closings != gRankData.closings[kind]) return;
    // The list is looked up only now, so a request that gets no usable answer creates no entry.
    RankRows& rows = findRows();
    rows.insert(rows.end(), reply->rank.begin(), reply->rank.end());
    if (kind != RankData::kPlayers) {
      // A player who isn't in such a list has no place there, whatever his place on the leaderboard.
      gRankData.selfRankData[rankId] = reply->self;
    } else if (reply->self) {
      // An answer without an own place leaves the one known so far.
      gRankData.selfRankData[rankId] = reply->self;
    }
    if (callback) callback();
  });
}

// Somebody has reached the milestone, even if the server only names his alliance.
bool IsTold(const RankAchiever& first) { return first.player || first.alliance || first.time != 0; }

// Sets both marks of a claim together, since the windows read rewardState and not the server's
// flag.
void Claim(RankRewardEntry& entry) {
  entry.data.claimed = true;
  entry.rewardState = RankRewardEntry::kClaimed;
}

}  // namespace

void ClearRankData() {
  // The counters must survive the reset below. Starting again from 0, they could match the count
  // an old request remembers, and its late answer would be stored.
  auto closings = gRankData.closings;
  for (int& count : closings) ++count;
  gRankData = {.closings = closings};
  gRankDataByHero.clear();
  gRankDataByEquip.clear();
  gRankRewardData.clear();
}

void DropRankDataByHero() {
  // Only this kind's counter moves, so answers for the other lists on their way are still
  // accepted.
  ++gRankData.closings[RankData::kHeroes];
  gRankDataByHero.clear();
  gRankData.selfRankData.clear();
}

void DropRankDataByEquip() {
  ++gRankData.closings[RankData::kEquipment];
  gRankDataByEquip.clear();
  gRankData.selfRankData.clear();
}

void ClearRankRedData() {
  gRankRedNum = 0;
  gRankRedListById.clear();
}

bool HasRankRed(std::int64_t rankId) {
  const auto waiting = gRankRedListById.find(rankId);
  // An entry may remain with an empty list after everything was claimed, so finding it isn't
  // enough.
  return waiting != gRankRedListById.end() && !waiting->second.empty();
}

// Stops at 0: a claim that was never counted as waiting doesn't make the number negative.
void UpdateRewardRedNum(bool claimed) { gRankRedNum = std::max(gRankRedNum + (claimed ? -1 : 1), 0); }

void UpdateRewardState(std::int64_t rankId, std::int64_t orderId, bool claimed) {
  auto& entries = gRankRewardData[rankId];
  // Without loaded milestones there is no state to change; a later RequestRankReward brings the
  // states from the server.
  if (entries.empty()) return;
  const auto waiting = gRankRedListById.find(rankId);
  if (orderId == 0) {
    // Only claimable entries count down. With states 2, 2 and 1 and a total of 5, two become
    // claimed and the total falls to 3.
    for (auto& [order, entry] : entries) {
      if (entry.rewardState != RankRewardEntry::kClaimable) continue;
      Claim(entry);
      UpdateRewardRedNum(true);
    }
    gRankRedListById[rankId].clear();
    return;
  }
  const auto entry = entries.find(orderId);
  // A reward has become claimable. Only its state changes here, as the push handler has already
  // added it to the list and the number.
  if (!claimed) {
    if (entry == entries.end()) return;
    entry->second.data.claimed = false;
    entry->second.rewardState = RankRewardEntry::kClaimable;
    return;
  }
  UpdateRewardRedNum(true);
  if (entry != entries.end()) Claim(entry->second);
  if (waiting == gRankRedListById.end()) return;
  const auto order = std::ranges::find(waiting->second, orderId);
  // Erasing end() would be undefined, so an order that isn't in the list is left out.
  if (order != waiting->second.end()) waiting->second.erase(order);
}

// ---- Requests ----

void RequestRankData(std::int64_t rankId, std::function<void()> callback) {
  // The return type must be a reference, because Fetch appends to the stored list itself.
  const auto rows = [rankId]() -> RankRows& { return RowsOf(rankId); };
  Fetch(RankData::kPlayers, RankRequest{rankId}, rows, std::move(callback));
}

void RequestRankDataByHero(std::int64_t rankId, std::int64_t heroModelId, std::function<void()> callback) {
  const auto rows = [=]() -> RankRows& { return gRankDataByHero[rankId][heroModelId]; };
  // The hero comes first in this request, the leaderboard second. Both are 64-bit integers, so
  // swapping them would still compile. The equipment request below has the same order.
  Fetch(RankData::kHeroes, HeroRankRequest{heroModelId, rankId}, rows, std::move(callback));
}

void RequestRankDataByEquip(std::int64_t rankCfgId, std::int64_t equipCfgId, std::function<void()> callback) {
  const auto rows = [=]() -> RankRows& { return gRankDataByEquip[rankCfgId][equipCfgId]; };
  Fetch(RankData::kEquipment, EquipRankRequest{equipCfgId, rankCfgId}, rows, std::move(callback));
}

void RequestRankReward(std::int64_t rankId, std::function<void()> callback) {
  SendRequest(RankTargetsRequest{rankId}, [rankId, callback = std::move(callback)](const RankTargetsReply& reply) {
    auto& entries = gRankRewardData[rankId];
    // An answer with milestones replaces the old ones; an empty one keeps them.
    if (!reply.target.empty()) entries.clear();
    for (const RankRewardTarget& target : reply.target) {
      // The first achiever decides. An unclaimed milestone whose first entry has only a time is
      // claimable, one with an empty list isn't reached, and a claimed one stays claimed either
      // way.
      const bool isReached = !target.role.empty() && IsTold(target.role[0]);
      entries[target.orderId] = {
          target.claimed ? RankRewardEntry::kClaimed
          : isReached    ? RankRewardEntry::kClaimable
                         : RankRewardEntry::kNotReached,
          target};
    }
    if (callback) callback();
  });
}

void RequestReciveReward(std::int64_t rankId, std::int64_t orderId, std::function<void()> callback) {
  SendRequest(RankClaimRequest{rankId, orderId},
              [rankId, orderId, callback = std::move(callback)](const RankClaimReply& reply) {
                if (const Ref<Award> award = reply.award) {
                  ShowReward(award);
                  HandleRewardData(award);
                }
                // The store changes before the callback, so a window that redraws there already
                // sees the new states.
                UpdateRewardState(rankId, orderId, true);
                if (callback) callback();
                PostRed();
              });
}

// ---- Windows ----

void OpenRank(std::int64_t rankId) {
  // An answer that came while the player was elsewhere has left its rows; they would appear twice.
  if (!WindowManager.GetCurrentWindowManager().IsWindowShow(RankWindowParam::kWindow)) ClearRankData();
  // Must follow the clearing, which raises the counter that Fetch remembers; sent before it, this
  // request's own answer would be ignored.
  RequestRankData(rankId, [=] { OpenWindow(RankWindowParam{rankId}); });
}

void OpenRankByHero(std::int64_t rankId, std::int64_t heroModelId, int rankType) {
  RequestRankDataByHero(rankId, heroModelId, [=] { OpenWindow(HeroRankParam{rankId, heroModelId, rankType}); });
}

void OpenRankByEquip(std::int64_t rankId, std::int64_t equipCfgId, int rankType) {
  RequestRankDataByEquip(rankId, equipCfgId, [=] { OpenWindow(EquipRankParam{rankId, equipCfgId, rankType}); });
}

void OpenRankReward(std::int64_t rankId, int rankType) {
  // The request doesn't carry rankType. The window needs it to pick the milestones from
  // ct_rank_reward.
  RequestRankReward(rankId, [=] { OpenWindow(RankRewardParam{rankId, rankType}); });
}
