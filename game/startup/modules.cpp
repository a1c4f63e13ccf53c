#include "game/startup/modules.h"

#include "game/common/flip_x.h"
#include "game/common/jump_func.h"
#include "game/common/texture_pool.h"
#include "game/player/data_player.h"
#include "game/player/pushes.h"
#include "game/startup/game_loading.h"
#include "host/call.h"

namespace {

// A global table as it is when nothing has happened yet.
template <auto& table> void Fresh() { table = {}; }

void PushToPlayer(int msgType, int msgId, std::string_view data, int state) {
  PlayerPushHandler(msgType, msgId, data, state);
  IAPPushHandler(msgType, msgId, data);
  AddictionPushHandler(msgType, msgId, data, state);
}

}  // namespace

const std::vector<Module>& GetModules() {
  static const std::vector<Module> modules = {
      {"texture_pool", CreateTexturePools, nullptr, nullptr},
      {"flip_x", Fresh<Is_FlipX>, nullptr, nullptr},
      {"data_player", Fresh<gPlayerData>, ClearPlayerCache, PushToPlayer},
      {"jump_func", Fresh<gJumpData>, ClearJumpData, nullptr},
      {"game_loading", Fresh<gGameLoading>, nullptr, nullptr},
  };
  return modules;
}

void DispatchPush(int msgType, int msgId, std::string_view data, int state) {
  for (const Module& module : GetModules()) {
    if (!module.push) continue;
    host::Guarded(module.name, [&] { module.push(msgType, msgId, data, state); });
  }
}
