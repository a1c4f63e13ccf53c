#include "game/common/unbuilt.h"

#include "game/startup/login_load.h"
#include "game/startup/notice.h"
#include "host/event.h"

[[gnu::weak]] void InstallCityCallbacks() { NotBuilt("InstallCityCallbacks"); }
[[gnu::weak]] void InstallDebugMenu() { NotBuilt("InstallDebugMenu"); }
[[gnu::weak]] void LoadLoginData() {
  NotBuilt("LoadLoginData", [] { EventManager.PushEvent(EVENT_TYPE::e_event_login_load_done); });
}
