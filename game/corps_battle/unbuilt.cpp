/*
 * Weak placeholders that do nothing but hand their own name to NotBuilt. An ordinary definition of
 * the same function replaces its placeholder at link time.
 */
#include "game/common/unbuilt.h"

#include "game/corps_battle/data_corps_battle.h"

[[gnu::weak]] void UpdateCorpsBattleTask(const std::vector<Ref<TaskRecord>>& tasks, bool isClear) {
  NotBuilt("UpdateCorpsBattleTask");
}
[[gnu::weak]] void CorpsBattlePushHandler(int type, int msgId, std::string_view data, int state) {
  NotBuilt("CorpsBattlePushHandler");
}
[[gnu::weak]] void RequestCorpsBattleData(std::function<void()> callback) {
  NotBuilt("RequestCorpsBattleData", callback);
}
