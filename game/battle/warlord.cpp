/*
 * Opens the windows of the instances and the warlord's island, and requests their data and the
 * drill's. The reply about the island is kept in gBattleData, from which the checks for passes and
 * for the city's icon answer without asking the server. Until a first reply is there, both checks
 * say false.
 */
#include "game/battle/warlord.h"

#include <algorithm>
#include <utility>

#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity_server.h"
#include "game/battle/battle_messages.h"
#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/player/func_unlock.h"
#include "host/net/network.h"
#include "host/ui/window.h"

void OpenInstanceList(std::optional<std::int64_t> cfgId) {
  if (IsFuncOpen(FUNC_UNLOCK_TYPE::instanceBuild, true)) OpenWindow(InstanceListParam{cfgId.value_or(0)});
}

void RequestWarlordData(std::function<void()> callback) {
  SendRequest(WarLordRequest{}, [callback = std::move(callback)](const WarLordRecord& reply) {
    gBattleData.warLordData = reply;
    if (callback) callback();
  });
}

void OpenWarLordUI() {
  // The window opens only from the callback, so that it finds the fresh data.
  RequestWarlordData([] { OpenWindow(WarLordParam{gBattleData.warLordTab}); });
}

bool CheckWarLordIsPass(std::int64_t passId) {
  return gBattleData.warLordData && std::ranges::count(gBattleData.warLordData->passId, passId) > 0;
}

// The limit is kept and looked up again only when more than a second has passed; a spaceTime of 0
// means it hasn't been looked up yet. With a limit of 3, a count of 2 shows the icon and a count
// of 3 hides it.
bool CheckIconShowByWarLord() {
  // The city's icon asks in every frame.
  if (gBattleData.spaceTime == 0 || SecondsSince(gBattleData.spaceTime) > 1) {
    gBattleData.WarLordCount = GetInstanceMaxCount(INSTANCE_CONST_KEY::warlord_challenge_times);
    gBattleData.spaceTime = ServerSeconds();
  }
  return gBattleData.warLordData && gBattleData.warLordData->count < gBattleData.WarLordCount;
}

void RequestBattleStance(std::function<void(const BattleStanceReply&)> callback) {
  SendRequestQuietly(BattleStanceRequest{}, [callback = std::move(callback)](const BattleStanceReply& reply) {
    callback(reply);
  });
}

void RequestBattleStanceReward(std::int64_t id, std::function<void()> callback) {
  SendRequestQuietly(BattleStanceRewardRequest{id}, [callback = std::move(callback)](const BattleResultReply& reply) {
    // The Ref keeps the award for both steps: first it is handled as reward data, then the
    // activity is updated and the caller's callback passed along.
    const Ref<Award> award = reply.award;
    HandleRewardData(award);
    UpdateActivityRewardAndOpenView(award, callback);
  });
}
