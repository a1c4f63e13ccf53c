/*
 * Supplies a weak InstallDebugMenu, which gives way to an ordinary definition.
 */
#include "game/common/unbuilt.h"

#include "game/startup/login_load.h"
#include "game/startup/notice.h"
#include "host/event.h"

[[gnu::weak]] void InstallDebugMenu() { NotBuilt("InstallDebugMenu"); }
