#include "game/common/unbuilt.h"

#include "game/battle/data_battle.h"
#include "game/battle/game_battle_tutorial_defend.h"
#include "game/battle/replays.h"

[[gnu::weak]] void BattlePushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("BattlePushHandler");
}

[[gnu::weak]] void OpenPvpUI(std::function<void()> callback) { NotBuilt("OpenPvpUI", callback); }
[[gnu::weak]] void RequestWarlordData(std::function<void()> callback) { NotBuilt("RequestWarlordData", callback); }
[[gnu::weak]] void OpenWarLordUI() { NotBuilt("OpenWarLordUI"); }
[[gnu::weak]] bool CheckIconShowByWarLord() {
  NotBuilt("CheckIconShowByWarLord");
  return false;
}
[[gnu::weak]] void OpenInstanceList(std::optional<std::int64_t> cfgId) { NotBuilt("OpenInstanceList"); }

// ---- replays.h ----

[[gnu::weak]] void RequestBattleReplayByID(std::int64_t, ReplayOptions options) {
  NotBuilt("RequestBattleReplayByID", [callback = options.callback] {
    if (callback) callback(false);
  });
}
[[gnu::weak]] void RequestBattleReplayByID2(std::int64_t, std::function<void(const std::string&)> callback) {
  NotBuilt("RequestBattleReplayByID2", [callback] { callback(""); });
}
[[gnu::weak]] void RequestPlayerBattleHistory(std::function<void()> callback) {
  NotBuilt("RequestPlayerBattleHistory", callback);
}
[[gnu::weak]] void RequestSubmitBattleIssue(std::int64_t, const std::string&, std::function<void()> callback) {
  NotBuilt("RequestSubmitBattleIssue", callback);
}
[[gnu::weak]] void RequestBattleLeaveMessage(int, std::int64_t, const std::string&, std::function<void()> callback) {
  NotBuilt("RequestBattleLeaveMessage", callback);
}
[[gnu::weak]] void RequestReadBattleLeaveMessage(int, std::int64_t) { NotBuilt("RequestReadBattleLeaveMessage"); }
[[gnu::weak]] void RequestReportBattleLeaveMessage(int, std::int64_t) { NotBuilt("RequestReportBattleLeaveMessage"); }

[[gnu::weak]] Ref<GameBattle> GameBattleTutorialDefend::createGame() {
  NotBuilt("GameBattleTutorialDefend::createGame");
  return {};
}
