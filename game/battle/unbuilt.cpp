#include "game/common/unbuilt.h"

#include "game/battle/data_battle.h"
#include "game/battle/game_battle_tutorial_defend.h"

[[gnu::weak]] void BattlePushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("BattlePushHandler");
}

[[gnu::weak]] void RequestPveStartBattle(const std::optional<PveStartParam>& param, std::function<void()> callback) {
  NotBuilt("RequestPveStartBattle", callback);
}
[[gnu::weak]] void OpenPvpUI(std::function<void()> callback) { NotBuilt("OpenPvpUI", callback); }
[[gnu::weak]] void RequestWarlordData(std::function<void()> callback) { NotBuilt("RequestWarlordData", callback); }
[[gnu::weak]] void OpenWarLordUI() { NotBuilt("OpenWarLordUI"); }
[[gnu::weak]] bool CheckIconShowByWarLord() {
  NotBuilt("CheckIconShowByWarLord");
  return false;
}
[[gnu::weak]] void OpenInstanceList(std::optional<std::int64_t> cfgId) { NotBuilt("OpenInstanceList"); }
[[gnu::weak]] void RequestReportBattleLeaveMessage(int pvpType, std::int64_t reportId) {
  NotBuilt("RequestReportBattleLeaveMessage");
}

[[gnu::weak]] Ref<GameBattle> GameBattleTutorialDefend::createGame() {
  NotBuilt("GameBattleTutorialDefend::createGame");
  return {};
}
