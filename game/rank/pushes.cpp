/*
 * Keeps the red points up to date from two pushes, one that adds a single reward and one that
 * replaces the whole list.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/push_rows.h"
#include "game/rank/data_rank.h"
#include "game/rank/rank_messages.h"

namespace {

void Take(const RankRewardPush& push) {
  gRankRedListById[push.rankCfgId].push_back(push.orderId);
  UpdateRewardRedNum(false);
  // Changes a state only if this leaderboard's milestones are loaded.
  UpdateRewardState(push.rankCfgId, push.orderId, false);
  PostEvent(EVENT_TYPE::e_event_type_rank_reward_red_point);
}

void Take(const RankUnclaimedPush& push) {
  // The push brings everything that waits, so the old number must not be added to.
  ClearRankRedData();
  for (const RankUnclaimedEntry& entry : push.entry) {
    gRankRedListById[entry.rankCfgId] = entry.unclaimedOrderId;
    gRankRedNum += static_cast<int>(entry.unclaimedOrderId.size());
  }
  PostEvent(EVENT_TYPE::e_event_type_rank_reward_red_point);
}

}  // namespace

void RankPushHandler(int type, int, std::string_view data, int state) {
  if (state == 0) ReadPush(type, data, {On<RankRewardPush>(Take), On<RankUnclaimedPush>(Take)});
}
