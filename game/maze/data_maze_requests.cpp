// The maze's requests.
#include <utility>

#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/items/award.h"
#include "game/maze/maze_messages.h"
#include "host/net/network.h"
#include "host/ui/window.h"

namespace {

// A reply without a box leaves the one that waits.
bool TakeBox(const std::optional<MazeRandomBoxRecord>& box) {
  // A box with an id of zero or below counts as no box as well. The result tells whether a new one
  // was stored, so a caller can open the window for that one alone.
  if (!box || box->id <= 0) return false;
  gDataMaze.randomBox = *box;
  return true;
}

}  // namespace

void RequestMazeData(std::function<void()> callback) {
  SendRequest(MazeRequest{}, [callback = std::move(callback)](const MazeReply& reply) {
    // The store changes before the event goes out and before the callback runs, so both find the
    // new maze in gDataMaze.
    UpdateMazeData(reply);
    // The result isn't needed here: OpenMazeView looks at randomBox.id in its callback, and so
    // also finds a box that was waiting before this reply.
    TakeBox(reply.box);
    PostEvent(EVENT_TYPE::e_event_type_maze_update_data);
    if (callback) callback();
  });
}

void RequestOpenCell(std::int64_t dataId, std::function<void()> callback) {
  SendRequestQuietly(MazeOpenCellRequest{dataId}, [callback = std::move(callback)](const MazeOperateReply& reply) {
    UpdateMazeMine(reply.mineData);
    PostEvent(EVENT_TYPE::e_event_type_maze_update_ui);
    if (callback) callback();
  });
}

void RequestOperateCell(std::int64_t dataId, std::optional<int> costValue, std::function<void()> callback) {
  SendRequestQuietly(
      MazeOperateCellRequest{dataId, costValue}, [callback = std::move(callback)](const MazeOperateReply& reply) {
        UpdateMazeMine(reply.mineData);
        PostEvent(EVENT_TYPE::e_event_type_maze_update_ui);
        // Only a box that came with this very reply opens the window; one that was already waiting
        // doesn't open it again.
        if (TakeBox(reply.box)) OpenWindow(kMazeBoxWindow);
        if (callback) callback();
      });
}

void RequestMazeLog(std::function<void(const MazeLogReply& reply)> callback) {
  SendRequest(MazeLogRequest{}, [callback = std::move(callback)](const MazeLogReply& reply) {
    if (callback) callback(reply);
  });
}

void RequestMazeGetReward(std::int64_t id, std::function<void()> callback) {
  // The ID is captured because the reply carries the award alone and doesn't say which task it was
  // for.
  SendRequest(MazeRewardRequest{id}, [id, callback = std::move(callback)](const MazeRewardReply& reply) {
    const Ref<Award> award = reply.award;
    HandleRewardData(award);
    UpdateMazeTaskReward(id);
    // The callback is handed on with the award instead of being called here, so when it runs is up
    // to that function.
    UpdateActivityRewardAndOpenView(award, callback);
    PostEvent(EVENT_TYPE::e_event_type_maze_update_ui);
  });
}

void RequestMazeRank(bool isZone, std::function<void()> callback) {
  SendRequest(MazeRankRequest{isZone}, [isZone, callback = std::move(callback)](RankReply& reply) {
    // The reply comes as a non-const reference so that it can be moved into the stored list; it
    // must not be read after this line. The zone's list is kept under 1, the other one under 2.
    UpdateMazeRank(isZone ? 1 : 2, MakeRef<RankReply>(std::move(reply)));
    if (callback) callback();
  });
}

void RequestBuyMazeEnergy(int mode, int count, std::function<void(const MazeMemberRecord& member)> callback) {
  SendRequestQuietly(MazeEnergyRequest{mode, count}, [callback = std::move(callback)](const MazeEnergyReply* reply) {
    if (!reply || !callback) return;
    UpdateMazeMine(reply->member);
    // The callback gets the stored record, not the one in the reply, since the reply's member is
    // optional.
    callback(gDataMaze.mineData);
  });
}

void RequestMazeRandomBox(std::function<void(const MazeBoxReply& reply)> callback) {
  SendRequest(MazeBoxRequest{}, [callback = std::move(callback)](const MazeBoxReply& reply) {
    // Unlike in TakeBox, an absent box replaces the stored one with an empty record: here absence
    // means that it was opened.
    gDataMaze.randomBox = reply.box.value_or(MazeRandomBoxRecord());
    HandleRewardData(reply.reward);
    if (callback) callback(reply);
  });
}
