#include "game/startup/window_factory.h"

#include <string>

#include "game/battle/data_battle.h"
#include "game/common/cache.h"
#include "game/common/enums.h"
#include "game/common/logger.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/startup/placeholder_window.h"
#include "host/enums.h"
#include "host/place.h"
#include "host/platform.h"

namespace {

constexpr int kBattleDefenceHud = 455;

// Which class serves an ID, as the ID under which it is registered; 0 for none.
int ClassFor(int id) {
  switch (id) {
    case WINDOW_TYPE::LAYER_DEBUG_UI:
      // Development builds have the host's own layer.
      return ClientVersion.getPublishVersion().value_or(0) != 0 ? id : 0;
    case WINDOW_TYPE::WINDOW_BATTLE_HUD: {
      const bool defence =
          gBattleData.battleMode == BattleMode::PVE && gBattleData.battleType == BattlePveType::battleDefend;
      return defence ? kBattleDefenceHud : id;
    }
    case kLastingConfirmWindow: return ConfirmDialogParam::kWindow;
    case kBattleDefenceHud: return 0;  // only in place of the battle's HUD
    default: return window_factory::Has(id) || GetWindowName(id) ? id : 0;
  }
}

}  // namespace

Ref<WindowBase> CreateWindowById(int id) {
  if (!host::AdmitWindow(id)) return {};  // in case the host's window manager doesn't ask
  logger.debug("window factory create window: %d", id);
  const std::string text = std::to_string(id);
  CrashReporter.setUserValue("last_visit_ui_id", text);
  PreferencesStore.setStringForKey("heartbeat_ping_last_visit_ui_id", text);

  const int served = ClassFor(id);
  if (served == 0) return {};
  Ref<WindowBase> window = window_factory::Create(served);
  if (!window) window = MakePlaceholderWindow();
  window->SetWindowType(served);
  rely(window, CachedWindows);
  return window;
}
